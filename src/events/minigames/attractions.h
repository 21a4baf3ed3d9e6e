#pragma once
#include "engine/base/texts.h"
#include "modes/hub/mode_look.h"
#include "shell/texts_of.h"

// One of the minigames: what it is known by, what an entry costs and when it rests.
struct Attraction {
  const char* popup;  // that the hub opens
  const char* texts;  // its table
  ModeLook look;
  int price = 0;              // in event coins
  int closes = 0, opens = 0;  // it is closed between these hours of the server's day,
  bool mondays = false;       // or only on Monday mornings

  bool IsClosed() const;
  std::string Hours() const;    // when it rests; empty for one that never does
  std::string Opening() const;  // when it opens again

  template <typename... A>
  std::string Say(std::string_view key, const A&... arguments) const {
    return TextsOf{texts}(key, arguments...);
  }
};

// Opens a popup of the minigames' hub in the hub's place. Its × leads back there.
void OpenFromMinigameHub(const std::string& popup);
// After a game: its entry again where he can pay for another, else the hub.
void ReturnToMinigames(const Attraction& game);

// Where they stand.
namespace fair {
// clang-format off
inline constexpr Place kMeadow{engine::Color::Hex(0x4a86dc), engine::Color::Hex(0xc9ebf7), "hills?86AECB", "hills?8DBF78", "trees?5FA03C,7A5234", "ground?62A548", "clouds?FFFFFF"};
inline constexpr Place kBattlefield{engine::Color::Hex(0x3c64b4), engine::Color::Hex(0xe8c8b0), "mountains?8090B8,F2F4FA", "tower?8A86A0,FFD98A", "pines?2F7D48,5A4030,3E9A58", "ground?7A9A52", "clouds?FFF4E4"};
inline constexpr Place kFairground{engine::Color::Hex(0x5a4ab8), engine::Color::Hex(0xffb8a0), "hills?8A6AB8", "hills?A878B8", "trees?C888D8,6A4A7A", "ground_bricks?B890C8", "clouds?FFE4F0"};
inline constexpr Place kSugarland{engine::Color::Hex(0xe070a8), engine::Color::Hex(0xffe4d0), "mountains?A8704E,FFF6EE", "hills?F8B8D0", "trees?FF9AC4,FFF0E0", "ground?E8B880", "clouds?FFFFFF"};
inline constexpr Place kNight{engine::Color::Hex(0x16143c), engine::Color::Hex(0x5a4490), "mountains?3A3468,9A90C8", "hills?342E5C", "tower?564C82,FFD98A", "ground_stone?4A4470", "clouds?8A7AB8"};
inline constexpr Place kDesert{engine::Color::Hex(0xd88a3c), engine::Color::Hex(0xffe2a0), "dunes?E2A85A,5E9A4A", "hills?DDA050", "dunes?CF8E42,4E8A3E", "ground?E0AE5E", "clouds?FFEAC8"};
// clang-format on
}  // namespace fair

// What all of them say.
constexpr const char* kMinigameTexts = "미니게임";
inline constexpr TextsOf MinigameText{kMinigameTexts};

const std::string& EventLogName();
int EventCoins();  // that the player holds, for the logs
