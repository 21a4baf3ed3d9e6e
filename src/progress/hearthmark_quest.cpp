#include "progress/hearthmark_quest.h"

#include "backend/request.h"
#include "engine/base/numbers.h"
#include "player/player_info.h"
#include "server/data_manager.h"
#include "shell/game_manager.h"
#include "shell/hooks.h"
#include "shell/public_library.h"

static const BeforeSaveBatch kOnlineMinutes([](bool isAutoSave, std::vector<TableList>& tables) {
  if (!isAutoSave) return;
  constexpr int kOnlineQuest = 2;
  Game().hearthmarkQuest->FastGrowth_Quest_Set(kOnlineQuest, DataManager::kAutoSaveMinutes, false);
  tables.push_back(TableList::FastGrowth);
});

HearthmarkQuest::HearthmarkQuest() {
  const BigInteger exp = 4198513156837500;
  const BigInteger element_exp = 1000000;
  // The first quest of a round pays another kind of goods each time.
  const int goods[] = {60000, 60000, 90000, 3000, 45, 5500, 1500, 900, 45000, 1};
  for (int round = 0; round < 10; ++round) {
    const auto kind = static_cast<RewardType>(round + 1);
    FastGrowth_QuestDatas.push_back({"몬스터 컬렉션 보상 1회 수령", 1, kind, goods[round]});
    FastGrowth_QuestDatas.push_back({"스테이지 몬스터 10,000마리 처치", 10000, RewardType::Exp, exp});
    FastGrowth_QuestDatas.push_back({"120분 접속하기", 120, RewardType::PropertyExp, element_exp});
    FastGrowth_QuestDatas.push_back({"스테이지 보스 3회 클리어", 3, RewardType::Exp, exp});
    FastGrowth_QuestDatas.push_back({"도전동굴 3회 클리어", 3, RewardType::PropertyExp, element_exp});
  }
}

size_t HearthmarkQuest::FastGrowth_Quest(int slot) const {
  return static_cast<size_t>(FastGrowth_QuestProgressRound * 5 + slot) % FastGrowth_QuestDatas.size();
}

void HearthmarkQuest::FastGrowth_Progress(int slot, int value) {
  int& progress = FastGrowth_QuestsProgress.at(static_cast<size_t>(slot));
  progress = std::clamp(engine::AddClamped(progress, value), 0,
                        FastGrowth_QuestDatas.at(FastGrowth_Quest(slot)).MaxProgressCount);
}

void HearthmarkQuest::FastGrowth_Quest_Set(int index, int value, bool autoSave) {
  if (DataManager::instance->현재서버 == 1 || GameManager::instance->playerInfo->swordsmanship_Level < 20001) return;
  const auto slot = static_cast<size_t>(index);
  const size_t quest = FastGrowth_Quest(index);
  if (FastGrowth_QuestsClear.at(slot)) return;
  if (FastGrowth_QuestsProgress[slot] >= FastGrowth_QuestDatas.at(quest).MaxProgressCount) return;
  if (!Publiclibrary::Insert_Log("성장가속퀘스트", {{"현재인덱스", quest}, {"상승값", value}}).Success()) {
    return Publiclibrary::NoticePoPUP_Global(InfoType::네트워크오류);
  }
  FastGrowth_Progress(index, value);
  if (autoSave) DataManager::instance->Server_Save(TableList::FastGrowth);
}
