/*
 * Shows units in the cells of a list and decides whether a tap may choose one. InitItem clears the
 * marks of a cell's former unit before the new one is drawn, so a screen has to set its marks
 * after filling the list. Some marks are also flags, which Refusal turns into a message when the
 * cell is tapped. A tap without a refusal sets selectUnit, and the watcher from Start passes that
 * on to the cells.
 */
#include "ui/widgets/unit_info_scroll_view.hpp"

#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "model/popups/units.hpp"
#include "model/rules/numbers.hpp"
#include "state/local_data.hpp"
#include "state/server_events.hpp"
#include "state/units/levels.hpp"
#include "state/units/regions.hpp"
#include "state/units/revolution_road.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_power.hpp"
#include "state/units/unit_stats.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"

// Here, so that it is compiled once and not in every screen.
UnitInfoScrollViewItem::UnitInfoScrollViewItem() = default;

static const Registered<UnitInfoScrollViewItem> item("UnitInfoScrollViewItem");
static const Registered<UnitInfoScrollView> list("UnitInfoScrollView");

// One unit --------------------------------------------------------------------------------------

void UnitInfoScrollViewItem::Awake() {
  // The size that SetSelected goes back to, read before any selection can change it.
  originSize_ = node().rect()->SizeDelta();
  Show(levelObj, showLevelUI);
}
void UnitInfoScrollViewItem::Start() {
  // An id of -1 redraws the cell whatever unit it shows. info is checked first, since the cell may
  // not have been given a unit yet.
  ZKUserInfo::my.OnChangeUnit.Subscribe(this, [this](int unitID) {
    if (info && (unitID == info->UnitID || unitID == -1)) Refresh();
  });
  Managers::Server().Events().OnUnitBookmarkAck.Subscribe(this, [this](auto& unit) {
    if (info && unit->UnitID == info->UnitID) Refresh();
  });
  for (auto* button : {&bookmarkButton, &bookmarkButtonFromSelectObj})
    if (*button) (*button)->clicked.Subscribe(this, [this] { ToggleBookmark(); });
}

void UnitInfoScrollViewItem::Refresh() {
  // Looks the unit up again by its id, and leaves the cell as it is when the player's data has
  // none. This goes through Init and not through the list's InitItem, so marks and selection
  // survive.
  if (auto unit = ZKUserInfo::GetUnitInfo(info->UnitID)) Init(unit, index_);
}
void UnitInfoScrollViewItem::Init(const Ref<UnitData>& unit, int index) {
  info = unit;
  index_ = index;
  auto row = DataManager::GetUnitInfo(info->UnitID);
  if (!row) return;
  if (nameTxt) nameTxt->SetStringID(row->nameID);
  ShowNumbers();
  ShowBookmark();
  stars_.Show(*info, showGradPossibleUI);
  Run(Icons::LoadUnitRarityImage(rarityIcon, DataManager::GetUnitRarityToInt(info->UnitID)));
  bool friendship = showFriendShipAwakeSelect && info->friendShipStoryClear > 0 &&
                    !ZKUserInfo::IsUnitFriendShipBuffLock(info->UnitID);
  if (friendShipAwakeIcon) friendShipAwakeIcon->node().SetActive(friendship);
  Show(friendShipAwakeSelectObj, friendship);
  Show(iconRevolutionObj, DataManagerExtension::GetUnitRevolutionState(info) == Define::RevolutionState::Complete);
  Run(Icons::LoadClassTypeIconAsync(elementIcon, row->classType, "a"));
  Run(Icons::LoadRegionTypeAsync(regionIcon, DataManagerExtension::GetUnitRegion(*row), "a"));
  Run(Icons::LoadUnitProfileIcon(image, row->unitID, "1"));
}

void UnitInfoScrollViewItem::ShowNumbers() {
  // An AccountID of -1 counts as not owned: no power, level 1 and a gray picture. The picture of
  // an owned unit is gray, too, while SetDark is in force, so a Refresh doesn't brighten it.
  bool owned = info->AccountID != -1;
  if (powerTxt && owned) powerTxt->SetText(Extension::ValueToString(DataManagerExtension::GetBattlePoint(*info)));
  else if (powerTxt) powerTxt->SetPlain("");
  if (levelText) levelText->SetText(owned ? ZKUserInfo::GetUnitLevel(*info) : 1);
  image->material = owned && !isDark_ ? nullptr : Material::Gray();
}

