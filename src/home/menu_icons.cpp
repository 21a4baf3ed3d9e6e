#include "growth/mercenaries/mercenary_state.h"
#include "player/contents.h"
#include "player/player_info.h"
#include "progress/mission.h"
#include "server/data_manager.h"
#include "shell/game_manager.h"
#include "shell/menu_icon.h"
#include "shell/popup.h"
#include "shell/public_library.h"
#include "store/costume.h"
#include "store/store.h"

using namespace engine;

void Common_Icon::Started() {
  button->AddClick([this] { 팝업오픈(); });
}

void Common_Icon::팝업오픈() {
  if (Condition()) PopupManager::Open_PopUP(팝업이름);
}

Object* Dot(Ui& ui) {
  constexpr PanelLook kDot{.top = Color::Hex(0xff6a5e),
                           .bottom = Color::Hex(0xe0262f),
                           .border = {1, 1, 1, 0.9f},
                           .border_width = 2,
                           .radius = 10};
  Panel* dot = ui.Panel(kDot, {.width = 20, .height = 20, .anchor = {1, 0}, .offset = {5, -5}, .apart = true});
  dot->touchable = false;
  dot->object().Hide();
  return &dot->object();
}

Image* PictureWithName(Ui& ui, Picture picture, std::string_view name) {
  Image* image = ui.Image(picture, {.width = 46, .height = 46, .offset = {0, -12}});
  Text* text = ui.Text(name, kIconName, {.width = kIconWidth - 2, .height = 28, .anchor = {0.5f, 1}});
  text->wrap = false;
  return image;
}

void DrawIcon(Ui& ui, Common_Icon& icon, Picture picture, std::string_view name, const PanelLook& frame) {
  icon.button = ui.Button({frame, kIconName}, {.fill = true}, [&] {
    if (name.empty()) {
      ui.Image(picture, {.width = 42, .height = 42});
    } else {
      PictureWithName(ui, picture, name);
    }
    icon.알림팝업 = Dot(ui);
  });
}

namespace {

struct Icon;

// When an icon shows its red dot.
struct DotRule {
  bool (*shown)() = nullptr;
  void (*follow)(Icon& icon) = nullptr;  // what may change it
  bool each_minute = false;              // time alone may change it
};

// What a menu icon has of its own. All icons that open a popup are rows of one table. One with a life of its own is a
// template of the kind Thing, which has its place here.
struct Row {
  Side side;
  const char *popup, *picture = "", *name = "";
  DotRule dot;
  int level = 0;  // of the hero, from which on it opens
  const char* too_early = "Lv.{0}부터 이용가능합니다.";
};

struct Icon : Common_Icon {
  explicit Icon(const Row& icon_row) : row(icon_row) {}
  const Row& row;
  Part<Object> 잠금표시;

  bool Condition() override {
    if (GameManager::instance->playerInfo->swordsmanship_Level >= row.level) return true;
    Publiclibrary::NoticePoPUP(
        Format(Publiclibrary::Global_To_Direct_Context(row.too_early, "Available from Lv.{0}."), row.level));
    return false;
  }
  void 알림확인() {
    if (row.dot.shown) 알림팝업->Show(row.dot.shown());
  }
  template <typename S>
  void Watch(S& signal_or_property) {
    WhileShown(signal_or_property, [this](const auto&...) { 알림확인(); });
  }

