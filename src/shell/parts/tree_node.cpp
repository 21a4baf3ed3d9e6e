#include "shell/parts/tree_node.h"

#include "engine/motion/flourish.h"
#include "engine/motion/tween.h"
#include "shell/parts/grades.h"

using namespace engine;

void TreeNode::Show(const Face& face) {
  const bool locked = !face.lock.empty();
  card->look = locked ? theme::kLockedCard : TintedCard(color);
  if (face.full) card->look.border = theme::kYellow;
  picture->Set(face.picture);
  picture->look.grey = locked;
  name->Set(face.name);
  name->SetColor(locked ? theme::kSoft : theme::kWhite);
  Context->Set(face.value);
  second_value->Set(face.second_value);
  second_value->object().Show(!face.second_value.empty());
  CurrentPoint->Set(face.level);
  CurrentPoint->object().Show(!locked);  // the condition takes its room
  condition->Set(face.lock);
  LockPanel->Show(locked);
  Upgrade_button->object().Show(!locked && !face.full);
  Upgrade_button->SetLook(face.affordable ? theme::kGold : theme::kGrey);
  if (link) link->color = locked ? theme::kLockedCard.border : color;

  if (std::exchange(locked_, locked) && !locked && IsShown()) {
    Sparks(object(), color);
    Tween(object(), 0.5f, [this](float share) { link->width = std::lerp(26.f, 8.f, share); }).RealTime().Play();
  }
}

void TreeNode::Celebrate() { Tween::Swell(picture->object()).RealTime().Play(); }

TreeNode* TreeNodeAt(Ui& ui, Vec2 corner, float width, const Color& color, TreeNode* before) {
  const Box box{.width = width,
                .height = TreeNode::kHeight,
                .flow = Flow::Column,
                .padding = {12, 6},
                .anchor = {0, 0},
                .offset = corner};
  TreeNode* made = ui.Part<TreeNode>(box, [&](TreeNode& node) {
    node.color = color;
    node.card = &node.object().Add<Panel>(theme::kCard);
    ui.Row({.height = 56, .gap = 10}, [&] {
      node.picture = ui.Image({}, {.width = 46, .height = 46});
      node.name = ui.Text({}, theme::kNote, {.height = 56, .grow = 1});
    });
    ui.Column({.grow = 1, .along = Align::Center}, [&] {
      node.Context = ui.Text({}, theme::Sized(theme::kBody, theme::kSmallestText));
      node.second_value = ui.Text({}, theme::Sized(theme::kBody, theme::kSmallestText));
    });
    ui.Row({.height = 46, .gap = 6}, [&] {
      node.CurrentPoint = ui.Text({}, theme::kLevel, {.grow = 1});
      node.Upgrade_button = ui.Button("+", theme::kGold, {.width = 112, .height = 42});
      node.LockPanel = ui.Row({.gap = 4}, [&] {
        ui.Image("🔒", {.width = 26, .height = 26});
        node.condition = ui.Text({}, theme::kLevel);
      });
    });
    for (const auto& text : {node.Context, node.second_value, node.CurrentPoint, node.condition}) text->wrap = false;
  });
  if (before) made->link = ui.Connect(before->object(), made->object(), color);
  return made;
}
