#include "growth/weapon/weapon.h"

#include "shell/public_library.h"

std::string Weapon::Get_weaponInfo_Name(int tier) const {
  const WeaponInfo& info = weaponinfo_list.at(tier);
  return Publiclibrary::Global_To_Direct_Context(info.weapon_name_ko, info.weapon_name_en);
}
