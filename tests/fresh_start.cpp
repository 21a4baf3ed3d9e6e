// Many tests share a process, so each begins in Korean and by a server's days, whatever the one before has chosen.
#include <gtest/gtest.h>

#include "engine/base/texts.h"
#include "engine/objects/server_clock.h"

namespace {

struct FreshStart : testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override {
    engine::Texts::Get().Select(engine::Texts::Language::Korean);
    engine::SetServerClock(std::chrono::hours(9));
  }
};

const bool kListens = (testing::UnitTest::GetInstance()->listeners().Append(new FreshStart), true);

}  // namespace
