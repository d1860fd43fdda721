/*
 * Decides, from the table partyTypes, what party a mode starts with and whether its members are
 * free, and works out which units are fixed, banned, used up or taken by the mode's other parties.
 * EnsureParty gets a party from PartyToBegin, fits it to the type with As and sends it to the
 * server; EditParty does the same before it opens the editor. The edits at the end change a copy
 * of the player's party and hand back that copy or a refusal, without sending anything.
 */
#include "state/party/party_rules.hpp"

#include "core/game_connection.hpp"
#include "core/screen_covers.hpp"
#include "model/lists.hpp"
#include "model/operations.hpp"
#include "model/popups/party.hpp"
#include "model/rules/parties.hpp"
#include "state/arena/ranker_war.hpp"
#include "state/bosses/boss_raid.hpp"
#include "state/bosses/data_world.hpp"
#include "state/bosses/other_boss_score.hpp"
#include "state/guild/guild.hpp"
#include "state/party/parties.hpp"
#include "state/party/party_skills.hpp"
#include "state/party/party_types.hpp"
#include "state/story/event_story.hpp"
#include "state/units/regions.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_lists.hpp"
#include "state/units/unit_power.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"

using namespace Defines;
using enum Defines::PartyType;
using DataManager::IsZub;
using Formation = Defines::PartyFormation;

