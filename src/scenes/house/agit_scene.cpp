/*
 * Builds the player's house out of floors and pictures and steers the camera through it. Start
 * makes the world and the camera, then Open adds the rooms, waits for their walls and hands over
 * to ComeNear, which lets the player in. After that two values lead the scene: the selected room
 * and whether it shows the lobby or a room; Enter and LeaveRoom change both together with the
 * camera. Answers from the server go through Refresh, which touches the house only while it is the
 * player's own.
 */
#include "scenes/house/agit_scene.hpp"

#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/scene_loading.hpp"
#include "engine/draw/screen.hpp"
#include "engine/ui/input.hpp"
#include "engine/ui/widget_tweens.hpp"
#include "model/popups/hub.hpp"
#include "scenes/house/deco_edit.hpp"
#include "scenes/house/house_images.hpp"
#include "state/house/agit.hpp"
#include "state/story/lessons.hpp"
#include "state/user_info.hpp"
#include "ui/popup/popup_stack.hpp"

using namespace HouseWorld;

constexpr int NewLook = 63231;

namespace {

constexpr float Ground = -10, FloorHeight = 6.3f;  // of the floor that would be number 0
constexpr float CameraSize = 12.2f, MostAway = 4, Away = -100;
constexpr float WideScreen = 2.2f;  // shows the house from one distance only
constexpr double SkyTime = 30 * 60;

// Floor 1 is at -10 + 6.3 = -3.7, floor 2 at 2.6 and floor 3 at 8.9.
float HeightOf(int floor) { return Ground + FloorHeight * float(floor); }

}  // namespace

AgitSceneInit* AgitSceneInit::Current() { return dynamic_cast<AgitSceneInit*>(Managers::Scene().CurrentScene()); }
DecoModifyUI& AgitSceneInit::decoTemp() const { return *node().GetInChildren<DecoModifyUI>(Hidden::Include); }

// The house that is shown -----------------------------------------------------------------------

ShownHouse& AgitSceneInit::Shown() { return Chosen<ShownHouse>.value(); }
void AgitSceneInit::Refresh() { if (Shown().CheckMyAgit()) ShowOwnHouse(); }
void AgitSceneInit::Init() {  // before its rooms and panels hear of a change
  auto& events = Managers::Server().Events();
  auto refresh = [](auto&&...) { Refresh(); };
  GameServerEvents::OnSignUserAck.Subscribe(this, [&events] {  // again: an answer may have been lost
    // Look and level are noted before Refresh overwrites them, since only the comparison tells
    // whether something was missed. A higher level is announced as if its answer had just come. A
    // new look loads the scene again, because top and bottom are chosen by the look only once, in
    // ShowEnds.
    auto look = Shown().agitData->agitSkinType;
    auto level = Shown().agitData->agitLevel;
    Refresh();
    if (Shown().agitData->agitLevel > level) events.OnAgitLevelUpAck.Fire();
    if (Shown().agitData->agitSkinType != look) Managers::Scene().LoadScene(Define::Scene::Agit);
  });
  events.OnAgitLevelUpAck.Subscribe(this, refresh);
  events.OnMountAgitRelicAck.Subscribe(this, refresh);
  events.OnReleseAgitRelicAck.Subscribe(this, refresh);
  ZKUserInfo::my.OnChangeResult.Subscribe(this, [] {
    if (Shown().CheckMyAgit()) Shown().agitArrangements = House().agitArrangements;
  });
}

// The camera ------------------------------------------------------------------------------------

float AgitSceneInit::Ratio() { return Screen::Size().x / std::max(Screen::Size().y, 1.0f); }
// Screens narrower than 1.7 to 1 see more height, so that the sides of the house still fit: a
// ratio of 1.5 gives 12.2 * 1.2 = 14.64.
static float UsualSize() { return CameraSize * (1 + std::max(0.0f, 1.7f - AgitSceneInit::Ratio())); }
float AgitSceneInit::Lowest() const { return Ground * 0.5f + 4.2f + std::max(0.0f, UsualSize() - CameraSize); }

