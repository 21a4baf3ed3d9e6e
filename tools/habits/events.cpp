#include "events/draws/coin_draws.h"
#include "events/draws/gifts.h"
#include "events/exchange/exchange.h"
#include "events/guests/guests.h"
#include "events/letter_collection.h"
#include "events/letters/letters.h"
#include "events/missions/claims.h"
#include "goods/can_pay.h"
#include "server/dates.h"
#include "stand/habit.h"

namespace {

// Taps whoever comes by, and now and then walks over the fair: he claims, buys from the top of the shop, and draws.
struct Events : Habit {
  using Habit::Habit;
  static constexpr double kEvery = 300, kBetweenGlances = 6;  // a guest takes ten seconds to pass
  static constexpr int kCoinsKept = 1000;                     // for Santa and the minigames
  double next_round = 0, next_glance = 0;
  std::set<const EventItem*> sampled;
  engine::ServerTime coin_season;  // in which he last bought a random coin
  int guests = 0, draws = 0, words = 0;

  void EachDay() override { next_round = 0; }
  void EachVisit() override { next_round = 0; }
  void Often() override {
    if (player.Played() >= next_glance) {
      next_glance = player.Played() + kBetweenGlances;
      for (EventGuest* guest : player.world.FindAll<EventGuest>()) guests += guest->GetReward();
    }
    if (player.Played() < next_round) return;
    next_round = player.Played() + kEvery;
    Claim();
    if (!SavesForARandomCoin()) SpendCoins();
    Shop();
  }

  // Once he has settled in, he tries what else the fair has: a random coin a month, and each of the shop's items once.
  bool IsCurious() const { return player.Played() >= 30 * 86'400; }
  bool SavesForARandomCoin() {
    if (!IsCurious() || coin_season == game.Of<Dates>().month_end) return false;
    if (CanPay({Reword::이벤트코인, kRandomCoinPrice}) && BuyRandomCoin().Run())
      coin_season = game.Of<Dates>().month_end;
    return true;
  }

  void Claim() {
    for (size_t i = 0; i < Get_Event_Mission_Datas().size(); ++i) {
      if (EventMissionWaits(i)) ClaimEventMission(i);
    }
    const BasketReward& wish = finalRewardInfo.IsTaken() ? repeatRewardInfo : finalRewardInfo;
    if (CanPay({Reword::이벤트특수재화, wish.baskets})) wish.Take();
    if (ClearAdventureMissions() >= kMissionsForAStep) ClaimAdventureStep();
    if (!DuePlayTimeSteps().empty()) ClaimPlayTime();
    for (const GiftDraw* gifts : {&kSantasGift, &kJuneGift}) {
      gifts->GiftDrawReset();
      if (gifts->Day().Event_GetGift_Check || !CanPay({gifts->currency, gifts->Price()})) continue;
      draws += gifts->Draw() && gifts->GetGift();
    }
  }

  // On each of the four in turn, and on a few rounds at most, however rich he is.
  void SpendCoins() {
    constexpr int kMostDraws = 20;
    for (int i = 0; i < kMostDraws && CanPay({Reword::이벤트코인, kCoinsKept + kSpinPrice}); ++i, ++draws) {
      if (draws % 4 == 0) BuyLetterPack(0);
      if (draws % 4 == 1) RouletteStart(Roulette::Fixed);
      if (draws % 4 == 2) RouletteStart(Roulette::Chart);
      if (draws % 4 == 3) SpringBox_Draw(1);
    }
    RenewLetterSlots();
    const auto& slots = game.Of<LetterCollection>().Event_Collection_ExChange_Index_List;
    for (size_t slot = 0; slot < slots.size(); ++slot) {
      if (!slots[slot].IsBuy && OfferOfSlot(slot).CanPay()) words += CollectionExchange(slot);
    }
  }

  void Shop() {
    if (CanPay({Reword::이벤트랜덤뽑기, 1}) && !DrawableItems().empty()) 랜덤뽑기();
    auto items = EventItem::All() | std::views::filter([](auto& item) { return item.counter; });  // not for his dice
    for (const EventItem& item : items) {
      if (!IsCurious() || item.Bought() > 0 || sampled.contains(&item)) continue;
      if (item.Most() == 0 || !item.Buy(1).Run()) return;
      sampled.insert(&item);
    }
    for (const EventItem& item : items) {
      if (item.Most() > 0) item.Buy(item.Most()).Run();
      if (!item.Is_Max()) return;  // he saves up for it
    }
  }

  void Report(Json& line) const override {
    line["event_month"] = Now().Month();
    line["event_caps"] = std::ranges::count_if(EventItem::All(), &EventItem::Is_Max);
    line["event_guests"] = guests;
    line["event_draws"] = draws;
    line["event_words"] = words;
  }
};

const HabitEntry kEvents(HabitTurn::Claim, MakeHabit<Events>);

}  // namespace
