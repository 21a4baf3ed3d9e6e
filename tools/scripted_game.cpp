#include "scripted_game.h"

#include "backend/request.h"
#include "battle/stage/stage.h"
#include "engine/base/device.h"
#include "engine/base/random.h"
#include "engine/widgets/widgets.h"
#include "player/player_info.h"
#include "player/stats/stat_shop.h"
#include "shell/popup.h"
#include "store/store.h"

using namespace engine;

namespace {

constexpr double kShortVisit = 600;
constexpr double kBored = 120;  // without a new stage

// Buys all the stat levels that the player can afford; whether there was any.
bool BuyStats() {
  bool bought = false;
  for (const StatShopRow& row : StatShop()) {
    for (int multiplier = 4; multiplier >= 0; --multiplier) {
      for (int times = 0; times < 20; ++times) {
        const int count = row.PossibleCount(multiplier);
        if (count <= 0 || !row.Buy(count)) break;
        bought = true;
      }
    }
  }
  return bought;
}

}  // namespace

ScriptedGame::ScriptedGame(const Arguments& arguments, Habit habit)
    : folder_(arguments), clock_(ServerTime(2026, 3, 2, 12).ToUtc()), world_(clock_), habit_(habit) {
  Chance().Seed(static_cast<uint64_t>(arguments.Number("seed", 1)));
  game_.Start();
  backend::Session& session = SignIn(data_);
  // Saved data goes on at its own time.
  const auto rows = session.Call(backend::ReadOwnRows("PlayerInfo")).Rows();
  if (!rows.empty()) {
    const auto saved = ServerTime::Parse(rows[0].value("updatedAt", std::string()));
    if (saved) clock_.Advance(std::max(*saved - ServerTime::FromUtc(clock_.Now()), 0.0));
  }
  data_.LoadAtOnce();
  world_.LoadScene("MainScene");
  counted_ = game_.store->Monster_Count;
}

void ScriptedGame::PlayUntil(double seconds) {
  while (played_ < seconds) {
    world_.Frame();
    played_ += kFrameTime;
    if (each_frame) each_frame();
    const int64_t now = game_.store->Monster_Count;  // begins anew each day
    kills_ += std::max<int64_t>(now - counted_, 0);
    counted_ = now;
    if (played_ < next_act_) continue;
    next_act_ = played_ + 2;
    AnswerPopups();
    Act();
    if (habit_ == Habit::ThreeVisitsADay && HadEnough()) Away();
  }
}

void ScriptedGame::SaveAndQuit() {
  data_.SaveAndQuit();
  for (int i = 0; i < 600 && !device::QuitAsked(); ++i) world_.Frame();
}

void ScriptedGame::Act() {
  if (BuyStats()) bought_at_ = played_;
  longest_wait_ = std::max(longest_wait_, played_ - bought_at_);
  Stage& stage = *game_.stage;
  if (stage.current_Stage > reached_) {
    reached_ = stage.current_Stage;
    reached_at_ = played_;
    next_boss_ = patience_ = 0;
  }
  if (!wants_boss()) {
    stage.BossTurn = false;
  } else if (!stage.BossTurn && played_ >= next_boss_) {
    // After a defeat he grows for a while, longer each time.
    patience_ = std::min(std::max(patience_ * 2, 15.0), 600.0);
    next_boss_ = played_ + patience_;
    stage.BossTurn = true;
  }
}

// Takes what a popup offers, or closes it.
void ScriptedGame::AnswerPopups() {
  for (int tries = 0; PopupManager::Count() > 0 && tries < 10; ++tries) {
    const auto buttons = PopupManager::Top()->GetAllBelow<Button>();
    const size_t open = PopupManager::Count();
    for (auto button = buttons.rbegin(); button != buttons.rend() && PopupManager::Count() == open; ++button) {
      (*button)->Click();
      world_.Frame();
    }
    if (PopupManager::Count() == open) PopupManager::Close_PopUp();
    world_.Frame();
  }
}

// Where monsters no longer pay gold, platinum is changed into it.
void ScriptedGame::Exchange() {
  if (game_.playerInfo->platinum == 0 || !PopupManager::Exists("골드교환소")) return;
  AnswerPopups();
  PopupManager::Open_PopUP("골드교환소");
  world_.Frame();
  AnswerPopups();
}

// The first time he stays to the end. Later he leaves when nothing new comes any more, but not at once.
bool ScriptedGame::HadEnough() const {
  const double visit = played_ - visit_began_;
  return visit >= kFirstVisit || (visit_began_ > 0 && visit >= kShortVisit && played_ - reached_at_ >= kBored);
}

void ScriptedGame::Away() {
  if (reached_at_ < visit_began_) ++visits_in_vain_;
  const double seconds = visit_began_ + kBetweenVisits - played_;
  world_.Paused(true);
  clock_.Advance(seconds);
  played_ += seconds;
  world_.Paused(false);
  visit_began_ = bought_at_ = played_;
  next_boss_ = patience_ = 0;
  Exchange();
  next_act_ = played_ + 1;
}
