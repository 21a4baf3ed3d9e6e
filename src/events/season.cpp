#include "events/event2.h"
#include "server/data_manager.h"
#include "store/store.h"

bool Store::Is_End_Event() const { return DataManager::Now() >= Event_EndTime; }
bool Event2::Is_End_Event() const { return DataManager::Now() >= EndTime; }
