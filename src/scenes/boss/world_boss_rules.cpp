/*
 * Drives a fight that the clock divides into phases. Init keeps the rows and buffs it is given,
 * Begin applies those that hold for the whole fight, and Fight raises the phase as time passes.
 * That phase, kept in scoreDungeonData, selects the enemy's new buffs and the monsters that
 * SpawnMonster calls.
 */
#include "scenes/boss/world_boss_rules.hpp"

#include "scenes/battle/spawning.hpp"
#include "state/bosses/world_boss.hpp"

namespace {

constexpr float FightSeconds = 120, PhaseSeconds = 30;
constexpr int BossGrade = 3;
constexpr Vec3 SpawnOffset{4, 0, 0};

}  // namespace

void WorldBossLocalBattleinfo::Init(Vec3 start, DungeonPlayerInfo& own, DungeonPlayerInfo& enemy,
                                    Ref<WorldBossInfoScript> boss, Buffs buffs, Sections sections) {
  BossBattleInfo::Init(start, own, enemy, FightSeconds);
  dungeonScript = boss;
  bossType = boss->BossType;
  buffList = std::move(buffs);
  sectionBuff = std::move(sections);
  // For any other boss the list stays empty, and Begin gives no help from beaten ones.
  if (bossType == DataManager::MainWorldBoss)
    clearbuffList = Tables().WorldBossInfo.All([](auto& row) {
      return row.BossType != DataManager::MainWorldBoss && DataManagerExtension::IsWorldBossDie(row);
    });
  for (auto& unit : enemy.listUnit) if (unit && unit->MonsterGrade() >= BossGrade) CountDamage(*unit);
}

void WorldBossLocalBattleinfo::Begin() {
  GameScene::Strengthen(*player, dungeonScript->buffType, dungeonScript->buffVal);
  for (auto& beaten : clearbuffList) GameScene::Strengthen(*player, beaten->clearBuff, beaten->clearBuffVal);
  for (auto& section : sectionBuff) GameScene::Strengthen(*enemyDungeonPlayer, section->buffType, section->buffVal);
}

void WorldBossLocalBattleinfo::Fight(float) {
  auto& phase = scoreDungeonData.phase;
  // Phase 1 lasts until second 30 and phase 2 until second 60. A call raises the phase by one at
  // most.
  if (scoreDungeonData.currentTime < float(phase) * PhaseSeconds) return;
  ++phase;
  for (auto& buff : buffList)
    if (buff->phase == phase) GameScene::Strengthen(*enemyDungeonPlayer, buff->buffType, buff->buffVal);
  // If the last monsters are still being spawned, the phase and its buffs move on, but its own
  // monsters aren't called.
  if (!isSpawning) Run(SpawnMonster());
}

Task<> WorldBossLocalBattleinfo::SpawnMonster() {
  auto phase = Tables().WorldBossPhaseInfo.Find(&WorldBossPhaseInfoScript::BossType, bossType,
                                                [this](auto& row) { return row.phase == scoreDungeonData.phase; });
  if (!phase) co_return;
  // Holds isSpawning while the monsters are on their way, so Fight starts no second call. A phase
  // without a row has left before this.
  GameScene::Busy busy(isSpawning);
  auto monsters = GameScene::MonstersOf(
      Tables().WorldBossPhaseMonster.All(&WorldBossPhaseMonsterScript::MonsterGroup, phase->MonsterGroup));
  co_await GameScene::Reinforce(enemyDungeonPlayer, std::move(monsters), enemyDungeonPlayer->Position() + SpawnOffset);
}
