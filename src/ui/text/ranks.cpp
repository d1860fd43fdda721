/*
 * Picks one of three texts: 5 to 5 takes One, 4 to 10 Band, 11 to 0 without toAll FromRank.
 */
#include "ui/text/ranks.hpp"

#include "core/managers.hpp"
#include "engine/format.hpp"

std::string RankBand(int from, int to, const std::string& toAll) {
  constexpr int One = 933020, Band = 933021, FromRank = 933022;
  auto last = to < 1 ? toAll : std::to_string(to);
  return Format(Managers::String().GetString(from == to ? One : last.empty() ? FromRank : Band), from, last);
}
