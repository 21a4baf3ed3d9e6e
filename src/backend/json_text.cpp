#include "backend/json_text.h"

namespace backend {
namespace {

// Takes the parser's events. The library's own builder searches an object for every new member, and copies all
// members whenever it grows.
class Builder {
 public:
  Builder(size_t deepest, size_t most) : deepest_(deepest), left_(most) {}

  bool null() { return Add(nullptr); }
  bool boolean(bool value) { return Add(value); }
  bool number_integer(int64_t value) { return Add(value); }
  bool number_unsigned(uint64_t value) { return Add(value); }
  bool number_float(double value, const std::string&) { return Add(value); }
  bool string(std::string& value) { return Add(value); }
  bool binary(Json::binary_t&) { return false; }
  bool parse_error(size_t, const std::string&, const Json::exception&) { return false; }

  bool key(std::string& name) {
    names_.push_back(name);
    return true;
  }
  bool start_array(size_t) {
    firsts_.push_back(values_.size());
    return firsts_.size() <= deepest_;
  }
  bool start_object(size_t size) { return start_array(size); }

  bool end_array() {
    const std::span<Json> values = Innermost();
    return Close(Json::array_t(std::make_move_iterator(values.begin()), std::make_move_iterator(values.end())));
  }
  bool end_object() {
    const std::span<Json> values = Innermost();
    const std::span<std::string> names = std::span(names_).last(values.size());
    std::vector<std::string_view> sorted(names.begin(), names.end());
    std::ranges::sort(sorted);
    if (std::ranges::adjacent_find(sorted) != sorted.end()) return false;
    Json::object_t object;
    object.reserve(values.size());
    for (size_t i = 0; i < values.size(); ++i) object.emplace_back(std::move(names[i]), std::move(values[i]));
    names_.resize(names_.size() - names.size());
    return Close(std::move(object));
  }

  Json Result() { return std::move(values_.front()); }

 private:
  bool Add(Json value) {
    values_.push_back(std::move(value));
    return left_-- > 0;
  }
  std::span<Json> Innermost() { return std::span(values_).subspan(firsts_.back()); }
  bool Close(Json whole) {
    values_.resize(firsts_.back());
    firsts_.pop_back();
    return Add(std::move(whole));
  }

  const size_t deepest_;
  size_t left_;                     // values that may still come
  std::vector<Json> values_;        // of all lists and objects that are open
  std::vector<std::string> names_;  // of the members among them
  std::vector<size_t> firsts_;      // where each of these begins
};

}  // namespace

std::optional<Json> ReadJson(std::string_view text, size_t deepest, size_t most) {
  Builder builder(deepest, most);
  if (!Json::sax_parse(text, &builder)) return std::nullopt;
  return std::optional<Json>(std::in_place, builder.Result());
}

Json ReadJsonFile(const std::filesystem::path& file) {
  std::ifstream stream(file);
  return ReadJson(std::string(std::istreambuf_iterator(stream), {})).value_or(Json());
}

int64_t WeightOf(const Json& json) {
  constexpr int64_t kBytesOfAValue = 32;
  int64_t weight = kBytesOfAValue;
  if (json.is_structured()) {
    for (const Json& value : json) weight += WeightOf(value);
  }
  return weight;
}

}  // namespace backend
