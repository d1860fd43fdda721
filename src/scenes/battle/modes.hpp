/*
 * Holds one constant row of settings for each way to fight, from which a battle's scene and the
 * shared battle code take their behaviour. Rows that are much alike come from the builders
 * EventStory, Waves, Daily, Duel and Against; the others are spelled out. A column that a row
 * doesn't name keeps its default from BattleMode, so a changed default reaches all rows that are
 * silent about it. Named columns must stay in the order in which BattleMode declares them, or the
 * row won't compile.
 */
#pragma once
// All ways to fight, a row each. The scene of a mode is made with its row; battle/mode.hpp tells what the columns mean.
#include "battle/mode.hpp"

namespace Modes {

using enum ECONTENT_TYPE;
using Define::Scene, Define::EPOPUP_TYPE;
using Mode = BattleMode;

// The training field, and what lies behind its menus ------------------------------------------------

inline constexpr Mode training{
    .content = AFK_TRAINING, .scene = Scene::AFKTrainingScene,
    .home = true, .slowed = true, .locksScreen = true,
    .pauses = Mode::StopPopup, .standsWhileLeaving = true, .endsWithResult = false,
    .party = PartyRefresh::Always, .refreshesRegionBuffs = true, .ownX = -6, .enemyX = 6};

// Maps that the player explores ---------------------------------------------------------------------

inline constexpr Mode story{
    .content = STORY, .scene = Scene::GameScene,
    .explored = true, .chapter = true, .savesMissions = true, .slowed = true, .contentsMenu = true, .leave = 21165,
    .pauses = Mode::Tutorial | Mode::StopPopup | Mode::PartyLock, .endsWithMissions = true, .failsWhenDead = true,
    .party = PartyRefresh::WhenChanged, .refreshesRegionBuffs = true};
// Next to story this row leaves out savesMissions, contentsMenu, the party lock and both refresh
// columns, which therefore stay at their defaults.
inline constexpr Mode hardStory{
    .content = HARD_STORY, .scene = Scene::HardStoryDungeon,
    .explored = true, .chapter = true, .slowed = true, .leave = 21165,
    .pauses = Mode::Tutorial | Mode::StopPopup, .endsWithMissions = true, .failsWhenDead = true};
// HasGuests in spawning.cpp looks for this content: here units that the player doesn't own may
// fight, even when the prologue has long been passed. Unlike the other explored rows, this one
// names neither endsWithMissions nor failsWhenDead.
inline constexpr Mode tutorialRaid{
    .content = TUTORIAL_BOSS_RAID, .scene = Scene::TUTORIAL_BOSS_RAID, .display = Scene::BossRaidUI,
    .explored = true, .slowed = true, .interacts = false,
    .pauses = Mode::Tutorial | Mode::AnyPopup | Mode::PartyLock, .needsServer = false};

// The side menu hangs on the leave number: a call without one gets 0 and no menu, a call with
// 30757 gets both. A mode that needs one without the other can't be made by this builder as it
// stands.
constexpr Mode EventStory(ECONTENT_TYPE content, int leave = 0) {
  return {.content = content,
          .scene = Scene::EventDungeon,
          .explored = true,
          .slowed = true,
          .sideMenu = leave != 0,  // the roads of revolution have neither menu nor way out
          .leave = leave,
          .pauses = Mode::Tutorial | Mode::StopPopup | Mode::PartyLock,
          .endsWithMissions = true,
          .failsWhenDead = true,
          .party = PartyRefresh::WhenChanged};
}
// All five share Scene::EventDungeon, so only the content tells them apart.
inline constexpr Mode revolution = EventStory(REVOLUTION_DUNGEON),
                      memberRevolution = EventStory(MEMBER_REVOLUTION_DUNGEON),
                      seasonStory = EventStory(SEASON_EVENT_SCENARIO_DUNGEON, 30757),
                      repeatedEvent = EventStory(EVENT_REPEAT_DUNGEON, 30757),
                      friendStory = EventStory(SUB_STORY_DUNGEON, 30757);

// Waves after waves ---------------------------------------------------------------------------------

constexpr Mode Waves(ECONTENT_TYPE content, Scene scene, int leave, Mode::Lobby lobby) {
  // The lobby is a required argument, so a mode of waves without one needs a row of its own, as
  // hardRicePot has. The party refresh and the places of both sides aren't set here and keep their
  // defaults.
  return {.content = content, .scene = scene, .slowed = true, .showsAll = true, .leave = leave, .lobby = lobby,
          .pauses = Mode::StopPopup, .standsWhileLeaving = true, .failsWhenDead = true, .failsWhenLate = true};
}
inline constexpr Mode seasonTraining = Waves(SEASON_EVENT_AFK_TRAINING, Scene::SeasonAfkTraining, 30495,
                                             {EPOPUP_TYPE::PopupTicketwar}),
                      regionFloor = Waves(SINGLE_REGION_FLOOR, Scene::SingleRegionFloor, 30622,
                                          {EPOPUP_TYPE::PopupSelectRicepotDungeon, false});
// The one row among the waves that names neither slowed nor failsWhenLate: death ends it, but
// being late doesn't set it to fail.
inline constexpr Mode ricePot{
    .content = RICEPOT_REPEAT, .scene = Scene::RicePotLocalScene, .display = Scene::RicePotSceneUI,
    .startsCritical = true, .levelsByContent = true, .interacts = false, .locksScreen = true, .leave = 23418,
    .lobby = Mode::Lobby{EPOPUP_TYPE::PopupRicePot},
    .pauses = Mode::MustStopPopup, .standsWhileLeaving = true, .failsWhenDead = true,
    .party = PartyRefresh::Always, .ownX = -3, .enemyX = 3};
// Shares its content with regionFloor, so code that tests only the content treats both alike; the
// scene is what differs. A change meant for one of them has to look at the scene or at the row's
// other columns.
inline constexpr Mode hardRicePot{
    .content = SINGLE_REGION_FLOOR, .scene = Scene::RicePotHardScene,
    .slowed = true, .showsAll = true, .leave = 41411,
    .pauses = Mode::MustStopPopup, .standsWhileLeaving = true, .failsWhenDead = true, .failsWhenLate = true,
    .party = PartyRefresh::Always, .ownX = -3, .enemyX = 3};
// It has a leave number and yet turns leavesByKey off, as otherBoss does below; the two columns
// are set independently.
inline constexpr Mode summer{
    .content = SUMMER_EVENT_DUNGEON, .scene = Scene::SummerEventDungeon, .display = Scene::SummerEventDungeonUI,
    .slowed = true, .leave = 62411, .leavesByKey = false,
    .pauses = Mode::MustStopPopup, .standsWhileLeaving = true, .failsWhenDead = true, .failsWhenLate = true,
    .party = PartyRefresh::Always, .ownX = -3, .enemyX = 3};

// Daily dungeons and the challenge ------------------------------------------------------------------

constexpr Mode Daily(ECONTENT_TYPE content) {
  // With accountHelps off, BuildPlayerSide resets the side with an empty first argument and skips
  // the account's records and the region's party buffs, so a daily dungeon is fought without them.
  // No pauses are named, so the default of BattleMode holds.
  return {.content = content, .scene = Scene::DailyDungeonScene, .slowed = true, .accountHelps = false,
          .lobby = Mode::Lobby{EPOPUP_TYPE::PopupDailyDungeon}};
}
inline constexpr Mode crown = Daily(DAILY_DUNGEON_CROWN), pelinra = Daily(DAILY_DUNGEON_PELINRA),
                      defence = Daily(DAILY_DUNGEON_DEFENSE);
// Besides tutorialRaid the only row with needsServer off, and the only one that names afterScenes.
inline constexpr Mode challenge{
    .content = CHALLENGE, .scene = Scene::Challenge, .slowed = true, .leave = 943001,
    .lobby = Mode::Lobby{EPOPUP_TYPE::PopupChallengeDungeonSelect},
    .needsServer = false, .standsWhileLeaving = true, .afterScenes = EDUNGEON_STATE::COMMANDER};

// Other players -------------------------------------------------------------------------------------

constexpr Mode Duel(ECONTENT_TYPE content, Scene scene, Scene display) {
  // The sides are placed as mirror images, at -5 and 5. Neither leave nor lobby is set, so both
  // duels take the defaults for them.
  return {.content = content, .scene = scene, .display = display, .duel = true,
          .pauses = Mode::MustStopPopup, .standsWhileLeaving = true,
          .party = PartyRefresh::Always, .ownX = -5, .enemyX = 5};
}
inline constexpr Mode rankerWar = Duel(RANKER_WAR, Scene::RankerWar, Scene::RankerWarUI),
                      worldRankerWar = Duel(WORLD_RANKER_WAR, Scene::WorldRankerWar, Scene::WorldRankerWarUIScene);

// One boss, for a score -----------------------------------------------------------------------------

constexpr Mode Against(ECONTENT_TYPE content, Scene scene, Scene display, int leave, Mode mode = {}) {
  // The caller's braces arrive as a copy, and the seven columns assigned here overwrite whatever
  // they held; the others pass through. For guildBoss, interacts = false and enemyX = 5 survive,
  // while leave becomes 44480 and pauses MustStopPopup. Naming pauses or party in the braces of a
  // call would therefore have no effect.
  mode.content = content, mode.scene = scene, mode.display = display, mode.leave = leave;
  mode.pauses = Mode::MustStopPopup;
  mode.standsWhileLeaving = true;
  mode.party = PartyRefresh::Always;
  return mode;
}
// Each call names ownX and enemyX itself, since Against sets neither. The last two rows share
// their content and the leave number 77496; they differ in scene, display, invincibleBoss and
// places, so content alone can't tell a trial from a score run.
inline constexpr Mode worldBoss = Against(WORLD_BOSS, Scene::WorldBoss, Scene::WorldBossUIScene, 44480,
                                          {.invincibleBoss = true,
                                           .lobby = Mode::Lobby{EPOPUP_TYPE::PopupWorldBossDungeonUI, false},
                                           .ownX = 0,
                                           .enemyX = 5}),
                      guildBoss = Against(GUILD_BOSS, Scene::GuildBoss, Scene::GuildBossUIScene, 44480,
                                          {.interacts = false,
                                           .lobby = Mode::Lobby{EPOPUP_TYPE::PopupGuildDungeonBossSelectUI, false},
                                           .ownX = 0,
                                           .enemyX = 5}),
                      otherBoss = Against(OTHER_BOSS_DUNGEON, Scene::OtherBoss, Scene::OtherBossUIScene, 55207,
                                          {.leavesByKey = false, .ownX = 0, .enemyX = 5}),
                      bossScore = Against(BOSS_SCORE_DUNGEON, Scene::BossScoreDungeon, Scene::BossScoreDungeonUI, 25728,
                                          {.interacts = false, .ownX = -3, .enemyX = 3}),
                      eventScore = Against(EVENT_SCORE_DUNGEON, Scene::EventScoreDungeon, Scene::EventScoreDungeonUI,
                                           25728, {.invincibleBoss = true, .ownX = -3, .enemyX = 5}),
                      dataWorld = Against(DATA_WORLD_BOSS, Scene::DataWorldDungeon, Scene::DataWorldDungeonUI, 57886,
                                          {.levelsByContent = true, .invincibleBoss = true, .ownX = 0, .enemyX = 5}),
                      otherBossScore = Against(OTHER_BOSS_SCORE_DUNGEON, Scene::OtherBossScoreDungeon,
                                               Scene::OtherBossScoreDungeonUI, 77496,
                                               {.invincibleBoss = true, .ownX = -3, .enemyX = 5}),
                      otherBossTrial = Against(OTHER_BOSS_SCORE_DUNGEON, Scene::OtherBossTrialDungeon,
                                               Scene::OtherBossTrialDungeonUI, 77496, {.ownX = 0, .enemyX = 3});

}  // namespace Modes
