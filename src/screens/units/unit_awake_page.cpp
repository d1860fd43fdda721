// Awakening: the usual steps first, then those of the second tier.
#include <set>

#include "core/game_connection.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "model/lists.hpp"
#include "model/popups/units.hpp"
#include "model/rules/item_numbers.hpp"
#include "screens/units/stat_gain.hpp"
#include "screens/units/unit_page.hpp"
#include "state/icons.hpp"
#include "state/items/items.hpp"
#include "state/pref_flag.hpp"
#include "state/units/revolution_road.hpp"
#include "state/units/skill_growth.hpp"
#include "state/units/skills.hpp"
#include "state/units/unit_growth.hpp"
#include "state/units/unit_stats.hpp"
#include "tables/constants.hpp"
#include "ui/items/material_counts.hpp"
#include "ui/text/game_texts.hpp"
#include "ui/widgets/awaken_marks.hpp"

using namespace Defines;

namespace {

// The last step of the first tier. The second tier runs from Usual() + 1 to Last().
int Usual() { return int(DataManager::GetConstValue(ConstDefType::UnitMaxAwaken)); }
int Last() { return int(DataManager::GetConstValue(ConstDefType::UnitMaxAwaken2)); }

// One step to choose. It is grey until the unit has taken it.
class UnitAwakeIconUI final : public Component {
 public:
  Link<Button> clickBtn{this, "clickBtn"};
  Link<Image> profile{this, "profile"};
  Link<ZWTMPro> nameText{this, "nameText"};
  Link<Node> selectObj{this, "selectObj"};
  int awakeIndex = 0;

  void Show(const UnitData& unit, const UnitInfoScript& row, int step, bool selected) {
    awakeIndex = step;
    // Icons whose number would go past the last step are hidden, so the list may hold more icons
    // than a tier has steps.
    node().SetActive(step <= Last());
    selectObj->SetActive(selected);
    if (auto name = DataManager::GetUnitAwakeName(row.classType, step)) nameText->SetStringID(name->nameID);
    Run(Icons::LoadAwakenIconImage(profile, row.classType, step));
    profile->material = unit.awake < step ? Material::Gray() : nullptr;
  }
};
static const Registered<UnitAwakeIconUI> icon("UnitAwakeIconUI");

class UnitAwakeUI final : public UnitPage {
 public:
  Links<UnitAwakeIconUI> awakeUIList{this, "awakeUIList"};
  Link<Node> materialObj{this, "materialObj"}, completeObj{this, "completeObj"},
      materiallackNotice{this, "materiallackNotice"};
  Link<EquipMaterialCountUI> requireMaterial1{this, "requireMaterial1"}, requireMaterial2{this, "requireMaterial2"};
  Link<ResourceRewardUI> requireGold{this, "requireGold"};
  Link<Button> awakeBtn{this, "awakeBtn"},
      changeAwakenBtn{this, "changeAwakenBtn"};  // take the step; see the other tier
  Link<ZWTMPro> skillName{this, "skillName"}, nameText{this, "nameText"}, nameDesc{this, "nameDesc"},
      titleAwakeText{this, "titleAwakeText"};
  Link<ZWTMPro> changeAwakeText{this, "changeAwakeText"}, awakeText{this, "awakeText"},
      awakeCompleteText{this, "awakeCompleteText"}, awakeMaxCount{this, "awakeMaxCount"};
  Link<Node> awakeGuideBtn{this, "awakeGuideBtn"}, awake2GuideBtn{this, "awake2GuideBtn"};  // of each tier
  Link<Image> profile{this, "profile"}, transcendObj{this, "transcendObj"};
  Link<StatUpDescUI> atkStat{this, "atkStat"}, hpStat{this, "hpStat"}, defStat{this, "defStat"},
      reduceStat{this, "reduceStat"};

 private:
  void Wire() override {
    // The step is read from the icon at the tap and not fixed here, because Choose renumbers the
    // same icons when the tier changes.
    for (auto& icon : awakeUIList) icon->clickBtn->clicked.Subscribe(this, [this, icon] { Choose(icon->awakeIndex); });
    changeAwakenBtn->clicked.SubscribeFirst(0.7, this, [this] { ShowTier(!second_); });
    awakeBtn->clicked.SubscribeFirst(2, this, [this] { Run(Awaken()); });
  }

