#include "backend/request.h"
#include "engine/device.h"
#include "engine/log.h"
#include "engine/random.h"
#include "engine/widgets.h"
#include "engine/world.h"
#include "battle/stage.h"
#include "player/calculate_manager.h"
#include "player/player_info.h"
#include "player/stat_shop.h"
#include "server/data_manager.h"
#include "shell/popup.h"
#include "store/store.h"
#include "workbench.h"

using namespace engine;

namespace {

constexpr double kReport = 600;  // game seconds
constexpr double kVisit = 600, kAway = 7.5 * 3600;

// A player who buys what he can afford, calls the boss when he has grown, and claims what there is to claim.
class ScriptedPlayer {
 public:
  ScriptedPlayer(GameManager& game, World& world) : game_(game), world_(world) {}

  void Act() {
    BuyStats();
    Stage& stage = *game_.stage;
    if (stage.BossTurn) return;
    if (stage.current_Stage > reached_) {
      reached_ = stage.current_Stage;
      patience_ = 0;
    }
    // After a defeat he grows for a while, longer each time.
    if (world_.GameTime() < next_boss_) return;
    patience_ = std::min(std::max(patience_ * 2, 15.0), 600.0);
    next_boss_ = world_.GameTime() + patience_;
    stage.BossTurn = true;
  }

  // Takes what a popup offers, or closes it.
  void AnswerPopups() {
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
  void Exchange() {
    if (game_.playerInfo->platinum == 0 || !PopupManager::Exists("골드교환소")) return;
    AnswerPopups();
    PopupManager::Open_PopUP("골드교환소");
    world_.Frame();
    AnswerPopups();
  }

 private:
  GameManager& game_;
  World& world_;
  double next_boss_ = 0, patience_ = 0;
  int reached_ = 1;
};

}  // namespace

void BuyStats() {
  for (const StatShopRow& row : StatShop()) {
    for (int multiplier = 4; multiplier >= 0; --multiplier) {
      for (int times = 0; times < 20; ++times) {
        const int count = row.PossibleCount(multiplier);
        if (count <= 0 || !row.Buy(count)) break;
      }
    }
  }
}

int Simulate(const Arguments& arguments) {
  const auto begin = std::chrono::steady_clock::now();
  Chance().Seed(static_cast<uint64_t>(arguments.Number("seed", 1)));
  const DataFolder folder(arguments);

  Clock clock{ServerTime(2026, 3, 2, 12).ToUtc()};
  GameManager game;
  DataManager data;
  World world(clock);
  game.Start();
  data.Start();
  backend::Session& session = data.Connect(backend::Session::Queue::Polled, false);
  session.SignIn();
  if (session.Nickname().empty()) session.Call(backend::SetNickname("방랑자"));
  // A run that goes on from saved data goes on from its time too.
  const auto rows = session.Call(backend::ReadOwnRows("PlayerInfo")).Rows();
  if (!rows.empty()) {
    const auto saved = ServerTime::Parse(rows[0].value("updatedAt", std::string()));
    if (saved) clock.Advance(std::max(*saved - ServerTime::FromUtc(clock.Now()), 0.0));
  }
  data.LoadAtOnce();
  world.LoadScene("MainScene");

  ScriptedPlayer player(game, world);
  double played = 0, next_report = kReport, next_act = 0, visit_ends = kVisit;
  int64_t kills = 0, counted = game.store->Monster_Count;
  const auto report = [&](bool last) {
    Json line{{"seconds", std::llround(played)},
              {"stage", game.stage->current_Stage.Get()},
              {"level", game.playerInfo->swordsmanship_Level.Get()},
              {"kills", kills},
              {"gold", game.playerInfo->gold->str()},
              {"attack", game.calculateManager->Get_Damage(false, false).str()},
              {"errors", ErrorCount()}};
    if (last) {
      line["real_seconds"] = std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
    }
    std::cout << line.dump() << std::endl;
  };
  for (const double end = arguments.Number("hours", 1) * 3600; played < end; played += kFrameTime) {
    world.Frame();
    const int64_t now = game.store->Monster_Count;
    if (now > counted) kills += now - counted;
    counted = now;
    if (played >= next_act) {
      next_act += 2;
      player.AnswerPopups();
      player.Act();
    }
    if (arguments.Has("visits") && played >= visit_ends) {
      world.Paused(true);
      clock.Advance(kAway);
      played += kAway;
      world.Paused(false);
      player.Exchange();
      next_act = played + 1;
      visit_ends = played + kVisit;
    }
    if (played >= next_report) {
      report(false);
      while (next_report <= played) next_report += kReport;
    }
  }
  report(true);
  data.SaveAndQuit();
  for (int i = 0; i < 600 && !device::QuitAsked(); ++i) world.Frame();
  return ErrorCount() == 0 ? 0 : 1;
}
