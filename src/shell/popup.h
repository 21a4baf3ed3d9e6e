#pragma once
#include "engine/objects/template.h"
#include "engine/objects/world.h"

// The base of every popup. When it starts it goes onto the stack of open popups.
class PopUp_abstract : public engine::Component {
 public:
  void Started() override;    // popups with an own start run this first
  static void CloseButton();  // closes the top popup
  void Close();               // closes this one, whatever lies over it
  engine::Object& Veil();     // the dark one that it stands over
};

// The open popups, and how they are opened by the names of their templates.
class PopupManager {
 public:
  // A popup stands on a canvas of its own over a dark veil, above those opened before. It is created within this call,
  // and starts after the caller's next lines. An unknown name throws.
  static engine::Object& Open_PopUP_WithObj(const std::string& name);
  static void Open_PopUP(const std::string& name) { Open_PopUP_WithObj(name); }
  // The same, giving the popup's own component to be filled.
  template <typename T>
  static T& Open(const std::string& name) {
    T* popup = Open_PopUP_WithObj(name).Get<T>();
    if (!popup) throw std::logic_error(name + " is a popup of another class");
    return *popup;
  }
  // Whether there is a popup of that name.
  static bool Exists(std::string_view name);

  static void Close_PopUp();  // the top one; throws without one
  static void AllClose_PopUp();
  static void Clear_PopUp();  // forgets those of the scene, which go with it
  static int Get_SortOrder();
  static size_t Count();
  static engine::Object* Top();  // the popup itself

 private:
  friend class PopUp_abstract;
  static void Push_PopUp(engine::Object& blocker);
};

// Shows a panel of a screen over a veil of its own, and hides both again.
void Popup_On(engine::Object& panel);
void Popup_Off(engine::Object& panel);

// How a popup is described, in its own file:
//
//   const engine::Template kExit = Popup<Game_Exit>("게임종료", [](Ui& ui, Game_Exit& popup) {
//     Title(ui, "제목");
//     ui.Text("내용", theme::kCentered);
//     popup.exit = ui.Button("나가기");
//   });
//
// It is a window in the middle of the screen, with its content in a column. Texts are keys of the table of its name.
template <typename T, typename F>
engine::Template Popup(std::string name, F fill, std::function<void(T&)> example = nullptr,
                       const engine::Box& box = {
                           .width = 660, .flow = engine::Flow::Column, .gap = 18, .padding = 26}) {
  return engine::Template(engine::Template::Kind::Popup, name,
                          engine::Screen<T>(name,
                                            [fill, box](engine::Ui& ui, T& popup) {
                                              ui.Set(box);
                                              ui.Here().Add<engine::Panel>(engine::theme::kSheet);
                                              fill(ui, popup);
                                            }),
                          [example](engine::Object& made) {
                            if (example) example(*made.Get<T>());
                          });
}

// A window's title, with the button that closes the top popup.
engine::Text* Title(engine::Ui& ui, std::string_view key, bool closes = true);
// Lets a button close its popup.
void BackButton(engine::Button& button);
// The same for a panel that is shown over the button's screen.
void BackButton(engine::Button& button, engine::Object& panel);
