// The bosses that players fight together: everybody's damage counts against the same one.
#include "../answer.hpp"
#include "model/rules/numbered.hpp"
#include "state/party/party_types.hpp"

namespace sample {
namespace {

constexpr auto MainBoss = WorldBossDungeonType::Tolvak;
constexpr auto deals = NUMBERED(WorldBossDungeonUserData, bestBossDeal, 4);

// The world boss. Each season has its own; a player's part in them is what he dealt, and his best fights.

Ref<WorldBossInfoScript> BossRow(WorldBossDungeonType boss) { return Find(Tables().WorldBossInfo.Rows(), &WorldBossInfoScript::BossType, boss); }

int SeasonCount(const Visit& my) { return my.Season(SeasonType::WorldBossDungeon)->seasonCount; }
Ref<WorldBossDungeonData> Dealt(const Visit& my, Player& player, WorldBossDungeonType boss) {
  return Find(player.All<WorldBossDungeonData>(), &WorldBossDungeonData::bossType, boss, &WorldBossDungeonData::worldBossSeasonCount,
              SeasonCount(my));
}
Ref<WorldBossDungeonData> StateOf(const Visit& my, WorldBossDungeonType boss) {
  auto state = New<WorldBossDungeonData>();
  state->bossType = boss;
  state->channelGroup = 1;
  state->worldBossSeasonCount = SeasonCount(my);
  for (auto& player : my.hub.players.All())
    if (auto part = Dealt(my, *player, boss)) state->totalBossDeal += part->totalBossDeal;
  return state;
}

// His record of this season; a new day allows new fights.
Ref<WorldBossDungeonUserData> RecordOf(const Visit& my, WorldBossDungeonType boss) {
  auto record = my.Record(&WorldBossDungeonUserData::bossType, boss, &WorldBossDungeonUserData::worldBossSeasonCount, SeasonCount(my));
  record->channelGroup = 1;
  if (std::exchange(record->daySeasonCount, my.Today()) != my.Today()) record->playCount = 0;
  return record;
}

template <class Reply>
void Tell(Visit& my, Reply& say) {
  for (auto& row : Tables().WorldBossInfo) {
    say.bossDataList.push_back(StateOf(my, row->BossType));
    say.userDataList.push_back(RecordOf(my, row->BossType));
  }
}
ANSWER(GetWorldBossDugeonData) {
  Tell(my, say);
  say.periodEndTime = my.Season(SeasonType::WorldBossDungeon)->endTime;
}
ANSWER(GetWorldBossDugeonRewardData) {
  Tell(my, say);
}

ANSWER(GetWorldBossDungeonRankingData) {
  for (auto& row : Tables().WorldBossInfo) {
    std::vector<Ref<WorldBossDungeonRankerUserData>> rankers;
    for (auto& player : my.hub.players.All())
      if (auto part = Dealt(my, *player, row->BossType)) {
        auto& ranker = rankers.emplace_back(New<WorldBossDungeonRankerUserData>());
        ranker->bossType = row->BossType;
        ranker->totalDeal = part->totalBossDeal;
        ranker->playData = player->Card()[0];
      }
    std::ranges::stable_sort(rankers, std::greater(), [](auto& ranker) { return ranker->totalDeal; });
    for (int rank = 0; auto& ranker : rankers) {
      ranker->rank = ++rank;
      say.worldBossRankerUserDatas.push_back(ranker);
    }
  }
}

ANSWER(StartWorldBossDungeon) {
  auto row = BossRow(ask.bossType);
  if (!row) Refuse(E_WorldBossPlay_WorldBossType);
  if (StateOf(my, ask.bossType)->totalBossDeal >= row->maxHP) Refuse(E_WorldBossPlay_WorldBossDie);
  if (ask.bossType != MainBoss && RecordOf(my, ask.bossType)->playCount) Refuse(E_WorldBossPlay_WorldBossPlay);
  my.Number("worldBossFight") = int(ask.bossType);
}

ANSWER(EndWorldBossDungeon) {
  Need(BossRow(ask.bossType) && ask.endScore >= 0, E_WorldBossPlay_WorldBossType);
  auto record = say.worldBossDungeonUserData = RecordOf(my, ask.bossType);
  bool first = std::exchange(my.Number("worldBossFight"), 0) == int(ask.bossType);  // who missed the answer asks again
  if (ask.saveData && first) {
    auto party = ask.bossType == MainBoss ? std::max(1, DataManagerExtension::WorldBossDungeoPartyNumber(ask.partyType)) : 1;
    auto& best = *deals.Find(*record, party);
    best = std::max(best, ask.endScore);
    ++record->playCount;
    my.Record(&WorldBossDungeonData::bossType, ask.bossType, &WorldBossDungeonData::worldBossSeasonCount, SeasonCount(my))->totalBossDeal += ask.endScore;
  }
  say.worldBossDungeonData = StateOf(my, ask.bossType);
}

}  // namespace
}  // namespace sample
