#include "state/units/units.hpp"

#include "model/lists.hpp"
#include "state/user_info.hpp"

namespace ZKUserInfo {

Ref<UnitData> GetUnitInfo(int unitID) { return Find(my.Units, &UnitData::UnitID, unitID); }
bool CheckOwnUnit(int unitID) { return Has(my.Units, &UnitData::UnitID, unitID); }
Ref<SkillData> GetSkillDataInfo(int skillID) { return Find(my.SkillDatas, &SkillData::skillID, skillID); }

}  // namespace ZKUserInfo
