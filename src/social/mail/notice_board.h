#pragma once

// The operator's notice board greets the player when something was posted since he saw it, and with each new month.
struct NoticeBoard {
  bool seen = true;
};
