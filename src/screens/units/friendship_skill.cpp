// The skill that a friend teaches, beside what it takes to raise his friendship's grade; and how a step with
// it went.
#include "core/game_connection.hpp"
#include "core/request_guard.hpp"
#include "model/rules/item_numbers.hpp"
#include "screens/units/friendship_page.hpp"
#include "screens/units/skill_views.hpp"
#include "state/items/items.hpp"
#include "state/units/friendship_progress.hpp"
#include "state/units/skill_growth.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/units.hpp"
#include "tables/constants.hpp"
#include "ui/items/cost_view.hpp"
#include "ui/popup/examples.hpp"
#include "ui/rewards/reward_show.hpp"

using namespace Defines;

namespace {

constexpr std::int64_t GradeStone = Extension::ToID(ItemMaterialType::FriendshipGradeUp);

// Draw shows the skill at its present level beside the next one, and ShowGrade adds the price of
// the next grade. A friend without a skill leaves only noneObj to be seen.
class UnitFriendShipSkillUI final : public FriendshipPage {
 public:
  Link<ZWTMPro> skillNameText{this, "skillNameText"}, preLevel{this, "preLevel"}, nextLevel{this, "nextLevel"};
  Link<UnitSkillDescUI> preDescUI{this, "preDescUI"}, postDescUI{this, "postDescUI"};
  Link<Node> preEmepyObj{this, "preEmepyObj"},
      emepyObj{this, "emepyObj"};                        // not learnt yet; nothing comes after it
  Link<ZWTMPro> conditionlevel{this, "conditionlevel"};  // the awakening that the grade wants
  Link<Node> notEnoughlevel{this, "notEnoughlevel"};     // the present grade isn't full
  CostView cost{this};
  Link<Node> arrowObj{this, "arrowObj"}, gradeObj{this, "gradeObj"};  // to what comes next; what that takes
  Link<Button> skillEnhance{this, "skillEnhance"};
  Link<Node> noneObj{this, "noneObj", Optional};         // this friend teaches nothing

 private:
  void Wire() override {
    // The friend is read at the click, not when the handler is wired, so the one wiring serves
    // whichever friend is chosen.
    skillEnhance->clicked.Subscribe(this, [this] { asked_.Send(UnitFriendshipGradeUpReq(screen_->unit)); });
  }
  bool Draw(int unitID) override {
    auto pair = Tables().FriendshipUnit.Find(&FriendshipUnitScript::friendshipUnit, unitID);
    // Null both when the friend has no pair and when the pair's skill has no row; the two cases
    // are drawn alike. Past the return below, pair and skill are both set.
    auto skill = pair ? Tables().Skillinfo.Find(&SkillinfoScript::skillID, pair->friendShipSkillID) : nullptr;
    // With a skill each direct child but noneObj is shown; without one noneObj alone is. If
    // noneObj isn't linked, its pointer is null and equals no child, so without a skill they are
    // all hidden.
    for (std::size_t i = 0; i < node().ChildCount(); ++i) {
      auto& part = node().ChildAt(i);
      ShowContent(part, bool(skill) == (&part != noneObj.get()));
    }
    // The loop reaches direct children only, so noneObj is also set by itself, in case it hangs
    // deeper.
    if (noneObj) noneObj->SetActive(!skill);
    // Without a skill there is something to show only if the layout has noneObj.
    if (!skill) return bool(noneObj);
    auto friendly = ZKUserInfo::GetUnitInfo(unitID);
    int level = ZKUserInfo::GetSkillLevel(skill->skillID);
    // A friend who isn't owned is never at the last grade, so the next level is still drawn for
    // him as a preview.
    bool last = friendly && friendly->friendshipGrade >= DataManager::GetConstValue(ConstDefType::FriendshipMaxGrade);
    skillNameText->SetStringID(skill->nameID);
    preLevel->SetText(level);
    nextLevel->SetText(level + 1);
    // Level 0 means not learnt: the left side shows its empty mark and the right side level 1. At
    // level 3, below the last grade, level 3 stands beside level 4.
    preDescUI->node().SetActive(level > 0);
    preEmepyObj->SetActive(level < 1);
    emepyObj->SetActive(last);
    for (auto* part : {arrowObj.get(), &nextLevel->node(), &postDescUI->node()}) part->SetActive(!last);
    // The descriptions are worked out for the protagonist of the pair, not for the friend. If he
    // isn't owned, dummy data stands in, so the texts can still be drawn.
    auto zub = ZKUserInfo::GetUnitInfo(pair->unitID);
    if (!zub) zub = DataManager::GetDummyUnitData(pair->unitID);
    // These two conditions match the ones that show the panels above, so a hidden description
    // isn't filled.
    if (level > 0) preDescUI->UpdateUI(*zub, level, skill->skillID);
    if (!last) postDescUI->UpdateUI(*zub, level + 1, skill->skillID);
    // ShowGrade runs only for an owned friend below the last grade, and its answer decides whether
    // the price is seen at all. Nothing else here sets the enhance button.
    gradeObj->SetActive(friendly && !last && ShowGrade(*friendly));
    return true;
  }
  bool ShowGrade(const UnitData& unit) {
    FriendshipProgress progress(unit);
    auto row = DataManager::GetUnitInfo(unit.UnitID);
    // Leaves before a widget is touched; the caller then hides the whole price.
    if (!progress.grade || !row) return false;
    // If the grade wants awakening 2 and the friend has 1, the condition turns red and the button
    // stays off. A grade that wants 0 hides the condition.
    bool awake = unit.awake >= progress.grade->unitAwake;
    conditionlevel->node().SetActive(progress.grade->unitAwake > 0);
    conditionlevel->SetText(Managers::String().GetString(row->nameID), progress.grade->unitAwake);
    conditionlevel->SetColor(awake ? Color(1, 0xE2 / 255.f, 0x75 / 255.f, 1)
                                   : Color(0xCC / 255.f, 0x47 / 255.f, 0x47 / 255.f, 1));
    notEnoughlevel->SetActive(!progress.Full());
    bool payable = cost.Show({{GradeStone, progress.grade->costMaterial}}, progress.grade->costGold);
    // Has to come after cost.Show, so that this hiding has the last word. While the grade isn't
    // full, only notEnoughlevel tells what is lacking.
    if (cost.notEnoughNotice && !progress.Full()) cost.notEnoughNotice->SetActive(false);  // that comes first
    // Awakening, a full grade and the cost must all be met at once.
    skillEnhance->interactable = awake && progress.Full() && payable;
    return true;
  }
  RequestGuard asked_{skillEnhance};
};
static const Registered<UnitFriendShipSkillUI> growth("UnitFriendShipSkillUI");

// What the next grade of a friendship takes, on the page where friends teach their skills.
class FriendShipSkillLearnUI final : public FriendshipPage {
 public:
  CostView cost{this};
  Link<Button> enhanceUPBtn{this, "enhanceUPBtn"};

