/*
 * Drives the parts that item tooltips share. Show comes first: it stores the item that the other
 * methods read and, on its first call, wires the buttons. The owner then calls the Show methods it
 * needs, and each one switches its own part on or off. The button handlers read the stored item,
 * the careful flag and the host when pressed, so these may change after wiring.
 */
#include "ui/items/item_panel.hpp"

#include "core/device_manager.hpp"
#include "model/popups/gods.hpp"
#include "state/clock.hpp"
#include "state/content_open.hpp"
#include "state/gods/god_groups.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/item_drops.hpp"
#include "state/items/items.hpp"
#include "state/time_texts.hpp"
#include "ui/items/shortcuts.hpp"

using Define::EItemDropType, Define::EPOPUP_TYPE, Defines::ContentsOpenType;

Ref<ItemInfoScript> ItemPanel::Show(const Ref<ItemData>& shown) {
  // The exchange yields the former item, which is null only on the first call, so the buttons are
  // subscribed once however often the panel is reused. The new item must not be null, as it is
  // read right after.
  if (!std::exchange(item_, shown)) WireShortcuts();
  resourceIcon->Init(item_->ItemType);
  auto row = DataManager::GetItemInfoScriptData(item_->ItemType);
  if (row) textTitle->text = Managers::String().GetString(row->nameID);
  return row;
}

void ItemPanel::WireShortcuts() {
  // Saved before ShowLimit or ShowLevelLimit can put another text in its place; ShowLimit needs it
  // back later.
  timeLeftText_ = eventTime->stringID;
  progressCollectionBtn->clicked.Subscribe(owner_, [this] {
    if (!ZKUserInfo::EnterContent(ContentsOpenType::GodInventory)) return;
    auto collection = New<PBGodInventory>();
    collection->itemData = item_;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGodInventory, collection);
    Managers::Popup().ClosePopupBox(host);
  });
  craftBtn->clicked.SubscribeFirst(Window, owner_, [this] {
    // Checks run before anything opens, so a refusal leaves the tooltip as it was. A careful panel
    // asks CraftOpen instead of entering the content directly.
    if (!MayLeave() || !(careful ? ItemShortcuts::CraftOpen() : ZKUserInfo::EnterContent(ContentsOpenType::Craft)))
      return;
    ItemShortcuts::WhereToMake(item_->ItemType, actionContainor);
    Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupToolTipTouchOff);
  });
  tradeBtn->clicked.SubscribeFirst(Window, owner_, [this] {
    if (!MayLeave() || !ZKUserInfo::EnterContent(ContentsOpenType::Market)) return;
    Start(ItemShortcuts::Trade(item_->ItemType));
    Managers::Popup().ClosePopupBox(host);     // the market may lie below it
  });
}
bool ItemPanel::MayLeave() const { return !careful || ItemShortcuts::PrologueCleared(); }

void ItemPanel::ShowCollection() {
  // One count drives three exclusive states: -1 shows the first object, 0 the second, and 2 shows
  // the button with a 2 on it.
  int open = DataManager::GetRemainCollectionGroupCountByItem(*item_);
  notExistCollectionObj->SetActive(open == -1);
  allClearedColletionObj->SetActive(open == 0);
  progressCollectionBtn->node().SetActive(open > 0);
  progressCollectionCountText->SetText(open);
}

void ItemPanel::ShowCraft() {
  // The button appears only if the drop table has a row for this item with the craft material
  // type, that is, if something is made from it.
  craftBtn->node().SetActive(
      bool(Tables().ItemDropInfo.Find(&ItemDropInfo::itemType, item_->ItemType, [](auto& source) {
        return source.dropType == EItemDropType::ITEM_CRAFT_MATERIAL;
      })));
}

void ItemPanel::ShowTrade(bool tradable) {
  tradeBtn->node().SetActive(tradable && !Managers::Device().CheckGlobalBuild());
}

List<Ref<ItemDropInfo>> ItemPanel::Sources(std::int64_t itemType) {
  auto listed = List<Ref<ItemDropInfo>>::Empty();
  for (auto& source : DataManager::GetItemDropInfo(itemType)) {
    // A source is skipped if its drop type is already listed, or if both it and a listed one count
    // as drops. Two shop rows thus give one line, and so do two different kinds of fight. The
    // table's order decides which one stays.
    bool told = std::any_of(listed.begin(), listed.end(),
                            [&](auto& other) {  // of all fights only the first is listed
                              return other->dropType == source->dropType ||
                                     (DataManager::IsDropType(*other) && DataManager::IsDropType(*source));
                            });
    if (DataManager::IsGetType(*source) && !told) listed.push_back(source);
  }
  return listed;
}

bool ItemPanel::ShowSources(bool activeGoButton) {
  auto sources = Sources(item_->ItemType);
  bool any = !sources.empty();
  // Rows are rebuilt only when the item type differs from the last one listed; the result is right
  // either way. Without a template there is nothing to copy, and the call only tells whether
  // sources exist.
  if (!farmingOrigin || std::exchange(sourcesOf_, item_->ItemType) == item_->ItemType) return any;
  farmingList_.Clear();
  farmingOrigin->node().Parent()->SetActive(any);
  for (auto& source : sources) {
    auto& row = farmingList_.Add();
    // This copies the function, so the panel's own must be set before ShowSources builds the rows.
    row.actionContainor = actionContainor;
    row.Init(source, activeGoButton);
  }
  return any;
}

void ItemPanel::ShowLevelLimit(const ItemInfoScript& row) {
  constexpr int UpToLevel = 1;
  bool limited = row.limitedExpItem >= 1;
  eventTimeObj->SetActive(limited);
  if (!limited) return;
  eventTime->SetStringID(UpToLevel);
  eventTime->SetText(ZKUserInfo::GetLevelOverString(row.limitedExpItem));
}
void ItemPanel::ShowLimit(const ItemInfoScript& row) {
  constexpr int TimeIsOver = 25754;
  // A time limit takes precedence; the level limit is looked at only for items without one.
  if (row.limitedTimeItem == Defines::LimitedTimeItemType::Not) return ShowLevelLimit(row);
  auto held = ZKUserInfo::GetItemInfoByItemType(row.ItemType);
  eventTimeObj->SetActive(bool(held));
  // The end of the time belongs to the held item, so for one that the player does not have the
  // block stays hidden.
  if (!held) return;
  auto left = held->limitedTime - ZKUserInfo::GetTime(Define::TimeType::UTC);
  // Only a negative rest counts as over: an end at 1000 with the clock at 1200 gives -200, while
  // exactly 0 still shows as time left.
  if (left.ticks < 0) return eventTime->SetStringID(TimeIsOver);
  // An earlier call may have left the expiry or level text here, so the template's own is put back
  // before the time is filled in.
  eventTime->SetStringID(timeLeftText_);
  eventTime->SetText(ZKUserInfo::GetTimeOverStringVer2(left));
}
