// Bosses that players open for each other: the choice between them and the week's trials, the bosses that the player
// knows of, and how he opens one himself.
#include "core/cool_down.hpp"
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "core/screen_covers.hpp"
#include "core/zelv_setting.hpp"
#include "model/lists.hpp"
#include "model/popups/bosses.hpp"
#include "model/rules/item_numbers.hpp"
#include "screens/bosses/boss_parts.hpp"
#include "screens/bosses/other_boss_state.hpp"
#include "screens/bosses/week_season.hpp"
#include "state/content_open.hpp"
#include "state/icons.hpp"
#include "state/items/items.hpp"
#include "state/server_events.hpp"
#include "state/units/unit_catalogue.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/countdown.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;
using State = OtherBossView::State;

// Shows the bosses that players open for each other, from the choice between them and the trials,
// through the list of cards, to entering a boss or opening a new one. An OtherBossView joins what
// the server told of a boss with its table row and works out hit points and state from both; the
// card draws itself by that state. The popups send requests, and the list is redrawn from the
// shared boss data when answers arrive as events, not from the requests themselves. Hit points,
// end and state can be asked for only while both info and row are set.
std::int64_t OtherBossView::Tickets() {
  return ZKUserInfo::GetResourceValue(Extension::ToID(ItemTicketType::OtherWorldBoss));
}
// Two sources tell the hit points, and the lower one wins. With maxHP 1000, a known value of 700
// and 400 dealt in the ranking, 600 are left; with 200 dealt the ranking gives 800, and the known
// 700 holds. Damage beyond maxHP gives 0. The clamp needs a known value that is not negative.
std::int64_t OtherBossView::Left() const {                   // the ranking may be newer than the boss
  auto known = Bosses().GetCurrentHP(info->openAccountID, info->bossCreateCount, row->maxHP);
  auto dealt = SumOf(&OtherBossDungeonUserDataRanking::bossDeal,
                     Bosses().GetuserRankingData(info->openAccountID, info->bossCreateCount));
  return std::clamp<std::int64_t>(row->maxHP - dealt, 0, known);
}
// The order of the tests matters. A beaten boss gives GetReward even after its time is over, and
// an ended one is never offered for a fight. Equal play and open times allow a challenge at once.
// Otherwise another player's boss counts as done, while one's own waits: played at 12:10 with a
// wait of 30 minutes, it is in CoolTime up to and including 12:40.
OtherBossView::State OtherBossView::Now() const {
  auto now = ZKUserInfo::GetTime(Define::TimeType::ServerUTC);
  if (Left() == 0) return State::GetReward;
  if (End() < now) return IsMine() ? State::MyBossTimeOver : State::TimeOver;
  if (info->playTime == info->openTime) return State::Challenge;
  if (!IsMine()) return State::Compelete;
  return now > NextFight() ? State::Challenge : State::CoolTime;
}

namespace {

// A boss as a card. The first one has none: it opens a new one.
class OtherBossUI final : public BaseScrollViewItem<Ref<OtherBossDungeonInfo>> {
 public:
  Link<Node> openObj{this, "openObj"}, bossObj{this, "bossObj"}, clearObj{this, "clearObj"},
      timeOverObj{this, "timeOverObj"}, completeObj{this, "completeObj"};
  Link<Image> bossImage{this, "bossImage"};
  Link<BossImmunity> immunity{this, "immunity"};
  Link<ZWTMPro> bossNameText{this, "bossNameText"}, bossLevelText{this, "bossLevelText"},
      openUserNickName{this, "openUserNickName"};
  Link<ZWTMPro> remainTimeText{this, "remainTimeText"}, remainCoolTimeText{this, "remainCoolTimeText"};
  Link<BossHitPoints> remainHp{this, "remainHp"};
  Link<ResourceRewardUI> resourceValue{this, "resourceValue"};
  Link<Button> otherBossOpenBtn{this, "otherBossOpenBtn"}, challengeBtn{this, "challengeBtn"},
      getRewardBtn{this, "getRewardBtn"}, viewResultBtn{this, "viewResultBtn"};

