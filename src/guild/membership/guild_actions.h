#pragma once
#include "goods/paid_action.h"
#include "guild/membership/guild_buffs.h"
#include "shell/game_manager.h"
#include "shell/texts_of.h"

// What a player can do about a guild. Each action is one transaction with his own tables, tells him how it went, and
// has loaded the guild anew when it returns true. His rights are checked by the service.

inline constexpr TextsOf GuildText{LocalTableType::길드};
std::string NoGuildText();

// Runs an action with requests to the guild, and tells who is no longer in it, or has lost his office.
bool ChangeGuild(PaidAction action);

// --- Coming and going ---

inline const _Reword_Item kGuildPrice{Reword::어빌리티석, 3'000};
bool Creat_Guild_Func(const std::string& name, const std::string& introduction, const std::string& notice,
                      bool immediate);
bool Join_Func(const std::string& guild);  // by its id
std::optional<GuildItem> Search_Guild(const std::string& name);
bool Secession_Func();

// --- Offices ---

enum class MemberAction { 길드원추방, 길드장위임, 부길드장지정, 부길드장해제 };
bool ActOnMember(MemberAction action, const std::string& player);
bool AnswerApplicant(const std::string& player, bool approve);

// --- Settings ---

bool SetGuildText(const char* key, const std::string& text);  // "Introduction" or "Notification"
bool HowToSign_Func(bool immediate);
int Current_Index(const Info_Guild& guild);  // the main buff whose week still runs, or 0
bool Buff_Apply(GuildBuff buff);
bool Buy_Roll();
