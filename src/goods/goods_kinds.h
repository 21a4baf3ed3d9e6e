#pragma once
#include "engine/base/property.h"
#include "goods/reword.h"

// Everything that differs between the kinds of goods: what holds them, their name in mail, their
// picture. All that is done with goods reads it here.
struct GoodsKind {
  // A kind without an amount is credited by a function of its own, or only shown.
  using Amount = std::variant<std::monostate, engine::Property<int>*, engine::Property<BigInteger>*>;

  Reword kind;
  std::string_view mail_name;  // empty: written as spinel
  std::string_view picture;
  int grade;                 // from 0; frames show it
  std::optional<int> tally;  // its place on the power-save screen, which counts what comes in
  Amount (*amount)();
  void (*credit)(const BigInteger& count) = nullptr;
  bool is_stored = true;

  static std::span<const GoodsKind> All();  // by number
  // None for a number that no kind has.
  static const GoodsKind* Find(Reword kind);
  // Tells the screens of goods that were credited.
  static void Announce(const _Reword_Item& item);
  // Calls `use` with the property that holds the goods, if there is one.
  template <typename F>
  void WithAmount(F use) const {
    std::visit(
        [&]<typename T>(T held) {
          if constexpr (!std::same_as<T, std::monostate>) use(*held);
        },
        amount());
  }
  BigInteger Held() const;  // 0 without an amount
  // Adds to what the player holds, or takes away; the result stays within what its holder can hold, and above 0.
  void Credit(const BigInteger& count) const;
};

// What the player holds of goods that are counted in an `int`, for logs and for numbers of attempts.
int HeldCount(Reword kind);
