#pragma once
// A bag of square slots, in which an item takes several. Items are taken from a list beside it, carried over
// the slots, dropped, and exchanged with one that lies there. Coordinates grow to the right and upwards.
#include "client.hpp"
#include "engine/ui/pointer.hpp"
#include "engine/ui/widgets.hpp"

struct Cells {
  int x = 0, y = 0;
  bool operator==(const Cells&) const = default;
  template <class V> void Fields(V& v) { v("x", x); v("y", y); }
};
struct CellArea { Cells at, size; };

struct ItemClass {
  std::string itemType;                        // its name
  int level = 0, quality = 0;
  Cells size{1, 1};
  template <class V>
  void Fields(V& v) {
    v("itemType", itemType);
    v("level", level);
    v("quality", quality);
    v("size", size);
  }
};

// A pool of objects that are used again.
class ObjectPoolScript final : public Component {
 public:
  Link<Node> prefab{this, "prefab"};
  Node& GetObject();
  void ReturnObject(Node& object);             // one of another pool is destroyed

 private:
  std::vector<Handle<Node>> inactiveInstances_;
};
class PooledObject final : public Component { public: Handle<ObjectPoolScript> pool; };

// An item as an object: in the bag, or under the pointer.
class ItemScript final : public Component, public ClickHandler {
 public:
  static inline Handle<ItemScript> selectedItem;  // the carried one
  ItemClass item;
  void Resize(float slotSize);
  void PickUp();                               // under the pointer, half transparent
  void OnPointerClick(PointerEvent&) override;

 private:
  void Update() override;
};

class SlotScript final : public Component {
 public:
  Link<Label> text{this, "text"};
  Cells gridPos;
  Handle<ItemScript> storedItem;               // what lies here, and from where on
  Cells storedItemStartPos;
  void Paint(Color color) { node().Get<Image>()->color = color; }

 private:
  void Start() override { if (text) text->text = fmt::format("{},{}", gridPos.x, gridPos.y); }
};

class InvenGridManager;

// A quarter of a slot: tells on which side an item of even size lies.
class SlotSectorScript final : public Component, public HoverHandler {
 public:
  Setting<int> QuadNum{this, "QuadNum", 1};    // 2 and 4 to the right, 1 and 2 above
  void OnPointerEnter(PointerEvent&) override;
  void OnPointerExit(PointerEvent&) override;

 private:
  InvenGridManager* Manager() const;
};

class ItemButtonScript;
class ItemListManager;

class InvenGridManager final : public Component {
 public:
  enum class Fit { Free, Swap, Blocked };
  struct Placement { Fit fit = Fit::Blocked; CellArea area, other; };  // the tested slots, those of the item to swap

  Link<Node> dropParent{this, "dropParent"};
  Link<ItemListManager> listManager{this, "listManager"};
  Handle<ItemButtonScript> selectedButton;     // of the list, while its item is carried

  void SetGrid(Cells size, std::vector<Handle<SlotScript>> slots) { gridSize_ = size; slots_ = std::move(slots); }
  void Enter(SlotScript& slot, int quarter);
  void Leave();
  void Release();                              // the pointer's button: drops, exchanges or picks up
  Placement Check(Cells itemSize) const;       // where the pointer is
  void StoreItem(ItemScript& item, Cells at);
  ItemScript& GetItem(SlotScript& slot);       // out of the bag, under the pointer
  void Tint(bool over);                        // shows what would happen

 private:
  void Update() override;
  SlotScript& At(Cells cell) const { return *slots_[std::size_t(cell.y * gridSize_.x + cell.x)]; }
  void Paint(const CellArea& area, Color color);
  template <class F> void Each(const CellArea& area, F visit) const;

  Cells gridSize_;
  std::vector<Handle<SlotScript>> slots_;
  Handle<SlotScript> highlightedSlot_;
  int quarter_ = 1;
  Placement placement_;                        // as it was tinted last
};

// The grid that builds the slots.
class InvenGridScript final : public Component {
 public:
  Link<Node> slotPrefab{this, "slotPrefab"};
  Setting<Cells> gridSize{this, "gridSize"};
  Setting<float> slotSize{this, "slotSize", 50}, edgePadding{this, "edgePadding", 0};

 private:
  void Awake() override;
};

class ItemButtonScript final : public Component {
 public:
  Link<Label> nameText{this, "nameText"}, LvlText{this, "LvlText"}, QualityText{this, "QualityText"};
  Link<Image> iconImage{this, "iconImage"};
  ItemClass item;
  void SetUp(ItemListManager& list, const ItemClass& shown);
  void SetAlpha(float alpha) { node().GetOrAdd<CanvasGroup>().alpha = alpha; }

 private:
  void Start() override;
  Handle<ItemListManager> list_;
};

class ItemListManager final : public Component {
 public:
  Link<ObjectPoolScript> itemButtonPool{this, "itemButtonPool"}, itemEquipPool{this, "itemEquipPool"};
  Link<InvenGridManager> invenManger{this, "invenManger"};
  Setting<std::vector<Ref<Sprite>>> itemIconArr{this, "itemIconArr"};
  Setting<std::vector<ItemClass>> itemList{this, "itemList"};

  Ref<Sprite> IconOf(const ItemClass& item) const;
  void AddButton(const ItemClass& item);
  void RemoveButton(ItemButtonScript& button);  // with its item
  void SpawnStoredItem(ItemButtonScript& button);

 private:
  void Start() override { for (auto& item : itemList.value) AddButton(item); }
  void Update() override;
  void PutBack();                              // what is carried, into the pool
};
