// The newcomers' game: its record of the week, and rewards for the pairs of each day's best.
#include "../answer.hpp"
#include "state/events/newbie_event.hpp"

namespace sample {
namespace {

using Game = NewbieMatchingGameData;

// Keeps one record a week for each player of the pairs game, pays the day's rewards and ranks the
// week's players. Each request goes through ThisWeek or reads its records: it refreshes the name,
// profile and guild stored there, which the ranking copies for all players with a best record
// above 0.
Ref<Game> ThisWeek(Visit& my) {
  auto event = my.Running(TimeEventType::EventNewbieMiniGame);
  auto game = my.Record(&Game::weekSeasonCount, my.Week());
  game->eventSubID = event->eventSubID;
  game->nickName = my->accountInfo->NickName;
  game->profileUnit = my->accountInfo->profileUnit;
  game->profileBorder = my->accountInfo->profileBorder;
  game->guildUID = my.player->guild ? my.player->guild->guildInfo->guildUID : 0;
  return game;
}
ANSWER(GetNewbieMatchingGameData) {
  ThisWeek(my);
  my.TellAll<Game>();
}

// Only who has found all pairs has a record: a game that was broken off has most time left.
ANSWER(NewbieMatchingGameResult) {
  auto game = ThisWeek(my);
  // Finishing at once counts as finding all pairs, so it needs a real record from this week.
  Need(!ask.immediately || game->bestRecord > 0);
  int most = DataManager::GetMinigameBestClearCount(),
      pairs = ask.immediately ? most : std::clamp(ask.clearCount, 0, most);
  if (!ask.immediately && pairs == most)
    game->bestRecord = std::max<std::int64_t>(game->bestRecord, std::clamp(ask.bestScore, 0, 12'000));
  // A count from an earlier day would hold back today's rows.
  if (game->rewardDaySeasonCount != my.Today()) game->dayRewardClearCount = 0;
  // Pays only the steps beyond today's best: after 3 pairs, a game with 5 pays the rows for 4 and
  // 5.
  for (auto& row : Tables().NewbieMiniGameRewardInfo)
    if (row->clearCount > game->dayRewardClearCount && row->clearCount <= pairs)
      say.rewardData.push_back(my.Gain(row->rewardItemType, row->rewardItemCount));
  if (!say.rewardData.empty()) game->rewardDaySeasonCount = my.Today();
  game->dayRewardClearCount = std::max(game->dayRewardClearCount, pairs);
  my.TellAll<Game>();
}

ANSWER(GetNewbieMatchingGameRankingData) {
  auto ranking = List<Ref<NewbieMatchingGameRankingData>>::Empty();
  for (auto& player : my.hub.players.All())
    if (auto game = Find(player->All<Game>(), &Game::weekSeasonCount, my.Week()); game && game->bestRecord > 0) {
      ranking.push_back(New<NewbieMatchingGameRankingData>());
      CopySame(*game, *ranking.back());
    }
  // The negative key puts the highest record first. Equal records still get successive ranks.
  ranking = SortedByKey(ranking, [](auto& entry) { return -entry.bestRecord; });
  for (int rank = 1; auto& entry : ranking) entry->rank = rank++;
  say.serverRankingData = ranking;
  if (auto mine = Find(ranking, &NewbieMatchingGameRankingData::accountID, my.Id())) say.myServerRankingData = mine;
  if (auto guild = my.player->guild)
    say.GuildRankingData = FindAll(ranking, &NewbieMatchingGameRankingData::guildUID, guild->guildInfo->guildUID);
  else say.GuildRankingData = {};
}

}  // namespace
}  // namespace sample
