#include "battle/hero/hero_moves.h"
#include "engine/motion/flourish.h"
#include "engine/motion/tween.h"
#include "events/minigames/game_screens.h"
#include "events/minigames/pad_walker.h"
#include "events/minigames/rps/rock_paper_scissors.h"
#include "events/minigames/rps/rps_game.h"
#include "growth/pets/pet_figure.h"
#include "growth/pets/pets.h"
#include "shell/parts/grades.h"
#include "shell/public_library.h"
#include "shell/sound_manager.h"

using namespace engine;

namespace {

const Attraction& kGame = kRockPaperScissors;
constexpr const char* kGamePopup = "가위바위보";
constexpr const char* kResultPopup = "가위바위보결과";
constexpr std::array kHands{"✌️", "✊", "✋"};
constexpr float kVerdict = 1;  // seconds for which a turn's outcome stands

// --- The entry ---

struct MiniGame_Info : PopUp_abstract {
  Part<Input> Introduction;
  Part<Object> IntroductionObj;
  bool Is_Possible = true;

  void Enter() {
    if (!EnterRockPaperScissors()) return;
    Close();
    PopupManager::Open_PopUP(kGamePopup);
  }

  void IntroductionCreate() {
    constexpr double kRest = 3;
    if (!Is_Possible) return Publiclibrary::NoticePoPUP_Global(InfoType::잠시후시도);
    if (!SaveIntroduction(Introduction->Get())) return;
    Is_Possible = false;
    After(kRest, [this] { Is_Possible = true; });
    Popup_Off(*IntroductionObj);
  }
};

const Template kEntry = GamePopup<MiniGame_Info>(kGame, {Reword::이벤트코인}, [](Ui& ui, MiniGame_Info& popup) {
  HowToPlay(ui, kGame);
  Ranks(ui, kRpsRanking);
  Object* perks = PerkPanel(ui, RpsGame::Perks(), Game().Of<RockPaperScissors>().Event_RockPaperScissors_Count);
  popup.IntroductionObj = SidePanel(ui, "자기소개", [&] {
    ui.Text("소개안내", theme::kCentered);
    popup.Introduction = ui.Input("소개입력", kLongestIntroduction);
    ui.Button("저장")->OnClick([&popup] { popup.IntroductionCreate(); });
    popup.WhileAlive(popup.Introduction->Confirmed, [&popup](const std::string&) { popup.IntroductionCreate(); });
  });
  EnterRow(
      ui, kGame, [&popup] { popup.Enter(); },
      [&] {
        PanelButton(ui, "혜택", perks);
        PanelButton(ui, "자기소개", popup.IntroductionObj.Get())->AddClick([&popup] {
          popup.Introduction->Set(Game().Of<RockPaperScissors>().Event_RockPaperScissors_Info);
        });
      });
});

// --- The game ---

// One of the two: who he is, how he feels, and his hand.
struct Side {
  Part<PlayerFigure> figure;
  Part<Image> mood, hand;
  float inwards = 1;

  void Feel(const char* face, RigPose (*move)(float)) const {
    mood->Set(face);
    Tween::PopIn(mood->object()).RealTime().Play();
    figure->move = move;
    figure->move_seconds = move == RestingPose ? 2.4f : 0.8f;
  }

  void Pump(float seconds) const {
    hand->Set(kHands[std::to_underlying(Hand::Rock)]);
    const auto swing = [&fist = hand->object(), inwards = inwards](float share) {
      const float up = std::sin(share * share * std::numbers::pi_v<float>);  // slowly up, fast down
      fist.position.y = -70 * up;
      fist.rotation = inwards * (35 - 45 * up);
    };
    Tween(hand->object(), seconds, swing, Ease::Linear).RealTime().Play();
  }

  void Open(Hand pick) const {
    hand->Set(kHands[std::to_underlying(pick)]);
    Tween::Swell(hand->object()).RealTime().Play();
  }
};

struct RockPaperScissorsMiniGame : PopUp_abstract {
  Side own, rival;
  Part<PetFigure> mascot;
  Part<Text> NickName_text, Introduce_text, countdownText, Continue_Text, Times__Popup, score, life, chances;
  Part<Tabs> picks;
  Part<Button> description;
  RpsGame game{Game().Of<RockPaperScissors>().Event_RockPaperScissors_Count};
  bool picking = true;

