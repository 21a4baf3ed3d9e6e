#include "events/event.h"
#include "modes/fixture.h"
#include "modes/hub/hub_tile.h"
#include "modes/mine/mine_state.h"
#include "shell/parts/amount_picker.h"
#include "shell/texts_of.h"
#include "tap_count.h"

using namespace engine;

namespace {

// The late player uses up a day's entries, shafts, requests and games of the fair, and counts his taps.
struct DayRoundTest : ModeTest {
  TapCount taps;

  void Begin(std::string what) { taps.Begin(std::move(what)); }
  void T(std::string_view label) {
    Tap(label);
    ++taps;
  }
  // Whose label begins so, as one with the entries that are left does.
  void Labelled(std::string_view begin) {
    const auto buttons = PopupManager::Top()->GetAllBelow<Button>();
    Tap(**std::ranges::find_if(buttons,
                               [&](Button* one) { return one->label && one->label->Get().starts_with(begin); }));
    ++taps;
  }
  void HoldPlusUntil(int amount) {
    PopupManager::Top()->GetBelow<AmountPicker>()->Set(amount);
    ++taps;
  }
  void GoHome() {
    for (Frames(3); !TopPopup().empty(); Frames(3)) T("×");
  }
  // From wherever he is, by as few taps as lead there.
  void Go(const char* popup) {
    Frames(3);
    if (TopPopup() == popup) return;
    while (!TopPopup().empty() && TopPopup() != kHubPopup) T("×");
    if (TopPopup().empty()) T(kHubPopup);
    Frames(2);
    const std::vector<const HubTile*> tiles = HubTile::Shown();
    const auto* mode = *std::ranges::find(tiles, std::string_view(popup), [](auto* tile) { return tile->row.popup; });
    const auto seen = PopupManager::Top()->GetAllBelow<Button>();
    if (std::ranges::none_of(seen, [&](Button* one) { return one->object().name == popup; }))
      T(EnumName(mode->row.tab));
    T(popup);
    Wait(0.3);
  }
  void GoToFair(const char* popup) {
    Frames(3);
    if (TopPopup() == popup) return;
    while (!TopPopup().empty() && TopPopup() != "RaduLand_Info") T("×");
    for (const char* menu : {"이벤트", "미니게임"}) {
      if (TopPopup() != "RaduLand_Info") T(menu);
    }
    T(TextsOf{"미니게임"}(popup));
    Wait(0.3);
  }

  void InRun(const char* scene) {
    WaitUntil([&] { return world.SceneName() == scene && !game.IsChangingScene(); }, 20);
  }
  void Win(const char* scene) {
    InRun(scene);
    WaitUntil([&] { return run().monster_ || !run().IsRunning(); }, 40);
    if (run().IsRunning()) run().monster_->Health = 0;
  }
  void LastToTheEnd(const char* scene) {
    InRun(scene);
    Wait(1);
    WaitUntil([&] { return run().screen->bars->IsVisible(); }, 20);
    EndTheTime();
  }
  void Leave(std::string_view button) {
    WaitUntil([&] { return !TopPopup().empty(); }, 40);
    Wait(1);
    T(button);
    InRun("MainScene");
  }
};

TEST_F(DayRoundTest, TakesFewTaps) {
  StartInMainScene(PlayerKind::Late);
  PassDays(1.1);
  StopTheFight();

  Begin("gold cave, 3 sweeps");
  Go("황금동굴입장");
  T("소탕");
  HoldPlusUntil(3);
  T("소탕하기");
  Begin("training, 5 sweeps");
  Go("수련장입장");
  T("소탕");
  HoldPlusUntil(5);
  T("소탕하기");
  Begin("spirit forest, free refill and 54 sweeps");
  Go("정령의숲입장");
  for (const char* label : {"충전", "무료", "확인", "소탕"}) T(label);
  HoldPlusUntil(54);
  for (const char* label : {"소탕하기", "×"}) T(label);
  Begin("the stranger, 2 wins");
  for (int i = 0; i < 2; ++i) {
    Go("알수없는자입장");
    Labelled("입장 (");
    Win("UnknownMen");
    Leave("돌아가기");
  }
  Begin("sanctuary, without its 4 cards");
  Go("잊혀진성소입장");
  Labelled("입장하기");
  LastToTheEnd("ForgottenSanctuary");
  Leave("돌아가기");
  Begin("cave of wisdom, without its 5 cards");
  Go("지혜의동굴입장");
  Labelled("입장 (");
  InRun("CaveWisdom");
  T("마검사");
  LastToTheEnd("CaveWisdom");
  Leave("랭킹 등록");
  Begin("arena, 5 duels");
  for (int i = 0; i < 5; ++i) {
    Go("결투장입장");
    if (i == 0) T("대전 찾기");
    T("상대 찾기");
    Wait(3.5);
    T("대전하기");
    LastToTheEnd("PVE");
    Leave("돌아가기");
  }
  Begin("co-op raid");
  Go("Info_AllRade");
  Labelled("도전하기");
  Win("AllRade");
  Leave("돌아가기");
  Begin("guild raid");
  Go("길드레이드입장");
  T("입장");
  LastToTheEnd("GuildRade");
  Leave("확인");
  Begin("guild war");
  Go("길드점령전선택");
  T("도전");
  Labelled("입장 (");
  LastToTheEnd("GuildWar");
  Leave("확인");

  Begin("5 shafts");
  GoHome();
  for (const char* label : {"광산", "모두 받기"}) T(label);
  const auto& shafts = game.Of<MineState>().Mine_Mineral_List;
  for (size_t i = 0; i < shafts.size(); ++i) {
    if (shafts[i].Is_Proceed) continue;
    for (const std::string& label : {Format("shaft {0}", i), std::string("커버스톤광산"), std::string("2")}) T(label);
    Wait(0.5);
    T("채굴 시작");
  }
  EXPECT_EQ(std::ranges::count(shafts, true, &MineState::Mine_Mineral::Is_Proceed), std::ssize(shafts));
  T("×");
  Begin("requests, all claims and 3 new ones");
  T("용병의뢰");
  while (Shows("보상 받기")) T("보상 받기");
  for (int i = 0; i < 3; ++i) {
    for (const char* label : {"수락", "자동 선택", "의뢰 보내기"}) T(label);
  }
  T("×");

  game.Of<Event>().Event_Coin_Count = 5'000;
  constexpr std::pair<const char*, const char*> kGames[]{{"슬라임피하기입장", "SlimeEvasion"},
                                                         {"승부맞추기입장", "MiniGameWar"},
                                                         {"CookieHouseBreaking_Info", "CookieHouseBreaking"},
                                                         {"SecretGate_Info", "SecretGate"},
                                                         {"RaduMarble_Enter", "RaduMarble"}};
  Begin("the fair's 5 scenes, without their results");
  for (const auto& [popup, scene] : kGames) {
    GoToFair(popup);
    T("입장");
    InRun(scene);
    GoTo("MainScene");
  }
  Begin("candy");
  GoToFair("CandyBasket_Info");
  for (const char* label : {"candy 1", "candy 2", "candy 3", "보상 받기", "확인", "×"}) T(label);
  GoHome();

  taps.ExpectAtMost(122);
}

}  // namespace
