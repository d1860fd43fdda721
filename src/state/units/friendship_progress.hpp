#pragma once
// How far a friendship has come within its grade.
#include "client.hpp"

// A grade is five levels or so; its last one ends the gauge until the grade rises.
struct FriendshipProgress {
  explicit FriendshipProgress(const UnitData& unit);
  int before = 0, last = 0, top = 0;  // the last level of the grade before, of this one, and of all
  std::int64_t points = 0, begin = 0, end = 0;  // now, and where the grade begins and ends
  Ref<FriendshipGradeScript> grade;   // what the next one takes; none for an unknown one

  bool Full() const { return points >= end; }
  bool Refundable() const;  // this grade's gifts are worth one at least
  int Level(std::int64_t points) const;
  float Share(std::int64_t points) const;  // of the gauge: a fifth for each level
  // How many of a gift can be chosen, beside others that are worth `chosen` together, before the rest is
  // lost.
  std::int64_t Fitting(std::int64_t count, std::int64_t each, std::int64_t chosen) const;

 private:
  std::int64_t PointsOf(int level) const;
  int grade_ = 0;
  Defines::ItemRarity rarity_{};
};
