#pragma once
#include "engine/motion/effect.h"

// Effects on screens, each by one call. They are only seen, run in real time, and clear themselves away:
//
//   Burst(sword->object(), theme::kYellow);
//   Shine(claim->object(), can_claim);
namespace engine {

// Once, at a widget and above all popups. It plays on when the widget goes.
void PlayEffect(Object& widget, std::vector<EffectLook> looks);
void Burst(Object& widget, Color color = Color::Hex(0xffd75a));    // a flash, a ring and stars: something grand
void Sparks(Object& widget, Color color = Color::Hex(0xffb04a));   // a blow
void Sparkle(Object& widget, Color color = Color::Hex(0xfff3b0));  // twinkles over it: a small gain
void Smoke(Object& widget);                                        // a failure
void Confetti(Object& widget);
void Scatter(Object& widget, Picture picture, int count = 10);  // coins, hearts or shards leap out and fall

// Lasting, until switched off; asking for what is so already changes nothing. For what can be claimed, or is rare.
void Shine(Object& widget, bool on = true, Color color = Color::Hex(0xfff3b0));
void Pulse(Object& widget, bool on = true);

// A picture flies in an arc between two points of the screen (see ScreenPlace), above all popups.
struct Flight {
  Picture picture;
  Vec2 from, to;
  Vec2 swerve{0, -160};  // where it first heads, from its start
  float size = 56, seconds = 0.55f, delay = 0;
  std::function<void()> arrived;
};
void Fly(Flight flight);
void Fly(Picture picture, Object& from, Object& to, std::function<void()> arrived = nullptr);

}  // namespace engine
