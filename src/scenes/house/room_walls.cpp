/*
 * Builds the pictures of a room and draws its walls away as the house grows. Init makes all pieces
 * at once and starts Load, which gives them their sprites one after another. Later OpenPieces runs
 * over the same pieces from the middle outwards and empties their fill. Both sides share one
 * index, so left_ and right_ must stay equally long.
 */
#include "scenes/house/room_walls.hpp"

#include "engine/ui/widget_tweens.hpp"
#include "scenes/house/house_images.hpp"

using namespace HouseWorld;

namespace {

constexpr float Height = 5.9f, HalfWidth = 8.4f, PieceWidth = 1.1f;
// The measures belong together: four side pieces of 1.1 from 4 outwards end at 8.4, which is
// HalfWidth.
constexpr float Inside = 4;  // from the middle to the first side piece

Image& AddWall(Node& node, const char* name, float x, float width) {
  auto& wall = AddPicture(node, name, Depth::Wall, {x, 0.2f, -5}, {width, Height - 0.9f});
  wall.kind = ImageKind::Filled;
  wall.fillMethod = FillMethod::Vertical;
  wall.fillFromEnd = true;
  return wall;
}

}  // namespace

void RoomWalls::Init(int floor) {
  background_ = &AddPicture(node(), "Background", Depth::Room, {-HalfWidth / 2, 0, 10}, {HalfWidth, Height});
  backgroundR_ = &AddPicture(node(), "BackgroundR", Depth::Room, {HalfWidth / 2, 0, 10}, {HalfWidth, Height});
  backgroundR_->node().scale.x = -1;  // its mirror image
  floorImage_ = &AddPicture(node(), "Floor", Depth::Room, {0, -2.65f, 9}, {2 * HalfWidth, 1.4f});
  right_.push_back(&AddWall(node(), "Center", 0, 2 * Inside));
  // Keeps the index of both lists the same; OpenPiece skips the null.
  left_.push_back(nullptr);
  for (int piece = 1; piece < Pieces; ++piece) {
    // The middle of the piece: the first is at 4.55 and covers 4 to 5.1, the fourth is at 7.85 and
    // ends at 8.4.
    float x = Inside + PieceWidth * (float(piece) - 0.5f);
    right_.push_back(&AddWall(node(), "Right", x, PieceWidth));
    left_.push_back(&AddWall(node(), "Left", -x, PieceWidth));
  }
  lockWall_ = &AddPicture(node(), "Lock", Depth::Wall, {0, 0, -8}, {2 * HalfWidth, Height});
  lockWall_->color = Color(0.06f, 0.08f, 0.12f, 0.72f);
  Lock(false);
  Run(Load(floor));
}
// The dark picture belongs to skin 0; with another skin a closed floor goes without it.
void RoomWalls::Lock(bool locked) { lockWall_->node().SetActive(locked && HouseImages::Skin() == 0); }

Task<> RoomWalls::Load(int floor) {
  int skin = HouseImages::Skin(), hour = Clock::Local().Hour();
  // The deleter runs however this coroutine ends, so loaded_ turns true after an exception too.
  std::unique_ptr<bool, decltype([](bool* loaded) { *loaded = true; })> done(&loaded_);
  co_await Icons::Show(background_, HouseImages::Room(floor, skin, hour));
  backgroundR_->sprite = background_->sprite;
  co_await Icons::Show(floorImage_, HouseImages::Ground(floor, skin));
  for (int piece = 0; piece < Pieces; ++piece) {
    co_await Icons::Show(right_[std::size_t(piece)], HouseImages::Wall(piece, skin));
    if (piece) left_[std::size_t(piece)]->sprite = right_[std::size_t(piece)]->sprite;
  }
}

void RoomWalls::OpenPiece(int piece, float seconds) {
  for (auto& wall : {right_[std::size_t(piece)], left_[std::size_t(piece)]}) {
    if (!wall) continue;
    wall->node().SetActive(true);
    wall->fillAmount = 1;  // a room that grew shows all of it once more
    Tweens::Fill(*wall, 0, seconds).SetEase(Ease::Linear);
  }
}
// The piece in the middle opens first, then those beside it, two by two.
Task<> RoomWalls::OpenPieces(int step, float delay) {
  static constexpr struct {
    float opens, waits;
  } times[Pieces] = {{0.5f, 0.5f}, {0.25f, 0}, {0.25f, 0.25f}, {0.25f, 0}, {0.25f, 0}};
  if (delay > 0) co_await Seconds(delay);
  // Time left for the fills that still run when the loop is done. With five steps the loop waits
  // 0.75 seconds and last is 1, more than the 0.25 that the outer pair needs.
  float last = 0;
  for (int piece = 0; piece < Pieces && piece < step; ++piece) {
    OpenPiece(piece, times[piece].opens);
    if (times[piece].waits > 0) co_await Seconds(times[piece].waits);
    if (piece == 0) last += 0.5f;
    if (piece % 2) last += 0.25f;
  }
  co_await Seconds(last);
  right_[0]->node().SetActive(false);
}
