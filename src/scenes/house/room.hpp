#pragma once
// One floor of the house: who lives there and what stands there, as the player's state has it. It changes
// with the server's answer and never before.
#include "core/request_guard.hpp"
#include "engine/world/camera.hpp"
#include "scenes/house/house_actor.hpp"
#include "scenes/house/housing_system.hpp"
#include "scenes/house/room_walls.hpp"

class DecoModifyUI;

class AgitRoom final : public Component {
 public:
  enum class State { OUT, VIEW, DECO, MODIFY_UNIT, MODIFY_CITIZEN, DECO_TEST };
  using Objects = HousingSystem::Objects;
  static constexpr float PressTime = 1;  // seconds until a decoration is picked up

  Value<State> state;
  Event<> arranged;  // something moved in, out or about
  int roomFloor = -1;
  Ref<AgitSpaceExpandScript> currentRoomSpace;  // none: the floor is closed
  Objects listArrangement;
  std::vector<Handle<AgitUnit>> listAgitUnit, listAgitCitizen;
  HousingSystem* housingSystem = nullptr;
  RoomWalls* walls = nullptr;

  void Init(int floor);
  bool CheckLock() const { return !currentRoomSpace; }
  int NameText() const { return 25677 + roomFloor; }  // the texts stand behind one another
  std::pair<float, float> RoomCurrentWidth() const;

  // What the player does; each ends with the server's answer
  Task<bool> AddDeco(Ref<AgitDecoInfoScript> item, Cell cell);
  Task<bool> RemoveDeco(std::int64_t itemType, Cell cell);
  // Lets a unit move in, in the place of `instead`, or out if it lives here.
  Task<bool> ChangeRoomUnit(int unit, int instead);
  Task<bool> ChangeRoomCitizen(int citizen, int instead);
  bool Saving() const { return saving_.Waiting() || !moving_.Over(); }

  // Holding a decoration
  void SetDecoSimulate(const Ref<AgitDecoInfoScript>& item);  // a new one, if there is a place for it
  void SetDecoSimulateClose(DecoItem& item);                  // one that stands here
  void Restore();                                             // lets go of it

  bool IsPressed() const { return pressed_; }
  Vec3 PressPosition() const { return pressPosition_; }
  float GetPressProgres() const { return pressTime_; }

 private:
  void Start() override;
  void OnEnable() override { LetGo(); }
  void Update() override;

  Objects ObjectsHere() const;
  void Reload();
  void UpdateFigures(Defines::AgitObjectType type);
  AgitUnit& AddFigure(int id, bool isCitizen);
  void UpdateRelic();
  void UpdateSides();
  Task<> Widen();
  Task<bool> Save(Objects objects);
  Task<bool> Change(Defines::AgitObjectType type, std::int64_t who, std::int64_t instead);

  void Press();
  void HoldDeco(DecoModifyUI& holder, Cell at, std::int64_t itemType, bool isPlaced);
  void LetGo();
  void Scroll(Vec2 by);
  std::pair<float, float> ScrollRange() const;

  RequestGuard saving_{this};
  Awaited moving_;  // all that stands here, to the columns of a wider room
  bool pressed_ = false, scrolls_ = false;
  float pressTime_ = 0;
  Vec3 pressPosition_;
  Vec2 pointer_;
  Handle<DecoItem> selectDeco_;
};
