#include "guild/membership/own_guild.h"

#include "guild/guild_battle.h"
#include "guild/guild_state.h"
#include "guild/membership/guild_buffs.h"
#include "progress/mission.h"
#include "server/game_clock.h"
#include "server/session.h"
#include "shell/game_manager.h"
#include "shell/hooks.h"
#include "social/guild_link.h"

using namespace engine;
namespace rules = backend::guild;

namespace {

constexpr double kCheckEvery = 300;  // seconds
constexpr int kNoGuild = 412;

GuildState& State() { return Game().Of<GuildState>(); }

ServerTime TimeOf(const Json& object, const char* key) {
  return ServerTime::Parse(object.value(key, "")).value_or(ServerTime());
}

void ReadGoods(Info_Guild& guild, const Json& goods) {
  using Member = Guild_Member_Info;
  for (int slot = rules::kExp; slot <= rules::kLastSlot; ++slot) {
    guild.goods.at(slot) = goods.value(Format("totalGoods{0}Amount", slot), int64_t{0});
    Member::Share Member::* const share = slot == rules::kExp           ? &Member::Point
                                          : slot == rules::kRaid        ? &Member::Rade
                                          : slot == rules::kBattle      ? &Member::Battle
                                          : slot >= rules::kFirstRegion ? &Member::Region
                                                                        : nullptr;
    if (!share) continue;
    for (const Json& row : goods.value(Format("goods{0}UserList", slot), Json::array())) {
      const auto member = std::ranges::find(guild.Guild_Member_Infos, row.value("inDate", ""), &Member::InDate);
      if (member == guild.Guild_Member_Infos.end()) continue;
      Member::Share& own = *member.*share;
      own.total = AddClamped(own.total, row.value("totalAmount", int64_t{0}));
      own.UpdateAt = std::max(own.UpdateAt, TimeOf(row, "updatedAt"));
    }
  }
}

backend::Request WholeGuild() {
  return backend::Transaction({backend::MyGuild(), backend::GuildGoods(), backend::GuildMembers()});
}

LoadedGuild ReadGuild(const Json& responses) {
  const Json& record = responses.at(0).at("guild");
  Info_Guild guild{GuildItem::From(record)};
  guild.Guild_Member_Infos = Guild_Member_Info::From(responses.at(2).at("rows"));
  const auto own = std::ranges::find(guild.Guild_Member_Infos, Service().InDate(), &Guild_Member_Info::InDate);
  guild.own = static_cast<size_t>(own - guild.Guild_Member_Infos.begin());
  ReadGoods(guild, responses.at(1).at("goods"));
  guild.applicants = record.value("applicants", 0);
  guild.changes = record.value("changes", int64_t{0});
  guild.BuffBuyCount = record.value("BuffBuyCount", 0);
  guild.GuildBuff_Index = record.value("New_GuildBuff_Index", 0);
  guild.길드버프적용시간 = TimeOf(record, "New_GuildBuff_Time");
  if (record.contains("Add_Buff_Json") && Now() < TimeOf(record, "Add_Buff_EndTime")) {
    FromJson(ParseText(record["Add_Buff_Json"]), guild.options);
  }
  return std::make_shared<const Info_Guild>(std::move(guild));
}

bool HaveSameMembers(const Info_Guild& one, const Info_Guild& other) {
  const auto place = [](const Guild_Member_Info& member) {
    return std::tie(member.InDate, member.Nickname, member.Job_Title);
  };
  return std::ranges::equal(one.Guild_Member_Infos, other.Guild_Member_Infos, {}, place, place);
}

void Keep(const LoadedGuild& guild) {
  const LoadedGuild before = std::exchange(State().info_Guild, guild);
  if (!before && !guild) return;
  State().has_lost_guild |= !guild;
  GuildBuff_Apply(guild.get());
  const bool same_guild = before && guild && before->inDate == guild->inDate;
  if (!same_guild || !HaveSameMembers(*before, *guild)) {
    Game().Of<GuildBattle>().MyGuildDatas = nullptr;
    Game().Of<Mission>().Guild_Members_Info.clear();
  }
  if (!same_guild) OwnGuildChanged();
  State().Guild_Loaded();
}

GuildLoad Take(const backend::Answer& answer, int load) {
  if (!answer.Success() && answer.status != kNoGuild) return GuildLoad::Failed;
  if (load > State().guild_load_taken) {
    State().guild_load_taken = load;
    Keep(answer.Success() ? ReadGuild(answer.body.at("Responses")) : nullptr);
  }
  return OwnGuild() ? GuildLoad::Member : GuildLoad::None;
}

// Most players are in no guild, so they only ask whether that is still so.
void Guild_BuffCheck_Co() {
  if (OwnGuild()) return Guild_BuffCheck();
  Service().Send(backend::MyGuild(), [](const backend::Answer& answer) {
    if (answer.Success()) Guild_BuffCheck();
  });
}

const AfterLoad kCheck([] {
  Guild_BuffCheck_Co();
  Every(kCheckEvery, Guild_BuffCheck_Co);
});

}  // namespace

GuildItem GuildItem::From(const Json& record) {
  return {.inDate = record.value("inDate", ""),
          .guildName = record.value("guildName", ""),
          .masterNickname = record.value("masterNickname", ""),
          .masterInDate = record.value("masterInDate", ""),
          .Introduction = record.value("Introduction", ""),
          .Notification = record.value("Notification", ""),
          .Level = std::clamp(record.value("level", 1), 1, rules::LevelAt(rules::kMostGoods)),
          .memberCount = record.value("memberCount", 0),
          .immediateRegistrationl = record.value("_immediateRegistration", false)};
}

std::vector<Guild_Member_Info> Guild_Member_Info::From(const Json& list) {
  using enum GuildPositionType;
  std::vector<Guild_Member_Info> members;
  for (const Json& row : list) {
    const std::string position = row.value("position", "");
    members.push_back({.Nickname = row.value("nickname", ""),
                       .InDate = row.value("gamerInDate", ""),
                       .Job_Title = position == "master"       ? Master
                                    : position == "viceMaster" ? ViceMaster
                                                               : Member,
                       .joined = TimeOf(row, "inDate")});
  }
  return members;
}

LoadedGuild OwnGuild() { return State().info_Guild; }

void Guild_BuffCheck(std::function<void(GuildLoad)> then) {
  const auto take = [load = ++State().guild_loads_asked, then = std::move(then)](const backend::Answer& answer) {
    const GuildLoad outcome = Take(answer, load);
    if (then) then(outcome);
  };
  Service().Send(WholeGuild(), take);
}

GuildLoad LoadGuildNow() {
  const int load = ++State().guild_loads_asked;
  return Take(Service().Call(WholeGuild()), load);
}

PaidAction::Look LookAtGuild() {
  return {WholeGuild(), [load = ++State().guild_loads_asked](const backend::Answer& answer) { Take(answer, load); }};
}

void ForgetGuild() { Take({.status = kNoGuild}, ++State().guild_loads_asked); }

int64_t CurrentLevel_MaxPoint(int Level) {
  constexpr int64_t kEndless = 999'999'999;
  return Level >= 1 && Level <= std::ssize(rules::kLevelEnds) ? rules::kLevelEnds[Level - 1] : kEndless;
}
