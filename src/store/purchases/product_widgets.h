#pragma once
#include "engine/widgets/ui.h"

struct Product;
enum class Shelf;

// Products on any screen, by their ids in products.cpp. They check, sell and deliver by themselves; a screen only
// follows the flag that the product sets. A button's object is named like its product.
//
//   BuyButton(ui, "levelpass_1");
//   ProductPanel(ui, "event_access");

// Shows the price, after `label` where one is given (in the player's language). Grey while it can't be bought, and a
// tap then tells why.
engine::Button* BuyButton(engine::Ui& ui, std::string_view id, const engine::Box& box = {.width = 190, .height = 64},
                          std::string label = {});
// A card with picture, goods, limit and that button. None for a product that isn't on offer.
engine::Object* ProductPanel(engine::Ui& ui, std::string_view id);
// The cards of a shelf, first those that can be had.
void ProductPanels(engine::Ui& ui, Shelf shelf);

void PictureOf(engine::Ui& ui, const Product& product, float size);
