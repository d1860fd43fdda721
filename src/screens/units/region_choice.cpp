// An ancient companion belongs where the player wants. The first choice is free.
#include "core/game_connection.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "model/popups/dungeons.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/items/items.hpp"
#include "state/units/regions.hpp"
#include "state/units/unit_catalogue.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/game_texts.hpp"
#include "ui/widgets/reward_cell.hpp"

using Defines::UnitRegionType;

// Lets the player assign a unit to one of four regions and confirm it. Start reads the price and
// the present region, wires the toggles to Choose, and begins with nothing chosen. Choose keeps
// the pick in chosen_ and words the notice; Confirm checks the price, asks once more and sends the
// request. Whether now_ is None decides between the wording and rules of a first choice and those
// of a change.
class PopupSelectAncientRegion final : public PopupOf<PBSelectAncientRegion> {
 public:
  Link<Toggle> selectRegularRegion{this, "selectRegularRegion"}, selectFamilyRegion{this, "selectFamilyRegion"};
  Link<Toggle> selectVORNRegion{this, "selectVORNRegion"}, selectFreedomRegion{this, "selectFreedomRegion"};
  Link<ZWTMPro> firstNotice{this, "firstNotice"}, notice{this, "notice"};  // that it has none yet; what is chosen
  Link<ResourceRewardUI> cash{this, "cash"}, cold{this, "cold"};  // the price: material and gold
  Link<Button> cancelBtn{this, "cancelBtn"}, selectBtn{this, "selectBtn"};

 private:
  void Start() override {
    constexpr int Comrades = 62772;
    cancelBtn->clicked.SubscribeFirst(1, this, [this] { PressBackButton(); });
    price_ = Tables().UnitRegionSelectMaterial.Find(&UnitRegionSelectMaterialScript::unitID, arg->unitID);
    auto unit = DataManager::GetUnitInfo(arg->unitID);
    // Closes before selectBtn is wired, so Confirm can use price_ without a check.
    if (!price_ || !unit) return Close();
    now_ = DataManagerExtension::GetUnitRegion(*unit);
    cash->Init(price_->materialItemType, price_->materialItemCount);
    cold->Init(Gold, price_->costGold);
    int region = 0;
    // The order of the buttons is the meaning: the first stands for region 1, the fourth for 4, as
    // in UnitRegionType. The region the unit already has can't be picked again.
    for (auto* button : {&selectRegularRegion, &selectFamilyRegion, &selectVORNRegion, &selectFreedomRegion}) {
      auto own = UnitRegionType(++region);
      (*button)->interactable = own != now_;
      (*button)->isOn.Changed().Subscribe(this, [this, own](bool on) { if (on) Choose(own); });
    }
    selectBtn->clicked.SubscribeFirst(1, this, [this] { Run(Confirm()); });
    // Brings the button and both notices to their starting state. now_ must be set by then, for it
    // decides whether firstNotice shows.
    Choose(UnitRegionType::None);
    if (Managers::Scene().CurrentSceneType() == Define::Scene::AFKTrainingScene) ShowPush(Comrades);
  }
  bool IsFirst() const { return now_ == UnitRegionType::None; }
  std::string Question() const {
    constexpr int Change = 62418, First = 62745;
    // The notice and the final question share this text, so the player confirms the same words he
    // has read.
    return Format(Managers::String().GetString(IsFirst() ? First : Change), GameTexts::GetRegionTypeString(chosen_));
  }
  void Choose(UnitRegionType region) {
    chosen_ = region;
    bool chosen = region != UnitRegionType::None;
    // None can't be confirmed, and its notice is hidden because there is no region to name.
    selectBtn->interactable = chosen;
    notice->node().SetActive(chosen);
    if (chosen) notice->SetPlain(Question());
    firstNotice->node().SetActive(IsFirst());
  }
  Task<> Confirm() {
    constexpr int TooLittle = 51934;
    // Counted at the moment of the click. Both the material and the gold must suffice; a first
    // choice passes even with neither.
    bool enough = ZKUserInfo::GetResourceValue(price_->materialItemType) >= price_->materialItemCount &&
                  ZKUserInfo::GetResourceValue(Gold) >= price_->costGold;
    if (!IsFirst() && !enough) co_return ShowPush(TooLittle, PushState::DOWN);
    auto question = New<PBYesNo>();
    question->strDesc = Question();
    // Nothing is sent without a clear Yes. The popup stays open after another answer, and also
    // when the server refuses, so the player can choose again.
    if (co_await Ask(question) != Answer::Yes) co_return;
    if (co_await asked_.Send(SelectUnitRegionTypeReq(arg->unitID, chosen_)) == Errors::S_OK) Close();
  }
  static constexpr auto Gold = Extension::ToID(Defines::ItemCoinType::Gold);
  Ref<UnitRegionSelectMaterialScript> price_;
  UnitRegionType now_{}, chosen_{};
  RequestGuard asked_{selectBtn, cancelBtn};
};

static const RegisteredPopup<PopupSelectAncientRegion> registered(
    "PopupSelectAncientRegion", {.example = Examples::Of<PBSelectAncientRegion>([](auto& arg) {
                                   arg.unitID = Tables().UnitRegionSelectMaterial.Rows()[0]->unitID;
                                 })});
