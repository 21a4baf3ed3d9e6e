#include "player/banned_words.h"

#include "backend/names.h"
#include "server/charts/service_charts.h"
#include "server/session.h"

std::optional<bool> HasBannedWord(std::string_view text) {
  const backend::Answer answer = Service().Call(backend::ChartRows(닉네임필터링UUID(ServiceRegion())));
  if (!answer.Success()) return std::nullopt;
  return std::ranges::any_of(answer.Rows(), [&](const Json& row) {
    return !backend::FindWord(text, TextOf(row.value("word", Json("")))).empty();
  });
}
