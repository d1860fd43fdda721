/*
 * Fills the panel of the chosen boss and starts a fight or a sweep from it. Init stores the boss
 * and draws art, phases, first ranks, scores, party and countdown from the player's state; the
 * server's answers, to which Start subscribes, later redraw the parts they touch. Both ways out
 * send their request through the same guard. When a season is missing or runs out, isOver tells
 * the owner, which must then take the panel away or fill it anew.
 */
#include "screens/bosses/boss_score_panel.hpp"

#include "core/device_manager.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "model/rules/numbers.hpp"
#include "state/dungeons/idle_training.hpp"
#include "state/events/time_events.hpp"
#include "state/guild/guild.hpp"
#include "state/party/parties.hpp"
#include "state/party/party_rules.hpp"
#include "state/party/party_types.hpp"
#include "state/seasons.hpp"
#include "state/server_events.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"

using namespace Defines;
using DataManagerExtension::GetBossScorePartyMemberCount, DataManagerExtension::GetBossScorePartyType,
    DataManagerExtension::IsExistBackUpPartyContent;

// The text of the sweep question, into which AskToSweep formats the score.
constexpr int CountWeeksBest = 40649;

// A phase is open once the training has reached its floor: with an openFloor of 300, floor 299
// leaves it dim with the floor written on it, and 300 opens it. Without training data it counts as
// closed.
void BossScorePhaseInfoScrollViewItem::Init(const Ref<BossScorePhaseInfoScript>& phase, int) {
  auto& training = ZKUserInfo::my.traningData->data;
  bool open = training && training->floor >= phase->openFloor;
  // Phases count from 0 in the data and from 1 on the screen.
  phaseText->SetText(phase->phase + 1);
  floorText->SetText(phase->openFloor);
  floorText->node().SetActive(!open);
  phaseText->SetColor(open ? Color{1, 1, 1, 1} : Color{0.52f, 0.6f, 0.68f, 1});
}

void BossScoreDungeonMainUI::Start() {
  enterBtn->clicked.SubscribeFirst(1, this, [this] { Run(StartBossScore()); });
  sweepBtn->clicked.SubscribeFirst(0.5, this, [this] { Sweep(); });
  partySettingBtn->clicked.SubscribeFirst(
      0.3, this, [this] { Run(ZKUserInfo::EditParty(GetBossScorePartyType(boss_))); });
  // Turns the view between the main party and the reserve; nothing is sent.
  changePartyBtn->clicked.SubscribeFirst(0.5, this, [this] { backUp_ = !backUp_, ShowParty(); });
  auto& events = Managers::Server().Events();
  events.OnSetPartyAck.Subscribe(this, [this](auto&) { ShowParty(); });
  events.OnSetPartyWaitUnitAck.Subscribe(this, [this] { ShowParty(); });
  events.OnInstantCompletionBossScoreDungeonAck.Subscribe(this, [this](auto&) { ShowScores(); });
  constexpr int SweepsAbroad = int(ServerEventType::BossScoreInstantCompletionOn);
  // The global build shows the sweep while its server event is on, other builds regardless of it.
  sweepBtn->node().SetActive(!Managers::Device().CheckGlobalBuild() || ZKUserInfo::GetServerTimeEvent(SweepsAbroad, 0));
}

// Of a running event of its own, else what is always special about him
static int BuffTextOf(BossScores::Boss boss) {
  // The events are the outer loop, so the first open event that has a row for this boss wins,
  // whatever the order of the rows. A boss without rows yields text 0.
  auto rows = Tables().BossScoreBuff.All(&BossScoreBuffScript::BossType, boss);
  for (auto& event : ZKUserInfo::GetListUserTimeEvent(TimeEventType::BossRaidBuff))
    for (auto& row : rows)
      if (row->BuffGroup == event->eventSubID && ZKUserInfo::CheckOpenUserTimeEvent(event)) return row->BuffDesc;
  return rows.empty() ? 0 : rows[0]->BuffDesc;
}

