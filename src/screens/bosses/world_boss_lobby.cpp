// The season of the world boss: two bosses that everybody may fight once a day, then the main one. All players wear
// them down together, and what they bring home from training wakes the next.
#include "battle/fight_end.hpp"
#include "core/cool_down.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "core/screen_covers.hpp"
#include "engine/ui/widget_tweens.hpp"
#include "model/popups/bosses.hpp"
#include "model/popups/market.hpp"
#include "model/popups/shop.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbers.hpp"
#include "screens/bosses/boss_parts.hpp"
#include "state/bosses/world_boss.hpp"
#include "state/clock.hpp"
#include "state/icons.hpp"
#include "state/party/parties.hpp"
#include "state/party/party_rules.hpp"
#include "state/seasons.hpp"
#include "state/time_texts.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/lists/copies.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/countdown.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;
using State = WorldBossDungeonSeasonState;

constexpr int WakesAt = 920014, AppearsAt = 920015, FirstBossesOut = 920016, MainBossHere = 920017,
              UntilNextSeason = 920018, AskMakeParty = 44770;

namespace {

// Looked up afresh at each call, so nobody holds on to an old season. It may be null, and the two
// tests below are then false.
Ref<SeasonData> Season() { return ZKUserInfo::GetSeasonData(SeasonType::WorldBossDungeon); }
bool SeasonIs(State state) { return Season() && Season()->seasonState == int(state); }
// Relies on the order of the states: everything up to PlayMainBoss counts as being fought,
// everything after it as over.
bool IsFought() { return Season() && Season()->seasonState <= int(State::PlayMainBoss); }

// A boss: what is left of it, and the way into the fight ---------------------------------------------

class WorldBossCard final : public Component {
 public:
  Link<Image> bossImage{this, "bossImage"};
  Link<ZWTMPro> bossNameText{this, "bossNameText"}, dungeonNameText{this, "dungeonNameText"},
      stateText{this, "stateText"};
  Link<BossHitPoints> hitPoints{this, "hitPoints"};
  Link<Node> bossClearEffectObj{this, "bossClearEffectObj"};  // the main boss is beaten
  Link<Button> joinBtn{this, "joinBtn"}, rewardInfoBtn{this, "rewardInfoBtn"};
  Link<Button> lockBtn{this, "lockBtn"};                     // says why he can't be fought
  // Tells the card which boss it shows. The same class serves all three, and IsMain splits the
  // rules.
  Setting<WorldBossDungeonType> bosstype{this, "bosstype"};

  void UpdateUI() {
    auto boss = DataManager::GetWorldBossInfoScript(bosstype);
    // A type without a row in the tables hides its card, and the rest would have nothing to read.
    node().SetActive(bool(boss));
    if (!boss) return;
    Run(Icons::LoadResourceIconAsync(bossImage, ExtendedHelper::GetItemTypeNum(ItemType::Unit, boss->bossUnitID),
                                     Icons::Scale::Medium));
    bossNameText->SetStringID(boss->bossNameID);
    dungeonNameText->SetStringID(boss->dungeonNameID);
    hitPoints->Init(*boss);
    bossClearEffectObj->SetActive(IsMain() && IsBeaten(*boss));
    ShowState(*boss);
  }

 private:
  void Start() override {
    joinBtn->clicked.SubscribeFirst(3, this, [this] { Run(Join()); });
    // The locked button runs Join as well: Join finds the same refusal that locked it and shows
    // the reason.
    lockBtn->clicked.SubscribeFirst(3, this, [this] { Run(Join()); });
    rewardInfoBtn->clicked.SubscribeFirst(2, this, [this] {
      auto arg = New<PBWorldBossDungeonRewardInfo>();
      arg->bossType = bosstype;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupWorldBossDungeonRewardInfo, arg);
    });
  }
  bool IsMain() const { return bosstype == DataManager::MainWorldBoss; }

