// Levels of its own for an awakened unit, on top of the one that all units share.
#include "core/request_guard.hpp"
#include "model/popups/common.hpp"
#include "model/popups/units.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/records.hpp"
#include "state/items/items.hpp"
#include "state/units/unit_growth.hpp"
#include "state/units/unit_stats.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/game_texts.hpp"
#include "ui/widgets/count_picker.hpp"
#include "ui/widgets/reward_cell.hpp"

using Define::EPOPUP_TYPE;
using Defines::ItemRarity;

namespace {

// Raises a unit's overcome level by a chosen number of steps, or takes it back to get materials
// returned. Start finds the level, turns away units that can't have one, and makes plan_ for the
// steps still ahead; Offer wires the picker only if there are some. Show prices each choice from
// the plan, and Overcome sends it. A reset goes through a question in another popup, which sends
// its own request after this one has closed.
class PopupUnitOvercomeLevelUp final : public PopupOf<PBUnitOvercomeLevelUp> {
 public:
  Link<Button> okBtn{this, "okBtn"}, cancelBtn{this, "cancelBtn"}, resetBtn{this, "resetBtn"},
      minBtn{this, "minBtn"}, maxBtn{this, "maxBtn"};
  CountPicker count{this, "slider", "plusBtn", "minusBtn"};
  Link<ZWTMPro> prevLevel{this, "prevLevel"}, nextLevel{this, "nextLevel"}, maxLevel{this, "maxLevel"},
      countText{this, "countText"}, useCountText{this, "useCountText"}, stat1TitleText{this, "stat1TitleText"};
  Link<Node> ancientNoticeObj{this, "ancientNoticeObj"}, maxDpObj{this, "maxDpObj"},
      growthObj{this, "growthObj"};  // the end is reached, or not
  Link<ResourceRewardUI> costGold{this, "costGold"}, costUI{this, "costUI"};

 private:
  void Start() override {
    auto unit = ZKUserInfo::GetUnitInfo(arg->targetUnitID);
    rarity_ = DataManager::GetUnitRarity(arg->targetUnitID);
    level_ = unit ? unit->overcome : 0;
    auto rows = DataManager::GetOvercomeRows(rarity_);
    // The level serves as an index into the rows, so it must lie below their number: with 6 rows,
    // 0 to 5 pass. A negative item type means that this rarity has no material to pay with.
    if (!unit || level_ >= int(rows.size()) || DataManager::GetUnitOverComeItemType(rarity_) < 0) {
      Managers::Popup().ShowClientError(Errors::E_OvercomeUnit_GetUnitOvercomeScript);
      return Close();
    }
    plan_ = DataManager::GetOvercomePlan(rarity_, level_);
    bool more = plan_.Steps() > 0;
    // At the end of the rows the popup still opens, for the reset remains possible there; only the
    // growth part and its button go.
    maxDpObj->SetActive(!more);
    growthObj->SetActive(more);
    okBtn->node().SetActive(more);
    ancientNoticeObj->SetActive(rarity_ == ItemRarity::Ancient);
    resetBtn->interactable = level_ > 0;
    cancelBtn->clicked.Subscribe(this, [this] { Close(); });
    resetBtn->clicked.SubscribeFirst(0.5, this, [this] { AskReset(); });
    // The row after the present level exists only while steps are left, so it isn't touched
    // otherwise.
    if (more) Offer(*rows[std::size_t(level_) + 1]);
  }
  void Offer(const UnitOvercomeInfoScript& next) {
    // Other rarities show no stat line, and neither does a row without a stat type.
    bool gains = rarity_ == ItemRarity::Ancient && int(next.statType) > 0;
    stat1TitleText->node().SetActive(gains);
    if (gains)
      stat1TitleText->SetText(GameTexts::GetStatTypeString(next.statType),
                              GameTexts::GetStatValueToString(next.statType, next.statVal));
    prevLevel->SetText(level_);
    maxLevel->SetText(level_ + plan_.Steps());
    // The picker begins at 1, even for a player who can't pay for it. Show then finds 1 above a
    // Payable of 0 and turns the button off, with the price in view.
    count.Offer(1, [this] { return plan_.Payable(); }, [this](int levels) { Show(levels); });
    minBtn->clicked.Subscribe(this, [this] { count.Set(1); });
    maxBtn->clicked.Subscribe(this, [this] { count.Set(count.Most()); });
    okBtn->clicked.Subscribe(this, [this] { Run(Overcome()); });
  }
  void Show(int levels) {
    auto cost = plan_.Cost(levels);
    auto material = DataManager::GetUnitOverComeItemType(rarity_);
    // Only the first material of the price is shown, and none counts as 0. Held is read afresh
    // here, so it follows the player's stock.
    auto needed = cost.materials.empty() ? 0 : cost.materials[0].count, held = ZKUserInfo::GetResourceValue(material);
    nextLevel->SetText(level_ + levels);
    countText->SetText(levels, count.Most());
    costGold->Init(Extension::ToID(Defines::ItemCoinType::Gold), cost.gold);
    useCountText->SetText(needed);
    costUI->Init(material, held);
    costUI->SetColor(held >= needed ? Color() : Color(1, 0, 0, 1));
    // The two ends of the picker switch off their own shortcuts, while the purchase depends on
    // what can be paid.
    maxBtn->interactable = levels < count.Most();
    minBtn->interactable = levels > 1;
    okBtn->interactable = levels <= plan_.Payable();
  }
  Task<> Overcome() {
    // Here the request carries the number of steps, not the level to reach: at level 2 with 3
    // chosen it sends 3.
    if (co_await asked_.Send(OvercomeUnitReq(arg->targetUnitID, count.Count())) == Errors::S_OK) Close();
  }

  void AskReset() {
    auto text = [](int id) { return Managers::String().GetString(id); };
    auto question = New<PBYesnoReward>();
    question->title = text(32856);
    question->desc = text(32859);
    question->rewardTitleText = text(32855);
    question->yesBtnText = text(25766);
    question->noBtnText = text(10268);
    question->warningInfoText = text(32853);
    // The refund is worked out for the whole way up to the present level, and its materials are
    // listed in the question.
    for (auto& price : DataManager::GetOvercomeRefund(rarity_, level_).materials)
      question->itemDatas.push_back(ExtendedHelper::ItemOf(price.itemType, price.count));
    // The id is copied into the handler, because this popup is closed by the time the player
    // answers.
    question->subjectYes = [unitID = arg->targetUnitID] { Managers::Server().Send(InitOvercomeUnitReq(unitID)); };
    Close();
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupYesNoReward, question);
  }

  ItemRarity rarity_{};
  int level_ = 0;
  LevelPlan plan_;
  RequestGuard asked_{okBtn};
};

static const RegisteredPopup<PopupUnitOvercomeLevelUp> registered(
    "PopupUnitOvercomeLevelUp",
    {.window = true,
     .example = Examples::Of<PBUnitOvercomeLevelUp>([](auto& arg) { arg.targetUnitID = Examples::Mir; })});

}  // namespace
