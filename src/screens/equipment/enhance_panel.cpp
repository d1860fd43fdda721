// Enhancing, awakening and promoting a piece of equipment by one step.
#include "core/notices.hpp"
#include "model/popups/equipment.hpp"
#include "model/rules/items.hpp"
#include "screens/equipment/awaken_steps.hpp"
#include "screens/equipment/growth_panel.hpp"
#include "state/equipment/artifacts.hpp"
#include "state/equipment/enhancing.hpp"
#include "state/equipment/growth_costs.hpp"
#include "state/equipment/item_stats.hpp"
#include "state/equipment/materials.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/units/units.hpp"
#include "ui/items/fixed_enhancement.hpp"
#include "ui/items/option_stats.hpp"
#include "ui/text/game_texts.hpp"

using namespace Defines;
using Define::EEQUIP_RESULT_TYPE, Define::EPOPUP_TYPE;

constexpr int UncertainSteps = 77842, NoPromotionYet = 78175;

// The step from one level to the next, and what it does to the main stat.
class LevelPanel : public GrowthPanel {
 public:
  Link<ZWTMPro> preEnhanceText{this, "preEnhanceText"}, nextEnhanceText{this, "nextEnhanceText"};
  MainStatChange stat{this};
  Link<ZWTMPro> enhanceSuccessPer{this, "enhanceSuccessPer"};

 protected:
  // Loads the step into step_, then fills in the levels, the odds and the main stat. A derived
  // Draw has to call it first and stop on false, because ShowCost and the panels' own code read
  // step_ without testing it.
  bool DrawStep(const Ref<ItemData>& item) {                 // false: there is none, and the panel goes
    step_ = DataManager::GetEnhanceScriptInfo(*item);
    // Without a row, or at the highest level, the screen goes back to DEFAULT before any text is
    // set, so no level beyond the last is displayed.
    if (!step_ || DataManager::IsMaxEquipEnhance(item)) return Leave(), false;
    preEnhanceText->SetText(item->enhance);
    // An item at level 4 shows 4 and 5 here, and the main stat below is worked out for the same
    // level 5.
    nextEnhanceText->SetText(item->enhance + 1);
    // The odds are asked for with the item's UID as well as the step, so this text need not equal
    // the row's successRatio1000000.
    enhanceSuccessPer->SetText(Percent(DataManager::GetEnhanceOdds(*step_, item->ItemUID)));
    stat.Show(*item, item->enhance + 1);
    return true;
  }
  // Call it only after DrawStep returned true, as step_ is dereferenced unchecked. It also draws
  // the prices, so a panel that skips it would keep the cost of the item before.
  bool ShowCost() { return cost.Show(DataManager::GetEnhanceCost(*step_)); }  // whether the player can pay it
  // Replaced at each DrawStep, and null if the item has no further row. It outlives the draw so
  // that click handlers can read the step on display.
  Ref<EquipEnhanceInfoScript> step_;
};

// The delay button tries one level and Grow handles its answer; the other three buttons only open
// popups or the fixed enhancement. Draw decides which of them suit the item's group and purse.
class EquipItemEnhanceUpUI final : public LevelPanel {
 public:
  Link<Node> failNotice{this, "failNotice"};                 // a failure can take a level away
  Link<Button> autoEnhanceBtn{this, "autoEnhanceBtn"}, fixEnhanceBtn{this, "fixEnhanceBtn"},
      appointedEnhanceBtn{this, "appointedEnhanceBtn"};

 private:
  void Start() override {
    GrowthPanel::Start();
    autoEnhanceBtn->clicked.SubscribeFirst(
        0.5, this, [this] { OpenFor<PBEquipAutoEnhance>(EPOPUP_TYPE::PopupEquipAutoEnhance, item_); });
    appointedEnhanceBtn->clicked.SubscribeFirst(0.5, this, [this] {
      if (!step_ || step_->successRatio1000000 != 1'000'000) ShowPush(UncertainSteps);
      OpenFor<PBEquipAppointedEnhance>(EPOPUP_TYPE::PopupEquipAppointedEnhance, item_);
    });
    fixEnhanceBtn->clicked.SubscribeFirst(0.5, this, [this] { OpenFixedEnhancement(item_); });
  }

