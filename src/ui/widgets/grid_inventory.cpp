/*
 * Runs a bag of slots and the list that feeds it, tied together by the one carried item in
 * ItemScript::selectedItem. A press on a list button takes an object from a pool and puts it under
 * the pointer; slot quarters report where it hovers, and the grid manager tints the slots it would
 * take. Letting go stores it, exchanges it or leaves it in hand. The manager's selectedButton is
 * set only while the carried item still has its entry in the list, which decides whether dropping
 * it removes an entry and how it can be put back. The slots must be built before the manager can
 * test a place.
 */
#include "ui/widgets/grid_inventory.hpp"

#include "engine/ui/input.hpp"

static const Registered<ObjectPoolScript> objectPoolScript("ObjectPoolScript");
static const Registered<PooledObject> pooledObject("PooledObject");
static const Registered<ItemScript> itemScript("ItemScript");
static const Registered<SlotScript> slotScript("SlotScript");
static const Registered<SlotSectorScript> slotSectorScript("SlotSectorScript");
static const Registered<InvenGridManager> invenGridManager("InvenGridManager");
static const Registered<InvenGridScript> invenGridScript("InvenGridScript");
static const Registered<ItemButtonScript> itemButtonScript("ItemButtonScript");
static const Registered<ItemListManager> itemListManager("ItemListManager");

static Color Bytes(int r, int g, int b) { return {float(r) / 255, float(g) / 255, float(b) / 255, 1}; }
static const Color White = Bytes(255, 255, 255), Blue = Bytes(192, 192, 255), Green = Bytes(128, 255, 128),
                   Yellow = Bytes(255, 255, 64), Red = Bytes(255, 128, 128);

// The pool --------------------------------------------------------------------------------------

Node& ObjectPoolScript::GetObject() {
  Handle<Node> object;
  if (inactiveInstances_.empty()) {
    object = &prefab->Copy();
    // The mark lets ReturnObject tell its own objects from others, which it destroys.
    object->GetOrAdd<PooledObject>().pool = this;
  } else {
    object = inactiveInstances_.back();
    inactiveInstances_.pop_back();
  }
  object->SetParent(nullptr);
  object->SetActive(true);
  return *object;
}
void ObjectPoolScript::ReturnObject(Node& object) {
  auto* mark = object.Get<PooledObject>();
  if (!mark || mark->pool.get() != this) return object.Destroy();
  object.SetParent(&node());
  object.SetActive(false);
  inactiveInstances_.push_back(&object);
}

// Items -----------------------------------------------------------------------------------------

void ItemScript::Resize(float slotSize) {
  // An item of 2 by 3 cells with slots of 50 becomes 100 by 150.
  node().GetOrAdd<RectTransform>().SetSize({slotSize * float(item.size.x), slotSize * float(item.size.y)});
}
void ItemScript::PickUp() {
  auto& group = node().GetOrAdd<CanvasGroup>();
  group.alpha = 0.5f;
  // Lets the pointer reach the slots beneath the item. StoreItem doesn't turn this back on, so an
  // item in the bag is picked up through Release, not by a click on itself.
  group.blocksTouches = false;
  node().SetParent(Scene::FindNode("DragParent"));
  // The middle is held at the pointer; StoreItem changes the pivot back to the lower left corner.
  node().GetOrAdd<RectTransform>().SetPivot({0.5f, 0.5f});
  selectedItem = this;
}
void ItemScript::OnPointerClick(PointerEvent&) { PickUp(); }
void ItemScript::Update() {
  // Each item runs this, but only the carried one follows the pointer.
  if (selectedItem.get() != this) return;
  auto pointer = Input::PointerPosition();
  node().SetWorldPosition({pointer.x, pointer.y, 0});
}

// The bag ---------------------------------------------------------------------------------------

