#include "player/player_info.h"
#include "server/charts/chart.h"
#include "server/charts/curves.h"

namespace {

using namespace curves;

constexpr int kFirstOfAltar = 48;  // the jobs that ask for its floors

struct Reward {
  int index;  // of its goods
  double first, each;

  std::pair<int, int> At(int job, double share = 1) const { return {index, Whole<int>(share * (first + each * job))}; }
};

// The goods that a job pays, and how many: they come by turns and grow with the job.
std::pair<int, int> RewardOf(int job) {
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
  constexpr int kFirstRound = 13, kFewPoints = 3;
  if (job <= kFirstRound) return job % 4 == 2 ? kPoints.At(job) : kGoods[job - 1 - (job + 2) / 4].At(job);
  // Around the thirteenth physical skill, whose first levels multiply his damage by seventy-five, each job pays a few
  // points, or one visit would bring them all.
  if (job >= 22 && job <= 29) return {kPoints.index, kFewPoints};
  if (job % 2 == 1) return kGoods[job / 2 % std::size(kGoods)].At(job, 1.5);
  // The altar pays job points too, and all skills together take no more than 586 of them. So the later jobs pay few,
  // and the last skills are learned in the last weeks of the year.
  return job < kFirstOfAltar ? kPoints.At(job, 0.46) : std::pair(kPoints.index, kFewPoints);
}

std::vector<JobInfo> MakeJobs() {
  constexpr int kCount = 137, kFirstOfStatAttack = 8;
  constexpr int kAttackLevels[] = {50, 500, 5000, 50000, 500000, 5000000, 20000000};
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
    std::tie(row.Rewordindex, row.Rewordcount) = RewardOf(job);
  }
  return rows;
}

const ChartOf<JobInfo> kJobChart(
    "전직_v7", MakeJobs, [](auto rows) { Game().Of<PlayerInfo>().jobInfos = std::move(rows); },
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
