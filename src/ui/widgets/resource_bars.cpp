/*
 * Shows amounts the player owns and keeps them current in two ways: UserResourceInfoUI redraws on
 * the resource event, while UserResourceStateBar reads its amount again every second while active.
 * UserResourceBar fills itself with copies of the former from table rows.
 * UserResourceRefreshStatusBar needs a UserResourceStateBar on the same node, since it takes the
 * item from there. It runs a cycle: the timer ends, a request goes out, the answer triggers
 * UpdateTime, and the countdown starts from the new ticket time.
 */
#include "ui/widgets/resource_bars.hpp"

#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbers.hpp"
#include "state/arena/ranker_war.hpp"
#include "state/clock.hpp"
#include "state/items/items.hpp"
#include "state/items/resource_bars.hpp"
#include "state/shop/memberships.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/popup/item_tooltip.hpp"
#include "ui/widgets/animations.hpp"

using Defines::ConstDefType, Defines::ItemTicketType, Extension::ValueToString;

static const Registered<UserResourceInfoUI> userResourceInfoUI("UserResourceInfoUI");
static const Registered<UserResourceBar> userResourceBar("UserResourceBar");
static const Registered<UserResourceStateBar> userResourceStateBar("UserResourceStateBar");
static const Registered<UserResourceRefreshStatusBar> userResourceRefreshStatusBar("UserResourceRefreshStatusBar");

static Button& ButtonOf(Node& node) {
  auto* button = node.Get<Button>();
  return button ? *button : node.Add<Button>();
}
static void Explain(const Node& node, std::int64_t item, int& tooltip) {
  if (item != 0) ShowToolTip(node, tooltip, {.itemType = item});
}

// One resource ----------------------------------------------------------------------------------

void UserResourceInfoUI::Init(std::int64_t item) {
  itemType.value = item;
  icon->Init(item);
  ShowAmount();
}
void UserResourceInfoUI::ShowAmount() { valueText->SetText(ValueToString(ZKUserInfo::GetResourceValue(itemType))); }
void UserResourceInfoUI::Start() {
  // The setting is read at each event, so it can be switched while the component lives; when off,
  // the amount stays as Init last wrote it.
  ZKUserInfo::my.OnChangeResource.Subscribe(this, [this] { if (follows) ShowAmount(); });
  // Uses the item of an earlier Init if there was one, otherwise the one from the template.
  Init(itemType);
  ButtonOf(node()).clicked.Subscribe(this, [this] { if (isToolTip) Explain(node(), itemType, toolTipPopupUid_); });
}

// The bar of a screen ---------------------------------------------------------------------------

void UserResourceBar::Turn(int barType) {
  openAni->StartPlay();
  resourceBarType.value = barType;
}
void UserResourceBar::UpdateUI(int barType) {
  Turn(barType);
  Show(DataManager::GetUserResourceBarList(barType));
}
void UserResourceBar::UpdateUIBySubTab(int barType, Defines::ShopSubTab subTab) {
  // This happens for tabs without their own bar too: the animation plays and the type is stored,
  // though the entries stay.
  Turn(barType);
  auto& own = limitGoodsTabList.value;
  if (std::find(own.begin(), own.end(), subTab) != own.end())
    Show(DataManager::GetUserResourceBarListBySubTab(barType, subTab));
}
void UserResourceBar::Show(const List<Ref<UserResourceBarScript>>& rows) {
  // Keeps Start from filling the bar a second time when a screen has already done so.
  filled_ = true;
  entries_.Clear();
  for (auto& row : rows) entries_.Add().Init(row->resourceItemType);
}

// A resource with its maximum -------------------------------------------------------------------

static int MostRicePotTickets() {            // a membership adds some
  return int(DataManager::GetConstValue(ConstDefType::RicePotTicketMax) +
             ZKUserInfo::GetMembershipBonus(Defines::MembershipType::Mirelo, Defines::BuffType::RicePotAddTicket));
}
void UserResourceStateBar::Init(std::int64_t item) {
  itemType.Set(item);
  UpdateInfo();
}
int UserResourceStateBar::GetCoinTypeMaxCount() {
  constexpr int Ticket = 15;
  // The item's kind stands above the last six digits: 15000003 / 1000000 is 15, a ticket. The
  // initial -1 gives 0 and so has no maximum.
  if (itemType / 1000000 != Ticket) return 0;
  switch (ExtendedHelper::GetItemTicketType(itemType.Get())) {
    case ItemTicketType::RicePot: return MostRicePotTickets();
    case ItemTicketType::WorldRankerArena:
      return int(DataManager::GetConstValue(ConstDefType::WorldRankerArenaTicketMax));
    case ItemTicketType::EventDeungeonTicket:
      return int(DataManager::GetConstValue(ConstDefType::EventDungeonTicketMaxCount));
    default: return 0;
  }
}
void UserResourceStateBar::UpdateInfo() {
  // UpdateInfo runs every second, so the icon is set up again only when the item differs.
  if (icon->itemType != itemType) icon->Init(itemType);
  auto amount = ValueToString(ZKUserInfo::GetResourceValue(itemType));
  int maximum = visibleMaxValue ? GetCoinTypeMaxCount() : 0;
  // Three ways to write it: a ZWTMPro gets amount and maximum as two arguments, or the amount
  // alone; a plain label gets joined text such as "3/10", and just "3" when the maximum is 0.
  if (valueText_ && visibleMaxValue) valueText_->SetText(amount, ValueToString(maximum));
  else if (valueText_) valueText_->SetText(amount);
  else text->text = maximum > 0 ? amount + "/" + ValueToString(maximum) : amount;
}
void UserResourceStateBar::Awake() { valueText_ = text->node().Get<ZWTMPro>(); }
Task<> UserResourceStateBar::Refresh() {
  // Updates at once and then each second without end; it is started from OnEnable through
  // RunWhileActive.
  for (;; co_await Seconds(1)) UpdateInfo();
}
void UserResourceStateBar::Start() {
  itemType.Watch(this, [this](std::int64_t) { UpdateInfo(); });
  icon->Init(itemType);
  ButtonOf(node()).clicked.Subscribe(this, [this] { if (isToolTip) Explain(node(), itemType, toolTipPopupUid_); });
}

