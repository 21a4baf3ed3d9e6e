#include "events/minigames/rps/rock_paper_scissors.h"

#include "server/tables/table.h"

namespace {

using R = RockPaperScissors;
const TableOf<R> kTable({"WelcomeFall_2", 9}, [](TableOf<R>& table) {
  table.Column("RockPaperScissors_Info", &R::Event_RockPaperScissors_Info);
});

// The table exists without columns.
const TableOf<R> kIntroduction("MiniGameIntroduce", [](TableOf<R>&) {});

}  // namespace
