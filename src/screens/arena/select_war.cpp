// The way into the duels: the war between guilds, and the two tiers of the world's. A tier first tells whom it has
// barred.
#include "core/game_connection.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "core/screen_covers.hpp"
#include "model/popups/arena.hpp"
#include "model/rules/item_numbers.hpp"
#include "screens/arena/war_parts.hpp"
#include "state/arena/ranker_war.hpp"
#include "state/content_open.hpp"
#include "state/seasons.hpp"
#include "state/server_events.hpp"
#include "state/time_texts.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/user_info.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/tab_choice.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;
using State = WorldRankerArenaSeasonState;

// Lets the player choose a war and takes him into its lobby. Entering first renews a season that
// has run out, then asks for the war's data; a tier puts the news of its barred units in between.
// asked_ guards the requests whose replies are awaited on the spot, while entering_ marks a tier's
// request, which the event handled in OpenWorldWar completes. The ban popups draw on the same ban
// data: one tells it step by step, the other compares this season with the next.
constexpr int SeasonPreparing = 17079;

namespace {

GameServerEvents& Events() { return Managers::Server().Events(); }

class PopupSelectRankerwar final : public PopupBase {
 public:
  Link<Button> okBtn{this, "okBtn"}, rankerwarBtn{this, "rankerwarBtn"}, tier1Btn{this, "tier1Btn"},
      tier2Btn{this, "tier2Btn"};
  Link<ZWTMPro> testSeasonText{this, "testSeasonText"};
  Link<ZWTMPro> tier1SeasonText{this, "tier1SeasonText"}, tier2SeasonText{this, "tier2SeasonText"};
  Link<ZWTMPro> tier1RemainText{this, "tier1RemainText"}, tier2RemainText{this, "tier2RemainText"};  // until it begins
  Link<Node> tier1LostObj{this, "tier1LostObj"}, tier2LostObj{this, "tier2LostObj"};  // somebody took the player's rank
  Link<Node> tier1JoinedObj{this, "tier1JoinedObj"}, tier2JoinedObj{this, "tier2JoinedObj"};

 private:
  void Start() override {
    okBtn->clicked.SubscribeFirst(3, this, [this] { Close(); });
    rankerwarBtn->clicked.SubscribeFirst(3, this, [this] { Run(EnterGuildWar()); });
    tier1Btn->clicked.SubscribeFirst(3, this, [this] { Run(EnterTier(WorldRankArenaTier::Tier1)); });
    tier2Btn->clicked.SubscribeFirst(3, this, [this] { Run(EnterTier(WorldRankArenaTier::Tier2)); });
    // With the event switched off, both tiers and the text of the test season are hidden, and the
    // way into the guild war stays.
    if (!ZKUserInfo::CheckServerOnOffEvent(ServerEventType::TotalRankerwar))
      for (Node* part : {&tier1Btn->node(), &tier2Btn->node(), &testSeasonText->node()}) part->SetActive(false);
    Events().OnGetWorldRankerArenaPlayerDataAck.Subscribe(this, [this] { OpenWorldWar(); });
    Events().OnGetSeasonDataAck.Subscribe(this, [this](Errors) {
      entering_ = {};                            // asked for when the tier was closed
      UpdateSeasonUI();
    });
    Events().OnCheckWorldRankerArenaRankingAck.Subscribe(this, [this] { ShowMine(); });
    Run(ZKUserInfo::FollowSeason(SeasonType::WorldRankerArena, ZKUserInfo::EndOfState));
    // ShowMine turns these marks on but not off, so they have to be cleared before UpdateSeasonUI
    // calls it.
    tier1LostObj->SetActive(false);
    tier2LostObj->SetActive(false);
    War().CheckSendPacketTotalwarrankChange();
    UpdateSeasonUI();
  }

