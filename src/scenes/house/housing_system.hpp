#pragma once
// What stands and hangs in one room: decorations on their cells, the pedestals of relics, and the panels at
// its ends.
#include "scenes/house/grid.hpp"
#include "scenes/house/world_picture.hpp"

class DecoItem final : public Component {
 public:
  DecorationGrid::Piece piece;
  std::int64_t itemType = 0;

  void Init(std::int64_t item, const DecorationGrid::Piece& place, HouseWorld::Depth depth);
  void SelectUI();               // marks the cells that it takes
  void SetPosition(Vec3 cell);   // where its cell is in the room
  HouseWorld::Box Area() const;  // in the world

 private:
  int Up() const { return piece.kind == DecorationGrid::Kind::AgitDecoFloor ? 1 : -1; }  // from its first cell
  Vec2 Size() const;
  Vec2 Middle() const;  // seen from its first cell
  Task<> ShowPicture();
  Handle<Image> picture_;
};

// A pedestal, and the relic that stands on it.
class RelicSlot final : public Component {
 public:
  static constexpr int Width = 6;  // in cells
  void Init(std::int64_t relic);   // 0: empty
  HouseWorld::Box Area() const;

 private:
  Task<> ShowRelic(std::int64_t relic, Handle<Image> statue, Handle<Image> back, Handle<Image> icon,
                   Handle<Image> pattern);
  void AddGlow(Defines::ItemRarity rarity);  // of the rarer ones
  bool empty_ = true;
};

class HousingSystem final : public Component {
 public:
  using Kind = DecorationGrid::Kind;
  using Objects = List<Ref<AgitArrangement>>;

  void Init(const AgitSpaceExpandScript& space);
  const DecorationGrid& Grid() const { return grid_; }
  Vec3 GetWorldPosition(Cell cell) const;
  std::optional<Vec3> PlaceOf(Cell cell) const;  // in the room; none outside the grid

  // Decorations
  void Show(const Objects& objects);  // those that fit, in their order; one that is being moved stays in hand
  void RemoveDeco(DecoItem& item);    // to be moved; Restore puts it back
  void Restore();
  Objects Placed() const;  // their records, without one that is being moved
  DecoItem* At(Vec3 world) const;
  void SetShow(std::optional<Kind> kind);  // marks the taken cells of such decorations
  std::optional<Cell> TryGetPosition(const Node& mark) const;  // the cell that it marks

  // Relics and panels
  void ClearRelic();
  void SetRelic(std::int64_t relic, Cell cell);
  bool RelicAt(Vec3 world) const;
  void SetSide(int floor, bool widest);
  void SetSideOff();

 private:
  struct Entry {
    Handle<DecoItem> item;
    Ref<AgitArrangement> record;
  };
  void Place(const Ref<AgitArrangement>& record);

  DecorationGrid grid_;
  int leftX_ = 0;
  std::vector<Entry> items_;
  std::optional<Entry> taken_;
  std::vector<Handle<RelicSlot>> relics_;
  Handle<Image> sides_[2];
  std::vector<std::pair<Handle<Image>, Cell>> marks_;
};
