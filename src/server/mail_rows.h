#pragma once
#include "server/mailbox.h"

constexpr int kPlayerMailDays = 365;  // for which a purchase or a coupon's gift waits

// For player mail that goes in a transaction with what has earned it: the request that writes it, and afterwards the
// read that brings it into the mailbox.
backend::Request InsertMail(const PostItemClass& mail);
void FetchPlayerMail();
