/*
 * Adds up what a tower run has brought, reads a floor's rewards and drops out of its numbered
 * columns, and begins runs so that a lost answer doesn't begin a second one. StartRicePot leaves
 * that to StartPaidRun, which goes by the tickets held. ContinueRicePot goes by the floor in the
 * player's record instead. The chosen TowerRun may be absent; where there is one, it carries the
 * acceleration from floor to floor.
 */
#include "state/dungeons/tower.hpp"

#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "model/rules/numbered.hpp"
#include "model/rules/records.hpp"
#include "state/dungeons/paid_run.hpp"
#include "state/items/items.hpp"
#include "state/shop/memberships.hpp"
#include "state/story/story.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"

using Floor = RicepotFloorInfoScript;
using ExtendedHelper::ItemOf;

constexpr int NextHuntBegins = 25588;

bool TowerRun::AddLoot(const ItemData& item) {
  // The bind type is part of the key, so bound and unbound items of one type are counted apart. A
  // new entry is a copy, which keeps later additions out of the caller's item.
  auto& held = loot[{item.ItemType, item.bindType}];
  if (held) return held->ItemCount += item.ItemCount, false;
  held = New<ItemData>(item);
  return true;
}
void TowerRun::AddDecomposed(const ItemData& item) {
  // Here the type alone is the key: items that differ only in bind type are added up, and the
  // entry keeps the bind type of the first.
  auto& held = decomposed[item.ItemType];
  if (held) held->ItemCount += item.ItemCount;
  else held = New<ItemData>(item);
}

namespace DataManager {

// The order matters: the special reward is number 1, so gate reward n is number n + 1 here but
// number n in clearCounts.
static constexpr Numbered clearRewards{&Floor::floorClearSpecialRewardType,
                                       &Floor::gateReward1Type,
                                       &Floor::gateReward2Type,
                                       &Floor::gateReward3Type,
                                       &Floor::gateReward4Type,
                                       &Floor::gateReward5Type,
                                       &Floor::gateReward6Type};
static constexpr Numbered clearCounts{&Floor::gateReward1Typecount, &Floor::gateReward2Typecount,
                                      &Floor::gateReward3Typecount, &Floor::gateReward4Typecount,
                                      &Floor::gateReward5Typecount, &Floor::gateReward6Typecount};
static constexpr Numbered drops{&Floor::displayBossReward1Type, &Floor::displayBossReward2Type,
                                &Floor::displayBossReward3Type, &Floor::displayBossReward4Type,
                                &Floor::displayBossReward5Type, &Floor::displayBossReward6Type,
                                &Floor::displayBossReward7Type};

List<Ref<ItemData>> GetRicePotClearRewards(const Floor& floor) {
  auto rewards = List<Ref<ItemData>>::Empty();
  // Type number 3 is gateReward2Type and takes count number 2, gateReward2Typecount. Number 1 has
  // its count in a field of its own. Columns without a type are skipped.
  for (int i = 1; i <= clearRewards.size(); ++i)
    if (auto type = clearRewards.Get(floor, i); type > 0)
      rewards.push_back(ItemOf(type, i == 1 ? floor.floorClearSpecialRewardCount : clearCounts.Get(floor, i - 1)));
  return rewards;
}
List<Ref<ItemData>> GetRicePotDrops(const Floor& floor) {
  auto items = List<Ref<ItemData>>::Empty();
  // Only types are read here, so each drop carries -1 in place of an amount.
  for (auto drop : drops) if (floor.*drop > 0) items.push_back(ItemOf(floor.*drop, -1));
  return items;
}
Ref<RicePotMonsterInfo> TryGetRicepotMonsterInfo(std::int32_t floor) {
  auto* info = indexes.dicRicepotMonsterGroup.Find(floor);
  return info ? *info : nullptr;
}

}  // namespace DataManager

namespace ZKUserInfo {

bool HasAcceleratorTickets() {
  return GetResourceValue(RicePotTicket) >= DataManager::GetConstValue(Defines::ConstDefType::TowerAcceleratorTicket);
}
bool CanAccelerateRicePot() { return GetResourceValue(RicePotAccelerator) >= 1 && HasAcceleratorTickets(); }
std::int64_t GetRicePotSweeps() {
  auto all = GetMembershipBonus(Defines::MembershipType::Mirelo, Defines::BuffType::RicePotImmediatelyCount);
  // With 3 sweeps granted and 5 used, as after a bonus that shrank, this gives 0 and not -2.
  return std::max<std::int64_t>(0, all - my.gameProgressInfo->ricepotImmediatelyTicket);
}

// The empty record is new on each call and isn't kept in `my`, so it is only good for reading.
Ref<RicePotPlayData> RicePotRecord() { return my.ricePotPlayData ? my.ricePotPlayData : New<RicePotPlayData>(); }
bool IsNewRicePotFloor() { return RicePotRecord()->lastFloorID > RicePotRecord()->completeFloorID; }

void StartRicePot(int floor, bool accelerated) {
  // The tickets are passed as a function because they must be counted again after a new sign-in. A
  // number taken now could not show that the run was paid.
  StartPaidRun(StartRicePotReq(floor, accelerated), [] { return GetResourceValue(RicePotTicket); },
               [] { Managers::Scene().LoadScene(Define::Scene::RicePotLocalScene); });
}

// A run that never begins is as good as refused.
constexpr int MostTries = 5;

Task<Errors> ContinueRicePot(int floor) {
  auto& run = Chosen<TowerRun>;
  // Decided anew for each floor and written back before the request goes out. Once coins or
  // tickets run short, the run stays unaccelerated, even if more come in later.
  bool accelerated = run && run->accelerated && CanAccelerateRicePot();
  if (run) run->accelerated = accelerated;
  ShowPush(NextHuntBegins);
  for (int tries = 0; tries < MostTries; ++tries) {
    auto begun = co_await Managers::Server().Send(StartContinueRicePotReq(floor, accelerated));
    // Whatever answer came is final; only silence leads on to the record below.
    if (begun.came) co_return begun;
    auto record = co_await SendUntilAnswered(GetRicePotPlayDataReq());
    if (record != Errors::S_OK) co_return record;
    // If the record already names this floor, the run has begun, and sending again would begin
    // another.
    if (RicePotRecord()->playFloorID != floor) continue;     // the request was lost, not its answer
    // No answer will come for this run any more, so its listeners are called from here.
    Managers::Server().Events().OnStartContinueRicePotAck.Fire();
    co_return Errors::S_OK;
  }
  co_return Errors::E_Client_Unknown;
}

bool CheckRicePotFloorOpenCondition(int floor) {
  auto row = Tables().RicepotFloorInfo.Find(&RicepotFloorInfoScript::floor, floor);
  // With floor 9 cleared, 9 + 1 >= 10 opens floor 10 but not 11. A floor without a row stays shut.
  return row && IsClearDungeon(row->openStoryValue) && RicePotRecord()->completeFloorID + 1 >= floor;
}

}  // namespace ZKUserInfo
