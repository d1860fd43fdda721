// The bosses that players fight together: everybody's damage counts against the same one.
#include "../mail.hpp"
#include "name_hunt.hpp"
#include "model/rules/numbered.hpp"
#include "state/party/party_types.hpp"

namespace sample {
namespace {

constexpr auto MainBoss = WorldBossDungeonType::Tolvak;
constexpr auto deals = NUMBERED(WorldBossDungeonUserData, bestBossDeal, 4);

// The world boss. Each season has its own; a player's part in them is what he dealt, and his best fights.

Ref<WorldBossInfoScript> BossRow(WorldBossDungeonType boss) {
  return Find(Tables().WorldBossInfo.Rows(), &WorldBossInfoScript::BossType, boss);
}

Ref<SeasonData> Season(const Visit& my) { return my.Season(SeasonType::WorldBossDungeon); }
int SeasonCount(const Visit& my) { return Season(my)->seasonCount; }
bool SeasonIs(const Visit& my, WorldBossDungeonSeasonState state) { return Season(my)->seasonState == int(state); }

std::int64_t Dealt(Player& player, WorldBossDungeonType boss, int season) {
  auto part = Find(player.All<WorldBossDungeonData>(), &WorldBossDungeonData::bossType, boss,
                   &WorldBossDungeonData::worldBossSeasonCount, season);
  return part ? part->totalBossDeal : 0;
}

// Everybody's training wakes the first bosses; the people of the world do their part each day.
std::int64_t PointsOf(const Visit& my, Player& player) {
  auto points = Find(player.All<WorldBossMyData>(), &WorldBossMyData::seasonCount, SeasonCount(my));
  return points ? points->myMiddleBossRespawnPoint : 0;
}
std::int64_t Points(const Visit& my) {
  constexpr std::int64_t OthersADay = 1000;
  auto days = std::int64_t((Clock::Utc() - Season(my)->startTime).TotalDays()) + 1;
  auto sum = OthersADay * days;
  for (auto& player : my.hub.players.All()) sum += PointsOf(my, *player);
  return sum;
}
Ref<WorldBossMyData> MyPoints(const Visit& my) {
  auto mine = my.Record(&WorldBossMyData::seasonCount, SeasonCount(my));
  mine->channelGroup = 1;
  mine->totalMiddleBossRespawnPoint = Points(my);
  return mine;
}
AT(SignIn) { my->worldBossMyData = MyPoints(my); }
AT(AfterAnswer) {
  constexpr auto Found = Extension::ToID(ItemNameHunt::NameHunt);
  auto found = my.player ? my.Held(Found) : 0;
  if (!found) return;
  my.Pay(Found, found);
  if (!SeasonIs(my, WorldBossDungeonSeasonState::Play) && !SeasonIs(my, WorldBossDungeonSeasonState::PlayMainBoss))
    return;
  MyPoints(my)->myMiddleBossRespawnPoint += found;
  my.changes->changeWorldBossMyData = MyPoints(my);
  my.Count(CollectionType::WorldBossCollection, 1, found);
}

// The day on which a boss woke in this season; 0: it sleeps
int WokenOn(const Visit& my, const WorldBossInfoScript& boss) {
  if (Points(my) < boss.respawnPoint) return 0;
  auto& known = my.hub.players.world.All<WorldBossDungeonData>();
  auto woken = Find(known, &WorldBossDungeonData::bossType, boss.BossType, &WorldBossDungeonData::worldBossSeasonCount,
                    SeasonCount(my));
  if (!woken) {
    woken = New<WorldBossDungeonData>();
    woken->bossType = boss.BossType;
    woken->worldBossSeasonCount = SeasonCount(my);
    woken->respawnDaySeason = my.Today();
    known.push_back(woken);
  }
  return woken->respawnDaySeason;
}

Ref<WorldBossDungeonData> StateOf(const Visit& my, WorldBossDungeonType boss) {
  auto state = New<WorldBossDungeonData>();
  state->bossType = boss;
  state->channelGroup = 1;
  state->worldBossSeasonCount = SeasonCount(my);
  state->respawnDaySeason = WokenOn(my, *BossRow(boss));
  for (auto& player : my.hub.players.All()) state->totalBossDeal += Dealt(*player, boss, SeasonCount(my));
  return state;
}

// His record of this season; a new day allows new fights.
Ref<WorldBossDungeonUserData> RecordOf(const Visit& my, WorldBossDungeonType boss) {
  auto record = my.Record(&WorldBossDungeonUserData::bossType, boss, &WorldBossDungeonUserData::worldBossSeasonCount,
                          SeasonCount(my));
  record->channelGroup = 1;
  if (std::exchange(record->daySeasonCount, my.Today()) != my.Today()) record->playCount = 0;
  return record;
}

// Some seasons in a row share one main boss: its wounds stay.
Ref<WorldBossDungeonPeriodData> Period(int season) {
  int seasons = std::max(1, int(GetConstValue(ConstDefType::RenewalNameHuntPeriodSeasonCount)));
  auto period = New<WorldBossDungeonPeriodData>();
  period->bossType = MainBoss;
  period->channelGroup = 1;
  period->periodSeason = (season - 1) / seasons + 1;
  period->startSeasonCount = (period->periodSeason - 1) * seasons + 1;
  period->endSeasonCount = period->startSeasonCount + seasons - 1;
  return period;
}
std::int64_t DealtInPeriod(Player& player, int season) {  // the one in which that season lies, up to its end
  auto period = Period(season);
  std::int64_t sum = 0;
  for (auto& part : player.All<WorldBossDungeonData>())
    if (part->bossType == MainBoss && part->worldBossSeasonCount >= period->startSeasonCount &&
        part->worldBossSeasonCount <= season)
      sum += part->totalBossDeal;
  return sum;
}

std::int64_t Taken(const Visit& my, WorldBossDungeonType boss, int season) {  // hit points, by everybody
  std::int64_t sum = 0;
  for (auto& player : my.hub.players.All())
    sum += boss == MainBoss ? DealtInPeriod(*player, season) : Dealt(*player, boss, season);
  return sum;
}

bool IsBeaten(const Visit& my, int season) {     // the main boss, by the end of that season
  return Taken(my, MainBoss, season) >= BossRow(MainBoss)->maxHP;
}

template <class Reply>
void Tell(Visit& my, Reply& say) {
  for (auto& row : Tables().WorldBossInfo) {
    say.bossDataList.push_back(StateOf(my, row->BossType));
    say.userDataList.push_back(RecordOf(my, row->BossType));
  }
  say.periodBossData = Period(SeasonCount(my));
  say.periodBossData->totalBossDeal = Taken(my, MainBoss, SeasonCount(my));
  my.changes->changeWorldBossMyData = MyPoints(my);
}

// Rankings: the best first. Who did nothing has no place.
template <class Ranker, class Value>
List<Ref<Ranker>> Ranked(const Visit& my, std::int64_t Ranker::*value, Value&& valueOf) {
  std::vector<Ref<Ranker>> rankers;
  for (auto& player : my.hub.players.All())
    if (auto reached = valueOf(*player)) {
      auto& ranker = rankers.emplace_back(New<Ranker>());
      (*ranker).*value = reached;
      ranker->playData = player->Card()[0];
    }
  std::ranges::stable_sort(rankers, std::greater(), [=](auto& ranker) { return (*ranker).*value; });
  List<Ref<Ranker>> places;
  for (auto& ranker : rankers) {
    ranker->rank = int(places.size()) + 1;
    places.push_back(ranker);
  }
  return places;
}
auto Rankers(const Visit& my, WorldBossDungeonType boss, int season) {
  auto rankers = Ranked(my, &WorldBossDungeonRankerUserData::totalDeal,
                        [&](Player& player) { return Dealt(player, boss, season); });
  for (auto& ranker : rankers) ranker->bossType = boss;
  return rankers;
}
int RankOf(const Visit& my, WorldBossDungeonType boss, int season) {
  for (auto& ranker : Rankers(my, boss, season)) if (ranker->playData->accountID == my.Id()) return ranker->rank;
  return 0;
}

// A player's best damage, of all parties
std::int64_t Best(const WorldBossDungeonUserData& record) {
  std::int64_t sum = 0;
  for (auto deal : deals) sum += record.*deal;
  return sum;
}

// What a boss's time has brought, once that is over: for his rank, and for the hit points that everybody took. The main
// boss pays only for the season that beat him, then also the second part of what one's own damage has reached.
List<Ref<WorldBossReward>> Earned(Visit& my, WorldBossDungeonType boss, int season) {
  List<Ref<WorldBossReward>> rewards;
  auto& paid = my.Number("worldBossPaid" + std::to_string(int(boss)));
  int rank = paid < season ? RankOf(my, boss, season) : 0;
  if (!rank) return rewards;
  paid = season;
  auto add = [&](WorldBossRewardType type, Items items) {
    if (items.empty()) return;
    auto reward = New<WorldBossReward>();
    reward->bossType = boss;
    reward->rewardType = type;
    reward->ranking = rank;
    reward->rewards = items;
    rewards.push_back(reward);
  };
  auto taken = double(Taken(my, boss, season)) / double(BossRow(boss)->maxHP);
  bool beaten = boss == MainBoss && IsBeaten(my, season) &&
                (season == Period(season)->startSeasonCount || !IsBeaten(my, season - 1));
  Items sections, ranked;
  for (auto& row : Tables().WorldBossSectionReward.All(&WorldBossSectionRewardScript::BossType, boss))
    if (boss == MainBoss ? beaten && row->sectionHP == 1 : double(row->sectionHP) <= taken)
      for (auto& item : RewardsOf(*row)) sections.push_back(item);
  auto own = Find(my.All<WorldBossDungeonUserData>(), &WorldBossDungeonUserData::bossType, boss,
                  &WorldBossDungeonUserData::worldBossSeasonCount, season);
  if (beaten && own)
    for (auto& goal : Tables().WorldBossScoreReward.All(&WorldBossScoreRewardScript::BossType, boss))
      if (goal->rewardIteamType2 && goal->TotalDamage <= Best(*own))
        sections.push_back(ItemOf(goal->rewardIteamType2, goal->rewardItemCount2));
  for (auto& row : Tables().WorldBossRankingReward.All(&WorldBossRankingRewardScript::BossType, boss))
    if (rank >= row->rankStart && (row->rankEnd < 1 || rank <= row->rankEnd))
      for (auto& item : RewardsOf(*row)) ranked.push_back(item);
  add(boss == MainBoss ? WorldBossRewardType::MainBossKillReward : WorldBossRewardType::KillReward, sections);
  add(WorldBossRewardType::RankingReward, ranked);
  return rewards;
}
// What nobody fetched before the next season comes by mail, however long he was away.
AT(NewDay) {
  for (auto& part : my.All<WorldBossDungeonData>()) {
    if (part->worldBossSeasonCount >= SeasonCount(my)) continue;
    for (auto& reward : Earned(my, part->bossType, part->worldBossSeasonCount))
      Send(my, *my.player,
           {Said(my, {"The hunt is over", "La chasse est finie", "사냥이 끝났습니다"}),
            Said(my, {"This is your part of it.", "Voici votre part.", "당신의 몫입니다."}), reward->rewards});
  }
}

ANSWER(GetWorldBossDugeonData) {
  Tell(my, say);
  auto season = Season(my);
  auto length = season->endTime - season->startTime;
  say.periodEndTime =
      season->endTime + TimeSpan{length.ticks * (say.periodBossData->endSeasonCount - season->seasonCount)};
}
ANSWER(GetWorldBossDugeonRewardData) {
  for (auto& row : Tables().WorldBossInfo) {
    auto ends = row->BossType == MainBoss ? WorldBossDungeonSeasonState::ResultAndTrade
                                          : WorldBossDungeonSeasonState::PlayMainBoss;
    if (Season(my)->seasonState < int(ends)) continue;
    for (auto& reward : Earned(my, row->BossType, SeasonCount(my))) {
      my.Gain(reward->rewards);
      say.worldBossRewards.push_back(reward);
    }
  }
  Tell(my, say);
}

ANSWER(GetWorldBossDungeonRankingData) {
  for (auto& row : Tables().WorldBossInfo)
    for (auto& ranker : Rankers(my, row->BossType, SeasonCount(my))) say.worldBossRankerUserDatas.push_back(ranker);
  say.respawnPointRankerUserDatas = Ranked(my, &WorldBossDungeonRespawnPointRankerUserData::bossRespawnPoint,
                                           [&](Player& player) { return PointsOf(my, player); });
  say.worldBossPeriodUserDatas = Ranked(my, &WorldBossDungeonRankerUserData::totalDeal,
                                        [&](Player& player) { return DealtInPeriod(player, SeasonCount(my)); });
}

ANSWER(StartWorldBossDungeon) {
  auto row = BossRow(ask.bossType);
  if (!row) Refuse(E_WorldBossPlay_WorldBossType);
  if (ask.bossType == MainBoss) {
    if (!SeasonIs(my, WorldBossDungeonSeasonState::PlayMainBoss)) Refuse(E_WorldBossPlay_WorldSeasonState);
    auto record = RecordOf(my, MainBoss);
    auto fought = std::ranges::count_if(deals, [&](auto best) { return (*record).*best > 0; });
    if (fought >= 3 || deals.Get(*record, DataManagerExtension::WorldBossDungeoPartyNumber(ask.partyType)) > 0)
      Refuse(E_WorldBossPlay_WorldBossPlay);
  } else {
    if (!SeasonIs(my, WorldBossDungeonSeasonState::Play) || !WokenOn(my, *row))
      Refuse(E_WorldBossPlay_WorldSeasonState);
    if (RecordOf(my, ask.bossType)->playCount) Refuse(E_WorldBossPlay_WorldBossPlay);
    if (Taken(my, ask.bossType, SeasonCount(my)) >= row->maxHP) Refuse(E_WorldBossPlay_WorldBossDie);
  }
  my.Number("worldBossFight") = int(ask.bossType);
}

ANSWER(EndWorldBossDungeon) {
  Need(BossRow(ask.bossType) && IsScore(ask.endScore), E_WorldBossPlay_WorldBossType);
  auto record = say.worldBossDungeonUserData = RecordOf(my, ask.bossType);
  bool first = std::exchange(my.Number("worldBossFight"), 0) == int(ask.bossType);  // who missed the answer asks again
  if (ask.saveData && first) {
    auto before = Best(*record);
    auto party =
        ask.bossType == MainBoss ? std::max(1, DataManagerExtension::WorldBossDungeoPartyNumber(ask.partyType)) : 1;
    auto& best = *deals.Find(*record, party);
    auto better = std::max<std::int64_t>(0, ask.endScore - best);
    best += better;
    ++record->playCount;
    my.Record(&WorldBossDungeonData::bossType, ask.bossType, &WorldBossDungeonData::worldBossSeasonCount,
              SeasonCount(my))
        ->totalBossDeal += ask.endScore;
    my.Count(CollectionType::WorldBossCollection, 2);
    for (auto& goal : Tables().WorldBossScoreReward.All(&WorldBossScoreRewardScript::BossType, ask.bossType))
      if (goal->TotalDamage <= before + better && (goal->TotalDamage > before || !before))
        my.Gain(goal->rewardIteamType1, goal->rewardItemCount1);
  }
  say.worldBossDungeonData = StateOf(my, ask.bossType);
}

}  // namespace

int NameHuntRank(Visit& my) { return RankOf(my, MainBoss, SeasonCount(my)); }

}  // namespace sample
