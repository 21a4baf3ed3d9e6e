// The mage who walks through the main scene.
#include "battle/stage/stage.h"
#include "engine/base/random.h"
#include "engine/motion/tween.h"
#include "engine/objects/template.h"
#include "engine/objects/world.h"
#include "engine/widgets/ui.h"
#include "server/charts/chart.h"
#include "shell/game_manager.h"
#include "shell/hooks.h"
#include "shell/texts_of.h"
#include "shell/walker.h"

using namespace engine;

namespace {

constexpr int kMageStage = 1000;  // from this stage on, mages come by
constexpr double kMageEvery = 12000;

struct Line {
  std::string text;
};
struct MageLines {
  std::vector<Line> 법사대사리스트;
};
const RecordOf<MageLines> kRecord;

const ChartOf<Line> kLines(
    "마법사대사",
    [] {
      // All players share the chart, so it holds the keys of the text table of its name.
      constexpr int kCount = 24;
      std::vector<Line> rows;
      for (int line = 1; line <= kCount; ++line) rows.push_back({"line_" + std::to_string(line)});
      return rows;
    },
    [](auto rows) { Game().Of<MageLines>().법사대사리스트 = std::move(rows); },
    [](auto& chart) { chart.Column("text", &Line::text); });

// A mage who walks by and says something.
struct MageAnimation : Walker {
  Part<Object> body, 백그라운드;  // the bubble
  Part<Image> robe, staff;
  Part<Text> 대사텍스트;

  void Setting(Vec2 from, Vec2 to) {
    object().position = from;
    EndPos = to;
    Speed = Chance("looks").Range(0.02f, 0.03f);
    백그라운드->Hide();
    스킨변경공용함수();
    After(1, [this] { 대사시작(); });
  }
  void 스킨변경공용함수() {
    // by robe, trim and hair
    constexpr std::array kColors{"5B3FB0,FFCF4E,F2F2FA", "C8443C,FFE0A0,5A3424", "2F8A78,F4E8C8,E8A84A",
                                 "3F6AD0,C8E8FF,3C3050", "E8823C,FFF0C8,C8D2E6"};
    constexpr std::array kStaffs{"🪄", "🔮", "📖", "🏮"};
    robe->Set(Picture(std::string("battle/mage?") + Chance("looks").Pick(kColors)));
    staff->Set(Chance("looks").Pick(kStaffs));
  }
  void 대사시작() {
    const std::vector<Line>& lines = Game().Of<MageLines>().법사대사리스트;
    if (lines.empty()) return;
    대사텍스트->Set(TextsOf{"마법사대사"}(Chance("looks").Pick(lines).text));
    백그라운드->Show();
    Tween::Type(*대사텍스트, 16).Play();
  }
  void Frame() override {
    constexpr double kTwoSteps = 0.6;  // seconds
    if (!Walk()) return;
    const double sway = std::sin(World::Get().GameTime() / kTwoSteps * 2 * std::numbers::pi);
    body->position.y = 0.95f + 0.1f * static_cast<float>(std::abs(sway));
    body->rotation = 5 * static_cast<float>(sway);
  }
};

const Template kMage(Template::Kind::Thing, "법사캐릭터", [](Object& object) {
  MageAnimation& mage = object.Add<MageAnimation>();
  // He passes behind the fight, but what he says lies over it.
  Object& person = object.NewChild("person");
  person.SetOrder(Layer::Unit, -1);
  NewImage(person, "battle/shadow", {1.5f, 0}, {0, 0});
  mage.body = &person.NewChild("body");
  mage.robe = &NewImage(*mage.body, {}, {1.7f, 0}, {});
  mage.staff = &NewImage(*mage.body, {}, {0.8f, 0}, {-0.95f, 0.1f});
  mage.대사텍스트 = &SpeechBubble(object, {0, 2.5f});
  mage.백그라운드 = mage.대사텍스트->object().Parent();
  mage.백그라운드->SetOrder(Layer::Unit, 1002);  // above the damage numbers too
});

Routine Creation(Component& scene) {
  while (true) {
    co_await RealSeconds(kMageEvery);
    kMage.Make(scene.object()).Get<MageAnimation>()->Setting(Walker::kRightEdge, Walker::kLeftEdge);
  }
}
const OnMainScene kComesBy([](Component& scene) {
  if (Game().Of<Stage>().current_Stage >= kMageStage) scene.Start(Creation(scene));
});

}  // namespace
