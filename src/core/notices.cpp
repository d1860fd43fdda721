/*
 * Builds the arguments of short notices, questions and confirmations and hands them to the popup
 * manager. The functions that wait poll two things: a result that the popup's callbacks set, and
 * whether a popup of that type is still open or queued. So a task also goes on when its popup
 * disappears unanswered.
 */
#include "core/notices.hpp"

#include "engine/ui/input.hpp"

using Define::EPOPUP_TYPE;

// A fresh PBPush is made only to read its usual time.
void ShowPush(const std::string& text, PushState state) { ShowPush(text, PBPush().pushTime, state); }
void ShowPush(const std::string& text, float seconds, PushState state, PushPlace place) {
  auto push = New<PBPush>();
  push->strDesc = text;
  push->pushTime = seconds;
  push->state = state;
  push->position = place;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupPush, push);
}
void ShowPush(int stringID, PushState state) { ShowPush(Managers::String().GetString(stringID), state); }
void ShowPush(int stringID, float seconds, PushState state, PushPlace place) {
  ShowPush(Managers::String().GetString(stringID), seconds, state, place);
}

void CopyAndTell(const std::string& text) {
  constexpr int Copied = 27299;
  Input::SetClipboard(text);
  ShowPush(Copied, PushState::NORMAL);
}

static bool OpenOrQueued(EPOPUP_TYPE type) {
  return Managers::Popup().IsPopupActive(type) || Managers::Popup().IsWaitPopup(type);
}

Task<Answer> Ask(Ref<PBYesNo> question) {
  // Shared, because the popup's callbacks may outlive this task and still write to it.
  auto answer = std::make_shared<std::optional<Answer>>();
  question->subjectYes = [=] { *answer = Answer::Yes; };
  question->subjectNo = [=] { *answer = Answer::No; };
  // A refused popup would never call back.
  if (Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupYesNo, question) == -1) co_return Answer::Gone;
  // Queued counts as well, since a popup opens in a later frame; a test for open ones alone would
  // end the wait at once.
  co_await Until([=] { return *answer || !OpenOrQueued(EPOPUP_TYPE::PopupYesNo); });
  co_return answer->value_or(Answer::Gone);
}
Task<Answer> Ask(int stringID) {
  auto question = New<PBYesNo>();
  question->strDesc = Managers::String().GetString(stringID);
  return Ask(question);
}

Task<bool> Confirm(Ref<PBConfirm> notice) {
  auto confirmed = std::make_shared<bool>(false);
  notice->subjectConfirm = [=] { *confirmed = true; };
  if (Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupConfirm, notice) == -1) co_return false;
  // If the popup goes while nothing was confirmed, the wait ends and the flag is still false.
  co_await Until([=] { return *confirmed || !OpenOrQueued(EPOPUP_TYPE::PopupConfirm); });
  co_return *confirmed;
}
void ShowConfirm(int stringID) {
  auto notice = New<PBConfirm>();
  notice->strDescID = stringID;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupConfirm, notice);
}

Task<bool> OpenPopup(EPOPUP_TYPE type, Ref<PopupArg> arg) {
  // The wait ends when the popup is open, or when it has left the queue without opening. A refusal
  // skips it.
  if (Managers::Popup().ShowPopupBox(type, arg) != -1)
    co_await Until([=] { return Managers::Popup().IsPopupActive(type) || !Managers::Popup().IsWaitPopup(type); });
  co_return Managers::Popup().IsPopupActive(type);  // one that was open already counts
}

void OpenOrGoHome(EPOPUP_TYPE type, Ref<PopupArg> arg) {
  // Set before the popup is asked for, so that the argument already carries the way home.
  arg->otherwise = [] { Managers::Scene().ReturnAfkScene(); };
  Managers::Popup().ShowPopupBox(type, arg);
}

Task<> Opened(EPOPUP_TYPE type) {
  bool asked = false;  // that may only happen later
  co_await Until([=]() mutable {
    // Remembers whether the popup was ever seen waiting. Not yet asked for: waited is false, go
    // on. Queued: asked becomes true. Neither queued nor open after that: waited is true and waits
    // false, so it could not be had and the task ends.
    bool waits = Managers::Popup().IsWaitPopup(type), waited = std::exchange(asked, asked || waits);
    return Managers::Popup().IsPopupActive(type) || (waited && !waits);
  });
}
