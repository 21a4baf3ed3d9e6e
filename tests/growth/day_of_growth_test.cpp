#include "events/event_missions.h"
#include "events/missions/claims.h"
#include "growth/potential/potential.h"
#include "growth/runes/rune_workshops.h"
#include "shell/parts/amount_picker.h"
#include "social/mail/mail.h"
#include "store/purchases/products.h"
#include "store/purchases/purchase.h"
#include "tap_count.h"

using namespace engine;

namespace {

// The late player takes all that a day gives him, spends it on what grows by many levels, and counts his touches.
struct DayOfGrowthTest : GameTest {
  TapCount touches;

  void Begin(std::string what) { touches.Begin(std::move(what)); }
  void Touch(std::string_view label, double seconds = 0.05) {
    Frames(3);
    Tap(label, static_cast<int>(seconds / kFrameTime));
    ++touches;
  }
  void All(std::initializer_list<const char*> labels) {
    for (const char* label : labels) Touch(label);
  }
  void ChooseMost() {
    AmountPicker& picker = *PopupManager::Top()->GetBelow<AmountPicker>();
    picker.Set(picker.Most());
    ++touches;
  }
};

TEST_F(DayOfGrowthTest, TakesFewTouches) {
  StartInMainScene(PlayerKind::Late);
  StopTheFight();
  for (const char* gift : {"iap_event_package_beginner_5", "iap_event_package_beginner_6"}) {
    ASSERT_TRUE(ClaimFreePackage(Product::Of(gift)));
  }
  auto& missions = game.Of<EventMissions>();
  missions.ResetEventMissions();
  for (size_t i = 0; i < Get_Event_Mission_Datas().size(); ++i) {
    missions.ClearedEventMissions.at(i) = false;
    missions.ClearedEventMissionsCount.at(i) = Get_Event_Mission_Datas()[i].maxCount;
  }

  Begin("10 letters");
  Touch("우편함");
  Touch("받기", 5);
  Touch("×");
  EXPECT_TRUE(WaitingMail().empty());
  Begin("4 boxes and 3 exchanges");
  All({"GeneralStore_Info", "상점", "황금상자"});
  Touch("받기", 3);
  for (const char* counter : {"가공품교환", "커버스톤교환", "어빌리티석교환"}) {
    Touch(counter);
    ChooseMost();
    Touch("교환하기");
  }
  Touch("×");
  Begin("missions, achievements and the road");
  All({"미션", "모두 받기", "업적"});
  Touch("보상 받기", 6);
  Touch("모험의 길");
  Touch("보상 받기", 6);
  Touch("×");
  Begin("album and pass");
  All({"컬렉션", "모두 받기", "×", "패스", "모두 받기", "×"});
  Begin("the event's missions, hours and pass");
  All({"이벤트", "이벤트 미션"});
  Touch("보상 받기", 2);
  All({"×", "접속 보상", "모두 받기", "×", "이벤트 패스", "모두 받기", "×", "×"});
  EXPECT_EQ(std::ranges::count(missions.ClearedEventMissions, true), 5);
  Begin("15 levels of the potential and its awakening");
  All({"성장", "잠재능력"});
  for (int stat = 0; stat < 4; ++stat) Touch("강화", 1.2);
  All({"각성하기", "×"});
  EXPECT_EQ(game.Of<Potential>().잠재능력각성단계, 3);
  Begin("a statue's 3 steps, and the black market");
  Touch("조각상");
  Touch("강화", 1.6);
  All({"×", "어빌리티한계돌파", "암시장", "모두 구매", "확인", "×"});
  Begin("22 levels of a rune");
  Hold(Reword::스피넬, 100'000'000);
  All({"신유물", "침식된 룬 가공소", "place_9"});
  Touch("강화", 3.5);
  All({"×", "×"});
  EXPECT_EQ(RuneWorkshop::kAll.back().State().조각[8], 30);
  Begin("3 presses each at weapon and armour");
  Touch("장비");
  for (const auto& [tab, open] : {std::pair{"무기", "강화하기"}, {"방어구", "레벨 업"}}) {
    All({tab, open, "+30"});
    Touch("강화", 9);
    Wait(3);
    PopupManager::AllClose_PopUp();
    ++touches;  // ×
  }

  touches.ExpectAtMost(74);
}

}  // namespace
