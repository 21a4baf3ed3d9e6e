#pragma once
#include "growth/manuals/awakening_sword.h"

class PlayerAnimation;
namespace 아티펙트 {
enum class SetName;
}

// The secret arts of the player's own hero: the three equipped ones and both passives, in the modes that allow them,
// and the manual traits, which also act on the main stage. His glyphs raise what the arts give.
class AwakeningSword_Normal : public AwakeningSword_Class {
 public:
  void Started() override;
  int 총데미지_Cal() const override { return 선제공격_강타 + 전장의학살_확인사살 + 최후의저항_생존본능; }

  // What the glyphs raise. It stands in glyph_battle.cpp, as does all that reads them.
  double 모험가최종데미지_Cal() const override;
  float 모험가피해량_Cal() const override;
  double 기본공격데미지증가_Cal() const override;
  int 강화된기본검술_Cal() const override;
  float 격데미지증가_Cal() const override;
  float 쾌데미지증가_Cal() const override;
  float 공격속도함수_Cal() const override;

  void 강속_기본검술데미지증가() override;
  bool 진보_카운트체크() override;
  void 격발동시_연격효과() override;
  void 벽발동시_추격() override;
  void 벽발동시_모험가피해량증가() override { 모험가_피해량증가 += 아티펙트_벽발동시모험가피해량증가; }

  // The moments of the glyph sets.
  void 불바람빛_함수() override;
  bool 불바람어둠_함수(Monster* monster) override;
  bool 물바람빛_함수() override;
  bool 물바람어둠_함수(int& hits) override;
  void 물빛어둠_함수() override;
  bool 바람대지어둠_함수(int& percent) override;
  void 대지빛어둠_함수() override;
  bool 물대지어둠_함수() override;
  BigInteger 일섬데미지(const BigInteger& damage) override;

 private:
  ArtValues Get_Data(Awakening_Sword art) const override;
  HealthBar& Gauge() const override;
  void ShowHealing() override;
  void LowerEnemyArmor(float armor, float magic_armor) override;
  void Healed() override;
  PlayerAnimation& playerAnimation() const;

  engine::Routine WatchTraits(bool of_the_enemy);
  engine::Routine 혈맹_불물빛();

  int 선제공격_강타 = 0, 전장의학살_확인사살 = 0, 최후의저항_생존본능 = 0;

  void ApplyGlyphs();  // after the arts
  void 세트효과적용();
  bool SetFires(
      아티펙트::SetName set) const;  // it is the one that acts, and its first value is the chance that was met
  std::optional<아티펙트::SetName> set_;
  std::array<float, 3> set_values_{};
  int 최저등급 = 0;
  int set_count_ = 0;  // broken shoulder pieces, or flash strikes

  // What the equipped glyphs give, then the owned ones, then the sets.
  float 아티펙트_향상된격데미지증가 = 0, 아티펙트_향상된쾌데미지증가 = 0, 아티펙트_향상된기본공격데미지증가 = 0;
  float 아티펙트_모험가피해량증가 = 0, 아티펙트_향상된모험가최종데미지증가 = 0, 아티펙트_벽발동시모험가피해량증가 = 0;
  float 아티펙트_보유효과_모험가피해량증가 = 0, 아티펙트_보유효과_최종모험가피해량증가 = 0;
  float 아티펙트_보유효과_향상된모험가최종데미지증가 = 0;
  int 불바람빛_향상된격데미지증가 = 0, 물바람어둠_최종쾌데미지증가 = 0, 바람대지빛_강화된검술데미지증가 = 0;
  float 불빛어둠_향상된격데미지증가 = 0, 대지빛어둠_기본검술데미지효율 = 0;
  int 대지빛어둠_현재카운트 = 0, 불물빛_지속시간 = 0;
  float 불물빛_모험가피해량증가 = 0, 불물빛_HP = 0, 불물빛_모험가피해량실제적용 = 0;
  float 불대지어둠_공격속도감소 = 0, 불바람대지_연격데미지효율증가 = 0, 물바람대지_기본데미지증가량효율 = 0;
  int 불물어둠_향상된모험가최종데미지 = 0, 불대지빛_모험가피해량증가 = 0, 물바람대지_모험가최종데미지증가 = 0;
  int 물바람빛_적받는피해량증가 = 0;
};
