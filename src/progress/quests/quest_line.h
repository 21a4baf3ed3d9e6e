#pragma once
#include "engine/base/property.h"
#include "goods/reword.h"

// The quest line's rules: what a quest asks for, and its claim.

// The types of the chart's conditions, and the details of each. A mercenary's is his SoldierType.
enum class QuestType { Stats, Modes, Weapon, Mercenary, Manuals, Relics, Pet, Road };
enum class 능력치_Type { 공격력, 능력치공격력, 영혼공격력, 최종영혼공격력 };
enum class 컨텐츠_Type {
  스테이지,
  도전동굴,
  어둠의제단,
  하늘섬,
  용병훈련소,
  알수없는자,
  광산입구,
  정령의숲,
  황금동굴,
  스승의가르침
};
enum class 무기_Type { 무기승급, 무기각성, 영혼각성, 초월각성 };
// clang-format off
enum class 심화유물_Type {
  유물_1차, 유물_2차, 유물_3차, 유물_4차, 유물_5차, 유물_6차, 유물_7차, 유물_8차, 유물_9차, 유물_10차,
  고대유적지_아스타나, 고대유적지_로라시아, 고대유적지_판데아,
};
// clang-format on

// The screens on the way to what a quest asks for, by their names; see quest_finger.h.
using QuestWay = std::vector<std::string_view>;

// A quantity that main quests may ask for.
struct QuestCondition {
  QuestType type{};
  int detail = 0;
  const char* key = "";  // of its text
  // One property, or what is read off several; without any, claims change it.
  struct Reading {
    int count;
    std::span<engine::Property<int>> of = {};
  };
  using Source = std::variant<engine::Property<int>*, engine::Property<BigInteger>*, Reading>;
  Source (*source)(int detail) = nullptr;
  QuestWay way;

  static const std::vector<QuestCondition>& All();
  static const QuestCondition* Find(int type, int detail);  // none for what isn't known

  BigInteger Count() const;
  std::string Text(const BigInteger& target) const;
  std::vector<engine::Connection> Follow(const std::function<void()>& changed) const;
};

// What the panel shows: a main quest, or one of the repeated ones that follow each.
struct CurrentQuest {
  const QuestCondition* condition = nullptr;  // of a main quest
  std::string text;
  BigInteger target;
  _Reword_Item reward;
  QuestWay way;

  static bool Exists();  // until the chart's last quest is claimed
  static CurrentQuest Get();
  // Whether it is a main quest of this type, and if given of this detail, that isn't done yet.
  static bool AsksFor(QuestType type, std::optional<int> detail = std::nullopt);
  BigInteger Count() const;
  bool IsDone() const { return Count() >= target; }
};

// Pays the quest if it is done, and goes on to the next.
bool CompleteQuest();
