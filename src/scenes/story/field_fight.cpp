// Monsters wait somewhere on the map. When the party's leader walks up to them, both sides take their places and fight;
// then the party goes on exploring.
#include "battle/map/mission.hpp"
#include "battle/presentation/camera.hpp"
#include "battle/rules.hpp"
#include "scenes/battle/agent.hpp"
#include "scenes/battle/spawning.hpp"
#include "scenes/battle/walk_in.hpp"
#include "state/dungeons/monsters.hpp"

namespace {

constexpr float CameraSeconds = 2, RestBeforeFight = 0.5f;

// Load places the monsters, Enter begins the fight once, UpdateEvent drives it on each frame, and
// End undoes what Enter has set up. isJoin parts waiting from fighting, isDone the fight from what
// comes after.
class FieldFight final : public MonsterTrigger {
 public:
  Setting<int> monsterGroupID{this, "monsterGroupID"};
  Setting<bool> isLeftDirection{this, "isLeftDirection"};      // the monsters stand at the left
  // How far from here the places are where the sides fight, and where the monsters wait
  Setting<float> moveOffset{this, "moveOffset", 3}, spawnOffset{this, "spawnOffset", 5};
  Setting<float> battleSequenceTimer{this, "battleSequenceTimer", 5};  // the longest walk-in
  Setting<int> requireMonsterKill{this, "requireMonsterKill"};  // before the time is over; else the party falls

  Task<> Load() override;
  void Enter(UnitLogic& unit) override;
  // Zero until Load has built the side, and for good if the trigger was done before loading.
  int GetCurrentEventProgress() const override { return enemyDeck_ ? enemyDeck_->dieCount : 0; }
  int GetMaxEventProgress() const override { return int(monsters_.size()); }

 private:
  Task<> SpawnMonster();
  void UpdateEvent(float delta);
  void RunOut(float delta);
  void End();
  DungeonBattleInfo& Rules() const { return *gameData->BattleInfo; }
  // The cast is to a reference, so another kind of agent throws std::bad_cast.
  ControlAdventureAgent& Agent() const { return dynamic_cast<ControlAdventureAgent&>(*gameData->Agent); }

  SideRef enemyDeck_, party_;
  GameScene::MonsterRows monsters_;
  WalkIn walkIn_;
  bool over_ = false;                        // the time is
};

// Waiting -------------------------------------------------------------------------------------------

Task<> FieldFight::Load() {
  // A finished trigger builds no side and subscribes to nothing, so the code that uses enemyDeck_
  // each frame never runs for it.
  if (isDone) co_return;
  monsters_ = GameScene::MonstersOf(DataManager::GetMonsterSpawnData(monsterGroupID));
  enemyDeck_ = &GameScene::BuildMonsterSide(Managers::Scene().CurrentScene(), {});
  enemyDeck_->node().SetParent(&node(), false);
  // Measured from the trigger, its parent: with the default offset the monsters wait at x = -5 if
  // they stand at the left, otherwise at 5.
  enemyDeck_->node().position = {isLeftDirection ? -spawnOffset : spawnOffset, 0, 0};
  co_await SpawnMonster();
  gameData->DungeonState().OnStateObservable().Watch(this, [this](EDUNGEON_STATE state) {
    // The waiting monsters are hidden while an event plays and come back with the next state. Once
    // the fight is done their node is left alone.
    if (!isDone) enemyDeck_->node().SetActive(state != EDUNGEON_STATE::EVENT);
  });
  gameData->OnFrameMove.Subscribe(this, [this](float delta) { UpdateEvent(delta); });
}

Task<> FieldFight::SpawnMonster() {
  UnitList units;
  for (auto& monster : monsters_) {
    auto unit =
        co_await GameScene::SpawnUnit(enemyDeck_, node().WorldPosition(), !isLeftDirection, monster.unit, monster.slot);
    // Each row enters the party data even if no unit came of it; Init gets only the units that
    // did.
    enemyDeck_->playerData.partyData.push_back({monster.slot, monster.unit.unitID});
    if (unit) units.push_back(unit);
  }
  enemyDeck_->Init(units);
  enemyDeck_->Entry();
}

// The fight -----------------------------------------------------------------------------------------

void FieldFight::Enter(UnitLogic& unit) {
  // Only the local leader starts the fight, and isJoin keeps a second entry from joining the
  // monsters again.
  if (isDone || isJoin || !IsLocalLeader(unit)) return;
  isJoin = true;
  party_ = unit.owner;
  Rules().JoinPlayer(enemyDeck_.get());
  Notice(false);
  auto place = node().WorldPosition();
  // Party and monsters stand at equal distances on opposite sides of the trigger. With the trigger
  // at x = 10, an offset of 3 and monsters at the right, the party goes to 7 and the monsters to
  // 13.
  Vec3 toParty{isLeftDirection ? moveOffset : -moveOffset, 0, 0};
  walkIn_.Begin(Rules(), {{party_, place + toParty, isLeftDirection}, {enemyDeck_, place - toParty, !isLeftDirection}},
                battleSequenceTimer);
  gameData->CameraExntension->SetBattleZone(CameraSeconds);
  Agent().SetBattleZone(&node());
  onBattleStart.Fire(EBATTLE_EVENT::SORT);
}

void FieldFight::UpdateEvent(float delta) {
  if (isDone || !isJoin) return;
  switch (Rules().battleStat.Get()) {
    case EBATTLE_STATE::SORT:
      if (walkIn_.Step(Rules(), delta, RestBeforeFight)) onBattleStart.Fire(EBATTLE_EVENT::START);
      return;
    case EBATTLE_STATE::BATTLE:
      // Time runs only in BATTLE, so the walk-in costs none of it. over_ lets the end of the time
      // take effect once, though the fight may last some frames longer.
      if (useTimeOut && !over_) RunOut(delta);
      if (enemyDeck_->IsAllDie()) End();
      return;
    default: return;
  }
}
void FieldFight::RunOut(float delta) {
  timeOut = timeOut - delta;
  if (timeOut > 0) return;
  over_ = true;
  // If 3 kills are required, 2 at the end of the time make the party fall, while 3 remove the
  // remaining monsters. The default of 0 can't be missed, so then the monsters go.
  if (enemyDeck_->dieCount < requireMonsterKill) party_->SetDie();
  else enemyDeck_->RemoveAll();
}

void FieldFight::End() {
  // Done comes before the END event, so whoever hears that event finds the trigger already done.
  // The steps between release the camera, the agent and the rules from this fight.
  Done();
  gameData->CameraExntension->ClearBattleZone();
  Rules().LeavePlayer(*enemyDeck_);
  Rules().MoveLockRelease();
  Rules().SetBattle(false, true);
  Rules().notices.ClearParticle();
  Agent().SetBattleZone(nullptr);
  onBattleStart.Fire(EBATTLE_EVENT::END);
}

// Registered under the name of its base class, not its own; objects that are looked up by this
// name get a FieldFight.
const Registered<FieldFight> registered("MonsterTrigger");

}  // namespace
