#pragma once
#include "backend/request.h"
#include "engine/objects/time.h"

// The saves that a server hasn't taken. They are kept on the device until it has, and go first at the next load.
struct Unsent {
  std::vector<backend::Request> saves;
  std::optional<int> start;                // of version 1.0.0, whose games were counted on the server
  std::optional<engine::ServerTime> left;  // when it did
};
Unsent ReadUnsent();
void KeepUnsent(const std::vector<backend::Request>& unanswered);
void ForgetUnsent();
