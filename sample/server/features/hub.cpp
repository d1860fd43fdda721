// Signing in, the account, and what the client asks for on its own.
#include "gear.hpp"
#include "model/rules/texts.hpp"
#include "state/story/story_places.hpp"

namespace sample {
namespace {

// Joins a caller to a player and lets him manage the account. `SignUser` finds or adds the player,
// frees it from other callers and runs the moments on which the features hang their `AT` hooks.
// The later answers work on the player found that way: they link further sign-in keys, change the
// name, and store lessons and options. Withdrawing undoes the link for the owner's callers before
// the accounts are removed.
ANSWER(CheckChannelAccountAll) { say.channelData = my.hub.players.AccountsOf(ask.keyType, ask.keyAes12); }

// Whoever is signed in to the account already has to go.
void SendOthersAway(Visit& my) {
  for (auto& other : my.hub.Callers())
    if (other->player == my.player && other.get() != &my.caller) {
      // The notice goes out before the link is cut; after that the other caller has no player.
      other->Notice("DuplicationSignInNotice");
      other->player = nullptr;
    }
}

// He is told until when, and why.
void TurnAway(Visit& my) {
  auto block = New<BlockUser>();
  block->userUid = my->accountInfo->UserUID;
  block->blockType = BlockType::Investigation;
  // Counted from this attempt, so trying again later shows a later time.
  block->blockTime = Clock::Utc() + TimeSpan::Days(1);
  PBlockUserNot notice;
  notice.blockInfo = block;
  // Sent as a message of its own, because the `Need` below ends the sign-in without login data.
  my.caller.Send("BlockUserNot", S_OK, &notice);
  Need(false, E_CheckConnectService_CheckBlockUserInvoke);
}

ANSWER(SignUser) {
  Need(ask.keyType != AuthType::None && !ask.keyAes12.empty(), E_SendSignUser_ConnectedUser);
  my.player = my.hub.players.Find(ask.keyType, ask.keyAes12, ask.channel);
  // Comes before `SendOthersAway` and before the caller is linked, so a blocked sign-in pushes
  // nobody out.
  if (my.player && my.hub.blocked.contains(my.Id())) TurnAway(my);
  // Has to be noted before `Add` fills `my.player`, else nobody would count as new.
  bool isNew = !my.player;
  if (isNew) my.player = &my.hub.players.Add(ask.keyType, ask.keyAes12, ask.channel);
  SendOthersAway(my);
  my.caller.player = my.player;
  my.Number("language") = int(ask.selLanguge);
  // The order matters: a new player first gets his name and starting items, and only then do the
  // hooks of `Dawn` and `SignIn` run on him.
  if (isNew) my.Arrange(Moment::NewPlayer);
  if (isNew && my.hub.rich) my.Arrange(Moment::RichStart);
  my.Arrange(Moment::Dawn);
  my.Arrange(Moment::SignIn);
  my.BeginDay();
  say.loginData = my.player->data;
  say.playData = my.One<RicePotPlayData>();
  if (my.player->guild) say.guildInfo = my.player->guild;
  else Fresh(*say.guildInfo, my.Id());
}

// A provider's account may lead to the player's own from now on, unless it leads to somebody's already.
Player* OwnerOf(Visit& my, AuthType type, const Text& userId) {
  auto accounts = my.hub.players.AccountsOf(type, userId);
  return accounts.empty() ? nullptr : my.hub.players.Find(accounts[0]->accountID);
}
ANSWER(CheckSignUser) {
  // If the key leads to nobody, the reply keeps the `UserUID` it started with.
  if (auto* owner = OwnerOf(my, ask.keyType, ask.keyAes12)) say.regDatas->UserUID = owner->data->accountInfo->UserUID;
}
ANSWER(RegistSignUser) {
  Need(my.player && ask.keyType != AuthType::None && !ask.keyAes12.empty(), E_RegistSignUserReq_SelectSignData);
  // A key that already leads to a player is refused, even if that player is the one asking.
  Need(!OwnerOf(my, ask.keyType, ask.keyAes12), E_RegistSignUserReq_AlReadySelectSignData);
  my.hub.players.Link(*my.player, ask.keyType, ask.keyAes12);
}

ANSWER(GetSeasonData) { say.seasons = my.hub.seasons.All(); }
ANSWER(GetChatServer) { say.serverHost = my.hub.chatAddress(my.Id()); }

// The account -----------------------------------------------------------------------------------

constexpr std::string_view Unnamed = "HLV#";  // whoever is called so may choose a name for nothing

AT(NewPlayer) {
  // Player 42 is called HLV#42. The ID keeps these names apart, and the mark in front opens the
  // free change in `ChangeNickName`.
  my->accountInfo->NickName = fmt::format("{}{}", Unnamed, my.Id());
  my->createdChannelDaySeasonCount = my.Today();
  my.Gain(DataManager::GetStartGameReward(my.Id()));
}

void Rename(Visit& my, const Text& name) {
  Need(name != my->accountInfo->NickName, E_ChangeNickName_SameNickname);
  Need(
      name.size() >= 2 && Extension::CountDbString(name) <= DataManager::GetConstValue(ConstDefType::NickNameTextCount),
      E_ChangeNickName_NicknameCount);
  // Compares with the names of all players, the own one included; that one was already ruled out
  // above.
  Need(std::ranges::none_of(my.hub.players.All(),
                            [&](auto& other) { return other->data->accountInfo->NickName == name; }),
       E_ChangeNickName_SameNickname);
  my->accountInfo->NickName = name;
}
ANSWER(ChangeNickName) {
  // The mark may stand anywhere in the name. Once a name without it is chosen, this way is closed
  // and a ticket is needed.
  Need(std::string_view(my->accountInfo->NickName).find(Unnamed) != std::string_view::npos,
       E_ChangeNickName_DontChangeNickname);
  Rename(my, ask.nickName);
  say.accountInfo = my->accountInfo;
}
ANSWER(ChangeNickNameItem) {
  // Only looks whether the ticket is there. It is paid after `Rename`, so a refused name costs
  // nothing, and nobody is renamed without a ticket.
  Need(my.CanPay({{Extension::ToID(ItemTicketType::ChangeNickName), 1}}));
  Rename(my, ask.nickName);
  my.Pay(Extension::ToID(ItemTicketType::ChangeNickName), 1);
  say.accountInfo = my->accountInfo;
}
ANSWER(CheckString) { say.check = true; }  // nobody minds any word here

ANSWER(SetCheckTutorialData) {
  constexpr int MainLesson = 154;
  say.tutorialData = my.Record(&CheckTutorialData::tutorialID, ask.tutorialID);
  if (ask.tutorialID == MainLesson) GiveOwnWeapon(my);  // it has a lesson of its own
}

ANSWER(SaveOptionData) {
  // Missing entries and unknown types are passed over. The others replace the stored option of the
  // same type, and the reply holds the full stored list.
  for (auto& option : ask.optionData)
    if (option && IsKnown(option->optionType)) Replace(my->optionDatas, option, &ClientOptionData::optionType);
  say.optionData = my->optionDatas;
}

ANSWER(WidthDrawUserUID) {
  Need(ask.nickName == my->accountInfo->NickName, E_WidthDrawUserUID_NickName);
  // Kept apart from `my.player`, which is cleared before `Remove` needs the owner.
  auto owner = my.player->owner;
  // One owner can have several accounts, and a guild in any of them stops the withdrawal. The loop
  // is finished before the first farewell, so a refusal leaves them untouched.
  for (auto& account : my.hub.players.All())
    Need(account->owner != owner || !account->guild, E_WidthDrawUserUID_GuildMember);
  // Each account gets a visit of its own, so the `Farewell` hooks work on its data and not on that
  // of the account asking.
  for (auto& account : my.hub.players.All())
    if (account->owner == owner) Visit{my.hub, my.caller, account.get(), New<ResultData>()}.Arrange(Moment::Farewell);
  // Callers must let go before `Remove`, or they would still point at players that are gone.
  for (auto& caller : my.hub.Callers())
    if (caller->player && caller->player->owner == owner) caller->player = nullptr;
  my.player = nullptr;
  my.hub.players.Remove(owner);
}

}  // namespace
}  // namespace sample
