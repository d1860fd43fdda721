// Friends: who asked whom, who said yes, and a gift a day in each direction.
#include "../answer.hpp"
#include "../residents.hpp"

namespace sample {
namespace {

// What a player has to do with another one, and the gift that he got from him today. The other one has the same of him.
// It stays when they part: who makes up on the same day neither loses a gift nor gets another.
using Tie = Ref<FriendInfo>;

// Gives the player's own side of the pair, or null if the two never had to do with each other. The
// other side is in the other player's list.
Tie Between(Player& player, std::int64_t other) { return Find(player.All<FriendInfo>(), &FriendInfo::FriendID, other); }
// No tie at all and a tie left over after parting both give None, so callers needn't tell them
// apart.
FriendStateType StateOf(Player& player, const Player& other) {
  auto tie = Between(player, other.Id());
  return tie ? tie->FriendState : FriendStateType::None;
}
// Refuses an unknown account, and also the player himself: he is turned into null before Need sees
// him.
Player& Other(Visit& my, std::int64_t accountID) {
  auto* other = my.hub.players.Find(accountID);
  return *Need(other != my.player ? other : nullptr);
}

// Changes one side only. A tie that exists keeps its gift state, which is what lets gifts outlast
// a parting on the same day.
void Set(Player& player, std::int64_t other, FriendStateType state) {
  auto tie = Between(player, other);
  if (!tie) {
    tie = New<FriendInfo>();
    tie->AccountID = player.Id();
    tie->FriendID = other;
    player.All<FriendInfo>().push_back(tie);
  }
  tie->FriendState = state;
}
// Both sides must change together, as each player reads only his own. A request is Send for the
// one who asks and Receive for the one who is asked.
void Set(Player& one, Player& other, FriendStateType state, FriendStateType forOther) {
  Set(one, other.Id(), state);
  Set(other, one.Id(), forOther);
}

// How many it were today, also to and from who has gone since
constexpr auto GiftsSent = "giftsSent", GiftsTaken = "giftsTaken";

// A new day begins without gifts, but the people who live here have sent theirs.
void BeginDay(Visit& my, Player& player) {
  // Stores today and gives back the day kept before. If 41 was kept and today is 42, the gifts are
  // reset; the next call finds 42 and returns. So it can be called before each use of the gifts,
  // for either player.
  if (std::exchange(player.beside.Number("dayOfGifts"), my.Today()) == my.Today()) return;
  player.beside.Number(GiftsSent) = player.beside.Number(GiftsTaken) = 0;
  for (auto& tie : player.All<FriendInfo>()) {
    auto* other = my.hub.players.Find(tie->FriendID);
    // All ties are reset, also those of people who have parted. Only a friend who lives here has a
    // gift waiting at once.
    bool sent = other && LivesHere(*other) && tie->FriendState == FriendStateType::Friend;
    tie->giftState = sent ? GiftState::Send : GiftState::None;
  }
}

void Befriend(Visit& my, Player& other) {
  auto& me = *my.player;
  // Both days must have begun before the gift state is read below, or it could be one left from an
  // earlier day.
  BeginDay(my, me);
  BeginDay(my, other);
  Set(me, other, FriendStateType::Friend, FriendStateType::Friend);
  auto& gift = Between(me, other.Id())->giftState;
  // Only None becomes Send. If today's gift was already taken before they parted, the state is
  // Recv and stays so.
  if (LivesHere(other) && gift == GiftState::None) gift = GiftState::Send;  // they begin with one
}

// Reads the other one's tie, since a gift is noted with the one who gets it. Send and Recv both
// mean that it was given today. His day is begun first, because he may not have been here yet.
bool HasGiven(Visit& my, Player& to) {
  BeginDay(my, to);
  auto theirs = Between(to, my.Id());
  return theirs && theirs->giftState != GiftState::None;
}
// Joins both sides of the pair: recvState comes from the player's own tie, sendState from the
// other one's.
Ref<FriendAccountData> Card(Visit& my, Player& other) {
  auto known = other.Card()[0];
  auto card = New<FriendAccountData>();
  // Comes before the fields below, which have other names on the two types or belong to this pair
  // and must not be overwritten.
  CopySame(*known, *card);
  card->AccountID = my.Id();
  card->FriendID = other.Id();
  card->Channel = known->channel;
  card->ChannelGroup = known->channelGroup;
  card->TotalBattlePoint = known->mainBattlePoint;
  card->PvPPartyBattlePoint = known->pvpBattlePoint;
  card->playType = my.hub.IsHere(other.Id()) ? UserPlayType::Connect : UserPlayType::Disconnect;
  if (auto mine = Between(*my.player, other.Id()))
    card->FriendState = mine->FriendState, card->recvState = mine->giftState;
  if (HasGiven(my, other)) card->sendState = GiftState::Send;
  return card;
}
List<Ref<FriendAccountData>> All(Visit& my) {
  // Begins the day so that recvState on the cards is today's. Ties that ended, and those whose
  // player is gone, get no card.
  BeginDay(my, *my.player);
  auto cards = List<Ref<FriendAccountData>>::Empty();
  for (auto& tie : my.All<FriendInfo>())
    if (auto* other = my.hub.players.Find(tie->FriendID); other && tie->FriendState != FriendStateType::None)
      cards.push_back(Card(my, *other));
  return cards;
}

int FriendsOf(Player& player) {
  // Requests that are still open don't count towards the maximum.
  return CountOf(player.All<FriendInfo>(), &FriendInfo::FriendState, FriendStateType::Friend);
}
int Today(Visit& my, const char* gifts) {
  // Without this the first question of a day would be answered with the count of the day before.
  BeginDay(my, *my.player);
  return int(my.Number(gifts));
}

// Asking, answering, parting ---------------------------------------------------------------------

// Those who live here say yes when he looks the next time. Two of them ask a newcomer by themselves.
ANSWER(GetFriendInfo) {
  auto residents = Residents(my);
  // The exchange gives back the old value, so the two requests come only once, even if the player
  // turns them down.
  if (!std::exchange(my.Number("welcomed"), 1))
    for (auto* asks : {residents[1], residents[4]})
      Set(*my.player, *asks, FriendStateType::Receive, FriendStateType::Send);
  // Befriend finds a tie on this side already, so the list doesn't grow while it is being walked.
  for (auto& tie : my.All<FriendInfo>())
    if (auto* other = my.hub.players.Find(tie->FriendID);
        other && LivesHere(*other) && tie->FriendState == FriendStateType::Send)
      Befriend(my, *other);
  // Built after the residents have answered, so that those who just said yes are shown as friends.
  say.friends = All(my);
  say.sendCount = Today(my, GiftsSent);
  say.recvCount = Today(my, GiftsTaken);
}
ANSWER(GetRecommendedFriendInfo) {
  Residents(my);
  for (auto& other : my.hub.players.All()) {
    // Whoever has parted from the player is None again and can be recommended. After 20 cards the
    // rest are passed over.
    if (other.get() == my.player || StateOf(*my.player, *other) != FriendStateType::None ||
        say.recommendedFriends.size() >= 20)
      continue;
    auto card = Card(my, *other);
    card->AccountID = other->Id();               // here it is the stranger's
    say.recommendedFriends.push_back(card);
  }
}

ANSWER(SendFriend) {
  auto& other = Other(my, ask.FriendID);
  auto most = GetConstValue(ConstDefType::MaxFriends);
  Need(FriendsOf(*my.player) < most, E_SendFriend_MaxCount);
  Need(FriendsOf(other) < most, E_SendFriend_ReciveMaxCount);
  // None and Receive are the only states that go on: asking again or asking a friend is refused.
  // If the other one has already asked, this request is the yes.
  auto state = StateOf(*my.player, other);
  Need(state == FriendStateType::None || state == FriendStateType::Receive, E_SendFriend_ErrorSend);
  if (state == FriendStateType::Receive) Befriend(my, other);
  else Set(*my.player, other, FriendStateType::Send, FriendStateType::Receive);
  say.friendAccountData = Card(my, other);
}
ANSWER(AcceptFriend) {
  auto& other = Other(my, ask.FriendID);
  Need(StateOf(*my.player, other) == FriendStateType::Receive);
  auto most = GetConstValue(ConstDefType::MaxFriends);
  // A full list sets the code instead of refusing, so the card below is still filled in, with the
  // request still open.
  if (FriendsOf(*my.player) >= most || FriendsOf(other) >= most) my.code = E_SendFriend_ReciveMaxCount;
  else Befriend(my, other);
  say.friendAccountData = Card(my, other);
}
ANSWER(DeleteFriend) {
  auto& other = Other(my, ask.FriendID);
  // Made before the parting, so it shows what they were to each other until now.
  say.friendAccountData = Card(my, other);
  // Without a tie there is nothing to end, and Set would create one on both sides. The same path
  // turns down a request or takes one back.
  if (Between(*my.player, other.Id())) Set(*my.player, other, FriendStateType::None, FriendStateType::None);
}

AT(Farewell) {                                   // nobody waits for the gifts of who is gone
  for (auto& other : my.hub.players.All()) RemoveFirst(other->All<FriendInfo>(), &FriendInfo::FriendID, my.Id());
}

Player& Named(Visit& my, const Text& name, Errors otherwise) {
  Need(name != my->accountInfo->NickName, E_FindUser_SameMyNickname);
  // Called before the search, so that those who live here can be found by name as well.
  Residents(my);
  for (auto& other : my.hub.players.All()) if (other->data->accountInfo->NickName == name) return *other;
  Refuse(otherwise);
}
ANSWER(FindFriend) { say.friendAccountData = Card(my, Named(my, ask.nickname, E_FindFriend_FindFriend)); }
ANSWER(FindUser) {
  auto& other = Named(my, ask.nickname, E_FindUser_NoneUser);
  say.simpleData = other.Card()[0];
  say.simpleData->playType = my.hub.IsHere(other.Id()) ? UserPlayType::Connect : UserPlayType::Disconnect;
}

// Whom the player doesn't want to hear in the chat -------------------------------------------------

ANSWER(ChatBlockAdd) {
  auto& blocked = my->blockAccountIDs;
  Need(ask.blockAccountID != my.Id(), E_ChatBlock_SelfBlock);
  // Only a player who exists can be blocked, and only once, so that one deletion is enough to lift
  // it.
  Need(my.hub.players.Find(ask.blockAccountID) && !std::ranges::count(blocked, ask.blockAccountID),
       E_ChatBlock_InsertChatBlockError);
  Need(std::int64_t(blocked.size()) < GetConstValue(ConstDefType::MaxChatBlockCount),
       E_ChatBlockAdd_MaxChatBlockCountError);
  blocked.push_back(ask.blockAccountID);
  my.changes->blockAccountIDs = blocked;
}
ANSWER(ChatBlockDelete) {
  // The number of erased entries is the check: 0 means that he wasn't blocked.
  Need(std::erase(my->blockAccountIDs.Make(), ask.blockAccountID), E_ChatBlock_DeleteChatBlockError);
  my.changes->blockAccountIDs = my->blockAccountIDs;
}
ANSWER(GetChatBlockList) {
  // Blocked players who are gone are left out of the answer but stay in the list, where they still
  // count towards the maximum.
  for (auto blocked : my->blockAccountIDs)
    if (auto* other = my.hub.players.Find(blocked)) {
      auto shown = New<ChatBlockUserInfo>();
      CopySame(*other->Card()[0], *shown);
      shown->nickName = other->data->accountInfo->NickName;
      say.blockUserList.push_back(shown);
    }
}

// Gifts ------------------------------------------------------------------------------------------

Items Pay(Visit& my, std::int64_t itemType, std::int64_t each, int gifts) {
  // Gives, while my.Pay takes. Three gifts at 10 each become one entry of 30. With no gifts or no
  // kind of item, nothing is gained.
  Items rewards;
  if (gifts && itemType) rewards = my.Gain(Items{ItemOf(itemType, each * gifts)});
  return rewards;
}
// The condition takes any row, so the first one of the table sets the worth of all gifts.
Ref<FriendGiftInfoScript> Worth() { return Need(Tables().FriendGiftInfo.Find([](auto&) { return true; })); }

// To everybody, or to the one; gives whom it reached.
List<Ref<FriendAccountData>> Give(Visit& my, int day, std::int64_t only = 0) {
  // The day that the client believes in must be today's; a list from yesterday would show gifts as
  // still open.
  Need(day == my.Today(), E_SendFriendGift_DaySeasonCountNoneMatched);
  auto reached = List<Ref<FriendAccountData>>::Empty();
  auto left = GetConstValue(ConstDefType::GiftSendMaxCount) - Today(my, GiftsSent);
  for (auto& card : All(my)) {
    bool open = card->FriendState == FriendStateType::Friend && card->sendState == GiftState::None &&
                (!only || card->FriendID == only);
    // The order matters: left goes down only for friends who can get a gift. With 2 left and three
    // open friends, two are reached and the third is passed over.
    if (!open || left-- <= 0) continue;
    auto& other = Other(my, card->FriendID);
    // Noted on the friend's side, where he will take it. His day has already begun, as All made
    // his card through HasGiven; otherwise his next BeginDay would wipe this gift out.
    Between(other, my.Id())->giftState = GiftState::Send;
    // A new card, since the one from All still says that nothing was sent.
    reached.push_back(Card(my, other));
  }
  Need(!reached.empty(), E_SendFriendGift_NoneFriendInfo);
  my.Number(GiftsSent) += std::int64_t(reached.size());
  my.Count(CollectionType::MissionCustomCollection1, 2, std::int64_t(reached.size()));
  return reached;
}
List<Ref<FriendAccountData>> Take(Visit& my, std::int64_t only = 0) {
  BeginDay(my, *my.player);
  Need(!only || StateOf(*my.player, Other(my, only)) == FriendStateType::Friend, E_RecvFriendGift_NotFriendState);
  auto taken = List<Ref<FriendAccountData>>::Empty();
  auto left = GetConstValue(ConstDefType::GiftRecvMaxCount) - Today(my, GiftsTaken);
  for (auto& tie : my.All<FriendInfo>()) {
    // left is tested last, so ties without a waiting gift don't use up the number that may still
    // be taken today.
    if (tie->FriendState != FriendStateType::Friend || tie->giftState != GiftState::Send ||
        (only && tie->FriendID != only) || left-- <= 0)
      continue;
    // Recv and not None, so that HasGiven still sees today's gift and the friend can't send a
    // second one.
    tie->giftState = GiftState::Recv;
    taken.push_back(Card(my, Other(my, tie->FriendID)));
  }
  Need(!taken.empty(), E_RecvFriendGift_NotRecvStateSend);
  my.Number(GiftsTaken) += std::int64_t(taken.size());
  return taken;
}

ANSWER(SendFriendGift) {
  // The first entry exists, because Give refuses when it reached nobody.
  say.sendFriend = Give(my, ask.clientDaySeasonCount, ask.firendAccountID)[0];
  say.rewards = Pay(my, Worth()->sendRewardItemType, Worth()->sendRewardItemCount, 1);
  say.sendCount = Today(my, GiftsSent);
}
ANSWER(SendFriendGiftAll) {
  say.sendFriend = Give(my, ask.clientDaySeasonCount);
  // Paid for each friend who was reached, which can be fewer than there are when the day's maximum
  // cuts the list short.
  say.rewards = Pay(my, Worth()->sendRewardItemType, Worth()->sendRewardItemCount, int(say.sendFriend.size()));
  say.sendCount = Today(my, GiftsSent);
}
ANSWER(RecvFriendGift) {
  say.recvFriend = Take(my, ask.firendAccountID)[0];
  say.rewards = Pay(my, Worth()->recvRewardItemType, Worth()->recvRewardItemCount, 1);
  say.recvCount = Today(my, GiftsTaken);
}
ANSWER(RecvFriendGiftAll) {
  say.recvFriend = Take(my);
  // As with sending, the number of gifts really taken decides, not the number of friends.
  say.rewards = Pay(my, Worth()->recvRewardItemType, Worth()->recvRewardItemCount, int(say.recvFriend.size()));
  say.recvCount = Today(my, GiftsTaken);
}

}  // namespace
}  // namespace sample
