/*
 * Measures how a stage is being played and turns the conditions that hold into a set of bits.
 * GetClearCondition gives the current and target numbers, IsClearCondition compares them in the
 * direction that the type asks for, and GetClearValue gathers the results. Init must come first,
 * as it supplies the conditions and the monsters to count.
 */
#include "scenes/story/hard_story_rules.hpp"

#include "state/units/regions.hpp"
#include "state/units/unit_catalogue.hpp"

using enum Defines::STORY_HARD_CLEAR_BIT_FLAG;

void HardStoryDungeonBattleInfo::Init(List<Ref<Condition>> conditions) {
  conditions_ = std::move(conditions);
  // The triggers are gathered once, hidden ones too, so a trigger added to the map later wouldn't
  // count.
  for (auto* monsters : Scene::FindAll<MonsterTrigger>(Hidden::Include)) monsters_.push_back(monsters);
  DungeonBattleInfo::Init();
}
void HardStoryDungeonBattleInfo::FrameMove(float delta) {
  DungeonBattleInfo::FrameMove(delta);
  if (!GetGameSpeedDown()) contentTime_ += delta;
}

// Counts the slots of the party, not the units still standing, so a fallen unit counts as before.
// Slots whose unit has no row are passed over.
int HardStoryDungeonBattleInfo::CountParty(const std::function<bool(const UnitInfoScript&)>& who) const {
  auto* mine = GetLocalPlayer();
  return mine ? int(std::ranges::count_if(mine->playerData.partyData, [&](auto& slot) {
    auto unit = DataManager::GetUnitInfo(slot.unitID);
    return unit && who(*unit);
  })) : 0;
}

HardStoryDungeonBattleInfo::Progress HardStoryDungeonBattleInfo::GetClearCondition(const Condition& condition) const {
  auto region = [&](auto& unit) { return int(DataManagerExtension::GetUnitRegion(unit)) == condition.ClearValue1; };
  auto unitClass = [&](auto& unit) { return int(unit.classType) == condition.ClearValue1; };
  switch (condition.ClearType) {
    case DIE_ALL_MONSTER:
      return {int(std::ranges::count_if(monsters_, [](auto& one) { return one && one->IsDone(); })),
              int(monsters_.size())};
    // Fractions are cut off: with a limit of 90, 90.9 seconds still count as 90 and pass, and 91
    // is the first to fail.
    case TIME_OUT: return {int(contentTime_), condition.ClearValue1};
    case LIMIT_PARTY_COUNT:
      return {GetLocalPlayer() ? int(GetLocalPlayer()->playerData.partyData.size()) : 0, condition.ClearValue1};
    case LESS_THAN_REGION_PARTY:
    case GRATER_THAN_REGION_PARTY: return {CountParty(region), condition.ClearValue2};
    // Here the limit means none at all: the target of 1 is the number that already breaks it, so 0
    // of 1 is met.
    case LIMIT_REGION_PARTY: return {CountParty(region), 1};
    case LESS_THAN_CLASS_PARTY:
    case GRATER_THAN_CLASS_PARTY: return {CountParty(unitClass), condition.ClearValue2};
    case LIMIT_CLASS_PARTY: return {CountParty(unitClass), 1};
    default: return {0, 1};
  }
}

bool HardStoryDungeonBattleInfo::IsClearCondition(const Condition& condition) const {
  auto [current, target] = GetClearCondition(condition);
  switch (condition.ClearType) {
    case DIE_ALL_MONSTER:
    case GRATER_THAN_REGION_PARTY:
    case GRATER_THAN_CLASS_PARTY: return current >= target;
    case TIME_OUT:
    case LIMIT_PARTY_COUNT:
    case LESS_THAN_REGION_PARTY:
    case LESS_THAN_CLASS_PARTY: return current <= target;
    case LIMIT_REGION_PARTY:
    case LIMIT_CLASS_PARTY: return current < 1;
    default: return false;
  }
}

int HardStoryDungeonBattleInfo::GetClearValue() const {
  // The bit for the clear is set without a test, so call this only for a stage that was won. A
  // condition whose ClearType is 3 adds 8; two of the same type share one bit.
  int value = 1 << int(DUNGEON_CLEAR);
  for (auto& condition : conditions_) if (IsClearCondition(*condition)) value |= 1 << int(condition->ClearType);
  return value;
}

static const Registered<HardStoryDungeonBattleInfo> registered("HardStoryDungeonBattleInfo");
