#pragma once
// What a button tells of the content behind it: that it is still locked, newly opened, or in season.
//
//   lock_.targetContent = Defines::ContentsOpenType::Pet;    on the button's own object
#include "engine/ui/controls.hpp"
#include "state/content_open.hpp"
#include "ui/text/zw_tmpro.hpp"

// On the object of a button or toggle. It locks it until the player has come far enough, and marks it as new until
// he has been there.
class ContentBtnLockNew final : public Component {
 public:
  Setting<Defines::ContentsOpenType> targetContent{this, "targetContent"};
  Link<Button> lockBtn{this, "lockBtn", Optional};           // lies over the button while it is locked, and says why
  Link<Node> newIcon{this, "newIcon", Optional};
  Define::ContentLockState contentLockState{};

  bool IsLocked() const { return contentLockState == Define::ContentLockState::Lock; }

 private:
  void Start() override;
  void Show(const ZKUserInfo::ContentState& content);
  void Lock(bool locked);
  void MarkAsNew(const LockContentsNewScript& info);
};

// Beside anything else that leads into a content: switches one object, which is the lock, or the content itself.
class LockContentsNewOnOff final : public Component {
 public:
  Setting<Define::OnOff> setActive{this, "setActive"};       // ON: the object is the lock
  Link<Node> lockContentsNewObj{this, "lockContentsNewObj", Optional};
  Setting<Defines::ContentsOpenType> targetContent{this, "targetContent"};
  Link<Button> lockBtn{this, "lockBtn", Optional};           // says what opens it
  std::int64_t openValue = 0;                                // of what the lock counts

  bool IsLock() const { return (setActive == Define::OnOff::ON) == isLock_; }  // as it was when the screen opened
  void DeactiveLockSystem() { Show(false); }

 private:
  void Awake() override;
  void Show(bool locked);
  bool isLock_ = true;
};

// The older lock: the story opens the content.
class ContentBtnLock final : public Component {
 public:
  Setting<Defines::ContentsStoryLimit> contentsStoryLimit{
      this, "contentsStoryLimit", Defines::ContentsStoryLimit::Gacha};
  Link<Image> lockImg{this, "lockImg", Optional};            // a button on it says what opens the content
  Link<ZWTMPro> lockText{this, "lockText", Optional};        // the chapter and stage
  Setting<bool> openWait{this, "openWait", false};           // announced, and not there yet
  Setting<int> openWaitstringID{this, "openWaitstringID", 27379};

 private:
  void Start() override;
  void Lock(bool locked);
  void Explain(std::int64_t story) const;
};

// On the object of a button whose content the server can hide or lock for a while.
class ContentBtnLockServer final : public Component {
 public:
  Link<Node> parentObj{this, "parentObj", Optional};         // hidden together with the content
  Link<Button> lockBtn{this, "lockBtn", Optional};           // lies over the button while it is locked, and says why
  Setting<Defines::ServerEventType> serverEventType{this, "serverEventType"};
  Setting<int> lockStrID{this, "lockStrID"};                 // 0: no explanation
  Links<Node> objsToHide{this, "objsToHide", Optional};      // while it is locked

 private:
  void Start() override;
  void Show(bool locked);
};

// A mark on the buttons of modes that have seasons, while one is played.
class ContentSeasonOpen final : public Component {
 public:
  Link<Node> seasonOpenObj{this, "seasonOpenObj"};
  Setting<Defines::ContentsType> contentType{this, "contentType"};

 private:
  void Start() override;
  void UpdateUI();
};
