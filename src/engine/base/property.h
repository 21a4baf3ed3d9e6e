#pragma once
#include "engine/base/signal.h"

namespace engine {

// A record's value. Setting it stores the value, runs the effect, which may still change it, and raises `Changed`;
// `Quiet` only stores. It reads, calculates and compares like its value.
template <typename T>
class Property {
 public:
  using Effect = std::function<void(T&)>;

  Property() = default;
  explicit(false) Property(T value, Effect effect = nullptr) : value_(std::move(value)), effect_(std::move(effect)) {}
  Property(const Property&) = delete;

  Property& operator=(const Property& other) { return *this = other.value_; }
  Property& operator=(T value) {
    value_ = std::move(value);
    if (effect_) effect_(value_);
    if (Changed.HasFollowers()) {
      const T told = value_;  // a follower may set it again
      Changed(told);
    }
    return *this;
  }

  void Quiet(T value) { value_ = std::move(value); }
  // For arrays, whose members can't be given one in their initialiser.
  void SetEffect(Effect effect) { effect_ = std::move(effect); }

  const T& Get() const { return value_; }
  explicit(false) operator const T&() const { return value_; }
  const T& operator*() const { return value_; }
  const T* operator->() const { return &value_; }

  Property& operator+=(const T& other) { return *this = T(value_ + other); }
  Property& operator-=(const T& other) { return *this = T(value_ - other); }
  Property& operator*=(const T& other) { return *this = T(value_ * other); }
  Property& operator/=(const T& other) { return *this = T(value_ / other); }
  Property& operator++() { return *this = T(value_ + 1); }
  Property& operator--() { return *this = T(value_ - 1); }
  T operator++(int) {
    const T before = value_;
    ++*this;
    return before;
  }
  T operator--(int) {
    const T before = value_;
    --*this;
    return before;
  }

  Signal<T> Changed;

 private:
  T value_{};
  Effect effect_;
};

// A counter that stays between 0 and its limit.
inline Property<int> UpTo(int limit) {
  return {0, [limit](int& count) { count = std::clamp(count, 0, limit); }};
}

template <typename T>
struct IsProperty : std::false_type {};
template <typename T>
struct IsProperty<Property<T>> : std::true_type {};

template <typename T>
const T& ValueOf(const T& value) {
  return value;
}
template <typename T>
const T& ValueOf(const Property<T>& property) {
  return property.Get();
}

// Arithmetic and comparisons between a property and a value, or two properties, are those of the values.
template <typename A, typename B>
concept WithProperty = IsProperty<A>::value || IsProperty<B>::value;

#define ENGINE_PROPERTY_OPERATOR(op)                \
  template <typename A, typename B>                 \
    requires WithProperty<A, B>                     \
  auto operator op(const A& left, const B& right) { \
    return ValueOf(left) op ValueOf(right);         \
  }
ENGINE_PROPERTY_OPERATOR(+)
ENGINE_PROPERTY_OPERATOR(-)
ENGINE_PROPERTY_OPERATOR(*)
ENGINE_PROPERTY_OPERATOR(/)
ENGINE_PROPERTY_OPERATOR(%)
ENGINE_PROPERTY_OPERATOR(==)
ENGINE_PROPERTY_OPERATOR(!=)
ENGINE_PROPERTY_OPERATOR(<)
ENGINE_PROPERTY_OPERATOR(<=)
ENGINE_PROPERTY_OPERATOR(>)
ENGINE_PROPERTY_OPERATOR(>=)
#undef ENGINE_PROPERTY_OPERATOR

template <typename T>
  requires requires(std::ostream& out, const T& value) { out << value; }
std::ostream& operator<<(std::ostream& out, const Property<T>& property) {
  return out << property.Get();
}

}  // namespace engine