void InvenGridScript::Awake() {
  // With a padding of 5 and slots of 50, cell 2 starts at 105, and a panel three cells wide
  // measures 155 + 5 = 160.
  auto at = [this](int cell) { return edgePadding + slotSize * float(cell); };
  auto& panel = node().GetOrAdd<RectTransform>();
  panel.SetSize({at(gridSize->x) + edgePadding, at(gridSize->y) + edgePadding});
  node().scale = {1, 1, 1};
  std::vector<Handle<SlotScript>> slots;
  // Row by row from the bottom: At relies on this order when it computes y * width + x.
  for (int y = 0; y < gridSize->y; ++y)
    for (int x = 0; x < gridSize->x; ++x) {
      auto& slot = slotPrefab->Copy(&node());
      slot.name = fmt::format("slot[{},{}]", x, y);
      slot.scale = {1, 1, 1};
      slot.SetActive(true);
      auto& rect = slot.GetOrAdd<RectTransform>();
      // With the pivot in the lower left corner, a slot's position is also where an item that
      // starts there has to be put.
      rect.SetPivot({0, 0});
      rect.Place({0, 0}, {at(x), at(y)}, {slotSize, slotSize});
      auto& script = slot.GetOrAdd<SlotScript>();
      script.gridPos = {x, y};
      slots.push_back(&script);
    }
  node().GetOrAdd<InvenGridManager>().SetGrid(gridSize, std::move(slots));
}

InvenGridManager* SlotSectorScript::Manager() const { return node().GetInParents<InvenGridManager>(); }
void SlotSectorScript::OnPointerEnter(PointerEvent&) { Manager()->Enter(*node().GetInParents<SlotScript>(), QuadNum); }
void SlotSectorScript::OnPointerExit(PointerEvent&) { Manager()->Leave(); }

template <class F>
void InvenGridManager::Each(const CellArea& area, F visit) const {
  for (int y = 0; y < area.size.y; ++y)
    for (int x = 0; x < area.size.x; ++x) visit(At({area.at.x + x, area.at.y + y}));
}
void InvenGridManager::Paint(const CellArea& area, Color color) {
  Each(area, [color](SlotScript& slot) { slot.Paint(color); });
}

// Needs a slot that is taken. Every slot under an item holds the same start, so any of them yields
// the whole area.
static CellArea AreaOf(const SlotScript& slot) { return {slot.storedItemStartPos, slot.storedItem->item.size}; }

// Needs a highlighted slot. Finds the cells that the item would cover around it and whether they
// are free, hold one item to exchange, or rule out a drop.
InvenGridManager::Placement InvenGridManager::Check(Cells size) const {
  bool right = quarter_ % 2 == 0, above = quarter_ <= 2;
  // An odd size is centred on the slot; an even one leans to the side of the pointer. At x = 4, a
  // width of 2 covers 4 and 5 from a right quarter, but 3 and 4 from a left one.
  Cells start{highlightedSlot_->gridPos.x - size.x / 2 + (size.x % 2 == 0 && right),
              highlightedSlot_->gridPos.y - size.y / 2 + (size.y % 2 == 0 && above)};
  // Cut to the grid, so that Tint can colour the part that is inside even when the item sticks
  // out.
  Cells from{std::max(start.x, 0), std::max(start.y, 0)};
  Cells to{std::min(start.x + size.x, gridSize_.x), std::min(start.y + size.y, gridSize_.y)};
  Placement found{Fit::Free, {from, {to.x - from.x, to.y - from.y}}, {}};
  if (found.area.size != size) {
    found.fit = Fit::Blocked;                  // over the edge
    return found;
  }
  Handle<ItemScript> other;
  Each(found.area, [&](SlotScript& slot) {
    // Once blocked it stays blocked, whatever the remaining slots hold.
    if (!slot.storedItem || found.fit == Fit::Blocked) return;
    // Meeting the same item in several slots is still an exchange; a second, different item
    // blocks, as only one can be taken in hand.
    found.fit = !other || other.get() == slot.storedItem.get() ? Fit::Swap : Fit::Blocked;
    other = slot.storedItem;
    found.other = AreaOf(slot);
  });
  return found;
}