Tween AgitSceneInit::Resize(float to, float seconds) {
  return Tween::Value<float>(
      *camera_, "size", [this] { return float(camera_->orthographicSize); },
      [this](float now) { camera_->orthographicSize = now; }, to, seconds);
}
void AgitSceneInit::MoveCamera(Vec2 to, float size, float seconds, float delay) {
  // Ends a move that is still running, or two would pull at the camera's position. The new size
  // starts at once and takes half a second, whatever time and delay the move was given.
  Tween::Kill(camera_->node());
  Tween::Move(camera_->node(), {to.x, to.y, Away}, seconds).SetDelay(delay);
  Resize(size, 0.5f);
}
void AgitSceneInit::SlideTo(float height) {
  camera_->node().position = {0, std::clamp(height, Lowest(), HeightOf(maxFloor)), Away};
}
bool AgitSceneInit::MayZoom() const { return bAgitOpen && Ratio() <= WideScreen; }
void AgitSceneInit::Zoom(float by, float seconds) {
  float size = camera_->orthographicSize, to = std::clamp(size + by, UsualSize(), UsualSize() + MostAway);
  // A zoom that is still running isn't replaced. The second test is needed because clamping can
  // turn the direction round: in a room the size is far below the usual one, and a wish to come
  // nearer would otherwise move the camera away.
  if (!zoom_.Active() && (by < 0 ? size > to : size < to)) zoom_ = Resize(to, seconds);
}

// Opening ---------------------------------------------------------------------------------------

void AgitSceneInit::Start() {
  world_ = &node().AddChild("World");
  world_->SetParent(nullptr, false);
  camera_ = &world_->AddChild("Camera").Add<Camera>();
  camera_->orthographic = true;
  camera_->orthographicSize = CameraSize;
  camera_->node().position = {0, HeightOf(2), Away};
  agitMoveEffect->SetActive(false);
  lock_.Hold(this, ZKUserInfo::HouseKeeping, TutorialEventType::TutorialAgitEnd);
  BackKey::Subscribe(this, [this] { return TakeBackKey(); });
  FollowTutorial();
  Run(Open());
}

AgitRoom& AgitSceneInit::AddRoom(int floor) {
  auto& place = world_->AddChild("Room" + std::to_string(floor));
  place.position = {0, HeightOf(floor), 0};
  auto& room = place.Add<AgitRoom>();
  room.Init(floor);
  roomList.push_back(&room);
  return room;
}

Task<> AgitSceneInit::Open() {
  MoveCamera({0, Lowest()}, UsualSize(), 0.8f, 0.8f);
  for (int floor = 1; floor <= maxFloor; ++floor) {
    AddRoom(floor);
    // One room a frame lets the loading bar move in between: three floors give 30, 60 and 90, and
    // 100 follows when the walls are there.
    co_await NextFrame();
    SceneLoading::Progress.Fire(30 * floor);
  }
  // Started without waiting for it, since ShowSky loops for ever and Open would never get past it.
  Run(ShowSky());
  Run(ShowEnds());
  co_await Until([this] {
    return std::all_of(roomList.begin(), roomList.end(), [](auto& room) { return room->walls->Loaded(); });
  });
  for (auto& room : roomList)
    if (!room->CheckLock()) room->walls->Open(room->currentRoomSpace->spaceExpand, 1.6f);
  Run(ComeNear());
  SceneLoading::Progress.Fire(100);
}
Task<> AgitSceneInit::ComeNear() {
  agitMoveEffect->SetActive(true);
  co_await Seconds(2);
  if (Ratio() <= WideScreen) Resize(UsualSize() + 2, 1);
  // The back key works from here on, half a second before the house counts as open.
  mayLeave_ = true;
  co_await Seconds(0.5);
  agitMoveEffect->SetActive(false);
  // The mark is cleared as it is read, so the message comes once for each change of the look.
  if (std::exchange(Shown().agitSkinChange, false)) ShowPush(NewLook, 1);
  bAgitOpen.Set(true);
}

