// One option of an artifact: found anew, or raised to its next grade.
#include "core/notices.hpp"
#include "model/popups/equipment.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbers.hpp"
#include "screens/equipment/artifact_options.hpp"
#include "screens/equipment/growth_panel.hpp"
#include "state/equipment/artifacts.hpp"
#include "state/items/items.hpp"
#include "state/user_info.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"

using namespace Defines;
using Define::EEQUIP_RESULT_TYPE, Define::EPOPUP_TYPE;

namespace {

// The frame both popups share. Start wires the buttons and sends a toggle event to Chosen and then
// to UpdateUI, while Change runs as a task when the change button is pressed. What is chosen,
// drawn and asked of the server is left to the derived class.
template <class Arg>
class ArtifactOptionPopup : public PopupOf<Arg> {
 public:
  CostView cost{this};
  Link<EquipItemArtifactToggleUI> toggleUI{this, "toggleUI"};
  Link<Button> closeBtn{this, "closeBtn"}, changeBtn{this, "changeBtn"};

 protected:
  const Ref<ItemData>& Item() const { return this->arg->itemData; }
  // Looked up anew at each call, so what is read after a request is what the state holds by then.
  // It can be null, and the callers check for that.
  Ref<ArtifactData> Artifact() const { return ZKUserInfo::GetArtifactDataByItemUID(Item()->ItemUID); }

  virtual void Chosen(int option) = 0;
  virtual void UpdateUI() = 0;
  virtual Task<> Change() = 0;

  void Start() override {
    closeBtn->clicked.SubscribeFirst(1, this, [this] { this->Close(); });
    // UpdateUI dereferences the item in both derived classes, so nothing below may be reached
    // without one. The close button is wired before this.
    if (!Item()) return this->Close();
    changeBtn->clicked.SubscribeFirst(1, this, [this] { this->Run(Change()); });
    toggleUI->Toggled.Subscribe(this, [this](int option) {
      // Chosen runs only if the option is among the ticked ones when the event arrives. Unticking
      // just redraws, so the derived class keeps its last option_.
      if (std::ranges::count(toggleUI->Ticked(), option)) Chosen(option);
      UpdateUI();
    });
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { UpdateUI(); });
    UpdateUI();
  }
  // It takes changeBtn in its initialiser, so it has to stay declared below it: members are
  // initialised in the order of their declaration.
  RequestGuard asked_{changeBtn};
};

// Found anew ------------------------------------------------------------------------------------

class PopupArtifactChange final : public ArtifactOptionPopup<PBArtifactChange> {
  void Start() override {
    // The condition accepts the first row it meets, so this only asks whether there are prices at
    // all. With an empty table the popup closes before the shared Start has wired anything.
    if (Tables().EquipArtifactStatCost.Find([](auto&) { return true; })) ArtifactOptionPopup::Start();
    else Close();
  }
  void Chosen(int option) override {
    option_ = option;
    toggleUI->Tick(option);
  }
  void UpdateUI() override {
    toggleUI->Init(*Item());
    // Without a price row the button is disabled and cost.Show isn't called, so the cost view
    // keeps what it showed before.
    auto price = Tables().EquipArtifactStatCost.Find(&EquipArtifactStatCostScript::optionIndex, option_);
    changeBtn->interactable = price && cost.Show({{price->materialItemType, price->costMaterialVal}}, price->gold);
  }
  // Sends all ticked options, not just option_, which only selects the price. An empty choice is
  // answered with a notice before anything is sent.
  Task<> Change() override {
    constexpr int ChooseFirst = 74536;
    auto options = List<std::int32_t>::Empty();
    for (int option : toggleUI->Ticked()) options.push_back(option);
    if (options.empty()) co_return ShowPush(ChooseFirst, PushState::DOWN);
    // Has to be read before the request, since the changed option is found by comparing this state
    // with the one afterwards.
    auto before = Artifact();
    if (co_await asked_.Send(ChangeArtifactAttributesReq(Item()->ItemUID, options)) != Errors::S_OK) co_return;
    UpdateUI();
    auto after = Artifact();
    // 0 stands for no difference found, or for an artifact missing on either side; then option_ is
    // animated instead. If option 2 differs, Appear gets 2; if the result is 0 and option_ is 1,
    // it gets 1.
    int changed = before && after ? ZKUserInfo::GetDifferentArtifactOptionIndex(*before, *after) : 0;
    toggleUI->Appear(changed ? changed : option_);
  }
  int option_ = 1;                                           // whose price is shown
};

// Its next grade --------------------------------------------------------------------------------

