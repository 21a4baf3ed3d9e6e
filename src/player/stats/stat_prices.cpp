/*
 * Calculates what `count` levels cost when bought from level `first` on, as exact big numbers.
 * Attack and Health sum whole bands with a closed formula, the critical and armour prices are
 * added level by level, and the remaining functions follow growth rules of their own. The
 * functions keep no state, and a count of 0 costs nothing.
 */
#include "player/stats/stat_prices.h"

#include "player/level_bands.h"

namespace stat_prices {
namespace {

// A level x of the band costs a * x^2 + b * x - c.
struct Band {
  // The band runs up to the `first` of the next row, so rows must stay in ascending order.
  int first;
  // Kept as decimal text and read by engine::Exact, since many values are too large for 64 bits
  // and a `double` would round them. `c` is written positive and subtracted.
  std::string_view a, b, c;
};

constexpr Band kAttack[] = {
    {1, "1", "15", "8"},
    {40, "2", "3", "990"},
    {60, "14", "12", "41500"},
    {80, "45", "200", "255000"},
    {300, "200", "150", "14100000"},
    {500, "300", "250", "38550000"},
    {1'000, "500", "300", "239000000"},
    {2'000, "1750", "1500", "5230000000"},
    {3'000, "2000", "1500", "7065000000"},
    {4'000, "3500", "1200", "20770000000"},
    {5'000, "4000", "2000", "33290000000"},
    {7'000, "6500", "6500", "155700000000"},
    {9'000, "15000", "15000", "844000000000"},
    {10'000, "100000", "100000", "9344000000000"},
    {15'000, "150000", "150000", "2.0672E13"},
    {20'000, "850000", "850000", "3.08522E14"},
    {30'000, "3500000", "3500000", "2.683522E15"},
    {40'000, "15000000", "15000000", "2.1082522E16"},
    {50'000, "220000000", "220000000", "5.33613522E17"},
    {70'000, "2625000000", "2625000000", "1.2317082522E19"},
    {90'000, "11885000000", "11885000000", "8.7322082522E19"},
    {150'000, "61885000000", "61885000000", "1.2123E21"},
    {200'000, "361885000000", "361885000000", "1.32123E22"},
    {300'000, "2021885000000", "2021885000000", "1.626123E23"},
    {400'000, "1.2021885E13", "1.2021885E13", "1.7626123E24"},
    {500'000, "7.2021885E13", "7.2021885E13", "1.67626123E25"},
    {600'000, "4.62021885E14", "4.62021885E14", "1.571626123E26"},
    {700'000, "2.262021885E15", "2.262021885E15", "1.0391626123E27"},
    {800'000, "1.8262021E16", "1.8262021E16", "1.12791626123E28"},
    {1'000'000, "2.12262021E17", "2.12262021E17", "2.052791626123E29"},
    {1'500'000, "1.202262021E18", "1.202262021E18", "2.4292791626123E30"},
    {2'000'000, "6.202262021E18", "6.202262021E18", "2.24292791626123E31"},
    {2'500'000, "3.6202262021E19", "3.6202262021E19", "2.099292791626123E32"},
    {3'000'000, "4.00202262021E20", "4.00202262021E20", "3.4759292791626123E33"},
    {4'000'000, "4.580202262021E21", "4.580202262021E21", "7.03059292791626123E34"},
    {5'000'000, "1.6580202262021E22", "1.6580202262021E22", "3.703059292791626123E35"},
    {6'000'000, "1.16580202262021E23", "1.16580202262021E23", "3.9703059292791626123E36"},
    {8'000'000, "1.116580202262021E24", "1.116580202262021E24", "6.79703059292791626123E37"},
    {10'000'000, "1.116580202262021E30", "3.116580202262021E31", "1.11443059292791626123E44"},
    {12'000'000, "9.9116580202262021E30", "9.9116580202262021E30", "1.3778443059292791626123E45"},
    {14'000'000, "8.59116580202262021E31", "8.59116580202262021E31", "1.62738443059292791626123E46"},
    {16'000'000, "1.0859116580202262021E33", "1.0859116580202262021E33", "2.722738443059292791626123E47"},
    {18'000'000, "9.0859116580202262021E33", "9.0859116580202262021E33", "2.8642738443059292791626123E48"},
};
// The last band has no row after it, so its end stands here: 19,999,999 is the last level with a
// price.
constexpr int kAttackEnd = 20'000'000;
// Stops the build when a row is lost or added by accident; change the number along with the table.
static_assert(std::size(kAttack) == 43);

constexpr Band kHealth[] = {
    {1, "1", "21", "2"},
    {20, "6", "5", "1640"},
    {40, "22", "22", "28000"},
    {60, "45", "45", "112000"},
    {80, "110", "105", "533000"},
    {300, "353", "350", "22530000"},
    {500, "650", "650", "97000000"},
    {1'000, "1200", "1200", "646500000"},
    {2'000, "1800", "1800", "3046500000"},
    {3'000, "2400", "2400", "8446500000"},
    {4'000, "3000", "3000", "18020000000"},
    {5'000, "4200", "4200", "48046500000"},
    {7'000, "9000", "9000", "283246500000"},
    {9'000, "11500", "11500", "485606500000"},
    {10'000, "1455000", "1455000", "1.447856065E14"},
    {20'000, "35455000", "35455000", "1.37447856065E16"},
    {30'000, "120000000", "120000000", "8.97447856065E16"},
    {50'000, "300000000", "300000000", "5.397447856065E17"},
    {70'000, "600000000", "600000000", "2.0097447856065E18"},
    {100'000, "3000000000", "3000000000", "2.60097447856065E19"},
    {200'000, "16000000000", "16000000000", "5.46009744785606E20"},
    {300'000, "320000000000", "320000000000", "2.79060097447856E22"},
    {400'000, "5000000000000", "5000000000000", "7.76590600974478E23"},
    {500'000, "8.55E14", "8.55E14", "2.13276590600974478E26"},
};
constexpr int kHealthEnd = 1'000'000;
static_assert(std::size(kHealth) == 24);

// The sum of a * x^2 + b * x - c over x from n + 1 to n + count.
BigInteger Sum(const BigInteger& n, const BigInteger& count, const Band& band) {
  // Both divisions come out even, so nothing is rounded. With n = 1, count = 2 and the first
  // attack band, the squares give 13, the linear part 75 and the constant 16: 13 + 75 - 16 = 72,
  // the same as 26 + 46 for x = 2 and 3.
  return engine::Exact(band.a) * (n * count * (n + count + 1) * 6 + count * (count * count * 2 + count * 3 + 1)) / 6 +
         engine::Exact(band.b) * count * (n * 2 + count + 1) / 2 - engine::Exact(band.c) * count;
}

// Levels bought anywhere in a band cost as much as its first ones; from `end` on they cost nothing.
BigInteger InBands(std::span<const Band> bands, int end, int count, int first) {
  BigInteger price;
  for (size_t i = 0; i < bands.size() && count > 0; ++i) {
    const int next = i + 1 < bands.size() ? bands[i + 1].first : end;
    // After a band is used, `first` stands at the start of the next one, so a single pass is
    // enough. A `first` below the lowest band matches no row and the price stays 0.
    if (first < bands[i].first || first >= next) continue;
    const int taken = std::min(count, next - first);
    // The sum starts at the band's own first level, not at `first`, so the split of a purchase
    // matters: two attack levels from level 1 cost 72 together, but 26 each when bought singly.
    // The lower limit of 1 affects only a band that starts at level 1, whose sum begins at x = 2.
    price += Sum(std::max(bands[i].first - 1, 1), taken, bands[i]);
    count -= taken;
    first = next;
  }
  return price;
}

// What one level costs.
constexpr LevelBand kCriticalRate[] = {
    {0, 11, 7, 82},
    {20, 72, 45, -25'000},
    {40, 288, 264, -365'000},
    {60, 1'200, 1'000, -3'680'000},
    {80, 2'500, 1'200, -11'900'000},
    {100, 5'500, 3'000, -41'200'000},
    {120, 12'000, 7'000, -130'000'000},
    {140, 28'000, 15'000, -440'000'000},
    {160, 35'000, 20'000, -620'000'000},
    {180, 50'000, 20'000, -1'110'000'000},
    {200, 120'000, 100'000, -3'880'000'000},
    {220, 250'000, 150'000, -10'158'890'000, true},
};

constexpr LevelBand kCriticalDamage[] = {
    {0, 4, 4, 22},
    {20, 12, 15, -3'300},
    {40, 45, 25, -54'300},
    {60, 75, 30, -160'000},
    {80, 110, 60, -370'000},
    {100, 300, 300, -2'280'000},
    {120, 500, 500, -5'140'000},
    {140, 1'500, 1'250, -24'500'000},
    {300, 6'000, 6'000, -430'000'000},
    {500, 9'000, 9'000, -1'180'000'000},
};

constexpr LevelBand kArmor[] = {{0, 40'000'000'000, 400'000'000'000, 700'000'000'000'000, true}};

BigInteger EachLevel(std::span<const LevelBand> bands, int count, int first) {
  BigInteger price;
  // Each level is priced by its own number, so splitting a purchase leaves the total unchanged,
  // and the work grows with `count`.
  for (int level = first; level < first + count; ++level) price += AtLevel(bands, level);
  return price;
}

}  // namespace

// Two levels from 39 cross into the band at 40: 26 for the first and 2 * 1600 + 3 * 40 - 990 =
// 2330 for the second, 2356 in all.
BigInteger Attack(int count, int first) { return InBands(kAttack, kAttackEnd, count, first); }
BigInteger Health(int count, int first) { return InBands(kHealth, kHealthEnd, count, first); }

BigInteger CriticalRate(int count, int first) { return EachLevel(kCriticalRate, count, first); }
BigInteger CriticalDamage(int count, int first) { return EachLevel(kCriticalDamage, count, first); }
BigInteger Armor(int count, int first) { return EachLevel(kArmor, count, first); }

BigInteger StatAttack(int count, int first) {
  const BigInteger factor = engine::Exact("9.0859116580202262021E33");
  const BigInteger base = engine::Exact("3.85045409451084E48");
  BigInteger price;
  for (int level = first; level < first + count; ++level) {
    // The shift doubles the price every 500 levels: times 1 up to level 499, times 2 from 500,
    // times 4 from 1000. It can change within one purchase, so the levels are added singly.
    price += (factor * (BigInteger(level) * level + level) + base) << (level / 500);
  }
  return price;
}

BigInteger FinalSoulAttack(int count, int first) {
  // Counts hundreds from 1, so level 250 gives 3 steps, and stops growing at 1261. All levels of a
  // purchase take the step of the first one, even across a hundred.
  const unsigned steps = std::min(first, 126'000) / 100 + 1;
  // Each step multiplies the price by 57 / 50 = 1.14. Whole powers, divided only at the end, avoid
  // rounding in between.
  return engine::Exact("1E108") * count * engine::Power(57, steps) / engine::Power(50, steps);
}

BigInteger SoulAttack(int count, int first) {
  constexpr std::pair<int, int> kPrices[] = {
      {800'000, 10},   {850'000, 15},   {900'000, 20},   {950'000, 25},
      {1'000'000, 30}, {1'050'000, 35}, {1'300'000, 40}, {2'300'000, 45},
  };
  // The limits are inclusive and ascending: level 800,000 still costs 10 and 800,001 costs 15.
  // Above the last limit it is 50. The whole purchase is charged at the price of its first level.
  const auto price = std::ranges::find_if(kPrices, [&](const auto& row) { return first <= row.first; });
  return BigInteger(count) * (price == std::end(kPrices) ? 50 : price->second);
}

BigInteger Platinum(int count, int first) {
  BigInteger price;
  while (count > 0) {
    // The price changes with every hundredth level, and its powers have thousands of digits.
    const unsigned steps = first / 100;
    const int alike = std::min(count, 100 - first % 100);
    // The price of one level is rounded down before it is multiplied, so a split purchase costs
    // the same. Twenty levels from 95 cost 5 * 300,000 + 15 * 304,800 = 6,072,000.
    price += engine::Power(1'016, steps) * 300'000 / engine::Power(1'000, steps) * alike;
    count -= alike;
    first += alike;
  }
  return price;
}

}  // namespace stat_prices
