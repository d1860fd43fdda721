/*
 * Opens a banner along one axis, fades its text in and later moves it out while it fades. A
 * subclass calls Place() for the position, then awaits WakeUP() and SlideAway() in that order.
 */
#include "ui/popup/banner_popup.hpp"

using Defines::PopupPush_POSITION_STATE;

void BannerPopup::Place(PopupPush_POSITION_STATE position) {
  // The middle is where the banner already stands.
  if (position == PopupPush_POSITION_STATE::MIDDLE) return;
  auto& mark = position == PopupPush_POSITION_STATE::UP ? upPostion : downPotion;
  back->node().SetWorldPosition(mark->node().WorldPosition());
}

Task<> BannerPopup::WakeUP(Text text, Color color, Axis opens, float seconds) {
  auto& banner = back->node();
  Group().blocksTouches = false;                        // what lies under it can still be pressed
  (opens == Width ? banner.scale.x : banner.scale.y) = 0;
  opens == Width ? Tween::ScaleX(banner, 1, seconds) : Tween::ScaleY(banner, 1, seconds);
  textDesc->SetText(text);
  // The text starts transparent and appears only once the banner is fully open. By default
  // touchLock goes after 0.3 + 0.3 = 0.6 seconds.
  textDesc->SetColor(color.WithAlpha(0));
  co_await RealSeconds(seconds);  // what it locks is free again even while the game stands still
  Tweens::Fade(Words(), 1, 0.3f).SetEase(Ease::OutQuad);
  co_await RealSeconds(0.3);
  touchLock->SetActive(false);
}

Task<> BannerPopup::SlideAway(float stay) {
  co_await Seconds(stay);
  FadeText(0, aniOutTime);
  Tweens::AnchoredY(*back, back->Height(), aniOutTime);
  FadeBanner();
  co_await Seconds(aniOutTime);
}
