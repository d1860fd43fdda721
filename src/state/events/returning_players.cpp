/*
 * Finds the player's record of a comeback event, where several records may share a sub id and some
 * may be closed.
 */
#include "state/events/returning_players.hpp"

#include "model/lists.hpp"
#include "model/rules/times.hpp"
#include "state/user_info.hpp"

using namespace Defines;

namespace ZKUserInfo {

static bool Open(const CombackUserData& data) { return !Extension::IsTimeOver(data.closeTime); }
Ref<CombackUserData> GetComeBackUserData(int eventSubID) {
  // Only when no open record matches does a closed one count.
  auto open = Find(my.listComebackUserData, &CombackUserData::eventSubID, eventSubID, Open);
  return open ? open : Find(my.listComebackUserData, &CombackUserData::eventSubID, eventSubID);
}
Ref<CombackUserData> GetFirstComeBackUserData() { return Find(my.listComebackUserData, Open); }

}  // namespace ZKUserInfo
