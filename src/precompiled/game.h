#pragma once
// For the game's files, also the headers that nearly all of them include. Each file still includes what it uses.
#include "engine/base/enum_name.h"
#include "engine/base/log.h"
#include "engine/base/numbers.h"
#include "engine/base/random.h"
#include "engine/motion/animator.h"
#include "engine/motion/tween.h"
#include "engine/objects/world.h"
#include "precompiled/base.h"
#include "shell/game_manager.h"

// No frame of a fight goes through these; see "noinline" in CMakeLists.txt.
#pragma clang attribute push(__attribute__((noinline)), apply_to = function)
#include "engine/objects/template.h"
#include "goods/paid_action.h"
#include "goods/reword.h"
#include "shell/popup.h"
#pragma clang attribute pop

namespace precompiled {

template <typename T>
void UseProperty(engine::Property<T>& property, engine::Component& component) {
  engine::Property<T> other(T{}, typename engine::Property<T>::Effect());
  property = other = *property;
  if constexpr (std::is_arithmetic_v<T> ? !std::is_same_v<T, bool> : std::is_same_v<T, BigInteger>) {
    (property += other) -= other;
    --++property;
  }
  component.WhileShown(property.Changed, nullptr);
  component.WhileAlive(property.Changed, nullptr);
  (void)engine::Format("", *property);
  (void)engine::Format("", property);
  (void)engine::Format("", *property, *property);
}

template <typename... T>
void UseProperties(engine::Component& component, engine::Property<T>&... property) {
  (UseProperty(property, component), ...);
}

inline void UseGame(engine::Component& component, engine::Signal<>& signal, std::vector<_Reword_Item> goods) {
  std::tuple<engine::Property<int>, engine::Property<int64_t>, engine::Property<size_t>, engine::Property<float>,
             engine::Property<double>, engine::Property<bool>, engine::Property<BigInteger>,
             engine::Property<std::string>, engine::Property<engine::ServerTime>>
      properties;
  std::apply([&](auto&... property) { UseProperties(component, property...); }, properties);
  component.WhileShown(signal, nullptr);
  component.WhileAlive(signal, nullptr);
  signal();

  goods = {{Reword{}, 0}};
  goods.push_back(goods.at(0));
  goods.push_back({});
  goods.insert(goods.end(), goods.begin(), goods.end());
  PaidAction{.conditions = {{true, InfoType{}}, {true, std::string()}}, .price = goods, .log = {"", {}}}.Run();
  component.object().Add<engine::Panel>(engine::theme::kCard);
  (void)GameManager::EnumToString(Reword{});
}

}  // namespace precompiled
