#include "state/social/profile.hpp"

#include "model/lists.hpp"
#include "model/rules/numbered.hpp"
#include "state/server_events.hpp"
#include "state/story/chapters.hpp"
#include "state/story/story.hpp"
#include "state/units/revolution_road.hpp"
#include "state/units/unit_lists.hpp"
#include "state/user_info.hpp"

using namespace Defines;

namespace ZKUserInfo {

// Profiles --------------------------------------------------------------------------------------

static constexpr Numbered profileUnits{&SubProfileSet::mainProfileUnit, &SubProfileSet::subProfileUnit1,
                                       &SubProfileSet::subProfileUnit2, &SubProfileSet::subProfileUnit3,
                                       &SubProfileSet::subProfileUnit4};
static constexpr Numbered profileBacks{&SubProfileSet::mainBackUID, &SubProfileSet::subBackUID1,
                                       &SubProfileSet::subBackUID2, &SubProfileSet::subBackUID3,
                                       &SubProfileSet::subBackUID4};

int GetProfileUnitID(int index) { return profileUnits.Get(*my.subProfileSet, index + 1); }
int GetProfileBackUID(int index) { return int(profileBacks.Get(*my.subProfileSet, index + 1)); }
bool IsMultiProfile() {
  return std::ranges::count_if(profileUnits, [](auto unit) { return (*my.subProfileSet).*unit > 0; }) > 1;
}

bool IsNicknameFree() {
  return std::string_view(my.accountInfo->NickName.str()).find("HLV#") != std::string_view::npos;
}

// Voices ----------------------------------------------------------------------------------------

static bool Within(int value, int first, int last) {
  return first <= last ? first <= value && value <= last
                       : value >= first || value <= last;  // over the turn of the year
}

CelebrationVoice IsCelebrationVoiceMode(int unitID) {
  if (!GetClientLockEvent(ServerEventType::CelebrationVoiceLock).empty()) return {};
  auto today = Clock::Utc();
  auto voices = SortedByKey(Tables().UnitCelebrationVoiceList.All(&UnitCelebrationVoiceListScript::unitID, unitID),
                            [](auto& voice) { return voice.order; });
  auto voice = Find(voices, [&](auto& voice) {
    return Within(today.Month(), voice.startMonth, voice.endMonth) && Within(today.Day(), voice.startDay, voice.endDay);
  });
  return {voice, voice && GetUnitCelebrationVoice(voice->celebrationVoiceID)};
}
void SetUnitCelebrationVoice(const Ref<UserBuyUnitCelebrationVoice>& voice) {
  RemoveFirst(my.unitCelebrationVoices, &UserBuyUnitCelebrationVoice::accountID, GetAccountID(),
              &UserBuyUnitCelebrationVoice::celebrationVoiceID, voice->celebrationVoiceID);
  my.unitCelebrationVoices.push_back(voice);
}
Ref<UserBuyUnitCelebrationVoice> GetUnitCelebrationVoice(int voiceID) {
  return Find(my.unitCelebrationVoices, &UserBuyUnitCelebrationVoice::celebrationVoiceID, voiceID);
}

// Picture book ----------------------------------------------------------------------------------

static std::string VideoKey(int index) { return "VideoIndex_" + std::to_string(index); }
bool CheckPictureBookRedDot(int season, int chapterID, int index) {
  return Has(DataManager::GetStoryVideoInfoList(), [=](auto& video) {
    bool selected = season != -1      ? video.season == season
                    : chapterID != -1 ? video.chapter == chapterID
                                      : video.videoIndex == index;
    return selected && Prefs::GetInt(VideoKey(video.videoIndex), 1) == 1 && IsClearDungeon(video.subStoryUID);
  });
}
void SetPictureBookRedDot(int index) { Prefs::SetInt(VideoKey(index), 0); }

// Members' road ---------------------------------------------------------------------------------

List<Ref<UnitData>> GetMemberRevolutionUnitList() {
  auto locks = GetClientLockEvent(ServerEventType::MemberRevolutionLock);
  return FindAll(GetUnitRarityOrderByDescending(), [&](auto& unit) {
    return Tables().MemberRevolutionUnitInfo.Find(&MemberRevolutionUnitInfoScript::unitID, unit.UnitID) &&
           !Has(locks, &TimeEvent::eventSubID2, unit.UnitID);
  });
}
bool CheckRevolutionUnitSelectable() {
  auto& road = *my.memberRevolutionRoadData;
  return Has(GetMemberRevolutionUnitList(),
             [&](auto& unit) { return !road.CheckSelectedUnit(unit.UnitID) && !road.CheckCompleteUnit(unit.UnitID); });
}

}  // namespace ZKUserInfo

namespace DataManager {

std::int32_t GetUnitIDByProfileID(std::int32_t profileImgID) {
  auto row = Tables().ProfileImg.Find(&ProfileImgScript::profileImgID, profileImgID);
  return row ? row->unitID : 2;
}

}  // namespace DataManager

namespace DataManagerExtension {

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
