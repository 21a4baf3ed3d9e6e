#include "server/game_clock.h"
#include "server/tables/daily.h"
#include "server/tables/table.h"
#include "store/store.h"

namespace {

const RecordOf<Store, DailyItem, PurchaseLimit_Store, Weekend_Store, Mileage_Store, Weekly_Store, Mysterious_Item_Class>
    kRecord;

// A block of counters. One that was stored before it had its reset time is due for its reset.
template <auto reset_time>
struct Block : JsonText {
  template <typename T>
  static void Read(const Json& json, T& block) {
    block.*reset_time = Now().AddDays(-3);
    JsonText::Read(json, block);
  }
};

constexpr auto kEggs = &Mysterious_Item_Class::Mysterious_Exchange_initTime;

// Rows of older builds hold each counter in a column of its own.
void ReadOldColumns(Store& store, const Json& row) {
  if (!row.contains("DailyItem")) {
    store.InitTime = Now();
    ReadMember(row, "InitTime", store.InitTime);
    ReadMember(row, "CurrentGold_Count", store.CurrentGold_Count);
    ReadMember(row, "CurrentCoverStone_Count", store.CurrentCoverStone_Count);
    ReadMember(row, "CurrentSpinel_Count", store.CurrentSpinel_Count);
    ReadMember(row, "CurrentMysterious_Count", store.CurrentMysterious_Count);
    ReadMember(row, "CoverStoneChange", store.CoverStoneChange_Count);
    ReadMember(row, "ArtifactsChange_Count", store.ArtifactsChange_Count);
    ReadMember(row, "AbilityChange_Count", store.AbilityStoneChange_Count);
    ReadMember(row, "CrystalChange_Count", store.ProceedCrystalChange_Count);
    ReadMember(row, "NormalCrystalChange_Count", store.NormalCrystalChange_Count);
  }
  if (!row.contains("PurchaseLimit")) {
    ReadMember(row, "AbilityPackage", store.AbilityPreset_purchased);
    ReadMember(row, "CaveWisdomPass", store.WisdomCavePass);
    ReadMember(row, "AdventureSupportPackage1", store.AdventureSupportPackage_Purchased[0]);
    ReadMember(row, "AdventureSupportPackage2", store.AdventureSupportPackage_Purchased[1]);
    ReadMember(row, "AdventureSupportPackage3", store.AdventureSupportPackage_Purchased[2]);
    ReadMember(row, "AdventureSupportPackage4", store.AdventureSupportPackage_Purchased[3]);
  }
}

const TableRules kStoreRules{"Store",
                             {.order = 400, .after = {"LevelPass123", "LevelPass456", "LevelPass789"}, .percent = 40}};
const TableOf<Store> kStore("Store", [](TableOf<Store>& table) {
  table.Column("Mileage", &Store::Mileage)
      .AtLeast(0)
      .Column("HolyMoly_Ticket", &Store::HolyMoly_Ticket)
      .AtLeast(0)
      .Column("HolyMoly_Powder", &Store::HolyMoly_Powder)
      .AtLeast(0)
      .Column<WithDayEnd<&DailyItem::InitTime, Block<&DailyItem::InitTime>>>("DailyItem", Its<DailyItem>,
                                                                             &DailyItem::Daily_Init)
      .AtLeast(0)
      .Column<JsonText>("PurchaseLimit", Its<PurchaseLimit_Store>)
      .AtLeast(0)
      .Column<Block<&Weekend_Store::Weekend_initTime>>("Weekend_Package", Its<Weekend_Store>,
                                                       &Weekend_Store::Weekend_Init)
      .AtLeast(0)
      .Column<Block<&Mileage_Store::Mileage_InitTime>>("Mileage_Package", Its<Mileage_Store>,
                                                       &Mileage_Store::Mileage_Init)
      .AtLeast(0)
      .Column<WithDayEnd<kEggs, Block<kEggs>>>("Mysterious_Ex", Its<Mysterious_Item_Class>,
                                               [](Mysterious_Item_Class& shop) {
                                                 shop = Mysterious_Item_Class();
                                                 shop.Mysterious_Exchange_initTime = Now().AddDays(-1);
                                               })
      .AtLeast(0)
      .Column("NickChange", &Store::ChangeNickname_Purchased)
      .Column("NickPrevious", &Store::PreviousNickname)
      .Column<JsonText>("Weekly_Package", Its<Weekly_Store>, &Weekly_Store::Weekly_Init)
      // Older rows tell the claim by having this column at all, whatever it holds.
      .Custom(
          "Event_2022_11_1st_Last", [](Store& store) { return Json(*store.EventGoods_CarriedOver); },
          [](Store& store, const Json& claimed) { store.EventGoods_CarriedOver = claimed != Json(false); },
          [](Store& store) { store.EventGoods_CarriedOver = false; })
      .ReadFirst({"DailyItem", "PurchaseLimit", "Weekend_Package", "Mileage", "Mileage_Package"})
      .AfterRead([](Store& store, const Json& row) {
        ReadOldColumns(store, row);
        CheckRange(store.Mysterious_SpecialIndex, 0, std::ssize(store.Mysterious_Item));
      });
});

const TableRules kFixedProductRules{"FixedProduct",
                                    {.order = 401, .after = {"LevelPass123", "LevelPass456", "LevelPass789"}}};
const TableOf<Store> kFixedProduct("FixedProduct", [](auto& table) {
  table.Column("ExpBoost_Buy", &Store::ExpBoost_Package)
      .Column("ExpBoost_StartTime", &Store::ExpBoost_Package_StartTime, [] { return Now().AddDays(-7); });
});

}  // namespace
