/*
 * Fills the world with eight server-made accounts, and tells them from real players by the
 * provider in their owner name. Residents looks for them among the hub's players first and creates
 * them only when it finds none, so they are made once and then kept like other players.
 */
#include "residents.hpp"

#include "game_hub.hpp"
#include "model/lists.hpp"
#include "profiles.hpp"

namespace sample {

// Nobody signs in without a provider, so that all who have none are residents.
static constexpr auto NoProvider = Defines::AuthType::None;

// The colon ends the number: without it, a provider 1 would also match owners that begin with 12.
bool LivesHere(const Player& player) { return player.owner.starts_with(fmt::format("{}:", int(NoProvider))); }

bool IsAbout(const Player& player) { return LivesHere(player) && player.Id() % 2 == 0; }

static Player& MoveIn(Visit& my, const char* name, int level) {
  auto& player = my.hub.players.Add(NoProvider, fmt::format("resident {}", name), 1);
  // A visit of the resident's own, so that Arrange works on the new player and not on the one who
  // called.
  Visit theirs{my.hub, my.caller, &player, New<ResultData>()};
  theirs.Arrange(Moment::NewPlayer);
  auto& account = *player.data->accountInfo;
  auto& progress = *player.data->gameProgressInfo;
  account.NickName = name;
  account.profileBorder = 1;
  // The level picks the unit, wrapped to the number there is: with 5 units, level 24 takes index
  // 4.
  if (!player.data->units.empty())
    account.profileUnit = player.data->units[std::size_t(level) % player.data->units.size()]->UnitID;
  // The higher the level, the longer away: 28 minutes at level 2, 4032 minutes or nearly three
  // days at level 24.
  account.LogoutTime = Clock::Utc() - TimeSpan::Minutes(7 * level * level);
  auto row = Tables().UnitLevel.Find(&UnitLevelScript::unitlevel, level);
  progress.unitLevelExp = row ? row->unitExp : 0;
  progress.TotalBattlePoint = PowerOf(player, *PartyOf(player, Defines::PartyType::AFKTraning));
  player.One<RicePotPlayData>()->completeFloorID = level * 2;
  return player;
}

std::vector<Player*> Residents(Visit& my) {
  std::vector<Player*> all;
  for (auto& player : my.hub.players.All()) if (LivesHere(*player)) all.push_back(player.get());
  // A single resident is enough to stop here; the group isn't topped up.
  if (!all.empty()) return all;
  constexpr std::pair<const char*, int> people[] = {{"Arla", 24}, {"Berin", 19}, {"Cilla", 16}, {"Dorn", 13},
                                                    {"Edda", 11}, {"Falk", 8},   {"Gerda", 5},  {"Holm", 2}};
  for (auto& [name, level] : people) all.push_back(&MoveIn(my, name, level));
  return all;
}

}  // namespace sample
