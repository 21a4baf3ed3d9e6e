#include "engine/motion/flourish.h"
#include "engine/motion/tween.h"
#include "events/minigames/candy/candy_basket.h"
#include "events/minigames/candy/candy_rules.h"
#include "events/minigames/game_screens.h"
#include "goods/brief_amount.h"
#include "goods/confirm_box.h"
#include "goods/popup_head.h"
#include "shell/parts/grades.h"
#include "shell/parts/time_left.h"
#include "shell/public_library.h"

using namespace engine;

namespace {

Picture CandyOf(size_t place) {
  constexpr std::array kWrappers{"58B8F0", "B0B8D0", "A878F0", "F07A58", "E0B060", "68D078", "F8D848", "F878B8"};
  const auto type = static_cast<size_t>(Basket().CandyBasket_Items.at(place).ItemType);
  return Picture(Format("minigames/candy?{0}", kWrappers[type % kWrappers.size()]));
}

struct CandyBasket_Info : PopUp_abstract {
  struct Candy {
    Part<Button> button;
    Part<Image> wrapper, Reward_Img;
    Part<Text> name, RewardCount_Text, PointsEarned_Text;
  };
  std::array<Candy, CandyBasket::CandyBasket_Items_MaxCount> candies;
  std::array<Image*, CandyBasket::CandyBasket_Items_MaxCount> in_basket{};
  Part<Object> basket, Get_Items_Popup;
  Part<Text> CurrentScore_Text, picked, Get_TotalScore_Text;
  Part<Button> Drawing_Btn, GetRewarded_Btn;
  Part<Object> shelf, GetRewarded_Completed_Panel;
  Part<TimeLeft> renewal;
  Part<RewardRow> rewards;
  Part<RankingList> ranking;
  std::vector<size_t> picks;

  void Started() override {
    PopUp_abstract::Started();
    if (!OpenCandyBasket()) return object().GetBelow<PopupHead>()->close->Click();  // back to where he came from
    Deal();
  }

  void Deal() {
    picks.clear();
    for (size_t i = 0; i < candies.size(); ++i) {
      const auto& item = Basket().CandyBasket_Items[i];
      const _Reword_Item goods = CandyBasketItem_To_RewardInfo(item);
      candies[i].wrapper->Set(CandyOf(i));
      candies[i].Reward_Img->Set(GameManager::Reword_EnumToImg(goods.reword));
      candies[i].name->Set(GameManager::EnumToString(goods.reword));
      candies[i].RewardCount_Text->Fill(BriefAmount(goods.Count));
      candies[i].PointsEarned_Text->Fill(item.Score);
      Tween::PopIn(candies[i].wrapper->object()).Delay(0.04f * static_cast<float>(i)).RealTime().Play();
    }
    Show();
  }

  bool MayClaim() const { return picks.size() == kCandyPicks; }
  static bool MayDraw() { return !Basket().CandyBasket_Initialization && Basket().CandyBasket_DrawCount < kCandyDraws; }

  void Show() {
    int points = 0;
    for (size_t i = 0; i < candies.size(); ++i) {
      const bool chosen = std::ranges::count(picks, i) > 0;
      candies[i].button->panel->look = TintedCard(chosen ? theme::kYellow : kCandy.look.color);
      candies[i].wrapper->object().alpha = chosen ? 0.25f : 1;
      in_basket[i]->Set(i < picks.size() ? CandyOf(picks[i]) : Picture());
      points += chosen ? Basket().CandyBasket_Items[i].Score : 0;
    }
    picked->Fill(picks.size(), kCandyPicks, points);
    GetRewarded_Btn->SetLook(MayClaim() ? theme::kGold : theme::kGrey);
    Shine(GetRewarded_Btn->object(), MayClaim());
    Drawing_Btn->SetLook(MayDraw() ? theme::kBlue : theme::kGrey);
    CurrentScore_Text->Fill(Basket().CandyBasket_RankingScore);
    Drawing_Btn->label->Fill(Basket().CandyBasket_DrawCount, kCandyDraws);
    const bool claimed = Basket().CandyBasket_Initialization;
    shelf->Show(!claimed);
    picked->object().Show(!claimed);
    GetRewarded_Completed_Panel->Show(claimed);
    if (!claimed) return;
    renewal->Until(Basket().CandyBasket_InitTime.AddSeconds(1), [this] {
      if (OpenCandyBasket()) Deal();
    });
  }

  void Toggle(size_t place) {
    const bool taken_out = std::erase(picks, place) > 0;
    if (!taken_out) picks.push_back(place);
    Show();
    if (taken_out) return;
    Object& spot = in_basket[picks.size() - 1]->object();
    spot.alpha = 0;
    Fly(CandyOf(place), candies[place].wrapper->object(), spot, [this, &spot] {
      spot.alpha = 1;
      Tween::Wobble(*basket, 7, 0.5f).RealTime().Play();
    });
  }

  void Ask(const std::string& what, bool possible, void (CandyBasket_Info::*then)()) {
    if (!possible) return (this->*then)();  // which tells why not
    const auto yes = [self = Ref(this), then] {
      if (self) (*self.*then)();
    };
    ConfirmBox{.title = kCandy.Say(what), .text = kCandy.Say(what + "경고"), .picture = "🍬", .yes = yes}.Open();
  }

