#pragma once
#include "engine/widgets/ui.h"

namespace backend {
struct Answer;
}

// A ranking of the service: its rows, which come page by page as the player scrolls, his own row below them, and on a
// second tab what its ranks are paid.
//
//   screen.ranking = RankingBoard(ui);
//   …
//   ranking->Load({.id = "tower", .score = [](const RankEntry& entry) { return Format("{0}F", entry.score); }});

struct RankEntry {
  int rank = 0;  // 0: unranked
  std::string nickname, player;
  int64_t score = 0;
  Json columns = Json::object();  // the whole row. Other players wrote it: check what is taken from it.
};

// What the ranks down to `last_rank` get, from below the band before.
struct RewardBand {
  int last_rank = 0;
  engine::Picture picture;
  std::string amount;
  engine::Picture emblem = {};  // in place of the usual one
};
std::vector<RewardBand> BandsOfRanking(const std::string& id);  // those that the service pays

// The bands alone, for an entry popup.
class BandList : public engine::Component {
 public:
  struct Row;
  void Show(std::vector<RewardBand> bands);
  engine::Part<engine::List<Row>> list;
};
BandList* BandTable(engine::Ui& ui, const engine::Box& box = {.height = 420});

struct RankRow : engine::Component {
  static constexpr float kHeight = 84;
  engine::Part<engine::Button> button;
  engine::Part<engine::Image> medal, reward_picture;
  engine::Part<engine::Object> face;  // an empty, hidden place of 64 × 64 before the name
  engine::Part<engine::Text> rank, name, detail, score, reward;
};

class RankingList : public engine::Component {
 public:
  static constexpr int kPage = 50;
  struct Source {
    std::string id;
    std::function<std::string(const RankEntry&)> score;     // without it, the number in short units
    std::function<std::string(const RankEntry&)> detail;    // a line below the name
    std::function<void(const RankEntry&)> tap;              // opens a profile
    std::function<void(RankRow&, const RankEntry&)> dress;  // changes a filled row, which is reused: a tier, a face
    std::optional<std::vector<RewardBand>> bands;           // without them, those that the service pays
    int around = 0;    // above 0: so many rows on each side of the player, once he is ranked, in place of the top
    int most = kPage;  // rows from the top
    std::function<bool(const RankEntry&, const RankEntry&)> before;  // orders equal scores, within a page
    std::function<void()> near_end;                                  // the last rows that it has come into sight
  };
  void Load(Source source);  // anew; answers to an earlier call are dropped
  // Rows that come from elsewhere, such as the guilds'.
  void Show(Source source, std::vector<RankEntry> entries, RankEntry own);
  void EndAfter(int rows) { source_.most = rows; }  // for the pages that are still to come

  const std::vector<RankEntry>& Entries() const { return entries_; }
  // Not only until they come.
  bool IsEmpty() const { return state_ == State::Complete && entries_.empty(); }
  engine::Signal<const RankEntry&> OwnLoaded;  // ranked or not
  engine::Signal<> OwnFailed;                  // the player was told

  engine::Part<engine::Tabs> tabs;
  engine::Part<engine::List<RankRow>> list;
  engine::Part<BandList> bands;
  engine::Part<RankRow> own_row;
  engine::Part<engine::Image> status_picture;
  engine::Part<engine::Text> status;
  engine::Part<engine::Button> retry;

  void Created() override;

 private:
  enum class State { Loading, More, Complete, Failed };
  void Begin(Source source);
  void LoadOwn();
  void LoadPage();
  void TakeOwn(const backend::Answer& answer);
  void TakePage(const backend::Answer& answer);
  void BreakTies(std::vector<RankEntry>& page);
  void SetState(State state);
  void Fill(RankRow& row, const RankEntry& entry);

  Source source_;
  std::vector<RankEntry> entries_;
  std::optional<RankEntry> own_;
  State state_ = State::Complete;
  int offset_ = 0;  // of the next page
  int load_ = 0;    // counts the calls of Load, to know stale answers
};
RankingList* RankingBoard(engine::Ui& ui, const engine::Box& box = {.height = 860});
