#pragma once
#include "battle/run/contents_manager.h"
#include "goods/paid_action.h"
#include "shell/texts_of.h"

class HubTile;
struct TileState;
enum class ChangeJob;
enum class Upload;

// Who waits on a floor.
struct LadderFloor {
  BigInteger Hp, Damage;
  int Armor = 0, MagicArmor = 0, Evasion = 0;
  ChangeJob Condition{};                 // the least job that may enter
  std::optional<MonsterLook> look = {};  // without one, he is the picture of the mode's tile
};

// What a won run has brought.
struct LadderClear {
  int floor = 0;  // from 1
  std::vector<_Reword_Item> goods = {};
  std::string note = {};  // a reward that is no goods, or what has become of the score
  bool counts = true;     // as a score: only then a ranked ladder leads on
};

// A mode of floors with one fight each. Most are climbed: a win pays the floor and opens the next. On a ranked one the
// player chooses his floor, and a win is his score. Floors count from 0.
struct Ladder {
  const HubTile& tile;
  const char *scene, *success;  // the second is the popup after a win
  const char* unit = "층";      // what it calls a floor
  RunRules rules = {};
  int seconds = 5;                    // for which that popup waits
  bool leads_on = true;               // then to the next floor; else to the main scene
  engine::Property<int>& (*floor)();  // that is fought
  int (*floors)();
  LadderFloor (*boss)(int floor);

  // Of a climbed one: the reward and the log of a floor, for which that doesn't wait, and in words what of it is no
  // goods.
  PaidAction (*pay)(int floor) = nullptr;
  std::string (*prize)(int floor) = nullptr;
  // Of a ranked one.
  Upload (*post)(float seconds_left) = nullptr;
  bool (*is_open)(int floor) = nullptr;
  std::string (*worth)(int floor) = nullptr;  // in words, of a best result: a floor from 1, or 0
  int (*best)() = nullptr;                    // that floor

  bool IsAtTop() const { return floor() >= floors(); }
  bool HasJobFor(int number) const;
  bool Admits(int number) const;                         // it exists, he has its job, and the ladder isn't resting
  int Next() const { return floor() + (post ? 1 : 0); }  // after a win
  MonsterLook LookOf(const LadderFloor& row) const;
  std::string FloorName(int from_1) const;  // "Floor 3"
  std::string FullName(int from_1) const;   // with the mode's before it

  // These tell why where they refuse. `entry` is what a mode asks besides.
  bool Enter() const { return Enter(floor()); }
  bool Enter(int number, PaidAction entry = {}) const;
  bool EnterNext() const { return Enter(Next()); }

  // What his best result is worth, and if it's more what this floor would make of it.
  std::string WorthOf(int floor) const;

  LadderClear Win(float seconds_left) const;
};

extern const Ladder kChallengeCave, kTeacher, kAltar, kTrainingSchool, kSkyIsland, kSwordsmanPath, kTower;

// For the tiles: the next floor, whether it may be fought, and what those that ask for a job say without one.
TileState NextFloor(const Ladder& ladder);
TileState WhileTheJobDoes(const Ladder& ladder);
std::string NeedsAJob();

// The texts that the ladders share.
constexpr const char* kLadderTexts = "층도전";
inline constexpr TextsOf LadderText{kLadderTexts};
