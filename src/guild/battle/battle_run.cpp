#include "battle/effects.h"
#include "battle/hero/hero_moves.h"
#include "battle/hero/technique_sounds.h"
#include "battle/run/contents_manager.h"
#include "engine/motion/tween.h"
#include "engine/objects/template.h"
#include "engine/objects/world.h"
#include "guild/battle/battle_rules.h"
#include "guild/contents/guild_contents.h"
#include "guild/screens/guild_widgets.h"
#include "shell/game_manager.h"
#include "shell/parts/grades.h"
#include "shell/parts/lines.h"
#include "shell/scene_view.h"

using namespace engine;

namespace {

constexpr Swing kSwings[]{{Swing::From::Shoulder, Swing::To::Down},  // one after another
                          {Swing::From::Knee, Swing::To::Up},
                          {Swing::From::Hip, Swing::To::Thrust},
                          {Swing::From::Sky, Swing::To::Down, .leap = 0.8f}};

constexpr float kSize = 0.62f;                      // of a fighter, to the hero
constexpr float kSpacing = 1.3f, kFrontGap = 1.4f;  // from fighter to fighter, and from the front to the middle
constexpr float kFallSeconds = 0.45f, kAttackSeconds = 0.5f;
constexpr float kRunSeconds = 1 - kFallSeconds;           // nobody takes a place before its last one is gone
constexpr float kSeenWithin = 4.5f, kNamedWithin = 3.6f;  // of the screen's middle
constexpr float kNameFollows = 0.5f;
constexpr float kFade = 0.5f;  // before that, so that nobody is cut by the screen's edge
constexpr Color kSideColors[]{Color::Hex(0x6aa8ff), Color::Hex(0xff7a6a)};

// One fighter. He only shows what the manager decides.
struct GuildBattle_Character : Component {
  enum class Move { Idle, Run, Attack, Cheer, Fall };
  GuildBattle_Character(BaseStatDatas stats, float facing) : BaseStats(stats), facing(facing) {}
  BaseStatDatas BaseStats;
  const float facing;
  Part<Rigmar_SpriteList> costumeController;
  Part<HealthBar> hpBar;
  Part<Object> nickNamePanel;

  void Begin(Move next, float seconds) {
    move_ = next;
    seconds_ = seconds;
    since_ = World::Get().GameTime();
    ++cut_;
    costumeController->Leave();
  }

  void GetDamage(int64_t damage, Dmage_Type type) {
    const Vec2 place = object().position;
    GameManager::CreateDmgText(BigInteger(BaseStats.GetDamage(damage)),
                               place + Vec2{0, type == Dmage_Type::보너스데미지 ? 3.7f : 3.2f}, type);
    PlayEffect(BattleEffect::기본공격_Hit_Effect, place + Vec2{0, 0.9f});
    costumeController->Flash(0.1f);
    hpBar->Set(static_cast<float>(BaseStats.Hp) / static_cast<float>(BaseStats.MaxHp));
  }

  void Fall() {
    Begin(Move::Fall, kFallSeconds);
    hpBar->object().Hide();
    object().SetOrder(Layer::Unit, 0);  // behind those who close up
    Tween::TurnTo(costumeController->object(), 88 * facing, 0.3f, Ease::In)
        .With(Tween::FadeTo(object(), 0, kFallSeconds, Ease::In))
        .Play();
    object().DestroyAfter(kFallSeconds);
  }

  void Frame() override {
    const float away = std::abs(object().position.x);
    costumeController->object().Show(away < kSeenWithin);
    // His name and bar go with him, but not so far that they meet his opponent's.
    const float ahead = facing * std::min(costumeController->Figure().position.x * kSize, kNameFollows);
    hpBar->object().position.x = nickNamePanel->position.x = ahead;
    nickNamePanel->Show(away < kNamedWithin && move_ != Move::Fall);
    if (move_ != Move::Fall) object().alpha = std::clamp((kSeenWithin - away) / kFade, 0.f, 1.f);
    if (away >= kSeenWithin) return;
    const auto passed = static_cast<float>(World::Get().GameTime() - since_) / seconds_;
    const float share = passed - std::floor(passed);
    costumeController->Hold(move_ == Move::Run ? RunPose(share)
                            : move_ == Move::Attack
                                ? SwingPose(kSwings[cut_ % std::size(kSwings)], std::min(passed, 1.f))
                            : move_ == Move::Cheer ? VictoryPose(share)
                            : move_ == Move::Fall  ? StunnedPose(share)
                                                   : RestingPose(share));
  }

