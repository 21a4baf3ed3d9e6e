#include "progress/quests/quest_line.h"

#include "battle/stage/stage.h"
#include "goods/paid_action.h"
#include "growth/weapon/weapon.h"
#include "player/player_info.h"
#include "progress/quest.h"
#include "server/session.h"
#include "shell/deeds.h"
#include "shell/game_manager.h"
#include "shell/labels.h"
#include "shell/public_library.h"
#include "shell/texts_of.h"

namespace {

constexpr int kKinds = 4;  // of repeated quests

// Levels come ever more slowly, so from some tier of the weapon on he is asked for executions.
bool AsksForExecutions() {
  constexpr int kLastTierOfLevels = 50;
  return Game().Of<Weapon>().Weapon_Type > kLastTierOfLevels;
}

constexpr struct {
  int kind;
  CountedDeed by;
} kCounted[]{
    {1, Once(Deed::LevelReached)}, {1, Deed::MonsterExecuted},        {2, Deed::MonsterKilled},
    {3, Deed::StatsBought},        {3, Deed::StatsBoughtForPlatinum}, {3, Deed::StatsBoughtForSoulStones},
    {4, Deed::MissionsClaimed},
};
const OnDeed kCounts([](Deed deed, int number) {
  if (deed == (AsksForExecutions() ? Deed::LevelReached : Deed::MonsterExecuted)) return;
  CountBy(kCounted, deed, number, [](int kind, int count) { Game().Of<Quest>().반복퀘스트카운팅(kind, count); });
});

// With the 100th and the 200th main quest, the repeated ones become more and pay more.
int Chapter() { return std::min(Game().Of<Quest>().Main_Index / 100, 2) + 1; }
int 서브퀘스트사이클() { return kKinds * Chapter(); }
int 반복퀘스트보상개수() { return 1000 * Chapter(); }

CurrentQuest 반복퀘스트정보(int Index) {
  struct Kind {
    const char* key;
    int target;
    QuestWay way;
  };
  const bool executions = AsksForExecutions();
  const std::array<Kind, kKinds> kinds{{
      {executions ? "반복_익시큐터" : "반복_레벨업", executions ? 8 : 1},
      {"반복_몬스터처치", 10},
      {"반복_능력치강화", 20, {"능력치상점", "능력치강화"}},
      {"반복_미션모두받기", 1, {"미션"}},
  }};
  const Kind& kind = kinds[static_cast<size_t>(Index - 1) % kKinds];
  return {.text = TextsOf{LocalTableType::퀘스트패널}(kind.key, kind.target),
          .target = kind.target,
          .reward = {Reword::스피넬, 반복퀘스트보상개수()},
          .way = kind.way};
}

// The global server learns how far new players come.
void 튜토리얼로그이벤트(int completed) {
  constexpr int kEvery = 4, kLast = 36;
  if (ServiceRegion() != 1 || (completed != 1 && (completed % kEvery != 0 || completed > kLast))) return;
  Publiclibrary::Queue_Log("Tutorial", {{"MainTutorial", completed},
                                        {"Level", *Game().Of<PlayerInfo>().swordsmanship_Level},
                                        {"Stage", *Game().Of<Stage>().current_Stage}});
}

}  // namespace

bool CurrentQuest::Exists() { return Game().Of<Quest>().Main_Index < std::ssize(Game().Of<Quest>().Quest_List); }

CurrentQuest CurrentQuest::Get() {
  const Quest& quest = Game().Of<Quest>();
  if (quest.Sub_Index > 0) return 반복퀘스트정보(quest.Sub_Index);
  const Quest_Struct& row = quest.Quest_List.at(static_cast<size_t>(*quest.Main_Index));
  const QuestCondition* condition = QuestCondition::Find(row.type, row.detailtype);
  return {.condition = condition,
          .text = condition ? condition->Text(row.targetcount) : "",
          .target = row.targetcount,
          .reward = {Publiclibrary::PostNameToReword(row.rewardname),
                     ServiceRegion() == 0 ? row.reward : row.Global_reward},
          .way = condition ? condition->way : QuestWay()};
}

bool CurrentQuest::AsksFor(QuestType type, std::optional<int> detail) {
  if (!Exists()) return false;
  const CurrentQuest quest = Get();
  const QuestCondition* asked = quest.condition;
  return asked && asked->type == type && asked->detail == detail.value_or(asked->detail) && !quest.IsDone();
}

BigInteger CurrentQuest::Count() const {
  if (condition) return condition->Count();
  return Game().Of<Quest>().Sub_Index > 0 ? *Game().Of<Quest>().Sub_Quest_Count : 0;
}

bool CompleteQuest() {
  if (!CurrentQuest::Exists()) return false;
  Quest& quest = Game().Of<Quest>();
  const CurrentQuest current = CurrentQuest::Get();
  const bool main = quest.Sub_Index == 0;
  return PaidAction{
      .conditions = {{current.IsDone(), InfoType::조건부족}},
      .needs_service = true,
      .change =
          [&] {
            quest.Sub_Quest_Count = 0;
            if (main) ++quest.Main_Index;
            quest.Sub_Index = quest.Sub_Index >= 서브퀘스트사이클() ? 0 : quest.Sub_Index + 1;
          },
      .gain = {current.reward},
      .tell =
          [&] {
            UI_Material::Show(current.reward.Count, current.reward.reword);
            if (main) 튜토리얼로그이벤트(quest.Main_Index);
          },
  }
      .Run();
}
