#include "engine/objects/world.h"
#include "engine/widgets/ui.h"
#include "shell/game_manager.h"
#include "shell/labels.h"
#include "shell/object_pooler.h"
#include "shell/popup.h"
#include "shell/public_library.h"
#include "shell/sound_manager.h"
#include "shell/texts_of.h"

using namespace engine;

namespace {

constexpr float kHeight = 58;
constexpr float kBelowQuests = 311, kBelowTimer = 352;  // both above the fight
constexpr int kToasts = 6;

// One line of goods that came in. It stands where nothing is read or looked at: below the quests, or above the popup
// that is open, also when that opens or closes meanwhile. A new one moves the others on.
struct Toast : UI_Abstract {
  Toast() : UI_Abstract(2.6f) {}
  Part<Image> InfoImage;
  Part<Text> InfoText;
  Part<Object> line;
  int place = 0;
  float first = 0, step = 0, below = kBelowQuests;

  void Shown() override {
    UI_Abstract::Shown();
    below = World::Get().FindName("Boss_Timer") ? kBelowTimer : kBelowQuests;
    FindPlace();
    for (Toast* other : object().Parent()->GetAllBelow<Toast>()) {
      if (other != this) other->place += 1;
    }
    place = 0;
    line->position = {0, first};
    line->alpha = 1;
    line->scale = {0.6f, 0.6f};
    flight = Tween::ScaleTo(*line, {1, 1}, 0.2f, Ease::OutBack).Then(Tween::FadeTo(*line, 0, 0.3f).Delay(2)).Play();
  }
  void FindPlace() {
    Object* popup = PopupManager::Top();
    object().SetOrder(Layer::PoPUp, popup ? 900 : 0);  // a boss fight's banner has the same place, and goes sooner
    const float room = popup ? popup->GetRect().y : 0;
    first = popup ? std::max(room, kHeight) - kHeight : below;
    step = room > 3 * kHeight ? -kHeight : kHeight;
  }
  void Frame() override {
    FindPlace();
    const float aim = first + step * static_cast<float>(place);
    if (aim < 0) return object().Hide();  // there is no more room above the popup
    line->position.y = std::lerp(line->position.y, aim, 0.25f);
  }
};

const Pool kGoods("재화획득", kToasts, [](Object& object) {
  object.SetSpace(Space::Canvas);
  Toast& toast = object.Add<Toast>();
  Ui ui(object, {});
  PanelLook look = theme::kHeader;
  look.radius = 28;
  const Box box{
      .height = kHeight - 6, .flow = Flow::Row, .gap = 10, .padding = {22, 4}, .anchor = {0.5f, 0}, .offset = {0, 3}};
  Panel* line = ui.Panel(look, box, [&] {
    toast.InfoImage = ui.Image({}, {.width = 42, .height = 42});
    toast.InfoText = ui.Text({}, theme::kBody);
  });
  line->touchable = false;
  toast.line = &line->object();
});

}  // namespace

void UI_Material::Tell(const Picture& picture, const std::string& gain) {
  Toast& toast = *ObjectPooler::SpawnFromPool("재화획득").Get<Toast>();
  toast.InfoImage->Set(picture);
  toast.InfoText->Set(gain);
}

void UI_Material::Show(const BigInteger& amount, Reword kind) {
  SoundManager::Effect_Play(System_Type::재화획득);
  Tell(GameManager::Reword_EnumToImg(kind),
       TextsOf{"재화획득"}("아이템획득", Publiclibrary::Change_Unit(amount), GameManager::EnumToString(kind)));
}

void UI_Material::MakeRoomForTimer() {
  for (Toast* toast : World::Get().FindAll<Toast>()) toast->below = kBelowTimer;
}

void UI_Material::ShowUnlessReading(const BigInteger& amount, Reword kind) {
  if (!PopupManager::Top()) Show(amount, kind);
}
