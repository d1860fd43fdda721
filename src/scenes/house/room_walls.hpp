#pragma once
// How a room looks, and its walls: as far as the house has grown they open, piece by piece from the middle.
#include "scenes/house/world_picture.hpp"

class RoomWalls final : public Component {
 public:
  static constexpr int Pieces = 5;  // the one in the middle, and four on each side

  void Init(int floor);
  void Lock(bool locked);
  bool Loaded() const { return loaded_; }  // or given up: the house opens all the same
  void Open(int step, float delay) { Run(OpenPieces(step, delay)); }

 private:
  Task<> Load(int floor);
  Task<> OpenPieces(int step, float delay);
  void OpenPiece(int piece, float seconds);

  Handle<Image> background_, backgroundR_, floorImage_, lockWall_;
  std::vector<Handle<Image>> left_, right_;  // there is no left one in the middle
  bool loaded_ = false;
};