// Called again for each choice, so it must reset what the last boss left behind, such as the view
// of the reserve. boss_ is set first because the Show methods read it.
void BossScoreDungeonMainUI::Init(BossScores::Boss boss) {
  boss_ = boss;
  backUp_ = false;
  ShowArt();
  if (auto row = BossScores::RowOf(boss)) titleText->SetStringID(row->titleID);
  descText->SetStringID(BuffTextOf(boss));
  auto phases = Tables().BossScorePhaseInfo.All(&BossScorePhaseInfoScript::bossType, boss);
  // The rewards of the table's order are not relied on; the cards run by rising phase.
  std::ranges::stable_sort(phases, {}, [](auto& phase) { return phase->phase; });
  bossScorePhaseInfoScrollView->SetItemList(phases);
  auto first = BossScoreRankers(boss);
  // Cuts by rank and not by number, so with ranks 1, 2, 3, 3 four places stay. The list is a copy
  // of its own, and clearing fields in it leaves the full ranking alone.
  std::erase_if(first, [](auto& place) { return place.rank > 3; });
  for (auto& place : first)  // the whole ranking tells more
    place.phase = 0, place.party = PartyType::UNKNOWN, place.channel = {};
  rankScrollView->Show(first);
  ShowAccount();
  ShowScores();
  ShowParty();
  SetRemainTime();
  // The party was drawn with what is known and is drawn again once it surely exists. The panel
  // comes in as a parameter because a coroutine keeps its parameters but not the captures of a
  // lambda that is gone after the call.
  Run([](BossScoreDungeonMainUI* self) -> Task<> {
    if (co_await ZKUserInfo::EnsureParty(GetBossScorePartyType(self->boss_))) self->ShowParty();
  }(this));
}

void BossScoreDungeonMainUI::ShowArt() {     // each has colours of his own
  Run(Icons::Show(back, BossScores::ArtOf("boss", boss_)));
  Run(Icons::Show(rewardBack, BossScores::ArtOf("bx", boss_, 1)));
  Run(Icons::Show(dayScoreBack, BossScores::ArtOf("bx", boss_, 3)));
  Run(BossScores::Dress(*enterBtn, boss_, 2));
  // The effect's name ends in the boss's number: for 2 the button gets
  // ef_ui_bossscoredungeon_startbtn_2. The button's node is optional, hence the test.
  for (auto [over, effect] : {std::pair{&back->node(), "boss"}, {enterBtnEffect.get(), "startbtn"}})
    if (over)
      Run(Icons::ShowEffect(over, Define::EffectPrefabType::BossScore,
                            fmt::format("ef_ui_bossscoredungeon_{}_{}", effect, int(boss_))));
}
void BossScoreDungeonMainUI::ShowAccount() {
  profile->Init(*ZKUserInfo::my.accountInfo, ZKUserInfo::my.gameProgressInfo->unitLevelExp);
  auto& guild = ZKUserInfo::my.guildData->guildInfo;
  // A guild numbered 0 counts as none and leaves the name empty.
  myGuildNameText->text = guild && guild->guildUID > 0 ? guild->guildName : "";
}
void BossScoreDungeonMainUI::ShowScores() {
  auto today = BossScores::Today(boss_), week = BossScores::ThisWeek(boss_);
  myDayScoreText->SetText(Extension::ValueToString(today.score));
  myDayScoreText->SetColor(BossScores::InkOf(boss_));
  auto record = BossScores::RecordOf(boss_);
  // 0 means not fought today, which the phase alone could not tell, as its lowest value is 0 as
  // well. Phase 2 is written as 3.
  myDayPhaseText->SetText(record && record->dayData ? today.phase + 1 : 0);
  // Today's best goes in both as what is reached and as what was there before; the result popup
  // passes two different ones.
  dayRewardDetailscrollView->SetItemList(BossScores::DailyRewards(boss_, today, today));
  bool known = record && record->weekData;
  int rank = known ? record->weekData->rank : 0;
  // Rank 0 stands for no place and is hidden.
  myRankText->node().SetActive(rank > 0);
  myRankText->SetText(rank);
  myScoreText->SetText(Extension::ValueToString(week.score));
  myPhaseText->SetText(known ? week.phase + 1 : 0);
}
void BossScoreDungeonMainUI::ShowParty() {
  auto type = GetBossScorePartyType(boss_);
  bool reserve = IsExistBackUpPartyContent(boss_);
  changePartyBtn->node().SetActive(reserve);
  for (auto* main : {&mainParty->node(), mainPartyTextObj.get()}) main->SetActive(!backUp_);
  for (auto* other : {backUpPartyObj.get(), backUpPartyTextObj.get()}) other->SetActive(backUp_);
  mainParty->Init(type, false);
  // A boss without a reserve stays on the main party: Init has reset backUp_, and the button that
  // turns it is hidden.
  if (!reserve) return;
  auto exp = ZKUserInfo::my.gameProgressInfo->unitLevelExp;
  int slot = 0, places = GetBossScorePartyMemberCount(boss_);
  for (auto* portrait : {&backUpPartySlot1, &backUpPartySlot2, &backUpPartySlot3, &backUpPartySlot4,
                         &backUpPartySlot5, &backUpPartySlot6}) {
    (*portrait)->node().SetActive(slot < places);
    // slot moves on here, after the line above has used it. With 4 places, portraits 0 to 3 show
    // and 4 and 5 are hidden. Negative numbers of an empty place become 0.
    int unitID = std::max(0, ZKUserInfo::GetPartyWaitUnitID(type, slot++));
    auto unit = ZKUserInfo::GetUnitInfo(unitID);
    (*portrait)->UpdateUI(unitID, unit ? unit->awake : 0, unit ? unit->overcome : 0, exp);
  }
}

