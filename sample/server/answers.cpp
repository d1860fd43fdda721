// To answer a request by rules of its own: write a function that takes its packet and the reply's, and name it in
// the list at the end.
#include "answers.hpp"
#include "model/rules/item_numbers.hpp"
#include "tables/constants.hpp"

namespace sample {
namespace {

using Defines::ConstDefType, Defines::SeasonType;

// Each season lasts so many days, counted from the same morning.
constexpr struct { SeasonType type; double days; } seasons[] = {
    {SeasonType::Arena, 7},       {SeasonType::RankSwapArena, 7}, {SeasonType::Day, 1},          {SeasonType::Week, 7},
    {SeasonType::Month, 30},      {SeasonType::RandomShop, 1},    {SeasonType::Hour, 1. / 24},   {SeasonType::WorldRankerArena, 14},
    {SeasonType::GuildDungeon, 7}, {SeasonType::WorldBossDungeon, 7}, {SeasonType::DataWorld, 14}};

// Signing in ------------------------------------------------------------------------------------

Errors ListAccounts(Visit& visit, const PCheckChannelAccountAllReq& ask, PCheckChannelAccountAllAck& say) {
  say.channelData = visit.hub.players.AccountsOf(ask.keyType, ask.keyAes12);
  return Errors::S_OK;
}

Errors SignIn(Visit& visit, const PSignUserReq& ask, PSignUserAck& say) {
  // Checked before the hub is asked for a player, so an empty key reaches no account.
  if (ask.keyAes12.empty()) return Errors::E_SendSignUser_ConnectedUser;
  auto& player = visit.hub.players.SignIn(ask.keyType, ask.keyAes12, ask.channel);
  // A player has one connection at a time. Others that hold the same player are told and lose him,
  // while the caller itself is left out, so signing in twice on one connection does not cut it
  // off.
  for (auto& other : visit.hub.Callers())
    if (other->player == &player && other.get() != &visit.caller) {
      other->Notice("DuplicationSignInNotice");
      other->player = nullptr;
    }
  // The other answers reach the player through the visit, so they depend on this having been set.
  visit.caller.player = &player;
  say.loginData = player.data;
  // A player without a guild gets a blank guild record made out for his id.
  if (player.guild) say.guildInfo = player.guild;
  else Fresh(*say.guildInfo, player.Id());
  return Errors::S_OK;
}

Errors TellSeasons(Visit&, const PGetSeasonDataReq&, PGetSeasonDataAck& say) {
  // Worked out from the clock at each request; nothing about seasons is stored.
  for (auto& one : seasons) say.seasons.push_back(SeasonOf(one.type));
  return Errors::S_OK;
}

Errors TellChatServer(Visit& visit, const PGetChatServerReq&, PGetChatServerAck& say) {
  say.serverHost = visit.hub.chatAddress;
  return Errors::S_OK;
}

// Story and missions ----------------------------------------------------------------------------

Errors StartStory(Visit& visit, const PStartStoryReq& ask, PStartStoryAck&) {
  visit.player->data->gameProgressInfo->currentStoryUID = ask.storyUID;
  return Errors::S_OK;
}

Errors CompleteStory(Visit& visit, const PCompleteStoryReq& ask, PCompleteStoryAck&) {
  auto& progress = *visit.player->data->gameProgressInfo;
  if (ask.storyUID <= progress.completeStoryUID) return Errors::S_OK;  // its reward was given then
  // The mark only moves up, and it moves before the reward. If story 5 is complete, 3 and 5 are
  // answered with S_OK and pay nothing, while 6 moves the mark and pays.
  progress.completeStoryUID = ask.storyUID;
  // A story can have several reward rows, and each one that matches is paid.
  for (auto& row : Tables().Storyreward)
    if (row->subStoryUID == ask.storyUID) visit.player->Gain(*visit.changes, row->rewardType, row->rewardValue);
  return Errors::S_OK;
}

Errors ListMissions(Visit& visit, const PMissionListReq&, PMissionListAck& say) {
  // A cleared mission stays in this list with its state changed; ClearMission adds its id to the
  // second list as well.
  say.goinMissions = visit.player->data->missions;
  say.clearMissions = visit.player->data->clearedMissionIDs;
  return Errors::S_OK;
}

Errors ClearMission(Visit& visit, const PClearMissionReq& ask, PClearMissionAck& say) {
  auto mission = Find(visit.player->data->missions, &MissionData::missionID, ask.missionID);
  // An unknown mission and one that is already cleared get the same error, and neither changes
  // anything.
  if (!mission || mission->clearState == Defines::MissionClearStateType::Clear) return Errors::E_ClearMission_MissionClearStateTypeClear;
  // Set before the reward is given, so a second request for the same mission stops at the check
  // above.
  mission->clearState = Defines::MissionClearStateType::Clear;
  visit.player->data->clearedMissionIDs.push_back(ask.missionID);
  visit.changes->changeMissions.push_back(mission);
  for (auto& row : Tables().MissionReward)
    if (row->missionID == ask.missionID) say.reward.push_back(ItemOf(row->rewardType, row->rewardVal));
  say.clearMissionID = ask.missionID;
  // The rows were only collected into the reply so far; this gives them to the player.
  Give(visit, say.reward);
  return Errors::S_OK;
}

// The account -----------------------------------------------------------------------------------

Errors SetParty(Visit& visit, const PSetPartyReq& ask, PSetPartyAck&) {
  if (!ask.party) return Errors::E_SetParty_NotPartyUnit;
  auto& data = *visit.player->data;
  auto party = ask.party;
  // A slot of 0 is empty and passes. Any other number must be a unit that the player has, and one
  // failure refuses the whole party before anything is stored.
  for (auto slot : {&Party::CharacterType1, &Party::CharacterType2, &Party::CharacterType3, &Party::CharacterType4, &Party::CharacterType5,
                    &Party::CharacterType6})
    if (auto unit = (*party).*slot; unit && !Has(data.units, &UnitData::UnitID, unit)) return Errors::E_SetParty_NotUnit;
  // The owner comes from the visit and overwrites whatever the packet holds.
  party->AccountID = visit.player->Id();
  Replace(data.partys, party, &Party::PartyID);
  return Errors::S_OK;
}

Errors ChangeNickName(Visit& visit, const PChangeNickNameReq& ask, PChangeNickNameAck& say) {
  auto& account = visit.player->data->accountInfo;
  // The same name again is an error, so the client can tell it from a change.
  if (account->NickName == ask.nickName) return Errors::E_ChangeNickName_SameNickname;
  account->NickName = ask.nickName;
  say.accountInfo = account;
  return Errors::S_OK;
}

Errors CheckString(Visit&, const PCheckStringReq&, PCheckStringAck& say) {
  say.check = true;  // nobody minds any word here
  return Errors::S_OK;
}

Errors SetTutorial(Visit& visit, const PSetCheckTutorialDataReq& ask, PSetCheckTutorialDataAck& say) {
  say.tutorialData->tutorialID = ask.tutorialID;
  // The tutorial's id is the key, so the record for one tutorial does not touch those of the
  // others.
  Replace(visit.player->data->checkTutorialDatas, say.tutorialData, &CheckTutorialData::tutorialID);
  return Errors::S_OK;
}

Errors SaveOptions(Visit& visit, const PSaveOptionDataReq& ask, PSaveOptionDataAck&) {
  // Matched by type: options that the packet leaves out keep their stored values.
  for (auto& option : ask.optionData) Replace(visit.player->data->optionDatas, option, &ClientOptionData::optionType);
  return Errors::S_OK;
}

// Idle training ---------------------------------------------------------------------------------

Ref<AFKTraningFloorScript> FloorRow(int floor) { return Find(Tables().AFKTraningFloor.Rows(), &AFKTraningFloorScript::floor, floor); }

std::int64_t Ticks(Visit& visit) {  // since the last reward, as far as they count
  // Fractions stay in this figure and are cut off in the return, so only full ticks count.
  auto now = (Clock::Utc() - visit.player->data->afkTraningData->startTrade).TotalSeconds() / double(DataManager::GetConstValue(ConstDefType::AFKTraningRewardTickTime));
  // The limit is in hours and a tick in seconds. With a limit of 8 and a tick of 60 the most is
  // 480, so ten hours away count as 480 ticks, not 600.
  auto most = DataManager::GetConstValue(ConstDefType::AFKTraningBaseMaxTime) * 3600 / DataManager::GetConstValue(ConstDefType::AFKTraningRewardTickTime);
  // The lower bound catches a start time that lies ahead of the clock.
  return std::clamp<std::int64_t>(std::int64_t(now), 0, most);
}

// What so many ticks on the player's floor are worth, for each tick and by chance.
Items Earned(Visit& visit, std::int64_t ticks, List<Ref<AFKTraningBaseRewardData>>& base, List<Ref<AFKTraningRewardData>>& drops) {
  auto& training = *visit.player->data->afkTraningData;
  // The row is used without a test, so the player's floor must exist in the table. StartTraining
  // keeps to that by refusing floors without a row.
  auto row = FloorRow(training.floor);
  Items all;
  // Writes each reward twice: into base as a record for the reply, and into the returned list,
  // which a caller can pass to Give. Nothing reaches the player in this function.
  auto add = [&](std::int64_t type, std::int64_t count) {
    if (!count) return;
    auto reward = New<AFKTraningBaseRewardData>();
    reward->accountID = visit.player->Id();
    reward->itemType = type;
    reward->itemCount = count;
    base.push_back(reward);
    all.push_back(ItemOf(type, count));
  };
  add(Extension::ToID(Defines::ItemCoinType::Gold), row->gold * ticks);
  add(Extension::ToID(Defines::ItemExperienceType::UnitExp), row->exp * ticks);
  add(Extension::ToID(Defines::ItemNameHunt::NameHunt), row->namehunt * ticks);
  for (auto& drop : Tables().AFKTraningDropInfo) {
    if (drop->floor != training.floor) continue;
    // No dice are thrown: the chance is turned into a whole number of draws, and the rest is cut
    // off. With a Frequency of 500'000, 240 ticks make 2 draws, and an itemCount of 3 then gives
    // 6. At 119 ticks there is none yet. The ticks must not be negative, since they are converted
    // to an unsigned number.
    auto count = std::int64_t(drop->Frequency * std::uint64_t(ticks) / 1'000'000 / 60) * drop->itemCount;  // one draw an hour
    if (!count) continue;
    auto reward = New<AFKTraningRewardData>();
    reward->accountID = visit.player->Id();
    reward->itemType = drop->itemType;
    reward->itemCount = count;
    reward->dropTier = drop->dropTier;
    drops.push_back(reward);
    all.push_back(ItemOf(drop->itemType, count));
  }
  return all;
}

// The stage that the player goes on to: the next one of his floor, one that he knows, or the next floor's first.
Errors StartTraining(Visit& visit, const PStartAFKTraningReq& ask, PStartAFKTraningAck& say) {
  auto& training = *visit.player->data->afkTraningData;
  if (!FloorRow(ask.floor)) return Errors::E_StartAFKTraning_NoneNextFloor;
  // Floors open one by one: from floor 3 the player can ask for 4 but not for 5.
  if (ask.floor > training.floor + 1) return Errors::E_StartAFKTraning_NotNextFloor;
  // On the same floor he can go one point further at most: from point 4 to 5, not to 6.
  if (ask.currentPoint < 1 || (ask.floor == training.floor && ask.currentPoint > training.currentPoint + 1)) return Errors::E_StartAFKTraning_FailCurrentPoint;
  // Taken before the floor changes below, because the rewards for clearing belong to the floor
  // that he leaves.
  auto row = FloorRow(training.floor);
  // Reward columns with a type or count of 0 are unused and leave no entry.
  auto reward = [&](std::int64_t type, std::int64_t count) { if (type && count) say.timeRewards.push_back(ItemOf(type, count)); };
  auto gold = Extension::ToID(Defines::ItemCoinType::Gold), exp = Extension::ToID(Defines::ItemExperienceType::UnitExp);
  if (ask.floor > training.floor) {
    reward(gold, row->floorClearGold);
    reward(exp, row->floorClearExp);
    reward(row->floorClearRewardItemType1, row->floorClearRewardItemCount1);
    reward(row->floorClearRewardItemType2, row->floorClearRewardItemCount2);
    reward(row->floorClearRewardItemType3, row->floorClearRewardItemCount3);
    training.floor = ask.floor;
    // Starts the save points over, so that those of the new floor can pay for their first visit.
    training.savePoint = 1;
  }
  // Runs after the change of floor and so looks at the new one. A save point pays once: with the
  // mark at 1, reaching a save point at 10 pays and moves the mark to 10, and coming back to 10
  // pays nothing.
  for (auto& point : Tables().AFKTraningSavePoint)
    if (point->floor == training.floor && point->savePoint == ask.currentPoint && training.savePoint < ask.currentPoint) {
      training.savePoint = ask.currentPoint;
      reward(gold, point->firstSavePointClearGold);
      reward(exp, point->firstSavePointClearExp);
    }
  training.currentPoint = ask.currentPoint;
  Give(visit, say.timeRewards);
  // Only fills the reply with what is waiting. The returned list is dropped and startTrade stays,
  // so the player can still collect it later.
  Earned(visit, Ticks(visit), say.timeBaseRewards, say.timeDropRewards);
  say.afkTraningData = visit.player->data->afkTraningData;
  return Errors::S_OK;
}

Errors CountTraining(Visit& visit, const PCheckAFKTraningTimeRewardReq&, PCheckAFKTraningTimeRewardAck& say) {
  auto& training = visit.player->data->afkTraningData;
  // The same sum as in TakeTraining, but only shown: nothing is given and the time goes on
  // counting.
  training->rewardCheckTick = Ticks(visit);
  Earned(visit, training->rewardCheckTick, say.timeBaseRewards, say.timeDropRewards);
  say.afkTraningData = training;
  return Errors::S_OK;
}

Errors TakeTraining(Visit& visit, const PRewardAFKTraningReq&, PRewardAFKTraningAck& say) {
  auto& training = visit.player->data->afkTraningData;
  // Earned needs somewhere to write its two lists. This reply carries what Give returns instead.
  List<Ref<AFKTraningBaseRewardData>> base;
  List<Ref<AFKTraningRewardData>> drops;
  // Must be read before startTrade is reset below, or there would be no ticks left to pay.
  say.rewardTick = Ticks(visit);
  say.timeRewards = Give(visit, Earned(visit, say.rewardTick, base, drops));
  // Counting starts again from now, so a tick that had only begun is not carried over.
  training->startTrade = Clock::Utc();
  training->rewardCheckTick = 0;
  say.afkTraningData = training;
  return Errors::S_OK;
}

Errors TakeTrainingAtOnce(Visit& visit, const PImmediateRewardAFKTraningReq& ask, PImmediateRewardAFKTraningAck& say) {
  auto& training = visit.player->data->afkTraningData;
  // The rows are numbered by use: after two uses the third row sets price and length. When no row
  // follows, the limit is reached.
  auto next = Find(Tables().ImmediateReward.Rows(), &ImmediateRewardScript::immediateCount, training->immediateRewardCount + 1);
  if (!next) return Errors::E_ImmediateRewardAFKTraning_ImmediateRewardCount;
  // Comes before the reward and the counter, so a price that cannot be paid changes neither.
  if (!ask.isAdvertising && !visit.player->Spend(*visit.changes, next->consumeItemType, next->consumeItemCount))
    return Errors::E_ImmediateRewardAFKTraning_ConsumeItem;
  List<Ref<AFKTraningBaseRewardData>> base;
  List<Ref<AFKTraningRewardData>> drops;
  // Hours into ticks: 2 hours at 60 seconds a tick are 120. This does not go through Ticks, so
  // neither its limit nor the waiting time matters, and startTrade is left alone.
  auto ticks = next->immediateTime * 3600 / DataManager::GetConstValue(ConstDefType::AFKTraningRewardTickTime);
  say.timeRewards = Give(visit, Earned(visit, ticks, base, drops));
  ++training->immediateRewardCount;
  say.afkTraningData = training;
  return Errors::S_OK;
}

}  // namespace

// Derives the current season of a kind from the clock alone, so two calls within one season give
// the same number and bounds. A kind that is missing from the list gives an empty Ref, which
// callers have to expect.
Ref<SeasonData> SeasonOf(SeasonType type) {
  auto* found = std::ranges::find(seasons, type, [](auto& one) { return one.type; });
  if (found == std::end(seasons)) return {};
  // A Monday, so the seasons of seven days change on Mondays.
  auto first = DateTime::Of(2024, 1, 1);
  auto length = TimeSpan::Days(found->days).ticks;
  auto season = New<SeasonData>();
  season->seasonType = type;
  // Whole seasons since the first, counted from 0. At noon on 10 January 2024, 9.5 days have
  // passed, so a season of seven days has number 1 and runs from 8 to 15 January.
  season->seasonCount = int((Clock::Utc() - first).ticks / length);
  season->startTime = first + TimeSpan{length * season->seasonCount};
  // The end is the very moment at which the next season starts, so there is no gap between them.
  season->endTime = season->stateTime = season->startTime + TimeSpan{length};
  return season;
}

Answers GameAnswers() {
  // Own is given nothing but the function, so the packet types have to come from its parameters.
  return {Own(ListAccounts), Own(SignIn), Own(TellSeasons), Own(TellChatServer), Own(StartStory), Own(CompleteStory),
          Own(ListMissions), Own(ClearMission), Own(SetParty), Own(ChangeNickName), Own(CheckString), Own(SetTutorial),
          Own(SaveOptions), Own(StartTraining), Own(CountTraining), Own(TakeTraining), Own(TakeTrainingAtOnce)};
}

}  // namespace sample
