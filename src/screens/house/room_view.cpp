// A room from near: who lives there, and who may move in.
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "model/lists.hpp"
#include "model/popups/house.hpp"
#include "model/rules/item_numbers.hpp"
#include "scenes/house/agit_scene.hpp"
#include "screens/house/citizens.hpp"
#include "state/house/agit.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/units/friendship_levels.hpp"
#include "state/units/partners.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_stats.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/widgets/unit_info_scroll_view.hpp"

using Define::EPOPUP_TYPE;
using Defines::AgitObjectType, Defines::ItemType;
using State = AgitRoom::State;

constexpr int AskMoveIn = 21570, NoFriendshipHere = 60867;

// A place in the room, and who has it.
class AgitRoomJoinUnitUI final : public Component {
 public:
  Link<Image> profile{this, "profile"};
  Link<Node> none{this, "none"};
  Link<Image> starOrigin{this, "starOrigin"};
  Link<Node> friendShipObj{this, "friendShipObj"};
  Link<ZWTMPro> friendShipPercent{this, "friendShipPercent"};
  int unitID = -1;  // or the citizen's; -1: nobody

  // Suits a new copy and is called once on it: for a unit it subscribes to three events, and a
  // second call would subscribe again. An empty place returns early and keeps unitID at -1, which
  // its button later passes on.
  void Init(const Ref<AgitArrangement>& living) {
    none->SetActive(!living);
    profile->node().SetActive(bool(living));
    friendShipObj->SetActive(false);
    stars_.Clear();
    if (!living) return;
    bool isUnit = living->agitObjectType == AgitObjectType::Unit;
    // objectUID is read as an item type number here, not as the uid of something owned; units and
    // citizens have their id taken out of it in different ways.
    unitID = isUnit ? ExtendedHelper::GetItemType2ID(living->objectUID)
                    : ExtendedHelper::GetItemType3ID(living->objectUID);
    Run(Icons::LoadResourceIconAsync(profile.get(), living->objectUID, Icons::Scale::Medium));
    ShowStars(living->objectUID, isUnit);
    if (!isUnit) return;
    UpdateFriendShipPoint();
    auto& events = Managers::Server().Events();
    auto update = [this](auto&&...) { UpdateFriendShipPoint(); };
    events.OnUnitFriendshipGiftAck.Subscribe(this, update);
    events.OnUnitFriendshipGradeUpAck.Subscribe(this, update);
    events.OnAgitUnitDayRewardAck.Subscribe(this, update);
  }

 private:
  void ShowStars(std::int64_t itemType, bool isUnit) {
    // No stars are shown for whoever is not found among the player's own. A unit's stars stop at
    // UnitMaxAwaken: with a limit of 5, a unit at 7 shows 5. A citizen's have no limit here.
    int awake = 0;
    if (auto unit = isUnit ? ZKUserInfo::GetUnitInfo(unitID) : nullptr)
      awake = std::min(int(DataManager::GetConstValue(Defines::ConstDefType::UnitMaxAwaken)), unit->awake);
    if (auto citizen = isUnit ? nullptr : ZKUserInfo::GetItemInfoByItemType(itemType)) awake = citizen->awake;
    int rarity = int(DataManager::GetItemRarityEnum(itemType));
    for (int i = 0; i < awake; ++i) Run(Icons::LoadWeaponGradeIconAsync(&stars_.Add(), rarity, Icons::GradeSize::M));
  }
  void UpdateFriendShipPoint() {
    friendShipObj->SetActive(!DataManager::IsZub(unitID));
    friendShipPercent->SetText(std::int64_t(std::lround(ZKUserInfo::GetUnitFriendshipPercent(unitID))));
  }
  Copies<Image> stars_{starOrigin};
};

// Shows the room selected in the scene, and lets the room's state decide what is seen. A press on
// a place notes who lives there and sets the state for one of the two lists; a choice there asks
// for a change, and Move sets the state back to VIEW when it succeeds. Follow is where the lists
// are opened and shut.
class AgitRoomViewUI final : public Component {
 public:
  Link<ZWTMPro> roomNameText{this, "roomNameText"};
  Link<Button> closeBtn{this, "closeBtn"}, roomViewLeaveBtn{this, "roomViewLeaveBtn"},
      roomDecoBtn{this, "roomDecoBtn"}, roomRelicBtn{this, "roomRelicBtn"};
  Links<Node> modifyUnitOffObj{this, "modifyUnitOffObj"};  // seen while nobody moves
  Link<Node> joinUnitParent{this, "joinUnitParent"}, joinCitizenParent{this, "joinCitizenParent"};
  Link<AgitRoomJoinUnitUI> joinUnitOrigin{this, "joinUnitOrigin"}, joinCitizenOrigin{this, "joinCitizenOrigin"};

