#include "engine/base/texts.h"
#include "goods/chart_goods.h"
#include "progress/hearthmark_quest.h"
#include "server/charts/chart.h"

namespace {

using QuestData = HearthmarkQuest::AdventureGuide_QuestData;

std::vector<QuestData> MakeGuide() {
  using enum HearthmarkQuest::RewardType;
  struct Row {
    const char *name_ko, *name_en, *content_ko, *content_en;
    int target;
    bool counted = false;  // by events; the others are read off the player's records
  };
  // Eight quests a day. What each measures is fixed by its place.
  constexpr Row kRows[] = {
      {"황금 상자 열기", "Open a Gold Box", "상점에서 오늘의 무료 황금 상자를 받으세요.",
       "Take today's free Gold Box in the shop.", 1, true},
      {"새로운 검술", "New Techniques", "검술을 5개 익히세요.", "Learn 5 techniques.", 5, true},
      {"황금동굴 탐험", "Into the Golden Cave", "황금동굴을 3회 공략하세요.", "Clear the Golden Cave 3 times.", 3,
       true},
      {"유물 수집가", "Relic Collector", "3차 유물을 모두 완성하세요.", "Complete all relics of the third tier.", 1},
      {"듬직한 동행", "A Trusty Companion", "펫을 90레벨까지 강화하세요.", "Raise a pet to level 90.", 90},
      {"수련의 시작", "Training Begins", "수련장에 5회 입장하세요.", "Enter the Training Ground 5 times.", 5, true},
      {"도전동굴 100층", "Challenge Cave 100", "도전동굴 100층을 돌파하세요.", "Clear floor 100 of the Challenge Cave.",
       100},
      {"함께하는 모험", "Adventure Together", "길드에 가입하세요.", "Join a guild.", 1},

      {"스테이지 150", "Stage 150", "스테이지 150에 도달하세요.", "Reach stage 150.", 150},
      {"길드 레이드", "Guild Raid", "길드 레이드에 참여하세요.", "Take part in a guild raid.", 1, true},
      {"길드 점령전", "Guild Conquest", "길드 점령전에서 승리하세요.", "Win in the Guild Conquest.", 1, true},
      {"유물의 완성", "Relics Complete", "10차 유물을 모두 완성하세요.", "Complete all relics of the tenth tier.", 1},
      {"스테이지 300", "Stage 300", "스테이지 300에 도달하세요.", "Reach stage 300.", 300},
      {"도전동굴 250층", "Challenge Cave 250", "도전동굴 250층을 돌파하세요.", "Clear floor 250 of the Challenge Cave.",
       250},
      {"기본이 힘이다", "Back to Basics", "비급(본)을 익히세요.", "Learn the manual of Basics.", 1},
      {"더 빠르게", "Ever Faster", "비급(속)을 익히세요.", "Learn the manual of Haste.", 1},

      {"아스타나의 유적", "Ruins of Astana", "아스타나 발굴을 완료하세요.", "Complete the excavation of Astana.", 1},
      {"펫 180레벨", "Pet Level 180", "펫을 180레벨까지 강화하세요.", "Raise a pet to level 180.", 180},
      {"새로운 직업", "A New Job", "전직을 1회 진행하세요.", "Change your job once.", 1, true},
      {"스승을 찾아서", "In Search of a Teacher", "스승의 가르침 1단계를 통과하세요.",
       "Pass step 1 of the Teacher's Lessons.", 1},
      {"광산 26층", "Mine Floor 26", "광산입구 26층에 도달하세요.", "Reach floor 26 of the Mine Entrance.", 26},
      {"보석 뽑기", "Drawing Gems", "보석을 99개 한 번에 뽑으세요.", "Draw 99 gems at once.", 1, true},
      {"스테이지 550", "Stage 550", "스테이지 550에 도달하세요.", "Reach stage 550.", 550},
      {"도전동굴 400층", "Challenge Cave 400", "도전동굴 400층을 돌파하세요.", "Clear floor 400 of the Challenge Cave.",
       400},

      {"로라시아의 유적", "Ruins of Laurasia", "로라시아 발굴을 완료하세요.", "Complete the excavation of Laurasia.",
       1},
      {"제물 바치기", "Making Offerings", "세 번째 제물 수집을 100까지 올리세요.", "Raise the third offering to 100.",
       100},
      {"용병 단련", "Mercenary Drill", "용병을 50회 강화하세요.", "Improve mercenaries 50 times.", 50, true},
      {"용병훈련소 10층", "Mercenary School 10", "용병훈련소 10층을 돌파하세요.",
       "Clear floor 10 of the Mercenary School.", 10},
      {"어둠의 제단 10층", "Altar of Darkness 10", "어둠의 제단 10층을 돌파하세요.",
       "Clear floor 10 of the Altar of Darkness.", 10},
      {"광산 51층", "Mine Floor 51", "광산입구 51층에 도달하세요.", "Reach floor 51 of the Mine Entrance.", 51},
      {"꾸준한 수련", "Steady Training", "수련장에 5회 입장하세요.", "Enter the Training Ground 5 times.", 5, true},
      {"검사의 길", "Swordsman's Path", "검사의 길 50층을 돌파하세요.", "Clear floor 50 of the Swordsman's Path.", 1},

      {"판데아의 유적", "Ruins of Pandea", "판데아 발굴을 완료하세요.", "Complete the excavation of Pandea.", 1},
      {"숨은 유물 찾기", "Hidden Relics", "공용 지역에서 유물을 발굴하세요.", "Uncover a relic in the common area.", 1,
       true},
      {"용병 정예화", "Elite Mercenaries", "용병을 100회 강화하세요.", "Improve mercenaries 100 times.", 100, true},
      {"단단한 방패", "A Sturdy Shield", "방패를 50레벨까지 강화하세요.", "Raise your shield to level 50.", 50},
      {"용병훈련소 25층", "Mercenary School 25", "용병훈련소 25층을 돌파하세요.",
       "Clear floor 25 of the Mercenary School.", 25},
      {"어둠의 제단 20층", "Altar of Darkness 20", "어둠의 제단 20층을 돌파하세요.",
       "Clear floor 20 of the Altar of Darkness.", 20},
      {"황금빛 발걸음", "Golden Footsteps", "황금동굴을 5회 공략하세요.", "Clear the Golden Cave 5 times.", 5, true},
      {"시험의 탑", "Tower of Trial", "시험의 탑 16층을 돌파하세요.", "Clear floor 16 of the Tower of Trial.", 1},

      {"숨은 재능", "Hidden Talent", "어빌리티 등급을 3단계까지 올리세요.", "Raise your ability grade to step 3.", 1},
      {"새로운 유적", "New Ruins", "새로운 유적의 칸 하나를 최대로 올리세요.",
       "Raise one place of the new ruins to its limit.", 1},
      {"스승의 인정", "The Teacher's Approval", "스승의 가르침 3단계를 통과하세요.",
       "Pass step 3 of the Teacher's Lessons.", 3},
      {"스테이지 800", "Stage 800", "스테이지 800에 도달하세요.", "Reach stage 800.", 800},
      {"도전동굴 600층", "Challenge Cave 600", "도전동굴 600층을 돌파하세요.", "Clear floor 600 of the Challenge Cave.",
       600},
      {"펫 270레벨", "Pet Level 270", "펫을 270레벨까지 강화하세요.", "Raise a pet to level 270.", 270},
      {"어둠의 제단 30층", "Altar of Darkness 30", "어둠의 제단 30층을 돌파하세요.",
       "Clear floor 30 of the Altar of Darkness.", 30},
      {"용병훈련소 45층", "Mercenary School 45", "용병훈련소 45층을 돌파하세요.",
       "Clear floor 45 of the Mercenary School.", 45},

      {"따뜻한 인사", "A Warm Greeting", "다른 모험가의 프로필에 좋아요를 남기세요.",
       "Leave a like on another adventurer's profile.", 1, true},
      {"유적의 주인", "Master of the Ruins", "새로운 유적의 칸 둘을 최대로 올리세요.",
       "Raise two places of the new ruins to their limit.", 2},
      {"도전동굴 800층", "Challenge Cave 800", "도전동굴 800층을 돌파하세요.", "Clear floor 800 of the Challenge Cave.",
       800},
      {"스테이지 1000", "Stage 1000", "스테이지 1000에 도달하세요.", "Reach stage 1000.", 1000},
      {"광산 101층", "Mine Floor 101", "광산입구 101층에 도달하세요.", "Reach floor 101 of the Mine Entrance.", 101},
      {"용병 군단", "Mercenary Legion", "용병을 200회 강화하세요.", "Improve mercenaries 200 times.", 200, true},
      {"황금의 끝", "The End of the Gold", "황금동굴을 10회 공략하세요.", "Clear the Golden Cave 10 times.", 10, true},
      {"수련의 완성", "Training Complete", "수련장에 10회 입장하세요.", "Enter the Training Ground 10 times.", 10,
       true},
  };
  constexpr int kQuestsADay = 8;
  constexpr std::pair<HearthmarkQuest::RewardType, Reword> kRewards[] = {
      {Spinel, Reword::스피넬},           {Coverstone, Reword::커버스톤},     {Soulstone, Reword::영혼석},
      {Powder, Reword::유물잔해},         {Spinel, Reword::스피넬},           {Offering, Reword::바친제물},
      {Swordpaper, Reword::찢어진비급서}, {Abilitystone, Reword::어빌리티석}, {Soldiermark, Reword::용병의징표},
      {Crystal, Reword::크리스탈},        {GoldenKey, Reword::황금열쇠},
  };
  const engine::Texts& texts = engine::Texts::Get();
  std::vector<QuestData> rows;
  for (const Row& row : kRows) {
    const int day = static_cast<int>(rows.size()) / kQuestsADay + 1;
    const auto& [type, goods] = kRewards[rows.size() % std::size(kRewards)];
    rows.push_back({.QuestIndex = "quest_" + std::to_string(day),
                    .QuestName = std::string(texts.Either(row.name_ko, row.name_en)),
                    .QuestContent = std::string(texts.Either(row.content_ko, row.content_en)),
                    .QuestActive = row.counted,
                    .QuestCondition = row.target,
                    .RewardType = type,
                    .RewardCount = AmountWorth(goods, 10000 * day)});
  }
  return rows;
}

const ChartOf<QuestData> kGuide(
    "모험길라잡이", MakeGuide,
    [](auto rows) {
      HearthmarkQuest& guide = *Game().hearthmarkQuest;
      guide.AdventureGuide_ActiveTypeQuests.assign(std::ranges::count(rows, 1, &QuestData::QuestActive), 0);
      guide.AdventureGuide_QuestClearDatas.assign(rows.size(), false);
      guide.AdventureGuide_QuestDatas = std::move(rows);
      guide.IsClick = false;
    },
    [](auto& chart) {
      chart.Column("questlist", &QuestData::QuestIndex)
          .Column("quest_name", &QuestData::QuestName)
          .Column("quest_content", &QuestData::QuestContent)
          .Column("quest_active", &QuestData::QuestActive)
          .Column("quest_count", &QuestData::QuestCondition)
          .Column("reward_type", &QuestData::RewardType)
          .Column("reward_count", &QuestData::RewardCount)
          .Needs(1)
          .AskedFor(Chart::Asked::InKorea);
    });

}  // namespace
