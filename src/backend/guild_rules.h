#pragma once
#include "backend/request.h"

// What the game and the service must agree on about guilds.
namespace backend::guild {

// A guild's ten slots of goods. The scores among them are cleared every week.
enum Slot { kExp = 1, kRaid, kCoins, kDice, kGemstones, kBattle, kFirstRegion, kLastSlot = 10 };

constexpr int kShortestName = 2, kLongestName = 12, kLongestText = 100;  // letters
constexpr int kMostMembers = 20, kMostViceMasters = 2;
constexpr int kMainBuffs = 4, kOptions = 3, kOptionKinds = 16;
constexpr int kMostBoughtPoints = 100;  // for the options; a full guild saves up for half as many in ten years
constexpr int64_t kMostGoods = 1'000'000'000'000'000'000;  // of one slot
constexpr int kExpOfARun = 10'000;                         // which a member's raid, war or battle brings the guild
constexpr int kExpOfSupport = 3'000'000;                   // and the package that can be bought for it once
constexpr const char* kSupportPackage = "guildsupport";
constexpr int kCoinsOfADay = 1'260;  // from a member who is online for long enough, and as many for himself
constexpr int kCoinBuff = 30;        // percent more of them, while the guild has chosen that
constexpr int kOwnCoinsOfARun = 300;
constexpr std::chrono::hours kRejoinWait{2};
constexpr std::chrono::hours kNewcomerWait{24};  // before a member's raid or war counts

// The guild EXP at which each level ends; the last has no end.
constexpr int64_t kLevelEnds[] = {500'000,    1'534'880,  2'986'400,  5'083'040,  7'905'440,  11'534'240,  16'265'120,
                                  22'205'600, 29'463'200, 43'703'200, 62'155'425, 85'713'285, 115'542'981, 153'009'581};
constexpr int LevelAt(int64_t exp) {
  return 1 + static_cast<int>(std::ranges::upper_bound(kLevelEnds, exp) - std::begin(kLevelEnds));
}
constexpr int CapacityAt(int level) { return std::min(level + 9, kMostMembers); }

// What the master buys for the guild's own goods.
struct Purchase {
  Slot pays;
  int price, price_step;      // the step for each option point that was bought
  std::optional<Slot> gives;  // none: an option point
  int amount;
};
constexpr Purchase kPurchases[]{
    {kDice, 1, 0, kCoins, 22'000}, {kGemstones, 640'000, 90'000, {}, 1}, {kCoins, 32'000, 0, kExp, 50'000}};

// What others have decided about a player.
constexpr std::string_view kAccepted = "accepted", kRefused = "refused", kExpelled = "expelled", kNowMember = "member",
                           kNowViceMaster = "viceMaster", kNowMaster = "master";

// The percent that a point of an option gives, by its kind.
constexpr float kEachPoint[kOptionKinds + 1]{0, 30, 40, 1, 30, 1, 2, 1, 2, 1, 0.3f, 2, 2, 0.3f, 0.5f, 40, 1.25f};
constexpr int PointsAt(int level, int bought) { return bought + 2 * level + 3; }  // that a roll shares out

// Raid, war and battle rest on Sunday (day 0) and until 09:00 on Monday, by the server's clock.
constexpr bool IsOpenAt(int day_of_week, int hour) { return day_of_week > 1 || (day_of_week == 1 && hour >= 9); }

// The `Ranking::score` of a ranking of guilds by this slot.
inline std::string ScoreOf(int slot) { return "goods" + std::to_string(slot); }

}  // namespace backend::guild
