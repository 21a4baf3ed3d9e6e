#pragma once

// The operator's notice board greets the player once a run.
struct NoticeBoard {
  bool seen = false;
};
