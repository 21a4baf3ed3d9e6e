#pragma once
#include "growth/manuals/awakening_sword_info.h"

// All that an art can do. Each effect belongs to one kind, which has it at some of its levels.
enum class ArtEffect {
  진보_격데미지증가,
  진보_타격횟수추가,
  진보_격카운트감소,
  쾌속_쾌발동확률증가,
  쾌속_격발동확률감소,
  쾌속_쾌발동시데미지상승,
  쾌속_최대중첩,
  쾌속_타수증가중첩,
  쾌속_중첩달성시_쾌타격횟수증가,
  근본_검술데미지,
  근본_데미지증가,
  근본_격확률감소,
  근본_타격횟수배율,
  견고_방어력증가,
  견고_최대중첩,
  견고_받는피해추가감소,
  견고_최대HP회복량,
  견고_회복횟수,
  심검_발동시간,
  심검_최종데미지,
  심검_피해량증가,
  심검_방어력감소,
  심검_마법방어력감소,
  혈맹_체력감소,
  혈맹_방어력합산최종데미지,
  혈맹_공격속도증가,
  혈맹_모험가최종데미지증가,
  연격_모험가데미지비율,
  연격_격데미지비율,
  광기_모험가데미지증가,
  광기_방어력감소,
  광기_공격속도증가,
  광기_모험가피해량증가,
  혈검_힐,
  혈검_회복시데미지증가,
  혈검_회복시모험가최종데미지증가,
  강속_공격속도,
  강속_쾌발동확률감소,
  강속_기본검술데미지증가,
  추격_벽회복량,
  추격_격데미지증가량,
  추격_쾌데미지증가량,
  추격_벽발동확률증가,
  추격_격_발동시_최종데미지증가,
  추격_쾌_발동시_최종데미지증가,
  추격_벽_발동시_최종데미지증가,
  섬격_쾌_공격속도상승,
  섬격_쾌_사용횟수,
  섬격_쾌_n회_사용시_추가타,
  폭검_강화격발동확률,
  폭검_강화격_시전시간감소,
  환검_강화쾌발동확률,
  환검_강화쾌_데미지증가,
};

// An art as strong as it is: the one source of its numbers for the fight, the arena and the descriptions.
struct ArtValues {
  Awakening_Sword art;
  int count = 0;     // its upgrades
  bool PVE = false;  // in the arena many values are fixed, whatever the upgrades

  bool Has(ArtEffect effect) const;
  float operator[](ArtEffect effect) const;  // 0 for an effect that it hasn't
  int Whole(ArtEffect effect) const { return static_cast<int>((*this)[effect]); }

  // Its description, a sentence for each effect. Below its maximum they also tell what the next upgrade brings.
  std::vector<std::string> 비급각성_내용() const;
};
