#include "growth/manuals/awakening_sword.h"

#include "battle/effects.h"
#include "battle/hero/player_base_stat.h"
#include "battle/hero/rig.h"
#include "engine/base/random.h"
#include "shell/game_manager.h"

using namespace engine;
using enum ArtEffect;
using Kind = Awakening_Kind;

namespace {

bool Rolls(float chance) { return static_cast<float>(Chance("manuals").Range(0, 100)) < chance; }

}  // namespace

// --- Applying an art ---

void AwakeningSword_Class::Sword_Option_Func(Awakening_Sword Info) {
  if (Info.IsPassive()) {  // whatever level is named
    const bool learned = Get_Data({Info.kind, Awakening_Level::Lv4}).count > 0;
    (Info.kind == Kind::폭검 ? 패시브_폭검 : 패시브_환검) = learned;
    const ArtValues higher = Get_Data({Info.kind, Awakening_Level::Lv6});
    if (learned) 환검_데미지증가 += higher.Whole(환검_강화쾌_데미지증가);
  } else if (Awakening_SwordInfo::Exists(Info)) {
    const ArtValues values = applied_.emplace_back(Get_Data(Info));
    AddValues(values);
    StartRoutines(values);
  }
}

// An art adds 0 of all that it hasn't.
void AwakeningSword_Class::AddValues(const ArtValues& values) {
  격_최종데미지 += values[진보_격데미지증가];
  격_추가타격횟수 += values.Whole(진보_타격횟수추가);
  격_발동확률 += values[쾌속_격발동확률감소] + values[근본_격확률감소];
  쾌_발동확률 += values[쾌속_쾌발동확률증가] + values[강속_쾌발동확률감소];
  쾌_공격속도 += values[섬격_쾌_공격속도상승] / 100;
  벽_발동확률 += values[추격_벽발동확률증가];
  Change벽_회복량(values.Whole(추격_벽회복량));
  기본검술_최종데미지 += values[근본_검술데미지];
  기본검술_최종데미지증가비율_강속 += values[ArtEffect::강속_기본검술데미지증가];
  연격_격최종데미지증가비율 += values[연격_격데미지비율];
  모험가_최종데미지증가비율 += values[연격_모험가데미지비율];
  모험가_최종데미지_광기 += values[광기_모험가데미지증가];
  모험가_방어력 += values.Whole(광기_방어력감소);
  모험가_마법방어력 += values.Whole(광기_방어력감소);
  모험가_공격속도증가비율 += values[강속_공격속도];
  모험가_최종데미지증가비율_혈검 += values[혈검_회복시데미지증가] + values[혈검_회복시모험가최종데미지증가];
  매초모험가최종데미지증가_혈검 |= values.Has(혈검_회복시모험가최종데미지증가);
  힐 += values[혈검_힐];
  견고_받는피해감소 += values[견고_받는피해추가감소];

  if (values.art.kind == Kind::진보) {
    constexpr int kGauge = 10;
    _격_카운터체크 = true;
    격_최대카운트 = kGauge + values.Whole(진보_격카운트감소);
  }
  if (values.Has(근본_타격횟수배율)) 기본검술_현재타수곱하기 += values.Whole(근본_타격횟수배율) - 1;
  if (values.Has(근본_데미지증가)) 기본검술_근본_확률데미지증가 = values.Whole(근본_데미지증가);
  if (values.Has(추격_격데미지증가량)) 추격_ = values;
  if (values.art.kind == Kind::견고) 견고_ = values;
  if (values.Has(견고_최대HP회복량)) {
    견고_회복활성화 = true;
    견고_회복퍼센트 = values[견고_최대HP회복량];
    견고_최대발동횟수 = values.Whole(견고_회복횟수);
  }
  if (values.Has(섬격_쾌_사용횟수)) {
    constexpr int kHits = 4;
    섬격_선택 = true;
    섬격_추가타_발동횟수 += values.Whole(섬격_쾌_사용횟수);
    섬격_추가타_타격횟수 += kHits;
    쾌_추가타데미지 += values.Whole(섬격_쾌_n회_사용시_추가타);
  }
}

void AwakeningSword_Class::StartRoutines(const ArtValues& values) {
  if (values.Has(광기_공격속도증가) || values.Has(광기_모험가피해량증가)) Start(광기(values));
  if (values.Has(혈검_회복시데미지증가)) Start(혈검Lv4());
  if (values.art.kind == Kind::혈검) Start(HP_Hill());
  if (values.art.kind == Kind::강속) Start(Attack_SpeedUp());
  if (values.art.kind == Kind::혈맹) Start(혈맹(values));
  if (values.art.kind == Kind::심검) {
    심검_ = values;
    심검루틴 = Start(심검발동(values));
  }
}

double AwakeningSword_Class::모험가최종데미지_Cal() const {
  return 모험가_최종데미지_광기 + (모험가_최종데미지 + static_cast<float>(모험가_최종데미지증가_혈맹));
}

// --- The hero's moments ---

void AwakeningSword_Class::강속_기본검술데미지증가() {
  기본검술_최종데미지증가_강속 += 기본검술_최종데미지증가비율_강속;
}

