#pragma once
#include "backend/subject.h"

namespace backend {

// Stands for a player's id in mail that is for all who have begun so far. It takes one row however many there are.
inline constexpr const char* kEverybody = "";
void SendMail(Context& context, const std::string& player, MailKind kind, const std::string& title,
              const std::vector<MailItem>& items);
// As answers and tables have them: a list of {"item": {"item", "count"}}.
Json ItemList(const std::vector<MailItem>& items);
// The goods that the rest of an operator's words name, at least one, each as GOODS=COUNT.
std::vector<MailItem> NextItems(const Context& context, Words& words);
// Such a list as "1,000 Golden Key, 5 Spinel".
std::string InWords(const Context& context, const Json& list);

}  // namespace backend
