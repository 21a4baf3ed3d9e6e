#include "engine/base/enum_name.h"

namespace engine::enum_name_internal {

void AddNames(std::string_view spelled, std::vector<std::string_view>& names) {
  spelled.remove_prefix(spelled.find('<') + 1);
  for (int i = 0; i < kBlock; ++i) {
    const std::string_view value = spelled.substr(0, spelled.find(i + 1 < kBlock ? ", " : ">]"));
    const std::string_view name = value.substr(value.rfind(':') + 1);
    names.push_back(name.contains(')') ? std::string_view() : name);
    spelled.remove_prefix(value.size() + 2);
  }
}

}  // namespace engine::enum_name_internal
