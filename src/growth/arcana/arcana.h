#pragma once
#include "engine/base/property.h"

namespace 아르카나 {

enum class 카드이름 {
  없음,
  나그네,
  마술사,
  여자교황,
  황후,
  황제,
  교황,
  연인,
  전차,
  정의,
  은둔자,
  운명의굴레,
  힘,
  매달린남자,
  죽음,
  절제
};
enum class 카드속성 { 바람, 불, 물, 대지 };
enum class 카드타입 { 없음, 힘, 정신, 지능 };
enum class 카드등급 { 레어, 에픽, 레전드, 에이전트 };

}  // namespace 아르카나

namespace 타로스타 {

// Cards that give a bonus together.
enum class 조합 {
  부부의연,
  태초의불,
  바람따라,
  명경지수,
  단단하게,
  밝은내일이기다린다,
  포스,
  불굴,
  현자,
  인력거,
  서커스단,
  방랑모험가,
  중재자,
  분신사바,
  사황,
  죽음의운명,
  인내,
  무형
};

}  // namespace 타로스타

// The arcana cards. Lists of cards begin with the first card, 나그네.
class Arcana {
 public:
  static constexpr int kCards = 15;
  static constexpr int kTarotStars = 18;

  engine::Property<int> SpiritEnergy;
  engine::Property<int> DestinyPoint;
  engine::Property<아르카나::카드이름> SelectCard;  // the equipped one
  std::array<int, kCards> Card_Uprade{};
  std::array<int, kCards> Card_Transcend_Upgrade{};
  std::array<int, kCards> Card_Count{};
  std::array<int, kTarotStars> TarotStar_Complete{};  // steps whose reward was taken
};
