#pragma once
// Which contents the player has reached.
#include "client.hpp"

namespace ZKUserInfo {

struct ContentState {
  bool open = true;
  bool isNew = false;                 // opened, and its tutorial not seen yet
  Ref<LockContentsNewScript> script;  // what opens it; none for content that always is
  explicit operator bool() const { return open; }
};
ContentState CheckContentOpen(Defines::ContentsOpenType content);
ContentState CheckContentOpen(Ref<LockContentsNewScript> script);
// Tells it at once, and again whenever the player has come further in what opens the content.
void WatchContent(Component* owner, Defines::ContentsOpenType content,
                  std::function<void(const ContentState&)> handler);
bool CheckClearTutorial(int tutorialID);  // the ones that the client counts itself, below 1000

void ShowPushForlockContent(const Ref<LockContentsNewScript>& script);  // says what opens it
bool EnterContent(Defines::ContentsOpenType content);  // whether it is open; else the player is told
inline Event<Defines::ContentsOpenType> OnEnterToNewContent;  // its buttons drop their "new" mark

}  // namespace ZKUserInfo