  bool Draw(const Ref<UnitData>& unit, const UnitInfoScript&) override {
    // The exchange stores the new pair and compares it with the old one. If nothing but the
    // surroundings changed, the step the player was looking at stays. If the unit went from 3 to
    // 4, or is another unit, ShowTier starts again from the step that comes next.
    std::pair now(unit->UnitID, unit->awake);
    if (std::exchange(drawn_, now) == now) Choose(step_);  // the player may look at another one
    else ShowTier(unit->awake >= Usual());
    return true;
  }
  // Forgetting the pair makes the next Draw go through ShowTier, so a reopened page starts at the
  // unit's next step and not at the one last looked at.
  void OnDisable() override { drawn_ = {}; }
  void ShowTier(bool second) {  // with its next step, or its last one
    struct Words {
      int change, awake, complete, title;
    };
    static constexpr Words usual{65959, 845, 1000, 28104}, beyond{65958, 65963, 65962, 67631};
    second_ = second;
    auto& words = second ? beyond : usual;
    changeAwakeText->SetStringID(words.change);
    awakeText->SetStringID(words.awake);
    awakeCompleteText->SetStringID(words.complete);
    titleAwakeText->SetStringID(words.title);
    awakeGuideBtn->SetActive(!second);
    awake2GuideBtn->SetActive(second);
    // The switch between tiers appears once all the usual steps are taken.
    changeAwakenBtn->node().SetActive(Unit()->awake >= Usual());
    int next = Unit()->awake + 1;
    // Say the usual steps end at 6 and the last is 12. A unit at 3 gets step 4 in the first tier;
    // a unit at 8 gets 9 in the second and 6 in the first; a unit at 12 stays at 12. The clamp
    // needs Usual() + 1 to be no greater than Last().
    Choose(second ? std::clamp(next, Usual() + 1, Last()) : std::min(next, Usual()));
  }

  // Looks at a step without taking it, and redraws all that depends on it. step_ has to be set
  // first, since ShowAbility and ShowCost read it from the member. second_ must already be right,
  // because the icon numbers follow from it.
  void Choose(int step) {
    auto row = DataManager::GetUnitInfo(Unit()->UnitID);
    if (!row) return;
    step_ = step;
    // The counter is raised before it is used, so the first icon stands for step 1, or for Usual()
    // + 1 in the second tier.
    int shown = second_ ? Usual() : 0;
    for (auto& icon : awakeUIList) ++shown, icon->Show(*Unit(), *row, shown, shown == step);
    marks_.Show(Unit()->UnitID, step);
    Run(Icons::LoadAwakenIconImage(profile, row->classType, step));
    auto name = DataManager::GetUnitAwakeName(row->classType, step);
    if (name) nameText->SetStringID(name->nameID);
    ShowAbility(name);
    for (auto [line, stat] : {std::pair(&atkStat, EStatType::ATK),
                              {&hpStat, EStatType::LIFE},
                              {&defStat, EStatType::DEF},
                              {&reduceStat, EStatType::REDUCE_DAMAGE_AWAKE}})
      (*line)->InitUnitAwake(*Unit(), step, stat);
    // A step that was already taken shows the completed panel, and its price is not worked out.
    bool ahead = step > Unit()->awake;
    materialObj->SetActive(ahead);
    completeObj->SetActive(!ahead);
    if (ahead) ShowCost();
  }

