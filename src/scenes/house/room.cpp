/*
 * Builds one floor of the house and keeps it in step with the data of the house that is shown.
 * Init makes the grid and the walls and, if the floor is open, fills them; after that, answers
 * from the server redraw what differs. The player's changes go the other way: each builds a full
 * list of the floor's objects from listArrangement, the list last shown, and Save sends it. Widen
 * goes further and shows the shifted decorations before the answer is there.
 */
#include "scenes/house/room.hpp"

#include "core/game_server_events.hpp"
#include "model/lists.hpp"
#include "model/operations.hpp"
#include "model/rules/item_numbers.hpp"
#include "scenes/house/agit_scene.hpp"
#include "state/house/agit.hpp"
#include "state/house/house_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/user_info.hpp"

using Defines::AgitObjectType, Defines::ItemType;
constexpr float FloorLine = -2;  // where feet stand

static ShownHouse& Shown() { return AgitSceneInit::Shown(); }
// People and ambience decorations are free. AddDeco takes them from the list instead of from the
// grid, and Widen leaves their cells as they are.
static bool IsFree(const AgitArrangement& object) {  // not on the grid
  return object.agitObjectType != AgitObjectType::Decoration ||
         ExtendedHelper::GetItemDecoType(object.objectUID) == Defines::AgitDecoType::AgitDecoAmbience;
}

void AgitRoom::Init(int floor) {
  roomFloor = floor;
  housingSystem = &node().AddChild("Grid").Add<HousingSystem>();
  walls = &node().AddChild("Walls").Add<RoomWalls>();
  walls->Init(floor);
  currentRoomSpace = DataManager::GetAgitSpaceExpandScript(Shown().agitData->agitLevel, floor);
  walls->Lock(CheckLock());
  // A closed floor has no currentRoomSpace, which the calls below read. Its grid is first set up
  // by Widen, when a new level opens the floor.
  if (CheckLock()) return;
  housingSystem->Init(*currentRoomSpace);
  Reload();
  UpdateRelic();
  UpdateSides();
}

void AgitRoom::Start() {
  auto& events = Managers::Server().Events();
  ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] {  // any answer may take back what was lent
    if (!std::ranges::equal(ObjectsHere(), listArrangement)) Reload();
  });
  events.OnAgitLevelUpAck.Subscribe(this, [this] { Run(Widen()); });
  GameServerEvents::OnSignUserAck.Subscribe(this, [this] { UpdateRelic(); });
  auto relics = [this](auto&&) { UpdateRelic(); };
  events.OnMountAgitRelicAck.Subscribe(this, relics);
  events.OnReleseAgitRelicAck.Subscribe(this, relics);
  state.Watch(this, [this](State now) {
    if (now == State::DECO_TEST) return;
    housingSystem->SetShow({});
    LetGo();
  });
}

AgitRoom::Objects AgitRoom::ObjectsHere() const {
  return FindAll(Shown().agitArrangements, [this](auto& object) {
    return object.agitFloor == roomFloor && object.agitObjectType != AgitObjectType::None;
  });
}
void AgitRoom::Reload() {
  if (CheckLock()) return;
  // Comes first, for UpdateFigures reads this list and not the house's data.
  listArrangement = ObjectsHere();
  UpdateFigures(AgitObjectType::Unit);
  UpdateFigures(AgitObjectType::Citizen);
  housingSystem->Show(listArrangement);
  arranged.Fire();
}

std::pair<float, float> AgitRoom::RoomCurrentWidth() const {
  // A closed floor is as wide as the middle wall piece of RoomWalls, from -4 to 4.
  if (CheckLock()) return {-4, 4};
  float left = DecorationGrid::CellSize * float(currentRoomSpace->leftX);
  return {left, left + DecorationGrid::CellSize * float(currentRoomSpace->width)};
}

// Who lives here --------------------------------------------------------------------------------

static int IdOf(const AgitArrangement& object) {
  return object.agitObjectType == AgitObjectType::Unit ? ExtendedHelper::GetItemType2ID(object.objectUID)
                                                       : ExtendedHelper::GetItemType3ID(object.objectUID);
}

