#pragma once
// What tutorials have taught the player, for all that waits for it. Where a world lacks a tutorial, nobody is expected
// to have gone through it.
#include "core/tutorial.hpp"

namespace ZKUserInfo {

enum Lesson {
  WayToStory = 150,
  FirstSummon,
  FloorBoss,
  GuideMissions,
  OwnScreen,
  RankerWars = 168,
  TowerOfTrials = 171,
  RegionFloors = 176,
  HouseKeeping,
  AutoChallenge = 180
};
bool Learnt(int tutorialID);   // on the list that the server keeps
bool Passed(int tutorialID);   // by the count of the device, as CheckClearTutorial says

// Now if it was learnt, or as soon as its tutorial comes to that event.
void OnceLearnt(Component* owner, int tutorialID, TutorialEventType event, std::function<void()> then);

}  // namespace ZKUserInfo
