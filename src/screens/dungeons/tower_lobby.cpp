// The tower's lobby: which floor, what lives there and what it brings, and the run itself. A floor that was won is
// hunted on for a ticket each time, the next one is free until it is won.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "core/screen_covers.hpp"
#include "core/tutorial_lock.hpp"
#include "engine/ui/widget_tweens.hpp"
#include "model/lists.hpp"
#include "model/popups/dungeons.hpp"
#include "screens/bosses/boss_parts.hpp"
#include "screens/dungeons/tower_floors.hpp"
#include "state/dungeons/monsters.hpp"
#include "state/dungeons/tower.hpp"
#include "state/items/capacity.hpp"
#include "state/items/items.hpp"
#include "state/party/party_rules.hpp"
#include "state/server_events.hpp"
#include "state/shop/memberships.hpp"
#include "state/story/lessons.hpp"
#include "tables/constants.hpp"
#include "ui/party/party_view.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/popup/warnings.hpp"
#include "ui/shop/membership_lines.hpp"
#include "ui/widgets/resource_bars.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE, ZKUserInfo::RicePotRecord;

constexpr int HuntOpenAccelerated = 23769, HuntOpen = 25638, AcceleratorLater = 37311, GiveUpOtherHunt = 23771,
              GaugeWillBeLost = 53752, WinFloorFirst = 23767, OpenHunt = 23773, NobodyWonYet = 57529;

namespace {

using Items = List<Ref<ItemData>>;

int KillsOfRun() { return int(DataManager::GetConstValue(ConstDefType::RicePotMonsterKillCount)); }

// The server still holds a run that has reached its goal.
bool IsRunFinished() {
  auto run = RicePotRecord();
  // Either bound ends the run: the general kill goal, or the guardian's own count while run->boss
  // is set.
  if (run->killCount >= KillsOfRun() ||
      (run->boss && run->killCount >= DataManager::GetConstValue(ConstDefType::RicePotBossKillCount)))
    return true;
  // On a new floor the goal is one kill for each gate monster, so three keepers need three kills.
  // A floor without monster data doesn't count as finished here.
  auto monsters = DataManager::TryGetRicepotMonsterInfo(run->lastFloorID);
  return ZKUserInfo::IsNewRicePotFloor() && monsters && run->killCount >= int(monsters->gateMonster.size());
}
// A hunt that can go on, and where
int UnfinishedFloor() {
  // Zero means there is no hunt to go on with. Were the goal 100, a hunt on floor 12 with 40 kills
  // would give 12, and with 100 kills 0. Guardian fights and new floors give 0 whatever their
  // kills.
  auto run = RicePotRecord();
  return run->boss || ZKUserInfo::IsNewRicePotFloor() || run->killCount >= KillsOfRun() ? 0 : run->playFloorID;
}

// The selection in floorScrollView is the one state that the panels, the costs and the buttons are
// derived from. Whatever changes it leads to UpdateUI, and Fight, Sweep and ShowWinners act on the
// floor selected at that time.
class PopupRicePot final : public PopupOf<PBRicePot> {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, startBtn{this, "startBtn"}, autoClearBtn{this, "autoClearBtn"};
  Link<Button> clearDecInfoBtn{this, "clearDecInfoBtn"}, rewardInfoBtn{this, "rewardInfoBtn"};
  Link<Button> startNextTestFloorBtn{this, "startNextTestFloorBtn"};
  Link<ZWTMPro> nextTestFloorText{this, "nextTestFloorText"};
  Link<RicePotFloorScrollView> floorScrollView{this, "floorScrollView"};
  Link<ResourceRewardScrollView> gateMonsterScrollView{this, "gateMonsterScrollView"},
      gateRewardScrollView{this, "gateRewardScrollView"};
  Link<ResourceRewardScrollView> stageRepeatScrollView{this, "stageRepeatScrollView"};
  Link<Node> gateMonsterClear{this, "gateMonsterClear"};
  Link<BossProfile> guardianinfoUI{this, "guardianinfoUI"};
  Link<ZWTMPro> guardianAppearRateText{this, "guardianAppearRateText"};
  Link<Image> guardianRateGauge{this, "guardianRateGauge"};
  Link<PartyInfoViewUI> infoUI{this, "infoUI"};
  Link<UserResourceStateBar> ticketBar{this, "ticketBar"};
  Link<Node> membershipObj{this, "membershipObj"};
  Link<MonthlyMembershipBuffDesc> membershipGoldBuff{this, "membershipGoldBuff"},
      membershipExpBuff{this, "membershipExpBuff"};
  Link<Toggle> x2Rewardtoggle{this, "x2Rewardtoggle"};
  // What shows the costs of a start.
  Link<Node> ticketObj{this, "ticketObj"}, continueObj{this, "continueObj"}, testFloorbj{this, "testFloorbj"};

