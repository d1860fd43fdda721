// Daily dungeons, challenge floors, tickets and the hard story.
#include "net/game/replies/reply.hpp"

void GameServerClient::TicketTimeCheckAck(Errors error, const Ref<ResultData>& changeData) {
  NotHandled("TicketTimeCheckAck");
}
void GameServerClient::GetFloorOfChallengeDataAck(
    Errors error, const List<Ref<FloorOfChallengeData>>& floorOfChallengeDatas) {
  NotHandled("GetFloorOfChallengeDataAck");
}
void GameServerClient::EndFloorOfChallengeDataAck(
    Errors error, const Ref<ResultData>& changeDatas,
    const Ref<ChangeFloorOfChallengeData>& changeFloorOfChallengeData) {
  NotHandled("EndFloorOfChallengeDataAck");
}
void GameServerClient::StartDailyDungeonAck(Errors error) { NotHandled("StartDailyDungeonAck"); }
void GameServerClient::EndDailyDungeonAck(Errors error, const Ref<ResultData>& changeData) {
  NotHandled("EndDailyDungeonAck");
}
void GameServerClient::SkipPlayDailyDungeonAck(Errors error, const List<Ref<ResultData>>& changeData) {
  NotHandled("SkipPlayDailyDungeonAck");
}
void GameServerClient::StoryHardDungeonStartAck(Errors error, std::int32_t chapter, std::int32_t stage) {
  NotHandled("StoryHardDungeonStartAck");
}
void GameServerClient::StoryHardDungeonClearAck(Errors error, std::int32_t chapter, std::int32_t stage,
                                                const Ref<StoryHardChapterPlayData>& playData,
                                                const Ref<ResultData>& resultData) {
  NotHandled("StoryHardDungeonClearAck");
}
void GameServerClient::StoryHardDungeonCompleteStarAck(Errors error,
                                                       const Ref<StoryHardChapterPlayData>& playData,
                                                       const Ref<ResultData>& resultData) {
  NotHandled("StoryHardDungeonCompleteStarAck");
}
