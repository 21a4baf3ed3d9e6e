#include "events/event2.h"
#include "server/data_manager.h"
#include "shell/public_library.h"
#include "store/store.h"

bool Store::Is_End_Event() const { return DataManager::Now() >= Event_EndTime; }
bool Event2::Is_End_Event() const { return DataManager::Now() >= EndTime; }
std::string Store::Get_EventGoodsName() { return Publiclibrary::Global_To_Direct_Context("수박", "Watermelon"); }
