#include "growth/relics/relics.h"

#include "goods/can_pay.h"
#include "growth/relics/novelties/novelty_rows.h"
#include "growth/relics/offerings.h"
#include "growth/relics/relic_chain.h"
#include "growth/relics/relic_draws.h"
#include "growth/relics/relic_sets.h"
#include "growth/relics/ruins.h"
#include "growth/relics/statues/statues.h"
#include "growth/runes/rune_workshops.h"
#include "growth/smeltery/smelteries.h"
#include "growth/smeltery/soul_bottles.h"
#include "growth/weapon/awakening.h"
#include "habits/guide.h"
#include "player/player_info.h"
#include "progress/quests/quest_line.h"
#include "shell/public_library.h"
#include "stand/feature.h"
#include "stand/habit.h"
#include "store/shops/exchanges.h"

namespace {

BigInteger Held(Reword kind) { return Publiclibrary::재화_현재보유개수(kind); }

// Every ten minutes he gives up to half of his spinel to the newest entry of the relic menu, then buys offerings and
// statue steps. Each `Step` makes one purchase, and tells whether there was one to make.
struct RelicMenu : Habit {
  using Habit::Habit;
  static constexpr double kBetweenRounds = 600;
  static constexpr int kMostPurchases = 300;  // in a round
  static constexpr int kSpinelForTheWeapon = 50'000;
  double next_round = 0;
  BigInteger kept_spinel;

  void EachVisit() override { next_round = 0; }
  void Often() override {
    kept_spinel = 0;  // what his quest asks for comes first
    while (CurrentQuest::AsksFor(QuestType::Relics) && Draw()) continue;
    kept_spinel = kSpinelForTheWeapon;  // and then what the guide asks for
    while (GuideAsksFor(kForRelics) && Step(RelicEntry::Newest().popup)) continue;
    if (GuideAsksFor(kForCommonFinds)) Draw();
    if (player.Played() < next_round) return;
    next_round = player.Played() + kBetweenRounds;
    // He leaves the ruins until the first guide asks for them, and meanwhile sees to his armour.
    const bool waits = CurrentGuide() == Guide::Adventure && game.Of<Relics>().Relics_IsComplete(RelicSet::kTiers);
    kept_spinel = Held(Reword::스피넬) / (waits ? 1 : 2);
    for (int purchases = 0; purchases < kMostPurchases && Step(RelicEntry::Newest().popup);) ++purchases;
    if (!SavesForTheSoul()) BuyOfferings();
    if (game.Of<PlayerInfo>().swordsmanship_Level >= StatueStep::kFromLevel) RaiseStatues();
  }
  void Report(Json& line) const override {
    line["relic_tier"] = CurrentRelicTier();
    line["relic_entry"] = RelicEntry::Newest().popup;
  }

  bool Spares(const _Reword_Item& price) const {
    return CanPay({price.reword, price.Count + (price.reword == Reword::스피넬 ? player.Keeps(kept_spinel) : 0)});
  }
  bool SparesSpinel(int price) const { return Spares({Reword::스피넬, price}); }

  bool Step(std::string_view entry) {
    const auto among = [&](const auto& family) {
      return std::ranges::any_of(family, [&](const auto& one) { return one.name == entry && Step(one); });
    };
    return among(RuinSite::kAll) || among(SmelterySite::kAll) || among(BottleShelf::kAll) ||
           among(RuneWorkshop::kAll) ||
           (entry == "신물" && std::ranges::any_of(NoveltyRow::All(), [&](const auto& one) { return Step(one); })) ||
           Draw();
  }
  // The largest offer that he can afford. The common finds get only the debris that nothing else waits for.
  bool Draw() const {
    constexpr int kDebrisForOpenings = 500'000;
    const DrawOffer* best = nullptr;
    for (const DrawOffer& offer : DrawOffer::All()) {
      const bool common = offer.kind == DrawOffer::Kind::유적지공통유물뽑기;
      const int kept = common && !GuideAsksFor(kForCommonFinds) ? kDebrisForOpenings : 0;
      if (!Spares({offer.pays, offer.price + kept}) || (best && best->draws > offer.draws)) continue;
      if (std::ranges::all_of(offer.Conditions(), &PaidAction::Condition::holds)) best = &offer;
    }
    return best && best->Buy();
  }
  static bool Step(const Openings& places) {
    const std::vector<size_t> closed = places.Closed();
    if (closed.empty() || Held(Reword::유물잔해) < std::min(places.RandomPrice(), places.prices.chosen)) return false;
    return places.RandomPrice() > places.prices.chosen ? places.Open(closed[0]).Run() : places.OpenRandom().has_value();
  }
  bool Step(const RuinSite& site) const {
    if (Step(site.Places())) return true;
    for (size_t i = site.finds.size(); i-- > 0;) {  // the last are the cheapest
      if (!site.State().Open[i] || site.State().Levels[i] >= site.cap(i)) continue;
      if (!SparesSpinel(site.finds[i].spinel)) return false;
      Json visit;
      const bool raised = site.LevelUp(i, visit).Run();
      site.Leave(visit);
      return raised;
    }
    return false;
  }
  bool Step(const SmelterySite& site) const {
    if (Step(site.Places())) return true;
    for (size_t i = 0; i < site.slots.size(); ++i) {
      const auto& item = site.State().Items[i];
      if (!site.State().Buy_List[i] || item.IsComplete() || !SparesSpinel(site.slots[i].spinel)) continue;
      if (std::ssize(item.Current_progress) == SmelterySite::kMarks) return site.Roll_Back(i);
      return site.Smelt(i) != SmelterySite::Outcome::Refused;
    }
    return false;
  }
  bool Step(const BottleShelf& shelf) const {
    for (size_t i = 0; i < shelf.bottles.size(); ++i) {
      const int room = 100 - shelf.State(i).Soul_Infusion, percent = std::min(room, 10);
      if (room > 0 && SparesSpinel(shelf.bottles[i].spinel * percent)) return shelf.Inject(i, percent).Run();
      if (room == 0 && !shelf.State(i).IsComplete() && CanPay(shelf.UnsealPrice(i))) return shelf.Unseal(i).Run();
    }
    return false;
  }
  bool Step(const RuneWorkshop& workshop) const {
    if (Step(workshop.Places())) return true;
    const auto& [open, levels, items] = workshop.State();
    for (size_t i = 0; i < items.size(); ++i) {
      if (items[i] || workshop.PiecesAtMax(i) != RuneWorkshop::kPiecesOfItem) continue;
      for (const bool stones : {true, false}) {
        if (Spares(workshop.ItemPrice(stones))) return workshop.Complete(i, stones).Run();
      }
    }
    // First the pieces of the item of which most are open, or he would finish none until all are.
    const auto open_beside = [&](size_t piece) {
      constexpr size_t kPieces = RuneWorkshop::kPiecesOfItem;
      return std::count(open.begin() + piece / kPieces * kPieces, open.begin() + (piece / kPieces + 1) * kPieces, true);
    };
    std::optional<size_t> next;
    for (size_t i = 0; i < levels.size(); ++i) {
      if (open[i] && levels[i] < workshop.max_level && (!next || open_beside(i) > open_beside(*next))) next = i;
    }
    return next && SparesSpinel(workshop.level_spinel) && workshop.LevelUp(*next).Run();
  }
  bool Step(const NoveltyRow& novelty) const {
    using enum Novelties::InjectionType;
    if (novelty.State().Level >= Novelties::kMaxLevel) return false;
    for (const bool stone : {false, true}) {
      if (novelty.TotalRate() == 100 && CanPay(novelty.GetReinforcedCost(stone)))
        return novelty.Reinforced(stone).Run();
    }
    for (const auto type : {DivineEnergy, SpiritualEnergy}) {
      const int percent = std::min(novelty.GetMaxInjectionRate(type), 10);
      if (percent > 0 && Spares(novelty.GetInjectionCost(type, percent))) return novelty.Injection(type, percent).Run();
    }
    return false;
  }

