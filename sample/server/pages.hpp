#pragma once
// The web pages that buttons of the game lead to.
#include "player.hpp"
#include "web_server.hpp"

namespace sample {

// "odds/101" of a banner, "odds/boxes", "history/MQ==" of an account; content holds the names of the items.
WebAnswer Page(std::string_view name, const Players& players, const fs::path& content);

}  // namespace sample
