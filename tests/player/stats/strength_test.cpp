#include "player/stats/strength.h"

#include "battle/monsters/create_monster.h"
#include "battle/stage/stage.h"
#include "battle/stage/stage_monster.h"
#include "game_test.h"
#include "growth/jobs/job_skills.h"
#include "growth/weapon/weapon.h"
#include "player/player_info.h"
#include "player/stats/calculate_manager.h"

namespace {

struct StrengthTest : GameTest {
  // What he does to a boss that nothing ends, in a minute of the same chances.
  double Fight() {
    GoTo("MainScene");
    engine::SeedChance(1);
    CreateMonster& spawner = *world.Find<CreateMonster>();
    if (spawner.CurrentMonster) spawner.CurrentMonster->object().Hide();
    Monster& boss = spawner.object().NewChild<Boss_Monster>(
        {}, [&](engine::Object& made, Boss_Monster&) { made.position = spawner.SpawnPoint; });
    spawner.CurrentMonster = &boss;
    boss.Health = boss.MaxHealth = engine::Power(10, 300);
    Wait(60);
    return BigInteger(boss.MaxHealth - *boss.Health).convert_to<double>();
  }
};

TEST_F(StrengthTest, IsWhatAFightShows) {
  const auto skill = [](JobBranch branch, int number) {
    return [&node = JobSkillNodes(branch)[number - 1]] { node.Level() += node.IsFull() ? 0 : 1; };
  };
  const std::pair<const char*, std::function<void()>> purchases[]{
      {"technique",
       [&] {
         auto& technique = game.Of<PlayerInfo>().Current_Swordsmanship;
         technique = static_cast<Swordsmanship>(std::to_underlying(*technique) + 1);
       }},
      {"weapon", [&] { ++game.Of<Weapon>().Weapon_Type; }},
      {"range", [&] { game.Of<CalculateManager>().common_Status_Damage += 110; }},
      {"physical damage", skill(JobBranch::Physical, 1)},
      {"more of it", skill(JobBranch::Physical, 8)},
      {"skilled critical hits", skill(JobBranch::Physical, 14)},
      {"awakened critical hits", skill(JobBranch::Physical, 15)},
      {"bonus hits", skill(JobBranch::Physical, 22)},
      {"armour", skill(JobBranch::Physical, 2)},
      {"magic", skill(JobBranch::Magic, 10)},
  };
  for (const PlayerKind player : {PlayerKind::New, PlayerKind::Late}) {
    if (player == PlayerKind::Late) SwitchPlayer("another");
    SignIn(player);
    double fought = Fight();
    for (const auto& [name, buy] : purchases) {
      const BigInteger before = Strength::Now().damage;
      buy();
      const double told = Strength::Now().damage.convert_to<double>() / before.convert_to<double>();
      const double then = std::exchange(fought, Fight());
      EXPECT_NEAR(fought / then / told, 1, 0.1) << name << ": " << told;
    }
  }
}

}  // namespace
