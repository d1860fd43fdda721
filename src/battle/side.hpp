#pragma once
// One side of a battle: a party, or a group of monsters.
//
// Units join and leave through its queues, after the walk over them: nothing else changes listUnit
// during a step.
#include "battle/unit/unit.hpp"
#include "model/rules/parties.hpp"
#include "state/damage_log.hpp"

class IIngamePetSpine;  // battle/hud.hpp

struct PartySlotData { std::int32_t slot = 0, unitID = 0; };

struct DungeonPlayerData {
  std::int32_t playerIndex = 0;              // the team
  Guid matchId;
  bool isMonster = false;
  std::string nick;
  std::int64_t accountID = 0;
  Defines::PartyType partyType{};
  std::int32_t partyFormation = 0, formationLevel = 0;
  std::int32_t petID = 0;
  std::vector<PartySlotData> partyData;
};

struct PlayerAutoData {
  bool battle = false;                       // fights by itself: the hand doesn't lead it
  std::int32_t sp = 0;
  bool isDie = false;
  bool isAutoMoveAndUltimateSkill = false;
  std::array<bool, UnitSkills::Friendship> isAutoFriendShipActiveSkill{true, true, true, true, true};
  std::array<bool, 6> isOffMetamorphosisSkillChar{};  // by party slot
  std::vector<DamageLog> damageLog;          // of everybody seen
};

class DungeonPlayerInfo final : public Component {
 public:
  template <class T>
  using Records = List<Ref<T>>;

  UnitList listUnit;                         // in the battle, in the order in which they move
  UnitList listWaitUnit, addWaitUnit;        // in reserve, and called in from there
  UnitList addUnit, removeUnit;              // to join and to leave after this step
  std::vector<Handle<ProjectileLogic>> listLogicObject, addLogicObject, removeLogicObject;
  std::vector<DamageLog> listLog;            // of those who left
  std::vector<Ref<BuffInfo>> listBattleBuff; // everybody gets them on entry
  std::vector<std::pair<EBUFF_TYPE, float>> dungeonBuffList;

  bool IsMonster = false, isLocaPlayer = false;
  std::string nick;
  DungeonPlayerData playerData;
  PlayerAutoData autoData;
  bool updatePlayerdata = true;              // playerData changed
  std::int32_t dieCount = 0;
  Face<IGameData> GameData;
  Handle<DungeonBattleInfo> battleInfo;      // once it joined
  Handle<IIngamePetSpine> ingamePet;

  float gameSpeed = 1, gameSpeedDuration = 1, currentTime = 0;  // a slow-down, and the time spent in it
  bool isLockFrame = false;
  Vec2 MoveDirection;                        // by the player's hand

  Ref<PartyFormation> formation;
  ExtendedHelper::PartyPositions partyPosition;  // by slot: across, and into the depth

  // What its units' numbers are made of
  Records<ItemData> equipItems, petEquipJewelItemData;
  Records<AccountStatData> accountStatData;
  Records<AccountUnitStatData> accountUnitStatData;
  Records<EquipmentForgeData> forgeData;
  Records<EquipmentUnitStat> equipUnitStatData;
  Ref<PetEquipJewelData> petEquipJewelData;
  Records<PetJewelData> petJewelData;
  Records<ZubEquipSkill> listZubEquipSkill;
  Records<ArtifactData> artifactData;
  Records<RegionPartyBuff> regionPartyBuffList;
  std::optional<std::map<std::int32_t, std::int32_t>> dicSkillData;  // levels by skill; none before Reset

  Event<> OnChangeParty;                     // somebody joined
  Event<UnitLogic&> OnMonsterKill;
  static Event<DungeonPlayerInfo&>& OnInitPlayer();

