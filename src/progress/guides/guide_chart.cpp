#include "goods/chart_goods.h"
#include "progress/guides/guides.h"
#include "progress/hearthmark_quest.h"
#include "server/charts/chart.h"

namespace {

using QuestData = HearthmarkQuest::AdventureGuide_QuestData;

constexpr size_t kQuestsADay = 8;

// The ruins that a day asks for cost far more than he earns by then, so every other quest of it pays spinel for them.
int ForRuins(size_t row) {
  constexpr std::array<int, kGuideDays> kByDay{0, 0, 0, 700'000, 0, 900'000, 300'000};
  return row % 2 ? kByDay.at(row / kQuestsADay) : 0;
}

int WorthInSpinel(size_t row) {
  // The fourth day asks for the mercenaries' training, and one quest of it pays the marks that bring a new one.
  constexpr size_t kForMercenaries = 30;
  constexpr int kMarksWorth = 550'000;
  if (const int for_ruins = ForRuins(row)) return for_ruins;
  return row == kForMercenaries ? kMarksWorth : 10000 * static_cast<int>(row / kQuestsADay + 1);
}

std::vector<QuestData> MakeGuide() {
  using enum HearthmarkQuest::RewardType;
  // All players share the chart, so it holds keys of the guide's texts. Their place takes the target.
  struct Row {
    const char *name, *content;
    int target;
    bool counted = false;  // by deeds; the others are read off the player's records
  };
  // What each measures is fixed by its place.
  constexpr Row kRows[] = {
      // Day 1
      {"황금상자열기", "내용_황금상자", 1, true},
      {"새로운검술", "내용_검술", 5, true},
      {"황금동굴탐험", "내용_황금동굴", 3, true},
      {"유물수집가", "내용_유물3차", 1},
      {"듬직한동행", "내용_펫", 90},
      {"수련의시작", "내용_수련장", 5, true},
      {"도전동굴", "내용_도전동굴", 100},
      {"함께하는모험", "내용_길드", 1},
      // Day 2
      {"스테이지", "내용_스테이지", 150},
      {"길드레이드", "내용_길드레이드", 1, true},
      {"길드점령전", "내용_길드점령전", 1, true},
      {"유물의완성", "내용_유물10차", 1},
      {"스테이지", "내용_스테이지", 300},
      {"도전동굴", "내용_도전동굴", 250},
      {"기본이힘이다", "내용_비급본", 1},
      {"더빠르게", "내용_비급속", 1},
      // Day 3
      {"아스타나의유적", "내용_아스타나", 1},
      {"펫", "내용_펫", 180},
      {"새로운직업", "내용_전직", 1, true},
      {"스승을찾아서", "내용_스승", 1},
      {"광산", "내용_광산", 26},
      {"보석뽑기", "내용_보석", 1, true},
      {"스테이지", "내용_스테이지", 550},
      {"도전동굴", "내용_도전동굴", 400},
      // Day 4
      {"로라시아의유적", "내용_로라시아", 1},
      {"제물바치기", "내용_제물", 100},
      {"용병단련", "내용_용병", 50, true},
      {"용병훈련소", "내용_용병훈련소", 10},
      {"어둠의제단", "내용_어둠의제단", 10},
      {"광산", "내용_광산", 51},
      {"꾸준한수련", "내용_수련장", 5, true},
      {"검사의길", "내용_검사의길", 1},
      // Day 5
      {"판데아의유적", "내용_판데아", 1},
      {"숨은유물찾기", "내용_공용지역", 1, true},
      {"용병정예화", "내용_용병", 100, true},
      {"단단한방패", "내용_방패", 50},
      {"용병훈련소", "내용_용병훈련소", 25},
      {"어둠의제단", "내용_어둠의제단", 20},
      {"황금빛발걸음", "내용_황금동굴", 5, true},
      {"시험의탑", "내용_시험의탑", 1},
      // Day 6
      {"숨은재능", "내용_어빌리티", 1},
      {"새로운유적", "내용_새유적하나", 1},
      {"스승의인정", "내용_스승", 3},
      {"스테이지", "내용_스테이지", 800},
      {"도전동굴", "내용_도전동굴", 600},
      {"펫", "내용_펫", 270},
      {"어둠의제단", "내용_어둠의제단", 30},
      {"용병훈련소", "내용_용병훈련소", 45},
      // Day 7
      {"따뜻한인사", "내용_좋아요", 1, true},
      {"유적의주인", "내용_새유적둘", 2},
      {"도전동굴", "내용_도전동굴", 800},
      {"스테이지", "내용_스테이지", 1000},
      {"광산", "내용_광산", 101},
      {"용병군단", "내용_용병", 60, true},
      {"황금의끝", "내용_황금동굴", 10, true},
      {"수련의완성", "내용_수련장", 10, true},
  };
  constexpr std::pair<HearthmarkQuest::RewardType, Reword> kRewards[] = {
      {Spinel, Reword::스피넬},           {Coverstone, Reword::커버스톤},     {Soulstone, Reword::영혼석},
      {Powder, Reword::유물잔해},         {Spinel, Reword::스피넬},           {Offering, Reword::바친제물},
      {Swordpaper, Reword::찢어진비급서}, {Abilitystone, Reword::어빌리티석}, {Soldiermark, Reword::용병의징표},
      {Crystal, Reword::크리스탈},        {GoldenKey, Reword::황금열쇠},
  };
  std::vector<QuestData> rows;
  for (const Row& row : kRows) {
    const size_t index = rows.size();
    const auto& [type, goods] = kRewards[ForRuins(index) ? 0 : index % std::size(kRewards)];
    rows.push_back({.QuestIndex = "quest_" + std::to_string(index / kQuestsADay + 1),
                    .QuestName = row.name,
                    .QuestContent = row.content,
                    .QuestActive = row.counted,
                    .QuestCondition = row.target,
                    .RewardType = type,
                    .RewardCount = AmountWorth(goods, WorthInSpinel(index))});
  }
  return rows;
}

const ChartOf<QuestData> kGuide(
    "모험길라잡이", MakeGuide,
    [](auto rows) {
      HearthmarkQuest& guide = Guides();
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

double GuideWorth(Guide guide) {
  constexpr int kRoundsOfGrowth = 35;  // as many as he ends before the board takes their place
  double worth = 0;
  if (guide == Guide::Adventure) {
    for (size_t row = 0; row < kGuideDays * kQuestsADay; ++row) worth += WorthInSpinel(row);
  } else if (guide == Guide::FastGrowth) {
    const HearthmarkQuest quests;
    for (size_t round = 0; round < kRoundsOfGrowth; ++round) {
      const auto& row =
          quests.FastGrowth_QuestDatas.at(round * HearthmarkQuest::kSlots % quests.FastGrowth_QuestDatas.size());
      worth += WorthOf({RewardTypeToReword(row.RewardType), row.RewardCount});
    }
  } else if (guide == Guide::SupportBoard) {
    using namespace support_board;
    for (const _Reword_Item& item : AdventureSupportAttendance_NormalDatas) worth += WorthOf(item);
    for (const _Reword_Item& item : AdventureSupportAttendance_SpecialDatas) worth += WorthOf(item);
    worth += WorthOf(AdventureSupportAttendance_FinalData);
  }
  return worth;
}
