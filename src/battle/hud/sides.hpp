#pragma once
// The sides of a battle as its display sees them.
#include "battle/rules.hpp"
#include "battle/scene.hpp"
#include "state/story/lessons.hpp"

// The player's own for -1, else that of the team; none before the battle has it.
inline DungeonPlayerInfo* SideOf(const IGameData& scene, int playerIndex) {
  if (!scene.BattleInfo) return nullptr;
  return playerIndex == -1 ? scene.BattleInfo->GetLocalPlayer() : scene.BattleInfo->GetPlayer(playerIndex);
}
// The party finds its way and uses its great skills by itself, or no longer; once the player has learnt to fight.
inline void ToggleAuto(DungeonPlayerInfo* side) {
  constexpr int FirstFight = 1;
  if (side && ZKUserInfo::Passed(FirstFight)) side->autoData.isAutoMoveAndUltimateSkill = !side->autoData.isAutoMoveAndUltimateSkill;
}
inline Color TeamColour(const DungeonPlayerInfo& side, Color mine, Color enemy) {
  return side.isLocaPlayer || side.TeamIndex() == 0 ? mine : enemy;
}
