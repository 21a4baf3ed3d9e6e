#include "shell/parts/lines.h"

using namespace engine;

Text* OneLine(Ui& ui, const TextLook& look, const Box& box) {
  Text* text = ui.Text({}, look, box);
  text->wrap = false;
  return text;
}

Text* PlainText(Ui& ui, const TextLook& look, const Box& box) {
  Text* text = OneLine(ui, look, box);
  text->plain = true;
  return text;
}

Text* PlainLines(Ui& ui, const TextLook& look, const Box& box) {
  Text* text = ui.Text({}, look, box);
  text->plain = true;
  return text;
}

void ShowCondition(Text& text, const std::string& condition, bool met) {
  text.Set((met ? "✅ " : "❌ ") + condition);
  text.SetColor(met ? theme::kGreen : theme::kRed);
}

Text* MaxMark(Ui& ui, const Box& box) {
  Text* mark = OneLine(ui, theme::Colored(theme::kTitle, theme::kYellow), box);
  mark->Set("MAX");
  return mark;
}
