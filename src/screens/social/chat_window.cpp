/*
 * Runs the chat window in a dungeon: its tabs, the list of lines, the blocked players and the
 * sending. The dungeon scene's visible flag opens and closes it, and each opening starts on the
 * Normal tab. The lines live in the player's lists; ShowTab loads one of them whole, and Hear
 * appends its newest line when the server reports a message. Sending goes through the spam check
 * first, and what was sent appears by way of Hear, not straight from the input field.
 */
#include "screens/social/chat_window.hpp"

#include "battle/scene.hpp"
#include "core/chat_connection.hpp"
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "engine/utf16.hpp"
#include "screens/social/chat_events.hpp"
#include "state/guild/guild.hpp"
#include "state/units/level_curves.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"

using Defines::ChatType;
using Defines::ConstDefType;

constexpr int PlayerBlocked = 54030, PlayerUnblocked = 54031, WaitSeconds = 54029, TooFast = 54028, ChatTooLong = 51550;

namespace {

int Limit(ConstDefType of) { return int(DataManager::GetConstValue(of)); }

// Gives the player's own list by reference, not a copy, so callers see the lines that have come
// since.
const List<ChatLine>& LinesOf(ChatType tab) {
  auto& my = ZKUserInfo::my;
  return tab == ChatType::System  ? my.systenCustomChatList
         : tab == ChatType::Guild ? my.guildCustomChatList
                                  : my.worldCustomChatList;
}

}  // namespace

// The list --------------------------------------------------------------------------------------

bool ChatScrollView::AtEnd() {
  // The position is 0 at the end, so the product is the height still hidden below. With a content
  // of 1000, a view of 400 and a position of 0.05 that is 30, which is compared with offset.
  // Content shorter than the view gives 0 or less.
  auto& view = View();
  return (view.content->Height() - view.rect().Height()) * view.NormalizedPosition().y < offset;
}
void ChatScrollView::ScrollToEnd(float seconds) {
  if (seconds > 0) Tweens::Scroll(View(), {0, 0}, seconds);
  else View().SetVerticalPosition(0);
  // Set by hand, so that a change of height seen by the next LateUpdate still leads to the end.
  atEnd_ = true;
}
void ChatScrollView::SetItemNew(const ChatLine& line) {
  int limit = Limit(ConstDefType::MaxChatRemainCount);
  auto& content = *View().content;
  if (!atEnd_ && GetItemCount() >= limit) {                  // what the player reads stays where it is
    // A full list loses its first line, which would pull the rest up under the reader's eyes. The
    // content is moved back by that line's height and spacing: from 500, with 60 and 10, to 430,
    // but never below 0. It has to be measured before AppendItem.
    auto gone = GetFirstItem()->node().rect()->Height() + content.node().Get<LineLayout>()->spacing;
    auto at = content.AnchoredPosition();
    View().MoveContent({at.x, std::max(0.f, at.y - gone)});
  }
  AppendItem(line, limit);
}
// Picks an item whose copy already has the right template, so that its Init needn't destroy and
// copy one.
ChatScrollViewItem* ChatScrollView::RecycleItem(Items& items, const ChatLine& line) {
  for (auto& item : items) if (item && item->Template() == item->TemplateFor(*line)) return item.get();
  return nullptr;
}
// When the height has changed, atEnd_ still tells where the reader was before, so that value
// decides. Asking AtEnd at that moment would judge by the grown content and lose the end after a
// tall line.
void ChatScrollView::LateUpdate() {
  float height = View().content->Height();
  if (std::exchange(height_, height) != height && atEnd_) ScrollToEnd();
  else atEnd_ = AtEnd();
}

// Players whose chat stays unseen ---------------------------------------------------------------

void ChatBlockScrollViewItem::Start() {
  infoBtn->clicked.SubscribeFirst(0.5, this, [this] { LookAtPlayer(accountID_); });
  removeBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(Unblock()); });
}
Task<> ChatBlockScrollViewItem::Unblock() {
  if (co_await asked_.Send(ChatBlockDeleteReq(accountID_)) == Errors::S_OK)
    removeBtn->interactable = false;                         // until the list has come anew
}
void ChatBlockScrollViewItem::Init(const Ref<ChatBlockUserInfo>& user, int) {
  accountID_ = user->accountID;
  removeBtn->interactable = true;
  profile->Init(user->profileUnit, 1);
  level->text = std::to_string(DataManager::GetUserLevel(user->unitLevelExp));
  nickName->text = user->nickName.str();
}

// The window ------------------------------------------------------------------------------------

