#pragma once
#include "client.hpp"
#include "engine/ui/controls.hpp"

namespace ExtendedHelper {

// Keeps a button from being pressed until the server has answered, or the connection was lost. Called
// just before the request is sent.
void LockUntilAck(Button& button, EPGameServer reply);

}  // namespace ExtendedHelper
