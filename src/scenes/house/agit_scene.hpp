#pragma once
// The player's house: three floors one above the other. From afar the camera slides up and down; in a room it
// is near, and slides from side to side.
#include "core/scene/base_scene.hpp"
#include "core/tutorial_lock.hpp"
#include "engine/world/camera.hpp"
#include "scenes/house/room.hpp"
#include "state/house/shown_house.hpp"
#include "ui/widgets/bubble.hpp"

class AgitSceneInit final : public BaseScene {
 public:
  enum class State { LOBBY, ROOM };

  Setting<float> cameraScaleUp{this, "cameraScaleUp", 1.65f};  // half the height that is seen in a room
  Setting<int> maxFloor{this, "maxFloor", 3};
  Link<UnitVoiceUI> voiceBox{this, "voiceBox"};       // what a companion says
  Link<Node> agitMoveEffect{this, "agitMoveEffect"};  // while the house comes near

  Value<State> OnAgitState;
  Value<Handle<AgitRoom>> selectRoom;
  Value<bool> bAgitOpen;            // it has come near
  Value<TutorialEventType> lesson;  // what the tutorial asked of the first room last
  std::vector<Handle<AgitRoom>> roomList;

  static AgitSceneInit* Current();    // none in other scenes
  static ShownHouse& Shown();  // the house that is seen; everything in the scene looks there
  static void Refresh();              // it is the player's own, and his has changed
  Camera& View() const { return *camera_; }
  DecoModifyUI& decoTemp() const;  // holds the decoration that is placed

  void SelectRoom(AgitRoom& room) { Enter(room, AgitRoom::State::VIEW); }
  void SelectDeco(AgitRoom& room) { Enter(room, AgitRoom::State::DECO); }
  void LeaveRoom();
  void Exit();  // to the training field
  void Speak(const AgitUnit& who, Define::GameVoiceType line);

  void Zoom(float by, float seconds);  // below 0: nearer
  bool MayZoom() const;
  void SlideTo(float height);  // within the house
  static float Ratio();        // of the screen's width to its height

  void Clear() override {}

 private:
  void Init() override;
  void Start() override;
  void Update() override;
  void Enter(AgitRoom& room, AgitRoom::State state);
  bool TakeBackKey();
  void FollowTutorial();

  Task<> Open();
  Task<> ComeNear();
  Task<> ShowSky();
  Task<> ShowEnds();
  AgitRoom& AddRoom(int floor);
  Tween Resize(float to, float seconds);  // what the camera sees
  void MoveCamera(Vec2 to, float size, float seconds, float delay = 0);
  float Lowest() const;

  Handle<Node> world_;
  Handle<Camera> camera_;
  Handle<Image> sky_;
  Handle<AgitUnit> speaker_;
  Tween zoom_;  // that the player asked for
  TutorialLock lock_;
  bool mayLeave_ = false;
};
