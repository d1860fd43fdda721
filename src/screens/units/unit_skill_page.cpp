// The page where skills grow: one of them at the level that the player looks at, beside the level after it.
#include "core/device_manager.hpp"
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "core/tutorial.hpp"
#include "model/lists.hpp"
#include "model/popups/equipment.hpp"
#include "model/popups/units.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/records.hpp"
#include "screens/units/skill_views.hpp"
#include "screens/units/unit_page.hpp"
#include "state/content_open.hpp"
#include "state/units/level_curves.hpp"
#include "state/units/skill_growth.hpp"
#include "ui/widgets/reward_cell.hpp"

using namespace Defines;
using DataManagerExtension::IsFriendShipSkill;
using Define::EPOPUP_TYPE, Define::GameVoiceType;

namespace {

// The chosen skill in the shared selection drives the page. A tap, the tutorial or Draw sets it,
// its change calls ShowSkill, which settles the level to look at, and ShowLevel fills in both
// sides, the buttons and the costs. Growing runs the other way: a request is sent, and the
// server's event leads back through Grown to a fresh Draw.
class UnitSkillUI final : public UnitPage {
 public:
  Link<UnitSkillScrollView> skillIconScrollView{this, "skillIconScrollView"};
  Link<ZWTMPro> nameText{this, "nameText"}, skillNameText{this, "skillNameText"}, preLevel{this, "preLevel"},
      nextLevel{this, "nextLevel"};
  Link<Button> nextLevelBtn{this, "nextLevelBtn"}, preLevelBtn{this, "preLevelBtn"};
  Link<Node> plusLevelNotice{this, "plusLevelNotice"};  // only bonus levels lead there
  Link<UnitSkillDescUI> preDescUI{this, "preDescUI"}, postDescUI{this, "postDescUI"};
  Link<Node> preEmepyObj{this, "preEmepyObj"}, emepyObj{this, "emepyObj"}, arrowObj{this, "arrowObj"};
  Link<Node> requireMaterialObj{this, "requireMaterialObj"}, requireMaterialGoldObj{this, "requireMaterialGoldObj"};
  Link<Node> requireIgnitionMaterialObj{this, "requireIgnitionMaterialObj"};
  Link<ResourceRewardAdvanceUI> requireMaterial{this, "requireMaterial"},
      requireIgnitionMaterial{this, "requireIgnitionMaterial"}, requireGold{this, "requireGold"};
  Link<ZWTMPro> conditionlevel{this, "conditionlevel"};
  Link<Button> skillEnhance{this, "skillEnhance"}, skillLearn{this, "skillLearn"},
      skillFixEnhance{this, "skillFixEnhance"};
  Link<Button> friendShipBtn{this, "friendShipBtn"}, ignitionBtn{this, "ignitionBtn"},
      resetLevelBtn{this, "resetLevelBtn"};

 private:
  void Wire() override {
    skillIconScrollView->Follow(screen_->skill);
    screen_->skill.Changed().Subscribe(this, [this](int) { ShowSkill(); });
    nextLevelBtn->clicked.Subscribe(this, [this] {
      // Looking ahead goes up to the top level, past what can be learnt, so that levels reached
      // with a bonus can be seen too.
      if (skill_ && level_ < DataManager::GetSkillTopLevel(Kind())) ShowLevel(level_ + 1);
    });
    preLevelBtn->clicked.Subscribe(this, [this] {
      if (skill_ && level_ > Lowest()) ShowLevel(level_ - 1);
    });
    skillEnhance->clicked.SubscribeFirst(1, this, [this] { Run(Enhance()); });
    skillLearn->clicked.SubscribeFirst(1, this, [this] { Run(Learn()); });
    skillFixEnhance->clicked.SubscribeFirst(0.5, this, [this] { EnhanceSeveral(); });
    resetLevelBtn->clicked.SubscribeFirst(1, this, [this] { AskReset(); });
    friendShipBtn->clicked.SubscribeFirst(1, this, [this] { ShowFriend(); });
    ignitionBtn->clicked.SubscribeFirst(1, this, [this] { ShowIgnitionWeapon(); });

    // Enhance, Learn and the reset send their requests without waiting for the result. It is these
    // events that redraw the page afterwards.
    auto& events = Managers::Server().Events();
    events.OnUnitLearnNormalSkillAck.Subscribe(this, [this] { Grown(GameVoiceType::uFriendshipSkillSuccess_01); });
    events.OnUnitLearnSpecialSkillAck.Subscribe(this, [this] { Grown(GameVoiceType::uFriendshipSkillSuccess_01); });
    events.OnInitSkillLevelAck.Subscribe(this, [this] { Grown(GameVoiceType::uFriendshipSkillFailure_01); });
    FollowTutorial();
  }
  void FollowTutorial() {
    if (!Managers::Has<PlayingTutorial>()) return;
    Managers::Get<PlayingTutorial>().OnDispatchTutorial.Subscribe(this, [this](const TutorialEvent& event) {
      // The places count from 0, so 4 is the fifth skill of the list. Any other event gets the
      // size of the list, which fails the check below, as does a list that is too short.
      auto skills = GrowingSkills(Unit() ? Unit()->UnitID : 0);
      std::size_t place = event.tutorialEventType == TutorialEventType::TutorialSkillTRSelect       ? 4
                          : event.tutorialEventType == TutorialEventType::TutorialSkillFriendSelect ? 5
                                                                                                    : skills.size();
      if (place < skills.size()) screen_->skill.Set(skills[place]->skillID);
    });
  }

