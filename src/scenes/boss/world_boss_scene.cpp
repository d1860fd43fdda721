// The world boss: the player's party adds its damage to that of everybody else.
#include "core/notices.hpp"
#include "model/popups/bosses.hpp"
#include "scenes/battle/spawning.hpp"
#include "scenes/boss/boss_scene.hpp"
#include "scenes/boss/world_boss_rules.hpp"
#include "state/bosses/world_boss.hpp"
#include "state/user_info.hpp"

using Defines::WorldBossDungeonType;

class WorldBossLocalSceneInit final : public BossSceneBase {
 public:
  WorldBossLocalSceneInit() : BossSceneBase(Modes::worldBoss) {}
  // The player chooses a boss again; from there a way leads home, too.
  void Leave() override {
    OpenOrGoHome(Define::EPOPUP_TYPE::PopupWorldBossDungeonUI);
    GiveUp();
  }

 private:
  // Sets bossType, on which the rest of the scene depends, so it has to run before BuildBattle.
  // The main boss has a map of its own; the others share one.
  Fight Choice() override {
    auto& chosen = Chosen<WorldBossFight>.value();
    bossType = chosen.boss;
    return {bossType == DataManager::MainWorldBoss ? "dungeon_worldbossdungeon02" : "dungeon_worldbossdungeon01",
            chosen.party};
  }

  Task<> BuildBattle() override {
    // Checked before anything is built, since the spawn and the rules below read the row directly.
    auto monsterInfo = DataManager::GetWorldBossInfoScript(bossType);
    if (!monsterInfo) throw std::runtime_error(fmt::format("there is no world boss {}", int(bossType)));
    auto& rules = MakeRules<WorldBossLocalBattleinfo>("WorldBossLocalBattleinfo");
    co_await BuildSides();
    co_await SpawnBoss(GameScene::Monster(monsterInfo->bossUnitID, monsterInfo->monsterLevel, monsterInfo->skillLevel,
                                          0, monsterInfo->accountStatGrade));
    // The boss has to stand in the enemy side already, because Init looks there for the units
    // whose damage counts. The sides join only when the rules know them.
    rules.Init(startPosition->node().WorldPosition(), *localPlayer, *enemyPlayer, monsterInfo, Buffs(),
               Sections(*monsterInfo));
    JoinSides({localPlayer, enemyPlayer});
  }
  // A boss without a buff row gets an empty list; its phases still change, but bring no buffs.
  WorldBossLocalBattleinfo::Buffs Buffs() const {
    auto buffs = Tables().WorldBossBuff.Find(&WorldBossBuffScript::BossType, bossType);
    return buffs ? Tables().WorldBossBuffGroup.All(&WorldBossBuffGroupScript::BuffGroup, buffs->BuffGroup)
                 : WorldBossLocalBattleinfo::Buffs::Empty();
  }
  // Those that everybody's damage has reached.
  WorldBossLocalBattleinfo::Sections Sections(const WorldBossInfoScript& boss) const {
    // The share of the boss's hit points that has been dealt, worked out in doubles so that the
    // fraction isn't lost. 600 of 1000 give 0.6: a section at 0.5 is reached, one at 0.7 isn't.
    // More damage than the boss has hit points still counts as 1.
    double dealt = double(ZKUserInfo::my.worldBossDungeonInfo->GetWorldBossDungeonDeal(bossType)) / double(boss.maxHP);
    return Tables().WorldBossSectionReward.All(&WorldBossSectionRewardScript::BossType, bossType,
                                               [=](auto& row) { return double(row.sectionHP) <= std::min(1., dealt); });
  }

  // Sends nothing to the server. The popup gets the party, the boss and the score, and the request
  // goes out only when the player has chosen there whether to record it.
  Task<> Report() override {
    auto result = New<PBWorldBossDungeonResult>();
    result->partyType = partyInfo->PartyID;
    result->bossType = bossType;
    result->score = dynamic_cast<BossBattleInfo&>(*BattleInfo).scoreDungeonData.score;
    Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupWorldBossDungeonResult, result);
    co_return;
  }

  WorldBossDungeonType bossType{};
};

static const Registered<WorldBossLocalSceneInit> registered("WorldBossLocalSceneInit");
