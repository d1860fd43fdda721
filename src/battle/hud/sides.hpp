#pragma once
// The sides of a battle as its display sees them.
#include "battle/rules.hpp"
#include "battle/scene.hpp"
#include "state/story/lessons.hpp"
#include "state/user_info.hpp"

// The player's own for -1, else that of the team; none before the battle has it.
inline DungeonPlayerInfo* SideOf(const IGameData& scene, int playerIndex) {
  if (!scene.BattleInfo) return nullptr;
  return playerIndex == -1 ? scene.BattleInfo->GetLocalPlayer() : scene.BattleInfo->GetPlayer(playerIndex);
}
// The party finds its way and uses its great skills by itself, or no longer; once the player has learnt to fight.
inline void ToggleAuto(DungeonPlayerInfo* side) {
  constexpr int FirstFight = 1;
  if (side && ZKUserInfo::Passed(FirstFight))
    side->autoData.isAutoMoveAndUltimateSkill = !side->autoData.isAutoMoveAndUltimateSkill;
}
// The segments of a unit's shield tell where he comes from, and so does what lies behind them.
inline void ColourByRegion(const Links<Image>& segments, const Link<Image>& back, Defines::UnitRegionType region) {
  static constexpr Color colours[] = {{0.6f, 0.85f, 1, 1},
                                      {0.91f, 0.75f, 0.35f, 1},
                                      {0.45f, 0.8f, 0.5f, 1},
                                      {0.4f, 0.65f, 1, 1},
                                      {0.92f, 0.52f, 0.38f, 1}};
  auto index = std::size_t(region);
  auto colour = colours[index < std::size(colours) ? index : 0];
  for (auto& segment : segments) segment->color = colour;
  if (back) back->color = colour.WithAlpha(0.3f);
}
// The player's own side, and who fights beside it. In duels both sides are steered like monsters, and where the
// player's parties are tokens on a map, real ones are of the first team, too.
inline bool IsFriendly(const DungeonPlayerInfo& side) {
  return side.playerData.accountID == ZKUserInfo::GetAccountID() || (side.TeamIndex() == 0 && !side.IsMonster);
}
inline Color TeamColour(const DungeonPlayerInfo& side, Color mine, Color enemy) {
  return IsFriendly(side) ? mine : enemy;
}
