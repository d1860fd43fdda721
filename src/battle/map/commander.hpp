#pragma once
// A party on the map of the commander mode: one token that walks where it is sent, and fights those
// whom it meets.
#include "battle/rules.hpp"
#include "engine/ui/graphic.hpp"

class TestAI;
struct AIData;

struct CommanderBuffInfo {
  Define::ECOMMANDER_BUFF buffType{};
  std::int32_t buffValue = 0;
  float buffTime = Unlimited, timer = 0;
  void FrameMove(float delta) { timer += delta; }
  bool IsEnd() const { return buffTime != Unlimited && buffTime <= timer; }
  float GetValue() const;                    // fades out
};
struct CommanderBattleBuffInfo {
  EBUFF_TYPE buffType{};
  float buffValue = 0, battleTime = Unlimited, timer = 0;
  void FrameMove(float delta) { timer += delta; }
  bool IsEnd() const { return battleTime != Unlimited && battleTime <= timer; }
};

class UnitCommander final : public Component {
 public:
  static constexpr int PlayerTeam = 1, MonsterTeam = 0;
  Setting<float> speed{this, "speed", 3.5f};
  Setting<EUNIT_CLASS_TYPE> partyClassType{this, "partyClassType"};
  Setting<Ref<Timeline>> dieSequence{this, "dieSequence"};
  Link<Node> selectIcon{this, "selectIcon"}, emptyParty{this, "emptyParty"}, elementIcon{this, "elementIcon"};
  // The marks of the place that the party goes to, and of its way there
  Link<Node> navigationPos{this, "navigationPos"}, navigationLine{this, "navigationLine"};
  Links<Node> allyParts{this, "allyParts"}, enemyParts{this, "enemyParts"};  // in the colours of either team
  Links<Node> allyNavigation{this, "allyNavigation"};  // those of them that a token without a party hides
  Link<Image> profileImage{this, "profileImage"}, hpAllyProgress{this, "hpAllyProgress"},
      hpEnemyProgress{this, "hpEnemyProgress"};
  std::vector<PlayerData> listMonster;
  std::vector<ExtendedHelper::PartySlot> partyUnitList;
  SideRef dungeonPlayer;                     // from its first battle on
  std::int64_t accountID = -1;               // of a player
  int teamIndex = MonsterTeam;
  Defines::PartyType partyType = Defines::PartyType::UNKNOWN;
  bool isDie = false;
  Handle<NavAgent> navMesh;

  void Init(const std::vector<PlayerData>& monsters, const AIData* ai);
  void InitPlayerUnit(Defines::PartyType party);
  void SetNavMeshPosition(Vec3 position);
  void Move(Vec3 hitPoint);
  void Drag(Vec3 hitPoint);
  void CancleDrag() { isDrag_ = false; }
  void AddCommanderBuff(Define::ECOMMANDER_BUFF type, std::int32_t value, float seconds);
  void AddBattleBuff(EBUFF_TYPE type, float value, float seconds);
  const std::vector<CommanderBattleBuffInfo>& GetBattleBuff() const { return battleBuffInfo_; }
  Task<DungeonPlayerInfo*> GetOrAddPlayer();
  bool IsDiePlayer() const;
  bool IsEmptyParty() const { return partyUnitList.empty(); }
  float GetHpProgress() const;
  float GetHpProgress(std::int32_t slot) const;
  void FrameMove(float delta);

 private:
  void Awake() override;
  void Update() override;
  void OnState(EDUNGEON_STATE state);
  void OnContact(Collider& other, bool enters);
  void ShowTeam();
  void ShowParty();
  void ShowFace(std::int32_t unitID);
  void ShowWay();
  bool MoveMarker(Vec3 hitPoint);
  void UpdateBuff();
  std::vector<CommanderBuffInfo> buffInfo_;
  std::vector<CommanderBattleBuffInfo> battleBuffInfo_;
  Face<IChallenge> challenge_;
  Face<IGameData> scene_;
  Vec3 reservePosition_ = Nowhere;
  bool isDrag_ = false, isBuilding_ = false;
  std::int64_t maxHp_ = 0;
};

// Plays a sound a number of times, and goes.
class SoundPlayer final : public Component {
 public:
  void Init(float delay, int times, Ref<AudioClip> clip);

 private:
  void Update() override;
  float delayTime = 0, currentTime = 0;
  int count = 0, currentCount = 0;
  Ref<AudioClip> audioClip;
};
