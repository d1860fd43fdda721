/*
 * Fills the slots of reward lists and handles what a list does with its slots as a whole.
 * RewardSlot::Init keeps the record, lets the subclass fill its cell through FillCell, and then
 * adds level, region and remaining time. The profile list locks and marks slots that are already
 * filled, so it reads their itemData. The selecting list gets presses from a SlotPress on the slot
 * and measures them in Update until a tooltip is due. Dictionary and box rows have an Init of
 * their own, and the empty-list widget animates its waiting text.
 */
#include "ui/widgets/reward_list.hpp"

#include "core/zelv_setting.hpp"
#include "model/lists.hpp"
#include "model/popups/items.hpp"
#include "model/popups/units.hpp"
#include "model/rules/items.hpp"
#include "state/clock.hpp"
#include "state/events/boosting.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/social/profile.hpp"
#include "state/time_texts.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/units.hpp"
#include "ui/popup/item_tooltip.hpp"
#include "ui/text/game_texts.hpp"

constexpr int TimeIsOver = 25754, TimeLeft = 25758;

// Here, so that it is compiled once and not in every screen.
RewardSlot::RewardSlot() = default;

static const Registered<ResourceRewardScrollView> l1("ResourceRewardScrollView");
static const Registered<ResourceRewardAdvanceScrollView> l2("ResourceRewardAdvanceScrollView");
static const Registered<ResourceRecycleRewardScrollView> l3("ResourceRecycleRewardScrollView");
static const Registered<ResourceInfoRewardScrollView> l4("ResourceInfoRewardScrollView");
static const Registered<ResourceSelectRewardScrollView> l5("ResourceSelectRewardScrollView");
static const Registered<RecycleResourceRewardScrollView> l6("RecycleResourceRewardScrollView");
static const Registered<RecycleResourceRewardAdvanceScrollView> l7("RecycleResourceRewardAdvanceScrollView");
static const Registered<ResourceDictScrollView> l8("ResourceDictScrollView");
static const Registered<ResourceBindDictScrollView> l9("ResourceBindDictScrollView");
static const Registered<BoxItemRewardScrollView> l10("BoxItemRewardScrollView");
static const Registered<ResourceRewardScrollViewItem> s1("ResourceRewardScrollViewItem");
static const Registered<ResourceRewardAdvanceScrollViewItem> s2("ResourceRewardAdvanceScrollViewItem");
static const Registered<ResourceRecycleRewardScrollViewItem> s3("ResourceRecycleRewardScrollViewItem");
static const Registered<ResourceInfoRewardScrollViewItem> s4("ResourceInfoRewardScrollViewItem");
static const Registered<UserInfoProfileChangeScrollView> profileList("UserInfoProfileChangeScrollView");
static const Registered<UserInfoProfileChangeScrollViewItem> s7("UserInfoProfileChangeScrollViewItem");
static const Registered<ResourceDictScrollViewItem> s5("ResourceDictScrollViewItem");
static const Registered<BoxItemRewardScrollViewItem> s6("BoxItemRewardScrollViewItem");
static const Registered<EmptyScrollViewUI> emptyScrollViewUI("EmptyScrollViewUI");

using Define::EPOPUP_TYPE, Defines::ItemType;

// Slots -----------------------------------------------------------------------------------------

void RewardSlot::Init(const Ref<ItemData>& info, int) {
  // Set first, because FillCell, ShowRegion and ShowExpiry all read the record from here. It must
  // not be null, as its fields are used without a check.
  itemData = info;
  FillCell();
  if (levelText) levelText->SetText(info->enhance);
  ShowRegion();
  ShowExpiry();
}
void RewardSlot::SetDark(bool dark) {
  // A null material takes the gray off again.
  if (darkTargetImage) darkTargetImage->material = dark ? Material::Gray() : nullptr;
}
void RewardSlot::ShowRegion() {
  if (!regionIcon) return;
  // The second part of the item's ID is looked up as a unit; items that lead to no unit hide the
  // icon.
  auto unit = DataManager::GetUnitInfo(ExtendedHelper::GetItemType2ID(itemData));
  regionIcon->node().SetActive(bool(unit));
  if (unit) Run(Icons::LoadRegionTypeAsync(regionIcon, int(unit->regionType), "a"));
}

