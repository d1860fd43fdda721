// The bosses of the week: who can be fought today, what there is to know about one, and the week's ranking.
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/tutorial_lock.hpp"
#include "model/popups/bosses.hpp"
#include "model/rules/times.hpp"
#include "screens/bosses/boss_score_list.hpp"
#include "screens/bosses/boss_score_panel.hpp"
#include "state/guild/guild.hpp"
#include "state/party/party_rules.hpp"
#include "state/seasons.hpp"
#include "state/story/lessons.hpp"
#include "state/user_info.hpp"
#include "ui/extension/scene_objects.hpp"
#include "ui/popup/popup_stack.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

// NewDay is pushed by TellOfNewDay. BeginsAnew goes to the popup stack when TellThatItIsOver ends
// this popup.
constexpr int NewDay = 41030, BeginsAnew = 25857;

namespace {

// Start holds a lock for both lessons until its end event comes. Choose also asks for BossLesson
// to decide whether that lesson must still be started.
constexpr int LobbyLesson = 181, BossLesson = 167;

// One value, state, decides which of the three views is up. The watcher in Start does the
// switching, so change the view through state.Set and not by activating nodes, or backgrounds and
// header fall out of step with it.
class PopupBossScoreDungeon final : public PopupBase {
 public:
  enum class UI_TYPE { SELECT, MAIN, weekRankUI };
  Value<UI_TYPE> state = UI_TYPE::SELECT;
  Link<Button> backBtn{this, "backBtn"};
  Link<BossScoreDungeonListScrollView> scrollView{this, "scrollView"};
  Link<BossScoreDungeonMainUI> mainUI{this, "mainUI"};
  Link<BossScoreDungeonWeekRankUI> weekRankUI{this, "weekRankUI"};
  Link<Image> mainBack{this, "mainBack"}, weekBack{this, "weekBack"};  // behind them

  // Back is deaf while a lesson holds. From the panel and from the ranking it leads to the choice,
  // unlike the ranking's own close button, which leads to the panel. From the choice it closes the
  // popup over the training scene and elsewhere returns to that scene.
  void PressBackButton() override {
    if (lobbyLesson_.Holds() || bossLesson_.Holds()) return;
    if (state != UI_TYPE::SELECT) state.Set(UI_TYPE::SELECT);
    else if (Managers::Scene().CurrentSceneType() == Define::Scene::AFKTrainingScene) Close();
    else Managers::Scene().ReturnAfkScene();
  }

 private:
  void Start() override {
    lobbyLesson_.Hold(this, LobbyLesson, TutorialEventType::TutorialBossScoreLobbyEnd);
    bossLesson_.Hold(this, BossLesson, TutorialEventType::TutorialBossScoreEnd);
    // May be missing, so the watcher below tests it before use.
    bar_ = Extension::FindChild(&node(), "Header", true);
    backBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    scrollView->OnItemClick.Subscribe(this, [this](auto* card) { Run(Choose(card->info->bossType)); });
    mainUI->rankRewardBtn->clicked.SubscribeFirst(0.3, this, [this] { Run(OpenRanking()); });
    mainUI->isOver.Subscribe(this, [this] { Run(TellThatItIsOver()); });
    weekRankUI->closeBtn->clicked.SubscribeFirst(0.3, this, [this] { state.Set(UI_TYPE::MAIN); });
    // After a sweep the choice begins anew, with what the server tells then.
    Managers::Server().Events().OnGetTotalBossScoreDungeonDataAck.Subscribe(
        this, [this] { ShowBosses(), state.Set(UI_TYPE::SELECT); });
    state.Watch(this, [this](UI_TYPE shown) {
      scrollView->node().SetActive(shown == UI_TYPE::SELECT);
      mainUI->node().SetActive(shown == UI_TYPE::MAIN);
      weekRankUI->node().SetActive(shown == UI_TYPE::weekRankUI);
      mainBack->node().SetActive(shown == UI_TYPE::MAIN);
      weekBack->node().SetActive(shown == UI_TYPE::weekRankUI);
      if (bar_) bar_->SetActive(shown != UI_TYPE::weekRankUI);
    });
    ShowBosses();
    Run(MakeParties());
    Run(ShowWeekReward());
    Managers::Server().Events().OnGetSeasonDataAck.Subscribe(this, [this](Errors) { TellOfNewDay(); });
    Run(ZKUserInfo::FollowSeason(SeasonType::Week, EndOfDay));
  }
  // Remembers the day for which the list was filled. TellOfNewDay compares against it, so whoever
  // refills the list must come through here.
  void ShowBosses() {
    scrollView->SetItemList(Tables().BossScoreInfo.Rows());
    shown_ = Day();
  }

