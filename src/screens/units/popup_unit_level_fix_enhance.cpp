// Several levels of a skill at once, as far as the player can go now.
#include "core/request_guard.hpp"
#include "model/popups/units.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbers.hpp"
#include "state/icons.hpp"
#include "state/items/items.hpp"
#include "state/units/skill_growth.hpp"
#include "state/units/skills.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/user_info.hpp"
#include "ui/items/material_counts.hpp"
#include "ui/lists/copies.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/count_picker.hpp"

namespace {

// Lets the player raise one skill by several levels with a single request. The picker asks Payable
// how far it may go, which also renews plan_, and calls Show with the chosen number; Show prices
// it from that same plan. Enhance then sends the level to be reached and closes on success. The
// level learnt so far is read once in Start and is the base of these sums.
class PopupUnitLevelFixEnhance final : public PopupOf<PBUnitLevelFixEnhance> {
 public:
  Link<Image> profile{this, "profile"}, battleSkillIcon{this, "battleSkillIcon"};
  Link<ZWTMPro> titleText{this, "titleText"}, levelText{this, "levelText"},
      targetLevelText{this, "targetLevelText"}, taregtCountText{this, "taregtCountText"};
  CountPicker count{this, "repeatSlider", "plusBtn", "minusBtn"};
  Link<Button> maxBtn{this, "maxBtn"}, cancleBtn{this, "cancleBtn"}, confirmBtn{this, "confirmBtn"};
  Link<EquipMaterialCountUI> materailOrigin{this, "materailOrigin"};  // copied for each material
  Link<ZWTMPro> requireGoldCountText{this, "requireGoldCountText"};
  Link<ResourceRewardUI> ownGold{this, "ownGold"};

 private:
  void Start() override {
    cancleBtn->clicked.Subscribe(this, [this] { Close(); });
    // Stays off until Show has a number above zero. If the skill or the unit is missing, Start
    // ends here and only the cancel button works.
    confirmBtn->interactable = false;
    auto& skill = arg->Info;
    if (!skill || !arg->selectUnit) return;
    Run(Icons::GetBattleSkillIconImage(profile, DataManager::GetSkillOwner(*skill), skill->skillType, "_b"));
    Run(Icons::GetIconSkillTypeTextImage(battleSkillIcon, skill->skillType));
    titleText->SetStringID(skill->nameID);
    learnt_ = ZKUserInfo::GetSkillLevel(skill->skillID);
    levelText->SetText(learnt_);
    // learnt_ must be known by now, because Payable depends on it. The picker begins at 0, where
    // nothing is bought and the confirm button is off.
    count.Offer(0, [this] { return Payable(); }, [this](int levels) { Show(levels); });
    maxBtn->clicked.Subscribe(this, [this] { count.Set(count.Most()); });
    confirmBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(Enhance()); });
  }
  int Payable() {  // the training may reach a level that opens more steps
    // A skill not learnt yet, at level 0, gets no plan and keeps the empty one.
    if (learnt_) plan_ = ZKUserInfo::GetSkillPlan(*arg->Info, *arg->selectUnit);
    return plan_.Payable();
  }
  void Show(int levels) {
    // With level 3 learnt and 2 chosen, this shows 5 and the line below 2.
    targetLevelText->SetText(learnt_ + levels);
    taregtCountText->SetText(levels);
    auto cost = plan_.Cost(levels);
    // The price is the sum for the chosen steps, so the number of materials may change with each
    // move of the slider; the copies are resized to match before they are filled.
    materials_.Resize(cost.materials.size());
    for (std::size_t i = 0; i < cost.materials.size(); ++i) {
      auto& price = cost.materials[i];
      materials_[i].NotUseClearBtn();
      materials_[i].Init(price.itemType, price.count, price.count);
    }
    auto gold = Extension::ToID(Defines::ItemCoinType::Gold);
    ownGold->Init(gold, ZKUserInfo::GetResourceValue(gold));
    requireGoldCountText->SetText(Extension::ValueToString(cost.gold));
    confirmBtn->interactable = levels > 0;
  }
  Task<> Enhance() {
    // The request carries the level to reach, not the number of steps: 3 learnt and 2 chosen sends
    // 5. On another result than S_OK the popup stays open with the choice kept.
    if (co_await asked_.Send(
            UnitLearnNormalSkillTargetLevelReq(arg->Info->skillID, learnt_ + count.Count())) == Errors::S_OK)
      Close();
  }

  int learnt_ = 0;
  LevelPlan plan_;
  Copies<EquipMaterialCountUI> materials_{materailOrigin};
  RequestGuard asked_{confirmBtn};
};

static const RegisteredPopup<PopupUnitLevelFixEnhance> registered(
    "PopupUnitLevelFixEnhance",
    {.window = true, .example = Examples::Of<PBUnitLevelFixEnhance>([](auto& arg) {
                       arg.Info = Tables().Skillinfo.Find(&SkillinfoScript::skillID, Examples::ArensSkill);
                       arg.selectUnit = DataManager::GetDummyUnitData(Examples::Aren);
                     })});

}  // namespace
