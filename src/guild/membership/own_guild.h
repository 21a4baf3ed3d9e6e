#pragma once
#include "backend/requests/guilds.h"
#include "goods/paid_action.h"
#include "guild/guild_state.h"

// The player's guild lives at the service. One load brings its record, goods and members; what it brought is never
// changed, only replaced, and the hero's bonuses follow from it.

constexpr int kGuildFromLevel = 800;  // of the hero

// What everybody may know of a guild.
struct GuildItem {
  static GuildItem From(const Json& record);
  int Max_Count_Member() const { return backend::guild::CapacityAt(Level); }

  std::string inDate, guildName, masterNickname, masterInDate, Introduction, Notification;
  int Level = 1, memberCount = 0;
  bool immediateRegistrationl = false;
};

enum class GuildPositionType { Master, ViceMaster, Member };

struct Guild_Member_Info {
  static std::vector<Guild_Member_Info> From(const Json& list);

  // A member's sum in a slot of the guild's goods, and when it last grew.
  struct Share {
    int64_t total = 0;
    engine::ServerTime UpdateAt;
  };
  std::string Nickname, InDate;
  GuildPositionType Job_Title = GuildPositionType::Member;
  engine::ServerTime joined = {};
  Share Point = {}, Rade = {}, Battle = {}, Region = {};  // the last of all four regions
};

struct Info_Guild : GuildItem {
  const Guild_Member_Info& Own() const { return Guild_Member_Infos.at(own); }
  bool Is_Master() const { return Own().Job_Title == GuildPositionType::Master; }
  bool IsOfficer() const { return Own().Job_Title != GuildPositionType::Member; }
  int64_t Goods(backend::guild::Slot slot) const { return goods.at(slot); }

  std::array<int64_t, backend::guild::kLastSlot + 1> goods{};  // by slot
  std::vector<Guild_Member_Info> Guild_Member_Infos;
  size_t own = 0;
  int applicants = 0;   // told to its officers
  int64_t changes = 0;  // counts what others change too
  int BuffBuyCount = 0;
  int GuildBuff_Index = 0;
  engine::ServerTime 길드버프적용시간;  // until then no other main buff can be chosen
  std::vector<Add_Buff_srt> options = std::vector<Add_Buff_srt>(backend::guild::kOptions);  // empty after their end
};
using LoadedGuild = std::shared_ptr<const Info_Guild>;

LoadedGuild OwnGuild();  // as it was loaded last; none without one

// Loads the guild anew, as is done every five minutes. Only `None` takes the guild and its bonuses away.
enum class GuildLoad { Member, None, Failed };
void Guild_BuffCheck(std::function<void(GuildLoad)> then = nullptr);
GuildLoad LoadGuildNow();
PaidAction::Look LookAtGuild();  // the same with a deed
void ForgetGuild();              // he has left it

// The guild EXP at which a level ends.
int64_t CurrentLevel_MaxPoint(int Level);
