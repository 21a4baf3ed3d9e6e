#pragma once

// The last part of a type's name.
template <typename T>
std::string_view TypeName() {
  std::string_view text = __PRETTY_FUNCTION__;
  text = text.substr(text.find("T = ") + 4);
  text.remove_suffix(1);
  return text.substr(text.rfind(':') + 1);
}
