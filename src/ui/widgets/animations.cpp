/*
 * Plays the entrances, exits and small effects of widgets with tweens and timed tasks. In
 * UIOpenAni, StartPlay calls Init to put the node at its start, then Play at once or after the
 * delay. Its wish_ counts starts and fade-outs: a waiting task keeps the number it began with and
 * does nothing once that has changed. The other classes work on their own, among them a banner, a
 * text that scrolls again and again, and particles switched by moments of a figure.
 */
#include "ui/widgets/animations.hpp"

#include "core/sound_manager.hpp"
#include "engine/utf16.hpp"

// Here, so that it is compiled once and not in every screen.
UIOpenAni::UIOpenAni() = default;

static const Registered<UIOpenAni> uiOpenAni("UIOpenAni");
static const Registered<UIPoutAni> uiPoutAni("UIPoutAni");
static const Registered<UIPushTextAni> uiPushTextAni("UIPushTextAni");
static const Registered<UITouchAni> uiTouchAni("UITouchAni");
static const Registered<UIAutoTextScrollAni> uiAutoTextScrollAni("UIAutoTextScrollAni");
static const Registered<UIOpenSound> uiOpenSound("UIOpenSound");
static const Registered<UISpineColorTweener> uiSpineColorTweener("UISpineColorTweener");
static const Registered<SpineParticleEvent> spineParticleEvent("SpineParticleEvent");

// Panels ----------------------------------------------------------------------------------------

void UIOpenAni::Awake() {
  if (fadeOn) group_ = &node().GetOrAdd<CanvasGroup>();
  if (moveOn || scaleOn || jumpOn) rect_ = node().rect();
}
void UIOpenAni::Start() {
  if (!startNotPlay && !onEnablePlay) StartPlay();
  else if (awakeInit) Init();
}
void UIOpenAni::StartPlay() {
  Init();
  // A new number for each start makes a delayed Play of an earlier one, or a pending hide,
  // outdated.
  int wish = ++wish_;
  if (delay <= 0) return Play();
  Run([](UIOpenAni& self, int wish) -> Task<> {
    co_await RealSeconds(self.delay);
    if (wish == self.wish_) self.Play();
  }(*this, wish));
}

// The step from the start to the rest. With offset 50, index 1 gives {50, 0}, so Init places the
// node at its resting x less 50.
Vec2 UIOpenAni::Way() const {
  static constexpr Vec2 ways[] = {{0, 1}, {1, 0}, {-1, 0}, {0, -1}};
  return ways[int(dicrectionType.value)] * offset;
}

// The resting values are taken once, as a replay in mid-motion would otherwise make a halfway
// position the new rest. Where a needed rect is missing, taken_ stays false and the next Init
// tries again.
void UIOpenAni::TakeFirstValues() {
  if (taken_) return;
  if ((moveOn || scaleOn || jumpOn) && !rect_) {
    rect_ = node().rect();
    if (!rect_) return;
  }
  if (moveOn) firstPosition_ = Upright() ? rect_->AnchoredPosition().y : rect_->AnchoredPosition().x;
  if (scaleOn) firstScale_ = node().scale;
  if (jumpOn) firstPosition_ = rect_->AnchoredPosition().y;
  taken_ = true;
}

void UIOpenAni::Init() {
  TakeFirstValues();
  if (fadeOn && group_) {
    Tween::Kill(*group_);
    group_->alpha = firstAlpha.value;
  }
  if (!taken_ || !rect_) return;
  if (moveOn || scaleOn || jumpOn) {
    // Tweens still running would go on writing over the values set below.
    Tween::Kill(*rect_);
    Tween::Kill(node());
  }
  auto at = rect_->AnchoredPosition();
  if (moveOn) {
    (Upright() ? at.y : at.x) = firstPosition_ - (Upright() ? Way().y : Way().x);
    rect_->SetAnchoredPosition(at);
  }
  if (scaleOn) {
    // With scaleOffset 0.5, scaleY gives the factors 1, 0.5, 1 and scaleX gives 0.5, 1, 1. When
    // both are on scaleY wins, as it does in Play.
    bool onlyY = scaleY, onlyX = scaleX && !scaleY;
    node().scale = {firstScale_.x * (onlyY ? 1 : scaleOffset.value), firstScale_.y * (onlyX ? 1 : scaleOffset.value),
                    firstScale_.z * (onlyX || onlyY ? 1 : scaleOffset.value)};
  }
  if (jumpOn) {
    rect_->SetAnchoredPosition({at.x, firstPosition_});
    landing_ = {at.x, firstPosition_ + float(jumpOffsety)};
  }
}