  void Created() override {
    if (row.level > 0) {
      WhileShown(GameManager::instance->playerInfo->swordsmanship_Level, [this](int level) {
        잠금표시->Show(level < row.level);
        알림확인();
      });
    }
    if (row.dot.follow) row.dot.follow(*this);
  }
  void Shown() override {
    알림확인();
    if (row.dot.each_minute) Start(CheckEachMinute());
  }
  Routine CheckEachMinute() {
    while (true) {
      co_await RealSeconds(60);
      알림확인();
    }
  }
};

bool MissionsDone() {
  return std::ranges::any_of(Game().mission->mission_,
                             [](const Missions& mission) { return mission.Current_progress >= mission.Max_Count; });
}
constexpr DotRule kMissions{MissionsDone, [](Icon& icon) {
                              for (Missions& mission : Game().mission->mission_) icon.Watch(mission.Current_progress);
                            }};

constexpr DotRule kCollections{
    [] { return Game().playerInfo->Collections_Claimable(); },
    [](Icon& icon) { icon.Watch(Game().playerInfo->Collection_Icon_Collection_Notice_Event); }};

constexpr std::array kDailyGoods{&Store::CurrentGold_Count, &Store::CurrentCoverStone_Count,
                                 &Store::CurrentSpinel_Count, &Store::CurrentMysterious_Count};
bool StoreHasSomething() {
  const Store& store = *Game().store;
  return std::ranges::any_of(kDailyGoods, [&](auto count) { return store.*count == 0; }) ||
         !Game().costume->Buy_All_The_Normal_Costumes();
}
constexpr DotRule kStore{StoreHasSomething, [](Icon& icon) {
                           for (const auto count : kDailyGoods) icon.Watch((*Game().store).*count);
                         }};

constexpr DotRule kPasses{nullptr, [](Icon& icon) {
                            icon.WhileAlive(Game().store->Pass_Icon_PassNotice_On,
                                            [&icon](bool on) { icon.알림팝업->Show(on); });
                          }};

constexpr DotRule kMine{[] { return Game().contents->Mine_Minelral_CompleteCheck(); },
                        [](Icon& icon) { icon.Watch(Game().contents->Mine_Icon_MineNoticeEvent); }, true};

constexpr DotRule kRequests{[] { return Game().contents->용병의뢰_CompleteCheck(); },
                            [](Icon& icon) { icon.Watch(Game().contents->ProceedingList); }, true};

constexpr int kEggLevel = 45000;
constexpr DotRule kEgg{
    [] { return Game().playerInfo->swordsmanship_Level >= kEggLevel && !Game().store->Mysterious_Is_Buy; },
    [](Icon& icon) { icon.Watch(Game().store->Mysterious_Is_Buy); }};

bool HasMail() {
  const Mailbox& mail = DataManager::instance->mailbox;
  return !mail.postItems_Admin.empty() || !mail.postItems_User.empty();
}
constexpr DotRule kMail{HasMail, [](Icon& icon) { icon.Watch(DataManager::instance->mailbox.PostCheck); }};

constexpr Row kRows[]{
    {Side::Left, "미션", "📋", "미션", kMissions},
    {Side::Left, "GrowthQuest_Icon"},
    {Side::Left, "성장", "🌱", "성장"},
    {Side::Left, "동행", "🐾", "동행"},
    {Side::Left, "수집", "💠", "수집"},
    {Side::Left, "유물", "🏺", "유물"},
    {Side::Left, "컬렉션", "📖", "컬렉션", kCollections},

    {Side::Right, "상점", "🛒", "상점", kStore},
    {Side::Right, "패스", "🎫", "패스", kPasses},
    {Side::Right, "코스튬", "👗", "코스튬"},
    {Side::Right, "랭킹", "🏅", "랭킹"},
    {Side::Right, "길드", "🚩", "길드", {}, 800},
    {Side::Right, "광산", "⛏️", "광산", kMine, 2000},
    {Side::Right, "용병의뢰", "📜", "용병의뢰", kRequests, 2000},
    {Side::Right, "신비한알상점", "🥚", "신비한알", kEgg, kEggLevel, "Lv.{0}부터 가능합니다."},

    {Side::Header, "우편함", "✉️", "", kMail},
    {Side::Header, "옵션", "⚙️"},

    {Side::Bottom, "콘텐츠정보창", "🏰", "콘텐츠"},
};

Box PlaceOn(Side side) {
  switch (side) {
    case Side::Header:
      return {.width = 50, .height = 48};
    case Side::Bottom:
      return {.height = 82, .grow = 1};
    default:
      return {.width = kIconWidth, .height = kIconSize};
  }
}

}  // namespace

void MenuIcons(Ui& ui, Side side) {
  const bool framed = side == Side::Left || side == Side::Right;
  for (const Row& row : kRows) {
    if (row.side != side) continue;
    if (const Template* own = Template::Find(row.popup); own && own->GetKind() == Template::Kind::Thing) {
      own->Make(ui.Here());
      continue;
    }
    if (!PopupManager::Exists(row.popup) || IsEmptyMenu(row.popup)) continue;
    ui.Free(PlaceOn(side), [&] {
      Icon& icon = ui.Here().Add<Icon>(row);
      icon.팝업이름 = row.popup;
      DrawIcon(ui, icon, row.picture, row.name, framed ? theme::kBluePanel : theme::kClear);
      icon.잠금표시 = &ui.Image("🔒", {.width = 26, .height = 26, .anchor = {0, 0}, .offset = {-4, -4}})->object();
      icon.잠금표시->Hide();
    });
  }
}
