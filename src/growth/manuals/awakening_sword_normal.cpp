#include "growth/manuals/awakening_sword_normal.h"

#include "battle/hero/player_animation.h"
#include "battle/monsters/create_monster.h"
#include "growth/arcana/artifact.h"
#include "player/stats/calculate_manager.h"
#include "shell/game_manager.h"

using namespace engine;

namespace {

bool SceneIsOneOf(std::initializer_list<std::string_view> scenes) {
  return std::ranges::find(scenes, World::Get().SceneName()) != scenes.end();
}

bool ArtsAct() {
  if (SceneIsOneOf({"SpiritForest"})) return Game().artifact->NextFight().Battle_Type != 0;
  return !SceneIsOneOf({"MainScene", "TrainingCenter", "GuildWar", "SkyIsland"});
}

float Raised(float value, float percent) { return value + value * percent / 100; }

}  // namespace

void AwakeningSword_Normal::Started() {
  if (!SceneIsOneOf({"TrainingCenter", "SkyIsland", "GuildRade", "GoldDungeon"})) {
    Start(WatchTraits(!SceneIsOneOf({"ForgottenSanctuary"})));
  }
  if (!ArtsAct()) return;
  for (const Awakening_Sword& art : Game().awakening_SwordInfo->Option) {
    if (!art.IsPassive()) Sword_Option_Func(art);
  }
  Sword_Option_Func({Awakening_Kind::폭검});
  Sword_Option_Func({Awakening_Kind::환검});
  ApplyGlyphs();
}

Routine AwakeningSword_Normal::WatchTraits(bool of_the_enemy) {
  constexpr int kUnhurt = 95, kLow = 30;  // percent of the health
  const CalculateManager& stats = *Game().calculateManager;
  co_await RealSeconds(0.1);
  while (true) {
    const Monster* enemy = of_the_enemy ? CreateMonster::Current() : nullptr;
    const bool has_health = enemy && enemy->MaxHealth > 0;
    const auto below = [&](int percent) { return *enemy->Health * 100 < enemy->MaxHealth * percent; };
    선제공격_강타 = has_health && !below(kUnhurt) ? stats.specificSword_강타 : 0;
    전장의학살_확인사살 = has_health && below(kLow) ? stats.specificSword_확인사살 : 0;
    최후의저항_생존본능 = HealthLeft() * 100 < kFullHealth * kLow ? stats.specificSword_생존본능 : 0;
    co_await RealSeconds(0.2);
  }
}

Routine AwakeningSword_Normal::혈맹_불물빛() {
  co_await Until([this] { return static_cast<float>(HealthLeft()) * 100 / kFullHealth < 불물빛_HP; });
  불물빛_모험가피해량실제적용 = 불물빛_모험가피해량증가;
  co_await Seconds(불물빛_지속시간);
  불물빛_모험가피해량실제적용 = 0;
}

// --- With the glyphs ---

double AwakeningSword_Normal::모험가최종데미지_Cal() const {
  const double arts = AwakeningSword_Class::모험가최종데미지_Cal();
  return arts * (아티펙트_향상된모험가최종데미지증가 + 아티펙트_보유효과_향상된모험가최종데미지증가) / 100 + arts;
}

float AwakeningSword_Normal::모험가피해량_Cal() const {
  return Raised(모험가_피해량증가 + 아티펙트_모험가피해량증가 + 불물빛_모험가피해량실제적용 + 모험가_피해량증가_광기 +
                    아티펙트_보유효과_모험가피해량증가 + static_cast<float>(불대지빛_모험가피해량증가),
                아티펙트_보유효과_최종모험가피해량증가);
}

double AwakeningSword_Normal::기본공격데미지증가_Cal() const {
  const float by_stacks = 대지빛어둠_기본검술데미지효율 * static_cast<float>(대지빛어둠_현재카운트);
  return Raised(기본검술_최종데미지증가_강속 + Raised(기본검술_최종데미지, by_stacks),
                아티펙트_향상된기본공격데미지증가);
}

int AwakeningSword_Normal::강화된기본검술_Cal() const {
  return 기본검술_근본_확률데미지증가 + 기본검술_근본_확률데미지증가 * 바람대지빛_강화된검술데미지증가 / 100;
}

float AwakeningSword_Normal::격데미지증가_Cal() const {
  return Raised(격_최종데미지, 아티펙트_향상된격데미지증가 + 불빛어둠_향상된격데미지증가);
}

float AwakeningSword_Normal::쾌데미지증가_Cal() const {
  return Raised(쾌_최종데미지 + static_cast<float>(물바람어둠_최종쾌데미지증가), 아티펙트_향상된쾌데미지증가);
}

float AwakeningSword_Normal::공격속도함수_Cal() const {
  return AwakeningSword_Class::공격속도함수_Cal() + 불대지어둠_공격속도감소;
}

void AwakeningSword_Normal::강속_기본검술데미지증가() {
  기본검술_최종데미지증가_강속 += 기본검술_최종데미지증가비율_강속 * (물바람대지_기본데미지증가량효율 + 100) / 100;
  모험가_최종데미지 += static_cast<float>(물바람대지_모험가최종데미지증가);
}

bool AwakeningSword_Normal::진보_카운트체크() {
  if (!AwakeningSword_Class::진보_카운트체크()) return false;
  아티펙트_향상된격데미지증가 += static_cast<float>(불바람빛_향상된격데미지증가);
  return true;
}

void AwakeningSword_Normal::격발동시_연격효과() {
  const float percent = 불바람대지_연격데미지효율증가 + 100;
  모험가_최종데미지 += percent * 모험가_최종데미지증가비율 / 100;
  격_최종데미지 += percent * 연격_격최종데미지증가비율 / 100;
}

void AwakeningSword_Normal::벽발동시_추격() {
  AwakeningSword_Class::벽발동시_추격();
  적의받는모든피해량증가 += 물바람빛_적받는피해량증가;
}

void AwakeningSword_Normal::Healed() {
  아티펙트_향상된모험가최종데미지증가 += static_cast<float>(불물어둠_향상된모험가최종데미지);
}

// --- His hero ---

PlayerAnimation& AwakeningSword_Normal::playerAnimation() const { return dynamic_cast<PlayerAnimation&>(Hero()); }

ArtValues AwakeningSword_Normal::Get_Data(Awakening_Sword art) const {
  return {art, Game().awakening_SwordInfo->비급각성_강화개수(art)};
}

HealthBar& AwakeningSword_Normal::Gauge() const { return *playerAnimation().격_Slider; }

void AwakeningSword_Normal::ShowHealing() { playerAnimation().OptionsEffect(Options_Effect::힐).Play(); }

void AwakeningSword_Normal::LowerEnemyArmor(float armor, float magic_armor) {
  if (Monster* enemy = CreateMonster::Current()) {
    enemy->Armor -= armor;
    enemy->MagicArmor -= magic_armor;
  }
}
