#pragma once
#include "engine/base/property.h"

// The techniques in the order in which they are learned: 35 basic ones, then the same skilled, awakened, transcended
// and (the first 24) immortal.
// clang-format off
enum class Swordsmanship {
  기본공격,
  더블어택, 라이트닝폴, 샤이닝어썰트, 보이드버스트, 쉐도우슬래쉬,
  문라이트웨이브, 블러디서클, 허리케인커터, 더블크로우, 페이탈쓰러스트,
  퓨리버스트, 일루전슬래시, 래피드스핀, 콤보슬래셔, 멀티플웨이브,
  플레임크로스, 비스트크로우, 이너블래스트, 백스핀버스터, 그라운드퀘이커,
  스페이스리퍼, 얼티밋슬래시, 어비어스빅토리아, 트리플스탭, 이볼빙슬래시,
  일루미네이트어썰터, 디스트럭션웨이브, 그레네이드러빙, 익시드레이, 더블스페어,
  컨센트레이션슬래시, 스톰브레이크, 파이널블로우, 롤링스파이크, 버서크피어스,
  숙련된더블어택, 숙련된라이트닝폴, 숙련된샤이닝어썰트, 숙련된보이드버스트, 숙련된쉐도우슬래쉬,
  숙련된문라이트웨이브, 숙련된블러디서클, 숙련된허리케인커터, 숙련된더블크로우, 숙련된페이탈쓰러스트,
  숙련된퓨리버스트, 숙련된일루전슬래시, 숙련된래피드스핀, 숙련된콤보슬래셔, 숙련된멀티플웨이브,
  숙련된플레임크로스, 숙련된비스트크로우, 숙련된이너블래스트, 숙련된백스핀버스터, 숙련된그라운드퀘이커,
  숙련된스페이스리퍼, 숙련된얼티밋슬래시, 숙련된어비어스빅토리아, 숙련된트리플스탭, 숙련된이볼빙슬래시,
  숙련된일루미네이트어썰터, 숙련된디스트럭션웨이브, 숙련된그레네이드러빙, 숙련된익시드레이, 숙련된더블스페어,
  숙련된컨센트레이션슬래시, 숙련된스톰브레이크, 숙련된파이널블로우, 숙련된롤링스파이크, 숙련된버서크피어스,
  각성된더블어택, 각성된라이트닝폴, 각성된샤이닝어썰트, 각성된보이드버스트, 각성된쉐도우슬래시,
  각성된문라이트웨이브, 각성된블러디서클, 각성된허리케인커터, 각성된더블크로우, 각성된페이탈쓰러스트,
  각성된퓨리버스트, 각성된일루전슬래시, 각성된래피드스핀, 각성된콤보슬래셔, 각성된멀티플웨이브,
  각성된플레임크로스, 각성된비스트크로우, 각성된이너블래스트, 각성된백스핀버스터, 각성된그라운드퀘이커,
  각성된스페이스리퍼, 각성된얼티밋슬래시, 각성된어비어스빅토리아, 각성된트리플스탭, 각성된이볼빙슬래시,
  각성된일루미네이트어썰터, 각성된디스트럭션웨이브, 각성된그레네이드러빙, 각성된익시드레이, 각성된더블스페어,
  각성된컨센트레이션슬래시, 각성된스톰브레이크, 각성된파이널블로우, 각성된롤링스파이크, 각성된버서크피어스,
  초월된더블어택, 초월된라이트닝폴, 초월된샤이닝어썰트, 초월된보이드버스트, 초월된쉐도우슬래쉬,
  초월된문라이트웨이브, 초월된블러디서클, 초월된허리케인커터, 초월된더블크로우, 초월된페이탈쓰러스트,
  초월된퓨리버스트, 초월된일루전슬래시, 초월된래피드스핀, 초월된콤보슬래셔, 초월된멀티플웨이브,
  초월된플레임크로스, 초월된비스트크로우, 초월된이너블래스트, 초월된백스핀버스터, 초월된그라운드퀘이커,
  초월된스페이스리퍼, 초월된얼티밋슬래시, 초월된어비어스빅토리아, 초월된트리플스탭, 초월된이볼빙슬래시,
  초월된일루미네이트어썰터, 초월된디스트럭션웨이브, 초월된그레네이드러빙, 초월된익시드레이, 초월된더블스페어,
  초월된컨센트레이션슬래시, 초월된스톰브레이크, 초월된파이널블로우, 초월된롤링스파이크, 초월된버서크피어스,
  불멸의더블어택, 불멸의라이트닝폴, 불멸의샤이닝어썰트, 불멸의보이드버스트, 불멸의쉐도우슬래쉬,
  불멸의문라이트웨이브, 불멸의블러디서클, 불멸의허리케인커터, 불멸의더블크로우, 불멸의페이탈쓰러스트,
  불멸의퓨리버스트, 불멸의일루전슬래시, 불멸의래피드스핀, 불멸의콤보슬래셔, 불멸의멀티플웨이브,
  불멸의플레임크로스, 불멸의비스트크로우, 불멸의이너블래스트, 불멸의백스핀버스터, 불멸의그라운드퀘이커,
  불멸의스페이스리퍼, 불멸의얼티밋슬래시, 불멸의어비어스빅토리아, 불멸의트리플스탭,
};
// clang-format on
constexpr int kBaseTechniques = 35;  // those that can be equipped; the later ones are their higher tiers

