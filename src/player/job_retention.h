#pragma once
#include "player/job.h"
#include "player/stats/calculate_manager.h"

// What the hero keeps for good once he has reached a job.
struct JobRetention {
  ChangeJob from;
  int percent;
  int CalculateManager::* slot;
  int (CalculateManager::*raised)() const;  // by the statue
};

inline constexpr JobRetention kJobRetentions[]{
    {ChangeJob::전문가1급, 30, &CalculateManager::job_Retention_Effect_StatDamage_Up,
     &CalculateManager::Job_Retention_Effect_StatDamage_Up_조각상시너지},
    {ChangeJob::기사단장1급, 20, &CalculateManager::job_Retention_Effect_WeaponDamage_Up,
     &CalculateManager::Job_Retention_Effect_WeaponDamage_Up_조각상시너지},
    {ChangeJob::수호자1급, 20, &CalculateManager::job_Retention_Effect_WeaponCriticalDamage_Up,
     &CalculateManager::Job_Retention_Effect_WeaponCriticalDamage_Up_조각상시너지},
    {ChangeJob::암흑기사1급, 15, &CalculateManager::job_Retention_Effect_FinalDamage_Up,
     &CalculateManager::Job_Retention_Effect_FinalDamage_Up_조각상시너지},
    {ChangeJob::각성자1급, 15, &CalculateManager::job_Retention_Effect_FinalcriticalDamage_Up,
     &CalculateManager::Job_Retention_Effect_FinalcriticalDamage_Up_조각상시너지},
};