  // Reads skill_ without a check, so it may be called only once a skill has been shown. The button
  // handlers test skill_ first for that reason.
  SkillType Kind() const { return skill_->skillType; }
  // A friendship skill starts unlearnt, at level 0, and has to be learnt first; the others start
  // at 1.
  int Lowest() const { return IsFriendShipSkill(Kind()) ? 0 : 1; }
  bool IsAncient() const { return screen_->skill.Get() < 0; }

  // Drawing -------------------------------------------------------------------------------------

  bool Draw(const Ref<UnitData>& unit, const UnitInfoScript& row) override {
    nameText->SetStringID(row.nameID);
    auto skills = GrowingSkills(unit->UnitID);
    if (skills.empty()) return false;
    skillIconScrollView->SetItemList(skills);
    // The chosen skill is kept if the unit has it as well. Otherwise, as after a change to another
    // unit, the first of the list is taken.
    bool known = std::ranges::any_of(skills, [&](auto& skill) { return skill->skillID == screen_->skill.Get(); });
    bool again = known && skill_ && skill_->skillID == screen_->skill.Get();
    if (again) skillIconScrollView->SetContentPos();
    // Force is used because ShowSkill has to run even if the id stays the same: the level or the
    // unit behind it may have changed. The list is filled before this, so that the choice finds
    // its item.
    screen_->skill.Force(known ? screen_->skill.Get() : skills[0]->skillID);
    if (!again) skillIconScrollView->ShowSelected();
    return true;
  }
  void ShowSkill() {  // at the level that it has, or the one that the player looks at
    int id = screen_->skill.Get();
    auto skills = Unit() ? GrowingSkills(Unit()->UnitID) : List<Ref<SkillinfoScript>>::Empty();
    auto skill = Find(skills, &SkillinfoScript::skillID, id);
    // An id that is not among the unit's skills leaves the page as it is.
    if (!skill) return;
    bool same = skill_ && skill_->skillID == id;
    skill_ = skill;
    // The negative id marks the skill of an ancient unit; its level is looked up under the
    // positive one.
    learnt_ = ZKUserInfo::GetSkillLevel(std::abs(id));
    // A bonus counts only on top of a learnt level: 5 learnt and a bonus of 2 give 7. For a unit
    // that the player doesn't own, no unit is passed on to the bonus.
    int has = learnt_ ? learnt_ + ZKUserInfo::GetSkillBonus(*skill_, learnt_, IsOwned(*Unit()) ? Unit() : nullptr)
                      : Lowest();
    std::pair now(learnt_, has);
    // The exchange has to stand first, so that drawn_ is updated even when the skill is another
    // one. If the player has 5, or 7 with bonus, and looks at 9, a plain redraw stays at 9. Once
    // he has 6, or 8 with bonus, the page jumps to 8.
    ShowLevel(std::exchange(drawn_, now) == now && same ? level_ : has);
  }
  void OnDisable() override { drawn_ = {}; }
  void ShowLevel(int level) {
    level_ = level;
    // Learning ends at most, while the levels up to top are reached by bonuses. With 10 and 15,
    // level 10 can't be enhanced any more but still has a level after it, and that is when
    // plusLevelNotice shows.
    int top = DataManager::GetSkillTopLevel(Kind()), most = DataManager::GetSkillMaxLevel(Kind());
    bool learnable = level_ < most, atTop = level_ >= top, mine = IsOwned(*Unit()) && !IsAncient();
    skillNameText->SetStringID(skill_->nameID);
    preLevel->SetText(level_);
    nextLevel->SetText(level_ + 1);
    preDescUI->node().SetActive(level_ > 0);
    preEmepyObj->SetActive(level_ < 1);
    if (level_ > 0) preDescUI->UpdateUI(*Unit(), level_, skill_->skillID);
    // At the top there is no level after this one, so the right side gives way to its empty panel.
    for (auto* part : {&nextLevel->node(), &postDescUI->node(), arrowObj.get()}) part->SetActive(!atTop);
    emepyObj->SetActive(atTop);
    if (!atTop) postDescUI->UpdateUI(*Unit(), level_ + 1, skill_->skillID);
    plusLevelNotice->SetActive(!learnable && !atTop);

    // The level looked at must be 0 and the skill unlearnt: the player can go back to level 0 of a
    // friendship skill that he has, and that must not offer to learn it again.
    skillLearn->node().SetActive(mine && level_ < 1 && !learnt_);
    skillEnhance->node().SetActive(mine && level_ > 0 && learnable);
    // With 5 learnt and a bonus of 2 the page opens at 7 and the button is disabled; it works once
    // the player goes back to 5.
    skillEnhance->interactable = level_ == learnt_;  // bonus levels are no ground to build on
    // Goes by the learnt level and not by the one on view, so it stays available while the player
    // looks around.
    skillFixEnhance->node().SetActive(mine && learnt_ > 0 && learnt_ < most);
    resetLevelBtn->node().SetActive(mine && learnt_ > 1 && !Managers::Device().CheckGlobalBuild());
    friendShipBtn->node().SetActive(mine && IsFriendShipSkill(Kind()));
    ignitionBtn->node().SetActive(mine && Kind() == SkillType::Metamorphosis);
    requireMaterialObj->SetActive(mine && learnable);
    // Hidden in advance, because ShowNeeds reaches ShowCondition only when there is a row with
    // costs.
    conditionlevel->node().SetActive(false);
    if (mine && learnable) ShowNeeds();
  }
  void ShowNeeds() {
    requireMaterialGoldObj->SetActive(level_ > 0);
    requireIgnitionMaterialObj->SetActive(false);
    // Learning a skill takes one book and no gold, so the other costs are left out.
    if (level_ < 1) return requireMaterial->InitRequire(DataManager::GetSkillBook(skill_->skillID), 1);
    auto row = DataManager::GetLearnSkillScript(skill_->skillID, level_);
    // Without a row there is no price to show, so the whole block that ShowLevel has just switched
    // on is hidden again.
    if (!row) return requireMaterialObj->SetActive(false);
    auto cost = DataManager::GetSkillCost(*skill_, *row);
    if (!cost.materials.empty()) requireMaterial->InitRequire(cost.materials[0].itemType, cost.materials[0].count);
    requireGold->InitRequire(Extension::ToID(ItemCoinType::Gold), cost.gold);
    // The first material has its own cell and the second goes into the ignition one. Without a
    // second, that cell stays hidden.
    requireIgnitionMaterialObj->SetActive(cost.materials.size() > 1);
    if (cost.materials.size() > 1)
      requireIgnitionMaterial->InitRequire(cost.materials[1].itemType, cost.materials[1].count);
    ShowCondition(DataManager::GetSkillCondition(*row, Kind()));
  }
  void ShowCondition(int needed) {
    constexpr int UnitLevel = 16961, FriendGrade = 26520;
    const Color lacking(1, 0x69 / 255.f, 0x69 / 255.f, 1);
    conditionlevel->node().SetActive(needed > 0);
    conditionlevel->SetStringID(IsFriendShipSkill(Kind()) ? FriendGrade : UnitLevel);
    conditionlevel->SetText(needed);
    // Reaching the condition exactly is enough: with 30 needed, 29 is shown in the lacking colour
    // and 30 is not.
    conditionlevel->SetColor(ZKUserInfo::GetSkillConditionValue(*skill_, *Unit()) < needed ? lacking : Color());
  }
  void Grown(GameVoiceType line) {  // each has two lines, one after the other
    UpdateUI();
    // The events arrive whether or not this page is open, so a closed page stays silent.
    if (node().Active()) screen_->Speaks.Fire(GameVoiceType(int(line) + Random::Range(0, 2)));
  }

