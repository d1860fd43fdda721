/*
 * Builds what stands and hangs in a room and keeps it in step with the grid. Init sets the
 * measures, then Show turns the saved records into items: Place tests each against the grid,
 * creates it and takes its cells. PlaceOf joins cells and positions for all of them. RemoveDeco
 * lifts one item out while the player holds it, and Restore puts it back; in between it lives in
 * taken_, hidden, and its cells are free. Relics, marks and side panels are lists of their own and
 * take no cells.
 */
#include "scenes/house/housing_system.hpp"

#include "core/zelv_setting.hpp"
#include "engine/ui/input.hpp"
#include "engine/world/camera.hpp"
#include "model/lists.hpp"
#include "model/rules/item_numbers.hpp"
#include "scenes/house/house_images.hpp"
#include "state/house/house_catalogue.hpp"
#include "state/items/item_catalogue.hpp"

using namespace HouseWorld;
using Kind = DecorationGrid::Kind;
using enum Defines::AgitDecoType;
constexpr float CellSize = DecorationGrid::CellSize;

Vec3 HouseWorld::Pointer() {
  auto pixel = Input::PointerPosition();
  auto* camera = Camera::Main();
  // The depth is the camera's distance from the plane z = 0: at z = -10 it is 10. Without a main
  // camera the result is the zero vector.
  return camera ? camera->ToWorld({pixel.x, pixel.y, -camera->node().position.z}) : Vec3();
}

// Decorations -----------------------------------------------------------------------------------

void DecoItem::Init(std::int64_t item, const DecorationGrid::Piece& place, Depth depth) {
  itemType = item;
  // Has to be set before the picture is added, since Size and Middle read it.
  piece = place;
  picture_ = &AddPicture(node(), "Picture", depth, {Middle().x, Middle().y, 0}, Size());
  picture_->preserveAspect = true;
  Run(ShowPicture());
}
Vec2 DecoItem::Size() const { return Vec2(float(piece.width), float(piece.height)) * CellSize; }
Vec2 DecoItem::Middle() const { return {(Size().x - CellSize) / 2, float(Up()) * (Size().y - CellSize) / 2}; }
Task<> DecoItem::ShowPicture() {  // a low one stands on the floor all the same, or hangs from the top
  co_await Icons::Show(picture_, HouseImages::Decoration(itemType));
  auto native = picture_->PreferredSize();
  // Without a native width there is no ratio to work with, and the division below would fail.
  if (native.x <= 0) co_return;
  // The height the picture really fills: 200 x 100 pixels in 0.75 x 0.5 give 0.375. Half of the
  // spare 0.125 then shifts it from the middle to the edge it rests on, so it doesn't float in its
  // cells.
  float height = std::min(Size().y, native.y * Size().x / native.x);
  picture_->node().position.y = Middle().y - float(Up()) * (Size().y - height) / 2;
}
void DecoItem::SelectUI() {
  auto color = ZelvSetting::Instance().agitDecoPositiveColor;
  color.a = 0.4f;  // the room shines through
  // One block for each covered cell, a little smaller than the cell so that the grid stays visible
  // between them.
  for (int x = 0; x < piece.width; ++x)
    for (int y = 0; y < piece.height; ++y)
      AddPicture(node(), "Block", Depth::Held, Vec3(float(x), float(Up() * y), 0) * CellSize + Vec3(0, 0, 1),
                 {CellSize * 0.9f, CellSize * 0.9f})
          .color = color;
}

void DecoItem::SetPosition(Vec3 cell) {
  // The depth depends on piece, so a moved piece must be updated before this call. Floor things
  // are at -12, in front of the relics at -11 and of what hangs. On walls each row adds 0.05, so
  // row 6 is at -9.7 and a lower picture covers a higher one.
  float depth = piece.kind == AgitDecoFloor ? -12 : -10 + (piece.kind == AgitDecoWall ? 0.05f * piece.at.y : 0);
  node().position = {cell.x, cell.y, depth};
}
Box DecoItem::Area() const { return {node().WorldPosition().XY() + Middle(), Size()}; }

// Relics ----------------------------------------------------------------------------------------