  // Runs at the start and again with each answer about the seasons. Without a world season the
  // player's marks are still brought up to date, and the texts stay as they are.
  void UpdateSeasonUI() {
    ShowMine();
    auto season = Wars::WorldSeason();
    if (!season) return;
    // The names of the four states have ids in a row: state 2 gives 29630. A state outside 0 to 3
    // is pulled to the nearer end, so 7 gives 29631.
    constexpr int States = 29628;
    for (auto* text : {&tier1SeasonText, &tier2SeasonText})
      (*text)->SetStringID(States + std::clamp(season->seasonState, 0, 3));
    // An even season of the guild war hides the text; an odd one leaves it as it is.
    if (auto guilds = ZKUserInfo::GetSeasonData(SeasonType::RankSwapArena); guilds && guilds->seasonCount % 2 == 0)
      testSeasonText->node().SetActive(false);
    bool waits = Wars::WorldState() == State::Wait;
    for (auto* text : {&tier1RemainText, &tier2RemainText}) (*text)->node().SetActive(waits);
    // A countdown from an earlier call must not go on writing into texts that are hidden now.
    if (!waits) return begins_.Stop();
    begins_.To(season->stateTime, [this](TimeSpan left) {
      for (auto* text : {&tier1RemainText, &tier2RemainText}) (*text)->SetPlain(ZKUserInfo::GetLeftTimeString(left));
    });
  }
  // Without data, or while the world's war isn't being fought, the tier is None and neither tier
  // is marked as joined.
  void ShowMine() {
    auto& mine = War().myRankChange;
    auto tier = mine && Wars::IsWorldFought() ? mine->rankTier : WorldRankArenaTier::None;
    // A lower number is a better rank. An attackWarRank of 4 against a warRank of 6 counts as
    // lost; 6 against 6 doesn't, and neither does 0, which stands for no attack rank.
    bool lost = mine && 0 < mine->attackWarRank && mine->attackWarRank < mine->warRank;
    tier1JoinedObj->SetActive(tier == WorldRankArenaTier::Tier1);
    tier2JoinedObj->SetActive(tier == WorldRankArenaTier::Tier2);
    if (lost && tier == WorldRankArenaTier::Tier1) tier1LostObj->SetActive(true);
    if (lost && tier == WorldRankArenaTier::Tier2) tier2LostObj->SetActive(true);
  }

  // A season that has ended here may have gone on there.
  Task<> Refresh(SeasonType type) {
    auto season = ZKUserInfo::GetSeasonData(type);
    // Asks when the season is missing or when its end or the end of its state has passed;
    // otherwise no request goes out. The result isn't handed back, so callers look at the season
    // again afterwards.
    if (!season || Wars::IsOver(season->endTime) || Wars::IsOver(season->stateTime))
      co_await asked_.Send(GetSeasonDataReq());
  }

  Task<> EnterGuildWar() {
    if (asked_.Waiting() || !ZKUserInfo::EnterContent(ContentsOpenType::RankerWar)) co_return;
    // Lives until the coroutine ends, so input stays blocked through all the waits below.
    InputBlock still;
    co_await Refresh(SeasonType::RankSwapArena);
    // Whether the war is open is asked after the refresh, which may have changed it. The data is
    // requested only if it is, and a refusal leaves this popup open.
    if (!UserRankerWar::CheckRankerWarOpen() || co_await asked_.Send(GetRankerWarDataReq()) != Errors::S_OK) co_return;
    if (!Managers::Popup().CheckContainPopup(EPOPUP_TYPE::PopupRankerwar))
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupRankerwar);
    Close();
  }

  Task<> EnterTier(WorldRankArenaTier tier) {
    // A tier also waits for entering_, as its data request doesn't go through asked_.
    if (asked_.Waiting() || !entering_.Over() || !ZKUserInfo::EnterContent(ContentsOpenType::RankerWar)) co_return;
    // Stored before the first wait, because AskForWorldWar and later the result of a duel take the
    // tier from here.
    War().selectRankTier = tier;
    InputBlock still;
    co_await Refresh(SeasonType::WorldRankerArena);
    // Judged after the refresh, so a season that has meanwhile begun lets the player in. One still
    // waiting gets a notice and no request.
    if (Wars::WorldState() == State::Wait) co_return ShowPush(SeasonPreparing, PushState::NORMAL);
    if (co_await asked_.Send(GetWorldRankerArenaBanInfoReq(tier)) != Errors::S_OK) co_return;
    // The order matters: IsNews marks the season as told when it says yes, so it may be asked only
    // when there are bans to show.
    if (auto bans = War().TryGetBanInfo(tier); bans && IsNews(tier)) ShowBans(bans);
    else co_await AskForWorldWar();
  }
  static bool IsNews(WorldRankArenaTier tier) {  // once a season, for each tier and account
    auto key = fmt::format("hlv_rankerwar_season_{}_{}", EnumName(tier), ZKUserInfo::GetAccountID());
    int season = ZKUserInfo::SeasonCount(SeasonType::WorldRankerArena);
    // The default of -1 stands for never told. In season 12 the first call stores 12 and says yes,
    // the next says no, and season 13 is news again.
    if (Prefs::GetInt(key, -1) == season) return false;
    Prefs::SetInt(key, season);
    return true;
  }
  void ShowBans(const Ref<LBanResult>& bans) {
    auto news = New<PBTotalRankerwarBan>();
    news->banInfo = bans;
    // This popup may be gone by the time the news is closed, so the action holds a handle and does
    // nothing once that is empty.
    news->closeAction = [self = Handle<PopupSelectRankerwar>(this)] { if (self) self->Run(self->AskForWorldWar()); };
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupTotalRankerwarBan, news);
  }
  Task<> AskForWorldWar() {                      // who fights there is answered in another way than who looks on
    InputBlock still;
    auto sign = ShowWaitSoon();
    // The wait below goes by its own copy, so clearing entering_ when the event arrives doesn't
    // disturb it.
    auto answer = entering_ = Managers::Server().Ask(GetWorldRankerArenaDataReq(War().selectRankTier));
    co_await Until([=] { return answer.Over(); });
  }
  void OpenWorldWar() {
    // Takes the request and clears it in one step. An event that nobody here is waiting for finds
    // it over and is ignored, and so is a second one for the same request.
    if (std::exchange(entering_, {}).Over()) return;
    if (!Managers::Popup().CheckContainPopup(EPOPUP_TYPE::PopupTotalRankerwar))
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupTotalRankerwar);
    // Concerns a player who takes part while the war is being fought; others go in without this
    // step.
    if (War().CheckTotalRankerwarUser() && Wars::IsWorldFought()) War().InitTotalRankChangeInfo();
    Close();
  }

  RequestGuard asked_{rankerwarBtn, tier1Btn, tier2Btn};
  Countdown begins_{this};
  Awaited entering_;                             // the data of a tier, until the connection is lost
};