  // No info makes the card that opens a new boss and shows the tickets for it. Info without a
  // table row hides both halves, and the card stops there, because everything further down reads
  // the row.
  void Init(const Ref<OtherBossDungeonInfo>& info, int) override {
    constexpr int OpenedBy = 54976;
    boss_ = OtherBossView(info);
    openObj->SetActive(!info);
    bossObj->SetActive(bool(boss_.row));
    if (!info)
      return resourceValue->Init(Extension::ToID(ItemTicketType::OtherWorldBoss), OtherBossView::Tickets(), 0, 0, -1);
    if (!boss_.row) return;
    openUserNickName->SetStringID(OpenedBy);
    openUserNickName->SetText(info->nickName);
    bossLevelText->SetText(info->dungeonLevel);
    if (auto unit = DataManager::GetUnitInfo(boss_.row->bossUnitID)) bossNameText->SetStringID(unit->nameID);
    // The picture loads on its own, so the rest of the card is filled without waiting for it.
    Run(Icons::LoadOtherBossImage(bossImage, ExtendedHelper::GetItemTypeNum(ItemType::Unit, boss_.row->bossUnitID)));
    immunity->Show(boss_.row->ImmuneValue1, boss_.row->ImmuneValue2);
    UpdateUI();
  }

 private:
  void Start() override {
    otherBossOpenBtn->clicked.SubscribeFirst(0.5, this, [] { OpenNew(); });
    // All three buttons lead to the same entrance; the state handed over there tells the cases
    // apart.
    for (auto* button : {&challengeBtn, &getRewardBtn, &viewResultBtn})
      (*button)->clicked.SubscribeFirst(0.5, this, [this] { Run(Enter()); });
  }

  // The state is read once, so that colours, buttons and countdowns agree even if the clock passes
  // a limit meanwhile. It runs again when a countdown ends, and needs a boss with its row.
  void UpdateUI() {
    auto state = boss_.Now();
    // Compelete is not among the ended states: another player's boss that has been fought still
    // has time running.
    bool gone = state == State::TimeOver || state == State::MyBossTimeOver, ended = gone || state == State::GetReward;
    auto& colors = ZelvSetting::Instance();
    // Gray is tested first, because a boss whose time is over counts as ended too; white is thus
    // left for a beaten one.
    for (auto* text : {&bossNameText, &bossLevelText, &openUserNickName})
      (*text)->SetColor(gone ? colors.GRAY : ended ? colors.white : colors.CREAM);
    remainHp->Show(boss_.Left(), boss_.row->maxHP);
    clearObj->SetActive(state == State::GetReward);
    timeOverObj->SetActive(gone);
    completeObj->SetActive(state == State::Compelete);
    // At most one of the three buttons shows. In CoolTime the challenge stays visible, so that a
    // press can explain the wait; in Compelete there is none.
    challengeBtn->node().SetActive(state == State::Challenge || state == State::CoolTime);
    getRewardBtn->node().SetActive(ended && boss_.IsMine());
    viewResultBtn->node().SetActive(ended && !boss_.IsMine());
    remainCoolTimeText->node().SetActive(state == State::CoolTime);
    // Both countdowns stop before the state decides which may start again, so none from an earlier
    // state goes on writing.
    life_.Stop();
    cooling_.Stop();
    // An ended boss keeps these zeros, since only a running one gets a countdown to write over
    // them.
    remainTimeText->SetText(0, 0, 0);
    // Total hours are shown because the text has no days: 1 day, 2 hours and 5 minutes left reads
    // as 26 hours and 5 minutes. At the end the card is drawn anew and finds its next state.
    if (!ended)
      life_.To(
          boss_.End(),
          [this](TimeSpan left) { remainTimeText->SetText(int(left.TotalHours()), left.Minutes(), left.Seconds()); },
          [this] { UpdateUI(); });
    // Here the minutes are the total, as the text has no hours: 1 hour, 5 minutes and 30 seconds
    // reads as 65 and 30.
    if (state == State::CoolTime)
      cooling_.To(
          boss_.NextFight(),
          [this](TimeSpan left) { remainCoolTimeText->SetText(int(left.TotalMinutes()), left.Seconds()); },
          [this] { UpdateUI(); });
  }

