#pragma once
#include "server/data_manager.h"

// While it lives, records can be set without effects on play, as during a load.
class LikeALoad {
 public:
  LikeALoad() = default;
  ~LikeALoad() { DataManager::instance->Is_Complete = was_complete_; }
  LikeALoad(const LikeALoad&) = delete;

 private:
  const bool was_complete_ = std::exchange(DataManager::instance->Is_Complete, false);
};

// Sets the records to these rows, column by column, so that what is unchanged is left alone.
void TakeBack(const std::map<TableName, Json>& rows);