void RewardSlot::ShowExpiry() {
  // Reset before anything returns, so that a slot filled again with a lasting item is left alone
  // by the clock that the earlier item started.
  expires_ = false;
  if (!eventTimeObj) return;
  eventTimeObj->SetActive(false);
  auto row = DataManager::GetItemInfoScriptData(itemData->ItemType);
  if (!row) return;
  if (row->limitedTimeItem != Defines::LimitedTimeItemType()) {
    expires_ = true;
    eventTimeObj->SetActive(true);
    auto left = itemData->limitedTime - ZKUserInfo::GetTime(Define::TimeType::UTC);
    // Exactly zero still counts as time left, here as in UpdateTime.
    if (left < TimeSpan()) {
      eventTime->SetStringID(TimeIsOver);
    } else {
      eventTime->SetStringID(TimeLeft);
      eventTime->SetText(ZKUserInfo::GetTimeOverStringVer2(left));
    }
    // UpdateTime also hides the slot once the time is over, so an item that comes in expired shows
    // its text only until the next update. The repeating clock below is started once, since each
    // refill would otherwise add another.
    NextUpdate(this, [this] { UpdateTime(); });
    // One clock for the slot's life, whatever it shows.
    if (!std::exchange(ticking_, true)) Every(60, this, [this] { UpdateTime(); });
  }
  // A level limit wins over a date when the row has both: it replaces the text, and clearing
  // expires_ keeps the clock from overwriting it or hiding the slot.
  if (row->limitedExpItem >= 1) {
    expires_ = false;
    eventTimeObj->SetActive(true);
    eventTime->SetStringID(1);
    eventTime->SetText(ZKUserInfo::GetLevelOverString(row->limitedExpItem));
  }
}
void RewardSlot::UpdateTime() {
  // expires_ is set only after eventTimeObj was found, so it is tested first and guards the access
  // behind it.
  if (!expires_ || !eventTimeObj->Active()) return;
  auto left = itemData->limitedTime - ZKUserInfo::GetTime(Define::TimeType::UTC);
  if (left < TimeSpan()) node().SetActive(false);
  else eventTime->SetText(ZKUserInfo::GetTimeOverStringVer2(left));
}

namespace {

// Of the popup that the slot stands in
Defines::ContentsType ContentsOf(const Node& slot) {
  // A slot outside any popup gets the default contents type.
  auto* popup = slot.GetInParents<PopupBase>();
  return popup ? popup->contentsType.value : Defines::ContentsType();
}

// How often the week's buff for this content gives the item: 1 without one.
std::int64_t BuffTimes(std::int64_t item, Defines::ContentsType content, bool& buffed) {
  // Returns the factor for the amount. The caller has to start buffed at false, since it is only
  // ever set to true here.
  auto buff = ZKUserInfo::GetWeeklyBuffOf(content, item);
  if (!buff) return 1;
  for (auto& row : Tables().WeeklyContentsBuff)
    if (row && row->itemType == item && row->content == content && row->buffGroup == buff->targetBuffGroup) {
      // buffValue counts in millionths and fractions are dropped: 1,000,000 gives 2 times,
      // 2,500,000 gives 3, and 500,000 gives 1 but still counts as buffed.
      buffed = true;
      return 1 + std::int32_t(row->buffValue) / 1'000'000;
    }
  return 1;
}

bool HasSecondPicture(std::int64_t profile) {
  // Goes from the third part of the item's ID, the profile, to its unit. Item 0 ends the check
  // before any lookup.
  return profile &&
         ZKUserInfo::HasSecondPicture(DataManager::GetUnitIDByProfileID(ExtendedHelper::GetItemType3ID(profile)));
}

void Show(EPOPUP_TYPE type, Ref<PopupArg> arg = PopupArg::empty()) {
  Managers::Popup().ShowPopupBox(type, std::move(arg));
}

}  // namespace

void ResourceRewardScrollViewItem::FillCell() {
  // The surrounding list decides how buffs are shown; a slot outside such a list raises the
  // amount.
  auto* list = node().GetInParents<ShowsWeekBuffs>();
  auto buffs = list ? list->weekBuffs : WeekBuffs::Raise;
  bool buffed = false;
  auto times = BuffTimes(itemData->ItemType, ContentsOf(node()), buffed);
  // Only the factor is dropped, not buffed. With 10 items and a factor of 2, Raise shows 20 in a
  // frame, LeaveAlone shows 10 without one, and any other mode shows 10 in a frame.
  if (buffs != WeekBuffs::Raise) times = 1;
  reward->Init(itemData->ItemType, ExtendedHelper::GetAvailableCount(*itemData) * times, 0, 0, -1);
  reward->SetFrameActive(buffed && buffs != WeekBuffs::LeaveAlone);
  if (equipIgnitionObj) equipIgnitionObj->SetActive(HasSecondPicture(itemData->ItemType));
}

