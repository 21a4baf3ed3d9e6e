#pragma once
#include "server/mailbox.h"

// All that waits in the mailbox: gifts and rank rewards first, then what the player bought.
std::vector<PostItemClass> WaitingMail();
// The title in the player's language, unless an operator wrote it.
std::string TitleOf(const PostItemClass& mail);

// Whether the goods can be credited and kept. Other mail stays in the box.
bool CanReceive(const PostItemClass& mail);
// Takes the mail from the service and saves its goods, both or neither. Tells the player why not.
bool ReceiveEvent(const PostItemClass& mail);

// Asks the service for a coupon's goods, which come as mail. Tells the player of a refusal.
void UseCoupon(const std::string& code, std::function<void(bool success)> then);
