/*
 * Shows the unit of one of up to five slots with its art, background and size, and fades the rest
 * of the screen when nobody touches it. ShowSlot is the way in for another slot: it sets slot_ and
 * unitID_, which UpdateUnit and ShowArt then read. Update marks touches in each frame, and a timer
 * begun in Start reads that mark to decide on the fade. Zooming and swiping share dragLocked_, so
 * that the end of a pinch does not change the unit.
 */
#include "scenes/hub/profile_panel.hpp"

#include "core/game_server_events.hpp"
#include "core/main_menu.hpp"
#include "core/notices.hpp"
#include "engine/ui/input.hpp"
#include "state/local_data.hpp"
#include "state/social/profile.hpp"
#include "state/story/lessons.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"

using LocalData::KeyType::ViewModeIllustEffectList, LocalData::KeyType::ViewModeIllustIndex,
    LocalData::KeyType::ViewModeIllustList;

namespace {

constexpr float GaugeStart = 12;           // what is seen of it at the smallest size

// A stored list shorter than slots is filled up with usual and a longer one is cut, so indexing by
// slot_ stays in range. A stored {true} with five slots and usual false gives true and four times
// false.
std::vector<bool> Choices(const LocalData::Key<std::vector<bool>>& key, std::size_t slots, bool usual) {
  auto stored = LocalData::Get(key, std::vector<bool>(slots, usual));
  stored.resize(slots, usual);
  return stored;
}
int UnitOf(int slot) { return ZKUserInfo::my.subProfileSet ? ZKUserInfo::GetProfileUnitID(slot) : 0; }
int BackOf(int slot) { return ZKUserInfo::my.subProfileSet ? ZKUserInfo::GetProfileBackUID(slot) : 0; }
bool Filled(int slot) { return UnitOf(slot) > 0; }
bool HasSeveral() { return ZKUserInfo::my.subProfileSet && ZKUserInfo::IsMultiProfile(); }

}  // namespace

// Taken before UpdateGauge first resizes the bar, since later the rect no longer tells its full
// width.
void IngameProfileUI::Awake() { gaugeSize_ = mainGaugeRect->Size().x - GaugeStart; }

void IngameProfileUI::Start() {
  // Both lists must be filled before ShowSlot below, as UpdateUnit reads them by slot.
  illust_ = Choices(ViewModeIllustList, Slots, false);
  effect_ = Choices(ViewModeIllustEffectList, Slots, true);
  illusttoggle->clicked.Subscribe(this, [this] {
    illust_[slot_] = illusttoggle->isOn;
    LocalData::Set(ViewModeIllustList, illust_);
    ShowArt();
    Run(Rest(*illusttoggle));
  });
  illustEffecttoggle->clicked.Subscribe(this, [this] {
    effect_[slot_] = illustEffecttoggle->isOn;
    LocalData::Set(ViewModeIllustEffectList, effect_);
    ShowArt();
    unitAni->StartPlay();
    Run(Rest(*illustEffecttoggle));
  });
  unitProfile->spineSetting = [this] { illustEffecttoggle->node().SetActive(unitProfile->ExistIdlebgx()); };
  constexpr int NeedsLegend = 39248;
  notIllustBtn->clicked.Subscribe(this, [] { ShowPush(NeedsLegend); });
  plusBtn->clicked.Subscribe(this, [this] { Zoom(true); });
  minusBtn->clicked.Subscribe(this, [this] { Zoom(false); });
  viewModeBtnOnBtn->clicked.Subscribe(this, [this] { ViewModeOnOff(true); });
  Managers::Popup().OnClosePopupSubject.Subscribe(this, [this](bool) { ViewModeOnOff(true); });

  // The stored slot may be out of range or empty by now; an empty one gives way to slot 0.
  int stored = std::clamp(LocalData::Get(ViewModeIllustIndex, 0), 0, Slots - 1);
  ShowSlot(Filled(stored) ? stored : 0);
  viewModeBtnOnBtn->node().SetActive(false);
  dragArrowObj->SetActive(HasSeveral());
  FollowReplies();
  ZKUserInfo::OnceLearnt(this, ZKUserInfo::GuideMissions, TutorialEventType::GuideMissionTapChange2, [this] {
    Every(
        fadeTime, this,
        [this] {
          // Each tick clears the mark and fades only if no touch came since the last one. With 5
          // seconds, a touch at second 1 is cleared at 5 and the fade begins at 10. fades_ keeps a
          // faded screen from fading again.
          if (!std::exchange(touched_, false) && fades_ && isMainTab) ViewModeOnOff(false);
        },
        FirstTick::AtOnce);
  });
}

