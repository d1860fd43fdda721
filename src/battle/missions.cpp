// The missions of explorable maps: an area to reach, tasks inside it, a cutscene, and what follows.
#include "battle/fight_end.hpp"
#include "battle/map/mission.hpp"
#include "battle/mode.hpp"
#include "battle/rules.hpp"
#include "state/story/story.hpp"

void DungeonBattleInfo::SetMissionTrigger(const std::vector<Handle<MissionTrigger>>& triggers) {
  eventList = triggers;
  NextMission();
}

// After the last mission currentMissionCollision becomes empty, but currentEventID keeps the last
// number.
void DungeonBattleInfo::NextMission() {
  currentMissionCollision = GetNextEventGroup();
  if (currentMissionCollision) currentEventID = currentMissionCollision->eventID;
}

// Takes the first match in list order, not the smallest eventID, so the list has to ascend. With
// 30 before 10 and currentEventID at 0, 30 would be chosen and 10 could no longer follow.
MissionTrigger* DungeonBattleInfo::GetNextEventGroup() const {
  for (auto& mission : eventList)
    if (mission && !mission->IsDone() && mission->eventID > currentEventID) return mission.get();
  return nullptr;
}

BaseTrigger* DungeonBattleInfo::GetNextTrigger() const {
  auto* mission = currentMissionCollision.get();
  // Until the party has entered the area, the mission itself is the goal; afterwards it is the
  // first open task. Null means that there is no mission or that all its tasks are done.
  if (!mission || !mission->isEnter) return mission;
  for (auto& goal : mission->missionInfo.listEventMission) if (goal && !goal->IsDone()) return goal.get();
  return nullptr;
}
Vec3 DungeonBattleInfo::GetNextPosition() const {
  auto* next = GetNextTrigger();
  return next ? next->node().WorldPosition() : Nowhere;
}

// The end of a mission ------------------------------------------------------------------------------

// The next mission waits for it. Refused, the stage begins again from the last point that was saved.
static Task<> SaveStoryPoint(std::int64_t story) {
  auto answer = co_await SendUntilAnswered(CompleteStoryReq(story));
  if (answer == Errors::S_OK) co_return;
  co_await ReadRefusal(answer.came);
  ZKUserInfo::RestartStage();
}

// Works in two passes. The first sets isPlayEndSequenece and starts the closing sequence; the
// second finds the flag set and does the rest, from the teleport to the choice of the next
// mission.
void DungeonBattleInfo::ClearInstanceMission(MissionTrigger* mission) {
  if (!mission) return;
  // The closing sequence calls this again when it has played.
  if (!std::exchange(mission->isPlayEndSequenece, true)) return PlayEvent(mission->missionInfo.clearSequence);

  auto* mine = GetLocalPlayer();
  if (mission->endTeleport && mine) {
    mine->SetPosition(mission->endTeleportPos);
    mine->Entry();
    if (gameData->Agent) gameData->Agent->ForcedPositionUpdate();
  }
  if (mission->endAutoOff && mine) mine->autoData.isAutoMoveAndUltimateSkill = false;
  if (mission->chapterStartEvent) Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupScenarioChapterStart);
  if (mission->chapterClearEvent) Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupScenarioChapterClear);
  mission->Done();
  if (mission->useSaveTrigger && gameData->Mode().savesMissions) {
    // Set before the request starts. The next mission becomes current at once below, but Complete
    // finishes none while this is true.
    lockSave = true;
    Run(SaveStoryPoint(mission->saveUID));
  }
  NextMission();
}

// Watching ------------------------------------------------------------------------------------------

namespace {

// Answers true in the first frame of every period.
struct Period {
  // As left starts at 0, the first frame answers true. With a length of 0.1 and frames of 0.04 s,
  // left then goes 0.06, 0.02, -0.02, so the third frame after it is the next. The overshoot is
  // dropped: a period may last longer than length, not shorter.
  float length, left = 0;
  bool Begins() {
    if ((left -= Clock::Delta()) > 0) return false;
    left = length;
    return true;
  }
};

class MissionWatch final : public Component {
  void Start() override { rules = node().Get<DungeonBattleInfo>(); }
  void Update() override {
    // A mission that was hidden on the map is switched on when its turn comes.
    if (auto* mission = Current(); mission && !mission->node().Active()) mission->node().SetActive(true);
    if (completion.Begins()) Complete();
    // Comes after Complete, so that the fence already follows the mission that is current now.
    Fence();
    if (party.Begins()) RefreshParty();
  }

  MissionTrigger* Current() const { return rules->currentMissionCollision.get(); }
  bool Fights() const {
    return rules->gameData && rules->gameData->DungeonState().GetDungeonState() == EDUNGEON_STATE::BATTLE;
  }

  void Complete() {
    auto* mission = Current();
    if (!mission || !mission->isEnter || !Fights() || rules->lockSave) return;
    auto* director = rules->gameData->GetDirector();
    // While a director plays, the check has to wait: another call of ClearInstanceMission during
    // the closing sequence would count as its second pass and end the mission early.
    if ((director && director->IsPlaying()) || !mission->missionInfo.IsDone()) return;
    auto* capture = mission->missionInfo.storyCaptuerTrigger.get();
    if (capture && capture->isCaptureing) return;
    // The callback runs later, so it holds handles and asks for the current mission anew.
    if (capture && !IsCaptured(*capture))
      return capture->Capture([rules = rules, capture = Handle(capture)] {
        if (capture) capture->isCaptureing = false;  // a cutscene may come before the mission ends
        if (rules) rules->ClearInstanceMission(rules->currentMissionCollision.get());
      });
    rules->ClearInstanceMission(mission);
  }
  static bool IsCaptured(const AgitCitizenNpcInteractionTrigger& capture) {
    auto reward =
        Tables().StoryCaptureReward.Find(&StoryCaptureRewardScript::captureID, std::int64_t(capture.captureId));
    // Without a reward row the capture counts as made, so that it can't hold up the mission.
    return capture.IsDone() || !reward || ZKUserInfo::GetCaptureReward(reward->captureID);
  }

  // It holds the party in the area, but for the fights of its mission.
  void Fence() {
    auto* mission = Current();
    // A blockSize with x of 0 stands for a mission without a fence.
    if (!mission || !mission->isEnter || mission->blockSize->x == 0) {
      rules->blockPosition = Nowhere;
      return;
    }
    auto& goals = mission->missionInfo.listEventMission;
    // One monster task that is joined and not yet done is enough to lift the fence.
    bool fight = std::ranges::any_of(goals, [](auto& goal) {
      auto* monsters = dynamic_cast<MonsterTrigger*>(goal.get());
      return monsters && monsters->isJoin && !monsters->IsDone();
    });
    rules->blockPosition = fight ? Nowhere : mission->node().WorldPosition() + mission->blockOffset;
    rules->blockSize = fight ? Vec2{Infinity, Infinity} : mission->blockSize;
  }

  void RefreshParty() {
    bool stopped = Managers::Popup().IsShowPopup() && Managers::Popup().IsGameStopPopup();
    if (stopped || !Fights() || rules->battleStat.Get() != EBATTLE_STATE::IDLE) return;
    if (auto& party = rules->characterManager; party && party->IsChangeParty()) party->RefreshParty();
  }

  Handle<DungeonBattleInfo> rules;
  Period completion{0.1f}, party{0.3f};
};

}  // namespace

// Repeated calls keep a single watch on the node.
void DungeonBattleInfo::WatchMissions() { node().GetOrAdd<MissionWatch>(); }