void InvenGridManager::Tint(bool over) {
  auto& carried = ItemScript::selectedItem;
  // Only tinting tests anew. Clearing uses the saved placement, so it whitens the same slots that
  // were coloured before.
  if (over) placement_ = Check(carried->item.size);
  // The item to exchange comes first, so that the target area is painted over it where the two
  // overlap.
  if (placement_.fit == Fit::Swap) Paint(placement_.other, over ? Yellow : White);
  Paint(placement_.area, !over ? White : placement_.fit == Fit::Blocked ? Red : Green);
}
void InvenGridManager::Enter(SlotScript& slot, int quarter) {
  highlightedSlot_ = &slot;
  quarter_ = quarter;
  if (ItemScript::selectedItem) Tint(true);
  else if (slot.storedItem) Paint(AreaOf(slot), Blue);
}
void InvenGridManager::Leave() {
  auto slot = std::exchange(highlightedSlot_, nullptr);
  if (ItemScript::selectedItem) Tint(false);
  else if (slot && slot->storedItem) Paint(AreaOf(*slot), White);
}

// The caller must have tested the area and emptied it, since whatever the slots hold is
// overwritten.
void InvenGridManager::StoreItem(ItemScript& item, Cells at) {
  Each({at, item.item.size}, [&](SlotScript& slot) {
    slot.storedItem = &item;
    slot.storedItemStartPos = at;
    slot.Paint(White);
  });
  item.node().SetParent(dropParent.get());
  item.node().GetOrAdd<RectTransform>().SetPivot({0, 0});
  item.node().SetWorldPosition(At(at).node().WorldPosition());
  item.node().GetOrAdd<CanvasGroup>().alpha = 0.75f;
}
ItemScript& InvenGridManager::GetItem(SlotScript& slot) {
  // Kept aside because the loop below also clears the slot that was passed in.
  auto item = slot.storedItem;
  Each(AreaOf(slot), [](SlotScript& covered) { covered.storedItem = nullptr, covered.storedItemStartPos = {}; });
  item->PickUp();
  return *item;
}

void InvenGridManager::Release() {
  if (!highlightedSlot_) return;
  // A copy and not a reference: GetItem makes the exchanged item the selected one, and the old one
  // is still needed after that.
  auto carried = ItemScript::selectedItem;
  if (!carried) {
    if (!highlightedSlot_->storedItem) return;
    Paint(AreaOf(*highlightedSlot_), White);
    GetItem(*highlightedSlot_);
    // The item is now in hand and hovers over the slots it has just left, so they show a possible
    // drop.
    return Tint(true);
  }
  // Tested again because the tint may be older than the item now in hand.
  placement_ = Check(carried->item.size);
  if (placement_.fit == Fit::Blocked) return;
  auto [fit, area, other] = placement_;
  if (fit == Fit::Swap) {
    // The lying item must leave first: its slots are cleared as a whole, which would otherwise
    // wipe the new item from those they share.
    GetItem(At(other.at));
    StoreItem(*carried, area.at);
    Paint(other, White);
    // Shows at once where the item just taken up would fit; it stays in hand until the next
    // release.
    Tint(true);
  } else {
    ItemScript::selectedItem = nullptr;
    StoreItem(*carried, area.at);
    Paint(area, Blue);
  }
  // The dropped item loses its entry in the list only now. After an exchange, the item in hand
  // therefore counts as one from the bag.
  if (auto button = std::exchange(selectedButton, nullptr)) listManager->RemoveButton(*button);
}
void InvenGridManager::Update() { if (Input::PointerUp()) Release(); }

// The list --------------------------------------------------------------------------------------

