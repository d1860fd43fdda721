// Ignition weapons: each of them with those who wear it, what a collection of them brings, and their fusion.
#include "core/tutorial.hpp"
#include "model/popups/equipment.hpp"
#include "scenes/tutorial/check_popup_tutorial.hpp"
#include "scenes/tutorial/help_overlay.hpp"
#include "scenes/tutorial/tutorial_manager.hpp"
#include "screens/equipment/ignition_collection.hpp"
#include "screens/equipment/ignition_fusion.hpp"
#include "screens/equipment/ignition_info.hpp"
#include "screens/equipment/ignition_inventory.hpp"
#include "state/equipment/ignition.hpp"
#include "state/items/items.hpp"
#include "state/story/tutorials.hpp"
#include "state/user_info.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/rarity_tabs.hpp"
#include "ui/widgets/tab_choice.hpp"

namespace {

// Three tabs share one rarity choice. Fill decides which panels are visible and loads them when
// the tab or the rarity changes; Refresh updates what is already there when the player's data
// changes.
class PopupIgnitionInfo final : public PopupOf<PBIgnitionInfo> {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, semiTutoBtn{this, "semiTutoBtn"}, closeSemiTutoBtn{this, "closeSemiTutoBtn"};
  Link<Node> semiTutoObject{this, "semiTutoObject"};
  Link<CheckPopupTutorial> checkPopupTutorial{this, "checkPopupTutorial"};
  Link<Toggle> infoToggle{this, "infoToggle"}, collectionToggle{this, "collectionToggle"},
      fusionToggle{this, "fusionToggle"};
  Link<ZWTMPro> ignitionCountText{this, "ignitionCountText"};  // the player's, and how many there are
  Link<RarityTabs> rarityTabs{this, "rarityTabs"};             // hold for all three
  Link<IgnitionInventoryUI> inventoryUI{this, "inventoryUI"};
  Link<IgnitionInfoUI> ignitionInfoUI{this, "ignitionInfoUI"};
  Link<IgnitionCollectionUI> ignitionCollectionUI{this, "ignitionCollectionUI"};
  Link<IgnitionFusionUI> ignitionFusionUI{this, "ignitionFusionUI"};

