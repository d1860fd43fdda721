// How a finger moves about in a room: it slides the view, and what it rests on is picked up.
#include "core/device_manager.hpp"
#include "engine/draw/screen.hpp"
#include "engine/ui/input.hpp"
#include "engine/ui/pointer.hpp"
#include "model/popups/house.hpp"
#include "model/rules/item_numbers.hpp"
#include "scenes/house/agit_scene.hpp"
#include "scenes/house/deco_edit.hpp"

constexpr float SteadyHand = 0.7f;  // a finger that moves farther holds nothing

static AgitSceneInit& Stage() { return *AgitSceneInit::Current(); }

void AgitRoom::LetGo() {
  pressed_ = scrolls_ = false;
  pressTime_ = 0;
}

void AgitRoom::Update() {
  if (state != State::VIEW && state != State::DECO && state != State::DECO_TEST) return;
  auto pointer = Input::PointerPosition();
  // Over a widget the last position keeps up with the finger, so Scroll gets a distance of zero
  // and the room stays where it is.
  if (Pointers::OverUi()) pointer_ = pointer;
  else if (Input::PointerDown() && !Input::PointerUp())
    Press();  // a tap so short was on a widget that is gone
  if (pressed_ && state == State::VIEW) {
    if ((HouseWorld::Pointer() - pressPosition_).Length() > SteadyHand) LetGo();
    else if ((pressTime_ += float(Clock::Delta())) > PressTime) {
      // The press ends before anything is opened. Otherwise pressTime_ would still be past its
      // limit in the next frame, and a relic's popup would be asked for again, since the state
      // stays VIEW.
      auto deco = std::exchange(selectDeco_, nullptr);
      LetGo();
      if (deco) SetDecoSimulateClose(*deco);
      else if (housingSystem->RelicAt(pressPosition_))
        Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupAgitRoomRelic, New<PbAgitRoomRelic>());
    }
  }
  if (scrolls_) Scroll(pointer - pointer_);
  pointer_ = pointer;
  if (Input::PointerUp()) LetGo();
}

// What a touch means depends on the state. DECO just goes back to VIEW, except on Google Play
// Games for PC; DECO_TEST slides the room unless the held decoration is touched; VIEW starts a
// press on a decoration or relic and slides the room elsewhere.
void AgitRoom::Press() {
  auto at = HouseWorld::Pointer();
  pointer_ = Input::PointerPosition();
  if (state == State::DECO) {
    if (!Managers::Device().IsOnPCForGooglePlayGames()) state.Set(State::VIEW);
    return;
  }
  if (state == State::DECO_TEST) {
    scrolls_ = !Stage().decoTemp().Holds(at);
    return;
  }
  selectDeco_ = housingSystem->At(at);
  pressed_ = selectDeco_ || housingSystem->RelicAt(at);
  scrolls_ = !pressed_;
  pressPosition_ = at;
  pressTime_ = 0;
}

std::pair<float, float> AgitRoom::ScrollRange() const {
  constexpr float Wall = 0.4f;  // as much of it is seen
  auto [left, right] = RoomCurrentWidth();
  float half = Stage().View().orthographicSize * AgitSceneInit::Ratio();
  // With half a view of 5, a room from -10 to 10 lets the camera go from -5.4 to 5.4. A room from
  // -4 to 4 would give 0.6 and -0.6, which become 0 and 0: it can't slide, and left never exceeds
  // right, as clamp requires.
  return {std::min(0.0f, left + half - Wall), std::max(0.0f, right - half + Wall)};
}
void AgitRoom::Scroll(Vec2 by) {
  auto& camera = Stage().View().node();
  auto [left, right] = ScrollRange();
  // The camera goes against the finger, at the same pace on any screen width: 100 pixels on a
  // screen 2560 wide count as 50 and move it by one unit.
  camera.position.x = std::clamp(camera.position.x - by.x / (Screen::Size().x / 1280) * 0.02f, left, right);
}

void AgitRoom::HoldDeco(DecoModifyUI& holder, Cell at, std::int64_t itemType, bool isPlaced) {
  auto item = Tables().AgitDecoInfo.Find(&AgitDecoInfoScript::itemType, itemType);
  state.Set(State::DECO_TEST);
  holder.Init(*this, item, at, isPlaced);
  housingSystem->SetShow(ExtendedHelper::GetItemDecoType(itemType));
}
// Nothing is taken in hand while the last one is being saved: the grid doesn't know yet where that will stand.
void AgitRoom::SetDecoSimulate(const Ref<AgitDecoInfoScript>& item) {
  if (Saving()) return;
  auto place = housingSystem->Grid().FreePlace(ExtendedHelper::GetItemDecoType(item->itemType),
                                               item->decoWidth, item->decoHeight);
  if (!place) return;
  HoldDeco(Stage().decoTemp(), *place, item->itemType, false);
  auto [left, right] = ScrollRange();
  Stage().View().node().position.x = std::clamp(left + DecorationGrid::CellSize * float(place->x), left, right);
}
void AgitRoom::SetDecoSimulateClose(DecoItem& deco) {
  if (Saving()) return;
  // Takes the item off the grid before its cells are marked, so its own old place doesn't count as
  // taken. The item is still read in the next line and has to outlive this call.
  housingSystem->RemoveDeco(deco);
  HoldDeco(Stage().decoTemp(), deco.piece.at, deco.itemType, true);
}
void AgitRoom::Restore() { housingSystem->Restore(); }
