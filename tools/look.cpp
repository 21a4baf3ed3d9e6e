#include "battle/hero/player_base_stat.h"
#include "battle/hero/rig.h"
#include "battle/monsters/create_monster.h"
#include "battle/run/contents_manager.h"
#include "battle/stage/main_scene.h"
#include "covered_faces.h"
#include "engine/base/log.h"
#include "engine/base/numbers.h"
#include "engine/drawing/bitmap.h"
#include "engine/objects/app.h"
#include "engine/objects/template.h"
#include "events/minigames/war/battle_view.h"
#include "growth/mercenaries/mercenary_state.h"
#include "modes/arena/pve_class.h"
#include "player/player_info.h"
#include "shell/local_data.h"
#include "stand/scripted_game.h"
#include "workbench.h"

using namespace engine;

namespace {

constexpr double kSettle = 0.6;  // seconds until a popup stands still
constexpr double kSceneStart = 3;
constexpr double kTouch = 0.1;
constexpr double kFrameStep = 0.1;
constexpr int kInARow = 4, kOnASheet = 8, kFramesInARow = 5;
constexpr int kGap = 6, kLabelHeight = 56;

// One picture to be taken.
struct Shot {
  std::string name, player;
  Texts::Language language;

  bool English() const { return language == Texts::Language::English; }
  std::string File() const { return name + (player == "new" ? "" : "_" + player) + (English() ? "_en" : "") + ".png"; }
  std::string Label() const { return name + " · " + player + (English() ? " · en" : " · ko"); }
};

std::vector<Shot> Shots(const Arguments& arguments) {
  const bool all = arguments.words == std::vector<std::string>{"all"};
  const std::vector<std::string> players = arguments.Has("film") ? std::vector<std::string>{"new", "ten-days", "late"}
                                                                 : std::vector<std::string>{"new", "late"};
  std::vector<Shot> shots;
  for (const std::string& name : all ? Stand::ScreenNames() : arguments.words) {
    for (const int player : arguments.Chosen("player", players)) {
      for (const int language : arguments.Chosen("lang", {"ko", "en"})) {
        shots.push_back({name, players[player], static_cast<Texts::Language>(language)});
      }
    }
  }
  return shots;
}

// "10,20,30"; none for any other text.
std::vector<int> Numbers(const std::string& text) {
  if (text.find_first_not_of("0123456789,") != std::string::npos) return {};
  std::vector<int> numbers;
  std::istringstream parts(text);
  for (std::string part; std::getline(parts, part, ',');) numbers.push_back(std::stoi(part));
  return numbers;
}

// A label, or places on the screen; with "*2" at its end it is held for two seconds.
void Tap(Stand& stand, std::string what, double settle) {
  double held = kTouch;
  if (const size_t star = what.rfind('*'); star != std::string::npos && !Numbers(what.substr(star + 1)).empty()) {
    held = Numbers(what.substr(star + 1)).front();
    what.resize(star);
  }
  const std::vector<int> numbers = Numbers(what);
  if (numbers.size() < 2) {
    stand.Tap(what, static_cast<int>(std::lround(held / kFrameTime)));
    stand.Wait(settle);
  }
  for (size_t i = 0; i + 1 < numbers.size(); i += 2) {
    const Vec2 place{static_cast<float>(numbers[i]), static_cast<float>(numbers[i + 1])};
    stand.world.touch.Press(place);
    stand.Wait(held);
    stand.world.touch.Release(place);
    stand.Wait(i + 2 < numbers.size() ? kSettle : settle);
  }
  stand.WaitUntil([&] { return !stand.game.IsChangingScene(); });
}

// Pictures of one size side by side, and scaled.
Bitmap Sheet(std::span<const Bitmap> pictures, double scale, int in_a_row = kInARow) {
  const int count = static_cast<int>(pictures.size());
  const int width = static_cast<int>(pictures[0].width * scale), height = static_cast<int>(pictures[0].height * scale);
  Bitmap sheet((width + kGap) * std::min(count, in_a_row), (height + kGap) * ((count + in_a_row - 1) / in_a_row));
  std::ranges::fill(sheet.pixels, Bitmap::Pixel{128, 128, 128, 255});
  for (int i = 0; i < count; ++i) {
    sheet.Put(pictures[i].Resized(width, height), (width + kGap) * (i % in_a_row), (height + kGap) * (i / in_a_row));
  }
  return sheet;
}

// The whole screen, or the area that was asked for.
Bitmap Draw(App& app, const Arguments& arguments) {
  app.Paint();
  const std::vector<int> area = Numbers(arguments.Text("area"));
  if (area.size() != 4) return app.painter().Read();
  Bitmap part(area[2], area[3]);
  part.Put(app.painter().Read(), -area[0], -area[1]);
  return part;
}

// Goes to where a fight is, waits for the enemy, and lets the fight last: nobody falls whose end would be that of a
// run.
void BeginFight(Stand& stand, const std::string& scene) {
  constexpr double kMostSeconds = 12, kMostToChoose = 40;
  stand.StartInMainScene();
  if (scene == "MainScene") return stand.Wait(kSceneStart);
  stand.game.InStartFadeAnim(scene);
  const auto war = [&] { return stand.world.Find<BattleView>(); };
  const auto fights = [&] {
    if (stand.world.SceneName() != scene) return false;
    using 승부맞추기::Unit_FSM;
    const auto strikes = [](const Unit_FSM& unit) { return unit.state == 승부맞추기::UnitState::Attack; };
    return war() ? war()->battle() && std::ranges::any_of(war()->battle()->units, strikes) : !!CreateMonster::Current();
  };
  for (double time = 0; !fights() && time < (war() ? kMostToChoose : kMostSeconds); time += kFrameTime) stand.Frames(1);
  stand.Frames(1);
  const auto strengthen = [](auto& fighter) {
    fighter.MaxHealth *= Power(10, 300);
    fighter.Health = fighter.MaxHealth;
  };
  for (PlayerBaseStat* hero : stand.world.FindAll<PlayerBaseStat>()) strengthen(*hero);
  const ContentsManager* run = stand.world.Find<ContentsManager>();
  if (run && run->screen->boss->IsOn() && run->monster_) strengthen(*run->monster_);
  stand.WaitUntil([&] { return !stand.game.IsChangingScene(); });
}

Bitmap Strip(App& app, Stand& stand, const Arguments& arguments) {
  std::vector<Bitmap> frames;
  CoveredFaces faces;
  do {
    if (arguments.Has("film")) faces.Look(app, static_cast<double>(frames.size()) * kFrameStep);
    frames.push_back(Draw(app, arguments));
    stand.Wait(arguments.Number("every", kFrameStep));
  } while (static_cast<double>(frames.size()) < arguments.Number("frames", 1));
  std::cout << faces.Report();
  return Sheet(frames, 0.5, kFramesInARow);
}

Bitmap Labelled(const Bitmap& picture, const std::string& label, Painter& painter) {
  painter.Begin({1, 1, 1, 1});
  painter.Draw(*LayOutText(" " + label, {.size = 38, .color = {0, 0, 0, 1}, .bold = true}), Matrix());
  painter.End();
  Bitmap labelled(picture.width, kLabelHeight + picture.height);
  labelled.Put(painter.Read(), 0, 0);
  labelled.Put(picture, 0, kLabelHeight);
  return labelled;
}

// Where the player is who has played for ten days. He takes half a minute, and is kept.
std::filesystem::path TenDayPlayer() {
  constexpr double kTenDays = 10 * 24 * 3600;
  const std::filesystem::path kept = "build/ten_days", unfinished = "build/ten_days.part";
  if (std::filesystem::exists(kept)) return kept;
  std::filesystem::remove_all(unfinished);
  {
    ScriptedGame run({.data = unfinished}, ScriptedGame::Pace::ThreeVisitsADay);
    run.PlayUntil(kTenDays);
    run.Quit();
  }
  std::filesystem::rename(unfinished, kept);
  return kept;
}

// Each picture has a game of its own, so that none depends on another.
Bitmap Take(const Shot& shot, const Arguments& arguments, bool labelled) {
  const Template& made = Template::Of(shot.name);
  const std::string data = shot.player == "ten-days" ? TenDayPlayer().string() : arguments.Text("data");
  Texts::Get().Select(shot.language);
  Stand stand({.data = data, .copied = true});
  stand.SignIn(shot.player == "late" ? PlayerKind::Late : PlayerKind::New);
  if (arguments.Has("mercenary")) {
    stand.game.Of<MercenaryState>().Soldier_Current_Index = static_cast<int>(arguments.Number("mercenary", 0));
  }
  if (arguments.Has("technique")) {
    stand.game.Of<PlayerInfo>().SelectSword = static_cast<Swordsmanship>(std::lround(arguments.Number("technique", 0)));
  }
  ApplyPlayer();                                               // a player reaches every screen through the main scene
  stand.game.Of<PVEClass>().opponent = Duellist::Generated();  // or a duel, which nobody has prepared, would show twins
  App app(stand.world, {.title = shot.name});
  if (arguments.Has("film")) {
    LocalData& settings = stand.game.Of<LocalData>();
    settings.Is_DamageTextOff = false;  // the ten-day player has put out what can be
    settings.Is_AttackEffect = true;
    BeginFight(stand, shot.name);
  } else {
    stand.OpenTemplate(made);
    stand.Wait(made.GetKind() == Template::Kind::Scene ? kSceneStart : kSettle);
  }
  try {
    // A film begins with the last tap, to show what that sets moving.
    const std::vector<std::string> taps = arguments.All("tap");
    for (const std::string& tap : taps) Tap(stand, tap, arguments.Has("frames") && &tap == &taps.back() ? 0 : kSettle);
  } catch (const std::runtime_error& error) {
    LogError(shot.Label() + ": " + error.what());  // the picture shows how far it came
  }
  stand.Wait(arguments.Number("wait", 0));
  const Bitmap picture = arguments.Has("frames") ? Strip(app, stand, arguments) : Draw(app, arguments);
  return labelled ? Labelled(picture, shot.Label(), app.painter()) : picture;
}

// The scenes in which people fight.
std::vector<std::string> Fights() {
  std::vector<std::string> names;
  for (const std::string& name : Stand::ScreenNames()) {
    const Template& made = Template::Of(name);
    if (made.GetKind() != Template::Kind::Scene) continue;
    Stand stand;
    stand.SignIn();
    stand.OpenTemplate(made);
    if (stand.world.Find<Rigmar_SpriteList>()) names.push_back(name);
  }
  return names;
}

}  // namespace

