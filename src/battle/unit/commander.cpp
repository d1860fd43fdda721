/*
 * Gives the operations of the commander, its buff value and the sound player bodies that do
 * nothing but call NotBuiltYet. No argument is read and no state is touched, so there is no order
 * of calls to keep. The functions with a result have no return statement, so that call must not
 * come back to them. GetOrAddPlayer holds no co_await or co_return, so it is a plain function and
 * reaches the call at once, not when its task is awaited.
 */
#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/unit/commander.hpp"

float CommanderBuffInfo::GetValue() const { NotBuiltYet(); }
void UnitCommander::Init(const std::vector<PlayerData>& monsters, const AIData* ai) { NotBuiltYet(); }
void UnitCommander::InitPlayerUnit(Defines::PartyType party) { NotBuiltYet(); }
void UnitCommander::SetNavMeshPosition(Vec3 position) { NotBuiltYet(); }
void UnitCommander::Move(Vec3 hitPoint) { NotBuiltYet(); }
void UnitCommander::Drag(Vec3 hitPoint) { NotBuiltYet(); }
void UnitCommander::AddCommanderBuff(Define::ECOMMANDER_BUFF type, std::int32_t value, float seconds) { NotBuiltYet(); }
void UnitCommander::AddBattleBuff(EBUFF_TYPE type, float value, float seconds) { NotBuiltYet(); }
Task<DungeonPlayerInfo*> UnitCommander::GetOrAddPlayer() { NotBuiltYet(); }
bool UnitCommander::IsDiePlayer() const { NotBuiltYet(); }
float UnitCommander::GetHpProgress() const { NotBuiltYet(); }
float UnitCommander::GetHpProgress(std::int32_t slot) const { NotBuiltYet(); }
void UnitCommander::FrameMove(float delta) { NotBuiltYet(); }
void UnitCommander::Awake() { NotBuiltYet(); }
void UnitCommander::Update() { NotBuiltYet(); }
void UnitCommander::OnState(EDUNGEON_STATE state) { NotBuiltYet(); }
void UnitCommander::UpdateBuff() { NotBuiltYet(); }
void SoundPlayer::Init(float delay, int times, Ref<AudioClip> clip) { NotBuiltYet(); }
void SoundPlayer::Update() { NotBuiltYet(); }
