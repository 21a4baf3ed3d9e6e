#include "engine/base/enum_name.h"
#include "growth/arcana/fixture.h"
#include "growth/arcana/glyphs.h"
#include "growth/manuals/awakening_sword.h"
#include "growth/manuals/awakening_sword_info.h"

using namespace engine;
using namespace 아티펙트;
using enum SetName;

namespace {

struct GlyphFight : StandingFight {
  AwakeningSword_Class& arts() { return *Hero().awakeningSword_Class; }
  // The highest level of that art, fully upgraded, and no other.
  void EquipArt(Awakening_Kind kind) {
    Awakening_SwordInfo& info = game.Of<Awakening_SwordInfo>();
    info.Option = {};
    for (const auto& art : Awakening_SwordInfo::All()) {
      if (art.kind != kind) continue;
      info.강화개수(art.kind, art.Level) = Awakening_SwordInfo::Get_MaxLevel(art.Level);
      info.Option[1] = art;
    }
  }
  void BeginWith(SetName name, int rate = kTopRate) {
    const GlyphSet& set = *std::ranges::find(GlyphSet::All(), name, &GlyphSet::name);
    for (size_t i = 0; i < set.elements.size(); ++i)
      game.Of<Artifact>().artifactSlot[i] = {set.elements[i], i ? kTopRate : rate};
    EquipArt(set.art);
    Begin();
  }
};

TEST_F(GlyphFight, EquippedAndOwnedGlyphsCountButNotOnTheMainStage) {
  game.Of<Artifact>().Of(Kinds::불).Upgrade[9] = 10;
  game.Of<Artifact>().Of(Kinds::빛).Upgrade[9] = 10;
  game.Of<Artifact>().artifactSlot[2] = {Kinds::바람, 4};
  Enter("MainScene");
  Frames(2);
  EXPECT_EQ(arts().모험가피해량_Cal(), 0);
  Begin();
  EXPECT_FLOAT_EQ(arts().모험가피해량_Cal(), (45 + 70) * 1.14f);
}

TEST_F(GlyphFight, ASetActsOnlyWithItsSecretArtAndByItsLowestGrade) {
  BeginWith(바람대지빛, 2);
  EXPECT_EQ(arts().바람대지빛_강화된검술발동확률, 21);
  EquipArt(Awakening_Kind::진보);
  Begin();
  EXPECT_EQ(arts().바람대지빛_강화된검술발동확률, 0);
}

TEST_F(GlyphFight, EverySetRaisesWhatItSays) {
  const auto times = [](const auto& moment) {
    int fired = 0;
    for (int i = 0; i < 30; ++i) fired += moment();
    return fired;
  };
  const auto after = [&](double seconds) -> AwakeningSword_Class& {
    Hero().Health = 200;
    world.SetTimeScale(30);
    Wait(seconds / 30);
    return arts();
  };
  int more = 0;
  // None of these measures is raised by the first of the set's glyphs alone, which the second fight lacks.
  const std::pair<SetName, std::function<double()>> rows[]{
      {불바람빛, [&] { return times([&] { return arts().불바람빛_함수(), 0; }), *arts().격_카운트 / 10; }},
      {불바람어둠,
       [&] { return times([&] { return arts().불바람어둠_함수(&boss()); }) * arts().불바람어둠_유성데미지; }},
      {불빛어둠, [&] { return *arts().격_최대카운트; }},
      {물바람빛, [&] { return times([&] { return arts().물바람빛_함수(); }) * arts().물바람빛_추가피해; }},
      {물바람어둠, [&] { return arts().물바람어둠_함수(more) ? more : 0; }},
      {바람대지어둠, [&] { return times([&] { return arts().바람대지어둠_함수(more) ? more : 0; }); }},
      {불물바람, [&] { return after(7), -boss().Armor; }},
      {불물대지, [&] { return after(16).모험가피해량_Cal(); }},
      {불물어둠, [&] { return after(5).모험가최종데미지_Cal(); }},
      {불바람대지, [&] { return arts().격발동시_연격효과(), arts().모험가최종데미지_Cal(); }},
      {불대지빛, [&] { return arts().모험가최종데미지_Cal(); }},
      {불대지어둠, [&] { return after(1).모험가최종데미지_Cal(); }},
      {물바람대지, [&] { return arts().강속_기본검술데미지증가(), arts().모험가최종데미지_Cal(); }},
      {물대지빛, [&] { return arts().벽발동시_추격(), arts().적의받는피해증가_Cal(); }},
      {바람빛어둠, [&] { return static_cast<double>(*Hero().Health); }},
  };
  for (const auto& [name, measure] : rows) {
    BeginWith(name);
    const double with_set = measure();
    game.Of<Artifact>().artifactSlot[0] = {};
    Begin();
    EXPECT_GT(with_set, measure()) << EnumName(name);
  }
}

TEST_F(GlyphFight, StacksStopAtTheirLimits) {
  BeginWith(물빛어둠);
  const float armor = boss().Armor;
  for (int i = 0; i < 2000; ++i) arts().물빛어둠_함수();
  EXPECT_EQ(boss().Armor, armor - 10 * 20);
  EXPECT_EQ(arts().적의받는피해증가_Cal(), 200);

  BeginWith(대지빛어둠);
  Hero().Health = Hero().MaxHealth = 1'000'000;
  for (int i = 0; i < 80; ++i) arts().대지빛어둠_함수();
  EXPECT_NEAR(double(*Hero().Health), 1e6 * std::pow(0.97, 50), 7000);  // he may have struck once already
}

TEST_F(GlyphFight, EveryFifthFlashStrikeIsTheSingleFlash) {
  BeginWith(물대지어둠, 0);
  std::string strikes;
  for (int i = 0; i < 11; ++i) strikes += arts().물대지어둠_함수() ? '!' : '.';
  EXPECT_EQ(strikes, "....!....!.");
  EXPECT_EQ(arts().일섬데미지(50), 100);
}

TEST_F(GlyphFight, TheLastStandComesOnce) {
  BeginWith(불물빛, 5);
  const float calm = arts().모험가피해량_Cal();
  Hero().Health = 340;
  Wait(0.2);
  EXPECT_EQ(arts().모험가피해량_Cal(), calm + 6000);
  Wait(7);
  EXPECT_EQ(arts().모험가피해량_Cal(), calm);
}

}  // namespace
