#pragma once
#include "engine/widgets/widgets.h"
#include "growth/manuals/art_values.h"

class HealthBar;
class Monster;
class PlayerBaseStat;

// What the secret arts change in a hero's strikes and in the hits that he takes, for as long as his scene lasts. It
// stands on the hero's object; he reads its fields and calls it at the moments below. A subclass says which arts he
// has. The members named after three elements are those of the glyph sets, which do nothing without one.
class AwakeningSword_Class : public engine::Component {
 public:
  void Sword_Option_Func(Awakening_Sword Info);  // applies one art

  // Percentages that raise the damage, of all strikes and of each kind.
  virtual double 모험가최종데미지_Cal() const;
  virtual float 모험가피해량_Cal() const { return 모험가_피해량증가 + 모험가_피해량증가_광기; }
  virtual int 총데미지_Cal() const { return 0; }
  int 적의받는피해증가_Cal() const { return 적의받는모든피해량증가; }
  virtual double 기본공격데미지증가_Cal() const { return 기본검술_최종데미지 + 기본검술_최종데미지증가_강속; }
  virtual int 강화된기본검술_Cal() const { return 기본검술_근본_확률데미지증가; }  // of a strengthened technique
  virtual float 격데미지증가_Cal() const { return 격_최종데미지; }
  virtual float 쾌데미지증가_Cal() const { return 쾌_최종데미지; }

  // The technique.
  virtual float 공격속도함수_Cal() const { return 모험가_공격속도 + 모험가_혈맹_공격속도; }
  int 기본검술_현재타수곱하기 = 1;
  float 바람대지빛_강화된검술발동확률 = 0;
  virtual bool 바람대지어둠_함수(int& percent) { return (void)percent, false; }  // strikes once more
  virtual void 강속_기본검술데미지증가();                                        // after each
  virtual void 대지빛어둠_함수() {}

  // The strong sword, by chance or by count. A count that is full fires the strike itself and says so.
  float 격_발동확률 = 0;
  bool _격_카운터체크 = false;
  engine::Property<int> 격_카운트{0, [this](int&) { ShowGauge(); }};
  engine::Property<int> 격_최대카운트{0, [this](int&) { 격_카운트 = 0; }};
  virtual bool 진보_카운트체크();
  bool 폭검발동확률();        // reinforced; sets the next field
  float 강화격_시전시간 = 1;  // how fast a reinforced one is
  int 격_추가타격횟수 = 0;
  virtual void 격발동시_연격효과();  // after each
  virtual void 불바람빛_함수() {}
  virtual bool 불바람어둠_함수(Monster* monster) { return (void)monster, false; }  // a meteor follows
  int 불바람어둠_유성데미지 = 0;

  // The fast sword. Every so many strikes one more follows, by itself.
  float 쾌_발동확률 = 0, 쾌_공격속도 = 0;
  int 쾌속_타수증가 = 0;
  bool 환검발동확률() const;
  int 환검_데미지증가 = 100;
  virtual bool 물바람어둠_함수(int& hits) { return (void)hits, false; }
  virtual bool 물바람빛_함수() { return false; }
  int 물바람빛_추가피해 = 0;
  int 쾌_발동횟수 = 0;
  bool 섬격_선택 = false;
  int 섬격_추가타_발동횟수 = 0, 섬격_추가타_타격횟수 = 0, 쾌_추가타데미지 = 0;
  virtual bool 물대지어둠_함수() { return false; }
  virtual BigInteger 일섬데미지(const BigInteger& damage) { return damage; }
  virtual void 물빛어둠_함수() {}  // after each
  void 쾌속_체크함수();

  // The defence sword.
  float 벽_발동확률 = 0;
  int _벽_회복량 = 0;
  virtual void 벽발동시_추격();  // after each
  virtual void 벽발동시_모험가피해량증가() {}
  void 추격_발동시_데미지상승(int sword);  // after each of the three: 0 strong, 1 fast, 2 defence

  // Hits taken.
  int 모험가_방어력 = 0, 모험가_마법방어력 = 0;
  float 모험가_받는피해추가감소 = 0;
  void 견고발동();  // after each that he survives
  bool 견고_회복활성화 = false;
  int 견고_회복발동횟수 = 0, 견고_최대발동횟수 = 0;
  float 견고_회복퍼센트 = 0;

 protected:
  virtual ArtValues Get_Data(Awakening_Sword art) const = 0;  // as strong as it is here
  virtual HealthBar& Gauge() const = 0;                       // hidden until an art counts on it
  virtual void ShowHealing() = 0;
  virtual void LowerEnemyArmor(float armor, float magic_armor) = 0;  // by these positive amounts
  virtual bool MayHeal() const;
  virtual void Healed() {}  // by a tick of 혈검

  PlayerBaseStat& Hero() const;
  static constexpr int kFullHealth = 10'000;
  int HealthLeft() const;  // of that; a hero who has no health in his scene counts as unhurt
  void 심검다시시작();     // after its wait has changed

  // What has gathered during the fight, in percent.
  float 격_최종데미지 = 0, 쾌_최종데미지 = 0, 기본검술_최종데미지 = 0, 기본검술_최종데미지증가_강속 = 0;
  float 모험가_최종데미지 = 0, 모험가_최종데미지_광기 = 0, 모험가_피해량증가 = 0, 모험가_피해량증가_광기 = 0;
  int 모험가_최종데미지증가_혈맹 = 0, 기본검술_근본_확률데미지증가 = 0, 적의받는모든피해량증가 = 0;
  float 모험가_공격속도 = 0, 모험가_혈맹_공격속도 = 0;
  // What each strike and each technique adds to it.
  float 연격_격최종데미지증가비율 = 0, 모험가_최종데미지증가비율 = 0, 기본검술_최종데미지증가비율_강속 = 0;

  // What glyph sets change in the routines.
  float 불물바람_방어력감소효율 = 0, 불물바람_발동시간감소 = 0, 불물대지_모험가피해량효율 = 0;
  float 불물대지_방어력감소효율 = 0, 불대지어둠_최종데미지상승효율증가 = 0, 불물어둠_회복주기감소 = 0;
  float 바람빛어둠_견고발동확률증가 = 0;

 private:
  void AddValues(const ArtValues& values);
  void StartRoutines(const ArtValues& values);
  void ShowGauge() const;
  void Change벽_회복량(int change);
  ArtValues Passive(Awakening_Kind kind) const;  // the level whose chance counts

  engine::Routine HealthFallsTo(int left) const;
  engine::Routine HP_Hill();
  engine::Routine 혈검Lv4();
  engine::Routine 심검발동(ArtValues values);
  engine::Routine 혈맹(ArtValues values);
  engine::Routine 광기(ArtValues values);
  engine::Routine Attack_SpeedUp();

  std::vector<ArtValues> applied_;
  bool 패시브_폭검 = false, 패시브_환검 = false, 매초모험가최종데미지증가_혈검 = false, 견고_완성 = false;
  float 힐 = 0, 모험가_최종데미지증가비율_혈검 = 0, 모험가_공격속도증가비율 = 0, 견고_받는피해감소 = 0;
  int 쾌속_카운트 = 0, 견고_중첩횟수 = 0;
  std::optional<ArtValues> 견고_, 추격_, 심검_;  // 추격 only at the levels that grow by blocks alone
  engine::Routine::Handle 심검루틴;
};

// After a hit that he has survived he may harden, and near his end be healed; tells whether he was.
bool SurviveHit(AwakeningSword_Class& arts, PlayerBaseStat& hero);
