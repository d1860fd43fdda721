// The trials of the four other bosses: wave after wave, each one boss. What is left of the last one stays for the next
// run.
#include "battle/pool_manager.hpp"
#include "core/notices.hpp"
#include "model/popups/bosses.hpp"
#include "scenes/battle/spawning.hpp"
#include "scenes/boss/boss_rules.hpp"
#include "scenes/boss/boss_scene.hpp"
#include "state/bosses/other_boss_score.hpp"
#include "state/chosen.hpp"
#include "state/user_info.hpp"

namespace {

using Wave = OtherTrialBossInfoScript;

// The run's shared record: the rules keep bossHP up to date in it during the fight, and Report
// adds the waves at the end.
OtherScoreFight& Fought() { return Chosen<OtherScoreFight>.value(); }
UnitBaseData BossOf(const Wave& wave) {
  return GameScene::Monster(wave.bossUnitID, wave.monsterLevel, wave.skillLevel, wave.awaken, wave.accountStatGrade);
}

// Leads one run through its waves. Init sets up the first, and Follow ties its boss's hit points
// to the record. When that boss falls, NextWave spawns another and calls Follow again, until no
// wave is left.
class OtherBossTrialDungeonLocalBattleInfo final : public BossBattleInfo {
 public:
  int clearWave = 0;                         // of this run
  int CurrentWave() const { return waves_[now_]->wave; }

  void Init(Vec3 start, DungeonPlayerInfo& own, DungeonPlayerInfo& enemy, float seconds, List<Ref<Wave>> waves) {
    waves_ = std::move(waves);
    BossBattleInfo::Init(start, own, enemy, seconds, {.halfGap = 3, .forward = 0});
    // Remembered because the side moves while it fights; NextWave puts it back here before it
    // spawns the next boss.
    place_ = enemy.Position();
    endsWithBoss = true;
    enemy.OnMonsterKill.Subscribe(this, [this](UnitLogic& fallen) {
      // Only the fall of the present boss ends a wave, not that of another unit on its side.
      if (&fallen != boss.get()) return;
      // Taken before NextWave moves now_ on, so it names the wave that has just been won.
      clearWave = CurrentWave();
      Fought().bossHP = 0;                    // the next one is whole
      Run(NextWave());
    });
  }
  // 0 or less stands for a whole boss. With a maxHP of 5000, 1200 starts him at 1200, and 0 at
  // 5000.
  void Follow(std::int64_t hitPoints) {      // of the wave's boss, who has joined
    GameScene::SetHitPoints(*boss, waves_[now_]->maxHP, hitPoints > 0 ? hitPoints : waves_[now_]->maxHP);
    // Recorded at once, so the value is right even if he isn't hit at all.
    Fought().bossHP = boss->hp;
    // The change is added to hp to get what will be left: 300 and -100 give 200, while 300 and
    // -400 are held at 1. The kill handler in Init then writes the 0 of a beaten boss. The
    // captured unit keeps a late event of an earlier boss from changing the record of the present
    // one.
    boss->OnDamageEvent.Subscribe(this, [this, unit = boss](std::int64_t change) {
      // Who falls as the run ends isn't beaten yet, and with 0 left he would be whole again.
      if (unit && unit == boss && !unit->IsDie()) Fought().bossHP = std::max<std::int64_t>(1, unit->hp + change);
    });
  }
  // The waves are sorted, so the last in the list has the highest number.
  Shown Show() const override { return {.wave = CurrentWave(), .waves = waves_.back()->wave, .scored = false}; }

 private:
  // A fallen boss isn't enough: between two waves he lies dead too, and the run has to go on.
  // NextWave sets the flag once no wave is left.
  bool IsBeaten() const override { return allFallen_; }
  // Asked after the waits in NextWave, since the run can end or the scene change while it sleeps.
  bool Over() const { return IsOver() || Managers::Scene().MoveScene(); }

