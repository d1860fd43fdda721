// The newcomers' event has bosses who only count the damage: which there are, the last step before a fight,
// and what they pay.
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "model/lists.hpp"
#include "model/popups/bosses.hpp"
#include "model/rules/numbers.hpp"
#include "model/rules/parties.hpp"
#include "screens/bosses/event_scores.hpp"
#include "state/bosses/event_score.hpp"
#include "state/chosen.hpp"
#include "state/events/newbie_event.hpp"
#include "state/events/time_events.hpp"
#include "state/party/parties.hpp"
#include "state/party/party_rules.hpp"
#include "state/story/event_story.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/user_info.hpp"
#include "ui/party/party_view.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_stack.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;
using Dungeon = Ref<EventScoreDungeonInfoScript>;

// Handed to the popup stack once FollowEvent finds the event over.
constexpr int EventOver = 45809;

namespace {

// The user info must hold the score data before a row or popup here asks for it, as the pointer is
// followed without a test.
EventScoreDungeonInfo& Scores() { return *ZKUserInfo::my.eventScoreDungeonInfo; }

// Found through the sub UID in the dungeon's own row. It may be none, so UpdateUI tests it before
// taking its title.
Ref<EventDungeonInfoScript> StoryBefore(const EventScoreDungeonInfoScript& dungeon) {
  return DataManager::GetEventDungeonInfoBySubUID(dungeon.preClearEventDungeonEventSubUID);
}

// One dungeon in the lobby's list. It leads either to the entrance popup, which gets the dungeon
// and its party type, or through a question to the request that clears it without a fight. The
// answer to that request draws the row again.
class EventScoreDungeonMainUI final : public BaseScrollViewItem<Dungeon> {
 public:
  Link<Image> bossImage{this, "bossImage"};
  Link<ZWTMPro> titleText{this, "titleText"}, progressText{this, "progressText"}, lockText{this, "lockText"};
  Link<ResourceRewardUI> iconUi{this, "iconUi"};
  Link<Node> todayClearAlarmObj{this, "todayClearAlarmObj"};
  Link<Button> immediatelyClearBtn{this, "immediatelyClearBtn"}, entranceBtn{this, "entranceBtn"};

  // `info` has to be set first: UpdateUI reads it, and the click handlers read it when they run,
  // so they follow the dungeon that Init was given last.
  void Init(const Dungeon& dungeon, int) override {
    info = dungeon;
    titleText->SetStringID(info->titleID);
    Run(Icons::LoadResourceIconAsync(
        bossImage, ExtendedHelper::GetItemTypeNum(ItemType::Unit, info->bossUnitID), Icons::Scale::Large));
    iconUi->Init(info->viewReward, -1, 0, 0, -1);
    UpdateUI();
  }

