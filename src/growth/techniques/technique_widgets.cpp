#include "growth/techniques/technique_widgets.h"

#include "growth/techniques/technique_actions.h"
#include "player/elements.h"
#include "player/player_info.h"
#include "player/stats/calculate_manager.h"
#include "player/synergies.h"
#include "shell/game_manager.h"
#include "shell/parts/grades.h"
#include "shell/public_library.h"

using namespace engine;

namespace {

struct ElementBar : Component {
  Property_Type element{};
  Part<Text> level, exp, percent;
  Part<Slider> bar;

  void Created() override {
    PlayerInfo& player = Game().Of<PlayerInfo>();
    if (Property<int64_t>* own = player.ElementExp(element)) {
      WhileShown(*own, [this](int64_t amount) { Set_Exp(amount); });
    } else {
      WhileShown(player.Info_Property_Get_Exp, [this](int64_t amount) { Set_Exp(amount); });
    }
  }
  void Shown() override {
    if (element == Property_Type::모두) Set_Exp(Game().Of<PlayerInfo>().Sum_Property_Exp());
  }

  void Set_Exp(int64_t amount) {
    constexpr int64_t kEach = PlayerTechniques::kElementLevelExp;
    level->Fill(GameManager::EnumToString(element), amount / kEach);
    exp->Fill(Publiclibrary::Change_Unit(amount), Publiclibrary::Change_Unit((BigInteger(amount / kEach) + 1) * kEach));
    bar->Set(Publiclibrary::Change_BigIntegerToFloat(amount % kEach, kEach));
    percent->Fill(bar->Value() * 100);
  }
};

// Redraws what hangs on the elements' levels when one of them has changed, and so not at every kill.
class ElementLevels : public Component {
 public:
  using Levels = std::array<int64_t, kElements.size()>;
  std::function<void(const Levels&)> draw;

  void Created() override {
    WhileShown(Game().Of<PlayerInfo>().Info_Property_Get_Exp, [this](int64_t) {
      if (Now() != drawn_) Shown();
    });
  }
  void Shown() override {
    drawn_ = Now();
    Game().Of<PlayerInfo>().All_Synergy_Check();
    draw(drawn_);
  }

 private:
  static Levels Now() {
    Levels levels;
    std::ranges::transform(kElements, levels.begin(),
                           [](auto each) { return Game().Of<PlayerInfo>().GetType_Level(each); });
    return levels;
  }
  Levels drawn_{};
};

struct Property_Item : Component {
  Part<Panel> card;
  Part<Text> 제목, 내용, Condition_text;
  std::array<Part<Text>, kElements.size()> needed;

