#include "home/main_manager.h"

#include "battle/stage/stage.h"
#include "engine/base/random.h"
#include "engine/motion/animator.h"
#include "engine/motion/effect.h"
#include "engine/motion/tween.h"
#include "engine/objects/world.h"
#include "engine/widgets/ui.h"
#include "server/data_manager.h"
#include "shell/game_manager.h"
#include "shell/labels.h"
#include "shell/local_data.h"
#include "shell/popup.h"
#include "shell/public_library.h"
#include "store/costume.h"
#include "store/store.h"

using namespace engine;

namespace {

constexpr int kMageStage = 1000;  // from this stage on, mages come by
constexpr double kMageEvery = 12000, kHotTimeEvery = 40;

// Who comes by has no part in the fight, so his looks draw from a source of their own.
Random& Looks() {
  static Random random;
  return random;
}

// Walks a fixed way each frame and is gone at its end.
struct Walker : Component {
  static constexpr float closeDistance = 0.2f;
  Vec2 EndPos;
  float Speed = 0;
  bool Walk() {
    const Vec2 left = EndPos - object().position;
    const float distance = left.Length();
    object().position = distance <= Speed ? EndPos : object().position + left * (Speed / distance);
    if (distance - Speed >= closeDistance) return true;
    object().Destroy();
    return false;
  }
};

// A mage who walks by and says something.
struct MageAnimation : Walker {
  Part<Figure> figure;
  Part<Object> 백그라운드;  // the bubble
  Part<Text> 대사텍스트;

  void Setting(Vec2 from, Vec2 to) {
    object().position = from;
    EndPos = to;
    Speed = Looks().Range(0.02f, 0.03f);
    백그라운드->Hide();
    스킨변경공용함수();
    figure->Set("달리기", true);
    After(1, [this] { 대사시작(); });
  }
  void 스킨변경공용함수() {
    std::vector<std::string> chosen;
    for (const char* kind : {"skin", "weapon"}) {
      std::vector<std::string> skins = figure->Skins();
      std::erase_if(skins, [&](const std::string& skin) { return !skin.contains(kind); });
      if (!skins.empty()) chosen.push_back(Looks().Pick(skins));
    }
    figure->SetSkins(chosen);
  }
  void 대사시작() {
    const std::vector<std::string>& lines = DataManager::instance->법사대사리스트;
    if (lines.empty()) return;
    대사텍스트->Set(Looks().Pick(lines));
    백그라운드->Show();
    Tween::Type(*대사텍스트, 16).Play();
  }
  void Frame() override { Walk(); }
};

Image& NewImage(Object& parent, Picture picture, Vec2 size, Vec2 place) {
  Object& object = parent.NewChild();
  object.position = place;
  return object.Add<Image>(picture, size);
}

const Template kMage(Template::Kind::Thing, "법사캐릭터", [](Object& object) {
  object.SetOrder(Layer::Unit, -1);
  MageAnimation& mage = object.Add<MageAnimation>();
  Figure& figure = object.Add<Figure>();
  mage.figure = &figure;
  NewImage(object, "battle/shadow", {1.5f, 0}, {0, 0});
  Object& body = object.NewChild("body");
  body.position = {0, 0.95f};
  Image& robe = NewImage(body, {}, {1.7f, 0}, {});
  Image& staff = NewImage(body, {}, {0.8f, 0}, {-0.95f, 0.1f});
  int number = 0;
  for (const char* picture : {"🧙‍♂️", "🧙‍♀️", "🧙", "🧝‍♀️", "🧝‍♂️"})
    figure.AddSkin("skin_" + std::to_string(++number), {{&robe, picture}});
  for (const char* picture : {"🪄", "🔮", "📖", "🏮"})
    figure.AddSkin("weapon_" + std::to_string(++number), {{&staff, picture}});
  figure.AddAnimation("달리기", {.length = 0.6f, .loop = true, .pose = [&body](float share) {
                                   const float angle = share * 2 * std::numbers::pi_v<float>;
                                   body.position.y = 0.95f + 0.1f * std::abs(std::sin(angle));
                                   body.rotation = 5 * std::sin(angle);
                                 }});
  object.NewChild("bubble", [&](Object& bubble) {
    bubble.position = {0, 2.5f};
    bubble.SetSpace(Space::Screen);
    mage.백그라운드 = &bubble;
    const PanelLook look{.top = {1, 1, 1, 0.95f},
                         .bottom = {0.9f, 0.93f, 1, 0.95f},
                         .border = theme::kInk,
                         .border_width = 2,
                         .radius = 16};
    bubble.Add<Panel>(look).touchable = false;
    Ui ui(bubble, {});
    ui.Set({.flow = Flow::Row, .padding = {18, 10}});
    mage.대사텍스트 = ui.Text({}, {.size = 22, .color = theme::kInk, .bold = true, .align = Align::Center});
  });
});

// What the hot time pays, by the player's choice.
const _Reword_Item kHotTimeRewards[]{{Reword::스피넬, 200}, {Reword::커버스톤, 200}, {Reword::찢어진비급서, 10},
                                     {Reword::유물잔해, 5}, {Reword::영혼석, 250},   {Reword::에테르, 12}};

// A spirit that flies by during the hot time and leaves goods.
struct HotTImeAnimation : Walker {
  Object* body = nullptr;
  void Created() override {
    const Vec2 up{0, 1.6f};
    object().position = MainManager::EndPos + up;
    EndPos = MainManager::StartPos + up;
    Speed = 0.06f;
    After(1.5, [] { HotTime_GetReword(); });
  }
  void LateFrame() override {
    if (!Walk()) return;
    body->position.y = 0.2f * std::sin(object().position.x * 3);
    body->rotation = 8 * std::cos(object().position.x * 3);
  }