void BossScoreDungeonMainUI::SetRemainTime() {
  auto week = ZKUserInfo::GetSeasonData(SeasonType::Week), day = ZKUserInfo::GetSeasonData(SeasonType::Day);
  if (!week || !day) return isOver.Fire();
  // The countdown runs to whichever ends first, but the text tells what is left of the week. If
  // the day ends in 5 hours and the week in 2 days and 5 hours, rest is 2 days and the text starts
  // at 2 days and 5 hours; after those 5 hours isOver fires. If the week ends first, rest is 0.
  auto dayEnds = day->endTime, ends = std::min(dayEnds, week->endTime);
  auto rest = week->endTime - ends;  // of the week, after today
  week_.To(
      ends,
      [this, rest](TimeSpan left) {
        left = left + rest;
        remainTimeText->SetText(left.Days(), left.Hours(), left.Minutes());
      },
      [this] {
        remainTimeText->SetText(0, 0, 0);
        isOver.Fire();
      });
}

// The week's best counts for today, too, without a fight.
void BossScoreDungeonMainUI::Sweep() {
  // A sweep needs a score this week that today's does not yet equal. With 30,000 for the week and
  // 2,000 today the question comes; with 30,000 for both there is nothing to gain.
  constexpr int NoScoreYet = 40647, ReachedToday = 40648;
  auto best = BossScores::ThisWeek(boss_).score;
  if (best == 0) return ShowPush(NoScoreYet, PushState::DOWN);
  if (best == BossScores::Today(boss_).score) return ShowPush(ReachedToday, PushState::DOWN);
  Run(AskToSweep(best));
}
Task<> BossScoreDungeonMainUI::AskToSweep(std::int64_t best) {
  auto question = New<PBYesNo>();
  question->strDesc = Format(Managers::String().GetString(CountWeeksBest), Extension::ValueToString(best));
  // Not awaited: the scores are redrawn by the sweep's answer, to which Start has subscribed.
  if (co_await Ask(question) == Answer::Yes) asked_.Send(InstantCompletionBossScoreDungeonReq(boss_, false));
}

// Repeats the lobby's checks of day and record, since the day can turn while the panel is open.
Task<> BossScoreDungeonMainUI::StartBossScore() {
  auto day = ZKUserInfo::GetSeasonData(SeasonType::Day);
  if (!day || day->endTime < Clock::Utc()) co_return void(ZKUserInfo::AskForSeasons());
  auto record = BossScores::RecordOf(boss_);
  if (record && record->dayData && record->dayData->daySeasonCount != day->seasonCount) co_return isOver.Fire();
  if (asked_.Waiting()) co_return;
  // Set before the request, because its answer already leads into the fight. The whole value is
  // replaced, so nothing of an earlier fight's results remains.
  Chosen<BossScoreFight> = {.boss = boss_};
  co_await asked_.Send(StartBossScoreDungeonReq(boss_));  // the answer leads into the fight
}

static const Registered<BossScorePhaseInfoScrollViewItem> phase("BossScorePhaseInfoScrollViewItem");
static const Registered<BossScorePhaseInfoScrollView> phases("BossScorePhaseInfoScrollView");
static const Registered<BossScoreDungeonMainUI> panel("BossScoreDungeonMainUI");
