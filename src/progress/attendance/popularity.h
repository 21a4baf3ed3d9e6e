#pragma once
#include "engine/drawing/painter.h"

// The likes that players give each other, as far as the attendance table keeps them.

// Once a month the player may like anew those whom he has liked. For each opening of a profile.
void InitOwnerList();
// Reads the own likes anew, which only others write. `then` is called if they came.
void Popularity_Check(std::function<void()> then = nullptr);

// What so many likes give a line of the chat: a frame (none for a few), and the title's colour as "RRGGBB".
engine::Picture Get_Popularity_Img(int Count);
std::string Get_Popularity_TextColor(int Count);
