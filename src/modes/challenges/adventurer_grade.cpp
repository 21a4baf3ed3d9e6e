#include "modes/challenges/adventurer_grade.h"

#include "engine/base/numbers.h"

모험가_등급 Get_SwordsmanRank(int hero_level) {
  return static_cast<모험가_등급>(std::clamp(hero_level / 35'000, 0, std::to_underlying(모험가_등급::선지자)));
}

const TowerBuff& TestTowerBuff(모험가_등급 grade) {
  static constexpr std::array<TowerBuff, 9> kBuffs{{{70, 2'800, 33, 2'200},
                                                    {65, 2'300, 32, 1'900},
                                                    {60, 2'000, 31, 1'600},
                                                    {55, 1'800, 30, 1'300},
                                                    {50, 1'600, 29, 1'100},
                                                    {45, 1'400, 27, 1'000},
                                                    {40, 1'200, 25, 900},
                                                    {38, 1'100, 25, 850},
                                                    {35, 1'000, 20, 800}}};
  return kBuffs.at(std::to_underlying(grade));
}

int 검사의길경험치버프(모험가_등급 grade, int floor) {
  static constexpr std::array kExp{2'800, 2'500, 2'200, 1'900, 1'600, 1'300, 1'200, 1'100, 1'000};
  const int exp = kExp.at(std::to_underlying(grade));
  return exp + floor / 2 + exp * 30 / 100;
}

int Change_To_Floor(int64_t score) { return engine::ClampTo<int>(score / 10'000); }
