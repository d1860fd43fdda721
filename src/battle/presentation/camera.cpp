#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/presentation/camera.hpp"

#include "battle/unit/unit.hpp"

Task<> CameraExtension::Init() { NotBuiltYet(); }
void CameraExtension::ChangeData(const MapCamera& map) { NotBuiltYet(); }
void CameraExtension::FrameMove(float delta) { NotBuiltYet(); }
bool CameraExtension::IsPlay(const UnitLogic* unit) const { NotBuiltYet(); }
void CameraExtension::SetPosition(const UnitLogic* unit, Vec3 position) { NotBuiltYet(); }
Vec3 CameraExtension::GetPosition() const { NotBuiltYet(); }
void CameraExtension::ClearTarget() { NotBuiltYet(); }
void CameraExtension::MoveAngle(const UnitLogic* unit, float time, float value) { NotBuiltYet(); }
void CameraExtension::MoveDistance(const UnitLogic* unit, float time, float value) { NotBuiltYet(); }
void CameraExtension::ForcedTweenComplete() { NotBuiltYet(); }
void CameraExtension::SetBattleZone(float duration) { NotBuiltYet(); }
void CameraExtension::ClearBattleZone() { NotBuiltYet(); }
void CameraExtension::SetAngle(float angle) { NotBuiltYet(); }
void CameraExtension::SetDistance(float distance) { NotBuiltYet(); }
float CameraExtension::GetCurrentAngle() const { NotBuiltYet(); }
float CameraExtension::GetCurrentDistance() const { NotBuiltYet(); }
void CameraExtension::RevertTarget() { NotBuiltYet(); }
void CameraExtension::RevertOrigin() { NotBuiltYet(); }
void CameraExtension::SetDeadZone(int width) { NotBuiltYet(); }
void CameraExtension::SetControlUnit(UnitLogic* unit) { haveControlUnit = unit; }
void CameraExtension::AddFocusing(UnitLogic& unit, float time) { NotBuiltYet(); }
void CameraExtension::ClearFocusing() { NotBuiltYet(); }
void CameraExtension::ExecuteCameraShake(const UnitLogic* unit, float time) { NotBuiltYet(); }
void CameraExtension::SetCameraShake(float gain) { NotBuiltYet(); }
void CameraExtension::ClearCameraShake() { NotBuiltYet(); }
void CameraExtension::MoveValue(const UnitLogic* unit, float time, float value, Tween& running, float (CameraExtension::*get)() const, void (CameraExtension::*set)(float)) { NotBuiltYet(); }
Task<> CameraExtension::Shake(float time) { NotBuiltYet(); }
void LookAtLeader::Turn() { NotBuiltYet(); }
void LookAtLeader::Start() { NotBuiltYet(); }
