#include "backend/requests/guilds.h"
#include "events/minigames/marble/marble_board.h"
#include "events/minigames/marble/marble_rules.h"
#include "explorer.h"
#include "game_test.h"
#include "growth/abilities/ability_state.h"
#include "growth/mercenaries/mercenary_state.h"
#include "growth/pets/pets.h"
#include "growth/relics/relics.h"
#include "growth/weapon/weapon.h"
#include "guild/membership/own_guild.h"
#include "modes/challenges/challenge_rankings.h"
#include "modes/challenges/challenge_stage.h"
#include "player/player_info.h"
#include "progress/guides/guides.h"

// Every popup, panel and scene is reached by taps. A new one needs a place in one of the lists here.
namespace {

using namespace engine;
using Names = std::set<std::string>;

// Screens that the late player finds behind a button of the main screen. He begins each row anew.
struct WayThere {
  const char* entry;
  Names screens;
  void (*before)(Stand&) = nullptr;  // what he lacks for them
  PlayerKind player = PlayerKind::Late;
};

constexpr const char* kHub = "콘텐츠정보창";

void WithALineUp(Stand& stand) {
  for (const char* label : {kHub, "길드", "길드 대전", "공격 설정", "배치", "저장"}) stand.Tap(label);
  PopupManager::AllClose_PopUp();
}
template <size_t index, int level>
void WithMercenaryAt(Stand& stand) {
  stand.game.Of<MercenaryState>().Soldier_Lv[index] = level;
}
void AtTheSecondGuide(Stand& stand) { stand.game.Of<PlayerInfo>().swordsmanship_Level = kFastGrowthLevel; }
void WithYoungRadu(Stand&) { PetRules::Of(펫타입::zu).State().Pet_Count = 1; }
void WithGrownMori(Stand&) { PetRules::Of(펫타입::모리).State().Pet_Count = 600; }
void WithRelicsToDraw(Stand& stand) { std::ranges::fill(stand.game.Of<Relics>().Item.back(), 0); }
void WithFindsToDraw(Stand& stand) { std::ranges::fill(stand.game.Of<Relics>().Pandea_find, 0); }
void AtTheFirstSteps(Stand& stand) {  // his next ones ask for a higher job
  stand.game.Of<ChallengeStage>().Teacher_Floor = 1;
  stand.game.Of<ChallengeStage>().Darkness_Floor = 1;
}
void AmongOthers(Stand& stand) {
  backend::Session& ann = stand.OtherPlayer("Ann");
  const std::string row = ann.Call(backend::ReadOwnRows("Stage")).Rows().at(0).at("inDate");
  ASSERT_TRUE(ann.Call(backend::PostScore(kStageRanking, "Stage", row, {{"current_Stage", 9}})).Success());
}
void WithAGuildMate(Stand& stand) {
  ASSERT_TRUE(stand.OtherPlayer("Ann").Call(backend::ApplyToGuild(OwnGuild()->inDate)).Success());
}
void InTheHotTime(Stand& stand) { stand.PassHours(9); }
void BeforeANewSword(Stand& stand) {
  stand.game.Of<Weapon>().Weapon_Type = 9;
  stand.game.Of<Weapon>().reinforce_Level.Quiet(50);
}
void BeforeAnAwakening(Stand& stand) {
  AbilityState& abilities = stand.game.Of<AbilityState>();
  std::ranges::fill(abilities.Ability_한계돌파, 1e9);
  abilities.Ability_한계돌파[0] = 4'340;  // one short of the second stage
}
void BeforeTheEndOfALap(Stand& stand) { stand.game.Of<MarbleBoard>().MarbleCount = kMarbleCells - 1; }

const WayThere kWays[]{
    {"캐릭터", {"캐릭터_0723"}},
    {"능력치",
     {"능력치상점", "능력치강화", "패시브", "패시브초기화", "전직", "전직성공", "전직스킬트리", "전직스킬초기화",
      "JobRetention_Info"}},
    {"장비",
     {"장비", "무기강화", "무기강화팝업", "무기각성", "무기각성강화팝업", "영혼각성강화팝업", "초월각성강화팝업",
      "불멸각성강화팝업", "무기특성", "무기특성강화", "특성초기화", "방어구", "방어구강화팝업", "방어구제련시스템",
      "확인상자"}},
    {"장비", {"무기강화팝업", "코스튬해금알림팝업"}, BeforeANewSword},
    {"스킬",
     {"스킬", "검술배우기", "검술장착", "검술속성", "속성숙련도", "Propertysynergy_Info", "비급각성",
      "비급각성점수축소", "비급각성점수확장"}},

    {"용사", {"프로필"}},
    {"🎒", {"Info_Material"}},
    {"우편함", {"우편함"}},
    {"옵션", {"옵션", "절전모드", "공지사항", "출석", "이벤트출석", "쿠폰"}},
    {"스테이지이동", {"스테이지이동"}},
    {"🔥", {"핫타임정보"}, InTheHotTime},
    {"💬", {"Info_Chat", "차단목록"}},

    {"미션", {"미션", "퀘스트패널"}},
    {"길라잡이", {"모험길라잡이"}, nullptr, PlayerKind::New},
    {"성장 가속", {"성장가속퀘스트"}, AtTheSecondGuide},
    {"지원출석", {"모험지원출석판"}},
    {"성장",
     {"성장", "어빌리티", "Ability_Support_Panel", "어빌리티암시장", "어빌리티한계돌파", "조각상", "잠재능력",
      "스승의지혜"}},
    {"성장", {"어빌리티", "어빌리티한계돌파", "한계돌파각성알림"}, BeforeAnAwakening},
    {"동행", {"동행", "펫팝업", "펫모리강화팝업", "모리특수능력분배", "특수능력초기화"}},
    {"동행", {"펫팝업", "펫강화팝업"}, WithYoungRadu},
    {"동행", {"용병", "용병초월", "용병도움말", "용병목록선택"}},
    {"동행", {"용병", "용병강화"}, WithMercenaryAt<0, 1>},
    {"동행", {"용병승급"}, WithMercenaryAt<15, 50>},
    {"동행", {"용병장비", "용병장비결과", "용병장비변환", "용병장비선택", "용병장비확률"}},
    {"동행", {"아르카나선택창", "아르카나", "아르카나소환", "타로스타"}},
    {"수집", {"수집", "제물팝업", "보석", "보석뽑기", "보석뽑기등급설명", "아티펙트", "크리스탈세공"}},
    {"신유물",
     {"신유물", "유물", "유물팝업", "고대유적지", "신대유적지", "침식된유적지", "유적지공통유물뽑기", "유물잔해변환소",
      "신물"}},
    {"신유물", {"유물", "유물팝업", "유물뽑기", "확정유물뽑기"}, WithRelicsToDraw},
    {"신유물", {"유물", "고대유적지", "유적지유물뽑기"}, WithFindsToDraw},
    {"신유물",
     {"유물", "유물팝업", "고대제련소", "중대제련소", "신대제련소", "봉인된영혼의병", "향상된영혼의병",
      "각성된영혼의병", "침식된영혼의병", "에테르변환소", "영혼석교환소", "용병의징표변환소", "잔해가공품교환소"}},
    {"신유물", {"유물", "룬가공소", "향상된룬가공소", "각성된룬가공소", "침식된룬가공소"}, WithGrownMori},
    {"컬렉션", {"컬렉션"}},

    {"GeneralStore_Info",
     {"GeneralStore_Info", "상점", "일반아이템팝업", "PracticeStore", "구입성공팝업", "MonthOffering_Info",
      "MonthSwordPaper_Info", "WeekendCoverstone_Info", "WeekendSpecialSpinel_Info"}},
    {"GeneralStore_Info",
     {"상점", "골드교환소", "공적치교환소", "마일리지교환소", "어빌리티석교환소", "일일가공품교환소", "커버스톤교환소",
      "크리스탈교환소", "가공된크리스탈교환소"}},
    {"GeneralStore_Info", {"홀리몰리뽑기상점", "홀리몰리상자", "반짝이는홀리몰리상자", "확률목록"}},
    {"패스", {"패스", "HolidayPass_Panel"}},
    {"코스튬", {"코스튬"}},
    {"랭킹", {"랭킹", "랭킹프로필"}, AmongOthers},
    {"길드", {"길드", "길드공지사항", "길드장설정변경"}},
    {"길드", {"길드", "길드멤버설정"}, WithAGuildMate},
    {"광산", {"광산"}},
    {"용병의뢰", {"용병의뢰", "용병의뢰상세"}},
    {"신비한알상점", {"신비한알상점"}},

    {"이벤트",
     {"이벤트", "이벤트상점", "goods_Delivery_Panel", "EventAccess_Info", "EventPass_Root_Panel", "Event_Mission_Info",
      "Event_MissionAdventure_Info", "어드벤처보상", "Event_Collections_Exchange", "글자교환", "글자획득"}},
    {"이벤트", {"Event_Exchange_Info", "이벤트아이템교환소", "NewYearExchange", "복주머니뽑기", "복주머니특뽑기"}},
    {"이벤트", {"GiftofJune_Info", "SantasGift_Info"}},
    {"이벤트",
     {"RaduLand_Info", "이벤트봄맞이상자교환소", "상자열기", "EventRoulette_Info", "룰렛뽑기", "CandyBasket_Info",
      "Bingo_Info", "RelicExcavation_Info"}},
    {"이벤트", {"RaduLand_Info", "슬라임피하기입장", "SlimeEvasion", "슬라임피하기결과"}},
    {"이벤트", {"RaduLand_Info", "승부맞추기입장", "MiniGameWar", "승부맞추기결과"}},
    {"이벤트", {"RaduLand_Info", "가위바위보입장", "가위바위보", "가위바위보결과"}},
    {"이벤트", {"RaduLand_Info", "CookieHouseBreaking_Info", "CookieHouseBreaking", "과자집부수기결과"}},
    {"이벤트", {"RaduLand_Info", "SecretGate_Info", "SecretGate", "비밀관문결과"}},
    {"이벤트", {"RaduLand_Info", "RaduMarble_Enter", "RaduMarble", "마블보상", "마블완주"}, BeforeTheEndOfALap},

    {kHub, {kHub, "황금동굴입장", "황금동굴소탕", "GoldDungeon", "황금동굴결과", "ContentsUI", "콘텐츠나가기"}},
    {kHub, {"수련장입장", "TrainingCenter", "수련결과"}},
    {kHub, {"알수없는자입장", "UnknownMen", "알수없는자보상"}},
    {kHub, {"정령의숲입장", "SpiritForest", "정령의숲성공팝업", "정령의숲실패팝업"}},
    {kHub, {"잊혀진성소입장", "ForgottenSanctuary", "잊혀진성소카드", "잊혀진성소성공"}},
    {kHub, {"지혜의동굴입장", "WisdomPass_Info", "지혜의동굴영웅", "CaveWisdom", "지혜의동굴카드", "지혜의동굴결과"}},
    {kHub, {"도전동굴입장", "보스패턴정보", "ChallengeDungeon", "도전동굴성공", "실패팝업"}},
    {kHub, {"스승의가르침입장", "Teacher", "스승의가르침성공팝업"}, AtTheFirstSteps},
    {kHub, {"어둠의제단입장", "DarknessTest", "어둠의제단성공"}, AtTheFirstSteps},
    {kHub, {"용병훈련소입장", "TrainingSchool", "용병훈련소성공"}},
    {kHub, {"광산입구입장", "Mine", "광산입구성공"}},
    {kHub, {"하늘섬입장", "SkyIsland", "하늘섬성공"}},
    {kHub, {"검사의길입장", "SwordsmanPath", "검사의길성공팝업"}},
    {kHub, {"시험의탑입장", "TestTower", "시험의탑성공팝업"}},
    {kHub, {"결투장입장", "결투장비급", "비급검술"}},
    {kHub, {"결투장입장", "PVE", "결투장결과"}},
    {kHub, {"Info_AllRade", "AllRade", "AllRadeSucess_Popup"}},
    {kHub, {"DPS_Measurement_Info", "DPS_Measurement", "DPS측정결과"}},
    {kHub, {"길드레이드입장", "GuildRade", "길드레이드완료"}},
    {kHub, {"길드점령전선택", "GuildWar", "길드점령전종료"}},
    {kHub, {"길드대전입장", "길드대전편성"}},
    {kHub, {"길드대전입장", "GuildBattle", "길드대전결과"}, WithALineUp},
};

class EveryScreenTest : public GameTest, public testing::WithParamInterface<size_t> {};

constexpr const char* kEveryButton = "and goes on until nothing is left to tap";

// With WAYBLADE_EVERY_BUTTON=1 he doesn't stop where he has met the screens, which takes twice as long.
TEST_P(EveryScreenTest, IsReachedByTaps) {
  const WayThere& way = kWays[GetParam()];
  StartInMainScene(way.player);
  StopTheFight();
  if (way.before) way.before(*this);
  Names screens = way.screens;
  if (std::getenv("WAYBLADE_EVERY_BUTTON")) screens.insert(kEveryButton);
  Names missed = Explorer(*this).Explore(way.entry, screens);
  missed.erase(kEveryButton);
  EXPECT_EQ(missed, Names()) << "were never met behind " << way.entry;
}
INSTANTIATE_TEST_SUITE_P(All, EveryScreenTest, testing::Range<size_t>(0, std::size(kWays)));

using NewPlayerTest = GameTest;

TEST_F(NewPlayerTest, LosesNothingByASecondTap) {
  Names entries;
  for (const WayThere& way : kWays) entries.insert(way.entry);
  for (const char* not_yet : {"🔥", "지원출석", "성장 가속"}) entries.erase(not_yet);
  for (const std::string& entry : entries) {
    Kill();
    StartInMainScene();
    StopTheFight();
    Explorer(*this).Explore(entry, {kEveryButton});
  }
}

// What that walk doesn't meet, and why.
const struct {
  const char* reason;
  Names screens;
} kExceptions[]{
    {"lie before the game; TitleTest taps its way through them",
     {"LoadingScene", "서버선택", "언어선택", "닉네임생성", "개인정보처리방침", "날짜확인", "MainScene"}},
    {"come by themselves: after an absence, on a phone's first start, by the back key, when a guild has decided",
     {"오프라인보상", "푸쉬알림동의", "게임종료", "길드소식"}},
    {"tell of a fault or of a newer version",
     {"Error", "서버경고", "저장실패", "기록보관", "업데이트체크", "연결상태"}},
    {"belongs to an offer that is closed in dates.cpp", {"ExpBoost_Info"}},
    {"are made by other tests",
     {"ArtsTest", "MeetingTest", "MercenaryYard", "RunTest", "a panel", "first page", "last page", "whetstone"}},
};

TEST(EveryScreen, HasAWayOrAReason) {
  const std::vector<std::string> all = Stand::ScreenNames();
  Names left(all.begin(), all.end());
  for (const auto& [reason, screens] : kExceptions) {
    for (const std::string& name : screens)
      EXPECT_EQ(left.erase(name), 1u) << name << " is no screen (" << reason << ")";
  }
  for (const WayThere& way : kWays) {
    for (const std::string& name : way.screens) left.erase(name);
  }
  EXPECT_EQ(left, Names()) << "no walk meets these";
}

}  // namespace
