/*
 * Fetches the rows of other players and reads single values out of them without relying on their
 * form. Read and ReadAll send the requests and pass the rows to a callback once the answer is
 * there; an answer that would be too large is asked for again in halves. Values are taken through
 * Find, which checks the column before it follows the path further. Number builds on Big, Big on
 * Text and Text on Find, each narrowing what it accepts, and Look makes a drawable PlayerLook of
 * the results.
 */
#include "battle/hero/player_rows.h"

#include "backend/json_text.h"
#include "growth/armour/armour_state.h"
#include "server/session.h"
#include "server/tables/table.h"

using namespace engine;

namespace {

constexpr size_t kMostDigits = 2000;
constexpr int64_t kLongestInner = 16 << 10;  // bytes of JSON in a text; a forged one would stop the game at each look
constexpr int kTooLarge = 413;

// Takes one step of a path. A text is parsed first and the same name is then looked up in what it
// holds. A text that is too long or can't be read, a missing name and an index outside the list
// all give null, and null stays null for the remaining steps.
Json Inside(const Json& outer, const std::string& name) {
  if (const auto* text = outer.get_ptr<const std::string*>()) {
    return std::ssize(*text) > kLongestInner ? Json() : Inside(backend::ReadJson(*text).value_or(Json()), name);
  }
  if (outer.is_object()) return outer.contains(name) ? outer[name] : Json();
  const int index = ParseNumber<int>(name, -1);
  return outer.is_array() && index >= 0 && index < std::ssize(outer) ? outer[static_cast<size_t>(index)] : Json();
}

// The service gives a column to others only where the table's rules name it.
bool IsPrivate(TableName name, std::string_view column) {
  // A table or column without a description doesn't count as private. Only a column that is known
  // and not open makes Find throw.
  const auto table = Table::All().find(name);
  return table != Table::All().end() && std::ranges::count(table->second->OpenColumns(), column) == 0 &&
         std::ranges::count(table->second->Columns(), column, &Table::Column::name) > 0;
}

// Whether his own game could have saved this. Else he would be an opponent whom nobody can beat.
bool MayBeHis(TableName table, std::string_view column, const Json& value) {
  const auto* text = value.get_ptr<const std::string*>();
  // A text counts by its length and anything else by its weight, both against 16384. This comes
  // before the table looks at the value itself.
  if ((text ? std::ssize(*text) : backend::WeightOf(value)) > kLongestInner) return false;
  const auto described = Table::All().find(table);
  return described == Table::All().end() || described->second->Takes(column, value);
}

backend::Request Reading(const std::string& player, const std::vector<TableName>& tables) {
  std::vector<std::string> names;
  for (const TableName table : tables) names.emplace_back(table);
  return backend::ReadPlayer(player, names);
}

// A few players who fill their rows to the limit are too much for one request, and must not hide the others.
void ReadInHalves(const std::vector<std::string>& players, const std::vector<TableName>& tables,
                  const std::function<void(const std::vector<PlayerRows>&)>& then) {
  // Needs at least two players. Five become two and three, so the halves shrink until they fit; a
  // single one would come back as the same request without end. `rest` is a copy because it is
  // used only after the first half has been answered.
  const auto middle = players.begin() + std::ssize(players) / 2;
  const std::vector<std::string> rest(middle, players.end());
  PlayerRows::ReadAll({players.begin(), middle}, tables, [=](const std::vector<PlayerRows>& first) {
    PlayerRows::ReadAll(rest, tables, [=](std::vector<PlayerRows> all) {
      all.insert(all.begin(), first.begin(), first.end());
      // Keeps the promise that all fail or none: one failed half makes the others failed too. The
      // copy keeps the value apart from the range that is being filled.
      if (const auto failed = std::ranges::find_if(all, &PlayerRows::Failed); failed != all.end()) {
        std::ranges::fill(all, PlayerRows(*failed));
      }
      then(all);
    });
  });
}

}  // namespace

PlayerRows PlayerRows::From(const Json* body, const std::vector<TableName>& tables) {
  PlayerRows read;
  read.failed_ = !body;
  for (size_t i = 0; body && i < tables.size(); ++i) {
    // The answers stand in the order of `tables`. A row that isn't an object is left out, so the
    // player lacks this row but hasn't failed.
    if (const Json& row = body->at("Responses").at(i); row.is_object()) read.rows_[tables[i]] = row;
  }
  return read;
}

