#pragma once
#include "engine/base/property.h"
#include "engine/objects/time.h"
#include "server/tables/codec.h"

enum class Guild_Add_Buff {
  없음,
  골드획득량,
  골드획득량_플러스,
  최종골드획득량,
  경험치획득량,
  최종경험치획득량,
  스피넬1개획득확률,
  스피넬2개획득확률,
  커버스톤2개획득확률,
  커버스톤3개획득확률,
  찢어진비급서획득확률,
  영혼석3개획득확률,
  영혼석4개획득확률,
  유물잔해획득확률,
  크리스탈획득확률,
  경험치획득량_플러스,
  최종경험치획득량_플러스,
};

struct Add_Buff_srt {
  Guild_Add_Buff guild_Add_Buff{};
  float vlaue = 0;  // percent
  STORED_MEMBERS(Add_Buff_srt, guild_Add_Buff, vlaue)
};

struct Info_Guild;

// What the player keeps of his guild.
struct GuildState {
  int GuildRade_Max_Enter_Count = 1;
  engine::ServerTime Guild_Rejoin_Time;  // from then on he may ask to join a guild
  engine::ServerTime GuildRade_Enter_InitTime;
  engine::Property<bool> Guild_Rade_Check;  // today's raid entry is used
  engine::Property<int> GuildBuff_Index;    // 0 none, 1 to 4
  std::vector<Add_Buff_srt> Guild_Add_buff_List;

  // The guild as the service told it last; none without one. See membership/own_guild.h.
  std::shared_ptr<const Info_Guild> info_Guild;
  engine::Signal<> Guild_Loaded;
  bool has_lost_guild = false;  // since the start
  bool notice_seen = false;     // in this run
  std::string news_told;        // the last of which the service hasn't heard that he was told
  bool asks_for_news = false, applies = false;
  engine::Property<std::set<std::string>> applied_to;  // guilds, by their ids
  int guild_loads_asked = 0, guild_load_taken = 0;     // so that a late answer doesn't undo a newer one
};
