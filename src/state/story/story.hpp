#pragma once
// Where the player stands in the story and in the floors, and the way into the next stage.
#include "client.hpp"

namespace ZKUserInfo {

bool IsClearDungeon(std::int64_t storyUID);
bool IsPrologueCleared();
bool IsStoryHardOpen();
bool IsClearAFKTraingFloor(int floor);
// Open by the story; else the player is told what opens it.
bool OpenContens(Defines::ContentsStoryLimit content);

// Stages
void ScenarioSelectStage();                  // loads the scene of the current stage
void RestartStage();                         // the one on screen, from what was saved of it
void GoToNextStage();                        // from the end of the current one; does nothing in its middle
void MoveScene(int chapter, int stageID);    // starts a stage, or tells the level that it needs
void PartySetting();                         // opens the party editor for the current scene

// Milestones wait for each other and for lessons, so that all can be read: a chapter's banner, the player's new level,
// who came along or what was found, and how the story goes on.
void ShowInTurn(Define::EPOPUP_TYPE popup, Ref<PopupArg> arg, bool darkened = true);

// Floors of challenge
int GetFOCTreasureClearCount(int floorNumber);
void SetChallengeData(const Ref<FloorOfChallengeData>& floor);

Ref<StoryCaptureReward> GetCaptureReward(std::int64_t captureID);  // none before it was taken

}  // namespace ZKUserInfo
