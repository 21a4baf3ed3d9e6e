#include "growth/arcana/arcana_stat.h"

#include "battle/effects.h"
#include "battle/hero/player_base_stat.h"
#include "battle/hero/rig.h"
#include "battle/monsters/create_monster.h"
#include "engine/base/random.h"
#include "engine/motion/tween.h"
#include "growth/arcana/card_widget.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"
#include "shell/sound_manager.h"

// The equipped card in a fight: it flies in, becomes its figure, acts and leaves.

using namespace engine;
using namespace 아르카나;

namespace {

constexpr float kFlightSeconds = 0.6f, kSecondsToAct = 0.4f, kSecondsToLeave = 0.5f;
constexpr Vec2 kFigurePlace{0.1f, 1.9f};  // in the air between the fighters, below their numbers
constexpr Vec2 kCardFrom{6, 6}, kCardTo{0, 1.4f};
constexpr float kFigureSize = 0.7f;
constexpr int kHermitsEvasion = 50;

// How a card's effect moves: up from the hero's feet, around him, down on the monster, or out of it.
enum class Motion { Rises, Guards, Falls, Bursts };

struct CardLook {
  Current_Costume costume;  // hair, eyes, top, bottom, weapon
  Motion motion;
  const char* picture;
  uint32_t color;
};

// By card.
const std::array<CardLook, Arcana::kCards> kLooks{{
    {{0, 2, 12, 7, 4}, Motion::Rises, "🍃", 0x8effa0},              // 나그네
    {{34, 5, 8, 19, 30}, Motion::Bursts, "🔥", 0xff8a3c},           // 마술사
    {{6, 1, 20, 9, 2}, Motion::Guards, "💧", 0x8fd8ff},             // 여자교황
    {{5, 4, 22, 28, 37}, Motion::Rises, "🌹", 0xff7ab8},            // 황후
    {{1, 6, 49, 13, 1}, Motion::Falls, "⚡", 0xffd75a},             // 황제
    {{48, 0, 20, 9, 6}, Motion::Falls, "🗝️", 0xfff3b0},             // 교황
    {{12, 4, 22, 9, 55}, Motion::Bursts, "💖", 0xff7ab8},           // 연인
    {{3, 3, 1, 4, 3}, Motion::Bursts, "🪨", 0xd8b078},              // 전차
    {{4, 1, 25, 1, 0}, Motion::Falls, "⚔️", 0xb8d8ff},               // 정의
    {{55, 7, 14, 3, 26}, Motion::Guards, "🏮", 0xffb060},           // 은둔자
    {{15, 5, 8, 10, 5}, Motion::Bursts, "arcana/wheel", 0xc79bff},  // 운명의굴레
    {{10, 6, 11, 2, 23}, Motion::Rises, "💪", 0xff6a5a},            // 힘
    {{2, 4, 39, 27, 72}, Motion::Bursts, "🦇", 0xd04a6a},           // 매달린남자
    {{27, 4, 14, 27, 59}, Motion::Falls, "💀", 0x9a7ad8},           // 죽음
    {{7, 7, 38, 16, 29}, Motion::Rises, "✨", 0x7af0e0},            // 절제
}};

std::vector<EffectLook> EffectOf(const CardLook& look) {
  const Color color = Color::Hex(look.color);
  EffectLook things{.picture = look.picture, .count = 12, .life = 0.8f, .speed = 6, .size = 0.75f, .end_size = 0.45f};
  switch (look.motion) {
    case Motion::Rises:
      things.seconds = 0.5f, things.speed = 3.5f, things.spread = 20, things.area = 0.9f;
      return {Bloom("effects/aura", color, 3, 4, 0.9f), things};
    case Motion::Guards:
      things.speed = 2, things.area = 0.8f, things.life = 1.4f;
      return {Bloom("effects/glow", color, 4.4f, 4, 2), Bloom("effects/ring", color, 3.8f, 3.4f, 2), things};
    case Motion::Falls:
      things.seconds = 0.4f, things.angle = 270, things.spread = 10, things.gravity = 14, things.area = 1;
      things.life = 0.5f;
      return {Bloom("effects/glow", color, 2, 5, 0.8f), things};
    case Motion::Bursts:
      things.spin = 200;
      return {Bloom("effects/ring", color, 1, 5, 0.5f), Bloom("effects/glow", color, 4.5f, 2, 0.7f), things};
  }
  return {};
}

class Arcana_Animation : public Component {
 public:
  Arcana_Animation(ArcanaStat& stat, const HeldCard& card)
      : arcanaStat(&stat), card_(card), values_(card.Info().발동효과(card.각성도계산하기())) {}

  void Shown() override { Start(Visit()); }
  // A buff that lasts only while he stands there ends with him, however he goes.
  void Hidden() override { TakeBack(); }

