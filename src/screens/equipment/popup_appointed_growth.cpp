// Growth by several steps at once: up to a goal that the player chooses, as far as he can pay.
#include "model/popups/equipment.hpp"
#include "screens/equipment/awaken_steps.hpp"
#include "screens/equipment/growth_panel.hpp"
#include "state/equipment/growth_costs.hpp"
#include "state/items/items.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/adv_slider.hpp"

using namespace Defines;
using Define::EEQUIP_RESULT_TYPE, Define::EPOPUP_TYPE;

namespace {

// Holds what the growth popups share: item head, price, slider and grow button. A subclass gives
// the present level, the plan of steps from there, the drawing of a goal and the request. Moving
// the slider leads through Draw, which decides whether the goal can be paid and passes that on to
// ShowGoal.
template <class Arg>
class AppointedGrowth : public PopupOf<Arg> {
 public:
  ItemHead head{this};
  CostView cost{this};
  Link<AdvSlider> slider{this, "slider"};                    // the goal
  Link<ZWTMPro> curLevel{this, "curLevel"}, targetLevel{this, "targetLevel"};
  Link<Button> cancelBtn{this, "cancelBtn"}, growBtn{this, "growBtn"};

 protected:
  virtual int Level() const = 0;
  virtual LevelPlan Plan() const = 0;                        // from its level on
  virtual void ShowGoal(int level, bool payable) = 0;
  virtual Task<> Grow(int level) = 0;

  const Ref<ItemData>& Item() const { return this->arg->itemData; }

  void Start() override {
    cancelBtn->clicked.Subscribe(this, [this] { this->Close(); });
    growBtn->clicked.SubscribeFirst(0.5, this, [this] { this->Run(Grow(slider->Count())); });
    // Subclasses that do more in Start must test Closing() after calling this one, because the
    // return here ends only the base's part.
    if (!Item() || !head.Show(Item())) return this->Close();
    curLevel->SetText(Level());
    // The plan has to be there before the slider is set up, since both Reachable and Draw read it.
    // It is made once and kept while the popup is open.
    plan_ = Plan();
    slider->getValue = [this](int level) { Draw(level); };
    slider->Init([this] { return Reachable(); }, Level() + 1);
  }

 private:
  // Levels are absolute and plans count steps: at level 3 with 4 payable steps, the furthest goal
  // is 7.
  int Reachable() const { return Level() + plan_.Payable(); }
  void Draw(int level) {
    targetLevel->SetText(level);
    // The price is that of all steps together: from level 3 to goal 6 it is Cost(3). cost.Show
    // stands first in the condition so that the price is drawn even for a goal out of reach. With
    // no payable step, goal 4 lies beyond Reachable() = 3 and the button stays off.
    bool payable = cost.Show(plan_.Cost(level - Level())) && level <= Reachable();
    growBtn->interactable = payable;
    ShowGoal(level, payable);
  }
  LevelPlan plan_;
};

// Enhancing -------------------------------------------------------------------------------------

template <class Arg>
class AppointedEnhance : public AppointedGrowth<Arg> {
 public:
  MainStatChange stat{this};
  Link<ZWTMPro> enhanceSuccessPer{this, "enhanceSuccessPer"};

 private:
  int Level() const override { return this->Item()->enhance; }
  LevelPlan Plan() const override { return DataManager::GetEnhancePlan(*this->Item()); }
  void ShowGoal(int level, bool) override {
    stat.Show(*this->Item(), level);
    enhanceSuccessPer->SetText(GrowthPanel::Percent(1'000'000));  // the plan ends where a step can fail
  }
};

// Accessories, as long as nothing can go wrong
class PopupEquipAppointedEnhance final : public AppointedEnhance<PBEquipAppointedEnhance> {
  // The request carries the goal and not the number of steps. Success is taken for granted in the
  // result because the plan holds only certain steps.
  Task<> Grow(int level) override {
    constexpr int Enhanced = 16375;
    auto answer = co_await asked_.Send(AccessoryEnhanceReq(Item()->ItemUID, level));
    if (answer != Errors::S_OK) co_return;
    Managers::Popup().ShowPopupBox(
        EPOPUP_TYPE::PopupEquipItemResult,
        ResultOf(answer->resultAccessory, answer->changeData, EEQUIP_RESULT_TYPE::SUCCESS, Enhanced));
    Close();
  }
  // Declared in the subclass, yet bound to a button of the base: base members are built first, so
  // growBtn exists by now.
  RequestGuard asked_{growBtn};
};

// Artifacts. The answer shows what it opened.
class PopupEquipArtifactEnhance final : public AppointedEnhance<PBEquipArtifactEnhance> {
  Task<> Grow(int level) override {
    // No result popup is opened from here, unlike for accessories. An error leaves the popup open.
    if (co_await asked_.Send(ArtifactEnhanceReq(Item()->ItemUID, level)) == Errors::S_OK) Close();
  }
  RequestGuard asked_{growBtn};
};

// Awakening -------------------------------------------------------------------------------------

// A place among the gods' things asks for an item of one awakening: it can go there at once.
class PopupEquipAppointedAwaken final : public AppointedGrowth<PBEquipAppointedAwaken> {
 public:
  Link<Image> curAwakens{this, "curAwakens"}, targetAwakens{this, "targetAwakens"};  // copied for each awakening
  Link<AwakeStatDescUI> awakeOrigin{this, "awakeOrigin"};
  Link<Button> awakeInfoBtn{this, "awakeInfoBtn"}, awakenAndAddBtn{this, "awakenAndAddBtn"};
  Link<AwakenStatInfoUI> awakenStatInfoUI{this, "awakenStatInfoUI"};
  Link<Node> warnningObj{this, "warnningObj"};               // it is gone from the bag then