void RelicSlot::Init(std::int64_t relic) {
  // Numbers below 1 stand for a slot without a relic, which shows just the pedestal and a flatter
  // shadow.
  empty_ = relic < 1;
  float width = Width * CellSize * 0.8f;
  auto& shadow = AddPicture(node(), "Shadow", Depth::Decoration, {0, empty_ ? 0.1f : 0.6f, 1},
                            {width, empty_ ? 0.3f : 1.5f});
  shadow.color = Color(0, 0, 0, 0.25f);
  shadow.corner = 15;
  AddPicture(node(), "Pedestal", Depth::Decoration, {}, {width, 0.3f}).color = Color(0.55f, 0.5f, 0.44f);
  if (empty_) return;
  auto add = [&](const char* name, Vec3 at, Vec2 size) {
    return &AddPicture(node(), name, Depth::Decoration, at, size);
  };
  auto* statue = add("Statue", {0, 0.9f, -0.1f}, {1.1f, 1.5f});
  auto* back = add("Back", {0, 1, -0.2f}, {0.8f, 0.8f});
  auto* icon = add("Relic", {0, 1, -0.3f}, {0.7f, 0.7f});
  auto* pattern = add("Pattern", {0, 1, -0.4f}, {0.4f, 0.4f});
  Run(ShowRelic(relic, statue, back, icon, pattern));
}
Task<> RelicSlot::ShowRelic(std::int64_t relic, Handle<Image> statue, Handle<Image> back, Handle<Image> icon,
                            Handle<Image> pattern) {
  auto row = DataManager::GetItemInfoScriptData(relic);
  if (!row) co_return;
  // The glow needs no loading, so it is there before the pictures arrive one after the other.
  AddGlow(row->rarity);
  int kind = DataManager::GetRelicSlotType(relic);
  const char* letter = kind == 3 ? "c" : kind == 2 ? "b" : "a";
  co_await Icons::Show(statue, Icons::Named("ui/agit/relicslot", "agit_relic_Statue_{}_{}", letter, int(row->rarity)));
  co_await Icons::Show(back, Icons::Named("ui/scene/agit", "agit_relic_gradebx_{}", int(row->rarity)));
  co_await Icons::LoadResourceIconRelicAsync(icon, pattern, relic);
}
void RelicSlot::AddGlow(Defines::ItemRarity rarity) {
  static const std::map<Defines::ItemRarity, Color> colors{{Defines::ItemRarity::Rare, {0.35f, 0.6f, 1, 0.25f}},
                                                           {Defines::ItemRarity::Hero, {0.7f, 0.45f, 1, 0.25f}},
                                                           {Defines::ItemRarity::Legend, {1, 0.75f, 0.3f, 0.25f}}};
  auto color = colors.find(rarity);
  // Rarities outside the table get no glow.
  if (color == colors.end()) return;
  auto& glow = AddPicture(node(), "Glow", Depth::Decoration, {0, 0.95f, 0.1f}, {1.5f, 1.9f});
  glow.color = color->second;
  glow.corner = 70;
}
Box RelicSlot::Area() const {
  auto at = node().WorldPosition().XY();
  // An empty slot answers only around its pedestal; a filled one from 0.3 below its node to 1.7
  // above, so that the statue can be touched too.
  return empty_ ? Box{at, {Width * CellSize, 0.6f}} : Box{at + Vec2(0, 0.7f), {Width * CellSize, 2}};
}

void HousingSystem::ClearRelic() {
  for (auto& relic : std::exchange(relics_, {})) relic->node().Destroy();
}
void HousingSystem::SetRelic(std::int64_t relic, Cell cell) {
  auto& slot = node().AddChild("Relic").Add<RelicSlot>();
  // The cell is the leftmost one of the slot, so the node moves right by half of the other cells.
  // For a cell outside the grid it stays at the origin of the room.
  if (auto at = PlaceOf(cell)) slot.node().position = {at->x + CellSize / 2 * (RelicSlot::Width - 1), at->y, -11};
  slot.Init(relic);
  relics_.push_back(&slot);
}
bool HousingSystem::RelicAt(Vec3 world) const {
  return std::any_of(relics_.begin(), relics_.end(), [&](auto& slot) { return slot && slot->Area().Holds(world); });
}

// The room --------------------------------------------------------------------------------------

void HousingSystem::Init(const AgitSpaceExpandScript& space) {
  // The marks belong to cells of the old grid, so they go before it is replaced. The items stay
  // until Show, which has to follow to fill the new grid.
  SetShow({});
  grid_ = DecorationGrid(space.width, space.height);
  leftX_ = space.leftX;
}
// Gives the middle of a cell, relative to this node. Columns count from leftX_, rows are centred
// on the node: with leftX_ = -16 and 9 rows, cell {0, 0} lies at 0.25 * -15.5 = -3.875 and 0.25 *
// (0 - 4) = -1. Cells outside give nothing, so only a tested cell may be dereferenced.
std::optional<Vec3> HousingSystem::PlaceOf(Cell cell) const {
  if (cell.x < 0 || cell.y < 0 || cell.x >= grid_.Width() || cell.y >= grid_.Height()) return {};
  return Vec3{CellSize * (float(leftX_ + cell.x) + 0.5f),
              CellSize * (float(cell.y) - float(grid_.Height() - 1) / 2), 0};
}
Vec3 HousingSystem::GetWorldPosition(Cell cell) const {
  auto at = PlaceOf(cell);
  // A cell outside gives the zero vector, which can't be told from a real position.
  return at ? node().ToWorld(*at) : Vec3();
}

