#include "server/tables/codec.h"

std::string TextOf(const Json& json) {
  return json.is_string() ? json.get<std::string>() : json.dump(-1, ' ', false, Json::error_handler_t::replace);
}

Json ParseText(const Json& json) {
  if (json.is_structured()) return json;  // some columns held the record itself once
  Json parsed = Json::parse(TextOf(json), nullptr, false);
  if (parsed.is_discarded()) throw BadValue("not JSON: " + TextOf(json).substr(0, 60));
  return parsed;
}
