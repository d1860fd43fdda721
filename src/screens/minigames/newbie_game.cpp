// The newcomers' game of stone doors: two minutes to find all pairs. What is left of them is the record of the week,
// and the pairs of the best game are rewarded once a day.
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "engine/world/particles.hpp"
#include "model/lists.hpp"
#include "model/popups/events.hpp"
#include "model/rules/times.hpp"
#include "screens/minigames/stone_doors.hpp"
#include "state/clock.hpp"
#include "state/events/newbie_event.hpp"
#include "state/events/time_events.hpp"
#include "state/seasons.hpp"
#include "state/user_info.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/rank_badge.hpp"
#include "ui/widgets/tab_choice.hpp"
#include "ui/widgets/unit_profile.hpp"

using Define::EPOPUP_TYPE;
using Defines::SeasonType;

// Shown as a push when the guild ranking is asked for without a guild; only the ranking popup at
// the end uses it.
constexpr int NoGuild = 72676;

namespace {

// Minutes, seconds and hundredths, as 02:03.45
void ShowRecord(ZWTMPro& text, TimeSpan time) {
  // Pads to two digits, so 3 becomes 03 and the text keeps its width while it runs.
  auto two = [](int number) { return fmt::format("{:02}", number); };
  // A game that has just run out can yield a time slightly below zero, which would show as
  // negative numbers.
  time = std::max(time, TimeSpan());
  // Only whole hundredths are shown, the rest is cut off: 457 milliseconds give 45.
  text.SetText(two(time.Minutes()), two(time.Seconds()), two(time.Milliseconds() / 10));
}

class MinigameResourceRewardUI final : public BaseScrollViewItem<Ref<NewbieMiniGameRewardInfoScript>> {
 public:
  Link<ZWTMPro> clearCountText{this, "clearCountText"};      // pairs
  Link<ResourceRewardUI> rewardUI{this, "rewardUI"};
  Link<Node> getObj{this, "getObj"};                         // taken today

  // A row counts as taken when today's rewarded pairs reach its own number. With 4 pairs rewarded,
  // the rows for 3 and 4 are marked and the one for 5 is not.
  void Init(const Ref<NewbieMiniGameRewardInfoScript>& row, int) override {
    clearCountText->SetText(row->clearCount);
    rewardUI->Init(row->rewardItemType, row->rewardItemCount);
    getObj->SetActive(ZKUserInfo::GetNewbieMinigameDayRewardClearCount() >= row->clearCount);
  }
};
class MinigameRewards final : public BaseScrollView<MinigameResourceRewardUI, Ref<NewbieMiniGameRewardInfoScript>> {};

// A game runs from Play through the countdown and the clock to the board's state Close, whose
// subscription runs End. End reports the result if it counts, and Report shows the rewards. Time
// running out, the last pair and the stop button all meet in End, so clean-up belongs there and
// not in Play.
class PopupNewbieMinigame final : public PopupOf<PBNewbieMinigame> {
 public:
  Link<StoneDoorUI> stoneDoorUI{this, "stoneDoorUI"};
  Link<Button> closeBtn{this, "closeBtn"}, startBtn{this, "startBtn"}, immediateBtn{this, "immediateBtn"},
      rankingBtn{this, "rankingBtn"}, rewardBtn{this, "rewardBtn"};
  Link<ZWTMPro> startText{this, "startText"};                // the button begins a game, and ends it
  Link<ZWTMPro> miniGameRemainTimeText{this, "miniGameRemainTimeText"}, bestRecordText{this, "bestRecordText"},
      weekSeasonRemainTimeText{this, "weekSeasonRemainTimeText"};
  Link<Node> startReddotObj{this, "startReddotObj"}, immediateReddotObj{this, "immediateReddotObj"};

  Link<Node> countDownObj{this, "countDownObj"};
  Link<ZWTMPro> countDownText{this, "countDownText"};
  Link<Node> countDownStartObj{this, "countDownStartObj"};   // after the last number
  Link<Particles> numEffect{this, "numEffect"}, startEffect{this, "startEffect"};  // behind each of them
  Setting<int> maxCountDownTime{this, "maxCountDownTime", 3};
  Setting<float> countDownWaitTime{this, "countDownWaitTime", 0.5f},
      countDownLastWaitTime{this, "countDownLastWaitTime", 0.5f};

