// Bosses that one player opens for others, and the week's trials with their last boss.
#include "../answer.hpp"
#include "../gifts.hpp"
#include "../mail.hpp"
#include "../profiles.hpp"
#include "model/rules/numbered.hpp"
#include "state/bosses/other_boss_score.hpp"
#include "state/units/unit_catalogue.hpp"

namespace sample {
namespace {

// A boss that somebody opened. Each who knows of it has a record of it, with everybody's damage; who fought it has a
// place in its ranking, too.

using Boss = OtherBossDungeonInfo;
using Attacker = OtherBossDungeonUserDataRanking;
using State = OtherWorldBossState;
// Runs bosses that a player opens for friends and guild, and a weekly contest of four trials and a
// last boss. An opened boss is copied to each player who may know of it, and every blow is added
// to the total in all copies, while a separate place keeps what each attacker dealt. The contest
// keeps one score record per player, which ScoreOf replaces in a new week after SettleRanks has
// fixed the old ranks. In both, the start request leaves a mark in my.Number, and the end request
// counts only if it finds that mark.
constexpr auto Ticket = Given(ItemTicketType::OtherWorldBoss);

// The opener alone isn't enough: places from his earlier bosses stay on record, and the running
// number tells them apart.
struct Name {                                // which boss it is
  std::int64_t opener = 0;
  int number = 0;
};
// Serves both the boss's copies and the attackers' places, which share these two key fields. Null
// means that the player has no such record.
template <class Record>
Ref<Record> Of(Player& player, Name boss) {
  return Find(player.All<Record>(), &Record::openAccountID, boss.opener, &Record::bossCreateCount, boss.number);
}

Ref<OtherDungeonBossInfoScript> RowOf(const Boss& boss) {
  return Need(Tables().OtherDungeonBossInfo.Find(&OtherDungeonBossInfoScript::bossPosition, boss.otherBoss,
                                                 [&](auto& row) { return row.dungeonLevel == boss.dungeonLevel; }));
}
bool IsDead(const Boss& boss) { return boss.totalBossDeal >= RowOf(boss)->maxHP; }
// endTime is a length in minutes from openTime, so a respawn, which sets openTime anew, lets it
// run again. With 60 minutes, a boss opened at 12:00 is over just after 13:00.
bool IsOver(const Boss& boss) { return boss.openTime + TimeSpan::Minutes(RowOf(boss)->endTime) < Clock::Utc(); }

// Copies the card as it is now; later changes of name or guild don't reach the record until it is
// introduced again.
template <class Record>
void Introduce(Player& player, Record& record) {
  auto card = player.Card()[0];
  record.nickName = card->NickName;
  record.userExp = card->unitLevelExp;
  record.guildName = card->guildName;
  record.battlePoint = card->mainBattlePoint;
  record.profileUnitID = card->profileUnit;
  record.profileBorderID = card->profileBorder;
}

// A guild or a confirmed friendship is enough, if the chosen audience includes it. The test of
// opener.guild matters: two players without a guild would otherwise compare equal and pass as
// guild mates.
bool SharesWith(Player& opener, Player& other, BroadCastType with) {
  bool all = with == BroadCastType::OtherWorldBossAll;
  auto tie = Find(opener.All<FriendInfo>(), &FriendInfo::FriendID, other.Id());
  return (opener.guild && opener.guild == other.guild && (all || with == BroadCastType::OtherWorldBossGuild)) ||
         (tie && tie->FriendState == FriendStateType::Friend && (all || with == BroadCastType::OtherWorldBossFriend));
}
// Collects the places from all players and writes the rank into the stored records themselves.
// Equal damage keeps the order of the players, and each gets a rank of its own.
List<Ref<Attacker>> Ranking(Visit& my, Name boss) {
  std::vector<Ref<Attacker>> places;
  for (auto& player : my.hub.players.All())
    if (auto place = Of<Attacker>(*player, boss)) places.push_back(place);
  std::ranges::stable_sort(places, std::greater(), [](auto& place) { return place->bossDeal; });
  List<Ref<Attacker>> ranking;
  for (auto& place : places) {
    place->ranking = int(ranking.size()) + 1;
    ranking.push_back(place);
  }
  return ranking;
}
// The record is keyed by the day, so the count of rewards needs no reset.
Ref<OtherBossDungeonReward> RewardsOfToday(Visit& my) {
  return my.Record(&OtherBossDungeonReward::daySeasonCount, my.Today());
}
void Pay(Visit& my, const Boss& boss, OtherWorldBossDungeonRewardType what) {
  for (auto& row : Tables().OtherDungeonReward)
    if (row->rewardType == what && row->bossPosition == boss.otherBoss && row->dungeonLevel == boss.dungeonLevel)
      my.Gain(row->rewardItemType, row->rewardItemValue);
}

AT(NewDay) {                                     // filled up, not added
  constexpr int Daily = 2;
  // Who holds 1 ticket gets 1 more; who holds 2 or more gets none.
  if (auto missing = Daily - my.Held(Ticket); missing > 0) my.Gain(Ticket, missing);
}

// A fight that was begun ends once: its end is told again when the answer got lost.
constexpr auto Hunts = "otherBossFight", Tried = "otherBossRun";
// Takes the mark away whatever it holds, so a second end finds 0. For the trials the mark is the
// boss type, and an end for another type doesn't count either.
bool Ends(Visit& my, const char* fight, int which = 1) { return std::exchange(my.Number(fight), 0) == which; }

ANSWER(OpenOtherWorldBoss) {
  // The opener's copy stays until he fetches the reward, so he has one boss at a time.
  Need(!Has(my.All<Boss>(), &Boss::openAccountID, my.Id()), E_OpenOtherWorldBoss_OtherWorldBoss);
  // Comes before the payment and the draw, which needs at least one row to choose from.
  Need(!Tables().OtherDungeonBossInfo.Rows().empty(), E_OpenOtherWorldBoss_GetOtherWorldBossInfo);
  my.Pay(Ticket, 1, E_OpenOtherWorldBoss_ItemTicketType);
  auto rows = Tables().OtherDungeonBossInfo.Rows();
  auto row = rows[std::size_t(my.Draw(0, int(rows.size()) - 1))];
  Name name{my.Id(), int(++my.Number("openedBosses"))};
  for (auto& player : my.hub.players.All()) {
    bool own = player.get() == my.player;
    // The opener gets a copy whatever the audience. Copies are made only now, so who becomes a
    // friend later doesn't get one.
    if (!own && !SharesWith(*my.player, *player, ask.broadCastType)) continue;
    auto boss = New<Boss>();
    boss->accountID = player->Id();
    boss->openAccountID = name.opener;
    boss->bossCreateCount = name.number;
    boss->otherBoss = row->bossPosition;
    boss->dungeonLevel = row->dungeonLevel;
    // Equal times mean that this player hasn't fought since the opening; StartOtherWorldBoss
    // relies on it, so both must come from one reading of the clock.
    boss->openTime = boss->playTime = Clock::Utc();
    boss->bossState = State::Create;
    Introduce(*my.player, *boss);
    player->All<Boss>().push_back(boss);
  }
  // Kept so that a respawn can answer with the same audience.
  my.Number("bossSharedWith") = int(ask.broadCastType);
}

ANSWER(GetOtherWorldBossUserData) { say.dailyRewardData = RewardsOfToday(my); }
ANSWER(GetOtherWorldBossDungeonData) { say.dungeonRankDatas = Ranking(my, {ask.openAccountID, ask.bossCreateCount}); }

ANSWER(StartOtherWorldBoss) {
  auto boss = Of<Boss>(*my.player, {ask.openAccountID, ask.bossCreateCount});
  if (!boss) my.code = E_StartOtherWorldBoss_RefreshOtherBossDungeonInfo;  // these tell how things stand
  else if (IsDead(*boss)) my.code = E_StartOtherWorldBoss_CheckBossDie;
  else if (IsOver(*boss)) my.code = E_StartOtherWorldBoss_CheckOpenDungeon;
  if (my.code != S_OK) return;
  // The first fight is open to everyone with a copy. Further ones are for the opener, after a
  // pause: with a constant of 30 and a last fight at 12:00, he can start again from 12:30.
  if (boss->playTime != boss->openTime) {
    Need(ask.openAccountID == my.Id(), E_StartOtherWorldBoss_Play);
    Need(boss->playTime + TimeSpan::Minutes(double(GetConstValue(ConstDefType::OtherWorldBossRemainTime))) <=
             Clock::Utc(),
         E_StartOtherWorldBoss_DungeonCoolTime);
  }
  my.Number(Hunts) = 1;
}

ANSWER(EndOtherWorldBoss) {                  // also of a boss that has fallen meanwhile
  Name name{ask.openAccountID, ask.bossCreateCount};
  auto boss = Need(Of<Boss>(*my.player, name), E_EndOtherWorldBoss_OtherBossDungeonInfo);
  // Without the mark nothing is added; the ranking is only told once more.
  if (!Ends(my, Hunts)) {
    say.dungeonRankDatas = Ranking(my, name);
    return;
  }
  // With 1000 hit points and 900 already dealt, a score of 250 counts as 100. If others have
  // felled the boss meanwhile, it counts as 0, but the fight is still recorded.
  auto left = std::max<std::int64_t>(0, RowOf(*boss)->maxHP - boss->totalBossDeal);  // the last blow takes no more
  auto damage = IsScore(ask.endScore) ? std::min<std::int64_t>(ask.endScore, left) : 0;
  // The total goes into every copy, the player's own included, because IsDead looks at one copy
  // alone. bossDeal below is his own share.
  for (auto& player : my.hub.players.All())
    if (auto known = Of<Boss>(*player, name)) known->totalBossDeal += damage;
  // Must be read before the state becomes Play. A respawn sets it back to Create, so the next
  // fight is a first one again.
  bool first = boss->bossState != State::Play;
  boss->bossDeal += damage;
  boss->bossState = State::Play;
  boss->playTime = Clock::Utc();
  auto place = my.Record(&Attacker::openAccountID, name.opener, &Attacker::bossCreateCount, name.number);
  place->otherBoss = boss->otherBoss;
  place->dungeonLevel = boss->dungeonLevel;
  place->openTime = boss->openTime;
  place->playTime = boss->playTime;
  place->bossState = State::Play;
  place->bossDeal = boss->bossDeal;
  ++place->playCount;
  Introduce(*my.player, *place);
  say.dungeonRankDatas = Ranking(my, name);
  auto today = RewardsOfToday(my);
  // The reward for joining is for the first fight since the opening or respawn, and only up to the
  // day's limit.
  if (!first || today->rewardCount >= GetConstValue(ConstDefType::OtherWorldBossDailyRewardCount)) return;
  ++today->rewardCount;
  Pay(my, *boss, OtherWorldBossDungeonRewardType::Join);
}

// Finds the boss that the player opened himself and lets it through only when it is dead or out of
// time. Each caller brings its own errors for the two failures.
Ref<Boss> OwnThatEnded(Visit& my, Errors none, Errors running) {
  auto boss = Need(Find(my.All<Boss>(), &Boss::openAccountID, my.Id()), none);
  Need(IsDead(*boss) || IsOver(*boss), running);
  return boss;
}
ANSWER(GetOtherWorldBossReward) {
  Need(ask.openAccountID == my.Id(), E_GetOtherWorldBossReward_NotOpenAccountID);
  auto boss =
      OwnThatEnded(my, E_GetOtherWorldBossReward_OtherBossDungeonInfo, E_GetOtherWorldBossReward_OpenOtherWorldBoss);
  Pay(my, *boss, IsDead(*boss) ? OtherWorldBossDungeonRewardType::BossDie : OtherWorldBossDungeonRewardType::BossLive);
  // Removes the opener's copy only; the other players keep theirs, and the attackers' places stay
  // too.
  RemoveFirst(my.All<Boss>(), &Boss::openAccountID, my.Id());  // the next one can be opened
}
ANSWER(RespawnOtherWorldBoss) {              // with the wounds that it has
  auto own = OwnThatEnded(my, E_RespawnOtherWorldBoss_OtherBossDungeonInfo, E_RespawnOtherWorldBoss_OpenDungeon);
  // A felled boss has nothing left to fight; its opener fetches the reward instead.
  Need(!IsDead(*own), E_RespawnOtherWorldBoss_OpenDungeon);
  Need(own->respawnCount < GetConstValue(ConstDefType::OtherWorldBossRespawnCount),
       E_RespawnOtherWorldBoss_RespawnCount);
  my.Pay(Ticket, 1);
  Name name{own->openAccountID, own->bossCreateCount};
  // Renews every copy but leaves totalBossDeal as it is. Since both times are equal again,
  // everyone who has a copy can fight once more, the opener without the pause.
  for (auto& player : my.hub.players.All())
    if (auto boss = Of<Boss>(*player, name)) {
      boss->openTime = boss->playTime = Clock::Utc();
      boss->bossState = State::Create;
      ++boss->respawnCount;
    }
  say.dungeonRankDatas = Ranking(my, name);
  say.broadCastType = BroadCastType(my.Number("bossSharedWith"));
}

// The trials, and the last boss -------------------------------------------------------------------------

using Score = OtherBossScoreData;
using Log = OtherBossScoreLogData;
using Place = OtherBossLastScoreData;
// These lists reach a field by its number, counted from 1, so that trial 3 finds its tickets,
// waves and hit points with the same index.
constexpr auto trialTickets = NUMBERED(Score, useTicketTrialBoss, 4);
constexpr auto clearWaves = NUMBERED(Score, clearWaveTrialBoss, 4);
constexpr auto bestWaves = NUMBERED(Score, bestClearWaveTrialBoss, 4);
// Written out because here the number stands in the middle of the field's name.
constexpr Numbered hitPoints{&Score::trialBoss1HP, &Score::trialBoss2HP, &Score::trialBoss3HP, &Score::trialBoss4HP};
constexpr auto unitTypes = NUMBERED(Log, unitType, 6);
constexpr auto unitAwakens = NUMBERED(Log, unitAwaken, 6);

// The last week that he had a score in
constexpr auto Ended = "otherBossWeek", EndedWith = "otherBossWeeksScore", EndedAt = "otherBossWeeksRank";

Items RankReward(Player& player) {               // of that week, once
  auto& paid = player.data->otherBossScoreData->rewardWeekSeasonCount;
  auto week = int(player.beside.Number(Ended));
  auto row = DataManager::GetOtherBossRankRewardByRank(int(player.beside.Number(EndedAt)));
  // Stamps the week as paid and returns the items; handing them over is the caller's part. If the
  // stamp says 11 and the week is 12, it becomes 12 and the items come back; a second call gets
  // none. Week 0 means that he never had a rank.
  return week && std::exchange(paid, week) != week && row ? DataManager::GetOtherBossRankRewardItems(*row) : Items();
}
// The first who comes in a new week settles the ranks for all, before any score begins anew. What nobody has fetched a
// week later comes by mail.
void SettleRanks(Visit& my) {
  // The exchange lets the first call of a week through and stops the later ones.
  if (std::exchange(my.hub.players.world.Number("otherBossSettled"), my.Week()) == my.Week()) return;
  auto& players = my.hub.players.All();
  for (auto& player : players) {
    auto& score = player->data->otherBossScoreData;
    if (!score) continue;
    auto& ended = player->beside.Number(Ended);
    auto mail = [&] {
      // In week 12, a rank from week 11 can still be fetched by the player, one from week 10 goes
      // out by mail.
      if (ended >= my.Week() - 1) return;
      if (auto items = RankReward(*player); !items.empty())
        SendRankReward(my, *player, {"The last boss", "Le dernier boss", "마지막 보스"}, items);
    };
    // Must come before the new result overwrites the old one, or an unfetched reward would be
    // lost.
    mail();
    // Leaves out players without a score, those already in the new week, and results that were
    // settled before.
    if (score->currentScore <= 0 || score->weekSeasonCount == my.Week() || score->weekSeasonCount == ended) continue;
    ended = score->weekSeasonCount;
    player->beside.Number(EndedWith) = score->currentScore;
    // One more than the number of players with a higher score in the same week, so equals share a
    // rank: 90, 70, 70 and 50 give 1, 2, 2 and 4.
    player->beside.Number(EndedAt) = 1 + std::ranges::count_if(players, [&](auto& other) {
      auto& theirs = other->data->otherBossScoreData;
      return theirs && theirs->weekSeasonCount == ended && theirs->currentScore > score->currentScore;
    });
    // Once more, because the week just settled may itself be older than last week, if nobody came
    // in between.
    mail();
  }
}

// A new week begins without scores, plays and barred units.
Ref<Score> ScoreOf(Visit& my) {
  if (!my->otherBossScoreData) my->otherBossScoreData = New<Score>();
  auto score = my->otherBossScoreData;
  score->accountID = my.Id();
  if (score->weekSeasonCount == my.Week()) return score;
  // Comes before the old record is replaced, as the ranks are worked out from it. It may also
  // stamp rewardWeekSeasonCount, which is therefore copied only afterwards.
  SettleRanks(my);
  auto fresh = New<Score>();
  fresh->accountID = my.Id();
  fresh->weekSeasonCount = my.Week();
  fresh->rewardWeekSeasonCount = score->rewardWeekSeasonCount;
  fresh->bestScore = score->bestScore;
  // Best waves and best score are carried over; the waves, tickets and current score of the week
  // start empty.
  for (int boss = 1; boss <= bestWaves.size(); ++boss) *bestWaves.Find(*fresh, boss) = bestWaves.Get(*score, boss);
  my.All<Log>().clear();
  return my->otherBossScoreData = fresh;
}
AT(SignIn) { ScoreOf(my); }

// What his place of last week has earned, once
Ref<Place> LastWeek(Visit& my) {
  auto last = New<Place>();
  last->accountID = my.Id();
  last->weekSeasonCount = my.Week() - 1;
  // Makes sure that the ranks are settled before the result is read.
  ScoreOf(my);
  // A rank from an earlier week isn't last week's, so the place is returned without score or rank.
  if (my.Number(Ended) != last->weekSeasonCount) return last;
  last->bestScore = my.Number(EndedWith);
  auto items = RankReward(*my.player);
  // The rank is filled in only by the call that pays; afterwards the place shows just the score.
  if (items.empty()) return last;
  last->rank = my.Number(EndedAt);
  for (auto& item : items) my.Gain(item->ItemType, item->ItemCount);
  return last;
}

// Trials and last boss draw on one common limit. The sum is also the ID of the latest run's log.
int Used(const Score& score) {
  int used = score.useTicketLastBoss;
  for (auto tickets : trialTickets) used += score.*tickets;
  return used;
}
Ref<Place> PlaceOf(Player& player, std::int64_t score, int week) {
  auto place = New<Place>();
  auto card = player.Card()[0];
  place->accountID = player.Id();
  place->weekSeasonCount = week;
  place->bestScore = score;
  place->guildName = card->guildName;
  place->nickName = card->NickName;
  place->unitLevelExp = card->unitLevelExp;
  place->profileUnit = card->profileUnit;
  place->profileBorder = card->profileBorder;
  place->channel = card->channel;
  return place;
}
List<Ref<Place>> Places(Visit& my) {
  std::vector<Ref<Place>> all;
  for (auto& player : my.hub.players.All()) {
    auto& score = player->data->otherBossScoreData;
    // Players who haven't come this week still hold an older record, which the week's check keeps
    // out. Trials don't change currentScore, so only the last boss gives a place.
    if (score && score->weekSeasonCount == my.Week() && score->currentScore > 0)
      all.push_back(PlaceOf(*player, score->currentScore, my.Week()));
  }
  std::ranges::stable_sort(all, std::greater(), [](auto& place) { return place->bestScore; });
  List<Ref<Place>> places;
  for (auto& place : all) {
    place->rank = int(places.size()) + 1;
    places.push_back(place);
  }
  return places;
}
// Who has no place gets an entry with score 0 and no rank instead of null.
Ref<Place> MyPlace(Visit& my, const List<Ref<Place>>& places) {
  auto mine = Find(places, &Place::accountID, my.Id());
  return mine ? mine : PlaceOf(*my.player, 0, my.Week());
}
void TellStanding(Visit& my, List<Ref<Log>> changed) {  // of the player, which changed without a fight
  PChangeUpdateOtherBossScoreDataNot news;
  news.changeOtherBossScoreLogData = std::move(changed);
  news.changeOtherBossScoreData = {ScoreOf(my)};
  news.changeOtherBossLastScoreData = {MyPlace(my, Places(my))};
  my.hub.Tell(my.Id(), news);
}

// Keeps the two IDs so that the client can find the log which this one replaces.
Ref<Log> Emptied(const Log& log) {
  auto empty = New<Log>();
  empty->accountID = log.accountID;
  empty->logID = log.logID;
  return empty;
}

ANSWER(GetOtherBossScoreInfo) {
  say.bossData = ScoreOf(my);
  say.myInfo = MyPlace(my, Places(my));
  say.lastSeasonData = LastWeek(my);
}
AT(NewWeek) {                                // the client only merges logs: it gets the old ones emptied
  List<Ref<Log>> emptied;
  // Must be done before TellStanding, whose call of ScoreOf clears the logs in a new week.
  for (auto& log : my.All<Log>()) emptied.push_back(Emptied(*log));
  TellStanding(my, emptied);
}
ANSWER(OtherBossScoreRankers) {
  say.rankers = Places(my);
  say.myInfo = MyPlace(my, say.rankers);
}

bool IsLast(OtherScoreBossType boss) { return boss == OtherScoreBossType::LastBoss; }
ANSWER(OtherBossScoreStart) {
  auto score = ScoreOf(my);
  // Runs for the last boss alone: each of the four trials must have been cleared to its final wave
  // this week.
  for (int trial = 1; IsLast(ask.bossType) && trial <= clearWaves.size(); ++trial)
    Need(clearWaves.Get(*score, trial) >= DataManager::GetLastOtherBossTrialWave(OtherScoreBossType(trial)));
  Need(Used(*score) < GetConstValue(ConstDefType::OtherBossScoreTicketMax));
  // A unit that fought in one trial is barred from the others but can still face the last boss,
  // and the other way round. Empty slots and units for which IsZub holds bar nothing.
  for (auto& log : my.All<Log>()) {          // of the same kind: runs of the last boss have a score
    if ((log->phaseCount == 0) != IsLast(ask.bossType)) continue;
    for (auto unit : unitTypes)
      Need((*log).*unit <= 0 || DataManager::IsZub((*log).*unit) ||
           std::ranges::find(ask.useUnitList, (*log).*unit) == ask.useUnitList.end());
  }
  my.Number(Tried) = int(ask.bossType);
}

ANSWER(OtherBossScoreEnd) {                  // comes only to save
  auto score = ScoreOf(my);
  // A run begun before the week changed isn't counted for the new one.
  Need(ask.weekSeasonCount == my.Week());
  // When the run was already saved, the record and the latest log are told again, and no ticket is
  // used.
  if (!Ends(my, Tried, int(ask.bossType))) {
    say.bossData = score;
    say.addLog = Need(Find(my.All<Log>(), &Log::logID, Used(*score)));
    return;
  }
  Need(Used(*score) < GetConstValue(ConstDefType::OtherBossScoreTicketMax));
  int boss = int(ask.bossType);
  int wave = std::clamp(ask.clearWave, 0, DataManager::GetLastOtherBossTrialWave(ask.bossType));
  if (IsLast(ask.bossType)) {
    ++score->useTicketLastBoss;
    // The newest run replaces the current score, even a higher one; bestScore keeps the highest.
    score->currentScore = std::max<std::int64_t>(0, ask.score);
    score->bestScore = std::max(score->bestScore, score->currentScore);
  } else {
    auto& cleared = *Need(clearWaves.Find(*score, boss));
    for (auto& row : Tables().OtherBossTrialReward) {
      // Pays only waves that are new this week: from 3 to 5, the rows for 4 and 5. This must
      // precede the raising of cleared, which refers to the field in the score itself.
      if (row->otherBossType != ask.bossType || row->clearWave <= cleared || row->clearWave > wave) continue;
      my.Gain(RewardsOf(*row));
    }
    cleared = std::max(cleared, wave);
    *bestWaves.Find(*score, boss) = std::max(bestWaves.Get(*score, boss), cleared);
    *hitPoints.Find(*score, boss) = std::max<std::int64_t>(0, ask.bossHp);
    ++*trialTickets.Find(*score, boss);
  }
  // The ticket was counted above, so the ID is that of this run: with 3 used before, it becomes
  // log 4.
  auto log = my.Record(&Log::logID, Used(*score));
  // 0 marks the last boss. The added 1 keeps a trial that ended without a cleared wave from
  // looking like one.
  log->phaseCount = IsLast(ask.bossType) ? 0 : wave + 1;
  log->score = ask.score;
  log->unitLevel = my.Level();
  log->powerPoint = PowerOf(*my.player, *PartyOf(*my.player, ask.partyType));
  // Stops at the shorter of the six slots and the list sent. Slots count from 1, the list from 0.
  for (int slot = 1; slot <= unitTypes.size() && slot <= std::ssize(ask.useUnitList); ++slot) {
    int unitID = ask.useUnitList[std::size_t(slot - 1)];
    *unitTypes.Find(*log, slot) = unitID;
    if (auto unit = my.Unit(unitID)) *unitAwakens.Find(*log, slot) = unit->awake;
  }
  say.bossData = score;
  say.addLog = log;
  my.Count(CollectionType::OtherScoreBossPlay, 1);
}

ANSWER(OtherBossScoreInit) {  // the last boss anew: his plays come back, and those who fought him may again
  auto score = ScoreOf(my);
  // A score of 0 also takes him out of the week's ranking. The best score and everything about the
  // trials stay.
  score->currentScore = 0;
  score->useTicketLastBoss = 0;
  for (auto& log : FindAll(my.All<Log>(), &Log::phaseCount, 0)) {
    RemoveFirst(my.All<Log>(), &Log::logID, log->logID);
    say.logDatas.push_back(Emptied(*log));
  }
  say.bossData = score;
  // No logs are passed, as the answer already carries the emptied ones.
  TellStanding(my, {});
}

}  // namespace
}  // namespace sample
