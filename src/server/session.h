#pragma once
#include "backend/session.h"
#include "engine/base/signal.h"

namespace backend {
class Backend;
}

// The service on which the player is signed in. The title opens it; before that this throws.
backend::Session& Service();
bool IsConnected();
// The game's own, in this process; none where he plays on a server.
backend::Backend* OwnService();
int ServiceRegion();  // 0 Korea, 1 Global
// What is wrong with it, for who tells that a request has failed; empty where nothing more is known.
std::string ServiceTrouble();
// It is there again after a silence, or the player stays after he wanted to leave: for what has given up its place.
engine::Signal<>& ServiceGoesOn();