class PopupArtifactOptionGradeUp final : public ArtifactOptionPopup<PBArtifactOptionGradeUp> {
 public:
  Link<Node> selectedObj{this, "selectedObj"}, notSelecetedObj{this, "notSelecetedObj"};
  // Of tries, after which it is certain.
  Link<ZWTMPro> enhanceRateText{this, "enhanceRateText"}, enhanceCountText{this, "enhanceCountText"};

 private:
  // An option of this grade can't be chosen here, and one that reaches it loses its tick.
  static constexpr int HighestGrade = 3;
  int GradeOf(int option) const {
    auto artifact = Artifact();
    auto [stat, value] = artifact ? ZKUserInfo::GetArtifactOptionStat(*artifact, option) : ZKUserInfo::ArtifactStat();
    return DataManager::GetEquipArtifactStatGrade(stat, value);
  }
  // An option below grade 3 is kept, one at grade 3 becomes 0 and brings a notice. Tick then gets
  // the result either way, so the toggles agree with option_: option 2 at grade 2 stays 2, at
  // grade 3 it turns into 0.
  void Chosen(int option) override {
    constexpr int AtItsBest = 76205;
    option_ = GradeOf(option) < HighestGrade ? option : 0;
    if (!option_) ShowPush(AtItsBest, PushState::DOWN);
    toggleUI->Tick(option_);
  }
  void UpdateUI() override {
    toggleUI->Init(*Item());
    // Both are needed, because unticking an option doesn't reach Chosen and so leaves option_ set.
    bool chosen = option_ && !toggleUI->Ticked().empty();
    selectedObj->SetActive(chosen);
    notSelecetedObj->SetActive(!chosen);
    // -1 stands for no choice and skips the table below. The return on a missing row then leaves
    // cost, count and rate as they were.
    int grade = chosen ? GradeOf(option_) : -1;
    auto row =
        grade < 0 ? nullptr : Tables().EnhanceArtifactOption.Find(&EnhanceArtifactOptionScript::statValueGrade, grade);
    changeBtn->interactable = true;                          // tells what is missing
    if (!row) return;
    // A negative count is shown as 0.
    enhanceCountText->SetText(std::max(ZKUserInfo::GetArtifactEnhanceCurCount(grade), 0), row->sucessCount);
    enhanceRateText->SetText(Extension::GetFrequency(
        row->sucessRatio1000000, Extension::GetFrequency(Define::Ratio::SuccessRatio1000000)));
    changeBtn->interactable =
        cost.Show({{Extension::ToID(ItemMaterialType::ArtifactEnhanceStone, 1), row->costMaterialVal}}, row->costGold);
  }
  Task<> Change() override {
    constexpr int ChooseFirst = 76206, Better = 76211, AsItWas = 76212;
    if (!option_ || toggleUI->Ticked().empty()) co_return ShowPush(ChooseFirst, PushState::DOWN);
    // Kept apart because the toggles stay subscribed while the answer is awaited, and option_ is
    // set to 0 below when the top grade is reached.
    int option = option_;
    auto answer = co_await asked_.Send(EnhanceArtifactAttributesReq(Item()->ItemUID, option));
    if (answer != Errors::S_OK) co_return;
    auto result = ResultOf(ZKUserInfo::GetItemInfo(Item()->ItemUID), nullptr,
                           answer->success ? EEQUIP_RESULT_TYPE::SUCCESS : EEQUIP_RESULT_TYPE::FAIL,
                           answer->success ? Better : AsItWas);
    result->showFaileReward = false;
    result->optionIndex = option;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEquipItemResult, result);
    // Has to come before UpdateUI, which then shows that nothing is chosen. An option raised from
    // 2 to 3 is dropped here, one raised from 1 to 2 stays ticked for another try.
    if (answer->success && GradeOf(option) >= HighestGrade) toggleUI->Tick(option_ = 0);
    UpdateUI();
    if (answer->success) toggleUI->Appear(option);
  }
  int option_ = 0;                                           // 0: none
};

template <class Arg>
constexpr auto anArtifact = Examples::Of<Arg>([](auto& arg) {
  arg.itemData = ZKUserInfo::GetItemInfoByItemType(3'010'001);
});
static const RegisteredPopup<PopupArtifactChange> change(
    "PopupArtifactChange", {.example = anArtifact<PBArtifactChange>});
static const RegisteredPopup<PopupArtifactOptionGradeUp> gradeUp(
    "PopupArtifactOptionGradeUp", {.example = anArtifact<PBArtifactOptionGradeUp>});

}  // namespace
