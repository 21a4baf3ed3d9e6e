#pragma once

// From this stage on, gold and platinum can be exchanged for each other.
constexpr int kGoldExchangeStage = 4000;
