#include "goods/brief_amount.h"
#include "goods/popup_head.h"
#include "modes/challenges/adventurer_grade.h"
#include "modes/challenges/challenge_rankings.h"
#include "player/player_info.h"
#include "progress/mission.h"
#include "server/tables/codec.h"
#include "shell/deeds.h"
#include "shell/game_manager.h"
#include "shell/parts/ranking_list.h"
#include "shell/popup.h"
#include "shell/public_library.h"
#include "shell/texts_of.h"
#include "social/players/profile.h"
#include "social/ranking_rewards.h"

using namespace engine;

namespace {

using Entry = const RankEntry&;

constexpr TextsOf Say{LocalTableType::랭킹};

// What the player wrote beside his score.
std::string Column(Entry entry, const char* name) {
  const Json* value = FindMember(entry.columns, name);
  return value && (value->is_string() || value->is_number()) ? TextOf(*value) : "";
}
BigInteger MaxDamageUnit(Entry entry) {
  constexpr size_t kMostDigits = 440;  // beyond the last unit a number fills the row
  return std::max(ParseBig(Column(entry, "GD_MaxDamage"), 0, kMostDigits), BigInteger(0));
}
std::string ClearTime(Entry entry) {
  constexpr double kLongest = 3600;
  const double seconds = ParseReal(Column(entry, "TestTower_ClearTime") + Column(entry, "Swordsman_ClearTime"), -1);
  return seconds >= 0 && seconds <= kLongest ? Say("초", seconds) : "-";
}

void OpenHisProfile(Entry entry) { OpenRankProfile(entry.nickname, entry.player); }

// As the chart has them. Its ranks are texts such as "7", "8 ~ 10" and "1001 ~".
std::vector<RewardBand> StageBands() {
  std::vector<RewardBand> bands;
  for (const auto& [ranks, goods, count] : Game().Of<RankingRewards>().스테이지보상Data_List) {
    const int last_rank = ParseNumber(ranks.substr(ranks.rfind(' ') + 1), kAllOtherRanks);
    bands.push_back({last_rank, GameManager::Reword_EnumToImg(goods), BriefAmount(count)});
  }
  return bands;
}

RankingList::Source StageRows() {
  constexpr int kStageRanks = 200;
  return {.score = [](Entry entry) { return std::to_string(entry.score); },
          .detail = [](Entry entry) { return Say("최대피해", Publiclibrary::Change_Unit(MaxDamageUnit(entry))); },
          .tap = OpenHisProfile,
          .bands = StageBands(),
          .most = kStageRanks,
          .before = [](Entry a, Entry b) { return MaxDamageUnit(a) > MaxDamageUnit(b); }};
}

RankingList::Source FloorRows() {
  constexpr int kNeighbours = 50;
  return {.score = [](Entry entry) { return Say("층", Change_To_Floor(entry.score)); },
          .detail = ClearTime,
          .tap = OpenHisProfile,
          .around = kNeighbours};
}

struct Board {
  const char *key, *picture, *ranking;
  RankingList::Source (*rows)();
  std::string_view entry = {};  // the popup that leads to it
};
constexpr std::array kBoards{Board{"스테이지", "🗺️", kStageRanking, StageRows},
                             Board{"시험의탑", "🗼", kTestTowerRanking, FloorRows, "시험의탑입장"},
                             Board{"검사의길", "🗡️", kSwordsmanRanking, FloorRows, "검사의길입장"}};

// The week's rankings of the stage, the tower and the path.
struct Info_Ranking : PopUp_abstract {
  Part<Tabs> tabs;
  Part<Text> Current_Step;
  Part<RankingList> list;

  void Created() override {
    Current_Step->Fill(GameManager::EnumToString(Get_SwordsmanRank(Game().Of<PlayerInfo>().swordsmanship_Level)));
    const Object* below = PopupManager::Top();
    const auto asked = std::ranges::find(kBoards, below ? below->name : "", &Board::entry);
    if (asked != kBoards.end()) tabs->Select(static_cast<int>(asked - kBoards.begin()));
    WhileShown(tabs->Changed, [this](int) { Load(); });
    Load();
  }

  void Load() {
    const Board& board = kBoards.at(static_cast<size_t>(tabs->Selected()));
    RankingList::Source source = board.rows();
    source.id = board.ranking;
    if (board.rows == StageRows) source.near_end = [this] { SeeTheMasters(); };
    list->Load(std::move(source));
  }

  // The first look at the end of the stage list earns an achievement; that time, one more page comes and no further.
  void SeeTheMasters() {
    const bool is_first = Game().Of<Mission>().Of(AchievementType::고수들).Count == 0;
    Tell(Deed::MastersSeen);
    if (is_first) list->EndAfter(2 * RankingList::kPage);
  }
};

const Template kRanking = Popup<Info_Ranking>("랭킹", [](Ui& ui, Info_Ranking& popup) {
  Head(ui, {.title = "제목", .about = "설명", .picture = "🏅", .color = theme::kYellow, .beside = [&] {
              popup.Current_Step = ui.Text("내등급", theme::kLevel, {.grow = 1});
            }});
  popup.tabs = ui.Tabs();
  ui.Row({.gap = 8}, [&] {
    for (const Board& board : kBoards) {
      popup.tabs->Add(*ui.Button(board.picture, board.key, theme::kBlue, {.height = 60, .grow = 1, .padding = {6, 4}}));
    }
  });
  popup.list = RankingBoard(ui, {.height = 900});
});

}  // namespace
