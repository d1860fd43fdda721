// The god inventory: what the gods collect, by category, and what they give for it. Opened with an item it shows where
// that could go.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "model/lists.hpp"
#include "model/popups/gods.hpp"
#include "model/rules/numbers.hpp"
#include "screens/gods/category_panel.hpp"
#include "screens/gods/god_groups.hpp"
#include "screens/gods/point_exchange.hpp"
#include "state/events/time_events.hpp"
#include "state/gods/god_groups.hpp"
#include "state/gods/god_inventory.hpp"
#include "state/gods/god_levels.hpp"
#include "state/gods/god_lists.hpp"
#include "state/seasons.hpp"
#include "state/user_info.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/game_texts.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;
using Tab = Define::EGOD_INVENTORY_TAB;

constexpr int NewDay = 62434;

namespace {

// Holds the filters and the enhancement data. It is dereferenced without a check, so
// godInventoryInfo must exist before this popup is used.
GodInventoryInfo& Gods() { return *ZKUserInfo::my.godInventoryInfo; }
// Has meaning only for groups of the event tab, whose IDs also name a timed event.
bool IsOver(const Ref<GodInventoryInfoScript>& group) {      // of an event
  return !ZKUserInfo::CheckOpenUserTimeEvent(
      ZKUserInfo::GetUserTimeEvent(TimeEventType::GodsInventory, group->godInventoryID));
}

class GodInventoryTab final : public Component {
 public:
  Link<Toggle> tabToggle{this, "tabToggle"};
  Link<Node> alarmObj{this, "alarmObj"};
  Link<ZWTMPro> clearCountText{this, "clearCountText"};      // slots that would take the item
  Setting<Tab> tab{this, "tab", Tab::Pocket};
  // A count of 0 turns the alarm off; any other turns it on.
  void SetClearCount(int count) {
    alarmObj->SetActive(count);
    clearCountText->SetText(count);
  }
};

// Switches between two views beside the category panel: the paged list of groups and the exchange
// of materials for points. enhances_ tells which is on, tab_ names the category, and groups_ with
// page_ hold what the list shows. Changes of view go through ShowEnhancing, which keeps the nodes
// in step with the flag.
class PopupGodInventory final : public PopupOf<PBGodInventory> {
 public:
  Link<Button> backBtn{this, "backBtn"}, filterBtn{this, "filterBtn"}, filterInitBtn{this, "filterInitBtn"};
  Link<Button> prePageBtn{this, "prePageBtn"}, nextPageBtn{this, "nextPageBtn"},
      enhancePointUseBtn{this, "enhancePointUseBtn"};
  Link<ZWTMPro> pageText{this, "pageText"}, enhancePointUsetxt{this, "enhancePointUsetxt"};
  Links<GodInventoryTab> tabList{this, "tabList"};
  Link<Node> listObj{this, "listObj"}, noneObj{this, "noneObj"}, progressObj{this, "progressObj"},
      enhancePointObj{this, "enhancePointObj"};
  Link<ZWTMPro> groupText{this, "groupText"}, progressPercentText{this, "progressPercentText"},
      progressCountText{this, "progressCountText"};
  Link<Image> fillRect{this, "fillRect"};
  Link<GodInventoryScrollView> scrollView{this, "scrollView"};
  Link<GodInventoryCollectionInfoUI> collectionUI{this, "collectionUI"};
  Link<GodInventoryEnhanceInfoUI> enhanceInfoUI{this, "enhanceInfoUI"};

  void InitPopupbox(Ref<PopupArg> given) override {
    PopupOf::InitPopupbox(given);
    // The popup is reused, and Start wires it only once. From the second opening on, Begin has to
    // run from here; at the first, Start calls it after the wiring.
    if (isRecycle) Begin();
  }
  // Going back leaves the exchange view first and closes the popup only from the list.
  void PressBackButton() override { enhances_ ? ShowEnhancing(false) : Close(); }

