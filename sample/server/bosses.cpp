// The bosses that players fight together: everybody's damage counts against the same one.
#include "game_hub.hpp"
#include "model/lists.hpp"
#include "model/rules/numbered.hpp"
#include "state/party/party_types.hpp"

namespace sample {
namespace {

using Visit = GameHub::Visit;
using Defines::SeasonType, Defines::WorldBossDungeonType;

// This boss may be fought again on the same day, and keeps a best fight for each party; the others
// keep theirs under number 1.
constexpr auto MainBoss = WorldBossDungeonType::Tolvak;
constexpr auto deals = NUMBERED(WorldBossDungeonUserData, bestBossDeal, 4);

// Records carry this number, so a new season starts empty without deleting anything: the old
// records are just no longer found.
int Count(SeasonType season) { return SeasonOf(season)->seasonCount; }

// The world boss. Each season has its own; a player's part in them is what he dealt, and his best fights.

Ref<WorldBossInfoScript> BossRow(WorldBossDungeonType boss) { return Find(Tables().WorldBossInfo.Rows(), &WorldBossInfoScript::BossType, boss); }

// Null until the player has ended a fight that counted against this boss in this season.
Ref<WorldBossDungeonData> Dealt(const Player& player, WorldBossDungeonType boss) {
  return Find(player.worldBosses->bossDataList, &WorldBossDungeonData::bossType, boss, &WorldBossDungeonData::worldBossSeasonCount,
              Count(SeasonType::WorldBossDungeon));
}
// Nothing keeps the boss's total; it is added up from every player's part each time. Parts of 600
// and 400 give 1000, and a change to one part shows in the next answer.
Ref<WorldBossDungeonData> StateOf(GameHub& hub, WorldBossDungeonType boss) {
  auto state = New<WorldBossDungeonData>();
  state->bossType = boss;
  state->channelGroup = 1;
  state->worldBossSeasonCount = Count(SeasonType::WorldBossDungeon);
  for (auto& player : hub.players.All())
    if (auto part = Dealt(*player, boss)) state->totalBossDeal += part->totalBossDeal;
  return state;
}

// His record of this season; a new day allows new fights.
Ref<WorldBossDungeonUserData> RecordOf(Player& player, WorldBossDungeonType boss) {
  auto season = Count(SeasonType::WorldBossDungeon), today = Count(SeasonType::Day);
  auto& records = player.worldBosses->userDataList;
  auto record = Find(records, &WorldBossDungeonUserData::bossType, boss, &WorldBossDungeonUserData::worldBossSeasonCount, season);
  if (!record) {
    record = New<WorldBossDungeonUserData>();
    record->accountID = player.Id();
    record->channelGroup = 1;
    record->bossType = boss;
    record->worldBossSeasonCount = season;
    records.push_back(record);
  }
  // Stores today and compares with the day before it: a record of day 41 that is read on day 42
  // gets playCount 0. The best fights stay for the whole season.
  if (std::exchange(record->daySeasonCount, today) != today) record->playCount = 0;
  return record;
}

// Both answers have the same two lists, filled in the same order of bosses. Asking is enough to
// make a player's missing record.
template <class Reply>
void Tell(Visit& visit, Reply& say) {
  for (auto& row : Tables().WorldBossInfo) {
    say.bossDataList.push_back(StateOf(visit.hub, row->BossType));
    say.userDataList.push_back(RecordOf(*visit.player, row->BossType));
  }
}
Errors TellWorldBosses(Visit& visit, const PGetWorldBossDugeonDataReq&, PGetWorldBossDugeonDataAck& say) {
  Tell(visit, say);
  say.periodEndTime = SeasonOf(SeasonType::WorldBossDungeon)->endTime;
  return Errors::S_OK;
}
Errors TellWorldBossRewards(Visit& visit, const PGetWorldBossDugeonRewardDataReq&, PGetWorldBossDugeonRewardDataAck& say) {
  Tell(visit, say);
  return Errors::S_OK;
}

// Every boss has a ranking of its own that starts at 1 again; players without a part in it are
// left out.
Errors TellWorldBossRanking(Visit& visit, const PGetWorldBossDungeonRankingDataReq&, PGetWorldBossDungeonRankingDataAck& say) {
  for (auto& row : Tables().WorldBossInfo) {
    std::vector<Ref<WorldBossDungeonRankerUserData>> rankers;
    for (auto& player : visit.hub.players.All())
      if (auto part = Dealt(*player, row->BossType)) {
        auto& ranker = rankers.emplace_back(New<WorldBossDungeonRankerUserData>());
        ranker->bossType = row->BossType;
        ranker->totalDeal = part->totalBossDeal;
        ranker->playData = player->Card()[0];
      }
    // Equal totals keep the order of the players and still get different ranks: 500, 500 and 300
    // become 1, 2 and 3.
    std::ranges::stable_sort(rankers, std::greater(), [](auto& ranker) { return ranker->totalDeal; });
    for (int rank = 0; auto& ranker : rankers) {
      ranker->rank = ++rank;
      say.worldBossRankerUserDatas.push_back(ranker);
    }
  }
  return Errors::S_OK;
}

// Only allows the fight and remembers it; playCount goes up when EndWorldBoss counts the result.
Errors StartWorldBoss(Visit& visit, const PStartWorldBossDungeonReq& ask, PStartWorldBossDungeonAck&) {
  auto row = BossRow(ask.bossType);
  if (!row) return Errors::E_WorldBossPlay_WorldBossType;
  // The boss is dead once everybody's damage together reaches maxHP; exactly maxHP is enough.
  if (StateOf(visit.hub, ask.bossType)->totalBossDeal >= row->maxHP) return Errors::E_WorldBossPlay_WorldBossDie;
  // Any other boss allows one counted fight a day.
  if (ask.bossType != MainBoss && RecordOf(*visit.player, ask.bossType)->playCount) return Errors::E_WorldBossPlay_WorldBossPlay;
  visit.player->worldBossFight = ask.bossType;
  return Errors::S_OK;
}

// Counts the result once, for the fight that StartWorldBoss remembered. Any further request gets
// the present records and changes no score.
Errors EndWorldBoss(Visit& visit, const PEndWorldBossDungeonReq& ask, PEndWorldBossDungeonAck& say) {
  if (!BossRow(ask.bossType) || ask.endScore < 0) return Errors::E_WorldBossPlay_WorldBossType;
  auto& player = *visit.player;
  say.worldBossDungeonUserData = RecordOf(player, ask.bossType);
  bool first = player.worldBossFight == ask.bossType;  // who missed the answer asks again
  // Cleared even if nothing is to be saved, so a fight that was given up can't be counted later.
  player.worldBossFight = {};
  if (ask.saveData && first) {
    auto party = ask.bossType == MainBoss ? std::max(1, DataManagerExtension::WorldBossDungeoPartyNumber(ask.partyType)) : 1;
    auto& best = *deals.Find(*say.worldBossDungeonUserData, party);
    // Best and total go separate ways: fights of 300 and then 200 with the same party leave a best
    // of 300, but add 500 to the player's part.
    best = std::max(best, ask.endScore);
    ++say.worldBossDungeonUserData->playCount;
    auto part = Dealt(player, ask.bossType);
    if (!part) {
      part = New<WorldBossDungeonData>();
      part->bossType = ask.bossType;
      part->worldBossSeasonCount = Count(SeasonType::WorldBossDungeon);
      player.worldBosses->bossDataList.push_back(part);
    }
    part->totalBossDeal += ask.endScore;
  }
  // Added up only now, so that the answer includes this fight.
  say.worldBossDungeonData = StateOf(visit.hub, ask.bossType);
  return Errors::S_OK;
}

}  // namespace

Answers BossAnswers() {
  return {Own(TellWorldBosses), Own(TellWorldBossRewards), Own(TellWorldBossRanking), Own(StartWorldBoss), Own(EndWorldBoss)};
}

}  // namespace sample
