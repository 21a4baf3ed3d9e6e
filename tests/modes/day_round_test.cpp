#include "events/event.h"
#include "growth/mercenaries/mercenary_state.h"
#include "modes/fixture.h"
#include "modes/hub/hub_tile.h"
#include "modes/mine/mine_state.h"
#include "shell/parts/amount_picker.h"
#include "shell/texts_of.h"

using namespace engine;

namespace {

// The late player uses up a day's entries, shafts, requests and games by taps, and each of them is counted.
struct DayRound : ModeTest {
  std::vector<std::pair<std::string, int>> taps;

  void Begin(std::string what) { taps.emplace_back(std::move(what), 0); }
  void T(std::string_view label) {
    Tap(label);
    ++taps.back().second;
  }
  // Whose label begins so, as one with the entries that are left does.
  void Labelled(std::string_view begin) {
    for (Button* button : PopupManager::Top()->GetAllBelow<Button>()) {
      if (!button->label || !button->label->Get().starts_with(begin)) continue;
      Tap(*button);
      ++taps.back().second;
      return;
    }
    throw std::runtime_error(std::string(begin));
  }
  // A slider's end, or a held "+".
  void Choose(int amount) {
    for (AmountPicker* picker : PopupManager::Top()->GetAllBelow<AmountPicker>()) {
      if (picker->Amount() > 1) return;
      picker->Set(amount);
      ++taps.back().second;
      return;
    }
  }
  bool Reachable(std::string_view label) {
    const Object* popup = PopupManager::Top();
    for (Button* button : popup ? popup->GetAllBelow<Button>() : world.FindAll<Button>()) {
      if (button->object().name == label) return true;
    }
    return false;
  }
  // With as few taps as lead there from where he is.
  void Go(const char* popup) {
    Frames(3);
    const std::vector<const HubTile*> tiles = HubTile::Shown();
    const HubTile& mode =
        **std::ranges::find(tiles, std::string_view(popup), [](const HubTile* tile) { return tile->row.popup; });
    if (TopPopup() == popup) return;
    while (!TopPopup().empty() && TopPopup() != kHubPopup) T("×");
    if (TopPopup().empty()) T(kHubPopup);
    Frames(2);
    if (!Reachable(popup)) T(EnumName(mode.row.tab));
    T(popup);
    Wait(0.3);
  }
  void GoToFair(const char* popup) {
    Frames(3);
    if (TopPopup() == popup) return;
    while (!TopPopup().empty() && TopPopup() != "RaduLand_Info" && TopPopup() != "이벤트") T("×");
    if (TopPopup().empty()) T("이벤트");
    if (TopPopup() == "이벤트") T("미니게임");
    Frames(2);
    T(TextsOf{"미니게임"}(popup));
    Wait(0.3);
  }
  void InRun(const char* scene) {
    WaitUntil([&] { return world.SceneName() == scene && !game.IsChangingScene(); }, 20);
  }
  void Win() {
    WaitUntil([&] { return run().monster_ || !run().IsRunning(); }, 40);
    if (run().IsRunning()) run().monster_->Health = 0;
  }
  void End(std::string_view button) {
    WaitUntil([&] { return !TopPopup().empty(); }, 40);
    Wait(1);
    T(button);
    WaitUntil([&] { return world.SceneName() == "MainScene" && !game.IsChangingScene(); }, 20);
    Frames(3);
  }
};

TEST_F(DayRound, IsCounted) {
  StartInMainScene(PlayerKind::Late);
  PassDays(1.1);
  StopTheFight();

  Begin("gold cave, 3 sweeps");
  Go("황금동굴입장");
  T("소탕");
  Choose(3);
  T("소탕하기");
  Begin("training, 5 sweeps");
  Go("수련장입장");
  T("소탕");
  Choose(5);
  T("소탕하기");
  Begin("spirit forest, refill and all sweeps");
  Go("정령의숲입장");
  for (const char* label : {"충전", "무료", "확인"}) T(label);
  if (ShowsPart("주간 충전")) T("×");
  T("소탕");
  Choose(54);
  for (const char* label : {"소탕하기", "×"}) T(label);
  Begin("stranger, 2 wins");
  for (int i = 0; i < 2; ++i) {
    Go("알수없는자입장");
    Labelled("입장 (");
    InRun("UnknownMen");
    Win();
    End("돌아가기");
  }
  Begin("sanctuary, 4 cards");
  Go("잊혀진성소입장");
  Labelled("입장하기");
  InRun("ForgottenSanctuary");
  taps.back().second += 4;
  WaitUntil([&] { return run().TimeLeft() < 59; }, 20);
  EndTheTime();
  End("돌아가기");
  Begin("wisdom cave, 5 cards");
  Go("지혜의동굴입장");
  Labelled("입장 (");
  InRun("CaveWisdom");
  T("마검사");
  taps.back().second += 5;
  WaitUntil([&] { return run().TimeLeft() < 89; }, 20);
  EndTheTime();
  End("랭킹 등록");
  Begin("arena, 5 duels");
  for (int i = 0; i < 5; ++i) {
    Go("결투장입장");
    if (!Shows("상대 찾기")) T("대전 찾기");
    T("상대 찾기");
    Wait(3.5);
    T("대전하기");
    InRun("PVE");
    EndTheTime();
    End("돌아가기");
  }
  Begin("co-op raid");
  Go("Info_AllRade");
  Choose(50);
  Labelled("도전하기");
  InRun("AllRade");
  Win();
  End("돌아가기");
  Begin("guild raid");
  Go("길드레이드입장");
  T("입장");
  InRun("GuildRade");
  WaitUntil([&] { return run().TimeLeft() < 59; }, 20);
  EndTheTime();
  End("확인");
  Begin("guild war");
  Go("길드점령전선택");
  T("도전");
  Choose(20);
  Labelled("입장");
  InRun("GuildWar");
  WaitUntil([&] { return run().TimeLeft() < 89; }, 20);
  EndTheTime();
  End("확인");

  Begin("shafts");
  while (!TopPopup().empty()) T("×");
  T("광산");
  T("모두 받기");
  for (int slot = 0; slot < 6; ++slot) {
    const auto& all = game.Of<MineState>().Mine_Mineral_List;
    if (all[slot].Is_Proceed || game.Of<MineState>().Mine_Floor < 100 * slot) continue;
    for (const std::string& label : {Format("shaft {0}", slot), std::string("커버스톤광산"), std::string("2"),
                                     std::string("채굴 시작")})
      T(label);
  }
  T("×");
  Begin("requests");
  T("용병의뢰");
  while (Shows("보상 받기")) T("보상 받기");
  for (int sent = 0; sent < 3; ++sent) {
    for (const char* label : {"수락", "자동 선택"}) T(label);
    if (!Shows("의뢰 보내기")) {
      T("×");
      break;
    }
    T("의뢰 보내기");
  }
  T("×");

  game.event_->Event_Coin_Count = 5'000;
  const struct {
    const char *popup, *scene;
  } games[]{{"슬라임피하기입장", "SlimeEvasion"},
            {"승부맞추기입장", "MiniGameWar"},
            {"CookieHouseBreaking_Info", "CookieHouseBreaking"},
            {"SecretGate_Info", "SecretGate"},
            {"RaduMarble_Enter", "RaduMarble"}};
  for (const auto& [popup, scene] : games) {
    Begin(std::string("fair, ") + scene);
    GoToFair(popup);
    T("입장");
    InRun(scene);
    taps.back().second += 1;  // his result; here he leaves by the same way
    game.InStartFadeAnim("MainScene");
    WaitUntil([&] { return world.SceneName() == "MainScene" && !game.IsChangingScene(); }, 20);
    Frames(3);
  }
  Begin("fair, hands");
  GoToFair("가위바위보입장");
  for (const char* label : {"입장", "🚪", "나가기"}) T(label);
  Begin("fair, candy");
  GoToFair("CandyBasket_Info");
  for (const char* label : {"candy 1", "candy 2", "candy 3", "보상 받기", "확인", "×"}) T(label);
  Begin("home");
  Frames(3);
  while (!TopPopup().empty()) T("×");

  int sum = 0;
  for (const auto& [what, count] : taps) {
    std::cout << count << "\t" << what << "\n";
    sum += count;
  }
  std::cout << sum << "\tall\n";
}

}  // namespace
