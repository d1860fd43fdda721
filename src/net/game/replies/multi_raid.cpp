// The room of players who fight a boss together. Who asked for a change gets an answer, the others a notice.
#include "core/screen_covers.hpp"
#include "net/game/replies/reply.hpp"
#include "state/bosses/boss_raid.hpp"
#include "state/party/parties.hpp"

using Define::EPOPUP_TYPE;
using Room = Ref<MultiRaidRoomClientData>;
using State = BossRaidInfo::UI_STATE;

constexpr int InvitesYou = 19551;

namespace {

BossRaidInfo& Raid() { return *ZKUserInfo::my.bossRaidInfo; }

// The common path of the room replies. The room is stored before the event fires, so listeners
// read the new one. Null stands for being in no room.
void SetRoom(Errors error, const Room& room, State state = State::UPDATE) {
  if (Failed(error)) return;
  // Must be worked out before the next line overwrites the old room. A room that arrives while
  // none was held fires JOIN in place of the state passed in, so the UPDATE of ChangeRoomDataNot,
  // for example, becomes JOIN.
  bool entered = room && !Raid().CurrentRoomInfo;  // the answer that told it may have been lost
  Raid().CurrentRoomInfo = room;
  Raid().OnBossRaidEvent.Fire(entered ? State::JOIN : state);
}

// The player may be the one who had to go.
void SomebodyLeft(Errors error, const Room& room, int text) {
  if (Failed(error)) return;
  Raid().CurrentRoomInfo = room;
  // Asked after the new room is stored, so the answer fits the room as it is now. If the player is
  // still in it, somebody else went and an UPDATE is enough.
  if (Raid().GetMyInfo()) return Raid().OnBossRaidEvent.Fire(State::UPDATE);
  ShowConfirm(text);
  // Cleared before DESTROY fires, so its listeners no longer find a room the player isn't in.
  Raid().CurrentRoomInfo = nullptr;
  Raid().OnBossRaidEvent.Fire(State::DESTROY);
}

// Whoever has no party for it yet goes with his strongest units.
Task<> Join(std::int64_t room) {
  InputBlock still;                                // a second wish could find the room full, with him in it
  auto& server = Managers::Server();
  if (!ZKUserInfo::GetPartyInfo(Defines::PartyType::MultiRaid)) {
    // The party has to be accepted before the join request goes out, so its answer is awaited. Any
    // error gives up the join and shows a client error.
    if (co_await server.Send(SetPartyReq(BossRaidInfo::PartyAutoSetting(2))) != Errors::S_OK) {
      Managers::Popup().ShowClientError(Errors::E_Client_Unknown);
      co_return;
    }
  }
  // A refused join leaves the player in the scene he is in. The room itself is stored by
  // JoinMultiRaidRoomAck, not here.
  if (co_await server.Send(JoinMultiRaidRoomReq(room)) != Errors::S_OK) co_return;
  auto& scenes = Managers::Scene();                // the room is at home
  if (scenes.CurrentSceneType() != Define::Scene::AFKTrainingScene) scenes.ReturnAfkScene();
}

void Ended(Errors error, const List<Ref<ItemData>>& rewards, const Ref<MultiRaidResultData>& result,
           const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // Rewards and result must be in place before UPDATE fires, since the event carries neither.
  // CurrentRoomInfo stays as it is, because the callers drop the room that comes with the reply.
  Raid().RewardItemList = rewards;
  Raid().ResultData = result;
  Apply(changes);
  Raid().OnBossRaidEvent.Fire(State::UPDATE);
}

}  // namespace