  static void HotTime_GetReword() {
    const _Reword_Item& reward = kHotTimeRewards[static_cast<size_t>(GameManager::instance->HotTime_type)];
    GameManager::Get_Reword({reward});
    DataManager::instance->SaveLater({Publiclibrary::RewordToTableName(reward.reword)});
    UI_Material::Show(reward.Count, reward.reword);
  }
};

const Template kHotTime(Template::Kind::Thing, "HotTime_Character", [](Object& object) {
  object.SetOrder(Layer::Unit, 2);
  HotTImeAnimation& spirit = object.Add<HotTImeAnimation>();
  constexpr std::array kSpirits{"🧚‍♀️", "🧞‍♂️", "🦄"};
  Image& image = NewImage(object, kSpirits[Looks().Range(0, 3)], {1.5f, 0}, {});
  image.look.mirror = true;
  spirit.body = &image.object();
  object.Add<Effect>(EffectLook{.picture = "✨",
                                .count = 16,
                                .seconds = 0.8f,
                                .life = 0.7f,
                                .speed = 0.8f,
                                .gravity = -2,
                                .size = 0.35f,
                                .loop = true});
});

// Blossoms that the second chat window brings.
void MakeSpring(Object& scene, Component& owner) {
  Object& spring = scene.NewChild("Spring_Particle");
  spring.position = {0, 9};
  spring.SetOrder(Layer::Unit, 3);
  spring.Add<Effect>(EffectLook{.picture = "🌸",
                                .count = 26,
                                .seconds = 6,
                                .life = 6,
                                .speed = 1.8f,
                                .angle = 250,
                                .spread = 50,
                                .gravity = -0.35f,
                                .size = 0.4f,
                                .end_size = 0.3f,
                                .spin = 60,
                                .area = 5,
                                .loop = true});
  owner.WhileShown(GameManager::instance->costume->Of(Costume_Parts_Type::채팅창).Num,
                   [&spring](int window) { spring.Show(window == 1); });
}

}  // namespace

void MainManager::Created() { MakeSpring(object(), *this); }

void MainManager::Started() {
  const GameManager& game = *GameManager::instance;
  if (!game.localData->Is_Push_First) PopupManager::Open_PopUP("푸쉬알림동의");
  Start(HotTime_Creation());
  if (game.stage->current_Stage >= kMageStage) Start(Creation());
  if (game.store->ChangeNickname_Purchased) PopupManager::Open_PopUP("닉네임생성");
}

Routine MainManager::HotTime_Creation() {
  while (true) {
    co_await RealSeconds(kHotTimeEvery);
    if (DataManager::instance->Is_HotTime) Template::Of("HotTime_Character").Make(object());
  }
}

Routine MainManager::Creation() {
  while (true) {
    co_await RealSeconds(kMageEvery);
    Template::Of("법사캐릭터").Make(object()).Get<MageAnimation>()->Setting(StartPos, EndPos);
  }
}
