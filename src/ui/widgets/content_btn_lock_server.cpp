// The button of a content that the server can hide or lock for a while. It decides once, when it starts.
#include "core/notices.hpp"
#include "engine/ui/controls.hpp"
#include "state/server_events.hpp"

class ContentBtnLockServer final : public Component {
 public:
  Link<Node> parentObj{this, "parentObj"};  // hidden together with the content
  Link<Button> lockBtn{this,
                       "lockBtn"};  // lies over the button while it is locked and says why; may be absent
  Setting<Defines::ServerEventType> serverEventType{this, "serverEventType"};
  Setting<int> lockStrID{this, "lockStrID"};   // 0: no explanation
  Links<Node> objsToHide{this, "objsToHide"};  // while it is locked

 private:
  void Start() override {
    if (lockBtn && lockStrID != 0) lockBtn->clicked.SubscribeFirst(1, this, [this] { ShowPush(lockStrID); });
    auto verdict = ZKUserInfo::GetClientLockEventSubID(serverEventType);
    using enum Define::ClientLockEventSubID;
    if (verdict == None || verdict == DeActiveUI || verdict == LockActiveUI)
      parentObj->SetActive(verdict != DeActiveUI);
    Lock(verdict == LockActiveUI);
  }
  void Lock(bool locked) {
    if (auto* button = node().Get<Button>(); button && locked) button->interactable = false;
    if (lockBtn) lockBtn->node().SetActive(locked);
    for (auto& shown : objsToHide)
      if (shown) shown->SetActive(!locked);
  }
};

static const Registered<ContentBtnLockServer> registered("ContentBtnLockServer");