// The arena or the war: both buttons only close it.
class PopupArenaList final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, arenaBtn{this, "arenaBtn"}, rankingArenaBtn{this, "rankingArenaBtn"};

 private:
  void Start() override {
    for (auto* button : {&closeBtn, &arenaBtn, &rankingArenaBtn})
      (*button)->clicked.Subscribe(this, [this] { Close(); });
  }
};

// Whom the last season has barred: one after the other, then both -----------------------------------

class BannedUnitUI final : public Component {
 public:
  Link<ResourceProfileUI> picture{this, "picture"};
  Link<ZWTMPro> nameText{this, "nameText"};
  Link<Node> lockObj{this, "lockObj"};

  // The lock starts hidden and is shown at the end of Tell. A unit that isn't in the catalogue
  // leaves the name text untouched.
  void Init(int unitID) {
    picture->Init(unitID);
    lockObj->SetActive(false);
    if (auto unit = DataManager::GetUnitInfo(unitID)) nameText->SetStringID(unit->nameID);
  }
};

class PopupTotalRankerwarBan final : public PopupOf<PBTotalRankerwarBan> {
 public:
  Link<BannedUnitUI> unit1{this, "unit1"}, unit2{this, "unit2"};  // who won most, and who was used most
  Link<CanvasGroup> guide{this, "guide"};
  Link<Button> closeBtn{this, "closeBtn"};
  Setting<Ease> FadeOnEase{this, "FadeOnEase", Ease::OutCubic};
  Setting<float> fadeTime{this, "fadeTime", 1}, delayTime{this, "delayTime", 1};

 private:
  void Start() override {
    // Stays off until Tell has shown both units and the guide, so the news can't be tapped away
    // halfway.
    closeBtn->interactable = false;
    closeBtn->clicked.SubscribeFirst(1, this, [this] {
      // The action that leads on into the war runs before this popup closes.
      if (arg->closeAction) arg->closeAction();
      Close();
    });
    if (arg->banInfo) Run(Tell());
  }
  // With the default settings this takes 6.5 seconds: half a second of stillness, 2.5 for each
  // unit to fade in, stay and fade out, and one more for both to return and the guide to follow.
  Task<> Tell() {
    constexpr float Out = 0.5f;
    unit1->Init(arg->banInfo->winUnitID);
    unit2->Init(arg->banInfo->useUnitID);
    guide->alpha = 0;
    // Adds a group to a unit that has none, so later calls for the same unit get the one made
    // first.
    auto group = [](BannedUnitUI& unit) -> CanvasGroup& { return unit.node().GetOrAdd<CanvasGroup>(); };
    for (auto* unit : {&unit1, &unit2}) group(**unit).alpha = 0;
    co_await Seconds(0.5);
    for (auto* unit : {&unit1, &unit2}) {
      co_await Tweens::Fade(group(**unit), 1, fadeTime).SetEase(FadeOnEase).Ended();
      co_await Tweens::Fade(group(**unit), 0, Out).SetDelay(delayTime).Ended();
    }
    for (auto* unit : {&unit1, &unit2}) {
      // Not awaited, so both units come back at once. The delay of the guide is as long as this
      // fade, which lets it begin when they are there.
      Tweens::Fade(group(**unit), 1, Out);
      (*unit)->lockObj->SetActive(true);
    }
    co_await Tweens::Fade(*guide, 1, Out).SetEase(FadeOnEase).SetDelay(Out).Ended();
    closeBtn->interactable = true;
  }
};