  // The usual steps add to a skill.
  void ShowAbility(const Ref<UnitAwakeNameScript>& name) {
    // Hidden first, and brought back below only if a skill gains something at this step.
    skillName->node().SetActive(false);
    // At the very last step of the second tier a unit of Hero rarity gets no description, even
    // though its text is still set.
    bool heroesEnd = second_ && step_ == Last() && DataManager::GetUnitRarity(Unit()->UnitID) == ItemRarity::Hero;
    nameDesc->node().SetActive(name && !heroesEnd);
    if (name) nameDesc->SetStringID(name->descID);
    if (second_) return;
    for (auto& skill : DataManager::GetSkillArg(Unit()->UnitID)) {
      // The set puts the distinct steps in order, however many arguments share one. With arguments
      // at 0, 3, 3 and 6 it holds 0, 3, 6: step 3 is at distance 1 and takes addDescID, step 6 is
      // at distance 2 and takes addDescID2. All arguments still go into args, as the description
      // is filled in from them.
      std::set<int> steps;
      auto args = List<Ref<UnitSkillArgScript>>::Empty();
      for (auto& arg : skill.args) steps.insert(arg->additional), args.push_back(arg);
      auto found = steps.find(step_);
      auto row = found == steps.end() ? nullptr : Tables().Skillinfo.Find(&SkillinfoScript::skillID, skill.skillID);
      // A skill with no argument for this step, or without a table row, is passed over. The first
      // one that fits ends the search.
      if (!row) continue;
      bool later = std::distance(steps.begin(), found) == 2;
      skillName->node().SetActive(true);
      skillName->SetStringID(row->nameID);
      // The line may have been hidden above for want of a name row, so it is switched on again.
      // The skill's text then replaces the one of the step.
      nameDesc->node().SetActive(true);
      nameDesc->SetPlain(GameTexts::GetSkillDesc(later ? row->addDescID2 : row->addDescID, args,
                                                 ZKUserInfo::GetSkillLevel(skill.skillID), step_));
      return;
    }
  }

  void ShowCost() {
    constexpr int PiecesOf[] = {68927, 68926};  // "so many pieces", of each tier
    cost_ = DataManager::GetAwakeStep(Unit()->UnitID, step_, &ZKUserInfo::GetResourceValue);
    std::size_t place = 0;
    for (auto* counter : {&requireMaterial1, &requireMaterial2}) {
      // A step may need fewer materials than there are cells; the cells left over are hidden.
      bool used = place < cost_.shown.size();
      (*counter)->node().SetActive(used);
      if (used) {
        // The owned number is capped at the price: with 250 owned and a price of 100, the cell is
        // given 100.
        auto& price = cost_.shown[place];
        (*counter)->NotUseClearBtn();
        (*counter)->Init(price.itemType, price.count,
                         std::min(ZKUserInfo::GetResourceValue(price.itemType), price.count));
      }
      ++place;
    }
    requireGold->Init(Extension::ToID(ItemCoinType::Gold), cost_.gold);
    materiallackNotice->SetActive(cost_.counted < cost_.needed);
    // The tier serves as the index: false picks the first text, true the second.
    awakeMaxCount->SetStringID(PiecesOf[second_]);
    awakeMaxCount->SetText(cost_.needed);
    // Later steps can be looked at with their price, but just the next one can be taken. For a
    // unit at 3 the button works at step 4 and not at step 5, even if that could be paid.
    awakeBtn->interactable = cost_.payable && step_ == Unit()->awake + 1;
  }

  Task<> Awaken() {
    constexpr int UsesStandIns = 60552;
    static const PrefFlag asksNoMore = "HLV_LEGEND_PIECE_USE_WARN";
    // Unit and tier are copied before the first wait, as the player may choose others while the
    // question or the request is pending.
    int unitID = Unit()->UnitID;
    bool second = second_;
    if (cost_.standIns && !asksNoMore) {
      auto question = New<PBYesNo>();
      question->strDesc = Format(Managers::String().GetString(UsesStandIns), cost_.standIns);
      if (co_await Ask(question) != Answer::Yes) co_return;
    }
    // The tiers have requests of different types, so each branch sends and awaits its own.
    bool awoke = second ? co_await asked_.Send(UnitAwake2Req(unitID)) == Errors::S_OK
                        : co_await asked_.Send(UnitAwakeReq(unitID)) == Errors::S_OK;
    if (!awoke) co_return;
    co_await Until([shown = Define::EPOPUP_TYPE::PopupUnitAwakeSuccess] {  // it would cover the words
      return !Managers::Popup().IsWaitPopup(shown) && !Managers::Popup().CheckContainPopup(shown);
    });
    screen_->Speaks.Fire(Define::GameVoiceType::uAwaken);
  }