  Link<Node> rewardObj{this, "rewardObj"};                   // the rewards of the day, also to be taken without playing
  Link<ZWTMPro> rewardTitleText{this, "rewardTitleText"};
  Link<MinigameRewards> rewardUI{this, "rewardUI"};
  Link<Node> rewardDescObj{this, "rewardDescObj"}, immediateDescObj{this, "immediateDescObj"};
  Link<Button> rewardImmediateBtn{this, "rewardImmediateBtn"}, rewardCloseBtn{this, "rewardCloseBtn"};
  Setting<float> resultPopupDelay{this, "resultPopupDelay", 0.5f};

 private:
  static constexpr double GameMinutes = 2;

  void Start() override {
    // Without the player's matching data the popup closes before any button is wired.
    if (!arg->matchingData) return Close();
    WireButtons();
    // The board sets Close itself after the last pair; here Play and Stop set it too. This is how
    // each of them reaches End.
    stoneDoorUI->state.Changed().Subscribe(this, [this](auto state) {
      if (state == StoneDoorUI::State::Close) Run(End());
    });
    // The acknowledgement of attendance can come without a new day, so the day's count is compared
    // with the one this popup last knew.
    Managers::Server().Events().OnCheckAttendanceAck.Subscribe(this, [this](auto&&...) {
      if (ZKUserInfo::SeasonCount(SeasonType::Day) > day_) Run(EndWithDay());
    });
    // The first tick comes at once, so the week's time is filled in before the popup has been open
    // for a second.
    Every(1, this, [this] { Watch(); }, FirstTick::AtOnce);
    countDownObj->SetActive(false);
    rewardObj->SetActive(false);
    UpdateUI();
  }
  void WireButtons() {
    auto wire = [this](const Link<Button>& button, auto press) { button->clicked.SubscribeFirst(0.5, this, press); };
    wire(closeBtn, [this] { PressBackButton(); });
    // The same button starts and stops. Renew gives each game a token of its own, so an older Play
    // or countdown that is still waiting can tell that it is over.
    wire(startBtn, [this] { playing_ ? Stop(true) : Run(Play(game_.Renew())); });
    wire(rankingBtn, [] { Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupNewbieMinigameRankingReward); });
    wire(rewardBtn, [this] { ShowRewards(false); });
    wire(rewardCloseBtn, [this] { rewardObj->SetActive(false); });
    // Taking the rewards without playing repeats the week's best record, so there must be one
    // above zero; otherwise only a push is shown.
    wire(immediateBtn, [this] {
      constexpr int NoRecord = 72677;
      Best() > 0 ? ShowRewards(true) : ShowPush(NoRecord);
    });
    // Sends the full number of pairs together with the stored record, as if that game had just
    // been played again.
    wire(rewardImmediateBtn, [this] { Run(Report(DataManager::GetMinigameBestClearCount(), int(Best()), true)); });
  }
  // Looked up by the number of the current week, so a new week begins without a record. The result
  // can be null, which Best turns into 0 and ShowRewards into a disabled button.
  Ref<NewbieMatchingGameData> Record() const {
    return ZKUserInfo::GetNewbieMatchingGameData(ZKUserInfo::SeasonCount(SeasonType::Week));
  }
  std::int64_t Best() const { auto record = Record(); return record ? record->bestRecord : 0; }

  // While nothing has been rewarded today, exactly one red dot is lit outside a game: on the
  // immediate button if the week has a record, otherwise on the start button. The remaining time
  // is reset to zero here too, so Play must call this before its clock begins to write.
  void UpdateUI() {
    constexpr int Stop = 72377, Begin = 39692;
    bool fresh = !playing_ && ZKUserInfo::GetNewbieMinigameDayRewardClearCount() < 1;
    startText->SetStringID(playing_ ? Stop : Begin);
    immediateReddotObj->SetActive(fresh && Best() > 0);
    startReddotObj->SetActive(fresh && Best() <= 0);
    for (auto* button : {&immediateBtn, &rankingBtn, &rewardBtn}) (*button)->interactable = !playing_;
    ShowRecord(*bestRecordText, ExtendedHelper::ToTimeSpan(int(Best())));
    ShowRecord(*miniGameRemainTimeText, TimeSpan());
  }
  void Watch() {
    auto week = ZKUserInfo::GetSeasonData(SeasonType::Week);
    // A missing week and one that has already ended both show zero.
    auto left = week ? std::max(week->endTime - ZKUserInfo::GetTime(Define::TimeType::UTC), TimeSpan()) : TimeSpan();
    weekSeasonRemainTimeText->SetText(left.Days(), left.Hours(), left.Minutes(), left.Seconds());
    // When the event is gone the running game ends without a report. End clears playing_, so the
    // next tick doesn't stop it again.
    if (playing_ && !ZKUserInfo::GetUserTimeEvent(Defines::TimeEventType::EventNewbie)) Stop(false);
  }

