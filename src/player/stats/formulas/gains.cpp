/*
 * Turns the base gold and experience of a reward into what the player receives, and supplies drop
 * rates and extra counts. Get_Gold and Get_Platinum share the percentage from Get_Gold_Cal, while
 * Get_Exp uses Get_Exp_Cal; both percentages are a sum that already contains 100, raised by a
 * second sum. The reward methods then apply the executor, hot-time and other bonuses in a fixed
 * order. The drop getters only combine stored values and make no roll themselves.
 */
#include "player/player_info.h"
#include "player/stats/formulas/terms.h"
#include "store/store.h"

BigInteger CalculateManager::Get_Gold(const BigInteger& Gold, bool Is_ExCutor) const {
  // Works in hundredths of a percent: 150 percent becomes 15000, so 200 gold gives 200 * 15000 /
  // 10000 = 300. Multiplying before dividing keeps small amounts from losing their share.
  BigInteger gold = Gold * Parts(Get_Gold_Cal(), 100) / 10000;
  if (Is_ExCutor) RaiseByParts<int>(gold, executor_Lv3_Gold + relics_6_Executor_Gold);
  gold = Raised(gold, smeltery_Stage_Gold);
  // Hot time pays half as much again, with the half rounded down, so 5 becomes 7. It comes last
  // and so covers the executor and stage bonuses too.
  return HotTime() ? gold + gold / 2 : gold;
}

BigInteger CalculateManager::Get_Platinum(const BigInteger& Gold, bool Is_ExCutor) const {
  // Dividing by 1,000,000 instead of 10,000 makes the starting point a hundredth of the gold: 1000
  // at 150 percent gives 15. An amount that falls below 1 here is zero, and the later bonuses
  // cannot bring it back.
  BigInteger platinum = Gold * engine::TruncateBig(Get_Gold_Cal() * 100) / 1'000'000 * (smeltery_Stage_Gold / 100 + 1);
  if (Is_ExCutor) {  // its gold counts for a fifth
    const double percent = (executor_Lv3_Gold + relics_6_Executor_Gold) * 100;
    // With bonuses totalling 50, percent is 5000 and the bracket 1.1, so 200 becomes 220. The
    // factor is cut to whole percents, so a total of 52 gives the same 220.
    platinum = platinum * engine::TruncateBig((percent / 10000 * 20 / 100 + 1) * 100) / 100;
  }
  return HotTime() ? platinum + platinum / 2 : platinum;
}

uint64_t CalculateManager::Get_Exp(uint64_t exp, bool Is_TrainingCenter, bool Is_ExCutor) const {
  // Get_Exp_Cal is a percentage, so the product is a hundred times the gain: 10 at 155 percent
  // gives 1550, then 15, and hot time adds 1550 / 200 = 7.
  const auto hundredfold = engine::Truncate<uint64_t>(Get_Exp_Cal() * static_cast<double>(exp));
  uint64_t gained = hundredfold / 100;
  if (HotTime() && !Is_TrainingCenter) gained += hundredfold / 200;
  if (Is_ExCutor) {
    const float percent = Add(specificity_익시큐터_4단계_최종경험치증가, specificity_익시큐터_5단계_최종경험치증가,
                              specificity_익시큐터_6단계_최종경험치증가);
    // Goes through BigInteger because the product could exceed 64 bits before it is scaled down;
    // the clamp then brings the result back into uint64_t.
    gained = engine::ClampTo<uint64_t>(Raised<10000>(BigInteger(gained), Parts<uint64_t>(percent, 100)));
  }
  // Doubles everything gained so far, so it has to stay last. The addition is clamped because the
  // doubled value may not fit.
  return Game().Of<Store>().ExpBoost_Package ? engine::AddClamped(gained, gained) : gained;
}

// Gold and experience
double CalculateManager::골드획득량_Cal() const {
  // The 100 is the normal gain, so no bonuses means 100 percent. 경험치획득량_Cal carries its own.
  return Sum<double>(
      ability_Gold,
      Add(offering_Gold, history_Astana_Gold, relics_8_Gold, relics_5_Gold, passive_Bonus_Gold,
          passive_Upgrade_Bonus_Gold, relics_2_Gold, Tier().gold, armor_Shield_Gold, Sum_Challange_Pet_Gold(),
          armor_Pendant_Gold, costume_Hair_Gold, costume_Eyes_Gold, newFinds_Gold, SwordProperty_Buff_골드획득량증가()),
      guild_Gold, testTower_Gold, potential_경험치골드획득량, 100);
}

double CalculateManager::최종골드획득량_Cal() const {
  return Sum<double>(Get_방어구스타포스최종골드(), guild_Final_Gold, pet_Final_Gold, testTower_Final_Gold);
}

double CalculateManager::경험치획득량_Cal() const {
  return Sum<double>(offering_Exp, history_Astana_Exp, passive_Bonus_Exp, passive_Upgrade_Bonus_Exp, relics_2_Exp,
                     relics_5_Exp, relics_8_Exp, Tier().exp, armor_Shield_Exp, Sum_Challange_Pet_EXP(),
                     armor_Pendant_Exp, costume_Top_Exp, costume_Bottom_Exp, newFinds_Exp,
                     SwordProperty_Buff_경험치획득량증가(), guild_Exp, float(ability_Exp), guild_Exp_Plus, guild_exp,
                     TestTower_Exp, Swordsman_Exp, awakened_sealSoul_Exp, potential_경험치골드획득량, 100, cookie_Exp);
}

double CalculateManager::최종경험치획득량_Cal() const {
  return Sum<double>(Get_방어구스타포스최종경험치(), allRade_Final_Exp, guild_Final_exp, pet_Final_Exp);
}