  int step_ = 1;
  bool second_ = false;
  std::pair<int, int> drawn_;  // the unit, and how far it was awakened; none once another page is open
  DataManager::AwakeStep cost_;
  // Members are built in the order of their declaration, so marks_ and asked_ stand after the
  // links that are handed to them.
  AwakenMarks marks_{transcendObj, Icons::GradeSize::M};
  RequestGuard asked_{awakeBtn};
};
static const Registered<UnitAwakeUI> registered("UnitAwakeUI");

// Once awakened far enough, a unit can be revolutionised, one time.
class UnitRevolutionUI final : public UnitPage {
 public:
  Link<Button> revolutionBtn{this, "revolutionBtn"};
  Link<EquipMaterialCountUI> requireMaterial1{this, "requireMaterial1"}, requireMaterial2{this, "requireMaterial2"};
  Link<ResourceRewardUI> requireGold{this, "requireGold"};
  Link<StatUpDescUI> atkStat{this, "atkStat"}, hpStat{this, "hpStat"}, defStat{this, "defStat"};
  Link<Node> revolutionMaterialObj{this, "revolutionMaterialObj"}, revolutionCompleteObj{this, "revolutionCompleteObj"},
      notEnoughMaterialObj{this, "notEnoughMaterialObj"};

 private:
  void Wire() override {
    revolutionBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(Revolutionise()); });
  }

  bool Draw(const Ref<UnitData>& unit, const UnitInfoScript&) override {
    using enum Define::RevolutionState;
    auto state = DataManagerExtension::GetUnitRevolutionState(unit);
    revolutionMaterialObj->SetActive(state == Able);
    revolutionCompleteObj->SetActive(state == Complete);
    // The stats are filled in for every state but visible only when the revolution can be done or
    // is done. InitUnitRevolution shows one value, with no arrow.
    for (auto [line, stat] :
         {std::pair(&atkStat, EStatType::ATK), {&hpStat, EStatType::LIFE}, {&defStat, EStatType::DEF}}) {
      (*line)->node().SetActive(state == Able || state == Complete);
      (*line)->InitUnitRevolution(*unit, stat);
    }
    // A price is asked for only while the unit can be revolutionised. In any other state cost is
    // empty, which makes payable false and disables the button.
    auto cost = state == Able ? DataManager::GetRevolutionCost(*unit) : std::nullopt;
    bool payable = cost && ZKUserInfo::CanRevolutionise(unit);
    revolutionBtn->interactable = payable;
    notEnoughMaterialObj->SetActive(state == Able && !payable);
    // Without a price the page still has its other parts to show, so this returns true; false
    // would mean that there is nothing to show.
    if (!cost) return true;
    std::size_t place = 0;
    for (auto* counter : {&requireMaterial1, &requireMaterial2}) {
      // Both cells are always filled, unlike on the awakening page, so the price has to come with
      // two materials.
      auto& price = cost->materials[place++];
      (*counter)->NotUseClearBtn();
      (*counter)->Init(price.itemType, price.count,
                       std::min(ZKUserInfo::GetResourceValue(price.itemType), price.count));
    }
    requireGold->Init(Extension::ToID(ItemCoinType::Gold), cost->gold);
    return true;
  }
  Task<> Revolutionise() {
    // Made before the request, so that it carries the unit's id across the wait. The popup then
    // names the unit that was asked for, even if another has been chosen since.
    auto arg = New<PBPopupUnitRevolutionAwakeSuccess>();
    arg->unitID = Unit()->UnitID;
    if (co_await asked_.Send(UnitAwakeRevolutionReq(arg->unitID)) != Errors::S_OK) co_return;
    Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupUnitRevolutionAwakeSuccess, arg);
    screen_->Speaks.Fire(Define::GameVoiceType::uSignature);
    // Reads the state anew, so that the panels and the button follow what the unit has become.
    UpdateUI();
  }
  RequestGuard asked_{revolutionBtn};
};
static const Registered<UnitRevolutionUI> revolution("UnitRevolutionUI");

}  // namespace
