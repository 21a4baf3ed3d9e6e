#include "growth/arcana/glyphs.h"

#include "goods/goods_lists.h"
#include "goods/paid_action.h"
#include "shell/deeds.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"
#include "shell/red_dot.h"
#include "shell/texts_of.h"

namespace 아티펙트 {
namespace {

using ByGrade = std::array<float, Artifact::MaxRate>;

// The equip effect is base + step × level, the owned one `owned` × level.
struct Element {
  const char *equip_name, *owned_name;
  ByGrade base, step, owned;
};

constexpr ByGrade kSwordBase{8, 30, 75, 150, 290, 500, 800, 1200, 1750, 2450};
constexpr ByGrade kSwordStep{2.2f, 4.5f, 7.5f, 14, 21, 30, 40, 55, 70, 85};
constexpr ByGrade kSwordOwned{0.4f, 0.6f, 1, 1.3f, 1.7f, 2.1f, 2.6f, 3.2f, 3.8f, 4.5f};
constexpr ByGrade kRareBase{1, 3, 6, 10, 14, 20, 28, 38, 50, 64};
constexpr ByGrade kRareStep{0.2f, 0.3f, 0.4f, 0.4f, 0.6f, 0.8f, 1, 1.2f, 1.4f, 1.6f};
constexpr ByGrade kEnhancedOwned{0.05f, 0.1f, 0.15f, 0.2f, 0.25f, 0.32f, 0.4f, 0.5f, 0.63f, 0.8f};

// By Kinds, from 불.
constexpr std::array<Element, 6> kElements{{
    {"향상된격데미지", "모험가피해량", kSwordBase, kSwordStep, kSwordOwned},
    {"향상된쾌데미지", "모험가피해량", kSwordBase, kSwordStep, kSwordOwned},
    {"향상된기본공격데미지",
     "최종모험가피해량",
     {8, 30, 75, 125, 240, 400, 620, 900, 1350, 1800},
     {2.2f, 4.5f, 5, 11.5f, 16, 22, 28, 35, 45, 60},
     {0.1f, 0.15f, 0.225f, 0.325f, 0.45f, 0.55f, 0.67f, 0.8f, 0.98f, 1.2f}},
    {"모험가피해량",
     "향상된모험가최종데미지",
     {5, 15, 30, 50, 70, 100, 140, 190, 255, 335},
     {1, 1.5f, 2, 2, 3, 4, 5, 6.5f, 8, 10.5f},
     kEnhancedOwned},
    {"향상된모험가최종데미지",
     "최종모험가피해량",
     kRareBase,
     kRareStep,
     {0.1f, 0.15f, 0.225f, 0.325f, 0.45f, 0.6f, 0.75f, 0.95f, 1.1f, 1.4f}},
    {"벽발동시모험가피해량", "향상된모험가최종데미지", kRareBase, kRareStep, kEnhancedOwned},
}};

Artifact& Record() { return Game().Of<Artifact>(); }

void Tell(std::string_view key) { Publiclibrary::NoticePoPUP(TextsOf{LocalTableType::아티펙트}(key)); }

// From the lowest grade up.
std::vector<Glyph> AllGlyphs() {
  std::vector<Glyph> glyphs;
  for (int rate = 0; rate <= kTopRate; ++rate) {
    for (const Kinds kind : kColumns) glyphs.emplace_back(아티펙트정보{kind, rate});
  }
  return glyphs;
}

bool 일괄합성진행(const Glyph& glyph) {
  const int made = glyph.Syntheses();
  if (made < 1) return false;
  Record().Set_문양개수(glyph.정보, -made * 합성에필요개수);
  Record().Set_문양개수({glyph.정보.kind, glyph.정보.Rate + 1}, made);
  return true;
}

const DotRule kDot("아티펙트", [] { return FirstThatCanGrow().has_value(); });

}  // namespace

Glyph::Glyph(아티펙트정보 key)
    : 정보(key),
      open(Record().Of(key.kind).Open.at(key.Rate)),
      level(Record().Of(key.kind).Upgrade.at(key.Rate)),
      copies(Record().Of(key.kind).Counting.at(key.Rate)) {}

bool Glyph::IsEquipped() const {
  return std::ranges::any_of(Record().artifactSlot,
                             [this](아티펙트정보 slot) { return slot.kind == 정보.kind && slot.Rate == 정보.Rate; });
}

int Glyph::Reinforcements() const { return std::min(copies / 강화당필요개수, Max_Reinforce - level); }
int Glyph::Syntheses() const { return level >= Max_Reinforce && 정보.Rate < kTopRate ? copies / 합성에필요개수 : 0; }

std::optional<아티펙트정보> FirstThatCanGrow() {
  const std::vector<Glyph> glyphs = AllGlyphs();
  const auto found = std::ranges::find_if(glyphs, &Glyph::CanGrow);
  return found == glyphs.end() ? std::nullopt : std::optional(found->정보);
}

Effects 문양별능력치(아티펙트정보 정보, int Upgrade) {
  const Element& element = kElements.at(static_cast<size_t>(정보.kind) - 1);
  const auto level = static_cast<float>(Upgrade);
  return {element.equip_name, element.owned_name, element.base.at(정보.Rate) + element.step.at(정보.Rate) * level,
          element.owned.at(정보.Rate) * level};
}

float 총보유효과(Kinds kind) {
  float sum = 0;
  for (int rate = 0; rate <= kTopRate; ++rate) sum += 문양별능력치({kind, rate}, Glyph({kind, rate}).level).보유효과;
  return sum;
}

bool 강화하기_함수(아티펙트정보 정보) {
  const Glyph glyph(정보);
  const int levels = glyph.Reinforcements();
  return PaidAction{
      .conditions = {{glyph.level < Max_Reinforce, InfoType::최대강화}, {levels > 0, InfoType::재화부족}},
      .needs_service = true,
      .change =
          [&] {
            Record().Set_문양개수(정보, -levels * 강화당필요개수);
            Record().Of(정보.kind).Upgrade[정보.Rate] += levels;
            Tell(Deed::GlyphsStrengthened, levels);
          },
      .tell = [] { Publiclibrary::NoticePoPUP_Global(InfoType::강화성공); },
  }
      .Run();
}

bool 합성하기_함수(아티펙트정보 정보) {
  const Glyph glyph(정보);
  return PaidAction{
      .conditions = {{glyph.level >= Max_Reinforce && 정보.Rate < kTopRate, InfoType::조건부족},
                     {glyph.Syntheses() > 0, InfoType::재화부족}},
      .needs_service = true,
      .change = [&] { 일괄합성진행(glyph); },
      .tell = [] { Tell("알림_합성성공"); },
  }
      .Run();
}

bool 일괄합성가능() {
  return std::ranges::any_of(AllGlyphs(), [](const Glyph& glyph) { return glyph.Syntheses() > 0; });
}

bool 일괄합성함수() {
  if (!일괄합성가능()) return Tell("알림_일괄합성불가"), false;
  const std::vector<Glyph> before = AllGlyphs();
  for (const Glyph& glyph : before) 일괄합성진행(glyph.정보);

  constexpr size_t kMostTold = 8;  // the best come first
  std::vector<std::pair<std::string, std::string>> made;
  for (const Glyph& glyph : before | std::views::reverse) {
    const int more = Glyph(glyph.정보).copies - glyph.copies;
    if (more < 1 || made.size() == kMostTold) continue;
    made.emplace_back(engine::Format("★{0} {1}", glyph.정보.Rate + 1, GameManager::EnumToString(glyph.정보.kind)),
                      std::to_string(more));
  }
  TellGains(TextsOf{LocalTableType::아티펙트}("알림_일괄합성완료"), made);
  return true;
}

PaidAction Select_Option(아티펙트정보 정보) {
  auto& slots = Record().artifactSlot;
  const auto slot_of = [&slots](Kinds kind) { return std::ranges::find(slots, kind, &아티펙트정보::kind); };
  return {
      .conditions = {{Glyph(정보).open, InfoType::미개방},
                     {slot_of(Kinds::없음) != slots.end(), InfoType::장착불가},
                     {slot_of(정보.kind) == slots.end(), InfoType::같은종류존재}},
      .change = [=] { *slot_of(Kinds::없음) = 정보; },
      .save_soon = true,
  };
}

void SelectInit(size_t slot) { Record().artifactSlot.at(slot) = {}; }

}  // namespace 아티펙트
