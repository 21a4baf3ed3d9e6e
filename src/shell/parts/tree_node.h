#pragma once
#include "engine/widgets/ui.h"

// A node of a skill tree. It opens when the node before it is full, and the link between them lights up then.
//
//   TreeNode* root = TreeNodeAt(ui, {0, 0}, 290, color);
//   TreeNode* next = TreeNodeAt(ui, {0, 200}, 290, color, root);
class TreeNode : public engine::Component {
 public:
  static constexpr float kHeight = 168;
  struct Face {
    engine::Picture picture;
    std::string name;
    std::string value, second_value;
    std::string level;
    bool full = false;
    bool affordable = true;  // else its button is grey, but can still be tapped to tell why
    std::string lock;        // what opens it; empty when it is open
  };
  void Show(const Face& face);
  void Celebrate();  // after a purchase

  engine::Color color;
  engine::Part<engine::Panel> card;
  engine::Part<engine::Image> picture;
  engine::Part<engine::Text> name, Context, second_value, CurrentPoint, condition;
  engine::Part<engine::Button> Upgrade_button;
  engine::Part<engine::Object> LockPanel;
  engine::Part<engine::Connector> link;  // none at a root

 private:
  bool locked_ = false;
};

// In a free place, by its upper left corner.
TreeNode* TreeNodeAt(engine::Ui& ui, engine::Vec2 corner, float width, const engine::Color& color,
                     TreeNode* before = nullptr);