 private:
  void Wire() override {
    enhanceUPBtn->clicked.Subscribe(this, [this] { asked_.Send(UnitFriendshipGradeUpReq(screen_->unit)); });
  }
  // A change of tab comes here through UpdateUI, so the price appears with ENHANCE and goes with
  // the other tabs. It also needs a friend who is owned.
  bool Draw(int unitID) override {
    auto friendly = ZKUserInfo::GetUnitInfo(unitID);
    if (screen_->state != FriendshipTab::ENHANCE || !friendly) return false;
    // With a last grade of 5, grade 3 looks up row 4, and grade 4, whose next grade is the last,
    // looks up row 4 as well.
    int next = friendly->friendshipGrade + 1, last = int(DataManager::GetConstValue(ConstDefType::FriendshipMaxGrade));
    auto row = Tables().FriendshipGrade.Find(&FriendshipGradeScript::friendshipGrade, next == last ? next - 1 : next);
    if (!row) return false;
    // The result is dropped on purpose: the button below depends on the stones alone.
    cost.Show({{GradeStone, row->costMaterial}}, row->costGold);
    // Who lacks only gold may ask, and reads that from the server.
    enhanceUPBtn->interactable = ZKUserInfo::GetResourceValue(GradeStone) >= row->costMaterial;
    return true;
  }
  RequestGuard asked_{enhanceUPBtn};
};
static const Registered<FriendShipSkillLearnUI> price("FriendShipSkillLearnUI");

// Start hides the button, adds the rewards and starts Reveal, which brings the button back at the
// end. Until then the popup can't be closed by the button or by going back.
class PopupFriendShipSkillResult final : public RewardShow<PBFriendShipSkillResult> {
 public:
  Link<Node> successObj{this, "successObj"}, failObj{this, "failObj"};
  Link<Button> OkBtn{this, "OkBtn"};  // comes when all was shown

 private:
  void Start() override {
    // Any type other than SKILL_SUCCESS is shown as a failure.
    bool success = arg->type == Define::EFRIENDSHIP_RESULT_TYPE::SKILL_SUCCESS;
    successObj->SetActive(success);
    failObj->SetActive(!success);
    OkBtn->node().SetActive(false);
    OkBtn->clicked.Subscribe(this, [this] { Close(); });
    // Counts only the rewards that are really added, so an empty entry leaves no gap: of three
    // entries with the second empty, the others take places 0 and 1.
    int place = 0;
    for (auto& change : arg->resourceList)
      if (change && change->changeData) AddReward(*change->changeData, place++, -1);
    // Comes after the loop, so that the rewards are in place before the showing starts.
    Run(Reveal());
  }
  void PressBackButton() override {
    // The button's own state serves as the sign that everything was shown; no separate flag is
    // kept.
    if (OkBtn->node().ActiveSelf()) Close();
  }
  Task<> Reveal() {
    co_await Show();
    co_await Seconds(0.3);  // the last ones still fly, and the button moves their places
    OkBtn->node().SetActive(true);
  }
};
static const RegisteredPopup<PopupFriendShipSkillResult> result(
    "PopupFriendShipSkillResult", {.example = Examples::Of<PBFriendShipSkillResult>([](auto& arg) {
                                     // Each sample reward is wrapped the way Start unwraps it.
                                     for (auto& item : Examples::Rewards()) {
                                       arg.resourceList.push_back(New<ChangeItemData>());
                                       arg.resourceList[arg.resourceList.size() - 1]->changeData = item;
                                     }
                                   })});

}  // namespace
