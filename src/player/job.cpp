#include "player/job.h"

#include "player/job_retention.h"
#include "player/stats/calculate_manager.h"
#include "server/play.h"
#include "shell/game_manager.h"

PlayerJob::PlayerJob() {
  Current_Job.SetEffect([this](ChangeJob& job) {
    if (IsInPlay()) Get_Base_Stat(job);
  });
  Job_Damage.SetEffect([](BigInteger& damage) { Game().Of<CalculateManager>().stat_Job_Damage = damage; });
}

void PlayerJob::Get_Base_Stat(ChangeJob job) const {
  CalculateManager& slots = Game().Of<CalculateManager>();
  for (const JobRetention& kept : kJobRetentions) slots.*kept.slot = job >= kept.from ? kept.percent : 0;
  const JobInfo& info = jobInfos.at(std::to_underlying(job));
  slots.stat_Base_Damage = info.Damage;
  slots.stat_Base_HP = info.HP;
}
