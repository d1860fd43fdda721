#pragma once
// The skills that units have, without those that the server keeps closed.
#include "state/tables/indexes.hpp"

namespace DataManager {

List<Ref<SkillinfoScript>> GetSkillList(std::int32_t unitID);  // absent when the unit has none
List<UnitSkillInfo> GetSkillArg(std::int32_t unitID);          // the same
void DropLocked(List<Ref<SkillinfoScript>>& skills);           // leaves out what is closed
// Whose skill it is, and whose picture it has: of one that friendship teaches, the friend. 0: nobody's
std::int32_t GetSkillOwner(const SkillinfoScript& skill);

}  // namespace DataManager

namespace DataManagerExtension {

// An ancient's skill as any other unit's
Ref<SkillinfoScript> AncientSkillinfoConvert(const AncientSkillinfoScript& skill, bool skillIDNegative);

}  // namespace DataManagerExtension
