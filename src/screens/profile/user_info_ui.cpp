/*
 * Fills one profile screen from either of two sources: UpdateInfo takes the data of another
 * player, UpdateMyInfo the cached data of the player himself. Both pack the common values into a
 * Card for Show and then fill the formation, the slots, the skills and the protagonists on their
 * own. Show keeps the account ID, and the friend and block buttons wired in Start act on it later,
 * so an update has to come before they are pressed. Set partyType before either update, as both
 * hand it on.
 */
#include "screens/profile/user_info_ui.hpp"

#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/screen_covers.hpp"
#include "core/service_info.hpp"
#include "model/lists.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbers.hpp"
#include "model/rules/parties.hpp"
#include "state/guild/guild.hpp"
#include "state/items/items.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/party/formations.hpp"
#include "state/party/parties.hpp"
#include "state/party/party_types.hpp"
#include "state/social/chat.hpp"
#include "state/social/friends.hpp"
#include "state/social/profile.hpp"
#include "state/units/level_curves.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/party/formation_title.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

static const Registered<ZubRevolutionIconUI> icon("ZubRevolutionIconUI");
static const Registered<UserInfoUI> registered("UserInfoUI");

void ZubRevolutionIconUI::Start() {
  // OnSelectUnit and UnitID are read at the press, so both may be set or changed after Start.
  node().GetOrAdd<Button>().clicked.Subscribe(this, [this] { if (OnSelectUnit) OnSelectUnit(UnitID); });
  Managers::Server().Events().OnClearRevolutionRoadUnitRewardAck.Subscribe(
      this, [this](auto&&...) { icon->material = nullptr; });
}
void ZubRevolutionIconUI::Init(int zubID) {
  UnitID = zubID;
  // An unknown unit or an unlinked text leaves the name as it was. The picture is asked for
  // regardless, by ID: unit 12 gives "revolutionroad_uniticon_12".
  if (auto unit = DataManager::GetUnitInfo(zubID); unit && zubNameText) zubNameText->SetStringID(unit->nameID);
  Run(Icons::Show(icon, Icons::Named("ui/scene/revolutionroad", "revolutionroad_uniticon_{}", zubID)));
}
void ZubRevolutionIconUI::SetGray() {
  noneObj->SetActive(true);
  getObj->SetActive(false);
}

// Both kinds of profiles ------------------------------------------------------------------------

struct UserInfoUI::Card {
  std::int64_t accountID;
  std::string name, channel;
  int picture, border;
  bool ignition, own;
  // Experience is a running total from which Show derives both the level and the progress within
  // it. A guildUID of 0 or less means no guild.
  std::int64_t experience, power, guildUID;
  std::string guild;
  int guildLogo, guildColor;
};

// The order is the party position: UpdateInfo compares the index with the party size to decide
// which slots show. The pointers own nothing.
std::array<PartyUnitProfileUI*, 6> UserInfoUI::Slots() const {
  return {slot1.get(), slot2.get(), slot3.get(), slot4.get(), slot5.get(), slot6.get()};
}
std::array<FriendShipSkillViewUI*, 7> UserInfoUI::Skills() const {
  return {passive1.get(), passive2.get(), active1.get(), active2.get(), active3.get(), active4.get(), active5.get()};
}

