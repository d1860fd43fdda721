// Fights for a score: the bosses of the week, and those of the newcomers' event. What a day's best newly
// reaches is paid.
#include "../guilds.hpp"
#include "../mail.hpp"
#include "../residents.hpp"
#include "boosts.hpp"
#include "model/rules/parties.hpp"
#include "red_dots.hpp"
#include "state/bosses/boss_score.hpp"
#include "state/bosses/event_score.hpp"
#include "state/story/event_story.hpp"

namespace sample {
namespace {

// The bosses of the week ----------------------------------------------------------------------------

using Day = BossRaidDayScoreData;
using Week = BossRaidWeekScoreData;

Ref<BossScoreInfoScript> RowOf(BossScoreDungeonType boss) {
  return Tables().BossScoreInfo.Find(&BossScoreInfoScript::bossType, boss);
}

// One record per boss and day, created when first asked for. A new day thus starts with a new
// record and nothing has to be reset.
Ref<Day> DayOf(const Visit& my, BossScoreDungeonType boss) {
  auto day = my.Record(&Day::bossRaidType, boss, &Day::daySeasonCount, my.Today());
  day->weeklySeasonCount = my.Week();
  return day;
}

// The week's best, first of all. The people of the world fight, too.
std::vector<std::pair<Player*, Ref<Week>>> Ranked(Visit& my, BossScoreDungeonType boss, int week) {
  std::vector<std::pair<Player*, Ref<Week>>> places;
  // Comes first so that the residents are among the players gone through below.
  Residents(my);
  for (auto& player : my.hub.players.All()) {
    auto& all = player->All<Week>();
    auto score = Find(all, &Week::bossRaidType, boss, &Week::weeklySeasonCount, week);
    // A resident without a score for this week gets one from his battle points, divided by the
    // boss's number. It is stored with him, so later calls find the same score instead of working
    // out another.
    if (!score && LivesHere(*player)) {
      score = New<Week>();
      score->accountID = player->Id();
      score->bossRaidType = boss;
      score->weeklySeasonCount = week;
      score->bestScore = player->data->gameProgressInfo->TotalBattlePoint / int(boss);
      // One phase for each full 100,000, up to 4: a score of 250,000 gives phase 2, and 900,000
      // gives 4.
      score->phase = int(std::min<std::int64_t>(4, score->bestScore / 100'000));
      all.push_back(score);
    }
    // Who has not scored yet gets no place, and the rank in his record is left as it was.
    if (score && score->bestScore > 0) places.emplace_back(player.get(), score);
  }
  // Stable, so equal scores keep the order of the player list. They still get different ranks, one
  // after the other.
  std::ranges::stable_sort(places, std::greater(), [](auto& place) { return place.second->bestScore; });
  // Writes the rank into the players' own records. Some callers use Ranked only for this and drop
  // the list.
  for (int rank = 1; auto& [player, score] : places) score->rank = rank++;
  return places;
}
// The player's record of this week with its rank up to date. The record is made before the
// ranking, which fills in the rank if there is a score.
Ref<Week> WeekOf(Visit& my, BossScoreDungeonType boss) {
  auto score = my.Record(&Week::bossRaidType, boss, &Week::weeklySeasonCount, my.Week());
  score->channelGroup = 1;
  Ranked(my, boss, my.Week());
  return score;
}

bool WasMemberIn(const Visit& my, const Player& player, int week) {
  // The start of the following week is the end of the week asked for, so membership is judged at
  // that moment.
  return WasMember(player, my.hub.seasons.StartOf(SeasonType::Week, week + 1));
}
// Guilds are ranked by what all who were members then have reached together.
List<Ref<BossRaidGuildRankData>> RankedGuilds(Visit& my, BossScoreDungeonType boss, int week) {
  auto places = List<Ref<BossRaidGuildRankData>>::Empty();
  FoundGuildsOfResidents(my);
  for (auto& guild : my.hub.players.Guilds()) {
    auto place = New<BossRaidGuildRankData>();
    place->guildInfo = guild;
    // Goes through today's members and counts those who also belonged to a guild at the end of
    // that week. Each adds his best score of the week, not the sum of his fights.
    for (auto* member : my.hub.players.MembersOf(guild->guildUID))
      if (auto score = Find(member->All<Week>(), &Week::bossRaidType, boss, &Week::weeklySeasonCount, week);
          score && WasMemberIn(my, *member, week))
        place->totalDealData += score->bestScore;
    // Guilds without any score are left out and take up no rank.
    if (place->totalDealData) places.push_back(place);
  }
  std::ranges::stable_sort(places, std::greater(), [](auto& place) { return place->totalDealData; });
  for (int rank = 1; auto& place : places) place->rank = rank++;
  return places;
}

// What his place in a week and that of his guild have earned
Items EarnedIn(Visit& my, BossScoreDungeonType boss, int week) {
  Items earned;
  // Adds the reward of the band that holds the rank. Both ends belong to the band: one from 4 to
  // 10 takes in 4 and 10. A rank outside the bands adds nothing.
  auto add = [&](BossScoreDungeonRewardType ranking, int rank) {
    auto row = Tables().BossScoreRankingReward.Find([&](auto& row) {
      return row.BossType == boss && row.RewardType == ranking && row.rankStart <= rank && rank <= row.rankEnd;
    });
    if (row) for (auto& item : RewardsOf(*row)) earned.push_back(item);
  };
  for (auto& [player, score] : Ranked(my, boss, week)) {
    // The whole list is ranked, but only the player's own entry earns here. Without a score he
    // isn't in it and gets nothing, not even for his guild.
    if (player != my.player) continue;
    add(BossScoreDungeonRewardType::PersonalRank, score->rank);
    // The guild's part is only for those who were members when that week ended.
    if (!WasMemberIn(my, *player, week)) continue;
    for (auto& guild : RankedGuilds(my, boss, week))
      if (guild->guildInfo->guildUID == player->guild->guildInfo->guildUID)
        add(BossScoreDungeonRewardType::AllGuildRank, guild->rank);
  }
  return earned;
}

// The week in which he was last told of the one before
std::int64_t& ToldIn(const Visit& my, BossScoreDungeonType boss) {
  // One number per boss, handed out by reference so that callers can read and set it in one step.
  return my.Number(fmt::format("boss score of {} told", int(boss)));
}
// Last week's place, told and paid once
void Reward(Visit& my, TotalBossScoreDungeonData& boss) {
  // The reply carries an empty score when there is nothing to tell, also on the early return
  // below.
  boss.preWeekData = New<Week>();
  // Reads the old mark and sets the new one at once. A second call in the same week finds the mark
  // already set and pays nothing.
  if (std::exchange(ToldIn(my, boss.raidBossType), my.Week()) == my.Week()) return;
  for (auto& item : EarnedIn(my, boss.raidBossType, my.Week() - 1)) boss.preWeekRewardData.push_back(my.Gain(*item));
  auto score = Find(my.All<Week>(), &Week::bossRaidType, boss.raidBossType, &Week::weeklySeasonCount, my.Week() - 1);
  if (score && score->bestScore > 0) boss.preWeekData = New<Week>(*score);
}
// Who missed the week that tells of it finds it in the mail.
AT(NewWeek) {
  // Last week is left to Reward, which still can tell of it; older weeks go by mail.
  for (auto& row : Tables().BossScoreInfo) {
    auto& told = ToldIn(my, row->bossType);
    for (auto& score : FindAll(my.All<Week>(), &Week::bossRaidType, row->bossType)) {
      // A mark of week 10 means that week 9 was told then, so 10 is the first week still open. In
      // week 13, with that mark, weeks 10 and 11 are mailed and 12 waits for Reward.
      bool missed = score->weeklySeasonCount >= told && score->weeklySeasonCount < my.Week() - 1;
      if (!missed || score->bestScore <= 0) continue;
      // A place outside the reward bands sends no empty mail.
      if (auto earned = EarnedIn(my, row->bossType, score->weeklySeasonCount); !earned.empty())
        SendRankReward(my, *my.player, {"The boss of the week", "Le boss de la semaine", "주간 보스"}, earned);
    }
    // Moves the mark past the mailed weeks, or the next new week would mail them again. In the
    // example it goes from 10 to 12.
    told = std::max<std::int64_t>(told, my.Week() - 1);
  }
}

// More than a read: it creates the records of the day and the week and, on the first call in a
// week, pays for the week before.
ANSWER(GetTotalBossScoreDungeonData) {
  for (auto& row : Tables().BossScoreInfo) {
    auto boss = New<TotalBossScoreDungeonData>();
    boss->raidBossType = row->bossType;
    boss->dayData = DayOf(my, row->bossType);
    boss->weekData = WeekOf(my, row->bossType);
    Reward(my, *boss);
    say.bossScoreDungeonDatas.push_back(boss);
  }
}
ANSWER(GetBossScoreDungeonData) {
  Need(RowOf(ask.raidBossType));
  // Ranked returns the best first, so the rankers are already in order for the reply.
  for (auto& [player, score] : Ranked(my, ask.raidBossType, my.Week())) {
    auto ranker = New<BossRaidWeekScoreAccountData>();
    CopySame(*score, *ranker);
    ranker->simpleInfo = player->Card()[0];
    say.rankers.push_back(ranker);
  }
}
ANSWER(GetBossRaidGuildRank) {
  say.guildRanks = say.totalServerGuildRanks = RankedGuilds(my, ask.raidBossType, my.Week());
}

// A boss is there on up to three days of the week, and the week's season state tells which day it
// is.
bool IsHere(const Visit& my, const BossScoreInfoScript& boss) {  // today
  auto today = DayOfWeek(my.Season(SeasonType::Week)->seasonState);
  return boss.openDay == today || boss.openDay2 == today || boss.openDay3 == today;
}
bool MayFight(const Visit& my, BossScoreDungeonType boss) {
  // The floor of phase 0 decides who may enter. A boss without such a row can't be fought.
  auto first = Tables().BossScorePhaseInfo.Find(&BossScorePhaseInfoScript::bossType, boss,
                                                [](auto& row) { return row.phase == 0; });
  return first && my->afkTraningData->floor >= first->openFloor;
}
// Until his first fight of the day
template <BossScoreDungeonType boss>
bool Waits(Visit& my) {
  auto row = RowOf(boss);
  // The order matters: DayOf creates the day's record, so it is asked only once the boss is there
  // and open to the player. A fight that ended with 0 points still counts as not fought.
  return row && IsHere(my, *row) && MayFight(my, boss) && DayOf(my, boss)->bestScore == 0;
}
// Check is a plain function pointer and can't carry a boss along, so each boss gets its own
// instance of the template. Building the array registers them.
const WaitsFor bosses[] = {{ContentsType::BossScoreDungeon1, Waits<BossScoreDungeonType::ZararAruvOve>},
                           {ContentsType::BossScoreDungeon2, Waits<BossScoreDungeonType::RodUzorAri>},
                           {ContentsType::BossScoreDungeon3, Waits<BossScoreDungeonType::VodizezuRezidudu>},
                           {ContentsType::BossScoreDungeon4, Waits<BossScoreDungeonType::Voriruve>}};

ANSWER(StartBossScoreDungeon) {
  auto row = Need(RowOf(ask.raidBossType), E_StartBossScoreDungeon_BossScoreInfo);
  Need(IsHere(my, *row), E_StartBossScoreDungeon_CheckStartBossScoreDungeon);
  Need(MayFight(my, ask.raidBossType), E_BossScoreDungeon_CheckRicePotFloor);
  // Remembers the boss being fought until EndBossScoreDungeon takes the mark. There is one mark,
  // so a later start replaces an earlier one.
  my.Number("bossScoreFight") = int(ask.raidBossType);
}

// A score of today's, also one that is only repeated
template <class Reply>
void Keep(Visit& my, BossScoreDungeonType boss, std::int64_t score, int phase, Reply& say) {
  // The reply refers to the same records that are raised below, so it shows the new values.
  auto day = say.dayData = DayOf(my, boss);
  auto week = say.weekData = WeekOf(my, boss);
  // A copy, taken before the scores are raised. Compared with the record itself, no reward would
  // ever look new.
  auto before = New<Day>(*day);
  day->bestScore = std::max(day->bestScore, score);
  day->phase = std::max(day->phase, phase);
  week->bestScore = std::max(week->bestScore, score);
  week->phase = std::max(week->phase, phase);
  // The raised score may have changed the places, and the reply carries the rank.
  Ranked(my, boss, my.Week());
  using Row = BossScoreDailyRewardScript;
  int boost = BoostOf(my, ContentsType::RegionFloor);  // theirs holds here, too
  // A reward needs both its phase and its damage; a high score in too low a phase isn't enough.
  // The check for more than 0 keeps rows with a damage of 0 from paying without a fight.
  auto reached = [](const Row& row, const Day& day) {
    return day.bestScore > 0 && day.phase >= row.Phase && day.bestScore >= row.TotalDamage;
  };
  for (auto& row : Tables().BossScoreDailyReward.All(&Row::BossType, boss)) {
    // Pays only what this score newly reaches. If the phase suffices and the day's best goes from
    // 100 to 300, rows at 200 and 300 pay, while the one at 100 was paid before.
    if (!reached(*row, *day) || reached(*row, *before)) continue;
    for (auto& item : RewardsOf(*row)) my.Gain(item->ItemType, item->ItemCount * boost);
  }
}
ANSWER(EndBossScoreDungeon) {
  Need(RowOf(ask.raidBossType), E_EndBossScoreDungeonReq_BossScoreInfo);
  // The highest phase that the player's floor allows. A reported phase above it is refused.
  auto last = DataManager::GetBossScoreMaxPhaseInfo(ask.raidBossType, my->afkTraningData->floor);
  Need(last && ask.phase <= last->phase && ask.phase >= 0 && IsScore(ask.endScore),
       E_EndBossScoreDungeonReq_BossMaxPhase);
  // Taking the mark makes a fight count once. A repeated answer finds 0, and so does one without a
  // start.
  bool first = std::exchange(my.Number("bossScoreFight"), 0) ==
               int(ask.raidBossType);  // who missed the answer asks again
  // With 0 for score and phase nothing rises and nothing is paid, but the reply is filled with the
  // current records.
  Keep(my, ask.raidBossType, first ? ask.endScore : 0, first ? ask.phase : 0, say);
  // The collection counters must not rise for a repeated answer.
  if (!first) return;
  my.Count(CollectionType::ContentsPlayCollection, 2);
  my.Count(CollectionType::PlayBossScoreDungeon, int(ask.raidBossType));
  my.Count(CollectionType::ConentsPlayAchieved, int(ask.raidBossType) + 1, ask.endScore);
}
// Counts the week's best as today's score without a fight, which pays the daily rewards up to it.
ANSWER(InstantCompletionBossScoreDungeon) {
  Need(IsHere(my, *Need(RowOf(ask.raidBossType))));
  auto week = WeekOf(my, ask.raidBossType);
  if (!week->bestScore) Refuse(E_InstantCompletionBossScoreDungeon_WeekScoreZero);
  // Keep raises the day and the week together, so equal values mean that today has nothing left to
  // gain.
  if (week->bestScore == DayOf(my, ask.raidBossType)->bestScore)
    Refuse(E_InstantCompletionBossScoreDungeon_SameWeekScoreAndDailyScore);
  Keep(my, ask.raidBossType, week->bestScore, week->phase, say);
}

// The newcomers' event ------------------------------------------------------------------------------

using Score = EventScoreDungeonData;
using Dungeon = EventScoreDungeonInfoScript;

Ref<Dungeon> DungeonOf(std::int64_t id) { return Tables().EventScoreDungeonInfo.Find(&Dungeon::dungeonID, id); }
// Null when the player has no such event. The event is matched by the dungeon's type and its ID
// together.
Ref<UserTimeEvent> EventOf(const Visit& my, const Dungeon& dungeon) {
  return Find(my.Events(TimeEventType::EventScoreDungeon), &UserTimeEvent::eventSubID,
              int(dungeon.dungeonType), &UserTimeEvent::eventSubID2, int(dungeon.dungeonID));
}
// One record per dungeon and reward track. Each access also brings it up to date for the day, so
// it should be read through here.
Ref<Score> ScoreOf(const Visit& my, const Dungeon& dungeon, EventScoreRewardType track) {
  auto score = my.Record(&Score::dungeonID, dungeon.dungeonID, &Score::rewardType, track);
  // Without a running event the record keeps the UUID it had.
  if (auto event = EventOf(my, dungeon)) score->eventUUID = event->UUID;
  // Despite its name, seasonCount holds a day here. The first access on another day empties the
  // day's best, while bestScore stays.
  if (std::exchange(score->seasonCount, my.Today()) != my.Today()) score->dayBestScore = 0;
  return score;
}
AT(SignIn) {
  for (auto& dungeon : Tables().EventScoreDungeonInfo)
    for (auto track : {EventScoreRewardType::Basic, EventScoreRewardType::Special}) ScoreOf(my, *dungeon, track);
}
// ScoreOf does the reset for the new day; the client is then told of the emptied scores.
AT(NewDay) {
  for (auto& dungeon : Tables().EventScoreDungeonInfo)
    for (auto track : {EventScoreRewardType::Basic, EventScoreRewardType::Special})
      my.Tell(ScoreOf(my, *dungeon, track));
}

// Raises one track's scores and pays the rewards that the day's best newly reaches. It is called
// once per track, since each has its own scores and rewards.
template <class Reply>
void Keep(Visit& my, const Dungeon& dungeon, EventScoreRewardType track, std::int64_t score, Reply& say) {
  auto kept = ScoreOf(my, dungeon, track);
  // The new maximum is worked out before the exchange, so before holds the old best of the day.
  auto before = std::exchange(kept->dayBestScore, std::max(kept->dayBestScore, score));
  kept->bestScore = std::max(kept->bestScore, score);
  for (auto& row : DataManager::GetEventScoreRewardListByDugeonID(dungeon.dungeonID)) {
    // Pays scores above the old best up to and including the new one: from 100 to 300, rows at 200
    // and 300 pay and the one at 100 doesn't. As the day's best is emptied daily, the same rows
    // pay again the next day.
    if (row->rewardType != track || row->score <= before || row->score > kept->dayBestScore) continue;
    for (auto& item : RewardsOf(*row)) say.itemList.push_back(my.Gain(*item));
  }
  say.eventScoreDungeonDataList.push_back(kept);
  my.Tell(kept);
}

ANSWER(StartEventScoreDungeon) {
  auto dungeon = Need(DungeonOf(ask.dungeonID));
  Need(EventOf(my, *dungeon), E_Client_CheckUserTimeEvent);
  // Some dungeons open only after a story of the event has been cleared far enough.
  if (auto before = dungeon->preClearEventDungeonEventSubUID) {
    auto story = Need(DataManager::GetEventDungeonInfoBySubUID(before));
    Need(my.Record(&EventDungeonData::eventSubID, story->eventSubID)->clearDungeonID >= story->eventStoryUID);
  }
  my.Number("eventScoreFight") = ask.dungeonID;
}
ANSWER(EndEventScoreDungeon) {
  auto dungeon = Need(DungeonOf(ask.dungeonID));
  Need(IsScore(ask.score));
  // As with the weekly bosses, the mark is used up here, so a repeated answer counts as 0.
  bool first = std::exchange(my.Number("eventScoreFight"), 0) == ask.dungeonID;
  auto party = Find(my->partys, &Party::PartyID, dungeon->partyType);
  bool special = false;  // the event's companion was there
  // One matching unit in the party is enough. Without a saved party the special track gets
  // nothing.
  if (party)
    for (auto& [slot, unitID] : ExtendedHelper::GetPartyUnitList(*party))
      special |= unitID == dungeon->specialRewardCondition;
  // Both tracks are kept even with a score of 0, so that the reply holds both records.
  Keep(my, *dungeon, EventScoreRewardType::Basic, first ? ask.score : 0, say);
  Keep(my, *dungeon, EventScoreRewardType::Special, first && special ? ask.score : 0, say);
}
ANSWER(ClearEventScoreDungeon) {
  auto dungeon = Need(DungeonOf(ask.dungeonID));
  Need(EventOf(my, *dungeon), E_Client_CheckUserTimeEvent);
  auto basic = ScoreOf(my, *dungeon, EventScoreRewardType::Basic),
       special = ScoreOf(my, *dungeon, EventScoreRewardType::Special);
  // Only the basic track decides whether there is something to repeat today.
  Need(basic->dayBestScore < basic->bestScore);
  Keep(my, *dungeon, EventScoreRewardType::Basic, basic->bestScore, say);
  // Repeats the special track's own best, which is 0 if he never fought with the companion.
  Keep(my, *dungeon, EventScoreRewardType::Special, special->bestScore, say);
}

}  // namespace
}  // namespace sample
