#pragma once
#include "server/tables/table_name.h"

// What the player's tables stored when it was made.
class Snapshot {
 public:
  Snapshot();
  // Sets the records to that, without effects on play. What is unchanged is left alone.
  void TakeBack() const;

 private:
  std::map<TableName, Json> rows_;
};