void UIOpenAni::Slide(Vec2 way) {
  // The target is relative to where the node stands, so Init must have set it back by the same
  // step first.
  auto tween = Tweens::Anchored(*rect_, rect_->AnchoredPosition() + way, moveDuration).SetEase(dicrectionEase.value);
  if (loopOn) tween.SetLoops(loopTime, loopType);
}

void UIOpenAni::Play() {
  if (fadeOn && group_) Tweens::Fade(*group_, endAlpha, fadeDuration);
  if ((moveOn || scaleOn) && !rect_) return;
  if (moveOn) Slide(Way());
  if (scaleOn) {
    auto tween = scaleY ? Tween::ScaleY(node(), firstScale_.y, scaleDuration)
                 : scaleX ? Tween::ScaleX(node(), firstScale_.x, scaleDuration)
                          : Tween::Scale(node(), firstScale_, scaleDuration);
    tween.SetEase(scaleEase.value);
  }
  if (jumpOn && rect_) {
    jump_.Kill();
    auto at = node().position;
    // landing_ is an anchored position while the jump moves the node's own, so the difference
    // between the anchored points is carried over.
    auto by = landing_ - rect_->AnchoredPosition();
    jump_ = Tween::Jump(node(), {at.x + by.x, at.y + by.y, at.z}, jumpPower, jumpNum, jumpDuration)
                .SetEase(dicrectionEase.value);
    if (jumpLoop != 0) jump_.SetLoops(jumpLoop, Repeat::Restart);
  }
  OnPlay.Fire(0);
}

void UIOpenAni::SetActive(bool on) {
  if (!on) return void(engine::Start(SetFadeOut()));
  bool shown = node().Active();
  node().SetActive(true);
  // Plays again only after a SetFadeOut. A node still shown is not enabled anew, so onEnablePlay
  // could not start it and StartPlay is called here.
  if (std::exchange(left_, false) && (shown || !onEnablePlay)) StartPlay();
}

// The raised number stops a delayed Play. The node goes inactive after fadeOutDuration, however
// long the fade and the slide take, unless a new start comes in between.
Task<> UIOpenAni::SetFadeOut() {
  Handle<UIOpenAni> self(this);
  int wish = ++wish_;
  left_ = true;
  if (group_) {
    Tween::Kill(*group_);
    if (fadeOn) Tweens::Fade(*group_, firstAlpha, fadeDuration / 2);
  }
  if (moveOn) {
    if (!rect_) co_return;
    Tweens::Anchored(*rect_, rect_->AnchoredPosition() + Way() * -1, moveDuration).SetEase(dicrectionEase.value);
  }
  co_await RealSeconds(fadeOutDuration);
  // self is asked first, for the component may be gone after the wait and wish_ with it.
  if (self && wish == wish_) node().SetActive(false);
}
// Takes the present number without raising it, so a new start during the fade keeps the node
// active.
Task<> UIOpenAni::FadeAndHide() {
  Handle<UIOpenAni> self(this);
  int wish = wish_;
  if (group_) Tweens::Fade(*group_, 0, fadeOutDuration);
  co_await RealSeconds(fadeOutDuration);
  if (self && wish == wish_) node().SetActive(false);
}
Task<> UIOpenAni::SetActiveFalse(float seconds) {
  Handle<UIOpenAni> self(this);
  int wish = wish_;
  co_await RealSeconds(seconds);
  if (self && wish == wish_) co_await FadeAndHide();
}
// The flags are set before activation, so that Start neither plays a second time nor resets the
// node. StartPlay comes before SetActiveFalse, which must take the number of this start.
void UIOpenAni::ShowFor(float seconds) {
  startNotPlay = true;  // for it plays now
  awakeInit = false;
  node().SetActive(true);
  StartPlay();
  Run(SetActiveFalse(seconds));
}
Task<> UIOpenAni::SetActiveFalseWithScale(float seconds) {
  Handle<UIOpenAni> self(this);
  int wish = wish_;
  if (seconds > 0) co_await RealSeconds(seconds);
  if (!self || wish != wish_) co_return;
  node().scale = {1, 1, 1};
  Tween::Scale(node(), Vec3{1, 1, 1} * scaleOffset, scaleDuration).SetEase(scaleEase.value);
  co_await RealSeconds(scaleDuration);
  if (self && wish == wish_) co_await FadeAndHide();
}

