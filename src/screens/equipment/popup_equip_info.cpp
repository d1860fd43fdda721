// The player's equipment: the bag, the unit that wears it, and one panel at a time for what is done with the chosen
// thing.
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "core/tutorial.hpp"
#include "model/rules/items.hpp"
#include "model/rules/one_of.hpp"
#include "model/rules/records.hpp"
#include "scenes/tutorial/check_popup_tutorial.hpp"
#include "scenes/tutorial/help_overlay.hpp"
#include "screens/equipment/decomposition_panel.hpp"
#include "screens/equipment/growth_panel.hpp"
#include "screens/equipment/info_panel.hpp"
#include "screens/equipment/unit_panel.hpp"
#include "state/equipment/enhancing.hpp"
#include "state/equipment/equipment.hpp"
#include "state/equipment/forge.hpp"
#include "state/items/capacity.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/user_info.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/tab_mark.hpp"

using namespace Defines;
using enum PopupEquipInfo_EEQUIP_UI_TYPE;

// Drives the equipment screen from one shared selection: mode, bag tab, chosen item and unit live
// in screen_, which the toggles, the list and the panels write to or follow. A tap sets a value
// there, and the watchers wired in Start redraw what depends on it. A table gives each mode its
// titles and its button, and free functions tell whether an item can go a certain way. Start does
// the wiring before OpenFor sets the first values, so these are drawn by the same paths as later
// ones. New data from the server arrives through Reload, which drops a choice that is gone and
// returns to DEFAULT when the open way has nothing left for the item.
constexpr int NoMoreAtOnce = 23415;