bool AwakeningSword_Class::진보_카운트체크() {
  if (격_카운트 < 격_최대카운트) return ++격_카운트, false;
  Animator& animator = *Hero().animator;
  const bool reinforced = 폭검발동확률();
  if (reinforced) animator.SetFloat("ReinforceStrongAttackSpeed", 강화격_시전시간);
  animator.SetTrigger(reinforced ? "ReinforceStrongAttack" : "StrongAttack");
  격_카운트 = 0;
  return true;
}

void AwakeningSword_Class::ShowGauge() const {
  if (!_격_카운터체크) return;
  HealthBar& gauge = Gauge();
  gauge.object().Show();
  gauge.slider->SetLimits(0, static_cast<float>(*격_최대카운트));
  gauge.Set(static_cast<float>(*격_카운트));
}

// The higher level takes over by what the player himself has mastered, in the arena for both sides.
ArtValues AwakeningSword_Class::Passive(Awakening_Kind kind) const {
  const Awakening_Sword lower{kind, Awakening_Level::Lv4};
  const ArtValues higher = Get_Data({kind, Awakening_Level::Lv6});
  const bool mastered =
      Game().Of<Awakening_SwordInfo>().비급각성_강화개수(lower) == Awakening_SwordInfo::Get_MaxLevel(lower.Level);
  return mastered && higher.count > 0 ? higher : Get_Data(lower);
}

bool AwakeningSword_Class::폭검발동확률() {
  if (!패시브_폭검) return false;
  const ArtValues values = Passive(Kind::폭검);
  if (!Rolls(values[폭검_강화격발동확률])) return false;
  강화격_시전시간 = (values[폭검_강화격_시전시간감소] + 100) / 100;
  return true;
}

bool AwakeningSword_Class::환검발동확률() const {
  return 패시브_환검 && Rolls(Passive(Kind::환검)[환검_강화쾌발동확률]);
}

void AwakeningSword_Class::격발동시_연격효과() {
  모험가_최종데미지 += 모험가_최종데미지증가비율;
  격_최종데미지 += 연격_격최종데미지증가비율;
}

// Only an equipped level gathers stacks, but they earn the extra hits of every level whose number they reach.
void AwakeningSword_Class::쾌속_체크함수() {
  for (int level = std::to_underlying(Awakening_Level::Lv3); level < std::to_underlying(Awakening_Level::Lv14);
       level += 2) {
    const ArtValues any{{Kind::쾌속, Awakening_Level{level}}};
    if (쾌속_카운트 >= any.Whole(쾌속_타수증가중첩)) 쾌속_타수증가 = any.Whole(쾌속_중첩달성시_쾌타격횟수증가);
    const auto equipped = std::ranges::find(applied_, any.art, &ArtValues::art);
    if (equipped == applied_.end() || 쾌속_카운트 >= any.Whole(쾌속_최대중첩)) continue;
    ++쾌속_카운트;
    쾌_최종데미지 += (*equipped)[쾌속_쾌발동시데미지상승];
  }
}

void AwakeningSword_Class::Change벽_회복량(int change) {
  constexpr int kLowest = -10;
  _벽_회복량 = std::clamp(_벽_회복량 + change, kLowest, 0);
}

void AwakeningSword_Class::벽발동시_추격() {
  if (!추격_) return;
  Change벽_회복량(-1);
  격_최종데미지 += (*추격_)[추격_격데미지증가량];
  쾌_최종데미지 += (*추격_)[추격_쾌데미지증가량];
}

void AwakeningSword_Class::추격_발동시_데미지상승(int sword) {
  constexpr std::array kBySword{추격_격_발동시_최종데미지증가, 추격_쾌_발동시_최종데미지증가,
                                추격_벽_발동시_최종데미지증가};
  for (const ArtValues& values : applied_) 모험가_최종데미지 += values[kBySword.at(sword)];
}

void AwakeningSword_Class::견고발동() {
  constexpr float kChance = 20;
  if (!견고_ || 견고_완성) return;
  if (견고_중첩횟수 >= 견고_->Whole(견고_최대중첩)) {
    견고_완성 = true;
    모험가_받는피해추가감소 += 견고_받는피해감소;
  } else if (Rolls(kChance + 바람빛어둠_견고발동확률증가)) {
    모험가_방어력 += 견고_->Whole(견고_방어력증가);
    ++견고_중첩횟수;
    PlayEffect(BattleEffect::견고_Effect, Hero().rig->BodyPos());
  }
}

bool SurviveHit(AwakeningSword_Class& arts, PlayerBaseStat& hero) {
  constexpr int kLastStand = 15;  // percent
  arts.견고발동();
  if (!arts.견고_회복활성화 || arts.견고_회복발동횟수 >= arts.견고_최대발동횟수 ||
      *hero.Health * 100 >= hero.MaxHealth * kLastStand) {
    return false;
  }
  hero.Health += PercentOf(hero.MaxHealth, arts.견고_회복퍼센트);
  ++arts.견고_회복발동횟수;
  return true;
}

// --- What acts by time or by his health ---

