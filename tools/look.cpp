#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/drawing/bitmap.h"
#include "engine/objects/template.h"
#include "shell/local_data.h"
#include "shell/popup.h"
#include "workbench.h"

using namespace engine;

namespace {

constexpr double kSettle = 0.6;  // seconds until a popup stands still
constexpr double kSceneStart = 3;
constexpr double kTouch = 0.1;
constexpr double kFrameStep = 0.1;
constexpr int kInARow = 4;

// A game as a new player finds it, or as the player in a folder left it; made anew for each picture, so that none
// depends on another.
struct Stand {
  Clock clock{ServerTime(2026, 3, 2, 12).ToUtc()};
  GameManager game;
  DataManager data;
  World world{clock};

  Stand() {
    Chance().Seed(1);
    game.Start();
    SignIn(data);
    data.LoadAtOnce();
    game.localData->Is_OldLogin = true;  // the title selects the language by this
    game.localData->SelectLanguage = static_cast<int>(Texts::Get().Selected());
    game.localData->Is_Push_First = true;  // no questions
  }

  void Wait(double seconds) {
    for (double time = 0; time < seconds; time += kFrameTime) world.Frame();
  }

  void Show(const Template& made) {
    if (made.GetKind() == Template::Kind::Scene) {
      if (made.Name() == "LoadingScene") {
        world.LoadScene(made.Name());
      } else {
        game.InStartFadeAnim(made.Name());  // which brings the main interface
        while (game.IsChangingScene()) world.Frame();
      }
      Wait(kSceneStart);
      PopupManager::AllClose_PopUp();
      return Wait(kSettle);
    }
    Object* object = nullptr;
    if (made.GetKind() == Template::Kind::Popup) {
      object = &PopupManager::Open_PopUP_WithObj(made.Name());
    } else {
      world.Scene().NewChild("", [&](Object& canvas) {
        canvas.SetSpace(Space::Canvas);
        object = &made.Make(canvas);
      });
    }
    made.FillExample(*object);
    Wait(kSettle);
  }
};

std::vector<int> Numbers(const std::string& text) {
  std::vector<int> numbers;
  std::istringstream parts(text);
  for (std::string part; std::getline(parts, part, ',');) numbers.push_back(std::stoi(part));
  return numbers;
}

void Tap(Stand& stand, const std::string& places) {
  const std::vector<int> numbers = Numbers(places);
  for (size_t i = 0; i + 1 < numbers.size(); i += 2) {
    const Vec2 place{static_cast<float>(numbers[i]), static_cast<float>(numbers[i + 1])};
    stand.world.touch.Press(place);
    stand.Wait(kTouch);
    stand.world.touch.Release(place);
    stand.Wait(kSettle);
  }
}

// The frames side by side at half their size, of the whole screen or of one area.
Bitmap Film(App& app, Stand& stand, const Arguments& arguments) {
  std::vector<int> area = Numbers(arguments.Text("area"));
  if (area.size() != 4) area = {0, 0, static_cast<int>(kScreen.x), static_cast<int>(kScreen.y)};
  const int frames = static_cast<int>(arguments.Number("frames", 1));
  const int width = area[2] / 2, height = area[3] / 2;
  Bitmap film((width + 6) * std::min(frames, kInARow), (height + 6) * ((frames + kInARow - 1) / kInARow));
  for (int i = 0; i < frames; ++i) {
    app.Draw();
    Bitmap part(area[2], area[3]);
    part.Put(app.painter().Read(), -area[0], -area[1]);
    film.Put(part.Resized(width, height), (width + 6) * (i % kInARow), (height + 6) * (i / kInARow));
    stand.Wait(arguments.Number("every", kFrameStep));
  }
  return film;
}

}  // namespace

int Look(const Arguments& arguments) {
  std::vector<std::string> names = arguments.words;
  if (names == std::vector<std::string>{"all"}) {
    names.clear();
    for (const auto& [name, made] : Template::All()) {
      if (made->GetKind() != Template::Kind::Thing) names.push_back(name);
    }
  }
  if (names.empty()) {
    for (const auto& [name, made] : Template::All()) std::cout << name << '\n';
    return 0;
  }
  const bool english = arguments.Text("lang") == "en";
  Texts::Get().Select(english ? Texts::Language::English : Texts::Language::Korean);
  const std::filesystem::path folder = arguments.Text("out", "out");
  std::filesystem::create_directories(folder);
  for (const std::string& name : names) {
    const Template& made = Template::Of(name);
    const DataFolder data(arguments, DataFolder::Given::Copied);
    Stand stand;
    App app(stand.world, {.title = name});
    stand.Show(made);
    const std::filesystem::path file = folder / (name + (english ? "_en.png" : ".png"));
    Tap(stand, arguments.Text("tap"));
    stand.Wait(arguments.Number("wait", 0));
    if (arguments.Has("frames")) {
      Film(app, stand, arguments).SavePng(file);
    } else {
      app.Save(file);
    }
    std::cout << file.string() << '\n';
  }
  return ErrorCount() == 0 ? 0 : 1;
}
