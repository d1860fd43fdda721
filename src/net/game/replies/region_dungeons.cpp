// Dungeons of regions and revolution roads.
#include "net/game/replies/reply.hpp"

void GameServerClient::StartRevolutionRoadDungeonAck(Errors error) {
  NotHandled("StartRevolutionRoadDungeonAck");
}
void GameServerClient::ClearRevolutionRoadDungeonAck(Errors error,
                                                     const Ref<RevolutionRoadData>& revolutionRoadData) {
  NotHandled("ClearRevolutionRoadDungeonAck");
}
void GameServerClient::StartMemberRevolutionRoadDungeonAck(Errors error, const Ref<ResultData>& resultData) {
  NotHandled("StartMemberRevolutionRoadDungeonAck");
}
void GameServerClient::EndMemberRevolutionRoadDungeonAck(Errors error,
                                                         const Ref<MemberRevolutionRoadUnitData>& unitData,
                                                         const List<Ref<ItemData>>& itemDataList,
                                                         const Ref<ResultData>& resultData) {
  NotHandled("EndMemberRevolutionRoadDungeonAck");
}
void GameServerClient::CheckRegionTypeDungeonAck(Errors error, const Ref<ResultData>& _resultData) {
  NotHandled("CheckRegionTypeDungeonAck");
}
void GameServerClient::StartRegionTypeDungeonAck(Errors error, std::int32_t _dungeonID,
                                                 const Ref<ResultData>& _resultData) {
  NotHandled("StartRegionTypeDungeonAck");
}
void GameServerClient::EndRegionTypeDungeonAck(Errors error, std::int32_t _dayRewardWave,
                                               const Ref<RegionTypeDungeonData>& _dungeonData,
                                               const List<Ref<ItemData>>& firstRewardList,
                                               const List<Ref<ItemData>>& dailyRewardList,
                                               const Ref<ResultData>& _resultData) {
  NotHandled("EndRegionTypeDungeonAck");
}
void GameServerClient::ImmediatelyClearRegionTypeDungeonAck(Errors error, std::int32_t _dayRewardWave,
                                                            const Ref<RegionTypeDungeonData>& _dungeonData,
                                                            const List<Ref<ItemData>>& firstRewardList,
                                                            const List<Ref<ItemData>>& dailyRewardList,
                                                            const Ref<ResultData>& _resultData) {
  NotHandled("ImmediatelyClearRegionTypeDungeonAck");
}
