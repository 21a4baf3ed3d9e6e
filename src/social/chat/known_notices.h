#pragma once
#include "shell/hooks.h"

// Anybody can send a line that calls itself a notice, so the service takes only known ones, and no game shows others. A
// feature adds what it may say, in the selected language; "{0}" stands for an amount:
//
//   const ChatNoticeTexts kNotices([](std::vector<std::string>& notices) { notices.push_back(Say("won", "{0}")); });
using ChatNoticeTexts = Hook<struct NoticeTextsMoment, std::vector<std::string>&>;
