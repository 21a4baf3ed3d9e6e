#include "player/synergies.h"

#include "engine/base/numbers.h"
#include "player/elements.h"
#include "player/player_info.h"
#include "player/stats/stat_slot.h"
#include "shell/game_manager.h"
#include "shell/hooks.h"

namespace {

constexpr Synergy kSynergies[] = {
    {{10, 0, 0, 10}, &CalculateManager::swordProperty_Buff_1_경험치획득량증가, 100},
    {{5, 0, 15, 0}, &CalculateManager::swordProperty_Buff_2_골드획득량증가, 100},
    {{0, 0, 10, 10}, &CalculateManager::swordProperty_Buff_3_스피넬획득확률증가, 2},
    {{5, 0, 3, 0}, &CalculateManager::swordProperty_Buff_4_방어력마법방어력증가, 5},
    {{0, 45, 0, 45}, &CalculateManager::swordProperty_Buff_5_모험가공격속도증가, 0.05f},
    {{25, 25, 0, 0}, &CalculateManager::swordProperty_Buff_6_최소최대데미지증가, 10},
    {{0, 20, 0, 20}, &CalculateManager::swordProperty_Buff_7_경험치획득량증가, 100},
    {{10, 30, 0, 0}, &CalculateManager::swordProperty_Buff_8_골드획득량증가, 100},
    {{30, 0, 30, 0}, &CalculateManager::swordProperty_Buff_9_스피넬획득확률증가, 3},
    {{0, 15, 10, 0}, &CalculateManager::swordProperty_Buff_10_방어력마법방어력증가, 10},
    {{90, 0, 0, 90}, &CalculateManager::swordProperty_Buff_11_모험가공격속도증가, 0.05f},
    {{0, 0, 50, 50}, &CalculateManager::swordProperty_Buff_12_최소최대데미지증가, 20},
    {{30, 0, 30, 0}, &CalculateManager::swordProperty_Buff_13_경험치획득량증가, 100},
    {{0, 15, 0, 45}, &CalculateManager::swordProperty_Buff_14_골드획득량증가, 100},
    {{75, 75, 0, 0}, &CalculateManager::swordProperty_Buff_15_스피넬획득확률증가, 5},
    {{75, 0, 75, 0}, &CalculateManager::swordProperty_Buff_16_최소최대데미지증가, 30},
    {{50, 70, 0, 60}, &CalculateManager::swordProperty_Buff_17_최종공격력증가, 150},
    {{70, 0, 60, 50}, &CalculateManager::swordProperty_Buff_18_최종치명타피해량증가, 200},
    {{0, 40, 40, 0}, &CalculateManager::swordProperty_Buff_19_경험치획득량증가, 100},
    {{20, 0, 0, 60}, &CalculateManager::swordProperty_Buff_20_골드획득량증가, 100},
    {{0, 100, 0, 100}, &CalculateManager::swordProperty_Buff_21_최소최대데미지증가, 50},
    {{75, 95, 85, 0}, &CalculateManager::swordProperty_Buff_22_최종공격력증가, 500},
    {{0, 95, 75, 85}, &CalculateManager::swordProperty_Buff_23_최종치명타피해량증가, 650},
    {{0, 0, 90, 15}, &CalculateManager::swordProperty_Buff_24_스테이지피해량증가, 15},
    {{0, 115, 65, 100}, &CalculateManager::swordProperty_Buff_25_최종공격력증가, 700},
    {{110, 0, 115, 110}, &CalculateManager::swordProperty_Buff_26_최종치명타피해량증가, 800},
    {{70, 115, 0, 100}, &CalculateManager::swordProperty_Buff_27_스테이지피해량증가, 20},
    {{50, 130, 150, 0}, &CalculateManager::swordProperty_Buff_28_모험가최종데미지증가, 20},
    {{175, 0, 70, 120}, &CalculateManager::swordProperty_Buff_29_최종공격력증가, 800},
    {{85, 110, 0, 180}, &CalculateManager::swordProperty_Buff_30_최종치명타피해량증가, 1000},
    {{0, 175, 120, 115}, &CalculateManager::swordProperty_Buff_31_스테이지피해량증가, 30},
    {{60, 155, 180, 0}, &CalculateManager::swordProperty_Buff_32_모험가최종데미지증가, 30},
    {{0, 230, 140, 70}, &CalculateManager::swordProperty_Buff_33_최종공격력증가, 1100},
    {{100, 0, 240, 120}, &CalculateManager::swordProperty_Buff_34_최종치명타피해량증가, 1500},
    {{135, 85, 0, 235}, &CalculateManager::swordProperty_Buff_35_스테이지피해량증가, 50},
    {{245, 155, 80, 0}, &CalculateManager::swordProperty_Buff_36_모험가최종데미지증가, 50},
    {{285, 100, 0, 165}, &CalculateManager::swordProperty_Buff_37_향상된최종공격력증가, 400},
    {{95, 0, 280, 185}, &CalculateManager::swordProperty_Buff_38_향상된최종치명타피해량증가, 400},
    {{0, 125, 150, 290}, &CalculateManager::swordProperty_Buff_39_영혼공격력증가, 750},
    {{315, 235, 150, 0}, &CalculateManager::swordProperty_Buff_40_향상된최종공격력증가, 500},
    {{245, 320, 0, 135}, &CalculateManager::swordProperty_Buff_41_향상된최종치명타피해량증가, 1000},
    {{165, 0, 190, 345}, &CalculateManager::swordProperty_Buff_42_최종최소쇠대데미지증가, 100},
    {{0, 200, 320, 180}, &CalculateManager::swordProperty_Buff_43_모험가최종데미지증가, 300},
    {{380, 0, 250, 225}, &CalculateManager::swordProperty_Buff_44_각성된최종공격력증가, 40},
    {{210, 390, 0, 250}, &CalculateManager::swordProperty_Buff_45_각성된최종치명타피해량증가, 50},
    {{280, 180, 395, 0}, &CalculateManager::swordProperty_Buff_46_현재영혼공격력증가, 70},
    {{325, 200, 465, 0}, &CalculateManager::swordProperty_Buff_47_향상된최종공격력증가, 1000},
    {{480, 0, 330, 185}, &CalculateManager::swordProperty_Buff_48_향상된최종치명타피해량증가, 1500},
    {{400, 495, 95, 0}, &CalculateManager::swordProperty_Buff_49_각성된무기공격력증가, 50},
    {{260, 0, 260, 475}, &CalculateManager::swordProperty_Buff_50_각성된무기치명타피해량증가, 40},
    {{355, 210, 535, 0}, &CalculateManager::swordProperty_Buff_51_각성된최종공격력증가, 100},
    {{540, 280, 0, 280}, &CalculateManager::swordProperty_Buff_52_각성된최종치명타피해량증가, 75},
    {{240, 330, 0, 530}, &CalculateManager::swordProperty_Buff_53_최종영혼공격력증가, 800},
    {{0, 585, 410, 255}, &CalculateManager::swordProperty_Buff_54_향상된최종공격력, 5000},
    {{590, 0, 260, 400}, &CalculateManager::swordProperty_Buff_55_향상된치명타피해량, 10000},
    {{325, 335, 590, 0}, &CalculateManager::swordProperty_Buff_56_각성된무기공격력, 300},
    {{0, 455, 200, 595}, &CalculateManager::swordProperty_Buff_57_각성된무기치명타피해량, 300},
    {{655, 500, 0, 245}, &CalculateManager::swordProperty_Buff_58_각성된최종공격력, 1000},
    {{0, 660, 320, 420}, &CalculateManager::swordProperty_Buff_59_각성된치명타피해량, 350},
    {{465, 0, 660, 275}, &CalculateManager::swordProperty_Buff_60_최종영혼공격력, 3500},
    {{465, 375, 710, 0}, &CalculateManager::swordProperty_Buff_61_각성된무기공격력, 800},
    {{0, 455, 380, 715}, &CalculateManager::swordProperty_Buff_62_각성된무기치명타피해량, 800},
    {{715, 500, 0, 335}, &CalculateManager::swordProperty_Buff_63_각성된최종공격력, 2300},
    {{0, 720, 400, 380}, &CalculateManager::swordProperty_Buff_64_각성된최종치명타피해량, 900},
    {{500, 0, 780, 420}, &CalculateManager::swordProperty_Buff_65_최종영혼공격력, 5000},
    {{775, 485, 440, 0}, &CalculateManager::swordProperty_Buff_66_최종보너스어택데미지, 900},
    {{550, 500, 0, 830}, &CalculateManager::swordProperty_Buff_67_각성된무기공격력, 2000},
    {{835, 0, 480, 575}, &CalculateManager::swordProperty_Buff_68_각성된무기치명타피해량, 2000},
    {{0, 835, 535, 525}, &CalculateManager::swordProperty_Buff_69_각성된최종공격력, 6000},
    {{600, 0, 920, 565}, &CalculateManager::swordProperty_Buff_70_각성된최종치명타피해량, 2350},
    {{925, 635, 0, 540}, &CalculateManager::swordProperty_Buff_71_최종영혼공격력, 12000},
    {{640, 930, 520, 0}, &CalculateManager::swordProperty_Buff_72_최종보너스어택데미지, 2350},
    {{800, 0, 1080, 720}, &CalculateManager::swordProperty_Buff_73_최종영혼공격력, 20000},
    {{1075, 785, 740, 0}, &CalculateManager::swordProperty_Buff_74_최종보너스어택데미지, 3600},
    {{850, 800, 0, 1130}, &CalculateManager::swordProperty_Buff_75_각성된무기공격력, 3500},
    {{1135, 0, 780, 875}, &CalculateManager::swordProperty_Buff_76_각성된무기치명타피해량, 3500},
    {{0, 1135, 835, 825}, &CalculateManager::swordProperty_Buff_77_각성된최종공격력, 9000},
    {{900, 0, 1220, 865}, &CalculateManager::swordProperty_Buff_78_각성된최종치명타피해량, 4000},
    {{1225, 935, 0, 840}, &CalculateManager::swordProperty_Buff_79_최종영혼공격력, 30000},
    {{940, 1230, 820, 0}, &CalculateManager::swordProperty_Buff_80_최종보너스어택데미지, 4500},
};
static_assert(std::size(kSynergies) == 80);

// The hero's numbers are whole before his first fight, too.
const SlotsAfterLoad kSlots([] { Game().Of<PlayerInfo>().All_Synergy_Check(); });

}  // namespace

std::span<const Synergy> Synergies() { return kSynergies; }

bool Synergy::Holds() const {
  return std::ranges::equal(levels, kElements, [](int needed, Property_Type element) {
    return Game().Of<PlayerInfo>().GetType_Level(element) >= needed;
  });
}

void PlayerTechniques::All_Synergy_Check() {
  Game().Of<CalculateManager>().property_Damage_Percent = engine::ClampTo<int>(Sum_Property_Exp() / kElementLevelExp);
  for (const Synergy& synergy : kSynergies) FillSlot(synergy.slot, synergy.Holds(), synergy.value);
}