  // Both conditions are checked from what is already known, without a request, and the first that
  // fails gives the only notice. A player with an open boss and no ticket is told of the boss.
  static void OpenNew() {
    constexpr int HasOne = 55871, NoTicket = 55872;
    if (OtherBossView::Bosses().IsOpenMyOtherBoss()) return ShowPush(HasOne);
    if (OtherBossView::Tickets() < 1) return ShowPush(NoTicket);
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupOtherBossOpen);
  }
  // Refuses a tired player before anything is sent, then asks for the boss's data and opens the
  // entrance only on success.
  Task<> Enter() {
    constexpr int StillTired = 55980;
    if (boss_.Now() == State::CoolTime) co_return ShowPush(StillTired);
    // Holds the input until the coroutine ends, whichever return it takes, and so through the
    // whole wait for the answer.
    InputBlock still;
    if (co_await asked_.Send(GetOtherWorldBossDungeonDataReq(boss_.info->openAccountID, boss_.info->bossCreateCount)) !=
        Errors::S_OK)
      co_return;
    // Checked after the wait, since the entrance may have opened in the meantime and must not be
    // stacked twice.
    if (Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupOtherBossEntrance)) co_return;
    auto entrance = New<PBOtherBossEntrance>();
    entrance->info = boss_.info;
    entrance->scriptInfo = boss_.row;
    entrance->bossPartyType = boss_.Party();
    // Hit points and state are worked out again after the answer, because the time and the known
    // damage may have changed since the card was drawn.
    entrance->remainHp = boss_.Left();
    entrance->state = boss_.Now();
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupOtherBossEntrance, entrance);
  }
  OtherBossView boss_;
  // Two are needed because they run side by side: a boss in CoolTime also counts down to its end.
  Countdown life_{this}, cooling_{this};
  RequestGuard asked_{challengeBtn, getRewardBtn, viewResultBtn};
};
class OtherBossList final : public BaseRemindScrollView<OtherBossUI, Ref<OtherBossDungeonInfo>> {};

// An empty list opens nothing, so callers can pass on an answer without looking whether it brought
// rewards.
void ShowRewards(const List<Ref<ChangeItemData>>& rewards) {
  if (rewards.empty()) return;
  auto shown = New<PBGetReward>();
  shown->resourceList = rewards;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGetReward, shown);
}

class PopupOtherBossSelectUI final : public PopupBase {
 public:
  Link<Button> backBtn{this, "backBtn"}, updateBtn{this, "updateBtn"};
  Link<OtherBossList> bossList{this, "bossList"};
  Link<ZWTMPro> remainDailyRewardCountText{this, "remainDailyRewardCountText"};
  Setting<float> updateTime{this, "updateTime", 5};          // seconds between two looks at the server

  void PressBackButton() override {                          // it may lie over an ended fight
    if (Managers::Scene().CurrentSceneType() == Define::Scene::OtherBoss) Managers::Scene().ReturnAfkScene();
    else Close();
  }

 private:
  void Start() override {
    backBtn->clicked.SubscribeFirst(0.5, this, [this] { PressBackButton(); });
    updateBtn->clicked.SubscribeFirst(0.5, this, [this] { Refresh(); });
    auto& events = Managers::Server().Events();
    // This one only redraws; the three answers below also start the rest before the next refresh.
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { UpdateUI(); });
    events.OnOpenOtherWorldBossAck.Subscribe(this, [this] { ShowNews(); });
    events.OnGetOtherWorldBossRewardAck.Subscribe(this, [this] { ShowNews(); });
    events.OnGetOtherWorldBossUserDataAck.Subscribe(this, [this](auto& rewards) {
      ShowRewards(rewards);
      ShowNews();
    });
    // Sent without asking whether the rest is over, unlike a press of the button. The answer comes
    // back through the subscription above.
    events.OnCheckAttendanceAck.Subscribe(  // a new day has other rewards
        this, [this] { asked_.Send(GetOtherWorldBossUserDataReq()); });
    UpdateUI();
  }
  // The rest counts from the answer, not from the press. With 5 seconds, an answer at second 10
  // makes a press at second 13 do nothing, while one at second 16 asks again.
  void ShowNews() {
    rest_.Start(updateTime);
    UpdateUI();
  }
  // The leading null becomes the card that opens a new boss, so three known bosses give four cards
  // and an empty list still gives one.
  void UpdateUI() {
    std::vector<Ref<OtherBossDungeonInfo>> cards{nullptr};
    for (auto& boss : OtherBossView::Bosses().GetMyDungeonDataList()) cards.push_back(boss);
    bossList->SetItemList(cards);
    bossList->SetContentPos();
    remainDailyRewardCountText->SetText(OtherBossView::Bosses().GetRemainDailyRewardCount(),
                                        DataManager::GetConstValue(ConstDefType::OtherWorldBossDailyRewardCount));
  }
  void Refresh() {
    if (rest_.Ready()) asked_.Send(GetOtherWorldBossUserDataReq());
  }
  RequestGuard asked_{updateBtn};
  CoolDown rest_;
};

// Checks neither ticket nor open boss itself; the card that leads here has done so before showing
// it.
class PopupOtherBossOpen final : public PopupBase {
 public:
  Link<Button> confirmBtn{this, "confirmBtn"}, cancelBtn{this, "cancelBtn"};
  Link<Toggle> guildToggleBtn{this, "guildToggleBtn"}, friendToggleBtn{this, "friendToggleBtn"};