// Compares by id, so a figure that stays keeps its node and its place. Those without a record are
// destroyed, and a second record with the same id gets no second figure.
void AgitRoom::UpdateFigures(AgitObjectType type) {
  bool isCitizen = type == AgitObjectType::Citizen;
  auto& figures = isCitizen ? listAgitCitizen : listAgitUnit;
  auto here = FindAll(listArrangement, &AgitArrangement::agitObjectType, type);
  std::erase_if(figures, [&](auto& figure) {
    bool stays = Has(here, [&](auto& object) { return IdOf(object) == figure->unitid; });
    if (!stays) figure->node().Destroy();
    return !stays;
  });
  for (auto& object : here) {
    int id = IdOf(*object);
    if (std::any_of(figures.begin(), figures.end(), [=](auto& figure) { return figure->unitid == id; })) continue;
    auto& figure = AddFigure(id, isCitizen);
    float place = float(figures.size());
    // Each newcomer stands a little apart from the last in all three directions. With two units
    // here, place is 2 and the third stands at x 1, y -1.96, z 0.2; a citizen would have z 1.2.
    figure.node().position = {place - 1, FloorLine + 0.02f * place, (isCitizen ? 1 : 0) + 0.1f * place};
    figures.push_back(&figure);
  }
}
AgitUnit& AgitRoom::AddFigure(int id, bool isCitizen) {
  auto& one = node().AddChild(isCitizen ? "Citizen" : "Unit");
  auto& body = one.Add<AgitUnit>();
  body.Init(id, *this, isCitizen);
  auto& dweller = isCitizen ? static_cast<HouseDweller&>(one.Add<AgitCitizenAI>()) : one.Add<AgitUnitAI>();
  dweller.Init(body);
  return body;
}

void AgitRoom::UpdateRelic() {
  if (roomFloor != 1 || CheckLock()) return;
  // Pedestals are set anew each time, so the old ones must go first or they would pile up.
  housingSystem->ClearRelic();
  auto open = DataManager::GetAgitSlotInfo(Shown().agitData->agitLevel);
  int rows = open ? open->slot : 0, wide = RelicSlot::Width + 1;
  for (int i = 0; i < std::min(int(Shown().agitRelic.size()), 3 * rows); ++i) {
    auto item = ZKUserInfo::GetItemInfo(Shown().agitRelic[std::size_t(i)]->itemUID);
    // Centres the full row of 3 * rows pedestals, even if fewer are set. With one row and a width
    // of 40, wide is 7 and the columns are 20 - 10 = 10, then 17 and 24. A relic whose item isn't
    // found leaves its pedestal empty.
    housingSystem->SetRelic(item ? item->ItemType : 0,
                            {currentRoomSpace->width / 2 + i * wide - rows * wide * 3 / 2, 0});
  }
  arranged.Fire();
}
// Needs an open floor. The third has its panel at any width, the second once it has reached the
// largest spaceExpand in the table, and the others have none.
void AgitRoom::UpdateSides() {
  int most = 0;
  for (auto& row : Tables().AgitSpaceExpand) most = std::max(most, row->spaceExpand);
  bool widest = currentRoomSpace->spaceExpand == most;
  if (roomFloor == 3 || (roomFloor == 2 && widest)) housingSystem->SetSide(roomFloor, widest);
  else housingSystem->SetSideOff();
}

// Changes ---------------------------------------------------------------------------------------

Task<bool> AgitRoom::Save(Objects objects) {
  // Each request holds the whole floor, so a second one sent before the first is answered could
  // undo it.
  if (!Shown().CheckMyAgit() || Saving()) co_return false;
  auto answer = co_await saving_.Send(ArrangeDecoAgitDataReq(roomFloor, objects));
  if (answer == Errors::E_Client_ConnectFailedServer) co_return true;  // it may be done: he sees it when he is back
  if (answer != Errors::S_OK) co_return false;
  if (objects.empty()) {  // the answer may name no floor then
    RemoveAll(ZKUserInfo::my.agitData->agitArrangements, &AgitArrangement::agitFloor, roomFloor);
    AgitSceneInit::Refresh();
    Reload();
  }
  co_return true;
}

