#include "player/player_info.h"
#include "server/charts/chart.h"
#include "server/charts/curves.h"

namespace {

using namespace curves;

std::vector<JobInfo> MakeJobs() {
  constexpr int kCount = 137, kFirstOfStatAttack = 8, kFirstOfAltar = 48;
  constexpr int kAttackLevels[] = {50, 500, 5000, 50000, 500000, 5000000, 20000000};
  // The rewards come by turns and grow with the job. From the second round on every other one is job points, so that no
  // single job lets him leap.
  struct Reward {
    int index;
    double first, each;
  };
  constexpr Reward kPoints{10, 5, 0.5};
  constexpr Reward kGoods[] = {
      {0, 300, 30},     // spinel
      {1, 5000, 2500},  // cover stones
      {2, 20, 1000},    // torn manuals
      {4, 3, 0.05},     // golden keys
      {8, 3, 0.05},     // training tickets
      {3, 10, 1},       // ability stones
      {7, 5, 0.5},      // mercenary marks
      {6, 5, 0.5},      // processed debris
      {9, 1, 0},        // job skill resets
      {5, 1, 0},        // pet ability resets
  };
  constexpr int kFirstRound = 13;
  // Around the thirteenth physical skill, whose first levels multiply his damage by seventy-five, the points come in
  // small portions with each job, or one visit would bring them all.
  constexpr int kFirstOfSmall = 22, kLastOfSmall = 29, kFewJobPoints = 3;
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
    const bool late = job > kFirstRound, small = job >= kFirstOfSmall && job <= kLastOfSmall;
    const bool points = small || (late ? job % 2 == 0 : job % 4 == 2);
    const Reward& reward = points ? kPoints : kGoods[late ? job / 2 % std::size(kGoods) : job - 1 - (job + 2) / 4];
    const double share = !late ? 1 : points ? 0.46 : 1.5;  // as they come more or less often then
    row.Rewordindex = reward.index;
    row.Rewordcount = Whole<int>(share * (reward.first + reward.each * job));
    // The altar pays job points too, and all skills together take no more than 586 of them. So the later jobs pay few,
    // and the last skills are learned in the last weeks of the year.
    if (small || (points && job >= kFirstOfAltar)) row.Rewordcount = kFewJobPoints;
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
