#pragma once
#include "backend/backend.h"
#include "server/charts/chart.h"

// All charts as the service takes them.
std::vector<backend::Chart> ChartsForService();

// One chart that the start has to ask for; the answer's rows go to `chart->Read`.
struct ChartRequest {
  const Chart* chart;
  std::string file_id;
};
// What the start asks for on a server: a chart that is the same there as here is made here. One that is missing there
// is asked for by its name, so that a server that is older than the game logs it.
std::vector<ChartRequest> ChartsToAsk(const Json& list, int server);
