// Learns a formation or raises its level, and what came of it.
#include "core/request_guard.hpp"
#include "model/rules/parties.hpp"
#include "screens/party/formation_panel.hpp"
#include "state/items/items.hpp"
#include "state/party/formations.hpp"
#include "state/user_info.hpp"
#include "ui/popup/examples.hpp"
#include "ui/lists/copies.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/reward_list.hpp"

using namespace Defines;

namespace {

// UpdateUI derives the whole display from the formation's current level. Level 0 shows the
// learning panel, a level below the highest shows before and after side by side, and the highest
// level reuses the learning panel with cost and enhance button hidden.
class PopupEnhanceBattleFormation final : public PopupOf<PBEnhanceBattleFormation> {
 public:
  Link<BattleFormInfoUI> beforeInfo{this, "beforeInfo"}, afterInfo{this, "afterInfo"}, learnInfo{this, "learnInfo"};
  Link<Node> nextLineObj{this, "nextLineObj"}, enhanceText{this, "enhanceText"}, learnText{this, "learnText"};
  Link<ZWTMPro> tipText{this, "tipText"};
  Link<ResourceRewardScrollView> needResourceScrollView{this, "needResourceScrollView"};
  Link<Button> cancelBtn{this, "cancelBtn"}, exitBtn{this, "exitBtn"}, enhanceBtn{this, "enhanceBtn"};

 private:
  void Start() override {
    for (auto* button : {&cancelBtn, &exitBtn}) (*button)->clicked.Subscribe(this, [this] { Close(); });
    enhanceBtn->clicked.SubscribeFirst(1, this,
                                       [this] { asked_.Send(PartyFormationEnhanceReq(arg->selectBattleFormation)); });
    // The answer to the enhance request is not looked at where it is sent; the popup redraws when
    // the player's data reports a change.
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { UpdateUI(); });
    UpdateUI();
  }

  void UpdateUI() {
    auto formation = arg->selectBattleFormation;
    int level = ZKUserInfo::GetFormationLevel(formation);
    // With a highest level of 5, level 0 gives neither flag, level 3 gives raises, and level 5
    // gives atEnd.
    bool atEnd = level == DataManager::GetFormationMaxLevel(formation), raises = level > 0 && !atEnd;
    for (auto* part : {&beforeInfo->node(), &afterInfo->node(), nextLineObj.get(), enhanceText.get()})
      part->SetActive(raises);
    for (auto* part : {&learnInfo->node(), learnText.get()}) part->SetActive(!raises);
    if (raises) {
      beforeInfo->Init(int(formation), false);
      afterInfo->Init(int(formation), true);
    } else {
      // Takes the same flag that tells afterInfo from beforeInfo, so it is true while there is
      // still a level to gain.
      learnInfo->Init(int(formation), !atEnd);
    }
    for (auto* button : {&enhanceBtn, &cancelBtn}) (*button)->node().SetActive(!atEnd);
    exitBtn->node().SetActive(atEnd);
    auto cost = DataManager::GetBattleFormationEnhanceCost(formation, level);
    needResourceScrollView->node().SetActive(!atEnd);
    needResourceScrollView->SetItemList(cost);
    // One resource that falls short disables the button. An empty cost list counts as affordable,
    // because all_of is true for no elements.
    enhanceBtn->interactable =
        std::ranges::all_of(cost, [](auto& item) { return ZKUserInfo::CompareResourceValue(*item); });
    ShowTip(level, atEnd);
  }
  void ShowTip(int level, bool atEnd) {
    constexpr int Highest = 25395, Learns = 25334, Certain = 25317, MayFail = 25318, MayFall = 25319;
    if (atEnd) return tipText->SetStringID(Highest, Color());
    if (level == 0) return tipText->SetStringID(Learns);
    // The odds are those in the row of the current level, the one being raised from; levels 0 and
    // highest have already returned above.
    auto odds = Tables().FormationLvCost.Find(&FormationLvCostScript::formationType, arg->selectBattleFormation,
                                              [&](auto& row) { return row.Level == level; });
    // Ratios count in millionths. Success 1000000 with decline 0 is certain; success 800000 with
    // decline 0 may fail; any decline other than 0 may fall, whatever the success ratio. A missing
    // row gives the may-fail text in red.
    bool falls = odds && odds->DeclineRatio1000000 != 0,
         certain = odds && !falls && odds->successRatio1000000 == 1'000'000;
    tipText->SetStringID(certain ? Certain : falls ? MayFall : MayFail, certain ? Color() : Color{1, 0, 0, 1});
  }

  RequestGuard asked_{enhanceBtn};
};

// Shows one of three outcome objects by the result type, and below it the resources whose change
// is present and not zero.
class PopupEnhanceBattleFormationResult final : public PopupOf<PBFormationResult> {
 public:
  Link<Node> successObj{this, "successObj"}, failObj{this, "failObj"}, bicFailObj{this, "bicFailObj"};
  Link<ZWTMPro> textName{this, "textName"};
  Link<ResourceRewardUI> origin{this, "origin"};
  Link<Button> OkBtn{this, "OkBtn"};

 private:
  void Start() override {
    successObj->SetActive(arg->type == EnhanceState::Success);
    failObj->SetActive(arg->type == EnhanceState::Fail);
    bicFailObj->SetActive(arg->type == EnhanceState::Decline);
    textName->SetStringID(arg->descStringID);
    items_.Clear();
    for (auto& gained : arg->resourceList)
      if (auto& item = gained->changeData; item && item->ItemCount != 0)
        items_.Add().Init(item->ItemType, item->ItemCount, item->enhance, item->awake, -1);
    OkBtn->clicked.Subscribe(this, [this] { Run(CloseSoon()); });
  }
  // The popup stays for another 1.5 seconds after the button is pressed, then closes.
  Task<> CloseSoon() {
    co_await Seconds(1.5f);
    Close();
  }
  // Deliberately does nothing, so the back key does not close the result; OkBtn does.
  void PressBackButton() override {}
  Copies<ResourceRewardUI> items_{origin};
};

}  // namespace

static const RegisteredPopup<PopupEnhanceBattleFormation> registered("PopupEnhanceBattleFormation", {
    .example = Examples::Of<PBEnhanceBattleFormation>([](auto& arg) {
      // UpdateUI reads the level from the player's data and not from the argument, so the example
      // has to plant a level there.
      ZKUserInfo::my.FormationInfo = New<PartyFormationInfo>();
      ZKUserInfo::my.FormationInfo->formationLevel1 = 2;
      arg.selectBattleFormation = Defines::PartyFormation::formationLevel1;
    })});
static const RegisteredPopup<PopupEnhanceBattleFormationResult> result(
    "PopupEnhanceBattleFormationResult", {.example = Examples::Of<PBFormationResult>([](auto& arg) {
                                            arg.type = EnhanceState::Success, arg.descStringID = 25331;
                                          })});