 private:
  void Start() override;
  void Begin();                                              // again when it is opened for another item
  void ShowTab(Tab tab);
  void ShowList(int page = 0);
  void ShowPage();
  void ShowProgress();
  void ShowOpenSlots();
  void ShowPoints() { enhancePointUsetxt->SetText(Extension::ValueToString(ZKUserInfo::GetGodsInventoryPoint())); }
  bool MayEnhance();
  void ShowEnhancing(bool on);
  void OpenEnhancement();
  Task<> BeginNewDay();

  static constexpr int PageSize = 10;
  // The size is turned into an int before 1 is taken off, as an unsigned 0 would wrap around. 0 to
  // 10 groups give page 0, 11 give page 1, 25 give page 2.
  int LastPage() const { return std::max(0, (int(groups_.size()) - 1) / PageSize); }
  Tab tab_ = Tab::Pocket;
  std::vector<Ref<GodInventoryInfoScript>> groups_;
  int page_ = 0;
  bool enhances_ = false;
  ZKUserInfo::SeenSeason day_{SeasonType::Day};
};

void PopupGodInventory::Start() {
  backBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
  for (auto& tab : tabList)
    tab->tabToggle->isOn.Changed().Subscribe(this, [this, &tab = *tab](bool on) {
      // A switch of tabs also reports the toggle that goes off; only the one that goes on matters.
      if (on) ShowTab(tab.tab);
    });
  filterBtn->clicked.Subscribe(this, [this] {
    auto filter = New<PBGodInventoryFilter>();
    filter->type = tab_;
    // The filter popup may outlive this one, so the callback holds a handle and tests it. A new
    // filter starts again at the first page.
    filter->subjectYes = [popup = Handle(this)] { if (popup) popup->ShowList(); };
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGodInventoryFilter, filter);
  });
  filterInitBtn->clicked.Subscribe(this, [this] {
    Gods().InitFilterData(tab_);
    ShowList();
  });
  // No bounds are checked here or in ShowPage: the page stays in range because ShowPage hides the
  // button at either end.
  prePageBtn->clicked.SubscribeFirst(0.5, this, [this] { --page_, ShowPage(); });
  nextPageBtn->clicked.SubscribeFirst(0.5, this, [this] { ++page_, ShowPage(); });
  enhancePointUseBtn->clicked.SubscribeFirst(0.5, this, [this] { OpenEnhancement(); });
  collectionUI->enhanceBtn->clicked.SubscribeFirst(0.5, this, [this] {
    // MayEnhance tells the player itself when the level is too low, so nothing more is needed
    // here.
    if (!MayEnhance()) return;
    ShowEnhancing(true);
    // Comes after ShowEnhancing, so that the panel is active when its tutorial starts.
    enhanceInfoUI->Teach();
  });
  enhanceInfoUI->closeBtn->clicked.SubscribeFirst(0.5, this, [this] { ShowEnhancing(false); });

