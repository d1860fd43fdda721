#pragma once
// What the player chose in a lobby, for the fight that it leads to, and what that brings, for its result: a record of
// the mode's own, always set as a whole, so that nothing of the last fight is left in it.
//
//   Chosen<WorldBossFight> = {.boss = boss, .party = party};   // in the lobby
//   auto& fight = Chosen<WorldBossFight>.value();              // in the scene: without a choice the way leads home
#include <optional>

template <class Fight>
inline std::optional<Fight> Chosen;

// Where other ways than the lobby lead, too
template <class Fight>
Fight& EnsureChosen() {
  auto& chosen = Chosen<Fight>;
  return chosen ? *chosen : chosen.emplace();
}
