/*
 * Hides or locks a button by the server's verdict for one event type, and follows that verdict as
 * it changes.
 */
#include "core/notices.hpp"
#include "state/server_events.hpp"
#include "ui/widgets/content_locks.hpp"

using enum Define::ClientLockEventSubID;

void ContentBtnLockServer::Start() {
  if (lockBtn && lockStrID != 0) lockBtn->clicked.SubscribeFirst(1, this, [this] { ShowPush(lockStrID); });
  auto verdict = [type = serverEventType.value] { return ZKUserInfo::GetClientLockEventSubID(type); };
  WatchPolled(this, verdict, [=, this](auto now) {           // the server may change its mind while it is seen
    // A locked content keeps its parent shown, so that the lock can be seen. Other verdicts leave
    // the parent as it is.
    if (parentObj && (now == None || now == DeActiveUI || now == LockActiveUI)) parentObj->SetActive(now != DeActiveUI);
    auto* button = node().Get<Button>();
    // The button asks for the verdict itself to know when it is free again.
    if (button && now == LockActiveUI) button->LockUntil([=] { return verdict() != LockActiveUI; });
    Show(now == LockActiveUI);
  });
}
void ContentBtnLockServer::Show(bool locked) {
  if (lockBtn) lockBtn->node().SetActive(locked);
  for (auto& shown : objsToHide)
    if (shown) shown->SetActive(!locked);
}

static const Registered<ContentBtnLockServer> registered("ContentBtnLockServer");