  void Frame() override {
    if (!rig_) return;
    const auto breath = static_cast<float>(std::sin(World::Get().GameTime() * 4));
    RigPose pose{.lift = 0.12f + 0.08f * breath};
    if (casting_) pose.lean = -6, pose.left_arm = -70, pose.right_arm = 140 + 6 * breath, pose.blade = 12;
    rig_->Hold(pose);
  }

 private:
  const CardLook& Look() const { return kLooks[card_.Info().Index()]; }
  int Value(size_t index) const { return static_cast<int>(values_.at(index)); }
  PlayerBaseStat* Hero() const { return arcanaStat ? arcanaStat->Get<PlayerBaseStat>() : nullptr; }
  Monster* Target() const { return monster && !monster->Is_Success ? monster.Get() : nullptr; }

  Routine Visit() {
    co_await FlyIn();
    Create();
    co_await Seconds(kSecondsToAct);
    if (Hero()) {
      ShowEffect();
      co_await Act();
    }
    Tween::FadeTo(object(), 0, kSecondsToLeave / 3).Delay(kSecondsToLeave * 2 / 3).Play();
    co_await Seconds(kSecondsToLeave);
    object().Destroy();
  }

  Routine FlyIn() {
    Image *paper = nullptr, *emblem = nullptr;
    Object& card = object().NewChild("ArcanaCard", [&](Object& made) {
      made.SetOrder(Layer::Unit, 820);
      made.position = kCardFrom;
      made.rotation = 200;
      paper = &made.Add<Image>(CardBack(), Vec2{1.6f, 0});
      Object& on_it = made.NewChild();
      on_it.position.y = 0.2f;
      emblem = &on_it.Add<Image>(Picture(), Vec2{0.9f, 0});
    });
    const auto turned = [this, paper, emblem] {
      paper->Set(FaceOf(card_.Info().등급));
      emblem->Set(EmblemOf(card_.이름));
    };
    Tween::MoveTo(card, kCardTo, kFlightSeconds / 2).With(Tween::TurnTo(card, 0, kFlightSeconds / 2)).Play();
    Tween::Flip(card, turned, kFlightSeconds / 3).Delay(kFlightSeconds / 3).Play();
    co_await Seconds(kFlightSeconds);
    card.Destroy();
  }

  void Create() {
    const Color color = GradeColor(RarityOf(card_.Info().등급));
    const Vec2 middle = object().WorldPosition() + kCardTo;
    monster = CreateMonster::Current();
    object().NewChild("halo", [&](Object& halo) {
      halo.position = {0, 1.4f};
      halo.Add<Image>("effects/glow", Vec2{4, 4}).look.tint = color.WithAlpha(0.8f);
    });
    object().NewChild("circle").Add<Image>("arcana/circle", Vec2{2.2f, 0.6f});
    object().NewChild("emblem", [&](Object& emblem) {
      emblem.position = {0.3f, 2.8f};
      emblem.Add<Image>(EmblemOf(card_.이름), Vec2{0.8f, 0});
    });
    rig_ = &Rigmar_SpriteList::Make(object());
    rig_->Get_Costume(Look().costume);
    rig_->object().scale = {kFigureSize, kFigureSize};
    rig_->easing = 0.15f;
    PlayOnce({Bloom("effects/ring", color, 1, 4.5f, 0.4f), Sparks(color, 14, 7)}, middle);
    GameManager::CreateDmgText(GameManager::EnumToString(card_.이름), object().WorldPosition(), Dmage_Type::PVE_Blue);
  }

  void ShowEffect() {
    casting_ = true;
    rig_->Leave();
    SoundManager::Effect_Play(Sword_Sound::격준비);
    const Motion motion = Look().motion;
    if (motion == Motion::Rises || motion == Motion::Guards) {
      PlayOnce(EffectOf(Look()), Hero()->rig->BodyPos());
    } else if (Target()) {
      PlayOnce(EffectOf(Look()), Target()->CenterPositon() + Vec2{0, motion == Motion::Falls ? 2.4f : 0});
    }
  }

  // Adds to one of the hero's modifiers until the routine ends.
  void Lend(int ArcanaStat::* modifier, int amount) {
    (*arcanaStat).*modifier += amount;
    lent_.emplace_back(modifier, amount);
  }
  void TakeBack() {
    if (!arcanaStat) return;
    for (const auto& [modifier, amount] : std::exchange(lent_, {})) (*arcanaStat).*modifier -= amount;
    if (card_.이름 == 카드이름::여자교황) arcanaStat->피해무효버프 = false;
  }

  // Gathers what is dealt for some seconds, and then deals a share of it `hits` times.
  Routine Gather(float seconds, int percent, 축적데미지타입 whose, int hits) {
    if (!Target()) co_return;
    Target()->데미지축적계산(seconds);
    co_await Seconds(seconds);
    if (!Target()) co_return;
    ShowEffect();
    Target()->아르카나_축적데미지피해(percent, whose, hits);
  }

