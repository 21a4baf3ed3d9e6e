#include "battle/stage/stage.h"

#include "battle/monsters/monster_pictures.h"
#include "player/stats/calculate_manager.h"
#include "shell/game_manager.h"

void Stage::Reach(int& stage) {
  const int asked = stage;
  if (asked > 0) reached_ = asked;
  stage = reached_;
  Game().Of<CalculateManager>().stage_offering = Get_OfferingRate(asked);
}

int Stage::Get_LimitSpinel() const { return LimitSpinel + HeroStats().offering_GoldDungeon_Spinel_Limit_Add; }

const BigInteger& Stage::Most_StageGold() const {
  const int stages = current_Stage < 500 ? 1 : 19;
  const auto last = monsters.begin() + std::min<ptrdiff_t>(current_Stage, std::ssize(monsters));
  const auto first = last - std::min<ptrdiff_t>(stages, last - monsters.begin());
  if (first == last) throw std::out_of_range("no stages");
  return std::ranges::max_element(first, last, {}, &Stage_MonsterInfo::Gold)->Gold;
}

std::optional<int> Stage::Get_Boss_MonsterObj() const {
  if (current_Stage >= MaxStage) return std::nullopt;
  return current_Stage / 20 % kMonsterKinds;
}

_Reword_Item Stage::Special_Reword(Stage_Special stage_Special) {
  static constexpr std::pair<Reword, int> kRewards[]{
      {Reword::골드, 0},       {Reword::스피넬, 125},     {Reword::영혼석, 175},  {Reword::유물잔해, 3},
      {Reword::용병의징표, 1}, {Reword::찢어진비급서, 4}, {Reword::크리스탈, 25}, {Reword::에테르, 5},
      {Reword::커버스톤, 145}, {Reword::정령의기운, 5}};
  const auto& [reword, count] = kRewards[std::to_underlying(stage_Special)];
  return {reword, count};
}

float Stage::Get_OfferingRate(int stage) {
  constexpr float kRates[]{0.012f, 0.017f, 0.026f, 0.037f, 0.05f, 0.065f};  // up to stage 100, 200 … 500, and above
  return kRates[std::clamp((stage - 1) / 100, 0, 5)];
}
