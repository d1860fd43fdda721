#pragma once
// The point that the camera of a battle follows: the leader of the player's side, or the place of the fight.
#include "battle/scene.hpp"

class ControlAdventureAgent final : public IAdventureAgent {
 public:
  void Init(DungeonPlayerInfo* side) { playerInfo_ = side; }
  void ChangePlayer(DungeonPlayerInfo* side) { playerInfo_ = side; }
  void SetOffset(Vec3 exploring, Vec3 battle) { basicCameraOffset_ = exploring, battleCameraOffset_ = battle; }
  void SetBattleZone(Node* place);         // none: the leader is followed again
  bool IsBattle() const { return bool(targetBattle_); }
  Vec3 GetCameraPosition() const { return targetBattle_->WorldPosition(); }
  void ForcedPositionUpdate() override;

 private:
  void Awake() override;
  void FixedUpdate() override;
  const Node* Followed() const;
  Vec3 Offset() const { return targetBattle_ ? battleCameraOffset_ : basicCameraOffset_; }

  SideRef playerInfo_;
  Handle<Node> targetBattle_;
  Vec3 battleCameraOffset_, basicCameraOffset_;
};