  void Started() override {
    PopUp_abstract::Started();
    own.figure->ShowUnarmed(OwnLook());
    Get_Enemy_Costume();
    ShowGame();
    picks->may_select = [this](int) { return picking; };
    description->OnClick([this] {
      description->object().Hide();
      Start(Play());
    });
  }

  void Get_Enemy_Costume() {
    const std::optional<Rival> drawn = DrawRival();
    mascot->SetLevel(1);
    mascot->object().Show(!drawn);
    rival.figure->object().Show(drawn.has_value());
    NickName_text->Set(drawn ? kGame.Say("상대", drawn->nickname, drawn->rank) : kGame.Say("마스코트"));
    Introduce_text->Set(!drawn ? kGame.Say("마스코트소개") : drawn->introduction.empty() ? "…" : drawn->introduction);
    if (!drawn) return;
    rival.figure->rig->Put_In_Hand({});
    PlayerRows::Read(drawn->player, {"Costume", "Contents", "PlayerInfo"}, [self = Ref(this)](const PlayerRows& rows) {
      if (self) self->rival.figure->ShowUnarmed(rows.Look());
    });
  }

  void Leave() {
    const auto leave = [self = Ref(this)] {
      if (!self) return;
      self->Close();
      ReturnToMinigames(kGame);
    };
    game.IsOver() ? leave() : AskToLeave(Loss::RunAndEntry, leave);
  }

  void ShowGame() {
    score->Fill(Publiclibrary::Change_Unit(game.Score));
    life->Fill(game.Life);
    chances->Fill(game.Times_2, game.Times_3);
  }

  Routine Play() {
    Announce(*Continue_Text, kGame.Say("준비"), 2);
    co_await RealSeconds(2);
    for (co_await Turn(); !game.IsOver(); co_await Turn()) co_await RealSeconds(kVerdict);
    const bool posted = game.Finish();  // at once, since he may close the popup when he sees his last life go
    const GameOutcome outcome = Outcome(game.Score, posted);
    co_await RealSeconds(kVerdict);
    if (!outcome.IsWon()) SoundManager::Effect_Play(System_Type::도전동굴패배);
    ShowGame();
    Announce(*Continue_Text, kGame.Say("게임종료"), 2);
    co_await RealSeconds(2);
    Close();
    OpenResult(kResultPopup, outcome);
  }

  static GameOutcome Outcome(int64_t points, bool posted) {
    const std::string sum = Publiclibrary::Change_Unit(Game().Of<RockPaperScissors>().Event_RockPaperScissors_Score);
    return {.score = points,
            .pattern = kGame.Say("점", "{0}"),
            .detail = posted ? kGame.Say("누적점수", sum) : "",
            .celebrated = posted && points > 0,
            .posted = posted ? GameRanking::Posted::NoBest : GameRanking::Posted::Failed,
            .note = posted ? kGame.Say("랭킹갱신") : "",
            .ranking = &kRpsRanking};
  }

  Routine Turn() {
    constexpr float kBeat = 0.7f;
    picking = true;
    co_await RealSeconds(1);
    game.RollBonus();
    Times__Popup->Set(game.bonusScore > 1 ? kGame.Say("보너스", game.bonusScore) : "");
    Tween::PopIn(Times__Popup->object()).RealTime().Play();
    for (const Side* side : {&own, &rival}) side->Feel("🤔", RestingPose);
    for (int count = 3; count > 0; --count) {
      Announce(*countdownText, std::to_string(count), kBeat);
      for (const Side* side : {&own, &rival}) side->Pump(kBeat - kFrameTime);
      co_await RealSeconds(kBeat);
      SoundManager::Effect_Play(System_Type::버튼선택);
    }
    picking = false;
    const auto pick = static_cast<Hand>(picks->Selected());
    const Hand answer = RpsGame::RivalsPick();
    own.Open(pick);
    rival.Open(answer);
    co_await RealSeconds(0.3);
    Show(game.Play(pick, answer));
  }

