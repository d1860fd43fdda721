// Event scores and the summer event.
#include "net/game/replies/reply.hpp"

void GameServerClient::StartSummerEventDungeonAck(Errors error,
                                                  const Ref<SummerEventDungeon>& eventDungeonData) {
  NotHandled("StartSummerEventDungeonAck");
}
void GameServerClient::EndSummerEventDungeonAck(Errors error, const Ref<SummerEventDungeon>& eventDungeonData,
                                                const List<Ref<ItemData>>& itemList,
                                                const Ref<ResultData>& resultData) {
  NotHandled("EndSummerEventDungeonAck");
}
void GameServerClient::ImmediatlyClearSummerEventDungeonAck(Errors error,
                                                            const Ref<SummerEventDungeon>& eventDungeonData,
                                                            const List<Ref<ItemData>>& rewardList,
                                                            const Ref<ResultData>& resultData) {
  NotHandled("ImmediatlyClearSummerEventDungeonAck");
}
void GameServerClient::StartEventScoreDungeonAck(Errors error, Defines::EventScoreDungeon eventScoreDungeon,
                                                 std::int64_t dungeonID, const Ref<ResultData>& resultData) {
  NotHandled("StartEventScoreDungeonAck");
}
void GameServerClient::EndEventScoreDungeonAck(
    Errors error, Defines::EventScoreDungeon eventScoreDungeon,
    const List<Ref<EventScoreDungeonData>>& eventScoreDungeonDataList, const List<Ref<ItemData>>& itemList,
    const Ref<ResultData>& resultData) {
  NotHandled("EndEventScoreDungeonAck");
}
void GameServerClient::ClearEventScoreDungeonAck(
    Errors error, Defines::EventScoreDungeon eventScoreDungeon,
    const List<Ref<EventScoreDungeonData>>& eventScoreDungeonDataList, const List<Ref<ItemData>>& itemList,
    const Ref<ResultData>& resultData) {
  NotHandled("ClearEventScoreDungeonAck");
}
