#pragma once
#include "engine/base/format.h"
#include "engine/widgets/layout.h"

namespace engine {

// Something to be seen. On a screen it fills its object's rectangle; in a world it has a size of its own.
class Graphic : public Component {
 public:
  // The matrix leads from the object's own coordinates to the picture.
  virtual void Draw(Painter& painter, const Matrix& matrix, float alpha) = 0;
  // What it takes by itself when it may be `room` wide (0: without a limit).
  virtual Vec2 NaturalSize(float room) {
    (void)room;
    return {};
  }

  Vec2 Size() const;  // of the object's rectangle

  bool touchable = false;  // catches what is touched there, so that nothing below gets it
};

class Image : public Graphic {
 public:
  explicit Image(Picture picture = {}, Vec2 size = {});
  void Set(Picture picture);
  const Picture& Get() const { return picture_; }
  void Draw(Painter& painter, const Matrix& matrix, float alpha) override;
  Vec2 NaturalSize(float room) override;
  // What it covers in its world.
  Rect Bounds() const;

  PictureLook look;
  Vec2 size;               // in a world: in units; on a screen: where the layout gives none. A 0 keeps the proportions.
  Vec2 pivot{0.5f, 0.5f};  // in a world: the point that stands at the object's place, from the lower left

 private:
  Picture picture_;
};

class Panel : public Graphic {
 public:
  explicit Panel(const PanelLook& panel_look) : look(panel_look) { touchable = true; }
  void Draw(Painter& painter, const Matrix& matrix, float alpha) override;

  PanelLook look;
  Color tint;
  Vec2 size;  // in a world
};

// Joins the middles of two objects of its own screen or world, wherever they stand: a link of a tree, a path on a map.
class Connector : public Graphic {
 public:
  Connector(Object& from, Object& to) : from_(&from), to_(&to) {}
  void Draw(Painter& painter, const Matrix& matrix, float alpha) override;

  Color color;
  float width = 8;

 private:
  Ref<Object> from_, to_;
};

// A text, with colour tags. A pattern keeps its places; `Fill` fills them.
class Text : public Graphic {
 public:
  explicit Text(std::string text = {}, const TextLook& text_look = {})
      : look_(text_look), text_(text), pattern_(std::move(text)) {}
  void Set(std::string text);
  // Fills the pattern that the template gave ("Lv.{0}").
  template <typename... A>
  void Fill(const A&... arguments) {
    Set(Format(pattern_, arguments...));
  }
  const std::string& Get() const { return text_; }
  void SetColor(const Color& color);
  const Color& GetColor() const { return look_.color; }
  void SetLook(const TextLook& look);
  const TextLook& Look() const { return look_; }
  // How many letters show, for texts that are typed out; below 0 all of them.
  void ShowLetters(int count) { letters_ = count; }
  int Letters();  // all of them
  float Fit();    // how much smaller it is drawn to stay within its rectangle; 1 where it fits

  void Draw(Painter& painter, const Matrix& matrix, float alpha) override;
  Vec2 NaturalSize(float room) override;

  bool wrap = true;
  bool shrink = true;  // rather than leave its rectangle
  bool plain = false;  // shows tags as they are, for what a player wrote; set before the text

 private:
  const TextLayout& LaidOut(float room);
  TextLook look_;
  std::string text_, pattern_;
  int letters_ = -1;
  std::shared_ptr<const TextLayout> layout_;
  float laid_out_for_ = -1;
};

}  // namespace engine
