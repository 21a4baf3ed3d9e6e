#pragma once
#include "engine/drawing/painter.h"
#include "engine/objects/object.h"

constexpr const char* kFairTent = "icons/event";

// Each month has a fair of its own. The board greets with its name, and its tent, its stalls and its guests wear its
// colours and its decoration.
struct FairMonth {
  const char* name;          // a key of the table "이벤트", as is its greeting, NAME_인사
  const char *cloth, *trim;  // colours
  const char* decoration;    // a drawing

  static const FairMonth& Now();
  engine::Color Light() const;  // of the cloth
  // A drawing in the month's two colours, with its decoration at the drawing's joint.
  engine::Picture Dress(const std::string& drawing) const;
};

// Dresses the image on which it lies, also when the month turns.
struct DressedByMonth : engine::Component {
  void Created() override;
};

// The month's notice, as the board has its rows; none when the season is over.
std::optional<Json> NoticeOfTheMonth();
