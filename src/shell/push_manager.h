#pragma once

// Tells the game's service whether this device wants push messages.
class PushManager {
 public:
  // With a notice of the outcome where `isPopup` is set.
  static void SetPush(bool isCheck, bool isPopup);
};
