/*
 * Compares and completes option records, boils several kinds of player down to one brief account
 * record, and tells whether a tutorial may start. The option functions share one list of pointers
 * to the numbered members, so all ten values are treated alike. The three player overloads go
 * through one template. Apart from filling defaults into the record it is given, the code here
 * only reads.
 */
#include "state/social/stored_options.hpp"

#include "model/lists.hpp"
#include "model/rules/numbered.hpp"
#include "state/bookmarks.hpp"
#include "state/content_open.hpp"
#include "state/user_info.hpp"

using namespace Defines;

namespace DataManagerExtension {

// Options ---------------------------------------------------------------------------------------

static constexpr auto values = NUMBERED(ClientOptionData, optionValue, 10);

bool CompareOptionData(const ClientOptionData& one, const ClientOptionData& other) {
  return one.AccountID == other.AccountID && one.optionType == other.optionType &&
         std::ranges::all_of(values, [&](auto value) { return one.*value == other.*value; });
}
std::int64_t GetOptionData(const List<Ref<ClientOptionData>>& options, GamePlayOption type, std::int32_t index) {
  // Get counts from 1, so index 0 asks for the first value. A missing record gives -1 as well, so
  // the caller cannot tell it from a value that was never set.
  auto record = Find(options, &ClientOptionData::optionType, type);
  return record ? values.Get(*record, index + 1, -1) : -1;
}
bool CheckServerOptionDataOld(const ClientOptionData& local, const ClientOptionData& server) {
  // Two values that are both set may differ without counting: local 3 against server 5 gives
  // false, local 3 against server -1 gives true.
  return std::ranges::any_of(values, [&](auto value) { return local.*value >= 0 && server.*value == -1; });
}
bool ApplyDefaultOption(ClientOptionData& options, const ClientOptionData& defaults) {
  bool applied = false;
  for (auto value : values)
    if (options.*value == -1 && defaults.*value >= 0) {
      // Only gaps are filled. A stored 0 is a real choice and stays, and a default of -1 is not
      // copied, so true means that the record did change.
      options.*value = defaults.*value;
      applied = true;
    }
  return applied;
}
SystemLanguage ConvertLanguage(std::int32_t deviceLanguage) {
  // The range is tested before the cast; Unknown itself and negative numbers fall to English too.
  return deviceLanguage >= 0 && deviceLanguage < int(SystemLanguage::Unknown) ? SystemLanguage(deviceLanguage)
                                                                              : SystemLanguage::English;
}

// Players ---------------------------------------------------------------------------------------

template <class Player>
static Ref<AccountSimpleData> Simple(const Player& player, std::int64_t accountID) {
  // The ID comes in apart because friends keep it in FriendID and the guild types in AccountID.
  // The other members must have the same names in each Player.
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
  // Only friends bring the guild's name and emblem along; the other overloads leave those members
  // as New made them.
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

bool CheckOpenTutorial(const TutorialInfoScript& tutorial) {
  if (ZKUserInfo::CheckClearTutorial(tutorial.tutorialID)) return false;
  // A tutorialID of -1 here means that no tutorial has to come before. The one before is looked up
  // in the clear list, while the tutorial itself is judged by CheckClearTutorial above.
  if (tutorial.preTutorialID != -1 && !ZKUserInfo::CheckTutorialClearList(tutorial.preTutorialID)) return false;
  return ZKUserInfo::my.gameProgressInfo->completeStoryUID >= tutorial.openStoryValue;
}

}  // namespace DataManagerExtension
