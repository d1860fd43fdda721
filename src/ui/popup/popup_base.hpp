#pragma once
// The component at the root of every popup.
//
//   class PopupGreeting final : public PopupOf<PBGreeting> {
//     Link<Label> descText{this, "descText"};
//     void Start() override { descText->text = arg->strDesc; }  // the record it was opened with
//     void OnClosePopup() override { PopupOf::OnClosePopup(); ... }
//   };
//   static const RegisteredPopup<PopupGreeting> registered("PopupGreeting");
#include "core/managers.hpp"
#include "engine/audio/clip.hpp"
#include "engine/ui/canvas.hpp"
#include "ui/popup/popup_traits.hpp"

class PopupBase : public Component {
 public:
  Define::EPOPUP_TYPE popupboxType{};
  int popupUID = -1;               // closes it by id
  bool isBackground = false;       // asked for with the dimming overlay
  bool isRecycle = false;          // an open popup is filled again: its views exist already

  Setting<Ref<AudioClip>> alarmAudioSource{this, "alarmAudioSource"};
  Setting<bool> isFullPopup{this, "isFullPopup", true};  // covers those below; else a tap beside it closes it
  Setting<bool> isAfeectedBlockUI{this, "isAfeectedBlockUI", true};  // no back key while input is blocked
  Setting<Defines::ContentsType> contentsType{this, "contentsType"};

  virtual void InitPopupbox(Ref<PopupArg>) {}
  virtual void PressBackButton() { Close(); }
  virtual void OnClosePopup();     // inside the call that closes it, which is still seen

  void Close();
  bool Closing() const { return closing_; }
  bool IsFocus() const;            // the front popup
  void PlayAlarm();

 protected:
  PopupBase();                     // only popups of their own are made
  void OnEnable() override;
  Ref<PopupArg> given_;            // to open it anew

 private:
  friend class PopupStack;
  void Show(bool seen, bool inReach);
  bool closing_ = false;
  bool outdated_ = false;          // it may show what was before: an answer was lost
  Subscription backKey_;
};

void WarnOfOtherArg(const Ref<PopupArg>& given, const std::type_info& wanted);

// The popup's own kind of record. What was opened without one gets one with the usual values; so does what was opened
// with another kind, which the log tells.
template <class Arg>
Ref<Arg> ArgOf(const Ref<PopupArg>& arg) {
  if (dynamic_cast<Arg*>(arg.get())) return Ref<Arg>(arg);
  WarnOfOtherArg(arg, typeid(Arg));
  return New<Arg>();
}

// A popup that keeps the record it was opened with:  class PopupYesNo final : public PopupOf<PBYesNo>
template <class Arg, class Base = PopupBase>
class PopupOf : public Base {
 public:
  void InitPopupbox(Ref<PopupArg> given) override { this->given_ = arg = ArgOf<Arg>(given); }

 protected:
  Ref<Arg> arg = New<Arg>();
};

// Music of its own, heard while the popup is the front full one.
class PopupBgmController final : public Component {
 public:
  Setting<Ref<AudioClip>> bgm{this, "bgm"};
  Setting<bool> OnEnableBgm{this, "OnEnableBgm", true};
  void Play() { if (OnEnableBgm) PlayNow(); }
  void StopBgm();

 private:
  void Start() override { PlayNow(); }
  void PlayNow();
};