// From 1 to 35; 0 for the basic attack.
constexpr int BaseTechnique(int technique) { return technique < 1 ? 0 : (technique - 1) % kBaseTechniques + 1; }

enum class Property_Type { 모두, 불, 물, 대지, 바람 };

// One step of a technique; each has five, and the first also says when the technique can be learned.
struct Sword_Struct {
  int Count = 0;
  BigInteger Percent;
  std::string Context_ko;
  std::string Context_en;
  int Level = 0;
  int Interval = 0;
};

// What the player has learned, the sword that he has selected, and his proficiency with the four elements.
struct PlayerTechniques {
  PlayerTechniques();

  static constexpr int kSteps = 5;  // of a technique
  static constexpr int64_t kElementLevelExp = 2'500'000;

  engine::Property<Swordsmanship> Current_Swordsmanship;
  engine::Property<Swordsmanship> SelectSword;
  bool Is_Swordsmanship_selected = false;  // a selection is being applied, until the scene has changed
  engine::Property<int64_t> FireExp;
  engine::Property<int64_t> WaterExp;
  engine::Property<int64_t> EarthExp;
  engine::Property<int64_t> WindExp;
  std::vector<Sword_Struct> sword_Structs;  // five a technique

  engine::Signal<std::string> Info_Swordmanship_Update_Name;
  engine::Signal<int64_t> Info_Property_Get_Exp;  // the four together

  // The step that a technique has at a hero's level, from 0 to 4.
  int Sword_Data_Cal(Swordsmanship technique, int hero_level) const;
  // Fills the calculator with the hits and the damage of the technique's step.
  void Damage_Apply_Cal(Swordsmanship technique, int hero_level) const;
  void Get_Sword_Damage_Info(int technique, int step) const;
  // Fills the calculator with the step of the selected sword's effect.
  void Effect_Apply_Cal(Swordsmanship sword, int hero_level);
  // The skill effect of the selected sword, which grows with what was learned last.
  int Get_SKillEffect(int sword) const;

  // None for `모두`.
  engine::Property<int64_t>* ElementExp(Property_Type element);
  int64_t Sum_Property_Exp() const;
  int64_t GetType_Level(Property_Type element);
  // How far an element's attack effect has grown, from 0 to 3.
  int Property_Step(Property_Type element);
  static Property_Type Get_Property(int sword);
  // What one unit of element exp is worth to the player.
  int64_t Property_Exp() const;
  // Adds `count` units to the element of the selected sword.
  void Get_Property_Exp(int count);

  // Fills the slots of all synergies. Nothing does it when an element grows: the battle asks for it every 10 seconds.
  void All_Synergy_Check();
};
