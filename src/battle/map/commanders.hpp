#pragma once
// All parties on the map of the commander mode, and the player's hand over his own: a tap chooses one, a drag sends it
// or moves the view.
#include "battle/map/commander.hpp"

class CommanderPanel : public Component {};  // controls over which a party that is let go stays where it is

class DungeonCommanderInfo final : public Component {
 public:
  Vec3 boundsMin, boundsMax;                 // of the map: the focus stays inside
  Handle<Node> focus;                        // what the camera follows
  std::vector<Handle<UnitCommander>> commander;
  bool IsReserve = false;  // while the parties are managed: a press takes one up, a release sends it later
  bool battleLoading = false;                // two have met, and nobody takes orders

  void JoinCommander(UnitCommander& one);
  UnitCommander* GetCommander(Defines::PartyType party) const;  // the player's
  bool Orders() const;                       // a press takes a party up now
  bool IsDragMode() const { return bool(moveTarget); }
  void StartCommander();                     // the parties set out; empty ones stay behind
  void FrameMove(float delta);               // each step in which they walk
  bool IsPlayerDie() const { return Fallen(UnitCommander::PlayerTeam); }
  bool IsMonsterDie() const { return Fallen(UnitCommander::MonsterTeam); }

 private:
  void Start() override;
  void Update() override;
  void Order(const Ray& ray);
  void Select(const Ray& ray);
  void Drag(const Ray& ray);
  void Pan();
  void KeepFocusInside();
  bool PickCommander(const Ray& ray);        // whether it met anything
  bool Fallen(int team) const;               // everybody who takes part
  EDUNGEON_STATE State() const { return scene->DungeonState().GetDungeonState(); }
  Face<IGameData> scene;
  Face<IChallenge> challenge;
  Handle<UnitCommander> moveTarget;
  Vec3 preTouchPos = Nowhere;
};
