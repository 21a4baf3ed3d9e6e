#pragma once
#include "goods/paid_action.h"
#include "growth/relics/relic_bonus.h"

// The gems of the offerings, each with its offering's number.
// clang-format off
enum class 보석이름 {
  힘의보석 = 1, 파괴의보석, 체력의보석, 안정의보석, 괴력의보석, 조화의보석, 성장의보석, 경험의보석, 재물의보석,
  열정의보석, 순수의보석, 분노의보석, 끈기의보석, 인내의보석, 향상된힘의보석, 향상된파괴의보석, 향상된체력의보석,
  영혼의보석, 지휘관의보석, 견고의보석, 의지의보석, 행운의보석, 혼돈의보석,
};
// clang-format on

// A stat that is bought point by point, for soul stones or for processed debris. Each point brings a 바친제물.
struct OfferingRow {
  static constexpr int kMostPoints = 2000;  // of any
  // Every tenth point gives a step besides, which grows from one to the next.
  struct Steps {
    float base = 0, growth = 0, most = 0;
  };
  struct Gate {
    보석이름 gem{};
    int points = 0;
  };

  보석이름 gem;
  const char* picture;
  RelicBonus bonus;
  double each;
  int max;
  int soul_stones, processed_debris;  // for a point
  Gate gate = {};
  Steps steps = {};

  static std::span<const OfferingRow> All();
  static const OfferingRow& Of(보석이름 gem) { return All()[std::to_underlying(gem) - 1]; }

  // The gem for which a piece of processed debris saves the most soul stones. None while he has few of them, and once
  // the armour's stars want them.
  static const OfferingRow* CallsForDebris();

  std::string Name() const;
  engine::Property<int>& Points() const;
  double Value(int points) const;
  bool IsOpen() const { return gate.points == 0 || Of(gate.gem).Points() >= gate.points; }
  int Price(Reword pays) const { return pays == Reword::영혼석 ? soul_stones : processed_debris; }
  int Affordable(Reword pays) const;  // points, as far as the maximum
  PaidAction Buy(Reword pays, int points) const;
};
