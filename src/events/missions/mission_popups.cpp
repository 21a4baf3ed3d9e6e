#include "engine/motion/flourish.h"
#include "engine/objects/repeat.h"
#include "events/event_missions.h"
#include "events/mission_adventure.h"
#include "events/missions/claims.h"
#include "events/play_time.h"
#include "events/season/event_screens.h"
#include "goods/goods_widgets.h"
#include "shell/labels.h"
#include "shell/parts/grades.h"
#include "shell/red_dot.h"
#include "shell/texts_of.h"

using namespace engine;

namespace {

constexpr TextsOf Say{"이벤트미션"};

// Counts go on while a popup is open, and most raise no signal.
struct CountingPopup : PopUp_abstract {
  virtual void Update() = 0;
  void Shown() override {
    Start(NowAndEvery(1, [this] { Update(); }));
  }
};

// --- The five daily missions ---

constexpr Color kAutumn = Color::Hex(0xffa850);

struct Event_Mission_Info : CountingPopup {
  Part<List<GoalRow>> event_Mission_Items;
  Part<Object> exchangeCompletionPanel;
  std::vector<size_t> order;

  bool Claim(size_t i) {
    if (!ClaimEventMission(i)) return false;
    NextTakesPlace<size_t>(order, i, EventMissionWaits);
    return true;
  }