namespace {

// The values from Info to Forge are indexes into Ways(), so both have to keep the same order.
// NoWay must not be used as an index.
enum Way { NoWay = -1, Info, Enhance, Awake, Forge };        // the four buttons above the thing; each leads to a mode
struct Look {
  EquipMode mode;
  int title, panel;                                          // of the screen, and of what is done with the thing
  Way way;
};
// LookOf takes the row it finds without checking for the end, so each mode that the screen can be
// set to needs a row here. Several modes share one way, and ModeOf picks among them by the item.
constexpr Look looks[] = {{DEFAULT, 11097, 832, Info},        {ENHANCE, 14609, 1443, Enhance},
                          {AWAKE, 16370, 1436, Awake},        {PROMOTE, 37320, 37320, Awake},
                          {DECOMPOSITION, 16149, 0, NoWay},   {FORGE, 25623, 25624, Forge},
                          {ARTIFACT_ENHANCE, 63282, 63281, Enhance}, {ARTIFACT_AWAKE, 63282, 74455, Awake},
                          {ARTIFACT_OPTION, 63282, 74604, Forge}};
// What they say, from enhancing on
constexpr std::array<int, 3> ofGear{1443, 845, 25593}, ofAccessories{1443, 38028, 25593},
    ofArtifacts{63281, 74455, 74604};

ItemEquipGroupType GroupOf(const Ref<ItemData>& item) { return ExtendedHelper::GetItemEquipGroupType(item->ItemType); }
// The way back from a button to a mode, decided by the item's group: Awake gives PROMOTE for an
// accessory, ARTIFACT_AWAKE for an artifact and AWAKE for the rest. Info and NoWay both give
// DEFAULT.
EquipMode ModeOf(Way way, const Ref<ItemData>& item) {
  bool artifact = GroupOf(item) == ItemEquipGroupType::Artifact,
       accessory = GroupOf(item) == ItemEquipGroupType::Accessory;
  switch (way) {
    case Enhance: return artifact ? ARTIFACT_ENHANCE : ENHANCE;
    case Awake: return accessory ? PROMOTE : artifact ? ARTIFACT_AWAKE : AWAKE;
    case Forge: return artifact ? ARTIFACT_OPTION : FORGE;
    default: return DEFAULT;
  }
}
// Whether that way has anything left for it. An awakening may still have to wait for its level.
bool Grows(Way way, const Ref<ItemData>& item) {
  // What can't be worn or has no table row can only be looked at: Info passes, and each other way
  // fails, NoWay included.
  if (!ExtendedHelper::IsEquipItem(item) || !DataManager::GetItemInfoScriptData(item->ItemType)) return way == Info;
  bool artifact = GroupOf(item) == ItemEquipGroupType::Artifact,
       accessory = GroupOf(item) == ItemEquipGroupType::Accessory;
  // Artifacts and accessories have no such locks, so they are let through before the lookup.
  auto locked = [&](ItemFunLock function) {
    return !artifact && !accessory && DataManager::IsItemFunLock(item, function);
  };
  switch (way) {
    case Enhance: return !locked(ItemFunLock::Enhance) && !DataManager::IsMaxEquipEnhance(item);
    case Awake:
      if (artifact) return DataManager::GetItemRarityEnum(item->ItemType) < ItemRarity::Legend;
      // An accessory has to be fully enhanced before it can be promoted, so unlike the level of
      // other gear this already counts here and not just in Opens.
      if (accessory) return DataManager::IsMaxEquipEnhance(item) && !DataManager::IsHighestItemAccRarity(item);
      return !locked(ItemFunLock::Awake) && !DataManager::IsMaxEquipAwake(item);
    case Forge: return artifact || (!locked(ItemFunLock::Forge) && DataManager::CheckPossibleForgeItem(item->ItemType));
    default: return true;
  }
}
bool IsFinest(const Ref<ItemData>& item) {                   // gear of the third tier
  auto [rarity, tier] = DataManager::GetRarityTier(item);
  return rarity >= ItemRarity::Legend && tier == ItemTier::Tier3 &&
         IsOneOf(GroupOf(item), ItemEquipGroupType::EquipWeapon, ItemEquipGroupType::EquipArmor);
}
// Stricter than Grows, and used for the buttons: gear whose mode is AWAKE must also pass
// IsAbleToAwake, ignition weapons excepted. Chosen and Reload ask Grows instead, so a piece that
// still waits for its level can be shown in AWAKE while its button stays disabled.
bool Opens(Way way, const Ref<ItemData>& item) {
  bool byItsLevel = way == Awake && ModeOf(way, item) == AWAKE && GroupOf(item) != ItemEquipGroupType::IngnitionWeapon;
  return Grows(way, item) && (!byItsLevel || DataManager::IsAbleToAwake(item));
}

class PopupEquipInfo final : public PopupOf<PBEquipInfo> {
 public:
  Link<ZWTMPro> barName{this, "barName"}, selectToggleTitle{this, "selectToggleTitle"},
      emptyInventoryText{this, "emptyInventoryText"}, equipCount{this, "equipCount"};
  Link<Button> closeBtn{this, "closeBtn"}, autoEquipBtn{this, "autoEquipBtn"},
      decompositionBtn{this, "decompositionBtn"};
  Link<Toggle> filterEquip{this, "filterEquip"}, filterIgnition{this, "filterIgnition"},
      filterAcceessory{this, "filterAcceessory"};
  Link<Toggle> filterArtifact{this, "filterArtifact"}, filterEtc{this, "filterEtc"};
  Link<Node> objNewBoxItemIcon{this, "objNewBoxItemIcon"};   // a box waits to be opened
  Link<Toggle> infoToggle{this, "infoToggle"}, enhanceToggle{this, "enhanceToggle"}, awakeToggle{this, "awakeToggle"},
      forgeToggle{this, "forgeToggle"};
  Link<Node> btnGroup{this, "btnGroup"};                     // holds these
  Link<Node> tier3Bg{this, "tier3Bg"};                       // sets off the finest gear
  // The words on these toggles.
  Link<ZWTMPro> enhanceName{this, "enhanceName"}, awakeName{this, "awakeName"}, forgeName{this, "forgeName"};
  Link<EquipItemScrollView> itemScrollView{this, "itemScrollView"};
  Link<EquipUnitStatUI> unitStatUI{this, "unitStatUI"};
  Link<EquipItemInfoUI> equipItemInfoUI{this, "equipItemInfoUI"};
  Link<EquipItemDecompositionUI> equipItemDecompositionUI{this, "equipItemDecompositionUI"};
  // The panels for what lets the piece grow.
  Link<Node> equipItemEnhanceUpUI{this, "equipItemEnhanceUpUI"}, equipItemAwakeUI{this, "equipItemAwakeUI"};
  Link<Node> ignitionWeaponAwakeUI{this, "ignitionWeaponAwakeUI"};
  Link<Node> equipItemPromoteUI{this, "equipItemPromoteUI"}, equipItemForgeUI{this, "equipItemForgeUI"};
  Link<Node> equipArtifactEnhanceUI{this, "equipArtifactEnhanceUI"};
  Link<Button> semiTutoBtn{this, "semiTutoBtn"}, closeSemiTutoBtn{this, "closeSemiTutoBtn"};
  Link<Node> semiTutoObject{this, "semiTutoObject"};
  Link<CheckPopupTutorial> artifactTutorial{this, "artifactTutorial"};  // the first time that artifacts are shown

