// Rooms in which players gather for a raid. Who changes something gets an answer, the others in the room a push.
#include "game_hub.hpp"
#include "model/lists.hpp"

namespace sample {
namespace {

using Visit = GameHub::Visit;
using Room = Ref<MultiRaidRoomClientData>;
using Defines::MultiRoomState;
using Defines::MultiRoomUserState;
using Defines::MultiRoomUserType;
// With three in the room JoinRoom turns the next one away.
constexpr int MostUsers = 3;

Ref<MultiRaidUserClientData> UserIn(const Room& room, std::int64_t accountID) { return Find(room->users, &MultiRaidUserClientData::accountID, accountID); }
// Goes through all rooms and gives null when he is in none. The first match is enough, since
// CreateRoom and JoinRoom take a player out of his old room before he enters another.
Room RoomOf(const GameHub& hub, std::int64_t accountID) {
  return Find(hub.raidRooms, [&](auto& room) { return Has(room.users, &MultiRaidUserClientData::accountID, accountID); });
}
// A null room gives false, so callers can pass the result of RoomOf without a check of their own.
bool IsMaster(const Room& room, std::int64_t accountID) {
  auto user = room ? UserIn(room, accountID) : nullptr;
  return user && user->roomUserType == MultiRoomUserType::Master;
}

// The push is taken by value and the room is set on that copy; the caller's object stays without
// it, which Kick has to allow for. The visitor himself is left out because his answer brings the
// room.
template <class Push>
void TellOthers(Visit& visit, const Room& room, Push push = {}) {
  push.roomData = room;
  for (auto& user : room->users)
    if (user->accountID != visit.player->Id()) visit.hub.Tell(user->accountID, push);
}

// Whoever enters an empty room becomes its master, which is how CreateRoom gets one. Without a
// party for this mode the two selected units keep the values of a new record.
void Enter(const Room& room, const Player& player) {
  auto user = New<MultiRaidUserClientData>();
  user->partyIndex = int(room->users.size());
  user->roomUserType = room->users.empty() ? MultiRoomUserType::Master : MultiRoomUserType::Player;
  user->roomUserState = MultiRoomUserState::Wait;
  user->accountID = player.Id();
  user->userData = player.Card()[0];
  if (auto party = Find(player.data->partys, &Party::PartyID, Defines::PartyType::MultiRaid)) {
    user->selectUnit1 = party->CharacterType1;
    user->selectUnit2 = party->CharacterType2;
  }
  room->users.push_back(user);
}
// The next one leads when the leader goes; an empty room is given up.
void Remove(GameHub& hub, const Room& room, std::int64_t accountID) {
  RemoveFirst(room->users, &MultiRaidUserClientData::accountID, accountID);
  // Once the hub drops the room, only the caller's reference keeps it alive. Its list is empty by
  // then, so a TellOthers that follows reaches nobody.
  if (room->users.empty()) return RemoveFirst(hub.raidRooms, &MultiRaidRoomClientData::roomUID, room->roomUID);
  // Users stand in the order in which they came, so the one who has been there longest takes over.
  // When somebody else left, the first is master already and nothing changes.
  room->users[0]->roomUserType = MultiRoomUserType::Master;
}

// Does nothing for a player without a room. The others are told after the removal, so that the
// push shows them who is left and who leads.
void LeaveOld(Visit& visit) {  // whoever was cut off still stands in his room
  if (auto room = RoomOf(visit.hub, visit.player->Id())) {
    Remove(visit.hub, room, visit.player->Id());
    TellOthers<PLeaveMultiRaidRoomNot>(visit, room);
  }
}

Errors ListRooms(Visit& visit, const PGetMultiRaidRoomListReq& ask, PGetMultiRaidRoomListAck& say) {
  // Shows only rooms that still wait and aren't secret. A secret one is entered by its number,
  // which an invitation brings along.
  say.roomList = FindAll(visit.hub.raidRooms, [&](auto& room) {
    return room.contentsID == ask.contents && !room.secretRoom && room.roomState == MultiRoomState::Wait;
  });
  return Errors::S_OK;
}

Errors CreateRoom(Visit& visit, const PCreateMultiRaidRoomReq& ask, PCreateMultiRaidRoomAck& say) {
  LeaveOld(visit);
  auto room = New<MultiRaidRoomClientData>();
  // Counts up before use, so the first room after 0 gets 1, and a number isn't given again while
  // the hub counts on.
  room->roomUID = ++visit.hub.lastRoom;
  room->channelGroup = visit.player->data->accountInfo->ChannelGroup;
  room->contentsID = ask.contents;
  room->contentsLevel = ask.difficult;
  room->secretRoom = ask.secretRoom;
  room->roomState = MultiRoomState::Wait;
  // Enter asks for the size of this list at once to choose the master, so it has to be there
  // first.
  room->users = List<Ref<MultiRaidUserClientData>>::Empty();
  Enter(room, *visit.player);
  visit.hub.raidRooms.push_back(room);
  say.roomData = room;
  return Errors::S_OK;
}

// All checks come before LeaveOld, so a player who is refused keeps his place in his old room.
Errors JoinRoom(Visit& visit, const PJoinMultiRaidRoomReq& ask, PJoinMultiRaidRoomAck& say) {
  auto room = Find(visit.hub.raidRooms, &MultiRaidRoomClientData::roomUID, ask.roomUID);
  if (!room) return Errors::E_M_JoinMultiRaidRoomReq_NoneRoom;
  if (room->roomState != MultiRoomState::Wait) return Errors::E_M_JoinMultiRaidRoomReq_NotWait;
  if (room->users.size() >= MostUsers) return Errors::E_M_JoinMultiRaidRoomReq_MaxParty;
  LeaveOld(visit);
  Enter(room, *visit.player);
  TellOthers<PJoinMultiRaidRoomNot>(visit, room);
  say.roomData = room;
  return Errors::S_OK;
}

// Changes no room: the guest enters through JoinRoom, which checks the state and the number of
// users at that time. Somebody who stands in any room, this one included, can't be invited.
Errors Invite(Visit& visit, const PInviteMultiRaidRoomReq& ask, PInviteMultiRaidRoomAck&) {
  PInviteMultiRaidRoomNot invitation;
  invitation.roomData = RoomOf(visit.hub, visit.player->Id());
  if (!invitation.roomData) return Errors::E_M_InviteMultiRaidRoomReq_NoneRoom;
  if (!visit.hub.players.Find(ask.targetAccountID)) return Errors::E_M_InviteMultiRaidRoomReq_NoneTargetUserData;
  if (RoomOf(visit.hub, ask.targetAccountID)) return Errors::E_M_InviteMultiRaidRoomReq_TargetUserParty;
  invitation.inviteUserData = visit.player->Card()[0];
  visit.hub.Tell(ask.targetAccountID, invitation);
  return Errors::S_OK;
}

Errors LeaveRoom(Visit& visit, const PLeaveMultiRaidRoomReq&, PLeaveMultiRaidRoomAck&) {
  // Asked beforehand because LeaveOld says nothing when there is no room, and the client is to get
  // an error then.
  if (!RoomOf(visit.hub, visit.player->Id())) return Errors::E_M_LeaveMultiRaidRoomReq_NoneRoomData;
  LeaveOld(visit);
  return Errors::S_OK;
}

Errors GetReady(Visit& visit, const PChangeReadyStateMultiRaidRoomReq& ask, PChangeReadyStateMultiRaidRoomAck& say) {
  auto room = RoomOf(visit.hub, visit.player->Id());
  if (!room) return Errors::E_M_ChangeReadyStateMultiRaidRoomReq_NoneRoom;
  // UserIn can't give null here, as RoomOf found the room by this same account.
  UserIn(room, visit.player->Id())->roomUserState = ask.roomUserState;
  TellOthers<PChangeReadyStateMultiRaidRoomNot>(visit, room);
  say.roomData = room;
  return Errors::S_OK;
}

Errors Kick(Visit& visit, const PKickMultiRaidReq& ask, PKickMultiRaidAck& say) {
  auto room = RoomOf(visit.hub, visit.player->Id());
  if (!IsMaster(room, visit.player->Id())) return Errors::E_M_KickMultiRaidReq_NoneMasterUser;
  // The master can't put himself out; LeaveRoom is the way for that, and it passes the lead on.
  if (ask.targetAccountID == visit.player->Id() || !UserIn(room, ask.targetAccountID)) return Errors::E_M_KickMultiRaidReq_NoneTargetUser;
  // He is taken out first, so the push to the others shows the room without him. As TellOthers no
  // longer finds him in the list, he gets his own message below.
  Remove(visit.hub, room, ask.targetAccountID);
  PKickMultiRaidNot news;
  TellOthers(visit, room, news);
  // Has to be set here again, since TellOthers filled only its copy.
  news.roomData = room;
  visit.hub.Tell(ask.targetAccountID, news);
  say.roomData = room;
  return Errors::S_OK;
}

// Only the level and the secrecy can change; contentsID stays what it was when the room was made.
Errors ChangeRoom(Visit& visit, const PChangeRoomDataReq& ask, PChangeRoomDataAck& say) {
  auto room = RoomOf(visit.hub, visit.player->Id());
  if (!IsMaster(room, visit.player->Id())) return Errors::E_M_KickMultiRaidReq_NoneMasterUser;
  room->contentsLevel = ask.contentsLevel;
  room->secretRoom = ask.secretRoom;
  TellOthers<PChangeRoomDataNot>(visit, room);
  say.roomData = room;
  return Errors::S_OK;
}

Errors ShowEmoticon(Visit& visit, const PSendPartyEmoticonReq& ask, PSendPartyEmoticonAck&) {
  auto room = RoomOf(visit.hub, visit.player->Id());
  // Without a room there is nobody to show it to, and that counts as success.
  if (!room) return Errors::S_OK;
  PSendPartyEmoticonNot news;
  CopySame(ask, news);
  // Doesn't go through TellOthers, which would set roomData; this push carries just what CopySame
  // takes from the request.
  for (auto& user : room->users)
    if (user->accountID != visit.player->Id()) visit.hub.Tell(user->accountID, news);
  return Errors::S_OK;
}

// The fight itself would run on a server of its own; there is none here.
Errors StartRaid(Visit& visit, const PStartMultiRaidReq&, PStartMultiRaidAck& say) {
  auto room = RoomOf(visit.hub, visit.player->Id());
  if (!IsMaster(room, visit.player->Id())) return Errors::E_M_StartMultiRaidReq_TargetRoom;
  // From here on ListRooms leaves the room out and JoinRoom answers NotWait. The state is set
  // before the others are told, so their push shows it too.
  room->roomState = MultiRoomState::Play;
  TellOthers<PStartMultiRaidNot>(visit, room);
  say.roomData = room;
  return Errors::S_OK;
}

}  // namespace

// A new handler must be added to this list to be handed out. Own gets just the function, so the
// kinds of request and answer follow from its parameters.
Answers RaidAnswers() {
  return {Own(ListRooms), Own(CreateRoom), Own(JoinRoom), Own(Invite), Own(LeaveRoom), Own(GetReady),
          Own(Kick), Own(ChangeRoom), Own(ShowEmoticon), Own(StartRaid)};
}

}  // namespace sample
