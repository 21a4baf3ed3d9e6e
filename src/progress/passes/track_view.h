#pragma once
#include "engine/widgets/ui.h"
#include "progress/passes/reward_track.h"
#include "shell/texts_of.h"

inline constexpr TextsOf PassText{LocalTableType::패스};
struct TrackRow;

// Shows a pass: the free rewards on the left, the paid ones on the right, and the way between them. It follows the
// pass's record while it is visible.
class TrackView : public engine::Component {
 public:
  // Opens at the first step that waits or is still to come. `progress` is a pattern for how far the player is.
  void Show(const RewardTrack& track, std::string progress);

  engine::Part<engine::List<TrackRow>> list;
  engine::Part<engine::Text> progress;
  engine::Part<engine::Object> offers;
  engine::Part<engine::Button> claim_all;

  void Created() override;
  void Shown() override;
  void Hidden() override { following_.clear(); }

 private:
  void Update();
  void ShowOffers();
  void Fill(TrackRow& row, size_t step);
  void Claim(std::span<const RewardTrack::Lane> lanes);

  const RewardTrack* track_ = nullptr;
  std::string progress_;
  std::vector<engine::Connection> following_;
};
TrackView* TrackViewOf(engine::Ui& ui, float list_height);