  // The parties are ensured in turn and the first failure ends the loop. ready_ is set all the
  // same, so that a party that could not be made does not keep the choice shut.
  Task<> MakeParties() {  // before that no boss can be chosen
    for (auto party : {PartyType::BossScoreDungeon, PartyType::BossScoreDungeon2, PartyType::BossScoreDungeon3Type1})
      if (!co_await ZKUserInfo::EnsureParty(party)) break;
    ready_ = true;
  }
  Task<> ShowWeekReward() {  // of last week, one boss after the other
    // Walks over a copy, because the list may be replaced while the popups are awaited. Entries
    // without a last week, or with a rank below 1, are passed over.
    for (auto& reward : std::vector(ZKUserInfo::my.bossScoreDungeonInfo->bossScoreDungeonRewardList)) {
      if (!reward->preWeekData || reward->preWeekData->rank < 1) continue;
      co_await Until([] { return !Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupBossScoreDungeonReward); });
      co_await OpenPopup(EPOPUP_TYPE::PopupBossScoreDungeonReward, reward);
    }
  }

  // The week's state is the day on which bosses open. The server may be a little late with the next one.
  static DateTime EndOfDay(const SeasonData& week) { return week.stateTime + TimeSpan::Minutes(1); }
  // Without week data this is the default time. Two such days compare equal, so no new day is
  // announced.
  static DateTime Day() {
    auto week = ZKUserInfo::GetSeasonData(SeasonType::Week);
    return week ? EndOfDay(*week) : DateTime();
  }
  // Season answers also come within the same day, and those are ignored. With a stateTime of 05:00
  // the day counts as 05:01; once the answer brings another stateTime, the list is refilled and
  // the push shown, one time, since shown_ then matches.
  void TellOfNewDay() {
    if (Day() == shown_) return;
    ShowBosses();
    ShowPush(NewDay, 1);
  }
  Task<> TellThatItIsOver() { return Managers::Get<PopupStack>().End(this, BeginsAnew); }

  // The cheap checks come first, then the request, and the view changes last. A failure anywhere
  // leaves the player at the choice with boss_ untouched.
  Task<> Choose(BossScores::Boss boss) {
    if (!ready_) co_return;
    if (!ZKUserInfo::Learnt(BossLesson))
      Managers::Get<PlayingTutorial>().OnDispatchTutorial.Fire(
          {.tutorialEventType = TutorialEventType::TutorialBossScoreDungeon});
    auto day = ZKUserInfo::GetSeasonData(SeasonType::Day), week = ZKUserInfo::GetSeasonData(SeasonType::Week);
    if (!day || Extension::IsTimeOver(day->endTime) || !week || Extension::IsTimeOverOneMinute(week->stateTime))
      co_return void(ZKUserInfo::AskForSeasons());
    // A record made under another day's count, say 11 while the day is now 12, is stale, so the
    // popup ends instead of showing yesterday's scores as today's.
    auto record = BossScores::RecordOf(boss);
    if (record && record->dayData && record->dayData->daySeasonCount != day->seasonCount)
      co_return co_await TellThatItIsOver();
    // Waiting is asked first, so a second tap during a request sends nothing.
    if (asked_.Waiting() || co_await asked_.Send(GetBossScoreDungeonDataReq(boss)) != Errors::S_OK) co_return;
    boss_ = boss;
    state.Set(UI_TYPE::MAIN);  // first, for widgets hide themselves as they wake
    mainUI->Init(boss);
    weekRankUI->Init(boss);
  }
  // The guild ranking is fetched for one boss, as the others have none to show. A player without a
  // guild sends 0 as its number.
  Task<> OpenRanking() {
    if (boss_ == BossScores::Boss::VodizezuRezidudu) {
      auto& guild = ZKUserInfo::my.guildData->guildInfo;
      if (asked_.Waiting() ||
          co_await asked_.Send(GetBossRaidGuildRankReq(boss_, guild ? guild->guildUID : 0)) != Errors::S_OK)
        co_return;
    }
    // The player may have gone back to the choice while the answer was awaited; then the ranking
    // must not open over it.
    if (state == UI_TYPE::MAIN) state.Set(UI_TYPE::weekRankUI);
  }

  Handle<Node> bar_;                       // the ranking has a way back of its own
  BossScores::Boss boss_{};
  bool ready_ = false;
  DateTime shown_;                         // the day whose bosses are
  // Shared by Choose and OpenRanking, so one of them does not send while the other waits.
  RequestGuard asked_{this};
  TutorialLock lobbyLesson_, bossLesson_;
};

}  // namespace
static const RegisteredPopup<PopupBossScoreDungeon> lobby(
    "PopupBossScoreDungeon", {.onlyOnce = true, .mustStopGame = true, .content = ContentsOpenType::Boss});
