#include "events/event2.h"
#include "server/dates.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"
#include "store/store.h"

engine::ServerTime Store::End_Event_Day() { return Game().dates->Of(Dated::Season).End(); }
bool Store::Is_End_Event() { return Game().dates->Of(Dated::Season).IsOver(); }
engine::ServerTime Event2::End_Event_Day() { return Game().dates->Of(Dated::SecondSeason).End(); }
bool Event2::Is_End_Event() { return Game().dates->Of(Dated::SecondSeason).IsOver(); }
std::string Store::Get_EventGoodsName() { return Publiclibrary::Global_To_Direct_Context("수박", "Watermelon"); }
