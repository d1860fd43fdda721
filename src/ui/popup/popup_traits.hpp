#pragma once
// What is asked of a popup before it opens. It tells so itself, where it registers:
//
//   static const RegisteredPopup<PopupGacha> registered("PopupGacha", {
//       .onlyOnce = true, .content = Defines::ContentsOpenType::Summon, .example = Examples::Of<PBGacha>(...)});
//
// One that is like most needs no more than its name.
#include "client.hpp"

struct PopupTraits {
  bool window = false;        // leaves the popups under it alone
  bool onlyOnce = false;      // refused while one is open
  bool reused = false;        // an open one is filled again
  bool stopsGame = true;      // fields and idle battles stand still meanwhile
  bool mustStopGame = false;  // and so do the battles of all other modes
  // A new scene doesn't take it along, nor is it closed with all others.
  bool outlastsScenes = false;
  // A lost answer leaves it as it is: it redraws itself with each change of the player's state, or tells what is over.
  bool staysCurrent = false;
  Defines::ContentsOpenType content = Defines::ContentsOpenType::None;  // locked as long as this is
  Ref<PopupArg> (*example)() = nullptr;  // what `--popup` opens it with: ui/popup/examples.hpp

  static const PopupTraits& Of(Define::EPOPUP_TYPE type);
  void KeepFor(const char* popup) const;
};

template <class T>
struct RegisteredPopup : Registered<T> {
  explicit RegisteredPopup(const char* popup, const PopupTraits& traits = {}) : Registered<T>(popup) {
    traits.KeepFor(popup);
  }
};
