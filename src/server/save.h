#pragma once
#include "backend/request.h"
#include "server/tables/table_name.h"

// Saves take all records that have changed, in one transaction and between two frames. So whatever asks for one, the
// service never has the price of something without the goods. By itself the game saves every few seconds.

// What is bought or won goes at once; what is done again and again, as by a held button, soon.
enum class SaveTime { Now, Soon };
// While the service has trouble, the player is told that it may take longer. During the load it waits for its end.
void Save(SaveTime when = SaveTime::Now);
// Sends the save that is due, for who then asks the service for more.
void SendSaves();
// Makes a change, saves it in one transaction with these requests, and waits for the answer. Without a success all
// that the player's tables keep is as it was before. `look` travels behind it, and is answered in either case.
struct SaveAnswers {
  backend::Answer save, look;
};
SaveAnswers SaveWith(std::vector<backend::Request> requests, const std::function<void()>& change,
                     const std::optional<backend::Request>& look = std::nullopt);
// Whether the service has lately answered, and taken the last save. Nothing is bought without that; it is soon asked
// again.
bool ServiceListens();
// The same before `SaveWith`: one that may have gone since is asked first, as nobody can play on without its answer.
bool ServiceAnswers();
// The id of the player's row, for what names it itself; empty for a table that isn't loaded.
const std::string& RowId(TableName table);
