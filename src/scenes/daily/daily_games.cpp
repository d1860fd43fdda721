/*
 * Runs the daily dungeon games on a shared base that keeps the clock, the monster groups and the
 * rules of the battle. Begin has to finish before the first Step, because it fills these and sets
 * up the crown, the posts or the man to defend. Where a game has its own Step, the base step comes
 * first in it: monsters are called and sides switched in or out of battle before the game itself
 * moves on. Judge changes nothing; it reads what is left.
 */
#include "scenes/daily/daily_games.hpp"

#include "core/managers.hpp"

namespace {

// Height is left out: (0, 9, 0) and (3, 0, 4) are 5 apart.
float Apart(Vec3 a, Vec3 b) { return Vec2{a.x - b.x, a.z - b.z}.Length(); }
bool Lives(const UnitRef& unit) { return unit && !unit->IsDie(); }

}  // namespace

// What they share --------------------------------------------------------------------------------------

Task<> DailyGame::Begin(IGameData& scene, SideRef enemies, MonsterGroups groups) {
  rules = scene.BattleInfo;
  enemies_ = enemies;
  groups_ = std::move(groups);
  for (auto* call : Scene::FindAll<MonsterCall>()) calls_.push_back(call);
  co_return;
}
void DailyGame::Step(float delta) {
  time_ += delta;
  for (auto& call : calls_)
    if (!call->done && time_ >= call->seconds) {
      // Marked before the monsters are sent for, so the next frame can't call them again. A long
      // frame may call several: from 9 s to 13 s, those at 10 and 12 both come.
      call->done = true;
      Run(GameScene::Reinforce(enemies_, groups_[call->group], call->node().WorldPosition()));
    }
  LetFight();
}
// A side fights while its enemies are near; then the party goes on.
void DailyGame::LetFight() {
  constexpr float Near = 5;
  auto& sides = rules->listPlayer;
  auto meets = [&](DungeonPlayerInfo& side, UnitLogic& unit) {
    return std::ranges::any_of(sides, [&](auto& other) {
      return other->TeamIndex() != side.TeamIndex() && std::ranges::any_of(other->listUnit, [&](auto& enemy) {
               return Lives(enemy) && Apart(unit.Position(), enemy->Position()) < Near;
             });
    });
  };
  for (auto& side : sides) {
    // Monsters that hunt fight at any distance; the others need a living enemy within Near.
    bool fights = (side->IsMonster && MonstersHunt()) ||
                  std::ranges::any_of(side->listUnit, [&](auto& unit) { return Lives(unit) && meets(*side, *unit); });
    // Nothing more happens unless the answer has changed, so a side that fights on keeps its
    // states and targets.
    if (std::exchange(side->autoData.battle, fights) == fights) continue;
    if (fights) side->SetIdle();
    else
      for (auto& unit : UnitList(side->listUnit))
        if (Lives(unit)) unit->SetState(EUNIT_STATE::IDLE), unit->aggro.SetAggroTarget(nullptr);
  }
}
bool DailyGame::AllCalled() const {
  // True at once when the map has no calls.
  return std::ranges::all_of(calls_, [](auto& call) { return call->done; });
}
UnitLogic* DailyGame::Leader() const {
  auto* party = rules ? rules->GetLocalPlayer() : nullptr;
  auto* leader = party ? party->GetLeader() : nullptr;
  return leader && !leader->IsDie() ? leader : nullptr;
}
bool DailyGame::LeaderIsAt(const Node& place, float reach) const {
  auto* leader = Leader();
  return leader && Apart(leader->Position(), place.WorldPosition()) < reach;
}
Task<SideRef> DailyGame::Camp(Vec3 place, GameScene::MonsterRows units, bool helps) {
  SideRef side = &GameScene::BuildMonsterSide(Managers::Scene().CurrentScene(), place);
  if (helps) {                               // known before they come: it colours them
    side->IsMonster = false;
    side->playerData.playerIndex = 0;
  }
  UnitList members;
  for (auto& row : units) {
    auto unit = co_await GameScene::SpawnUnit(side, place, true, row.unit, row.slot);
    // A unit that didn't come is left out, so the side may end up empty. Callers that need its one
    // unit check for that.
    if (!unit) continue;
    members.push_back(unit);
    side->playerData.partyData.push_back({row.slot, row.unit.unitID});
  }
  side->Init(members);
  co_return side;
}

