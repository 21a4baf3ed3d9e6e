#pragma once
#include "goods/paid_action.h"
#include "player/stats/stat_slot.h"

// A node of the job skill tree. Each level costs a job point.
struct JobSkillNode {
  // What a mercenary's own line shows. A quarter is taken by the calculator; the others have a slot for him.
  enum class Mercenary { Unshown, Quarter, Own };

  const char* name;    // as it is stored
  const char* effect;  // a key of the table "전직스킬트리"
  const char* form;    // of a value
  StatSlot slot;
  std::vector<int> values;  // by level, from 1
  Mercenary shown = Mercenary::Unshown;
  std::optional<StatSlot> mercenary_slot = {};
  std::vector<int> mercenary_values = {};  // none: the hero's

  int MaxLevel() const { return static_cast<int>(values.size()); }
  // 0 for a level that the node doesn't have.
  int Value(int level) const;
  int MercenaryValue(int level) const;

  engine::Property<int>& Level() const;
  const JobSkillNode* Prerequisite() const;  // none at a root
  bool IsOpen() const;                       // its prerequisite is full
  bool IsFull() const { return Level() >= MaxLevel(); }
  bool CanBuy() const;
  bool GetPoint() const;  // buys a level, or tells why not
};

// A branch is a main line and then a second one, which leaves the first on the way.
enum class JobBranch { Physical, Magic };
constexpr size_t kMainLineNodes = 15, kBranchNodes = 28;
std::span<const JobSkillNode> JobSkillNodes(JobBranch branch);

int SpentJobPoints();
// Gives all of them back, for a ticket.
PaidAction Job_Use_TicketInit();
