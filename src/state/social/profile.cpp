/*
 * Reads the player's own profile set by position and turns several kinds of player record into the
 * one simple form that lists show. The units and backgrounds lie in separate numbered fields,
 * which two tables of member pointers make accessible by index. The conversions share one
 * template, and each overload adds what only its record has.
 */
#include "state/social/profile.hpp"

#include "model/rules/numbered.hpp"
#include "state/user_info.hpp"

using namespace Defines;

namespace ZKUserInfo {

// The order is the numbering: the main unit comes first, then the four others. The table of
// backgrounds has to keep the same order.
static constexpr Numbered profileUnits{&SubProfileSet::mainProfileUnit, &SubProfileSet::subProfileUnit1,
                                       &SubProfileSet::subProfileUnit2, &SubProfileSet::subProfileUnit3,
                                       &SubProfileSet::subProfileUnit4};
static constexpr Numbered profileBacks{&SubProfileSet::mainBackUID, &SubProfileSet::subBackUID1,
                                       &SubProfileSet::subBackUID2, &SubProfileSet::subBackUID3,
                                       &SubProfileSet::subBackUID4};

// Callers count from 0 and the table from 1, so index 0 reads mainProfileUnit and index 2 reads
// subProfileUnit2.
int GetProfileUnitID(int index) { return profileUnits.Get(*my.subProfileSet, index + 1); }
int GetProfileBackUID(int index) { return int(profileBacks.Get(*my.subProfileSet, index + 1)); }
bool IsMultiProfile() {
  // An empty place holds no positive ID, so at least two filled places are needed.
  return std::ranges::count_if(profileUnits, [](auto unit) { return (*my.subProfileSet).*unit > 0; }) > 1;
}

bool IsNicknameFree() {
  // The mark counts anywhere in the name, not just at its start.
  return std::string_view(my.accountInfo->NickName.str()).find("HLV#") != std::string_view::npos;
}

}  // namespace ZKUserInfo

namespace DataManager {

std::int32_t GetUnitIDByProfileID(std::int32_t profileImgID) {
  auto row = Tables().ProfileImg.Find(&ProfileImgScript::profileImgID, profileImgID);
  return row ? row->unitID : 2;
}

}  // namespace DataManager

namespace DataManagerExtension {

// The ID is passed separately because a friend's record names the player in FriendID and the guild
// records in AccountID.
template <class Player>
static Ref<AccountSimpleData> Simple(const Player& player, std::int64_t accountID) {
  auto data = New<AccountSimpleData>();
  data->accountID = accountID;
  data->NickName = player.NickName;
  data->unitLevelExp = player.unitLevelExp;
  data->profileUnit = player.profileUnit;
  data->profileBorder = player.profileBorder;
  data->mainBattlePoint = player.TotalBattlePoint;
  data->guildUID = player.guildUID;
  data->playType = player.playType;
  return data;
}
Ref<AccountSimpleData> GetUserSimpleData(const FriendAccountData& player) {
  // Only the friend's record fills in the guild's name and emblem fields here; the two guild
  // overloads leave them at their initial values.
  auto data = Simple(player, player.FriendID);
  data->guildName = player.guildName;
  data->logo = player.logo;
  data->back = player.back;
  data->color = player.color;
  return data;
}
Ref<AccountSimpleData> GetUserSimpleData(const GuildMemberAccountInfo& player) {
  return Simple(player, player.AccountID);
}
Ref<AccountSimpleData> GetUserSimpleData(const ApplyGuildAccountInfo& player) {
  return Simple(player, player.AccountID);
}

}  // namespace DataManagerExtension
