#pragma once
#include "prelude.h"

namespace engine {

// The developer's log on standard error. Plain lines only come where WAYBLADE_LOG is set. Errors always do, though one
// that repeats is only told now and then; all are counted, which tests and `simulate` read.
void Log(std::string_view text);
void LogError(std::string_view text);
int ErrorCount();

// While it lives, errors are collected here instead of being printed and counted: for tests that provoke them.
class ExpectErrors {
 public:
  ExpectErrors();
  ~ExpectErrors();
  std::vector<std::string> errors;

 private:
  ExpectErrors* outer_;
};

}  // namespace engine
