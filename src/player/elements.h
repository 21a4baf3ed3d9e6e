#pragma once
#include "engine/base/geometry.h"
#include "player/techniques.h"

constexpr std::array kElements{Property_Type::불, Property_Type::물, Property_Type::대지, Property_Type::바람};

// White for `모두`.
constexpr engine::Color ElementColor(Property_Type element) {
  using engine::Color;
  constexpr Color kColors[]{{}, Color::Hex(0xff8a4a), Color::Hex(0x7ecbff), Color::Hex(0xe8c070), Color::Hex(0x9affb8)};
  return kColors[std::to_underlying(element)];
}

constexpr const char* ElementPicture(Property_Type element) {
  constexpr const char* kPictures[]{"⚔️", "🔥", "💧", "⛰️", "🌪️"};
  return kPictures[std::to_underlying(element)];
}
