/*
 * Lets zones change music, camera view and automatic skill use when the leader of a player side
 * enters, and announces when he enters or leaves a save area. Each handler filters with
 * IsLocalLeader, so other units pass without effect. The music and camera zones store the former
 * state on entry and return to it on exit, while the skill zone leaves its changes in place.
 */
#include "battle/map/zones.hpp"

#include "battle/presentation/camera.hpp"
#include "battle/side.hpp"
#include "core/sound_manager.hpp"

// Music ---------------------------------------------------------------------------------------------

void BgmTrigger::Enter(UnitLogic& unit) {
  // A second entry while inside would store the zone's own clip in prevClip, and the former music
  // would be lost.
  if (isEnter || !IsLocalLeader(unit)) return;
  prevClip = Managers::Sound().GetClip();
  Managers::Sound().Play(bgmAudioClip, Define::Sound::Bgm);
  isEnter = true;
}
void BgmTrigger::Exit(UnitLogic& unit) {
  if (!IsLocalLeader(unit)) return;
  Managers::Sound().Play(prevClip, Define::Sound::Bgm);
  isEnter = false;
}
void BgmTrigger::OnDisable() {               // the next scene brings its own music
  if (isEnter && !Managers::Scene().MoveScene()) Managers::Sound().Play(prevClip, Define::Sound::Bgm);
}

// Camera --------------------------------------------------------------------------------------------

// A battle inside the zone returns to the zone's view.
void CameraTrigger::Look(float toAngle, float toDistance) const {
  auto& camera = *gameData->CameraExntension;
  camera.SetTargetAngle(toAngle);
  camera.SetTargetDistance(toDistance);
  camera.MoveAngle(nullptr, moveTime, toAngle);
  camera.MoveDistance(nullptr, moveTime, toDistance);
}
void CameraTrigger::Enter(UnitLogic& unit) {
  if (!IsLocalLeader(unit)) return;
  // The former view has to be read before Look changes it; Exit moves back to these two values.
  preAngle = gameData->CameraExntension->GetOriginAngle();
  preDistance = gameData->CameraExntension->GetOriginDistance();
  Look(angle, cameraDistance);
}
void CameraTrigger::Exit(UnitLogic& unit) { if (IsLocalLeader(unit)) Look(preAngle, preDistance); }

// Skills --------------------------------------------------------------------------------------------

void LeaderControlTrigger::Enter(UnitLogic& unit) {
  if (!IsLocalLeader(unit)) return;
  // The enable flag decides whether the zone touches a setting, its partner which value it gets:
  // with enableControlActiveSkill1 false, skill 1 keeps its mode whatever isOnActiveSkill1 holds.
  if (enableControlActiveSkill1) unit.skills.active[0].isAutoUse = isOnActiveSkill1;
  if (enableControlActiveSkill2) unit.skills.active[1].isAutoUse = isOnActiveSkill2;
  if (enableControlUltimate) unit.owner->autoData.isAutoMoveAndUltimateSkill = isAutoUseUltimate;
}

// Safety --------------------------------------------------------------------------------------------

void FieldSavePointTrigger::Join(const UnitLogic& unit, bool inside) {
  if (!IsLocalLeader(unit)) return;
  isJoin = inside;
  OnEvent.Fire(inside ? EEVENT::ENTER : EEVENT::EXIT);
}

static const Registered<BgmTrigger> bgm("BgmTrigger");
static const Registered<CameraTrigger> camera("CameraTrigger");
static const Registered<LeaderControlTrigger> leaderControl("LeaderControlTrigger");
static const Registered<FieldSavePointTrigger> savePoint("FieldSavePointTrigger");