 private:
  Move move_ = Move::Idle;
  float seconds_ = 2;
  double since_ = 0;
  int cut_ = 0;
};
using Move = GuildBattle_Character::Move;

// A guild's twenty fighters, and what the screen tells of them.
struct Line {
  bool IsBeaten() const { return fallen == std::ssize(characters); }
  GuildBattle_Character& Front() const { return *characters.at(fallen); }
  auto Standing() const { return characters | std::views::drop(fallen); }

  float facing = 1;
  std::vector<Ref<GuildBattle_Character>> characters;
  int fallen = 0;
  std::vector<Text*> memberTxts;
  Part<Slider> guildHpSlider;
};

// The two front fighters strike until one falls, and the lines close up, until one has nobody left.
struct GuildBattle_Manager : ContentsManager {
  GuildBattle_Manager() : ContentsManager({.Max_time = RunRules::kEndless, .uses_arcana = false, .has_boss = false}) {}
  Part<Scenery> background;
  Line mine{.facing = 1}, others{.facing = -1};
  int moveIndex = 0;  // how far the front has been pushed, from -2 to 1

  void Created() override {
    ContentsManager::Created();
    screen->딜미터기열기->object().Hide();
    const GuildBattle& battle = Game().Of<GuildBattle>();
    // Without a challenge, as under `./dev look`, the example guild fights.
    const GuildDatas own = battle.challengers ? *battle.challengers : *ExampleMembers();
    const GuildDatas other = battle.OtherGuildDatas ? *battle.OtherGuildDatas : own.GetAiDatas();
    Ui ui(screen->object(), {});
    ui.Row({.width = 700, .gap = 12, .across = Across::Start, .anchor = {0.5f, 0}, .offset = {0, 164}}, [&] {
      LineUp(ui, mine, own, battle.challengers ? battle.AttackSettingNames : own.DefSettings);
      LineUp(ui, others, other, other.DefSettings);
    });
  }

  void Started() override {
    ContentsManager::Started();
    Start(Fight());
  }

  void LineUp(Ui& ui, Line& line, const GuildDatas& guild, const GuildBattle::LineUp& names) {
    const std::vector<GuildMemberData> members = guild.GetSortedGuildMemberDatas(names);
    const std::vector<const SynergyData*> synergies = GetSynergyDatas(members);
    const Color color = kSideColors[&line == &others];
    float health = 0;
    ui.Panel(TintedCard(color), {.width = 344, .flow = Flow::Column, .gap = 6, .padding = 10}, [&] {
      PlainText(ui, theme::Aligned(theme::kHeading, Align::Center))->Set(guild.GuildName);
      line.guildHpSlider = ui.Bar(color, {.height = 22});
      ui.Grid(3, {.gap = 2}, [&] {
        for (const GuildMemberData& member : members) {
          const TextLook look = theme::Colored(theme::kSmall, IsOwn(member) ? theme::kGreen : theme::kWhite);
          line.memberTxts.push_back(PlainText(ui, look, {.height = 26}));
          line.memberTxts.back()->Set(member.NickName);
          AddFighter(line, member, {member, synergies}, look, color);
          health += static_cast<float>(line.characters.back()->BaseStats.MaxHp);
        }
      });
    });
    line.guildHpSlider->SetLimits(0, health);
    line.guildHpSlider->Set(health);
  }

  // The player's line begins a run behind its place.
  void AddFighter(Line& line, const GuildMemberData& member, BaseStatDatas stats, const TextLook& name, Color color) {
    const int place = static_cast<int>(line.characters.size());
    const auto build = [&](Object& object, GuildBattle_Character& fighter) {
      object.SetOrder(Layer::Unit, 100 - place);
      object.position = {
          0.5f * kSpacing - line.facing * (kFrontGap + kSpacing * static_cast<float>(place + (&line == &mine))),
          -0.25f};
      fighter.costumeController = &Rigmar_SpriteList::Make(object);
      fighter.costumeController->object().scale = {kSize * line.facing, kSize};
      fighter.costumeController->easing = 0.08f;
      fighter.costumeController->room = kFrontGap / kSize;  // each keeps to his half
      fighter.costumeController->Wear(IsOwn(member) ? OwnLook() : member.CostumeData);
      fighter.hpBar = &HealthBar::Make(object, {0, 2.15f}, color, 90);
      fighter.hpBar->object().Hide();
      fighter.nickNamePanel = &object.NewChild("name", [&](Object& plate) {
        plate.position.y = place % 2 == 0 ? 2.5f : 2.85f;
        plate.SetSpace(Space::Screen);
        Ui ui(plate, {});
        ui.Set({.width = 250, .height = 30});
        TextLook outside = name;
        outside.outline_width = theme::kOutside.outline_width;
        PlainText(ui, outside, {.fill = true})->Set(member.NickName);
      });
    };
    line.characters.emplace_back(&object().NewChild<GuildBattle_Character>("fighter", build, stats, line.facing));
  }