void GameServerClient::GetMultiRaidRoomListAck(Errors error, const List<Room>& roomList) {
  if (Failed(error)) return;
  // The new list replaces the old one as a whole.
  Raid().RoomInfoList = roomList;
  OnGetMultiRaidRoomListAck.Fire(0);
}
void GameServerClient::CreateMultiRaidRoomAck(Errors error, const Room& room) { SetRoom(error, room, State::CREATE); }
void GameServerClient::JoinMultiRaidRoomAck(Errors error, const Room& room) { SetRoom(error, room, State::JOIN); }
// A notice brings the whole room and not just the difference, so storing it is all that's needed.
void GameServerClient::JoinMultiRaidRoomNot(Errors error, const Room& room) { SetRoom(error, room); }
void GameServerClient::LeaveMultiRaidRoomAck(Errors error) {
  // If the server has no room data, the player is already out. Taken as success, this clears the
  // local room too; as an error it would keep a room that the server doesn't know.
  bool gone = error == Errors::E_M_LeaveMultiRaidRoomReq_NoneRoomData;
  if (gone) error = Errors::S_OK;
  SetRoom(error, nullptr, State::DESTROY);
  // SetRoom doesn't report back, so success is tested again. After any other error the room stays
  // and this event doesn't fire.
  if (error == Errors::S_OK) OnLeaveMultiRaidRoomAck.Fire(error);
}
void GameServerClient::LeaveMultiRaidRoomNot(Errors error, const Room& room) { SetRoom(error, room); }
void GameServerClient::ChangeRoomDataAck(Errors error, const Room& room) { SetRoom(error, room, State::CHANGE); }
void GameServerClient::ChangeRoomDataNot(Errors error, const Room& room) { SetRoom(error, room); }
void GameServerClient::ChangeReadyStateMultiRaidRoomAck(Errors error, const Room& room) { SetRoom(error, room); }
void GameServerClient::ChangeReadyStateMultiRaidRoomNot(Errors error, const Room& room) {
  SetRoom(error, room);
  // An extra event for the notice only; the player's own change of readiness ends with SetRoom.
  if (error == Errors::S_OK) OnChangeReadyStateMultiRaidRoomNot.Fire(0);
}
void GameServerClient::ChangeUnitMultiRaidRoomAck(Errors error, const Room& room) {
  // The party or the room was gone when the change of units arrived. Both cases are dropped before
  // Failed is asked, and the stored room stays.
  bool late = error == Errors::E_M_ChangeUnitMultiRaidRoomReq_NoneUserParty ||
              error == Errors::E_M_ChangeUnitMultiRaidRoomReq_NoneRoom;
  if (!late) SetRoom(error, room);
}
void GameServerClient::ChangeUnitMultiRaidRoomNot(Errors error, const Room& room) { SetRoom(error, room); }

// Invitations -----------------------------------------------------------------------------------

void GameServerClient::InviteMultiRaidRoomAck(Errors) {}
void GameServerClient::InviteMultiRaidRoomNot(Errors error, const Ref<AccountSimpleData>& caller, const Room& room) {
  if (Failed(error)) return;
  auto question = New<PBYesNo>();
  // A caller that is null gives an empty name in the question.
  question->strDesc = Format(Managers::String().GetString(InvitesYou), caller ? caller->NickName.str() : "");
  // The question can stay open after this handler has returned, so it keeps a copy of the room's
  // ID alone. Join starts only on a yes.
  question->subjectYes = [uid = room->roomUID] { Start(Join(uid)); };
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupYesNo, question);
}

// Leaving against one's will --------------------------------------------------------------------

void GameServerClient::KickMultiRaidAck(Errors error, const Room& room) { SetRoom(error, room); }
void GameServerClient::KickMultiRaidNot(Errors error, const Room& room) { SomebodyLeft(error, room, 19550); }
void GameServerClient::TimeOutStartMultiRaidAck(Errors error, const Room& room) {
  // With no target user left there is nobody to remove, so this error is dropped and the room
  // stays as stored.
  if (error != Errors::E_M_TimeOutStartMultiRaidReq_NoneTargetUser) SomebodyLeft(error, room, 21027);
}
void GameServerClient::TimeOutStartMultiRaidNot(Errors error, const Room& room) {
  // The notice needs the same test for whether the player himself was removed.
  TimeOutStartMultiRaidAck(error, room);
}

// The fight, which another server runs ----------------------------------------------------------

void GameServerClient::StartMultiRaidAck(Errors error, const Room& room, const Text&, std::int32_t) {
  // Only the room is taken over, and no event fires. The text and the number are not read here.
  if (!Failed(error)) Raid().CurrentRoomInfo = room;
}
void GameServerClient::StartMultiRaidNot(Errors error, const Room& room, const Text&, std::int32_t) {
  if (!Failed(error)) Raid().CurrentRoomInfo = room;
}
void GameServerClient::EndMultiRaidAck(Errors error, const Room&, const List<Ref<ItemData>>& baseResult,
                                       const Ref<MultiRaidResultData>& result, const Ref<ResultData>& changes) {
  Ended(error, baseResult, result, changes);
}
void GameServerClient::EndMultiRaidNot(Errors error, const Room&, const List<Ref<ItemData>>& baseResult,
                                       const Ref<MultiRaidResultData>& result, const Ref<ResultData>& changes) {
  Ended(error, baseResult, result, changes);
}

void GameServerClient::SendPartyEmoticonAck(Errors error, std::int64_t account, std::int32_t unitIndex,
                                            std::int32_t emoticon) {
  // Touches no room state; the emoticon goes straight to the listeners.
  if (!Failed(error)) OnSendPartyEmoticonAck.Fire(account, unitIndex, emoticon);
}
void GameServerClient::SendPartyEmoticonNot(Errors error, std::int64_t account, std::int32_t unitIndex,
                                            std::int32_t emoticon) {
  // The player's own emoticon and those of others end in one event, so listeners have to tell them
  // apart by the account.
  SendPartyEmoticonAck(error, account, unitIndex, emoticon);
}