namespace ZKUserInfo {

namespace {

// PartyToBegin turns these into a party. Except for OnRoad, they matter only while the player has
// no party of that type, or one that counts as empty.
enum class First {
  Never,        // the server gives it, or the mode makes it for each fight
  LikeStory,    // the story's party as it is
  LikeFirstBoss,
  Protagonist,  // he alone
  Empty,        // the player chooses everybody himself
  Blank,        // the same, and no formation either
  Strongest,
  OnRoad,       // with a unit that the dungeon is about, which is put in again each time
};
enum class Members { Anybody, ByRules };

// One row for the types of a mode, which follow each other.
struct PartyTypes {
  // Both ends belong to the row. TypesOf compares the enum's numbers, so a type whose number lies
  // between them falls under the row as well.
  PartyType first, last;
  First start;
  Members members = Members::Anybody;
};
constexpr PartyTypes partyTypes[] = {
    {RicePot, Arena, First::LikeStory},
    {Challenge1, Challenge4, First::Blank},
    {RankerWar, DailyDungeon3, First::LikeStory},
    {MultiRaid, MultiRaid, First::Strongest},
    {BossScoreDungeon, BossScoreDungeon, First::LikeStory},
    {revolutionRoadDungeon, revolutionRoadDungeon, First::OnRoad, Members::ByRules},
    {BossScoreDungeon2, BossScoreDungeon2, First::LikeFirstBoss},
    {SeasonEventDungeon, SeasonEventDungeon, First::OnRoad, Members::ByRules},
    {SeasonEventAFKTraning, SeasonEventAFKTraning, First::Protagonist},
    {RegionFloorRegular, RegionFloorFreedom, First::Protagonist, Members::ByRules},
    {GuildDungeonRegular1, GuildDungeonFreedom2, First::Empty, Members::ByRules},
    {Season2Story, Season2Story, First::LikeStory},
    {BossScoreDungeon3Type1, BossScoreDungeon3Type1, First::LikeFirstBoss, Members::ByRules},
    {WordRankerArena, WordRankerArena, First::Protagonist, Members::ByRules},
    {RicePotHard, WorldBossMiddleDungeon, First::Protagonist},
    {WorldBossDungeon1, WorldBossDungeon3, First::Empty, Members::ByRules},
    {eventRepeatDungeon, eventRepeatDungeon, First::Protagonist},
    {otherWorldBossDungeon1, otherWorldBossDungeon4, First::LikeStory},
    {RankerWarDefence, WorldRankerArenaDefence, First::Never, Members::ByRules},
    {DataWorldDungeon1, DataWorldDungeon5, First::Protagonist, Members::ByRules},
    {SummerEventDungeon, BossScoreDungeon4, First::Protagonist},
    {MemberRevolutionDungeon, MemberRevolutionDungeon, First::OnRoad, Members::ByRules},
    {EventScoreDungeon1, EventScoreDungeon4, First::Protagonist},
    {WorldBossDungeon4, WorldBossDungeon4, First::Empty, Members::ByRules},
    {OtherBossTrialDungeon, OtherBossScoreDungeon, First::Protagonist, Members::ByRules},
};
PartyTypes TypesOf(PartyType type) {
  for (auto& types : partyTypes)
    if (type >= types.first && type <= types.last) return types;
  // A type without a row gets no first party here, and its members count as free because Anybody
  // is the default.
  return {type, type, First::Never};
}

// First parties ----------------------------------------------------------------------------------

constexpr int FirstProtagonist = 2;

// Writes to the party it is given, so that must be a copy or a new one. Slots from the type's own
// count on are emptied: with a count of 4, slots 4 and up become 0. Null stays null, which
// EnsureParty takes as nothing to send.
Ref<Party> As(PartyType type, Ref<Party> party) {  // who has no place in it stays at home
  if (!party) return party;
  party->PartyID = type;
  for (int slot = DataManager::GetPartyMaxCount(type); slot < ExtendedHelper::partySlots.size(); ++slot)
    (*party).*ExtendedHelper::partySlots.fields[slot] = 0;
  return party;
}
// Copied because As and the edits write to the result, which must not alter the party that
// GetPartyInfo hands out.
Ref<Party> CopyOf(PartyType type) {
  auto party = GetPartyInfo(type);
  return party ? CopyInstance(*party) : nullptr;
}
Ref<Party> PartyOfOne(int unitID) {
  auto party = GetPartyInitData();
  party->CharacterType1 = unitID;
  return party;
}
Ref<Party> EmptyParty(PartyType type, Formation formation) {
  auto party = New<Party>();
  party->AccountID = GetAccountID();
  party->PartyID = type;
  party->selFormation = formation;
  return party;
}

// The unit that the dungeon is about, or 0 when a table has no row for it. A revolution dungeon
// names only its road, so the unit takes a second lookup.
int UnitOfRoad(PartyType type, std::int64_t dungeonID) {
  if (type == revolutionRoadDungeon) {
    auto dungeon =
        Tables().RevolutionRoadDungeonInfo.Find(&RevolutionRoadDungeonInfoScript::revolutionDungeonType, dungeonID);
    auto road = dungeon ? Tables().RevolutionRoadInfo.Find(
                              &RevolutionRoadInfoScript::revolutionRoadType, dungeon->revolutionRoadType)
                        : nullptr;
    return road ? road->unitID : 0;
  }
  if (type == SeasonEventDungeon) {
    auto dungeon = DataManager::GetEventDungeonInfoByStoryUID(dungeonID);
    return dungeon ? dungeon->partyFixUnit : 0;
  }
  // Of the types that begin OnRoad, only MemberRevolutionDungeon gets this far.
  auto talk = Tables().PocketTalk.Find(&PocketTalkScript::dungeonID, dungeonID);
  return talk ? talk->unitID : 0;
}

// The road of a protagonist is walked by himself; on the others somebody comes along and stands behind him.
Ref<Party> PartyForRoad(PartyType type, std::int64_t dungeonID) {
  int unit = UnitOfRoad(type, dungeonID);
  // On the revolution road the unit is itself the protagonist; on the others it is a companion.
  bool alone = type == revolutionRoadDungeon, owned = CheckOwnUnit(unit);
  if (DataManagerExtension::IsPartyEmpty(type)) {
    // A road's protagonist whom the player doesn't own is replaced by the first one, so that the
    // party has somebody in it.
    auto party = PartyOfOne(alone && owned ? unit : FirstProtagonist);
    if (!alone && owned) party->CharacterType2 = unit;
    return party;
  }
  auto party = CopyOf(type);
  int zub = GetPartyZubUnitSlotIndex(type);
  // The party stays as it is when the unit isn't owned, when no protagonist marks the place, or
  // when the unit already stands somewhere in it. Without the last test it could end up there
  // twice.
  if (!owned || zub < 0 || ExtendedHelper::GetPartySlot(*party, unit) >= 0) return party;
  // The road's protagonist takes the place of the present one. A companion goes to the next slot,
  // round the first four: from 1 to 2, from 3 to 0, and whoever stood there drops out. With the
  // protagonist in slot 4 or higher nobody is put in.
  if (alone) (*party).*ExtendedHelper::partySlots.fields[zub] = unit;
  else if (zub < 4) (*party).*ExtendedHelper::partySlots.fields[(zub + 1) % 4] = unit;
  return party;
}

// None when the player's party will do.
Ref<Party> PartyToBegin(PartyType type, std::int64_t dungeonID) {
  auto start = TypesOf(type).start;
  // Comes before the test for an existing party, because the unit has to be put in again each
  // time. EnsureParty therefore sends such a party on every call, even an unchanged one.
  if (start == First::OnRoad) return PartyForRoad(type, dungeonID);
  // Where the player chooses everybody himself, a saved party with nobody in it is valid and is
  // kept. For the other kinds, a party whose slots are all 0 counts as missing and is made anew.
  bool mayBeEmpty = start == First::Empty || start == First::Blank;
  if (mayBeEmpty ? bool(GetPartyInfo(type)) : !DataManagerExtension::IsPartyEmpty(type)) return nullptr;
  switch (start) {
    case First::LikeStory: return CopyOf(Story);
    case First::LikeFirstBoss:
      // The first boss's party may itself not be made yet; then the story's is taken instead.
      return CopyOf(DataManagerExtension::IsPartyEmpty(BossScoreDungeon) ? Story : BossScoreDungeon);
    case First::Protagonist: return PartyOfOne(FirstProtagonist);
    case First::Empty: return GetPartyInitData();
    case First::Blank: return EmptyParty(type, Formation::formationNone);
    case First::Strongest: return BossRaidInfo::PartyAutoSetting(2);
    default: return nullptr;
  }
}

}  // namespace

Task<bool> EnsureParty(PartyType type, std::int64_t dungeonID) {
  // As also gives a copy its new type: a copy of the story's party would otherwise be saved as the
  // story's again.
  auto party = As(type, PartyToBegin(type, dungeonID));
  if (!party) co_return true;
  auto& server = Managers::Server();
  auto visit = server.Visit();
  auto made = co_await server.Send(SetPartyReq(party));
  // Only a request that got no answer on a lost line is sent again, and only once. An answer with
  // an error goes straight to the message below.
  if (!made.came && !server.IsConnected()) {       // lost with the line, it is made on the next one
    co_await Until([&] { return visit.Cancelled() || server.IsConnected(); });
    // The wait also ends when the visit is cancelled; that gives false without a message.
    if (visit.Cancelled()) co_return false;
    made = co_await server.Send(SetPartyReq(party));
  }
  if (made == Errors::S_OK) co_return true;
  Managers::Popup().ShowClientError(Errors::E_Client_Unknown, true);
  co_return false;
}
Task<> EditParty(PartyType type, std::int64_t dungeonID) {
  // Lives until the coroutine ends, so it covers the wait for the server as well as the opening of
  // the editor.
  InputBlock still;
  if (!co_await EnsureParty(type, dungeonID)) co_return;
  auto arg = New<PBPartyInfo>();
  arg->partyType = type;
  arg->dungeonID = dungeonID;
  Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupPartyInfo, arg);
}

