#pragma once
// The point that the camera of a battle follows: the leader of the player's side, or the place of the fight.
//
// On a map that the player explores it is also his hand: keys and the joystick lead the party, an arrow
// points the way to the next goal, and with the auto switch on the leader walks there by himself.
#include "battle/scene.hpp"
#include "engine/ui/controls.hpp"
#include "engine/world/navigation.hpp"

class ControlAdventureAgent final : public IAdventureAgent {
 public:
  Link<Node> navigationArrow{this, "navigationArrow"};

  void Init(DungeonPlayerInfo* side) { playerInfo_ = side; }
  void ChangePlayer(DungeonPlayerInfo* side) { playerInfo_ = side; }
  void SetOffset(Vec3 exploring, Vec3 battle) { basicCameraOffset_ = exploring, battleCameraOffset_ = battle; }
  void SetBattleZone(Node* place);         // none: the leader is followed again
  bool IsBattle() const { return bool(targetBattle_); }
  Vec3 GetCameraPosition() const { return targetBattle_->WorldPosition(); }
  void ForcedPositionUpdate() override;

 private:
  void Awake() override;
  void Start() override;
  void FixedUpdate() override;
  void Update() override;

  void ReadInput();
  void PointTheWay();
  void WalkToGoal();
  UnitLogic* Leader() const;
  bool CutscenePlays() const;
  const Node* Followed() const;
  Vec3 MiddleOfFight() const;
  Vec3 Offset() const { return targetBattle_ ? battleCameraOffset_ : basicCameraOffset_; }

  Face<IGameData> gameData_;
  SideRef playerInfo_;
  Handle<Node> targetBattle_;
  Handle<Joystick> joyStick_;
  Vec3 battleCameraOffset_, basicCameraOffset_;
  NavPath way_;
  bool loaded_ = false;                    // the scene is
  int frames_ = 0;
  float untilWalk_ = 0;                    // seconds to the next look at the goal
};
