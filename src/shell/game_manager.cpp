#include "shell/game_manager.h"

#include "engine/motion/tween.h"
#include "engine/widgets/by_hand.h"
#include "engine/widgets/second_tap.h"
#include "engine/widgets/ui.h"
#include "server/charts/chart.h"
#include "shell/damage_text.h"
#include "shell/error_popup.h"
#include "shell/hooks.h"
#include "shell/local_data.h"
#include "shell/on_top.h"
#include "shell/popup.h"
#include "shell/scene_view.h"
#include "shell/sound_manager.h"
#include "shell/texts_of.h"

using namespace engine;

GameManager* GameManager::instance = nullptr;

GameManager::GameManager() {
  if (instance) return;
  instance = this;
  FillUnaskedCharts();
}

GameManager::~GameManager() {
  if (instance == this) instance = nullptr;
}

std::string GameManager::Get_InfoPopUp(InfoType kind) {
  const std::string text = TextsOf{LocalTableType::알림팝업}(EnumName(kind));
  return text.empty() ? "내용이 없습니다." : text;
}

const std::string& GameManager::EnumText(std::string_view type, std::string_view name) {
  // The one table that isn't named like its enumeration.
  if (type == "모험가_등급") type = "SwordsmanRank";
  return Texts::Get().Find("enum_" + std::string(type), name);
}

namespace {

constexpr float kFadeTime = 2;  // seconds of a fade in each direction

// What the hub does in the world: the fades and the back key.
struct Hub : Component {
  Object* veil = nullptr;
  Ref<Object> main_ui;
  bool back_held = false, goes_back = false;

  void Created() override {
    object().NewChild("FadeInout", [&](Object& canvas) {
      canvas.SetSpace(Space::Canvas);
      canvas.SetOrder(Layer::Fade, 0);
      PanelLook black{.top = {0, 0, 0, 1}, .bottom = {0, 0, 0, 1}};
      veil = &Ui(canvas, {}).Panel(black, {.fill = true})->object();
      veil->alpha = 0;
    });
    WhileShown(Game().Of<LocalData>().Is_DamageTextOff, [](bool off) {
      constexpr uint32_t kDamageTexts = 1 << kDamageTextGroup;
      uint32_t& groups = World::Get().camera.groups;
      groups = off ? groups & ~kDamageTexts : groups | kDamageTexts;
    });
    // Every deed and every yes needs a tap. Nobody has followed the key before, so a field that it leaves still has it.
    WhileShown(World::Get().touch.Confirmed, [this] {
      if (World::Get().touch.wants_keyboard || veil->alpha > 0) return;
      if (Button* ok = FindWayOut(true)) Press(*ok);
    });
  }

  void Frame() override {
    World& world = World::Get();
    const bool was_held = std::exchange(back_held, world.touch.back_held);
    goes_back |= back_held && !was_held && !world.input_rests;
    if (veil->alpha > 0) return;  // however faint, it would take the touches that are meant for the popup
    if (std::exchange(goes_back, false)) GoBack();
  }

  void LateFrame() override { SoundManager::TellNews(); }

  static void GoBack() {
    if (Button* out = FindWayOut()) return Press(*out);
    if (ShownError()) return;  // the question would lie below it
    const Object* popup = PopupManager::Top();
    const auto comes_soon = [](const WayOut* out) { return out->object().Parent()->IsVisible(); };
    if (popup && std::ranges::any_of(popup->GetAllBelow<WayOut>(true), comes_soon)) return;
    if (!SecondTap::Hears(nullptr)) return;
    const ByHand hand;
    PopupManager::Open_PopUP("게임종료");
  }
  // By a key, which was meant for what he had seen, as a tap is.
  static void Press(Button& button) {
    if (SecondTap::Hears(&button)) button.Click();
  }

  Routine Fade(float from, float to) {
    for (float time = 0; time < kFadeTime; time += kFrameTime) {
      veil->alpha = std::lerp(from, to, time / kFadeTime);
      SoundManager::BGM_SetVolume(1 - veil->alpha);
      co_await NextFrame();
    }
    veil->alpha = to;
    SoundManager::BGM_SetVolume(1 - to);
  }

  Routine ChangeScene(std::string scene, std::function<void()> at_end) {
    World& world = World::Get();
    world.input_rests = true;
    PopupManager::Clear_PopUp();
    SoundManager::Effect_Stop_Looping();
    world.SetTimeScale(0);  // a fight that is left is neither won nor lost any more
    co_await Fade(veil->alpha, 1);
    const bool again = world.SceneName() == scene;
    world.LoadScene(scene);
    world.SetTimeScale(1);
    co_await NextFrame();
    const auto* own = world.Find<SceneView>();
    const SceneView::Look view = own ? own->look : SceneView::Look{};
    world.camera.size = view.zoom;
    // The main interface is made once, when the first scene after the start is there.
    if (!main_ui) main_ui = &Template::Of("MainUI").Make(world.Kept());
    if (main_ui) main_ui->Show(view.interface_shown);
    if (!again) SoundManager::BGM_Play(GameManager::SceneMusic(scene));  // else a ladder repeats its first bars
    world.input_rests = false;
    co_await Fade(1, 0);
    at_end();
  }

  static Hub& Get() {
    Hub* hub = World::Get().Kept().GetBelow<Hub>(true);
    if (!hub) throw std::logic_error("the game has not started");
    return *hub;
  }
};

}  // namespace

void GameManager::Start() { World::Get().Kept().NewChild("GameManager").Add<Hub>(); }

std::string GameManager::SceneMusic(const std::string& scene) {
  if (const auto* view = World::Get().Find<SceneView>(); view && view->look.music) return view->look.music;
  return scene == "MainScene" ? LocalData::BGMIndexToSceneName(instance->Of<LocalData>().BGM_Selected) : scene;
}

void GameManager::InStartFadeAnim(const std::string& scene) {
  if (isPlaying) return;
  isPlaying = true;
  Hub& hub = Hub::Get();
  hub.Start(hub.ChangeScene(scene, [this] {
    isPlaying = false;
    AfterSceneChange::Run();
  }));
}
