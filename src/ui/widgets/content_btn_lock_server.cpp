#include "core/notices.hpp"
#include "state/server_events.hpp"
#include "ui/widgets/content_locks.hpp"

void ContentBtnLockServer::Start() {
  if (lockBtn && lockStrID != 0) lockBtn->clicked.SubscribeFirst(1, this, [this] { ShowPush(lockStrID); });
  auto verdict = ZKUserInfo::GetClientLockEventSubID(serverEventType);
  using enum Define::ClientLockEventSubID;
  if (parentObj && (verdict == None || verdict == DeActiveUI || verdict == LockActiveUI))
    parentObj->SetActive(verdict != DeActiveUI);
  Lock(verdict == LockActiveUI);
}
void ContentBtnLockServer::Lock(bool locked) {
  if (auto* button = node().Get<Button>(); button && locked) button->interactable = false;
  if (lockBtn) lockBtn->node().SetActive(locked);
  for (auto& shown : objsToHide)
    if (shown) shown->SetActive(!locked);
}

static const Registered<ContentBtnLockServer> registered("ContentBtnLockServer");
