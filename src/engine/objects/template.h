#pragma once
#include "engine/widgets/ui.h"

namespace engine {

// How an object is made: registered under the name by which it is opened, in the screen's own file.
class Template {
 public:
  enum class Kind { Popup, Panel, Scene, Thing };
  using Build = std::function<void(Object&)>;

  // `example` fills a template that its callers fill, for `./dev look` and the tests.
  Template(Kind kind, std::string name, Build build, std::function<void(Object&)> example = nullptr);
  Template(const Template&) = delete;
  virtual ~Template();

  const std::string& Name() const { return name_; }
  Kind GetKind() const { return kind_; }
  // Makes one below `parent`. It is created within this call, and started later, after the caller's next lines.
  Object& Make(Object& parent) const;
  void Fill(Object& object) const { build_(object); }
  void FillExample(Object& made) const {
    if (example_) example_(made);
  }

  static const Template* Find(std::string_view name);
  static const Template& Of(std::string_view name);  // throws for an unknown one
  static const std::map<std::string, const Template*, std::less<>>& All();

 private:
  Kind kind_;
  std::string name_;
  Build build_;
  std::function<void(Object&)> example_;
};

// Fills the root of a new scene by its template.
void BuildScene(const std::string& name, Object& root);

// A template whose topmost object carries a component of its own. The function gets the builder and the component,
// and hands the widgets to the component's fields. Texts are keys of the table named like the template.
template <typename T, typename F>
Template::Build Screen(std::string table, F fill) {
  return [table, fill](Object& object) {
    object.SetSpace(Space::Screen);
    T& screen = object.Add<T>();
    Ui ui(object, table);
    fill(ui, screen);
  };
}

}  // namespace engine