void ItemButtonScript::SetUp(ItemListManager& list, const ItemClass& shown) {
  static constexpr const char* qualities[] = {"Broken", "Normal", "Modded", "Rare"};
  list_ = &list;
  item = shown;
  nameText->text = item.itemType;
  LvlText->text = fmt::format("Lvl: {}", item.level);
  // The unsigned cast turns a negative quality into a large number, so one check covers both ends.
  QualityText->text = unsigned(item.quality) < std::size(qualities) ? qualities[item.quality] : "";
  iconImage->sprite = list.IconOf(item);
  if (auto* parent = list.node().Parent() ? list.node().Parent()->Get<RectTransform>() : nullptr)
    node().GetOrAdd<LayoutElement>().preferredHeight = parent->Width() * 0.25f;
}
void ItemButtonScript::Start() {
  // Subscribed here and not in SetUp, which runs again each time the pool hands the button out.
  node().GetOrAdd<Button>().clicked.Subscribe(this, [this] { if (list_) list_->SpawnStoredItem(*this); });
}

Ref<Sprite> ItemListManager::IconOf(const ItemClass& item) const {
  static constexpr std::string_view names[] = {"",       "Spear",       "Armor", "Boots", "Belt",
                                               "Dagger", "Great Sword", "Mace",  "Axe",   "Ring"};
  // The place in the table is also the icon's index: Mace takes icon 7. An unknown name falls back
  // to 0, and an index beyond the icons gives no picture.
  auto found = std::size_t(std::ranges::find(names, item.itemType) - names);
  auto index = found < std::size(names) ? found : 0;
  return index < itemIconArr->size() ? itemIconArr.value[index] : nullptr;
}
void ItemListManager::AddButton(const ItemClass& item) {
  auto& button = itemButtonPool->GetObject();
  button.SetParent(&node());
  button.scale = {1, 1, 1};
  button.Get<ItemButtonScript>()->SetUp(*this, item);
}
void ItemListManager::RemoveButton(ItemButtonScript& button) {
  // The button goes back to the pool, and without this its next use would begin half transparent.
  button.SetAlpha(1);
  auto& items = itemList.value;
  // Entries are matched by value, from the end. Equal ones are interchangeable, so it doesn't
  // matter which of them goes.
  for (auto i = items.size(); i-- > 0;)
    if (items[i].itemType == button.item.itemType && items[i].level == button.item.level &&
        items[i].quality == button.item.quality && items[i].size == button.item.size) {
      items.erase(items.begin() + std::ptrdiff_t(i));
      break;
    }
  itemButtonPool->ReturnObject(button.node());
}
// Ends carrying without touching itemList: an item from the list still has its entry, while one
// from the bag must be added before this is called.
void ItemListManager::PutBack() {
  if (auto button = std::exchange(invenManger->selectedButton, nullptr)) button->SetAlpha(1);
  if (auto carried = std::exchange(ItemScript::selectedItem, nullptr)) itemEquipPool->ReturnObject(carried->node());
}
void ItemListManager::SpawnStoredItem(ItemButtonScript& button) {
  PutBack();
  auto& object = itemEquipPool->GetObject();
  auto& item = object.GetOrAdd<ItemScript>();
  item.item = button.item;
  object.GetOrAdd<Image>().sprite = IconOf(button.item);
  item.PickUp();
  object.scale = {1, 1, 1};
  if (auto* panel = Scene::FindNode("InvenPanel")) item.Resize(panel->Get<InvenGridScript>()->slotSize);
  // Set after PutBack, which clears it along with the item carried before.
  invenManger->selectedButton = &button;
  button.SetAlpha(0.5f);
}
void ItemListManager::Update() {
  auto& carried = ItemScript::selectedItem;
  if (!carried) return;
  bool fromList = bool(invenManger->selectedButton);
  // An item from the bag, pressed to the right of the list's position, becomes a new entry.
  if (Input::PointerDown(0) && !fromList && Input::PointerPosition().x > node().WorldPosition().x) {
    // Both uses of the item come before PutBack, because carried refers to selectedItem itself and
    // is empty afterwards.
    itemList.value.push_back(carried->item);
    AddButton(carried->item);
    PutBack();
  } else if (Input::PointerDown(1) && fromList) {
    // Whitens the tinted slots while the item is still in hand; once it is gone, Leave would no
    // longer clear them.
    invenManger->Tint(false);
    PutBack();
  }
}