void UserInfoUI::Show(const Card& card) {
  // Must be stored before SetFriendBtn at the end, which looks the friend up by it.
  accountID_ = card.accountID;
  nickname->text = card.name;
  serverText->SetPlain(card.channel);
  profileImage->SetSpMode(card.ignition, !card.own);
  // The picture is a profile ID. The large image needs the unit behind it, while the small one
  // takes the profile ID itself along with the border.
  profileImage->Init(DataManager::GetUnitIDByProfileID(card.picture));
  profileSmallImg->Init(card.picture, card.border);
  level->SetText(DataManager::GetUserLevel(card.experience));
  exp->SetText(DataManagerExtension::GetCurrentExpPerDecimal(card.experience));
  power->SetText(Extension::ValueToString(card.power));
  guildInfoObj->SetActive(card.guildUID > 0);
  guildMark->SetInfo(card.guildLogo, card.guildColor);
  guildName->text = card.guild;
  // UpdateMyInfo narrows changeNickName further after this call, so it must not run before Show.
  for (auto* button : {&changeNickName, &changeProfile}) (*button)->node().SetActive(card.own);
  // Compares accounts instead of using card.own: if the player's own account comes in through
  // UpdateInfo, own is false, yet he still can't block himself.
  addChatBlockList->node().SetActive(card.accountID != ZKUserInfo::GetAccountID());
  SetFriendBtn();
}
void UserInfoUI::ShowRoads(const std::function<bool(const RevolutionRoadInfoScript&)>& opened) {
  // Without this a second update would append the roads to those of the first.
  originZubList_.Clear();
  for (auto& road : SortedByKey(Tables().RevolutionRoadInfo.Rows(), [](auto& row) { return row.revolutionRoadType; })) {
    auto& protagonist = originZubList_.Add();
    protagonist.Init(road->unitID);
    // Init leaves the grey state alone, so a road that counts as opened keeps the look its copy
    // came with.
    if (!opened(*road)) protagonist.SetGray();
  }
}
// A channel missing from the service's list gives the fallback: a text for other players, an empty
// string for the player himself.
static std::string ChannelName(int channel, const std::string& otherwise) {
  auto info = Find(Managers::Get<ServiceInfoManager>().ServiceChannels(), &ChannelInfo::channel, channel);
  return info ? std::string(info->channelName) : otherwise;
}

void UserInfoUI::UpdateInfo(const UserFullData& player, UserDataType kind) {
  constexpr int NoChannel = 22;
  // Set before Show, because Show ends in SetFriendBtn, which offers no friend request to an AI.
  aiUser_ = kind == UserDataType::AI;
  Show({.accountID = player.AccountID,
        .name = player.NickName,
        .channel = ChannelName(player.Channel, Managers::String().GetString(NoChannel)),
        .picture = player.profileUnit,
        .border = player.profileBorder,
        .ignition = player.ignition,
        .own = false,
        .experience = player.unitLevelExp,
        .power = player.partyData ? player.currentBattlePoint : 0,
        .guildUID = player.guildUID,
        .guild = player.guildName,
        .guildLogo = player.logo,
        .guildColor = player.color});
  auto& party = player.partyData;
  auto& levels = player.partiPomationLevel;
  // Either part may be missing. A party without levels counts as formationNone at level 0, so no
  // formation is named whose level is unknown.
  auto formation = party && levels ? party->selFormation : Defines::PartyFormation::formationNone;
  ShowFormation(formation, levels ? ExtendedHelper::GetPartyFormationLevel(*levels, formation) : 0, *formLevelText,
                *formNameText, formImage);
  auto slots = Slots();
  // Without a party the size is 0 and all six slots are hidden. With a size of 5, indexes 0 to 4
  // show and slot6 is hidden. Init runs for hidden slots as well.
  int size = party ? DataManager::GetPartyMaxCount(party->PartyID) : 0;
  for (int i = 0; i < int(slots.size()); ++i) {
    slots[i]->node().SetActive(i < size);
    slots[i]->Init(player);
  }
  for (auto* skill : Skills()) {
    // Written on each update, since UpdateMyInfo sets the same widgets to true.
    skill->movePartyPopup = false;
    skill->Init(partyType, player);
  }
  // Roads count as opened up to the one reached: at type 3, types 1 to 3 are in colour and 4 is
  // grey.
  ShowRoads([&](auto& road) { return player.revolutionRoadType >= road.revolutionRoadType; });
}

// The player's own ------------------------------------------------------------------------------

