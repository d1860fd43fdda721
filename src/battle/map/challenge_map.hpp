#pragma once
// What a map of the commander mode is made of: where the parties start and the monsters wait, what is found between
// them, where they fight, and when a floor is done.
#include "battle/map/commander.hpp"
#include "battle/map/test_ai.hpp"
#include "battle/map/trigger.hpp"

class DungeonCommanderInfo;

class ChallengeStartPositionTrigger final : public BaseTrigger {  // of one of the player's parties
 public:
  Setting<EUNIT_CLASS_TYPE> partyType{this, "partyType"};  // what it is best at
  Setting<float> moveSpeed{this, "moveSpeed", 15};
  int index = 0;                             // set by the scene, before the triggers load
  Task<> Load() override;
  void Enter(UnitLogic&) override {}
};

class ChallengeMonsterTrigger final : public BaseTrigger {  // done when its monsters have fallen
 public:
  Setting<std::vector<PlayerData>> listMonster{this, "listMonster"};
  Setting<Ref<Timeline>> dieScenario{this, "dieScenario"};
  Setting<AIData> aiMoveData{this, "aiMoveData"};  // without steps they stay where they are
  Handle<UnitCommander> commander;
  Task<> Load() override;
  void Enter(UnitLogic&) override {}

 private:
  void Follow();                             // it may wait for another trigger
};

// Zones --------------------------------------------------------------------------------------------

class CommanderZone : public BaseTrigger {   // notices parties
 public:
  void Enter(UnitLogic&) override {}
  virtual void AddInteraction(UnitCommander& party) = 0;
  virtual void RemoveInteraction(UnitCommander&) {}
};

class ChallengeAreaTrigger final : public CommanderZone {  // a goal that one of the player's parties has to reach
 public:
  Setting<Ref<Timeline>> scenario{this, "scenario"};
  void Enter(UnitLogic& unit) override { if (IsLocalLeader(unit)) Done(); }
  void AddInteraction(UnitCommander& party) override { if (party.teamIndex == UnitCommander::PlayerTeam) Done(); }
  void Done() override;
};

enum class EINTERACTION_TYPE { NONE, TELEPORT, COMMANDER_BUFF, BATTLE_BUFF };
constexpr auto EnumNames(EINTERACTION_TYPE) {
  return std::to_array<std::string_view>({"NONE", "TELEPORT", "COMMANDER_BUFF", "BATTLE_BUFF"});
}
using engine::EnumFromName, engine::EnumName;  // maps name it

// Whoever stands there long enough gets something, once.
class ChallengeInteractionTrigger final : public CommanderZone {
 public:
  Setting<bool> isCondition{this, "isCondition"};  // only parties of one class count, and so many of them are needed
  Setting<EUNIT_CLASS_TYPE> classType{this, "classType"};
  Setting<int> classCount{this, "classCount", 1};
  Setting<float> interactionTimer{this, "interactionTimer", 3};  // seconds
  Setting<EINTERACTION_TYPE> interactionType{this, "interactionType"};
  Setting<Vec3> teleportPosition{this, "teleportPosition"};
  Setting<int> commanderBuffValue{this, "commanderBuffValue"};
  Setting<float> commanderBuffTime{this, "commanderBuffTime"};
  Setting<EBUFF_TYPE> battleBuffType{this, "battleBuffType"};
  Setting<float> battleBuffValue{this, "battleBuffValue"}, battleBuffTime{this, "battleBuffTime", 1};
  Setting<Ref<Timeline>> interactionScenario{this, "interactionScenario"};
  Link<Node> readyIcon{this, "readyIcon"}, completeIcon{this, "completeIcon"};
  Link<Image> progress{this, "progress"};

  void AddInteraction(UnitCommander& party) override {
    bool known = std::ranges::count(parties_, Handle<UnitCommander>(&party));  // it comes again after each fight
    if (party.teamIndex == UnitCommander::PlayerTeam && !known) parties_.push_back(&party);
  }
  void RemoveInteraction(UnitCommander& party) override { std::erase(parties_, Handle<UnitCommander>(&party)); }
  void Done() override;

 private:
  void Start() override { ShowIcon(); }
  void Update() override;
  void ShowIcon();
  bool Counts() const;                       // enough of the right ones stand there
  void Reward(UnitCommander& party) const;
  std::vector<Handle<UnitCommander>> parties_;
  float currentTimer_ = 0;
};

// Fights -------------------------------------------------------------------------------------------

class ChallengeScenarioArea final : public Component {  // who meets here fights in that arena
 public:
  Setting<int> battleAreaNum{this, "battleAreaNum", 1};
};
class ChallengeScenarioBattleArea final : public Component {
 public:
  Setting<int> battleIndex{this, "battleIndex", 1};
  Setting<Vec3> leftPosition{this, "leftPosition"}, rightPosition{this, "rightPosition"};
};

// The floor ----------------------------------------------------------------------------------------

class ChallengeBackgroundCollider final : public Component {  // the view stays on it
 public:
  Setting<Vec2> size{this, "size", {100, 60}};
};

class ChallengeScenarioSetting final : public Component {
 public:
  static constexpr auto NoBuff = Define::ECHALLENGE_WORLD_BUFF(-1);
  Setting<Define::ECHALLENGE_WORLD_BUFF> worldBuff{this, "worldBuff", NoBuff};
  Setting<int> DestStringID{this, "DestStringID", -1};     // what it does
  Setting<int> PlayTime{this, "PlayTime", 600};            // seconds in which the parties walk
  // Whether the run is over, and whether it is won, when all monsters have fallen
  Setting<bool> endsWithMonsters{this, "endsWithMonsters", true}, winsWithMonsters{this, "winsWithMonsters", true};
  Links<BaseTrigger> endFlag{this, "endFlag", Optional};   // one of them ends the floor, too
  Links<BaseTrigger> victoryFlag{this, "victoryFlag", Optional};  // all of them are needed for a victory

  bool IsEnd(const DungeonCommanderInfo& parties) const;
  bool IsVictory(const DungeonCommanderInfo& parties) const;
  float GetWorldBuffValue(Define::ECHALLENGE_WORLD_BUFF kind) const;
  bool IsWorldBuff(Define::ECHALLENGE_WORLD_BUFF kind) const { return worldBuff == kind; }
};
