/*
 * Reads numbered progress fields of guilds, members, god water and revolution roads through tables
 * of member pointers. A number outside its table gives a fallback value instead of a read past the
 * end.
 */
#include "model/rules/progress.hpp"

#include "model/rules/numbered.hpp"

namespace ExtendedHelper {
namespace {

constexpr auto guildCounts = NUMBERED(GuildInfo, typeCnt, 9);
constexpr auto guildStartCounts = NUMBERED(GuildInfo, typeStartCnt, 9);
constexpr auto memberCounts = NUMBERED(GuildMemberInfo, typeClearCnt, 10);
constexpr auto slotLevels = NUMBERED(GodWaterData, slotLevel, 9);
constexpr auto clearStates = NUMBERED(RevolutionRoadData, clearState, 10);

}  // namespace

std::int64_t GetMissionProgressCount(const GuildInfo& guild, Defines::GuildMissionClearType mission) {
  // Progress since the start value: 30 with a start of 12 is 18. An unknown mission gives -1 - 0 =
  // -1.
  return guildCounts.Get(guild, int(mission), -1) - guildStartCounts.Get(guild, int(mission));
}
std::int64_t GetMissionMyClearCount(const GuildMemberInfo& member, Defines::GuildMissionClearType mission) {
  return memberCounts.Get(member, int(mission), -1);
}
std::int64_t GetMissionTotalClearCount(const GuildMemberInfo& member) {
  std::int64_t sum = 0;
  // The tenth field, which GetMissionMyClearCount can read, stays out of the sum.
  for (int mission = 1; mission <= 9; ++mission) sum += memberCounts.Get(member, mission);
  return sum;
}

std::int32_t GetGodWaterSlotLevel(const GodWaterData& godWater, std::int32_t slot) {
  return slotLevels.Get(godWater, slot);
}
// An index outside 1 to 10 gives the enumeration's value 0.
Defines::RevolutionRoadClearType GetRevolutionRoadClearType(const RevolutionRoadData& road, std::int32_t index) {
  return clearStates.Get(road, index);
}
Defines::EUNIT_CLASS_TYPE GetClassType(Defines::GodWarterEnhanceType type) {
  using Type = Defines::GodWarterEnhanceType;
  // The first type of the range becomes class 0, the next class 1, so both enumerations have to
  // keep the same order.
  return type >= Type::Revavovez && type <= Type::WaveController
             ? Defines::EUNIT_CLASS_TYPE(int(type) - int(Type::Revavovez))
             : Defines::EUNIT_CLASS_TYPE::Max;
}

}  // namespace ExtendedHelper