void UnitInfoScrollViewItem::SetDark(bool dark) {
  isDark_ = dark;
  image->material = dark ? Material::Gray() : nullptr;
}
void UnitInfoScrollViewItem::SetOtherParty(bool set, int otherTeam, int otherTeam2) {
  constexpr int TwoTeams = 59538;
  // Sets the flag for Refusal and the visible mark in one go, so that the two can't differ.
  Show(otherPartyObj, isOtherParty_ = set);
  if (!otherTeamText) return;
  // A second team of 0 means there is just one: teams 3 and 5 go into the text for two, while 3
  // and 0 give a plain "3".
  if (otherTeam2) otherTeamText->SetPlain(Format(Managers::String().GetString(TwoTeams), otherTeam, otherTeam2));
  else otherTeamText->SetPlain(std::to_string(otherTeam));
}
void UnitInfoScrollViewItem::SetRegionNone() {
  if (auto row = DataManager::GetUnitInfo(info->UnitID))
    isRegionNone_ = DataManagerExtension::GetUnitRegion(*row) == Defines::UnitRegionType::None;
}
void UnitInfoScrollViewItem::SetSpecialEffect(bool set) {
  isSpecial_ |= set;  // comes back when the unit is no longer selected
  Show(specialEffectObj, set);
}
void UnitInfoScrollViewItem::SetMainBackupParty(bool set, int party) {
  Show(mainBackUpPartyObj, set);
  Show(mainPartyText, party == 1);
  Show(backUpPartyText, party == 2);
}
void UnitInfoScrollViewItem::SetNote(int text) {
  if (!noteText) return;
  noteText->node().SetActive(text);
  if (text) noteText->SetStringID(text);
}
void UnitInfoScrollViewItem::SetLocked(int reason) {
  node().GetOrAdd<Button>().interactable = false;
  if (levelText) levelText->SetPlain("");
  SetNote(reason);
}
void UnitInfoScrollViewItem::ClearMarks() {
  // SetLocked switches the button off, and the next unit in this cell needs it again. The level
  // text that it blanks is written anew by ShowNumbers.
  node().GetOrAdd<Button>().interactable = true;

  SetNote(0);
  PartyOut();
  isDark_ = isRegionNone_ = isSpecial_ = false;
  SetOtherParty(false);
  SetBan(false);
  SetOtherBossUsed(false);
  SetMainBackupParty(false);
  Show(specialEffectObj, false);
}
int UnitInfoScrollViewItem::Refusal() const {
  // The first reason that applies wins: a unit that is both banned and dark gives 40795, not
  // 14489. The number is the text that InitFirstItem shows.
  return isOtherParty_      ? 32186
         : isBan_           ? 40795
         : isRegionNone_    ? 62405
         : isOtherBossUsed_ ? 77491
         : isDark_          ? 14489
                            : 0;
}

void UnitInfoScrollViewItem::SetSelected(bool selected) {
  // Comes first because ShowBookmark reads it to decide which of the two buttons is visible.
  isSelect_ = selected;
  selectObj->SetActive(selected);
  for (auto& hidden : selectInvisibleList) hidden->SetActive(!selected);
  ShowBookmark();
  if (isSpecial_) Show(specialEffectObj, !selected);
  if (selectSize.value != Vec2())
    Tweens::Size(*node().rect(), selected ? selectSize : originSize_, selected ? 0.5f : 0.2f);
}

void UnitInfoScrollViewItem::ShowBookmark() {
  if (bookmarkButton) {
    // This button appears just on bookmarked cells that aren't selected, so there it takes the
    // bookmark away. The second one appears on a selected cell in either state and can also set
    // it.
    bookmarkButton->node().SetActive(!isSelect_ && info->bookmark);
    bookmarkOnIcon->SetActive(info->bookmark);
    bookmarkOffIcon->SetActive(!info->bookmark);
  }
  if (!bookmarkButtonFromSelectObj) return;
  bookmarkButtonFromSelectObj->node().SetActive(isSelect_);
  bookmarkOnIconFromSelectObj->SetActive(info->bookmark);
  bookmarkOffIconFromSelectObj->SetActive(!info->bookmark);
}
void UnitInfoScrollViewItem::ToggleBookmark() {
  // The id and the new state are copied now: by the time the popup is confirmed, the cell may show
  // another unit. Nothing is redrawn here; that happens when OnUnitBookmarkAck arrives.
  auto send = [unitID = info->UnitID, bookmark = !info->bookmark] {
    Managers::Server().Send(UnitBookmarkReq(unitID, bookmark));
  };
  // Taking a bookmark away never asks, nor does setting one once the local UnitBookmark entry is
  // true.
  if (info->bookmark || LocalData::Get(LocalData::KeyType::UnitBookmark)) return void(send());
  auto question = New<PBUnitBookmarkConfirmArg>();
  question->confirmCallback = send;
  Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupUnitBookmarkConfirm, question);
}

