// Bets on the duellists of the world ranker war: pairs of players, of whom the better rank wins. They are taken at the
// start of a season and paid at its end.
#include "core/game_connection.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "model/lists.hpp"
#include "model/popups/arena.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbers.hpp"
#include "screens/arena/war_parts.hpp"
#include "state/arena/bets.hpp"
#include "state/arena/ranker_war.hpp"
#include "state/items/items.hpp"
#include "state/record_setters.hpp"
#include "state/seasons.hpp"
#include "state/user_info.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/count_picker.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;
using Match = Ref<WorldRankerArenaBettingData>;
using State = WorldRankerArenaSeasonState;
using Bets::Side;

constexpr int YourRival = 41410, BackThisOne = 29128, NotOnYourRival = 41409, BetPlaced = 40796, SeasonEnded = 40960,
              BacksRight = 40772, BacksLeft = 40773;

namespace {

std::string Coins(std::int64_t count) { return Extension::ValueToString(count); }

// One of the two players: whom the player has backed, and what came of it
class BettingUserInfo final : public Component {
 public:
  // Both players of a match use this component. The index is cast to a Side and decides which of
  // the two this one shows.
  Setting<int> playerIndex{this, "playerIndex", 1};
  Link<ResourceSmallProfileUI> profile{this, "profile"};
  Link<Label> nameText{this, "nameText"};
  Link<Button> betBtn{this, "betBtn"};
  Link<ZWTMPro> betText{this, "betText"}, stakeText{this, "stakeText"}, predictionText{this, "predictionText"},
      winText{this, "winText"}, loseText{this, "loseText"};
  Link<Node> winnerObj{this, "winnerObj"}, drawObj{this, "drawObj"};
  Setting<Color> normalColor{this, "normalColor"}, winColor{this, "winColor", Color::Hex(0x5bc08aff)},
      loseColor{this, "loseColor", Color::Hex(0xe4674fff)};

  // Can be called again for each new state of the match: it first clears what a former state may
  // have shown, then turns on what the present one needs. The match is kept for Bet and
  // ShowResult.
  void Init(const Match& match, State state) {
    match_ = match;
    auto side = Side(playerIndex.value);
    auto player = Bets::PlayerOn(*match, side), rival = Bets::PlayerOn(*match, Bets::Other(side));
    // 0 stands for no rival. The id is compared with the player's own account, to tell whether
    // backing this side would mean betting against oneself.
    rival_ = rival ? rival->accountID : 0;
    if (player) profile->Init(player->profileUnit, player->profileBorder);
    nameText->text = player ? player->NickName.str() : "";
    auto mine = Bets::StakeOn(*match, side);
    // All of these depend on the state or the stake, so they start hidden. Otherwise a prediction
    // would stay on screen once the result is known.
    for (Node* part : {&betText->node(), &predictionText->node(), &winText->node(), &loseText->node(), winnerObj.get(),
                       drawObj.get()})
      part->SetActive(false);
    stakeText->node().SetActive(mine > 0);
    stakeText->SetText(Coins(mine));
    stakeText->SetColor(normalColor);
    // The button may be visible without being usable: on a backed side it stays after betting has
    // closed, but can't be pressed.
    betBtn->interactable = state == State::PlayAndLike;
    // Before a bet both sides offer the button; afterwards only the backed one keeps it. With 100
    // coins on the first player, the first has mine = 100 and stays, while the second has mine = 0
    // and a match stake of 100, so its button goes.
    betBtn->node().SetActive(mine > 0 || (state == State::PlayAndLike && match->myBettingCoin == 0));
    if (state == State::PlayAndLike && match->myBettingCoin == 0) {
      betText->node().SetActive(true);
      betText->SetStringID(rival_ == ZKUserInfo::GetAccountID() ? YourRival : BackThisOne);
    }
    // Returns before the prediction is filled, as the actual gain or loss takes its place.
    if (state == State::ViewResult) return ShowResult(side, mine);
    predictionText->node().SetActive(mine > 0);
    // A reward that is already set, or a match in the Play state, shows myRewardCoin, even if that
    // is 0. Otherwise the amount is worked out from the stake by Bets::Expected.
    predictionText->SetText(
        Coins(match->myRewardCoin > 0 || state == State::Play ? match->myRewardCoin : Bets::Expected(mine, side)));
  }