  void Created() override {
    order.resize(Get_Event_Mission_Datas().size());
    std::iota(order.begin(), order.end(), size_t{0});
    event_Mission_Items->Show(order.size(), [this](GoalRow& row, size_t place) {
      const size_t i = order[place];
      const Event_Mission_Data& mission = Get_Event_Mission_Datas()[i];
      const EventMissions& day = Game().Of<EventMissions>();
      row.Show({.picture = mission.picture,
                .frame = TintedFrame(kAutumn),
                .title = Say(mission.content, mission.maxCount),
                .about = Say("바구니", kBasketsAMission),
                .done = day.ClearedEventMissionsCount.at(i),
                .target = mission.maxCount,
                .reward = mission.reward,
                .claimed = day.ClearedEventMissions.at(i),
                .claim = [this, i] { return Claim(i); }});
    });
  }
  void Update() override {
    Game().Of<EventMissions>().ResetEventMissions();
    event_Mission_Items->Refill();
    exchangeCompletionPanel->Show(finalRewardInfo.IsTaken());
  }
};

void BasketCounter(Ui& ui, Event_Mission_Info& popup, const BasketReward& offer) {
  const Box card{.flow = Flow::Column, .gap = 8, .padding = 12, .across = Across::Center};
  ui.Panel(TintedCard(offer.once ? theme::kYellow : kAutumn), card, [&] {
    ui.Text(offer.once ? "최종보상" : "반복보상", theme::kHeading);
    MaterialSetting* goods = GoodsFrame(ui, offer.reward, 100);
    ui.Free({.width = 240, .height = 60}, [&] {
      Material_Box* price = PriceButton(ui, {}, {.fill = true});
      price->Setting(Reword::이벤트특수재화, offer.baskets);
      price->button->OnClick([&popup, &offer, goods] {
        if (!offer.Take()) return;
        Burst(goods->object());
        UI_Material::Show(offer.reward.Count, offer.reward.reword);
        popup.Update();
      });
      if (!offer.once) return price->button->ClickWhileHeld();
      popup.exchangeCompletionPanel =
          &ui.Panel(theme::kGreyPanel, {.fill = true}, [&] { ui.Text("교환완료", theme::kButtonText); })->object();
    });
  });
}

const Template kMissions =
    EventPopup<Event_Mission_Info>("Event_Mission_Info", "이벤트미션", [](Ui& ui, Event_Mission_Info& popup) {
      EventHead(
          ui, {.title = "제목", .about = "설명", .picture = "🍂", .color = kAutumn, .goods = {Reword::이벤트특수재화}});
      popup.event_Mission_Items = GoalList(ui, GoalRow::kHeight, {.height = 5 * GoalRow::kHeight + 44});
      ui.Grid(2, {.gap = 12}, [&] {
        BasketCounter(ui, popup, finalRewardInfo);
        BasketCounter(ui, popup, repeatRewardInfo);
      });
    });

// --- The mission adventure ---

constexpr const char* kAdventureTexts = "이벤트미션어드벤처";
constexpr Color kSea = Color::Hex(0x5fd8d0);

// By the number of the mission's kind: its text's key after "내용_", and its picture.
// clang-format off
constexpr std::pair<const char*, const char*> kKinds[]{
    {nullptr, "➖"}, {"황금동굴", "💰"}, {"수련장", "🥋"}, {"몬스터처치", "👾"}, {"아르카나뽑기", "🃏"}, {"무기강화", "⚔️"},
    {"도전동굴", "🦇"}, {"용병훈련소", "🏹"}, {"어둠의제단", "🌑"}, {"방어구강화", "🛡️"}, {"스테이지", "🗺️"}, {"광산입구", "⛏️"},
    {"하늘섬", "☁️"}, {"정령의숲", "🌳"}, {"알수없는자", "👤"}, {"보석뽑기", "icons/gems"}, {"잊혀진성소", "🏛️"},
    {"암시장능력치구매", "🎭"}, {"한계돌파", "icons/limit_break"}, {"용병의뢰수령", "📜"}, {"미션모두받기", "📋"}, {"아티펙트강화", "🔯"},
    {"일일상점아이템구매", "🛒"}, {"신비한알품목갱신", "🔄"}, {"신비한알상점상품구입", "🥚"}, {"검술배우기", "🔥"},
    {"PVE참여", "🏟️"}, {"레벨업", "🌟"}, {"이벤트교환소구매", "🍉"}, {"룰렛뽑기진행", "🎯"}, {"마일리지상점아이템구매", "Ⓜ️"},
    {"수집제물강화", "🕯️"}, {"몬스터컬렉션수령", "📖"}, {"모험가전직", "🎓"}, {"무기각성강화", "✨"}, {"용병강화", "🎖️"},
    {"펫강화", "🐕"}, {"접속시간", "⏰"},
};
// clang-format on
static_assert(std::size(kKinds) == static_cast<size_t>(EventMissionKind::접속시간달성하기) + 1);

size_t AdventureSteps() { return Game().Of<MissionAdventure>().미션어드벤처_데이터차트리스트.size(); }

struct Event_MissionAdventure_Item : Component {
  Part<Panel> card;
  Part<Image> picture;
  Part<Text> content, sliderCount;
  Part<Slider> slider;
  Part<Object> missionCompletionPanel;

  void Setting(const AdventureMission& mission) {
    const auto kind = static_cast<size_t>(mission.type);
    const auto [key, emblem] = kKinds[kind < std::size(kKinds) ? kind : 0];
    const int shown = std::clamp(mission.count, 0, std::max(mission.target, 0));
    card->look = mission.IsClear() ? TintedCard(theme::kGreen) : theme::kCard;
    picture->Set(emblem);
    content->Set(key ? TextsOf{kAdventureTexts}(std::string("내용_") + key, mission.target) : "-");
    sliderCount->Fill(shown, mission.target);
    slider->Set(mission.IsClear() ? 1 : static_cast<float>(shown) / static_cast<float>(std::max(mission.target, 1)));
    missionCompletionPanel->Show(mission.IsClear());
  }
};

struct Event_MissionAdventure_Info : CountingPopup {
  Part<Text> 현재단계설명, clear;
  Part<Slider> way;
  Part<Object> board, 모든미션완료, 보상받기알림;
  std::array<Part<Event_MissionAdventure_Item>, 9> 미션리스트;
  std::array<Part<MaterialSetting>, 3> rewards;
  Part<Button> 보상받기;