class TotalRankerwarBanUI final : public Component {
 public:
  Link<ResourceIconUI> icon{this, "icon"};
  Link<ZWTMPro> titleText{this, "titleText"}, progressText{this, "progressText"};
  Link<Image> progress{this, "progress"};

  void Init(int title, int unitID, int percent) {
    titleText->SetStringID(title);
    icon->Init(ExtendedHelper::GetItemTypeNum(ItemType::Unit, unitID));
    // The bar wants a part of one and the text the number itself: 62 percent fills 0.62 and writes
    // 62.
    progress->fillAmount = float(percent) * 0.01f;
    progressText->SetText(percent);
  }
};

class PopupTotalRankerwarBanInfo final : public PopupOf<PBTotalRankerWarBanInfo> {
 public:
  Link<TotalRankerwarBanUI> mostWin{this, "mostWin"}, mostUse{this, "mostUse"};
  Link<Button> closeBtn{this, "closeBtn"};
  Link<Toggle> currentToggle{this, "currentToggle"}, nextToggle{this, "nextToggle"};
  Link<Node> countingText{this, "countingText"};  // the next season's aren't known yet
  Link<ZWTMPro> banDescText{this, "banDescText"};

 private:
  void Start() override {
    closeBtn->clicked.SubscribeFirst(1, this, [this] { Close(); });
    // The bans of the next season arrive through this event; the wait in ShowNext only tells that
    // the request has been answered.
    Events().OnGetWorldRankerArenaNextSeasonBanInfoAck.Subscribe(this, [this](auto& bans) { UpdateUI(bans, false); });
    FollowTabs(this, {{currentToggle, [this] { ShowCurrent(); }}, {nextToggle, [this] { Run(ShowNext()); }}});
  }
  void ShowCurrent() { UpdateUI(War().TryGetBanInfo(arg->worldRankArenaTier), true); }
  Task<> ShowNext() {
    // Empties the page first, so the bans of this season don't stand under the other tab. During a
    // fought season it stays that way and nothing is asked.
    UpdateUI(nullptr, false);
    if (Wars::IsWorldFought()) co_return;
    // The other tab is locked until the answer is there, or a late one could overwrite the present
    // season's bans.
    currentToggle->interactable = false;
    co_await SendUntilAnswered(GetWorldRankerArenaNextSeasonBanInfoReq(arg->worldRankArenaTier));
    currentToggle->interactable = true;
  }
  // An empty result is a proper input: it hides the three parts with figures and shows
  // countingText in their place.
  void UpdateUI(const Ref<LBanResult>& bans, bool now) {
    constexpr int Now = 40750, Next = 41348, MostWin = 40751, MostUse = 40752;
    for (Node* part : {&mostWin->node(), &mostUse->node(), &banDescText->node()}) part->SetActive(bool(bans));
    countingText->SetActive(!bans);
    if (!bans) return;
    banDescText->SetStringID(now ? Now : Next);
    mostWin->Init(MostWin, bans->winUnitID, bans->winUnitPercent);
    mostUse->Init(MostUse, bans->useUnitID, bans->useUnitPercent);
  }
};

Ref<LBanResult> ExampleBans() {
  auto bans = New<LBanResult>();
  bans->winUnitID = 101, bans->winUnitPercent = 62;
  bans->useUnitID = 103, bans->useUnitPercent = 37;
  return bans;
}

}  // namespace
static const Registered<BannedUnitUI> banned("BannedUnitUI");
static const Registered<TotalRankerwarBanUI> ban("TotalRankerwarBanUI");
static const RegisteredPopup<PopupSelectRankerwar> choice("PopupSelectRankerwar");
static const RegisteredPopup<PopupArenaList> list("PopupArenaList");
static const RegisteredPopup<PopupTotalRankerwarBan> bans(
    "PopupTotalRankerwarBan",
    {.example = Examples::Of<PBTotalRankerwarBan>([](auto& arg) { arg.banInfo = ExampleBans(); })});
static const RegisteredPopup<PopupTotalRankerwarBanInfo> banInfo(
    "PopupTotalRankerwarBanInfo", {.example = Examples::Of<PBTotalRankerWarBanInfo>([](auto& arg) {
                                     arg.worldRankArenaTier = WorldRankArenaTier::Tier1;
                                     // ShowCurrent looks the bans up in the war state by tier, so
                                     // the example has to put them there under the same tier as in
                                     // its argument.
                                     War().AddBanList(WorldRankArenaTier::Tier1, ExampleBans());
                                   })});