  auto& events = Managers::Server().Events();
  events.OnCollectionGodInventoryAck.Subscribe(this, [this](int) {
    constexpr int AddedToCollection = 20303;
    ShowPush(AddedToCollection);
    // The player stays on his page; ShowList lowers it if the list has become shorter.
    ShowList(page_);
    ShowOpenSlots();
    // Works the levels out anew and celebrates one that rose through this item.
    collectionUI->Show(ZKUserInfo::CategoryOf(tab_));
  });
  events.OnAddGodInventoryEnhanceDataAck.Subscribe(this, [this](const Ref<GodInventoryEnhanceData>& enhanced) {
    constexpr int Enhanced = 62409;
    if (!enhanced) return;
    // Has to come before MayEnhance, which judges by the level that Show stores.
    collectionUI->Show(ZKUserInfo::CategoryOf(tab_));
    ShowPoints();
    // In the list view the success is always announced. In the exchange view that happens only if
    // the level still suffices; otherwise MayEnhance has given its own notice and the view closes.
    if (!enhances_ || MayEnhance()) ShowPush(Enhanced, 1);
    else ShowEnhancing(false);
  });
  events.OnExchangeItemsAck.Subscribe(this, [this](auto&&...) { ShowPoints(); });
  // The turn of the day matters only while the exchange view is open.
  events.OnGetSeasonDataAck.Subscribe(this, [this](auto&&...) { if (day_.IsOver() && enhances_) Run(BeginNewDay()); });
  // Nothing else need happen for an event to run out, so the time is checked each second and the
  // list is read again, on the same page, once a group in it is over.
  Every(1, this, [this] { if (tab_ == Tab::Event && std::ranges::any_of(groups_, IsOver)) ShowList(page_); });
  ZKUserInfo::my.OnChangeUserTimeEvent.SubscribeMerged(this, [this] { if (tab_ == Tab::Event) ShowList(page_); });
  // Must come last: Begin may switch a toggle on, and the handler subscribed above is what shows
  // the tab.
  Begin();
}

void PopupGodInventory::Begin() {
  // Set directly, without ShowEnhancing, because the filters of all tabs are reset next and
  // ShowTab sets the nodes later on.
  enhances_ = false;                                         // he wants to see the list
  Gods().InitFilterData();
  ShowPoints();
  ShowOpenSlots();
  auto first = Tab(arg->startTab);
  if (arg->itemData)                                         // where the item can go
    for (auto& tab : tabList)
      if (ZKUserInfo::CountSlotsFor(tab->tab, *arg->itemData)) {
        // The first tab with a slot for the item wins over the start tab that was asked for. If
        // none has one, the start tab stands.
        first = tab->tab;
        break;
      }
  // A start tab outside the known range falls back to Pocket, so that a toggle can be found for
  // it.
  if (first < Tab::Pocket || first > Tab::Event) first = Tab::Pocket;
  for (auto& tab : tabList) {
    if (tab->tab != first) continue;
    // On a reused popup the toggle may be on already. Setting it again would be no change to
    // report, so the tab is shown directly.
    if (tab->tabToggle->isOn) ShowTab(first);
    else tab->tabToggle->isOn.Set(true);                     // which shows it
  }
}
// From the tab on where the player has one that he could give
void PopupGodInventory::ShowOpenSlots() {
  // Once true it stays true for the tabs that follow. If the player owns a fitting item for the
  // second of three tabs only, the first shows 0, while the second and third show their own slot
  // counts. Without an item all show 0.
  bool owned = false;
  for (auto& tab : tabList) {
    owned = owned || (arg->itemData && ZKUserInfo::OwnsItemFor(tab->tab, *arg->itemData));
    tab->SetClearCount(owned ? ZKUserInfo::CountSlotsFor(tab->tab, *arg->itemData) : 0);
  }
}

// The list ----------------------------------------------------------------------------------------------