// The crown --------------------------------------------------------------------------------------------

Task<> DailyDungeonCrownRule::Begin(IGameData& scene, SideRef enemies, MonsterGroups groups) {
  co_await DailyGame::Begin(scene, enemies, std::move(groups));
  Drop(crown->WorldPosition());
}
void DailyDungeonCrownRule::Step(float delta) {
  DailyGame::Step(delta);
  Pass(delta);
  Conquer(delta);
  bool ours = crownOwner && crownOwner->owner && crownOwner->owner->isLocaPlayer;
  // With our holder the way leads to the conquest place, else to the other holder, or to the crown
  // on the ground.
  goal = ours ? conquest->WorldPosition() : crownOwner ? crownOwner->Position() : crownPosition;
}

void DailyDungeonCrownRule::Pass(float delta) {
  if (!crownOwner) {
    // The first living unit in reach takes it, by the order of sides and units, not by distance.
    for (auto& side : rules->listPlayer)
      for (auto& unit : UnitList(side->listUnit))
        if (Lives(unit) && Apart(unit->Position(), crownPosition) < 0.7f) return Give(*unit);
    return;
  }
  auto& holder = *crownOwner;
  // Damage under protection doesn't count, as the log is remembered once when it ends. With 500
  // then and a crownDropDamage of 100, 600 still keeps the crown and 601 loses it. Death loses it
  // even under protection.
  if ((protection_ -= delta) <= 0 && !hurtBefore_) hurtBefore_ = holder.defenseLog;
  bool beaten = hurtBefore_ && *hurtBefore_ - holder.defenseLog > crownDropDamage;
  if (!beaten && !holder.IsDie()) return;
  if (Lives(holder.lastAttacker)) Give(*holder.lastAttacker);
  else Drop(holder.Position());
}
void DailyDungeonCrownRule::Give(UnitLogic& unit) {
  crownOwner = &unit;
  protection_ = 2;
  hurtBefore_.reset();
  crown->SetActive(false);
}
void DailyDungeonCrownRule::Drop(Vec3 place) {
  crownOwner = {};
  crownPosition = place;
  crown->position = place;
  crown->SetActive(true);
}

void DailyDungeonCrownRule::Conquer(float delta) {
  // The setting itself is the countdown; until it is used up, neither the percentage nor the timer
  // moves.
  activateTime = activateTime - delta;
  if (activateTime > 0 || percent_ >= 100) return;
  // Our side must hold the crown and the leader must stand there, but he needn't be the holder. At
  // 10 a second the place is won in 10 s, and 5 s away cost 10 percent at 2 a second. Standing
  // there sets the timer back to 0, so crownTimer limits one absence, not the whole game.
  if (crownOwner && crownOwner->owner && crownOwner->owner->isLocaPlayer && IsConquestOverlap()) {
    percent_ = std::min(100.f, percent_ + upSpeedPerSecond * delta);
    currentTimer_ = 0;
  } else {
    percent_ = std::max(0.f, percent_ - downSpeedPerSecond * delta);
    currentTimer_ = std::min<float>(crownTimer, currentTimer_ + delta);
  }
}

// The beast --------------------------------------------------------------------------------------------

