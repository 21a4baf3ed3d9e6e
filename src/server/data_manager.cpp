#include "server/data_manager.h"

DataManager* DataManager::instance = nullptr;

DataManager::DataManager() {
  if (!instance) instance = this;
}

DataManager::~DataManager() {
  if (instance == this) instance = nullptr;
}
