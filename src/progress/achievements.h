#pragma once
#include "server/tables/codec.h"

// The achievements. The one that a player wears is his title.
// clang-format off
enum class AchievementType {
  없음, 스피넬의기적, 영혼석의기적, 용병의징표의기적, 열쇠수집가, 열쇠부자, 광산견습생, 광산숙련가, 광산전문가,
  행운의광산, 완벽한광산, 광부왕, 제련입문자, 제련가, 제련전문가, 제련왕, 제련의신, 모험의시작, 노련한모험가,
  백일간의여정, 전설의모험가, 레이더, 레이드플래너, 레이드마스터, 의문의무기, 해탈한무기, 성공의어머니, 수련생,
  수련가, 수련왕, 어빌리티갑부, 코디네이터, 협동레이드소방차, 정보수집가, 지식인, 전략가, 솔로몬, 인기쟁이, 인기왕,
  인플루언서, 동료, 전우, 죽마고우, 황금동굴플렉스, 무너진광산, 스피넬재태크, 추억회상, 수련광, 조각사, 속성검사,
  속성전문가, 검성, 황금사냥꾼, 황금전문가, 황금파괴자, 클리너, 파랑이좋겠군, 고수들, 어빌리티석의기적, 제련종결자,
  연예인, 날모르면간첩, 인기인, 붕우유신, 용병업체, 용병지배자, 조각전문가, 조각의달인, 검제, 검신, 황금도굴왕,
  황금의제왕, 무기에대한깨달음, 무기전문가, 무기의달인, 영혼에대한깨달음, 영혼수집가, 영혼지배자, 용병인력소장,
  레이드학살자, 레이드조련사, 살아있는화석, 광산관리인, 콜렉터, 빡빡한스케줄, 살짝모자른,
};
// clang-format on

// How far the player has come with each achievement, and his title.
struct Achievements {
  static constexpr size_t kAchievements = 85;

  struct Achievement {
    int Count = 0;
    bool IsClear = false;  // the reward was claimed
    STORED_MEMBERS(Achievement, Count, IsClear)
  };

  Achievement& Of(AchievementType type) { return achievements.at(static_cast<size_t>(type) - 1); }
  // Counts one more as far as the kind allows, and tells whether.
  bool Raise(AchievementType type);
  // For a kind that follows the game's state.
  void Set(AchievementType type, int count);
  void StatueMissionCheck();  // sets those of the statues

  std::array<Achievement, kAchievements> achievements;
  AchievementType Achievement_Number{};
};