void UserInfoProfileChangeScrollViewItem::FillCell() {
  ResourceRewardScrollViewItem::FillCell();
  // Has to follow the base call, since filling the cell can turn the amount on again.
  if (reward->textCount) reward->textCount->node().SetActive(false);  // there is one of each
}
void UserInfoProfileChangeScrollViewItem::ClearUI() {
  for (auto* mark : {useCharacterObject.get(), equipObject.get()}) if (mark) mark->SetActive(false);
}
void UserInfoProfileChangeScrollViewItem::UpdateCharacterImg(std::int64_t unitItem) {
  // Without both the holder and the image nothing is switched on, so no empty holder appears.
  if (!useCharacterObject || !useCharacterImg) return;
  useCharacterObject->SetActive(true);
  Run(Icons::LoadResourceIconAsync(useCharacterImg, unitItem, Icons::Scale::Medium));
}

constexpr auto LegendUnitPiece = Extension::ToID(Defines::ItemMaterialType::LegendUnitPiece);
constexpr auto LegendWeaponPiece = Extension::ToID(Defines::ItemMaterialType::LegendIgnitionWeaponPiece);

void ResourceInfoRewardScrollViewItem::Start() {
  infoBtn->clicked.SubscribeFirst(3, this, [this] { OpenInfo(); });
}
void ResourceInfoRewardScrollViewItem::FillCell() {
  RewardSlotOf::FillCell();
  auto item = itemData->ItemType;
  // The button shows for just those items that OpenInfo has a popup for. A new kind has to be
  // added in both places.
  infoBtn->node().SetActive(ExtendedHelper::IsInfoBoxItem(ExtendedHelper::GetItemType(item)) ||
                            item == LegendUnitPiece || item == LegendWeaponPiece);
}
void ResourceInfoRewardScrollViewItem::OpenInfo() {
  // Box items are tested by type and share one popup, which needs the record to know the box. The
  // two pieces are single items, compared by their whole ID.
  if (ExtendedHelper::IsInfoBoxItem(ExtendedHelper::GetItemType(itemData))) {
    auto arg = New<PBBoxItemInfo>();
    arg->itemData = itemData;
    Show(EPOPUP_TYPE::PopupBoxItemRewardList, arg);
  } else if (itemData->ItemType == LegendUnitPiece) {
    Show(EPOPUP_TYPE::PopupLegendUnitPieceInfo, New<PBLegendUnitPieceInfo>());
  } else if (itemData->ItemType == LegendWeaponPiece) {
    Show(EPOPUP_TYPE::PopupLegendIgnitionPieceInfo);
  }
}

// Lists -----------------------------------------------------------------------------------------

void UserInfoProfileChangeScrollView::BackGrondLockSetting() {
  // The loop below only locks, so it starts from open slots. That way a background gained since
  // the last call does not stay locked.
  AllOpen();
  auto owned = ZKUserInfo::GetProfileItems(Defines::ProfileType::ProfileBack);
  for (auto& slot : GetItem()) if (!Has(owned, &ItemData::ItemType, slot->itemData->ItemType)) slot->Lock();
}
// Asks for the locks, so BackGrondLockSetting has to run before it. The old mark is removed even
// when either ID is 0, which leaves no slot marked. Otherwise the character appears on the first
// unlocked slot with that background.
void UserInfoProfileChangeScrollView::UpdateBackGroundUserCharacterUI(std::int64_t character, std::int64_t background) {
  for (auto& slot : GetItem()) slot->ClearUI();
  if (character == 0 || background == 0) return;
  for (auto& slot : GetItem())
    if (slot->itemData->ItemType == background && !slot->IsLock()) return slot->UpdateCharacterImg(character);
}
void UserInfoProfileChangeScrollView::UpdateEquipObject(const std::vector<std::int64_t>& characters) {
  for (auto& slot : GetItem()) {
    // ClearUI takes off both kinds of mark, so this also removes a character picture set by
    // UpdateBackGroundUserCharacterUI.
    slot->ClearUI();
    auto item = slot->itemData->ItemType;
    if (item != 0 && std::ranges::count(characters, item)) slot->UpdateEquipObject();
  }
}

