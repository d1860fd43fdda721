#pragma once
// The player's hand in the commander mode: a tap chooses a party, a drag moves it, or the view.
#include "battle/unit/commander.hpp"

class CommanderPanel : public Component {};  // controls over which a party that is let go stays where it is

class DungeonManageInfo final : public Component {
 public:
  Vec3 boundsMin, boundsMax;                 // of the map: the focus stays inside
  Handle<Node> focus;                        // what the camera follows
  std::vector<Handle<UnitCommander>> commander;
  bool IsReserve = false;                    // a press takes a party up, a release sends it

  void JoinCommander(UnitCommander& one) { commander.push_back(&one); }
  void FrameMove(float) {}

 private:
  void Start() override;
  void Update() override;
  void Reserve(const Ray& ray);
  void Select(const Ray& ray);
  void Drag(const Ray& ray);
  void Pan();
  void KeepFocusInside();
  bool PickCommander(const Ray& ray);        // whether it met anything
  bool isActive = false;
  Face<IChallenge> challenge;
  Handle<UnitCommander> moveTarget;
  Vec3 preTouchPos = Nowhere;
};