void UIPoutAni::PlayAni() {
  // home is read from the present position, so a second start on the way would take a shifted
  // point for it.
  if (playing_.Active() || !targetObject) return;
  auto& target = *targetObject;
  auto out = target.position, home = out;
  out.x += posX;
  playing_ = Sequence(target)
                 .Append(Tween::Move(target, out, duration).SetEase(AniEase.value))
                 .Interval(delay)
                 .Append(Tween::Move(target, home, duration).SetEase(AniEase.value))
                 .Play();
}

void UITouchAni::OnPointerDown(PointerEvent&) {
  // A punch begun during another would start from a scale already changed.
  if (playing_.Active()) return;
  playing_ = Tween::PunchScale(thisObject ? *thisObject : node(), punchVector3, punchTime, punchVibrato, elasticity);
}

// Banners and labels ----------------------------------------------------------------------------

void UIPushTextAni::play() {
  Tweens::Fade(*textCanvasGroup, 1, aniInTime).SetEase(Ease::OutQuad);
  auto* text = textCanvasGroup->node().rect();
  if (!moveText || !text) return;
  auto home = text->AnchoredPosition();
  text->SetAnchoredPosition({home.x - float(moveOffset), home.y});
  Tweens::AnchoredX(*text, home.x, aniInTime).SetEase(Ease::OutBack);
}
// With aniInTime 0.3, delay 1 and aniOutTime 0.2 the text begins to appear at 0.3 seconds,
// everything leaves from 1.3 and the node goes inactive at 1.5. The text's own entrance counts as
// part of the delay.
Task<> UIPushTextAni::Show() {
  auto& strip = back->node();
  auto& stripGroup = strip.GetOrAdd<CanvasGroup>();
  stripGroup.alpha = 1;
  strip.scale.x = 0;
  Tween::ScaleX(strip, 1, aniInTime);
  textCanvasGroup->alpha = 0;
  for (auto& group : fadeObjList) {
    if (!group) continue;
    Tweens::FadeIn(group->node(), aniInTime);
    if (!fadeScaleUp) continue;
    group->node().scale = {};
    Tween::Scale(group->node(), {1, 1, 1}, aniInTime * 2).SetEase(Ease::OutElastic);
  }
  co_await Seconds(aniInTime);
  play();
  if (!fadeOut) co_return;
  co_await Seconds(delay);
  Tweens::Fade(*textCanvasGroup, 0, aniOutTime);
  Tween::ScaleX(strip, 0, aniOutTime);
  Tweens::Fade(stripGroup, 0, aniOutTime).SetEase(Ease::OutExpo);
  for (auto& group : fadeObjList) {
    if (!group) continue;
    Tweens::Fade(*group, 0, aniOutTime);
    if (fadeScaleUp) Tween::Scale(group->node(), {5, 5, 5}, aniOutTime * 2).SetEase(Ease::InOutCubic);
  }
  co_await Seconds(aniOutTime);
  node().SetActive(false);
}

