#pragma once
// The channels of the game, the player's accounts on them, and the one to play on.
#include "client.hpp"
#include "engine/ui/widgets.hpp"
#include "ui/text/zw_tmpro.hpp"

namespace Channels {

int InputServerGroup();                    // the chosen one, kept over restarts; -1 when none is
void SetInputServerGroup(int channel);
int Recommended();                         // 1 when none is marked
Ref<AccountSimpleData> BestAccount();      // the highest level; none without accounts
Ref<AccountSimpleData> AccountOn(int channel);

// Level and name of an account; without one the line is hidden. Its parts may be absent.
void ShowAccount(const Ref<AccountSimpleData>& account, Node* line, ZWTMPro* level, Label* nickName);

}  // namespace Channels
