#include "engine/motion/flourish.h"
#include "goods/brief_amount.h"
#include "goods/confirm_box.h"
#include "goods/goods_widgets.h"
#include "guild/membership/guild_actions.h"
#include "guild/membership/guild_shop.h"
#include "guild/screens/guild_pages.h"
#include "progress/mission.h"
#include "shell/parts/grades.h"
#include "shell/public_library.h"

using namespace engine;
using enum backend::guild::Slot;

namespace {

constexpr std::pair<backend::guild::Slot, const char*> kCounted[]{
    {kCoins, "길드코인"}, {kDice, "길드주사위"}, {kGemstones, "길드원석"}};

Picture PictureOf(const Guild_Item_Abstract& item) {
  if (item.tickets > 0) return GameManager::Reword_EnumToImg(Reword::홀리몰리뽑기티켓);
  return item.gives ? ::PictureOf(*item.gives) : "⏫";
}
std::string NameOf(const Guild_Item_Abstract& item) { return GuildText(item.name, item.amount, item.tickets); }

std::string PriceOf(const Guild_Item_Abstract& item) {
  const auto counted = std::ranges::find(kCounted, item.pays, [](const auto& goods) { return goods.first; });
  return Format("{0} {1}", item.pays ? GuildText(counted->second) : GameManager::EnumToString(Reword::길드개인코인),
                Publiclibrary::Times(Publiclibrary::IntToString(item.Price(*OwnGuild()))));
}

int64_t Held(const Guild_Item_Abstract& item, const Info_Guild& guild) {
  return item.pays ? guild.Goods(*item.pays) : *Game().Of<Mission>().Guild_MyCoin;
}

struct Guild_Store : GuildPage {
  std::vector<Text*> counts;
  std::vector<Button*> Buy_buttons;

  void Show(const LoadedGuild& guild, const LoadedMembers&) override {
    for (size_t i = 0; i < counts.size(); ++i) counts[i]->Set(BriefAmount(guild->Goods(kCounted[i].first)));
    for (size_t i = 0; const Guild_Item_Abstract& item : Guild_Item_Abstract::All()) {
      Button& buy = *Buy_buttons.at(i++);
      buy.SetText(Publiclibrary::Times(BriefAmount(item.Price(*guild))));
      buy.SetLook(Held(item, *guild) >= item.Price(*guild) ? theme::kGold : theme::kTooDear);
      buy.SetInteractable(!item.pays || guild->Is_Master());
    }
  }

  static void Open_GuildItem_Buy_Panel(const Guild_Item_Abstract& item, Ref<Object> row) {
    const LoadedGuild guild = OwnGuild();
    if (guild && Held(item, *guild) < item.Price(*guild)) {
      return Publiclibrary::NoticePoPUP_Global(InfoType::재화부족);
    }
    ConfirmBox{.title = NameOf(item),
               .text = GuildText("구매확인") + "\n" + InColor(PriceOf(item), theme::kYellow),
               .picture = PictureOf(item),
               .yes =
                   [&item, row] {
                     if (item.Buy_Event() && row) Sparkle(*row);
                   }}
        .Open();
  }
};

Button* ShopRow(Ui& ui, const Guild_Item_Abstract& item) {
  Button* buy = nullptr;
  ui.Panel(theme::kCard, {.height = 116, .flow = Flow::Row, .gap = 12, .padding = {12, 6}}, [&] {
    ui.Panel(GradeFrame(item.pays ? Rarity::Legend : Rarity::Rare), {.width = 84, .height = 84},
             [&] { ui.Image(PictureOf(item), {.width = 62, .height = 62}); });
    ui.Column({.grow = 1, .gap = 2}, [&] {
      ui.Text()->Set(NameOf(item));
      ui.Text({}, theme::kNote)->Set(GuildText(item.pays ? "길드장전용" : "원석기부", item.amount));
    });
    const Picture price = item.pays ? ::PictureOf(*item.pays) : GameManager::Reword_EnumToImg(Reword::길드개인코인);
    buy = ui.Button(price, "-", theme::kGold, {.width = 190, .height = 64, .padding = {8, 6}});
    buy->OnClick([&item, row = Ref(&ui.Here())] { Guild_Store::Open_GuildItem_Buy_Panel(item, row); });
  });
  return buy;
}

}  // namespace

Object* ShopPage(Ui& ui) {
  const auto fill = [&](Guild_Store& page) {
    ui.Grid(3, {.gap = 8}, [&] {
      for (const auto& [slot, name] : kCounted) {
        ui.Panel(theme::kWell, {.flow = Flow::Column, .gap = 2, .padding = 10, .across = Across::Center}, [&] {
          ui.Text(name, theme::kNote);
          ui.Row({.gap = 8}, [&] {
            ui.Image(::PictureOf(slot));
            page.counts.push_back(ui.Text({}, theme::kButtonText));
          });
        });
      }
    });
    for (bool own_coins = false; const Guild_Item_Abstract& item : Guild_Item_Abstract::All()) {
      if (!item.pays && !std::exchange(own_coins, true)) {
        ui.Row({.gap = 12, .padding = {8, 14, 0, 4}}, [&] {
          ui.Text("개인코인", theme::kLevel, {.grow = 1});
          ShowGoods(ui, Reword::길드개인코인, {.width = 200, .height = 44});
        });
      }
      page.Buy_buttons.push_back(ShopRow(ui, item));
    }
  };
  return &ui.Part<Guild_Store>(kGuildPage, fill)->object();
}