int Film(Arguments arguments) {
  const std::pair<const char*, const char*> usual[]{
      {"film", ""},        {"player", "both"},        {"frames", "20"},
      {"out", "out/film"}, {"area", "0,230,720,600"},  // between the bars above and the panels below
  };
  for (const auto& [option, value] : usual) arguments.options.try_emplace(option, std::vector<std::string>{value});
  if (arguments.words.empty()) arguments.words = Fights();
  return Look(arguments);
}

int Look(const Arguments& arguments) {
  const std::vector<Shot> shots = Shots(arguments);
  if (shots.empty()) {
    for (const auto& [name, made] : Template::All()) std::cout << name << '\n';
    return 0;
  }
  const std::filesystem::path folder = arguments.Text("out", "out");
  std::filesystem::create_directories(folder);
  const auto save = [&](const Bitmap& picture, const std::string& file) {
    picture.SavePng(folder / file);
    std::cout << (folder / file).string() << '\n';
  };
  if (shots.size() == 1 || arguments.Has("apart") || arguments.Has("frames")) {
    for (const Shot& shot : shots) save(Take(shot, arguments, false), shot.File());
  } else {
    for (size_t first = 0; first < shots.size(); first += kOnASheet) {
      std::vector<Bitmap> pictures;
      for (const Shot& shot : shots | std::views::drop(first) | std::views::take(kOnASheet)) {
        pictures.push_back(Take(shot, arguments, true));
      }
      // A sheet stays within about 2,000 pixels each way.
      save(Sheet(pictures, pictures.size() <= 2 ? 1 : 0.65), shots[first].name + "_sheet.png");
    }
  }
  return ErrorCount() == 0 ? 0 : 1;
}
