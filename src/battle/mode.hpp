#pragma once
// What is special about a way to fight. Each has one row (scenes/battle/modes.hpp), which its scene plays by; everybody
// else asks the scene: `scene->Mode().duel`.
#include "battle/types.hpp"

enum class PartyRefresh {
  Never,                                   // the party stays as it came
  WhenChanged,                             // where it stands, while it explores
  Always,                                  // whenever the rules ask for it
};

struct BattleMode {
  ECONTENT_TYPE content{};
  Define::Scene scene{};
  Define::Scene display{};                 // the scene that lies over the fight; Unknown: none

  // How it is fought
  bool home = false;                       // the training field, where all menus are
  bool explored = false;                   // the player leads the party about a map, from mission to mission
  bool chapter = false;                    // a stage of the story
  bool savesMissions = false;              // the player may go on from each that is done
  bool duel = false;                       // between players
  bool slowed = false;                     // by great skills, also when their movie isn't shown
  bool startsCritical = false;             // who is gifted for it begins with sure critical hits
  bool levelsByContent = false;            // units take the levels of the content, not their own
  bool accountHelps = true;                // its stats, equipment, artifacts, jewels and regions count
  bool invincibleBoss = false;             // it only counts the damage
  bool showsAll = false;                   // the camera keeps everybody in sight
  bool interacts = true;                   // the leader can use what stands on the map

  // Which menus lie over it
  bool sideMenu = true;
  bool contentsMenu = false;
  bool locksScreen = false;                // it goes on by itself, while the screen saves power

  // The way out: what the player is asked before he leaves; 0: there is none
  int leave = 0;
  bool leavesByKey = true;                 // the back key asks, too
  struct Lobby { Define::EPOPUP_TYPE popup; bool menu = true; };
  std::optional<Lobby> lobby;              // waits at home for who was refused the end, with the menu or over it

  // How the scene runs
  enum Pause : unsigned { Tutorial = 1, StopPopup = 2, MustStopPopup = 4, AnyPopup = 8, PartyLock = 16 };
  unsigned pauses = 0;                     // for which the battle stands still
  bool needsServer = true;                 // so it does without a connection,
  bool standsWhileLeaving = false;         // and while the next scene is loaded
  bool endsWithMissions = false;           // when the map has no more of them
  bool endsWithResult = true;              // an ended battle leads to RESULT,
  bool failsWhenDead = false;              // which then tells of the player's defeat, where it matters,
  bool failsWhenLate = false;              // and of waves that took too long
  PartyRefresh party = PartyRefresh::Never;
  bool refreshesRegionBuffs = false;       // with the party
  float ownX = 0, enemyX = 0;              // where the sides stand, from the start position
  EDUNGEON_STATE afterScenes = EDUNGEON_STATE::BATTLE;  // how it goes on after a cutscene
};
