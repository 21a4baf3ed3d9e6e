#include "server/tables/codec.h"

#include "backend/json_text.h"
#include "engine/objects/server_clock.h"

// Midnights go without seconds. Only a calendar that was years off is too far ahead of UTC to tell by how much.
constexpr std::string_view kMidnight = "2026-12-27T00:00+09:00", kInUtc = "2026-12-26T15:00Z", kDay = "2026-12-27";
constexpr double kFarthestJourney = 86400;  // seconds between two places' midnights

std::string WriteTime(engine::ServerTime time) {
  const std::string text = time.ToText();
  if (time != time.Date()) return text;
  const int64_t ahead = engine::ServerClock().count(), minutes = std::abs(ahead);
  if (minutes >= 100 * 60) return text.substr(0, kInUtc.size() - 1) + "Z";
  return engine::Format("{0:yyyy-MM-dd}T00:00{1}{2:00}:{3:00}", time, ahead < 0 ? "-" : "+", minutes / 60,
                        minutes % 60);
}

engine::ServerTime ReadTime(const std::string& text) {
  const auto time = engine::ServerTime::Parse(text);
  if (!time) throw BadValue("not a date: " + text);
  if (text.size() != kMidnight.size() && text.size() != kInUtc.size()) return *time;
  const auto day = engine::ServerTime::Parse(text.substr(0, kDay.size()));
  const bool is_told = text.size() == kMidnight.size() && std::abs(*time - *day) <= kFarthestJourney;
  return is_told ? *day : time->AddHours(12).Date();
}

std::string TextOf(const Json& json) {
  return json.is_string() ? json.get<std::string>() : json.dump(-1, ' ', false, Json::error_handler_t::replace);
}

Json ParseText(const Json& json) {
  if (json.is_structured()) return json;  // some columns held the record itself once
  std::optional<Json> parsed = backend::ReadJson(TextOf(json));
  if (!parsed) throw BadValue("not JSON: " + TextOf(json).substr(0, 60));
  return *std::move(parsed);
}

const Json* FindMember(const Json& object, std::string_view name) {
  const auto member = object.find(name);
  return member == object.end() ? nullptr : &*member;
}

void AddMember(Json& object, std::string_view name, Json value) { object[std::string(name)] = std::move(value); }
void AddItem(Json& list, Json value) { list.push_back(std::move(value)); }

void CheckRange(int64_t number, int64_t low, int64_t high) {
  if (number < low || number > high) throw BadValue("out of range: " + std::to_string(number));
}

Json OxList::Letters(const Json& flags) {
  Json letters = Json::array();
  for (const Json& flag : flags) letters.push_back(flag.get<bool>() ? "O" : "X");
  return letters;
}

Json OxList::Flags(const Json& letters) {
  if (!letters.is_array()) throw BadValue("not a list");
  Json flags = Json::array();
  for (const Json& letter : letters) {
    const std::string text = TextOf(letter);
    flags.push_back(text == "O" || text == "o");
  }
  return flags;
}

#define STORED_HERE(T)            \
  template Json ToJson(const T&); \
  template void FromJson(const Json&, T&);
STORED_COMMON_TYPES(STORED_HERE)
template int ReadWhole(const Json&);