 private:
  void Start() override { betBtn->clicked.SubscribeFirst(1, this, [this] { Bet(); }); }
  // The winner and draw marks are set for everyone. The amounts and their colours need a stake on
  // this side, so the method stops before them when there is none.
  void ShowResult(Side side, std::int64_t mine) {
    winnerObj->SetActive(Bets::Winner(*match_) == side);
    bool won = match_->bettingResult == BettingMatchState::Win, lost = match_->bettingResult == BettingMatchState::Lose;
    // Anything that is neither Win nor Lose counts as a draw here.
    drawObj->SetActive(!won && !lost);
    if (mine < 1) return;
    stakeText->SetColor(won ? winColor : lost ? loseColor : normalColor);
    winText->node().SetActive(won);
    loseText->node().SetActive(lost);
    // The stake is taken off, so this is the net gain: 100 staked and 180 paid show 80. Both texts
    // are filled, but only the one that fits the result is visible.
    winText->SetText(Coins(match_->myRewardCoin - match_->myBettingCoin));
    loseText->SetText(Coins(match_->myBettingCoin - match_->myRewardCoin));
  }
  void Bet() {
    // Here the rival is the player, so this bet would be against oneself. Backing oneself is not
    // stopped.
    if (rival_ == ZKUserInfo::GetAccountID()) return ShowPush(NotOnYourRival);
    auto bet = New<PBPopupTotalRankerwarBetting>();
    bet->data = match_;
    // The popup needs the rank tier for its request, and the index to know which of the two
    // accounts is backed.
    bet->tier = War().selectRankTier;
    bet->playerIndex = playerIndex;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupTotalRankerwarBetting, bet);
  }
  Match match_;
  std::int64_t rival_ = 0;
};

class TotalRankerwarBettingScrollViewItem final : public BaseScrollViewItem<Match> {
 public:
  Link<BettingUserInfo> user1{this, "user1"}, user2{this, "user2"};
  Link<Image> shareBar{this, "shareBar"};                    // of the first one in all that was staked
  Link<ZWTMPro> totalText1{this, "totalText1"}, totalText2{this, "totalText2"};
  Link<Button> rateBtn{this, "rateBtn"};
  Link<Node> rateObj{this, "rateObj"};

  // Both sides get the same match, so a stake on one also hides the button of the other.
  void Init(const Match& match, int) override {
    user1->Init(match, Wars::WorldState());
    user2->Init(match, Wars::WorldState());
    totalText1->SetText(Coins(match->bettingCoin1));
    totalText2->SetText(Coins(match->bettingCoin2));
    // With 300 and 200 coins the bar is filled to 300 / 500 = 0.6. The check for 0 also covers a
    // match without any stakes, where the division would be 0 / 0.
    shareBar->fillAmount =
        match->bettingCoin1 ? float(match->bettingCoin1) / float(match->bettingCoin1 + match->bettingCoin2) : 0;
  }

 private:
  void Start() override {
    rateObj->SetActive(false);
    rateBtn->clicked.SubscribeFirst(1, this, [this] { rateObj->SetActive(!rateObj->ActiveSelf()); });
  }
};
class TotalRankerwarBettingScrollView final : public BaseScrollView<TotalRankerwarBettingScrollViewItem, Match> {};

class PopupTotalRankerwarBettingInfo final : public PopupBase {
 public:
  Link<ZWTMPro> remainText{this, "remainText"};
  Link<Node> closedObj{this, "closedObj"};                   // no more bets
  Link<TotalRankerwarBettingScrollView> bets{this, "bets"};
  Link<Button> closeBtn{this, "closeBtn"};

 private:
  // Redraws itself on answers from the server. A placed bet shows a notice and updates at once;
  // new season data may first ask for the matches again, and the answer to that updates the list.
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { Close(); });
    auto& events = Managers::Server().Events();
    events.OnBettingWorldRankerArenaPlayerAck.Subscribe(this, [this] {
      ShowPush(BetPlaced, 1.f);
      UpdateUI();
    });
    events.OnGetSeasonDataAck.Subscribe(this, [this](Errors) {  // bets may be closed by now, or decided
      // Asked again only when the season last seen is over, so other season answers cause no
      // further request.
      if (season_.IsOver()) SendUntilAnswered(GetLikeWorldRankerArenaPlayerReq(War().selectRankTier));
    });
    events.OnGetLikeWorldRankerArenaPlayerAck.Subscribe(this, [this] { UpdateUI(); });
    UpdateUI();
  }
  // Reads everything afresh from the user info, so it can follow any answer. Once the season is
  // missing or over, it says so and closes instead of showing old matches.
  void UpdateUI() {
    auto season = Wars::WorldSeason();
    if (!season || Wars::IsOver(season->endTime)) {
      ShowPush(SeasonEnded, 1.5f);
      return Close();
    }
    bool open = Wars::WorldState() == State::PlayAndLike;
    // Counts to the next change of state, not to the end of the season. The text is filled in
    // either case but visible only while bets are open.
    auto left = season->stateTime - Clock::Utc();
    remainText->node().SetActive(open);
    remainText->SetText(left.Days(), left.Hours(), left.Minutes());
    closedObj->SetActive(!open);
    auto& all = ZKUserInfo::my.rankWarData->bettingDatas;
    // The negated stake brings the player's own bets to the top: a stake of 100 gives the key
    // -100, ahead of the 0 of a match without one. An empty answer leaves the list untouched.
    if (!all.empty()) bets->SetItemList(SortedByKey(all, [](auto& match) { return -match.myBettingCoin; }));
  }
  ZKUserInfo::SeenSeason season_{SeasonType::WorldRankerArena};
};

