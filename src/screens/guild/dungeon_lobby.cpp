// The guild dungeon: at each stage three guards and a main boss, whom all members wear down together within a
// season.
#include "core/cool_down.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "core/screen_covers.hpp"
#include "core/tutorial.hpp"
#include "core/zelv_setting.hpp"
#include "engine/prefs.hpp"
#include "model/popups/guild.hpp"
#include "scenes/tutorial/check_popup_tutorial.hpp"
#include "scenes/tutorial/tutorial_manager.hpp"
#include "screens/guild/dungeon_parts.hpp"
#include "screens/guild/guild_info.hpp"
#include "state/guild/guild_dungeon.hpp"
#include "state/seasons.hpp"
#include "state/server_events.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/user_info.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/popup/popup_stack.hpp"
#include "ui/widgets/countdown.hpp"
#include "ui/widgets/guild_mark.hpp"

using namespace Defines;
using namespace GuildDungeon;
using Define::EPOPUP_TYPE;

namespace {

// Runs the lobby in which the bosses of the current stage stand, and keeps it in step with the
// server. Open asks for the dungeon data before anything becomes visible; later requests come from
// timers, the update button and a change of season. Each answer reaches Take, which redraws the
// guild's figures and the four boss cards and asks for rewards when bosses have fallen or changed.
// A card's Join checks whether a fight is possible and then opens the party choice. The guild
// state is shared by all of them, while season_ and dead_ remember what was last shown.
constexpr int Closed = 53759;

// The lobby can also be opened from within the fight scene. Leave then returns to the AFK scene,
// as closing the popup alone would leave the player in the battle.
bool InBattle() { return Managers::Scene().CurrentSceneType() == Define::Scene::GuildBoss; }
bool SeasonIsOver() { return UserGuildData::GuildDungeonRemainSeasonTime() == TimeSpan::Min(); }
// Looks the boss up for the current stage, so the same position gives another boss once the stage
// rises. The result may be null, and callers check it.
Ref<GuildDungeonBossInfoScript> BossAt(GuildBoss position) {
  return DataManager::GetGuildDungeonBossInfo(Guild().GetGuildDungeonType(), position, Stage());
}
// A position without a boss counts as dead, so a missing guard does not keep the main boss locked.
bool IsDead(GuildBoss position) {
  auto boss = BossAt(position);
  return !boss || DataManagerExtension::IsGuildBossDie(*boss);
}
void ChooseParty(const Ref<GuildDungeonBossInfoScript>&
                     boss) {  // for a fight against him; without one only to put it together
  auto arg = New<PBGuildDungeonSelectParty>();
  arg->partyList = Guild().GetGuildDungeonParty();
  arg->bossInfo = boss;
  // Without a boss the choice popup leads to the party editor instead of the entrance, which could
  // not show anything without one.
  arg->IsPartySetting = !boss;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGuildDungeonSelectParty, arg);
}

// A boss, as he stands there ----------------------------------------------------------------------

class GuildDungeonBossCard final : public Component {
 public:
  Link<Button> bossBtn{this, "bossBtn"};
  Link<Figure> bossSpine{this, "bossSpine"};
  Link<ZWTMPro> bossNameText{this, "bossNameText"}, bossLevelText{this, "bossLevelText"};
  Link<BossHitPoints> hitPoints{this, "hitPoints"};
  Link<Node> bossLockObj{this, "bossLockObj"};
  Link<Button> bossInfoBtn{this, "bossInfoBtn"}, joinBtn{this, "joinBtn"};
  Link<Button> lockBtn{this, "lockBtn"};  // he is beaten
  Setting<GuildBoss> type{this, "position"};

  bool IsDie() const { return IsDead(type); }

