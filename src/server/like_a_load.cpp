#include "server/like_a_load.h"

#include "server/tables/table.h"

void TakeBack(const std::map<TableName, Json>& rows) {
  const LikeALoad quiet;
  for (const auto& [id, row] : rows) {
    for (const Table::Column& column : Table::Of(id).Columns()) {
      if (column.write() == row.at(column.name)) continue;
      column.absent();
      column.read(row.at(column.name));
    }
  }
}