 private:
  void Start() override {
    AppointedGrowth::Start();
    // Without an item the base has already closed the popup, and the lines below would read
    // through null.
    if (Closing()) return;
    awakeInfoBtn->clicked.Subscribe(this, [this] { awakenStatInfoUI->Init(Item()); });
    awakenAndAddBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(GrowAndAdd()); });
    for (auto* part : {&awakenAndAddBtn->node(), warnningObj.get()}) part->SetActive(bool(arg->info));
    now_.ShowItem(*Item());
    // Comes after the base's Start, which sets the slider up; the goal then begins at the
    // awakening that the place asks for.
    if (arg->info) slider->SetAppointedValue(arg->info->awake);
  }
  int Level() const override { return Item()->awake; }
  LevelPlan Plan() const override { return DataManager::GetAwakenPlan(*Item()); }
  void ShowGoal(int level, bool payable) override {
    ShowAwakeOptions(options_, *Item(), Level(), level);
    // A copy carries the goal's awakening to the marks, so the player's real item is not changed
    // by moving the slider.
    auto then = New<ItemData>(*Item());
    then->awake = level;
    then_.ShowItem(*then);
    // The place takes one awakening exactly: if it asks for 5, the button is off at 4 and at 6,
    // and also at 5 when that cannot be paid.
    awakenAndAddBtn->interactable = payable && arg->info && arg->info->awake == level;
  }

  Task<> Grow(int level) override {
    auto answer = co_await asked_.Send(EquipAwakenReq(Item()->ItemUID, level));
    // S_OK says only that the request was handled; the awakening itself may still have failed,
    // which ShowResult reads from the packet.
    if (answer == Errors::S_OK) ShowResult(*answer.packet);
  }
  // Two requests in a fixed order: the item must reach its awakening before the place can take it.
  // If the awakening fails, its result is shown and the second request is not sent. The goal comes
  // from info, which equals the slider's value whenever this button is on.
  Task<> GrowAndAdd() {
    auto answer = co_await asked_.Send(EquipAwakenReq(Item()->ItemUID, arg->info->awake));
    if (answer != Errors::S_OK) co_return;
    if (answer->success != EquipAwakenState::Success) co_return ShowResult(*answer.packet);
    auto place = arg->info->godInventoryID;
    auto item = Item()->ItemUID;
    if (arg->type == GodInventoryType::Event) co_await asked_.Send(CollectionGodInventoryEventReq(place, item));
    else co_await asked_.Send(CollectionGodInventoryReq(place, item));
    Close();
  }
  void ShowResult(const PEquipAwakenAck& answer) {
    constexpr int Awakened = 16373, Failed = 16374;
    bool success = answer.success == EquipAwakenState::Success;
    auto result =
        ResultOf(answer.resultItem, answer.addDatas, success ? EEQUIP_RESULT_TYPE::SUCCESS : EEQUIP_RESULT_TYPE::FAIL,
                 success ? Awakened : Failed);
    // Set for a success alone; a failure keeps the type that ResultOf gave.
    if (success) result->upgradeType = Define::EquipUpgradeType::GlobalAwaken;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEquipItemResult, result);
    Close();
  }
  AwakenMarks now_{curAwakens, Icons::GradeSize::M}, then_{targetAwakens, Icons::GradeSize::M};
  Copies<AwakeStatDescUI> options_{awakeOrigin};
  RequestGuard asked_{growBtn, awakenAndAddBtn};
};

// One example for each argument type, all with the same sword. The lookup sits in a lambda, so it
// runs when an example is built and not while this constant is set up.
template <class Arg>
constexpr auto aSword = Examples::Of<Arg>([](auto& arg) {
  arg.itemData = ZKUserInfo::GetItemInfo(Examples::SwordUID);
});

static const RegisteredPopup<PopupEquipAppointedEnhance> enhance(
    "PopupEquipAppointedEnhance", {.example = aSword<PBEquipAppointedEnhance>});
static const RegisteredPopup<PopupEquipArtifactEnhance> artifact(
    "PopupEquipArtifactEnhance", {.example = aSword<PBEquipArtifactEnhance>});
static const RegisteredPopup<PopupEquipAppointedAwaken> awaken(
    "PopupEquipAppointedAwaken", {.example = aSword<PBEquipAppointedAwaken>});

}  // namespace
