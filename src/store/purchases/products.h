#pragma once
#include "engine/base/property.h"
#include "goods/reword.h"
#include "server/dates.h"
#include "shell/texts_of.h"

struct PaidAction;

inline constexpr TextsOf ProductText{"상품"};

// Where a product's panel stands. The passes and the spirit forest place their own.
enum class Shelf { None, Free, Currency, Monthly, Once, Weekly, Season, Growth, Limited };

// Something that the store sells or gives away: a row of the table in products.cpp.
struct Product {
  // Where the purchases are kept: a flag or a count.
  using Counter = std::variant<engine::Property<bool>*, engine::Property<int>*>;

  struct Name {
    explicit(false) Name(const char* key, int number = 0) : key(key), number(number) {}
    const char* key;  // of `ProductText`
    int number;
  };
  struct Pile {
    explicit(false) Pile(const char* picture, int pieces = 1) : picture(picture), pieces(pieces) {}
    const char* picture;
    int pieces;
  };
  struct Rules {
    std::function<Counter()> kept = nullptr;
    int limit = 1;                       // of what is kept
    const char* completed_by = nullptr;  // another product, whose purchase sells this one out too
    std::optional<Dated> sale = {};
    bool (*offered)() = nullptr;                      // without it, its panel isn't shown
    std::function<std::string()> lock = nullptr;      // what would open it; empty when it is open
    std::function<bool()> check = nullptr;            // at the tap; tells the player why not
    int (*amount)() = nullptr;                        // of the first goods, where it isn't fixed
    std::function<void(PaidAction&)> also = nullptr;  // what the delivery does besides
    bool mileage_at_once = false;                     // and not by mail
    const char* about = nullptr;                      // a key: what it gives that is no goods
    const char* note = nullptr;                       // the popup behind its "i"
    const char* free_log = nullptr;                   // a free package's name in the log
  };

  std::string id;
  Shelf shelf;
  Name name;
  Pile pile;
  std::vector<_Reword_Item> goods;
  int mileage;
  Rules rules = {};
  bool logs_purchase = false;

  static std::span<const Product> All();
  static const Product* Find(std::string_view id);
  static const Product& Of(std::string_view id);  // throws for an unknown one

  std::string Title() const;                         // of its panel and its mail
  std::vector<_Reword_Item> 인앱상품아이템() const;  // all that it brings now, the mileage last
  int PracticePrice() const { return 10 * mileage; }
  bool IsFree() const { return rules.free_log != nullptr; }
  bool IsOffered() const;
  int Bought() const;
  bool IsSoldOut() const;
  std::string Lock() const { return rules.lock ? rules.lock() : std::string(); }
  bool IsOpen() const { return IsOffered() && !IsSoldOut() && Lock().empty(); }
  std::string Terms() const;  // a line on its limit and its end
};
