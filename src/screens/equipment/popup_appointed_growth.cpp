// Growth by several steps at once: up to a goal that the player chooses, as far as he can pay.
#include "model/popups/equipment.hpp"
#include "model/rules/items.hpp"
#include "screens/equipment/awaken_steps.hpp"
#include "screens/equipment/growth_cost.hpp"
#include "screens/equipment/growth_panel.hpp"
#include "state/equipment/enhancing.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/count_picker.hpp"

using namespace Defines;
using Define::EEQUIP_RESULT_TYPE, Define::EPOPUP_TYPE;

namespace {

template <class Arg>
class AppointedGrowth : public PopupOf<Arg> {
 public:
  ItemHead head{this};
  CostView cost{this};
  CountPicker goal{this, "slider", "plusBtn", "minusBtn"};
  Link<ZWTMPro> curLevel{this, "curLevel"}, targetLevel{this, "targetLevel"};
  Link<Button> cancelBtn{this, "cancelBtn"}, growBtn{this, "growBtn"};

 protected:
  virtual int Level() const = 0;
  virtual std::vector<GrowthStep> Steps() const = 0;         // from its level on
  virtual void ShowGoal(int level, bool payable) = 0;
  virtual Task<> Grow(int level) = 0;

  const Ref<ItemData>& Item() const { return this->arg->itemData; }
  int Reachable() const { return reachable_; }

  void Start() override {
    cancelBtn->clicked.Subscribe(this, [this] { this->Close(); });
    growBtn->clicked.SubscribeFirst(0.5, this, [this] { this->Run(Grow(goal.Count())); });
    if (!Item() || !head.Show(Item())) return this->Close();
    curLevel->SetText(Level());
    steps_ = Steps();
    reachable_ = Level() + Affordable(steps_);
    goal.Offer(Level() + 1, reachable_, [this](int level) { Draw(level); });
    goal.Set(reachable_);
  }

 private:
  void Draw(int level) {
    GrowthCost all;
    for (int i = 0; i < std::min(level - Level(), int(steps_.size())); ++i) all.Add(steps_[std::size_t(i)].cost);
    targetLevel->SetText(level);
    bool payable = cost.Show(all.materials, all.gold) && level <= reachable_;
    growBtn->interactable = payable;
    ShowGoal(level, payable);
  }
  std::vector<GrowthStep> steps_;
  int reachable_ = 0;
};

// Enhancing -------------------------------------------------------------------------------------

template <class Arg>
class AppointedEnhance : public AppointedGrowth<Arg> {
 public:
  MainStatChange stat{this};

 protected:
  virtual bool IsOpen(const EquipEnhanceInfoScript& step) const = 0;

 private:
  int Level() const override { return this->Item()->enhance; }
  std::vector<GrowthStep> Steps() const override {
    std::vector<GrowthStep> steps;
    auto most = DataManager::GetEquipMaxEnhance(*this->Item());
    for (auto& step : DataManager::GetAllEnhanceScriptInfo(*this->Item()))
      if (step->enhance >= Level() && step->enhance < most) steps.push_back({CostOf(*step), IsOpen(*step)});
    return steps;
  }
  void ShowGoal(int level, bool) override { stat.Show(*this->Item(), level); }
};

// Accessories, as long as nothing can go wrong
class PopupEquipAppointedEnhance final : public AppointedEnhance<PBEquipAppointedEnhance> {
  bool IsOpen(const EquipEnhanceInfoScript& step) const override { return step.successRatio1000000 >= 1'000'000; }
  Task<> Grow(int level) override {
    constexpr int Enhanced = 16375;
    auto answer = co_await asked_.Send(AccessoryEnhanceReq(Item()->ItemUID, level));
    if (answer != Errors::S_OK) co_return;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEquipItemResult, ResultOf(answer->resultAccessory, answer->changeData, EEQUIP_RESULT_TYPE::SUCCESS, Enhanced));
    Close();
  }
  RequestGuard asked_{growBtn};
};

// Artifacts. The answer shows what it opened.
class PopupEquipArtifactEnhance final : public AppointedEnhance<PBEquipArtifactEnhance> {
  bool IsOpen(const EquipEnhanceInfoScript&) const override { return true; }
  Task<> Grow(int level) override {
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
    if (Closing()) return;
    awakeInfoBtn->clicked.Subscribe(this, [this] { awakenStatInfoUI->Init(Item()); });
    awakenAndAddBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(GrowAndAdd()); });
    for (auto* part : {&awakenAndAddBtn->node(), warnningObj.get()}) part->SetActive(bool(arg->info));
    ShowStars(now_, Level());
    if (arg->info) goal.Set(arg->info->awake);
  }
  int Level() const override { return Item()->awake; }
  std::vector<GrowthStep> Steps() const override { return AwakenStepsOf(*Item()); }
  void ShowGoal(int level, bool payable) override {
    ShowAwakeOptions(options_, *Item(), Level(), level);
    ShowStars(then_, level);
    awakenAndAddBtn->interactable = payable && arg->info && arg->info->awake == level;
  }
  void ShowStars(Copies<Image>& stars, int count) {
    stars.Clear();
    for (int i = 0; i < count; ++i) Run(Icons::LoadWeaponGradeIconAsync(&stars.Add(), DataManager::GetItemRarity(Item()->ItemType), Icons::GradeSize::M));
  }

  Task<> Grow(int level) override {
    auto answer = co_await asked_.Send(EquipAwakenReq(Item()->ItemUID, level));
    if (answer == Errors::S_OK) ShowResult(*answer.packet);
  }
  Task<> GrowAndAdd() {
    auto answer = co_await asked_.Send(EquipAwakenReq(Item()->ItemUID, arg->info->awake));
    if (answer != Errors::S_OK) co_return;
    if (answer->success != EquipAwakenState::Success) co_return ShowResult(*answer.packet);
    auto place = arg->info->godInventoryID;
    if (arg->type == GodInventoryType::Event) Managers::Server().Send(CollectionGodInventoryEventReq(place, Item()->ItemUID));
    else Managers::Server().Send(CollectionGodInventoryReq(place, Item()->ItemUID));
    Close();
  }
  void ShowResult(const PEquipAwakenAck& answer) {
    constexpr int Awakened = 16373, Failed = 16374;
    bool success = answer.success == EquipAwakenState::Success;
    auto result = ResultOf(answer.resultItem, answer.addDatas, success ? EEQUIP_RESULT_TYPE::SUCCESS : EEQUIP_RESULT_TYPE::FAIL, success ? Awakened : Failed);
    if (success) result->upgradeType = Define::EquipUpgradeType::GlobalAwaken;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEquipItemResult, result);
    Close();
  }
  Copies<Image> now_{curAwakens}, then_{targetAwakens};
  Copies<AwakeStatDescUI> options_{awakeOrigin};
  RequestGuard asked_{growBtn, awakenAndAddBtn};
};

template <class Arg>
constexpr auto aSword = Examples::Of<Arg>([](auto& arg) { arg.itemData = ZKUserInfo::GetItemInfo(Examples::SwordUID); });

static const RegisteredPopup<PopupEquipAppointedEnhance> enhance("PopupEquipAppointedEnhance", {.example = aSword<PBEquipAppointedEnhance>});
static const RegisteredPopup<PopupEquipArtifactEnhance> artifact("PopupEquipArtifactEnhance", {.example = aSword<PBEquipArtifactEnhance>});
static const RegisteredPopup<PopupEquipAppointedAwaken> awaken("PopupEquipAppointedAwaken", {.example = aSword<PBEquipAppointedAwaken>});

}  // namespace
