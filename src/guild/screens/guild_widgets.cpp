#include "guild/screens/guild_widgets.h"

#include "engine/base/random.h"
#include "engine/motion/flourish.h"
#include "engine/motion/tween.h"
#include "guild/membership/guild_buffs.h"
#include "server/game_clock.h"
#include "server/session.h"
#include "shell/game_manager.h"
#include "shell/parts/grades.h"
#include "shell/parts/lines.h"
#include "shell/public_library.h"

using namespace engine;

void Section(Ui& ui, Picture picture, std::string_view heading, const Ui::Fill& content) {
  ui.Panel(theme::kWell, {.flow = Flow::Column, .gap = 8, .padding = {16, 12}}, [&] {
    ui.Row({.gap = 8}, [&] {
      ui.Image(picture, {.width = 30, .height = 30});
      ui.Text(heading, theme::kLevel, {.grow = 1});
    });
    content();
  });
}

Picture CrestOf(const std::string& guild_name) {
  constexpr const char* kFields[]{"4A6AD8", "C8413C", "3E9A58", "8A4AC8", "D8782C", "2C9AB0", "3A3E5C"};
  constexpr const char* kTrims[]{"FFD75A", "F2F4FA", "FFB0C8"};
  size_t hash = 0;
  for (const unsigned char byte : guild_name) hash = hash * 31 + byte;
  return Picture(
      Format("guild/crest?{0},{1}", kFields[hash % std::size(kFields)], kTrims[hash / 7 % std::size(kTrims)]));
}

Picture PictureOf(GuildPositionType position) {
  return position == GuildPositionType::Master ? "👑" : position == GuildPositionType::ViceMaster ? "⭐" : Picture();
}

Picture PictureOf(backend::guild::Slot goods) {
  using enum backend::guild::Slot;
  return goods == kCoins       ? "guild/coin"
         : goods == kDice      ? "🎲"
         : goods == kGemstones ? "goods/gem?2C9A6A,8EF0C0"
                               : "🏰";
}

bool IsOwn(const GuildMemberData& member) { return !member.IsComputer() && member.Indate == Service().InDate(); }

// --- Buffs ---

void Sub_GuildBuff::Setting(const Add_Buff_srt& option) {
  spinning_.Stop();
  Show(option);
}

void Sub_GuildBuff::Show(const Add_Buff_srt& option) {
  constexpr int kRarerFrom[]{1, 3, 6, 12, 20};  // points
  const int points = PointsOf(option);
  card->look = GradeCard(static_cast<Rarity>(std::ranges::upper_bound(kRarerFrom, points) - std::begin(kRarerFrom)));
  현재등급->Set(Format(Publiclibrary::Global_To_Direct_Context("{0}점", "{0}"), points));
  내용->Set(GameManager::EnumToString(option.guild_Add_Buff));
  값->Set(Format("+ {0:0.##}%", option.vlaue));
  값->object().Show(option.vlaue > 0);
}

void Sub_GuildBuff::Spin(const Add_Buff_srt& option, float seconds) {
  spinning_.Stop();
  spinning_ = Start(Spinning(option, seconds));
}

Routine Sub_GuildBuff::Spinning(Add_Buff_srt option, float seconds) {
  for (float pause = 0.04f; seconds > 0; seconds -= pause, pause *= 1.15f) {
    const auto kind = static_cast<Guild_Add_Buff>(Chance("looks").Range(1, backend::guild::kOptionKinds + 1));
    Show({kind, Guild_Add_Buff_Data(kind, Chance("looks").Range(1, 2 * PointsOf(option) + 2))});
    내용->object().position.y = -12;
    Tween::MoveTo(내용->object(), {}, pause).RealTime().Play();
    co_await RealSeconds(pause);
  }
  Show(option);
  Tween::Swell(object()).RealTime().Play();
  Sparkle(object());
}

OptionRows GuildOptions(Ui& ui) {
  OptionRows rows{};
  for (Sub_GuildBuff*& made : rows) {
    made = ui.Part<Sub_GuildBuff>(
        {.height = 50, .flow = Flow::Row, .gap = 10, .padding = {12, 2}}, [&](Sub_GuildBuff& row) {
          row.card = &ui.Here().Add<Panel>(theme::kCard);
          row.현재등급 = ui.Text({}, theme::Aligned(theme::kLevel, Align::Center), {.width = 62});
          row.내용 = OneLine(ui, theme::kBody, {.grow = 1});
          row.값 = ui.Text({}, theme::Colored(theme::kButtonText, theme::kGreen));
        });
  }
  return rows;
}

