/*
 * Runs one area of a mission from its hidden start to its end. Arm hides the area and its goals;
 * the leader's first step into it plays the opening scene, raises the fence and shows the goals;
 * Done lowers the fence again. The fence is built once while loading, and progress is summed over
 * the goals that are set.
 */
#include "battle/map/mission.hpp"

#include "battle/map/fence.hpp"
#include "battle/map/followers.hpp"
#include "battle/rules.hpp"
#include "state/story/story_places.hpp"
#include "state/story/story_run.hpp"

// Goals ---------------------------------------------------------------------------------------------

bool InstantMissionInfo::IsDone() const {
  // An unset goal counts as reached, and so does an empty list as a whole.
  return std::all_of(listEventMission.begin(), listEventMission.end(),
                     [](auto& goal) { return !goal || goal->IsDone(); });
}
static int Sum(const InstantMissionInfo& mission, int (BaseTrigger::*of)() const) {
  int sum = 0;
  for (auto& goal : mission.listEventMission) if (goal) sum += (goal.get()->*of)();
  return sum;
}
int InstantMissionInfo::GetInstantMissionProgres() const { return Sum(*this, &BaseTrigger::GetCurrentEventProgress); }
int InstantMissionInfo::GetInstantMissionMaxProgress() const { return Sum(*this, &BaseTrigger::GetMaxEventProgress); }

// The area ------------------------------------------------------------------------------------------

void MissionTrigger::Awake() {
  // Both flags start as true, so only a scene that is set clears its flag and is left to play.
  if (startSpeechSequqence.value) isPlayStartSequenece = false;
  if (missionInfo.clearSequence.value) isPlayEndSequenece = false;
  BaseTrigger::Awake();
}

Task<> MissionTrigger::Load() {
  if (auto& run = Chosen<StoryRun>)
    saveUID = DataManagerExtension::ConvertStoryUid(1, 1, run->chapter, run->stage) + eventID;
  BuildFence();
  co_return;
}

void MissionTrigger::Arm() {
  node().SetActive(false);
  for (auto& goal : missionInfo.listEventMission) if (goal) goal->node().SetActive(false);
  BaseTrigger::Arm();
}

void MissionTrigger::Enter(UnitLogic& unit) {
  if (!IsLocalLeader(unit) || IsDone()) return;
  if (!std::exchange(isPlayStartSequenece, true)) gameData->BattleInfo->PlayEvent(startSpeechSequqence);
  SetFence(true);
  // Later entries raise the fence again but stop here, so a goal hidden in the meantime isn't
  // brought back. A goal with ActivateAfterCollisionDone is passed over because it shows itself
  // when its own trigger is done.
  if (std::exchange(isEnter, true)) return;
  for (auto& goal : missionInfo.listEventMission)
    if (goal && !goal->node().Get<ActivateAfterCollisionDone>()) goal->node().SetActive(true);
}

void MissionTrigger::Done() {
  SetFence(false);
  BaseTrigger::Done();
}

// The fence stands one step outside the area.
void MissionTrigger::BuildFence() {
  constexpr float Outside = 1, Thin = 0.1f;
  auto [width, depth] = blockSize.value;
  // There is no fence only when width and depth are both almost zero.
  if (width * width + depth * depth < 1e-10f) return;
  struct Side { Vec3 middle, size; bool alongDepth; };
  // An area 10 wide and 6 deep gets sides 6 deep at x -6 and 6, and sides 10 wide at z 4 and -4.
  const Side sides[] = {{{-(width / 2 + Outside), 0, 0}, {Thin, 1, depth}, true},
                        {{0, 0, depth / 2 + Outside}, {width, 1, Thin}, false},
                        {{width / 2 + Outside, 0, 0}, {Thin, 1, depth}, true},
                        {{0, 0, -(depth / 2 + Outside)}, {width, 1, Thin}, false}};
  for (auto& side : sides) {
    auto& cut = node().AddChild(fmt::format("cut{}", navMeshCut.size() + 1));
    cut.position = blockOffset;
    auto& wall = cut.AddChild("wall");
    wall.position = side.middle;
    wall.Add<Fence>().SetSize(side.size, side.alongDepth);
    cut.SetActive(false);
    navMeshCut.push_back(&cut);
  }
}
void MissionTrigger::SetFence(bool stands) { for (auto& wall : navMeshCut) if (wall) wall->SetActive(stands); }

static const Registered<MissionTrigger> registered("MissionTrigger");
