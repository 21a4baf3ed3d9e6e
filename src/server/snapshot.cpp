#include "server/snapshot.h"

#include "server/play.h"
#include "server/save.h"
#include "server/tables/table.h"

Snapshot::Snapshot() {
  for (const auto& [id, table] : Table::All()) {
    if (!RowId(id).empty()) rows_[id] = table->Write();
  }
}

void Snapshot::TakeBack() const {
  struct LikeALoad {
    const bool was_in_play = IsInPlay();
    LikeALoad() { EndPlay(); }
    ~LikeALoad() {
      if (was_in_play) BeginPlay();
    }
  } const quiet;
  for (const auto& [id, row] : rows_) {
    for (const Table::Column& column : Table::Of(id).Columns()) {
      if (column.write() == row.at(column.name)) continue;
      column.absent();
      column.read(row.at(column.name));
    }
  }
}
