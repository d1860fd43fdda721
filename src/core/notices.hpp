#pragma once
// Short notices, and questions whose answer a task waits for:
//
//   if (co_await Ask(question) != Answer::Yes) co_return;
#include "core/managers.hpp"
#include "model/popups/common.hpp"

using PushState = Defines::PopupPush_STATE;
using PushPlace = Defines::PopupPush_POSITION_STATE;
void ShowPush(const std::string& text, PushState state = PushState::UP);
void ShowPush(const std::string& text, float seconds, PushState state = PushState::UP,
              PushPlace place = PushPlace::MIDDLE);
void ShowPush(int stringID, PushState state = PushState::UP);
void ShowPush(int stringID, float seconds, PushState state = PushState::UP, PushPlace place = PushPlace::MIDDLE);
void CopyAndTell(const std::string& text);  // to the clipboard

// Gone: the question was refused, or went without an answer, as on a scene change.
enum class Answer { Yes, No, Gone };
Task<Answer> Ask(Ref<PBYesNo> question);
Task<Answer> Ask(int stringID);

// Opens a popup and waits until it stands open; false when that will not happen.
Task<bool> OpenPopup(Define::EPOPUP_TYPE type, Ref<PopupArg> arg);

// Opens a popup through which a fight is left. Who can't have it goes home.
void OpenOrGoHome(Define::EPOPUP_TYPE type, Ref<PopupArg> arg = New<PopupArg>());

// Ends when a popup that somebody else opens stands open, and also when it could not be had.
Task<> Opened(Define::EPOPUP_TYPE type);

// Tells the player something that he has to confirm; false when the notice went without that.
Task<bool> Confirm(Ref<PBConfirm> notice);
void ShowConfirm(int stringID);  // the same, where nobody waits for it