static Ref<AgitArrangement> NewObject(int floor, AgitObjectType type, std::int64_t what, Cell at = {}) {
  auto object = New<AgitArrangement>();
  object->AccountID = ZKUserInfo::my.accountInfo->AccountID;
  object->agitFloor = floor;
  object->agitObjectType = type;
  object->objectUID = what;
  object->startLBX = at.x;
  object->startLBY = at.y;
  return object;
}
Task<bool> AgitRoom::AddDeco(Ref<AgitDecoInfoScript> item, Cell cell) {
  // Decorations come from the grid because Placed leaves out the one in hand. One that is being
  // moved is thus sent with its new cell and not with the old one as well.
  auto objects = FindAll(listArrangement, IsFree);
  for (auto& placed : housingSystem->Placed()) objects.push_back(placed);
  objects.push_back(NewObject(roomFloor, AgitObjectType::Decoration, item->itemType, cell));
  co_return co_await Save(objects);
}
Task<bool> AgitRoom::RemoveDeco(std::int64_t itemType, Cell cell) {
  co_return co_await Save(FindAll(listArrangement, [=](auto& object) {
    return object.objectUID != itemType || object.startLBX != cell.x || object.startLBY != cell.y;
  }));
}

// Works as a switch: `who` moves out if it is in the list and moves in otherwise, and `instead`
// leaves in both cases. With A and B here, asking for C instead of B sends A and C; asking for A
// instead of 0 sends B alone.
Task<bool> AgitRoom::Change(AgitObjectType type, std::int64_t who, std::int64_t instead) {
  bool livesHere = Has(listArrangement, &AgitArrangement::objectUID, who);
  auto objects = FindAll(
      listArrangement, [=](auto& object) { return object.objectUID != who && object.objectUID != instead; });
  if (!livesHere) objects.push_back(NewObject(roomFloor, type, who));
  co_return co_await Save(objects);
}
Task<bool> AgitRoom::ChangeRoomUnit(int unit, int instead) {
  // The id is the second part of a unit's number but the third of a citizen's, as IdOf reads them
  // back. An id of 0 or less gives 0, for nobody.
  auto number = [](int id) { return id > 0 ? ExtendedHelper::GetItemTypeNum(ItemType::Unit, id) : 0; };
  co_return co_await Change(AgitObjectType::Unit, number(unit), number(instead));
}
Task<bool> AgitRoom::ChangeRoomCitizen(int citizen, int instead) {
  auto number = [](int id) { return id > 0 ? ExtendedHelper::GetItemTypeNum(ItemType::Citizen, 0, id) : 0; };
  co_return co_await Change(AgitObjectType::Citizen, number(citizen), number(instead));
}

// The house has a new level. A room that grew to the left counts its columns from farther away.
Task<> AgitRoom::Widen() {
  if (Saving()) co_await Until([this] { return !Saving(); });  // or the last level's columns could be sent after these
  if (!Shown().CheckMyAgit()) co_return;
  // Read after the wait, so that a level gained in the meantime counts too.
  auto wider = DataManager::GetAgitSpaceExpandScript(Shown().agitData->agitLevel, roomFloor);
  if (wider && (!currentRoomSpace || wider->spaceExpand > currentRoomSpace->spaceExpand)) {
    // If leftX goes from -10 to -16, shift is 6: a decoration in column 3 moves to column 9 and
    // stays at -7 cells from the middle. A floor that was closed has nothing to shift.
    int shift = currentRoomSpace ? currentRoomSpace->leftX - wider->leftX : 0;
    currentRoomSpace = wider;
    walls->Lock(false);
    walls->Open(wider->spaceExpand, 0);
    housingSystem->Init(*wider);
    auto moved = Objects::Empty();
    bool any = false;
    for (auto& object : ObjectsHere()) {
      // The records belong to the house's data, so the new columns are written into copies.
      moved.push_back(CopyInstance(*object));
      if (IsFree(*object) || shift <= 0) continue;
      moved.back()->startLBX += shift;
      any = true;
    }
    // Must come before Show below, as it draws the decorations in their old columns. Setting
    // moving_ then keeps Saving() true, which holds back other changes until the request is over.
    Reload();
    if (any) {
      moving_ = AskUntilAnswered(ArrangeDecoAgitDataReq(roomFloor, moved));
      housingSystem->Show(moved);            // they don't jump until the answer comes
    }
    UpdateSides();
  }
  UpdateRelic();
}
