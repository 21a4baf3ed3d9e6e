#include "player/banned_words.h"

#include "backend/names.h"
#include "backend/session.h"
#include "server/charts/service_charts.h"
#include "server/data_manager.h"

static std::string Trimmed(const std::string& text) {
  const size_t first = text.find_first_not_of(" \t\r\n");
  return first == std::string::npos ? "" : text.substr(first, text.find_last_not_of(" \t\r\n") - first + 1);
}

std::optional<bool> HasBannedWord(std::string_view text) {
  const DataManager& data = *DataManager::instance;
  const backend::Answer answer = data.session().Call(backend::ChartRows(닉네임필터링UUID(data.현재서버)));
  if (!answer.Success()) return std::nullopt;
  const std::string letters = backend::PlainLetters(text);
  return std::ranges::any_of(answer.Rows(), [&](const Json& row) {
    const std::string word = backend::PlainLetters(Trimmed(TextOf(row.value("word", Json("")))));
    return !word.empty() && letters.contains(word);
  });
}