// The list --------------------------------------------------------------------------------------

void UnitInfoScrollView::Start() {
  BaseRemindScrollView::Start();
  if (!bUseSelect) return;
  selectUnit.Watch(this, [this](int unitID) {
    // Touches the cell that gains the selection and those that have it. The others are skipped, so
    // their size animations don't start again.
    for (auto& item : GetItem())
      if (bool selected = item->info->UnitID == unitID; selected || item->GetSelected()) item->SetSelected(selected);
  });
}
void UnitInfoScrollView::InitFirstItem(UnitInfoScrollViewItem& item) {
  // Refusal and unit are read at the moment of the tap, because InitItem later gives the same cell
  // other units and marks.
  item.node().GetOrAdd<Button>().clicked.Subscribe(this, [this, &item] {
    if (int refusal = item.Refusal()) ShowPush(refusal);
    else selectUnit.Set(item.info->UnitID);
  });
}
void UnitInfoScrollView::InitItem(UnitInfoScrollViewItem& item, const Ref<UnitData>& unit, int index) {
  item.ClearMarks();  // of the unit that it showed before
  BaseScrollView::InitItem(item, unit, index);
  // Has to follow the base call, since SetSelected reads the bookmark of the unit now shown.
  if (bUseSelect) item.SetSelected(unit->UnitID == selectUnit);
}

static bool Has(const std::vector<int>& units, const UnitInfoScrollViewItem& item) {
  return std::ranges::find(units, item.info->UnitID) != units.end();
}
// Sets the mark on listed units and takes it off the rest: with {7}, cell 7 gets true and cell 9
// false. An empty list changes nothing, unlike in SetParty, where it clears every cell.
void UnitInfoScrollView::Mark(const UnitIDs& units, void (Item::*set)(bool)) {
  for (auto& item : GetItem())
    if (!units.empty()) ((*item).*set)(Has(units, *item));
}
void UnitInfoScrollView::SetParty(const UnitIDs& units) {
  for (auto& item : GetItem()) item->PartyIn(Has(units, *item));
}
void UnitInfoScrollView::SetDarkUnit(const UnitIDs& units) {
  for (auto& item : GetItem())
    if (Has(units, *item)) item->SetDark(true);
}
void UnitInfoScrollView::SetOtherPartyUnit(const std::vector<Team>& teams) {
  for (auto& item : GetItem()) {
    if (teams.empty()) return;
    auto found = std::ranges::find(teams, item->info->UnitID, &Team::unitID);
    if (found == teams.end()) item->SetOtherParty(false);
    else item->SetOtherParty(true, found->team, found->team2);
  }
}
void UnitInfoScrollView::SetMainBackUpPartyUnit(const UnitIDs& main, const UnitIDs& backUp) {
  for (auto& item : GetItem()) {
    if (main.empty() && backUp.empty()) return;
    // A unit in both lists counts as main. The number also serves as the flag: 0 hides the mark, 1
    // and 2 show it with the matching text.
    int party = Has(main, *item) ? 1 : Has(backUp, *item) ? 2 : 0;
    item->SetMainBackupParty(party, party);
  }
}
void UnitInfoScrollView::SetRegionNone() {
  for (auto& item : GetItem()) item->SetRegionNone();
}

UnitInfoScrollViewItem* UnitInfoScrollView::Find(int unitID) const {
  for (auto& item : GetItem())
    if (item->info->UnitID == unitID) return item.get();
  return nullptr;
}
void UnitInfoScrollView::ItemUpudateUI(int unitID) {
  if (auto* item = Find(unitID)) item->Refresh();
}
void UnitInfoScrollView::SetScrollViewRectClear() {
  View().StopMovement();
  View().content->SetAnchoredPosition({});
}
void UnitInfoScrollView::KeepSelectedInView() {
  OnItemListReplace.Subscribe(this, [this](int) { Run(ShowSelected()); });
}
Task<> UnitInfoScrollView::ShowSelected() {
  co_await EndOfFrame();  // the units have their places
  // Looked up after the wait, so a choice made in the meantime counts. When the chosen unit isn't
  // listed, the view stays where it is.
  if (auto* item = GetSelectUnitViewItem()) View().ScrollTo(*item->node().rect(), 0.5f);
}
