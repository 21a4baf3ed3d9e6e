#pragma once
#include "prelude.h"

// The machine the game runs on.
namespace engine::device {

std::string Language();             // "ko", "en", …
std::string Version();              // of the game
std::chrono::minutes ClockAhead();  // of UTC, by the player's own clock
// Where this player's data lies. Made when it is missing.
std::filesystem::path DataFolder();
void SetDataFolder(const std::filesystem::path& folder);
std::filesystem::path Assets();  // throws when it can't be found
// Opens an http or https address in the browser; anything else is refused.
bool OpenLink(const std::string& address);
void Quit();  // the game's loop ends after this frame
bool QuitAsked();
void StayOn();  // takes that back, for a test's next game
// The picture is drawn only every few seconds, unless the screen is touched.
void SavePower(bool saving);
bool SavesPower();
// Where the player steers by the arrow keys, or by A and D: -1 left, 1 right.
void Steer(int direction);
int Steering();
// What the player has copied, here or in another program; empty where it is no text.
std::string Copied();
void Copy(const std::string& text);
// Whether push messages can arrive. No desktop has them; a platform that does says so.
bool HasPush();
void SetHasPush(bool has);

}  // namespace engine::device