Task<> DailyDungeonPelinraFlowerRule::Begin(IGameData& scene, SideRef enemies, MonsterGroups groups) {
  co_await DailyGame::Begin(scene, enemies, std::move(groups));
  for (auto* post : Scene::FindAll<PelinraPost>()) {
    post->guards = co_await Camp(post->node().WorldPosition(), groups_[post->group]);
    rules->JoinPlayer(post->guards.get());
    posts_.push_back(post);
  }
  // index_ follows this order and Progress takes the last post for the end, so the run goes by
  // rising x.
  std::ranges::stable_sort(posts_, {}, [](auto& post) { return post->node().WorldPosition().x; });
  side_ = co_await Camp(node().WorldPosition(), {{.unit = GameScene::Monster(unitID, level, 1, 0, 0)}});
  // Judge takes a missing beast for a dead one, so going on would win the game at once.
  if (side_->listUnit.empty()) throw std::runtime_error("there is no Pelinra");
  pelinra_ = side_->listUnit[0];
}

void DailyDungeonPelinraFlowerRule::Step(float delta) {
  constexpr float Notices = 7, Arrived = 0.5f;
  DailyGame::Step(delta);
  if (!joined_ && LeaderIsAt(node(), Notices)) {
    joined_ = true;
    rules->JoinPlayer(side_.get());
  }
  // This return also keeps index_ within posts_ for the lines below.
  if (AllFallen()) {
    endTimer_ += delta;
    return;
  }
  auto& post = *posts_[index_];
  pelinraPosition = post.node().WorldPosition();
  if (post.guards->IsAllDie()) {
    if (joined_ && Lives(pelinra_)) pelinra_->effects.SetDirectCCType(nullptr, CcType::STUN, post.PelinraStunTime, {});
    overlap = false;
    ++index_;
    return;
  }
  overlap = Lives(pelinra_) && Apart(pelinra_->Position(), pelinraPosition) < Arrived;
  if (overlap) TurnToGuards(post);
}
// Nobody wastes his strength on the beast while it is safe.
void DailyDungeonPelinraFlowerRule::TurnToGuards(const PelinraPost& post) {
  auto guard = std::ranges::find_if(post.guards->listUnit, Lives);
  if (guard == post.guards->listUnit.end()) return;
  // Units with another target keep it.
  for (auto& unit : UnitList(rules->GetLocalPlayer()->listUnit))
    if (Lives(unit) && unit->aggro.target == pelinra_) unit->aggro.SetAggroTarget(guard->get());
}
DailyGame::Outcome DailyDungeonPelinraFlowerRule::Judge() const {
  // Asked before the time, so a kill in the last moment still wins.
  if (!Lives(pelinra_)) return Outcome::Won;
  return endTimer_ > pelinraEndWaitTime ? Outcome::Lost : Outcome::Open;
}
float DailyDungeonPelinraFlowerRule::Progress(float x) const {
  if (posts_.empty()) return 0;
  float from = node().WorldPosition().x, to = posts_.back()->node().WorldPosition().x;
  // From 0 to 40, an x of 10 gives 0.25. Equal ends would divide by zero.
  return from == to ? 0 : std::clamp((x - from) / (to - from), 0.f, 1.f);
}

// The defence ------------------------------------------------------------------------------------------

Task<> DailyDungeonDefenseRule::Begin(IGameData& scene, SideRef enemies, MonsterGroups groups) {
  co_await DailyGame::Begin(scene, enemies, std::move(groups));
  auto side = co_await Camp(node().WorldPosition(), {{.unit = GameScene::Monster(unitID, level, 1, 0, 0)}}, true);
  if (side->listUnit.empty()) throw std::runtime_error("there is nobody to defend");
  owner_ = side->listUnit[0];
  rules->JoinPlayer(side.get());
}
DailyGame::Outcome DailyDungeonDefenseRule::Judge() const {
  if (!Lives(owner_)) return Outcome::Lost;
  // It is enough that the last group was called; it needn't be beaten.
  return AllCalled() || time_ > defenseTime ? Outcome::Won : Outcome::Open;
}

static const Registered<MonsterCall> call("MonsterCall");
static const Registered<PelinraPost> post("PelinraPost");
static const Registered<DailyDungeonCrownRule> crown("DailyDungeonCrownRule");
static const Registered<DailyDungeonPelinraFlowerRule> pelinra("DailyDungeonPelinraFlowerRule");
static const Registered<DailyDungeonDefenseRule> defence("DailyDungeonDefenseRule");