double CalculateManager::Get_Gold_Cal() const { return Raised(골드획득량_Cal(), 최종골드획득량_Cal()); }
double CalculateManager::Get_Exp_Cal() const { return Raised(경험치획득량_Cal(), 최종경험치획득량_Cal()); }

// Takes the same two raises as Sum_Challange_Pet_EXP, so change both together to keep gold and
// experience in step.
int CalculateManager::Sum_Challange_Pet_Gold() const {
  return Raised(Challenge_Gold, pet_Challenge_Cave_Plus, Statue(5));
}

int CalculateManager::Sum_Challange_Pet_EXP() const {
  return Raised(challenge_Exp, pet_Challenge_Cave_Plus, Statue(5));
}

float CalculateManager::Get_방어구스타포스최종골드() const {
  return Raised(Add(shield_Reinforce_Final_Gold, ring_Reinforce_Final_Gold, shield_Lv2_Reinforce_Final_Gold,
                    ring_Lv2_Reinforce_Final_Gold),
                Statue(1));
}

float CalculateManager::Get_방어구스타포스최종경험치() const {
  return Raised(Add(helmet_Reinforce_Final_Exp, pendant_Reinforce_Final_Exp, helmet_Lv2_Reinforce_Final_Exp,
                    pendant_Lv2_Reinforce_Final_Exp),
                Statue(1));
}

// What a kill may drop
float CalculateManager::Get_Spinel() const {
  return Rate(passive_Bonus_Spinel, armor_Shield_Lv2_Spinel, newFinds_Spinel, float(ability_Spinel),
              SwordProperty_Buff_스피넬획득확률증가(), guild_Sninel_1);
}

float CalculateManager::Get_Spinel_2() const { return Rate(guild_Sninel_2); }

float CalculateManager::Get_CoverStone() const {
  return Rate(2, relics_5_Coverstone, history_Astana_Coverstone, offering_Coverstone, float(ability_Coverstone),
              newFinds_Coverstone);
}

float CalculateManager::Get_CoverStone_Two() const {
  return Rate(history_Astana_Coverstone_Get_Two, armor_Pendant_Coverstone_Get_Two, pandea_Coverstone_Get_Two,
              newFinds_Coverstone_Two, float(ability_Coverstone_Two), guild_Coverstone_2, cookie_Coverstone_Two);
}

float CalculateManager::Get_CoverStone_Three() const {
  return Rate(armor_Helmet_Lv2_Coverstone_Get_Three, newFinds_Coverstone_Three, guild_Coverstone_3);
}

float CalculateManager::Get_SoulStone_2() const {
  return Rate(30, soulHunter_Soulstone, history_Astana_Soulstone, newFinds_Soulstone);
}

float CalculateManager::Get_SoulStone_3() const {
  return Rate(specificity_소울헌터_5단계_영혼석3개획득확률, armor_Ring_Lv2_Soulstone3, ability_SoulStone_Add_3,
              guild_Soulstone_3);
}

float CalculateManager::Get_SoulStone_4() const {
  return Rate(specificity_소울헌터_6단계_영혼석4개획득확률, armor_Pendant_Lv2_Soulstone4, ability_SoulStone_Add_4,
              guild_Soulstone_4);
}

float CalculateManager::Get_SoulStone_5() const { return Rate(pet_Soulstone_5); }

float CalculateManager::Get_Pouder() const {
  return Rate(1, offering_Pouder, Tier().powderrate, float(ability_Pouder), newFinds_Pouder, guild_powder,
              _스승의지혜_유물잔해, cookie_Pouder);
}

float CalculateManager::Get_SwordPaper() const {
  return Rate(3, offering_Sword_Paper, float(ability_SwordPaper), newFinds_Sword_Paper, guild_SwordPaper,
              cookie_SwordPaper);
}

float CalculateManager::Get_Offering() const {
  return Sum<float>(stage_offering, armor_Ring_Lv2_offering, _스승의지혜_바친제물);
}

float CalculateManager::Get_SoldierMark() const { return offering_SoldierMark; }
float CalculateManager::Get_Crystal() const { return Sum<float>(10, guild_Crystal, cookie_Crystal); }

float CalculateManager::Get_Ether() const {
  // The level bonus is all or nothing: 5 from kEtherFromLevel onward, that level included, and 0
  // below it.
  return Sum<float>(_스승의지혜_에테르, Game().Of<PlayerInfo>().swordsmanship_Level >= kEtherFromLevel ? 5 : 0);
}

float CalculateManager::Get_지혜의책() const {
  // Nothing below floor 10, then 2 at floor 10 and 0.5 more for each further ten: 2.5 at 20, 3 at
  // 30.
  return TeacherFloor() < 10 ? 0.0f : 2 + (TeacherFloor() / 10 - 1) * 0.5f;
}

int CalculateManager::Get_Crystal_Count() const { return armor_Pendant_Lv2_Crystal; }

int CalculateManager::Executor_Add_Spinel() const {
  return Sum<int>(executor_Lv5_Spinel, specificity_익시큐터_1단계_추가스피넬, specificity_익시큐터_2단계_추가스피넬,
                  specificity_익시큐터_3단계_추가스피넬);
}

int CalculateManager::Get_Add_Property_Exp() const { return Sum<int>(pet_Property_Exp, testTower_Property_Exp); }

int CalculateManager::Get_익시큐터처치시미지크리스탈획득확률() const {
  return Sum<int>(specificity_익시큐터_7단계_미지의크리스탈획득증가, specificity_익시큐터_8단계_미지의크리스탈획득증가,
                  specificity_익시큐터_9단계_미지의크리스탈획득증가);
}

int CalculateManager::일일황금상자증가() const { return offering_DailyGoldShop; }
