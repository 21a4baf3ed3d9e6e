#include "modes/challenges/pve_class.h"

std::string PVEClass::Get_MyAwakening_Info() const {
  std::string info;
  for (const Awakening_Sword& art : Option) {
    if (!info.empty()) info += '|';
    info += std::to_string(static_cast<int>(art.kind)) + '|' + std::to_string(static_cast<int>(art.Level));
  }
  return info;
}
