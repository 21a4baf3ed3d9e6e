#include "events/event.h"
#include "events/event_chat_list.h"
#include "events/mission_adventure.h"
#include "events/play_time.h"
#include "goods/chart_goods.h"
#include "player/exp_table.h"
#include "progress/pass_rewards.h"
#include "server/charts/chart.h"
#include "server/charts/curves.h"

// The start asks only for the pass. Of the others, what is made here is what their records hold.
namespace {

using namespace curves;

// --- Event pass ---

using EventPassStep = 보상::이벤트패스정보;

const ChartOf<EventPassStep> kEventPass(
    "이벤트패스_v2",
    [] {
      // The last step takes a month of some ten thousand kills a day.
      std::vector<EventPassStep> rows;
      for (int step = 0; step < Event::Eventpass_Item_Count; ++step) {
        const Reword goods = step % 3 == 2 ? Reword::이벤트재화 : kPassRewards[step % std::size(kPassRewards)];
        rows.push_back({.monstercount = Whole<int>(100 * std::pow(step + 1, 1.8)),
                        .rewardname = Publiclibrary::PostRewordToName(goods),
                        .count = AmountWorth(goods, 3000 + 100 * step)});
      }
      return rows;
    },
    [](auto rows) {
      // The claims are kept in lists of this length.
      if (rows.size() > Event::Eventpass_Item_Count) rows.resize(Event::Eventpass_Item_Count);
      Game().Of<Event>().이벤트패스리스트 = std::move(rows);
    },
    [](auto& chart) {
      chart.Column("monstercount", &EventPassStep::monstercount)
          .Column("reward", &EventPassStep::rewardname)
          .Column("count", &EventPassStep::count);
    });

// --- Time played ---

using PlayTimeStep = PlayTimeRewards::접속보상데이터;

const ChartOf<PlayTimeStep> kPlayTimeSteps(
    "접속시간보상_v1",
    [] {
      // One step for every two hours; every other one is on the paid track.
      constexpr int kSteps = 24;
      constexpr Reword kRewards[] = {Reword::스피넬,   Reword::영혼석,     Reword::커버스톤,     Reword::크리스탈,
                                     Reword::유물잔해, Reword::용병의징표, Reword::찢어진비급서, Reword::바친제물};
      std::vector<PlayTimeStep> rows;
      for (int step = 0; step < kSteps; ++step) {
        const bool paid = step % 2 == 1;
        const Reword goods = kRewards[step % std::size(kRewards)];
        rows.push_back({.필요누적시간 = 2 * step,
                        .보상타입 = goods,
                        .보상수량 = AmountWorth(goods, (paid ? 3 : 1) * (5000 + 1000 * step)),
                        .유료보상 = paid});
      }
      return rows;
    },
    [](auto rows) { Game().Of<PlayTimeRewards>().접속보상차트데이터 = std::move(rows); },
    [](auto& chart) {
      chart.Column("hour", &PlayTimeStep::필요누적시간)
          .template Column<GoodsName>("reword_type", &PlayTimeStep::보상타입)
          .Column("reword_count", &PlayTimeStep::보상수량)
          .template Column<OxFlag>("is_paid", &PlayTimeStep::유료보상)
          .AskedFor(Chart::Asked::Never);
    });

// --- Walk-on characters ---

using ChatLine = Event_ChatList::ChatData;

const ChartOf<ChatLine> kWalkOn(
    "김첨지대사",
    [] {
      using enum Event_ChatList::ChatType;
      constexpr int kLinesEach = 4;
      std::vector<ChatLine> rows;
      for (const auto speaker : {공용, 김첨지, 복날의김첨지}) {
        for (int line = 1; line <= kLinesEach; ++line) {
          rows.push_back({speaker, "line_" + std::to_string(rows.size() + 1)});
        }
      }
      return rows;
    },
    [](auto rows) { Game().Of<Event_ChatList>().ChatDatas = std::move(rows); },
    [](auto& chart) {
      chart.Column("type", &ChatLine::Type).Column("contents", &ChatLine::ChatContent).AskedFor(Chart::Asked::Never);
    });

// --- Draws ---

using Prize = 보상::룰렛정보;

void PrizeColumns(ChartOf<Prize>& chart) {
  chart.Column("ranking", &Prize::순위내용)
      .Column("reward", &Prize::rewardname)
      .Column("count", &Prize::count)
      .Column("rate", &Prize::rate)
      .AskedFor(Chart::Asked::Never);
}

const ChartOf<Prize> kJuneGift(
    "이벤트6월의선물",
    [] {
      constexpr int kGrades = 8;  // the first is the best
      constexpr Reword kGoods[] = {Reword::스피넬,     Reword::커버스톤,         Reword::영혼석,     Reword::크리스탈,
                                   Reword::유물잔해,   Reword::찢어진비급서,     Reword::어빌리티석, Reword::용병의징표,
                                   Reword::바친제물,   Reword::이벤트코인,       Reword::에테르,     Reword::정령의기운,
                                   Reword::잔해가공품, Reword::홀리몰리뽑기티켓, Reword::황금열쇠};
      std::vector<Prize> rows;
      for (int grade = 1; grade <= kGrades; ++grade) {
        for (size_t i = 0; i < std::size(kGoods); ++i) {
          rows.push_back({.순위내용 = std::to_string(grade),
                          .rewardname = Publiclibrary::PostRewordToName(kGoods[i]),
                          .count = AmountWorth(kGoods[i], 20000 / std::pow(1.8, grade - 1)),
                          .rate = i < 10 ? 7.f : 6.f});  // 100 in all
        }
      }
      return rows;
    },
    [](auto rows) { Game().Of<Event>()._6월의선물보상리스트 = std::move(rows); }, PrizeColumns);

const ChartOf<Prize> kRoulette(
    "룰렛보상",
    [] {
      struct Cell {
        Reword goods;
        double worth;
        float rate;
      };
      constexpr Cell kCells[] = {
          {Reword::스피넬, 10000, 10},
          {Reword::커버스톤, 10000, 10},
          {Reword::영혼석, 10000, 10},
          {Reword::유물잔해, 10000, 10},
          {Reword::찢어진비급서, 10000, 10},
          {Reword::용병의징표, 10000, 10},
          {Reword::크리스탈, 10000, 10},
          {Reword::어빌리티석, 10000, 8},
          {Reword::바친제물, 15000, 6},
          {Reword::가공된크리스탈, 15000, 5},
          {Reword::잔해가공품, 15000, 5},
          {Reword::이벤트재화, 20000, 3},
          {Reword::홀리몰리뽑기티켓, 20000, 1.5f},
          {Reword::스피넬, 50000, 1},
          {Reword::황금열쇠, 50000, 0.375f},
          {Reword::스피넬, 150000, 0.125f},
      };
      std::vector<Prize> rows;
      for (const Cell& cell : kCells) {
        rows.push_back({.순위내용 = std::to_string(rows.size() + 1),
                        .rewardname = Publiclibrary::PostRewordToName(cell.goods),
                        .count = AmountWorth(cell.goods, cell.worth),
                        .rate = cell.rate});
      }
      return rows;
    },
    [](auto rows) { Game().Of<Event>().룰렛보상리스트 = std::move(rows); }, PrizeColumns);

// --- Mission adventure ---

using AdventureStep = MissionAdventure::미션어드벤처_데이터차트;

const ChartOf<AdventureStep> kAdventure(
    "미션어드벤처Ver2",
    [] {
      using enum MissionAdventure::미션어드벤처_Type;
      // What every player can do on any day, and how much of it the first step asks for.
      constexpr std::pair<MissionAdventure::미션어드벤처_Type, int> kMissions[] = {
          {몬스터처치, 1000},      {레벨업하기, 10},
          {황금동굴, 1},           {무기강화, 20},
          {도전동굴, 3},           {수련장, 1},
          {미션모두받기, 3},       {스테이지, 3},
          {알수없는자, 1},         {동행의펫강화하기, 5},
          {일일상점아이템구매, 1}, {동행의용병강화하기, 5},
          {방어구강화, 5},         {몬스터컬렉션수령하기, 1},
      };
      // A step pays what so many monsters carry, ten minutes' fight with a newcomer's bonuses, and so many levels, at
      // the plan's stage for steps that take no longer. Gold from further on makes that of his own stages worthless.
      constexpr int kSteps = 20, kMonsters = 10'000, kLevels = 20, kSecondsAStep = 600;
      std::vector<AdventureStep> rows(kSteps);
      for (int step = 0; step < kSteps; ++step) {
        AdventureStep& row = rows[step];
        for (size_t slot = 0; slot < row.Mission.size(); ++slot) {
          const auto& [type, count] = kMissions[(step * 3 + slot) % std::size(kMissions)];
          row.Mission[slot] = type;
          row.Mission_Count[slot] = count * (1 + step / 5);
        }
        row.reward = Publiclibrary::PostRewordToName(Reword::스피넬);
        row.reward_Count = AmountWorth(Reword::스피넬, 10000 + 2000 * step);
        const double stage = PlannedStage(kSecondsAStep * (step + 1));
        row.gold_Count = FromPower(GoldPower(stage) + std::log10(kMonsters));
        row.exp_Count = Whole<uint64_t>(kLevels * static_cast<double>(Exp_Table(static_cast<int>(HeroLevel(stage)))));
      }
      return rows;
    },
    [](auto rows) { Game().Of<MissionAdventure>().미션어드벤처_데이터차트리스트 = std::move(rows); },
    [](auto& chart) {
      for (size_t slot = 0; slot < 7; ++slot) {
        chart.Column("mission" + std::to_string(slot + 1), ItemOf(&AdventureStep::Mission, slot));
      }
      for (size_t slot = 0; slot < 7; ++slot) {
        chart.Column("missioncount" + std::to_string(slot + 1), ItemOf(&AdventureStep::Mission_Count, slot));
      }
      chart.Column("reward", &AdventureStep::reward)
          .Column("count", &AdventureStep::reward_Count)
          .Column("goldcount", &AdventureStep::gold_Count)
          .Column("expcount", &AdventureStep::exp_Count)
          .AskedFor(Chart::Asked::Never);
    });

}  // namespace
