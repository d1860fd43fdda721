/*
 * Fills the spawn record from a player's unit or a party's, and draws a sound clip by weight. Both
 * constructors share CopySlots, a template that relies on the two sources naming their fields
 * alike; skillLevel and monsterStat keep their defaults.
 */
#include "battle/side.hpp"

namespace {
void CopySlots(UnitBaseData& to, const auto& unit) {
  to.unitID = unit.UnitID;
  to.awake = unit.awake;
  to.revolution = unit.revolution;
  to.overcome = unit.overcome;
  to.armor = unit.armor;
  to.ignitionWeapon = unit.ignitionWeapon;
  to.boots = unit.boots;
  to.earring = unit.earring;
  to.gloves = unit.gloves;
  to.helmet = unit.helmet;
  to.necklace = unit.necklace;
  to.ring = unit.ring;
  to.weapon = unit.weapon;
  to.friendshipGrade = unit.friendshipGrade;
  to.friendshipPoint = unit.friendshipPoint;
  to.friendshipStoryClear = unit.friendShipStoryClear;
  to.regionType = unit.regionType;
  to.artifact = unit.artifact;
}
}  // namespace

UnitBaseData::UnitBaseData(const UnitData& unit, std::int32_t level) : level(level) { CopySlots(*this, unit); }
UnitBaseData::UnitBaseData(const PartyUnitData& unit, std::int32_t level) : level(level) { CopySlots(*this, unit); }

Ref<AudioClip> PickClip(const std::vector<RandomAudioClipData>& clips, const DungeonPlayerInfo& side) {
  int sum = 0;
  for (auto& one : clips) sum += one.period;
  if (clips.empty()) return {};
  // Each clip owns a stretch as long as its weight. With weights 1 and 3, a draw of 2 misses the
  // first clip, drops to 1 and hits the second.
  int drawn = side.GetRandom(0, sum);
  for (auto& one : clips) {
    if (drawn < one.period) return one.clip;
    drawn -= one.period;
  }
  return {};
}