  // A game ----------------------------------------------------------------------------------------------

  Task<> Play(CancelToken game) {
    // Set before UpdateUI, which takes from it the button's text and the lock on the other
    // buttons.
    playing_ = true;
    UpdateUI();
    co_await CountDown(game);
    // Whoever cancelled has run End already, so there is nothing left to tidy here.
    if (game.Cancelled()) co_return;
    // From here on the result is worth sending. A stop during the countdown finds this still false
    // and sends nothing.
    counts_ = true;
    // The end is a fixed point in time and not a sum of frames, so slow frames or a pause of the
    // app don't lengthen the game.
    ends_ = ZKUserInfo::GetTime(Define::TimeType::UTC) + TimeSpan::Minutes(GameMinutes);
    stoneDoorUI->StartMiniGame();
    while (!game.Cancelled() && Left() > TimeSpan()) {
      ShowRecord(*miniGameRemainTimeText, Left());
      co_await NextFrame();
    }
    // Reached without cancellation only when the time is up. After the last pair or a stop, End
    // has already cancelled the token, and closing once more could disturb a game begun since.
    if (!game.Cancelled()) stoneDoorUI->state.Set(StoneDoorUI::State::Close);
  }
  TimeSpan Left() const { return ends_ - ZKUserInfo::GetTime(Define::TimeType::UTC); }
  // With the default settings 3, 2 and 1 take a second each, half for the beat and half for the
  // wait, and the start sign takes another, so the doors are dealt after four seconds. The number
  // is switched on in each round because the previous countdown left it hidden.
  Task<> CountDown(CancelToken game) {
    countDownObj->SetActive(true);
    countDownStartObj->SetActive(false);
    for (int number = maxCountDownTime; number >= 1; --number) {
      countDownText->node().SetActive(true);
      countDownText->SetText(number);
      co_await Beat(countDownText->node(), *numEffect);
      co_await Seconds(countDownWaitTime);
      if (game.Cancelled()) co_return;
    }
    countDownText->node().SetActive(false);
    countDownStartObj->SetActive(true);
    co_await Beat(*countDownStartObj, *startEffect);
    co_await Seconds(countDownLastWaitTime);
    // If cancelled, End has hidden the countdown already, and by now it may belong to the next
    // game.
    if (!game.Cancelled()) countDownObj->SetActive(false);
  }
  // Starts sound, particles and punch together and waits as long as the punch takes, so the
  // caller's own wait begins when the sign is at rest.
  static Task<> Beat(Node& sign, Particles& effect) {
    constexpr float Long = 0.5f;
    Minigames::PlaySound("count");
    effect.Play();
    Tween::PunchScale(sign, {0.5f, 0.5f, 0}, Long, 3);
    co_await Seconds(Long);
  }