 private:
  void Start() override {
    entranceBtn->clicked.SubscribeFirst(0.5, this, [this] {
      auto arg = New<PBEventScoreDungeonEntrance>();
      arg->partyType = info->partyType;
      arg->dungeonInfo = info;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEventScoreDungeonEntrance, arg);
    });
    immediatelyClearBtn->clicked.SubscribeFirst(0.5, this, [this] { Clear(); });
    // The handler isn't told which dungeon was cleared, so a row refreshes even if it was another
    // one's.
    Managers::Server().Events().OnClearEventScoreDungeonAck.Subscribe(this, [this] { UpdateUI(); });
  }
  // Settles whether the row shows at all, whether it is open, and which reason it gives if it
  // isn't.
  void UpdateUI() {
    progressText->SetText(Scores().GetRewardProgressPercent(info->dungeonID));
    auto time = ZKUserInfo::GetUserTimeEvent(TimeEventType::EventScoreDungeon, int(info->dungeonType),
                                             int(info->dungeonID), false);
    // Set before the early return and in both directions, so a row hidden for want of a time event
    // shows again at a later update that finds one.
    node().SetActive(bool(time));
    if (!time) return;
    // Open takes both: the start has come and the dungeon isn't locked. A start equal to the
    // present moment counts as come.
    bool early = time->startTime > Clock::Utc(), open = !early && !ZKUserInfo::IsLocked(*info);
    lockText->node().SetActive(!open);
    constexpr int From = 936201, AfterStory = 73568;
    // The string is chosen before its gaps are filled: with month and day while it is too early,
    // otherwise with the title of the story that must come first. A start on 3 May passes 5 and 3.
    // An open row gets the second string too, but its node is already hidden.
    lockText->SetStringID(early ? From : AfterStory);
    if (early) lockText->SetText(time->startTime.Month(), time->startTime.Day());
    else if (auto story = StoryBefore(*info)) lockText->SetText(Managers::String().GetString(story->storyTitleStr));
    entranceBtn->interactable = open;
    immediatelyClearBtn->interactable = open;
    // The alarm needs an open dungeon as well, so a locked row doesn't call for attention.
    todayClearAlarmObj->SetActive(open && Scores().CheckTodayClearDungeon(info->dungeonID));
  }
  void Clear() {  // without a fight, for what was reached before
    constexpr int NothingToClear = 72620;
    // Tested before the question is put, so the player isn't asked to confirm something that can't
    // be done and gets a notice instead.
    if (!Scores().CheckImmediatelyClearCondition(info->dungeonID)) return ShowPush(NothingToClear);
    // While an earlier request is unanswered no second question opens, so the same clear isn't
    // sent twice.
    if (asked_.Waiting()) return;
    auto question = New<PBImmediateClearScore>();
    question->score1 = Scores().GetBestScore(info->dungeonID, EventScoreRewardType::Basic);
    question->score2 = Scores().GetBestScore(info->dungeonID, EventScoreRewardType::Special);
    // PopupImmediateClearScore runs this as it closes, and only after a yes. The request therefore
    // goes out when the question is already leaving the screen.
    question->subjectYes =
        Guarded([this] { asked_.Send(ClearEventScoreDungeonReq(info->dungeonType, info->dungeonID)); });
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupImmediateClearScore, question);
  }
  // The handle is tested when the answer comes, not when the question is put. In between,
  // UpdateMainUI may have set the list anew. `what` captures the bare `this`, so it must not run
  // without that test.
  std::function<void()> Guarded(std::function<void()> what) {  // this may be gone by then
    return [self = Handle(this), what = std::move(what)] {
      if (self) what();
    };
  }

  Dungeon info;
  // Declared after the buttons because members are initialised in the order of declaration, and
  // this one is given a link to one of them.
  RequestGuard asked_{immediatelyClearBtn};
};
class EventScoreDungeonScrollView final : public BaseScrollView<EventScoreDungeonMainUI, Dungeon> {};

// The lobby itself: it lists the dungeons of the type in its argument and keeps the remaining time
// of the event up to date until the event ends, when it asks the popup stack to end it.
class PopupEventScoreDungeon final : public PopupOf<PBEventScoreDungeon> {
 public:
  Link<Button> backBtn{this, "backBtn"}, shopBtn{this, "shopBtn"};
  Link<ZWTMPro> remainText{this, "remainText"};
  Link<EventScoreDungeonScrollView> mainUI{this, "mainUI"};

  // Over the AFK scene closing is enough, as that scene is already there; from another scene the
  // player is taken back to it.
  void PressBackButton() override {
    if (Managers::Scene().CurrentSceneType() == Define::Scene::AFKTrainingScene) Close();
    else Managers::Scene().ReturnAfkScene();
  }

 private:
  void Start() override {
    backBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    shopBtn->clicked.SubscribeFirst(
        0.5, this, [] { Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupNewbieEventShop); });
    // The attendance answer has the list read and set again while the popup stays open; what the
    // answer carries isn't used.
    Managers::Server().Events().OnCheckAttendanceAck.Subscribe(this, [this](auto&...) { UpdateMainUI(); });
    UpdateMainUI();
    Run(FollowEvent());
  }
  void UpdateMainUI() { mainUI->SetItemList(DataManager::GetEventScoreDungeonInfoList(arg->dungeonType)); }
  Task<> FollowEvent() {
    // The event is looked up once, and its end is held against the clock again after each wait of
    // 60 seconds. With 90 seconds left the text is set at 90 and at 30, and the loop ends about 30
    // seconds after the event has. Without an event, or with one already over, the body doesn't
    // run and the steps below follow at once.
    for (auto event = ZKUserInfo::GetUserTimeEvent(TimeEventType::EventNewbie);
         event && event->endTime > Clock::Utc(); co_await Seconds(60)) {
      auto left = event->endTime - Clock::Utc();
      remainText->SetText(left.Days(), left.Hours(), left.Minutes());
    }
    remainText->node().SetActive(false);
    co_await Managers::Get<PopupStack>().End(this, EventOver);
  }
};

// Shows the two scores that an immediate clear counts with, and remembers the answer until the
// popup has closed.
class PopupImmediateClearScore final : public PopupOf<PBImmediateClearScore> {
 public:
  Link<Button> OkBtn{this, "OkBtn"}, CancelBtn{this, "CancelBtn"};
  Link<Label> textDesc{this, "textDesc"};
  Link<ZWTMPro> textTitle{this, "textTitle"}, textOkBtn{this, "textOkBtn"}, textCancelBtn{this, "textCancelBtn"};
  Link<ZWTMPro> textScore{this, "textScore"}, textAnotherScore{this, "textAnotherScore"}, scoreText{this, "scoreText"},
      score2Text{this, "score2Text"};

