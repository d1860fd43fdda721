#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/rules.hpp"

void DungeonBattleInfo::Init() { NotBuiltYet(); }
void DungeonBattleInfo::InitSkillMovie(SkillMovie* movie) { NotBuiltYet(); }
void DungeonBattleInfo::JoinPlayers(const std::vector<SideRef>& sides) { NotBuiltYet(); }
void DungeonBattleInfo::JoinPlayer(DungeonPlayerInfo* side) { NotBuiltYet(); }
void DungeonBattleInfo::LeavePlayer(DungeonPlayerInfo& side) { NotBuiltYet(); }
void DungeonBattleInfo::UnitOrderByAtkSpeed() { NotBuiltYet(); }
void DungeonBattleInfo::Clear() { NotBuiltYet(); }
void DungeonBattleInfo::FrameMove(float delta) { NotBuiltYet(); }
bool DungeonBattleInfo::CheckWinner(std::int64_t accountID) const { NotBuiltYet(); }
bool DungeonBattleInfo::IsEndCondition() const { NotBuiltYet(); }
void DungeonBattleInfo::CheatMonsterDie() { NotBuiltYet(); }
void DungeonBattleInfo::SetBattle(bool isBattle, bool reset) { NotBuiltYet(); }
void DungeonBattleInfo::SetMoveLock() { NotBuiltYet(); }
void DungeonBattleInfo::MoveLockRelease() { NotBuiltYet(); }
void DungeonBattleInfo::SetMoveDirection(Vec2 direction) { NotBuiltYet(); }
void DungeonBattleInfo::PlayScenario() { NotBuiltYet(); }
void DungeonBattleInfo::PlayEvent(Ref<Timeline> timeline) { NotBuiltYet(); }
void DungeonBattleInfo::SetGameSpeed(float speed, float duration) { NotBuiltYet(); }
void DungeonBattleInfo::PlayVideo(const std::string& path) { NotBuiltYet(); }
void DungeonBattleInfo::StopVideo() { NotBuiltYet(); }
bool DungeonBattleInfo::IsRealPlayerTeamDie() const { NotBuiltYet(); }
bool DungeonBattleInfo::IsDieEnemy() const { NotBuiltYet(); }
DungeonPlayerInfo* DungeonBattleInfo::GetPlayer(int teamIndex) const { NotBuiltYet(); }
DungeonPlayerInfo* DungeonBattleInfo::GetLocalPlayer() const { NotBuiltYet(); }
DungeonPlayerInfo* DungeonBattleInfo::GetAnotherTeamPlayer() const { NotBuiltYet(); }
DungeonPlayerInfo* DungeonBattleInfo::GetBossPlayer() const { NotBuiltYet(); }
DungeonPlayerInfo* DungeonBattleInfo::GetPlayerFromAccountId(std::int64_t accountID) const { NotBuiltYet(); }
DungeonPlayerInfo* DungeonBattleInfo::GetFirstPlayer() const { NotBuiltYet(); }
float DungeonBattleInfo::GetSpeed() const { NotBuiltYet(); }
bool DungeonBattleInfo::GetGameSpeedDown() const { NotBuiltYet(); }
FoundUnits DungeonBattleInfo::SearchUnit(const UnitLogic* except, Vec3 position, float distance) const { NotBuiltYet(); }
bool DungeonBattleInfo::IsGodMode(bool ownerIsMonster) const { NotBuiltYet(); }
void DungeonBattleInfo::Start() {
  gameData = CurrentScene<IGameData>();
  characterManager = CurrentScene<ICharacterManager>();
  constexpr ECONTENT_TYPE withMissions[] = {
      ECONTENT_TYPE::STORY,      ECONTENT_TYPE::TUTORIAL_BOSS_RAID, ECONTENT_TYPE::REVOLUTION_DUNGEON,   ECONTENT_TYPE::SEASON_EVENT_SCENARIO_DUNGEON,
      ECONTENT_TYPE::HARD_STORY, ECONTENT_TYPE::SUB_STORY_DUNGEON,  ECONTENT_TYPE::EVENT_REPEAT_DUNGEON, ECONTENT_TYPE::MEMBER_REVOLUTION_DUNGEON};
  if (gameData && std::ranges::find(withMissions, gameData->ContentType) != std::end(withMissions)) WatchMissions();
}