class PopupTotalRankerwarBetting final : public PopupOf<PBPopupTotalRankerwarBetting> {
 public:
  CountPicker count{this, "slider", "plusBtn", "minusBtn"};
  Link<ResourceSmallProfileUI> profile{this, "profile"};
  Link<Label> nameText{this, "nameText"};
  Link<ZWTMPro> rateText{this, "rateText"}, coinCountText{this, "coinCountText"};
  Link<Button> betBtn{this, "betBtn"}, cancelBtn{this, "cancelBtn"};
  // Checked twice: it switches the button while coins are picked, and Bet tests it again before
  // sending.
  Setting<int> coinMinValue{this, "coinMinValue", 10};

 private:
  void Start() override {
    cancelBtn->clicked.SubscribeFirst(1, this, [this] { Close(); });
    betBtn->clicked.SubscribeFirst(1, this, [this] { Run(Bet()); });
    // The state can change while the player is still choosing. The popup then closes, so that no
    // late bet is sent from it.
    Managers::Server().Events().OnGetSeasonDataAck.Subscribe(
        this, [this](Errors) { if (Wars::WorldState() != State::PlayAndLike) Close(); });
    auto side = Side(arg->playerIndex);
    // Without a match the profile stays unfilled, and Bet returns without sending.
    if (auto player = arg->data ? Bets::PlayerOn(*arg->data, side) : nullptr) {
      profile->Init(player->profileUnit, player->profileBorder);
      nameText->text = player->NickName.str();
    }
    rateText->SetStringID(side == Side::Right ? BacksRight : BacksLeft);
    // A function rather than a number, so the amount is read anew at each use and stays right when
    // the player's coins change.
    auto held = [] {
      return ZKUserInfo::GetResourceValue(ExtendedHelper::GetItemCoinTypeNum(ItemCoinType::BettingCoin));
    };
    // The callback outlives Start, so it copies held and the other locals. Capturing them by
    // reference would leave it with dangling ones.
    count.Offer(0, held, [=, this](int coins) {
      betBtn->interactable = coins >= coinMinValue;
      coinCountText->SetText(coins, held());
    });
  }
  Task<> Bet() {
    if (!arg->data || count.Count() < coinMinValue) co_return;
    // The server is told the account, not the side, so the index is translated here: right is
    // accountID2, anything else accountID1.
    auto target = Side(arg->playerIndex) == Side::Right ? arg->data->accountID2 : arg->data->accountID1;
    co_await asked_.Send(LikeWorldRankerArenaPlayerReq(arg->tier, target, arg->data->betUID, count.Count()));
    // Closes whatever the answer was. The list of matches is not updated from here, but by its own
    // subscription to the answer.
    Close();
  }
  // Must stay below betBtn, since members are initialised in the order of their declaration and
  // the guard takes that button.
  RequestGuard asked_{betBtn};
};

Match ExampleMatch() {
  auto match = New<WorldRankerArenaBettingData>();
  auto player = [](const char* name, int picture, int rank) {
    auto entry = New<WorldRankerArenaPlayAccountData>();
    entry->warRank = rank;
    entry->playData = New<AccountSimpleData>();
    entry->playData->NickName = name;
    entry->playData->profileUnit = picture;
    return entry;
  };
  // The player backs the first account. Its 100 coins are compared with the 300 and 200 staked in
  // all, which fills the bar to 0.6.
  match->accountID1 = match->myBetAccountID = 11, match->accountID2 = 12;
  match->targetAccountData1 = player("Arla", 2, 1);
  match->targetAccountData2 = player("Berin", 101, 2);
  match->bettingCoin1 = 300, match->bettingCoin2 = 200, match->myBettingCoin = 100;
  return match;
}
void ExampleSeason() {
  auto season = New<SeasonData>();
  season->seasonType = SeasonType::WorldRankerArena;
  season->seasonState = int(State::PlayAndLike);
  // Both times lie ahead: an end in the past would make the popup close at once, and the time of
  // the state feeds the countdown.
  season->stateTime = season->endTime = Clock::Utc() + TimeSpan::Days(3);
  ZKUserInfo::SetSeasonData(season);
}

}  // namespace
static const Registered<BettingUserInfo> side("BettingUserInfo");
static const Registered<TotalRankerwarBettingScrollViewItem> row("TotalRankerwarBettingScrollViewItem");
static const Registered<TotalRankerwarBettingScrollView> rows("TotalRankerwarBettingScrollView");
static const RegisteredPopup<PopupTotalRankerwarBettingInfo> bets("PopupTotalRankerwarBettingInfo", {.example = [] {
  // The season has to be set before the popup starts, because UpdateUI closes it when there is
  // none.
  ExampleSeason();
  ZKUserInfo::my.rankWarData->bettingDatas = {ExampleMatch()};
  return New<PopupArg>();
}});
static const RegisteredPopup<PopupTotalRankerwarBetting> bet(
    "PopupTotalRankerwarBetting",
    {.example = Examples::Of<PBPopupTotalRankerwarBetting>([](auto& arg) { arg.data = ExampleMatch(); })});
