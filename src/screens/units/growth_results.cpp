// What became of a unit that has grown.
#include "model/popups/units.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/icons.hpp"
#include "state/items/items.hpp"
#include "state/units/levels.hpp"
#include "state/units/skill_growth.hpp"
#include "state/units/skills.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_growth.hpp"
#include "state/units/unit_stats.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/result_popup.hpp"
#include "ui/widgets/reward_list.hpp"

using Defines::ConstDefType;
using LearntOr = Defines::PopupUnitSkillGrowUpSuccess_ESTATE;

constexpr int BeyondLimit = 65961, AwakenedTitle = 16958;

namespace {

// Gives the sample arguments below a dummy unit with a chosen awake value.
Ref<UnitData> ExampleUnit(int awake) {
  auto unit = DataManager::GetDummyUnitData(Examples::Mir);
  unit->awake = awake;
  return unit;
}

// Serves both for a skill just learnt and for one that rose; the state chooses only the animation,
// and the texts are filled the same way.
class PopupUnitSkillGrowUpSuccess final : public ResultPopup<PBUnitSkillGrowUpSuccess> {
 public:
  PopupUnitSkillGrowUpSuccess() : ResultPopup(3) {}
  Link<Image> skillImg{this, "skillImg"};
  Link<ZWTMPro> textName{this, "textName"}, preLevel{this, "preLevel"}, nextLevel{this, "nextLevel"};
  Link<Figure> figure{this, "figure"};

 private:
  void Fill() override {
    // Played before the skill is looked up, so the animation runs even when there is no row and
    // the texts stay as they were.
    figure->Play(arg->state == LearntOr::GETSKILL ? "get_skill" : "skill_up", false);
    auto skill = arg->skillData ? Tables().Skillinfo.Find(&SkillinfoScript::skillID, arg->skillData->skillID) : nullptr;
    if (!skill) return;
    // Read from the player's current state, not from the argument, so the popup must be opened
    // after the new level has arrived there.
    int level = ZKUserInfo::GetSkillLevel(skill->skillID);
    textName->SetStringID(skill->nameID);
    nextLevel->SetText(level);
    // The caller may leave preLevel at 0 when the skill rose by one. At level 5, a preLevel of 3
    // shows 3 and 5, while 0 shows 4 and 5.
    preLevel->SetText(arg->preLevel > 0 ? arg->preLevel : level - 1);
    Run(Icons::GetBattleSkillIconImage(skillImg, DataManager::GetSkillOwner(*skill), skill->skillType, "_b"));
  }
};
static const RegisteredPopup<PopupUnitSkillGrowUpSuccess> skill(
    "PopupUnitSkillGrowUpSuccess", {.example = Examples::Of<PBUnitSkillGrowUpSuccess>([](auto& arg) {
                                      arg.skillData = New<SkillData>(), arg.skillData->skillID = Examples::ArensSkill,
                                      arg.state = LearntOr::SKILLLEVELUP;
                                    })});

// Shows one of two tiers, split at the UnitMaxAwaken constant. Without a unit or its table row
// nothing is changed.
class PopupUnitAwakeSuccess final : public ResultPopup<PBUnitAwakeSuccess> {
 public:
  PopupUnitAwakeSuccess() : ResultPopup(3) {}
  Link<Image> awakeImg{this, "awakeImg"}, awake2Img{this, "awake2Img"};
  Link<Node> goAwake1{this, "goAwake1"}, goAwake2{this, "goAwake2"};  // of the two tiers
  Link<ZWTMPro> textName{this, "textName"}, textName2{this, "textName2"};

 private:
  void Fill() override {
    auto row = arg->unitData ? DataManager::GetUnitInfo(arg->unitData->UnitID) : nullptr;
    if (!row) return;
    int awake = arg->unitData->awake, usual = int(DataManager::GetConstValue(ConstDefType::UnitMaxAwaken));
    // If UnitMaxAwaken were 5, an awake value of 5 would still be in the first tier and 6 in the
    // second.
    bool second = awake > usual;
    goAwake1->SetActive(!second);
    goAwake2->SetActive(second);
    // Looked up with the full awake value, unlike the icon below, which is capped. If there is no
    // name row the text keeps what it had.
    if (auto name = DataManager::GetUnitAwakeName(row->classType, awake)) textName->SetStringID(name->nameID);
    textName2->SetStringID(second ? BeyondLimit : AwakenedTitle);
    // Both images get the same icon, whichever tier is on. The number stops one above the usual
    // limit: with a limit of 5, awake values of 6 and 8 both load icon 6.
    for (auto* image : {&awakeImg, &awake2Img})
      Run(Icons::LoadAwakenIconImage(*image, row->classType, std::min(awake, usual + 1)));
  }
};
static const RegisteredPopup<PopupUnitAwakeSuccess> awake(
    "PopupUnitAwakeSuccess",
    {.example = Examples::Of<PBUnitAwakeSuccess>([](auto& arg) { arg.unitData = ExampleUnit(3); })});

// This one can be left at once by the back key.
class PopupUnitRevolutionAwakeSuccess final : public PopupOf<PBPopupUnitRevolutionAwakeSuccess> {
 public:
  Link<ZWTMPro> unitNameText{this, "unitNameText"};
  Link<Button> closeBtn{this, "closeBtn"};
  // Seconds before the close button appears; 1.5 unless the setting says otherwise.
  Setting<float> delaytime{this, "delaytime", 1.5f};

