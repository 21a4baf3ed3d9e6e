#pragma once
#include "engine/base/property.h"
#include "server/tables/codec.h"

enum class Awakening_Kind {
  없음,
  진보,
  쾌속,
  근본,
  연격,
  광기,
  혈검,
  강속,
  추격,
  심검,
  혈맹,
  견고,
  폭검,
  환검,
  섬격,
};
enum class Awakening_Level { 없음, Lv1, Lv2, Lv3, Lv4, Lv5, Lv6, Lv7, Lv8, Lv9, Lv10, Lv11, Lv12, Lv13, Lv14 };

// The awakening secret arts: levels and the three equipped ones.
class Awakening_SwordInfo {
 public:
  // An equipped art; an empty slot has the kind 없음.
  struct Awakening_Sword {
    Awakening_Kind kind{};
    Awakening_Level Level{};
    bool operator==(const Awakening_Sword&) const = default;
    STORED_MEMBERS(Awakening_Sword, kind, Level)
  };

  engine::Property<int> Awakening_Init_Ticket;
  engine::Property<int> Awakening_AddScore;
  std::array<Awakening_Sword, 3> Option;

  // How often an art was upgraded. The passives 폭검 and 환검 have the levels 4 and 6.
  engine::Property<int>& 강화개수(Awakening_Kind kind, Awakening_Level level) {
    return upgrades_.at(static_cast<size_t>(kind)).at(static_cast<size_t>(level));
  }

  static int Get_MaxLevel(Awakening_Level level);  // how often an art of that level can be upgraded
  // How many arts of a level are at that maximum; the passives never count.
  int Condition_마스터개수(Awakening_Level level) const;

  // An index outside the slots means the last one.
  const Awakening_Sword& Get_Awakening_Sword(size_t index) const { return Option[std::min(index, Option.size() - 1)]; }
  void Set_Awakening_Sword(size_t index, Awakening_Sword art) { Option[std::min(index, Option.size() - 1)] = art; }

 private:
  std::array<std::array<engine::Property<int>, 15>, 15> upgrades_;
};
