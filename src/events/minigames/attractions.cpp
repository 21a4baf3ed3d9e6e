#include "events/minigames/attractions.h"

#include "engine/base/device.h"
#include "events/event.h"
#include "modes/hub/hub_tile.h"
#include "server/data_manager.h"
#include "shell/game_manager.h"
#include "store/store.h"

namespace {

constexpr engine::Color C(uint32_t rgb) { return engine::Color::Hex(rgb); }

// clang-format off
constexpr Place kMeadow{C(0x4a86dc), C(0xc9ebf7), "hills?86AECB", "hills?8DBF78", "trees?5FA03C,7A5234", "ground?62A548", "clouds?FFFFFF"};
constexpr Place kBattlefield{C(0x3c64b4), C(0xe8c8b0), "mountains?8090B8,F2F4FA", "tower?8A86A0,FFD98A", "pines?2F7D48,5A4030,3E9A58", "ground?7A9A52", "clouds?FFF4E4"};
constexpr Place kFairground{C(0x5a4ab8), C(0xffb8a0), "hills?8A6AB8", "hills?A878B8", "trees?C888D8,6A4A7A", "ground_bricks?B890C8", "clouds?FFE4F0"};
constexpr Place kSugarland{C(0xe070a8), C(0xffe4d0), "mountains?A8704E,FFF6EE", "hills?F8B8D0", "trees?FF9AC4,FFF0E0", "ground?E8B880", "clouds?FFFFFF"};
constexpr Place kNight{C(0x16143c), C(0x5a4490), "mountains?3A3468,9A90C8", "hills?342E5C", "tower?564C82,FFD98A", "ground_stone?4A4470", "clouds?8A7AB8"};
constexpr Place kDesert{C(0xd88a3c), C(0xffe2a0), "dunes?E2A85A,5E9A4A", "hills?DDA050", "dunes?CF8E42,4E8A3E", "ground?E0AE5E", "clouds?FFEAC8"};
// clang-format on

}  // namespace

constexpr Attraction kSlimeEvasion{.popup = "슬라임피하기입장",
                                   .texts = "슬라임피하기입장",
                                   .look = {kMeadow, "minigames/slime?58C8F0", C(0x6fe0c0)},
                                   .price = 100,
                                   .closes = 3,
                                   .opens = 6};
constexpr Attraction kMiniGameWar{.popup = "승부맞추기입장",
                                  .texts = "Scene_승부맞추기",
                                  .look = {kBattlefield, "⚔️", C(0xff8a7a)},
                                  .price = 500,
                                  .closes = 3,
                                  .opens = 6};
constexpr Attraction kRockPaperScissors{.popup = "가위바위보입장",
                                        .texts = "가위바위보",
                                        .look = {kFairground, "✌️", C(0xffc94a)},
                                        .price = 100,
                                        .closes = 3,
                                        .opens = 6};
constexpr Attraction kCandyBasket{.popup = "CandyBasket_Info",
                                  .texts = "사탕바구니",
                                  .look = {kSugarland, "🍬", C(0xff9ad0)},
                                  .opens = 9,
                                  .mondays = true};
constexpr Attraction kCookieHouse{.popup = "CookieHouseBreaking_Info",
                                  .texts = "과자집부수기입장",
                                  .look = {kSugarland, "minigames/cookie_house", C(0xffb070)},
                                  .closes = 3,
                                  .opens = 6};
constexpr Attraction kSecretGate{.popup = "SecretGate_Info",
                                 .texts = "비밀관문",
                                 .look = {kNight, "minigames/swirl?8A34C8,FFB8F4", C(0xb89aff)},
                                 .opens = 6};
constexpr Attraction kRaduMarble{
    .popup = "RaduMarble_Enter", .texts = "Scene_zu마블", .look = {kMeadow, "🎲", C(0x7ec8ff)}};
constexpr Attraction kBingo{.popup = "Bingo_Info", .texts = "빙고게임", .look = {kFairground, "🔢", C(0x8ae070)}};
constexpr Attraction kRelicExcavation{
    .popup = "RelicExcavation_Info", .texts = "유물발굴", .look = {kDesert, "⛏️", C(0xf0b860)}};

bool Attraction::IsClosed() const {
  if (mondays) return IsMondayMorning();
  const engine::ServerTime now = DataManager::Now(), today = now.Date();
  return today.AddHours(closes) < now && now < today.AddHours(opens);
}

std::string Attraction::Hours() const {
  if (closes == opens) return {};
  if (mondays) return MinigameText("월요일휴장", opens);
  const auto by_his_clock = [](int hour) {
    const engine::Utc time = DataManager::Now().Date().AddHours(hour).ToUtc() + engine::device::ClockAhead();
    const int64_t minutes = std::chrono::floor<std::chrono::minutes>(time.time_since_epoch()).count();
    return engine::Format("{0:00}:{1:00}", minutes / 60 % 24, minutes % 60);
  };
  return MinigameText("휴장시간", by_his_clock(closes), by_his_clock(opens));
}

std::string Attraction::Opening() const { return OpensAt(opens); }

const std::string& EventLogName() { return Game().Of<Store>().EventLogName; }
int EventCoins() { return Game().Of<Event>().Event_Coin_Count; }
