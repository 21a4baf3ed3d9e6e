#pragma once
#include "guild/membership/own_guild.h"

// What a guild gives its members: EXP by its level, the main buff that its master has chosen, and three rolled options.

// Fills all the guild's slots of the stat calculator; without a guild it empties them.
void GuildBuff_Apply(const Info_Guild* guild);

constexpr int Guild_Level_Benefits_EXP(int level) { return 20 * level; }  // percentage points

enum class GuildBuff { 없음, 길드코인, 길드레이드, 길드점령전, 경험치획득량 };
struct MainBuff {
  std::string description;
  int value = 0;
  const char* picture;
};
MainBuff GuildBuff_Func(int Index);
bool HasGuildBuff(GuildBuff buff);

// An option's value for so many points, and the way back.
float Guild_Add_Buff_Data(Guild_Add_Buff Type, int Step);
int PointsOf(const Add_Buff_srt& option);

constexpr int Get_Max_Point(int Level, int AddBuff) { return backend::guild::PointsAt(Level, AddBuff); }
constexpr int 추가버프비용함수(int Level) { return std::clamp(2'000 * Level, 0, 22'000); }
std::vector<Add_Buff_srt> RollGuildOptions(int points);

// When what is chosen or rolled now ends: the next Monday at 09:00.
engine::ServerTime Buff_Add_End_Time();
