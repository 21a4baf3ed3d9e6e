#include "stand/chosen_screens.h"

#include "stand/stand.h"

std::vector<std::string> ChosenScreenNames() {
  const char* chosen = std::getenv("TEMPLATES");
  if (!chosen || !*chosen) return Stand::ScreenNames();
  std::set<std::string> names;
  std::istringstream words(chosen);
  for (std::string word; std::getline(words, word, ',');) {
    std::vector<std::string> found = Stand::ScreenNames();
    std::erase_if(found, [&](const std::string& name) { return !name.contains(word); });
    if (found.empty()) found = {word};
    names.insert(found.begin(), found.end());
  }
  return {names.begin(), names.end()};
}