  // The main boss and the others are asked about in different ways, so the two tests can't be
  // swapped.
  bool IsBeaten(const WorldBossInfoScript& boss) const {
    return IsMain() ? DataManagerExtension::IsMainWorldBossCurrentSeason(boss)
                    : DataManagerExtension::IsWorldBossDie(boss);
  }
  // When a boss that everybody's points have woken can be fought
  std::optional<DateTime> Opens(const WorldBossInfoScript& boss) const {
    // Empty when there is no data for the day, the boss hasn't been woken, or his day is still to
    // come. On his first day he appears openTime minutes after it starts, on later days at its
    // start. Woken for day 40 with 720 minutes, he comes 12 hours into day 40 and is there from
    // the start of day 41.
    auto today = ZKUserInfo::GetSeasonData(SeasonType::Day);
    int woken = WorldBosses().GetWorldBossDungeonOpenSeason(bosstype);
    if (!today || woken < 1 || today->seasonCount < woken) return {};
    return woken == today->seasonCount ? today->startTime + TimeSpan::Minutes(boss.openTime) : today->startTime;
  }
  void ShowState(const WorldBossInfoScript& boss) {
    // A countdown from an earlier state would otherwise go on writing over the new text.
    opens_.Stop();
    // The same test that Join makes, so the button shown and what a press does agree.
    bool open = !Refusal(boss);
    joinBtn->node().SetActive(open);
    lockBtn->node().SetActive(!open);
    // The first case that fits gives the text, so the order matters: the end of the season
    // outranks a beaten boss, and that outranks waiting and daily fights.
    if (!IsFought()) return Tell(920012);
    if (IsMain() && SeasonIs(State::Play) && Season()->stateTime > Now()) return Await(Season()->stateTime);
    if (IsBeaten(boss)) return Tell(61218);
    if (IsMain()) return Tell(920013);
    if (DataManagerExtension::IsWorldSubBossEnd()) return Tell(61219);
    auto opens = Opens(boss);
    // Not woken yet: shows how many points it takes. The comma joins both calls into one return.
    if (!opens) return stateText->SetStringID(WakesAt), stateText->SetText(Extension::ValueToString(boss.respawnPoint));
    if (*opens > Now()) return Await(*opens);
    // The last case: he is there, and only the player's own fights of the day decide.
    Tell(WorldBosses().GetSubBossDayPlayAbleCount(bosstype) ? 920013 : 45281);
  }
  void Tell(int text) { stateText->SetStringID(text); }
  // Counts down to the opening, then draws the whole card again, so that text and buttons change
  // together without an answer from the server.
  void Await(DateTime opens) {
    stateText->SetStringID(AppearsAt);
    opens_.To(
        opens, [this](TimeSpan left) { stateText->SetText(ZKUserInfo::GetLeftTimeString(left)); },
        [this] { UpdateUI(); });
  }
  static DateTime Now() { return ZKUserInfo::GetTime(Define::TimeType::ServerUTC); }

  // Returns the id of the text that says why not. The first reason that fits wins, and both the
  // look of the card and Join rely on it.
  int Refusal(const WorldBossInfoScript& boss) const {  // 0: the way is open
    constexpr int Beaten = 61218;
    // In the phase of the first bosses the main one is refused in any case. The text depends only
    // on whether the announced time is still ahead or has passed while the season's state hasn't
    // changed yet.
    if (IsMain() && SeasonIs(State::Play)) return Season()->stateTime > Now() ? 45283 : 45349;
    if (!IsFought()) return IsMain() ? 44762 : 44761;
    if (IsMain()) return 0;                // also when he is beaten: scores and ranks go on through all his seasons
    if (IsBeaten(boss)) return Beaten;
    if (DataManagerExtension::IsWorldSubBossEnd()) return 45282;
    auto opens = Opens(boss);
    // The test for an empty value has to come first, since the second half reads it.
    if (!opens || *opens > Now()) return 45284;
    return WorldBosses().GetSubBossDayPlayAbleCount(bosstype) ? 0 : 45281;
  }
  // Asks for the refusal again at the press, because time may have run on since the card was
  // drawn. The main boss leads to the choice of a party, the others straight to the entrance with
  // one shared party.
  Task<> Join() {
    auto boss = DataManager::GetWorldBossInfoScript(bosstype);
    if (int why = Refusal(*boss)) co_return ShowPush(why, 1.5f, PushState::DOWN);
    if (IsMain()) {
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupWorldBossDungeonSelectParty);
      co_return;
    }
    constexpr auto party = PartyType::WorldBossMiddleDungeon;
    // The question comes only when there is no such party yet. Any answer but yes ends it here.
    if (!ZKUserInfo::GetPartyInfo(party) && co_await Ask(AskMakeParty) != Answer::Yes) co_return;
    // Blocks input from here to the end of the function, while the party is made ready. It must
    // not stand above the question, which the player has to answer.
    InputBlock still;
    if (!co_await ZKUserInfo::EnsureParty(party)) co_return;
    auto arg = New<PBWorldBossDungeonEntrance>();
    arg->partyType = party;
    arg->bossInfo = boss;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupWorldBossDungeonEntrance, arg);
  }

  Countdown opens_{this};
};

