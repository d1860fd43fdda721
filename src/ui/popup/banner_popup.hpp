#pragma once
// What the short notices share: a banner opens, its text fades in, and after a while both leave. No key
// closes them.
#include "model/popups/common.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/zw_tmpro.hpp"

class BannerPopup : public PopupBase {
 public:
  Link<ZWTMPro> textDesc{this, "textDesc"};
  Link<Node> touchLock{this, "touchLock"};              // keeps touches away while the banner opens
  Link<RectTransform> back{this, "back"};               // the banner
  Link<RectTransform> upPostion{this, "upPostion"};     // where it stands in place of the middle
  Link<RectTransform> downPotion{this, "downPotion"};
  Setting<float> aniOutTime{this, "aniOutTime", 0.3f};  // of each step of leaving

  void PressBackButton() override {}

 protected:
  void OnEnable() override {}                           // the key is for what lies under it
  enum Axis { Width, Height };
  void Place(Defines::PopupPush_POSITION_STATE position);
  Task<> WakeUP(Text text, Color color, Axis opens = Width, float seconds = 0.3f);
  void FadeText(float alpha, float seconds) { Tweens::Fade(Words(), alpha, seconds); }
  void FadeBanner() { Tweens::Fade(Group(), 0, aniOutTime).SetEase(Ease::OutExpo); }
  Task<> SlideAway(float stay);                         // leaves upwards
  CanvasGroup& Group() const { return back->node().GetOrAdd<CanvasGroup>(); }

 private:
  Label& Words() const { return *textDesc->node().Get<Label>(); }
};