 private:
  struct Tab {
    Toggle* toggle;
    EquipTab tab;
    int empty;                                               // what to say when nothing is in it
  };
  std::array<Tab, 5> Tabs() const {
    return {{{filterEquip.get(), EquipTab::EQUIP, 16164}, {filterIgnition.get(), EquipTab::IGNITIONWEAPON, 905174},
             {filterAcceessory.get(), EquipTab::ACCESSORY, 38027}, {filterArtifact.get(), EquipTab::ARTIFACT, 63283},
             {filterEtc.get(), EquipTab::ETC, 63454}}};
  }
  std::array<Toggle*, 4> Ways() const {
    return {infoToggle.get(), enhanceToggle.get(), awakeToggle.get(), forgeToggle.get()};
  }
  // A list of pairs and not a lookup by mode, because AWAKE has two panels. ARTIFACT_AWAKE and
  // ARTIFACT_OPTION have none here; equipItemInfoUI stays visible for them.
  std::array<std::pair<EquipMode, Node*>, 6> GrowthPanels() const {
    return {{{ENHANCE, equipItemEnhanceUpUI.get()},
             {AWAKE, equipItemAwakeUI.get()},
             {AWAKE, ignitionWeaponAwakeUI.get()},
             {PROMOTE, equipItemPromoteUI.get()},
             {FORGE, equipItemForgeUI.get()},
             {ARTIFACT_ENHANCE, equipArtifactEnhanceUI.get()}}};
  }
  // Shows the panel that belongs to the mode and hides the rest. For AWAKE two panels match, so
  // the one that doesn't suit the item's group is ruled out by name: with an ignition weapon that
  // is equipItemAwakeUI, otherwise, and with no item, ignitionWeaponAwakeUI.
  void ShowGrowthPanel() {                                   // ignition weapons awaken in a way of their own
    auto& item = screen_.currentItem.Get();
    auto* other = item && GroupOf(item) == ItemEquipGroupType::IngnitionWeapon ? equipItemAwakeUI.get()
                                                                               : ignitionWeaponAwakeUI.get();
    for (auto& [of, panel] : GrowthPanels()) {
      bool shown = screen_.state == of && panel != other;
      panel->SetActive(shown);
      // Hidden panels aren't updated; they catch up here when their mode shows them.
      if (auto* growth = panel->Get<GrowthPanel>(); growth && shown) growth->UpdateUI();
    }
  }

