#include "backend/description.h"
#include "backend/session.h"
#include "game_test.h"
#include "server/service.h"
#include "server/tables/table.h"
#include "service/server_process.h"
#include "stand/restless.h"

// A player presses whatever chance leads him to, in one feature after another, and his game is killed at a random
// moment. His service must then have him as he was at one moment shortly before: with a half of a purchase it would
// not.
//
// `./dev kill LIVES` lets him die more often.
namespace {

using namespace engine;
using Rows = std::map<std::string, Json>;

Rows RowsNow() {
  Rows rows;
  for (const auto& [id, table] : Table::All()) {
    if (!DataManager::instance->Indate(id).empty()) rows[table->Name()] = table->Write();
  }
  return rows;
}

// Keeps what the player was when his service took the last save.
struct Witness : Component {
  Rows rows;
  double seen = 0;

  // The service takes so many saves, and then refuses all.
  void Begin(int saves, int then) {
    DataManager::instance->session().faults = {{.operation = "transaction", .times = saves},
                                               {.operation = "transaction", .status = then}};
    Look();
  }
  void Frame() override {
    if (Left() != left_) Look();
  }

 private:
  static int Left() { return DataManager::instance->session().faults.front().times; }
  void Look() {
    left_ = Left();
    rows = RowsNow();
    seen = World::Get().clock().Seconds();
  }
  int left_ = 0;
};

class KilledPlayerTest : public GameTest {
 protected:
  void Live(int lives, double longest_loss) {
    Random chance(1);
    SignIn(PlayerKind::Late);
    const std::vector<std::string> screens = ScreenNames();
    for (int life = 0; life < lives && !HasFailure(); ++life) {
      StartInMainScene();
      StopTheFight();
      Wait(1);
      Witness& witness = world.Kept().NewChild().Add<Witness>();
      const std::string& screen = chance.Pick(screens);
      SCOPED_TRACE(Format("life {0}, {1}", life, screen));
      std::cerr << life << " " << screen << "\n";
      OpenTemplate(Template::Of(screen));
      witness.Begin(1'000'000, 500);
      for (int presses = chance.Range(1, 20); presses > 0; --presses) PressAnything(*this, chance);
      Wait(chance.Range(0.f, 12.f));
      const double lost = world.clock().Seconds() - witness.seen;
      const Rows last = RowsNow(), saved = witness.rows;
      Kill();
      const Rows stored = Stored();
      for (const auto& [table, row] : saved) {
        for (const auto& [column, value] : row.items()) {
          EXPECT_EQ(stored.at(table).at(column), value) << table << "." << column;
        }
      }
      EXPECT_TRUE(lost <= longest_loss || last == saved) << lost;
      SignIn();
    }
  }

  Rows Stored() {
    backend::Session& session = data.Connect(backend::Session::Queue::Polled, false);
    session.SignIn();
    Rows rows;
    for (const auto& [id, table] : Table::All()) {
      const Json found = session.Call(backend::ReadOwnRows(table->Name(), 1)).Rows();
      if (!found.empty()) rows[table->Name()] = found.front();
    }
    return rows;
  }
};

int Lives(int at_least) {
  const char* wanted = std::getenv("WAYBLADE_LIVES");
  return wanted ? std::atoi(wanted) : at_least;
}

TEST_F(KilledPlayerTest, LosesSecondsOnHisOwnService) { Live(Lives(10), 10); }

TEST_F(KilledPlayerTest, LosesAMinuteOnAServer) {
  backend::WriteDescription(DescribeGame(false), folder.path / "game.json");
  const ServerProcess server(folder.path, {"--game", folder.path / "game.json", "--data", folder.path});
  ChooseService(server.address);
  Live(Lives(3), 60);
  Kill();
}

}  // namespace