  void Update() override {
    const int step = Game().Of<MissionAdventure>().현재단계;
    const std::vector<AdventureMission> missions = AdventureMissions();
    현재단계설명->Fill(step);
    way->Set(static_cast<float>(step) / static_cast<float>(std::max<size_t>(AdventureSteps(), 1)));
    board->Show(!missions.empty());
    모든미션완료->Show(missions.empty());
    if (missions.empty()) return;
    for (size_t i = 0; i < missions.size(); ++i) 미션리스트.at(i)->Setting(missions[i]);
    for (size_t i = 0; i < rewards.size(); ++i) rewards[i]->Set(AdventureRewards(step)[i]);
    const bool waits = ClearAdventureMissions() >= kMissionsForAStep;
    clear->Fill(std::min(ClearAdventureMissions(), kMissionsForAStep), kMissionsForAStep);
    보상받기->SetInteractable(waits);
    보상받기알림->Show(waits);
    Shine(보상받기->object(), waits);
  }
  void 보상받기함수() {
    if (!ClaimAdventureStep()) return;
    const auto paid = AdventureRewards(Game().Of<MissionAdventure>().현재단계 - 1);
    for (size_t i = 0; i < paid.size(); ++i) FlyGoods(rewards[i]->object(), paid[i].reword);
    Confetti(*board);
    Update();
  }
};

Event_MissionAdventure_Item* AdventureTile(Ui& ui) {
  const Box box{.height = 204, .flow = Flow::Column, .gap = 4, .padding = 10, .across = Across::Center};
  return ui.Part<Event_MissionAdventure_Item>(box, [&](Event_MissionAdventure_Item& item) {
    item.card = &item.object().Add<Panel>(theme::kCard);
    item.picture = ui.Image({}, {.width = 60, .height = 60});
    item.content = ui.Text({}, theme::kSmall, {.width = 194, .height = 86});
    ui.Free({.width = 190, .height = 28}, [&] {
      item.slider = ui.Bar(Color::Hex(0x1c7a70), {.height = 28, .fill = true});
      item.sliderCount = ui.Text("{0} / {1}", theme::Aligned(theme::kOutside, Align::Center), {.fill = true});
    });
    item.missionCompletionPanel =
        &ui.Image("✅", {.width = 40, .height = 40, .anchor = {1, 0}, .offset = {-6, 6}, .apart = true})->object();
  });
}

void BuildAdventure(Ui& ui, Event_MissionAdventure_Info& popup) {
  EventHead(ui, {.title = "제목", .about = "설명", .picture = "🧭", .color = kSea});
  ui.Row({.gap = 12}, [&] {
    popup.현재단계설명 = ui.Text("현재단계", theme::kHeading);
    popup.way = ui.Bar(kSea, {.height = 18, .grow = 1});
    ui.Image("🏁");
    ui.Button("단계별보상", theme::kBlue, {.width = 190, .height = 56})->OnClick([] {
      PopupManager::Open_PopUP("어드벤처보상");
    });
  });
  popup.board = ui.Column({.gap = 14}, [&] {
    ui.Grid(3, {.gap = 10}, [&] {
      for (auto& item : popup.미션리스트) item = AdventureTile(ui);
    });
    ui.Panel(TintedCard(kSea), {.flow = Flow::Row, .gap = 12, .padding = 14}, [&] {
      for (auto& reward : popup.rewards) reward = GoodsFrame(ui, {}, 116);
      ui.Column({.grow = 1, .gap = 8}, [&] {
        popup.clear = ui.Text("완료수", theme::kCentered);
        popup.보상받기 = ui.Button("보상받기", theme::kGold, {.height = 72});
        popup.보상받기->OnClick([&popup] { popup.보상받기함수(); });
        Ui on_button(popup.보상받기->object(), {});
        popup.보상받기알림 = Dot(on_button);
      });
    });
  });
  popup.모든미션완료 = ui.Column({.gap = 30, .padding = 70, .across = Across::Center}, [&] {
    Spotlit(ui, "🏆", 200, theme::kYellow);
    ui.Text("모두완료", theme::kTitle);
  });
}
const Template kAdventure =
    EventPopup<Event_MissionAdventure_Info>("Event_MissionAdventure_Info", kAdventureTexts, BuildAdventure);

const Template kStepRewards = EventPopup<PopUp_abstract>("어드벤처보상", kAdventureTexts, [](Ui& ui, PopUp_abstract&) {
  ui.Here().Add<OfTheSeason>();
  Title(ui, "단계별보상");
  ui.Scroll({.height = 800}, [&] {
    ui.Grid(4, {.gap = 10}, [&] {
      const int current = Game().Of<MissionAdventure>().현재단계;
      for (int step = 0; step < static_cast<int>(AdventureSteps()); ++step) {
        const PanelLook look =
            step < current ? theme::kLockedCard : TintedCard(step == current ? theme::kYellow : kSea);
        ui.Panel(look, {.flow = Flow::Column, .gap = 4, .padding = 8, .across = Across::Center}, [&] {
          ui.Text("단계", theme::kSmall)->Fill(step);
          GoodsFrame(ui, AdventureRewards(step)[0], 100)->재화->look.grey = step < current;
        });
      }
    });
  });
});

// --- Play time ---

constexpr const char* kTimeTexts = "이벤트접속";
constexpr Color kSky = Color::Hex(0x7eb6ff);

// A rung of the ladder: the free rewards stand on its left, the paid ones on its right.
struct EventAccess_Item : Component {
  Part<Text> 목표시간Txt, name;
  Part<Panel> 달성배경Img, card;
  Part<MaterialSetting> goods;
  Part<Image> mark;

