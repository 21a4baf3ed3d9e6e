#include "backend/requests/receipts.h"

#include "backend/fixture.h"

using namespace backend;

namespace {

class BackendReceipts : public ServiceTest {
 protected:
  const Json receipt = Receipt(kPracticeStore, "spinel_1", "0123456789abcdef");
  int Use(const std::string& player) { return Named(player).Call(UseReceipt(receipt, "spinel_1")).status; }
};
ON_BOTH_DATABASES(BackendReceipts);

TEST_P(BackendReceipts, CountsOnceAmongAllPlayersAlsoInARace) {
  Start();
  EXPECT_EQ(Named("Ann").Call(Transaction({UseReceipt(receipt, "spinel_1"), {"noSuchOperation"}})).Success(), false);
  const std::array players{&Named("Ann"), &Named("Bob"), &Named("Cyd")};
  EXPECT_EQ(Race(3, [&](int i) { return players[i]->Call(UseReceipt(receipt, "spinel_1")).status; }),
            (std::map<int, int>{{200, 1}, {409, 2}}));
  Start();
  EXPECT_EQ(Use("Ann"), 409);
}

TEST_P(BackendReceipts, UnsoundOnesAreRefused) {
  Start();
  const std::pair<Json, int> kCases[]{{Receipt(kPracticeStore, "spinel_5", "0123456789abcdef"), 400},
                                      {Receipt(kPracticeStore, "spinel_1", "7"), 400},
                                      {{{"store", kPracticeStore}}, 400},
                                      {"a text", 400},
                                      {Receipt("Elsewhere", "spinel_1", "0123456789abcdef"), 403}};
  for (const auto& [unsound, status] : kCases) {
    EXPECT_EQ(Named("Ann").Call(UseReceipt(unsound, "spinel_1")).status, status) << unsound;
  }
  EXPECT_EQ(Use("Ann"), 200);
}

TEST_P(BackendReceipts, ASharedServiceTakesNoneUntilTheOperatorSaysSo) {
  options.shared = true;
  Start();
  EXPECT_EQ(Named("Ann").Call(PurchaseStores()).body["stores"], Json::array());
  EXPECT_EQ(Use("Ann"), 403);
  service->Command({"set", "practiceReceipts", "1"});
  EXPECT_EQ(Named("Ann").Call(PurchaseStores()).body["stores"], Json::array({kPracticeStore}));
  EXPECT_EQ(Use("Ann"), 200);
}

TEST_P(BackendReceipts, ThePurseFillsDayByDayUpToWhatItHolds) {
  options.rules["practicePrices"]["spinel_1"] = 5000;
  Start();
  const auto money = [&] { return Named("Ann").Call(PurchaseStores()).body["purse"]["money"].get<int>(); };
  const auto buy = [&](char id) {
    return Named("Ann").Call(UseReceipt(Receipt(kPracticeStore, "spinel_1", std::string(16, id)), "spinel_1")).status;
  };
  EXPECT_EQ(money(), 9000);
  const Json priceless = Receipt(kPracticeStore, "spinel_0", "0123456789abcdef");
  EXPECT_EQ(Named("Ann").Call(UseReceipt(priceless, "spinel_0")).status, 400);
  EXPECT_EQ(buy('a'), 200);
  EXPECT_EQ(buy('b'), 402);
  EXPECT_EQ(money(), 4000);
  Pass(std::chrono::days(2));
  EXPECT_EQ(money(), 10'000);
  EXPECT_EQ(buy('b'), 200) << "a refused receipt wasn't used up";
  Pass(std::chrono::days(300));
  EXPECT_EQ(money(), 60000);
  service->Command({"set", "practiceMoneyMost", "5000"});
  EXPECT_EQ(money(), 5000);
}

TEST_P(BackendReceipts, ThePurseFillsAlsoWhereTheDateWasFarAhead) {
  options.rules["practicePrices"]["spinel_1"] = 9000;
  const auto ahead = std::make_shared<std::chrono::minutes>(std::chrono::days(400));
  options.clock = [ahead] { return *ahead; };
  Start();
  EXPECT_EQ(Use("Ann"), 200);
  const auto money = [&] { return Named("Ann").Call(PurchaseStores()).body["purse"]["money"].get<int>(); };
  EXPECT_EQ(money(), 0);
  *ahead = {};
  Pass(std::chrono::days(1));
  EXPECT_GE(money(), 3000);
}

TEST_P(BackendReceipts, ThePurseOfWhoHasBoughtNothingFillsToo) {
  Start();
  const auto money = [&] { return Named("Ann").Call(PurchaseStores()).body["purse"]["money"].get<int>(); };
  EXPECT_EQ(money(), 9000);
  Pass(std::chrono::days(9));
  EXPECT_EQ(money(), 36'000);
  Pass(std::chrono::days(91));
  EXPECT_EQ(money(), 60'000);
}

}  // namespace