  // Runs for every answer of the server, so the name and the figure are loaded only when other
  // bosses stand there. Levels, hit points, lock and buttons are redrawn each time, because other
  // members change them. A position without a boss hides its card.
  void UpdateUI(bool anew) {
    auto boss = BossAt(type);
    node().SetActive(bool(boss));
    if (!boss) return;
    auto unit = DataManager::GetUnitInfo(boss->bossUnitID);
    if (anew && unit) {
      bossNameText->SetStringID(unit->nameID);
      Run(ShowFigure(unit));
    }
    bossLevelText->SetText(boss->monsterLevel);
    hitPoints->Show(HitPointsLeft(*boss), boss->maxHP);
    auto color = ZelvSetting::Instance().GetGuildDungeonBossColor(type);
    bossNameText->SetColor(color);
    hitPoints->progress->color = color;
    bossLockObj->SetActive(!IsOpen());
    // The two buttons take turns in showing, but both lead to Join. A press on the one for a
    // beaten boss thus ends in Refusal, which tells the player why.
    joinBtn->node().SetActive(!IsDie());
    lockBtn->node().SetActive(IsDie());
    Stand();
  }

 private:
  void Start() override {
    bossBtn->clicked.SubscribeFirst(5, this, [this] {
      // When the skill has played, Stand picks the pose anew, since the boss may have been beaten
      // in the meantime. A dead boss does not react.
      if (!IsDie()) bossSpine->Play("skill", false, 1, [this] { Stand(); });
    });
    bossInfoBtn->clicked.SubscribeFirst(1, this, [this] {
      auto arg = New<PBGuildDungeonBossInfo>();
      arg->bossInfo = BossAt(type);
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGuildDungeonBossInfo, arg);
    });
    for (auto* button : {&joinBtn, &lockBtn}) (*button)->clicked.SubscribeFirst(1, this, [this] { Join(); });
  }
  // The guards are open from the start; the main boss waits until all three of them are dead.
  bool IsOpen() const {
    return type != GuildBoss::MainBoss ||
           (IsDead(GuildBoss::GuardBoss1) && IsDead(GuildBoss::GuardBoss2) && IsDead(GuildBoss::GuardBoss3));
  }
  Task<> ShowFigure(Ref<UnitInfoScript> unit) {
    // Marks which figure is wanted now, before the loading is awaited. If the stage rises
    // meanwhile, a second call overwrites it, and the first one finds a different unit after its
    // wait and returns without putting the old figure on the card.
    shown_ = unit;
    auto data = co_await Icons::FigureOf(*unit);
    if (!data || shown_ != unit) co_return;  // the next stage has another one
    bossSpine->SetData(data);
    Tweens::FadeIn(bossSpine->node(), 0.5f).SetEase(Ease::OutQuart);
    Stand();
  }
  void Stand() {
    auto* now = IsDie() ? "die" : "idle";
    // Starts a pose only if another one is playing, so that the frequent redraws do not restart
    // the idle loop. Idle repeats, while the death pose plays once.
    if (bossSpine->Playing() != now) bossSpine->Play(now, !IsDie());
  }

  void Join() {
    // Any value but 0 is the id of the message to show.
    if (int why = Refusal()) return ShowPush(why, 1.5f, PushState::DOWN);
    ChooseParty(BossAt(type));
  }
  // The order decides which message the player sees: the season and the guild come before the
  // single boss. For a locked main boss after the season's end it is 32105, not 31485. The scene
  // is checked last, and only the guild fight and AFK training allow a start.
  int Refusal() const {  // 0: the way is open
    if (SeasonIsOver()) return 32105;
    if (!Guild().CheckGuildDungeonJoinable()) return 32212;
    if (Guild().IsAllClear()) return 32211;
    if (!IsOpen()) return 31485;
    if (IsDie()) return 31656;
    return InBattle() || Managers::Scene().CurrentSceneType() == Define::Scene::AFKTrainingScene ? 0 : 32215;
  }
  Ref<UnitInfoScript> shown_;
};

// Tells which season it is, the first time that the player comes in it ----------------------------

class GuildDungeonEntranceEffect final : public Component {
 public:
  Link<Figure> skeleton{this, "skeleton"};  // the main boss
  Link<Label> titleText{this, "titleText"}, descText{this, "descText"};