  void Set(size_t step) {
    const PlayTimeRewards& time = Game().Of<PlayTimeRewards>();
    const auto& row = time.접속보상차트데이터.at(step);
    const bool reached = step < ReachedPlayTimeSteps(), locked = row.유료보상 && !time.접속상품구매;
    const bool taken = step < time.접속보상수령목록.size() && time.접속보상수령목록[step];
    const bool waits = reached && !locked && !taken;
    목표시간Txt->Fill(row.필요누적시간);
    달성배경Img->look = reached ? TintedFrame(theme::kGreen) : theme::kLockedCard;
    card->look = taken ? theme::kLockedCard : TintedCard(waits ? theme::kYellow : row.유료보상 ? theme::kViolet : kSky);
    card->object().GetLayout().box.anchor.x = row.유료보상 ? 1 : 0;
    card->object().LayoutChanged();
    goods->Set({row.보상타입, row.보상수량});
    name->Set(GameManager::EnumToString(row.보상타입));
    mark->Set(taken ? "✅" : locked ? "🔒" : Picture());
    Shine(goods->object(), waits);
  }
};

void BuildRung(Ui& ui, EventAccess_Item& item) {
  ui.Panel(theme::Bar(Color::Hex(0x3e4f8c)), {.width = 12, .height = 130});
  item.달성배경Img = ui.Panel(theme::kFrame, {.width = 104, .height = 56}, [&] {
    item.목표시간Txt = ui.Text("시간", theme::Aligned(theme::kOutside, Align::Center));
  });
  item.card = ui.Panel(theme::kCard, {.width = 268, .height = 108, .flow = Flow::Row, .gap = 8, .padding = 8}, [&] {
    item.goods = GoodsFrame(ui, {}, 92);
    item.name = ui.Text({}, theme::kOutside, {.grow = 1});
    item.mark = ui.Image({}, {.width = 38, .height = 38, .anchor = {0, 0}, .offset = {-2, -2}, .apart = true});
  });
}

struct EventAccess_Info : CountingPopup {
  Part<Text> 접속누적시간, 구매시보상Txt;
  Part<Slider> 시간진행도;
  Part<List<EventAccess_Item>> steps;
  Part<EventAccess_Item> 최종보상아이템;
  Part<Button> 모두받기Btn;

