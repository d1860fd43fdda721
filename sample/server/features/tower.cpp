// The tower: what its floors cost, count and pay.
#include "../guilds.hpp"
#include "../gifts.hpp"
#include "../profiles.hpp"
#include "bags.hpp"
#include "boosts.hpp"
#include "paying_goods.hpp"
#include "model/rules/parties.hpp"
#include "state/dungeons/tower.hpp"
#include "state/equipment/enhancing.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/tables/indexes.hpp"

namespace sample {
namespace {

// Runs the tower's floors on one RicePotPlayData record per player. A start answer puts a floor
// into that record through Begin, reported kills raise killCount as far as GoalOf, and
// ResultRicePot closes the run by setting playFloorID back to 0. Whether playFloorID lies above
// completeFloorID decides much of the rest: such a floor is a first attempt, costs no ticket, and
// pays only when it is won. Sweeping skips the run altogether and pays a won floor's kills at
// once. Starts and sweeps draw on the same ticket stock, which Refill brings up to date from the
// time passed.
constexpr auto Ticket = Given(ItemTicketType::RicePot),
               SweepTicket = Extension::ToID(ItemTicketType::RicePotImmediatelyFreeTicket);
constexpr auto Coin = Extension::ToID(ItemCoinType::RicePotAccelerator);
// The cap for bossMileage, which Begin hands to my.Chance when it decides whether the guardian
// appears.
constexpr std::int64_t FullGauge = 1'000'000;

Ref<RicePotPlayData> Run(Visit& my) {
  auto run = my.One<RicePotPlayData>();
  run->AccountID = my.Id();
  return run;
}
// Both ways to start a run test this result before the floor is stored, which is why ResultRicePot
// can dereference it without asking again.
Ref<RicepotFloorInfoScript> FloorRow(int floor) {
  return Find(Tables().RicepotFloorInfo.Rows(), &RicepotFloorInfoScript::floor, floor);
}
// A floor without monster data gives empty lists instead of null, so callers test the lists for
// emptiness.
RicePotMonsterInfo MonstersOf(int floor) {
  auto monsters = DataManager::TryGetRicepotMonsterInfo(floor);
  return monsters ? *monsters : RicePotMonsterInfo();
}

// What the membership adds to the tower while it runs
std::int64_t BonusOf(Visit& my, BuffType buff, std::int64_t itemType = 0) {
  return MembershipBonus(my, MembershipType::Mirelo, buff, itemType);
}

// Tickets ----------------------------------------------------------------------------------------------

// They come back with time, up to a full stock.
void Refill(Visit& my) {
  // A reference, so the assignment at the end of the method stores the new time in the player's
  // data.
  auto& since = my->gameProgressInfo->RicePotTickTime;
  auto now = Clock::Utc();
  auto interval = TimeSpan::Minutes(double(GetConstValue(ConstDefType::RicePotTicketAddTime)));
  // A time of zero means that the clock never ran: nothing is due yet, and the last line starts
  // it.
  auto due = since.ticks ? (now - since).ticks / interval.ticks : 0;
  auto most = GetConstValue(ConstDefType::RicePotTicketMax) + BonusOf(my, BuffType::RicePotAddTicket);
  // More than the full stock can be held, for instance once a membership's extra room has ended;
  // the lower bound keeps that from becoming a negative gain.
  auto room = std::max<std::int64_t>(0, most - my.Held(Ticket));
  if (due > 0 && room > 0) my.Gain(Ticket, std::min(room, due * GetConstValue(ConstDefType::RicePotTicketAddCount)));
  bool full = my.Held(Ticket) >= most;
  // A full stock restarts the clock, so time spent at the limit earns nothing later. Otherwise
  // only whole intervals are used up: with an interval of 10 minutes and 25 gone by, two are due,
  // the time moves on by 20, and the remaining 5 count towards the next ticket.
  since = full || !since.ticks ? now : since + TimeSpan{interval.ticks * due};
}
// Refilling first credits the tickets already due. It also sets the clock to now if the stock was
// full, so the wait for the next ticket begins with this payment.
void Spend(Visit& my, std::int64_t tickets, Errors otherwise) {
  Refill(my);
  my.Pay(Ticket, tickets, otherwise);
}
AT(NewPlayer) { my.Gain(Ticket, GetConstValue(ConstDefType::RicePotTicketMax)); }
ANSWER(TicketTimeCheck) { Refill(my); }

// Runs -------------------------------------------------------------------------------------------------

int GoalOf(const RicePotPlayData& run) {
  // A first attempt asks for as many kills as the floor has gate monsters; a floor already won
  // asks for a fixed number, which differs for the guardian. The answer changes once
  // completeFloorID moves up.
  if (run.playFloorID > run.completeFloorID) return int(MonstersOf(run.playFloorID).gateMonster.size());
  return int(GetConstValue(run.boss ? ConstDefType::RicePotBossKillCount : ConstDefType::RicePotMonsterKillCount));
}

void Begin(Visit& my, RicePotPlayData& run, int floor, bool accelerated) {
  // Must be read before the lines below overwrite killCount and lastFloorID.
  bool waits = run.boss && run.killCount == 0 && run.lastFloorID == floor;  // the guardian, for who was cut off
  // The gauge belongs to one floor, so going to another one empties it.
  if (run.lastFloorID != floor) run.bossMileage = 0;
  run.playFloorID = run.lastFloorID = floor;
  run.killCount = 0;
  run.Accelerator = accelerated;
  // A first attempt never meets the guardian. One that still waits comes back without a new roll.
  run.boss = floor <= run.completeFloorID && (waits || my.Chance(run.bossMileage));
  if (run.boss) run.bossMileage = 0;
}
// A ticket, and a coin for the accelerator; who uses that must hold more tickets than the one.
void BeginPaid(Visit& my, RicePotPlayData& run, int floor, bool accelerated) {
  Need(floor >= 1 && floor <= run.completeFloorID && FloorRow(floor), E_StartRicePot_Floor);
  // Tickets due by now must count towards the number that the accelerator asks for below.
  Refill(my);
  if (accelerated)
    Need(my.Held(Coin) > 0 && my.Held(Ticket) >= GetConstValue(ConstDefType::TowerAcceleratorTicket),
         E_StartRicePot_Accelerator);
  Spend(my, 1, E_StartRicePot_Ticket);
  if (accelerated) my.Pay(Coin, 1);
  Begin(my, run, floor, accelerated);
}

ANSWER(GetRicePotPlayData) { say.playData = Run(my); }
ANSWER(StartRicePot) {
  auto run = say.playData = Run(my);
  // Such a run goes on with its kills and without a new ticket, and ask.accel is then ignored. The
  // test for a floor other than 0 matters because an idle record has playFloorID 0, which would
  // match a request for floor 0.
  bool unfinished = run->playFloorID == ask.floor && ask.floor && ask.floor <= run->completeFloorID && !run->boss &&
                    run->killCount < GoalOf(*run);
  if (!unfinished) BeginPaid(my, *run, ask.floor, ask.accel);
}
// Unlike StartRicePot, this pays and starts from zero kills even if a run on the same floor is
// unfinished.
ANSWER(StartContinueRicePot) {
  say.playData = Run(my);
  BeginPaid(my, *say.playData, ask.floor, ask.accel);
}
ANSWER(StartChallengeRicePot) {
  auto run = say.playData = Run(my);
  auto floor = Need(FloorRow(ask.floor), E_StartRicePot_FloorInfoScript);
  // Floors are won strictly in order: with completeFloorID 4, only floor 5 can be challenged.
  Need(ask.floor == run->completeFloorID + 1, E_StartRicePot_Floor);
  Need(my->gameProgressInfo->completeStoryUID >= floor->openStoryValue, E_StartRicePot_FloorOpenValue);
  Begin(my, *run, ask.floor, ask.accel);
}

// What kills bring -------------------------------------------------------------------------------------

Items OfTheWeek(Visit& my, Items items) {
  for (auto& item : items) item->ItemCount *= WeeklyTimes(my, ContentsType::TowerOfTrials, item->ItemType);
  return items;
}
Items WithBonus(Visit& my, Items items) {
  // The bonus is in millionths and applies to the amount after the weekly multiplier: 100 items
  // doubled to 200 with a bonus of 250'000 become 250. The division drops fractions, so 3 items
  // with that bonus stay 3.
  for (auto& item : OfTheWeek(my, items))
    item->ItemCount += item->ItemCount * BonusOf(my, BuffType::AddItemCountRate, item->ItemType) / 1'000'000;
  return items;
}

// A monster without a row for its area adds nothing. Otherwise each amount is per kill: 5 gold, 10
// kills and a factor of 2 make 100.
void AddKills(const RealTimeDungeonData& kills, int factor, Items& items) {
  auto row = Find(Tables().RealTimeBaseDrop.Rows(), &RealTimeBaseDropScript::dungeonArea, kills.dungeonArea,
                  &RealTimeBaseDropScript::monsterID, kills.monsterID);
  if (!row) return;
  auto add = [&](std::int64_t type, std::int64_t each) {
    if (each) ExtendedHelper::AddItem(items, *ItemOf(type, each * kills.killCount * factor));
  };
  add(Gold, row->gold);
  add(Given(ItemExperienceType::UnitExp), row->exp);
  add(Given(ItemNameHunt::NameHunt), row->namehunt);
}
Items DrawDrops(Visit& my, int area, std::int64_t kills) {
  Items drops;
  auto chance = 1 + double(MembershipBonus(my, MembershipType::Vessmira, BuffType::AddItemDropChance)) / 1e6;
  // Each kill rolls once for each tier of the area, so a single kill can leave several things.
  for (auto& tier : Tables().RealTimeDropTier.All(&RealTimeDropTierScript::dungeonArea, area))
    for (std::int64_t i = 0; i < kills; ++i) {
      // With a ratio of 500'000'000 and a multiplier of 1.2, a Luck below 0.06 passes.
      if (my.Luck() * 1e10 >= double(tier->ratio10000000000) * chance) continue;
      auto rows = Tables().RealTimeDropResult.All(
          &RealTimeDropResultScript::dungeonArea, area, [&](auto& row) { return row.dropTier == tier->dropTier; });
      // Without this, an empty tier would ask for a draw up to -1 and then index an empty list.
      if (rows.empty()) continue;
      auto& row = rows[std::size_t(my.Draw(0, int(rows.size()) - 1))];
      drops.push_back(ItemOf(row->itemType, row->itemCount));
    }
  return drops;
}

// Simple equipment that the player wants taken apart at once, but for what the gods collect if he keeps that
struct Unwanted {
  // Callers fill these by position from ask.normal, ask.higher and ask.godInven, so their order
  // must stay.
  bool normal, higher, keepsForGods;
  bool operator()(const ItemData& item) const {
    auto rarity = DataManager::GetItemRarityEnum(item.ItemType);
    if (ExtendedHelper::GetItemType(item) != ItemType::Equipment) return false;
    if (!(normal && rarity == ItemRarity::Normal) && !(higher && rarity == ItemRarity::Higher)) return false;
    return !keepsForGods || !Find(Tables().GodInventoryItem.Rows(), &GodInventoryItemScript::itemType, item.ItemType);
  }
};
// For equipment taken apart, the player gains only what it yields, while the apart list still
// shows the piece itself. The decision is made for each drop on its own.
void Gain(Visit& my, const Items& drops, Unwanted unwanted, Items& kept, Items& apart) {
  for (auto& drop : drops) {
    bool taken = unwanted(*drop);
    (taken ? apart : kept).push_back(drop);
    my.Gain(taken ? DataManager::GetDecompositionReturns({drop}) : Items{drop});
  }
}

// A kill counts whoever it was, but only who is met there leaves something. The guardian has a run of his own.
bool IsMet(const RicePotMonsterInfo& floor, bool guardian, const RealTimeDungeonData& kill) {
  auto is = [&](int monster, int area) { return monster == kill.monsterID && area == kill.dungeonArea; };
  // Only the first boss entry counts as the guardian. A floor without one falls through to its
  // basic monsters.
  if (guardian && !floor.bossMonster.empty()) {
    auto& row = *floor.bossMonster[0];
    return is(row.bossMonsterID, row.dungeonArea);
  }
  return std::ranges::any_of(floor.basicMonster, [&](auto& row) { return is(row->baseMonsterID, row->dungeonArea); });
}

ANSWER(AddRicePotKillVerDecompositionCount) {
  auto run = say.currentPlayData = Run(my);
  Need(run->playFloorID, E_AddRicePotKillCount_SelectRicePotPlayData);
  Items drops;
  auto floor = MonstersOf(run->playFloorID);
  bool isNew = run->playFloorID > run->completeFloorID;  // it costs no ticket, and pays when it is won
  // Since killCount rises with each entry, later ones find less room: with a goal of 100 and 90
  // kills so far, reports of 8 and 5 count as 8 and 2.
  for (auto& kill : ask.killDatas) {
    // No more than the floor has.
    auto counted = std::clamp<std::int64_t>(kill->killCount, 0, GoalOf(*run) - run->killCount);
    if (!counted) continue;
    run->killCount += int(counted);
    my.Count(CollectionType::RealtimeKillCount,
             int(run->boss ? RealtimeKillCollectionType::BossKillCount : RealtimeKillCollectionType::MonsterKillCount),
             counted);
    if (isNew || !IsMet(floor, run->boss, *kill)) continue;
    // A copy, so that rewards follow the counted kills and the request keeps its own number.
    auto paid = New<RealTimeDungeonData>(*kill);
    paid->killCount = counted;
    // The accelerator doubles the rewards and the rolls for drops, but not the progress towards
    // the goal.
    int times = run->Accelerator ? 2 : 1;
    AddKills(*paid, times, say.baseReward);
    for (auto& drop : DrawDrops(my, kill->dungeonArea, counted * times)) drops.push_back(drop);
  }
  // WithBonus changes the items that say.baseReward refers to, so the answer shows the final
  // amounts. The random drops below get neither the weekly multiplier nor the bonus.
  my.Gain(WithBonus(my, say.baseReward));
  Gain(my, drops, {ask.normal, ask.higher, ask.godInven}, say.randDrop, say.decompositionItem);
}

// The end of a floor -----------------------------------------------------------------------------------

constexpr auto unitIDs = NUMBERED(RicePotClearParty, unitID, 6);
// These lists run in step with unitIDs: one number picks the fields of the same party member in
// all three.
constexpr auto awakes = NUMBERED(RicePotClearParty, awake, 6);
constexpr auto overcomes = NUMBERED(RicePotClearParty, overcome, 6);

// Takes a Player and not a Visit because RicePotClearPartyInfo also fills records for other
// players. It copies the party as it stands at the moment of the call.
void FillParty(RicePotClearParty& record, Player& player, int floor) {
  auto profile = ProfileOf(player, PartyType::RicePot);
  record.accountID = player.Id();
  record.floorID = floor;
  record.clearTime = Clock::Utc();
  record.unitLevelExp = player.data->gameProgressInfo->unitLevelExp;
  record.totalPower = profile->currentBattlePoint;
  int number = 0;
  for (auto& member : profile->partyUnitInfo) {
    if (++number > unitIDs.size()) break;
    *unitIDs.Find(record, number) = member->UnitID;
    *awakes.Find(record, number) = member->awake;
    *overcomes.Find(record, number) = member->overcome;
  }
}

ANSWER(ResultRicePot) {
  auto run = say.ricePot = Run(my);
  if (!run->playFloorID && run->lastFloorID) return;         // who missed the answer asks again
  Need(run->playFloorID, E_ResultRicePot_NotPlay);
  // Has to come before completeFloorID is raised, or GoalOf would measure a first attempt by the
  // goal of a floor already won.
  Need(run->killCount >= GoalOf(*run), run->boss ? E_ResultRicePot_BossKillCount : E_ResultRicePot_MonsterKillCount);
  int floor = run->playFloorID;
  if (floor > run->completeFloorID) {
    run->completeFloorID = floor;
    run->clearChallengeTime = Clock::Utc();
    say.addItem = my.Gain(OfTheWeek(my, DataManager::GetRicePotClearRewards(*FloorRow(floor))));
    FillParty(*my.Record(&RicePotClearParty::floorID, floor), *my.player, floor);
  } else if (!run->boss) {                 // the guardian comes nearer
    // With a rate of 50'000, an accelerated run adds 100'000, and a gauge at 950'000 stops at
    // 1'000'000.
    run->bossMileage = std::min(
        FullGauge, run->bossMileage + GetConstValue(ConstDefType::RicePotBossRate) * (run->Accelerator ? 2 : 1));
  }
  // lastFloorID stays: it marks a repeated request above, and tells Begin whether the gauge still
  // belongs to the floor.
  run->playFloorID = run->killCount = 0;
  run->boss = false;
  HelpGuild(my, GuildMissionClearType::RicePotClear);
}

ANSWER(RicePotClearPartyInfo) {
  for (auto& player : my.hub.players.All()) {
    if (player->One<RicePotPlayData>()->completeFloorID < ask.floorID) continue;
    auto info = New<RicePotClearInfo>();
    auto& account = *player->data->accountInfo;
    info->accountID = player->Id();
    info->nickName = account.NickName;
    info->playerLevelExp = player->data->gameProgressInfo->unitLevelExp;
    info->profileUnit = account.profileUnit;
    info->profileBorder = account.profileBorder;
    info->clearPartyInfo = Find(player->All<RicePotClearParty>(), &RicePotClearParty::floorID, ask.floorID);
    // A player past this floor may have no stored party for it. The present one is shown instead,
    // in a loose object that is not added to his records.
    if (!info->clearPartyInfo) {
      info->clearPartyInfo = New<RicePotClearParty>();
      FillParty(*info->clearPartyInfo, *player, ask.floorID);
    }
    say.clearInfo.push_back(info);
  }
}

// Floors that are swept: as many kills as a run has, by the floor's monsters in turn ---------------------

Items SweepOnce(int floor, int factor) {
  Items items;
  auto monsters = MonstersOf(floor).basicMonster;
  // The test for monsters also keeps the remainder below from dividing by zero. With 100 kills and
  // three monsters, the first is taken 34 times and the others 33 times.
  for (std::int64_t i = 0; i < GetConstValue(ConstDefType::RicePotMonsterKillCount) && !monsters.empty(); ++i) {
    auto& row = monsters[std::size_t(i) % monsters.size()];
    RealTimeDungeonData kill;
    kill.dungeonArea = row->dungeonArea;
    kill.monsterID = row->baseMonsterID;
    kill.killCount = 1;
    AddKills(kill, factor, items);
  }
  return items;
}
std::int64_t LeftOfMembership(Visit& my) {
  // The allowance can fall below what was used today, for instance when the membership ends; that
  // counts as none left.
  return std::max<std::int64_t>(
      0, BonusOf(my, BuffType::RicePotImmediatelyCount) - my->gameProgressInfo->ricepotImmediatelyTicket);
}
AT(NewDay) { my->gameProgressInfo->ricepotImmediatelyTicket = 0; }

ANSWER(GetRicepotImmediatelyRewardInfo) {
  Need(ask.floor >= 1 && ask.floor <= Run(my)->completeFloorID, E_RicePotImmediatelyClear_Floor);
  say.dpItemList = OfTheWeek(my, SweepOnce(ask.floor, 1));
}
ANSWER(RicePotImmediatelyClear) {
  auto run = say.ricePotPlayData = Run(my);
  Need(ask.floor >= 1 && ask.floor <= run->completeFloorID, E_RicePotImmediatelyClear_Floor);
  // Each sweep takes an ordinary ticket and also one use from the membership or a sweep ticket:
  // five sweeps pass with two uses left and three sweep tickets.
  Need(ask.clearCount > 0 && my.Held(Ticket) >= ask.clearCount &&
           LeftOfMembership(my) + my.Held(SweepTicket) >= ask.clearCount,
       E_RicePotImmediatelyClear_ImmediatelyTicket);
  auto kills = GetConstValue(ConstDefType::RicePotMonsterKillCount);
  auto monsters = MonstersOf(ask.floor).basicMonster;
  int cleared = 0;
  // One sweep is done even with a full equipment bag; after that the loop stops when no room is
  // left. Only the sweeps done are paid for, so five asked for may end as three.
  do {
    if (!monsters.empty())
      Gain(my, DrawDrops(my, monsters[0]->dungeonArea, kills), {ask.normal, ask.higher, ask.godInven},
           say.randomRewardList, say.decompositionEquipList);
  } while (++cleared < ask.clearCount && RoomIn(my, Bag::Equipment) > 0);
  say.baseRewardList = my.Gain(WithBonus(my, SweepOnce(ask.floor, cleared)));
  my.Count(CollectionType::RealtimeKillCount, int(RealtimeKillCollectionType::MonsterKillCount), kills * cleared);
  say.originClearCount = ask.clearCount;
  say.resultClearCount = cleared;

  // Must be read before the counter below rises, since that lowers what is left. The membership's
  // uses go first: five sweeps with two left take two of them, five ordinary tickets and three
  // sweep tickets.
  auto free = std::min<std::int64_t>(LeftOfMembership(my), cleared);
  my->gameProgressInfo->ricepotImmediatelyTicket += int(free);
  Spend(my, cleared, E_RicePotImmediatelyClear_ImmediatelyTicket);
  if (cleared > free) my.Pay(SweepTicket, cleared - free);
}

}  // namespace
}  // namespace sample
