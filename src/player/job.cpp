#include "player/job.h"

#include "player/stats/calculate_manager.h"
#include "server/data_manager.h"
#include "shell/game_manager.h"

PlayerJob::PlayerJob() {
  Current_Job.SetEffect([this](ChangeJob& job) {
    if (DataManager::IsComplete()) Get_Base_Stat(job);
  });
  Job_Damage.SetEffect([](BigInteger& damage) { GameManager::instance->calculateManager->stat_Job_Damage = damage; });
}

void PlayerJob::Get_Base_Stat(ChangeJob job) const {
  CalculateManager& slots = *GameManager::instance->calculateManager;
  slots.job_Retention_Effect_StatDamage_Up = job >= ChangeJob::전문가1급 ? 30 : 0;
  slots.job_Retention_Effect_WeaponDamage_Up = job >= ChangeJob::기사단장1급 ? 20 : 0;
  slots.job_Retention_Effect_WeaponCriticalDamage_Up = job >= ChangeJob::수호자1급 ? 20 : 0;
  slots.job_Retention_Effect_FinalDamage_Up = job >= ChangeJob::암흑기사1급 ? 15 : 0;
  slots.job_Retention_Effect_FinalcriticalDamage_Up = job >= ChangeJob::각성자1급 ? 15 : 0;
  const JobInfo& info = jobInfos.at(std::to_underlying(job));
  slots.stat_Base_Damage = info.Damage;
  slots.stat_Base_HP = info.HP;
}
