#pragma once
#include "engine/widgets/widgets.h"

// The game's look: every panel, button and text takes it from here.
//
// It stays legible in a small window: no text is drawn smaller than kSmallestText, and each has a contrast of 4.5 : 1
// to its ground. Every text colour has that on the dark panels; kFrame, kBrightPanel and kRedPanel take only white, and
// kGoldPanel only brown. On anything else a text needs an outline like kOutside's, which is its ground then.
namespace engine::theme {

constexpr float kSmallestText = 22;

constexpr Color kInk = Color::Hex(0x141428);
constexpr Color kWhite{};
constexpr Color kSoft = Color::Hex(0xc4cef5);
constexpr Color kYellow = Color::Hex(0xffe27a);
constexpr Color kRed = Color::Hex(0xff928a);
constexpr Color kGreen = Color::Hex(0x80ff9b);
constexpr Color kCyan = Color::Hex(0x7ed6fc);
constexpr Color kOrange = Color::Hex(0xffb060);
constexpr Color kViolet = Color::Hex(0xd5b0ff);
constexpr Color kBrown = Color::Hex(0x4a2408);
constexpr Color kCrimson = Color::Hex(0xff4a4a);  // for bars and marks; too dark for letters

constexpr PanelLook kSheet{.top = Color::Hex(0x252b4d),
                           .bottom = Color::Hex(0x171a32),
                           .border = Color::Hex(0x5c68a8),
                           .border_width = 2,
                           .radius = 22};
constexpr PanelLook kCard{.top = Color::Hex(0x373e6e),
                          .bottom = Color::Hex(0x2c325a),
                          .border = Color::Hex(0x626eac),
                          .border_width = 2,
                          .radius = 16,
                          .shadow = {0, 0, 0, 0.3f},
                          .shadow_offset = 3};
constexpr PanelLook kLockedCard{.top = Color::Hex(0x20243f),
                                .bottom = Color::Hex(0x1a1d36),
                                .border = Color::Hex(0x3e4670),
                                .border_width = 2,
                                .radius = 16};
constexpr PanelLook kFrame{.top = Color::Hex(0x6571b4),
                           .bottom = Color::Hex(0x4a538d),
                           .border = Color::Hex(0x96a4e8),
                           .border_width = 2,
                           .radius = 14};
constexpr PanelLook kWell{.top = Color::Hex(0x13162c), .bottom = Color::Hex(0x181c36), .radius = 20};
constexpr PanelLook kHeader{.top = Color::Hex(0x2c3359),
                            .bottom = Color::Hex(0x1e2241),
                            .border = Color::Hex(0x5c68a8),
                            .border_width = 2,
                            .radius = 16,
                            .shadow = {0, 0, 0, 0.3f},
                            .shadow_offset = 3};
constexpr PanelLook kRibbon{.top = Color::Hex(0x463679),
                            .bottom = Color::Hex(0x362b60),
                            .border = Color::Hex(0x9c86e2),
                            .border_width = 2,
                            .radius = 28,
                            .shadow = {0, 0, 0, 0.3f},
                            .shadow_offset = 3};
constexpr PanelLook kVeil{.top = {0, 0, 0, 0.8f}, .bottom = {0, 0, 0, 0.8f}};
constexpr PanelLook kClear{.top = {0, 0, 0, 0}, .bottom = {0, 0, 0, 0}};

constexpr TextLook kTitle{.size = 34, .outline = kInk, .outline_width = 3, .bold = true, .align = Align::Center};
constexpr TextLook kHeading{.size = 28, .outline = kInk, .outline_width = 2.5f, .bold = true};
constexpr TextLook kBody{.size = 24, .outline = kInk, .outline_width = 2};
constexpr TextLook kCentered{.size = 24, .outline = kInk, .outline_width = 2, .align = Align::Center};
constexpr TextLook kNote{.size = 22, .color = kSoft, .outline = kInk, .outline_width = 1.5f, .bold = true};
constexpr TextLook kLevel{.size = 22, .color = kYellow, .outline = kInk, .outline_width = 1.5f, .bold = true};
// For what stands in the open, before the scenery.
constexpr TextLook kOutside{.size = 22, .outline = kInk, .outline_width = 3, .bold = true};
constexpr TextLook kSmall{.size = 22, .outline = kInk, .outline_width = 1.5f, .bold = true, .align = Align::Center};

// A look with one thing changed: Colored(Aligned(kNote, Align::End), kGreen).
constexpr TextLook Colored(TextLook look, Color color) {
  look.color = color;
  return look;
}
constexpr TextLook Aligned(TextLook look, Align align) {
  look.align = align;
  return look;
}
constexpr TextLook Sized(TextLook look, float size) {
  look.size = size;
  return look;
}

constexpr PanelLook kGoldPanel{.top = Color::Hex(0xffce5e),
                               .bottom = Color::Hex(0xe38d22),
                               .border = Color::Hex(0xfff0b4),
                               .border_width = 2,
                               .radius = 14,
                               .shadow = {0, 0, 0, 0.35f},
                               .shadow_offset = 4};
constexpr PanelLook kBluePanel{.top = Color::Hex(0x373e6e),
                               .bottom = Color::Hex(0x292f55),
                               .border = Color::Hex(0x5c68a8),
                               .border_width = 2,
                               .radius = 14,
                               .shadow = {0, 0, 0, 0.35f},
                               .shadow_offset = 4};
constexpr PanelLook kBrightPanel{.top = Color::Hex(0x5c6cc4),
                                 .bottom = Color::Hex(0x434e94),
                                 .border = Color::Hex(0xa9b6f8),
                                 .border_width = 2,
                                 .radius = 14,
                                 .shadow = {0, 0, 0, 0.35f},
                                 .shadow_offset = 4};
constexpr PanelLook kRedPanel{.top = Color::Hex(0xcc4040),
                              .bottom = Color::Hex(0x9c2a32),
                              .border = Color::Hex(0xffc4b8),
                              .border_width = 2,
                              .radius = 14,
                              .shadow = {0, 0, 0, 0.35f},
                              .shadow_offset = 4};
constexpr PanelLook kGreyPanel{.top = Color::Hex(0x3f414e),
                               .bottom = Color::Hex(0x30323e),
                               .border = Color::Hex(0x74768a),
                               .border_width = 2,
                               .radius = 14,
                               .shadow = {0, 0, 0, 0.35f},
                               .shadow_offset = 4};

constexpr TextLook kButtonText{.size = 25, .outline = kInk, .outline_width = 2, .bold = true, .align = Align::Center};
constexpr TextLook kGoldText{.size = 25,
                             .color = kBrown,
                             .outline = {1, 0.95f, 0.75f, 0.5f},
                             .outline_width = 1,
                             .bold = true,
                             .align = Align::Center};

constexpr ButtonLook kGold{kGoldPanel, kGoldText, true};                // what a screen is for: buy, confirm, claim
constexpr ButtonLook kBlue{kBluePanel, kButtonText};                    // everything else
constexpr ButtonLook kBright{kBrightPanel, kButtonText};                // the selected one of several
constexpr ButtonLook kDanger{kRedPanel, kButtonText};                   // what can't be undone
constexpr ButtonLook kGrey{kGreyPanel, kButtonText};                    // not now
constexpr ButtonLook kTooDear{kGreyPanel, Colored(kButtonText, kRed)};  // a price that can't be paid
constexpr ButtonLook kPlain{kClear, kButtonText};                       // only its content

constexpr ButtonLook Sized(ButtonLook look, float size) {
  look.text.size = size;
  return look;
}

constexpr PanelLook Bar(Color color) { return {.top = Lerp(color, {}, 0.35f), .bottom = color, .radius = 9}; }

}  // namespace engine::theme
