#include "shell/walker.h"

#include "engine/widgets/ui.h"

using namespace engine;

bool Walker::Walk() {
  constexpr float closeDistance = 0.2f;
  const Vec2 left = EndPos - object().position;
  const float distance = left.Length();
  object().position = distance <= Speed ? EndPos : object().position + left * (Speed / distance);
  if (distance - Speed >= closeDistance) return true;
  object().Destroy();
  return false;
}

Image& NewImage(Object& parent, Picture picture, Vec2 size, Vec2 place) {
  Object& object = parent.NewChild();
  object.position = place;
  return object.Add<Image>(picture, size);
}

Text& SpeechBubble(Object& speaker, Vec2 place) {
  Text* text = nullptr;
  speaker.NewChild("bubble", [&](Object& bubble) {
    bubble.position = place;
    bubble.SetSpace(Space::Screen);
    const PanelLook look{.top = {1, 1, 1, 0.95f},
                         .bottom = {0.9f, 0.93f, 1, 0.95f},
                         .border = theme::kInk,
                         .border_width = 2,
                         .radius = 16};
    bubble.Add<Panel>(look).touchable = false;
    Ui ui(bubble, {});
    ui.Set({.flow = Flow::Row, .padding = {18, 10}});
    text = ui.Text({}, {.size = 22, .color = theme::kInk, .align = Align::Center});
  });
  return *text;
}
