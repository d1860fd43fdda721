/*
 * Works out the tickets left in the score mode: the limit from the constants, less those used on
 * the last boss and in the four trials.
 */
#include "state/other_boss_score.hpp"

#include "model/rules/numbered.hpp"

namespace {
constexpr auto trialTickets = NUMBERED(OtherBossScoreData, useTicketTrialBoss, 4);
}

std::int64_t OtherBossScoreDungeonInfo::GetRemainTicketCount() const {
  auto limit = Tables().ConstValue.Find([](auto& row) { return row.type == Defines::ConstDefType::OtherBossScoreTicketMax; });
  // Without a limit row the count starts from 0, and the result isn't held at 0, so it can be
  // negative.
  auto left = (limit ? limit->value : 0) - otherBossScoreData->useTicketLastBoss;
  for (auto used : trialTickets) left -= (*otherBossScoreData).*used;
  return left;
}
