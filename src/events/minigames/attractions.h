#pragma once
#include "engine/base/texts.h"
#include "modes/hub/mode_look.h"
#include "shell/texts_of.h"

// One of the nine minigames: what it is known by, what an entry costs and when it rests.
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

extern const Attraction kSlimeEvasion, kMiniGameWar, kRockPaperScissors, kCandyBasket, kCookieHouse, kSecretGate,
    kRaduMarble, kBingo, kRelicExcavation;

// What all of them say.
constexpr const char* kMinigameTexts = "미니게임";
inline constexpr TextsOf MinigameText{kMinigameTexts};

const std::string& EventLogName();
int EventCoins();  // that the player holds, for the logs
