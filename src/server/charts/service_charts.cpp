/*
 * Turns the chart registry into the service's list, and compares a server's list with it to fill
 * matching charts and request the others.
 */
#include "server/charts/service_charts.h"

std::vector<backend::Chart> ChartsForService() {
  std::vector<backend::Chart> charts;
  for (const Chart* chart : Chart::All()) {
    // Captures just the pointer; rows are made when the callback runs.
    charts.push_back({chart->Name(), chart->Version(), [chart] { return chart->MakeRows(); }});
  }
  return charts;
}

std::vector<ChartRequest> ChartsToAsk(const Json& list, int server) {
  std::vector<ChartRequest> requests;
  for (const Chart* chart : Chart::All()) {
    if (!chart->IsAsked(server)) continue;
    // A row without a name yields null, which matches no chart.
    const auto is_it = [chart](const Json& row) { return row.value("chartName", Json()) == chart->Name(); };
    const auto row = std::ranges::find_if(list, is_it);
    if (row == list.end()) {
      requests.push_back({chart, chart->Name()});
    } else if (row->value("version", Json()) == chart->Version()) {
      chart->Fill();
    } else {
      requests.push_back({chart, TextOf(row->value("selectedChartFileId", Json()))});
    }
  }
  return requests;
}