// Sits on a slot's node and reports presses to the list, which does the timing. The node must hold
// a RewardSlot, since its key tells the list which item the tooltip is for. The list is held by a
// handle and checked at each event, as it may be gone before the slot. Lifting the finger ends the
// press and the long press together.
class SlotPress final : public Component, public PressHandler {
 public:
  Handle<ResourceSelectRewardScrollView> list;
  void OnPointerDown(PointerEvent&) override {
    if (!list) return;
    list->isPress_ = true;
    list->infoItem.Set(node().Get<RewardSlot>()->Key());
  }
  void OnPointerUp(PointerEvent&) override { if (list) list->longPress = list->isPress_ = false; }
};

void ResourceSelectRewardScrollView::InitFirstItem(ResourceRewardScrollViewItem& slot) {
  RewardList::InitFirstItem(slot);
  if (!useSelect) return;
  // Adds a component without looking for an earlier one, so it should run once for each slot.
  slot.node().Add<SlotPress>().list = this;
}
void ResourceSelectRewardScrollView::Update() {
  // Adds up frame times while pressed and falls back to 0 in the first update without a press, so
  // short touches don't add up to a long one.
  pressTime_ = isPress_ ? pressTime_ + Clock::Delta() : 0;
  if (pressTime_ <= maxPressTime) return;
  longPress = true;
  // Makes the tooltip open once for each press: the next update sees no press and sets the time to
  // 0. longPress stays true until the finger is lifted.
  isPress_ = false;
  int tooltip = -1;
  ShowToolTip(node(), tooltip, {.itemType = infoItem, .whilePressed = true});
}

void ResourceDictScrollViewItem::Init(const Ref<ItemData>& info) {
  data = info;
  // Shows the amount as the record has it. A weekly buff only adds the frame here and doesn't
  // multiply, unlike in ResourceRewardScrollViewItem.
  rewardUI->Init(info);
  rewardUI->SetFrameActive(bool(ZKUserInfo::GetWeeklyBuffOf(ContentsOf(node()), info->ItemType)));
}

void BoxItemRewardScrollViewItem::Init(const Ref<ItemData>& info, int index) {
  // Shades every other row, beginning with the first. It is set both ways, so a row reused at
  // another index comes out right.
  backgroundImg->node().SetActive(index % 2 == 0);
  itemNameText->SetPlain(GameTexts::GetItemName(*info));
  itemNameText->SetColor(ZelvSetting::Instance().GetEquipItemRarityColor(DataManager::GetItemRarity(info->ItemType)));
  Run(LoadResourceImage(info));
}
// Takes the reference by value, so the record stays alive while the picture loads.
Task<> BoxItemRewardScrollViewItem::LoadResourceImage(Ref<ItemData> item) {
  bool relic = ExtendedHelper::IsRelicItem(item->ItemType);
  // Relics have a picture of their own in place of the cell. Both are switched before the wait, so
  // the wrong one is not left showing during the load.
  ralicIconImg->node().SetActive(relic);
  resourceReward->node().SetActive(!relic);
  if (relic) co_await Icons::LoadResourceIconRelicAsync(itemIconImg, ralicIconImg, item->ItemType);
  else resourceReward->Init(item->ItemType, -1, item->enhance, item->awake, -1);
}

void EmptyScrollViewUI::Start() {
  if (!descText) return;
  // Kept as the base for each tick, so that the dots don't pile up. Text written to descText later
  // is replaced at the next tick.
  text_ = descText->text;
  Every(1, this, [this] {
    // Runs 1, 2, 3 and then 1 again, as 3 % 3 + 1 = 1.
    dots_ = dots_ % 3 + 1;
    descText->text = text_ + std::string(dots_, '.');
  }, FirstTick::AtOnce);
}
void EmptyScrollViewUI::Shake(Vec3 degrees, float seconds, int vibrato, float elasticity) {
  // The image is turned back to zero afterwards, so that it ends upright whatever angle the punch
  // leaves. The handle is checked because the image may be destroyed while the tween runs.
  Tween::PunchRotation(*img, degrees, seconds, vibrato, elasticity).OnComplete([image = Handle<Node>(img)] {
    if (image) Tween::Rotate(*image, {}, 0.1f);
  });
}