  void InitPopupbox(Ref<PopupArg> given) override {
    PopupOf::InitPopupbox(given);
    // The wiring done by Start is still in place when the popup is used again, so only the state
    // has to be set anew.
    if (isRecycle) OpenFor();
  }
  void Start() override {
    for (auto& [mode, panel] : GrowthPanels()) if (auto* growth = panel->Get<GrowthPanel>()) growth->Init(screen_);
    equipItemInfoUI->Init(screen_);
    unitStatUI->Init(screen_);
    WireBag();
    WireButtons();
    WireDecomposition();
    screen_.state.Watch(this, [this](EquipMode) { ShowMode(); });
    screen_.currentItem.Changed().Subscribe(this, [this](auto& item) {
      Mark(item);
      ShowWays();
      // In AWAKE the right panel depends on the item as well as the mode, so a new choice may have
      // to swap the two.
      if (screen_.state == AWAKE) ShowGrowthPanel();
    });
    screen_.Changed.Subscribe(this, [this] { Reload(); });
    // While growing is set, changes from the server don't redraw the screen. The Changed event
    // above reloads it without that condition.
    ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, [this] { if (!screen_.growing) Reload(); });
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { autoEquipBtn->interactable = true; });  // for something better
    ZKUserInfo::my.OnChangeUnit.SubscribeMerged(this, [this](int) { if (!screen_.growing) screen_.Refresh(); });
    // Set ahead of OpenFor, so that a slot or a decomposition filter given as well replaces this
    // tab.
    if (arg->openFromClickedArtifactUnitInfo) screen_.filter.Set(EquipTab::ARTIFACT);
    if (arg->openFromClickedAccessoryInUnitInfo) screen_.filter.Set(EquipTab::ACCESSORY);
    OpenFor();
    FollowTutorial();
  }

  // What it was opened with
  void OpenFor() {
    auto& my = ZKUserInfo::my;
    screen_.state.Set(DEFAULT);
    screen_.currentItem.Set(nullptr);
    screen_.currentUnit.Force(arg->selectUnit ? arg->selectUnit : my.Units.empty() ? nullptr : my.Units[0]);
    // From here on later arguments win over earlier ones: a slot chooses the tab and perhaps an
    // item, an item UID replaces that item and opens its awakening, a decomposition filter
    // replaces the mode, and uiType has the last word on the mode. For the slot and the UID, -1
    // means that none was given.
    if (arg->slotType != -1) {
      auto slot = ItemEquipType(arg->slotType);
      // The tab comes before the item, because its watcher clears the choice and may pick the
      // first thing in the bag. The item set afterwards replaces that.
      screen_.filter.Set(ZKUserInfo::TabOf(slot));
      if (arg->selectUnit)
        screen_.currentItem.Set(ZKUserInfo::GetItemInfo(ExtendedHelper::GetEquipItemUID(*arg->selectUnit, slot)));
    }
    if (auto item = arg->itemUID != -1 ? ZKUserInfo::GetItemInfo(arg->itemUID) : nullptr) {
      screen_.currentItem.Set(item);
      screen_.state.Set(ModeOf(Way::Awake, item));
    }
    if (arg->decompfilter != EquipTab::NONE) {
      // The tab goes first so that ShowMode, which runs on the change of mode, can still replace
      // one that decomposition doesn't allow.
      screen_.filter.Set(arg->decompfilter);
      screen_.state.Set(DECOMPOSITION);
    }
    if (arg->uiType != DEFAULT) screen_.state.Set(arg->uiType);
    ShowSomething();
  }
  // Only DEFAULT fills an empty choice by itself; in the other modes nothing is chosen for the
  // player.
  void ShowSomething() { if (screen_.state == DEFAULT && !screen_.currentItem.Get()) ChooseFirst(); }

  // The bag -------------------------------------------------------------------------------------

  void WireBag() {
    // The tab is captured by value, since the array is a temporary that is gone after the loop.
    for (auto& tab : Tabs()) tab.toggle->clicked.Subscribe(this, [this, tab] { screen_.filter.Set(tab.tab); });
    // Leaves the choice alone in AWAKE and clears it otherwise. The bag is filled before
    // ShowSomething, because ChooseFirst takes its item from the filled list.
    screen_.filter.Changed().Subscribe(this, [this](EquipTab) {
      if (screen_.state != AWAKE) screen_.currentItem.Set(nullptr);
      FillBag();
      ShowSomething();
    });
    itemScrollView->selectItem.Changed().Subscribe(this, [this](std::int64_t uid) {
      if (uid) Chosen(ZKUserInfo::GetItemInfo(uid));
    });
    itemScrollView->OnItemListReplace.Subscribe(this, [this](int) { itemScrollView->ShowSelected(); });
    // Enables automatic equipping again only when another unit comes in. A fresh copy of the same
    // unit has the same UnitID and leaves the button as it was.
    screen_.currentUnit.Changed().Subscribe(this, [this](auto& unit) {
      auto before = std::exchange(itemScrollView->unit, unit);
      itemScrollView->Redraw();
      if (!before || !unit || before->UnitID != unit->UnitID) autoEquipBtn->interactable = true;
    });
  }
  // Shows the bag for the current tab and mode. The flag tells that the same bag is drawn once
  // more after a change, so that the player's place in it matters.
  void FillBag(bool again = false) {
    auto tab = screen_.filter.Get();
    auto mode = screen_.state.Get();
    for (auto& one : Tabs()) {
      one.toggle->isOn.Set(one.tab == tab);
      if (one.tab == tab) emptyInventoryText->SetStringID(one.empty);
    }
    auto bag = ZKUserInfo::GetBag(tab, mode);
    emptyInventoryText->node().SetActive(bag.empty());
    // The player may be looking further down. Only what has grown leads him to its new place.
    auto& listed = itemScrollView->GetItemDataList();
    auto uid = [](auto& item) { return item->ItemUID; };
    // A bag of 30 that lost one item, or still has the same 30 in the same order, is replaced
    // where the player stands. The same number in another order means that something moved, and
    // the list is filled from anew. The sizes need their own test, because equal is also false for
    // lists of different length.
    if (again && (bag.size() != listed.size() || std::ranges::equal(bag, listed, {}, uid, uid))) {
      itemScrollView->SetItemList(bag);
      itemScrollView->GetScrollRect().Refresh();
    } else itemScrollView->Fill(bag);
    // The flag is exchanged last, so it is only used up when artifacts are shown and the player
    // owns something. It belongs to the popup object and isn't reset by OpenFor.
    if (tab == EquipTab::ARTIFACT && !ZKUserInfo::my.Items.empty() && !std::exchange(artifactsExplained_, true))
      artifactTutorial->StartTutorial();
    objNewBoxItemIcon->SetActive(ZKUserInfo::OwnsBox());
    equipCount->node().SetActive(mode != DECOMPOSITION &&
                                 IsOneOf(tab, EquipTab::EQUIP, EquipTab::ACCESSORY, EquipTab::ARTIFACT));
    equipCount->SetText(ZKUserInfo::CurEquipItemCount(), ZKUserInfo::GetMaxInventory());
    autoEquipBtn->node().SetActive(mode == DEFAULT && tab != EquipTab::ETC);
  }
  void Mark(const Ref<ItemData>& item) {
    // Set silently, or the list would report the mark as a tap and Chosen would run again.
    itemScrollView->selectItem.SetSilently(item ? item->ItemUID : 0);
    itemScrollView->Redraw();
  }
  // The common end of a tap in the list, a tap on the unit's equipment and ChooseFirst. In
  // DECOMPOSITION the item is collected as material and never becomes the current one; a refused
  // item brings a notice instead.
  void Chosen(const Ref<ItemData>& item) {
    if (screen_.state == DECOMPOSITION) {
      Mark(nullptr);
      if (item && itemScrollView->SelectMaterial(item->ItemUID)) equipItemDecompositionUI->AddDecompositionItem({item});
      else if (item) ShowPush(NoMoreAtOnce, 1.5f, PushState::NORMAL);
      // The first collected item closes some of the tabs, so they are worked out again after each
      // tap.
      return ShowTabs();
    }
    screen_.currentItem.Set(item);
    if (!item) return;
    auto way = LookOf(screen_.state).way;
    // The mode follows the item. With ENHANCE open, an artifact that can grow leads to
    // ARTIFACT_ENHANCE, while an item with nothing left to enhance, or one for which
    // IsSelectUnitEquipItem holds, leads back to DEFAULT.
    if (DataManager::IsSelectUnitEquipItem(item) || !Grows(way, item)) screen_.state.Set(DEFAULT);
    else if (way != Info) screen_.state.Set(ModeOf(way, item));
  }
  void Reload() {
    auto& chosen = screen_.currentItem.Get();
    // Looked up again by UID, because the held item may be out of date. One that is gone, or of
    // which none is available, is no longer the choice.
    auto now = chosen ? ZKUserInfo::GetItemInfo(chosen->ItemUID) : nullptr;
    if (chosen && (!now || ExtendedHelper::GetAvailableCount(*now) == 0)) screen_.currentItem.Set(nullptr);
    screen_.Refresh();
    // Tested after Refresh. Gear that has just reached its highest enhancement, for instance, has
    // nothing left in ENHANCE and sends the screen to DEFAULT.
    if (auto& item = screen_.currentItem.Get(); item && !Grows(LookOf(screen_.state).way, item))
      screen_.state.Set(DEFAULT);
    auto gone = [](auto uid) { return !ZKUserInfo::GetItemInfo(uid); };
    // One missing material is enough for a full redraw: ShowMode empties the collected materials,
    // and in DECOMPOSITION the panel too, so that no vanished item stays in either.
    if (std::ranges::any_of(itemScrollView->selectMaterialItems, gone)) ShowMode(true);  // it was taken apart
    else FillBag(true);
  }

  // Modes ---------------------------------------------------------------------------------------

  static const Look& LookOf(EquipMode mode) { return *std::ranges::find(looks, mode, &Look::mode); }

  void ShowMode(bool again = false) {
    auto mode = screen_.state.Get();
    bool apart = mode == DECOMPOSITION;
    barName->SetStringID(LookOf(mode).title);
    selectToggleTitle->node().SetActive(!apart);
    if (!apart) selectToggleTitle->SetStringID(LookOf(mode).panel);
    itemScrollView->selectsMany = apart;
    // Has to happen before ShowTabs, which decides by whether materials are collected.
    itemScrollView->ClearMaterials();
    if (apart) {
      equipItemDecompositionUI->Clear();
      screen_.currentItem.Set(nullptr);
      // These two tabs have nothing to offer for decomposition. Changing the tab here also fills
      // the bag through its watcher.
      if (IsOneOf(screen_.filter.Get(), EquipTab::ETC, EquipTab::IGNITIONWEAPON)) screen_.filter.Set(EquipTab::EQUIP);
    }
    ShowTabs();
    ShowGrowthPanel();
    equipItemDecompositionUI->node().SetActive(apart);
    equipItemInfoUI->node().SetActive(IsOneOf(mode, DEFAULT, ARTIFACT_AWAKE, ARTIFACT_OPTION));
    unitStatUI->node().SetActive(!apart);
    decompositionBtn->node().SetActive(!apart);
    semiTutoBtn->node().SetActive(!apart);
    ShowWays();
    FillBag(again);
  }
  void ShowTabs() {                                          // artifacts can join what is taken apart already
    auto mode = screen_.state.Get();
    bool none = itemScrollView->selectMaterialItems.empty();
    for (auto& tab : Tabs()) {
      // With nothing collected, gear, accessories and artifacts can be opened; after the first
      // material only artifacts can. In modes other than DEFAULT and DECOMPOSITION the line below
      // closes all tabs.
      bool apart = tab.tab == EquipTab::ARTIFACT || (none && IsOneOf(tab.tab, EquipTab::EQUIP, EquipTab::ACCESSORY));
      tab.toggle->interactable = mode == DEFAULT || (mode == DECOMPOSITION && apart);
    }
  }
  void ShowWays() {
    auto& item = screen_.currentItem.Get();
    bool wearable = item && ExtendedHelper::IsEquipItem(item);
    tier3Bg->SetActive(IsFinest(item));
    btnGroup->SetActive(wearable);
    if (!wearable) return;
    auto open = LookOf(screen_.state).way;
    for (int way = Info; way <= Forge; ++way) {
      auto* toggle = Ways()[std::size_t(way)];
      // Which button is lit depends on the mode alone, and whether it can be pressed on the item
      // alone.
      toggle->isOn.Set(way == open);
      toggle->interactable = Opens(Way(way), item);
    }
    // DECOMPOSITION has no button, and its -1 would be far out of range once cast.
    if (open != NoWay) wayMark_.MoveTo(*Ways()[std::size_t(open)]);
    auto group = GroupOf(item);
    auto& names = group == ItemEquipGroupType::Artifact    ? ofArtifacts
                  : group == ItemEquipGroupType::Accessory ? ofAccessories
                                                           : ofGear;
    // Starts at 0 for Enhance and not for Info, whose button keeps its text.
    int way = 0;
    for (auto* name : {&enhanceName, &awakeName, &forgeName}) (*name)->SetStringID(names[std::size_t(way++)]);
  }

  void WireButtons() {
    for (int way = Info; way <= Forge; ++way)
      Ways()[std::size_t(way)]->clicked.Subscribe(this, [this, way] {
        // The item is read when the button is pressed, so the same button leads an artifact and a
        // weapon to different modes.
        if (auto& item = screen_.currentItem.Get()) screen_.state.Set(ModeOf(Way(way), item));
      });
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    decompositionBtn->clicked.Subscribe(this, [this] { screen_.state.Set(DECOMPOSITION); });
    autoEquipBtn->clicked.SubscribeFirst(1, this, [this] { AutoEquip(); });
    equipItemInfoUI->Worn.Subscribe(this, [this] { autoEquipBtn->interactable = true; });
    unitStatUI->OnSelectEquipItem.Subscribe(this, [this](std::int64_t uid) {
      auto item = ZKUserInfo::GetItemInfo(uid);
      // The tab is changed before the choice, since its watcher would otherwise clear the item
      // just chosen.
      if (item) screen_.filter.Set(ZKUserInfo::TabOf(ExtendedHelper::GetItemEquipType(item->ItemType)));
      Chosen(item);
    });
    help_.Wire(*this, *semiTutoBtn, *closeSemiTutoBtn);
    semiTutoBtn->clicked.Subscribe(this, [this] {            // it explains the first thing
      screen_.state.Set(DEFAULT);
      // An empty tab would leave nothing to explain, so the gear tab is opened instead.
      if (itemScrollView->GetItemDataList().empty()) screen_.filter.Set(EquipTab::EQUIP);
      ChooseFirst();
    });
  }
  void ChooseFirst() {
    if (auto& bag = itemScrollView->GetItemDataList(); !bag.empty()) Chosen(bag[0]);
  }
  void AutoEquip() {
    auto& unit = screen_.currentUnit.Get();
    // The tutorial calls this without a click, so the state of the button has to be tested here
    // too.
    if (!unit || !autoEquipBtn->interactable) return;
    auto best = ZKUserInfo::AutoEquipped(*unit);
    // Compares each equipment slot of the proposed unit with the present one. If all are equal no
    // request is sent, but the button is still disabled below.
    bool same = std::ranges::all_of(ExtendedHelper::equipFields<UnitData>,
                                    [&](auto slot) { return (*best).*slot == (*unit).*slot; });
    autoEquipBtn->interactable = false;                      // until the unit or its equipment is another
    if (!same) Run(Wear(best));
  }
  Task<> Wear(Ref<UnitData> best) {
    // On success the button stays off until a result from the server, another unit or a change
    // made in the info panel enables it. A failure brings none of these, so it is enabled here.
    if (co_await asked_.Send(UnitItemMountsReq(best)) != Errors::S_OK) autoEquipBtn->interactable = true;
  }

  void WireDecomposition() {
    auto& panel = *equipItemDecompositionUI;
    // The list and the panel each keep what is collected, so a change in one has to be passed to
    // the other: here from list to panel, and on a cancel from panel to list.
    panel.OnAllSelect.Subscribe(this, [this](ItemRarity rarity) {
      equipItemDecompositionUI->AddDecompositionItem(itemScrollView->SelectAllOf(rarity));
      ShowTabs();
    });
    panel.OnCancleDecomposition.Subscribe(this, [this](std::int64_t uid) {
      itemScrollView->CancelMaterial(uid);
      ShowTabs();
    });
    panel.Done.Subscribe(this, [this] {
      itemScrollView->ClearMaterials();
      ShowTabs();
      FillBag(true);
    });
  }

  // Each press undoes one layer: first the help, then the mode, and only from DEFAULT does the
  // popup close, unless a tutorial is playing.
  void PressBackButton() override {
    if (help_.TakesBackKey()) return;
    if (screen_.state != DEFAULT) return screen_.state.Set(DEFAULT);
    if (!Managers::TutorialPlays()) Close();
  }
  void FollowTutorial() {
    Managers::Get<PlayingTutorial>().OnDispatchTutorial.Subscribe(this, [this](const TutorialEvent& event) {
      switch (event.tutorialEventType) {
        case TutorialEventType::TutorialEquipInfoOpen:
          // The mode is set before the tab, because the tab's watcher chooses a first item only in
          // DEFAULT.
          screen_.state.Set(DEFAULT);
          return screen_.filter.Set(EquipTab::EQUIP);
        case TutorialEventType::TutorialEquipInfo: return AutoEquip();
        case TutorialEventType::TutorialEquipInfoSelectItem: return ChooseFirst();
        case TutorialEventType::TutorialEquipInfoUpgrade: return enhanceToggle->Click();
        case TutorialEventType::TutorialEquipInfoTranscend: return awakeToggle->Click();
        default: return;
      }
    });
  }

  EquipSelection screen_;
  TabMark wayMark_;
  bool artifactsExplained_ = false;
  // Members are initialized in the order of declaration, so this and the guard below have to stay
  // after the links that they are given.
  HelpOverlay help_{semiTutoObject};
  RequestGuard asked_{autoEquipBtn};
};

static const RegisteredPopup<PopupEquipInfo> registered("PopupEquipInfo", {
    .reused = true, .staysCurrent = true, .content = ContentsOpenType::Inventory,
    .example = Examples::Of<PBEquipInfo>([](auto&) {})});

}  // namespace
