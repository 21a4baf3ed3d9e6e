#include "events/minigames/mini_game.h"
#include "events/minigames/mini_game_war.h"
#include "events/minigames/secret_gate.h"
#include "server/tables/table.h"

namespace {

// The scores of the first season don't count any more.
bool RenewCandyBasket(MiniGame& game) {
  if (game.CandyBasket_InitVersion > 0) return false;
  game.CandyBasket_InitVersion = 1;
  game.CandyBasket_RankingScore = 0;
  game.CandyBasket_InitTime = StartOfToday();
  game.CandyBasket_Initialization = true;
  game.CandyBasket_DrawCount = 0;
  return true;
}

const TableOf<MiniGame> kCandyBasket(TableList::CandyBasket_1, &Records::miniGame, [](TableOf<MiniGame>& table) {
  table.Column<JsonText>("CandyBasket_Items", &MiniGame::CandyBasket_Items, &MiniGame::CandyBasket_Random_Items)
      .AtLeast(0)
      .Column("CandyBasket_RankingScore", &MiniGame::CandyBasket_RankingScore)
      .AtLeast(0)
      .Column("CandyBasket_InitTime", &MiniGame::CandyBasket_InitTime, StartOfToday)
      .Column("CandyBasket_Initialization", &MiniGame::CandyBasket_Initialization)
      .Column("CandyBasket_DrawCount", &MiniGame::CandyBasket_DrawCount)
      .AtLeast(0)
      .Column("CandyBasket_InitVersion", &MiniGame::CandyBasket_InitVersion)
      .Created([](MiniGame& game) { RenewCandyBasket(game); })
      .AfterRead([](MiniGame& game, const Json&) { return RenewCandyBasket(game); });
});

const TableOf<MiniGame> kBingo(TableList::BingoGame7, &Records::miniGame, [](TableOf<MiniGame>& table) {
  table.Column("Bingo_ClearList", &MiniGame::Bingo_ClearList)
      .Within(0, 1)
      .Column("Bingo_RewardCheckList", &MiniGame::Bingo_RewardCheckList)
      .Within(0, 1)
      .Column<JsonText>("Bingo_rewardList", &MiniGame::Bingo_rewardList, &MiniGame::Set_LineClear_Item)
      .AtLeast(0);
});

const TableOf<MiniGame> kCookieHouse(
    TableList::CookieHouseBreaking_4, &Records::miniGame, [](TableOf<MiniGame>& table) {
      table.Column("Ranking_Damage", &MiniGame::Event_CookieHouseBreaking_Ranking_Damage)
          .AtLeast(0)
          .Column("EXP_Buffs", &MiniGame::Event_CookieHouseBreaking_Buffs)
          .Within(0, 100)
          .Column("EXP_Buff_Types", &MiniGame::Event_CookieHouseBreaking_Buff_Types);
    });

const TableOf<SecretGate> kSecretGate(TableList::SecretGate, &Records::secretGate, [](TableOf<SecretGate>& table) {
  table.Column("SecretGate_IsPlay", &SecretGate::IsPlay)
      .Column("SecretGate_ClearTime", &SecretGate::ClearTime, [] { return StartOfToday().AddDays(-1); })
      .Column("SecretGate_BestFloor10", &SecretGate::BestFloor10)
      .Within(0, 10)
      .Column("SecretGate_BestFloor15", &SecretGate::BestFloor15)
      .Within(0, 15)
      .Column("SecretGate_BestFloor20", &SecretGate::BestFloor20)
      .Within(0, 20)
      .ReadFirst({"SecretGate_IsPlay", "SecretGate_BestFloor10", "SecretGate_BestFloor15", "SecretGate_BestFloor20"});
});

const TableOf<MiniGame> kMarbleBoard(TableList::MiniGame_2, &Records::miniGame, [](TableOf<MiniGame>& table) {
  table.Column("Dice_Count", &MiniGame::Event_Dice_Count)
      .AtLeast(0)
      .Column<JsonText>("Mokimable", Part<Event_RaduMarble>)
      .AfterRead([](MiniGame& game, const Json&) {
        CheckRange(game.MarbleCount, 0, 29);
        CheckRange(game.FinishesCount, 0, std::numeric_limits<int>::max());
      });
});

const TableOf<MiniGame> kRockPaperScissors({TableList::WelcomeFall_2, 9}, &Records::miniGame,
                                           [](TableOf<MiniGame>& table) {
                                             table.Column("RockPaperScissors_Info",
                                                          &MiniGame::Event_RockPaperScissors_Info);
                                           });

// The table exists without columns.
const TableOf<MiniGame> kIntroduction(TableList::MiniGameIntroduce, &Records::miniGame, [](TableOf<MiniGame>&) {});

const TableOf<MiniGameWar> kMiniGameWar(TableList::MiniGameWar, &Records::miniGameWar, [](TableOf<MiniGameWar>& table) {
  table.Column("Score", &MiniGameWar::TotalScore).AtLeast(0);
});

const TableOf<MiniGame> kRelicExcavation(TableList::RelicExcavation, &Records::miniGame, [](TableOf<MiniGame>& table) {
  const auto keep = [](auto&) {};
  constexpr int kLastCell = 15;  // a treasure's kind, size and direction are smaller numbers
  table.Column<JsonTexts>("ExcavationBoard", &MiniGame::RelicExcavationStatus_List, keep)
      .Within(0, kLastCell)
      .Column<JsonTexts>("TreasureBoard", &MiniGame::RelicExcavationTreasureStatus_List, keep)
      .Within(0, kLastCell)
      .Column<FullLength<JsonTexts>>("TakeList", &MiniGame::RelicExcavationTreasureGainStatus_List,
                                     [](auto&) { Game().miniGame->RelicExcavationTreasureGain_Init(); })
      .AtLeast(0)
      .Created([](MiniGame& game) { game.RelicExcavationStatus_Init(); })
      .AfterRead([](MiniGame& game, const Json& row) {
        // The treasures lie in the board's cells, so a new board brings its own.
        if (!row.contains("ExcavationBoard")) game.RelicExcavationStatus_Init();
      });
});

}  // namespace
