/*
 * Declares the tables of the events and mini games. Several of them share one record: two fill
 * event_, and most of the others fill miniGame, each with its own columns. Starting values that
 * depend on the clock or on loaded charts are given as functions, so that they are worked out on
 * demand. Where columns depend on each other, ReadFirst sets their order, and Created and
 * AfterRead hooks prepare or check the record as a whole.
 */
#include "events/event.h"
#include "events/mini_game.h"
#include "events/mini_game_war.h"
#include "events/secret_gate.h"
#include "server/data_manager.h"
#include "server/tables/table.h"
#include "store/store.h"

namespace {

// Midnight of the current day. The tables below pass the function itself, or call it inside a
// lambda, so the date is not fixed when the tables are built.
engine::ServerTime Today() { return DataManager::Now().Date(); }

const TableOf<Event> kEvent(TableList::Event_28, &Records::event_, [](TableOf<Event>& table) {
  // One false for each item of the pass. The parentheses matter: they give the vector a length,
  // where braces would list its elements.
  const std::vector<bool> nothing(Event::Eventpass_Item_Count);
  // "store" is the one column that ReadFirst leaves out, so it is read once the counts, the
  // exchange and both passes are in place.
  table.Column("MonsterCount", &Event::Event_Monster_Count)
      .Column("AccrueGoods", &Event::Event_accrue_Goods)
      .Column("EventGoods", &Event::Event_Goods_Count)
      .Column("RandomCoin", &Event::Event_Random_Coin)
      .Column("EventCoins", &Event::Event_Coin_Count)
      .Column<MemberList>("Exchange", Part<Event_ExChange>)
      .Column<JsonText>("store", Part<Event_Store>)
      .Column<FullLength<OxList>>("Pass_Free", &Event::Eventpass_free_List, nothing)
      .Column<FullLength<OxList>>("Pass_Pay", &Event::Eventpass_pay_List, nothing)
      .ReadFirst({"MonsterCount", "AccrueGoods", "EventGoods", "RandomCoin", "EventCoins", "Exchange", "Pass_Free",
                  "Pass_Pay"});
});

const TableOf<Event> kEventFree(TableList::EventFree, &Records::event_, [](TableOf<Event>& table) {
  // These columns go to the same Event record as kEvent's, so the two tables must not bind the
  // same member.
  table.Each(Numbered("Beginner_", 11), &Event::Event_Package_Beginner)
      .Column("Costume", &Event::Event_Package_SpeicalCoustume)
      .Column("Arcana", &Event::Event_Package_Arcana_Free)
      .Each(Numbered("Event_2nd_", 3), &Event::Event_Package_2nd_Special);
});

const TableOf<Store> kLetters(TableList::Event_Collections_7, &Records::store, [](TableOf<Store>& table) {
  table.Column<JsonText>("Event_Collections", Part<Event_Collections_Store>)
      .Column("InitTime", &Store::Event_Collection_ExChange_InitTime, Today)
      .AfterRead([](Store& store, const Json&) {
        // The reductions come in with the columns, so their range of 0 to 5 can only be checked
        // afterwards.
        for (const auto& slot : store.Event_Collection_ExChange_Index_List) CheckRange(slot.CostReduction, 0, 5);
      });
});

const TableOf<MiniGame> kMissionAdventure(TableList::WelcomeFall_2, &Records::miniGame, [](TableOf<MiniGame>& table) {
  table.Column<Index>("Step", &MiniGame::현재단계)
      .Column("CurrentCount", &MiniGame::MissionAdvanture_CurrentCount)
      .Column("ClearedEventMissions", &MiniGame::ClearedEventMissions)
      .Column("ClearedEventMissionsCount", &MiniGame::ClearedEventMissionsCount)
      .Column("MissionsResetTime", &MiniGame::MissionsResetTime)
      .Column("CanFinalRewardExchange", &MiniGame::CanFinalRewardExchange);
});

const TableOf<MiniGame> kPlayTime(TableList::Event_Access_3, &Records::miniGame, [](TableOf<MiniGame>& table) {
  // The length of "AccessReceive" follows the chart, which is looked up when the lambda runs.
  // GameManager's instance and its miniGame must exist by then, and the chart must be loaded for
  // the length to be right.
  table.Column("AccessTime", &MiniGame::접속누적시간)
      .Column<FullLength<OxList>>(
          "AccessReceive", &MiniGame::접속보상수령목록,
          [] { return std::vector<bool>(GameManager::instance->miniGame->접속보상차트데이터.size()); })
      .Column("AccessPurchase", &MiniGame::접속상품구매);
});

// The scores of the first season don't count any more.
bool RenewCandyBasket(MiniGame& game) {
  // The version makes this happen once. A record at version 0 with a score of 500 goes to version
  // 1 with a score of 0 and returns true; the next call finds 1, changes nothing and returns
  // false.
  if (game.CandyBasket_InitVersion > 0) return false;
  game.CandyBasket_InitVersion = 1;
  game.CandyBasket_RankingScore = 0;
  // The season's date restarts together with the score and the draws. CandyBasket_Items is not
  // touched.
  game.CandyBasket_InitTime = Today();
  game.CandyBasket_Initialization = true;
  game.CandyBasket_DrawCount = 0;
  return true;
}

const TableOf<MiniGame> kCandyBasket(TableList::CandyBasket_1, &Records::miniGame, [](TableOf<MiniGame>& table) {
  // Both hooks use the same renewal, so a new record also gets version 1 and is not reset when it
  // is next read. AfterRead passes the result on, which tells whether the record was changed; it
  // has to run after "CandyBasket_InitVersion" is read, as the decision rests on it.
  table.Column<JsonText>("CandyBasket_Items", &MiniGame::CandyBasket_Items, &MiniGame::CandyBasket_Random_Items)
      .Column("CandyBasket_RankingScore", &MiniGame::CandyBasket_RankingScore)
      .Column("CandyBasket_InitTime", &MiniGame::CandyBasket_InitTime, Today)
      .Column("CandyBasket_Initialization", &MiniGame::CandyBasket_Initialization)
      .Column("CandyBasket_DrawCount", &MiniGame::CandyBasket_DrawCount)
      .Column("CandyBasket_InitVersion", &MiniGame::CandyBasket_InitVersion)
      .Created([](MiniGame& game) { RenewCandyBasket(game); })
      .AfterRead([](MiniGame& game, const Json&) { return RenewCandyBasket(game); });
});

const TableOf<MiniGame> kBingo(TableList::BingoGame7, &Records::miniGame, [](TableOf<MiniGame>& table) {
  table.Column("Bingo_ClearList", &MiniGame::Bingo_ClearList)
      .Column("Bingo_RewardCheckList", &MiniGame::Bingo_RewardCheckList)
      .Column<JsonText>("Bingo_rewardList", &MiniGame::Bingo_rewardList, &MiniGame::Set_LineClear_Item);
});

const TableOf<MiniGame> kCookieHouse(
    TableList::CookieHouseBreaking_4, &Records::miniGame, [](TableOf<MiniGame>& table) {
      table.Column("Ranking_Damage", &MiniGame::Event_CookieHouseBreaking_Ranking_Damage)
          .Column("EXP_Buffs", &MiniGame::Event_CookieHouseBreaking_Buffs)
          .Column("EXP_Buff_Types", &MiniGame::Event_CookieHouseBreaking_Buff_Types);
    });

const TableOf<SecretGate> kSecretGate(TableList::SecretGate, &Records::secretGate, [](TableOf<SecretGate>& table) {
  // "SecretGate_ClearTime" is missing from ReadFirst and so is read after the play flag and the
  // best floors. Its starting value is yesterday's midnight, which puts the last clear before
  // today.
  table.Column("SecretGate_IsPlay", &SecretGate::IsPlay)
      .Column("SecretGate_ClearTime", &SecretGate::ClearTime, [] { return Today().AddDays(-1); })
      .Column("SecretGate_BestFloor10", &SecretGate::BestFloor10)
      .Column("SecretGate_BestFloor15", &SecretGate::BestFloor15)
      .Column("SecretGate_BestFloor20", &SecretGate::BestFloor20)
      .ReadFirst({"SecretGate_IsPlay", "SecretGate_BestFloor10", "SecretGate_BestFloor15", "SecretGate_BestFloor20"});
});

const TableOf<MiniGame> kMarbleBoard(TableList::MiniGame_2, &Records::miniGame, [](TableOf<MiniGame>& table) {
  // MarbleCount has thirty allowed values, 0 to 29. It is checked after reading because it is no
  // column of its own here.
  table.Column("Dice_Count", &MiniGame::Event_Dice_Count)
      .Column<JsonText>("Mokimable", Part<Event_RaduMarble>)
      .AfterRead([](MiniGame& game, const Json&) { CheckRange(game.MarbleCount, 0, 29); });
});

// The table exists without columns.
const TableOf<MiniGame> kIntroduction(TableList::MiniGameIntroduce, &Records::miniGame, [](TableOf<MiniGame>&) {});

const TableOf<MiniGameWar> kMiniGameWar(TableList::MiniGameWar, &Records::miniGameWar, [](TableOf<MiniGameWar>& table) {
  table.Column("Score", &MiniGameWar::TotalScore);
});

const TableOf<MiniGame> kRelicExcavation(TableList::RelicExcavation, &Records::miniGame, [](TableOf<MiniGame>& table) {
  // Does nothing on purpose: the two boards belong together, so neither gets a starting value by
  // itself. RelicExcavationStatus_Init makes them, from Created or from AfterRead.
  const auto keep = [](auto&) {};
  table.Column<JsonTexts>("ExcavationBoard", &MiniGame::RelicExcavationStatus_List, keep)
      .Column<JsonTexts>("TreasureBoard", &MiniGame::RelicExcavationTreasureStatus_List, keep)
      .Column<FullLength<JsonTexts>>("TakeList", &MiniGame::RelicExcavationTreasureGainStatus_List,
                                     [](auto&) { GameManager::instance->miniGame->RelicExcavationTreasureGain_Init(); })
      .Created([](MiniGame& game) { game.RelicExcavationStatus_Init(); })
      .AfterRead([](MiniGame& game, const Json& row) {
        // The treasures lie in the board's cells, so a new board brings its own.
        if (!row.contains("ExcavationBoard")) return game.RelicExcavationStatus_Init();
        // Reached only when the row held a board. Each treasure lists the cells it covers, and the
        // sixteen cells are numbered 0 to 15.
        for (const auto& treasure : game.RelicExcavationTreasureStatus_List) {
          for (const int cell : treasure.SpaceIndices) CheckRange(cell, 0, 15);
        }
      });
});

}  // namespace