  // side.cpp --------------------------------------------------------------------------------------
  void Reset(const Records<ZubEquipSkill>& equipSkills, const Records<SkillData>& skills);
  void InitSpeedorigin();
  void Init(UnitList units = {});
  void Entry();                              // puts everybody in place and starts them
  void FrameMove(float delta, bool orderUnit);
  void MoveUnit(UnitLogic& unit, float delta);
  void AddUnitObject(UnitLogic& unit) { addUnit.push_back(&unit); }
  void RemoveUnitObject(UnitLogic& unit);
  void AddObject(ProjectileLogic& area);
  void RemoveObject(ProjectileLogic& area);
  void AddWaitParty(UnitLogic& unit);
  void JoinWaitUnit(UnitLogic& unit);
  void JoinWaitUnit();                       // the first
  void ReleaseArrived();                     // who was sent to a place and stands there fights on
  void UnitDie(UnitLogic& unit);
  void SetDie();
  void RemoveAll();
  void DieListNotContain(const UnitList& units);
  void ClearProjectilePool();
  void SearchTargetNotify(UnitLogic& unit);
  void SetLockFrameMove() { isLockFrame = true; }
  void SetReleaseLockFrame() { isLockFrame = false; }
  void SetGameSpeed(float speed) { gameSpeed = speed; }
  void SetSpeed(float speed, float duration);  // of every side
  float GetSpeed() const;
  void LevelUp(std::int64_t experience);
  void AddSP(std::int32_t amount);
  void ClearSP() { autoData.sp = 0; }
  void SetIdle();

  // side_queries.cpp ------------------------------------------------------------------------------
  int TeamIndex() const { return playerData.playerIndex; }
  bool IsAllDie() const;
  bool IsAllPreDie() const;                  // the dying count, too
  UnitLogic* GetLeader() const;
  UnitLogic* FirstAlive() const;
  UnitLogic* AnyUnit() const;                // by chance
  UnitLogic* GetUnitFromID(std::int32_t unitID) const;   // no summoned one, which shares that of its master
  UnitLogic* GetUnitFromIndex(std::size_t index) const;  // by formation
  UnitLogic* GetUnitBossMonsterGrade() const;
  UnitLogic* GetRightPositionUnit() const;
  UnitLogic* GetEnemy() const;
  int GetlistUnitCount() const { return int(listUnit.size()); }
  std::int32_t GetPartyDataUnitID(std::size_t index) const;  // -1: none
  std::vector<PartySlotData> GetIngamePartyData() const;
  std::vector<DamageLog> GetLog() const;
  std::vector<std::pair<EBUFF_TYPE, float>> GetFormationBuff(const UnitLogic& unit) const;
  std::int32_t GetSkillLevel(std::int32_t skillID, std::int32_t level) const;
  bool CheckOffMetamorphosisSkill(std::int32_t slot) const;
  int GetRandom(int min, int max) const { return Random::Range(min, max); }
  int GetRandom100() const { return Random::Range(0, 100); }

  // side_positions.cpp ----------------------------------------------------------------------------
  Vec3 Position() const { return node().WorldPosition(); }
  void SetPosition(Vec3 position);           // with everybody
  Vec3 GetPosition(Vec3 center, std::int32_t slot) const;
  Vec3 GetCenterPosition() const;
  Vec3 TryGetFormationPositionWithoutLeader(std::int32_t slot, Vec3 center, bool isLeft) const;
  bool TryGetFormationPosition(std::int32_t slot, Vec3& position) const;
  void SetFormation(Vec3 center, bool isLeft) { SetFormation(listUnit, center, isLeft); }
  void SetFormation(const UnitList& units, Vec3 center, bool isLeft);
  Vec2 PlaceOf(std::int32_t slot) const;     // in partyPosition; the centre for slots that it doesn't have

  // side_commands.cpp: what the player orders -----------------------------------------------------
  void UseActiveSkill(UnitLogic& unit);
  void UseActiveSkill2(UnitLogic& unit);
  void UseUltimateSkill(UnitLogic& unit);
  void UseMetamorphosisSkill(UnitLogic& unit);
  void UseFriendShipActiveSkill(UnitLogic& unit, ESKILL_RESERVE_TYPE skill);
  void SetMetamorphosisOff(Defines::PartyType party);
  void SetMetamorphosisOff(std::int32_t slot, bool off);
  void SetPetSetBoost();

 private:
  void InitPet();
  DateTime PetBoostEnd() const;
  void RecoverSpeed(float delta);
  void KeepLog(const UnitLogic& unit);
  void JoinUnits();
  void RemoveUnits();
  void MoveAreas(float delta);
};
