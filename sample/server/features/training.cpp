// Idle training: a floor's rewards by time, and the stages on the way up.
#include "../adverts.hpp"
#include "gear.hpp"
#include "paying_goods.hpp"

namespace sample {
namespace {

AT(NewPlayer) {
  auto& training = *my->afkTraningData;
  training.floor = training.savePoint = training.currentPoint = 1;
  training.startTrade = Clock::Utc();
}

AT(NewDay) { my->afkTraningData->immediateRewardCount = 0; }

Ref<AFKTraningFloorScript> FloorRow(int floor) {
  return Find(Tables().AFKTraningFloor.Rows(), &AFKTraningFloorScript::floor, floor);
}

std::int64_t Ticks(Visit& my) {  // since the last reward, as far as they count
  auto now = (Clock::Utc() - my->afkTraningData->startTrade).TotalSeconds() /
             double(GetConstValue(ConstDefType::AFKTraningRewardTickTime));
  auto more = MembershipBonus(my, MembershipType::Dasko, BuffType::AFKRewardCheckTick) * 60;
  auto most = (GetConstValue(ConstDefType::AFKTraningBaseMaxTime) * 3600 + more) /
              GetConstValue(ConstDefType::AFKTraningRewardTickTime);
  return std::clamp<std::int64_t>(std::int64_t(now), 0, most);
}

// For how many ticks he has ever been paid
std::int64_t& Paid(Visit& my) { return my.Number("trainingPaid"); }

// What so many ticks on the player's floor are worth.
Items Earned(Visit& my, std::int64_t ticks, List<Ref<AFKTraningBaseRewardData>>& base,
             List<Ref<AFKTraningRewardData>>& drops) {
  auto& training = *my->afkTraningData;
  auto row = FloorRow(training.floor);
  Items all;
  auto add = [&](std::int64_t type, std::int64_t count) {
    if (!count) return;
    auto reward = New<AFKTraningBaseRewardData>();
    reward->accountID = my.Id();
    reward->itemType = type;
    reward->itemCount = count;
    base.push_back(reward);
    all.push_back(ItemOf(type, count));
  };
  auto addMore = [&](std::int64_t type, std::int64_t count) {  // members earn more of it
    add(type, count + count * MembershipBonus(my, MembershipType::Dasko, BuffType::AddItemCountRate, type) / 1'000'000);
  };
  addMore(Gold, row->gold * ticks);
  addMore(Extension::ToID(ItemExperienceType::UnitExp), row->exp * ticks);
  add(Extension::ToID(ItemNameHunt::NameHunt), row->namehunt * ticks);
  for (auto& drop : Tables().AFKTraningDropInfo) {
    if (drop->floor != training.floor) continue;
    // So many in an hour, and parts of one add up: whoever looks in often, or at chosen moments, finds as much as who
    // stays away, and what was announced comes.
    auto found = [&](std::int64_t after) {
      auto first = std::uint64_t(drop->itemType) * 69'621 % 1'000'000;  // not all of them at once
      return std::int64_t((drop->Frequency * std::uint64_t(after) / 60 + first) / 1'000'000);
    };
    auto count = (found(Paid(my) + ticks) - found(Paid(my))) * drop->itemCount;
    if (!count) continue;
    auto reward = New<AFKTraningRewardData>();
    reward->accountID = my.Id();
    reward->itemType = drop->itemType;
    reward->itemCount = count;
    reward->dropTier = drop->dropTier;
    drops.push_back(reward);
    all.push_back(ItemOf(drop->itemType, count));
  }
  return all;
}

// The stage that the player goes on to: the next one of his floor, one that he knows, or the next floor's first.
ANSWER(StartAFKTraning) {
  auto& training = *my->afkTraningData;
  if (!FloorRow(ask.floor)) Refuse(E_StartAFKTraning_NoneNextFloor);
  if (ask.floor > training.floor + 1) Refuse(E_StartAFKTraning_NotNextFloor);
  if (ask.currentPoint < 1 || (ask.floor == training.floor && ask.currentPoint > training.currentPoint + 1))
    Refuse(E_StartAFKTraning_FailCurrentPoint);
  auto row = FloorRow(training.floor);
  bool lastAgain = ask.currentPoint == row->endPoint;  // it is fought again and again until the boss is beaten
  bool won = ask.floor > training.floor || ask.currentPoint > training.currentPoint || lastAgain;
  auto now = Clock::Utc().Unix();
  if (won && std::exchange(my.Number("lastStageWon"), now) != now)  // no fight is over within a second
    my.Count(CollectionType::AFKRewardCollection, 1);
  auto reward = [&](std::int64_t type, std::int64_t count) {
    if (type && count) say.timeRewards.push_back(ItemOf(type, count));
  };
  auto gold = Gold, exp = Extension::ToID(ItemExperienceType::UnitExp);
  bool cleared = ask.floor > training.floor;
  if (cleared) {
    reward(gold, row->floorClearGold);
    reward(exp, row->floorClearExp);
    for (auto& item : RewardsOf(*row)) say.timeRewards.push_back(item);
    training.floor = ask.floor;
    training.savePoint = 1;
  }
  for (auto& point : Tables().AFKTraningSavePoint)
    if (point->floor == training.floor && point->savePoint == ask.currentPoint &&
        training.savePoint < ask.currentPoint) {
      training.savePoint = ask.currentPoint;
      reward(gold, point->firstSavePointClearGold);
      reward(exp, point->firstSavePointClearExp);
    }
  training.currentPoint = ask.currentPoint;
  my.Gain(say.timeRewards);
  if (cleared)                               // who never looked for the lesson that brings it has earned it now
    for (auto& weapon : GiveOwnWeapon(my)) say.timeRewards.push_back(weapon);
  training.rewardCheckTick = Ticks(my);
  Earned(my, training.rewardCheckTick, say.timeBaseRewards, say.timeDropRewards);
  say.afkTraningData = my->afkTraningData;
}

ANSWER(CheckAFKTraningTimeReward) {
  auto& training = my->afkTraningData;
  training->rewardCheckTick = Ticks(my);
  Earned(my, training->rewardCheckTick, say.timeBaseRewards, say.timeDropRewards);
  say.afkTraningData = training;
}

ANSWER(RewardAFKTraning) {
  auto& training = my->afkTraningData;
  List<Ref<AFKTraningBaseRewardData>> base;
  List<Ref<AFKTraningRewardData>> drops;
  say.rewardTick = Ticks(my);
  say.timeRewards = my.Gain(Earned(my, say.rewardTick, base, drops));
  Paid(my) += say.rewardTick;
  if (say.rewardTick) my.Count(CollectionType::AFKRewardCollection, 2);
  training->startTrade = Clock::Utc();
  training->rewardCheckTick = 0;
  say.afkTraningData = training;
}

ANSWER(ImmediateRewardAFKTraning) {
  auto& training = my->afkTraningData;
  auto offers = Tables().ImmediateReward.Rows();
  auto next = Find(offers, &ImmediateRewardScript::immediateCount, training->immediateRewardCount + 1);
  if (ask.isAdvertising) {
    CountAdvert(my, AdvertisingType::RicePot, E_ImmediateRewardAFKTraning_CheckAdvertisingEnableCount);
  } else if (training->immediateRewardCount == 0 || !TakeDailyBenefit(my, MembershipType::Dasko)) {
    if (!next) Refuse(E_ImmediateRewardAFKTraning_ImmediateRewardCount);
    my.Pay(next->consumeItemType, next->consumeItemCount, E_ImmediateRewardAFKTraning_ConsumeItem);
    ++training->immediateRewardCount;
  }
  if (!next) next = offers.back();
  List<Ref<AFKTraningBaseRewardData>> base;
  List<Ref<AFKTraningRewardData>> drops;
  auto ticks = next->immediateTime * 60 / GetConstValue(ConstDefType::AFKTraningRewardTickTime);
  say.timeRewards = my.Gain(Earned(my, ticks, base, drops));
  Paid(my) += ticks;
  say.afkTraningData = training;
}

}  // namespace
}  // namespace sample