  // The soul's awakening waits for levels of soul attack. They come first once the weapon's own has ended.
  static bool SavesForTheSoul() { return AwakeningKinds()[0].IsAtMax() && !AwakeningKinds()[1].IsAtMax(); }
  // For soul stones, in their order, and each up to half of what he can afford so that the later ones get some.
  static void BuyOfferings() {
    while (const OfferingRow* offering = OfferingRow::CallsForDebris()) {
      if (!offering->Buy(Reword::잔해가공품, offering->Affordable(Reword::잔해가공품)).Run()) break;
    }
    for (const OfferingRow& offering : OfferingRow::All()) {
      const int points = (offering.Affordable(Reword::영혼석) + 1) / 2;
      if (offering.IsOpen() && points > 0) offering.Buy(Reword::영혼석, points).Run();
    }
  }
  static void RaiseStatues() {
    for (size_t i = 0; i < engine::EnumCount<조각상>(); ++i) {
      const StatueStep step(static_cast<조각상>(i));
      if (!step.Barred().empty() || !step.Get_Condition().met) continue;
      // Processed debris hardly drops: he makes what the step lacks.
      const _Reword_Item price = step.Price();
      const int lacking = engine::ClampTo<int>(price.Count - Held(price.reword));
      if (price.reword == Reword::잔해가공품 && lacking > 0 && CanPay({Reword::유물잔해, lacking * kDebrisToProcess})) {
        Exchange("유물잔해변환소", lacking).Run();
      }
      if (step.Buy().WouldRun()) step.Buy().Run();
    }
  }
};

const HabitEntry kRelicMenu(HabitTurn::Spend, MakeHabit<RelicMenu>);

const FeatureEntry kOfferings({.name = "offerings",
                               .progress = [] { return Sum(OfferingRow::All(), &OfferingRow::Points); },
                               .top = [] { return Sum(OfferingRow::All(), &OfferingRow::max); }});

auto AllStatueSteps() {
  return std::views::iota(size_t{0}, engine::EnumCount<조각상>()) |
         std::views::transform([](size_t statue) { return StatueStep(static_cast<조각상>(statue)).reached; });
}
const FeatureEntry kStatues([] {
  Features all{{"statues", FromLevel(StatueStep::kFromLevel), [] { return Sum(AllStatueSteps()); },
                [] { return static_cast<int>(engine::EnumCount<조각상>()) * StatueStep::kMax_Step; }}};
  for (const int cycle : {1, 2}) {
    all.push_back({engine::Format("statues after cycle {0}", cycle),
                   [=] { return std::ranges::min(AllStatueSteps()) >= cycle * StatueStep::kCycle; }});
  }
  return all;
});

const FeatureEntry kRelicTiers([] { return Steps("relic tier", 2, RelicSet::kTiers, CurrentRelicTier); });
const FeatureEntry kEntries([] {
  Features all{{"ruins 로라시아", [] { return Game().Of<Relics>().Finds_Astana_Complete(); }},
               {"ruins 판데아", [] { return Game().Of<Relics>().Finds_Laurasia_Complete(); }}};
  for (const RelicEntry& entry : RelicEntry::All()) {
    all.push_back({entry.popup, [&entry] { return entry.Lock().empty(); }, [&entry] { return entry.progress().done; }});
  }
  return all;
});

}  // namespace