  void Draw(const Ref<ItemData>& item, const ItemInfoScript&) override {
    if (!DrawStep(item)) return;
    bool payable = ShowCost();
    bool accessory = step_->equipGroup == ItemEquipGroupType::Accessory;
    // Any chance above zero shows the warning: a decline ratio of 1 does, 0 hides it.
    failNotice->SetActive(step_->declineRatio1000000 > 0);
    for (auto* button : {&delayButton, &autoEnhanceBtn}) (*button)->interactable = payable;
    // This button needs a certain step as well as the price. At 999,999 in a million it stays off
    // even for a player who can pay.
    appointedEnhanceBtn->interactable = payable && step_->successRatio1000000 == 1'000'000;
    // Accessories get the appointed button and no automatic one, IngnitionWeapon gets both, and
    // other groups get the automatic one alone.
    autoEnhanceBtn->node().SetActive(!accessory);
    appointedEnhanceBtn->node().SetActive(accessory || step_->equipGroup == ItemEquipGroupType::IngnitionWeapon);
    fixEnhanceBtn->node().SetActive(ZKUserInfo::CheckOwnFixEnhanceItem(*item));
  }
  // Sends a single try and turns the server's verdict into a result popup. Each way out ends in
  // ShowResult or ReactiveUI.
  Task<> Grow(Ref<ItemData> item) override {
    auto answer = co_await asked_.Send(EquipEnhanceReq(item->ItemUID));
    // A refused request has no outcome to show, so the panel is only released and refreshed.
    if (answer != Errors::S_OK) co_return ReactiveUI();
    switch (answer->success) {
      case EquipEnhanceState::Success:
        co_return co_await ShowResult(
            ResultOf(answer->resultItem, answer->addDatas, EEQUIP_RESULT_TYPE::SUCCESS, 16375));
      case EquipEnhanceState::Fail:
        co_return co_await ShowResult(ResultOf(answer->resultItem, answer->addDatas, EEQUIP_RESULT_TYPE::FAIL, 16376));
      // The one outcome with a second notice; the other two leave it at the default of -1.
      case EquipEnhanceState::Decline:
        co_return co_await ShowResult(
            ResultOf(answer->resultItem, answer->addDatas, EEQUIP_RESULT_TYPE::BIGFAIL, 16377, 18873));
      // A state not listed above must still end the try, or growing would stay set from the press.
      default: ReactiveUI();
    }
  }
};

// Its steps open random options; the answer shows them itself.
class EquipArtifactEnhanceUI final : public LevelPanel {
 public:
  Link<EquipItemArtifactOptionUI> artifactOptionUI{this, "artifactOptionUI"};
  Link<Button> appointedEnhanceBtn{this, "appointedEnhanceBtn"}, infoButton{this, "infoButton"};
  Link<Button> equipUnitBtn{this, "equipUnitBtn"};           // leads to the unit that wears it
  Link<Image> equipUnitImage{this, "equipUnitImage"};

 private:
  void Start() override {
    GrowthPanel::Start();
    appointedEnhanceBtn->clicked.SubscribeFirst(
        0.5, this, [this] { OpenFor<PBEquipArtifactEnhance>(EPOPUP_TYPE::PopupEquipArtifactEnhance, item_); });
    infoButton->clicked.SubscribeFirst(
        0.5, this, [this] { OpenFor<PBArtifactRandStatList>(EPOPUP_TYPE::PopupArtifactRandStatList, item_); });
    // The wearer is looked up again at the click, so a change since the last draw is respected.
    // With no wearer the current unit stays as it is.
    equipUnitBtn->clicked.SubscribeFirst(0.5, this, [this] {
      if (auto wearer = Wearer()) screen_->currentUnit.Set(wearer);
    });
  }
  // Null when the item has no artifact data, when equipUnitID is 0 or less, or when the unit isn't
  // found. Draw hides the button for all three.
  Ref<UnitData> Wearer() const {
    auto artifact = ZKUserInfo::GetArtifactDataByItemUID(item_->ItemUID);
    return artifact && artifact->equipUnitID > 0 ? ZKUserInfo::GetUnitInfo(artifact->equipUnitID) : nullptr;
  }
  void Draw(const Ref<ItemData>& item, const ItemInfoScript&) override {
    if (!DrawStep(item)) return;
    artifactOptionUI->Init(item->ItemType, item->ItemUID);
    auto wearer = Wearer();
    equipUnitBtn->node().SetActive(bool(wearer));
    // The icon needs the wearer's UnitID, so it is loaded only if there is one. Draw can't wait,
    // so the loading is started and left to run.
    if (wearer) Run(Icons::GetBattleSkillIconImage(equipUnitImage, wearer->UnitID, SkillType::FriendShip, "_b"));
    bool payable = ShowCost();
    // Only the price counts here; a step needn't be certain for the appointed button as it must
    // for other equipment.
    for (auto* button : {&delayButton, &appointedEnhanceBtn}) (*button)->interactable = payable;
  }
  // The request names the level to reach, so an item at 4 asks for 5. Whatever the answer, no
  // result popup follows: ReactiveUI releases the panel, and the redraw shows the options.
  Task<> Grow(Ref<ItemData> item) override {
    co_await asked_.Send(ArtifactEnhanceReq(item->ItemUID, item->enhance + 1));
    ReactiveUI();
  }
};