void UserInfoUI::UpdateMyInfo() {
  // These are dereferenced at once, as is the guild member entry below, so the account data must
  // have arrived before this is called.
  auto& my = ZKUserInfo::my;
  auto& account = *my.accountInfo;
  auto& guild = *my.guildData;
  aiUser_ = false;
  Show({.accountID = account.AccountID,
        .name = account.NickName,
        .channel = ChannelName(account.Channel, ""),
        .picture = account.profileUnit,
        .border = account.profileBorder,
        .ignition = account.ignition,
        .own = true,
        .experience = my.gameProgressInfo->unitLevelExp,
        .power = ZKUserInfo::GetPartyBattlePoint(partyType),
        .guildUID = guild.myGuilmemberInfo->guildUID,
        .guild = guild.guildInfo->guildName,
        .guildLogo = guild.guildInfo->logo,
        .guildColor = guild.guildInfo->color});
  // Comes after Show, which has just switched the button on for the own profile. It stays only if
  // the change is free or at least one ticket is left.
  changeNickName->node().SetActive(ZKUserInfo::IsNicknameFree() ||
                                   ZKUserInfo::GetResourceValue(Extension::ToID(ItemTicketType::ChangeNickName)) > 0);
  auto party = ZKUserInfo::GetPartyInfo(partyType);
  auto formation = party ? party->selFormation : Defines::PartyFormation::formationNone;
  ShowFormation(formation, ZKUserInfo::GetFormationLevel(formation), *formLevelText, *formNameText, formImage);
  auto slots = Slots();
  // Each slot is hidden first, and MyUnitInit is called just for those within the maximum. With a
  // maximum of 5, slot6 is not filled.
  for (int i = 0; i < int(slots.size()); ++i) {
    slots[i]->node().SetActive(false);
    if (i < DataManager::GetPartyMaxCount(partyType)) slots[i]->MyUnitInit(partyType);
  }
  for (auto* skill : Skills()) {
    skill->movePartyPopup = true;
    skill->Init(partyType);
  }
  // For himself a road is open once he owns its unit, whereas UpdateInfo goes by how far the other
  // player's road type has come.
  ShowRoads([](auto& road) { return ZKUserInfo::CheckOwnUnit(road.unitID); });
}

Task<> UserInfoUI::OpenProfileChange() {  // what was earned meanwhile is fetched first; the answer opens it
  auto earned = List<std::int64_t>::Empty();
  for (auto mission : DataManager::CheckProfileBackImageMission()) earned.push_back(mission);
  // With nothing to fetch no answer would come, so the popup is opened here directly.
  if (earned.empty()) co_return void(Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupUserinfoProfileChange));
  // Lives until the coroutine ends, so input stays blocked while the answer is awaited.
  InputBlock still;
  co_await rewardsAsked_.Send(CheckProfileBackImageReq(earned));
}

// What the player can do about others -----------------------------------------------------------

void UserInfoUI::Start() {
  // Uses the same check as OpenProfileChange: the dot is lit exactly when a press would first send
  // a request. The answer puts it out.
  ProfileChangeRedDot->SetActive(!DataManager::CheckProfileBackImageMission().empty());
  Managers::Server().Events().OnCheckProfileBackImageAck.Subscribe(
      this, [this] { ProfileChangeRedDot->SetActive(false); });
  changeProfile->clicked.SubscribeFirst(1, this, [this] { Run(OpenProfileChange()); });
  changeNickName->clicked.SubscribeFirst(1, this,
                                         [] { Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupNicknameChange); });
  friendRequest->clicked.SubscribeFirst(1, this, [this] { Run(ChangeFriendship(true)); });
  friendDel->clicked.SubscribeFirst(1, this, [this] { Run(ChangeFriendship(false)); });
  addChatBlockList->clicked.SubscribeFirst(1, this, [this] { BlockChat(); });
}
void UserInfoUI::SetFriendBtn() {
  auto known = ZKUserInfo::GetFriendInfo(accountID_);
  bool own = accountID_ == ZKUserInfo::GetAccountID();
  // A friend entry in any state hides the request, and only the state Friend shows the removal. An
  // entry in another state therefore shows neither button.
  friendRequest->node().SetActive(!aiUser_ && !own && !known);
  friendDel->node().SetActive(!own && known && known->FriendState == FriendStateType::Friend);
}
Task<> UserInfoUI::ChangeFriendship(bool friends) {
  if (friends) co_await asked_.Send(SendFriendReq(accountID_));
  else co_await asked_.Send(DeleteFriendReq(accountID_));
  // The result of the request is not looked at. The buttons follow the friend list as it stands
  // after the wait.
  SetFriendBtn();
}
void UserInfoUI::BlockChat() {
  constexpr int ListIsFull = 54033, BlockedAlready = 54581;
  // The full list is tested first, so someone already blocked gets the "full" notice when there is
  // no room. With a maximum of 50, 49 entries let the request through and 50 refuse it. The size
  // is cast to signed to match the constant.
  if (std::int64_t(ZKUserInfo::my.chatBlockAccountIDs.size()) >=
      DataManager::GetConstValue(ConstDefType::MaxChatBlockCount))
    ShowPush(ListIsFull, PushState::DOWN);
  else if (ZKUserInfo::IsAlreadyBlockChatAccount(accountID_)) ShowPush(BlockedAlready, PushState::DOWN);
  else asked_.Send(ChatBlockAddReq(accountID_));
}
