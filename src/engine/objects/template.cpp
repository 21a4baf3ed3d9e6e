/*
 * Keeps a registry from names to templates, which a template enters in its constructor and leaves
 * in its destructor. The map holds bare pointers, so a template must outlive its use by name.
 * Building a scene looks its template up here and refuses other kinds.
 */
#include "engine/objects/template.h"

#include "engine/base/log.h"

namespace engine {

// A static inside a function exists from its first use, so global templates can register in
// whatever order they are initialised.
static std::map<std::string, const Template*, std::less<>>& Registry() {
  static std::map<std::string, const Template*, std::less<>> templates;
  return templates;
}

Template::Template(Kind kind, std::string name, Build build, std::function<void(Object&)> example)
    : kind_(kind), name_(std::move(name)), build_(std::move(build)), example_(std::move(example)) {
  if (!Registry().emplace(name_, this).second) LogError("two templates are named " + name_);
}

Template::~Template() {
  // The second of two templates with one name was never registered, and must not take the first
  // one's entry along.
  if (Find(name_) == this) Registry().erase(name_);
}

const Template* Template::Find(std::string_view name) {
  const auto found = Registry().find(name);
  return found == Registry().end() ? nullptr : found->second;
}

const Template& Template::Of(std::string_view name) {
  const Template* found = Find(name);
  if (!found) throw std::out_of_range("no template is named " + std::string(name));
  return *found;
}

const std::map<std::string, const Template*, std::less<>>& Template::All() { return Registry(); }

Object& Template::Make(Object& parent) const { return parent.NewChild(name_, build_); }

void BuildScene(const std::string& name, Object& root) {
  const Template& scene = Template::Of(name);
  if (scene.GetKind() != Template::Kind::Scene) throw std::invalid_argument(name + " is not a scene");
  scene.Fill(root);
}

}  // namespace engine