void UIAutoTextScrollAni::Awake() {
  if (!maskRect) maskRect.Set(node().rect());
  if (!targetRect) targetRect.Set(node().GetInChildren<RectTransform>(Hidden::Include));
}
void UIAutoTextScrollAni::Start() {
  // loop is read at the end of each run, so switching it off lets the present run finish.
  endAni = [this] { if (loop) PlayAnimation(); };
  PlayAnimation();
}
void UIAutoTextScrollAni::PlayAnimation() {
  if (targetText)
    if (auto size = Utf16Length(targetText->text.Get()); size != textSize_) {
      textSize_ = size;
      SetAutoScrolling();
    }
  if (!maskRect || !targetRect) return;
  targetRect->SetAnchoredPosition({});
  bool wide = moveDirection == UIAutoTextScrollAni_EMoveDirection::Horizontail;
  auto length = [&](RectTransform& rect) { return wide ? rect.Width() : rect.Height(); };
  float target = length(*targetRect), mask = length(*maskRect), over = target - mask, seconds = 1, distance = 0;
  // A small excess is shrunk away: a target of 110 in a mask of 100 is 0.1 over, which a
  // rateOffset of 0.15 allows. A target of 300 is 200 over and scrolls by -200, in 4 seconds at
  // speed 50.
  if (mask > 0 && over > 0 && over / mask <= rateOffset) {
    SetAutoSize();
    seconds = 0;
  } else if (over >= 0) {
    distance = -over;
    seconds = over / speed;
  }
  Vec2 to = wide ? Vec2{distance, 0} : Vec2{0, distance};
  ani_ = Sequence(*targetRect)
             .Interval(delayTime)
             .Append(Tweens::Anchored(*targetRect, to, seconds).SetEase(aniEase.value))
             .Interval(seconds + delayTime)
             .Play();
  // The handle lets the callback see whether the component still exists when the sequence ends.
  ani_.OnComplete([self = Handle<UIAutoTextScrollAni>(this)] { if (self && self->endAni) self->endAni(); });
}
// Along the run the target takes its preferred length, across it that of the mask.
void UIAutoTextScrollAni::SetAutoScrolling() {
  if (!maskRect || !targetRect) return;
  bool wide = moveDirection == UIAutoTextScrollAni_EMoveDirection::Horizontail;
  if (targetContentSizeFilter)
    (wide ? targetContentSizeFilter->width : targetContentSizeFilter->height) = FitMode::Preferred;
  if (wide) targetRect->SetHeight(maskRect->Height());
  else targetRect->SetWidth(maskRect->Width());
  if (targetText) targetText->autoSize = false;
}
void UIAutoTextScrollAni::SetAutoSize() {
  if (targetContentSizeFilter) {
    // Freed before the size is set, for a preferred fit would put its own size over that of the
    // mask.
    targetContentSizeFilter->width = FitMode::Free;
    targetContentSizeFilter->height = FitMode::Free;
  }
  targetRect->SetSize(maskRect->Size());
  if (targetText) targetText->autoSize = true;
}

// Sounds and figures ----------------------------------------------------------------------------

void UIOpenSound::Play() {
  if (audioClip.value) Managers::Sound().PlayAudioClipEffectSound(audioClip.value);
}

void UISpineColorTweener::Start() {
  auto* figure = node().Get<Figure>();
  if (!figure) return;
  Tween::Value<Color>(
      *figure, "tint", [figure] { return figure->tint; }, [figure](Color tint) { figure->tint = tint; }, dstColor,
      duration)
      .SetEase(easeType.value)
      .SetLoops(iLoopCount, loopType)
      .SetDelay(delay);
}

void SpineParticleEvent::Start() {
  if (auto* figure = node().Get<Figure>())
    figure->happened.Subscribe(this, [this](const std::string& moment) { AnimationEventHandle(moment); });
}
// The moment ptc_play:smoke plays the particles under the listed effects named smoke; without a
// colon the name is empty.
void SpineParticleEvent::AnimationEventHandle(const std::string& moment) {
  auto colon = moment.find(':');
  auto what = moment.substr(0, colon), name = colon == std::string::npos ? std::string() : moment.substr(colon + 1);
  if (what != "ptc_play" && what != "ptc_stop") return;
  for (auto& effect : ParticleList) {
    if (!effect || effect->node().name != name) continue;
    for (auto* part : effect->node().GetAllInChildren<Particles>()) what == "ptc_play" ? part->Play() : part->Stop();
  }
}