// Awakens an item by one step once it has been enhanced far enough. Draw finds the step's row and
// shows either the level still needed or the buttons; Grow makes the try.
class EquipItemTranscendUI final : public GrowthPanel {
 public:
  Link<Image> beforeTranscendObj{this, "beforeTranscendObj"};  // a star for each awakening, with the next one
  Link<AwakeStatDescUI> awakeOrigin{this, "awakeOrigin"};      // copied for each option
  Link<ZWTMPro> conditionText{this, "conditionText"};          // how far it must be enhanced first
  Link<Button> appointedAwakenBtn{this, "appointedAwakenBtn"}, fixAwakenBtn{this, "fixAwakenBtn"},
      awakeInfoBtn{this, "awakeInfoBtn"};
  Link<AwakenStatInfoUI> awakenStatInfoUI{this, "awakenStatInfoUI"};  // the options at each awakening

 private:
  void Start() override {
    GrowthPanel::Start();
    appointedAwakenBtn->clicked.SubscribeFirst(
        0.5, this, [this] { OpenFor<PBEquipAppointedAwaken>(EPOPUP_TYPE::PopupEquipAppointedAwaken, item_); });
    fixAwakenBtn->clicked.SubscribeFirst(0.5, this, [this] { ChooseSureStone(); });
    awakeInfoBtn->clicked.Subscribe(this, [this] { if (item_) awakenStatInfoUI->Init(item_); });
  }
  void ChooseSureStone() {  // even if there is one only: it may need a higher level first
    auto arg = New<PBEquipFixAwakenUISelect>();
    arg->selectItemData = item_;
    arg->itemList = ZKUserInfo::GetItemListForFixedAwaken(*item_);
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEquipFixAwakenSelect, arg);
  }
  // Leaves at the highest awakening. Below it, stars and options are drawn even if no row is
  // found, since they depend only on the item and its rarity.
  void Draw(const Ref<ItemData>& item, const ItemInfoScript& row) override {
    awakenStatInfoUI->StayFor(*item);
    if (DataManager::IsMaxEquipAwake(item)) return Leave();
    auto group = ExtendedHelper::GetItemEquipGroupType(item->ItemType);
    // Rows are keyed by the awakening they start from: an item at 2 uses the row with awake 2 to
    // reach 3. Group and rarity must match too.
    auto step = Tables().EquipAwakeInfo.Find(
        [&](auto& step) { return step.awake == item->awake && step.equipGroup == group && step.rarity == row.rarity; });
    ShowStars(item->awake + 1, int(row.rarity));
    ShowAwakeOptions(options_, *item, item->awake, item->awake + 1);
    fixAwakenBtn->node().SetActive(ZKUserInfo::CheckOwnFixAwakenItem(*item));
    // With a condition of 15, an item at 14 sees the number 15 and no buttons; at 15 the text goes
    // and the buttons come. Without a row both are hidden.
    bool ready = step && item->enhance >= step->enhanceCondition;
    conditionText->node().SetActive(step && !ready);
    for (auto* button : {&delayButton, &appointedAwakenBtn}) (*button)->node().SetActive(ready);
    // Everything below reads the row, so this test has to stay ahead of it.
    if (!step) return;
    conditionText->SetText(step->enhanceCondition);
    // The price is shown before the item is ready too, so the player can gather materials early.
    // The tier is passed because it can add a material of its own.
    bool payable = cost.Show(DataManager::GetAwakenCost(*step, row.itemTier));
    for (auto* button : {&delayButton, &appointedAwakenBtn}) (*button)->interactable = payable;
  }
  // Old stars go first, or they would pile up with each draw. The last one is the awakening to
  // come and is larger: a count of 3 gives M, M, L.
  void ShowStars(int count, int rarity) {
    stars_.Clear();
    for (int i = 1; i <= count; ++i)
      Run(Icons::LoadWeaponGradeIconAsync(&stars_.Add(), rarity,
                                          i == count ? Icons::GradeSize::L : Icons::GradeSize::M));
  }
  // Asks for the next awakening by number and shows what came of it. An error skips the popup and
  // only releases the panel.
  Task<> Grow(Ref<ItemData> item) override {
    auto answer = co_await asked_.Send(EquipAwakenReq(item->ItemUID, item->awake + 1));
    if (answer != Errors::S_OK) co_return ReactiveUI();
    // Whatever is neither Success nor Decline is shown as a plain failure, unlike enhancing, where
    // an unknown state gives no popup.
    bool success = answer->success == EquipAwakenState::Success, decline = answer->success == EquipAwakenState::Decline;
    auto result = success   ? ResultOf(answer->resultItem, answer->addDatas, EEQUIP_RESULT_TYPE::SUCCESS, 16373)
                  : decline ? ResultOf(answer->resultItem, answer->addDatas, EEQUIP_RESULT_TYPE::BIGFAIL, 25393, 25394)
                            : ResultOf(answer->resultItem, answer->addDatas, EEQUIP_RESULT_TYPE::FAIL, 16374);
    // Set on success alone; a failed or declined try keeps the popup's default upgradeType.
    if (success) result->upgradeType = Define::EquipUpgradeType::GlobalAwaken;
    co_await ShowResult(result);
  }
  // These come after the links they copy, because members are initialised in the order of their
  // declaration.
  Copies<Image> stars_{beforeTranscendObj};
  Copies<AwakeStatDescUI> options_{awakeOrigin};
};