// Until the next ticket -------------------------------------------------------------------------

void UserResourceRefreshStatusBar::ReadTicketTime() {
  // If the arena data isn't there yet, ticketTime_ keeps its former value.
  if (ticketMaxAddTime == ConstDefType::RicePotTicketAddTime)
    ticketTime_ = ZKUserInfo::my.gameProgressInfo->RicePotTickTime;
  else if (auto& mine = ZKUserInfo::my.rankWarData->totalRankerWarPlayData;
           mine && ticketMaxAddTime == ConstDefType::WorldRankerArenaTicketAddTime)
    ticketTime_ = mine->worldRankerTicketTime;
}
// The table constant is in minutes: 30 becomes 1800.
int UserResourceRefreshStatusBar::Interval() const { return int(DataManager::GetConstValue(ticketMaxAddTime)) * 60; }
bool UserResourceRefreshStatusBar::IsFull() const {
  // The rice pot's maximum includes the membership's extra tickets, so it can't be read from the
  // constant alone.
  auto most = ticketMaxConstType == ConstDefType::RicePotTicketMax ? MostRicePotTickets()
                                                                   : DataManager::GetConstValue(ticketMaxConstType);
  // Tickets above the maximum count as full too.
  return ZKUserInfo::GetResourceValue(node().Get<UserResourceStateBar>()->itemType) >= most;
}

void UserResourceRefreshStatusBar::UpdateTime() {
  ReadTicketTime();
  resetTicketTime->SetResetTime(Interval(), ticketTime_, IsFull());
}
void UserResourceRefreshStatusBar::SendTicketReq() {
  // The rice pot's request is sent without looking at the time. The arena's goes out only when a
  // whole interval has passed: with 1800 seconds and a last ticket at 12:00, from 12:30 on.
  if (ticketMaxAddTime == ConstDefType::RicePotTicketAddTime) Managers::Server().Send(TicketTimeCheckReq());
  else if (ticketMaxAddTime == ConstDefType::WorldRankerArenaTicketAddTime &&
           ZKUserInfo::my.rankWarData->totalRankerWarPlayData &&
           ticketTime_ + TimeSpan::Seconds(Interval()) <= ZKUserInfo::GetTime(Define::TimeType::ServerUTC))
    Managers::Server().Send(WorldRankArenaTicketTimeCheckReq(War().selectRankTier));
}

void UserResourceRefreshStatusBar::Start() {
  // A starting value for the case that ReadTicketTime finds no arena data; it must come before
  // that call.
  ticketTime_ = ZKUserInfo::GetTime(Define::TimeType::ServerUTC);
  ReadTicketTime();
  SendTicketReq();
  auto& events = Managers::Server().Events();
  // The error code isn't looked at: whatever the answer, the countdown is set again from the
  // stored data.
  events.OnTicketTimeCheckAck.Subscribe(this, [this](Errors) { UpdateTime(); });
  events.OnWorldRankArenaTicketTimeCheckAck.Subscribe(this, [this](Errors) { UpdateTime(); });
  // Shows a countdown from the data at hand without waiting for the answer to the request above.
  UpdateTime();
  node().Get<UserResourceStateBar>()->itemType.Changed().Subscribe(this, [this](std::int64_t) { UpdateTime(); });
  // At the maximum no further ticket is due, so the cycle rests.
  resetTicketTime->OnResetTimerUI().Subscribe(this, [this] { if (!IsFull()) SendTicketReq(); });
  events.OnStartContinueRicePotAck.Subscribe(this, [this] { SendTicketReq(); });
  // Tickets can be spent or gained between two answers, so the full state is checked each second.
  Every(1, this, [this] { resetTicketTime->isTicketFull = IsFull(); }, FirstTick::AtOnce);
}
