#pragma once
#include "goods/reword.h"
#include "guild/membership/own_guild.h"

// --- The shop ---

// An entry. The master pays with the guild's goods, and every member with his own guild coins.
struct Guild_Item_Abstract {
  using Slot = backend::guild::Slot;
  static std::span<const Guild_Item_Abstract> All();
  int Price(const Info_Guild& guild) const;
  bool Buy_Event() const;

  const char* name;           // a key of the table "길드"
  std::optional<Slot> pays;   // none: the member's own coins
  int price, price_step = 0;  // the step for each option point that was bought
  std::optional<Slot> gives;  // to the guild; none: an option point
  int amount, tickets = 0;    // the tickets to the buyer
  int place = 0;              // in the service's list, of what the master buys
};

// --- The lobby's rewards for the day's minutes online ---

struct Online_Rewerd_Struct {
  int minutes;
  Reword Reward_Type;
  int Reward_Count;
  int Guild_Coin;  // for the guild, and as many for the player
};
std::span<const Online_Rewerd_Struct> Online_Rewerd_Lists();
bool OnlineRewardWaits(size_t index);
bool AnyOnlineRewardWaits();
bool Get_All_Rewards();