void PlayerRows::Read(const std::string& player, std::vector<TableName> tables,
                      std::function<void(const PlayerRows&)> then) {
  Service().Send(Reading(player, tables),
                 [=](const backend::Answer& answer) { then(From(answer.Success() ? &answer.body : nullptr, tables)); });
}

void PlayerRows::ReadAll(const std::vector<std::string>& players, std::vector<TableName> tables,
                         std::function<void(const std::vector<PlayerRows>&)> then) {
  std::vector<backend::Request> reads;
  for (const std::string& player : players) reads.push_back(Reading(player, tables));
  const auto take = [=](const backend::Answer& answer) {
    // With one player there is nothing left to divide, so his answer is handled below like the
    // others.
    if (answer.status == kTooLarge && players.size() > 1) return ReadInHalves(players, tables, then);
    std::vector<PlayerRows> all;
    for (size_t i = 0; i < players.size(); ++i) {
      // A transaction answers with one entry for each player, in the order of the reads, and this
      // entry has its own list by table.
      all.push_back(From(answer.Success() ? &answer.body.at("Responses").at(i) : nullptr, tables));
    }
    then(all);
  };
  Service().Send(backend::Transaction(std::move(reads)), take);
}

Json PlayerRows::Find(TableName table, std::string_view path) const {
  const std::string_view column = path.substr(0, path.find('/'));
  if (IsPrivate(table, column)) throw std::logic_error(std::string(column) + " isn't open to other players");
  const auto row = rows_.find(table);
  if (row == rows_.end()) return {};
  Json found = Inside(row->second, std::string(column));
  // The column is checked as a whole, before the path goes deeper, because its table describes
  // columns and not what lies inside them.
  if (!MayBeHis(table, column, found)) return {};
  for (const auto name : std::views::split(path, '/') | std::views::drop(1)) {
    found = Inside(found, std::string(name.begin(), name.end()));
  }
  return found;
}

std::string PlayerRows::Text(TableName table, std::string_view path) const {
  const Json found = Find(table, path);
  return found.is_string() || found.is_number() ? TextOf(found) : "";
}

std::optional<BigInteger> PlayerRows::Big(TableName table, std::string_view path) const {
  const std::string text = Text(table, path);
  // Checked before the conversion, whose work grows with the number of digits.
  if (text.size() > kMostDigits) return std::nullopt;
  try {
    BigInteger number;
    FromJson(Json(text), number);
    return std::max(number, BigInteger(0));
  } catch (const BadValue&) {
    return std::nullopt;
  }
}

std::optional<int> PlayerRows::Number(TableName table, std::string_view path, int most) const {
  // Brought into the range of int first and then down to `most`: with a limit of 9, a stored 12
  // reads as 9.
  return Big(table, path).transform([=](const BigInteger& number) { return std::min(ClampTo<int>(number), most); });
}

PlayerLook PlayerRows::Look(const Current_Costume& otherwise) const {
  PlayerLook look{.costume = otherwise,
                  .awakening = Number("Weapon", "Awakening/Awakening_weapon_Num").value_or(0),
                  .soul_awakening = Number("Weapon", "SoulAwakening/Awakening_soul_Num").value_or(0)};
  const auto read = [&](const auto& part) {
    // The costume starts as `otherwise`, so a part that can't be read keeps its number from there
    // while the others are replaced.
    int& number = look.costume.*part.field;
    number = Number("Costume", "Current_Coustume/" + std::string(part.name)).value_or(number);
  };
  std::apply([&](const auto&... part) { (read(part), ...); }, Current_Costume::StoredMembers());
  // Number was given no limit for the parts, so here they are brought into their lists, those from
  // `otherwise` included.
  look.costume = Wearable(look.costume);
  look.job = Kind<ChangeJob>("PlayerInfo", "Job").value_or(ChangeJob::방랑자);
  look.armour = WornArmour::Of([&](방어구종류 piece) {
    const char* name = ArmourState::kStoredNames[std::to_underlying(piece)];
    return Number("Contents", Format("Contents_Armor/{0}_Count", name)).value_or(0);
  });
  return look;
}