void ChatWindowUI::Start() {
  auto scene = CurrentScene<IDungeonState>();
  if (!scene) return;
  closeBtn->clicked.Subscribe(this, [] {
    if (auto scene = CurrentScene<IDungeonState>()) scene->ChatVisibleObservable().Set(false);
  });
  // ShowBlocked leaves tabState_ alone, so going back from there may pick the tab that it still
  // holds. Force is for that case, where the value doesn't change but ShowTab has to run.
  for (auto [toggle, tab] : {std::pair{&channelToggle, ChatType::Normal},
                             {&systemToggle, ChatType::System},
                             {&guildToggle, ChatType::Guild}})
    (*toggle)->clicked.Subscribe(this, [this, tab] { tabState_.Force(tab); });
  blockToggle->clicked.Subscribe(this, [this] { ShowBlocked(); });
  tabState_.Changed().Subscribe(this, [this](ChatType tab) { ShowTab(tab); });
  alphaSlider->value.Watch(this, [this](float alpha) { canvasGroup->alpha = alpha; });
  lastChatBtn->clicked.Subscribe(this, [this] { chatScrollView->ScrollToEnd(0.5f); });
  sendBtn->clicked.SubscribeFirst(chatSendDelay, this, [this] { Send(); });
  inputField->submitted.SubscribeFirst(chatSendDelay, this, [this](auto&) { Send(); });
  FollowServers();
  scene->OnStateObservable().Watch(
      this, [this](EDUNGEON_STATE state) { node().Get<Canvas>()->SetEnabled(state != EDUNGEON_STATE::EVENT); });
  // Comes after the tab's subscription, because Open forces a tab and counts on ShowTab to fill
  // the window.
  scene->ChatVisibleObservable().Watch(this, [this](bool open) { Open(open); });
}

void ChatWindowUI::FollowServers() {
  WithChat(this, [this](ChatServerClient& chat) {
    chat.OnChatNot.Subscribe(this, [this](auto& message) { Hear(*message); });
    chat.OnBannedFromGame.Subscribe(this, [this](auto& message) {
      banText->text = message->message.str();
      banObj->SetActive(true);
      // Ends the wait of an earlier notice, which would otherwise hide the new one too soon.
      banNotice_.Kill();
      banNotice_ = Tween::Wait(*banObj, showBanTime).OnComplete([this] { banObj->SetActive(false); });
    });
  });
  // The list isn't patched here: after each block or unblock it is asked for anew, and its answer
  // redraws count and rows.
  auto ask = [] { SendUntilAnswered(GetChatBlockListReq()); };
  auto& events = Managers::Server().Events();
  events.OnChatBlockAddAck.SubscribeFirstFrames(1, this, [=](std::int64_t) { ShowPush(PlayerBlocked); ask(); });
  events.OnChatBlockDeleteAck.SubscribeFirstFrames(1, this, [=](std::int64_t) { ShowPush(PlayerUnblocked); ask(); });
  events.OnGetChatBlockListAck.SubscribeFirstFrames(1, this, [this](const List<Ref<ChatBlockUserInfo>>& users) {
    blockCount->SetText(users.size(), Limit(ConstDefType::MaxChatBlockCount));
    blockScrollView->SetItemList(users);
    blockEmptyObj->SetActive(users.empty());
  });
  ask();
}

// A closed window costs nothing: what was said meanwhile is read from the player's lists.
void ChatWindowUI::Open(bool open) {
  window->SetActive(open);
  if (!open) return;
  guildToggle->node().SetActive(ZKUserInfo::my.guildData->myGuilmemberInfo->guildUID > 0);
  tabState_.Force(ChatType::Normal);
}

void ChatWindowUI::ShowTab(ChatType tab) {
  for (auto [toggle, shows] : {std::pair{&channelToggle, ChatType::Normal},
                               {&systemToggle, ChatType::System},
                               {&guildToggle, ChatType::Guild}})
    if (tab == shows) (*toggle)->isOn = true;
  ShowInput(tab != ChatType::System);
  blockObj->SetActive(false);
  lastChatBtn->node().SetActive(false);
  chatScrollView->node().SetActive(true);
  chatScrollView->SetItemList(LinesOf(tab));
  chatScrollView->ScrollToEnd();
  emptyObj->node().SetActive(LinesOf(tab).empty());
  if (LinesOf(tab).empty()) emptyObj->PlayEffect();
}
void ChatWindowUI::ShowInput(bool shown) {
  inputField->node().SetActive(shown);
  sendBtn->node().SetActive(shown);
}
void ChatWindowUI::ShowBlocked() {
  ShowInput(false);
  blockObj->SetActive(true);
  chatScrollView->node().SetActive(false);
  lastChatBtn->node().SetActive(false);
  emptyObj->node().SetActive(false);
}

