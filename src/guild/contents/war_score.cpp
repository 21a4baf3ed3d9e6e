#include "guild/contents/war_score.h"

#include "engine/base/numbers.h"
#include "engine/base/random.h"
#include "shell/texts_of.h"

using namespace engine;

namespace {

constexpr int kGoldenChance = 5, kLargeChance = 10, kChanceOfABuff = 5;  // percent
constexpr int kInstantBonus = 20;                                        // percent of the score
constexpr int kWave = 10, kWavePoints = 55;

}  // namespace

WarScore::Type WarScore::Get_RandomUnit() const {
  if (Chance("guild war").Range(0, 100) < kGoldenChance + 황금몬스터등장확률) return Type::황금;
  return Chance("guild war").Range(0, 100) < kLargeChance + 대형몬스터등장확률 ? Type::대형 : Type::일반;
}

bool WarScore::RollInstantKill() const { return Chance("guild war").Range(0, 100) <= Monster_Kill; }

void WarScore::즉사함수() { Score = AddClamped(Score, Score / (100 / kInstantBonus)); }

void WarScore::Update_RemoveCount(Type type) {
  const int base = PointsOf(step);
  if (type == Type::황금) {
    Score = AddClamped(Score, base);
    Score = AddClamped(Score, Score / 2);
  } else {
    Score = AddClamped(Score, (type == Type::대형 ? 10 * base : base) + 몬스터처치시추가점수);
  }
  if (++MonsterCount % kWave != 0) return;
  Score = AddClamped(Score, int64_t{MonsterCount} / kWave * step * kWavePoints * (1 + 웨이브보너스배수));
}

std::string WarScore::Set_RandomSkill(특수버프 buff) {
  const auto text = [&](auto... values) {
    return TextsOf{LocalTableType::Scene_길드점령전}(EnumName(buff), values...);
  };
  switch (buff) {
    case 특수버프::몬스터즉사:
      Monster_Kill += kChanceOfABuff;
      return text(kChanceOfABuff, kInstantBonus);
    case 특수버프::대형몬스터등장확률:
      대형몬스터등장확률 += kChanceOfABuff;
      return text(kChanceOfABuff);
    case 특수버프::웨이브점수추가:
      return text(100 * ++웨이브보너스배수);
    case 특수버프::몬스터처치점수추가:
      return text(몬스터처치시추가점수 += 50);
    case 특수버프::황금몬스터등장확률:
      return text(황금몬스터등장확률 = kChanceOfABuff);  // a second one adds nothing
    case 특수버프::황금몬스터HP감소:
      ++황금몬스터HP감소;
      return text(1);
  }
  return {};
}