void BuffCard::Show(const Info_Guild& guild) const {
  const MainBuff buff = GuildBuff_Func(guild.GuildBuff_Index);
  picture->Set(buff.picture);
  main_buff->Set(buff.description);
  for (size_t i = 0; i < options.size(); ++i) options[i]->Setting(guild.options.at(i));
}

BuffCard GuildBuffs(Ui& outer) {
  Ui ui(outer.Here(), "길드공지사항");
  BuffCard card;
  Section(ui, "✨", "메인버프", [&] {
    ui.Row({.gap = 12}, [&] {
      card.picture = ui.Image({}, {.width = 44, .height = 44});
      card.main_buff = ui.Text({}, theme::kBody, {.grow = 1});
    });
  });
  Section(ui, "🎲", "추가옵션", [&] { card.options = GuildOptions(ui); });
  return card;
}

// --- Examples ---

LoadedGuild ExampleGuild() {
  const auto either = Publiclibrary::Global_To_Direct_Context;
  const ServerTime now = Now();
  const backend::Session& session = Service();
  Info_Guild guild{
      {.inDate = "example",
       .guildName = either("새벽의 검", "Dawn Blades"),
       .masterNickname = session.Nickname(),
       .Introduction = either("매일 함께 레이드를 도는 길드입니다.", "We raid together every day."),
       .Notification = either("이번 주 점령전은 칼리아에 집중합니다!", "This week we all fight for Kalia!"),
       .Level = 7,
       .memberCount = 9}};
  guild.goods = {0, 13'400'000, 0, 48'200, 2, 712'500};
  guild.GuildBuff_Index = std::to_underlying(GuildBuff::경험치획득량);
  guild.options = {{Guild_Add_Buff::골드획득량, 90},
                   {Guild_Add_Buff::최종경험치획득량_플러스, 15},
                   {Guild_Add_Buff::찢어진비급서획득확률, 0.6f}};
  for (int i = 0;
       const char* name : {"", "Mira", "Thornwood the Elder", "Kai", "Juniper", "Oak", "Sable", "Wren", "Ash"}) {
    const ServerTime played = now.AddDays(-(i % 2));
    guild.Guild_Member_Infos.push_back({.Nickname = i == 0 ? session.Nickname() : name,
                                        .InDate = i == 0 ? session.InDate() : name,
                                        .Job_Title = static_cast<GuildPositionType>(std::min(i, 2)),
                                        .Point = {2'400'000 / (i + 1), now},
                                        .Rade = {320 - 30 * i, played},
                                        .Battle = {1'250'000 / (i + 1), now.AddDays(-(i % 3))},
                                        .Region = {86'000 / (i + 1), played}});
    ++i;
  }
  return std::make_shared<const Info_Guild>(std::move(guild));
}

LoadedMembers ExampleMembers() {
  const LoadedGuild guild = ExampleGuild();
  GuildDatas datas{guild->guildName, guild->inDate};
  for (int i = 0; const Guild_Member_Info& member : guild->Guild_Member_Infos) {
    datas.DefSettings.at(i) = member.Nickname;
    datas.GuildMemberDatas.push_back({.NickName = member.Nickname,
                                      .Indate = member.InDate,
                                      .Level = 42'000 - 3'700 * i,
                                      .AttackType = static_cast<AttackType>(i % 2),
                                      .PropertyType = static_cast<Property_Type>(1 + i % 4),
                                      .ArcanaGrade = static_cast<아르카나::카드등급>(3 - i / 4),
                                      .CostumeData = {{3 * i, i, 4 * i, 2 * i, 5 * i}},
                                      .WeaponLevel = 240 - 9 * i,
                                      .AwakeningSwordScore = 90,
                                      .last_login = Now().AddMinutes(-25 * i * i)});
    ++i;
  }
  datas.AddAiDatas();
  return std::make_shared<const GuildDatas>(std::move(datas));
}