void IngameProfileUI::FollowReplies() {
  auto& events = Managers::Server().Events();
  auto renew = [this] {
    int slot = Filled(slot_) ? slot_ : 0;  // its unit may have been taken out
    // Without this check each reply would throw away the player's zoom. The toggle's visibility
    // stands for the right to the second picture as UpdateUnit last saw it.
    bool asBefore = slot == slot_ && UnitOf(slot) == unitID_ && BackOf(slot) == back_ &&
                    ZKUserInfo::HasSecondPicture(unitID_) == illusttoggle->node().ActiveSelf();
    if (!asBefore) ShowSlot(slot);         // it comes in anew, in its own size
    dragArrowObj->SetActive(HasSeveral());
  };
  events.OnSetProfileAck.Subscribe(this, renew);
  GameServerEvents::OnSignUserAck.Subscribe(this, renew);    // again: an answer may have been lost
  events.OnUnitItemMountAck.Subscribe(this, [this](int unitID) { if (unitID == unitID_) UpdateUnit(); });
  events.OnEquipMountAllAck.Subscribe(this, [this](int) { UpdateUnit(); });
  events.OnEquipReleaseAllAck.Subscribe(this, [this](auto&) { UpdateUnit(); });
}

// The units -----------------------------------------------------------------------------------------------

void IngameProfileUI::ShowSlot(int slot) {
  slot_ = slot;
  unitID_ = UnitOf(slot);
  UpdateUnit();
  UpdateBack(BackOf(slot));
  LocalData::Set(ViewModeIllustIndex, slot);
}

void IngameProfileUI::UpdateUnit() {
  bool allowed = ZKUserInfo::HasSecondPicture(unitID_);
  notIllustBtn->node().SetActive(unitID_ > 0 && !allowed);
  illusttoggle->node().SetActive(allowed);
  // The choice in illust_ stays untouched when the art is not allowed, so it counts again once it
  // is.
  illusttoggle->isOn.SetSilently(allowed && illust_[slot_]);
  illustEffecttoggle->node().SetActive(false);               // until its art turns out to have a background
  illustEffecttoggle->isOn.SetSilently(effect_[slot_]);
  ShowArt();
  unitAni->StartPlay();
}
void IngameProfileUI::ShowArt() {
  unitProfile->bgxAnimOn = !illustEffecttoggle->isOn;
  unitProfile->SetSpMode(illusttoggle->isOn, false);
  unitProfile->Init(unitID_);
  zoom_ = 1;                               // it comes in its own size
  UpdateGauge();
}
Task<> IngameProfileUI::Rest(Toggle& toggle) {  // so that the art can be loaded
  toggle.interactable = false;
  co_await Seconds(1);
  toggle.interactable = true;
}

// A number below 1 means the default picture. The image is loaded even off the main tab, because
// SetProfileOnOff only switches the nodes and loads nothing.
void IngameProfileUI::UpdateBack(int back) {
  back_ = back;
  viewModeDefaultBack->SetActive(back < 1 && isMainTab);
  viewModeBack->node().SetActive(back >= 1 && isMainTab);
  backAni->StartPlay();
  if (back >= 1) Run(Icons::LoadProfileBackGroundImage(viewModeBack, back));
}

void IngameProfileUI::SetProfileOnOff(bool isActive) {
  unitProfileParent->SetActive(isActive);
  int back = BackOf(slot_);
  viewModeDefaultBack->SetActive(isActive && back < 1);
  viewModeBack->node().SetActive(isActive && back >= 1);
  ViewModeOnOff(true);
  if (isActive) for (auto* part : {&unitAni, &backAni}) (*part)->StartPlay();
}
void IngameProfileUI::SetViewModeOffList(bool isActive) {
  for (auto& part : viewmodeOffList)
    if (part) part->SetActive(isActive);
}

// Looking at the unit alone -------------------------------------------------------------------------------

void IngameProfileUI::ViewModeOnOff(bool on) {
  // Turning on counts as a touch, so the next tick only clears the mark and the screen stays for
  // at least one whole fadeTime.
  fades_ = touched_ = on;
  bool faded = !on && isMainTab;
  viewModeBtnOnBtn->node().SetActive(faded);
  for (auto& layer : viewmodeBtnList) {
    if (!layer) continue;
    // A fade still running would go on pulling alpha down after the reset.
    Tween::Kill(*layer);
    layer->alpha = 1;
    if (faded) Tweens::Fade(*layer, 0, fadeOutTime).SetEase(Ease::InQuint);
  }
  dragArrowObj->SetActive(!faded && isMainTab && HasSeveral());
}

