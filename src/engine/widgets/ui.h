#pragma once
#include "engine/base/texts.h"
#include "engine/widgets/theme.h"

namespace engine {

// Builds a screen: each call adds a widget to the row, column or panel that is being filled, and gives it back.
//
//   ui.Panel(theme::kCard, {.flow = Flow::Row, .gap = 12, .padding = 12}, [&] {
//     ui.Image("💪", {.width = 64, .height = 64});
//     screen.level = ui.Text("레벨", theme::kLevel, {.grow = 1});
//     screen.buy = ui.Button("구매");
//   });
//
// A text is a key of the builder's table, found in the selected language; one without letters ("+10", "x") stands as it
// is. A text that has places ("Lv.{0}") is filled later with Text::Fill.
class Ui {
 public:
  using Fill = std::function<void()>;

  Ui(Object& object, std::string table) : here_(&object), table_(std::move(table)) {}

  Object& Here() const { return *here_; }
  // The rules by which the object that is being filled places its children and itself.
  Ui& Set(const Box& box);

  Object* Row(const Box& box, const Fill& fill) { return Group(Flow::Row, box, fill); }
  Object* Row(const Fill& fill) { return Row({}, fill); }
  Object* Column(const Box& box, const Fill& fill) { return Group(Flow::Column, box, fill); }
  Object* Column(const Fill& fill) { return Column({}, fill); }
  Object* Grid(int columns, Box box, const Fill& fill) {
    box.columns = columns;
    return Group(Flow::Grid, box, fill);
  }
  // Children stand by their anchors, on each other.
  Object* Free(const Box& box, const Fill& fill) { return Group(Flow::Free, box, fill); }
  Object* Space(float size = 0);  // an empty place; without a size it takes what is left over

  engine::Panel* Panel(const PanelLook& look, const Box& box, const Fill& fill = nullptr);
  engine::Text* Text(std::string_view key = {}, const TextLook& look = theme::kBody, const Box& box = {});
  engine::Image* Image(Picture picture = {}, const Box& box = {.width = 40, .height = 40});

  // With a label, with a picture before it, or with any content.
  engine::Button* Button(std::string_view key, const ButtonLook& look = theme::kGold, const Box& box = {.height = 64});
  engine::Button* Button(Picture icon, std::string_view key, const ButtonLook& look = theme::kGold,
                         const Box& box = {.height = 64});
  engine::Button* Button(const ButtonLook& look, const Box& box, const Fill& fill);
  engine::Toggle* Toggle(std::string_view key, const Box& box = {});
  engine::Slider* Bar(const Color& color = theme::kCyan, const Box& box = {.height = 16});
  engine::Slider* Slider(const Box& box = {.height = 40});
  engine::Input* Input(std::string_view hint, int limit, const Box& box = {.height = 64});
  engine::DropDown* DropDown(const Box& box = {.width = 240, .height = 56});
  engine::Scroll* Scroll(const Box& box, const Fill& fill);
  engine::Scroll* SideScroll(const Box& box, const Fill& fill);  // its content stands in a row
  // Between two widgets that are made already, behind all else in the place that is being filled.
  engine::Connector* Connect(Object& from, Object& to, const Color& color = theme::kSoft);
  template <typename T = engine::Tabs>
  T* Tabs(const ButtonLook& normal = theme::kBlue, const ButtonLook& selected = theme::kGold) {
    T& tabs = here_->Add<T>();
    tabs.normal = normal;
    tabs.selected = selected;
    return &tabs;
  }

  // Rows of one kind, of which only those in sight exist. `fill_row` builds one, as a template does its screen. With
  // the list's `columns` they are the cells of a grid.
  template <typename Row, typename F>
  engine::List<Row>* List(float row_height, const Box& box, F fill_row) {
    return AddScroll<engine::List<Row>>(box, [&](engine::List<Row>& list) {
      list.row_height = row_height;
      list.make = [table = table_, fill_row](Object& parent) -> Row& {
        return parent.NewChild<Row>("row", [&](Object& object, Row& row) {
          Ui ui(object, table);
          fill_row(ui, row);
        });
      };
    });
  }

  // A thing with a component of its own within the template.
  template <typename T, typename F>
  T* Part(const Box& box, F fill) {
    return Child(box, [&](Object& object) {
      T& part = object.Add<T>();
      fill(part);
      return &part;
    });
  }

  std::string Find(std::string_view key) const;

 private:
  Object* Group(Flow flow, Box box, const Fill& fill);
  void NewChild(const Box& box, const std::function<void(Object&)>& fill);
  // Gives back what `fill` does: the object or the widget that it has made there.
  template <typename F>
  auto Child(const Box& box, F fill) {
    std::invoke_result_t<F, Object&> made = nullptr;
    NewChild(box, [&](Object& object) { made = fill(object); });
    return made;
  }
  template <typename T>
  T* AddScroll(const Box& box, const std::function<void(T&)>& fill) {
    return Child(box, [&](Object& object) {
      object.GetLayout().box.clip = true;
      object.Add<engine::Panel>(theme::kClear);
      T& scroll = object.Add<T>();
      scroll.content = Free({.anchor = {0, 0}}, nullptr);
      fill(scroll);
      return &scroll;
    });
  }

  Object* here_;
  std::string table_;
};

}  // namespace engine
