#pragma once
// What is compiled once for all files. A template that is used here is made here, and not again in each of them: that
// is what the function below is for, which nothing calls.
#include "prelude.h"

namespace precompiled {

template <typename T>
void UseValue(T value, Json& json) {
  json = value;
  json = std::as_const(value);
  json = T(value);
  json = {{"", value}, {"", std::as_const(value)}, {"", T(value)}};
  value = json.get<T>();
  value = json.value("", value);
  std::vector<T> list{value};
  list.push_back(value);
  list.push_back(T(value));
  list.resize(1);
  list.assign(1, value);
  list.erase(list.begin());
  list = std::vector<T>(list);
  json = list;
  std::optional<T> maybe = value;
  maybe = maybe.value_or(value);
  (void)(json == value);
}

template <typename T>
void UseNumber(T number, BigInteger& big, Json& json) {
  UseValue(number, json);
  big = BigInteger(number);
  number = big.convert_to<T>();
  number = static_cast<T>(big);
  number = std::clamp(number, std::min(number, number), std::max(number, number));
  if constexpr (std::is_integral_v<T>) {
    big = number;
    big = (big + number) * number / number % number - number + (number * big) + (number + big) + (number - big);
    big += number, big -= number, big *= number, big /= number;
    (void)(big == number || big != number || big < number || big <= number || big > number || big >= number);
  }
}

// Each length of a literal is a type of its own.
template <size_t... length>
void UseLiterals(Json& json, std::index_sequence<length...>) {
  using Literals = std::tuple<const char(*)[length + 1]...>;
  ((json = {*std::tuple_element_t<length, Literals>()}), ...);
}

inline void UseBase(BigInteger& big, Json& json, std::string text) {
  UseLiterals(json, std::make_index_sequence<40>());
  UseNumber(0, big, json);
  UseNumber(int64_t{}, big, json);
  UseNumber(uint64_t{}, big, json);
  UseNumber(0.f, big, json);
  UseNumber(0., big, json);
  UseValue(false, json);
  UseValue(text, json);

  big = (big + big) * (big - big) / (big * big) % (big / big) + (big % big) - (-big) * big + big * (big + 1) / big;
  big += big, big -= big, big *= big, big /= big;
  big = std::clamp(pow(abs(big), 2), std::min(big, big), std::max(big, BigInteger(text)));
  (void)(big == big || big != big || big < big || big <= big || big > big || big >= big);
  text = big.str() + text + "" + std::to_string(0);

  json = Json::parse(text, nullptr, false);
  json = Json::parse(json.dump());
  json[""] = json[text] = json[0] = json.at("") = json.at(text) = json.at(0) = std::as_const(json)[""];
  json = {text.c_str(), std::string_view(text), json, Json::array(), Json::object(), nullptr};
  json.push_back(json);
  json.update(json);
  json.erase(text);
  (void)(json.contains("") || json.contains(text) || json.find("") == json.end() || json == Json() || json != "");
  for (const auto& [key, value] : std::as_const(json).items()) json[key] = value;
  for (const auto& [key, value] : json.items()) json[key] = value;
  for (const Json& member : json) json = member;

  std::map<std::string, std::string> names;
  names[text] = names.at(text);
  std::function<void()> call = std::function<void()>(nullptr);
  std::vector<std::function<void()>>().push_back(call);
  (void)std::make_shared<bool>(true);
}

}  // namespace precompiled