  void Setting(size_t index, const ElementLevels::Levels& levels) {
    const Synergy& synergy = Synergies()[index];
    const bool holds = synergy.Holds();
    card->look = holds ? TintedCard(theme::kGreen) : theme::kCard;
    제목->Set(SkillText(Format("검술시너지_제목_{0}", index)));
    // The attack speed is kept as a share.
    const bool share = std::holds_alternative<float CalculateManager::*>(synergy.slot);
    내용->Set(SkillText(Format("검술시너지_내용_{0}", index), synergy.value * (share ? 100 : 1)));
    Condition_text->Set(SkillText(holds ? "검술시너지적용상태_0" : "검술시너지적용상태_1"));
    Condition_text->SetColor(holds ? theme::kGreen : theme::kRed);
    for (size_t i = 0; i < needed.size(); ++i) {
      needed[i]->Set(Format("Lv.{0}", synergy.levels[i]));
      needed[i]->SetColor(levels[i] >= synergy.levels[i] ? theme::kGreen : theme::kWhite);
      needed[i]->object().Parent()->Show(synergy.levels[i] > 0);
    }
  }
};

void FillSynergyRow(Ui& ui, Property_Item& row) {
  ui.Set({.flow = Flow::Column, .gap = 2, .padding = {16, 6}, .along = Align::Center});
  row.card = &row.object().Add<Panel>(theme::kCard);
  ui.Row([&] {
    row.제목 = ui.Text({}, theme::kLevel, {.grow = 1});
    row.Condition_text = ui.Text({}, theme::kNote);
  });
  row.내용 = ui.Text({}, theme::kBody);
  ui.Row({.gap = 18}, [&] {
    for (size_t i = 0; i < kElements.size(); ++i) {
      ui.Row({.gap = 4}, [&] {
        ui.Image(ElementPicture(kElements[i]), {.width = 26, .height = 26});
        row.needed[i] = ui.Text({}, theme::kNote);
      });
    }
  });
}

template <auto kSum, int kFactor = 1>
float SumOf(const CalculateManager& stats) {
  return static_cast<float>((stats.*kSum)()) * kFactor;
}

using C = CalculateManager;
constexpr struct {
  const char* name;
  float (*sum)(const C&);
  const char* pattern = "+ {0}%";
} kSums[]{
    {"경험치획득량증가", SumOf<&C::SwordProperty_Buff_경험치획득량증가>},
    {"골드획득량증가", SumOf<&C::SwordProperty_Buff_골드획득량증가>},
    {"스피넬획득확률증가", SumOf<&C::SwordProperty_Buff_스피넬획득확률증가>},
    {"방어력마법방어력증가", SumOf<&C::SwordProperty_Buff_방어력마법방어력증가>, "+ {0}"},
    {"모험가공격속도증가", SumOf<&C::SwordProperty_Buff_모험가공격속도증가, 100>},
    {"최소최대데미지증가", SumOf<&C::SwordProperty_Buff_최소최대데미지증가>},
    {"최종공격력증가", SumOf<&C::SwordProperty_Buff_최종공격력증가>},
    {"최종치명타피해량증가", SumOf<&C::SwordProperty_Buff_최종치명타피해량증가>},
    {"스테이지피해량증가", SumOf<&C::SwordProperty_Buff_스테이지피해량증가>},
    {"모험가최종데미지증가", SumOf<&C::SwordProperty_Buff_모험가최종데미지증가>},
    {"향상된최종공격력증가", SumOf<&C::SwordProperty_Buff_향상된최종공격력증가>},
    {"향상된최종치명타피해량증가", SumOf<&C::SwordProperty_Buff_향상된최종치명타피해량증가>},
    {"영혼공격력증가", SumOf<&C::SwordProperty_Buff_영혼공격력증가>},
    {"최종최소최대데미지증가", SumOf<&C::SwordProperty_Buff_최종최소최대데미지증가>},
    {"각성된최종공격력증가", SumOf<&C::SwordProperty_Buff_각성된최종공격력증가>},
    {"각성된최종치명타피해량증가", SumOf<&C::SwordProperty_Buff_각성된최종치명타피해량증가>},
    {"현재영혼공격력증가", SumOf<&C::SwordProperty_Buff_현재영혼공격력증가>},
    {"각성된무기공격력증가", SumOf<&C::SwordProperty_Buff_각성된무기공격력증가>},
    {"각성된무기치명타피해량증가", SumOf<&C::SwordProperty_Buff_각성된무기치명타피해량증가>},
    {"최종영혼공격력증가", SumOf<&C::SwordProperty_Buff_최종영혼공격력증가>},
    {"최종보너스어택데미지", SumOf<&C::SwordProperty_Buff_최종보너스어택데미지>},
};

}  // namespace

// --- Techniques ---

std::string TechniqueName(int technique) { return GameManager::EnumToString(static_cast<Swordsmanship>(technique)); }

std::string TechniqueDescription(int technique) {
  const Sword_Struct& info = TechniqueInfo(technique);
  return Publiclibrary::Global_To_Direct_Context(info.Context_ko, info.Context_en);
}

