// What the popup manager does beyond its queues: locked content, error boxes and short notices.
#include "model/popups/common.hpp"
#include "state/content_open.hpp"
#include "ui/popup/popup_stack.hpp"

using Define::EPOPUP_TYPE;

bool PopupStack::CheckContentLockState(EPOPUP_TYPE type) {
  auto content = PopupTraits::Of(type).content;
  if (content == Defines::ContentsOpenType::None) return false;
  if (!ZKUserInfo::EnterContent(content)) return true;
  ZKUserInfo::OnEnterToNewContent.Fire(content);
  return false;
}

void PopupStack::ShowServerError(Errors error, bool closeGame, std::function<void()> onConfirm) {
  auto box = New<PBConfirm>();
  box->strDesc = Managers::String().GetErrorString(int(error));
  box->subjectConfirm = closeGame ? [] { Loop::Quit(); } : std::move(onConfirm);
  ShowPopupBox(EPOPUP_TYPE::PopupConfirm, box);
}
void PopupStack::ShowClientError(Errors error, bool show) {
  constexpr auto Reconnecting = EPOPUP_TYPE::PopupReconnectServer;
  bool known = error == Errors::E_Client_Unknown && (IsPopupActive(Reconnecting) || IsWaitPopup(Reconnecting));
  if (show && !known) ShowServerError(error);      // he reads already what went wrong
}

// One notice is open at a time; it shows the waiting texts one after another.
void PopupStack::ShowMiniPushPopup(const std::string& text, float stayTime, float upTime) {
  auto push = New<PBMiniPush>();
  push->strDesc = text;
  push->position = Defines::PopupPush_POSITION_STATE::UP;
  push->stayTime = stayTime;
  push->upTime = upTime;
  miniPushes_.push_back(push);
  OpenMiniPush();
}
void PopupStack::OpenMiniPush() {
  if (IsWaitPopup(EPOPUP_TYPE::PopupMiniPush) || IsPopupActive(EPOPUP_TYPE::PopupMiniPush)) return;
  ShowPopupBox(EPOPUP_TYPE::PopupMiniPush, NextMiniPush(), false);
}
Ref<PBMiniPush> PopupStack::NextMiniPush() {
  if (miniPushes_.empty()) return {};
  auto next = miniPushes_.front();
  miniPushes_.pop_front();
  return next;
}