// Who may stand in it ----------------------------------------------------------------------------

bool IsFreeParty(PartyType type) { return TypesOf(type).members == Members::Anybody; }

std::vector<int> GetFixedUnits(PartyType type, std::int64_t dungeonID) {
  if (type == SeasonEventDungeon) {
    // 0 means that no unit is fixed, and must not get into the list as an id.
    if (int unit = UnitOfRoad(type, dungeonID)) return {unit};
  } else if (type == MemberRevolutionDungeon) {
    if (auto row = Tables().MemberRevolutionDungeon.Find(&MemberRevolutionDungeonScript::dungeonID, dungeonID))
      return {row->unitID};
  }
  return {};
}

std::vector<int> GetBannedUnits(PartyType type) {
  if (type != WordRankerArena && type != WorldRankerArenaDefence) return {};
  // Depends on the tier chosen at the moment of the call, so the list has to be fetched again
  // after another tier is chosen.
  auto ban = my.rankWarData->TryGetBanInfo(War().selectRankTier);
  return ban ? std::vector{ban->winUnitID, ban->useUnitID} : std::vector<int>();
}

std::vector<int> GetUsedUnits(PartyType type) {
  bool once = type == OtherBossTrialDungeon || type == OtherBossScoreDungeon;
  return once ? my.otherBossScoreInfo->GetUsedUnitList(type) : std::vector<int>();
}

static std::vector<int> UnitsOf(PartyType type) {
  std::vector<int> units;
  // The result can be ignored: without such a party the list just stays empty.
  TryGetPartyUnitID(type, units);
  return units;
}

