#include "events/minigames/rps/rps_game.h"

#include "engine/base/letters.h"
#include "engine/base/numbers.h"
#include "engine/base/random.h"
#include "events/minigames/rps/rock_paper_scissors.h"
#include "player/banned_words.h"
#include "server/rankings.h"
#include "server/save.h"
#include "server/session.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"

using namespace engine;

constexpr Attraction kRockPaperScissors{.popup = "가위바위보입장",
                                        .texts = "가위바위보",
                                        .look = {fair::kFairground, "✌️", engine::Color::Hex(0xffc94a)},
                                        .price = 100,
                                        .closes = 3,
                                        .opens = 6};
constexpr GameRanking kRpsRanking{
    .id = "RockPaperScissors", .table = "WelcomeFall_2", .column = "RockPaperScissors_Score", .places = 100};
static const RankingEntry kRpsPrizes([] {
  backend::Ranking ranking = kRpsRanking.Describe("가위바위보 보상");
  ranking.extra = {"RockPaperScissors_Info"};
  return ranking;
});

namespace {

RockPaperScissors& Record() { return Game().Of<RockPaperScissors>(); }

std::string Introduction(std::string_view text) {
  std::string line(FirstLetters(text, kLongestIntroduction));
  std::ranges::replace(line, '\n', ' ');
  return line;
}

}  // namespace

std::span<const Perk<RpsGame>> RpsGame::Perks() {
  static constexpr Perk<RpsGame> kPerks[]{{50, [](RpsGame& game) { game.Score = 2; }},
                                          {150, [](RpsGame& game) { ++game.Life; }},
                                          {250, [](RpsGame& game) { game.Times_2 += 5; }},
                                          {350, [](RpsGame& game) { game.Is_AddScore = true; }},
                                          {500, [](RpsGame& game) { game.Times_3 += 3; }}};
  return kPerks;
}

RpsGame::RpsGame(int plays) { ApplyPerks(*this, Perks(), plays); }

void RpsGame::RollBonus() {
  bonusScore = Chance("rock paper scissors").Happens(Times_3)   ? 3
               : Chance("rock paper scissors").Happens(Times_2) ? 2
                                                                : 1;
}

Hand RpsGame::RivalsPick() { return static_cast<Hand>(Chance("rock paper scissors").Range(0, 3)); }

Verdict RpsGame::Play(Hand own, Hand rival) {
  // Each hand beats the one before it.
  const auto verdict = static_cast<Verdict>((std::to_underlying(own) - std::to_underlying(rival) + 3) % 3);
  if (verdict == Verdict::Loss) {
    --Life;
  } else {
    Score = MultiplyClamped(AddClamped(Score, 1), verdict == Verdict::Win ? 2 * bonusScore : 1);
  }
  return verdict;
}

bool RpsGame::Finish() {
  if (std::exchange(Is_AddScore, false)) Score = AddClamped(Score, Score / 5);
  int64_t& sum = Record().Event_RockPaperScissors_Score;
  sum = AddClamped(kRpsRanking.SeasonEnd() == season_end_ ? sum : 0, Score);
  return kRpsRanking.Post(sum);
}

bool EnterRockPaperScissors() {
  RockPaperScissors& record = Record();
  const Json log{{"가위바위보", record.Event_RockPaperScissors_Count}, {"점수", record.Event_RockPaperScissors_Score}};
  return EnterGame(kRockPaperScissors, ReadInto(record.Event_RockPaperScissors_Score, kRpsRanking),
                   {.log = {EventLogName(), log}, .change = [&] { ++record.Event_RockPaperScissors_Count; }});
}

bool SaveIntroduction(const std::string& text) {
  const auto tell = [](const char* key) { Publiclibrary::NoticePoPUP(kRockPaperScissors.Say(key)); };
  const std::string kept = Introduction(text);
  const std::optional<bool> banned = HasBannedWord(kept);
  if (banned.value_or(false)) return tell("소개불가"), false;
  if (!banned) return tell("소개실패"), false;
  Publiclibrary::Queue_Log(EventLogName(), {{"자기소개변경", kept}});
  Record().Event_RockPaperScissors_Info = kept;
  Save();
  // The ranking takes its columns with a score.
  if (const int64_t sum = kRpsRanking.OwnScore().value_or(0); sum > 0) kRpsRanking.Post(sum);
  tell("소개변경");
  return true;
}

std::optional<Rival> DrawRival() {
  constexpr int kAmong = 100;
  backend::Session& session = Service();
  const backend::Answer answer = session.Call(backend::RankingPage(kRpsRanking.id, kAmong));
  if (answer.Rows().empty()) return std::nullopt;
  const Json& row = Chance("rock paper scissors").Pick(answer.Rows());
  const auto text = [&](const char* key) {
    return row.contains(key) && row[key].is_string() ? row[key].get<std::string>() : "";
  };
  if (text("gamerInDate") == session.InDate()) return std::nullopt;
  return Rival{.player = text("gamerInDate"),
               .nickname = text("nickname"),
               .introduction = Introduction(text("RockPaperScissors_Info")),
               .rank = row.value("rank", 0)};
}