Task<> AgitSceneInit::ShowSky() {
  sky_ = &AddPicture(*world_, "Sky", Depth::Sky, {0, HeightOf(2), 90}, {90, 60});
  for (;;) {
    co_await Icons::Show(sky_, HouseImages::Sky(HouseImages::Skin(), Clock::Local().Hour()));
    // Looks at the hour again every half hour, so a sky for a new hour appears up to 30 minutes
    // late.
    co_await RealSeconds(SkyTime);
  }
}
Task<> AgitSceneInit::ShowEnds() {
  auto& top = AddPicture(*world_, "Top", Depth::Room, {0, FloorHeight + HeightOf(maxFloor) + 0.8f, -5}, {18.6f, 8.2f});
  // The 6 taken off is half the height of the picture, so its upper edge can be given as 2.95
  // below the middle of floor 1.
  auto& bottom = AddPicture(*world_, "Bottom", Depth::Room, {0, HeightOf(1) - 2.95f - 6, 20}, {90, 12});
  co_await Icons::Show(&top, HouseImages::Top(HouseImages::Skin()));
  co_await Icons::Show(&bottom, HouseImages::Bottom(HouseImages::Skin()));
}

// Rooms -----------------------------------------------------------------------------------------

void AgitSceneInit::Enter(AgitRoom& room, AgitRoom::State state) {
  // Changing the state within the same room leaves the camera alone. The room is selected before
  // the scene's state changes, so whoever hears of ROOM finds it set.
  if (selectRoom.Get() != &room) MoveCamera({0, HeightOf(room.roomFloor) - 0.25f}, cameraScaleUp, 0.5f);
  selectRoom.Set(&room);
  room.state.Set(state);
  OnAgitState.Set(State::ROOM);
}
void AgitSceneInit::LeaveRoom() {
  // A room's view can be lower than the lobby allows: floor 1 is seen from -3.95, and on a wide
  // screen leaving it lifts the camera to -0.8.
  float height = std::clamp(camera_->node().position.y, Lowest(), HeightOf(10));
  MoveCamera({0, height}, UsualSize(), 0.5f);
  if (auto room = selectRoom.Get()) room->state.Set(AgitRoom::State::OUT);
  selectRoom.Set(nullptr);
  OnAgitState.Set(State::LOBBY);
}
void AgitSceneInit::Exit() { Managers::Scene().LoadScene(Define::Scene::AFKTrainingScene); }

bool AgitSceneInit::TakeBackKey() {
  auto& popups = Managers::Get<PopupStack>();
  // The key is taken even when nothing may happen, so that nothing else reacts to it.
  if (!mayLeave_ || lock_.Holds() || popups.HoldsPlayer() || popups.IsWaitPopup()) return true;
  using enum AgitRoom::State;
  auto room = selectRoom.Get();
  if (!room) Exit();
  else if (room->state == VIEW) LeaveRoom();
  else if (room->state == DECO_TEST) decoTemp().Close();
  else room->state.Set(VIEW);
  return true;
}

void AgitSceneInit::FollowTutorial() {
  if (!Managers::Has<PlayingTutorial>()) return;
  Managers::Get<PlayingTutorial>().OnDispatchTutorial.Subscribe(this, [this](auto& event) {
    // The tutorial always means the room on floor 1. What it asks before that room is made is
    // dropped.
    auto room = roomList.empty() ? Handle<AgitRoom>() : roomList[0];
    if (!room) return;
    using enum TutorialEventType;
    auto asked = event.tutorialEventType;
    if (asked == TutorialAgitRoomEffect || asked == TutorialAgitRoomSelect || asked == TutorialAgitRoomMenuEffect)
      lesson.Set(asked);
    if (asked == TutorialAgitRoomMenuEffect) SelectRoom(*room);
    if (asked == TutorialAgitRoomMenuSelect) room->state.Set(AgitRoom::State::MODIFY_UNIT);
  });
}

// Words over a head -----------------------------------------------------------------------------

void AgitSceneInit::Speak(const AgitUnit& who, Define::GameVoiceType line) {
  speaker_ = const_cast<AgitUnit*>(&who);
  voiceBox->AddNotice(who.unitid, line);
}
void AgitSceneInit::Update() {
  if (!speaker_ || !camera_) return;
  auto area = speaker_->Area();
  auto pixel = camera_->ToScreen({area.middle.x, area.middle.y + area.size.y / 2, 0});
  // Placed anew each frame, because the speaker and the camera both move. The box is 40 pixels
  // above the upper edge of the speaker's area.
  voiceBox->node().SetWorldPosition({pixel.x, pixel.y + 40, 0});
}

static const Registered<AgitSceneInit> registered("AgitSceneInit");
