#pragma once
// The standard motions of panels, banners and labels. Each sits on the object that it moves, or beside it.
#include "core/managers.hpp"
#include "engine/audio/clip.hpp"
#include "engine/ui/layout.hpp"
#include "engine/ui/widget_tweens.hpp"
#include "engine/world/figure.hpp"
#include "engine/world/particles.hpp"

enum class UIOpenAni_EDIRECTION { UP, RIGHT, LEFT, DOWN };

// The entry of a panel: it fades, slides, grows or jumps in; and its exits.
class UIOpenAni final : public Component {
 public:
  UIOpenAni();
  Setting<bool> fadeOn{this, "fadeOn", true}, moveOn{this, "moveOn", true}, loopOn{this, "loopOn", false};
  Setting<int> loopTime{this, "loopTime", -1};
  Setting<Repeat> loopType{this, "loopType", Repeat::Yoyo};
  Setting<UIOpenAni_EDIRECTION> dicrectionType{this, "dicrectionType"};  // where it travels to on entry
  Setting<Ease> dicrectionEase{this, "dicrectionEase", Ease::Linear};
  Setting<float> offset{this, "offset", 30};
  Setting<float> fadeDuration{this, "fadeDuration", 0.5f}, fadeOutDuration{this, "fadeOutDuration", 0.5f};
  Setting<float> moveDuration{this, "moveDuration", 0.5f}, delay{this, "delay", 0.1f};
  Setting<float> firstAlpha{this, "firstAlpha", 0}, endAlpha{this, "endAlpha", 1};
  Setting<bool> scaleOn{this, "scaleOn", false}, scaleY{this, "scaleY", false}, scaleX{this, "scaleX", false};
  Setting<float> scaleOffset{this, "scaleOffset", 0}, scaleDuration{this, "scaleDuration", 0.5f};
  Setting<Ease> scaleEase{this, "scaleEase", Ease::Linear};
  Setting<bool> jumpOn{this, "jumpOn", false};
  Setting<int> jumpOffsety{this, "jumpOffsety", 0}, jumpNum{this, "jumpNum", 1}, jumpLoop{this, "jumpLoop", 0};
  Setting<float> jumpPower{this, "jumpPower", 10}, jumpDuration{this, "jumpDuration", 0.5f};
  Setting<bool> startNotPlay{this, "startNotPlay", false}, onEnablePlay{this, "onEnablePlay", false},
      awakeInit{this, "awakeInit", true};

  Event<int> OnPlay;                                         // the entry begins to move

  void StartPlay();                                          // puts it in its start state, then plays after the delay
  void Init();                                               // the start state
  void Play();
  void SetActive(bool on);
  Task<> SetFadeOut();                                       // the exits end with the object hidden
  Task<> SetActiveFalse(float seconds);
  void ShowFor(float seconds);                               // comes in, and goes again by itself
  Task<> SetActiveFalseWithScale(float seconds);
  void Start() override;                                     // a screen may run it again

 private:
  void Awake() override;
  void OnEnable() override { if (onEnablePlay) StartPlay(); }
  void OnDisable() override { jump_.Kill(); }
  bool Upright() const {
    return dicrectionType == UIOpenAni_EDIRECTION::UP || dicrectionType == UIOpenAni_EDIRECTION::DOWN;
  }
  Vec2 Way() const;                                          // of the entry
  void TakeFirstValues();
  Task<> FadeAndHide();
  void Slide(Vec2 way);

  Handle<CanvasGroup> group_;
  Handle<RectTransform> rect_;
  Vec3 firstScale_;
  float firstPosition_ = 0;
  Vec2 landing_;
  bool taken_ = false;                                       // the resting place and scale are known
  bool left_ = false;                                        // faded out, or about to
  int wish_ = 0;                                             // counts entries and exits: the latest one wins
  Tween jump_;
};

