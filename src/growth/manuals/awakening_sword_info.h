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

// The awakening secret arts: how often each was upgraded, the three equipped ones, and the rules of both. What they do
// stands in art_values.h.
class Awakening_SwordInfo {
 public:
  // An art, which is a kind at one level; an empty slot has the kind 없음.
  struct Awakening_Sword {
    Awakening_Kind kind{};
    Awakening_Level Level{};
    bool operator==(const Awakening_Sword&) const = default;
    bool IsEmpty() const { return kind == Awakening_Kind::없음; }
    // These act without being equipped.
    bool IsPassive() const { return kind == Awakening_Kind::폭검 || kind == Awakening_Kind::환검; }
    STORED_MEMBERS(Awakening_Sword, kind, Level)
  };
  // What must be mastered before an art can be upgraded; "-" where nothing is asked.
  struct 조건 {
    std::string text = "-";
    bool met = true;
  };
  static constexpr int kBaseScore = 5, kMostAddScore = 80;

  Awakening_SwordInfo();

  engine::Property<int> Awakening_Init_Ticket;
  engine::Property<int> Awakening_AddScore;  // each is a point more to equip, and attack against bosses
  std::array<Awakening_Sword, 3> Option;

  engine::Signal<> 장착확인이벤트;  // the equipped arts have changed, here or for the arena
  engine::Signal<> 강화갱신이벤트;  // the upgrades have

  static std::span<const Awakening_Sword> All();  // the 85, kind by kind as they are shown
  static bool Exists(Awakening_Sword art);

  // How often an art was upgraded. The passives 폭검 and 환검 have the levels 4 and 6.
  engine::Property<int>& 강화개수(Awakening_Kind kind, Awakening_Level level) {
    return upgrades_.at(static_cast<size_t>(kind)).at(static_cast<size_t>(level));
  }
  int 비급각성_강화개수(Awakening_Sword art) const;   // 0 for one that doesn't exist
  void Set_비급강화(Awakening_Sword art, int Count);  // adds
  void Init();                                        // takes all upgrades back

  static int Get_MaxLevel(Awakening_Level level);  // how often an art of that level can be upgraded
  static int Get_Price(Awakening_Level level);     // in sword paper, of one upgrade
  static int Get_Point(Awakening_Level level);     // of the score, while it is equipped
  static int AddScore_Price(int bought);
  int AddScore_Price() const { return AddScore_Price(Awakening_AddScore); }
  int SpentOnUpgrades() const;

  // How many arts of a level are at that maximum; the passives never count.
  int Condition_마스터개수(Awakening_Level level) const;
  std::array<조건, 2> 비급각성_조건체크(Awakening_Sword art) const;
  bool IsOpen(Awakening_Sword art) const;

  // An index outside the slots means the last one.
  const Awakening_Sword& Get_Awakening_Sword(size_t index) const { return Option[std::min(index, Option.size() - 1)]; }
  void Set_Awakening_Sword(size_t index, Awakening_Sword art) { Option[std::min(index, Option.size() - 1)] = art; }

 private:
  std::array<std::array<engine::Property<int>, 15>, 15> upgrades_;
};

using Awakening_Sword = Awakening_SwordInfo::Awakening_Sword;