  void Draw() {
    if (DrawCandyBasket()) Deal();
  }

  void Claim() {
    if (!ClaimCandies(picks)) return;
    std::vector<_Reword_Item> goods;
    int before = Basket().CandyBasket_RankingScore;
    for (const size_t pick : std::exchange(picks, {})) {
      goods.push_back(CandyBasketItem_To_RewardInfo(Basket().CandyBasket_Items[pick]));
      before -= Basket().CandyBasket_Items[pick].Score;
    }
    Show();
    Publiclibrary::NoticePoPUP_Global(InfoType::보상획득);
    Popup_On(*Get_Items_Popup);
    rewards->Arrive(goods);
    Confetti(*Get_Items_Popup);
    const auto count = [this, before](double now) { Get_TotalScore_Text->Fill(before, std::lround(now)); };
    Tween::Count(object(), before, Basket().CandyBasket_RankingScore, 1, count).RealTime().Play();
    ranking->Load(RowsOf(kCandyRanking));
  }
};

void Candies(Ui& ui, CandyBasket_Info& popup) {
  for (size_t i = 0; i < popup.candies.size(); ++i) {
    CandyBasket_Info::Candy& candy = popup.candies[i];
    candy.button = ui.Button(theme::kBlue, {.flow = Flow::Column, .gap = 4, .padding = {2, 12}}, [&] {
      ui.Free({.height = 92}, [&] {
        candy.wrapper = ui.Image({}, {.width = 136, .height = 92});
        candy.Reward_Img = ui.Image({}, {.width = 46, .height = 46});
      });
      candy.name = ui.Text({}, theme::kSmall, {.height = 56});
      candy.RewardCount_Text = ui.Text("수량", theme::kSmall);
      candy.RewardCount_Text->wrap = false;
      candy.PointsEarned_Text = ui.Text("획득점수", theme::Colored(theme::kButtonText, theme::kYellow));
    });
    candy.button->object().name = Format("candy {0}", i + 1);
    candy.button->OnClick([&popup, i] { popup.Toggle(i); });
  }
}

void WickerBasket(Ui& ui, CandyBasket_Info& popup) {
  constexpr Vec2 kSpots[]{{-70, 16}, {66, 14}, {0, 6}, {-40, -24}, {42, -26}, {0, -46}, {-76, -30}, {80, -34}};
  ui.Free({.height = 300}, [&] {
    PlacePicture(ui, kCandy.look, {608, 300});
    popup.basket = ui.Free({.width = 300, .height = 230, .offset = {0, 22}}, [&] {
      for (size_t i = 0; i < popup.in_basket.size(); ++i) {
        popup.in_basket[i] = ui.Image({}, {.width = 112, .height = 76, .offset = kSpots[i] + Vec2{0, -14}});
        popup.in_basket[i]->object().rotation = kSpots[i].x / 2;
      }
      ui.Image("minigames/basket", {.fill = true});
    });
    popup.picked = ui.Text("고른사탕", theme::Sized(theme::kOutside, 26), {.anchor = {0, 0}, .offset = {18, 12}});
  });
}

const Template kEntry = GamePopup<CandyBasket_Info>(kCandy, {}, [](Ui& ui, CandyBasket_Info& popup) {
  popup.CurrentScore_Text = ui.Text("현재점수", theme::Colored(theme::kButtonText, theme::kYellow));
  popup.shelf = ui.Column({.gap = 12}, [&] {
    ui.Text("설명", theme::kCentered)->Fill(kCandyPicks);
    ui.Grid(4, {.gap = 8}, [&] { Candies(ui, popup); });
  });
  popup.GetRewarded_Completed_Panel = ui.Column({.gap = 14, .padding = 20, .across = Across::Center}, [&] {
    ui.Text("알림_이미획득", theme::kHeading);
    popup.renewal = TimeLeftPill(ui, {.width = 260, .height = 44});
  });
  WickerBasket(ui, popup);
  Object* ranks = SidePanel(ui, "랭킹", [&] { popup.ranking = Ranks(ui, kCandyRanking, 760); });
  popup.Get_Items_Popup = SidePanel(ui, "획득결과", [&] {
    popup.rewards = Rewards(ui);
    popup.Get_TotalScore_Text = ui.Text("점수변동", theme::kTitle);
  });
  HoursLine(ui, kCandy);
  ui.Row({.gap = 12}, [&] {
    PanelButton(ui, "랭킹", ranks);
    popup.Drawing_Btn = ui.Button("남은횟수", theme::kBlue, {.height = 80, .grow = 1.4f});
    popup.Drawing_Btn->OnClick([&popup] { popup.Ask("뽑기진행", popup.MayDraw(), &CandyBasket_Info::Draw); });
    popup.GetRewarded_Btn = ui.Button("보상받기", theme::kGold, {.height = 80, .grow = 1.2f});
    popup.GetRewarded_Btn->OnClick([&popup] { popup.Ask("보상획득진행", popup.MayClaim(), &CandyBasket_Info::Claim); });
  });
});

}  // namespace