// Size ----------------------------------------------------------------------------------------------------

void IngameProfileUI::Zoom(bool in) {
  auto* art = unitProfile->skeletonGraphic.get();
  if (!art) return;                                          // a still picture stays as it is
  float smallest = unitProfile->originSkeletonGraphicScale.x;
  // The upper bound is never below the lower one, which std::clamp requires. With a step of 0.1, 1
  // goes to 1.1, and 2.45 stops at 2.5.
  zoom_ = std::clamp(zoom_ + (in ? zoomSpeed : -zoomSpeed), smallest, std::max(smallest, profileMaxSize.value));
  Tween::Scale(art->node(), {zoom_, zoom_, art->node().scale.z}, zoomDuration);
  UpdateGauge();
}
// Maps zoom_ between the smallest and the largest size to the bar's width. With sizes 0.5 to 2.5,
// zoom 1 and gaugeSize_ 200, the share is 0.25 and the width 62. A still picture has share 0.
void IngameProfileUI::UpdateGauge() {
  float smallest = unitProfile->originSkeletonGraphicScale.x;
  float share =
      unitProfile->skeletonGraphic && profileMaxSize > smallest ? (zoom_ - smallest) / (profileMaxSize - smallest) : 0;
  Tweens::Size(*mainGaugeRect, {std::max(0.f, share) * gaugeSize_ + GaugeStart, mainGaugeRect->SizeDelta().y},
               zoomDuration);
}

// Fingers -------------------------------------------------------------------------------------------------

void IngameProfileUI::Update() {
  bool covered = Managers::Popup().IsShowPopup() || Managers::Popup().IsWaitPopup() || Managers::TutorialPlays();
  touched_ |= covered || !Input::Touches().empty();          // who reads what lies over the menus still needs them
  if (covered) return;
  if (Input::Touches().size() == 2) Pinch();
  else if (touch_ != Touch::Stopped) {
    // Resetting here makes UnlockDrag run once for each pinch, not in every frame without two
    // fingers.
    touch_ = Touch::Stopped;
    Run(UnlockDrag());
  }
}

// The first move of two fingers decides whether the unit grows or shrinks, as long as they stay.
void IngameProfileUI::Pinch() {
  constexpr float Widens = 5;              // pixels
  auto& fingers = Input::Touches();
  dragLocked_ = true;
  if (touch_ == Touch::Stopped) return void(touch_ = Touch::Moved);
  auto moved = [](auto& finger) { return finger.delta != Vec2(); };
  if (!moved(fingers[0]) || !moved(fingers[1])) return;
  // Taking each finger's delta off its position gives the distance one frame ago. Fingers at x 100
  // and 300 with deltas -4 and 4 are 200 apart and were 192; 8 exceeds Widens, so the unit grows.
  auto apart = fingers[0].position - fingers[1].position, before = apart - fingers[0].delta + fingers[1].delta;
  if (touch_ == Touch::Moved) touch_ = apart.Length() - before.Length() > Widens ? Touch::SizeUp : Touch::SizeDown;
  Zoom(touch_ == Touch::SizeUp);
}
// Fingers seldom lift together, and the last one's drag would otherwise end as a swipe.
Task<> IngameProfileUI::UnlockDrag() {
  co_await Seconds(dragLockTime);
  dragLocked_ = false;
}

void IngameProfileUI::OnEndDrag(PointerEvent& event) {
  float way = event.position.x - event.pressPosition.x;
  if (std::abs(way) < slideMinLength || dragLocked_) return;
  if (int next = NextSlot(way < 0 ? 1 : -1); next != slot_) ShowSlot(next);
}
// The second modulo keeps negative sums in range: slot 0 with step -1 gives (-1 + 5) % 5 = 4. The
// last round comes back to slot_ itself, so with a lone unit OnEndDrag changes nothing.
int IngameProfileUI::NextSlot(int step) const {
  for (int i = 1; i <= Slots; ++i)
    if (int slot = ((slot_ + step * i) % Slots + Slots) % Slots; Filled(slot)) return slot;
  return 0;
}

static const Registered<IngameProfileUI> registered("IngameProfileUI");
