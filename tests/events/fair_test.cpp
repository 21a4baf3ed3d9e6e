#include "events/draws/coin_draws.h"
#include "events/draws/gifts.h"
#include "events/event_missions.h"
#include "events/exchange/exchange.h"
#include "events/guests/guests.h"
#include "events/letter_collection.h"
#include "events/mission_adventure.h"
#include "events/missions/claims.h"
#include "events/play_time.h"
#include "game_test.h"
#include "goods/goods_kinds.h"
#include "goods/goods_widgets.h"
#include "player/player_info.h"
#include "server/time_away.h"
#include "shell/hooks.h"
#include "shell/parts/amount_picker.h"
#include "shell/public_library.h"
#include "shell/texts_of.h"
#include "social/chat_notices.h"

using namespace engine;
using enum Reword;

namespace {

using Purse = std::map<Reword, BigInteger>;

class FairTest : public GameTest {
 protected:
  // A new player who owns this much, in the main scene, where nothing drops.
  void Begin(const Purse& owned = {}) {
    StartInMainScene();
    StopTheFight();
    for (const auto& [kind, count] : owned) Publiclibrary::재화값변동(kind, count - Held(kind));
    Save();
    Gained();
  }
  void Visit(std::string_view tile) {
    PopupManager::AllClose_PopUp();
    Frames(1);
    Tap("이벤트");
    Tap(tile);
  }
  void TapOffer(std::string_view name, std::string_view price) {
    for (Object* ware : Named(name)) return Tap(*ware, price, 2);
    FAIL() << "no " << name;
  }
  std::vector<Object*> Named(std::string_view name) {
    std::vector<Object*> found;
    world.Scene().Visit([&](Object& object) { return object.name != name || (found.push_back(&object), true); }, false);
    return found;
  }
  // What has changed since it was last asked.
  Purse Gained() {
    Purse gained;
    for (const GoodsKind& kind : GoodsKind::All()) {
      const BigInteger before = std::exchange(purse_[kind.kind], kind.Held());
      if (kind.Held() != before) gained[kind.kind] = kind.Held() - before;
    }
    return gained;
  }
  // Whether exactly one of the prizes has come for this price.
  bool GainedOneOf(std::span<const EventPrize> prizes, Reword currency, int price) {
    Purse gained = Gained();
    if ((gained[currency] += price) == 0) gained.erase(currency);
    return std::ranges::any_of(
        prizes, [&](const EventPrize& prize) { return gained == Purse{{prize.goods.reword, prize.goods.Count}}; });
  }
  void ExpectNotice(InfoType kind) { EXPECT_TRUE(Shows(GameManager::Get_InfoPopUp(kind))) << Notice(); }
  // Only what was saved comes back.
  void KillAndCheckBalances() {
    Frames(2);
    Kill();
    SignIn();
    EXPECT_EQ(Gained(), Purse{});
    Begin();
  }