  // The base class finishes closing before the answer is acted on. However the popup was closed,
  // it counts as a no unless OkBtn was pressed, and a callback that wasn't given is skipped.
  void OnClosePopup() override {
    PopupBase::OnClosePopup();
    if (auto& then = clickYes ? arg->subjectYes : arg->subjectNo) then();
  }

 private:
  void Start() override {
    // The flag must be set before Close, since OnClosePopup picks the callback by it.
    OkBtn->clicked.Subscribe(this, [this] { clickYes = true, Close(); });
    CancelBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    constexpr int TemplateTitle = 10269;
    // This one number means that the title stays as it is; others replace it.
    if (arg->strName != TemplateTitle) textTitle->SetStringID(arg->strName);
    textOkBtn->SetStringID(arg->strYesBtn);
    textCancelBtn->SetStringID(arg->strNoBtn);
    textDesc->text = arg->strDesc;
    textDesc->node().SetActive(!arg->strDesc.empty());
    // A caption is replaced only by an ID above 0, so an opener that gives none, as Clear does,
    // leaves both to the defaults of the argument.
    if (arg->scoreStringID > 0) textScore->SetStringID(arg->scoreStringID);
    if (arg->score2StringID > 0) textAnotherScore->SetStringID(arg->score2StringID);
    scoreText->SetPlain(Extension::ValueToString(arg->score1));
    score2Text->SetPlain(Extension::ValueToString(arg->score2));
  }
  bool clickYes = false;
};

// Before the fight ----------------------------------------------------------------------------------

class PopupEventScoreDungeonEntrance final : public PopupOf<PBEventScoreDungeonEntrance> {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, startBtn{this, "startBtn"}, rewardListBtn{this, "rewardListBtn"};
  Link<PartyInfoViewUI> infoUI{this, "infoUI"};
  Link<BossProfile> bossInfo{this, "bossInfo"};
  Link<ZWTMPro> titleText{this, "titleText"}, buffUnitText{this, "buffUnitText"}, buffEffecText{this, "buffEffecText"};
  Link<ZWTMPro> scoreText{this, "scoreText"}, progressText{this, "progressText"};

 private:
  void Start() override {
    // What follows reads the dungeon, as do Fight and ShowParty, so without one the popup closes
    // before a button is wired.
    if (!arg->dungeonInfo) return Close();
    auto& dungeon = *arg->dungeonInfo;
    closeBtn->clicked.SubscribeFirst(0.5, this, [this] { Close(); });
    startBtn->clicked.SubscribeFirst(0.5, this, [this] { Fight(); });
    rewardListBtn->clicked.SubscribeFirst(0.5, this, [this] {
      auto list = New<PBEventScoreDungeonRewardList>();
      // The list popup looks up the best scores by this ID, so it has to go along with the
      // rewards.
      list->dungeonID = arg->dungeonInfo->dungeonID;
      list->rewardList = DataManager::GetEventScoreRewardListByDugeonID(list->dungeonID);
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEventScoreDungeonRewardList, list);
    });
    // A changed party is drawn again without the check of skills, which the first showing and
    // MakeParty ask for.
    Managers::Server().Events().OnSetPartyAck.Subscribe(this, [this](auto&) { ShowParty(false); });
    titleText->SetStringID(dungeon.titleID);
    bossInfo->Init(dungeon.bossUnitID, dungeon.monsterLevel, dungeon.skillLevel);
    // The condition for the special reward doubles as a unit's ID. If no such unit is found, the
    // text is left alone.
    if (auto unit = DataManager::GetUnitInfo(int(dungeon.specialRewardCondition)))
      buffUnitText->SetText(Managers::String().GetString(unit->nameID));
    buffEffecText->SetStringID(dungeon.buffStr);
    scoreText->SetText(Extension::ValueToString(Scores().GetTodayBestScore(dungeon.dungeonID)));
    progressText->SetText(Scores().GetRewardProgressPercent(dungeon.dungeonID));
    // The party is shown at once as it stands, and again when MakeParty has made sure that there
    // is one, so the popup needn't wait for that to be drawn.
    ShowParty(true);
    Run(MakeParty());
  }
  // If no party can be had the popup stays open and only a notice appears.
  Task<> MakeParty() {
    constexpr int NoParty = 62408;
    if (co_await ZKUserInfo::EnsureParty(arg->partyType)) ShowParty(true);
    else ShowPush(NoParty);
  }
  void ShowParty(bool checkSkills) {  // the event's companion is marked, and comes first in the editor
    infoUI->Init(arg->partyType, checkSkills);
    int bonus = int(arg->dungeonInfo->specialRewardCondition);
    auto party = ZKUserInfo::GetPartyInfo(arg->partyType);
    // Without a party there is no slot to look for, so -1 is passed for no mark. The companion's
    // ID is handed on below in either case.
    infoUI->SetSpecialEffect(party ? ExtendedHelper::GetPartySlot(*party, bonus) : -1);
    infoUI->SetSpecialUnitList({bonus});
  }
  void Fight() {
    if (asked_.Waiting()) return;
    auto& dungeon = *arg->dungeonInfo;
    // Stored before the request goes out, because the result popups read the dungeon, party and
    // scores from here. The value is replaced whole, so the scores of an earlier fight don't
    // linger in the fields left out.
    Chosen<EventScoreFight> = {.dungeonType = dungeon.dungeonType,
                               .partyType = arg->partyType,
                               .dungeonIndex = dungeon.index,
                               .dungeonID = dungeon.dungeonID};
    asked_.Send(StartEventScoreDungeonReq(dungeon.dungeonType, dungeon.dungeonID));
  }
  RequestGuard asked_{startBtn};
};