  void Show(Verdict verdict) {
    constexpr std::array kWords{"드로우", "승리", "패배"};
    Announce(*Continue_Text, kGame.Say(kWords[std::to_underlying(verdict)]), kVerdict);
    ShowGame();
    const bool lost = verdict == Verdict::Loss;
    Tween::Swell((lost ? life : score)->object()).RealTime().Play();
    lost ? SoundManager::Effect_Play(Player_Type::피해입음) : SoundManager::Effect_Play(System_Type::재화획득);
    if (verdict == Verdict::Draw) {
      for (const Side* side : {&own, &rival}) side->Feel("😮", RestingPose);
      return Sparkle(score->object());
    }
    const Side &winner = lost ? rival : own, &loser = lost ? own : rival;
    winner.Feel("😆", VictoryPose);
    loser.Feel("😭", DazedPose);
    Burst(winner.hand->object());
    Tween::Shake(loser.hand->object(), 14, 0.5f).RealTime().Play();
    if (lost) mascot->Pounce();
  }
};

void Stage(Ui& ui, RockPaperScissorsMiniGame& popup) {
  constexpr Vec2 kSize{608, 640};
  const TextLook loud = theme::Colored(theme::Sized(theme::kTitle, 60), theme::kYellow);
  ui.Free({.height = kSize.y}, [&] {
    PlacePicture(ui, kGame.look, kSize);
    for (Side* side : {&popup.own, &popup.rival}) {
      const bool own = side == &popup.own;
      const float edge = own ? 0 : 1, inwards = side->inwards = own ? 1 : -1;
      Object* place = ui.Free({.width = 210, .height = 250, .anchor = {edge, 1}, .offset = {inwards * 10, -14}}, [&] {
        side->figure = FigureOfPlayer(ui, 250);
        if (!own) popup.mascot = PetOnScreen(ui, 펫타입::zu, {.width = 320, .height = 320, .anchor = {0.5f, 1}});
      });
      place->scale.x = inwards;
      side->mood = ui.Image("🙂", {.width = 72, .height = 72, .anchor = {edge, 1}, .offset = {inwards * 196, -170}});
      side->hand = ui.Image("✊", {.width = 170, .height = 170, .anchor = {edge, 0}, .offset = {inwards * 56, 190}});
      side->hand->look.mirror = own;
      side->hand->object().rotation = inwards * 35;
    }
    ui.Panel(theme::kWell,
             {.width = 440, .flow = Flow::Column, .gap = 2, .padding = {16, 10}, .anchor = {1, 0}, .offset = {-14, 14}},
             [&] {
               popup.NickName_text = ui.Text({}, theme::kLevel);
               popup.Introduce_text = ui.Text({}, theme::kNote);
               popup.NickName_text->plain = popup.Introduce_text->plain = true;
             });
    popup.Times__Popup = ui.Text({}, theme::Colored(theme::kTitle, theme::kOrange),
                                 {.width = 400, .anchor = {0.5f, 0}, .offset = {0, 128}});
    popup.countdownText = ui.Text({}, theme::Sized(loud, 96), {.width = 120, .anchor = {0.5f, 0}, .offset = {0, 210}});
    popup.Continue_Text = ui.Text({}, loud, {.width = 360, .anchor = {0.5f, 1}, .offset = {0, -50}});
  });
}

const Template kMatch = Popup<RockPaperScissorsMiniGame>(kGamePopup, [](Ui& ui, RockPaperScissorsMiniGame& popup) {
  Title(ui, "제목", false);
  ExitDoor(ui, {26, 20})->OnClick([&popup] { popup.Leave(); });
  ui.Panel(theme::kWell, {.flow = Flow::Row, .gap = 10, .padding = {20, 12}}, [&] {
    popup.score = ui.Text("현재점수", theme::Colored(theme::kHeading, theme::kYellow), {.grow = 1});
    popup.score->wrap = false;
    ui.Image("❤️");
    popup.life = ui.Text("목숨", theme::kHeading);
  });
  Stage(ui, popup);
  popup.picks = ui.Tabs(theme::kBlue, {TintedFrame(theme::kGreen), theme::kButtonText});
  ui.Row({.gap = 14}, [&] {
    for (const char* hand : kHands) {
      popup.picks->Add(
          *ui.Button(theme::kBlue, {.height = 160, .grow = 1}, [&] { ui.Image(hand, {.width = 112, .height = 112}); }));
    }
  });
  popup.chances = ui.Text("보너스확률", theme::Aligned(theme::kNote, Align::Center));
  const Box card{.width = 560, .flow = Flow::Column, .gap = 16, .padding = 26, .apart = true};
  popup.description = ui.Button({TintedCard(kGame.look.color), theme::kTitle}, card, [&] {
    ui.Text("규칙제목", theme::kTitle);
    ui.Text("규칙", theme::kBody);
    ui.Text("시작", theme::Colored(theme::kButtonText, theme::kYellow));
  });
});

const Template kResult =
    ResultPopup(kResultPopup, kGame, 10, [] { return RockPaperScissorsMiniGame::Outcome(38, true); });

}  // namespace