  void PressBackButton() override {
    // While the tutorial lock holds, neither the back button nor closeBtn, which calls this too,
    // leaves the lobby.
    if (lock_.Holds()) return;
    // Over the training scene the lobby is just a popup to close; from another scene the player
    // has to be taken back there.
    if (Managers::Scene().CurrentSceneType() == Define::Scene::AFKTrainingScene) Close();
    else Managers::Scene().ReturnAfkScene();
  }

 private:
  // Is -1 until ChooseFloor has run, so code that can run earlier must cope with a floor that has
  // no row.
  int Selected() const { return floorScrollView->selectFloor; }
  Ref<RicepotFloorInfoScript> FloorRow() const {
    // Finds nothing while no floor is selected, which UpdateUI and the attendance handler test
    // for.
    return Tables().RicepotFloorInfo.Find(&RicepotFloorInfoScript::floor, Selected());
  }
  bool IsNext() const { return Selected() == RicePotRecord()->completeFloorID + 1; }
  // True just for the floor of the hunt that can go on, which costs no new ticket.
  bool Continues() const { return Selected() == UnfinishedFloor(); }
  bool IsOpen() const { return ZKUserInfo::CheckRicePotFloorOpenCondition(Selected()); }

  void Start() override {
    contentsType = ContentsType::TowerOfTrials;
    ticketBar->Init(ZKUserInfo::RicePotTicket);
    lock_.Hold(this, ZKUserInfo::TowerOfTrials, TutorialEventType::TutorialRicePot);
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    startBtn->clicked.SubscribeFirst(1, this, [this] { Run(Fight()); });
    autoClearBtn->clicked.SubscribeFirst(0.5, this, [this] { Sweep(); });
    clearDecInfoBtn->clicked.SubscribeFirst(1, this, [this] { Run(ShowWinners()); });
    rewardInfoBtn->clicked.Subscribe(this, [this] {
      auto drops = New<PBRicepotFloorRewardInfo>();
      drops->floor = Selected();
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupRicepotFloorRewardInfo, drops);
    });
    // Selecting is enough here: the change of selectFloor brings UpdateUI with it.
    startNextTestFloorBtn->clicked.Subscribe(
        this, [this] { floorScrollView->Select(RicePotRecord()->completeFloorID + 1); });
    x2Rewardtoggle->clicked.Subscribe(this, [this] { ChooseAccelerator(); });
    // Must be subscribed before Enter runs below, since ChooseFloor makes the first selection and
    // that is what first fills the panels.
    floorScrollView->selectFloor.Changed().Subscribe(this, [this](int) { UpdateUI(); });
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { ShowMembership(); });  // the shop opens over it
    auto& events = Managers::Server().Events();
    events.OnSetPartyAck.Subscribe(this, [this](const Ref<Party>&) { infoUI->Init(PartyType::RicePot, false); });
    // The answer may arrive before a floor is selected, hence the test of the row.
    events.OnCheckAttendanceAck.Subscribe(this, [this] {
      ShowMembership();
      if (auto floor = FloorRow()) ShowRewards(*floor);      // the week's bonus may be over
    });
    events.OnRicePotImmediatelyClearAck.Subscribe(this, [this] { UpdateUI(); });
    Run(Enter());
  }

  Task<> Enter() {
    // Comes first because ChooseFloor decides by the record of the run, which this request asks
    // the server for.
    co_await asked_.Send(GetRicePotPlayDataReq());
    ShowMembership();
    if (co_await ZKUserInfo::EnsureParty(PartyType::RicePot)) infoUI->Init(PartyType::RicePot);
    co_await ChooseFloor();
  }

  // The one that was asked for, or where the player was last. A run that is done there is settled first.
  Task<> ChooseFloor() {
    auto run = RicePotRecord();
    // A player who has no last floor yet has 0 there and starts at floor 1.
    int last = std::max(1, run->lastFloorID);
    // A request other than -1 wins over everything below: no run is settled and no open hunt is
    // announced on this path.
    if (arg->floor != -1) co_return floorScrollView->Select(int(arg->floor));
    if (!run->playFloorID) co_return floorScrollView->Select(last);
    // The finished run is closed with the server before a floor is selected, so that UpdateUI
    // doesn't draw from a run that is about to end.
    if (IsRunFinished()) {
      auto result = co_await asked_.Send(ResultRicePotReq());
      // Rewards pop up only when the request succeeded and brought some; the selection after it
      // happens either way.
      if (result == Errors::S_OK && !result->addItem.empty()) {
        auto rewards = New<PBGetReward>();
        rewards->resourceItemDataList = result->addItem;
        Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGetReward, rewards);
      }
      co_return floorScrollView->Select(last);
    }
    floorScrollView->Select(run->playFloorID);
    // A run with the guardian, or one on a new floor, gives 0 here and is selected without the
    // message about an open hunt.
    if (!UnfinishedFloor()) co_return;
    auto open = New<PBConfirm>();
    open->strTitleID = OpenHunt;
    // The text is filled with the floor, the kills so far and the kills needed, in this order.
    open->strDesc = Format(Managers::String().GetString(run->Accelerator ? HuntOpenAccelerated : HuntOpen),
                           run->playFloorID, run->killCount, KillsOfRun());
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupConfirm, open);
  }

  // What a floor tells --------------------------------------------------------------------------------

  void UpdateUI() {
    // Redraws everything that depends on the selection or the record. Without a row for the
    // selected floor the screen stays as it was.
    auto floor = FloorRow();
    if (!floor) return;
    auto run = RicePotRecord();
    auto next = run->completeFloorID + 1;
    // After the top floor is won there is no row for the one above, and the shortcut disappears.
    startNextTestFloorBtn->node().SetActive(DataManager::RicepotExistFloor(next));
    nextTestFloorText->SetText(next);
    ShowRewards(*floor);
    ShowMonsters();

    // A hunt that goes on shows the accelerator it was started with. On other floors the player's
    // choice stays, unless it can no longer be paid.
    if (Continues()) x2Rewardtoggle->isOn.Set(run->Accelerator);
    else if (!ZKUserInfo::CanAccelerateRicePot()) x2Rewardtoggle->isOn.Set(false);  // another floor's coin was the last
    // The next floor can't be accelerated, so its toggle is hidden; Fight has to ignore a value
    // that is still on behind it.
    x2Rewardtoggle->node().SetActive(IsOpen() && !IsNext());
    testFloorbj->SetActive(IsNext());
    continueObj->SetActive(Continues());
    // The ticket is the price of what is left: a won floor with no hunt to continue.
    ticketObj->SetActive(!IsNext() && !Continues());
    startBtn->interactable = IsOpen();
    // Sweeping needs a floor that was won: with 7 won, next is 8 and floors up to 7 can be swept.
    autoClearBtn->interactable = Selected() < next;
    // The mileage counts in millionths and belongs to the last floor played: 250,000 there gives a
    // gauge of 0.25 and a text of 25, while other floors show 0.
    float gauge = run->lastFloorID == Selected() ? float(run->bossMileage) / 1'000'000 : 0;
    guardianAppearRateText->SetText(gauge * 100);
    Tweens::Fill(*guardianRateGauge, gauge, 0.3f);
    // The explanation for a closed floor comes last, when the panels behind it are filled. It
    // opens each time this runs with such a floor selected.
    if (IsOpen()) return;
    auto locked = New<PBRicePotLockStage>();
    locked->floorInfo = floor;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupRicePotLockStage, locked);
  }
  void ShowRewards(const RicepotFloorInfoScript& floor) {
    // Both lists pass through WithoutLocked before they are shown.
    stageRepeatScrollView->SetItemList(ZKUserInfo::WithoutLocked(DataManager::GetRicePotDrops(floor)));
    gateRewardScrollView->SetItemList(ZKUserInfo::WithoutLocked(DataManager::GetRicePotClearRewards(floor)));
    bool won = RicePotRecord()->completeFloorID >= floor.floor;
    gateMonsterClear->SetActive(won);
    // The same list serves one floor after another, so the marks have to be taken off as well as
    // set.
    won ? gateRewardScrollView->AllComplete() : gateRewardScrollView->AllDeComplete();
  }
  void ShowMonsters() {
    auto monsters = DataManager::TryGetRicepotMonsterInfo(Selected());
    if (!monsters) return;
    Items keepers;
    for (auto& row : monsters->gateMonster)
      keepers.push_back(DataManager::GetMonsterItem(row->gateMonsterID, row->gateMonsterLevel));
    gateMonsterScrollView->SetItemList(keepers);
    if (monsters->bossMonster.empty()) return;
    // One guardian is shown, the first entry; the check above keeps this index valid.
    auto& guardian = *monsters->bossMonster[0];
    guardianinfoUI->Init(guardian.bossMonsterID, guardian.bossMosnterLevel, guardian.skillLevel);
  }
  void ShowMembership() {
    constexpr auto Mirelo = MembershipType::Mirelo;
    membershipObj->SetActive(bool(ZKUserInfo::GetRunningMembership(Mirelo)));
    // Looks the rate up without asking whether the membership runs; membershipObj alone tells
    // that.
    auto buff = [&](std::int64_t item) {
      return DataManager::GetMonthlyMembershipBuff(Mirelo, BuffType::AddItemCountRate, item);
    };
    membershipGoldBuff->Init(buff(Extension::ToID(ItemCoinType::Gold)), false);
    membershipExpBuff->Init(buff(Extension::ToID(ItemExperienceType::UnitExp)), false);
  }

  // The run ------------------------------------------------------------------------------------------

  // A hunt that goes on keeps what it began with.
  void ChooseAccelerator() {
    bool on = x2Rewardtoggle->isOn;
    // The question below keeps this callback and may answer after the lobby is gone, so it holds a
    // handle and tests it.
    auto off = [self = Handle(this)] { if (self) self->x2Rewardtoggle->isOn.Set(false); };
    if (Continues()) {
      // Turning it on for a running hunt needs the means to pay for it, or the toggle jumps back.
      if (on && !ZKUserInfo::CanAccelerateRicePot()) return off();
      // The running hunt isn't changed, so the player is told when the toggle differs from it.
      // Switching back to the hunt's own setting says nothing.
      if (on != RicePotRecord()->Accelerator) ShowPush(AcceleratorLater);
    } else if (on) {
      auto question = New<PBRicePotUseAccelerator>();
      // The means are checked again at the moment of the answer, as they may have changed while
      // the question was open.
      question->subjectYes = [off] { if (!ZKUserInfo::CanAccelerateRicePot()) off(); };
      question->subjectNo = off;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupRicePotUseAccelerator, question);
    }
  }

  Task<> Fight() {
    // Starts the selected floor after its checks: room, what would be lost, the floor's condition,
    // then the ticket. Each failed check ends it before anything is sent.
    if (!ZKUserInfo::HasRoomForEquipment()) co_return;
    auto run = RicePotRecord();
    // With a gauge filled on floor 12, starting floor 15 gives that gauge up. An open hunt on
    // another floor is given up in the same way.
    bool leavesHunt = UnfinishedFloor() && !Continues(),
         leavesGuardian = run->lastFloorID != Selected() && run->bossMileage >= 1;
    // At most one question is asked, and the lost hunt goes before the lost gauge. Any answer but
    // Yes stops the start.
    if ((leavesHunt || leavesGuardian) &&
        co_await Ask(leavesHunt ? GiveUpOtherHunt : GaugeWillBeLost) != Answer::Yes)
      co_return;
    // Read after the question. From here to the request nothing waits, so this floor and the one
    // behind IsOpen and IsNext stay the same.
    int floor = Selected();
    // Names the floor below as the one to win: floor 9 asks for 8.
    if (!IsOpen()) co_return ShowPush(Format(Managers::String().GetString(WinFloorFirst), floor - 1), PushState::DOWN);
    // Continuing a hunt and trying the next floor are free; a new hunt on a won floor needs one
    // ticket.
    if (!Continues() && !IsNext() && ZKUserInfo::GetResourceValue(ZKUserInfo::RicePotTicket) < 1) {
      // When the purchase popup reports that it wasn't shown, the plain error takes its place.
      if (!ShowResourcePurchasePopup(ZKUserInfo::RicePotTicket))
        Managers::Popup().ShowClientError(Errors::E_Client_NotEnoughRicePotTicket);
      co_return;
    }
    bool accelerated = x2Rewardtoggle->isOn && !IsNext();
    // Replaces the whole record of the visit, so loot, kills and time of the previous run are
    // dropped. It must happen before the start is requested, or the new run would add to the old
    // sums.
    Chosen<TowerRun> = {.accelerated = accelerated};
    if (IsNext()) asked_.Send(StartChallengeRicePotReq(floor, accelerated));
    else ZKUserInfo::StartRicePot(floor, accelerated);
  }

  void Sweep() {
    constexpr int NothingLeft = 74491;
    // A sweep uses up a clear and a ticket together: two free clears with no ticket are not
    // enough, nor are tickets without a clear.
    bool able = ZKUserInfo::GetRicePotImmediatelyFreeTicket() + ZKUserInfo::GetRicePotSweeps() > 0 &&
                ZKUserInfo::GetResourceValue(ZKUserInfo::RicePotTicket) >= 1;
    if (able) asked_.Send(GetRicepotImmediatelyRewardInfoReq(Selected()));
    else ShowPush(NothingLeft, PushState::DOWN);
  }

  Task<> ShowWinners() {
    // No floor is selected yet when this is -1.
    if (Selected() < 1) co_return;
    // Lives until the coroutine ends, so each of the returns below lifts the block as well.
    InputBlock still;
    auto answer = co_await asked_.Send(RicePotClearPartyInfoReq(Selected()));
    if (answer != Errors::S_OK) co_return;
    // An empty list is an answer too, and gets a message instead of an empty popup.
    if (answer->clearInfo.empty()) co_return ShowConfirm(NobodyWonYet);
    auto winners = New<PBRicePotDecInfo>();
    winners->clearLevel = Selected();
    winners->clearInfo = answer->clearInfo;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupRicePotDecInfo, winners);
  }

  // Built from the three buttons, so it has to stay declared after them: members are initialised
  // in the order of their declaration.
  RequestGuard asked_{startBtn, autoClearBtn, clearDecInfoBtn};
  TutorialLock lock_;
};

}  // namespace
static const RegisteredPopup<PopupRicePot> lobby(
    "PopupRicePot", {.mustStopGame = true, .content = ContentsOpenType::RicePot});
