// Profiles: what the player shows of himself, what others see, and the rewards for his levels.
#include "../profiles.hpp"
#include "goals.hpp"

namespace sample {
namespace {

// Pointers to the fields, main one first, so that SetProfile tests all five in a loop. A field
// left out here would be stored without the ownership test.
constexpr Numbered backs{&SubProfileSet::mainBackUID, &SubProfileSet::subBackUID1, &SubProfileSet::subBackUID2,
                         &SubProfileSet::subBackUID3, &SubProfileSet::subBackUID4};
// The units are tested as pictures: SetProfile looks each number up as a ProfileImage.
constexpr Numbered units{&SubProfileSet::mainProfileUnit, &SubProfileSet::subProfileUnit1,
                         &SubProfileSet::subProfileUnit2, &SubProfileSet::subProfileUnit3,
                         &SubProfileSet::subProfileUnit4};

// 0 stands for an empty place and passes, so whoever needs a real choice must test for it
// separately.
bool Owns(Visit& my, ProfileType type, int id) { return id == 0 || my.Held(Extension::ToID(type) + id) > 0; }
// Gains only what is missing, which lets SignIn call it each time without piling up copies.
void Give(Visit& my, ProfileType type, int id) {
  if (!Owns(my, type, id)) my.Gain(Extension::ToID(type) + id);
}

// Each unit brings its picture along, and some borders come with a level.
AT(SignIn) {
  // The tables are walked at every sign-in, so units and levels won since the last one are made
  // good here.
  for (auto& row : Tables().ProfileImg)
    if (row->openType == ProfileOpenType::Unit && my.Unit(row->openVal1))
      Give(my, ProfileType::ProfileImage, row->profileImgID);
  for (auto& row : Tables().ProfileBorder)
    if (row->openType == ProfileOpenType::None ||
        (row->openType == ProfileOpenType::AccountLevel && my.Level() >= row->openVal1))
      Give(my, ProfileType::ProfileBoarder, row->profileBorderID);
  Give(my, ProfileType::ProfileBack, 1);
  auto set = my.One<SubProfileSet>();
  set->accountID = my.Id();
  // The rest is for a profile without a main unit. A player who has no units yet is left alone
  // until a later sign-in.
  if (set->mainProfileUnit || my->units.empty()) return;
  auto& account = *my->accountInfo;
  // The main unit and background stand both in the account and in the set; SetProfile writes both
  // places too.
  account.profileUnit = set->mainProfileUnit = my->units[0]->UnitID;
  account.backUID = set->mainBackUID = 1;
  account.profileBorder = 1;
}

ANSWER(SetProfile) {
  // A copy, because the account ID is replaced by that of the asking player, whatever the request
  // says.
  auto set = New<SubProfileSet>(*Need(ask.subProfileSet));
  set->accountID = my.Id();
  // Owns lets 0 through, hence the test that there is a main unit.
  Need(set->mainProfileUnit > 0 && Owns(my, ProfileType::ProfileBoarder, ask.profileBorderID));
  for (auto unit : units) Need(Owns(my, ProfileType::ProfileImage, int((*set).*unit)));
  for (auto back : backs) Need(Owns(my, ProfileType::ProfileBack, int((*set).*back)), E_SetProfile_NotFoundDBData);
  *my.One<SubProfileSet>() = *set;
  auto& account = *my->accountInfo;
  account.profileUnit = int(set->mainProfileUnit);
  account.backUID = int(set->mainBackUID);
  account.profileBorder = ask.profileBorderID;
  account.ignition = ask.ignition;
  say.accountInfo = my->accountInfo;
  say.subProfileSet = set;
}

// Backgrounds that missions pay are fetched when the player opens the editor.
ANSWER(CheckProfileBackImage) {
  // The set drops repeated IDs; otherwise a mission named twice would pass the tests twice and pay
  // twice.
  std::set<std::int64_t> missions(ask.missionID.begin(), ask.missionID.end());
  // All missions are tested before the second loop pays any, so one unfit ID refuses the request
  // with nothing changed.
  for (auto id : missions) {
    auto row = Tables().MissionInfo.Find(&MissionInfoScript::missionID, id);
    auto mission = Find(my->missions, &MissionData::missionID, id);
    Need(row && row->missionType == MissionType::BackImgMission && mission &&
         mission->clearState == MissionClearStateType::Going &&
         TimesReached(my, {row->clearType, row->clearCondition, row->ClearVal}, mission->startMissionCount));
  }
  for (auto id : missions) {
    auto mission = Find(my->missions, &MissionData::missionID, id);
    mission->clearState = MissionClearStateType::Clear;
    my->clearedMissionIDs.push_back(int(id));
    my.Tell(mission);
    for (auto& reward : Tables().MissionReward.All(&MissionRewardScript::missionID, int(id)))
      my.Gain(reward->rewardType, reward->rewardVal);
  }
}

ANSWER(GetUserPlayData) { say.userData = ProfileOf(*Need(my.hub.players.Find(ask.userAccountID)), ask.partyType); }

ANSWER(LevelUpReward) {                                   // the request names no level: all that are reached
  // A reference: setting it at the end moves the mark in the player's own data.
  auto& claimed = my->gameRewardProgressInfo->levelReward;
  // With 10 claimed and level 13 reached, the rows 11, 12 and 13 are found, less those without a
  // reward.
  auto reached = FindAll(Tables().UnitLevel.Rows(), [&, level = my.Level()](auto& row) {
    return row.unitlevel > claimed && row.unitlevel <= level && row.rewardType > 0;
  });
  Need(!reached.empty());
  for (auto& row : reached) my.Gain(row->rewardType, row->rewardValue);
  // Takes the last row for the highest, so it relies on the table being in rising order of level.
  claimed = reached.back()->unitlevel;
  say.gameRewardProgressInfo = my->gameRewardProgressInfo;
}

}  // namespace
}  // namespace sample
