#include "growth/arcana/artifact.h"
#include "habits/guide.h"
#include "modes/challenges/challenge_stage.h"
#include "modes/dungeons/forest/spirit_forest.h"
#include "modes/dungeons/sanctuary/forgotten_sanctuary.h"
#include "modes/dungeons/sanctuary/sanctuary.h"
#include "modes/dungeons/training/training_center.h"
#include "modes/dungeons/training/training_ground.h"
#include "modes/dungeons/unknown_men/unknown_men.h"
#include "progress/quests/quest_line.h"
#include "stand/feature.h"
#include "stand/habit.h"

using engine::Object;

namespace {

// He saves one run a day, and sweeps the other entries.
struct Training : Habit {
  using Habit::Habit;
  bool IsOpen() const override { return kTrainingGround.IsOpen(); }
  void EachDay() override {
    RenewTrainingGround();
    if (TrainingEntriesLeft() > 0) player.PlayRun(EnterTrainingGround);
    // The guide counts no sweep.
    while (TrainingEntriesLeft() > 0 && GuideAsksFor(kForTraining) && player.PlayRun(EnterTrainingGround).began)
      continue;
    if (TrainingEntriesLeft() > 0) SweepTraining(TrainingEntriesLeft());
  }
  bool Answer(Object& popup) override {
    if (popup.name != "수련결과") return false;
    player.Tap("저장하기");
    return true;
  }
  void Report(Json& line) const override { line["training_kills"] = *game.Of<TrainingCenter>().TC_MaxKill; }
};

// He reaches some floors above his best, and comes down after each defeat.
struct UnknownMen : Habit {
  using Habit::Habit;
  static constexpr int kReach = 3, kQuickFloors = 30, kMostDefeats = 4;
  double next_try = 0;  // for his quest

  bool IsOpen() const override { return kUnknownMen.IsOpen(); }
  void EachDay() override {
    kUnknownMenWins.Renew();
    const ChallengeStage& men = game.Of<ChallengeStage>();
    const int last = static_cast<int>(men.Unknown_Men_Data.size()) - 1;
    const int reach = men.Unknown_MaxClearFloor < kQuickFloors ? kReach : 1;
    for (int defeats = 0; UnknownWinsLeft() > 0 && defeats < kMostDefeats;) {
      const int floor = std::min(men.Unknown_MaxClearFloor + (reach >> defeats), last), left = UnknownWinsLeft();
      player.PlayRun([floor] { EnterUnknownMen(floor); });
      if (UnknownWinsLeft() == left) ++defeats;
    }
  }
  void Often() override {
    constexpr double kBetweenTries = 120;
    if (player.Played() < next_try || UnknownWinsLeft() == 0) return;
    if (!CurrentQuest::AsksFor(QuestType::Modes, std::to_underlying(컨텐츠_Type::알수없는자))) return;
    player.PlayRun([] { EnterUnknownMen(static_cast<int>(CurrentQuest::Get().target)); });
    next_try = player.Played() + kBetweenTries;
  }
  bool Answer(Object& popup) override {
    if (popup.name != "알수없는자보상") return false;
    player.Tap("돌아가기");
    return true;
  }
  void Report(Json& line) const override {
    line["unknown_men_floor"] = *game.Of<ChallengeStage>().Unknown_MaxClearFloor;
  }
};

// He climbs as far as he can, and sweeps with the stamina that is left.
struct SpiritForest : Habit {
  using Habit::Habit;
  bool IsOpen() const override { return kSpiritForest.IsOpen(); }
  void EachDay() override {
    RenewSpiritForest();
    SpendStamina();
    if (game.Of<Artifact>().Daily_Stamina_Recharge == 0 && RechargeStamina(StaminaRefill::일일무료)) SpendStamina();
  }
  void SpendStamina() {
    if (game.Of<Artifact>().Stamina >= NextForestCost()) player.PlayRun(EnterSpiritForest);
    SweepSpiritForest(game.Of<Artifact>().Stamina / kSweepStamina);
  }
  void Report(Json& line) const override { line["forest_stages"] = *game.Of<Artifact>().Spririt_Forest_Floor; }
};

// After a fall he tries again, a few times. His points go to the dearest exchanges first.
struct Sanctuary : Habit {
  using Habit::Habit;
  static constexpr int kTries = 3;

  bool IsOpen() const override { return kSanctuary.IsOpen(); }
  void EachVisit() override {
    const ForgottenSanctuary& sanctuary = game.Of<ForgottenSanctuary>();
    kSanctuaryEntry.Renew();
    for (int i = 0; i < kTries && sanctuary.EntryCount > 0 && !IsSundayOrMondayMorning(); ++i)
      player.PlayRun(EnterSanctuary);
    ExchangeInit();
    for (size_t i = ExchangeDatas().size(); i-- > 0;) {
      const ExchangeData& deal = ExchangeDatas()[i];
      ExchangeExploit(deal.kind, std::min(GetExchangeCount(deal.kind), sanctuary.Exploit / deal.Price)).Run();
    }
  }
  // He plays it safe: the card that ends the run, or else the mildest.
  bool Answer(Object& popup) override {
    if (popup.name != "잊혀진성소카드") return false;
    std::vector<CardData> cards(GetCardDatas().begin(), GetCardDatas().end());
    std::ranges::sort(
        cards, {}, [](const CardData& card) { return std::pair(card.type != CardType::제한시간1, card.BonusScore); });
    const auto offered =
        std::ranges::find_if(cards, [&](const CardData& card) { return player.Shows(card.GetCardDescription()); });
    player.Tap(offered->GetCardDescription());
    return true;
  }
};

const HabitEntry kTraining(HabitTurn::Play, MakeHabit<Training>), kUnknown(HabitTurn::Play, MakeHabit<UnknownMen>),
    kForest(HabitTurn::Play, MakeHabit<SpiritForest>), kSanctuaryHabit(HabitTurn::Play, MakeHabit<Sanctuary>);

const FeatureEntry kDungeonFloors([]() -> Features {
  return {{kUnknownMen.Name(), [] { return kUnknownMen.IsOpen(); },
           [] { return *Game().Of<ChallengeStage>().Unknown_MaxClearFloor; },
           [] { return Count(Game().Of<ChallengeStage>().Unknown_Men_Data) - 1; }},
          {kSpiritForest.Name(), [] { return kSpiritForest.IsOpen(); },
           [] { return *Game().Of<Artifact>().Spririt_Forest_Floor; },
           [] { return Count(Game().Of<Artifact>().Spirit_Forest_Infos); }}};
});

}  // namespace
