/*
 * Keeps one hub connection to the chat server and sorts what arrives on it. ConnectChatServer
 * builds the hub, attaches callbacks and handlers, and starts it last, so that nothing arrives
 * unheard. The chat handlers drop what the player should not see, store the rest through
 * ZKUserInfo::AddChat and only then fire their events, so a listener that reads the lists finds
 * the message there.
 */
#include "net/chat/chat_server_client.hpp"

#include "core/managers.hpp"
#include "core/service_info.hpp"
#include "model/text_forms.hpp"
#include "state/social/chat.hpp"

using Defines::ChatType;
using Defines::ServerGroup;

constexpr int Herald = 296;

namespace {

constexpr double SilentFor = 300;    // seconds until the connection counts as lost
constexpr int NoticeUnit = 60;       // whose face a notice shows
constexpr int EveryGroup = -1;

bool Blocked(const ChatMessageAccountInfo& message) {
  return ZKUserInfo::IsAlreadyBlockChatAccount(message.sendAccountID);
}
bool OfOtherGroup(const ChatMessageAccountInfo& message) {
  // While the player's own group is unknown, nothing is held back.
  auto group = ZKUserInfo::GetServerGroupInfo(ServerGroup::ChannelGroup);
  return group && group->index != message.channelGroup;
}
bool OfOtherContents(const ChatMessageAccountInfo& message) {
  if (message.contentsGroup == EveryGroup) return false;
  // Here an unknown own group does hold the message back: one for group 3 is dropped when the
  // player's is 2 or unknown, while one for EveryGroup passes.
  auto group = ZKUserInfo::GetServerGroupInfo(ServerGroup::Contents2Group);
  return !group || group->index != message.contentsGroup;
}

}  // namespace

// A hub handed in is not kept in hub_, so the destructor neither closes it nor waits for it.
ChatServerClient::ChatServerClient(std::shared_ptr<Hub> hub) {
  SetHubInstance(std::move(hub));
  ChatServerHubClient::InitChatServerCallBack(*this);
}

ChatServerClient::~ChatServerClient() {
  if (!hub_) return;
  hub_->Close();
  // The task owns the hub until it has closed, after this object is gone. The hub is a parameter
  // because the coroutine keeps its parameters, while captures would end with the lambda.
  Start([](auto hub) -> Task<> { co_await hub->Closed(); }(std::move(hub_)));
}

void ChatServerClient::ConnectChatServer() {
  auto& address = Managers::ServiceInfo().ChatHostName;
  if (IsConectedChatServer() || address.empty()) return;
  if (hub_) hub_->Close();  // it may still be connecting
  hub_ = std::make_shared<engine::HubClient>(address);
  hub_->serverTimeout = SilentFor;
  hub_->connected.Subscribe([this] { if (connected) connected(); });
  hub_->closed.Subscribe([this] {
    // Requests still waiting are ended before the owner hears of the loss.
    EndWaits();
    if (closed) closed();
  });
  SetHubInstance(hub_);
  ChatServerHubClient::InitChatServerCallBack(*this);
  hub_->Start();
}

// What the server sends --------------------------------------------------------------------------

void ChatServerClient::RegistChatServerAck(Errors error) {
  if (error != Errors::S_OK) Managers::Popup().ShowServerError(error);
}

void ChatServerClient::ChannelChatNot(Errors, const Message& message) {
  if (Blocked(*message) || OfOtherGroup(*message)) return;
  if (message->chatType == ChatType::ChatBlock) return OnBannedFromGame.Fire(message);
  ZKUserInfo::AddChat(*message);
  OnChatNot.Fire(message);
}

void ChatServerClient::NoticeMessage(Errors, const Message& message) {  // notices can't be blocked
  if (OfOtherGroup(*message)) return;
  ZKUserInfo::AddChat(*message);
  OnNoticeMessage.Fire(message);
  OnChatNot.Fire(message);
}

void ChatServerClient::UserNoticeNotice(Errors, const Message& message) {
  if (Blocked(*message) || OfOtherGroup(*message)) return;
  if (message->chatType == ChatType::WorldRankerArenaWinnerJoin && OfOtherContents(*message)) return;
  // Changed before AddChat, so that the lists and the listeners get the same text, face and name.
  message->message = PlainText(message->message);
  message->profileUnit = NoticeUnit;
  message->NickName = Managers::String().GetString(Herald);
  ZKUserInfo::AddChat(*message);
  OnNoticeMessage.Fire(message);
  OnChatNot.Fire(message);
}

void ChatServerClient::GuildChatNot(Errors, const Message& message) {
  if (Blocked(*message) || OfOtherGroup(*message)) return;
  ZKUserInfo::AddChat(*message);
  // A message of another guild is stored all the same, but not announced.
  if (ZKUserInfo::OfMyGuild(*message)) OnChatNot.Fire(message);
}
