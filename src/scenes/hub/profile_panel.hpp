#pragma once
// The player's own screen: the unit that he shows, over a picture. He swipes through up to five of them, zooms in with
// two fingers or buttons, and after a while without a touch all else fades, so that only the unit is seen.
#include "ui/widgets/animations.hpp"
#include "ui/widgets/unit_profile.hpp"

class IngameProfileUI final : public Component, public DragHandler {
 public:
  Link<Node> unitProfileParent{this, "unitProfileParent"};
  Link<ResourceProfileUI> unitProfile{this, "unitProfile"};
  Link<UIOpenAni> unitAni{this, "unitAni"}, backAni{this, "backAni"};
  Link<Image> viewModeBack{this, "viewModeBack"};            // the picture behind the unit
  Link<Node> viewModeDefaultBack{this, "viewModeDefaultBack"};
  Link<Button> viewModeBtnOnBtn{this, "viewModeBtnOnBtn"};   // brings back what has faded
  // Whether the unit's special art is shown, and whether it moves
  Link<Toggle> illusttoggle{this, "illusttoggle"}, illustEffecttoggle{this, "illustEffecttoggle"};
  Link<Button> notIllustBtn{this, "notIllustBtn"};           // says why there is no special art
  Link<Node> dragArrowObj{this, "dragArrowObj"};             // there are more units to swipe to
  Link<Button> plusBtn{this, "plusBtn"}, minusBtn{this, "minusBtn"};
  Link<RectTransform> mainGaugeRect{this, "mainGaugeRect"};  // how large the unit is
  Setting<float> profileMaxSize{this, "profileMaxSize", 2.5f}, zoomSpeed{this, "zoomSpeed", 0.1f},
      zoomDuration{this, "zoomDuration", 0.2f};
  Setting<float> slideMinLength{this, "slideMinLength", 500};  // pixels of a swipe
  Setting<float> fadeTime{this, "fadeTime", 5}, fadeOutTime{this, "fadeOutTime", 1.5f},
      dragLockTime{this, "dragLockTime", 1};

  std::vector<Handle<CanvasGroup>> viewmodeBtnList;          // what fades
  std::vector<Handle<UIOpenAni>> viewmodeOffList;            // what only the other tabs show

  void SetProfileOnOff(bool isActive);
  void SetViewModeOffList(bool isActive);
  void ViewModeOnOff(bool on);                               // false: all else fades

 private:
  static constexpr int Slots = 5;

  void Awake() override;
  void Start() override;
  void Update() override;
  void OnBeginDrag(PointerEvent&) override {}
  void OnEndDrag(PointerEvent& event) override;
  void FollowReplies();

  void ShowSlot(int slot);
  void UpdateUnit();
  void UpdateBack(int back);
  void ShowArt();
  int NextSlot(int step) const;
  Task<> Rest(Toggle& toggle);

  void Zoom(bool in);
  void UpdateGauge();
  void Pinch();
  Task<> UnlockDrag();

  int slot_ = 0, unitID_ = 0, back_ = 0;                     // what is shown
  std::vector<bool> illust_, effect_;                        // by slot
  float gaugeSize_ = 0, zoom_ = 1;
  enum class Touch { Stopped, Moved, SizeUp, SizeDown } touch_ = Touch::Stopped;
  bool dragLocked_ = false, touched_ = false, fades_ = true;
};
