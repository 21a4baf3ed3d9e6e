#include "events/minigames/rps/rock_paper_scissors.h"

#include "server/tables/table.h"

namespace {

const TableOf<RockPaperScissors> kRockPaperScissors({"WelcomeFall_2", 9}, [](TableOf<RockPaperScissors>& table) {
  table.Column("RockPaperScissors_Info", &RockPaperScissors::Event_RockPaperScissors_Info);
});

// The table exists without columns.
const TableOf<RockPaperScissors> kIntroduction("MiniGameIntroduce", [](TableOf<RockPaperScissors>&) {});

}  // namespace
