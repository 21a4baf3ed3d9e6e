#include "progress/passes.h"
#include "server/tables/table.h"

namespace {

// A pass that was stored with fewer steps than it has now.
struct PassText : JsonText {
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
    table.Column<PassText>("LevelPass_" + std::to_string(pass), ItemOf(&Passes::Levelpass, pass - 1),
                           &LevelPass::LevelPass_Init);
  }
  table.TakesOver(TableList::Store);
}
const TableOf<Passes> kLevelPass123(TableList::LevelPass123, DescribeLevelPasses<1, 3>);
const TableOf<Passes> kLevelPass456(TableList::LevelPass456, DescribeLevelPasses<4, 6>);
const TableOf<Passes> kLevelPass789(TableList::LevelPass789, DescribeLevelPasses<7, 8>);

const TableOf<Passes> kPass(TableList::Pass, [](TableOf<Passes>& table) {
  table
      .Column<JsonText>("DailyPass", Part<PassEvent>,
                        [](PassEvent& pass) {
                          pass = PassEvent();
                          pass.PassInit();
                        })
      .AtLeast(0)
      .TakesOver(TableList::Store, [](Passes& passes, const Json& row) {
        // Only what was paid for is worth taking over.
        const auto pass = row.find("DailyPass");
        if (pass == row.end()) return;
        ReadMember(ParseText(*pass), "Pass_Event", passes.Pass_Event);
      });
});

}  // namespace
