// Event dungeons.
#include "net/game/replies/reply.hpp"

void GameServerClient::EventDungeonStartAck(Errors error, std::int64_t dungeonID,
                                            const Ref<ResultData>& changeDatas) {
  NotHandled("EventDungeonStartAck");
}
void GameServerClient::EventDungeonEndAck(Errors error, bool clear, std::int64_t dungeonID,
                                          const List<Ref<ItemData>>& rewards,
                                          const Ref<ResultData>& addDatas) {
  NotHandled("EventDungeonEndAck");
}
void GameServerClient::EventWaveDungeonStartAck(Errors error, std::int64_t dungeonID) {
  NotHandled("EventWaveDungeonStartAck");
}
void GameServerClient::EventWaveDungeonEndAck(Errors error, std::int32_t wave, std::int64_t dungeonID,
                                              const List<Ref<ItemData>>& rewards,
                                              const Ref<ResultData>& addDatas) {
  NotHandled("EventWaveDungeonEndAck");
}