// Peeks out sideways and goes back, at the start and on every press.
class UIPoutAni final : public Component, public PressHandler {
 public:
  Link<Node> targetObject{this, "targetObject"};
  Setting<float> posX{this, "posX", -180}, duration{this, "duration", 2.5f}, delay{this, "delay", 0.5f};
  Setting<Ease> AniEase{this, "AniEase", Ease::OutQuad};
  Setting<bool> playOnStart{this, "playOnStart", true};
  void PlayAni();
  void OnPointerDown(PointerEvent&) override { PlayAni(); }

 private:
  void Start() override { if (playOnStart) PlayAni(); }
  Tween playing_;
};

// The banner of a notice: its strip grows, its text comes in and stays, all fades, and it hides.
class UIPushTextAni final : public Component {
 public:
  Link<CanvasGroup> textCanvasGroup{this, "textCanvasGroup"};
  Link<RectTransform> back{this, "back"};
  Setting<float> aniInTime{this, "aniInTime", 0.3f}, aniOutTime{this, "aniOutTime", 0.3f}, delay{this, "delay", 2.3f};
  Links<CanvasGroup> fadeObjList{this, "fadeObjList"};
  Setting<bool> fadeScaleUp{this, "fadeScaleUp", false}, fadeOut{this, "fadeOut", true},
      moveText{this, "moveText", false};
  Setting<int> moveOffset{this, "moveOffset", 400};
  void play();                                               // only the text's entry

 private:
  void OnEnable() override { RunWhileActive(Show()); }
  Task<> Show();
};

// A widget that bounces under every press.
class UITouchAni final : public Component, public PressHandler {
 public:
  Link<Node> thisObject{this, "thisObject"};                 // itself when there is none
  Setting<Vec3> punchVector3{this, "punchVector3", {0.1f, 0.1f, 0.1f}};
  Setting<float> punchTime{this, "punchTime", 0.2f}, elasticity{this, "elasticity", 0.5f};
  Setting<int> punchVibrato{this, "punchVibrato", 2};
  void OnPointerDown(PointerEvent&) override;

 private:
  Tween playing_;
};

enum class UIAutoTextScrollAni_EMoveDirection { Horizontail, Vertical };

// Scrolls a label that is longer than its mask, and shrinks one that is hardly longer.
class UIAutoTextScrollAni final : public Component {
 public:
  Link<RectTransform> maskRect{this, "maskRect"}, targetRect{this, "targetRect"};
  Link<Label> targetText{this, "targetText"};
  Link<ContentFitter> targetContentSizeFilter{this, "targetContentSizeFilter"};
  Setting<bool> loop{this, "loop", true};
  Setting<float> delayTime{this, "delayTime", 1}, speed{this, "speed", 80}, rateOffset{this, "rateOffset", 0.1f};
  Setting<UIAutoTextScrollAni_EMoveDirection> moveDirection{this, "moveDirection"};
  Setting<Ease> aniEase{this, "aniEase", Ease::Linear};
  std::function<void()> endAni;                              // after each cycle

  void PlayAnimation();
  void StopAnimation() { ani_.Kill(); }
  void SetAutoScrolling();
  void SetAutoSize();

 private:
  void Awake() override;
  void Start() override;
  Tween ani_;
  std::size_t textSize_ = 0;
};

class UIOpenSound final : public Component {
 public:
  Setting<bool> startNotPlay{this, "startNotPlay", false};
  Setting<Ref<AudioClip>> audioClip{this, "audioClip"};
  void Play();

 private:
  void Start() override { if (!startNotPlay) Play(); }
};

// Tints the figure on the same object.
class UISpineColorTweener final : public Component {
 public:
  Setting<float> delay{this, "delay", 0}, duration{this, "duration", 1};
  Setting<Color> dstColor{this, "dstColor"};
  Setting<int> iLoopCount{this, "iLoopCount", 1};
  Setting<Repeat> loopType{this, "loopType"};
  Setting<Ease> easeType{this, "easeType", Ease::Linear};

 private:
  void Start() override;
};

// Plays and stops particles at moments of the figure's animations: "ptc_play:sparks", "ptc_stop:sparks".
class SpineParticleEvent final : public Component {
 public:
  Links<Particles> ParticleList{this, "ParticleList"};
  void AnimationEventHandle(const std::string& moment);

 private:
  void Start() override;
};