  Task<> NextWave() {
    constexpr float Rest = 0.2f;
    co_await Seconds(1);
    if (Over()) co_return;
    if (now_ + 1 == waves_.size()) {
      allFallen_ = true;
      co_return;
    }
    enemyDungeonPlayer->DieListNotContain({});
    // Effects and shots of the finished wave go before the next boss stands in their way.
    Managers::Pool().ClearParticlePool();
    player->ClearProjectilePool();
    enemyDungeonPlayer->ClearProjectilePool();
    enemyDungeonPlayer->node().SetWorldPosition(place_);
    constexpr int Middle = 4;
    // Spawned from the next row while now_ still points at the old one. If the spawn fails or the
    // run ends meanwhile, CurrentWave goes on naming the wave that was really fought.
    auto next = co_await GameScene::SpawnUnit(enemyDungeonPlayer, place_, true, BossOf(*waves_[now_ + 1]), Middle);
    if (!next || Over()) co_return;
    ++now_;
    boss = next;
    enemyDungeonPlayer->Init({next});
    // The battle rests while the sides are sorted and made ready, and goes on at the end of this
    // method.
    SetBattle(false, false);
    onBattleStart.Fire(EBATTLE_EVENT::SORT);
    co_await Seconds(Rest);
    if (Over()) co_return;
    player->Entry();                         // everybody is fresh, and in his place
    enemyDungeonPlayer->Entry();
    // The new boss starts whole, whatever the run's first boss had left.
    Follow(0);
    if (characterManager) characterManager->RefreshParty();
    SetBattle(true, false);
  }

  // Sorted by wave and never empty, as BuildBattle sees to both; CurrentWave and Show rely on it.
  List<Ref<Wave>> waves_;                    // from the first that wasn't cleared yet
  std::size_t now_ = 0;
  Vec3 place_;
  bool allFallen_ = false;
};

class OtherBossTrialDungeonLocalSceneInit final : public BossSceneBase {
 public:
  OtherBossTrialDungeonLocalSceneInit() : BossSceneBase(Modes::otherBossTrial) {}
  void Leave() override {                    // to the trials, which lead home, too
    OpenOrGoHome(Define::EPOPUP_TYPE::PopupOtherBossTrialSelectUI);
    GiveUp();
  }

 private:
  // To be used only after BuildBattle has made the rules; with rules of another type the cast
  // throws.
  OtherBossTrialDungeonLocalBattleInfo& Rules() const {
    return dynamic_cast<OtherBossTrialDungeonLocalBattleInfo&>(*BattleInfo);
  }

  Fight Choice() override { return {fmt::format("OtherBossTrial_{:02}", int(Fought().bossType)), Fought().partyType}; }
  Task<> BuildBattle() override {
    auto type = Fought().bossType;
    auto& record = *ZKUserInfo::my.otherBossScoreInfo;
    // Waves cleared in earlier runs are left out: with 3 cleared out of 5, this run has waves 4
    // and 5.
    auto waves = DataManager::GetOtherTrialBossInfos().All(
        &Wave::otherBossType, type, [&](auto& row) { return row.wave > record.GetClearWave(type); });
    // The first entry is spawned first, and the last one is taken for the final wave.
    std::ranges::stable_sort(waves, {}, [](auto& row) { return row->wave; });
    dungeon_ = DataManager::GetOtherTrialDungeonInfos().Find(&OtherTrialDungeonInfoScript::otherBossType, type);
    if (!dungeon_ || waves.empty()) throw std::runtime_error(fmt::format("trial {} has no wave left", int(type)));
    auto& rules = MakeRules<OtherBossTrialDungeonLocalBattleInfo>("OtherBossTrialDungeonLocalBattleinfo");
    co_await BuildSides();
    co_await SpawnBoss(BossOf(*waves[0]));
    rules.Init(startPosition->node().WorldPosition(), *localPlayer, *enemyPlayer, float(dungeon_->playTime), waves);
    JoinSides({localPlayer, enemyPlayer});
    // Has to follow JoinSides, as the boss must have joined by then. The record holds what an
    // earlier run left of him.
    rules.Follow(record.GetOtherBossHP(type));
  }
  Task<> Report() override {
    // bossHP needs no step here, as the rules have written it with each hit.
    Fought().curWave = Rules().CurrentWave();
    Fought().clearWave = Rules().clearWave;
    auto result = New<PBOtherBossTrialDungeonResult>();
    result->titleID = dungeon_->titleID;
    Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupOtherBossTrialDungeonResult, result);
    co_return;
  }
  Ref<OtherTrialDungeonInfoScript> dungeon_;
};

}  // namespace
static const Registered<OtherBossTrialDungeonLocalSceneInit> registered("OtherBossTrialDungeonLocalSceneInit");
