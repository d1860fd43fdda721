// What lies over a fight in the tower: how far the floor is, what becomes of its drops, and how it goes on.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "engine/ui/widget_tweens.hpp"
#include "model/popups/dungeons.hpp"
#include "scenes/tower/decomposition_choice.hpp"
#include "scenes/tower/tower_rules.hpp"
#include "state/content_open.hpp"
#include "state/dungeons/tower.hpp"
#include "state/items/capacity.hpp"
#include "tables/constants.hpp"
#include "ui/text/zw_tmpro.hpp"

using Define::EPOPUP_TYPE;
using namespace LocalData::KeyType;

constexpr int NewFloor = 25428, GuardianIsHere = 13671, HuntingMonsters = 13670,
              Gatekeepers = 25627, GuardianName = 13668, Defeated = 13669, AcceleratorOn = 25636, NoAccelerator = 25637;

namespace {

using Rules = LocalRicePotBaseBattleInfo;
// Gives null without a scene, and also if the battle there has other rules than the tower's, so
// callers have to test the result.
Rules* RulesOf(const Face<IGameData>& scene) {
  return scene ? dynamic_cast<Rules*>(scene->BattleInfo.get()) : nullptr;
}

// A banner that slides through the screen
class RicePotBanner final : public Component {
 public:
  Link<ZWTMPro> floorText{this, "floorText"};

  Task<> Play() {
    constexpr float Slide = 0.3f, Stay = 2.3f;
    auto& rect = *node().rect();
    node().SetActive(true);
    floorText->SetText(ZKUserInfo::RicePotRecord()->playFloorID);
    float width = rect.Size().x;
    // The banner starts half its width to the left, slides to 0 and later leaves by its full width
    // to the right. At a width of 800 that is from -400 to 0 and on to 800.
    rect.SetAnchoredPosition({-width / 2, rect.AnchoredPosition().y});
    Tweens::FadeIn(node(), Slide);
    Tweens::AnchoredX(rect, 0, Slide).SetEase(Ease::OutExpo);
    // The tweens run beside this wait, so the time of the slide is added to the stay: after 2.6
    // seconds the banner has stood still for 2.3. The last wait lets it slide out before the node
    // is switched off.
    co_await Seconds(Slide + Stay);
    Tweens::Fade(*node().Get<CanvasGroup>(), 0, Slide);
    Tweens::AnchoredX(rect, width, Slide).SetEase(Ease::InExpo);
    co_await Seconds(Slide);
    node().SetActive(false);
  }
};

// A new floor is won: back to the tower, or on to the next one, also by itself.
class RicePotFloorChallenageClearAnimation final : public Component {
 public:
  Link<ZWTMPro> floorTxt{this, "floorTxt"}, passSecondTxt{this, "passSecondTxt"};
  Link<Node> endLayOut{this, "endLayOut"};                   // the choice, which comes a little later
  Link<Toggle> autoNextStageToggle{this, "autoNextStageToggle"};
  Link<Button> moveMainBtn{this, "moveMainBtn"}, moveNextStageBtn{this, "moveNextStageBtn"};

  Task<> Play() {
    node().SetActive(true);
    endLayOut->SetActive(false);
    floorTxt->SetText(ZKUserInfo::RicePotRecord()->lastFloorID);
    // On the highest floor of the table there is nothing to go on to, so both the button and the
    // toggle disappear.
    bool more = bool(NextFloor());
    moveNextStageBtn->node().SetActive(more);
    autoNextStageToggle->node().SetActive(more);
    co_await Seconds(2);
    endLayOut->SetActive(true);
  }

 private:
  void Start() override {
    moveMainBtn->clicked.Subscribe(this, [this] {
      counting_.Cancel();
      OpenOrGoHome(EPOPUP_TYPE::PopupRicePot);
    });
    moveNextStageBtn->clicked.Subscribe(this, [this] { GoOn(); });
    Bind(this, *autoNextStageToggle, RicePotAutoNextStage);
    autoNextStageToggle->isOn.Watch(this, [this](bool) { FollowToggle(); });
  }
  // Looks for the floor after the highest one won, not after the one just played: with
  // completeFloorID 7 it is the row of floor 8, or null if the table has none.
  static Ref<RicepotFloorInfoScript> NextFloor() {
    return Tables().RicepotFloorInfo.Find(&RicepotFloorInfoScript::floor,
                                          ZKUserInfo::RicePotRecord()->completeFloorID + 1);
  }
  // The countdown runs only while the toggle is on and a next floor exists. Each start takes a
  // token from Renew, and switching off cancels the count that is under way.
  void FollowToggle() {
    bool counts = autoNextStageToggle->isOn && NextFloor();
    passSecondTxt->node().SetActive(counts);
    if (counts) Run(Count(counting_.Renew()));
    else counting_.Cancel();
  }
  // A value of 3 shows 3, 2 and 1 and goes on after three seconds; 0 goes on without a wait. The
  // token is read after each second, before the next number is written.
  Task<> Count(CancelToken cancel) {
    for (auto left = DataManager::GetConstValue(Defines::ConstDefType::RicepotAutoNextStageTime); left > 0; --left) {
      passSecondTxt->SetText(left);
      co_await Seconds(1);
      if (cancel.Cancelled()) co_return;
    }
    // If the player is just being asked whether to leave, Stays holds the next floor back until he
    // has answered, and gives false once he has left.
    if (auto* rules = RulesOf(CurrentScene<IGameData>()); rules && co_await rules->Stays()) GoOn();
  }
  void GoOn() {
    counting_.Cancel();                                      // also where the next floor is closed
    passSecondTxt->node().SetActive(false);
    auto next = NextFloor();
    if (!next || ZKUserInfo::IsNewRicePotFloor()) return;    // not won after all: the server doesn't know of it
    if (!ZKUserInfo::HasRoomForEquipment()) return;
    // A floor whose conditions aren't met is explained in a popup instead of being asked for. By
    // then the countdown has been cancelled, so it can't open the popup again by itself.
    if (!ZKUserInfo::CheckRicePotFloorOpenCondition(next->floor)) {
      auto locked = New<PBRicePotLockStage>();
      locked->floorInfo = next;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupRicePotLockStage, locked);
      return;
    }
    // The choice is replaced as a whole, which puts the kills and seconds of the last run back to
    // their defaults. Only the accelerator is carried over, so it has to be read before the
    // assignment.
    bool accelerated = EnsureChosen<TowerRun>().accelerated;
    Chosen<TowerRun> = {.accelerated = accelerated};
    asked_.Send(StartChallengeRicePotReq(next->floor, accelerated));
  }
  RequestGuard asked_{moveNextStageBtn};
  CancelSource counting_;
};

