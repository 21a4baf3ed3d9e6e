#include "guild/membership/guild_shop.h"

#include "engine/objects/world.h"
#include "goods/goods_lists.h"
#include "guild/membership/guild_actions.h"
#include "player/stats/calculate_manager.h"
#include "progress/mission.h"
#include "shell/hooks.h"
#include "shell/labels.h"
#include "shell/public_library.h"

using namespace engine;
using enum backend::guild::Slot;

namespace {

constexpr Guild_Item_Abstract OfMaster(const char* name, int place) {
  const auto& [pays, price, price_step, gives, amount] = backend::guild::kPurchases[place];
  return {.name = name,
          .pays = pays,
          .price = price,
          .price_step = price_step,
          .gives = gives,
          .amount = amount,
          .place = place};
}

constexpr Guild_Item_Abstract kShop[]{
    OfMaster("Buff_Dice", 0),
    OfMaster("Buff_PointUp", 1),
    OfMaster("Contribution_Point", 2),
    {.name = "Contribution_MyPoint", .pays = {}, .price = 1'500, .gives = kGemstones, .amount = 1'500, .tickets = 5},
    {.name = "Contribution_MyPoint_2", .pays = {}, .price = 6'000, .gives = kGemstones, .amount = 6'000, .tickets = 20},
};

// Minutes, goods, their count, guild coins.
constexpr Online_Rewerd_Struct kOnlineRewards[]{
    {5, Reword::스피넬, 25'000, 80},   {10, Reword::영혼석, 40'000, 80},    {20, Reword::커버스톤, 30'000, 90},
    {30, Reword::바친제물, 25, 90},    {45, Reword::어빌리티석, 600, 100},  {60, Reword::찢어진비급서, 2'300, 100},
    {65, Reword::스피넬, 25'000, 110}, {70, Reword::영혼석, 40'000, 110},   {75, Reword::커버스톤, 30'000, 120},
    {90, Reword::바친제물, 25, 120},   {105, Reword::어빌리티석, 600, 130}, {120, Reword::찢어진비급서, 2'300, 130}};
static_assert(std::size(kOnlineRewards) == OnlineMission::Guild_Online_Rewards_Count);
static_assert([] {
  int coins = 0;
  for (const Online_Rewerd_Struct& reward : kOnlineRewards) coins += reward.Guild_Coin;
  return coins;
}() == backend::guild::kCoinsOfADay);

// What was paid for minutes online. Its many lines would cover a run, so there it is told afterwards.
struct OnlineNews {
  std::vector<_Reword_Item> paid;

  void Tell() {
    if (paid.empty() || World::Get().SceneName() != "MainScene") return;
    TellReward(std::exchange(paid, {}), GuildText("길드접속보상"));
  }
};
const RecordOf<OnlineNews> kNews;
const AfterSceneChange kTells([] { Game().Of<OnlineNews>().Tell(); });

}  // namespace

std::span<const Guild_Item_Abstract> Guild_Item_Abstract::All() { return kShop; }

int Guild_Item_Abstract::Price(const Info_Guild& guild) const {
  return AddClamped(price, MultiplyClamped(price_step, guild.BuffBuyCount));
}

bool Guild_Item_Abstract::Buy_Event() const {
  const LoadedGuild guild = OwnGuild();
  if (!guild) return Publiclibrary::NoticePoPUP(NoGuildText()), false;
  const int cost = Price(*guild);
  PaidAction purchase;
  if (pays) {
    purchase.conditions = {{guild->Goods(*pays) >= cost, InfoType::재화부족}};
    purchase.requests = {backend::BuyForGuild(place)};
    purchase.tell = [] { Publiclibrary::NoticePoPUP_Global(InfoType::구매완료); };
  } else {
    purchase.price = {{Reword::길드개인코인, cost}};
    purchase.gain = {{Reword::홀리몰리뽑기티켓, tickets}};
    purchase.requests = {backend::ContributeGoods(gives.value(), amount)};
    purchase.tell = [this] { UI_Material::Show(tickets, Reword::홀리몰리뽑기티켓); };
  }
  return ChangeGuild(purchase);
}

std::span<const Online_Rewerd_Struct> Online_Rewerd_Lists() { return kOnlineRewards; }

bool OnlineRewardWaits(size_t index) {
  const OnlineMission& mission = Game().Of<Mission>();
  return !mission.Guild_Online_Rewards_Received.at(index) && mission.Guild_Online_Time >= kOnlineRewards[index].minutes;
}

bool AnyOnlineRewardWaits() {
  return std::ranges::any_of(std::views::iota(size_t{0}, std::size(kOnlineRewards)), OnlineRewardWaits);
}

bool Get_All_Rewards() {
  std::vector<bool>& received = Game().Of<Mission>().Guild_Online_Rewards_Received;
  std::vector<bool> after = received;
  std::vector<_Reword_Item> gain;
  int coins = 0;
  for (size_t i = 0; i < std::size(kOnlineRewards); ++i) {
    if (!OnlineRewardWaits(i)) continue;
    after[i] = true;
    gain.push_back({kOnlineRewards[i].Reward_Type, kOnlineRewards[i].Reward_Count});
    coins += kOnlineRewards[i].Guild_Coin;
  }
  coins += coins * HeroStats().guild_Coin_Plus_Percent / 100;
  gain.push_back({Reword::길드개인코인, coins});
  return ChangeGuild({.conditions = {{std::ranges::count(received, false) > 0, InfoType::이미보상획득},
                                     {after != received, InfoType::보상획득불가능}},
                      .change = [&] { received = after; },
                      .gain = gain,
                      .requests = {backend::ContributeGoods(kCoins, coins)},
                      .tell =
                          [&] {
                            OnlineNews& news = Game().Of<OnlineNews>();
                            news.paid = gain;
                            news.Tell();
                          }});
}