  // Before the doors were dealt there is nothing to report, and nothing either when the event or the day is over.
  void Stop(bool reports) {
    // This can only withdraw a result, never make one count: Stop(true) during the countdown
    // leaves it false.
    counts_ = counts_ && reports;
    // During the countdown the board still has None, or Close from the game before. Setting Close
    // then would be no change to react to, so End is run directly.
    if (stoneDoorUI->state == StoneDoorUI::State::Close || stoneDoorUI->state == StoneDoorUI::State::None)
      return void(Run(End()));
    stoneDoorUI->state.Set(StoneDoorUI::State::Close);
  }
  Task<> End() {
    // Wakes no one by itself: the countdown and the clock check the token after their next wait
    // and then return.
    game_.Cancel();
    countDownObj->SetActive(false);
    stoneDoorUI->EndMiniGame();
    playing_ = false;
    // Taken and cleared in one step, so that a second End can't send the same result again.
    bool counts = std::exchange(counts_, false);
    if (!counts) co_return UpdateUI();
    // The record is the time left, so more is better: done after 1:15 it is 45 seconds, and zero
    // when the time ran out. ends_ still holds the end of this game.
    int record = ExtendedHelper::ToRecord(std::max(Left(), TimeSpan()));
    co_await Report(stoneDoorUI->ClearCount, record, false);
  }
  // Shared by a finished game and the claim without playing. After a game the labels and the other
  // buttons stay as they were in play until the answer is there, because UpdateUI comes only then;
  // the start button is locked meanwhile so that no new game can begin.
  Task<> Report(int pairs, int record, bool immediately) {
    auto result = NewbieMatchingGameResultReq(pairs, record, immediately);
    startBtn->interactable = false;
    auto answer = co_await (immediately ? asked_.Send(result) : SendUntilAnswered(result));  // it was played already
    startBtn->interactable = true;
    UpdateUI();
    if (answer != Errors::S_OK) co_return;
    // Fills the list again so that the new marks show. A panel that is open keeps the mode without
    // playing, a closed one opens as the list of the day.
    ShowRewards(rewardObj->ActiveSelf());
    co_await Seconds(resultPopupDelay);
    Minigames::ShowRewards(answer->rewardData);
  }

  // One panel serves two purposes: the plain list of the day, and the same list with a button to
  // take it. With no rows it is left as it is.
  void ShowRewards(bool immediately) {
    constexpr int WithoutPlaying = 72382, OfTheDay = 72673;
    auto& rows = DataManager::GetNewbieMinigameRewardInfoList();
    if (rows.Rows().empty()) return;
    rewardObj->SetActive(true);
    rewardTitleText->SetStringID(immediately ? WithoutPlaying : OfTheDay);
    rewardDescObj->SetActive(!immediately);
    immediateDescObj->SetActive(immediately);
    rewardUI->SetItemList(rows.Rows());
    rewardImmediateBtn->node().SetActive(immediately);
    auto mine = Record();
    // Needs a record of this week whose last rewarded day lies before today: rewarded on day 11,
    // it can be taken on day 12, but not twice on day 12.
    rewardImmediateBtn->interactable = mine && mine->rewardDaySeasonCount < ZKUserInfo::SeasonCount(SeasonType::Day);
  }

  Task<> EndWithDay() {
    constexpr int NewMissions = 62892;
    // Noted before the first wait, so that another acknowledgement on the same day doesn't start
    // this again.
    day_ = ZKUserInfo::SeasonCount(SeasonType::Day);
    if (playing_) Stop(false);
    if (!ZKUserInfo::GetUserTimeEvent(Defines::TimeEventType::EventNewbie)) co_return;  // the event tells of its end
    // Fetches the data of the new day before the player is told of it. The popup closes only after
    // the notice has been confirmed.
    co_await Managers::Server().Send(GetNewbieMatchingGameDataReq());
    auto notice = New<PBConfirm>();
    notice->strDescID = NewMissions;
    co_await Confirm(notice);
    Close();
  }

  bool playing_ = false, counts_ = false;                    // from the countdown on; the result is sent
  DateTime ends_;
  // The day the popup knows of, taken when it is created and moved on by EndWithDay.
  int day_ = ZKUserInfo::SeasonCount(SeasonType::Day);
  CancelSource game_;
  RequestGuard asked_{startBtn, rewardImmediateBtn};
};

// The week's ranking --------------------------------------------------------------------------------------

using Ranked = Ref<NewbieMatchingGameRankingData>;

class MinigameRankingRewardScrollViewItem final : public BaseScrollViewItem<Ranked> {
 public:
  Link<RankBadge> rankerObj{this, "rankerObj"};
  Link<ZWTMPro> rankingText{this, "rankingText"};            // without a place
  Link<ResourceSmallProfileUI> profile{this, "profile"};
  Link<Label> nameText{this, "nameText"};
  Link<ZWTMPro> recordText{this, "recordText"};