  // Growing -------------------------------------------------------------------------------------

  bool Refused(ZKUserInfo::SkillStep step, int level) {
    // Tells the player the reason itself, so callers have only to stop. They ask this before any
    // question or popup comes up.
    auto error = ZKUserInfo::CheckSkillGrowth(*skill_, *Unit(), level, step);
    if (error != Errors::S_OK) Managers::Popup().ShowClientError(error);
    return error != Errors::S_OK;
  }
  static Task<Answer> Question(int title, int text) {
    auto question = New<PBYesNo>();
    question->strName = title;
    question->strDesc = Managers::String().GetString(text);
    return Ask(question);
  }
  Task<> Enhance() {
    if (!skill_ || Refused(ZKUserInfo::SkillStep::One, level_)) co_return;
    // Copied before the wait, because skill_ may be another one by the time the question is
    // answered.
    int id = skill_->skillID;
    bool taught = IsFriendShipSkill(Kind());
    auto answer = co_await Question(taught ? 16675 : 31653, taught                               ? 31654
                                                            : Kind() == SkillType::Metamorphosis ? 35128
                                                                                                 : 16674);
    if (answer == Answer::Yes) asked_.Send(UnitLearnNormalSkillReq(id));
  }
  Task<> Learn() {
    if (!skill_ || Refused(ZKUserInfo::SkillStep::One, 0)) co_return;
    int id = skill_->skillID;
    if (co_await Question(16675, 31655) == Answer::Yes) asked_.Send(UnitLearnSpecialSkillReq(id));
  }
  void EnhanceSeveral() {
    // The check starts from the learnt level, since the one on view may be higher or lower.
    if (!skill_ || Refused(ZKUserInfo::SkillStep::Several, learnt_)) return;
    auto arg = New<PBUnitLevelFixEnhance>();
    arg->Info = skill_;
    arg->selectUnit = Unit();
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupUnitLevelFixEnhance, arg);
  }
  void AskReset() {
    auto text = [](int id) { return Managers::String().GetString(id); };
    auto arg = New<PBYesnoReward>();
    arg->title = text(32852);
    arg->desc = Format(text(32858), text(skill_->nameID), learnt_);
    arg->rewardTitleText = text(32855);
    arg->yesBtnText = text(25766);
    arg->noBtnText = text(10268);
    arg->warningInfoText = text(32853);
    // What the reset gives back is worked out from the learnt level, without the bonus.
    for (auto& price : DataManager::GetSkillRefund(*skill_, learnt_).materials)
      arg->itemDatas.push_back(ExtendedHelper::ItemOf(price.itemType, price.count));
    // The popup may outlive the page, so the callback holds a handle and does nothing once the
    // page is gone. The id is copied, so the reset is for the skill that the text named, even if
    // the choice has changed.
    arg->subjectYes = [self = Handle<UnitSkillUI>(this), id = skill_->skillID] {
      if (self) self->asked_.Send(InitSkillLevelReq(id));
    };
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupYesNoReward, arg);
  }

  // Where else it grows -------------------------------------------------------------------------

  void ShowFriend() {
    if (!ZKUserInfo::EnterContent(ContentsOpenType::RelationSkill)) return;
    // The skill id alone may not settle the pair, so the row must also belong to this unit.
    auto pair = Tables().FriendshipUnit.Find(&FriendshipUnitScript::friendShipSkillID, skill_->skillID,
                                             [this](auto& row) { return row.unitID == Unit()->UnitID; });
    if (!pair) return;
    auto arg = New<PBUnitFriendShip>();
    arg->friendUnitID = pair->friendshipUnit;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupUnitFriendShip, arg);
  }
  void ShowIgnitionWeapon() {
    auto arg = IgnitionOf(*Unit());
    // The popup needs either a weapon or an item type to show; with neither, the tap does nothing.
    if (arg->unitData || arg->ignitionItemType) Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupIgnitionInfo, arg);
  }

  Ref<SkillinfoScript> skill_;
  int learnt_ = 0, level_ = 0;  // as the player has it, and as he looks at it
  std::pair<int, int> drawn_;   // as he had it, without and with its bonus; none once another page is open
  // Covers the buttons whose requests are sent from here. skillFixEnhance is not among them, since
  // it only opens a popup.
  RequestGuard asked_{skillEnhance, skillLearn, resetLevelBtn};
};

static const Registered<UnitSkillUI> registered("UnitSkillUI");

}  // namespace