void HousingSystem::Show(const Objects& objects) {
  for (auto& entry : std::exchange(items_, {})) entry.item->node().Destroy();
  // The record outlives the item, so that the held decoration can be found again among the new
  // ones.
  auto held = taken_ ? taken_->record : nullptr;
  if (taken_) taken_->item->node().Destroy();
  taken_.reset();
  grid_ = DecorationGrid(grid_.Width(), grid_.Height());
  for (auto& object : objects)
    if (object->agitObjectType == Defines::AgitObjectType::Decoration) Place(object);
  if (!held) return;
  // The same decoration can stand in several places, so the position has to match too. If it is
  // found, it is lifted out again, or the preview would collide with its own old cells.
  auto stands = std::ranges::find_if(items_, [&](auto& entry) {
    return entry.record->objectUID == held->objectUID && entry.record->startLBX == held->startLBX &&
           entry.record->startLBY == held->startLBY;
  });
  if (stands != items_.end()) RemoveDeco(*stands->item);
}
void HousingSystem::Place(const Ref<AgitArrangement>& record) {
  auto kind = ExtendedHelper::GetItemDecoType(record->objectUID);
  auto row = Tables().AgitDecoInfo.Find(&AgitDecoInfoScript::itemType, record->objectUID);
  // An ambience has no place in the grid, and without a row the size is unknown.
  if (kind == AgitDecoAmbience || !row) return;
  if (int(kind) > int(AgitDecoFloor)) kind = AgitDecoCeiling;
  DecorationGrid::Piece piece{{record->startLBX, record->startLBY}, kind, row->decoWidth, row->decoHeight};
  // Records are placed in their order, so of two that overlap the first one wins; the other gets
  // no item and is missing from Placed.
  if (!grid_.Fits(piece)) return;
  auto& item = node().AddChild("Decoration").Add<DecoItem>();
  item.Init(record->objectUID, piece, Depth::Decoration);
  item.SetPosition(*PlaceOf(piece.at));
  grid_.Take(piece);
  items_.push_back({&item, record});
}
// What is lifted out isn't in this list until Restore.
HousingSystem::Objects HousingSystem::Placed() const {
  auto all = Objects::Empty();
  for (auto& entry : items_) all.push_back(entry.record);
  return all;
}
DecoItem* HousingSystem::At(Vec3 world) const {
  for (auto& entry : items_)
    if (entry.item && entry.item->Area().Holds(world)) return entry.item.get();
  return nullptr;
}

void HousingSystem::RemoveDeco(DecoItem& item) {
  auto found = std::find_if(items_.begin(), items_.end(), [&](auto& entry) { return entry.item.get() == &item; });
  if (found == items_.end()) return;
  Restore();
  grid_.Leave(item.piece);
  // Hidden, not destroyed, because Restore shows the same node again and takes the same cells.
  item.node().SetActive(false);
  taken_ = *found;
  items_.erase(found);
}
void HousingSystem::Restore() {
  if (!taken_) return;
  taken_->item->node().SetActive(true);
  grid_.Take(taken_->item->piece);
  items_.push_back(*taken_);
  taken_.reset();
}

void HousingSystem::SetShow(std::optional<Kind> kind) {
  // The marks are a picture of the grid at this moment. They don't follow later changes, so the
  // caller has to ask again after one.
  for (auto& [mark, cell] : std::exchange(marks_, {})) mark->node().Destroy();
  if (!kind) return;
  for (int x = 0; x < grid_.Width(); ++x)
    for (int y = 0; y < grid_.Height(); ++y) {
      Cell cell{x, y};
      // Only taken cells in rows of this kind are marked; for the floor that is row 0, however
      // high the things on it are.
      if (!grid_.Belongs(cell, *kind) || !grid_.Taken(cell)) continue;
      auto at = *PlaceOf(cell);
      // At -13 the marks lie in front of the floor things at -12.
      auto& mark = AddPicture(node(), "Taken", Depth::Held, {at.x, at.y, -13}, {CellSize * 0.9f, CellSize * 0.9f});
      mark.color = ZelvSetting::Instance().agitDecoNegetiveColor;
      marks_.emplace_back(&mark, cell);
    }
}
// Finds the cell by the identity of the node; a node that is no mark gives nothing.
std::optional<Cell> HousingSystem::TryGetPosition(const Node& mark) const {
  for (auto& [image, cell] : marks_)
    if (image && &image->node() == &mark) return cell;
  return {};
}

// The panels at both ends, which only the first look of the house has.
void HousingSystem::SetSide(int floor, bool widest) {
  // A grid without columns has no cell {0, 0}, so PlaceOf below would have no value to
  // dereference.
  if (floor < 2 || HouseImages::Skin() > 0 || !grid_.Width()) return;
  float height = CellSize * float(grid_.Height());
  for (int right : {0, 1}) {
    auto at = *PlaceOf({right ? grid_.Width() - 1 : 0, 0});
    // In the widest room the panels move one cell outwards.
    if (widest) at.x += right ? CellSize : -CellSize;
    // A panel is created once and then reused: SetSideOff only hides it, and a later call shows it
    // with the picture of the new floor.
    if (!sides_[right]) sides_[right] = &AddPicture(node(), "Side", Depth::Wall, {}, {2 * CellSize, height});
    auto& side = *sides_[right];
    side.node().SetActive(true);
    side.node().position = {at.x + CellSize / 2, at.y + (height - CellSize) / 2, -12.1f};
    Run(Icons::Show(&side, HouseImages::Side(floor)));
  }
}
void HousingSystem::SetSideOff() {
  for (auto& side : sides_)
    if (side) side->node().SetActive(false);
}
