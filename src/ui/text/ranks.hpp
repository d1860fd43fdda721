#pragma once
// "Rank 1", "Ranks 4 to 10", "From rank 11": the same words wherever places are told.
#include <string>

std::string RankBand(int from, int to, const std::string& toAll = "");  // to 0: it has no end, or ends as toAll says
