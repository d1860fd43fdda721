/*
 * Carries a duel from the first wait to its decision. Init has to hand over both sides and the
 * phases before FrameMove runs; after that the frames send the sides to their places, spend the
 * ticket, count the time and move from phase to phase. Each phase puts its changes on the units
 * and adds them to the totals that can be read from outside. Once isEnd is set from outside, time
 * and phases stand still, and the end is judged by the time used and by which side has fallen.
 */
#include "scenes/duel/duel_rules.hpp"

#include "battle/mode.hpp"
#include "core/game_connection.hpp"
#include "core/notices.hpp"
#include "model/lists.hpp"
#include "model/rules/numbered.hpp"
#include "state/server_events.hpp"

namespace {

constexpr float HalfGap = 4, RestBeforeFight = 0.5f;
// This table and the next must keep the same order, since EnterPhase reads the type and the value
// of a change with one number.
constexpr auto buffTypes = Numbered{&ArenaInfoScript::buffType, &ArenaInfoScript::buffType2,
                                    &ArenaInfoScript::buffType3, &ArenaInfoScript::buffType4};
constexpr auto buffValues = Numbered{&ArenaInfoScript::buffVal, &ArenaInfoScript::buffVal2, &ArenaInfoScript::buffVal3,
                                     &ArenaInfoScript::buffVal4};

void SpendTicket(ECONTENT_TYPE war) {
  if (war == ECONTENT_TYPE::WORLD_RANKER_WAR) Managers::Server().Send(WorldRankerArenaTicketConsumeReq());
  if (war == ECONTENT_TYPE::RANKER_WAR) Managers::Server().Send(RankerArenaTicketConsumeReq());
}

}  // namespace

void RankerWarLocalBattleinfo::Init(Vec3 middle, DungeonPlayerInfo& own, DungeonPlayerInfo& enemy,
                                    List<Ref<ArenaInfoScript>> phases) {
  DungeonBattleInfo::Init();
  node().SetWorldPosition(middle);
  player_ = &own;
  enemy_ = &enemy;
  phases_ = std::move(phases);
  for (auto* side : {&own, &enemy})        // whom a skill calls takes part, and can fall
    side->OnChangeParty.Subscribe(this, [this] { if (orderUnit) UnitOrderByAtkSpeed(); });
  if (ZKUserInfo::CheckClientCustomTimeEvent(Define::ClientCustomTimeEventType::Client3)) data.time = 80;
}

void RankerWarLocalBattleinfo::FrameMove(float delta) {
  DungeonBattleInfo::FrameMove(delta);
  // The base class has already moved by now; while the game is slowed down, only the duel's own
  // clock, walk and phases wait.
  if (IsBattleEnd() || GetGameSpeedDown()) return;
  if (isEnd) {                               // those who are left line up
    if (battleStat.Get() == EBATTLE_STATE::SORT) walkIn_.Turn(*this);
    return;
  }
  if (!isSort_) {
    sortTimer_ -= delta;
    if (sortTimer_ > 0) return;
    isSort_ = true;
    SetBattle(false, true);
    Vec3 middle = node().WorldPosition(), aside{HalfGap, 0, 0};
    // Each side goes 4 away from the middle: with the middle at x = 10 they stand at 6 and 14.
    return walkIn_.Begin(*this, {{player_, middle - aside, false}, {enemy_, middle + aside, true}});
  }
  if (battleStat.Get() == EBATTLE_STATE::SORT) {
    if (walkIn_.Step(*this, delta, RestBeforeFight)) SpendTicket(gameData->Mode().content);
  } else if (battleStat.Get() == EBATTLE_STATE::BATTLE) {
    data.currentTime += delta;
    // The number -1 marks that no phase was entered yet. Phase 0 comes first, or else the first of
    // the list. With an empty list EnterPhase gets null and sets the number to 0, so this isn't
    // tried again every frame.
    if (data.phase < 0) EnterPhase(Phase(0) ? Phase(0) : phases_.empty() ? nullptr : phases_[0]);
    else if (phase_ && phase_->playTime > 0 && data.currentTime >= float(phase_->playTime))
      EnterPhase(Phase(data.phase + 1));
  }
}

Ref<ArenaInfoScript> RankerWarLocalBattleinfo::Phase(int number) const {
  return Find(phases_, &ArenaInfoScript::phase, number);
}

void RankerWarLocalBattleinfo::EnterPhase(Ref<ArenaInfoScript> phase) {
  phase_ = phase;
  data.phase = phase ? phase->phase : std::max(0, data.phase);
  if (!phase) return;
  bool changes = false;
  for (int number = 1; number <= SystemBuffs; ++number) {
    int type = buffTypes.Get(*phase, number), value = buffValues.Get(*phase, number);
    // The totals begin at 100 and add up: phases with 20 and 30 lead to 150. The units get only
    // the value of the new phase below.
    systemBuffVal_[std::size_t(number - 1)] += value;
    if (type <= 0) continue;
    changes = true;
    for (auto& unit : UnitList(listUnitOrderSpeed))
      if (unit)
        unit->effects.SetDirectBuff({EBUFF_TYPE(type)}, float(value), Unlimited, nullptr, EUNIT_STATE::TEMP1,
                                    EBUFF_CONDITION::SYSTEM);
  }
  if (changes) ShowPush(phase->buffDesc);
}
bool RankerWarLocalBattleinfo::GetSystemBuffType(int number) const {
  return phase_ && buffTypes.Get(*phase_, number) > 0;
}

// How it ends ---------------------------------------------------------------------------------------

bool RankerWarLocalBattleinfo::IsEndCondition() const {
  return IsTimeOut() || std::ranges::any_of(listPlayer, [](auto& side) { return side && side->IsAllPreDie(); });
}
bool RankerWarLocalBattleinfo::CheckWinner(std::int64_t accountID) const {
  // When the time is over nobody has won, whichever account is asked about. Otherwise the first
  // beaten side in listPlayer decides: every other account has won, and with nobody beaten the
  // answer is false.
  if (IsTimeOut()) return false;
  auto beaten =
      std::ranges::find_if(listPlayer, [](auto& side) { return side && (side->IsAllPreDie() || side->IsAllDie()); });
  return beaten != listPlayer.end() && (*beaten)->playerData.accountID != accountID;
}
void RankerWarLocalBattleinfo::CheatResult(bool win) { (win ? enemy_ : player_)->SetDie(); }