  // Without a place it is the player, who has no record yet.
  void Init(const Ranked& place, int = 0) override {
    // A missing entry and one with rank 0 are treated alike: the row then shows the player's own
    // profile and name, a dash for the place and a time of zero.
    auto entry = place && place->rank > 0 ? place : nullptr;
    auto& me = *ZKUserInfo::my.accountInfo;
    rankerObj->node().SetActive(bool(entry));
    rankingText->node().SetActive(!entry);
    rankingText->SetPlain("-");
    if (entry) rankerObj->SetRank(entry->rank);
    profile->Init(int(entry ? entry->profileUnit : me.profileUnit),
                  int(entry ? entry->profileBorder : me.profileBorder));
    nameText->text = entry ? entry->nickName : me.NickName;
    ShowRecord(*recordText, ExtendedHelper::ToTimeSpan(entry ? int(entry->bestRecord) : 0));
  }
};
class MinigameRankingRewardScrollView final : public BaseScrollView<MinigameRankingRewardScrollViewItem, Ranked> {};

// Asks once for both rankings and then switches between them without asking again. Until the
// answer comes, and also if it fails, the lists are empty and the own row shows no place.
class PopupNewbieMinigameRankingReward final : public PopupBase {
 public:
  // Who has no guild can't see its ranking.
  Link<Button> closeBtn{this, "closeBtn"}, guildBlockBtn{this, "guildBlockBtn"};
  Link<Toggle> serverRankingToggle{this, "serverRankingToggle"}, guildRankingToggle{this, "guildRankingToggle"};
  Link<MinigameRankingRewardScrollView> scrollView{this, "scrollView"};
  Link<Node> emptyObj{this, "emptyObj"};
  Link<MinigameRankingRewardScrollViewItem> myItem{this, "myItem"};

 private:
  void Start() override {
    closeBtn->clicked.SubscribeFirst(0.5, this, [this] { PressBackButton(); });
    guildBlockBtn->clicked.SubscribeFirst(0.5, this, [] { ShowPush(NoGuild); });
    // Hidden until the answer tells whether there is a guild.
    guildBlockBtn->node().SetActive(false);
    FollowChoice<bool>(this, {{serverRankingToggle, false}, {guildRankingToggle, true}}, false,
                       [this](bool) { UpdateUI(); });
    Run(Ask());
  }
  Task<> Ask() {
    auto answer = co_await SendUntilAnswered(GetNewbieMatchingGameRankingDataReq());
    if (answer != Errors::S_OK) co_return;
    mine_ = answer->myServerRankingData;
    server_ = answer->serverRankingData;
    guild_ = answer->GuildRankingData;
    // An absent list means no guild, while a present but empty one still lets the player choose
    // it. The toggle and the blocking button are always set to opposite states.
    guildRankingToggle->interactable = guild_.Present();
    guildBlockBtn->node().SetActive(!guild_.Present());
    UpdateUI();
  }
  void UpdateUI() {
    // Falls back to the server's ranking if the guild's is chosen but absent.
    bool ofGuild = guildRankingToggle->isOn && guild_.Present();
    auto& places = ofGuild ? guild_ : server_;
    scrollView->SetItemList(places);
    emptyObj->SetActive(places.empty());
    // The server's answer brings the player's own place separately, since the list need not
    // contain him. In the guild he is looked up by account, and if he isn't found the row shows
    // him without a place.
    myItem->Init(ofGuild ? Find(guild_, &NewbieMatchingGameRankingData::accountID, ZKUserInfo::GetAccountID()) : mine_);
  }
  Ranked mine_;
  List<Ranked> server_ = List<Ranked>::Empty(), guild_;      // absent without a guild
};

const Registered<MinigameResourceRewardUI> reward("MinigameResourceRewardUI");
const Registered<MinigameRewards> rewards("MinigameRewards");
const Registered<MinigameRankingRewardScrollViewItem> entry("MinigameRankingRewardScrollViewItem");
const Registered<MinigameRankingRewardScrollView> entries("MinigameRankingRewardScrollView");
// The example needs matching data, because Start closes the popup without it.
const RegisteredPopup<PopupNewbieMinigame> game(
    "PopupNewbieMinigame",
    {.example = Examples::Of<PBNewbieMinigame>([](auto& arg) { arg.matchingData = New<NewbieMatchingGameData>(); })});
const RegisteredPopup<PopupNewbieMinigameRankingReward> ranking("PopupNewbieMinigameRankingReward");

}  // namespace
