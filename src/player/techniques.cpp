#include "player/techniques.h"

#include "engine/base/enum_name.h"
#include "engine/base/log.h"
#include "engine/base/numbers.h"
#include "player/player_info.h"
#include "player/stats/calculate_manager.h"
#include "server/play.h"
#include "shell/game_manager.h"
#include "shell/hooks.h"

static const AfterSceneChange kSelected([] { Game().Of<PlayerInfo>().Is_Swordsmanship_selected = false; });

PlayerTechniques::PlayerTechniques() {
  Current_Swordsmanship.SetEffect([this](Swordsmanship& technique) {
    if (IsInPlay()) Damage_Apply_Cal(technique, Game().Of<PlayerInfo>().swordsmanship_Level);
  });
  SelectSword.SetEffect([this](Swordsmanship& sword) {
    if (IsInPlay()) Effect_Apply_Cal(sword, Game().Of<PlayerInfo>().swordsmanship_Level);
  });
  for (auto* exp : {&FireExp, &WaterExp, &EarthExp, &WindExp}) {
    exp->SetEffect([this](int64_t&) { Info_Property_Get_Exp(Sum_Property_Exp()); });
  }
}

int PlayerTechniques::Sword_Data_Cal(Swordsmanship technique, int hero_level) const {
  const size_t row = std::to_underlying(technique) * kSteps;
  if (row >= sword_Structs.size() || sword_Structs[row].Interval <= 0) return 0;
  const int64_t above = int64_t{hero_level} - sword_Structs[row].Level;
  return static_cast<int>(std::clamp<int64_t>(above / sword_Structs[row].Interval, 0, kSteps - 1));
}

void PlayerTechniques::Damage_Apply_Cal(Swordsmanship technique, int hero_level) const {
  Get_Sword_Damage_Info(std::to_underlying(technique), Sword_Data_Cal(technique, hero_level));
}

void PlayerTechniques::Get_Sword_Damage_Info(int technique, int step) const {
  CalculateManager& slots = Game().Of<CalculateManager>();
  const size_t row = technique * kSteps + step;
  if (row >= sword_Structs.size()) engine::LogError("검술인덱스가 초과되었습니다.");
  slots.sword_Damage_Count = row < sword_Structs.size() ? sword_Structs[row].Count : 1;
  slots.sword_Damage_Percent = row < sword_Structs.size() ? sword_Structs[row].Percent : 100;
}

void PlayerTechniques::Effect_Apply_Cal(Swordsmanship sword, int hero_level) {
  Game().Of<CalculateManager>().sword_Effect_Step = Sword_Data_Cal(sword, hero_level);
  Info_Swordmanship_Update_Name(engine::EnumName(sword));
}

int PlayerTechniques::Get_SKillEffect(int sword) const {
  constexpr int kBasic = kBaseTechniques;
  const int learned = std::to_underlying(*Current_Swordsmanship);
  const int awakened = sword >= 1 && sword <= kBasic ? sword + 2 * kBasic : 3 * kBasic;
  const int last = std::to_underlying(Swordsmanship::불멸의트리플스탭);
  const int immortal = std::min(sword >= 1 ? sword + 4 * kBasic : last, last);
  if (learned <= 2 * kBasic) return sword;
  return sword + (learned >= awakened ? kBasic : 0) + (learned > 4 * kBasic && learned >= immortal ? kBasic : 0);
}

engine::Property<int64_t>* PlayerTechniques::ElementExp(Property_Type element) {
  switch (element) {
    case Property_Type::불:
      return &FireExp;
    case Property_Type::물:
      return &WaterExp;
    case Property_Type::대지:
      return &EarthExp;
    case Property_Type::바람:
      return &WindExp;
    default:
      return nullptr;
  }
}

int64_t PlayerTechniques::Sum_Property_Exp() const {
  int64_t sum = 0;
  for (const auto* exp : {&FireExp, &WaterExp, &EarthExp, &WindExp}) sum = engine::AddClamped(sum, *exp);
  return sum;
}

int64_t PlayerTechniques::GetType_Level(Property_Type element) {
  const auto* exp = ElementExp(element);
  return exp ? *exp / kElementLevelExp : 0;
}

int PlayerTechniques::Property_Step(Property_Type element) {
  constexpr int64_t kGrowsAt[]{20, 50, 100};  // levels
  return static_cast<int>(std::ranges::upper_bound(kGrowsAt, GetType_Level(element)) - kGrowsAt);
}

Property_Type PlayerTechniques::Get_Property(int sword) {
  using enum Property_Type;
  // Of the basic attack and the base techniques, in their order.
  constexpr Property_Type kElements[]{모두, 불,   바람, 물,   대지, 대지, 물, 불,   바람, 물,   불,   대지,
                                      바람, 바람, 물,   대지, 불,   불,   물, 바람, 대지, 물,   바람, 대지,
                                      불,   물,   바람, 대지, 불,   불,   물, 대지, 바람, 바람, 대지, 불};
  return sword >= 0 && sword < std::ssize(kElements) ? kElements[sword] : 바람;
}

int64_t PlayerTechniques::Property_Exp() const {
  constexpr int64_t kEachTechnique = 6, kMost = 105;
  const int64_t learned = std::to_underlying(*Current_Swordsmanship);
  return HeroStats().Get_Add_Property_Exp() + std::clamp<int64_t>(kEachTechnique * learned, 0, kMost);
}

void PlayerTechniques::Get_Property_Exp(int count) {
  if (auto* exp = ElementExp(Get_Property(std::to_underlying(*SelectSword)))) {
    *exp = engine::AddClamped(exp->Get(), engine::MultiplyClamped(int64_t{count}, Property_Exp()));
  }
}
