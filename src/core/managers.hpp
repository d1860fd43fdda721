#pragma once
// The managers that the whole client shares, from Managers::Popup() down. What stands here are their
// faces, so that lower layers can ask for a popup or a text without knowing the screens; each is
// implemented where it belongs, and tests put recorders in their place:
//
//   struct Popups : PopupManager { ... } popups;
//   Managers::Set<PopupManager>(&popups);
#include "client.hpp"
#include "core/slang.hpp"

namespace Managers {

template <class M>
inline M* instance = nullptr;
template <class M>
void Set(M* manager) { instance<M> = manager; }
template <class M>
bool Has() { return instance<M>; }
template <class M>
M& Get() { return instance<M> ? *instance<M> : throw Absent(__PRETTY_FUNCTION__); }

}  // namespace Managers

class PopupBase;  // a popup's component
class BaseScene;  // the component that runs a scene

class PopupManager {
 public:
  // Queues a popup; it opens in a later frame. Gives its id, or -1 when it is refused.
  virtual int ShowPopupBox(Define::EPOPUP_TYPE type, Ref<PopupArg> arg = PopupArg::empty(),
                           bool backgroundOverlay = true) = 0;
  virtual void ClosePopupBox(Define::EPOPUP_TYPE type) = 0;
  virtual void ClosePopupBox(int id) = 0;
  virtual bool IsPopupActive(Define::EPOPUP_TYPE type) const = 0;   // open; queued ones don't count
  virtual bool IsWaitPopup(Define::EPOPUP_TYPE type) const = 0;     // queued, or its template is being loaded
  virtual int ReservationPopup(Define::EPOPUP_TYPE type, Ref<PopupArg> arg, bool backgroundOverlay = true,
                               bool menuVisible = true) = 0;
  virtual bool CheckContainPopup(Define::EPOPUP_TYPE type) const = 0;  // open or reserved
  virtual void ShowServerError(Errors error, bool closeGame = false, std::function<void()> onConfirm = {}) = 0;
  virtual void ShowClientError(Errors error, bool show = true) = 0;
  virtual void ShowMiniPushPopup(const std::string& text, float stayTime = 0.5f, float upTime = 1.2f) = 0;

  virtual bool IsShowPopup() const { return false; }          // any is open
  virtual bool IsWaitPopup() const { return false; }
  virtual bool IsGameStopPopup() const { return false; }      // one for which fields and idle battles stand still
  virtual bool IsGameMustStopPopup() const { return false; }  // one for which every battle does
  virtual bool IsReservationPopup() const { return false; }
  virtual void ReservationPopupClear() {}
  virtual void ShowReservationPopup() {}
  virtual void ClearPopupBox() {}                             // for a scene change
  virtual void OpenBlockInputUI() {}                          // nothing can be touched until it is closed
  virtual void CloseBlockInputUI() {}
  virtual void ShowWait() {}                                  // the sign that an answer is awaited
  virtual void CloseWait() {}
  virtual void Renew(Node* asker) {}  // signed in again: the answer to this part of a popup was lost; none: it is gone

  Event<> OnshowPopupSubject;                                 // a popup was shown
  Event<> OncloseFullPopupSubject;                            // a popup that covers the screen is to be closed
  Event<bool> OnClosePopupSubject;  // popups are gone; true when one of them covered the screen

 protected:
  ~PopupManager() = default;
};

class StringManager {
 public:
  virtual void Init() {}                                            // the language has changed
  virtual std::string GetString(int id) const = 0;                  // "" when there is none
  // Of an error, or of the service.
  virtual std::string GetString(int id, Define::StringFileType) const { return GetString(id); }
  virtual std::string GetErrorString(int error) const = 0;
  virtual void SetExchangeString(const List<Ref<StringInfo>>& texts) = 0;
  virtual bool HasSlang(std::string_view, SlangList::Kind) const { return false; }
  // A player's text, banned words masked.
  virtual std::string Filter(std::string_view text) const { return std::string(text); }

 protected:
  ~StringManager() = default;
};

class SceneManagerEx {
 public:
  virtual void LoadScene(Define::Scene scene) = 0;                  // ignored while another change runs
  virtual Define::Scene CurrentSceneType() const = 0;
  virtual BaseScene* CurrentScene() const = 0;
  virtual void SetCurrentScene(BaseScene*) {}                       // by the scene itself, when it wakes
  virtual void SetCurrentSceneType(Define::Scene) {}                // by scenes that are entered without a change
  virtual bool MoveScene() const = 0;                               // a change runs
  void ReturnAfkScene() { LoadScene(Define::Scene::AFKTrainingScene); }

 protected:
  ~SceneManagerEx() = default;
};

namespace Managers {
inline PopupManager& Popup() { return Get<PopupManager>(); }
inline StringManager& String() { return Get<StringManager>(); }
inline SceneManagerEx& Scene() { return Get<SceneManagerEx>(); }
}  // namespace Managers
