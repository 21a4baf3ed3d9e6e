#pragma once
#include "engine/base/property.h"

// The job ladder: the wanderer, then 34 jobs of four grades each.
// clang-format off
enum class ChangeJob {
  방랑자,
  모험가4급, 모험가3급, 모험가2급, 모험가1급,
  숙련자4급, 숙련자3급, 숙련자2급, 숙련자1급,
  전문가4급, 전문가3급, 전문가2급, 전문가1급,
  기사단장4급, 기사단장3급, 기사단장2급, 기사단장1급,
  수호자4급, 수호자3급, 수호자2급, 수호자1급,
  암흑기사4급, 암흑기사3급, 암흑기사2급, 암흑기사1급,
  각성자4급, 각성자3급, 각성자2급, 각성자1급,
  그림자검사4급, 그림자검사3급, 그림자검사2급, 그림자검사1급,
  검호4급, 검호3급, 검호2급, 검호1급,
  무영4급, 무영3급, 무영2급, 무영1급,
  귀인4급, 귀인3급, 귀인2급, 귀인1급,
  학살자4급, 학살자3급, 학살자2급, 학살자1급,
  토벌자4급, 토벌자3급, 토벌자2급, 토벌자1급,
  초월자4급, 초월자3급, 초월자2급, 초월자1급,
  용사4급, 용사3급, 용사2급, 용사1급,
  지배자4급, 지배자3급, 지배자2급, 지배자1급,
  장로4급, 장로3급, 장로2급, 장로1급,
  검왕4급, 검왕3급, 검왕2급, 검왕1급,
  검신4급, 검신3급, 검신2급, 검신1급,
  사신4급, 사신3급, 사신2급, 사신1급,
  구원자4급, 구원자3급, 구원자2급, 구원자1급,
  불멸자4급, 불멸자3급, 불멸자2급, 불멸자1급,
  계승자4급, 계승자3급, 계승자2급, 계승자1급,
  황태자4급, 황태자3급, 황태자2급, 황태자1급,
  황제4급, 황제3급, 황제2급, 황제1급,
  천군4급, 천군3급, 천군2급, 천군1급,
  천마4급, 천마3급, 천마2급, 천마1급,
  천황4급, 천황3급, 천황2급, 천황1급,
  천신4급, 천신3급, 천신2급, 천신1급,
  반신4급, 반신3급, 반신2급, 반신1급,
  신선4급, 신선3급, 신선2급, 신선1급,
  신제4급, 신제3급, 신제2급, 신제1급,
  신왕4급, 신왕3급, 신왕2급, 신왕1급,
  성인4급, 성인3급, 성인2급, 성인1급,
};
// clang-format on

// What a job gives and what it takes to reach it.
struct JobInfo {
  BigInteger Damage;
  int64_t HP = 0;
  int Conditionindex = 0;
  int Conditioncount = 0;
  int Rewordindex = 0;
  int Rewordcount = 0;
};

// The player's job, which sets his base attack and health.
struct PlayerJob {
  PlayerJob();

  engine::Property<ChangeJob> Current_Job;
  engine::Property<int> Job_Init_Ticket;
  engine::Property<int> Job_Point;
  engine::Property<BigInteger> Job_Damage;
  std::vector<JobInfo> jobInfos;  // by job

  // Fills the calculator's slots that hang on the job; the start does it once for the loaded one.
  void Get_Base_Stat(ChangeJob job) const;
};
