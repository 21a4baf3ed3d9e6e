#include "player/player_info.h"
#include "server/charts/chart.h"
#include "server/charts/curves.h"

namespace {

using namespace curves;

std::vector<JobInfo> MakeJobs() {
  constexpr int kCount = 137, kFirstOfStatAttack = 8, kFirstOfAltar = 48;
  constexpr int kAttackLevels[] = {50, 500, 5000, 50000, 500000, 5000000, 20000000};
  // The rewards come by turns and grow with the job.
  struct Reward {
    int index;
    double first, each;
  };
  constexpr Reward kRewards[] = {
      {0, 300, 30},     // spinel
      {10, 5, 0.5},     // job points
      {1, 5000, 2500},  // cover stones
      {2, 20, 1000},    // torn manuals
      {4, 3, 0.05},     // golden keys
      {10, 5, 0.5},     // job points
      {8, 3, 0.05},     // training tickets
      {3, 10, 1},       // ability stones
      {7, 5, 0.5},      // mercenary marks
      {10, 5, 0.5},     // job points
      {6, 5, 0.5},      // processed debris
      {9, 1, 0},        // job skill resets
      {5, 1, 0},        // pet ability resets
  };
  std::vector<JobInfo> rows(kCount);
  for (int job = 1; job < kCount; ++job) {
    JobInfo& row = rows[job];
    if (job < kFirstOfStatAttack) {
      row.Conditioncount = kAttackLevels[job - 1];
    } else {
      row.Conditionindex = job < kFirstOfAltar ? 1 : 2;
      row.Conditioncount = job < kFirstOfAltar ? 2500 * (job - 7) : 50 + 5 * (job - kFirstOfAltar);
    }
    row.Damage = FromPower(JobAttackPower(job));
    row.HP = Whole<int64_t>(500 * std::pow(1.2, job));
    const Reward& reward = kRewards[(job - 1) % std::size(kRewards)];
    row.Rewordindex = reward.index;
    // The altar pays job points too, and all skills together take no more than 586 of them. So the later jobs pay few,
    // and the last skills are learned in the last weeks of the year.
    constexpr int kJobPoints = 10, kFewJobPoints = 7;
    const bool few = reward.index == kJobPoints && job >= kFirstOfAltar;
    row.Rewordcount = few ? kFewJobPoints : Whole<int>(reward.first + reward.each * job);
  }
  return rows;
}

const ChartOf<JobInfo> kJobChart(
    "전직_v7", MakeJobs, [](auto rows) { Game().playerInfo->jobInfos = std::move(rows); },
    [](auto& chart) {
      chart.Column("jobdamage", &JobInfo::Damage)
          .Column("hp", &JobInfo::HP)
          .Column("conditionindex", &JobInfo::Conditionindex)
          .Column("conditioncount", &JobInfo::Conditioncount)
          .Column("rewordindex", &JobInfo::Rewordindex)
          .Column("rewordcount", &JobInfo::Rewordcount)
          .Needs(137);
    });

}  // namespace
