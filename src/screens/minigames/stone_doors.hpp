#pragma once
// The stone doors: behind each stands somebody, and everybody but the decoys stands behind two of them. The player
// opens one after the other and looks for pairs.
#include "screens/minigames/game_parts.hpp"

class StoneDoorUI;

class StoneDoorItem final : public Component {
 public:
  using DoorType = Defines::NewbieStoneDoorType;
  using DoorState = Defines::NewbieStoneDoorState;
  Link<Button> btn{this, "btn"};
  Link<Node> frontObj{this, "frontObj"};                     // the closed door
  Link<Machine> graphic{this, "graphic"};                    // as it moves
  Links<Node> characters{this, "characters"};                // in the order of the types
  Link<Node> frameGlowObj{this, "frameGlowObj"}, dimmedObj{this, "dimmedObj"};  // waits for its pair; is done with
  Setting<float> effectTime{this, "effectTime", 0.4f}, shakeDuration{this, "shakeDuration", 0.5f},
      shakePower{this, "shakePower", 8};

  void Deal(StoneDoorUI& board, DoorType type);
  void SetState(DoorState state);                            // each begins its own sequence and ends the one before
  void End();                                                // closes if it was opened, for good
  DoorType Type() const { return type_; }
  std::function<void()> OnCompleteOpen;                      // once it stands open

 private:
  void Start() override;
  Task<> Open(CancelToken turn);
  Task<> Wait(CancelToken turn);                             // for its pair
  Task<> Match(CancelToken turn);
  Task<> Miss(CancelToken turn);
  Task<> Close(CancelToken turn);
  Task<> Glow(CancelToken turn);
  void ShowMoving(bool moving);

  Handle<StoneDoorUI> board_;
  DoorType type_{};
  DoorState state_ = DoorState::Close;
  bool opened_ = false, ended_ = false;                      // it, and its game
  CancelSource turn_;
};

class StoneDoorUI final : public Component {
 public:
  enum class State { None, Play, Match, Wrong, Close };      // a door can be opened; feedback; the game is over
  Link<StoneDoorItem> itemOrigin{this, "itemOrigin"};
  Setting<int> maxItemCount{this, "maxItemCount", 15}, maxItemCountPerType{this, "maxItemCountPerType", 2};

  Value<State> state = State::None;
  int ClearCount = 0;                                        // pairs of this game

  void StartMiniGame();
  void EndMiniGame();                                        // closes the doors
  void Register(StoneDoorItem& door);                        // as it begins to open: what comes of it is decided here
  const std::vector<Handle<StoneDoorItem>>& Doors() const { return doors_; }

 private:
  void Start() override;
  Copies<StoneDoorItem> copies_{itemOrigin};
  std::vector<Handle<StoneDoorItem>> doors_;
  std::vector<StoneDoorItem::DoorType> types_;               // one for each door
  Handle<StoneDoorItem> first_;                              // of a pair
};