  Routine Fight() {
    co_await CloseUp(&mine, true);
    for (Line* first = &others; true;) {
      co_await Exchange(first, first == &mine ? &others : &mine);
      Line& loser = mine.Front().BaseStats.Hp == 0 ? mine : others;
      CharacterDeath(loser);
      if (loser.IsBeaten()) break;
      // The winner's line advances as far as the screen allows; beyond that the loser's line comes to it.
      const int pushed = std::clamp(moveIndex + (&loser == &mine ? -1 : 1), -2, 1);
      const bool advances = std::exchange(moveIndex, pushed) != pushed;
      Line* const runs = advances == (&loser == &mine) ? &others : &mine;
      co_await CloseUp(runs, advances && runs == &mine);
      first = &loser;
    }
    for (const auto& fighter : (others.IsBeaten() ? mine : others).Standing()) fighter->Begin(Move::Cheer, 0.6f);
    co_await Seconds(1);
    Player_Stage_ = others.IsBeaten() ? Player_Stage::Win : Player_Stage::Death;
  }

  Routine CloseUp(Line* line, bool scrolls) {
    co_await Seconds(kFallSeconds);
    for (const auto& fighter : line->Standing()) fighter->Begin(Move::Run, 0.5f);
    for (float left = kRunSeconds; left > 0;) {
      co_await NextFrame();
      const float step = std::min(World::Get().DeltaTime(), left);
      left -= step;
      for (const auto& fighter : line->Standing()) {
        fighter->object().position.x += line->facing * kSpacing * step / kRunSeconds;
      }
      if (scrolls) background->Scroll(0.1f * step);
    }
    for (const auto& fighter : line->Standing()) fighter->Begin(Move::Idle, 2);
  }

  // The second begins when the first has struck; from then on each strikes at his own pace.
  Routine Exchange(Line* first, Line* second) {
    GuildBattle_Character &one = first->Front(), &other = second->Front();
    one.hpBar->object().Show();
    other.hpBar->object().Show();
    const auto decided = [&] { return one.BaseStats.Hp == 0 || other.BaseStats.Hp == 0; };
    std::array attacks{Start(Attack(&one, &other, 0)),
                       Start(Attack(&other, &one, kBlow * kAttackSeconds / one.BaseStats.AttackSpeed))};
    co_await Until{decided};
    for (Routine::Handle& attack : attacks) attack.Stop();
    (one.BaseStats.Hp > 0 ? one : other).Begin(Move::Idle, 2);
  }

  static Routine Attack(GuildBattle_Character* fighter, GuildBattle_Character* target, float after) {
    const BaseStatDatas& stats = fighter->BaseStats;
    const float seconds = kAttackSeconds / stats.AttackSpeed;
    if (after > 0) co_await Seconds(after);
    while (true) {
      fighter->Begin(Move::Attack, seconds);
      co_await Seconds(kBlow * seconds);
      if (stats.Hp == 0) co_return;
      PlayStroke(Swordsmanship::더블어택);
      target->GetDamage(stats.Attack, fighter->facing > 0 ? Dmage_Type::PVE_Blue : Dmage_Type::PVE_Red);
      if (target->BaseStats.Hp > 0 && stats.RollBonusAttack())
        target->GetDamage(stats.Attack, Dmage_Type::보너스데미지);
      co_await Seconds((1 - kBlow) * seconds);
    }
  }

  static void CharacterDeath(Line& line) {
    line.guildHpSlider->Set(line.guildHpSlider->Value() - static_cast<float>(line.Front().BaseStats.MaxHp));
    line.memberTxts.at(line.fallen)->SetColor(theme::kRed);
    line.Front().Fall();
    ++line.fallen;
  }

  void GameOver(bool won) const {
    OpenGuildResult(kGuildBattle, FinishGuildBattle(GuildBattleReward(mine.fallen, others.fallen)), won);
  }
  void Success_Event() override { GameOver(true); }
  void Fail_Event() override { GameOver(false); }
};

const Template kScene(Template::Kind::Scene, "GuildBattle", [](Object& scene) {
  scene.NewChild("view").Add<SceneView>(SceneView::Look{.music = "PVE"});
  Scenery& scenery = Scenery::Make(scene, SceneryOf(kGuildBattle.row.look.place));
  scene.NewChild<GuildBattle_Manager>("manager",
                                      [&](Object&, GuildBattle_Manager& manager) { manager.background = &scenery; });
});

}  // namespace
