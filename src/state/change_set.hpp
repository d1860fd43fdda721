#pragma once
// The changes of the player's state that answers bring.
#include "client.hpp"

namespace ZKUserInfo {

// Applies what a request changed, in one fixed order, and tells those who watch. Most answers of the
// server carry such a change set. A watcher must not apply another one.
void SetResultData(const ResultData& result);
void SetAccountInfo(const Ref<AccountInfo>& account);  // who he is was settled when he signed in
bool CheckLevelUp(const ResultData& result);  // asked before it is applied

}  // namespace ZKUserInfo