  void Cut(float percent, 퍼센트데미지타입 of = 퍼센트데미지타입::현재) {
    if (Target()) Target()->아르카나_현재최대HP데미지(percent, of);
  }

  Routine Act() {
    using enum 카드이름;
    using enum 축적데미지타입;
    ArcanaStat& stat = *arcanaStat;  // neither is used after a wait
    PlayerBaseStat& hero = *Hero();
    switch (card_.이름) {
      case 없음:
        break;
      case 나그네:
        stat.공격력효율증가 += Value(1);
        break;
      case 마술사:
        co_await Gather(5, Value(0), 모험가, 2);
        break;
      case 여자교황: {
        float& left = stat.적의현재공격력감소;
        left = std::max((left == 0 ? 100 : left) * (100 - values_[1]) / 100, 1.f);
        stat.피해무효버프 = true;
        co_await Seconds(2);
        break;
      }
      case 황후: {
        const size_t gift = Chance("arcana effects").Range(size_t{0}, values_.size());
        *std::array{&stat.가하는피해량증가, &stat.공격력효율증가, &stat.치명타피해량효율증가}.at(gift) += Value(gift);
        break;
      }
      case 황제:
        Chance("arcana effects").Range(0, 2) == 0 ? Cut(values_[0]) : Cut(values_[1], 퍼센트데미지타입::최대);
        break;
      case 교황:
        Lend(&ArcanaStat::적의받는모든피해증가, Value(1));
        co_await Seconds(4);
        break;
      case 연인:
        co_await Gather(8, Value(0), 통합, 1);
        break;
      case 전차:
        co_await Gather(6, Value(0), 용병, 1);
        break;
      case 정의:
        co_await Gather(3, Value(0), 모험가, 3);
        break;
      case 은둔자:
        stat.치명타피해량효율증가 += Value(1);
        stat.회피율증가 += kHermitsEvasion;
        break;
      case 운명의굴레:
        // A hero who has no health in his scene has lost none.
        if (hero.MaxHealth == 0) break;
        Cut((1 - Publiclibrary::Change_BigIntegerToFloat(hero.Health, hero.MaxHealth)) * values_[0] * 100);
        break;
      case 힘:
        Lend(&ArcanaStat::적의공격력감소, Value(2));
        Lend(&ArcanaStat::공격력효율증가, Value(3));
        co_await Seconds(values_[1]);
        break;
      case 매달린남자:
        if (!Target()) break;
        if (const BigInteger price = PercentOf(hero.MaxHealth, Value(0)); price > 0) {
          GameManager::CreateDmgText(price, hero.slider_Canvas(), Dmage_Type::최대HP데미지);
          hero.Health -= price;
        }
        Cut(values_[1]);
        break;
      case 죽음:
        co_await Gather(7, Value(1), 모험가, 1);
        Cut(values_[2]);
        break;
      case 절제:
        if (!Target()) break;
        if (*Target()->Health * 2 > Target()->MaxHealth) {
          stat.치명타피해량효율증가 += Value(0);
        } else {
          stat.공격력효율증가 += Value(1);
        }
        break;
    }
    TakeBack();
  }

  const Ref<ArcanaStat> arcanaStat;
  const HeldCard card_;
  const std::vector<float> values_;  // see the table of the cards
  Ref<Monster> monster;              // whom he found when he came
  Rigmar_SpriteList* rig_ = nullptr;
  std::vector<std::pair<int ArcanaStat::*, int>> lent_;
  bool casting_ = false;
};

}  // namespace

void ArcanaStat::Created() {
  WhileShown(아르카나관리이벤트, [this](bool runs) {
    아르카나카드발동_routine.Stop();
    const HeldCard card = HeldCard::Equipped();
    if (runs && card) 아르카나카드발동_routine = Start(아르카나카드등장함수(card.카드별발동주기()));
  });
}

void ArcanaStat::Face(const Opponent& opponent) {
  const Affinity affinity = 속성타입관계공식(opponent);
  상성관계도_가하는피해량 = affinity.가하는피해량증가;
  상성관계도_적에게받는피해량증가 = affinity.받는피해량증가;
}

Routine ArcanaStat::아르카나카드등장함수(int Timer) {
  while (true) {
    co_await Until([this] { return !아르카나쿨타임대기시간(); });
    co_await Seconds(Timer);
    const HeldCard card = HeldCard::Equipped();
    if (!card) co_return;
    visitor_ = &World::Get().Scene().NewChild("arcana", [&](Object& visitor) {
      visitor.position = kFigurePlace;
      visitor.SetOrder(Layer::Unit, 6);
      visitor.Add<Arcana_Animation>(*this, card);
    });
  }
}

float ArcanaStat::Get_아르카나패시브_가하는피해량() const {
  return HeldCard::Equipped().DamageRaise(상성관계도_가하는피해량, 가하는피해량증가);
}
