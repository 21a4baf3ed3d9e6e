#pragma once
#include "server/mailbox.h"

// For player mail that goes in a transaction with what has earned it: the request that writes it, and afterwards the
// read that brings it into the mailbox.
backend::Request InsertMail(const PostItemClass& mail);
void FetchPlayerMail();
