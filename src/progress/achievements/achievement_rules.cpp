#include "progress/achievements/achievement_rules.h"

#include "battle/stage/stage.h"
#include "goods/paid_action.h"
#include "growth/armour/armour_state.h"
#include "growth/mercenaries/mercenary_state.h"
#include "growth/relics/statues/statue_state.h"
#include "growth/weapon/weapon.h"
#include "player/costume/costume.h"
#include "player/synergies.h"
#include "progress/attendance.h"
#include "progress/claims.h"
#include "progress/mission.h"
#include "server/save.h"
#include "shell/game_manager.h"
#include "shell/labels.h"
#include "shell/parts/grades.h"
#include "shell/public_library.h"
#include "shell/red_dot.h"
#include "shell/sound_manager.h"
#include "shell/texts_of.h"
#include "social/chat/known_notices.h"
#include "social/chat_notices.h"

using namespace engine;

namespace {

constexpr TextsOf Say{LocalTableType::미션};

// --- What is read off the game ---

int GoldKeys() { return Game().Of<Stage>().GD_Ticket; }
int ArmourReinforced() { return Game().Of<ArmourState>().Armor_Reinforce_Sum(); }
int Likes() { return Game().Of<Attendance>().Popularity; }
int Transcended() { return Game().Of<MercenaryState>().Soldier_Evolution_Sum(); }
int WeaponLines() { return Game().Of<Weapon>().Awakening_weapon.Option_Count; }
int SoulLines() { return Game().Of<Weapon>().Awakening_soul.Option_Count; }

int ActiveSynergies() { return static_cast<int>(std::ranges::count_if(Synergies(), &Synergy::Holds)); }

template <int step>
int StatuesAt() {
  return static_cast<int>(
      std::ranges::count_if(Game().Of<StatueState>().Statue, [](int made) { return made >= step; }));
}

// A row's id is the time at which it was made.
int Get_Days() {
  const auto made = ServerTime::Parse(RowId("PlayerInfo"));
  return made ? DaysSince(*made) : 0;
}

int OwnsManyClothes() {
  constexpr int kMany = 92;
  using enum Costume_Parts_Type;
  ptrdiff_t owned = 0;
  for (const Costume_Parts_Type type : {머리, 얼굴, 상의, 하의}) {
    owned += std::ranges::count_if(Game().Of<Costume>().Of(type).items, [](const auto& item) { return *item.Is_Buy; });
  }
  return owned >= kMany;
}

int SendsManyMercenaries() {
  constexpr int kMany = 10;
  ptrdiff_t away = 0;
  for (const auto& request : *Game().Of<MercenaryState>().ProceedingList) {
    away += std::ssize(request.Soldiers) - std::ranges::count(request.Soldiers, request.kNobody);
  }
  return away >= kMany;
}

// --- The table ---

// Achievements with one icon. A later one has a richer frame.
struct Family {
  struct Tier {
    AchievementType type;
    int target;
    Reword goods;
    int amount;
  };
  const char* icon;
  std::vector<Tier> tiers;
  int (*live)() = nullptr;  // without it, achievements.cpp counts deeds
  bool hidden = false;      // has a frame of its own
  int first_tier = 0;
};

const std::vector<Family>& Families() {
  using enum AchievementType;
  using enum Reword;
  // clang-format off
  static const std::vector<Family> families{
      {.icon = "🥾", .tiers = {
          {모험의시작, 10, 스피넬, 20'000},
          {노련한모험가, 50, 스피넬, 50'000},
          {백일간의여정, 100, 스피넬, 100'000},
          {전설의모험가, 365, 스피넬, 200'000},
          {살아있는화석, 500, 스피넬, 500'000}}, .live = Get_Days},
      {.icon = "🔑", .tiers = {
          {열쇠수집가, 50, 황금열쇠, 1},
          {열쇠부자, 200, 황금열쇠, 5}}, .live = GoldKeys},
      {.icon = "💰", .tiers = {
          {황금사냥꾼, 1, 스피넬, 50'000},
          {황금전문가, 1, 스피넬, 150'000},
          {황금파괴자, 1, 황금열쇠, 10},
          {황금도굴왕, 1, 황금열쇠, 15},
          {황금의제왕, 1, 황금열쇠, 20}}},
      {.icon = "🥋", .tiers = {
          {수련생, 1, 수련장이용권, 1},
          {수련가, 1, 수련장이용권, 1},
          {수련왕, 1, 수련장이용권, 2},
          {수련광, 1, 수련장이용권, 3}}},
      {.icon = "🔨", .tiers = {
          {의문의무기, 1, 무기강화권, 1},
          {해탈한무기, 1, 무기강화권, 1},
          {성공의어머니, 1, 무기강화권, 3}}},
      {.icon = "🗡️", .tiers = {
          {무기에대한깨달음, 2, 커버스톤, 100'000},
          {무기전문가, 4, 커버스톤, 300'000},
          {무기의달인, 6, 커버스톤, 500'000}}, .live = WeaponLines},
      {.icon = "👻", .tiers = {
          {영혼에대한깨달음, 2, 영혼석, 200'000},
          {영혼수집가, 4, 영혼석, 400'000},
          {영혼지배자, 6, 영혼석, 600'000}}, .live = SoulLines},
      {.icon = "🌈", .tiers = {
          {속성검사, 5, 수련장이용권, 2},
          {속성전문가, 10, 찢어진비급서, 15'000},
          {검성, 16, 수련장이용권, 4},
          {검제, 24, 찢어진비급서, 30'000},
          {검신, 35, 수련장이용권, 6}}, .live = ActiveSynergies},
      {.icon = "🛡️", .tiers = {
          {제련입문자, 30, 바친제물, 10},
          {제련가, 50, 바친제물, 15},
          {제련전문가, 70, 바친제물, 25},
          {제련왕, 90, 바친제물, 40},
          {제련의신, 120, 바친제물, 60},
          {제련종결자, 160, 바친제물, 80}}, .live = ArmourReinforced},
      {.icon = "🤝", .tiers = {
          {동료, 20, 용병의징표, 1500},
          {전우, 45, 용병의징표, 2500},
          {죽마고우, 80, 용병의징표, 4000},
          {붕우유신, 130, 용병의징표, 5000},
          {용병업체, 180, 용병의징표, 6000},
          {용병지배자, 250, 용병의징표, 7000},
          {용병인력소장, 300, 빛나는제련석, 2}}, .live = Transcended},
      {.icon = "⛏️", .tiers = {
          {광산견습생, 1, 가공된크리스탈, 5},
          {광산숙련가, 10, 가공된크리스탈, 10},
          {광산전문가, 25, 가공된크리스탈, 25}}},
      {.icon = "💠", .tiers = {
          {행운의광산, 1, 가공된크리스탈, 10},
          {완벽한광산, 10, 가공된크리스탈, 25},
          {광부왕, 50, 가공된크리스탈, 50},
          {광산관리인, 100, 가공된크리스탈, 100}}},
      {.icon = "🗿", .tiers = {{조각사, 5, 영혼석, 300'000}}, .live = StatuesAt<12>},
      {.icon = "🗿", .tiers = {{조각전문가, 5, 잔해가공품, 60}}, .live = StatuesAt<24>, .first_tier = 1},
      {.icon = "🗿", .tiers = {{조각의달인, 5, 어빌리티석, 10'000}}, .live = StatuesAt<36>, .first_tier = 2},
      {.icon = "🐲", .tiers = {
          {레이더, 1, 재설정권, 10},
          {레이드플래너, 1, 용병의징표, 500},
          {레이드마스터, 1, 용병의징표, 1000},
          {레이드학살자, 1, 용병의징표, 2000},
          {레이드조련사, 1, 용병의징표, 5000}}},
      {.icon = "🦉", .tiers = {
          {지식인, 1, 스피넬, 60'000},
          {전략가, 1, 스피넬, 120'000},
          {솔로몬, 1, 스피넬, 200'000}}},
      {.icon = "💖", .tiers = {
          {인기쟁이, 20, 커버스톤, 50'000},
          {인기왕, 50, 커버스톤, 130'000},
          {인플루언서, 100, 커버스톤, 250'000},
          {연예인, 150, 커버스톤, 300'000},
          {날모르면간첩, 200, 커버스톤, 400'000},
          {인기인, 300, 커버스톤, 500'000}}, .live = Likes},
      {.icon = "💎", .tiers = {{스피넬의기적, 1, 스피넬, 60'000}}},
      {.icon = "goods/soulstone", .tiers = {{영혼석의기적, 1, 영혼석, 50'000}}},
      {.icon = "goods/mercenary_mark", .tiers = {{용병의징표의기적, 1, 용병의징표, 1000}}},
      {.icon = "🌟", .tiers = {{어빌리티석의기적, 1, 어빌리티석, 3000}}},
      {.icon = "🤑", .tiers = {{어빌리티갑부, 1, 어빌리티석, 3000}}, .hidden = true},
      {.icon = "👗", .tiers = {{코디네이터, 1, 스피넬, 500'000}}, .hidden = true},
      {.icon = "🚒", .tiers = {{협동레이드소방차, 1, 찢어진비급서, 11'900}}, .hidden = true},
      {.icon = "🔍", .tiers = {{정보수집가, 1, 유물잔해, 10'000}}, .hidden = true},
      {.icon = "💸", .tiers = {{황금동굴플렉스, 1, 황금열쇠, 5}}, .hidden = true},
      {.icon = "🚧", .tiers = {{무너진광산, 1, 가공된크리스탈, 60}}, .hidden = true},
      {.icon = "📈", .tiers = {{스피넬재태크, 1, 스피넬, 100'000}}, .hidden = true},
      {.icon = "🎞️", .tiers = {{추억회상, 1, 스피넬, 150'000}}, .hidden = true},
      {.icon = "🧹", .tiers = {{클리너, 1, 영혼석, 250'000}}, .hidden = true},
      {.icon = "🔵", .tiers = {{파랑이좋겠군, 1, 커버스톤, 200'000}}, .hidden = true},
      {.icon = "🏆", .tiers = {{고수들, 1, 스피넬, 250'000}}, .hidden = true},
      {.icon = "🎩", .tiers = {{콜렉터, 1, 스피넬, 200'000}}, .live = OwnsManyClothes, .hidden = true},
      {.icon = "⏰", .tiers = {{빡빡한스케줄, 1, 영혼석, 750'000}}, .live = SendsManyMercenaries, .hidden = true},
      {.icon = "🤏", .tiers = {{살짝모자른, 1, 스피넬, 250'000}}, .first_tier = 1},
  };
  // clang-format on
  return families;
}

struct Kind : Family::Tier {
  const Family* family;
  int tier;
};

const std::map<AchievementType, Kind>& Kinds() {
  static const auto kinds = [] {
    std::map<AchievementType, Kind> made;
    for (const Family& family : Families()) {
      for (int tier = family.first_tier; const Family::Tier& row : family.tiers)
        made[row.type] = {row, &family, tier++};
    }
    return made;
  }();
  return kinds;
}

PanelLook HiddenFrame() {
  PanelLook frame = TintedCard(theme::kViolet);
  frame.border = theme::kViolet;
  frame.border_width = 4;
  frame.radius = 44;
  return frame;
}

void Tell(std::string_view key) { Publiclibrary::NoticePoPUP(Say(key)); }

const ChatNoticeTexts kNotices([](std::vector<std::string>& notices) {
  for (const AchievementType type : AllAchievements()) {
    notices.push_back(Say("업적달성알림", GameManager::EnumToString(type)));
  }
});

const DotRule kDot("업적", [] { return std::ranges::any_of(AllAchievements(), AchievementWaits); }, FollowClaims);

}  // namespace

const std::vector<AchievementType>& AllAchievements() {
  static const auto all = [] {
    std::vector<AchievementType> types;
    for (const Family& family : Families()) {
      for (const Family::Tier& row : family.tiers) types.push_back(row.type);
    }
    return types;
  }();
  return all;
}

int Max_Count(AchievementType type) { return Kinds().at(type).target; }

int Current_Count(AchievementType type) {
  const auto live = Kinds().at(type).family->live;
  return live ? live() : Game().Of<Mission>().Of(type).Count;
}

_Reword_Item RewardOf(AchievementType type) { return {Kinds().at(type).goods, Kinds().at(type).amount}; }

bool AchievementWaits(AchievementType type) {
  return !Game().Of<Mission>().Of(type).IsClear && Current_Count(type) >= Max_Count(type);
}

AchievementLook Get_Context(AchievementType type) {
  const auto found = Kinds().find(type);
  if (found == Kinds().end()) return {};
  const Kind& kind = found->second;
  return {.context = Say("업적내용_" + EnumName(type), kind.target),
          .frame = kind.family->hidden ? HiddenFrame() : GradeFrame(static_cast<Rarity>(kind.tier)),
          .icon = kind.family->icon,
          .tier = kind.tier};
}

bool ClaimAchievement(AchievementType type) {
  Achievements::Achievement& achievement = Game().Of<Mission>().Of(type);
  const std::string& title = GameManager::EnumToString(type);
  const _Reword_Item reward = RewardOf(type);
  return PaidAction{
      .conditions = {{!achievement.IsClear, InfoType::이미보상획득}, {AchievementWaits(type), InfoType::조건부족}},
      .log = {"미션", {{"업적수령", title}}},
      .change = [&] { achievement.IsClear = true; },
      .gain = {reward},
      .tell =
          [&] {
            UI_Material::Show(reward.Count, reward.reword);
            Game().Of<ChatNotices>().NoticeChat(Say("업적달성알림", title));
            RewardClaimed();
          },
  }
      .Run();
}

void Get_Select_Achievement(AchievementType type) {
  Mission& mission = Game().Of<Mission>();
  if (!mission.Of(type).IsClear) return Tell("업적미완료알림");
  if (std::exchange(mission.Achievement_Number, type) != type) Save();
  SoundManager::Effect_Play(System_Type::포인트및능력치누르기);
  Tell("알림_프로필에장착");
}
