#pragma once
#include "engine/widgets/ui.h"

// A tab's page that scrolls, and is built when it is first shown. It fills the place that is being filled.
inline engine::Object* LazyPage(engine::Ui& ui, std::string table, std::function<void(engine::Ui&)> fill) {
  struct Page : engine::Component {
    std::string table;
    std::function<void(engine::Ui&)> fill;
    void Created() override {
      engine::Ui inner(object(), table);
      inner.Scroll({.gap = 10, .fill = true}, [&] { fill(inner); });
    }
  };
  const auto keep = [&](Page& page) {
    page.table = std::move(table);
    page.fill = std::move(fill);
  };
  return &ui.Part<Page>({.fill = true}, keep)->object();
}