// The points that wake them -------------------------------------------------------------------------

class WorldBossMark final : public Component {  // where on the way a boss wakes
 public:
  Link<Image> bossImage{this, "bossImage"}, dotImage{this, "dotImage"};
  Link<Node> bossOpenImage{this, "bossOpenImage"};
  Link<ZWTMPro> point{this, "point"};

  // The share runs from 0 to 1 along the bar: a boss that wakes at 300 points of 1200 stands at
  // 0.25.
  void Init(const WorldBossInfoScript& boss, float share) {
    node().rect()->Place({share, 0.5f}, {}, {48, 64});
    point->SetPlain(Extension::ValueToString(boss.respawnPoint));
    Run(Icons::LoadResourceIconAsync(bossImage, ExtendedHelper::GetItemTypeNum(ItemType::Unit, boss.bossUnitID),
                                     Icons::Scale::Medium));
    // Measured by the points of all players, not one's own. Exactly the needed number is enough.
    bool awake = WorldBosses().worldBossMyData->totalMiddleBossRespawnPoint >= boss.respawnPoint;
    // The picture turns grey when the boss is awake and the first bosses are over; the dot is grey
    // as long as he still sleeps.
    bossImage->material = awake && DataManagerExtension::IsWorldSubBossEnd() ? Material::Gray() : nullptr;
    dotImage->material = awake ? nullptr : Material::Gray();
    bossOpenImage->SetActive(awake);
  }
};

class WorldBossSeasonDot final : public Component {  // of the seasons that share one main boss
 public:
  Link<ZWTMPro> season{this, "season"};
  Link<Image> dotImage{this, "dotImage"};
  Link<Node> seasonTextObj{this, "seasonTextObj"};       // at the present one
  Setting<Color> curSeasonColor{this, "curSeasonColor", Color::Hex(0xf0b24aff)};

  void Init(int number, int now) {
    season->SetPlain(std::to_string(number));
    season->SetColor(number == now ? curSeasonColor.value : Color{1, 1, 1, 1});
    seasonTextObj->SetActive(number == now);
    // With season 3 as the present one, season 2 gets icon 2, season 3 gets icon 4 and season 5
    // gets icon 3.
    Run(Icons::Show(dotImage, Icons::Named("ui/scene/namehunt", "namehunt_icon_{}",
                                           number == now  ? 4
                                           : number < now ? 2
                                                          : 3)));
  }
};

// The lobby draws from shared state and never from an answer directly: requests go out through
// asked_, the server events report new data, and UpdateUI then draws everything anew. Two tasks
// started in Start keep the boss data and the season up to date while it is open.
class PopupWorldBossDungeonUI final : public PopupBase {
 public:
  Link<Button> backBtn{this, "backBtn"}, updateBtn{this, "updateBtn"}, rankBtn{this, "rankBtn"},
      tradeBtn{this, "tradeBtn"};
  Link<Button> lootBtn{this, "lootBtn"};                 // what the season has left is put up for bidding after it
  Link<ZWTMPro> phaseText{this, "phaseText"}, reaminTimeText{this, "reaminTimeText"};
  Link<Node> mainSeasonObj{this, "mainSeasonObj"};
  Link<ZWTMPro> mainSeasonText{this, "mainSeasonText"}, mainSeasonTimeText{this, "mainSeasonTimeText"};
  Link<WorldBossSeasonDot> seasonDotorigin{this, "seasonDotorigin"};
  Link<ZWTMPro> myPoint{this, "myPoint"}, serverPoint{this, "serverPoint"};
  Link<Image> pointProgress{this, "pointProgress"};
  Link<WorldBossMark> bossGaugeOrigin{this, "bossGaugeOrigin"};
  Link<WorldBossCard> subBoss1{this, "subBoss1"}, subBoss2{this, "subBoss2"}, mainBoss{this, "mainBoss"};
  Setting<float> updateTime{this, "updateTime", 4.5f};   // seconds between two looks by hand,
  Setting<float> checkTime{this, "checkTime", 60};       // and by itself,
  Setting<float> checkSeasonTime{this, "checkSeasonTime", 1};  // and at the clock

