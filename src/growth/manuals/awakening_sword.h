#pragma once
#include "engine/objects/object.h"
#include "prelude.h"

class Monster;

// What the equipped secret arts change in a hero's strikes and in the hits that he takes. As it stands here it is that
// of a hero who has learned none; the arts fill the fields and do their part at the moments below.
class AwakeningSword_Class : public engine::Component {
 public:
  // Percentages that raise the damage, of all strikes and of each kind.
  virtual double 모험가최종데미지_Cal() const { return 0; }
  virtual float 모험가피해량_Cal() const { return 0; }
  virtual int 총데미지_Cal() const { return 0; }
  virtual int 적의받는피해증가_Cal() const { return 0; }
  virtual double 기본공격데미지증가_Cal() const { return 0; }
  virtual int 강화된기본검술_Cal() const { return 0; }  // of a strengthened technique
  virtual float 격데미지증가_Cal() const { return 0; }
  virtual float 쾌데미지증가_Cal() const { return 0; }

  // The technique.
  virtual float 공격속도함수_Cal() const { return 0; }
  int 기본검술_현재타수곱하기 = 1;
  float 바람대지빛_강화된검술발동확률 = 0;
  virtual bool 바람대지어둠_함수(int& percent) { return (void)percent, false; }  // strikes once more
  virtual void 강속_기본검술데미지증가() {}                                      // after each
  virtual void 대지빛어둠_함수() {}

  // The strong sword, by chance or by count. A count that is full fires the strike itself and says so.
  float 격_발동확률 = 0;
  bool _격_카운터체크 = false;
  virtual bool 진보_카운트체크() { return false; }
  virtual bool 폭검발동확률() { return false; }  // reinforced; sets the next field
  float 강화격_시전시간 = 1;                     // how fast a reinforced one is
  int 격_추가타격횟수 = 0;
  virtual void 격발동시_연격효과() {}  // after each
  virtual void 불바람빛_함수() {}
  virtual bool 불바람어둠_함수(Monster* monster) { return (void)monster, false; }  // a meteor follows
  int 불바람어둠_유성데미지 = 0;

  // The fast sword. Every so many strikes one more follows, by itself.
  float 쾌_발동확률 = 0, 쾌_공격속도 = 0;
  int 쾌속_타수증가 = 0;
  virtual bool 환검발동확률() { return false; }
  int 환검_데미지증가 = 100;
  virtual bool 물바람어둠_함수(int& hits) { return (void)hits, false; }
  virtual bool 물바람빛_함수() { return false; }
  int 물바람빛_추가피해 = 0;
  int 쾌_발동횟수 = 0;
  bool 섬격_선택 = false;
  int 섬격_추가타_발동횟수 = 1, 섬격_추가타_타격횟수 = 0, 쾌_추가타데미지 = 0;
  virtual bool 물대지어둠_함수() { return false; }
  virtual BigInteger 일섬데미지(const BigInteger& damage) { return damage; }
  virtual void 물빛어둠_함수() {}  // after each
  virtual void 쾌속_체크함수() {}

  // The defence sword.
  float 벽_발동확률 = 0;
  int _벽_회복량 = 0;
  virtual void 벽발동시_추격() {}  // after each
  virtual void 벽발동시_모험가피해량증가() {}
  // After each of the three (0 strong, 1 fast, 2 defence), for all levels of its art.
  virtual void 추격_발동시_데미지상승(int sword) { (void)sword; }

  // Hits taken.
  int 모험가_방어력 = 0, 모험가_마법방어력 = 0;
  float 모험가_받는피해추가감소 = 0;
  virtual void 견고발동() {}  // after each that he survives
  bool 견고_회복활성화 = false;
  int 견고_회복발동횟수 = 0, 견고_최대발동횟수 = 0;
  float 견고_회복퍼센트 = 0;
};
