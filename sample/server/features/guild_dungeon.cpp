// The guild dungeon: members wear down the bosses of a stage together, and the last one's defeat leads to the
// next stage.
#include "../answer.hpp"
#include "../guilds.hpp"
#include "../profiles.hpp"
#include "../residents.hpp"
#include "model/rules/parties.hpp"
#include "state/guild/guild.hpp"
#include "state/guild/guild_dungeon.hpp"
#include "state/units/unit_catalogue.hpp"

namespace sample {
namespace {

// All of these have to fall before StartGuildDungeon admits anyone to the main boss.
constexpr GuildBoss guards[] = {GuildBoss::GuardBoss1, GuildBoss::GuardBoss2, GuildBoss::GuardBoss3};

int Season(const Visit& my) { return my.Season(SeasonType::GuildDungeon)->seasonCount; }
bool IsOpen(const Visit& my) {
  return my.Season(SeasonType::GuildDungeon)->seasonState == int(GuildDungeonPlayState::Start);
}

// How far a guild has come in a season, and what it has done to the bosses of its stage
Ref<GuildDungeonData> StateOf(const Visit& my, const GuildInfo& guild, int season) {
  auto& all = my.hub.players.world.All<GuildDungeonData>();
  return Find(all, &GuildDungeonData::guildUID, guild.guildUID, &GuildDungeonData::seasonCount, season);
}
Ref<GuildDungeonData> StateOf(const Visit& my, const GuildInfo& guild) {
  // Makes the guild's record for the season when it is first asked for, at level 1, so later code
  // needn't check for a missing one. The three-argument form above only looks and may give
  // nothing.
  auto state = StateOf(my, guild, Season(my));
  if (!state) {
    state = New<GuildDungeonData>();
    state->guildUID = guild.guildUID;
    state->seasonCount = Season(my);
    state->guildDungeonLevel = 1;
    state->channelGroup = guild.ChannelGroup;
    my.hub.players.world.All<GuildDungeonData>().push_back(state);
    // A guild led by a resident begins one stage further. With 4200 guildExp, for instance, it
    // starts with 304200 dealt, so that players find somebody ahead of them in the ranking.
    if (LivesHere(*my.hub.players.Find(guild.masterUID))) {  // its people were there already
      state->guildDungeonLevel = 2;
      state->totalDealData = 300'000 + guild.guildExp;
    }
  }
  state->resetInitDaySeason = my.Today();
  return state;
}
// There is one record for each guild, season and level. When the level rises, nothing is found
// under it and a new record is made, which is how the next stage's bosses come to be unhurt.
Ref<GuildDungeonDealData> WoundsOf(const Visit& my, const GuildDungeonData& state) {
  auto& all = my.hub.players.world.All<GuildDungeonDealData>();
  auto wounds = Find(all, &GuildDungeonDealData::guildUID, state.guildUID, &GuildDungeonDealData::seasonCount,
                     state.seasonCount, &GuildDungeonDealData::guildDungeonLevel, state.guildDungeonLevel);
  if (!wounds) {
    wounds = New<GuildDungeonDealData>();
    // Guild, season and level have to be taken over from the state, since the search above finds
    // the record by them the next time.
    CopySame(state, *wounds);
    wounds->startDealTime = Clock::Utc();
    all.push_back(wounds);
  }
  return wounds;
}
// Gives the counter itself, so adding to the result stores the damage. Whatever isn't one of the
// three guards is counted for the last boss.
std::int64_t& Wound(GuildDungeonDealData& wounds, GuildBoss boss) {
  switch (boss) {
    case GuildBoss::GuardBoss1: return wounds.totalMiddleBossDeal1;
    case GuildBoss::GuardBoss2: return wounds.totalMiddleBossDeal2;
    case GuildBoss::GuardBoss3: return wounds.totalMiddleBossDeal3;
    default: return wounds.totalLastBossDeal;
  }
}

// Empty when the season's dungeon has no such boss at this level, for example after the last stage
// was won. Callers treat that as the end.
Ref<GuildDungeonBossInfoScript> BossAt(const GuildDungeonData& state, GuildBoss position, int level) {
  return Tables().GuildDungeonBossInfo.Find([&](auto& row) {
    return row.guildDungeonType == UserGuildData::GetGuildDungeonType(state.seasonCount) &&
           row.bossPosition == position && row.dungeonLevel == level;
  });
}
bool IsDead(const Visit& my, const GuildDungeonData& state, GuildBoss position) {
  auto boss = BossAt(state, position, state.guildDungeonLevel);
  // A boss that doesn't exist counts as dead, so a stage with fewer guards doesn't block the way
  // to the main boss. Where it matters whether there was one at all, BossAt has to be asked as
  // well.
  return !boss || Wound(*WoundsOf(my, state), position) >= boss->maxHP;
}

// Guilds by how far they are, then by what they dealt
List<Ref<GuildDungeonRankData>> Ranking(const Visit& my) {
  std::vector<Ref<GuildDungeonRankData>> places;
  for (auto& guild : my.hub.players.Guilds()) {
    auto& place = places.emplace_back(New<GuildDungeonRankData>());
    CopySame(*StateOf(my, *guild), *place);
    place->guildInfo = guild;
  }
  // The level goes first: a guild at level 3 with 100 dealt stands before one at level 2 with
  // 300000. Equal guilds keep the order they had, and still get different ranks.
  std::ranges::stable_sort(places, std::greater(),
                           [](auto& place) { return std::pair(place->guildDungeonLevel, place->totalDealData); });
  auto ranked = List<Ref<GuildDungeonRankData>>::Empty();
  for (auto& place : places) {
    place->rank = int(ranked.size()) + 1;
    // The rank is also kept in the guild's own record, because GetGuildDungeonReward pays by it
    // once the season has become a past one.
    StateOf(my, *place->guildInfo)->rank = place->rank;
    ranked.push_back(place);
  }
  return ranked;
}

// The player's fights of today: each takes one of his turns, and a party.
List<Ref<GuildDungeonUserDealData>> FightsToday(const Visit& my) {
  return FindAll(my.All<GuildDungeonUserDealData>(), &GuildDungeonUserDealData::daySeasonCount, my.Today());
}
// Needs a player with a guild. The record is his, not the guild's: who changes guilds keeps his
// reward levels for the season and only the guild number is rewritten, while a new season empties
// it.
Ref<GuildDungeonUserData> RecordOf(const Visit& my) {
  auto record = my.One<GuildDungeonUserData>();
  auto guildUID = my.player->guild->guildInfo->guildUID;
  if (record->updateSeasonCount != Season(my)) *record = {};  // what another guild's bosses paid this season counts
  record->accountID = my.Id();
  record->guildUID = guildUID;
  record->updateSeasonCount = Season(my);
  return record;
}

// Fills the part that several answers have in common. The state is read first because the wounds
// belong to its level: after a main boss has fallen, the answer already shows the new stage.
template <class Reply>
void Tell(const Visit& my, Reply& say) {
  say.guildDungeonData = StateOf(my, *my.player->guild->guildInfo);
  say.levelData = WoundsOf(my, *say.guildDungeonData);
  say.guildMemberDatas = {RecordOf(my)};
}

ANSWER(GetGuildDungeonData) {
  // Has to come first, as Tell takes the player's guild for granted.
  OwnGuild(my, E_GetGuildDungeonData_NoneGuild);
  say.guildRanks = say.totalServerGuildRanks = Ranking(my);
  say.dealData = FightsToday(my);
  Tell(my, say);
}

// One of the season's two, with somebody in it
bool MayFight(const Visit& my, const GuildDungeonData& state, PartyType type) {
  auto pair = DataManager::GetGuildDungeonParty(UserGuildData::GetGuildDungeonType(state.seasonCount));
  auto party = Find(my->partys, &Party::PartyID, type);
  // The order matters: the pair and the party may be missing and are tested before they are used.
  return pair && (type == pair->partyType1 || type == pair->partyType2) && party &&
         ExtendedHelper::GetPartyUnitCount(*party) > 0;
}

ANSWER(StartGuildDungeon) {
  auto& own = OwnGuild(my, E_StartGuildDungeon_NoneGuild);
  auto state = StateOf(my, *own.guildInfo);
  Need(IsOpen(my), E_StartGuildDungeon_NotSeasonState);
  // The stored number is that of the season before the joining, so a newcomer passes at once.
  Need(own.guildMemberInfo->joinGuildDungeonSeason < state->seasonCount, E_StartGuildDungeon_NotJoinGuildDungeonSeason);
  // The level has to be the guild's current one. A player who still sees a stage that others have
  // finished meanwhile is refused.
  Need(BossAt(*state, ask.bossType, state->guildDungeonLevel) && ask.level == state->guildDungeonLevel,
       E_StartGuildDungeon_MaxCompleteLevel);
  Need(MayFight(my, *state, ask.partyType), E_StartGuildDungeon_CheckGuildDungeonParty);
  auto fights = FightsToday(my);
  // Each party fights once a day, and the number of fights has its own limit on top. Only fights
  // that were saved count, since Log is what writes them.
  Need(int(fights.size()) < GetConstValue(ConstDefType::GuildDungeonMaxPalyCount) &&
           !Has(fights, &GuildDungeonUserDealData::useTeamType, ask.partyType),
       E_StartGuildDungeon_CompleteDungeonPartyType);
  Need(!IsDead(my, *state, ask.bossType), E_StartGuildDungeon_CheckGuildBossDie);
  Need(ask.bossType != GuildBoss::MainBoss ||
           std::ranges::all_of(guards, [&](auto guard) { return IsDead(my, *state, guard); }),
       E_StartGuildDungeon_CheckGuildMiddleBossAllDie);
  // One is added so that 0 can mean that no fight is open: a boss with the value 2 is kept as 3.
  // Level and party are kept too, because EndGuildDungeon takes them from here and not from the
  // request.
  my.Number("guildFight") = int(ask.bossType) + 1;
  my.Number("guildFightLevel") = ask.level;
  my.Number("guildFightParty") = int(ask.partyType);
}

// Writes two records of one fight. The player's own takes one of his turns for the day, and the
// one in the world is what the whole guild reads in the log.
void Log(Visit& my, const GuildDungeonData& state, GuildBoss boss, PartyType partyType, std::int64_t damage) {
  auto fight = New<GuildDungeonUserDealData>();
  auto log = New<GuildDungeonPlayLog>();
  CopySame(state, *fight);
  CopySame(state, *log);
  fight->accountID = log->accountID = my.Id();
  fight->bossType = log->bossType = boss;
  fight->daySeasonCount = log->daySeasonCount = my.Today();
  fight->useTeamType = partyType;
  fight->bossDeal = log->dealPoint = damage;
  log->nickName = my->accountInfo->NickName;
  log->regTime = Clock::Utc();
  // The party may have gone since the start; the fight is then logged without power and units.
  if (auto party = Find(my->partys, &Party::PartyID, partyType)) {
    log->partyPower = PowerOf(*my.player, *party);
    // The units fill the numbered fields from 1 on, in the order of the list; a unit for which no
    // field is left is passed over.
    int slot = 1;
    for (auto& [place, unitID] : ExtendedHelper::GetPartyUnitList(*party))
      if (auto* unit = NUMBERED(GuildDungeonPlayLog, partyUnitID, 5).Find(*log, slot++)) *unit = unitID;
  }
  my.All<GuildDungeonUserDealData>().push_back(fight);
  my.hub.players.world.All<GuildDungeonPlayLog>().push_back(log);
}
ANSWER(EndGuildDungeon) {
  auto& guild = *OwnGuild(my, E_EndGuildDungeon_NoneGuild).guildInfo;
  Need(IsScore(ask.endScore), E_EndGuildDungeon_CheckGuildDungeonParty);
  auto state = StateOf(my, guild);
  auto& saved = my.Number("guildFightSaved");  // for who missed the answer and asks again
  // The open fight is cleared as it is read, so its damage can count only once. When the same
  // request comes again it skips this block and gets the result remembered from the first time.
  if (int fight = int(std::exchange(my.Number("guildFight"), 0))) {
    auto position = GuildBoss(fight - 1);
    auto boss = BossAt(*state, position, state->guildDungeonLevel);
    // The world may have moved on during the fight: if others have killed the boss or finished the
    // stage, the damage isn't counted. No turn is taken then either, as nothing is logged.
    saved = ask.saveData && IsOpen(my) && my.Number("guildFightLevel") == state->guildDungeonLevel &&
            !IsDead(my, *state, position);
    if (saved) {
      // Damage counts in full even beyond the boss's end. With 1000 maxHP and 900 already dealt, a
      // hit of 300 leaves 1200 and adds 300 to the guild's total.
      Wound(*WoundsOf(my, *state), position) += ask.endScore;
      state->totalDealData += ask.endScore;
      Log(my, *state, position, PartyType(my.Number("guildFightParty")), ask.endScore);
      my.Count(CollectionType::ContentsPlayCollection, 4);
      if (IsDead(my, *state, position)) {
        // Written before the level rises, so that the board names the stage whose boss has fallen.
        WriteOnBoard(my, guild, GuildBoardType::GuildBossDie, std::to_string(state->guildDungeonLevel));
        if (position == GuildBoss::MainBoss) ++state->guildDungeonLevel;
      }
    }
  }
  say.saveData = saved;
  Tell(my, say);
}

ANSWER(GetGuildDungeonPlayLog) {
  auto& guild = *OwnGuild(my, E_GetGuildDungeonPlayLog_NoneGuild).guildInfo;
  say.guildDungeonPlayLogs = FindAll(my.hub.players.world.All<GuildDungeonPlayLog>(), &GuildDungeonPlayLog::guildUID,
                                     guild.guildUID, &GuildDungeonPlayLog::seasonCount, Season(my));
}

void Give(Visit& my, std::int64_t item, std::int64_t count, Items& shown) {
  my.Gain(item, count);
  // The same item may come from several bosses and levels; it is shown once with the sum, though
  // each part is gained by itself.
  if (auto same = Find(shown, &ItemData::ItemType, item)) same->ItemCount += count;
  else shown.push_back(ItemOf(item, count));
}
// Everybody who takes part gets the reward of each boss that falls, once.
void RewardDefeats(Visit& my, const GuildDungeonData& state, Items& rewards) {
  auto record = RecordOf(my);
  auto reward = [&](GuildBoss position, int& rewarded) {
    // All stages below the current one are beaten, and the current one counts if this boss is dead
    // there. At level 3 with the first guard down, that guard counts 3 while the main boss counts
    // 2. BossAt is asked first, since IsDead also says yes to a missing boss.
    int beaten = state.guildDungeonLevel - 1 +
                 (BossAt(state, position, state.guildDungeonLevel) && IsDead(my, state, position));
    // Goes on from the last level paid: with 1 rewarded and 3 beaten, levels 2 and 3 are paid. The
    // number is a reference into the player's record, so raising it here is what keeps a level
    // from being paid again.
    while (rewarded < beaten && BossAt(state, position, rewarded + 1)) {
      auto boss = BossAt(state, position, ++rewarded);
      for (auto& row : DataManager::GetGuildDungeonReward(boss->guildDungeonType, position, rewarded))
        Give(my, row->rewardType, row->rewardValue, rewards);
    }
  };
  reward(GuildBoss::MainBoss, record->rewardLevelLastBoss);
  reward(GuildBoss::GuardBoss1, record->rewardLevelMiddleBoss1);
  reward(GuildBoss::GuardBoss2, record->rewardLevelMiddleBoss2);
  reward(GuildBoss::GuardBoss3, record->rewardLevelMiddleBoss3);
}
ANSWER(GetGuildDungeonReward) {
  auto& own = OwnGuild(my, E_GetGuildDungeonReward_NoneGuild);
  auto state = StateOf(my, *own.guildInfo);
  bool takesPart = own.guildMemberInfo->joinGuildDungeonSeason < state->seasonCount;
  if (takesPart) RewardDefeats(my, *state, say.rewards);
  say.guildDungeonData = state;
  say.userData = RecordOf(my);
  auto past = FindAll(my.hub.players.world.All<GuildDungeonData>(), &GuildDungeonData::guildUID, state->guildUID,
                      [&](auto& one) { return one.seasonCount < state->seasonCount; });
  if (past.empty()) return;
  // Records are added as the seasons go by, so the last one found is the latest past season of
  // this guild.
  auto last = past.back();             // whenever that was
  auto& paid = my.Number("guildSeasonPaid");
  // A season is paid once, and only to those who had joined before it ended. Who came in season 7
  // carries a 6: he gets nothing for season 6, but in season 8 he is paid for 7.
  if (paid >= last->seasonCount || own.guildMemberInfo->joinGuildDungeonSeason >= last->seasonCount) return;
  paid = last->seasonCount;
  say.preGuildDungeonData = last;
  // The first row reaching down to the rank is taken, so the table has to run from the best rank
  // to the worst. With rows ending at 1, 3 and 10, rank 2 gets the second one. A rank below all
  // rows gets nothing, and the season still counts as paid.
  if (auto row = Tables().GuildDungeonRankingReward.Find([&](auto& row) { return row.rankEnd >= last->rank; }))
    say.preRankRewards = my.Gain(RewardsOf(*row));
}

}  // namespace
}  // namespace sample