  // Ends only when the whole sequence is over, so the lobby can wait for it before the tutorial
  // and the rewards. The title starts at 1.75 seconds and the season at 2.45, while the title is
  // still fading in. The season is full at about 4.45, and everything is gone at about 5.95.
  Task<> Play() {
    auto& all = node().GetOrAdd<CanvasGroup>();
    auto &title = titleText->node().GetOrAdd<CanvasGroup>(), &season = descText->node().GetOrAdd<CanvasGroup>();
    descText->text = DataManagerExtension::GetStringGuildDungeonSeason(Guild().GetGuildDungeonType());
    // Set before the node becomes active, so that nothing flashes up at full opacity.
    for (auto* part : {&all, &title, &season}) SetOpacity(*part, 0);
    node().SetActive(true);
    Tweens::Fade(all, 1, 0.2f);
    // Not awaited: the texts keep their timing however long the figure loads, and play without it
    // if there is none.
    Run(ShowBoss());
    co_await Seconds(1.75);
    Tweens::Fade(title, 1, 2);
    co_await Seconds(0.7);
    co_await Tweens::Fade(season, 1, 2).Ended();
    co_await Seconds(1);
    co_await Tweens::Fade(all, 0, 0.5f).Ended();
    node().SetActive(false);
  }

 private:
  Task<> ShowBoss() {
    auto boss = BossAt(GuildBoss::MainBoss);
    auto unit = boss ? DataManager::GetUnitInfo(boss->bossUnitID) : nullptr;
    if (!unit) co_return;
    auto data = co_await Icons::FigureOf(*unit);
    if (!data) co_return;
    skeleton->SetData(data);
    skeleton->Play("skill");
    // Queued behind the skill, so the boss goes over to idle by himself.
    skeleton->Queue("idle", true);
  }
};

// The lobby ---------------------------------------------------------------------------------------

class PopupGuildDungeonBossSelectUI final : public PopupBase {
 public:
  Link<Button> backBtn{this, "backBtn"}, partyBtn{this, "partyBtn"}, updateBtn{this, "updateBtn"},
      guildRankBtn{this, "guildRankBtn"}, guildBattleLogBtn{this, "guildBattleLogBtn"},
      rewardInfoBtn{this, "rewardInfoBtn"};
  Link<Image> backgroundImage{this, "backgroundImage"};
  Link<GuildSmallMarkUI> guildMark{this, "guildMark"};
  Link<Label> guildNameText{this, "guildNameText"};
  Link<ZWTMPro> currentStage{this, "currentStage"}, guildRankText{this, "guildRankText"},
      joinCountText1{this, "joinCountText1"};
  Link<ZWTMPro> reaminTimeText{this, "reaminTimeText"};
  Link<GuildDungeonBossCard> mainBoss{this, "mainBoss"}, guardBoss1{this, "guardBoss1"},
      guardBoss2{this, "guardBoss2"}, guardBoss3{this, "guardBoss3"};
  Link<GuildDungeonEntranceEffect> entranceEffect{this, "entranceEffect"};
  Link<CheckPopupTutorial> guildDungeonTuto{this, "guildDungeonTuto"};
  Setting<float> updateTime{this, "updateTime", 4.5f}, checkTime{this, "checkTime", 120},
      checkSeasonTime{this, "checkSeasonTime", 15};

  void PressBackButton() override {
    // Only this dungeon's own tutorial holds the key back, and so does the entrance effect while
    // it is active. Otherwise the way out is chosen by Leave.
    bool learns = Managers::TutorialPlays() && Managers::Get<PlayingTutorial>().playTutorialID == GuildDungeonBossID;
    if (!learns && !entranceEffect->node().Active()) Leave();
  }

 private:
  static constexpr const char* SeasonSeen = "hlv_guild_dungeon_season";  // with the account's id

