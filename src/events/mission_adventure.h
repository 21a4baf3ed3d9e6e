#pragma once
#include "engine/base/property.h"

// The mission adventure: steps of seven missions each, and two for the time that is played.
struct MissionAdventure {
  // clang-format off
  enum class 미션어드벤처_Type {
    없음, 황금동굴, 수련장, 몬스터처치, 아르카나뽑기, 무기강화, 도전동굴, 용병훈련소, 어둠의제단, 방어구강화, 스테이지, 광산입구,
    하늘섬, 정령의숲스테미나, 알수없는자, 보석뽑기, 잊혀진성소, 암시장능력치구매, 한계돌파, 용병의뢰수령, 미션모두받기, 아티펙트강화,
    일일상점아이템구매, 신비한알품목갱신, 신비한알상점상품구입, 검술배우기, PVE참여, 레벨업하기, 이벤트교환소아이템구매,
    미니게임룰렛뽑기진행, 마일리지상점아이템구매, 수집제물강화하기, 몬스터컬렉션수령하기, 모험가전직하기, 무기각성강화하기,
    동행의용병강화하기, 동행의펫강화하기, 접속시간달성하기,
  };
  // clang-format on

  struct 미션어드벤처_데이터차트 {
    std::array<미션어드벤처_Type, 7> Mission{};
    std::array<int, 7> Mission_Count{};
    std::string reward;
    BigInteger reward_Count;
    BigInteger gold_Count;
    uint64_t exp_Count = 0;
  };

  // Counts for every mission of that kind in the current step.
  void 미션_어드벤처_카운팅(미션어드벤처_Type type, int count);

  std::vector<미션어드벤처_데이터차트> 미션어드벤처_데이터차트리스트;
  engine::Property<int> 현재단계;  // the number of steps once all are claimed
  std::array<int, 9> MissionAdvanture_CurrentCount{};
};
