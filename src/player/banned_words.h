#pragma once
#include "prelude.h"

// Whether a text holds one of the words that no nickname may. It asks the service; none where that doesn't answer.
std::optional<bool> HasBannedWord(std::string_view text);
// The file id of the chart of these words ("word" in each row) for a server.
std::string 닉네임필터링UUID(int server);