void PopupGodInventory::ShowTab(Tab tab) {
  // tab_ and the category panel must be set first, since MayEnhance and ShowList depend on them.
  tab_ = tab;
  collectionUI->Show(ZKUserInfo::CategoryOf(tab));
  // The exchange view stays open across tabs where it can. MayEnhance stands last so that its
  // notice appears only to a player who was in that view and did not move to the event tab.
  ShowEnhancing(enhances_ && tab != Tab::Event && MayEnhance());
}
void PopupGodInventory::ShowList(int page) {
  groups_ = ZKUserInfo::GetGodGroups(tab_, arg->itemData);
  // If 11 groups shrink to 10 while page 1 is open, the last page is 0 and the player lands there.
  page_ = std::min(page, LastPage());
  noneObj->SetActive(groups_.empty());
  ShowPage();
  ShowProgress();
}
void PopupGodInventory::ShowPage() {
  prePageBtn->node().SetActive(page_ > 0);
  nextPageBtn->node().SetActive(page_ < LastPage());
  pageText->node().SetActive(LastPage() > 0);
  pageText->SetText(page_ + 1, LastPage() + 1);
  // Expects page_ between 0 and LastPage(). With 23 groups, page 2 begins at 20 and takes the 3
  // that are left; an empty list gives an empty page.
  auto from = groups_.begin() + page_ * PageSize;
  scrollView->SetItemList(std::vector(from, from + std::min<std::ptrdiff_t>(PageSize, groups_.end() - from)));
}
void PopupGodInventory::ShowProgress() {
  // Counts the whole category and not groups_, so the share does not depend on what the list shows
  // at the moment.
  auto all = DataManager::GetGodInventoryInfoByCategory(ZKUserInfo::CategoryOf(tab_));
  int full = CountOf(all, ZKUserInfo::IsGodGroupFull);
  // With 3 of 8 groups full the share is 0.375 and the text reads 37.50. An empty category gives 0
  // instead of a division by zero.
  float share = all.empty() ? 0 : float(full) / float(all.size());
  progressObj->SetActive(tab_ != Tab::Event);
  groupText->SetStringID(GameTexts::GetGodInventoryGroupTitleName(ZKUserInfo::CategoryOf(tab_)));
  progressPercentText->SetText(fmt::format("{:.2f}", share * 100));
  progressCountText->SetText(full, all.size());
  fillRect->fillAmount = share;
}

// Enhancing ---------------------------------------------------------------------------------------------

// Only as far as the category's collection has come; the player is told else.
bool PopupGodInventory::MayEnhance() {
  constexpr int TooLow = 62432;
  bool low = collectionUI->IsLowCollectionLevel();
  // Asking has an effect the player can see, so call this only in answer to something he did or
  // has open.
  if (low) ShowPush(TooLow, PushState::DOWN);
  return !low;
}
void PopupGodInventory::ShowEnhancing(bool on) {
  // The filter is reset only on the way out of the exchange view, not when the list was showing
  // already. From ShowTab, tab_ is the new tab by then, so it is that tab's filter.
  if (std::exchange(enhances_, on) && !on) Gods().InitFilterData(tab_);
  listObj->SetActive(!on);
  enhanceInfoUI->node().SetActive(on);
  enhancePointObj->SetActive(on);
  collectionUI->enhanceBtn->node().SetActive(!on);
  // Reloads from the first page. While the exchange view stays on, a change of tab does not reload
  // the list, so this is also where groups_ catches up with tab_.
  if (!on) ShowList();
}
void PopupGodInventory::OpenEnhancement() {
  constexpr int Highest = 75269;
  auto category = ZKUserInfo::CategoryOf(tab_);
  auto own = Gods().GetGodInventoryEnhanceData(category);
  if (!own) return;
  // At least one row above the player's level must exist. With level 5 and rows up to 5 there is
  // none, and he gets the notice instead of the popup.
  if (!Has(DataManager::GetGodInventoryEnhanceInfo(category), [&](auto& row) { return row.level > own->enhanceLevel; }))
    return ShowPush(Highest);
  auto info = New<PBGodInventoryEnhanceInfo>();
  info->type = category;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGodInventoryEnhanceInfo, info);
}
// A new day may bring other offers.
Task<> PopupGodInventory::BeginNewDay() {
  auto notice = New<PBConfirm>();
  notice->strDescID = NewDay;
  // The view closes only if the player agrees; otherwise he stays where he is.
  if (co_await Confirm(notice)) ShowEnhancing(false);
}

static const Registered<GodInventoryTab> tab("GodInventoryTab");
// reused is what makes InitPopupbox call Begin on later openings.
static const RegisteredPopup<PopupGodInventory> registered(
    "PopupGodInventory", {.reused = true, .content = ContentsOpenType::GodInventory});

}  // namespace
