// An artifact reaches the next rarity, or hands its options on to another one.
#include "core/notices.hpp"
#include "model/popups/equipment.hpp"
#include "screens/equipment/artifact_options.hpp"
#include "screens/equipment/growth_panel.hpp"
#include "state/equipment/artifacts.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/items/pick_one.hpp"
#include "ui/items/stat_desc_basic_ui.hpp"
#include "ui/popup/examples.hpp"

using namespace Defines;
using Define::EEQUIP_RESULT_TYPE, Define::EPOPUP_TYPE;

namespace {

// Shared by growth and by handing on. There are no additional items to report, so null is passed
// for them, and the part about a failure's reward is switched off for either outcome.
void ShowResult(const Ref<ItemData>& item, bool success, int notice) {
  auto result = ResultOf(item, nullptr, success ? EEQUIP_RESULT_TYPE::SUCCESS : EEQUIP_RESULT_TYPE::FAIL, notice);
  result->showFaileReward = false;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEquipItemResult, result);
}

// The next rarity -------------------------------------------------------------------------------

// What is ticked stays as it is, for a price. Each failure makes the next try more likely.
class PopupArtifactGrow final : public PopupOf<PBPopupArtifactGrow> {
 public:
  ItemHead head{this};
  CostView cost{this};
  Link<EquipItemArtifactToggleUI> artifactOptionUI{this, "artifactOptionUI"};
  Link<ZWTMPro> growSuccessPer{this, "growSuccessPer"};
  Link<Button> closeBtn{this, "closeBtn"}, gradBtn{this, "gradBtn"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { Close(); });
    gradBtn->clicked.SubscribeFirst(1, this, [this] { Run(Grow()); });
    artifactOptionUI->Toggled.Subscribe(this, [this](int) { ShowCost(); });
    if (!arg->itemData) return Close();
    // Stands after the null check because ShowCost reads itemData. The price and the odds are
    // drawn again when the player's data changes, not just when an option is ticked.
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { ShowCost(); });
    UpdateUI();
  }
  void UpdateUI() {
    head.Show(arg->itemData);
    artifactOptionUI->Init(*arg->itemData);
    ShowCost();
  }
  // Ticks on 2 and 4 give {0, 2, 4}. Both the price and the request are made from this list, so
  // what is shown as the cost covers the same options that are sent.
  std::vector<int> Places() const {                          // 0 is the growth itself
    auto places = artifactOptionUI->Ticked();
    places.insert(places.begin(), 0);
    return places;
  }
  void ShowCost() {
    StepCost all;
    Ref<EquipArtifactRatingCostScript> growth;
    auto places = Places();
    for (auto& row : Tables().EquipArtifactRatingCost.All(
             &EquipArtifactRatingCostScript::rarity, DataManager::GetItemRarityEnum(arg->itemData->ItemType))) {
      // The table has one row for each place at this rarity. With places {0, 2}, rows 0 and 2 are
      // added up and the others skipped; row 0 is kept as well, since it holds the odds.
      if (!std::ranges::count(places, row->optionIndex)) continue;
      all.Add({{{row->materialItemType, row->costMaterialVal}}, row->gold});
      if (row->optionIndex == 0) growth = row;
    }
    // Without a row for the growth itself there are no odds to show, so the former price and
    // percentage stay.
    if (!growth) return;
    cost.Show(all);
    auto artifact = ZKUserInfo::GetArtifactDataByItemUID(arg->itemData->ItemUID);
    // Odds count in millionths: a base of 100,000 and 20,000 for each of three failures make
    // 160,000, shown as 16.0. An artifact without a record counts as never having failed.
    auto odds = growth->baseFrequency + (artifact ? artifact->gradeUpFailCount : 0) * growth->addFrequency;
    growSuccessPer->SetText(fmt::format("{:.1f}", float(odds) / 10'000));
  }
  Task<> Grow() {
    constexpr int Grown = 74562, AsItWas = 74563;
    auto places = List<std::int32_t>::Empty();
    for (int place : Places()) places.push_back(place);
    // Remembered because the answer has no flag that is read here: a try has succeeded when the
    // item type in the answer differs from this one.
    auto before = arg->itemData->ItemType;
    auto answer = co_await asked_.Send(UpgradeArtifactGradeReq(arg->itemData->ItemUID, places));
    if (answer != Errors::S_OK) co_return;
    bool grown = answer->itemData->ItemType != before;
    ShowResult(answer->itemData, grown, grown ? Grown : AsItWas);
    // At Legend there is no further step, so the popup closes. Below that it stays open with the
    // item from the answer, and UpdateUI draws its options, the new price and the odds for another
    // try.
    if (DataManager::GetItemRarityEnum(answer->itemData->ItemType) >= ItemRarity::Legend) co_return Close();
    arg->itemData = answer->itemData;
    UpdateUI();
  }
  RequestGuard asked_{gradBtn};
};

// Options handed on -----------------------------------------------------------------------------

class PopupArtifactSelect final : public PickOne<PBArtifactSelect> {
 public:
  Link<StatDescBasicUI> statUI{this, "statUI"};
  Link<EquipItemArtifactOptionUI> artifactOptionUI{this, "artifactOptionUI"};

 private:
  // The base sets up first and then gets the list of artifacts that may take over the options of
  // materialArtifact. Stats and options stay hidden until one is picked.
  void Start() override {
    PickOne::Start();
    Show(false);
    Offer(DataManager::GetOptionChangeableArtifactList(arg->materialArtifact));
  }
  void Show(bool shown) { for (auto* part : {&statUI->node(), &artifactOptionUI->node()}) part->SetActive(shown); }
  // Both parts are filled before they are switched on, so the values of an earlier pick do not
  // show through.
  bool Picks(const Ref<ItemData>& item) override {
    statUI->Init(*item, 0);
    artifactOptionUI->Init(item->ItemType, item->ItemUID);
    Show(true);
    return true;
  }
  // Nothing is sent from here; the choice goes back to whoever opened the popup.
  void Confirm(const Ref<ItemData>& item) override { if (arg->mainArtifactSelect) arg->mainArtifactSelect(item); }
};

// The artifact that it was opened for is used up; the chosen one gets its options.
class PopupArtifactKeep final : public PopupOf<PBArtifactKeep> {
 public:
  ItemHead head{this};
  CostView cost{this};
  Link<EquipItemArtifactOptionUI> artifactOptionUI{this, "artifactOptionUI"};
  Link<EquipItemUI> mainArtifact{this, "mainArtifact"};
  Link<StatDescBasicUI> mainStatUI{this, "mainStatUI"};
  Link<Node> notSelectionNotice{this, "notSelectionNotice"};
  Link<Button> closeBtn{this, "closeBtn"}, mainArtifactSelectBtn{this, "mainArtifactSelectBtn"},
      keepBtn{this, "keepBtn"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { Close(); });
    mainArtifactSelectBtn->clicked.SubscribeFirst(1, this, [this] { Choose(); });
    keepBtn->clicked.SubscribeFirst(1, this, [this] { Run(Keep()); });
    // The head is drawn as part of the test: no item, or one that the head cannot show, closes the
    // popup at once.
    if (arg->itemData && head.Show(arg->itemData)) UpdateUI();
    else Close();
  }
  // Runs at the start and again after each choice. While main_ is empty, a notice stands in place
  // of the heir and its stats.
  void UpdateUI() {
    artifactOptionUI->Init(arg->itemData->ItemType, arg->itemData->ItemUID);
    for (auto* part : {&mainArtifact->node(), &mainStatUI->node()}) part->SetActive(bool(main_));
    notSelectionNotice->SetActive(!main_);
    if (main_) mainArtifact->Init(main_), mainStatUI->Init(*main_, 0);
    // No materials are asked for, and the price is one constant, whichever artifacts are involved.
    cost.Show({}, DataManager::GetConstValue(ConstDefType::TransmissionArtifactCost));
    // Keep reads main_ without testing it, so the button must stay off until an heir is chosen.
    keepBtn->interactable = bool(main_);
  }
  void Choose() {
    constexpr int NoOther = 74576;
    // Tested beforehand with the same list that the selection popup offers, so that popup does not
    // open empty.
    if (DataManager::GetOptionChangeableArtifactList(arg->itemData).empty()) return ShowPush(NoOther, PushState::DOWN);
    auto choice = New<PBArtifactSelect>();
    choice->materialArtifact = arg->itemData;
    // The selection popup may still be there when this one is gone, hence the handle. Choosing
    // again simply replaces the former heir.
    choice->mainArtifactSelect = [self = Handle<PopupArtifactKeep>(this)](const Ref<ItemData>& chosen) {
      if (self) self->main_ = chosen, self->UpdateUI();
    };
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupArtifactSelect, choice);
  }
  Task<> Keep() {
    constexpr int HandedOn = 74579;
    // The order of the uids matters: first the artifact that gives its options and is used up,
    // then the one that receives them.
    auto answer = co_await asked_.Send(TransmissionArtifactSubOptionsReq(arg->itemData->ItemUID, main_->ItemUID));
    if (answer != Errors::S_OK) co_return;
    // The opener learns of the heir first, so the panel behind already shows it when the result
    // appears and this popup closes.
    if (arg->onKept) arg->onKept(answer->craftResult);
    ShowResult(answer->craftResult, true, HandedOn);
    Close();
  }
  Ref<ItemData> main_;
  RequestGuard asked_{keepBtn};
};

static const RegisteredPopup<PopupArtifactGrow> grow("PopupArtifactGrow", {
    .example = Examples::Of<PBPopupArtifactGrow>([](auto& arg) { arg.itemData = Examples::Unowned(3'010'002); })});
static const RegisteredPopup<PopupArtifactKeep> keep(
    "PopupArtifactKeep", {.example = Examples::Of<PBArtifactKeep>([](auto& arg) {
                            arg.itemData = ZKUserInfo::GetItemInfoByItemType(3'010'001);
                          })});
static const RegisteredPopup<PopupArtifactSelect> select(
    "PopupArtifactSelect", {.example = Examples::Of<PBArtifactSelect>([](auto& arg) {
                              arg.materialArtifact = ZKUserInfo::GetItemInfoByItemType(3'010'001);
                            })});

}  // namespace
