// The dungeon of the summer event, before and after a run: who waits there, what the waves bring, and how far the party
// came.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "model/popups/events.hpp"
#include "model/rules/records.hpp"
#include "screens/dungeons/wave_result.hpp"
#include "screens/dungeons/wave_rewards.hpp"
#include "screens/minigames/game_parts.hpp"
#include "state/dungeons/waves.hpp"
#include "state/events/time_events.hpp"
#include "state/items/capacity.hpp"
#include "state/minigames/summer_event.hpp"
#include "state/party/party_rules.hpp"
#include "ui/party/party_view.hpp"
#include "ui/popup/examples.hpp"

using Define::EPOPUP_TYPE;
using Defines::TimeEventType;

namespace {

// Both the start button of the entrance and the retry button of the result come through here, each
// with its own guard. If the check for room fails, nothing is sent and the choice stays as it was.
// The scene changes on S_OK alone; after another answer the popup simply stays.
Task<> Enter(RequestGuard& asked, int dungeon) {
  if (!ZKUserInfo::HasRoomForEquipmentAndJewels()) co_return;
  // Stored before the request goes out, so the choice is in place by the time the scene loads. A
  // refused start leaves it set.
  Chosen<SummerEventFight> = {dungeon};
  if (co_await asked.Send(StartSummerEventDungeonReq(dungeon)) == Errors::S_OK)
    Managers::Scene().LoadScene(Define::Scene::SummerEventDungeon);
}

// Wave by wave, as the table has them
std::vector<WaveReward> RewardsOfWaves(int dungeon, int cleared) {
  // The table can hold several rows for one wave. The set folds them into one number and puts them
  // in rising order: rows of waves 2, 1, 2 give 1, 2.
  std::set<int> waves;
  for (auto& row : Tables().SummerEventReward.All(&SummerEventRewardScript::DungeonID, dungeon))
    waves.insert(row->Wave);
  std::vector<WaveReward> all;
  for (int wave : waves) {
    auto items = List<Ref<ItemData>>::Empty();
    for (auto& row : DataManager::GetSummerEventRewardList(dungeon, wave))
      items.push_back(ExtendedHelper::ItemOf(row->RewardType, row->RewardValue));
    // The last value marks the wave as cleared, the best wave itself included. With cleared = 3,
    // waves 1 to 3 are marked and 4 is not; with 0 none from wave 1 on is.
    all.push_back({wave, items, wave <= cleared});
  }
  return all;
}

class PopupSummerEventDungeonEntrance final : public PopupOf<PBSummerEventDungeonEntrance> {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, rewardPreviewBtn{this, "rewardPreviewBtn"},
      immediateStartBtn{this, "immediateStartBtn"}, startBtn{this, "startBtn"};
  Link<ZWTMPro> titleText{this, "titleText"}, descText{this, "descText"};
  Link<BossProfile> monsterInfo{this, "monsterInfo"};
  Link<ZWTMPro> weekBestWave{this, "weekBestWave"};
  Link<Node> emptyBestWave{this, "emptyBestWave"};
  Link<PartyInfoViewUI> infoUI{this, "infoUI"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    // Stays off until PrepareParty has run to its end.
    startBtn->interactable = false;
    // Dungeon() reads through dungeonWaveScript without a check, so whatever calls it has to be
    // set up below this line. Without either script the popup has no working button but the close
    // button.
    if (!arg->dungeonWaveScript || !arg->dungeonInfoScript) return;
    rewardPreviewBtn->clicked.SubscribeFirst(0.5, this, [this] {
      auto rewards = New<PBSummerEventDungeonRewardInfo>();
      rewards->dungeonID = Dungeon();
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupSummerEventDungeonRewardInfo, rewards);
    });
    startBtn->clicked.SubscribeFirst(1, this, [this] { Run(Enter(asked_, Dungeon())); });
    immediateStartBtn->clicked.SubscribeFirst(1, this, [this] { Run(TakeAgain()); });
    auto& events = Managers::Server().Events();
    // The party may be changed while the entrance is open, so its view is filled again after each
    // such answer.
    events.OnSetPartyAck.Subscribe(this, [this](auto&) { infoUI->Init(arg->partyType, false); });
    titleText->SetStringID(arg->dungeonInfoScript->titleStr);
    descText->SetStringID(arg->dungeonInfoScript->descStr);
    ShowRecord();
    auto beginWeek = [this](auto&&...) { ShowRecord(); };    // either may come first
    events.OnGetSeasonDataAck.Subscribe(this, beginWeek);
    events.OnChangeSummerEventNot.Subscribe(this, beginWeek);
    Run(PrepareParty());
  }
  int Dungeon() const { return arg->dungeonWaveScript->DungeonID; }
  Ref<SummerEventDungeon> Record() const { return ZKUserInfo::GetSummerEventDungeonInfo(Dungeon()); }
  // Reads the record anew each time, so it can run again after any event. A best of 0, or no
  // record at all, shows emptyBestWave in place of the number.
  void ShowRecord() {
    int best = Record() ? Record()->weeklyBestClearWave : 0;
    emptyBestWave->SetActive(best == 0);
    weekBestWave->node().SetActive(best > 0);
    weekBestWave->SetText(best);
    // Before the first clear of the week there is no wave 0 to look up, so the boss of wave 1 is
    // shown; with a best of 12 it is the boss of wave 12. If the table has no such wave, the boss
    // shown before stays.
    if (auto wave = DataManager::GetSummerEventDungeonListByWave(Dungeon(), std::max(1, best)))
      monsterInfo->Init(wave->BossMonsterID, wave->BossMonsterLevel, wave->SkillLevel);
  }
  // A missing party brings up a notice but does not keep the start button off. The view is filled
  // after the wait, when EnsureParty has done its part.
  Task<> PrepareParty() {
    constexpr int NoParty = 62408;
    if (!co_await ZKUserInfo::EnsureParty(arg->partyType)) ShowPush(NoParty);
    infoUI->Init(arg->partyType);
    startBtn->interactable = true;
  }
  // What was cleared this week is given again each day, without a fight.
  Task<> TakeAgain() {
    // The checks go from the widest to the narrowest: no record of the dungeon, nothing cleared
    // this week, nothing left to take today. Each ends with its own notice and sends nothing.
    constexpr int NotOpen = 61860, NoRecord = 62779, AllTaken = 62780;
    auto record = Record();
    if (!record) co_return ShowPush(NotOpen);
    if (record->weeklyBestClearWave == 0) co_return ShowPush(NoRecord);
    // The day's best catches up with the week's best once all is taken. Weekly 8 and daily 5 lets
    // the request go out; 8 and 8 stops here.
    if (record->weeklyBestClearWave == record->dailyBestClearWave) co_return ShowPush(AllTaken);
    auto answer = co_await asked_.Send(ImmediatlyClearSummerEventDungeonReq(Dungeon()));
    if (answer == Errors::S_OK) Minigames::ShowRewards(answer->rewardList);
  }
  // One guard for both buttons, so a start and an immediate clear do not go out side by side.
  RequestGuard asked_{startBtn, immediateStartBtn};
};

