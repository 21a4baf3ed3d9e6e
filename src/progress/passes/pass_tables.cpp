#include "progress/passes.h"
#include "server/tables/daily.h"
#include "server/tables/table.h"

namespace {

// A pass that was stored with fewer steps than it has now.
struct LevelPassText : JsonText {
  static void Read(const Json& json, LevelPass& pass) {
    JsonText::Read(json, pass);
    for (std::vector<bool>* list : {&pass.Free_List, &pass.Pay_List}) {
      list->resize(std::max(list->size(), static_cast<size_t>(pass.steps)));
    }
  }
};

template <int first, int last>
void DescribeLevelPasses(TableOf<Passes>& table) {
  for (int pass = first; pass <= last; ++pass) {
    table.Column<LevelPassText>("LevelPass_" + std::to_string(pass), ItemOf(&Passes::Levelpass, pass - 1),
                                &LevelPass::LevelPass_Init);
  }
  table.TakesOver("Store");
}
const TableRules kLevelPass123Rules{"LevelPass123", {.order = 304, .after = {"PlayerInfo"}, .percent = 45}};
const TableOf<Passes> kLevelPass123("LevelPass123", DescribeLevelPasses<1, 3>);
const TableRules kLevelPass456Rules{"LevelPass456", {.order = 305, .after = {"PlayerInfo"}, .percent = 48}};
const TableOf<Passes> kLevelPass456("LevelPass456", DescribeLevelPasses<4, 6>);
const TableRules kLevelPass789Rules{"LevelPass789", {.order = 306, .after = {"PlayerInfo"}, .percent = 48}};
const TableOf<Passes> kLevelPass789("LevelPass789", DescribeLevelPasses<7, 8>);

const TableRules kPassRules{"Pass", {.order = 616}};
const TableOf<Passes> kPass("Pass", [](TableOf<Passes>& table) {
  table
      .Column<WithDayEnd<&PassEvent::Pass_initTime>>("DailyPass", Its<PassEvent>,
                                                     [](PassEvent& pass) {
                                                       pass = PassEvent();
                                                       pass.PassInit();
                                                     })
      .AtLeast(0)
      .TakesOver("Store", [](Passes& passes, const Json& row) {
        // Only what was paid for is worth taking over.
        const auto pass = row.find("DailyPass");
        if (pass == row.end()) return;
        ReadMember(ParseText(*pass), "Pass_Event", passes.Pass_Event);
      });
});

}  // namespace
