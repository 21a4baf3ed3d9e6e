#pragma once
#include "engine/base/signal.h"
#include "events/minigames/game_rankings.h"

extern const Attraction kSlimeEvasion;
extern const GameRanking kSlimeRanking;

// One run of slime evasion, without its picture: what falls, what it hits and what that brings. The ground is at 0.
class SlimeEvasionManager {
 public:
  enum class 아이템종류 {
    일반슬라임,
    날쌘슬라임,
    스피넬,
    영혼석,
    유물잔해,
    어빌리티석,
    찢어진비급서,
    용병의징표,
    황금슬라임
  };
  struct Item {
    아이템종류 type{};
    float x = 0;
    float age = 0;  // seconds since it began to fall; below 0 it is only warned of
    float Height() const;
  };

  static constexpr float kField = 3.5f;         // to either side
  static constexpr float 떨어지는높이 = 14.6f;  // above the screen
  static constexpr float PlayerSpeed = 6;

  static std::span<const Perk<SlimeEvasionManager>> Perks();
  static std::optional<Reword> GoodsOf(아이템종류 type);
  explicit SlimeEvasionManager(int plays);

  void Step(float seconds, float hero_x);
  std::vector<_Reword_Item> Prize() const;  // of the kinds that were caught
  GameRanking::Posted Finish() const;       // logs the run, pays it and posts a new best

  std::vector<Item> items;
  engine::Signal<const Item&> Landed, Caught;
  int64_t TotalScore = 0;
  float RunningTime = 0;
  bool isDeathEvent = false;

 private:
  void Spawn();
  bool Fall(Item& item, float seconds, float hero_x);  // whether it is gone
  void Catch(const Item& item);

  int GeneralSlime_Score = 10, SwiftSlime_Score = 10;
  int GoldSlime_Score = 120;  // percent
  float 아이템생성시간 = 0;
  std::map<아이템종류, int> caught_;
};

bool EnterSlimeEvasion();
