#pragma once

// Something that opens for the player, and that he raises. The modes' tiles tell their own opening; see hub_tile.h.
struct Feature {
  std::string name;
  std::function<bool()> is_open;
  std::function<int()> progress = nullptr;  // it is used once this has moved; none where there is nothing to do
  std::function<int()> top = nullptr;       // of a ladder: what is climbed step by step, and should never stand long
};

// Every growth system, lock and ladder of the game. They read the records of the moment, so they outlast a restart.
std::vector<Feature> AllFeatures();