PlayerBaseStat& AwakeningSword_Class::Hero() const { return *Part<PlayerBaseStat>(Get<PlayerBaseStat>()); }

int AwakeningSword_Class::HealthLeft() const {
  const PlayerBaseStat& hero = Hero();
  if (hero.MaxHealth <= 0 || *hero.Health >= hero.MaxHealth) return kFullHealth;
  return static_cast<int>(*hero.Health * kFullHealth / hero.MaxHealth);
}

bool AwakeningSword_Class::MayHeal() const { return Hero().MaxHealth == 0 || *Hero().Health > 0; }

Routine AwakeningSword_Class::HealthFallsTo(int left) const {
  do {
    co_await RealSeconds(0.1);
  } while (HealthLeft() > left);
}

Routine AwakeningSword_Class::HP_Hill() {
  PlayerBaseStat& hero = Hero();
  while (true) {
    co_await Seconds(1 - 불물어둠_회복주기감소);
    if (!MayHeal()) continue;
    if (매초모험가최종데미지증가_혈검) 모험가_최종데미지 += 모험가_최종데미지증가비율_혈검;
    Healed();
    const BigInteger healed = PercentOf(hero.MaxHealth, 힐);
    if (healed == 0) continue;
    hero.Health = std::min(BigInteger(*hero.Health + healed), hero.MaxHealth);
    ShowHealing();
    GameManager::CreateDmgText(healed, hero.slider_Canvas() + Vec2{0, 0.6f}, Dmage_Type::Hill);
  }
}

Routine AwakeningSword_Class::혈검Lv4() {
  constexpr int kLastStand = 1'500;
  co_await HealthFallsTo(kLastStand);
  if (!MayHeal()) co_return;
  Hero().Health = Hero().MaxHealth / 2;
  ShowHealing();
  모험가_최종데미지 += 모험가_최종데미지증가비율_혈검;
}

Routine AwakeningSword_Class::심검발동(ArtValues values) {
  const bool by_glyphs = values.Has(심검_피해량증가);  // they leave the first level alone
  co_await Seconds(values[심검_발동시간] - (by_glyphs ? 불물바람_발동시간감소 : 0));
  PlayEffect(BattleEffect::심검_Effect, Hero().rig->BodyPos());
  모험가_최종데미지 += values[심검_최종데미지];
  모험가_피해량증가 += (불물대지_모험가피해량효율 + 100) * values[심검_피해량증가] / 100;
  const float factor = 1 + (불물바람_방어력감소효율 + 불물대지_방어력감소효율) / 100;
  LowerEnemyArmor(-values[심검_방어력감소] * factor, -values[심검_마법방어력감소] * factor);
}

void AwakeningSword_Class::심검다시시작() {
  if (!심검루틴.Running()) return;
  심검루틴.Stop();
  심검루틴 = Start(심검발동(*심검_));
}

Routine AwakeningSword_Class::혈맹(ArtValues values) {
  PlayerBaseStat& hero = Hero();
  if (values.Has(혈맹_체력감소)) {
    constexpr int kGains = 15, kSecondsBetween = 5;
    // The price follows the player's own upgrades, in the arena too.
    const ArtValues owned{values.art, Game().Of<Awakening_SwordInfo>().비급각성_강화개수(values.art)};
    hero.Health += PercentOf(hero.MaxHealth, owned.Whole(혈맹_체력감소));
    for (int i = 0; i < kGains; ++i) {
      co_await Seconds(kSecondsBetween);
      const int64_t armor = Truncate<int>(hero.Result_Aromor() + hero.Result_MagicAromor());
      모험가_최종데미지 += static_cast<float>(values.Whole(혈맹_방어력합산최종데미지) * armor / 100);
    }
    co_return;
  }
  while (true) {
    const float lost = static_cast<float>(kFullHealth - HealthLeft()) / 100;  // percent
    모험가_혈맹_공격속도 = lost * values[혈맹_공격속도증가];
    모험가_최종데미지증가_혈맹 =
        Truncate<int>(lost * values[혈맹_모험가최종데미지증가] * (불대지어둠_최종데미지상승효율증가 + 100)) / 100;
    co_await NextFrame();
  }
}

Routine AwakeningSword_Class::광기(ArtValues values) {
  constexpr int kWounded = 4'000, kSecondsOfSpeed = 6, kSecondsOfDamage = 10;
  co_await HealthFallsTo(kWounded);
  const float speed = values[광기_공격속도증가], damage = values[광기_모험가피해량증가];
  모험가_공격속도 += speed;
  모험가_피해량증가_광기 += damage;
  PlayEffect(BattleEffect::광기_Effect, Hero().rig->BodyPos());
  co_await Seconds(speed > 0 ? kSecondsOfSpeed : kSecondsOfDamage);
  모험가_공격속도 -= speed;
  모험가_피해량증가_광기 -= damage;
}

Routine AwakeningSword_Class::Attack_SpeedUp() {
  constexpr int kSteps = 11;
  for (int i = 0; i < kSteps; ++i) {
    co_await Seconds(1);
    모험가_공격속도 += 모험가_공격속도증가비율;
  }
}
