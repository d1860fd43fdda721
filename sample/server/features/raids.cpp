// Rooms in which players gather for a raid. Who changes something gets an answer, the others in the room a push.
#include "../answer.hpp"
#include "../residents.hpp"

namespace sample {
namespace {

using Room = Ref<MultiRaidRoomClientData>;
std::int64_t MostUsers() { return GetConstValue(ConstDefType::MultiRaidPartyMax); }

// The list itself, shared by all players: what is added or removed through it holds for everybody
// at once.
List<Room>& Rooms(GameHub& hub) { return hub.players.world.All<MultiRaidRoomClientData>(); }

Ref<MultiRaidUserClientData> UserIn(const Room& room, std::int64_t accountID) {
  return Find(room->users, &MultiRaidUserClientData::accountID, accountID);
}
// A player stands in one room at most, since creating and joining call LeaveOld first and an
// invitation refuses those who already have a room. So the first match is the only one.
Room RoomOf(GameHub& hub, std::int64_t accountID) {
  return Find(Rooms(hub), [&](auto& room) { return Has(room.users, &MultiRaidUserClientData::accountID, accountID); });
}
// Takes a null room and says no, so callers need no test for it of their own.
bool IsMaster(const Room& room, std::int64_t accountID) {
  auto user = room ? UserIn(room, accountID) : nullptr;
  return user && user->roomUserType == MultiRoomUserType::Master;
}

template <class Push>
void TellOthers(Visit& my, const Room& room, Push push = {}) {
  // push is a copy. A caller who sends the same news elsewhere must put the room into his own, as
  // KickMultiRaid does.
  push.roomData = room;
  for (auto& user : room->users)
    if (user->accountID != my.Id()) my.hub.Tell(user->accountID, push);
}

void Enter(const Room& room, const Player& player) {
  // The seat number counts up past those taken, so a seat someone left is filled again: with 0 and
  // 2 taken, a count from 0 stops at 1.
  auto user = New<MultiRaidUserClientData>();
  // The first free seat.
  while (Has(room->users, &MultiRaidUserClientData::partyIndex, user->partyIndex)) ++user->partyIndex;
  // Read before the user is added below; afterwards the list would not be empty and nobody would
  // become master.
  user->roomUserType = room->users.empty() ? MultiRoomUserType::Master : MultiRoomUserType::Player;
  user->roomUserState = MultiRoomUserState::Wait;
  user->accountID = player.Id();
  user->userData = player.Card()[0];
  if (auto party = Find(player.data->partys, &Party::PartyID, Defines::PartyType::MultiRaid)) {
    user->selectUnit1 = party->CharacterType1;
    user->selectUnit2 = party->CharacterType2;
  } else if (auto& units = player.data->units; units.size() > 1) {  // a resident has never chosen
    user->selectUnit1 = units[0]->UnitID;
    user->selectUnit2 = units[1]->UnitID;
  }
  room->users.push_back(user);
}
// Remove and End follow each account ID to its player without a test for null, so accounts that
// are gone have to be taken out first.
void ForgetDeleted(GameHub& hub, const Room& room) {
  RemoveAll(room->users, [&](auto& user) { return !hub.players.Find(user.accountID); });
}
// The next one leads when the leader goes; a room without players is given up.
void Remove(GameHub& hub, const Room& room, std::int64_t accountID) {
  RemoveFirst(room->users, &MultiRaidUserClientData::accountID, accountID);
  ForgetDeleted(hub, room);
  // Users stand in the order they came, and residents are passed over. If someone other than the
  // leader goes, this finds the leader himself and nothing changes.
  auto heir =
      std::ranges::find_if(room->users, [&](auto& user) { return !LivesHere(*hub.players.Find(user->accountID)); });
  // Residents alone do not keep a room: it leaves the list even if some still sit in it. Callers
  // hold the room by their own reference and may go on using it.
  if (heir == room->users.end()) return RemoveFirst(Rooms(hub), &MultiRaidRoomClientData::roomUID, room->roomUID);
  (*heir)->roomUserType = MultiRoomUserType::Master;
}

void LeaveOld(Visit& my) {  // whoever was cut off still stands in his room
  if (auto room = RoomOf(my.hub, my.Id())) {
    // Remove comes first, so that the others are shown the room without him and with its new
    // leader.
    Remove(my.hub, room, my.Id());
    TellOthers<PLeaveMultiRaidRoomNot>(my, room);
  }
}

AT(Farewell) { LeaveOld(my); }
AT(SignIn) {                                 // the client may know of another room, or of none, than before
  // Sent even if there is no room; the empty roomData then tells the client so.
  PChangeRoomDataNot news;
  news.roomData = RoomOf(my.hub, my.Id());
  my.hub.Tell(my.Id(), news);
}

ANSWER(GetMultiRaidRoomList) {
  // Secret, full and fighting rooms are not listed; a secret one can still be joined by its
  // roomUID.
  say.roomList = FindAll(Rooms(my.hub), [&](auto& room) {
    return room.contentsID == ask.contents && !room.secretRoom && room.roomState == MultiRoomState::Wait &&
           std::int64_t(room.users.size()) < MostUsers();
  });
}

ANSWER(CreateMultiRaidRoom) {
  LeaveOld(my);
  auto room = New<MultiRaidRoomClientData>();
  // The counter belongs to the world and only rises here, so two rooms do not share a number.
  room->roomUID = ++my.hub.players.world.Number("lastRaidRoom");
  room->channelGroup = my.player->data->accountInfo->ChannelGroup;
  room->contentsID = ask.contents;
  room->contentsLevel = ask.difficult;
  room->secretRoom = ask.secretRoom;
  room->roomState = MultiRoomState::Wait;
  room->users = List<Ref<MultiRaidUserClientData>>::Empty();
  // Whoever enters an empty room becomes its master, which makes the creator the leader.
  Enter(room, *my.player);
  Rooms(my.hub).push_back(room);
  say.roomData = room;
}

ANSWER(JoinMultiRaidRoom) {
  auto room = Find(Rooms(my.hub), &MultiRaidRoomClientData::roomUID, ask.roomUID);
  // All refusals come before LeaveOld, so a failed attempt leaves the player in the room he had.
  if (!room) Refuse(E_M_JoinMultiRaidRoomReq_NoneRoom);
  if (room->roomState != MultiRoomState::Wait) Refuse(E_M_JoinMultiRaidRoomReq_NotWait);
  if (std::int64_t(room->users.size()) >= MostUsers()) Refuse(E_M_JoinMultiRaidRoomReq_MaxParty);
  LeaveOld(my);
  Enter(room, *my.player);
  TellOthers<PJoinMultiRaidRoomNot>(my, room);
  say.roomData = room;
}

// Who lives here comes along at once.
void Bring(Visit& my, const Room& room, const Player& resident) {
  // Tested here because a resident skips JoinMultiRaidRoom, where an invited player meets the same
  // limit.
  if (std::int64_t(room->users.size()) >= MostUsers()) Refuse(E_M_JoinMultiRaidRoomReq_MaxParty);
  Enter(room, resident);
  // He sends no request of his own to say he is ready, and while he waits IsReady would hold up
  // the start.
  UserIn(room, resident.Id())->roomUserState = MultiRoomUserState::Ready;
  TellOthers<PJoinMultiRaidRoomNot>(my, room);
  // TellOthers leaves out the one who invites, and his answer carries no room, so he gets the push
  // separately.
  PJoinMultiRaidRoomNot news;
  news.roomData = room;
  my.hub.Tell(my.Id(), news);
}
ANSWER(InviteMultiRaidRoom) {
  PInviteMultiRaidRoomNot invitation;
  invitation.roomData = RoomOf(my.hub, my.Id());
  auto* invited = my.hub.players.Find(ask.targetAccountID);
  if (!invitation.roomData) Refuse(E_M_InviteMultiRaidRoomReq_NoneRoom);
  if (!invited) Refuse(E_M_InviteMultiRaidRoomReq_NoneTargetUserData);
  if (RoomOf(my.hub, ask.targetAccountID)) Refuse(E_M_InviteMultiRaidRoomReq_TargetUserParty);
  if (LivesHere(*invited)) return Bring(my, invitation.roomData, *invited);
  invitation.inviteUserData = my.player->Card()[0];
  // Only the invitation goes out; the guest takes a seat when he sends JoinMultiRaidRoom himself.
  my.hub.Tell(ask.targetAccountID, invitation);
}

ANSWER(LeaveMultiRaidRoom) {
  // LeaveOld does nothing without a room, so the refusal has to be made here.
  if (!RoomOf(my.hub, my.Id())) Refuse(E_M_LeaveMultiRaidRoomReq_NoneRoomData);
  LeaveOld(my);
}

ANSWER(ChangeReadyStateMultiRaidRoom) {
  auto room = RoomOf(my.hub, my.Id());
  if (!room) Refuse(E_M_ChangeReadyStateMultiRaidRoomReq_NoneRoom);
  // RoomOf found the room by this very account, so UserIn cannot be null.
  UserIn(room, my.Id())->roomUserState = ask.roomUserState;
  TellOthers<PChangeReadyStateMultiRaidRoomNot>(my, room);
  say.roomData = room;
}

ANSWER(KickMultiRaid) {
  auto room = RoomOf(my.hub, my.Id());
  if (!IsMaster(room, my.Id())) Refuse(E_M_KickMultiRaidReq_NoneMasterUser);
  if (ask.targetAccountID == my.Id() || !UserIn(room, ask.targetAccountID)) Refuse(E_M_KickMultiRaidReq_NoneTargetUser);
  // Once removed, the kicked player is no longer among those TellOthers reaches, and gets the news
  // by himself below.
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

// Who changes his party for raids shows it in his room.
AT(AfterAnswer) {
  // Runs after every kind of answer, even one without a player, so most of the work is finding out
  // that nothing is to be told.
  auto room = my.player ? RoomOf(my.hub, my.Id()) : nullptr;
  auto party = room ? Find(my->partys, &Party::PartyID, Defines::PartyType::MultiRaid) : nullptr;
  if (!party) return;
  auto user = UserIn(room, my.Id());
  // exchange stores the new unit and hands back the old one for comparison. Both stand in
  // statements of their own: joined by &&, an unchanged first unit is needed before the second
  // would be stored.
  bool first = std::exchange(user->selectUnit1, party->CharacterType1) == party->CharacterType1;
  bool second = std::exchange(user->selectUnit2, party->CharacterType2) == party->CharacterType2;
  if (first && second) return;
  TellOthers<PChangeUnitMultiRaidRoomNot>(my, room);
  PChangeUnitMultiRaidRoomNot news;
  news.roomData = room;
  // The answer belonged to another request, so he too learns of the change by push.
  my.hub.Tell(my.Id(), news);
}

// Only those of type Player hold up the start. The master need not be ready, and a room with him
// alone counts as ready.
bool IsReady(const Room& room) {
  return std::ranges::none_of(room->users, [](auto& user) {
    return user->roomUserType == MultiRoomUserType::Player && user->roomUserState == MultiRoomUserState::Wait;
  });
}

// A host who lets a full room wait has to go. Everybody in it reports him.
ANSWER(TimeOutStartMultiRaid) {
  auto room = RoomOf(my.hub, my.Id());
  // The first report takes the host out, so the room is no longer full and further reports are
  // refused.
  bool waits = room && room->roomState == MultiRoomState::Wait && std::int64_t(room->users.size()) == MostUsers() &&
               IsReady(room);
  if (!waits || !IsMaster(room, ask.targetAccountID)) Refuse(E_M_TimeOutStartMultiRaidReq_NoneTargetUser);
  Remove(my.hub, room, ask.targetAccountID);
  PTimeOutStartMultiRaidNot news;
  TellOthers(my, room, news);
  news.roomData = room;
  // A host who reports himself has the room in his answer already.
  if (ask.targetAccountID != my.Id()) my.hub.Tell(ask.targetAccountID, news);
  say.roomData = room;
}

// The fight itself would run on a server of its own. There is none here: the party wins at once.
constexpr auto Ticket = Extension::ToID(ItemTicketType::MultiRaid);
bool HasFreeEntry(const Player& player) {
  return player.data->gameProgressInfo->weeklyRaidDungeonFreeTicket <
         GetConstValue(ConstDefType::WeaklyMultiRaidFreeTicketMax);
}
// Free entries of the week go first, then tickets. The result decides in End whether there is a
// reward.
bool PayEntry(Player& player, ResultData& changes) {  // false: he has none, and fights along for nothing
  if (!HasFreeEntry(player)) return player.Spend(changes, Ticket, 1);
  ++player.data->gameProgressInfo->weeklyRaidDungeonFreeTicket;
  return true;
}
void End(Visit& my, const Room& room) {
  auto same = [&](auto& row) { return row.raidType == room->contentsID && row.difficulty == room->contentsLevel; };
  room->roomState = MultiRoomState::Wait;
  ForgetDeleted(my.hub, room);
  // A loop of its own, so that everybody is set back before the first push shows the room.
  for (auto& user : room->users) user->roomUserState = MultiRoomUserState::Wait;
  for (auto& user : room->users) {
    auto& player = *my.hub.players.Find(user->accountID);
    PEndMultiRaidNot news;
    news.roomData = room;
    news.result = New<MultiRaidResultData>();
    news.result->accountID = user->accountID;
    news.result->playResultState = MultiRaidPlayState::Clear;
    news.changeData = New<ResultData>();
    bool paid = PayEntry(player, *news.changeData);
    for (auto& row : FindAll(Tables().MultiBossBaseReward.Rows(), same))
      news.baseResult.push_back(ItemOf(row->rewardIteamType, row->rewardItemCount));
    // Two weighted draws: first a group for this raid and difficulty, then one reward out of that
    // group. If either finds nothing, the base reward stands alone.
    if (auto group =
            my.Draw(FindAll(Tables().MultiBossRandomGroup.Rows(), same), &MultiBossRandomGroupScript::frequency))
      if (auto row = my.Draw(
              Tables().MultiBossRandomReward.All(&MultiBossRandomRewardScript::resultGroupUID, group->resultGroupUID),
              &MultiBossRandomRewardScript::frequency))
        news.baseResult.push_back(ItemOf(row->rewardType, row->rewardCount));
    // Emptied before the gains are made, so neither the player's items nor his news show a reward
    // he did not pay for.
    if (!paid) news.baseResult = {};
    for (auto& item : news.baseResult) player.Gain(*news.changeData, *item);
    player.Complete(*news.changeData);
    my.hub.Tell(user->accountID, news);
    PChangeRoomDataNot again;                // it waits for the next fight
    again.roomData = room;
    my.hub.Tell(user->accountID, again);
  }
}
AT(NewWeek) { my->gameProgressInfo->weeklyRaidDungeonFreeTicket = 0; }

ANSWER(StartMultiRaid) {
  auto room = RoomOf(my.hub, my.Id());
  if (!IsMaster(room, my.Id()) || !IsReady(room)) Refuse(E_M_StartMultiRaidReq_TargetRoom);
  // Only the one who starts must be able to pay; the others are settled one by one in End.
  Need(HasFreeEntry(*my.player) || my.Held(Ticket), E_StartMultiRaidReq_TicketCost);
  room->roomState = MultiRoomState::Play;
  TellOthers<PStartMultiRaidNot>(my, room);
  say.roomData = room;
  End(my, room);
}

}  // namespace

}  // namespace sample
