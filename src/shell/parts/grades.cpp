#include "shell/parts/grades.h"

#include "engine/widgets/theme.h"
#include "shell/sound_manager.h"

using namespace engine;

Color GradeColor(Rarity rarity) {
  static constexpr std::array kColors{Color::Hex(0xc8cee0), Color::Hex(0x7ee88f), Color::Hex(0x7db8ff),
                                      Color::Hex(0xcf9dff), Color::Hex(0xffc247), Color::Hex(0xff8585),
                                      Color::Hex(0x6ff5ea)};
  return kColors.at(static_cast<size_t>(rarity));
}

PanelLook GradeFrame(Rarity rarity) { return TintedFrame(GradeColor(rarity)); }
PanelLook GradeCard(Rarity rarity) { return TintedCard(GradeColor(rarity)); }

// Darker, but fuller than a mix with black would be.
static Color Deep(const Color& color, float light) { return Lerp(theme::kInk, color * color, light); }

PanelLook TintedFrame(const Color& color) {
  PanelLook look = theme::kFrame;
  look.top = Deep(color, 0.8f);
  look.bottom = Deep(color, 0.45f);
  look.border = Lerp(color, theme::kWhite, 0.35f);
  return look;
}

PanelLook TintedCard(const Color& color) {
  PanelLook look = theme::kCard;
  look.top = Deep(color, 0.36f);
  look.bottom = Deep(color, 0.16f);
  look.border = Deep(color, 0.75f);
  return look;
}

std::string InColor(std::string_view text, const Color& color) {
  std::string tagged = "<color=#";
  for (const float channel : {color.r, color.g, color.b}) {
    const long byte = std::lround(std::clamp(channel, 0.f, 1.f) * 255);
    tagged += "0123456789ABCDEF"[byte / 16];
    tagged += "0123456789ABCDEF"[byte % 16];
  }
  return tagged + ">" + std::string(text) + "</color>";
}

void PlayPrize(Rarity rarity) {
  SoundManager::Effect_Play(rarity >= Rarity::Legend ? System_Type::희귀획득 : System_Type::재화획득);
}
