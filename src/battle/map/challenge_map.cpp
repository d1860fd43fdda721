/*
 * Puts the tokens of both teams on a commander-mode map, runs the zones that parties walk into,
 * and answers whether the floor is over and won. Load makes a token through MakeCommander; a
 * monster trigger then watches its token each frame and turns isDie into Done. Zones hear of
 * parties from UnitCommander's contacts. IsEnd and IsVictory combine the triggers' done state with
 * that of the parties.
 */
#include "battle/map/challenge_map.hpp"

#include "battle/map/commanders.hpp"
#include "battle/map/followers.hpp"
#include "battle/rules.hpp"
#include "core/resource_manager.hpp"

using Define::ECHALLENGE_WORLD_BUFF;

namespace {

Task<Handle<UnitCommander>> MakeCommander(Vec3 place) {
  auto made = co_await Managers::Resource().Instantiate("player/unit/common", "commander", nullptr);
  auto* commander = made ? made->Get<UnitCommander>() : nullptr;
  if (!commander) throw std::runtime_error("the token of a party is missing");
  commander->node().SetWorldPosition(place);
  // The navigation agent is warped along with the node. UnitCommander::Awake creates that agent,
  // so the token must have woken by now.
  commander->SetNavMeshPosition(place);
  co_return commander;
}
void Play(const Setting<Ref<Timeline>>& scenario) {
  if (scenario.value) CurrentScene<IGameData>()->BattleInfo->PlayEvent(scenario);
}

}  // namespace

// Parties -------------------------------------------------------------------------------------------

Task<> ChallengeStartPositionTrigger::Load() {
  auto commander = co_await MakeCommander(node().WorldPosition());
  commander->speed = moveSpeed.value;
  commander->partyClassType = partyType.value;
  // The index counts on from Challenge1, so index 2 is the second value after it. The speed set
  // above reaches the agent later, through OnState or UpdateBuff.
  commander->InitPlayerUnit(Defines::PartyType(int(Defines::PartyType::Challenge1) + index));
}

Task<> ChallengeMonsterTrigger::Load() {
  commander = co_await MakeCommander(node().WorldPosition());
  // A null pointer keeps Init from adding a TestAI.
  commander->Init(listMonster, aiMoveData.value.sequence.empty() ? nullptr : &aiMoveData.value);
  commander->dieSequence = dieScenario.value;
  EachFrame(this, [this] { Follow(); });
}
void ChallengeMonsterTrigger::Follow() {
  if (!commander) return;
  auto* waits = node().Get<ActivateAfterCollisionDone>();
  commander->node().SetActive(!commander->isDie && (!waits || waits->isActive));
  // UnitCommander::FrameMove sets isDie; checking isDone keeps this from firing again in later
  // frames.
  if (commander->isDie && !isDone) Done();
}

// Zones ---------------------------------------------------------------------------------------------

void ChallengeAreaTrigger::Done() {
  if (isDone) return;
  CommanderZone::Done();
  Play(scenario);
}

void ChallengeInteractionTrigger::Update() {
  // Fallen parties go first, so that neither the empty check nor Counts includes them.
  std::erase_if(parties_, [](auto& party) { return !party || party->isDie; });
  if (isDone || !gameData || gameData->DungeonState().GetDungeonState() != EDUNGEON_STATE::COMMANDER) return;
  // An empty zone starts over, but while Counts fails the time only stands still. With a timer of
  // 3, 2.99 plus a frame of 0.02 is cut to 3, so the bar ends at exactly 1.
  if (parties_.empty()) currentTimer_ = 0;
  else if (Counts()) currentTimer_ = std::min<float>(interactionTimer, currentTimer_ + Clock::Delta());
  progress->fillAmount = interactionTimer > 0 ? currentTimer_ / interactionTimer : 0;
  // The empty check matters for a timer of 0, where 0 >= 0 would hold with nobody there.
  if (!parties_.empty() && currentTimer_ >= interactionTimer) Done();
}
bool ChallengeInteractionTrigger::Counts() const {
  return !isCondition || std::ranges::count_if(parties_, [this](auto& party) {
                           return party->partyClassType == classType.value;
                         }) >= classCount;
}
void ChallengeInteractionTrigger::Done() {
  if (isDone) return;
  CommanderZone::Done();
  ShowIcon();
  // Everyone in the zone is rewarded, including parties whose class did not count.
  for (auto& party : parties_) if (party) Reward(*party);
  Play(interactionScenario);
}
void ChallengeInteractionTrigger::Reward(UnitCommander& party) const {
  switch (interactionType) {
    case EINTERACTION_TYPE::TELEPORT: return party.SetNavMeshPosition(teleportPosition);
    case EINTERACTION_TYPE::COMMANDER_BUFF: return party.AddCommanderBuff({}, commanderBuffValue, commanderBuffTime);
    case EINTERACTION_TYPE::BATTLE_BUFF: return party.AddBattleBuff(battleBuffType, battleBuffValue, battleBuffTime);
    case EINTERACTION_TYPE::NONE: return;
  }
}
void ChallengeInteractionTrigger::ShowIcon() {
  readyIcon->SetActive(!isDone);
  completeIcon->SetActive(isDone);
  progress->node().SetActive(!isDone && interactionTimer > 0);
}

// The floor -----------------------------------------------------------------------------------------

bool ChallengeScenarioSetting::IsEnd(const DungeonCommanderInfo& parties) const {
  return parties.IsPlayerDie() || (endsWithMonsters && parties.IsMonsterDie()) ||
         std::ranges::any_of(endFlag, [](auto& trigger) { return trigger && trigger->IsDone(); });
}
// An empty list or link does not stand in the way of a victory, while in IsEnd it ends nothing. If
// both sides have fallen, the player has not won.
bool ChallengeScenarioSetting::IsVictory(const DungeonCommanderInfo& parties) const {
  return !parties.IsPlayerDie() && (!winsWithMonsters || parties.IsMonsterDie()) &&
         std::ranges::all_of(victoryFlag, [](auto& trigger) { return !trigger || trigger->IsDone(); });
}
float ChallengeScenarioSetting::GetWorldBuffValue(ECHALLENGE_WORLD_BUFF kind) const {
  if (!IsWorldBuff(kind)) return 0;
  // UnitCommander::OnState multiplies THE_FASTER by the number of scouts, so 2 scouts give 0.1.
  return kind == ECHALLENGE_WORLD_BUFF::THE_FASTER ? 0.05f : 1;
}

static const Registered<ChallengeStartPositionTrigger> start("ChallengeStartPositionTrigger");
static const Registered<ChallengeMonsterTrigger> monsters("ChallengeMonsterTrigger");
static const Registered<ChallengeAreaTrigger> area("ChallengeAreaTrigger");
static const Registered<ChallengeInteractionTrigger> interaction("ChallengeInteractionTrigger");
static const Registered<ChallengeScenarioArea> battleArea("ChallengeScenarioArea");
static const Registered<ChallengeScenarioBattleArea> arena("ChallengeScenarioBattleArea");
static const Registered<ChallengeBackgroundCollider> background("ChallengeBackgroundCollider");
static const Registered<ChallengeScenarioSetting> setting("ChallengeScenarioSetting");
