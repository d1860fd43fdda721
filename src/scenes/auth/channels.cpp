/*
 * Works out the channel to play on from the saved choice, the service's recommendation and the
 * player's accounts. Nothing is cached here, so the sign-in scene and the channel popup see the
 * same state at each call.
 */
#include "scenes/auth/channels.hpp"

#include "core/service_info.hpp"
#include "state/units/level_curves.hpp"
#include "state/user_info.hpp"

namespace Channels {

int InputServerGroup() { return Prefs::GetInt("SELECT_SERVER", -1); }
void SetInputServerGroup(int channel) { Prefs::SetInt("SELECT_SERVER", channel); }

int Recommended() {
  auto channel = Managers::ServiceInfo().GetServiceRecommandChannelInfo();
  return channel ? channel->channel : 1;
}
Ref<AccountSimpleData> BestAccount() {
  Ref<AccountSimpleData> best;
  // Experience stands for the level, and only a higher value replaces the best so far: of 50, 80
  // and 80 the first 80 stays.
  for (auto& account : ZKUserInfo::my.channelData)
    if (!best || account->unitLevelExp > best->unitLevelExp) best = account;
  return best;
}
Ref<AccountSimpleData> AccountOn(int channel) {
  for (auto& account : ZKUserInfo::my.channelData) if (account->channel == channel) return account;
  return {};
}

void ShowAccount(const Ref<AccountSimpleData>& account, Node* line, ZWTMPro* level, Label* nickName) {
  if (line) line->SetActive(bool(account));
  if (!account) return;
  if (level) level->SetPlain(std::to_string(DataManagerExtension::GetLevel(account->unitLevelExp)));
  if (nickName) nickName->text = account->NickName.str();
}

}  // namespace Channels
