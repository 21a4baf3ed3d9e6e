#include "server/tables/codec.h"

#include "backend/json_text.h"

// Of a midnight, which goes without seconds.
constexpr size_t kShortText = std::string_view("2026-12-26T15:00Z").size();

std::string WriteTime(engine::ServerTime time) {
  const std::string text = time.ToText();
  return time == time.Date() ? text.substr(0, kShortText - 1) + "Z" : text;
}

engine::ServerTime ReadTime(const std::string& text) {
  const auto time = engine::ServerTime::Parse(text);
  if (!time) throw BadValue("not a date: " + text);
  return text.size() == kShortText ? time->AddHours(12).Date() : *time;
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
