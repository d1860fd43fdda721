// Where a formation puts the units of a side. Its places lie to the right of the centre for units
// that look right, and are turned over for those that look left.
#include "battle/side.hpp"

namespace {

Vec3 Offset(Vec2 place, bool isLeft) { return {isLeft ? -place.x : place.x, 0, place.y}; }

constexpr float FanStep = 0.15f;
// Units that share a row stand a little apart in depth: 0, 0 and then to both sides by turns.
float Fan(int before) {
  if (before == 0) return 0;
  float spread = float((before - 1) / 2 + 1) * FanStep;
  return before % 2 ? -spread : spread;
}

}  // namespace

Vec2 DungeonPlayerInfo::PlaceOf(std::int32_t slot) const {
  auto place = partyPosition.find(slot);
  return place == partyPosition.end() ? Vec2() : place->second;
}

void DungeonPlayerInfo::SetPosition(Vec3 position) {
  node().SetWorldPosition(position);
  for (auto& unit : listUnit)
    if (unit) unit->place.TeleportUnit(nullptr, position, false);
}
Vec3 DungeonPlayerInfo::GetPosition(Vec3 center, std::int32_t slot) const {
  return center + Offset(PlaceOf(slot < std::int32_t(partyPosition.size()) ? slot : 0), false);
}
Vec3 DungeonPlayerInfo::GetCenterPosition() const {
  auto* leader = GetLeader();
  if (!leader || !partyPosition.contains(leader->formationPosition)) return Position();
  return leader->Position() - Offset(PlaceOf(leader->formationPosition), leader->looks.IsLeft()) -
         Vec3{0, UnitPlace::baseOffset, 0};
}
Vec3 DungeonPlayerInfo::TryGetFormationPositionWithoutLeader(std::int32_t slot, Vec3 center, bool isLeft) const {
  return center + Offset(PlaceOf(slot), isLeft);
}
bool DungeonPlayerInfo::TryGetFormationPosition(std::int32_t slot, Vec3& position) const {
  auto* leader = GetLeader();
  position = leader ? leader->Position() : Position();
  if (!partyPosition.contains(slot)) return false;
  Vec2 ofLeader = leader ? PlaceOf(leader->formationPosition) : Vec2();
  position += Offset(PlaceOf(slot) - ofLeader, leader && leader->looks.IsLeft());
  return true;
}

void DungeonPlayerInfo::SetFormation(const UnitList& units, Vec3 center, bool isLeft) {
  std::map<float, int> inRow;
  for (auto& unit : units) {
    if (!unit) continue;
    Vec2 place = PlaceOf(unit->formationPosition);
    unit->place.SetTargetPosition(center + Offset(place, isLeft) + Vec3{0, 0, Fan(inRow[place.y]++)});
  }
}
