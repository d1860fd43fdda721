// After a fight on a challenge floor, and after the floor.
#include "model/popups/dungeons.hpp"
#include "model/rules/numbered.hpp"
#include "model/rules/rewards.hpp"
#include "state/damage_log.hpp"
#include "state/dungeons/idle_training.hpp"
#include "ui/lists/copies.hpp"
#include "ui/party/fighters.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/animations.hpp"
#include "ui/widgets/reward_marks.hpp"
#include "ui/widgets/score_animation.hpp"

using namespace Defines;

namespace {

// Shows the outcome of a challenge fight and of a whole floor. Both popups share a base that shows
// the fighters under a banner, then opens the side panels and finally allows closing. The floor's
// popup compares the player's record before and after the run to fill its rewards, and starts its
// gauge when the info panel plays. Tables of member pointers describe missions and treasures, so
// that rewards and progress go through the same deeds. A callback in the argument runs once on
// closing.
Ref<FOCInfoScript> FloorInfo(int floor) { return Tables().FOCInfo.Find(&FOCInfoScript::floorNumber, floor); }

// A banner with those who fought; then what there is to tell, and the way on.
template <class Arg>
class ChallengeResult : public PopupOf<Arg> {
 public:
  Link<ResourceProfileUI> profileImage1{this, "profileImage1"}, profileImage2{this, "profileImage2"},
      profileImage3{this, "profileImage3"}, profileImage4{this, "profileImage4"};
  Link<CanvasGroup> winLoseObj{this, "winLoseObj"};
  Link<UIOpenAni> rightUI{this, "rightUI"}, infoObj{this, "infoObj"};
  Link<ZWTMPro> clearConditionText{this, "clearConditionText"};
  Link<Button> closeBtn{this, "closeBtn"};
  Setting<Vec2> selectSize{this, "selectSize", {88, 120}};   // of the pictures, once more is told

  // The button's state also guards the back key. Reveal keeps it off for 1.3 + 0.7 = 2 seconds, so
  // the result cannot be skipped before all of it has opened.
  void PressBackButton() override { if (closeBtn->interactable) PopupBase::PressBackButton(); }
  void OnClosePopup() override {
    PopupBase::OnClosePopup();
    // The callback is taken out of the argument before it is called, so closing again, even from
    // within the callback, finds it empty.
    if (auto confirm = std::exchange(this->arg->subjectConfirm, {})) confirm();
  }

 protected:
  // Called last by each Start, since it sets Reveal going; whatever listens to the panels has to
  // be subscribed by then.
  void Show(int floor, const UnitBattleLogs& fight) {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    if (auto info = FloorInfo(floor))
      clearConditionText->SetText(Managers::String().GetString(info->clearConditionString));
    ShowFighters({&profileImage1, &profileImage2, &profileImage3, &profileImage4}, this->arg->partyType, fight);
    this->Run(Reveal());
  }

 private:
  Task<> Reveal() {
    closeBtn->interactable = false;
    // The banner begins at one and a half times its size and shrinks to normal when the right
    // panel opens, while MakeRoom brings the pictures to selectSize.
    winLoseObj->node().scale = {1.5f, 1.5f, 1};
    Tweens::FadeIn(winLoseObj->node(), 0.5f);
    co_await Seconds(1.3);
    rightUI->StartPlay();
    Tween::Scale(winLoseObj->node(), {1, 1, 1}, 0.5f).SetEase(Ease::OutQuart);
    MakeRoom({&profileImage1, &profileImage2, &profileImage3, &profileImage4}, selectSize);
    co_await Seconds(0.7);
    infoObj->StartPlay();
    closeBtn->interactable = true;
  }
};

class PopupChallengeBattleResult final : public ChallengeResult<PBChallengeBattleResult> {
  // Takes the floor from the choice made in the lobby and passes an empty fight log.
  void Start() override { Show(EnsureChosen<ChallengeFight>().floor, {}); }
};

// What is earned by more than clearing the floor, with its place in the player's record
template <class State>
struct Deed {
  // Pointers to members, not values: type and count are looked up in a floor's reward row, state
  // in a player's record. A new deed needs one more line in a table below and no new code.
  std::int64_t FOCRewardScript::*type, FOCRewardScript::*count;
  State FloorOfChallengeData::*state;
};
using Row = FOCRewardScript;
using Floor = FloorOfChallengeData;
// Each cleared mission adds 10 to the progress.
constexpr Deed<FOCMissionStateType> missions[] = {
    {&Row::mission01Type, &Row::mission01Count, &Floor::clearedMission01},
    {&Row::mission02Type, &Row::mission02Count, &Floor::clearedMission02},
    {&Row::mission03Type, &Row::mission03Count, &Floor::clearedMission03}};
// Each cleared treasure adds 4 to the progress.
constexpr Deed<FOCTreasureStateType> treasures[] = {{&Row::treasure01Type, &Row::treasure01Count, &Floor::treasure01},
                                                    {&Row::treasure02Type, &Row::treasure02Count, &Floor::treasure02},
                                                    {&Row::treasure03Type, &Row::treasure03Count, &Floor::treasure03},
                                                    {&Row::treasure04Type, &Row::treasure04Count, &Floor::treasure04},
                                                    {&Row::treasure05Type, &Row::treasure05Count, &Floor::treasure05}};

class PopupChallengeResult final : public ChallengeResult<PBChallengeResult> {
 public:
  Link<Node> winText{this, "winText"}, loseText{this, "loseText"}, hiddenObj{this, "hiddenObj"};
  Link<ZWTMPro> nameText{this, "nameText"};
  Link<ResourceRewardCheckUI> floorReward{this, "floorReward"}, missionReward{this, "missionReward"},
      treasureReward{this, "treasureReward"}, hiddenReward{this, "hiddenReward"};
  Link<ScoreAnimationUI> missionProggressPer{this, "missionProggressPer"};
  Link<Image> missionGauge{this, "missionGauge"};

