#include "battle/monsters/boss_buff.h"
#include "events/minigames/cookie/cookie_house.h"
#include "game_test.h"
#include "goods/reword.h"
#include "growth/abilities/ability_state.h"
#include "growth/arcana/arcana.h"
#include "growth/arcana/artifact.h"
#include "growth/armour/armor_transcendence.h"
#include "growth/armour/armour_state.h"
#include "growth/manuals/awakening_sword_info.h"
#include "growth/mercenaries/soldier_type.h"
#include "growth/pets/pets.h"
#include "growth/relics/offerings.h"
#include "growth/relics/statues/statues.h"
#include "growth/weapon/weapon.h"
#include "guild/contents/guild_contents.h"
#include "guild/guild_state.h"
#include "modes/challenges/adventurer_grade.h"
#include "modes/wisdom/wisdom_cards.h"
#include "player/job.h"
#include "player/techniques.h"
#include "progress/achievements.h"
#include "progress/quests/quest_line.h"
#include "store/shops/lucky_boxes.h"

// The game's own texts, also those that no screen of the other tests happens to show.
namespace {

using namespace engine;

std::string In(Texts::Language language, std::string_view table, std::string_view key) {
  const Texts::Language before = Texts::Get().Selected();
  Texts::Get().Select(language);
  std::string text = Texts::Get().Find(table, key);
  Texts::Get().Select(before);
  return text;
}

// The numbers of a pattern's places: "{1:N0} of {0}" has 0 and 1.
std::set<int> Places(std::string_view text) {
  std::set<int> places;
  for (size_t at = 0; (at = text.find('{', at)) != text.npos; ++at) {
    int number = 0;
    if (std::from_chars(text.data() + at + 1, text.data() + text.size(), number).ec == std::errc())
      places.insert(number);
  }
  return places;
}

// The syllables of Hangul begin with these bytes in UTF-8.
bool HasHangul(std::string_view text) { return text.find_first_of("\xEA\xEB\xEC\xED") != text.npos; }

TEST(GameTexts, HaveBothLanguagesWithTheSamePlaces) {
  ASSERT_FALSE(Texts::Get().Tables().empty());
  for (const std::string& table : Texts::Get().Tables()) {
    for (const std::string& key : Texts::Get().Keys(table)) {
      const std::string korean = In(Texts::Language::Korean, table, key);
      const std::string english = In(Texts::Language::English, table, key);
      EXPECT_FALSE(korean.empty() || english.empty()) << table << ": " << key;
      EXPECT_FALSE(HasHangul(english)) << table << ": " << key;
      EXPECT_EQ(Places(korean), Places(english)) << table << ": " << key;
    }
  }
}

template <typename... E>
void ExpectNames() {
  const auto check = []<typename One>(One) {
    for (const std::string_view member : EnumNames<One>()) {
      if (!member.empty())
        EXPECT_NE(GameManager::EnumToString(*EnumFromName<One>(member)), "") << TypeName<One>() << "::" << member;
    }
  };
  (check(E{}), ...);
  EXPECT_EQ(
      std::ranges::count_if(Texts::Get().Tables(), [](const std::string& table) { return table.starts_with("enum_"); }),
      sizeof...(E))
      << "each table of names needs its enumeration in this test";
}

TEST(GameTexts, NameEveryMemberOfTheEnumerationsThatAreShown) {
  using namespace 아르카나;
  ExpectNames<Ablity_type, AchievementType, Awakening_Kind, Boss_Buff, Boss_Card_Type, ChangeJob,
              CookieHouse::CookieHouseBreaking_Buff_Type, Guild_Add_Buff, Hero_Card_Type, HolyMoly_Item_Enum,
              아티펙트::Kinds, Property_Type, Reword, SoldierType, ArmorTranscendence::StatType, 모험가_등급,
              Swordsmanship, 길드점령지역, 무기옵션, 영혼옵션, 초월옵션, 불멸옵션, 방어구종류, 보석이름, 심화유물_Type,
              조각상, 타로스타::조합, 카드등급, 카드속성, 카드이름, 카드타입, 펫타입>();
  for (const std::string_view notice : EnumNames<InfoType>())
    EXPECT_TRUE(Texts::Get().Has("알림팝업", notice)) << notice;
}

}  // namespace