 private:
  void Start() override {
    confirmBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(Open()); });
    cancelBtn->clicked.Subscribe(this, [this] { Close(); });
  }
  // The two toggles make four cases: both on gives All, one alone gives Guild or Friend, and
  // neither gives None.
  BroadCastType SharedWith() const {
    if (guildToggleBtn->isOn)
      return friendToggleBtn->isOn ? BroadCastType::OtherWorldBossAll : BroadCastType::OtherWorldBossGuild;
    return friendToggleBtn->isOn ? BroadCastType::OtherWorldBossFriend : BroadCastType::None;
  }
  // The choice is kept in the player's data before the request goes out, and stays there if it
  // fails. The popup then remains open for another try.
  Task<> Open() {
    auto with = ZKUserInfo::my.otherBossInfo->otherBossOpenType = SharedWith();
    if (co_await asked_.Send(OpenOtherWorldBossReq(with)) == Errors::S_OK) Close();
  }
  RequestGuard asked_{confirmBtn};
};

// The choice ------------------------------------------------------------------------------------------

class PopupOtherBossSelect final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, otherBossBtn{this, "otherBossBtn"},
      otherBossScoreBtn{this, "otherBossScoreBtn"};
  Link<ZWTMPro> limitText{this, "limitText"}, scoreLimitText{this, "scoreLimitText"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { Close(); });
    otherBossBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(OpenBosses()); });
    otherBossScoreBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(OpenTrials()); });
    // The rewards are kept, not shown at once: the list's own subscription begins only when it
    // opens, after this answer, so OpenBosses has to show them over it.
    Managers::Server().Events().OnGetOtherWorldBossUserDataAck.Subscribe(
        this, [this](auto& rewards) { rewards_ = rewards; });
    ShowLimit(limitText, ContentsOpenType::OtherBoss);
    ShowLimit(scoreLimitText, ContentsOpenType::OtherBossScore);
    // A lock event only disables the button, and is looked at once, on opening. It is separate
    // from the limit text, which tells when the content opens for the player.
    otherBossBtn->interactable = ZKUserInfo::GetClientLockEvent(ServerEventType::OtherBoss).empty();
    otherBossScoreBtn->interactable = ZKUserInfo::GetClientLockEvent(ServerEventType::OtherBossScoreLock).empty();
    week_.Watch();
  }
  // The text appears only for closed content that has a script to name the condition; open
  // content, or closed content without a script, shows nothing.
  static void ShowLimit(const Link<ZWTMPro>& text, ContentsOpenType content) {
    auto state = ZKUserInfo::CheckContentOpen(content);
    text->node().SetActive(!state.open && state.script);
    if (state.script) text->SetText(state.script->openVal);
  }
  // A failure at any step leaves the choice open. Closing comes last, since the rewards shown over
  // the new list are still read from this popup.
  Task<> OpenBosses() {
    if (!ZKUserInfo::EnterContent(ContentsOpenType::OtherBoss)) co_return;
    InputBlock still;
    if (co_await asked_.Send(GetOtherWorldBossUserDataReq()) != Errors::S_OK) co_return;
    if (!co_await OpenPopup(EPOPUP_TYPE::PopupOtherBossSelectUI, PopupArg::empty())) co_return;
    ShowRewards(rewards_);
    Close();
  }
  Task<> OpenTrials() {                                      // the answer opens the trials, or the last boss
    if (!ZKUserInfo::EnterContent(ContentsOpenType::OtherBossScore)) co_return;
    if (co_await asked_.Send(GetOtherBossScoreInfoReq()) != Errors::S_OK) co_return;
    // The next popup is opened elsewhere, by the answer, so the choice stays until one of the two
    // is there and no gap shows between them.
    co_await Until([] {
      return Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupOtherBossTrialSelectUI) ||
             Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupOtherBossScoreDungeon);
    });
    Close();
  }
  List<Ref<ChangeItemData>> rewards_;
  RequestGuard asked_{otherBossBtn, otherBossScoreBtn};
  WeekSeason week_{*this};
};

}  // namespace
// These objects work by being constructed at start-up. The names are plain strings, so renaming a
// class does not change them.
static const Registered<OtherBossUI> card("OtherBossUI");
static const Registered<OtherBossList> list("OtherBossList");
static const RegisteredPopup<PopupOtherBossSelect> choice("PopupOtherBossSelect");
static const RegisteredPopup<PopupOtherBossSelectUI> lobby("PopupOtherBossSelectUI", {.mustStopGame = true});
static const RegisteredPopup<PopupOtherBossOpen> opening("PopupOtherBossOpen");
