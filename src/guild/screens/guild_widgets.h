#pragma once
#include "engine/widgets/ui.h"
#include "guild/battle/battle_data.h"

// What the guild's screens share.

constexpr engine::Color kGuildColor = engine::Color::Hex(0x7ab4ff);

// A card under a heading (a key).
void Section(engine::Ui& ui, engine::Picture picture, std::string_view heading, const engine::Ui::Fill& content);

engine::Picture CrestOf(const std::string& guild_name);  // each name has its colours
engine::Picture PictureOf(GuildPositionType position);   // none for a plain member
engine::Picture PictureOf(backend::guild::Slot goods);
bool IsOwn(const GuildMemberData& member);

// One rolled option: its points, its kind and its value.
class Sub_GuildBuff : public engine::Component {
 public:
  void Setting(const Add_Buff_srt& option);
  void Spin(const Add_Buff_srt& option, float seconds);  // runs through the kinds before it settles

  engine::Part<engine::Panel> card;
  engine::Part<engine::Text> 현재등급, 내용, 값;

 private:
  void Show(const Add_Buff_srt& option);
  engine::Routine Spinning(Add_Buff_srt option, float seconds);
  engine::Routine::Handle spinning_;
};
using OptionRows = std::array<Sub_GuildBuff*, backend::guild::kOptions>;
OptionRows GuildOptions(engine::Ui& ui);

// The main buff and the three options.
struct BuffCard {
  void Show(const Info_Guild& guild) const;
  engine::Part<engine::Image> picture;
  engine::Part<engine::Text> main_buff;
  OptionRows options{};
};
BuffCard GuildBuffs(engine::Ui& ui);

// For `./dev look` and the sweep of templates, in which the player is in no guild.
LoadedGuild ExampleGuild();
LoadedMembers ExampleMembers();