void ChatWindowUI::Hear(const ChatMessageAccountInfo& message) {
  auto& lines = LinesOf(tabState_);
  if (!window->ActiveSelf() || lines.empty()) return;
  // Only the newest line of the open tab is looked at, and type, time and sender tell whether it
  // is the message just heard. So the message has to be in the player's list before this runs.
  auto newest = lines.back();
  if (newest->chatType != message.chatType || newest->chatTime != message.chatTime ||
      newest->sendAccountID != message.sendAccountID)
    return;                                                  // it belongs to another tab
  // The order matters twice. The exchange stands first so that the flag is cleared even when the
  // list is at its end, and AtEnd is asked before SetItemNew makes the content longer.
  bool follows = std::exchange(isSendChat_, false) || chatScrollView->AtEnd();
  chatScrollView->SetItemNew(newest);
  // The line was still added to the hidden list, but nothing is switched on over the blocked
  // players.
  if (blockObj->ActiveSelf()) return;
  emptyObj->node().SetActive(false);
  if (follows) return chatScrollView->ScrollToEnd();
  lastChatText->text = fmt::format("{} : {}", newest->NickName.str(), newest->message.str());
  lastChatBtn->node().SetActive(true);
}
void ChatWindowUI::Update() {
  if (lastChatBtn->node().Active() && chatScrollView->AtEnd()) lastChatBtn->node().SetActive(false);
}

// Sending ---------------------------------------------------------------------------------------

void ChatWindowUI::Send() { if (CheckChatSpam()) SendChat(); }

// Who writes too much too fast has to be silent for a while.
bool ChatWindowUI::CheckChatSpam() {
  auto now = Clock::Game();
  if (bannedTime_ > now) {
    ShowPush(Format(Managers::String().GetString(WaitSeconds), int(bannedTime_ - now)), PushState::DOWN);
    return false;
  }
  // Keeps just the sends of the last SpamLimitTime seconds. With a limit of 5 in 10 seconds and
  // sends at 0, 1, 2, 3 and 4, a try at 8 starts the silence, while one at 11 finds three left and
  // passes. A try counts before SendChat looks at it, even if that then turns it down.
  std::erase_if(userLastChatTime_,
                [since = now - Limit(ConstDefType::SpamLimitTime)](double sent) { return sent < since; });
  if (int(userLastChatTime_.size()) < Limit(ConstDefType::SpamLimitCount)) {
    userLastChatTime_.push_back(now);
    return true;
  }
  bannedTime_ = now + Limit(ConstDefType::SpammerBannedChatTime);
  ShowPush(TooFast, PushState::DOWN);
  return false;
}

void ChatWindowUI::SendChat() {
  std::string typed = inputField->text;
  if (!sendBtn->interactable || typed.empty()) return;
  auto message = Managers::String().Filter(typed);
  // A command is cleared from the field and goes no further; the prefix is looked for in the
  // filtered text.
  if (message.starts_with(commandPrefix.value)) return inputField->text.Set("");
  // Counts UTF-16 units of what was typed, before filtering: an é in one code point is 1, most
  // emoji are 2.
  if (int(Utf16Length(typed)) > Limit(ConstDefType::MaxChatInputTextLength))
    return ShowPush(ChatTooLong, PushState::DOWN);
  if (!Managers::Chat().IsConectedChatServer())              // he keeps what he has written
    return Managers::Popup().ShowClientError(Errors::E_Client_ConnectFailedServer);
  auto& me = *ZKUserInfo::my.accountInfo;
  if (tabState_ == ChatType::Guild) Managers::Chat().Send(GuildChatReq(me.UserUID, me.AccountID, message));
  else if (tabState_ == ChatType::Normal) Managers::Chat().Send(ChannelChatReq(me.UserUID, me.AccountID, message));
  // Tells Hear to scroll to the end for the next line it adds, even if the player was reading
  // further up.
  isSendChat_ = true;
  inputField->text.Set("");
}

static const Registered<ChatScrollView> list("ChatScrollView");
static const Registered<ChatBlockScrollView> blockList("ChatBlockScrollView");
static const Registered<ChatBlockScrollViewItem> blockItem("ChatBlockScrollViewItem");
static const Registered<ChatWindowUI> window("ChatWindowUI");