 private:
  void Start() override {
    // Hidden before OfferClose starts, so the button can't be tapped during the delay.
    closeBtn->node().SetActive(false);
    closeBtn->clicked.SubscribeFirst(0.5, this, [this] { Close(); });
    // A missing row leaves only the name unset; the close button is still offered below.
    if (auto row = DataManager::GetUnitInfo(arg->unitID)) unitNameText->SetStringID(row->nameID);
    Run(OfferClose());
  }
  Task<> OfferClose() {
    co_await Seconds(delaytime);
    closeBtn->node().SetActive(true);
  }
};
static const RegisteredPopup<PopupUnitRevolutionAwakeSuccess> revolution(
    "PopupUnitRevolutionAwakeSuccess",
    {.example = Examples::Of<PBPopupUnitRevolutionAwakeSuccess>([](auto& arg) { arg.unitID = Examples::Mir; })});

class PopupUnitOvercomeLevelUpSuccess final : public ResultPopup<PBUnitOvercomeLevelUpSuccess> {
 public:
  PopupUnitOvercomeLevelUpSuccess() : ResultPopup(0.5f) {}
  Link<ZWTMPro> currentLevel{this, "currentLevel"}, overcomeLevel{this, "overcomeLevel"}, maxLevel{this, "maxLevel"};

 private:
  void Fill() override {
    if (!arg->unitData) return;
    // The overcome levels are taken off because they have a text of their own: a unit level of 62
    // with 2 overcome shows 60 and 2.
    currentLevel->SetText(ZKUserInfo::GetUnitLevel(*arg->unitData) - arg->unitData->overcome);
    overcomeLevel->SetText(arg->unitData->overcome);
    // The same table constant for every unit, not a limit worked out for this one.
    maxLevel->SetText(DataManager::GetConstValue(ConstDefType::UnitMaxLevel));
  }
};
static const RegisteredPopup<PopupUnitOvercomeLevelUpSuccess> overcome(
    "PopupUnitOvercomeLevelUpSuccess", {.example = Examples::Of<PBUnitOvercomeLevelUpSuccess>([](auto& arg) {
                                          arg.unitData = ExampleUnit(6), arg.unitData->overcome = 2;
                                        })});

// What the next star takes of the unit's own pieces.
class PopupEnhanceUnitAwake final : public PopupOf<PBEnhanceUnitAwake> {
 public:
  Link<Button> enhanceBtn{this, "enhanceBtn"}, CancelBtn{this, "CancelBtn"};
  Link<ResourceRewardScrollView> rewardScrollView{this, "rewardScrollView"};

 private:
  void Start() override {
    if (!ZKUserInfo::GetUnitInfo(arg->unitID) || !DataManager::GetUnitInfo(arg->unitID)) return;
    CancelBtn->clicked.Subscribe(this, [this] { Close(); });
    // Pieces may come in while the popup is open, so the cost and the button are worked out again
    // at each change.
    ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, [this] { ShowCost(); });
    ShowCost();
  }
  // Tells two cases apart: with no row for a next star the button is hidden, while with too few
  // pieces it stays visible but can't be pressed. It may run many times, so it sets the button's
  // state on each run.
  void ShowCost() {
    // The unit's rarity is the key into the awaken column: a rarity of 3 finds the row whose
    // awaken is 3, and that row gives the count of pieces.
    auto row = Tables().UnitAwakeInfo.Find(&UnitAwakeInfoScript::awaken, int(DataManager::GetUnitRarity(arg->unitID)));
    enhanceBtn->node().SetActive(bool(row));
    if (!row) return;
    auto cost = New<ItemData>();
    // The item ID is put together from the piece type and the unit ID, so the pieces of another
    // unit don't count.
    cost->ItemType = Extension::ToID(Defines::ItemPieceType::Unit, arg->unitID);
    cost->ItemCount = row->heroMaterialCount;
    rewardScrollView->SetItemList(List<Ref<ItemData>>{cost});
    // With a cost of 30, holding 30 enables the button and 29 doesn't.
    enhanceBtn->interactable = ZKUserInfo::CompareResourceValue(*cost);
  }
};
static const RegisteredPopup<PopupEnhanceUnitAwake> pieces(
    "PopupEnhanceUnitAwake",
    {.example = Examples::Of<PBEnhanceUnitAwake>([](auto& arg) { arg.unitID = Examples::Mir; })});

}  // namespace
