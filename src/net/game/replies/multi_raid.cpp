// Raids with others.
#include "net/game/replies/reply.hpp"

void GameServerClient::GetMultiRaidRoomListAck(Errors error,
                                               const List<Ref<MultiRaidRoomClientData>>& roomList) {
  NotHandled("GetMultiRaidRoomListAck");
}
void GameServerClient::CreateMultiRaidRoomAck(Errors error, const Ref<MultiRaidRoomClientData>& roomData) {
  NotHandled("CreateMultiRaidRoomAck");
}
void GameServerClient::JoinMultiRaidRoomAck(Errors error, const Ref<MultiRaidRoomClientData>& roomData) {
  NotHandled("JoinMultiRaidRoomAck");
}
void GameServerClient::JoinMultiRaidRoomNot(Errors error, const Ref<MultiRaidRoomClientData>& roomData) {
  NotHandled("JoinMultiRaidRoomNot");
}
void GameServerClient::InviteMultiRaidRoomAck(Errors error) { NotHandled("InviteMultiRaidRoomAck"); }
void GameServerClient::InviteMultiRaidRoomNot(Errors error, const Ref<AccountSimpleData>& inviteUserData,
                                              const Ref<MultiRaidRoomClientData>& roomData) {
  NotHandled("InviteMultiRaidRoomNot");
}
void GameServerClient::LeaveMultiRaidRoomAck(Errors error) { NotHandled("LeaveMultiRaidRoomAck"); }
void GameServerClient::LeaveMultiRaidRoomNot(Errors error, const Ref<MultiRaidRoomClientData>& roomData) {
  NotHandled("LeaveMultiRaidRoomNot");
}
void GameServerClient::SendPartyEmoticonAck(Errors error, std::int64_t targetAccountID,
                                            std::int32_t targetUnitIndex, std::int32_t unitEmoticonID) {
  NotHandled("SendPartyEmoticonAck");
}
void GameServerClient::SendPartyEmoticonNot(Errors error, std::int64_t targetAccountID,
                                            std::int32_t targetUnitIndex, std::int32_t unitEmoticonID) {
  NotHandled("SendPartyEmoticonNot");
}
void GameServerClient::ChangeReadyStateMultiRaidRoomAck(Errors error,
                                                        const Ref<MultiRaidRoomClientData>& roomData) {
  NotHandled("ChangeReadyStateMultiRaidRoomAck");
}
void GameServerClient::ChangeReadyStateMultiRaidRoomNot(Errors error,
                                                        const Ref<MultiRaidRoomClientData>& roomData) {
  NotHandled("ChangeReadyStateMultiRaidRoomNot");
}
void GameServerClient::ChangeUnitMultiRaidRoomAck(Errors error,
                                                  const Ref<MultiRaidRoomClientData>& roomData) {
  NotHandled("ChangeUnitMultiRaidRoomAck");
}
void GameServerClient::ChangeUnitMultiRaidRoomNot(Errors error,
                                                  const Ref<MultiRaidRoomClientData>& roomData) {
  NotHandled("ChangeUnitMultiRaidRoomNot");
}
void GameServerClient::StartMultiRaidAck(Errors error, const Ref<MultiRaidRoomClientData>& roomData,
                                         const Text& serverHost, std::int32_t port) {
  NotHandled("StartMultiRaidAck");
}
void GameServerClient::StartMultiRaidNot(Errors error, const Ref<MultiRaidRoomClientData>& roomData,
                                         const Text& serverHost, std::int32_t port) {
  NotHandled("StartMultiRaidNot");
}
void GameServerClient::EndMultiRaidAck(Errors error, const Ref<MultiRaidRoomClientData>& roomData,
                                       const List<Ref<ItemData>>& baseResult,
                                       const Ref<MultiRaidResultData>& result,
                                       const Ref<ResultData>& changeData) {
  NotHandled("EndMultiRaidAck");
}
void GameServerClient::EndMultiRaidNot(Errors error, const Ref<MultiRaidRoomClientData>& roomData,
                                       const List<Ref<ItemData>>& baseResult,
                                       const Ref<MultiRaidResultData>& result,
                                       const Ref<ResultData>& changeData) {
  NotHandled("EndMultiRaidNot");
}
void GameServerClient::KickMultiRaidAck(Errors error, const Ref<MultiRaidRoomClientData>& roomData) {
  NotHandled("KickMultiRaidAck");
}
void GameServerClient::KickMultiRaidNot(Errors error, const Ref<MultiRaidRoomClientData>& roomData) {
  NotHandled("KickMultiRaidNot");
}
void GameServerClient::TimeOutStartMultiRaidAck(Errors error, const Ref<MultiRaidRoomClientData>& roomData) {
  NotHandled("TimeOutStartMultiRaidAck");
}
void GameServerClient::TimeOutStartMultiRaidNot(Errors error, const Ref<MultiRaidRoomClientData>& roomData) {
  NotHandled("TimeOutStartMultiRaidNot");
}
void GameServerClient::ChangeRoomDataAck(Errors error, const Ref<MultiRaidRoomClientData>& roomData) {
  NotHandled("ChangeRoomDataAck");
}
void GameServerClient::ChangeRoomDataNot(Errors error, const Ref<MultiRaidRoomClientData>& roomData) {
  NotHandled("ChangeRoomDataNot");
}
