#include "progress/hearthmark_quest.h"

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