// Lists the rewards of each wave and marks those already had today. It needs no more than the
// dungeon's number and looks up the rest itself.
class PopupSummerEventDungeonRewardInfo final : public PopupOf<PBSummerEventDungeonRewardInfo> {
 public:
  Link<WaveRewardList> dailyScrollView{this, "dailyScrollView"};
  Link<Button> closeBtn{this, "closeBtn"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    auto today = ZKUserInfo::GetSummerEventDungeonInfo(arg->dungeonID);
    // The marks follow the day's best, not the week's, since the rewards can be taken again each
    // day. Without a record the 0 leaves all waves unmarked.
    dailyScrollView->SetItemList(RewardsOfWaves(arg->dungeonID, today ? today->dailyBestClearWave : 0));
  }
};

// Turns the waves of the last run into a WaveOutcome, which the base class shows. The run has to
// have left its SummerWaves as the chosen value before this opens.
class PopupSummerEventDungeonResult final : public WaveResult<PBSummerEventDungeonResult> {
 public:
  Link<Button> retryBtn{this, "retryBtn"};

 private:
  void Start() override {
    retryBtn->clicked.SubscribeFirst(3, this, [this] { Run(Enter(asked_, arg->dungeonID)); });
    // Without the dungeon's row there is neither a title nor a party type, so the popup is skipped
    // and the player goes straight on.
    if (!arg->dungeonInfo) return Leave();
    titleText->SetStringID(arg->dungeonInfo->titleStr);
    WaveOutcome outcome{arg->dungeonInfo->partyType, EnsureChosen<SummerWaves>()};
    // Equalling the record is not beating it: reached 5 with a record of 5 goes this way, with no
    // goals listed, while reached 6 gets the goals of all waves.
    if (outcome.waves.reached <= outcome.waves.record) {  // only a new record is told in full
      outcome.waves.today = 0;
    } else {
      // The 0 has no effect here, because the cleared mark is not copied into the goals.
      for (auto& wave : RewardsOfWaves(arg->dungeonID, 0))
        outcome.goals.push_back({wave.wave, {std::to_string(wave.wave), wave.items}});
    }
    Show(std::move(outcome));
  }
  // Goes from the dungeon's number to the event's row and from there to the player's event. The
  // return to the AFK scene happens in any case; just the hub popup depends on the event being
  // open.
  void Leave() override {                                    // to the event, as long as it runs
    auto row = Tables().SummerEventInfo.Find(&SummerEventInfoScript::dungeonID, arg->dungeonID);
    auto event = row ? ZKUserInfo::GetUserTimeEvent(TimeEventType::SummerEvent, row->summerEventID) : nullptr;
    if (ZKUserInfo::CheckOpenUserTimeEvent(event)) {
      auto hub = New<PBSummerEvent>();
      hub->timeEvent = event;
      // Reserved before the scene changes, so that the hub can come up after the return.
      Managers::Popup().ReservationPopup(EPOPUP_TYPE::PopupSummerEvent, hub, true, false);
    }
    Managers::Scene().ReturnAfkScene();
  }
  RequestGuard asked_{retryBtn};
};

const RegisteredPopup<PopupSummerEventDungeonEntrance> entrance(
    "PopupSummerEventDungeonEntrance", {.example = Examples::Of<PBSummerEventDungeonEntrance>([](auto& arg) {
                                          arg.dungeonInfoScript = DataManager::GetSummerDungeonInfo(1);
                                          arg.dungeonWaveScript = DataManager::GetSummerEventDungeonListByWave(1, 1);
                                          arg.partyType = arg.dungeonInfoScript->partyType;
                                        })});
const RegisteredPopup<PopupSummerEventDungeonRewardInfo> rewards(
    "PopupSummerEventDungeonRewardInfo",
    {.example = Examples::Of<PBSummerEventDungeonRewardInfo>([](auto& arg) { arg.dungeonID = 1; })});
const RegisteredPopup<PopupSummerEventDungeonResult> result(
    "PopupSummerEventDungeonResult", {.example = Examples::Of<PBSummerEventDungeonResult>([](auto& arg) {
                                        arg.dungeonID = 1;
                                        arg.dungeonInfo = DataManager::GetSummerDungeonInfo(1);
                                        // Start reads the chosen SummerWaves, so the example has
                                        // to set them as well as the argument.
                                        Chosen<SummerWaves> = {{7, 2, 4}};
                                      })});

}  // namespace
