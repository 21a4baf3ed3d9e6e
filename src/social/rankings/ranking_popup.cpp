#include "goods/popup_head.h"
#include "modes/challenges/adventurer_grade.h"
#include "modes/challenges/challenge_rankings.h"
#include "player/player_info.h"
#include "progress/mission.h"
#include "shell/deeds.h"
#include "shell/game_manager.h"
#include "shell/popup.h"
#include "social/rankings/rank_rows.h"

using namespace engine;

namespace {

struct Board {
  const char *key, *picture, *ranking;
  RankItem rows;
};
constexpr std::array kBoards{Board{"스테이지", "🗺️", kStageRanking, RankItem::StageRankItem},
                             Board{"시험의탑", "🗼", kTestTowerRanking, RankItem::TestTowerRankItem},
                             Board{"검사의길", "🗡️", kSwordsmanRanking, RankItem::TestTowerRankItem}};

// The week's rankings of the stage, the tower and the path.
struct Info_Ranking : PopUp_abstract {
  Part<Tabs> tabs;
  Part<Text> Current_Step;
  Part<RankingList> list;

  void Created() override {
    Current_Step->Fill(GameManager::EnumToString(Get_SwordsmanRank(Game().Of<PlayerInfo>().swordsmanship_Level)));
    WhileShown(tabs->Changed, [this](int board) { Load(kBoards.at(static_cast<size_t>(board))); });
    Load(kBoards[0]);
  }

  void Load(const Board& board) {
    RankingList::Source source = RankSource(board.rows, board.ranking);
    if (board.rows == RankItem::StageRankItem) source.near_end = [this] { SeeTheMasters(); };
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