  void PressBackButton() override {
    // In the boss's own scene there is nothing beneath the popup to return to, so the scene
    // changes. Elsewhere it just closes.
    if (Managers::Scene().CurrentSceneType() == Define::Scene::WorldBoss) Managers::Scene().ReturnAfkScene();
    else Close();
  }

 private:
  void Start() override {
    backBtn->clicked.SubscribeFirst(1, this, [this] { PressBackButton(); });
    updateBtn->clicked.SubscribeFirst(0.3, this, [this] { Refresh(); });
    rankBtn->clicked.SubscribeFirst(5, this, [this] { Run(OpenRanking()); });
    tradeBtn->clicked.SubscribeFirst(0.3, this, [] {
      auto shop = New<PBShopData>();
      shop->selectMainType = ShopType::ContentShop;
      shop->selectSubType = ShopSubTab::NameHuntCoinInGameGoods;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupShop, shop);
    });
    lootBtn->clicked.SubscribeFirst(
        0.3, this, [] { Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupNameHuntTrade, New<PBNameHuntTrade>()); });
    Managers::Server().Events().OnGetWorldBossDugeonDataAck.Subscribe(this, [this] {
      // The pause starts with each answer, whoever asked for it, so refreshing by hand and by
      // itself hold back alike.
      rest_.Start(updateTime);
      UpdateUI();
    });
    Managers::Server().Events().OnGetSeasonDataAck.Subscribe(this, [this](Errors) {
      // When the season seen so far is over, the points and bosses on display belong to the old
      // one. New data is fetched first, and its answer redraws; otherwise the season alone is
      // enough.
      if (season_.IsOver()) Managers::Server().Send(GetWorldBossDugeonRewardDataReq());
      else UpdateUI();
    });
    // Only made transparent, not switched off; Follow fades it in after the first answer.
    All().alpha = 0;                       // until the server has told how things stand
    Run(Follow());
    // Runs beside Follow with its own interval, since the season changes at a set time and the
    // boss data with everybody's fights.
    Run(ZKUserInfo::FollowSeason(SeasonType::WorldBossDungeon, EndOfWorldBossPhase, checkSeasonTime));
  }
  Task<> Follow() {
    // Nothing can be shown without the first answer, so a failure here reports the error, waits
    // for ReadRefusal and leaves. Later failures in the loop don't close the lobby.
    if (co_await asked_.Send(GetWorldBossDugeonRewardDataReq()) != Errors::S_OK) {
      Managers::Popup().ShowClientError(Errors::E_Client_Unknown, true);
      co_await ReadRefusal(true);
      co_return PressBackButton();         // home, after a fight
    }
    Tweens::Fade(All(), 1, 0.2f).SetEase(Ease::OutQuint);
    while (true) {
      co_await Seconds(checkTime);
      // Skips its turn while a request is out or the pause still runs. With 60 and 4.5 seconds, an
      // answer that came 3 seconds earlier means the next look is a minute away.
      if (!asked_.Waiting() && !rest_.Resting()) asked_.Send(GetWorldBossDugeonRewardDataReq());
    }
  }
  // The group is made at the first call and found again later, so the start value and the fade act
  // on the same one.
  CanvasGroup& All() { return node().GetOrAdd<CanvasGroup>(); }
  void Refresh() {
    if (rest_.Ready()) asked_.Send(GetWorldBossDugeonRewardDataReq());
  }
  Task<> OpenRanking() {
    InputBlock still;
    // The ranking opens only once its data has arrived. Until then input is blocked, so that
    // nothing else can be opened in between.
    if (co_await asked_.Send(GetWorldBossDungeonRankingDataReq()) == Errors::S_OK)
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupWorldBossDungeonRanking);
  }

  void UpdateUI() {
    for (auto* card : {&subBoss1, &subBoss2, &mainBoss}) (*card)->UpdateUI();
    ShowPoints();
    ShowPeriod();
    auto season = Season();
    // Set before the return below, so that the button also disappears when there is no season.
    lootBtn->node().SetActive(season && !IsFought());
    if (!season) return;
    // Three texts: the first bosses' phase, any other phase that is still fought, and the time
    // after it.
    phaseText->SetStringID(IsFought() ? SeasonIs(State::Play) ? FirstBossesOut : MainBossHere : UntilNextSeason);
    // Needed because the end of an earlier countdown has hidden both texts.
    ShowPhase(true);
    phaseEnds_.To(
        IsFought() ? season->stateTime : season->endTime,
        [this](TimeSpan left) { reaminTimeText->SetText(left.Days(), left.Hours(), left.Minutes()); },
        [this] { ShowPhase(false); });  // until the server has told of the next one
  }
  void ShowPhase(bool shown) {
    for (auto* text : {&phaseText, &reaminTimeText}) (*text)->node().SetActive(shown);
  }
  void ShowPoints() {
    auto& points = *WorldBosses().worldBossMyData;
    // Starts at 1 so that neither the bar nor the marks divide by 0 when the tables hold no
    // points.
    int most = 1;
    // The largest number of points sets the full length of the bar. With bosses at 600 and 1200
    // and 900 points gathered, the bar stands at 0.75 and the marks at 0.5 and 1.
    for (auto& boss : Tables().WorldBossInfo) most = std::max(most, boss->respawnPoint);
    myPoint->SetText(Extension::ValueToString(points.myMiddleBossRespawnPoint));
    serverPoint->SetText(Extension::ValueToString(points.totalMiddleBossRespawnPoint), Extension::ValueToString(most));
    pointProgress->fillAmount = std::min(1.f, float(points.totalMiddleBossRespawnPoint) / float(most));
    // Drawn anew each time; without this every update would add another set of marks.
    marks_.Clear();
    for (auto& boss : Tables().WorldBossInfo)
      if (boss->BossType != DataManager::MainWorldBoss)
        marks_.Add().Init(*boss, float(boss->respawnPoint) / float(most));
  }
  void ShowPeriod() {
    int seasons = int(DataManager::GetConstValue(ConstDefType::RenewalNameHuntPeriodSeasonCount));
    auto& period = *WorldBosses().periodBossData;
    // Both conditions guard what follows: the season is read below, and a start of 0 means that
    // there is no period to count from.
    mainSeasonObj->SetActive(Season() && period.startSeasonCount > 0);
    if (!mainSeasonObj->ActiveSelf()) return;
    // Counts from 1: a period that began with season 10 is in its third during season 12.
    int now = Season()->seasonCount - period.startSeasonCount + 1;
    mainSeasonText->SetText(now, seasons);
    dots_.Clear();
    for (int i = 1; i <= seasons; ++i) dots_.Add().Init(i, now);
    auto ends = WorldBosses().periodEndTime;
    // An end that has passed or was never set hides the clock, but the dots stay.
    bool known = ends > ZKUserInfo::GetTime(Define::TimeType::ServerUTC);
    mainSeasonTimeText->node().SetActive(known);
    if (known)
      periodEnds_.To(
          ends, [this](TimeSpan left) { mainSeasonTimeText->SetText(left.Days(), left.Hours(), left.Minutes()); },
          [this] { mainSeasonObj->SetActive(false); });
  }

  ZKUserInfo::SeenSeason season_{SeasonType::WorldBossDungeon};
  // Shared by refreshing and the ranking, so the timed look in Follow also holds back while the
  // ranking is being fetched.
  RequestGuard asked_{updateBtn, rankBtn};
  CoolDown rest_;
  Countdown phaseEnds_{this}, periodEnds_{this};
  Copies<WorldBossMark> marks_{bossGaugeOrigin};
  Copies<WorldBossSeasonDot> dots_{seasonDotorigin};
};

}  // namespace
static const Registered<WorldBossCard> card("WorldBossCard");
static const Registered<WorldBossMark> mark("WorldBossMark");
static const Registered<WorldBossSeasonDot> dot("WorldBossSeasonDot");
static const RegisteredPopup<PopupWorldBossDungeonUI> lobby(
    "PopupWorldBossDungeonUI", {.onlyOnce = true, .mustStopGame = true});
