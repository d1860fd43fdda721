// Defenders of the ranker wars, and the arena, which is closed.
#include "wars.hpp"

#include "../profiles.hpp"
#include "model/rules/one_of.hpp"
#include "model/rules/parties.hpp"

namespace sample {
namespace {

constexpr auto defenders = NUMBERED(ArenaDefenceData, unitID, 6);

// What his protagonist brings: the skills for the defence, else those for the attack, else the story's
List<Ref<ZubEquipSkill>> SkillsFor(Player& player, const War& war) {
  for (auto type : {war.defence, war.attack, PartyType::Story}) {
    auto skills = List<Ref<ZubEquipSkill>>::Empty();
    for (auto& known : player.All<ZubEquipSkill>())
      if (known->partyType == type) {
        skills.push_back(New<ZubEquipSkill>(*known));
        skills.back()->partyType = war.attack;
      }
    if (!skills.empty()) return skills;
  }
  return List<Ref<ZubEquipSkill>>::Empty();
}

}  // namespace

Ref<ArenaDefenceData> DefenceOf(Player& player, const War& war) {
  return Find(player.All<ArenaDefenceData>(), &ArenaDefenceData::partyType, war.defence);
}

Ref<UserFullData> DefenderOf(Player& player, const War& war) {
  auto party = PartyOf(player, war.attack);      // a duel knows both sides by the attacker's kind of party
  if (auto defence = DefenceOf(player, war)) {
    for (int slot = 1; slot <= defenders.size(); ++slot)
      *ExtendedHelper::partySlots.Find(*party, slot) = defenders.Get(*defence, slot);
    party->PetID = defence->petID;
  }
  auto full = ProfileOf(player, *party);
  full->zubEquipSkills = SkillsFor(player, war);
  return full;
}

void MeasureParty(Player& player, const War& war) {
  (*player.data->gameProgressInfo).*war.power = PowerOf(player, *PartyOf(player, war.attack));
}

namespace {

ANSWER(SetArenaDefenceParty) {
  auto party = Need(ask.party);
  bool first = IsOneOf(party->PartyID, guildWar.attack, worldWar.attack);
  auto& war = IsOneOf(party->PartyID, guildWar.attack, guildWar.defence) ? guildWar : worldWar;
  Need(first || party->PartyID == war.defence, E_SetArenaDefenceParty_CheckArenaPartyType);
  auto lock = TimeSpan::Minutes(double(GetConstValue(war.resetMinutes)));
  auto known = DefenceOf(*my.player, war);
  Need(!known || known->setTime + lock <= Clock::Utc(), E_SetArenaDefenceParty_CheckRemainingTime);
  auto units = ExtendedHelper::GetPartyUnitList(*party);
  Need(!units.empty() && std::ranges::all_of(units, [&](auto& place) { return bool(my.Unit(place.unitID)); }),
       E_SetArenaDefenceParty_CheckArenaPartyType);
  Need(war.attack != worldWar.attack || !HasBannedUnit(my, *party),
       E_GetWorldRankerArenaPlayerData_WorldRankerArenaBanUnitInclude);

  auto defence = my.Record(&ArenaDefenceData::partyType, war.defence);
  for (int slot = 1; slot <= defenders.size(); ++slot)
    *defenders.Find(*defence, slot) = ExtendedHelper::partySlots.Get(*party, slot);
  defence->petID = party->PetID;
  defence->arenaDefencePower = PowerOf(*my.player, *party);
  defence->setTime = first ? Clock::Utc() - lock : Clock::Utc();  // what was chosen for him can be changed at once
  if (auto skills = SkillsFor(*my.player, war); !skills.empty())
    CopySame(*skills[0], *defence), defence->partyType = war.defence;
  say.arenaDefenceData = defence;
}

// The people who live here show their profiles, too.
ANSWER(GetAIUserPlayData) { say.userData = ProfileOf(*Need(my.hub.players.Find(ask.userAccountID)), ask.partyType); }

// There are no duels in the arena, and so no seasons to pay.
ANSWER(StartArenaPlay) { Refuse(E_StartArenaPlay_SeasonBreakTime); }
ANSWER(WeekArenaReward) { Refuse(E_WeekArenaReward_NoneRewardData); }

}  // namespace
}  // namespace sample
