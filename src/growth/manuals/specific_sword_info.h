#pragma once
#include "prelude.h"

// The manual traits: three trees of three tiers, each of which fills a slot of the stat calculator.
class Specific_SwordInfo {
 public:
  enum class SkillType { 선제공격, 전장의학살, 최후의저항 };
  static constexpr int kTrees = 3, kTiers = 3, kMostLevel = 490;

  struct Node {
    SkillType tree{};
    int tier = 0;
    bool operator==(const Node&) const = default;
  };
  struct SkillTreeData {
    int upgradeLevelCondition;     // of the tier before
    const char *title, *contents;  // keys of the table 스킬
    const char* skillImg;
    int maxLevel, upgradeCost;
    float baseEffect, upgradeEffect;

    float Value(int level) const { return level == 0 ? 0 : baseEffect + upgradeEffect * static_cast<float>(level); }
  };
  static const SkillTreeData& Data(Node node);
  static std::span<const Node> Nodes();

  // By tree, tier and node.
  using Levels = std::array<std::array<std::array<int, 1>, kTiers>, kTrees>;
  Levels SkillLevels{};

  int GetSkillLevel(Node node) const { return SkillLevels.at(std::to_underlying(node.tree)).at(node.tier)[0]; }
  int GetTotalSkillLevel(SkillType tree) const;
  bool IsOpen(Node node) const;
  int InitSkillLevelToReward() const;  // the sword paper that all levels have cost

  // Both fill the slots anew.
  void AddSkillLevel(Node node, int levels);
  void InitSkillLevels();
  void SkillAbilitiesUpdate() const;
};
