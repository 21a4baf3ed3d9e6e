#include "events/minigames/gate/secret_gate.h"

#include "server/tables/daily.h"
#include "server/tables/table.h"

namespace {

const TableOf<SecretGate> kTable("SecretGate", [](TableOf<SecretGate>& table) {
  table.Column("SecretGate_IsPlay", &SecretGate::IsPlay)
      .Column<LastDay>("SecretGate_ClearTime", &SecretGate::ClearTime, [] { return StartOfToday().AddDays(-1); })
      .Column("SecretGate_BestFloor10", &SecretGate::BestFloor10)
      .Within(0, 10)
      .Column("SecretGate_BestFloor15", &SecretGate::BestFloor15)
      .Within(0, 15)
      .Column("SecretGate_BestFloor20", &SecretGate::BestFloor20)
      .Within(0, 20)
      .ReadFirst({"SecretGate_IsPlay", "SecretGate_BestFloor10", "SecretGate_BestFloor15", "SecretGate_BestFloor20"});
});

}  // namespace
