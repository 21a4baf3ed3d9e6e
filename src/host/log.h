#pragma once
#include "prelude.h"

// The server's log is its standard error. It tells what an operator should know, and never a secret.
namespace host {

// One line, with the time.
void Tell(std::string_view line);
// For what strangers can cause as often as they like: each kind gets a few lines, until `SumUp` says how many more
// there were. `more` is asked only for a line that is written.
void TellSome(const std::string& kind, const std::function<std::string()>& more = nullptr);
void SumUp();

}  // namespace host
