// Story, tutorial and seasons.
#include "net/game/replies/reply.hpp"

void GameServerClient::CheckRewardAck(Errors error, const List<Defines::ContentsType>& contentsList) {
  NotHandled("CheckRewardAck");
}
void GameServerClient::StartStoryAck(Errors error, std::int64_t storyUID) { NotHandled("StartStoryAck"); }
void GameServerClient::CompleteStoryAck(Errors error, std::int64_t storyUID,
                                        const Ref<ResultData>& addDatas) {
  NotHandled("CompleteStoryAck");
}
void GameServerClient::StopStoryAck(Errors error, std::int64_t storyUID) { NotHandled("StopStoryAck"); }
void GameServerClient::GetSeasonDataAck(Errors error, const List<Ref<SeasonData>>& seasons) {
  NotHandled("GetSeasonDataAck");
}
void GameServerClient::RealTimeCheckRewardAck(Errors error, const List<Ref<ItemData>>& baseReward,
                                              const List<Ref<ItemData>>& randDrop,
                                              const Ref<ResultData>& dungeonReward) {
  NotHandled("RealTimeCheckRewardAck");
}
void GameServerClient::StartFeildAck(Errors error, const Text& serverHost, std::int32_t port) {
  NotHandled("StartFeildAck");
}
void GameServerClient::TutorialCompleteAck(Errors error, const Ref<ResultData>& changeData) {
  NotHandled("TutorialCompleteAck");
}
void GameServerClient::SetCheckTutorialDataAck(Errors error, const Ref<CheckTutorialData>& tutorialData) {
  NotHandled("SetCheckTutorialDataAck");
}
void GameServerClient::StoryCaptureRewardAck(Errors error, const Ref<StoryCaptureReward>& captureData,
                                             const List<Ref<ItemData>>& rewards,
                                             const Ref<ResultData>& addDatas) {
  NotHandled("StoryCaptureRewardAck");
}
