#pragma once
#include "goods/reword.h"

// The steps of a pass, each of which pays once on the free and once on the paid lane. A track keeps nothing itself: it
// reads and writes the record of its pass.
class RewardTrack {
 public:
  enum class Lane { Free, Paid };
  static constexpr std::array kBothLanes{Lane::Free, Lane::Paid};

  struct Rules {
    std::vector<std::string> products;  // the store's ids of what opens the paid lane
    bool lanes_apart = false;           // a tap claims only its own lane
    bool any_tap = false;               // also one on a step that has nothing to give
    // The game log of a claim: a key that names the pass, and by lane those of a step's goods and of their amount.
    std::string mark;
    std::array<const char*, 2> goods_keys, amount_keys;
  };
  explicit RewardTrack(Rules track_rules) : rules(std::move(track_rules)) {}
  virtual ~RewardTrack() = default;
  const Rules rules;

  virtual size_t Steps() const = 0;
  virtual BigInteger Needs(size_t step) const = 0;  // rises from step to step
  virtual _Reword_Item Reward(size_t step, Lane lane) const = 0;
  virtual BigInteger Progress() const = 0;
  virtual bool IsBought() const = 0;
  virtual bool IsClaimed(size_t step, Lane lane) const = 0;
  // How progress and the count of a reward are shown.
  virtual std::string Amount(const BigInteger& progress) const;
  virtual std::string CountText(const BigInteger& count) const { return count.str(); }
  // Calls whenever the progress changes or the pass is bought, as long as the connections are kept.
  virtual void Follow(std::vector<engine::Connection>& kept, const std::function<void()>& changed) const = 0;

  size_t Reached() const;  // so many steps
  bool Waits(size_t step, Lane lane) const;
  bool Waits() const { return !Due().empty(); }

  struct Prize {
    size_t step;
    Lane lane;
    _Reword_Item goods;
  };
  // All that is reached, owned and unclaimed, step by step.
  std::vector<Prize> Due(std::span<const Lane> lanes = kBothLanes) const;
  // Marks that as claimed, for who pays it himself.
  std::vector<_Reword_Item> TakeDue() const;
  // Logs, pays and saves it. With nothing due it does nothing.
  bool Get_All_Reward(std::span<const Lane> lanes = kBothLanes) const;

 protected:
  virtual void SetClaimed(size_t step, Lane lane) const = 0;
  virtual std::string LogName() const = 0;
};

inline constexpr size_t kLevelPasses = 8;
const RewardTrack& LevelTrack(size_t pass);  // from 0
const RewardTrack& DailyTrack();
const RewardTrack& EventTrack();
const RewardTrack& WisdomTrack();

// The tabs of the pass window: the daily pass, then the level passes.
inline constexpr size_t kPassTabs = 1 + kLevelPasses;
inline const RewardTrack& TrackOfTab(size_t tab) { return tab == 0 ? DailyTrack() : LevelTrack(tab - 1); }

// Gives the owner of the event pass the season's goods that his kills have set aside.
bool 재화받기함수();
bool AccruedGoodsWait();