class IngameRicePotInfoUI final : public Component {
 public:
  Link<ZWTMPro> floorText{this, "floorText"}, stageText{this, "stageText"}, killText{this, "killText"},
      killCountText{this, "killCountText"};
  Link<Node> testFloorOffObj{this, "testFloorOffObj"};       // only for floors that were won already
  Link<ZWTMPro> ricePotBossMillie{this, "ricePotBossMillie"}, acceUseText{this, "acceUseText"};
  Link<Image> ricePotBossMillieProgress{this, "ricePotBossMillieProgress"};
  Link<Node> optionsObj{this, "optionsObj"};                 // likewise
  Link<Toggle> repeatToggle{this, "repeatToggle"};
  Link<Button> rewardBtn{this, "rewardBtn"};
  Link<RicePotBanner> entry{this, "entry"}, guardian{this, "guardian"};
  Link<RicePotFloorChallenageClearAnimation> cleared{this, "cleared"};

 private:
  void Awake() override {
    // Each of the three switches its own node on in Play, so they stay hidden until their event
    // comes.
    for (Node* later : {&entry->node(), &guardian->node(), &cleared->node()}) later->SetActive(false);
  }
  void Start() override {
    Bind(this, *repeatToggle, RicePotRepeat);
    rewardBtn->clicked.Subscribe(this, [] {
      if (ZKUserInfo::EnterContent(Defines::ContentsOpenType::RicePot))
        Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupRicePotRewardUI, New<PBRicePotRewardUI>());
    });
    // These events are static members of the rules, so the panel can subscribe without having a
    // rules object at hand.
    Rules::OnEnterFloor.Subscribe(this, [this] { Run(entry->Play()); });
    Rules::OnGuardian.Subscribe(this, [this] { Run(guardian->Play()); });
    Rules::OnFloorCleared.Subscribe(this, [this] { Run(cleared->Play()); });
    auto& events = Managers::Server().Events();
    events.OnResultRicePotAck.Subscribe(this, [this](int, int, const List<Ref<ItemData>>&) { ShowRun(); });
    events.OnStartContinueRicePotAck.Subscribe(this, [this] { ShowRun(); });
    auto scene = CurrentScene<IGameData>();
    if (!scene) return;
    scene->OnLoadingComplete.Subscribe(this, [this, scene](bool) {
      ShowRun();
      // Kills are counted without any event for the screen, so the numbers are read in each frame.
      // The rules are looked up anew every time, and the text stays as it is when there are none.
      EachFrame(this, [this, scene] {
        if (auto* rules = RulesOf(scene))
          killCountText->SetText(rules->GetCurrentKillCount(), rules->GetMaxKillCount());
      });
    });
  }
  void ShowRun() {
    auto run = ZKUserInfo::RicePotRecord();
    auto scene = CurrentScene<IGameData>();
    // Whether the floor is new is told by the kind of rules that run, not by the floor numbers.
    // This goes before the guardian in the texts below, so a new floor always speaks of its
    // gatekeepers.
    bool isNew = scene && dynamic_cast<RicePotGateBattleInfo*>(scene->BattleInfo.get());
    floorText->SetText(run->lastFloorID);
    for (auto* known : {&testFloorOffObj, &optionsObj}) (*known)->SetActive(!isNew);
    stageText->SetStringID(isNew ? NewFloor : run->boss ? GuardianIsHere : HuntingMonsters);
    killText->SetStringID(isNew ? Gatekeepers : run->boss ? GuardianName : Defeated);
    acceUseText->SetStringID(run->Accelerator ? AcceleratorOn : NoAccelerator);
    // The cast comes before the division, which would otherwise cut everything below a full gauge
    // to 0. A bossMileage of 250,000 gives 0.25: the text gets 25 and a quarter of the bar is
    // filled.
    float gauge = float(run->bossMileage) / 1'000'000;
    ricePotBossMillie->SetText(gauge * 100);
    ricePotBossMillieProgress->fillAmount = gauge;
  }
};

}  // namespace
static const Registered<RicePotBanner> banner("RicePotBanner");
static const Registered<RicePotFloorChallenageClearAnimation> cleared("RicePotFloorChallenageClearAnimation");
static const Registered<IngameRicePotInfoUI> panel("IngameRicePotInfoUI");