// This season's units with a bonus may fight in two parties; they count as taken from the second one on.
static std::vector<TeamMember> OtherDataWorldTeams(PartyType type) {
  std::vector<TeamMember> taken;
  // The first team in which each unit with a bonus was met.
  std::map<int, int> once;
  for (auto other : DataWorldInfo::GetDataWorldPartyList(type)) {
    int team = DataManagerExtension::DataWorldPartyNumber(other);
    for (int unit : UnitsOf(other)) {
      // Protagonists are left out, so one may stand in several of these parties.
      if (IsZub(unit)) continue;
      // A unit without a bonus is taken by one team. One with a bonus is only noted the first
      // time; emplace then fails for the next team and leaves the first in place. Met in teams 1
      // and 3 it gives {unit, 1, 3}, met in team 1 alone it gives nothing.
      if (!my.dataWorldInfo->IsBuffUnit(unit)) taken.push_back({unit, team});
      else if (auto [first, isNew] = once.emplace(unit, team); !isNew) taken.push_back({unit, first->second, team});
    }
  }
  return taken;
}

std::vector<TeamMember> GetOtherTeams(PartyType type) {
  using namespace DataManagerExtension;
  if (IsDataWorldParty(type)) return OtherDataWorldTeams(type);
  std::vector<TeamMember> taken;
  // Skips the party that is being edited, since its own units aren't taken from it. Unlike the
  // data world's list, this one leaves no protagonists out.
  auto add = [&](PartyType other, int team) {
    if (other != type)
      for (int unit : UnitsOf(other)) taken.push_back({unit, team});
  };
  if (IsGuildDungeonParty(type)) {
    auto [first, second] = my.guildData->GetGuildDungeonParty();
    for (auto other : {first, second}) add(other, GuildDungeonPartyNumber(other));
  } else if (IsWorldBossDungeonParty(type)) {
    for (auto other : {WorldBossDungeon1, WorldBossDungeon2, WorldBossDungeon3, WorldBossDungeon4})
      add(other, WorldBossDungeoPartyNumber(other));
  }
  return taken;
}

int GetBoardSlots(PartyType type) {
  using namespace DataManagerExtension;
  // The order counts: these types get 6 before the test for five is made, and the wider test for
  // six comes only after it.
  if (IsBossScoreUsing6Party(type)) return 6;
  if (Check5UnitParty(type)) return 5;
  bool six = type == BossScoreDungeon3Type1 || IsDataWorldParty(type) || IsEventScoreDungeonParty(type) ||
             Check6UnitParty(type);
  return six ? 6 : 4;
}
bool HasBackup(PartyType type) { return type == BossScoreDungeon3Type1 && DataManagerExtension::Check6UnitParty(type); }

// Null for a type outside the region floors, which RegionIsFull takes as no limit.
Ref<RegionFloorInfoScript> GetRegionFloor(PartyType type, std::int64_t dungeonID) {
  if (!DataManagerExtension::CheckRegionDailyDungeon(type)) return nullptr;
  auto floor = Tables().RegionFloorInfo.Find(&RegionFloorInfoScript::partyType, type,
                                             [=](auto& row) { return row.dungeonID == dungeonID; });
  return floor ? floor : Tables().RegionFloorInfo.Find(&RegionFloorInfoScript::partyType, type);
}

// Edits ------------------------------------------------------------------------------------------

namespace {

constexpr int NoProtagonist = 23416, TwoProtagonists = 23417, TooManyAncients = 62476, TooManyOfRegion = 30519;

// Called after the edit, on the finished party. It therefore refuses both taking the only
// protagonist out, or putting another unit over him, and adding a second one.
PartyEdit WithOneProtagonist(const Ref<Party>& party) {
  auto count = std::ranges::count_if(ExtendedHelper::partySlots, [&](auto slot) { return IsZub((*party).*slot); });
  if (count == 1) return {party};
  return {nullptr, count ? TwoProtagonists : NoProtagonist};
}

bool IsAncient(int unitID) { return DataManager::GetUnitRarity(unitID) == ItemRarity::Ancient; }
// Asked before the unit is put in, hence >=: at the limit there is no room for one more.
bool AncientsAreFull(const Party& party) {
  return DataManagerExtension::GetPartyAncientCount(party) >=
         DataManager::GetConstValue(ConstDefType::PartyAncientMacCount);
}

// A region's floor wants its own units, and lets a few others in.
bool RegionIsFull(const Party& party, int unitID, std::int64_t dungeonID) {
  // The type is read from the party itself, so its PartyID must already be right.
  auto floor = GetRegionFloor(party.PartyID, dungeonID);
  auto unit = DataManager::GetUnitInfo(unitID);
  if (!floor || !unit || IsZub(unitID)) return false;
  // Protagonists are left out of both counts, just as they pass the test above. With a
  // regionPartyCount of 3 and three units of the region present, a fourth is refused.
  auto count = DataManagerExtension::GetPartyRegionCount(party, floor->region, false);
  return DataManagerExtension::GetUnitRegion(*unit) == floor->region ? count.region >= floor->regionPartyCount
                                                                     : count.others >= floor->otherRegionPartyCount;
}

}  // namespace

