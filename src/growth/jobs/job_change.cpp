#include "growth/jobs/job_change.h"

#include "goods/goods_kinds.h"
#include "goods/paid_action.h"
#include "modes/challenges/challenge_stage.h"
#include "player/player_info.h"
#include "player/stats/player_stat.h"
#include "shell/deeds.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"

namespace {

// By the chart's "rewordindex".
constexpr Reword kRewards[]{Reword::스피넬,       Reword::커버스톤,   Reword::찢어진비급서, Reword::어빌리티석,
                            Reword::황금열쇠,     Reword::펫초기화권, Reword::잔해가공품,   Reword::용병의징표,
                            Reword::수련장이용권, Reword::전직티켓,   Reword::전직포인트};

}  // namespace

int CurrentJob() { return std::to_underlying(*Game().Of<PlayerInfo>().Current_Job); }

engine::Property<int>& JobConditionValue(int job) {
  if (job < std::to_underlying(ChangeJob::숙련자1급)) return Game().Of<PlayerStat>().damage_Level;
  if (job < std::to_underlying(ChangeJob::학살자1급)) return Game().Of<PlayerStat>().StatDamage_Level;
  return Game().Of<ChallengeStage>().Darkness_Floor;
}

bool 조건체크(int job) {
  const std::vector<JobInfo>& jobs = Game().Of<PlayerInfo>().jobInfos;
  return job >= 1 && job <= kLastJob && job < std::ssize(jobs) && JobConditionValue(job) >= jobs[job].Conditioncount;
}

std::optional<_Reword_Item> Reword_Info(int job) {
  const JobInfo& info = Game().Of<PlayerInfo>().jobInfos.at(job);
  if (info.Rewordindex < 0 || info.Rewordindex >= std::ssize(kRewards)) return std::nullopt;
  return _Reword_Item{kRewards[info.Rewordindex], info.Rewordcount};
}

bool CanChangeJob(int job) { return job == CurrentJob() + 1 && 조건체크(job); }

bool ChangeJobTo(int job) {
  const bool possible = CanChangeJob(job);
  const std::optional<_Reword_Item> reward = possible ? Reword_Info(job) : std::nullopt;
  return PaidAction{
      .conditions = {{possible, InfoType::조건부족}},
      .needs_service = true,
      .change =
          [&] {
            Game().Of<PlayerInfo>().Current_Job = static_cast<ChangeJob>(job);
            // Unannounced, since the screen shows it with the new title.
            if (reward) GoodsKind::Find(reward->reword)->Credit(reward->Count);
            Tell(Deed::JobChanged);
          },
  }
      .Run();
}
