/*
 * Takes the raid through Walk, Boss, WalkIn and Fight, never backwards. Begin has to come before
 * the first FrameMove, since it finds the portal and keeps the enemy side. GoThrough starts
 * SpawnBoss, a coroutine that outlasts the frame and sets WalkIn itself when the monsters have
 * joined. The clock runs only in Fight, where it sets off the moments and in the end closes the
 * battle.
 */
#include "scenes/raid/raid_rules.hpp"

#include "battle/map/places.hpp"
#include "battle/unit/boss.hpp"
#include "scenes/battle/spawning.hpp"
#include "scenes/story/portals.hpp"

void TutorialBossRaidRuleInfo::SetTimes(const std::vector<int>& seconds) {
  // A short list leaves the rest as it was: {10, 20} changes two moments only. A fifth number is
  // the end, and further ones are ignored.
  for (std::size_t i = 0; i < seconds.size() && i <= moments_.size(); ++i)
    (i < moments_.size() ? moments_[i].at : endtime_) = float(seconds[i]);
}
void TutorialBossRaidRuleInfo::Begin(DungeonPlayerInfo& enemies) {
  enemies_ = &enemies;
  portal_ = Scene::FindFirst<ReadyPortalTrigger>(Hidden::Include);
  if (!portal_) throw std::runtime_error("the map of the raid has no portal");
}

BaseTrigger* TutorialBossRaidRuleInfo::GetNextTrigger() const {
  return phase_ == Phase::Walk ? portal_.get() : nullptr;
}
bool TutorialBossRaidRuleInfo::IsEndCondition() const {
  // Before this the enemies are still being brought in, so their side can't tell whether it is
  // beaten.
  if (phase_ < Phase::WalkIn) return false;
  bool beaten = boss_ ? boss_->IsDie() : enemies_->IsAllDie();
  return IsRealPlayerTeamDie() || beaten || time_ >= endtime_;
}

void TutorialBossRaidRuleInfo::FrameMove(float delta) {
  DungeonBattleInfo::FrameMove(delta);
  if (IsBattleEnd()) return;
  switch (phase_) {
    case Phase::Walk:
      if (portal_->overlap) GoThrough();
      return;
    case Phase::Boss: return;                // comes
    case Phase::WalkIn:
      if (walkIn_.Step(*this, delta, 0.5f)) phase_ = Phase::Fight;
      return;
    case Phase::Fight: return Fight(delta);
  }
}

void TutorialBossRaidRuleInfo::GoThrough() {
  // Set before anything else, or a portal still overlapped on the next frame would start a second
  // SpawnBoss.
  phase_ = Phase::Boss;
  for (auto& side : listPlayer) if (!side->IsMonster) side->SetPosition(portal_->exitPosition);
  if (gameData->Agent) gameData->Agent->ForcedPositionUpdate();
  Run(SpawnBoss());
}
Task<> TutorialBossRaidRuleInfo::SpawnBoss() {
  for (auto* point : Scene::FindAll<MultiMonsterSpawnPoint>(Hidden::Include)) {
    auto place = point->node().WorldPosition();
    enemies_->SetPosition(place);
    // A copy, because the coroutine is suspended inside this loop and the list might change
    // meanwhile.
    for (auto& monster : std::vector(point->listMonster.value))
      if (auto unit =
              co_await GameScene::SpawnUnit(enemies_, place, true, GameScene::Monster(monster.unitID, 1, 0, 0, 0), 0)) {
        enemies_->AddUnitObject(*unit);
        boss_ = dynamic_cast<BossUnitLogic*>(unit.get());
      }
  }
  co_await Until([this] { return enemies_->addUnit.empty(); });  // they have joined
  auto* party = GetLocalPlayer();
  SetBattle(false, true);
  walkIn_.Begin(*this, {{party, party->Position(), false}, {enemies_, enemies_->Position(), true}});
  phase_ = Phase::WalkIn;
}

void TutorialBossRaidRuleInfo::Fight(float delta) {
  time_ += delta;
  // Goes by place in the array, not by time; done is set as a moment falls due, so a long frame
  // can set off several, but none twice.
  for (auto& moment : moments_)
    if (time_ >= moment.at && !std::exchange(moment.done, true)) (this->*moment.happens)();
  if (!moments_[0].done) return;
  GetLocalPlayer()->ReleaseArrived();
}
void TutorialBossRaidRuleInfo::CallFriend() { GetLocalPlayer()->JoinWaitUnit(); }
void TutorialBossRaidRuleInfo::ChangeLeader() {
  if (auto* leader = GetLocalPlayer()->GetLeader()) leader->skills.UseMetamorphosis();
}
void TutorialBossRaidRuleInfo::ChangeFriend() {
  // If he is absent or dead the moment passes unused, as it is already marked done.
  if (auto* unit = GetLocalPlayer()->GetUnitFromID(Mirelo); unit && !unit->IsDie()) unit->skills.UseMetamorphosis();
}

static const Registered<TutorialBossRaidRuleInfo> registered("TutorialBossRaidRuleInfo");
