// Rooms in which players gather for a raid. Who changes something gets an answer, the others in the room a push.
#include "../answer.hpp"

namespace sample {
namespace {

using Room = Ref<MultiRaidRoomClientData>;
constexpr int MostUsers = 3;

List<Room>& Rooms(GameHub& hub) { return hub.players.world.All<MultiRaidRoomClientData>(); }

Ref<MultiRaidUserClientData> UserIn(const Room& room, std::int64_t accountID) { return Find(room->users, &MultiRaidUserClientData::accountID, accountID); }
Room RoomOf(GameHub& hub, std::int64_t accountID) {
  return Find(Rooms(hub), [&](auto& room) { return Has(room.users, &MultiRaidUserClientData::accountID, accountID); });
}
bool IsMaster(const Room& room, std::int64_t accountID) {
  auto user = room ? UserIn(room, accountID) : nullptr;
  return user && user->roomUserType == MultiRoomUserType::Master;
}

template <class Push>
void TellOthers(Visit& my, const Room& room, Push push = {}) {
  push.roomData = room;
  for (auto& user : room->users)
    if (user->accountID != my.Id()) my.hub.Tell(user->accountID, push);
}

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
  if (room->users.empty()) return RemoveFirst(Rooms(hub), &MultiRaidRoomClientData::roomUID, room->roomUID);
  room->users[0]->roomUserType = MultiRoomUserType::Master;
}

void LeaveOld(Visit& my) {  // whoever was cut off still stands in his room
  if (auto room = RoomOf(my.hub, my.Id())) {
    Remove(my.hub, room, my.Id());
    TellOthers<PLeaveMultiRaidRoomNot>(my, room);
  }
}

ANSWER(GetMultiRaidRoomList) {
  say.roomList = FindAll(Rooms(my.hub), [&](auto& room) {
    return room.contentsID == ask.contents && !room.secretRoom && room.roomState == MultiRoomState::Wait;
  });
}

ANSWER(CreateMultiRaidRoom) {
  LeaveOld(my);
  auto room = New<MultiRaidRoomClientData>();
  room->roomUID = ++my.hub.players.world.Number("lastRaidRoom");
  room->channelGroup = my.player->data->accountInfo->ChannelGroup;
  room->contentsID = ask.contents;
  room->contentsLevel = ask.difficult;
  room->secretRoom = ask.secretRoom;
  room->roomState = MultiRoomState::Wait;
  room->users = List<Ref<MultiRaidUserClientData>>::Empty();
  Enter(room, *my.player);
  Rooms(my.hub).push_back(room);
  say.roomData = room;
}

ANSWER(JoinMultiRaidRoom) {
  auto room = Find(Rooms(my.hub), &MultiRaidRoomClientData::roomUID, ask.roomUID);
  if (!room) Refuse(E_M_JoinMultiRaidRoomReq_NoneRoom);
  if (room->roomState != MultiRoomState::Wait) Refuse(E_M_JoinMultiRaidRoomReq_NotWait);
  if (room->users.size() >= MostUsers) Refuse(E_M_JoinMultiRaidRoomReq_MaxParty);
  LeaveOld(my);
  Enter(room, *my.player);
  TellOthers<PJoinMultiRaidRoomNot>(my, room);
  say.roomData = room;
}

ANSWER(InviteMultiRaidRoom) {
  PInviteMultiRaidRoomNot invitation;
  invitation.roomData = RoomOf(my.hub, my.Id());
  if (!invitation.roomData) Refuse(E_M_InviteMultiRaidRoomReq_NoneRoom);
  if (!my.hub.players.Find(ask.targetAccountID)) Refuse(E_M_InviteMultiRaidRoomReq_NoneTargetUserData);
  if (RoomOf(my.hub, ask.targetAccountID)) Refuse(E_M_InviteMultiRaidRoomReq_TargetUserParty);
  invitation.inviteUserData = my.player->Card()[0];
  my.hub.Tell(ask.targetAccountID, invitation);
}

ANSWER(LeaveMultiRaidRoom) {
  if (!RoomOf(my.hub, my.Id())) Refuse(E_M_LeaveMultiRaidRoomReq_NoneRoomData);
  LeaveOld(my);
}

ANSWER(ChangeReadyStateMultiRaidRoom) {
  auto room = RoomOf(my.hub, my.Id());
  if (!room) Refuse(E_M_ChangeReadyStateMultiRaidRoomReq_NoneRoom);
  UserIn(room, my.Id())->roomUserState = ask.roomUserState;
  TellOthers<PChangeReadyStateMultiRaidRoomNot>(my, room);
  say.roomData = room;
}

ANSWER(KickMultiRaid) {
  auto room = RoomOf(my.hub, my.Id());
  if (!IsMaster(room, my.Id())) Refuse(E_M_KickMultiRaidReq_NoneMasterUser);
  if (ask.targetAccountID == my.Id() || !UserIn(room, ask.targetAccountID)) Refuse(E_M_KickMultiRaidReq_NoneTargetUser);
  Remove(my.hub, room, ask.targetAccountID);
  PKickMultiRaidNot news;
  TellOthers(my, room, news);
  news.roomData = room;
  my.hub.Tell(ask.targetAccountID, news);
  say.roomData = room;
}

ANSWER(ChangeRoomData) {
  auto room = RoomOf(my.hub, my.Id());
  if (!IsMaster(room, my.Id())) Refuse(E_M_KickMultiRaidReq_NoneMasterUser);
  room->contentsLevel = ask.contentsLevel;
  room->secretRoom = ask.secretRoom;
  TellOthers<PChangeRoomDataNot>(my, room);
  say.roomData = room;
}

ANSWER(SendPartyEmoticon) {
  auto room = RoomOf(my.hub, my.Id());
  if (!room) return;
  PSendPartyEmoticonNot news;
  CopySame(ask, news);
  for (auto& user : room->users)
    if (user->accountID != my.Id()) my.hub.Tell(user->accountID, news);
}

// The fight itself would run on a server of its own; there is none here.
ANSWER(StartMultiRaid) {
  auto room = RoomOf(my.hub, my.Id());
  if (!IsMaster(room, my.Id())) Refuse(E_M_StartMultiRaidReq_TargetRoom);
  room->roomState = MultiRoomState::Play;
  TellOthers<PStartMultiRaidNot>(my, room);
  say.roomData = room;
}

}  // namespace

}  // namespace sample
