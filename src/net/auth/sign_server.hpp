#pragma once
// Questions to the hub of the sign server. Each awaits its result: none, or an empty list, when it can't be had.
#include "engine/hub_client.hpp"
#include "model/records.hpp"

namespace SignServerHubClient {

using engine::HubClient;

Task<List<Ref<BlockUser>>> CheckBlockUserInvoke(HubClient& hub, Ref<UserInfo> userSign);
Task<Ref<BlockUser>> SetBlockUserInvoke(HubClient& hub, Ref<UserInfo> userSign, Defines::BlockType blockType, int day,
                                        int delaySec);
Task<Ref<CallBackWidthDrawUser>> WidthDrawUserIDInvoke(HubClient& hub, std::int64_t accountID);
Task<List<Ref<UserInfo>>> GetChannelAccountList(HubClient& hub, Defines::AuthType keyType, std::string keyAes12);
Task<Ref<UserInfo>> LoginSuccess(HubClient& hub, Ref<UserInfo> userSign);

}  // namespace SignServerHubClient