  static const auto& Chart() { return Game().Of<PlayTimeRewards>().접속보상차트데이터; }
  void Started() override {
    PopUp_abstract::Started();
    if (Chart().size() < 2) return;
    steps->Show(Chart().size() - 1, [](EventAccess_Item& item, size_t step) { item.Set(step); });
    const std::vector<size_t> due = DuePlayTimeSteps();
    steps->ScrollToRow(std::min(due.empty() ? ReachedPlayTimeSteps() : due.front(), Chart().size() - 2));
  }
  void Update() override {
    const PlayTimeRewards& time = Game().Of<PlayTimeRewards>();
    접속누적시간->Fill(time.접속누적시간 / 60, time.접속누적시간 % 60);
    const auto reached = std::span(Chart()).first(ReachedPlayTimeSteps());
    const auto paid_steps = std::ranges::count(reached, true, &PlayTimeRewards::접속보상데이터::유료보상);
    구매시보상Txt->Fill(paid_steps);
    구매시보상Txt->object().Show(!time.접속상품구매 && paid_steps > 0);
    const bool waits = !DuePlayTimeSteps().empty();
    모두받기Btn->SetLook(waits ? theme::kGold : theme::kGrey);
    Shine(모두받기Btn->object(), waits);
    steps->Refill();
    최종보상아이템->object().Show(!Chart().empty());
    if (Chart().empty()) return;
    최종보상아이템->Set(Chart().size() - 1);
    시간진행도->Set(static_cast<float>(time.접속누적시간) / 60 /
                    static_cast<float>(std::max(Chart().back().필요누적시간, 1)));
  }
  void GetAllRewards() {
    const std::vector<size_t> due = DuePlayTimeSteps();
    if (!ClaimPlayTime()) return;
    for (const size_t step : due) {
      if (EventAccess_Item* item = steps->At(step)) FlyGoods(item->goods->object(), Chart()[step].보상타입);
    }
    Update();
  }
};

void BuildPlayTime(Ui& ui, EventAccess_Info& popup) {
  EventHead(ui, {.title = "제목", .about = "설명", .picture = "⏰", .color = kSky}, Dated::SecondSeason);
  popup.접속누적시간 = ui.Text("누적접속시간", theme::kTitle);
  popup.시간진행도 = ui.Bar(kSky, {.height = 18});
  ui.Grid(2, {.gap = 120}, [&] {
    ui.Text("무료", theme::Colored(theme::kCentered, theme::kCyan));
    ui.Text("유료", theme::Colored(theme::kCentered, theme::kViolet));
  });
  popup.steps = ui.List<EventAccess_Item>(110, {.height = 560}, BuildRung);
  popup.최종보상아이템 = ui.Part<EventAccess_Item>({.height = 130}, [&](EventAccess_Item& item) {
    item.object().Add<Panel>(theme::kWell);
    ui.Text("최종보상", theme::Colored(theme::kTitle, theme::kYellow), {.width = 268, .anchor = {0, 0.5f}});
    BuildRung(ui, item);
  });
  popup.구매시보상Txt = ui.Text("구매시보상", theme::Aligned(theme::kLevel, Align::Center));
  ui.Row({.gap = 12}, [&] {
    Button* 상점이동Btn = ui.Button("상점이동", theme::kBlue, {.height = 72, .grow = 1});
    상점이동Btn->OnClick([&popup] {
      popup.Close();
      PopupManager::Open_PopUP("이벤트상점");
    });
    popup.모두받기Btn = ui.Button("모두받기", theme::kGold, {.height = 72, .grow = 1});
    popup.모두받기Btn->OnClick([&popup] { popup.GetAllRewards(); });
  });
}
const Template kPlayTime = EventPopup<EventAccess_Info>("EventAccess_Info", kTimeTexts, BuildPlayTime);

}  // namespace
