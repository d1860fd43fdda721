/*
 * Draws the rows of the god inventory list. A row stands for one group, with its rewards, progress
 * and bookmark, and holds a tile for each slot of that group. The row's Init stores the group,
 * makes the tiles anew and gives each its slot, and the tile works out its marks from what the
 * player holds. After that both keep themselves current: tiles follow changes in the player's
 * things, rows follow bookmark answers and a timer. A click on a tile opens the popup for its
 * slot.
 */
#include "screens/gods/god_groups.hpp"

#include "core/game_server_events.hpp"
#include "core/zelv_setting.hpp"
#include "model/popups/gods.hpp"
#include "model/lists.hpp"
#include "model/rules/records.hpp"
#include "state/bookmarks.hpp"
#include "state/clock.hpp"
#include "state/events/time_events.hpp"
#include "state/gods/god_groups.hpp"
#include "state/gods/god_inventory.hpp"
#include "state/gods/god_lists.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/user_info.hpp"
#include "ui/text/game_texts.hpp"

using namespace Defines;

// A slot -----------------------------------------------------------------------------------------------

void GodInventoryItemInfo::Start() {
  node().GetOrAdd<Button>().clicked.SubscribeFirst(0.5, this, [this] { Open(); });
  // A change may be reported before Init has given the tile a slot, and ShowMarks uses slot_
  // without checking it.
  ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, [this] { if (slot_) ShowMarks(); });
}
void GodInventoryItemInfo::Init(const Ref<GodInventoryItemScript>& slot, GodInventoryType type) {
  slot_ = slot;
  type_ = type;
  Run(Icons::LoadGradebxImage(rarityImage, DataManager::GetItemRarity(slot->itemType)));
  Run(Icons::LoadResourceIconAsync(resourceIcon, slot->itemType, Icons::Scale::Medium));
  // A sample item, made only so that marks_ can draw the awakening that the slot asks for.
  auto wanted = ExtendedHelper::ItemOf(slot->itemType, 1);
  wanted->awake = slot->awake;
  marks_.ShowItem(*wanted);
  ShowMarks();
}
void GodInventoryItemInfo::ShowMarks() {
  // A filled slot shows neither of the other two marks. For an open one, noneItemImage appears
  // only if no item is found and CheckGodInventoryUseHammert says no as well.
  bool filled = ZKUserInfo::IsGodSlotFilled(*slot_, type_);
  bool possible = !GodInventoryInfo::GetFindItemList(slot_->itemType, slot_->awake).empty() ||
                  ZKUserInfo::CheckGodInventoryUseHammert(slot_, type_);
  clearedItemImage->SetActive(filled);
  noneItemImage->SetActive(!filled && !possible);
  auto fitting = GodInventoryInfo::GetEquipItemList(ZKUserInfo::my.Items, slot_->itemType, slot_->awake);
  // Holding a fitting item is not enough: if the available count of each is 0, the alarm stays
  // off.
  alarmImage->SetActive(!filled &&
                        Has(fitting, [](auto& item) { return ExtendedHelper::GetAvailableCount(item) > 0; }));
}

void GodInventoryItemInfo::Open() {
  auto info = New<PBGodInventoryItemInfo>();
  info->info = slot_;
  info->type = type_;
  Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupGodInventoryItemInfo, info);
}

// A group -----------------------------------------------------------------------------------------------

void GodInventoryScrollViewItem::Start() {
  bookMarkBtn->clicked.SubscribeFirst(1, this, [this] {
    // Asks for the opposite of the present state. The icons are not touched here; they change when
    // the answer arrives.
    marks_.Send(
        BookMarkGodInventoryReq(group_->godInventoryID, !ZKUserInfo::IsGodInventoryBookMark(group_->godInventoryID)));
  });
  Managers::Server().Events().OnBookMarkGodInventoryAck.Subscribe(this, [this](int group, bool) {
    // The answer reaches every row that listens, so each compares the group named in it with its
    // own. A row without a group yet ignores it.
    if (group_ && group == group_->godInventoryID) ShowBookmark();
  });
  // Keeps the time left up to date while the row stays on view.
  Every(1, this, [this] { if (group_) ShowEnd(); });
}
void GodInventoryScrollViewItem::Init(const Ref<GodInventoryInfoScript>& group, int) {
  group_ = group;
  auto type = DataManager::GetGodInventoryTypeByCategory(group);
  auto slots = ZKUserInfo::GetGodSlots(*group);
  bool full = ZKUserInfo::IsGodGroupFull(*group);
  groupNameText->SetStringID(group->nameID, GameTexts::GetEquipItemRarityToStringColor(int(group->rarity)));
  groupClearText->node().SetActive(full);
  groupProgressText->node().SetActive(!full);
  // Filled slots against all slots of the group, such as 3 and 5. Once the group is full,
  // groupClearText takes the place of this text.
  groupProgressText->SetText(ZKUserInfo::CountFilledGodSlots(*group), slots.size());
  stat1->node().SetActive(group->reward1statType != EStatType::NONE);
  stat2->node().SetActive(group->reward2statType != EStatType::NONE);
  stat1->Init(group->reward1statType, group->reward1statVal);
  stat2->Init(group->reward2statType, group->reward2statVal);
  auto& colors = ZelvSetting::Instance();
  // The colour tells whether the rewards count yet: the active one is used only for a full group.
  for (auto* stat : {&stat1, &stat2})
    (*stat)->SetColor(full ? colors.godInventoryGroupActive : colors.godInventoryGroupInactive);
  // Init can be called again with another group, so the tiles of the earlier one must go first.
  slots_.Clear();
  for (auto& slot : slots) slots_.Add().Init(slot, type);
  ShowBookmark();
  ShowEnd();
}
void GodInventoryScrollViewItem::ShowBookmark() {
  bool marked = ZKUserInfo::IsGodInventoryBookMark(group_->godInventoryID);
  // Groups of events cannot be bookmarked from here, so their button is hidden whatever the state
  // of the mark.
  bookMarkBtn->node().SetActive(group_->godInventoryCategory != GodInventoryCategory::Event);
  bookMarkOnImage->SetActive(marked);
  bookMarkOffImage->SetActive(!marked);
}
void GodInventoryScrollViewItem::ShowEnd() {
  constexpr int Never = 2200;                                // an event that ends so late has no end
  bool timed = group_->godInventoryCategory == GodInventoryCategory::Event;
  // Ordinary groups leave event null, and so does an event that is not found; either way the text
  // is hidden and the method ends before it reads endTime.
  auto event = timed ? ZKUserInfo::GetUserTimeEvent(TimeEventType::GodsInventory, group_->godInventoryID) : nullptr;
  eventTimeText->node().SetActive(event && event->endTime.Year() < Never);
  if (!event) return;
  auto left = event->endTime - ZKUserInfo::GetTime(Define::TimeType::UTC);
  eventTimeText->SetText(left.Days(), left.Hours(), left.Minutes());
}

static const Registered<GodInventoryItemInfo> slot("GodInventoryItemInfo");
static const Registered<GodInventoryScrollViewItem> group("GodInventoryScrollViewItem");
static const Registered<GodInventoryScrollView> groups("GodInventoryScrollView");