// Never null, so the edits can write to it at once. The formation is used only for a new party; an
// existing one keeps its own.
Ref<Party> CopyOfParty(PartyType type, Formation formation) {
  auto party = CopyOf(type);
  return party ? party : EmptyParty(type, formation);
}

PartyEdit PlaceUnit(PartyType type, int slot, int unitID, Formation formation, std::int64_t dungeonID) {
  auto party = CopyOfParty(type, formation);
  // Both are read before anything moves. If unit 7 stands in slot 2 and is put on slot 0, where 9
  // stands, from is 2 and there is 9: 9 goes to slot 2 first, then 7 to slot 0.
  int from = ExtendedHelper::GetPartySlot(*party, unitID), there = ExtendedHelper::GetUnitID(*party, slot);
  if (there != -1) ExtendedHelper::ChangeParty(*party, from, there);
  // The limits are tested before the unit is put in. A refusal drops the copy, so the change of
  // places is lost with it and the player's party stays as it was.
  if (IsAncient(unitID) && AncientsAreFull(*party)) return {nullptr, TooManyAncients, true};
  if (RegionIsFull(*party, unitID, dungeonID)) return {nullptr, TooManyOfRegion, true};
  ExtendedHelper::ChangeParty(*party, slot, unitID);
  return WithOneProtagonist(party);
}
PartyEdit RemoveUnit(PartyType type, int slot) {
  auto party = CopyOfParty(type);
  // 0 is an empty slot.
  ExtendedHelper::ChangeParty(*party, slot, 0);
  return WithOneProtagonist(party);
}

static std::vector<int> StrongestFirst(const Units& units) {
  std::vector<int> ids;
  // The key is negated to get the highest battle point first.
  for (auto& unit : SortedByKey(units, [](auto& unit) { return -DataManagerExtension::GetBattlePoint(unit); }))
    ids.push_back(unit->UnitID);
  return ids;
}
// Begins with nobody and keeps only the pet of the player's present party. Of the limits it heeds
// just the one on ancients, not regions, bans or fixed units.
Ref<Party> FillParty(PartyType type, Formation formation) {
  auto party = EmptyParty(type, formation);
  auto zubs = StrongestFirst(FindAll(GetZubListData(), &UnitData::AccountID, GetAccountID()));
  if (!zubs.empty()) party->CharacterType1 = zubs[0];
  // Slot 0 is kept for the protagonist, even if none was found. With a count of 4 the others fill
  // slots 1 to 3.
  int slot = 1, most = DataManager::GetPartyMaxCount(type);
  for (int unit : StrongestFirst(GetUnitListData())) {
    if (slot >= most) break;
    // An ancient over the limit is passed over without using up the slot, which then goes to the
    // next strongest.
    if (!IsAncient(unit) || !AncientsAreFull(*party)) ExtendedHelper::ChangeParty(*party, slot++, unit);
  }
  if (auto own = GetPartyInfo(type)) party->PetID = own->PetID;
  return party;
}

Task<> CopyStorySkills(PartyType type) {
  using enum ZubEquipSkillSlot;
  int zub = GetPartyZubUnitID(type);
  // A single skill already set is enough to stop, so the player's own choice for this party is
  // never mixed with the story's.
  if (zub < 0 || CheckZubEquipedSkillParty(zub, type)) co_return;
  // The requests aren't awaited one by one, only the last. It stays empty when the story's party
  // has no skill to copy, and then there is no answer to wait for.
  std::optional<Awaited> last;
  for (auto slot : {passiveSkill1, passiveSkill2, activeSkill1, activeSkill2, activeSkill3, activeSkill4, activeSkill5})
    if (int skill = GetZubEquipSkill(zub, slot, Story); skill > 0 && CheckFrienshipSkillOpen(slot))
      last = Managers::Server().Ask(ZubEquipSkillReq(type, zub, slot, skill));
  if (last && co_await SentRequest<PZubEquipSkillAck>(*last) != Errors::S_OK)
    Managers::Popup().ShowClientError(Errors::E_Client_Unknown, true);
}

}  // namespace ZKUserInfo
