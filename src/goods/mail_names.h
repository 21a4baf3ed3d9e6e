#pragma once
#include "goods/reword.h"

// The names of the goods in mails, coupons and charts. An unknown name means spinel, and goods without a name are
// written as spinel.
std::string PostRewordToName(Reword goods);
Reword PostNameToReword(std::string_view name);
