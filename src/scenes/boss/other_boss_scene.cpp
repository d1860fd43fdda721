// A boss that one player has opened: whoever knows of it takes some of its hit points, until none are left.
#include "core/notices.hpp"
#include "scenes/battle/spawning.hpp"
#include "scenes/boss/boss_rules.hpp"
#include "scenes/boss/boss_scene.hpp"
#include "state/bosses/other_boss.hpp"
#include "state/server_events.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"

using Defines::ConstDefType;

namespace {

class OtherWorldBossLocalBattleinfo final : public BossBattleInfo {
 public:
  // Who has fought it before scores more.
  void Init(Vec3 start, DungeonPlayerInfo& own, DungeonPlayerInfo& enemy, std::int64_t playCount) {
    constexpr float Usual = 60, InTheEvent = 90;
    BossBattleInfo::Init(
        start, own, enemy,
        ZKUserInfo::CheckClientCustomTimeEvent(Define::ClientCustomTimeEventType::Client4) ? InTheEvent : Usual);
    // Both constants count in hundredths: with a rate of 20, a plus of 5 and 3 earlier fights, the
    // score rate becomes 0.2 + 1 + 0.15 = 1.35.
    auto more = DataManager::GetConstValue(ConstDefType::OtherWorldBossScoreRatePlus) * playCount;
    scoreDungeonData.scoreRate =
        float(DataManager::GetConstValue(ConstDefType::OtherWorldBossScoreRate)) * 0.01f + 1 + float(more) * 0.01f;
    endsWithBoss = true;
    // Counts only units that are in the list by now, so the boss has to be spawned before Init
    // runs. Slots can be empty.
    for (auto& unit : enemy.listUnit) if (unit) CountDamage(*unit);
  }
  Shown Show() const override { return {.rate = *scoreDungeonData.scoreRate}; }
};

class OtherWorldBossLocalSceneInit final : public BossSceneBase {
 public:
  OtherWorldBossLocalSceneInit() : BossSceneBase(Modes::otherBoss) {}
  // The player chooses a boss again; from there a way leads home, too.
  void Leave() override {
    OpenOrGoHome(Define::EPOPUP_TYPE::PopupOtherBossSelectUI);
    GiveUp();
  }

 private:
  static OtherBossInfo& Bosses() { return *ZKUserInfo::my.otherBossInfo; }

  // Has to run before the battle is built: BuildBattle and PlayCount read otherBoss_ without
  // asking again whether it is there. The map's number is one above the boss's value, so value 0
  // loads OtherDungeon1.
  Fight Choice() override {
    otherBoss_ = Bosses().GetDungeonData();
    if (!otherBoss_) throw std::runtime_error("nobody knows of this boss any more");
    return {fmt::format("OtherDungeon{}", int(otherBoss_->otherBoss) + 1),
            OtherBossInfo::GetOtherBossPartyType(otherBoss_->otherBoss)};
  }
  Task<> BuildBattle() override {
    // Looked up before anything is built, so a boss or level without a row ends the loading here.
    auto row = DataManager::GetOtherBossInfo(otherBoss_->otherBoss, otherBoss_->dungeonLevel);
    if (!row)
      throw std::runtime_error(
          fmt::format("there is no boss {} of level {}", int(otherBoss_->otherBoss), otherBoss_->dungeonLevel));
    auto& rules = MakeRules<OtherWorldBossLocalBattleinfo>("OtherWorldBossLocalBattleinfo");
    co_await BuildSides();
    co_await SpawnBoss(
        GameScene::Monster(row->bossUnitID, row->monsterLevel, row->skillLevel, 0, row->accountStatGrade));
    // Init reads the start position and both sides, and counts the boss's damage, so it follows
    // BuildSides and SpawnBoss.
    rules.Init(startPosition->node().WorldPosition(), *localPlayer, *enemyPlayer, PlayCount());
    JoinSides({localPlayer, enemyPlayer});
    // The boss goes on from what all earlier fights have left: with 1000 hit points in the row and
    // 300 dealt so far, it starts at 700 of 1000.
    for (auto& unit : enemyPlayer->listUnit)
      if (unit) GameScene::SetHitPoints(*unit, row->maxHP, row->maxHP - otherBoss_->totalBossDeal);
  }
  // Looks for the player's own entry in the ranking of this very boss, named by who opened it and
  // its count. Without an entry it is 0, and Init adds no plus to the score rate.
  std::int64_t PlayCount() const {
    for (auto& attacker : Bosses().GetuserRankingData(otherBoss_->openAccountID, otherBoss_->bossCreateCount))
      if (attacker->accountID == ZKUserInfo::GetAccountID()) return attacker->playCount;
    return 0;
  }
  Task<> Report() override {
    // The score is first written into the chosen fight and sent from there, together with the two
    // values that name the boss.
    auto& fight = Chosen<OtherBossFight>.value();
    fight.score = dynamic_cast<BossBattleInfo&>(*BattleInfo).scoreDungeonData.score;
    co_await ReportEnd(
        EndOtherWorldBossReq(true, partyInfo->PartyID, fight.openAccountID, fight.bossCreateCount, fight.score));
  }
  Ref<OtherBossDungeonInfo> otherBoss_;
};

}  // namespace
static const Registered<OtherWorldBossLocalSceneInit> registered("OtherWorldBossLocalSceneInit");