// Accessories rise to the next rarity once they can't be enhanced any further.
class EquipItemPromoteUI final : public GrowthPanel {
 public:
  Link<ZWTMPro> prePromoteText{this, "prePromoteText"}, nextPromoteText{this, "nextPromoteText"},
      enhanceSuccessPer{this, "enhanceSuccessPer"};
  Link<Button> showSetOption{this, "showSetOption"};

 private:
  void Start() override {
    GrowthPanel::Start();
    showSetOption->clicked.SubscribeFirst(1, this, [this] {
      auto arg = New<PBEquipAccessorySetOptionViewer>();
      arg->itemData = item_;
      arg->unitData = screen_->currentUnit;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEquipAccessorySetOptionViewer, arg);
    });
  }
  // Draws the rarity before and after, then the price and odds from the row of the item's set. The
  // button depends on the price only; whether the item is ready is checked at the press.
  void Draw(const Ref<ItemData>&, const ItemInfoScript& row) override {
    prePromoteText->SetPlain(GameTexts::GetEquipItemRarityToString(int(row.rarity), int(row.itemTier)));
    // The next name is built with tier 0: rarity 3 of tier 2 is followed by rarity 4 of tier 0.
    nextPromoteText->SetPlain(GameTexts::GetEquipItemRarityToString(int(row.rarity) + 1, 0));
    auto step = Tables().AccessoryFusionMaterial.Find(&AccessoryFusionMaterialScript::accessorySetID, row.setID);
    // Without a row the test stops at step, so no price is drawn and the button is off; the odds
    // then read 0.0.
    delayButton->interactable =
        step &&
        cost.Show({{step->materialType, step->materialCount}, {step->materialType2, step->materialCount2}}, step->gold);
    enhanceSuccessPer->SetText(Percent(step ? step->successRatio1000000 : 0));
  }
  // True refuses the press. No item refuses silently; one that can still be enhanced, or already
  // has the highest rarity, also brings a notice.
  bool CheckErrorWhenPressButton() override {
    if (!item_) return true;
    bool ready = DataManager::IsMaxEquipEnhance(item_) && !DataManager::IsHighestItemAccRarity(item_);
    if (!ready) ShowPush(NoPromotionYet);
    return !ready;
  }
  Task<> Grow(Ref<ItemData> item) override {
    auto answer = co_await asked_.Send(AccessoryFusionReq(item->ItemUID));
    // The qualified call passes by the override below, which would leave the panel. After an error
    // the player can try again at once.
    if (answer != Errors::S_OK) co_return GrowthPanel::ReactiveUI();  // and stays
    co_await ShowResult(ResultOf(answer->resultAccessory, answer->changeData, EEQUIP_RESULT_TYPE::SUCCESS, 38181));
  }
  // Refreshing comes before leaving, so growing is already cleared and Changed has fired when the
  // screen switches to DEFAULT.
  void ReactiveUI() override {
    GrowthPanel::ReactiveUI();
    Leave();
  }
};

// Nothing uses these objects by name; they exist for the registration their constructors do. The
// string is separate from the type, so renaming a class doesn't change it.
static const Registered<EquipItemEnhanceUpUI> enhance("EquipItemEnhanceUpUI");
static const Registered<EquipArtifactEnhanceUI> artifact("EquipArtifactEnhanceUI");
static const Registered<EquipItemTranscendUI> transcend("EquipItemTranscendUI");
static const Registered<EquipItemPromoteUI> promote("EquipItemPromoteUI");