 private:
  Purse purse_;
};

TEST_F(FairTest, SpinelIsBoughtUpToItsCap) {
  Begin({{이벤트재화, 20000}});
  Visit("교환소");
  TapOffer("스피넬", "1800");
  AmountPicker& picker = *PopupManager::Top()->GetBelow<AmountPicker>();
  EXPECT_EQ(picker.Most(), 5);
  picker.Set(5);
  CutOff();
  Tap("교환하기");
  EXPECT_EQ(Gained(), Purse{});
  RefuseNothing();
  Tap("교환하기");
  EXPECT_EQ(Gained(), (Purse{{스피넬, 350000}, {이벤트재화, -9000}}));
  EXPECT_TRUE(Shows("품절"));
  KillAndCheckBalances();
  EXPECT_FALSE(EventItem::Of(Event_Kinds::스피넬뭉치).Buy(1).Run());
}

TEST_F(FairTest, TheShopsLastRowsSellANicknameAndADrawCoin) {
  Begin({{이벤트재화, 8999}, {이벤트코인, 10000}});
  Visit("교환소");
  PopupManager::Top()->GetBelow<Scroll>()->SetPlace(1);
  Frames(2);
  TapOffer("이벤트랜덤뽑기", "1만");
  EXPECT_EQ(Gained(), (Purse{{이벤트코인, -10000}, {이벤트랜덤뽑기, 1}}));
  TapOffer("닉네임변경권", "9000");
  EXPECT_EQ(TopPopup(), "Event_Exchange_Info");
  ++game.Of<Event>().Event_Goods_Count;
  EXPECT_TRUE(Named("닉네임변경권").at(0)->GetBelow<Material_Box>()->재화구매가능여부확인()) << "it looks too dear";
  TapOffer("닉네임변경권", "9000");
  EXPECT_EQ(TopPopup(), "닉네임생성");
}

TEST_F(FairTest, TheSaleNeedsAllThreePackagesAndSparesTheDice) {
  Begin({{이벤트재화, 1750}, {이벤트주사위, 120}});
  const EventItem& ether = EventItem::Of(Event_Kinds::에테르);
  game.Of<Event>().Event_Package[0] = game.Of<Event>().Event_Package[1] = true;
  EXPECT_FALSE(ether.Buy(1).Run());
  game.Of<Event>().Event_Package[2] = true;
  EXPECT_TRUE(ether.Buy(1).Run());
  const EventItem& for_dice = EventItem::Of(Event_Kinds::이벤트재화);
  EXPECT_TRUE(for_dice.Buy(for_dice.Most()).Run());
  EXPECT_EQ(Gained(), (Purse{{에테르, 5500}, {이벤트재화, 50 - 1750}, {이벤트주사위, -100}}));
}

TEST_F(FairTest, TheRandomDrawGivesOnlyWhatIsBelowItsCap) {
  Begin({{이벤트랜덤뽑기, 2}});
  for (const EventItem& item : EventItem::All()) {
    if (item.drawn) game.Of<Event>().*item.counter = 6;  // above every cap
  }
  game.Of<Event>().Event_ExChange_ShiningStone = 0;
  Visit("교환소");
  Tap("랜덤 뽑기");
  Tap("확인");
  Tap("건너뛰기");
  Tap("닫기");
  EXPECT_EQ(Gained(), (Purse{{빛나는제련석, 1}, {이벤트랜덤뽑기, -1}}));
  Tap("랜덤 뽑기");
  EXPECT_TRUE(Shows("모든 품목이 꽉찼습니다.")) << "without a question";
  KillAndCheckBalances();
}

TEST_F(FairTest, CoinsBecomeLettersAndLettersGoods) {
  Begin({{이벤트코인, 1000}});
  Visit("글자 수집");
  Tap("코인 교환");
  Tap("1000");
  Tap("확인");
  Tap("닫기");
  LetterCollection& letters = game.Of<LetterCollection>();
  int held = 0;
  for (const int count : letters.Event_Collection) held += count;
  EXPECT_EQ(held, 120);
  EXPECT_EQ(Gained(), (Purse{{이벤트코인, -1000}}));

  // The word is 15 B, 15 L, 10 D and 10 E. B is free by now, and L three cheaper.
  letters.Event_Collection_ExChange_Index_List[0] = {.Index = 0, .CostReduction = 5};
  std::ranges::copy(std::array{0, 11, 7, 10, 30, 0}, letters.Event_Collection.begin());
  letters.Event_CostReduction[0] = 18;
  letters.Event_CostReduction[1] = 3;
  Tap("글자 교환");
  Tap("slot 0");
  EXPECT_TRUE(Shows("구매 불가능"));
  Tap("교환하기");
  EXPECT_EQ(Gained(), Purse{});
  ++letters.Event_Collection[1];
  Tap("slot 0");
  Tap("교환하기");
  EXPECT_EQ(Gained(), (Purse{{스피넬, 28000}}));

  KillAndCheckBalances();
  EXPECT_TRUE(std::ranges::equal(game.Of<LetterCollection>().Event_Collection, std::array{0, 0, 7, 0, 20, 0}, {},
                                 &Property<int>::Get));
  EXPECT_EQ(game.Of<LetterCollection>().Event_CostReduction[5], 3);
  Visit("글자 수집");
  Tap("slot 0");
  ExpectNotice(InfoType::구매불가능);

  // Midnight comes while he looks at the offers, which stay until he opens them again.
  game.Of<GameClock>().time = NextMidnight().AddMinutes(1);
  EXPECT_TRUE(game.Of<LetterCollection>().Event_Collection_ExChange_Index_List[0].IsBuy);
  Visit("글자 수집");
  EXPECT_FALSE(game.Of<LetterCollection>().Event_Collection_ExChange_Index_List[0].IsBuy);
}

TEST_F(FairTest, BothWheelsPayOnceAndOneIsSkipped) {
  Begin({{이벤트코인, 1499}});
  Visit("미니게임");
  Tap("행운 룰렛");
  Tap("돌리기");
  EXPECT_TRUE(GainedOneOf(RouletteCells(Roulette::Chart), 이벤트코인, 500));
  WaitUntil([&] { return ShowsPart("개 획득!"); });

  Visit("황금 룰렛");
  Tap("돌리기");
  EXPECT_TRUE(GainedOneOf(RouletteCells(Roulette::Fixed), 이벤트코인, 500));
  Tap("건너뛰기");
  Frames(18);
  world.touch.Press(world.touch.Point());
  world.touch.Release(world.touch.Point());
  Frames(1);
  EXPECT_EQ(TopPopup(), "EventRoulette_Info") << "a double tap opens no odds, which lie there, over what he has won";
  Tap("돌리기");
  ExpectNotice(InfoType::재화부족);
  EXPECT_EQ(TopPopup(), "이벤트");
  KillAndCheckBalances();
}

TEST_F(FairTest, TheLastCellTakesWhatIsLeftAndNoBalanceTellsIt) {
  Begin({{이벤트코인, 1000}});
  game.Of<Event>().룰렛보상리스트 = {};
  EXPECT_FALSE(RouletteStart(Roulette::Chart));
  game.Of<Event>().룰렛보상리스트.assign(11, {"1", "eventdice", 5, 0.0001f});
  game.Of<Event>().룰렛보상리스트.push_back({"12", "eventcoin", 77, 0});
  Visit("미니게임");
  Tap("행운 룰렛");
  const Text& coins = *PopupManager::Top()->GetBelow<GoodsCounter>()->재화표시;
  Tap("돌리기");
  EXPECT_EQ(coins.Get(), "500");
  std::vector<std::string> chat;
  const Connection hears = game.Of<ChatNotices>().NoticeChat.Follow([&](std::string line) { chat.push_back(line); });
  Tap("건너뛰기");
  EXPECT_EQ(coins.Get(), "577");
  Wait(0.5);
  Tap("돌리기");
  Tap("건너뛰기");
  EXPECT_EQ(chat, std::vector(2, "룰렛에서 " + GameManager::EnumToString(이벤트코인) + " 77개를 뽑았습니다!"))
      << "the cells lie elsewhere by now";
}

TEST_F(FairTest, ABoxAndABagAreOpened) {
  Begin({{이벤트코인, 350}, {이벤트재화, 1009}});
  Visit("미니게임");
  Tap("봄맞이 상자");
  Tap("350");
  Tap("확인");
  WaitUntil([&] { return Shows("닫기"); });
  EXPECT_TRUE(GainedOneOf(SpringBoxes()[1].Items, 이벤트코인, 350));

  Visit("설날 교환소");
  Tap("1000");
  Tap("확인");
  EXPECT_EQ(TopPopup(), "복주머니특뽑기");
  EXPECT_TRUE(GainedOneOf(SpringBoxes()[4].Items, 이벤트재화, 1000));
  EXPECT_FALSE(NewYearItem::All()[0].Buy());  // it costs 10
  KillAndCheckBalances();
}

TEST_F(FairTest, GiftsAreDrawnAtARisingPriceAndClaimedOnceADay) {
  Begin({{이벤트코인, 5000}, {이벤트재화2, 5000}});
  for (const auto& [tile, draw, two_draws] :
       {std::tuple{"산타의 선물", &kSantasGift, 820}, std::tuple{"꽃잎의 선물", &kJuneGift, 620}}) {
    Visit(tile);
    Tap("선물 받기");
    EXPECT_TRUE(Shows("받을 보상이 없습니다."));
    Tap("뽑기");
    Tap("건너뛰기");
    Tap("뽑기");
    EXPECT_EQ(Gained(), (Purse{{draw->currency, -two_draws}}));
    KillAndCheckBalances();  // while the cards turn

    const auto gifts = draw->Day().Event_GiftItems;
    ASSERT_EQ(gifts.size(), 4);
    Purse expected;
    for (const auto& gift : gifts) expected[GoodsOf(gift).reword] += gift.Count;
    if (draw == &kJuneGift && 추가보상확인(gifts) > 0) expected[이벤트재화] += 추가보상확인(gifts);
    Visit(tile);
    Tap("선물 받기");
    Tap("확인");
    EXPECT_EQ(Gained(), expected);
    KillAndCheckBalances();
    EXPECT_FALSE(draw->GetGift() || draw->Draw());
  }
  PassDays(1);
  Gained();
  EXPECT_TRUE(kSantasGift.Draw());
  EXPECT_EQ(Gained(), (Purse{{이벤트코인, -400}}));
}

TEST_F(FairTest, YesterdaysGiftsLeaveTheTableThoughTheNewDrawFails) {
  Begin({{이벤트코인, 5000}});
  Visit("산타의 선물");
  Tap("뽑기");
  WaitUntil([&] { return !Shows("건너뛰기"); });
  const std::vector<Text*> texts = world.FindAll<Text>();
  EXPECT_EQ(std::ranges::count_if(texts, [](Text* text) { return text->Get().ends_with("등급"); }), 4)
      << "he may draw again before he has seen all";
  ASSERT_TRUE(Shows("420"));
  game.Of<GameClock>().time = NextMidnight().AddSeconds(1);
  CutOff();
  Tap("뽑기");
  EXPECT_FALSE(ShowsPart("등급"));
  EXPECT_TRUE(Shows("400"));
}

TEST_F(FairTest, AfterTheClaimTheDrawIsGoneUntilMidnight) {
  Begin({{이벤트코인, 5000}});
  Visit("산타의 선물");
  for (const char* label : {"뽑기", "건너뛰기", "선물 받기", "확인"}) Tap(label);
  EXPECT_FALSE(Shows("뽑기"));
  game.Of<GameClock>().time = NextMidnight().AddSeconds(1);
  EXPECT_TRUE(Shows("뽑기") && Shows("400"));
}

TEST(GiftBonus, GrowsWithMatchesAndRarity) {
  const struct {
    std::vector<GiftDrawState::Gift> gifts;  // kind, count, grade
    int bonus;
  } cases[]{{{{1, 1, 8}, {1, 1, 8}, {1, 1, 7}, {1, 1, 8}}, 4900},
            {{{1, 1, 5}, {2, 1, 6}, {1, 1, 8}, {7, 1, 8}}, 662},
            {{{2, 1, 1}, {1, 1, 1}, {1, 1, 1}, {1, 1, 1}}, 2850},
            {{{1, 1, 1}, {2, 1, 1}, {5, 1, 1}, {7, 1, 1}}, 0}};
  for (const auto& [gifts, bonus] : cases) EXPECT_EQ(추가보상확인(gifts), bonus);
}

TEST_F(FairTest, AMissionPaysOnceADayAndTheFinalRewardOnce) {
  Begin({{이벤트특수재화, 357}});
  EXPECT_FALSE(ClaimEventMission(0));
  CountForEventMissions(EventMissionKind::황금동굴);
  Visit("이벤트 미션");
  Tap(TextsOf{"목표"}("보상받기"));
  Tap("180");
  EXPECT_EQ(Gained(), (Purse{{스피넬, 25000}, {커버스톤, 2500000}, {이벤트특수재화, -177}}));
  KillAndCheckBalances();
  EXPECT_FALSE(ClaimEventMission(0) || finalRewardInfo.Take());

  PassDays(1);
  EXPECT_FALSE(ClaimEventMission(0));
  CountForEventMissions(EventMissionKind::황금동굴);
  EXPECT_TRUE(ClaimEventMission(0));
  EXPECT_TRUE(repeatRewardInfo.Take());
}

TEST_F(FairTest, AnAdventureStepNeedsFiveMissionsAndItsLevelsCountForNone) {
  Begin();
  MissionAdventure& adventure = game.Of<MissionAdventure>();
  adventure.미션어드벤처_데이터차트리스트[1].Mission[0] = EventMissionKind::레벨업하기;
  adventure.MissionAdvanture_CurrentCount = {1000, 10, 1, 20, 0, 0, 0, 597, 597};
  EXPECT_FALSE(ClaimAdventureStep());
  Visit("어드벤처");
  Wait(4.5);  // the tenth minute ends
  const int level = game.Of<PlayerInfo>().swordsmanship_Level;
  Tap("보상 받기");
  EXPECT_EQ(Gained()[스피넬], 10000);
  EXPECT_GT(game.Of<PlayerInfo>().swordsmanship_Level, level);
  EXPECT_EQ(adventure.MissionAdvanture_CurrentCount[0], 0);

  CountForEventMissions(EventMissionKind::수련장, 2);
  Restart();
  EXPECT_EQ(game.Of<MissionAdventure>().현재단계, 1);
  EXPECT_EQ(game.Of<MissionAdventure>().MissionAdvanture_CurrentCount[2], 2);
  game.Of<MissionAdventure>().현재단계 = 20;
  game.Of<MissionAdventure>().MissionAdvanture_CurrentCount.fill(99999);
  EXPECT_FALSE(ClaimAdventureStep());
}

TEST_F(FairTest, TimeAwayAndTimePlayedClimbTheLadder) {
  Begin();
  game.Of<TimeAway>().unpaid = 238;
  Frames(2);
  Tap(TextsOf{"오프라인보상"}("받기"));
  Purse away = Gained();
  for (const Reword kind : {이벤트재화, 이벤트코인}) EXPECT_EQ(away[kind], 3 * 238);
  EXPECT_EQ(away[이벤트재화2], 0);  // only fights bring them
  KillAndCheckBalances();
  EXPECT_EQ(DuePlayTimeSteps(), (std::vector<size_t>{0}));
  Sleep(60 * kAutoSaveMinutes);
  Frames(2);
  EXPECT_EQ(game.Of<PlayTimeRewards>().접속누적시간, 241);
  Gained();

  Visit("접속 보상");
  Tap("모두 받기");
  EXPECT_EQ(Gained(), (Purse{{스피넬, 5000}, {커버스톤, 7000}}));
  KillAndCheckBalances();
  EXPECT_FALSE(ClaimPlayTime());
  game.Of<PlayTimeRewards>().접속상품구매 = true;
  EXPECT_EQ(DuePlayTimeSteps(), (std::vector<size_t>{1}));
}

TEST_F(FairTest, EachGuestPaysOnceAndOnlyWhenHeIsTapped) {
  Begin();
  const auto tap_twice = [&](EventGuest& guest) {
    const _Reword_Item gift = *guest.Reword_Item;
    EXPECT_EQ(Gained(), Purse{});
    Tap(*guest.touch);
    EXPECT_FALSE(guest.GetReward());
    EXPECT_EQ(Gained(), (Purse{{gift.reword, gift.Count}}));
  };
  Named("BlackRabbit").at(0)->Destroy();
  for (const char* name : {"김첨지", "산타", "서핑"}) {
    Sleep(90);
    Wait(5);
    ASSERT_EQ(Named(name).size(), 1) << name;
    tap_twice(*Named(name)[0]->Get<EventGuest>());
  }
  ASSERT_EQ(Named("RaduCoin").size(), 1);
  tap_twice(*Named("RaduCoin")[0]->Get<EventGuest>());

  Sleep(90);
  Wait(10.5);
  EXPECT_TRUE(Named("김첨지").empty());
  EXPECT_EQ(Gained(), Purse{});
}

TEST_F(FairTest, TheRabbitDigsSomethingUpEveryFortySeconds) {
  Begin();
  Wait(34);
  EXPECT_EQ(Gained(), Purse{});
  Wait(7);
  const Purse gift = Gained();
  EXPECT_TRUE(gift == (Purse{{이벤트재화, 6}}) || gift == (Purse{{이벤트코인, 4}}));
}

}  // namespace