// Lists what a dungeon pays at its scores and what of that the player's best has reached. It
// leaves isNew unset, so no row is marked as new here.
class PopupEventScoreDungeonRewardList final : public PopupOf<PBEventScoreDungeonRewardList> {
 public:
  Link<EventScoreRewardScrollView> scrollView{this, "scrollView"};
  Link<Button> closeBtn{this, "closeBtn"};

 private:
  void Start() override {
    closeBtn->clicked.SubscribeFirst(0.5, this, [this] { Close(); });
    auto best = [&](EventScoreRewardType track) { return Scores().GetBestScore(arg->dungeonID, track); };
    std::vector<EventScoreReward> rows;  // both tracks share the row of a score
    for (auto& reward : arg->rewardList) {
      // Rewards of 1000 basic, 1000 special and 2000 basic give two rows, the first with both
      // parts. Rows keep the order in which their scores first turn up, so the order of rewardList
      // decides how they are shown.
      auto same = std::ranges::find(rows, reward->score, &EventScoreReward::score);
      // The reference is good for this round only: the next emplace_back may move the rows
      // elsewhere.
      auto& row = same == rows.end() ? rows.emplace_back(EventScoreReward{reward->score}) : *same;
      auto& part = reward->rewardType == EventScoreRewardType::Basic ? row.basic : row.special;
      // Items are added rather than assigned, so two rewards of one track at the same score end up
      // in one part.
      for (auto& item : RewardsOf(*reward)) part.items.push_back(item);
      // Each track is held against its own best, and a best equal to the score is enough.
      part.reached = best(reward->rewardType) >= reward->score;
    }
    scrollView->SetItemList(rows);
  }
};

// Serves the example of the entrance popup.
auto FirstDungeon() { return Tables().EventScoreDungeonInfo.Find(&EventScoreDungeonInfoScript::dungeonID, 1); }

}  // namespace
static const Registered<EventScoreDungeonMainUI> slot("EventScoreDungeonMainUI");
static const Registered<EventScoreDungeonScrollView> slots("EventScoreDungeonScrollView");
static const RegisteredPopup<PopupEventScoreDungeon> lobby(
    "PopupEventScoreDungeon",
    {.mustStopGame = true, .example = Examples::Of<PBEventScoreDungeon>([](auto& arg) {
                             arg.dungeonType = EventScoreDungeon::MaxLevelNewbie;
                           })});
// The example sets no callbacks, only two scores to look at.
static const RegisteredPopup<PopupImmediateClearScore> clear(
    "PopupImmediateClearScore",
    {.example = Examples::Of<PBImmediateClearScore>([](auto& arg) { arg.score1 = 61'234, arg.score2 = 4000; })});
// The example needs a dungeon, or Start would close the popup straight away.
static const RegisteredPopup<PopupEventScoreDungeonEntrance> entrance(
    "PopupEventScoreDungeonEntrance", {.example = Examples::Of<PBEventScoreDungeonEntrance>([](auto& arg) {
                                         arg.partyType = PartyType::EventScoreDungeon1;
                                         arg.dungeonInfo = FirstDungeon();
                                       })});
// The ID and the list must be of the same dungeon, since Start takes the reached scores from the
// one and the rows from the other.
static const RegisteredPopup<PopupEventScoreDungeonRewardList> rewards(
    "PopupEventScoreDungeonRewardList", {.example = Examples::Of<PBEventScoreDungeonRewardList>([](auto& arg) {
                                           arg.dungeonID = 1;
                                           arg.rewardList = DataManager::GetEventScoreRewardListByDugeonID(1);
                                         })});
