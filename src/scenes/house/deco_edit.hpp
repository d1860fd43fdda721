#pragma once
// The decoration that the player holds: it jumps from place to place where it fits, until he puts it down.
#include "scenes/house/room.hpp"

class DecoModifyUI final : public Component {
 public:
  Link<Node> decoCanvas{this, "decoCanvas"};  // the buttons beside it
  Link<Button> decoClose{this, "decoClose"}, delBtn{this, "delBtn"}, moveBtn{this, "moveBtn"}, okBtn{this, "okBtn"};

  void Init(AgitRoom& room, Ref<AgitDecoInfoScript> item, Cell at, bool isPlaced);
  void Close();  // without a change
  bool Holds(Vec3 world) const { return preview_ && preview_->Area().Holds(world); }

 private:
  void Start() override;
  void Update() override;
  void Drag();
  Task<> Save(bool putsAway);
  void End();

  Handle<AgitRoom> room_;
  Handle<DecoItem> preview_;
  Ref<AgitDecoInfoScript> item_;
  Cell from_, at_;
  Vec3 grip_;  // where the finger holds it
  bool pressed_ = false, dragged_ = false;
};
