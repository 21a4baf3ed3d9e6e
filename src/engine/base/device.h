#pragma once
#include "prelude.h"

// The machine the game runs on.
namespace engine::device {

std::string Language();  // "ko", "en", …
std::string Version();   // of the game
// Where this player's data lies. Made when it is missing.
std::filesystem::path DataFolder();
void SetDataFolder(const std::filesystem::path& folder);
std::filesystem::path Assets();  // throws when it can't be found
// Opens an http or https address in the browser; anything else is refused.
bool OpenLink(const std::string& address);
void Quit();  // the game's loop ends after this frame
bool QuitAsked();
void StayOn();  // takes that back, for a test's next game
// The picture is drawn only a few times a second, unless the screen is touched.
void SavePower(bool saving);
bool SavesPower();

}  // namespace engine::device