 private:
  enum class Tab { Info, Collection, Fusion };

  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    help_.Wire(*this, *semiTutoBtn, *closeSemiTutoBtn);
    semiTutoBtn->clicked.Subscribe(this, [this] { infoToggle->isOn.Set(true); });
    ShowCount();
    ignitionInfoUI->Init(screen_);
    // The info panel learns of the chosen weapon through this value, so the link is made before
    // OpenFor or the tutorial selects one.
    inventoryUI->currentItem.Changed().Subscribe(this, [this](auto& weapon) { ignitionInfoUI->Show(weapon); });
    rarityTabs->currentTabRarity.Changed().Subscribe(this, [this](auto) { Fill(); });
    FollowChoice<Tab>(this, {{infoToggle, Tab::Info}, {collectionToggle, Tab::Collection}, {fusionToggle, Tab::Fusion}},
                      Tab::Info, [this](Tab tab) {
                        // Stored before Fill, which reads the tab from here; a change of rarity
                        // calls Fill too and has no tab to pass.
                        currentTab = tab;
                        Fill();
                      });
    screen_.Changed.Subscribe(this, [this] { Refresh(); });
    // While growing is set, the new data is already in the player's state but its result hasn't
    // been seen, so the popup keeps the old values. Changed, above, refreshes without that test.
    ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, [this] {
      if (!screen_.growing) Refresh();
    });
    if (!ZKUserInfo::my.Items.empty()) checkPopupTutorial->StartTutorial();
    // During an uncleared tutorial the weapon from the argument isn't opened, because the
    // tutorial's own steps make the choices.
    if (ZKUserInfo::CheckTutorialClearList(IgnitionInfoTutorialID) || !Managers::TutorialPlays()) OpenFor();
    else FollowTutorial();
  }

  void Fill() {
    auto tab = currentTab;
    auto rarity = rarityTabs->currentTabRarity.Get();
    // The bag serves both the info and the collection tab; fusion has its own content and hides
    // it.
    inventoryUI->node().SetActive(tab != Tab::Fusion);
    ignitionInfoUI->node().SetActive(tab == Tab::Info);
    ignitionCollectionUI->node().SetActive(tab == Tab::Collection);
    ignitionFusionUI->node().SetActive(tab == Tab::Fusion);
    // Hidden panels aren't loaded. That loses nothing when the rarity changes, since switching
    // tabs comes through here again with the current rarity.
    if (tab == Tab::Fusion) ignitionFusionUI->Init(rarity);
    else inventoryUI->Fill(rarity);
    if (tab == Tab::Collection) ignitionCollectionUI->Init(rarity);
  }
  void Refresh() {
    ShowCount();
    inventoryUI->UpdateUI();
    auto& weapon = inventoryUI->currentItem.Get();
    if (!weapon) return;
    // Looked up by type, because the weapon chosen in the list may be one that the player doesn't
    // own; then this is null.
    auto held = ZKUserInfo::GetItemInfoByItemType(weapon->ItemType);
    if (held && !screen_.currentItem.Get()) return ignitionInfoUI->Show(weapon);  // it has just become his
    // A null is passed on as well, so the panels don't go on working with an item that is no
    // longer held.
    screen_.currentItem.Force(held);
    ignitionInfoUI->UpdateUI();
  }
  void ShowCount() {
    ignitionCountText->SetText(ZKUserInfo::GetIgnitionItem().size(), DataManager::GetIgnitionItemList().size());
  }

  // The weapon that a unit wears, or one that is made for him
  void OpenFor() {
    // A worn weapon wins over the one named in the argument. A unit whose weapon isn't found among
    // the player's items falls back to ignitionItemType, and if that is 0 nothing is selected.
    auto worn = arg->unitData ? ZKUserInfo::GetItemInfo(arg->unitData->ignitionWeapon) : nullptr;
    int unit = arg->unitData ? arg->unitData->UnitID : arg->unitID;
    auto weapon = worn ? worn->ItemType : arg->ignitionItemType;
    if (weapon > 0) inventoryUI->SelectItem(weapon);
    // The unit list opens for the wearer of a worn weapon, or for a unit given by id alone. For a
    // given unit that wears none it stays shut.
    if (unit > 0 && (worn || !arg->unitData)) ignitionInfoUI->descUI->unitListUI->SetActiveUnitListUI(true, unit);
  }

  // Each step works the same toggles that the player would press, so the usual handlers do the
  // rest. Steps of other tutorials fall through to the default.
  void FollowTutorial() {
    Managers::Get<PlayingTutorial>().OnDispatchTutorial.Subscribe(this, [this](const TutorialEvent& event) {
      switch (event.tutorialEventType) {
        case TutorialEventType::TutorialIgnitionInfoOpen:
          // The list can be empty, and then there is no first item to select.
          if (auto* first = inventoryUI->scrollView->GetFirstItem()) inventoryUI->SelectItem(first->Info->ItemType);
          return;
        case TutorialEventType::TutorialIgnitionLegendarySelect: return rarityTabs->LegendToggle->isOn.Set(true);
        case TutorialEventType::TutorialIgnitionRetentionEffect: return collectionToggle->isOn.Set(true);
        case TutorialEventType::TutorialIgnitionUpgrade: return ignitionInfoUI->enhanceToggle->Click();
        case TutorialEventType::TutorialIgnitionTranscend: return ignitionInfoUI->awakeToggle->Click();
        default: return;
      }
    });
  }
  // The close button comes here too. The help overlay is asked first, so one press shuts the help
  // and not the popup; while a tutorial plays, the popup can't be closed this way.
  void PressBackButton() override {
    if (!help_.TakesBackKey() && !Managers::TutorialPlays()) Close();
  }

  Tab currentTab = Tab::Info;
  EquipSelection screen_;
  HelpOverlay help_{semiTutoObject};
};

static const RegisteredPopup<PopupIgnitionInfo> registered(
    "PopupIgnitionInfo", {.example = Examples::Of<PBIgnitionInfo>([](auto&) {})});

}  // namespace