  void Start() override {
    backBtn->clicked.SubscribeFirst(1, this, [this] { PressBackButton(); });
    partyBtn->clicked.SubscribeFirst(1, this, [] { ChooseParty(nullptr); });
    guildRankBtn->clicked.SubscribeFirst(
        1, this, [] { Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGuildDungeonRanking); });
    rewardInfoBtn->clicked.SubscribeFirst(
        2, this, [] { Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGuildDungeonRewardInfo); });
    guildBattleLogBtn->clicked.SubscribeFirst(1, this, [this] { Run(OpenBattleLog()); });
    updateBtn->clicked.SubscribeFirst(0.3, this, [this] { Refresh(); });
    auto& events = Managers::Server().Events();
    events.OnGetGuildDungeonDataAck.Subscribe(this, [this](Errors error, bool newLevel) { Take(error, newLevel); });
    events.OnGetSeasonDataAck.Subscribe(this, [this](Errors) { FollowSeason(); });
    CloseWithGuild(*this);
    entranceEffect->node().SetActive(false);
    // The popup stays invisible until the first answer, as there is no data to show yet. Open
    // fades it in.
    SetOpacity(node().GetOrAdd<CanvasGroup>(), 0);
    Run(Open());
  }
  void Leave() {
    if (InBattle()) Managers::Scene().ReturnAfkScene();
    else Close();
  }

  Task<> Open() {
    // A failed first request leaves at once, before the fade, the timers and the entrance effect.
    if (co_await asked_.Send(GetGuildDungeonDataReq()) != Errors::S_OK) co_return Leave();
    Tweens::Fade(*node().Get<CanvasGroup>(), 1, 0.2f).SetEase(Ease::OutQuint);
    FollowSeason();
    Run(ZKUserInfo::FollowSeason(SeasonType::GuildDungeon, ZKUserInfo::EndOfState, checkSeasonTime));
    Every(
        checkSeasonTime, this, [this] { CheckSeason(); }, FirstTick::AfterInterval, Ticks::Real);
    // By default it asks every 120 seconds, but skips a turn if an answer came within the last
    // 4.5, since Take starts rest_ with each one. It counts real time, as does the season check
    // above.
    Every(
        checkTime, this,
        [this] {
          if (!rest_.Resting()) asked_.Send(GetGuildDungeonDataReq());
        },
        FirstTick::AfterInterval, Ticks::Real);
    co_await GuildDungeonFirstEntrance();
    // Until here AskForRewards does nothing, even when Take calls it for the first answer. The
    // call below makes up for that once the entrance effect has ended.
    entered_ = true;
    AskForRewards();
  }
  Task<> GuildDungeonFirstEntrance() {
    auto key = fmt::format("{}{}", SeasonSeen, ZKUserInfo::GetAccountID());
    int season = Guild().guildDungeonData->seasonCount;
    // The last season seen is stored per account, with -1 for none. With 6 stored and season 7
    // running the effect plays; with 7 stored this returns and the tutorial is not started either.
    if (Prefs::GetInt(key, -1) == season) co_return;
    // Stored before the effect plays, so that leaving halfway does not bring it up again for the
    // same season.
    Prefs::SetInt(key, season);
    co_await entranceEffect->Play();
    guildDungeonTuto->StartTutorial();
  }
  void AskForRewards() {                     // none comes before the bosses are seen
    if (entered_) Managers::Server().Send(GetGuildDungeonRewardReq());
  }

  // Handles each data answer, whichever request brought it. A locked dungeon ends the popup. Any
  // other error still starts the rest, so failing requests are spaced out too, but leaves the
  // display as it was.
  void Take(Errors error, bool newLevel) {
    if (error == Errors::E_GuildDungeon_GuildDungeonLock) return Managers::Get<PopupStack>().End(*this);
    rest_.Start(updateTime);
    if (error != Errors::S_OK) return;
    int season = Guild().guildDungeonData->seasonCount;
    // season_ starts at -1, so the first good answer counts as new and loads names, figures and
    // background. Later a different season or a new level does. The exchange stands first, so
    // season_ is updated even when newLevel alone would decide.
    bool anew = std::exchange(season_, season) != season || newLevel;  // others stand there
    if (anew) AskForRewards();
    UpdateGuildInfo();
    UpdateBossUI(anew);
  }
  void UpdateGuildInfo() {
    auto& guild = *Guild().guildInfo;
    guildMark->SetInfo(guild.logo, guild.backColor);
    guildNameText->text = guild.guildName.str();
    currentStage->SetText(Stage());
    int rank = Guild().GetMyGuildDungeonRank();
    // Ranks count from 1; anything lower means that the guild has none yet.
    guildRankText->SetText(rank < 1 ? "-" : std::to_string(rank));
    joinCountText1->SetText(FightsLeft(), MostFights());
    // White only while the player can still fight: with no fights left, or with everything
    // cleared, the count turns grey.
    joinCountText1->SetColor(FightsLeft() > 0 && !Guild().IsAllClear() ? Color{1, 1, 1, 1}
                                                                       : Color{0.6f, 0.66f, 0.73f, 1});
  }
  void UpdateBossUI(bool anew) {
    int dead = 0;
    for (auto* boss : {&mainBoss, &guardBoss1, &guardBoss2, &guardBoss3}) {
      (*boss)->UpdateUI(anew);
      dead += (*boss)->IsDie();
    }
    // New bosses make the count drop, for instance from 4 to 0, and Take has already asked for
    // their rewards. Only among the same bosses does a rise, say from 1 to 2, mean a kill and a
    // request of its own.
    if (anew) Run(Icons::LoadGuildDungeonBackgroundSprite(backgroundImage, int(Guild().GetGuildDungeonType())));
    else if (dead > dead_) AskForRewards();  // somebody has just beaten one
    // Kept in both cases, since it is what the next answer is compared with.
    dead_ = dead;
  }

  void CheckSeason() {
    // Tested every 15 seconds by default. Once the event is over the player is told and the popup
    // is ended, even if no answer from the server arrives.
    if (ZKUserInfo::IsGuildDungeonEvent()) return;
    ShowPush(Closed, 1.5f);
    Managers::Get<PopupStack>().End(*this);
  }
  void FollowSeason() {
    auto season = ZKUserInfo::GetSeasonData(SeasonType::GuildDungeon);
    ShowTimeLeft(*reaminTimeText);
    // Must come before the countdown: a season that is over has no time to count towards, and the
    // old countdown has to stop.
    if (SeasonIsOver()) return ends_.Stop();
    ends_.To(season->stateTime, [this](TimeSpan) { ShowTimeLeft(*reaminTimeText); });
    // The season data and the guild's dungeon data arrive separately. When their counts differ a
    // new season has begun, and the answer to this request lets Take bring in its bosses.
    if (season->seasonCount != Guild().guildDungeonData->seasonCount) asked_.Send(GetGuildDungeonDataReq());
  }
  void Refresh() {
    if (rest_.Ready()) asked_.Send(GetGuildDungeonDataReq());
  }
  Task<> OpenBattleLog() {
    // Lives as long as this coroutine, so input is blocked during both requests and freed again
    // however it ends.
    InputBlock still;                        // its members may not be known yet
    // The log is requested only after the guild info has arrived, and the popup opens only if both
    // succeed.
    if (co_await looking_.Send(GetGuildInfoReq(Guild().myGuilmemberInfo->guildUID)) == Errors::S_OK &&
        co_await looking_.Send(GetGuildDungeonPlayLogReq()) == Errors::S_OK)
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGuildDungeonBattleLog);
  }

  // Two guards, so that waiting for the battle log does not count as waiting for the dungeon data.
  RequestGuard asked_{updateBtn}, looking_{guildBattleLogBtn};
  CoolDown rest_;
  Countdown ends_{this};
  bool entered_ = false;
  int season_ = -1, dead_ = 0;
};

}  // namespace
static const Registered<GuildDungeonBossCard> boss("GuildDungeonBossCard");
static const Registered<GuildDungeonEntranceEffect> entrance("GuildDungeonEntranceEffect");
static const RegisteredPopup<PopupGuildDungeonBossSelectUI> lobby("PopupGuildDungeonBossSelectUI",
                                                                  {.onlyOnce = true, .mustStopGame = true});
