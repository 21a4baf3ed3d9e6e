#pragma once
#include "engine/base/numbers.h"
#include "modes/dungeons/forest/spirit_forest_state.h"
#include "server/tables/codec.h"

namespace 아티펙트 {

enum class Kinds { 없음, 불, 물, 대지, 바람, 빛, 어둠 };

// One glyph: an element and a grade from 0.
struct 아티펙트정보 {
  Kinds kind = Kinds::없음;
  int Rate = 0;
  STORED_MEMBERS(아티펙트정보, kind, Rate)
};

}  // namespace 아티펙트

// The glyph artifacts, and the spirit forest's progress.
class Artifact : public SpiritForestState {
 public:
  static constexpr int MaxRate = 10;

  // One element's glyphs by grade.
  struct AllArtifact {
    std::array<bool, MaxRate> Open{};
    std::array<int, MaxRate> Upgrade{};
    std::array<int, MaxRate> Counting{};  // copies held
  };

  std::array<아티펙트::아티펙트정보, 3> artifactSlot;  // the equipped ones

  // Throws for `없음`.
  AllArtifact& Of(아티펙트::Kinds element) { return elements_.at(static_cast<size_t>(element) - 1); }
  // Adds copies of a glyph, or takes them away. The first one discovers it.
  void Set_문양개수(아티펙트::아티펙트정보 정보, int Count) {
    AllArtifact& element = Of(정보.kind);
    const auto grade = static_cast<size_t>(정보.Rate);
    if (Count > 0) element.Open.at(grade) = true;
    element.Counting.at(grade) = engine::AddClamped(element.Counting.at(grade), Count);
  }

 private:
  std::array<AllArtifact, 6> elements_;
};
