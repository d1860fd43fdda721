// The awakening of citizens, and the daily rewards that units and citizens of the house give.
#include "core/game_connection.hpp"
#include "core/notices.hpp"
#include "model/lists.hpp"
#include "model/popups/house.hpp"
#include "model/popups/units.hpp"
#include "state/house/agit.hpp"
#include "state/house/house_alarms.hpp"
#include "state/house/house_catalogue.hpp"
#include "state/items/change_lists.hpp"
#include "state/units/friendship_levels.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

constexpr int RaiseGradeFirst = 79379, NobodyLivesHere = 33944, NothingToGive = 60916, ToFriendship = 11094,
              TakeItNow = 32705;

void UserAgitData::CheckAgitCitizenAwake(const List<Ref<ChangeItemData>>& items) {
  auto citizens = List<Ref<ChangeItemData>>::Empty();
  for (auto& change : DataManagerExtension::GetChangeDataListByItemType(items, ItemType::Citizen)) {
    auto shown = Find(citizens, [&](auto& citizen) { return citizen.data->ItemType == change->data->ItemType; });
    if (shown) {  // one entry for all steps of a citizen
      shown->changeData->awake += change->changeData->awake;
      shown->data->awake = std::max(shown->data->awake, change->data->awake);
    } else {  // a copy: the records belong to the player's items, and the same list may be shown twice
      citizens.push_back(New<ChangeItemData>(*change));
      citizens.back()->data = New<ItemData>(*change->data);
      citizens.back()->changeData = change->changeData ? New<ItemData>(*change->changeData) : New<ItemData>();
    }
  }
  if (citizens.empty()) return;
  auto result = New<PBAgitCitizenAwakeResult>();
  result->itemList = citizens;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAgitCitizenAwakeResult, result);
}

// Daily rewards ---------------------------------------------------------------------------------

// Asks whether to claim although the house has room for more, and lets the caller go on as soon as the
// question is up.
static Task<bool> ClaimAnyway(int question, std::function<void()> resume) {
  auto answer = Ask(question);
  co_await Until([&] { return answer.Done() || Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupYesNo); });
  if (resume) resume();
  co_return co_await answer == Answer::Yes;
}

// Units with full friendship gain nothing more: the player may raise their grade first. True: claim now.
static Task<bool> ClaimWithFullFriendship(List<int> units) {
  auto question = New<PBYesNo>();
  question->strDesc = Managers::String().GetString(RaiseGradeFirst);
  question->strYesBtn = ToFriendship;
  question->strNoBtn = TakeItNow;
  auto answer = co_await Ask(question);
  if (answer == Answer::Yes) {
    auto friendship = New<PBUnitFriendShip>();
    friendship->friendUnitID = units[0];
    friendship->tabType = PopupUnitFriendShip_EFRIENDSHIP_UI_TYPE(1);
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupUnitFriendShip, friendship);
  }
  co_return answer == Answer::No;
}

Task<> UserAgitData::ClaimUnitReward(std::function<void()> resume) {
  auto units = Placed(AgitObjectType::Unit);
  if (!HouseAlarms::FriendLivesHere()) {
    ShowPush(units.empty() ? NobodyLivesHere : NothingToGive, PushState::DOWN);
    if (resume) resume();
    co_return;
  }
  if (int(units.size()) < DataManager::GetAgitUnitCount(agitData->agitLevel))
    if (!co_await ClaimAnyway(33939, std::exchange(resume, {}))) co_return;
  if (auto full = ZKUserInfo::GetFriendshipPointMaxUnit(); !full.empty()) {
    auto claim = ClaimWithFullFriendship(full);
    if (auto call = std::exchange(resume, {})) call();
    if (!co_await claim) co_return;
  }
  if (co_await Managers::Server().Send(AgitUnitDayRewardReq()) != Errors::S_OK && resume) resume();
}

Task<> UserAgitData::ClaimCitizenReward(std::function<void()> resume) {
  auto citizens = Placed(AgitObjectType::Citizen);
  if (citizens.empty()) {
    ShowPush(NobodyLivesHere, PushState::DOWN);
    if (resume) resume();
    co_return;
  }
  if (int(citizens.size()) < DataManager::GetAgitCitizenCount(agitData->agitLevel))
    if (!co_await ClaimAnyway(33940, std::exchange(resume, {}))) co_return;
  if (co_await Managers::Server().Send(AgitCitizenDayRewardReq()) != Errors::S_OK && resume) resume();
}

// One claim at a time, whatever way it ends.
using Claim = Task<> (UserAgitData::*)(std::function<void()>);
static Task<> ClaimOnce(Ref<UserAgitData> house, bool& claims, Claim claim, std::function<void()> resume) {
  claims = true;
  std::unique_ptr<bool, decltype([](bool* running) { *running = false; })> running(&claims);
  co_await ((*house).*claim)(std::move(resume));
}

void UserAgitData::SendAgitUnitDayRewardReq(std::function<void()> resume) {
  if (!claimsUnitReward_ && !HouseAlarms::ClaimedToday(agitData->unitRewardDaySeason))
    Start(ClaimOnce(this, claimsUnitReward_, &UserAgitData::ClaimUnitReward, std::move(resume)));
  else if (resume) resume();
}
void UserAgitData::SendAgitCitizenDayRewardReq(std::function<void()> resume) {
  if (!claimsCitizenReward_ && !HouseAlarms::ClaimedToday(agitData->citizenRewardDaySeason))
    Start(ClaimOnce(this, claimsCitizenReward_, &UserAgitData::ClaimCitizenReward, std::move(resume)));
  else if (resume) resume();
}
