/*
 * Sends requests to a hub by method name and turns the JSON that comes back into records. Ask
 * encodes a packet, wraps it in Base64 and awaits the hub; One and Several build on it and read a
 * single record or a list. The public functions fill a packet and choose between those two. When
 * no answer comes, the caller gets a null record or an empty list.
 */
#include "net/auth/sign_server.hpp"

#include <nlohmann/json.hpp>

#include "engine/base64.hpp"
#include "model/json.hpp"

namespace SignServerHubClient {

namespace {

// Null, a number or a discarded parse gives a null Ref, so the readers need no test of their own.
template <class T>
Ref<T> Read(const Json& json) { return json.is_object() ? FromJson<T>(json.dump()) : nullptr; }

// The coroutine holds hub by reference and method as a bare pointer, so both must outlive the
// wait; the callers pass string literals.
Task<Json> Ask(HubClient& hub, const char* method, Ref<Record> packet) {
  auto answer = co_await hub.Invoke(method, ToBase64(Encode(packet)));
  // With exceptions off, malformed text becomes a discarded value, which is neither object nor
  // array and so counts as no answer.
  co_return answer ? Json::parse(*answer, nullptr, false) : Json();
}
template <class T>
Task<Ref<T>> One(HubClient& hub, const char* method, Ref<Record> packet) {
  Ref<T> result;
  auto answer = co_await Ask(hub, method, std::move(packet));
  Guarded(method, [&] { result = Read<T>(answer); });
  co_return result;
}
template <class T>
Task<List<Ref<T>>> Several(HubClient& hub, const char* method, Ref<Record> packet) {
  auto results = List<Ref<T>>::Empty();
  auto answer = co_await Ask(hub, method, std::move(packet));
  // An element that is no object stays in the list as null: [{}, 5] gives two entries, the second
  // null.
  if (answer.is_array()) Guarded(method, [&] { for (auto& one : answer) results.push_back(Read<T>(one)); });
  co_return results;
}
template <class Packet>
Ref<Packet> About(Ref<UserInfo> userSign) {
  auto packet = New<Packet>();
  packet->userSign = std::move(userSign);
  return packet;
}

}  // namespace

Task<List<Ref<BlockUser>>> CheckBlockUserInvoke(HubClient& hub, Ref<UserInfo> userSign) {
  return Several<BlockUser>(hub, "CheckBlockUserInvoke", About<PCheckBlockUserInvoke>(std::move(userSign)));
}
Task<Ref<BlockUser>> SetBlockUserInvoke(HubClient& hub, Ref<UserInfo> userSign, Defines::BlockType blockType, int day,
                                        int delaySec) {
  auto packet = About<PSetBlockUserInvoke>(std::move(userSign));
  packet->blockType = blockType;
  packet->day = day;
  packet->delaySec = delaySec;
  return One<BlockUser>(hub, "SetBlockUserInvoke", packet);
}
Task<Ref<CallBackWidthDrawUser>> WidthDrawUserIDInvoke(HubClient& hub, std::int64_t accountID) {
  auto packet = New<PWidthDrawUserIDInvoke>();
  packet->accountID = accountID;
  return One<CallBackWidthDrawUser>(hub, "WidthDrawUserIDInvoke", packet);
}
Task<List<Ref<UserInfo>>> GetChannelAccountList(HubClient& hub, Defines::AuthType keyType, std::string keyAes12) {
  auto packet = New<PGetChannelAccountList>();
  packet->keyType = keyType;
  packet->keyAes12 = std::move(keyAes12);
  return Several<UserInfo>(hub, "GetChannelAccountList", packet);
}
Task<Ref<UserInfo>> LoginSuccess(HubClient& hub, Ref<UserInfo> userSign) {
  return One<UserInfo>(hub, "LoginSuccess", About<PLoginSuccess>(std::move(userSign)));
}

}  // namespace SignServerHubClient
