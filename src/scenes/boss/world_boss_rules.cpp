#include "scenes/boss/world_boss_rules.hpp"

#include "scenes/battle/spawning.hpp"
#include "state/content_state.hpp"

namespace {

constexpr float FightSeconds = 120, PhaseSeconds = 30;
constexpr int BossGrade = 3;
constexpr Vec3 SpawnOffset{4, 0, 0};
constexpr auto MainBoss = Defines::WorldBossDungeonType::Tolvak;

void Strengthen(DungeonPlayerInfo& side, int buffType, int value) {
  if (buffType <= 0) return;
  for (auto& unit : UnitList(side.listUnit))
    if (unit) unit->SetDirectBuff({EBUFF_TYPE(buffType)}, float(value), Unlimited, nullptr, EUNIT_STATE::TEMP1, EBUFF_CONDITION::NORMAL);
}

}  // namespace

void WorldBossLocalBattleinfo::Init(Vec3 start, DungeonPlayerInfo& own, DungeonPlayerInfo& enemy, Ref<WorldBossInfoScript> boss, Buffs buffs,
                                    Sections sections) {
  BossBattleInfo::Init(start, own, enemy, FightSeconds);
  dungeonScript = boss;
  bossType = boss->BossType;
  buffList = std::move(buffs);
  sectionBuff = std::move(sections);
  if (bossType == MainBoss)
    clearbuffList = Tables().WorldBossInfo.All([](auto& row) { return row.BossType != MainBoss && DataManagerExtension::IsWorldBossDie(row); });
  for (auto& unit : enemy.listUnit) if (unit && unit->MonsterGrade() >= BossGrade) CountDamage(*unit);
}

void WorldBossLocalBattleinfo::Begin() {
  Strengthen(*player, dungeonScript->buffType, dungeonScript->buffVal);
  for (auto& beaten : clearbuffList) Strengthen(*player, beaten->clearBuff, beaten->clearBuffVal);
  for (auto& section : sectionBuff) Strengthen(*enemyDungeonPlayer, section->buffType, section->buffVal);
}

void WorldBossLocalBattleinfo::Fight(float) {
  auto& phase = scoreDungeonData.phase;
  if (scoreDungeonData.currentTime < float(phase) * PhaseSeconds) return;
  ++phase;
  for (auto& buff : buffList) if (buff->phase == phase) Strengthen(*enemyDungeonPlayer, buff->buffType, buff->buffVal);
  if (!isSpawning) Run(SpawnMonster());
}

Task<> WorldBossLocalBattleinfo::SpawnMonster() {
  auto phase = Tables().WorldBossPhaseInfo.Find(&WorldBossPhaseInfoScript::BossType, bossType,
                                                [this](auto& row) { return row.phase == scoreDungeonData.phase; });
  if (!phase) co_return;
  GameScene::Busy busy(isSpawning);
  auto& side = *enemyDungeonPlayer;
  UnitList monsters;
  for (auto& row : Tables().WorldBossPhaseMonster.All(&WorldBossPhaseMonsterScript::MonsterGroup, phase->MonsterGroup)) {
    auto at = side.TryGetFormationPositionWithoutLeader(row->MonsterIdx, side.Position(), false) + SpawnOffset;
    auto data = GameScene::Monster(row->MonsterID, row->MonsterLevel, row->skillLevel, row->awaken, row->AccountStatGrade);
    auto unit = co_await GameScene::SpawnUnit(&side, at, false, data, row->MonsterIdx);
    if (!unit) continue;
    monsters.push_back(unit);
    side.AddUnitObject(*unit);
  }
  side.SetFormation(monsters, side.Position() + SpawnOffset, true);
}
