#pragma once
// The service that translates what players write. It knows a handful of words and leaves the others as they are.
#include "web_server.hpp"

namespace sample {

WebAnswer Translate(const WebCall& call);

}  // namespace sample