 private:
  // Rewards are filled and the progress is subscribed before Show starts the panels.
  void Start() override {
    auto& now = *arg->changeFloorOfChallengeData->changeData;
    bool won = now.clearedFloor == FloorOfChallengeStateType::Cleared;
    winText->SetActive(won);
    loseText->SetActive(!won);
    if (auto info = FloorInfo(now.floorNumber)) nameText->SetStringID(info->floorNameString);
    ShowRewards();
    infoObj->OnPlay.Subscribe(this, [this](int) { ShowProgress(); });
    Show(now.floorNumber, EnsureChosen<UnitBattleLogs>());
  }
  // Every reward gets its state before and after the run, so it can tell what is new from what was
  // had already. The lists are cleared first, so nothing is left over from an earlier call.
  void ShowRewards() {
    auto& before = *arg->changeFloorOfChallengeData->data;
    auto& now = *arg->changeFloorOfChallengeData->changeData;
    for (auto* kind : {&floorRewards_, &missionRewards_, &treasureRewards_}) kind->Clear();
    auto row = Tables().FOCReward.Find(&FOCRewardScript::floorNumber, now.floorNumber);
    bool hidden = row && before.clearedHiddenMission == FOCHiddenStateType::Cleared;
    hiddenObj->SetActive(hidden);
    // Comes after hiddenObj is switched, so a floor without a reward row still hides that part.
    if (!row) return;
    for (auto& reward : ExtendedHelper::ClearRewardList(*row))
      floorRewards_.Add().Init(reward.itemType, reward.count, before.clearedFloor, now.clearedFloor);
    auto add = [&](auto& deeds, Copies<ResourceRewardCheckUI>& to) {
      // A type of 0 means that the floor has no such reward; it gets no entry instead of an empty
      // one.
      for (auto& deed : deeds)
        if ((*row).*deed.type)
          to.Add().Init((*row).*deed.type, (*row).*deed.count, before.*deed.state, now.*deed.state);
    };
    add(missions, missionRewards_);
    add(treasures, treasureRewards_);
    if (hidden)
      hiddenReward->Init(row->hiddenType, row->hiddenCount, before.clearedHiddenMission, now.clearedHiddenMission);
  }
  // Clearing the floor is worth 50, three missions 30 and five treasures 20, together 100. Change
  // one weight or add a deed and the sum no longer fits the gauge, which is full at 100.
  void ShowProgress() {
    auto& now = *arg->changeFloorOfChallengeData->changeData;
    int progress = now.clearedFloor == FloorOfChallengeStateType::Cleared ? 50 : 0;
    // Member access binds tighter than .*, so this reads the field of now that mission.state
    // points to.
    for (auto& mission : missions) if (now.*mission.state == FOCMissionStateType::Cleared) progress += 10;
    for (auto& treasure : treasures) if (now.*treasure.state == FOCTreasureStateType::Cleared) progress += 4;
    missionProggressPer->SetTargetScore(progress);
    missionGauge->fillAmount = 0;
    // The gauge takes a share from 0 to 1: a progress of 64 fills it to 0.64.
    Tweens::Fill(*missionGauge, float(progress) * 0.01f, 1.5f).SetEase(Ease::OutQuart).SetDelay(0.3f);
  }
  Copies<ResourceRewardCheckUI> floorRewards_{floorReward}, missionRewards_{missionReward},
      treasureRewards_{treasureReward};
};

}  // namespace
static const RegisteredPopup<PopupChallengeBattleResult> fight(
    "PopupChallengeBattleResult",
    {.example = Examples::Of<PBChallengeBattleResult>([](auto& arg) { arg.partyType = PartyType::Story; })});
static const RegisteredPopup<PopupChallengeResult> floorResult(
    "PopupChallengeResult", {.example = Examples::Of<PBChallengeResult>([](auto& arg) {
                               arg.partyType = PartyType::Story;
                               auto change = New<ChangeFloorOfChallengeData>();
                               // Left as created, so the states set in changeData below are what
                               // this run has added.
                               change->data = New<FloorOfChallengeData>();
                               change->changeData = New<FloorOfChallengeData>();
                               change->changeData->floorNumber = 1;
                               // Floor, one mission and one treasure: the example shows 50 + 10 +
                               // 4 = 64.
                               change->changeData->clearedFloor = FloorOfChallengeStateType::Cleared;
                               change->changeData->clearedMission01 = FOCMissionStateType::Cleared;
                               change->changeData->treasure02 = FOCTreasureStateType::Cleared;
                               arg.changeFloorOfChallengeData = change;
                             })});