  Link<Node> unitSelectUI{this, "unitSelectUI"};
  Link<UnitInfoScrollView> unitScrollView{this, "unitScrollView"};
  Link<Node> noneObj{this, "noneObj"};  // no unit is left to move in
  Link<Button> closeModfitBtn{this, "closeModfitBtn"}, releaseBtn{this, "releaseBtn"};
  Link<AgitCitizenInventoryUI> citizenSelectUI{this, "citizenSelectUI"};

 private:
  void Start() override {
    scene_ = AgitSceneInit::Current();
    WireRoom();
    WireUnits();
    WireCitizens();
    scene_->selectRoom.Watch(this, [this](auto& room) { ShowRoom(room); });
  }
  static bool Mine() { return AgitSceneInit::Shown().CheckMyAgit(); }

  void WireRoom() {
    for (auto* leave : {&closeBtn, &roomViewLeaveBtn})
      (*leave)->clicked.Subscribe(this, [this] { scene_->LeaveRoom(); });
    roomDecoBtn->clicked.Subscribe(this, [this] {
      if (Mine() && room_) scene_->SelectDeco(*room_);
    });
    roomRelicBtn->clicked.Subscribe(this, [] {
      if (Mine()) Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAgitRoomRelic, New<PbAgitRoomRelic>());
    });
  }
  void ShowRoom(Handle<AgitRoom> room) {
    // The former room is let go first; otherwise its changes would still open lists and redraw
    // places for the room shown now.
    followed_.End();
    arranged_.End();
    room_ = room;
    if (!room) return node().SetActive(false);
    roomNameText->SetStringID(room->NameText());
    // Floor 1 gets the relic button, other floors the decorating one, and in a house that is not
    // the player's neither shows.
    roomDecoBtn->node().SetActive(room->roomFloor != 1 && Mine());
    roomRelicBtn->node().SetActive(room->roomFloor == 1 && Mine());
    ShowPlaces();
    followed_ = room->state.Watch(this, [this](State state) { Follow(state); });
    arranged_ = room->arranged.Subscribe(this, [this] { ShowPlaces(); });
  }
  void Follow(State state) {
    bool looks = state == State::VIEW, units = state == State::MODIFY_UNIT, citizens = state == State::MODIFY_CITIZEN;
    // Any other state hides the view, but room_ and the subscriptions stay, so a return to VIEW
    // shows it again. ShowRoom itself never turns the node on.
    node().SetActive(looks || units || citizens);
    for (auto& object : modifyUnitOffObj) object->SetActive(looks);
    unitSelectUI->SetActive(units);
    citizenSelectUI->node().SetActive(citizens);
    if (units) ShowUnits();
    if (citizens) citizenSelectUI->UpdateScrollView();
  }

  // Places ------------------------------------------------------------------------------------------

  void ShowPlaces() {
    // Cleared before the check below, so no place of the former room is left when it returns. A
    // locked room and a house that is not the player's get no places.
    units_.Clear();
    citizens_.Clear();
    if (!Mine() || !room_ || room_->CheckLock()) return;
    // An empty place passes -1: there is nobody to release, and nobody has to make way. The state
    // is set last, as it opens the list, and what was noted must be there by then.
    AddPlaces(units_, AgitObjectType::Unit, room_->currentRoomSpace->unitMaxCount, [this](int unit) {
      currentUnit_ = unit;
      releaseBtn->node().SetActive(unit > 0);
      room_->state.Set(State::MODIFY_UNIT);
    });
    AddPlaces(citizens_, AgitObjectType::Citizen, room_->currentRoomSpace->citizenMaxCount, [this](int citizen) {
      citizenSelectUI->SetCurCitizen(citizen);
      room_->state.Set(State::MODIFY_CITIZEN);
    });
  }
  void AddPlaces(Copies<AgitRoomJoinUnitUI>& places, AgitObjectType type, int most, std::function<void(int)> choose) {
    auto living = FindAll(room_->listArrangement, &AgitArrangement::agitObjectType, type);
    // Empty places fill up to the limit, but nobody is left out: 1 unit and a limit of 3 give 1
    // filled and 2 empty, 4 units and a limit of 3 give 4.
    for (int i = 0; i < std::max(most, int(living.size())); ++i) {
      auto& place = places.Add();
      place.Init(i < int(living.size()) ? living[std::size_t(i)] : nullptr);
      // choose is copied because the button outlives this call; place is the copy kept in places,
      // and its unitID is read at the press.
      place.node().Get<Button>()->clicked.Subscribe(this, [choose, &place] { choose(place.unitID); });
    }
  }
  // Whoever moved in or out, the list has done its work. The player may have closed it, and be decorating.
  Task<> Move(Task<bool> moving) {
    auto room = room_;  // he may be in another one by then
    // The answer may take a while, so the state is looked at only afterwards. On false the list
    // stays open for another try; room is tested as it may be gone.
    bool done = co_await moving;
    if (done && room && (room->state == State::MODIFY_UNIT || room->state == State::MODIFY_CITIZEN))
      room->state.Set(State::VIEW);
  }

  // Units -------------------------------------------------------------------------------------------

  void WireUnits() {
    closeModfitBtn->clicked.Subscribe(this, [this] { room_->state.Set(State::VIEW); });
    releaseBtn->clicked.Subscribe(this, [this] {
      // A unit with -1 is the form for moving out as well as for moving in to an empty place;
      // otherwise the second number is who makes way.
      if (currentUnit_ > 0) Run(Move(room_->ChangeRoomUnit(currentUnit_, -1)));
    });
    unitScrollView->selectUnit.Changed().Subscribe(this, [this](int unit) {
      if (unit > 0) Run(LetUnitIn(unit));
    });
    if (Managers::Has<PlayingTutorial>())
      Managers::Get<PlayingTutorial>().OnDispatchTutorial.Subscribe(this, [this](auto& event) {
        if (event.tutorialEventType == TutorialEventType::TutorialAgitRoomExit) scene_->LeaveRoom();
        if (event.tutorialEventType != TutorialEventType::TutorialAgitUnitSelect || !room_) return;
        // Takes the first free unit, which is of the highest rarity, without asking, and replaces
        // nobody.
        if (auto free = FreeUnits(); !free.empty()) Run(Move(room_->ChangeRoomUnit(free[0]->UnitID, -1)));
      });
  }
  static List<Ref<UnitData>> FreeUnits() {
    // A unit that lives in any room is left out, not just one in this room, because
    // agitArrangements is that of the whole house.
    auto free = FindAll(ZKUserInfo::my.Units, [](auto& unit) {
      return !Has(ZKUserInfo::my.agitData->agitArrangements, &AgitArrangement::objectUID,
                  ExtendedHelper::GetUnitItemTypeNum(unit));
    });
    return SortedByKey(free, [](auto& unit) {
      return -int(DataManager::GetUnitRarity(unit.UnitID));
    });
  }
  void ShowUnits() {
    auto free = FreeUnits();
    unitScrollView->selectUnit.SetSilently(-1);
    unitScrollView->SetItemList(free);
    noneObj->SetActive(free.empty());
  }
  Task<> LetUnitIn(int unit) {
    // Taken back at once, so that after a No the same unit can be chosen again and counts as a
    // change.
    unitScrollView->selectUnit.SetSilently(-1);
    auto question = New<PBYesNo>();
    question->strDesc = Managers::String().GetString(AskMoveIn);
    if (currentUnit_ > 0 && co_await Ask(question) != Answer::Yes) co_return;
    // This only tells the player; the move is asked for all the same.
    if (!DataManager::CheckFriendShipUnit(unit)) ShowPush(NoFriendshipHere);
    co_await Move(room_->ChangeRoomUnit(unit, currentUnit_));
  }

  // Citizens ----------------------------------------------------------------------------------------

  void WireCitizens() {
    auto& panel = *citizenSelectUI;
    panel.closeModfitBtn->clicked.Subscribe(this, [this] { room_->state.Set(State::VIEW); });
    panel.releaseBtn->clicked.Subscribe(this, [this, &panel] {
      if (panel.currentCitizenID > 0) Run(Move(room_->ChangeRoomCitizen(panel.currentCitizenID, -1)));
    });
    panel.rarityTabs->currentTabRarity.Changed().Subscribe(this, [&panel](auto) { panel.UpdateScrollView(); });
    panel.scrollView->OnItemClick.Subscribe(this, [this, &panel](AgitCitizenItem* item) {
      auto question = New<PBAgitCitizenPosition>();
      // Both ids are read now and copied into the action, as the panel may point at someone else
      // by the time of the answer.
      int citizen = ExtendedHelper::GetItemType3ID(item->Info->ItemType), instead = panel.currentCitizenID;
      question->selectCitizen = item->Info->ItemType;
      // The popup takes item type numbers while the change below takes ids, so the id is turned
      // back into one; -1 stands for nobody.
      question->curCitizen = instead < 1 ? -1 : ExtendedHelper::GetItemTypeNum(ItemType::Citizen, 0, instead);
      question->confirmAction = [this, citizen, instead] { Run(Move(room_->ChangeRoomCitizen(citizen, instead))); };
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAgitCitizenPosition, question);
    });
  }

  Handle<AgitSceneInit> scene_;
  Handle<AgitRoom> room_;
  Subscription followed_, arranged_;
  Copies<AgitRoomJoinUnitUI> units_{joinUnitOrigin}, citizens_{joinCitizenOrigin};
  int currentUnit_ = -1;  // whose place is given away
};

static const Registered<AgitRoomJoinUnitUI> place("AgitRoomJoinUnitUI");
static const Registered<AgitRoomViewUI> view("AgitRoomViewUI");
