#include "battle/run/backgrounds.h"
#include "battle/run/mode_boss.h"
#include "growth/arcana/artifact.h"
#include "growth/manuals/awakening_sword_info.h"
#include "modes/dungeons/damage_test/damage_test.h"
#include "server/tables/row_writing.h"
#include "shell/game_manager.h"
#include "shell/hooks.h"
#include "shell/popup.h"
#include "shell/scene_view.h"
#include "shell/texts_of.h"

using namespace engine;

namespace {

struct Loadout {
  std::array<아티펙트::아티펙트정보, 3> glyphs;
  std::array<Awakening_SwordInfo::Awakening_Sword, 3> arts;
};

using enum 아티펙트::Kinds;
using Art = Awakening_Kind;
using Level = Awakening_Level;
const std::array<Loadout, DPS_Measurement::kLoadouts> kLoadouts{
    Loadout{{{{불, 0}, {물, 0}, {바람, 3}}},
            {{{Art::진보, Level::Lv1}, {Art::쾌속, Level::Lv1}, {Art::강속, Level::Lv3}}}},
    Loadout{{{{물, 0}, {빛, 0}, {바람, 3}}},
            {{{Art::진보, Level::Lv1}, {Art::광기, Level::Lv2}, {Art::강속, Level::Lv3}}}}};

// Lends the hero a loadout while its scene lasts. Whenever a row is written for a save, he has his own.
class LentLoadout : public Component {
 public:
  explicit LentLoadout(const Loadout& loadout) : aside_(loadout) {}
  void Created() override {
    WhileShown(AroundRowWriting, [this] { Swap(); });
  }
  void Shown() override { Change(); }
  void Hidden() override { Change(); }

 private:
  void Swap() {
    std::swap(aside_.glyphs, Game().Of<Artifact>().artifactSlot);
    std::swap(aside_.arts, Game().Of<Awakening_SwordInfo>().Option);
  }
  void Change() {
    Swap();
    SlotsAfterLoad::Run();
  }
  Loadout aside_;
};

struct DPS_Measurement_Manager : ContentsManager {
  DPS_Measurement_Manager() : ContentsManager({.Max_time = DPS_Measurement::Settings().PlayTime, .has_boss = false}) {}

  void Created() override {
    ContentsManager::Created();
    screen->Current_Floor->Set(DamageTestText("제목"));
    screen->time_text = [](float seconds) { return DamageTestText(seconds > 0 ? "제한시간" : "끝난시간", seconds); };
    ShowTotal(0);
  }

  void FightBegins() override {
    constexpr double 배속설정 = 3;
    if (DPS_Measurement::Settings().자동등록) World::Get().SetTimeScale(배속설정);
  }

  // Nothing wins it: the time or the hero's fall ends it.
  void Success_Event() override {}
  void Fail_Event() override {
    DPS_Measurement::Settings().totals.push_back(TotalDamage);
    PopupManager::Open_PopUP("DPS측정결과");
  }
};

constexpr HitRules kDummyHits{
    .hero = {.takes = HitRules::Takes::EachHit, .raises = BossRaises, .pause = HitRules::Pause::Frame},
    .mercenary = {.takes = HitRules::Takes::EachHit, .raises = BossRaises}};

struct DPS_Measurement_Monster : ModeBoss {
  DPS_Measurement_Monster() : ModeBoss(kDummyHits, {.has_patterns = false, .varies = true}) {}
  const DPS_Measurement& settings = DPS_Measurement::Settings();
  float TempTime = 0;
  int attacks = 0;

  void Created() override { Wear(kDamageTestLook.Body()); }
  void Started() override {
    Join({.Damage = settings.Monster_AttackDamage,
          .Armor = settings.Monster_Armor,
          .MagicArmor = settings.Monster_MagicArmor});
  }

  // What is left of a frame counts for the next attack, so that the cycle is exact at any speed.
  void Frame() override {
    using enum DPS_Measurement::몬스터데미지타입;
    if (!settings.Monster_Attacks || !playerAnimation) return;
    const float cycle = settings.Monster_Damage_Cycle, before = TempTime;
    TempTime += World::Get().DeltaTime();
    if (before < cycle - kWindUp && TempTime >= cycle - kWindUp) body->WindUp(kWindUp);
    if (TempTime < cycle) return;
    TempTime -= cycle;
    Base_Attack(
        {.IsMagic = settings.Monster_Dmage_Type == 혼합 ? attacks++ % 2 == 0 : settings.Monster_Dmage_Type == 마법});
  }
};

const Template kScene(Template::Kind::Scene, "DPS_Measurement", [](Object& scene) {
  const DPS_Measurement& settings = DPS_Measurement::Settings();
  if (settings.HasLoadoutLeft()) scene.NewChild("loadout").Add<LentLoadout>(kLoadouts[settings.totals.size()]);
  scene.NewChild("manager").Add<DPS_Measurement_Manager>();
  scene.NewChild("view").Add<SceneView>(SceneView::Look{.music = "ChallengeDungeon"});
  scene.NewChild("CreateMonster_DPS_Measurement").Add<ModeSpawner<DPS_Measurement_Monster>>();
  BackGround::Make(scene, SceneryOf(kDamageTestLook.place), Contents_Background_Shift);
});

}  // namespace