std::vector<int> TechniquesOf(Property_Type element) {
  std::vector<int> techniques;
  for (int technique = 1; technique <= kBaseTechniques; ++technique) {
    if (PlayerTechniques::Get_Property(technique) == element) techniques.push_back(technique);
  }
  return techniques;
}

void TechniqueIcon::Set(int technique) {
  constexpr Rarity kTiers[]{Rarity::Common, Rarity::Rare, Rarity::Epic, Rarity::Legend, Rarity::Mythic};
  const Rarity tier = kTiers[std::max(technique - 1, 0) / kBaseTechniques];
  frame->look = GradeCard(tier);
  frame->look.border = GradeColor(tier);
  frame->look.border_width = 3;
  검술이미지->Set(technique == 0 ? Picture("🗡️") : Picture(Format("techniques/{0}", BaseTechnique(technique))));
}

TechniqueIcon* TechniqueFrame(Ui& ui, float size) {
  return ui.Part<TechniqueIcon>({.width = size, .height = size, .padding = size / 12}, [&](TechniqueIcon& icon) {
    icon.frame = &icon.object().Add<Panel>(theme::kFrame);
    icon.frame->touchable = false;
    icon.검술이미지 = ui.Image({}, {.fill = true});
  });
}

// --- Elements ---

void ElementSection(Ui& outer, Property_Type element, const char* title) {
  Ui ui(outer.Here(), "스킬");
  const Color color = element == Property_Type::모두 ? theme::kViolet : ElementColor(element);
  ui.Part<ElementBar>({.height = 66, .flow = Flow::Row, .gap = 12, .padding = {12, 4}}, [&](ElementBar& section) {
    section.element = element;
    section.object().Add<Panel>(TintedCard(color));
    ui.Image(ElementPicture(element), {.width = 44, .height = 44});
    ui.Column({.grow = 1, .gap = 2}, [&] {
      ui.Row({.gap = 8}, [&] {
        section.level = ui.Text(title, theme::kBody, {.grow = 1});
        section.level->wrap = false;
        section.percent = ui.Text("({0:0.##}%)", theme::kNote);
      });
      section.bar = ui.Bar(TintedFrame(color).bottom, {.height = 26});
      section.exp = Ui(section.bar->object(), {}).Text("{0} / {1}", theme::kSmall, {.fill = true});
    });
  });
}

void SynergyList(Ui& ui, const Box& box) {
  List<Property_Item>* list = ui.List<Property_Item>(106, box, FillSynergyRow);
  list->object().Add<ElementLevels>().draw = [list](const ElementLevels::Levels& levels) {
    std::vector<size_t> order(Synergies().size());
    std::iota(order.begin(), order.end(), 0);
    std::ranges::sort(order, {}, [](size_t index) { return std::pair(Synergies()[index].Holds(), index); });
    list->Show(order.size(), [order, levels](Property_Item& row, size_t at) { row.Setting(order[at], levels); });
  };
}

void SynergySums(Ui& outer) {
  Ui ui(outer.Here(), "스킬");
  ui.Part<ElementLevels>({.flow = Flow::Column, .gap = 6, .padding = {16, 12}}, [&](ElementLevels& sums) {
    sums.object().Add<Panel>(theme::kWell);
    Text* none = ui.Text("시너지없음", theme::Aligned(theme::kNote, Align::Center));
    std::vector<Text*> values;
    for (const auto& kind : kSums) {
      ui.Row([&] {
        ui.Text(kind.name, theme::kBody, {.grow = 1});
        values.push_back(ui.Text(kind.pattern, theme::Colored(theme::kBody, theme::kGreen)));
      });
    }
    sums.draw = [none, values](const ElementLevels::Levels&) {
      none->object().Show();
      for (size_t i = 0; i < values.size(); ++i) {
        const float sum = kSums[i].sum(HeroStats());
        values[i]->Fill(sum);
        values[i]->object().Parent()->Show(sum > 0);
        if (sum > 0) none->object().Hide();
      }
    };
  });
}
