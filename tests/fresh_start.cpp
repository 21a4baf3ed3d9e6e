// Many tests share a process, so each begins in Korean and in Seoul, by a server's days and with the same luck,
// whatever the one before has chosen.
#include <gtest/gtest.h>

#include "engine/base/random.h"
#include "engine/base/texts.h"
#include "engine/objects/server_clock.h"

namespace {

struct FreshStart : testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override {
    engine::Texts::Get().Select(engine::Texts::Language::Korean);
    setenv("TZ", "KST-9", 1);
    setenv("no_proxy", "*", 1);  // their servers are on this machine
    engine::SetServerClock(std::chrono::hours(9));
    engine::SeedChance(1);
  }
};

const bool kListens = (testing::UnitTest::GetInstance()->listeners().Append(new FreshStart), true);

}  // namespace
