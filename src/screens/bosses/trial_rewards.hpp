#pragma once
#include "screens/bosses/boss_parts.hpp"

// What the waves of a trial bring; those between `before` and `now` are new.
std::vector<BossReward> TrialRewards(Defines::OtherScoreBossType trial, int before, int now);
