#pragma once
#include "engine/widgets/ui.h"
#include "growth/arcana/artifact.h"
#include "shell/parts/grades.h"

// A glyph on a screen: its element's sign on a frame that gets richer by grade. 없음 is an empty socket.
class GlyphView : public engine::Component {
 public:
  void Set(아티펙트::아티펙트정보 정보, bool Is_Open = true);
  engine::Part<engine::Image> frame, glow, sign;
};
GlyphView* GlyphOnFrame(engine::Ui& ui, float size);
Rarity GlyphRarity(int grade);  // for what stands around glyphs of a grade

namespace 아티펙트 {
engine::Picture SignOf(Kinds kind);
engine::Color ColorOf(Kinds kind);
}  // namespace 아티펙트
