#pragma once
// All popups: the requests that wait, those that are open in the order in which they were shown, and
// what lies over the screen beside them. Calls only queue; once a frame the queues are worked off.
#include <deque>

#include "engine/ui/canvas.hpp"
#include "ui/popup/fetch_notice.hpp"
#include "ui/popup/popup_base.hpp"

struct PBMiniPush;

constexpr auto Unnumbered = Define::EPOPUP_TYPE(-1);
const PopupTraits* FindPopup(std::string_view name);  // none: no popup has registered with it

class PopupStack final : public PopupManager {
 public:
  ~PopupStack();
  void Init();  // the three canvases, which stay as long as this does

  int ShowPopupBox(Define::EPOPUP_TYPE type, Ref<PopupArg> arg = PopupArg::empty(),
                   bool backgroundOverlay = true) override;
  // One that has no number is opened by the name of its class, and closes itself.
  int ShowPopupBox(std::string name, Ref<PopupArg> arg = PopupArg::empty(), bool backgroundOverlay = true);
  void ClosePopupBox(PopupBase* popup);
  void ClosePopupBox(Define::EPOPUP_TYPE type) override;
  void ClosePopupBox(int id) override;
  void CloseAllPopupBox();        // but for the lock screen and what outlasts scenes
  // What a screen shows has ended: all that lies over it closes, then the screen. After a fight that leads home;
  // one from which the player only looks at the screen goes on.
  void End(PopupBase& screen);
  Task<> End(Handle<PopupBase> screen, int text);  // once the player has read why
  void CloseFrontPopupBox();      // a tap beside it; full popups stay
  void ClearPopupBox() override;  // the scene changes
  // An answer was lost: the popup that asked and those below it may offer at an old price what was done already; when
  // it is gone, all may. As soon as one of them is the front one, it closes when it is a box, for it asks about one
  // thing as it was; a screen opens anew on the same tab. What the player writes is left as it is.
  void Renew(Node* asker) override;

  bool IsShowPopup() const override { return !open_.empty(); }
  bool IsPopupActive(Define::EPOPUP_TYPE type) const override { return GetActivePopupBox(type); }
  bool IsWaitPopup() const override { return !requests_.empty() || !coming_->empty(); }
  bool IsWaitPopup(Define::EPOPUP_TYPE type) const override;
  PopupBase* GetActivePopupBox(Define::EPOPUP_TYPE type) const;
  std::size_t GetCountActivePopupbox() const { return open_.size(); }
  bool CheckExistFullPopup() const;
  bool HoldsPlayer() const;       // something is open that is more than a short notice
  bool IsGameStopPopup() const override;
  bool IsGameMustStopPopup() const override;

  int ReservationPopup(Define::EPOPUP_TYPE type, Ref<PopupArg> arg, bool backgroundOverlay = true,
                       bool menuVisible = true) override;
  bool IsReservationPopup() const override { return !reserved_.empty(); }
  void ReservationPopupClear() override { reserved_.clear(); }
  void ShowReservationPopup() override;
  bool CheckContainPopup(Define::EPOPUP_TYPE type) const override;

  void ShowServerError(Errors error, bool closeGame = false, std::function<void()> onConfirm = {}) override;
  void ShowClientError(Errors error, bool show = true) override;
  void ShowMiniPushPopup(const std::string& text, float stayTime = 0.5f, float upTime = 1.2f) override;
  Ref<PBMiniPush> NextMiniPush();  // what the open one shows next; none when nothing waits
  std::size_t MiniPushesWaiting() const { return miniPushes_.size(); }

  // Who takes the back key: the last one
  void AddFocus(PopupBase& popup);
  void RemoveFocus(PopupBase& popup);
  bool IsFocus(const PopupBase& popup) const { return !focus_.empty() && focus_.back() == popup.Id(); }

  // Covers of the whole screen
  void ShowWait() override {  // stays where it is while it is shown
    if (wait_ && !wait_->ActiveSelf()) Cover(wait_, true);
  }
  void CloseWait() override { Cover(wait_, false); }
  void OpenBlockInputUI() override { Cover(blockInput_, true); }
  void CloseBlockInputUI() override { Cover(blockInput_, false); }
  bool IsOpenBlockInputPopup() const { return blockInput_ && blockInput_->ActiveSelf(); }
  void OpenBlackUI() { Cover(black_, true); }
  void CloseBlackUI() { Cover(black_, false); }

  // Tutorials have a canvas of their own, and are no popups to anybody else.
  Task<bool> TutorialShowPopupBox(std::string name);  // false: there is none of that name
  Task<bool> TutorialShowPopupBox(int id) { return TutorialShowPopupBox("Tutorial_" + std::to_string(id)); }
  void TutorialCanvasClear();
  bool IsOpenPopupTutorials() const;
  bool IsOpenPopupTutorialContents() const;  // no popup takes the back key meanwhile
  bool IsOpenTutorialPopup() const;          // one that is seen
  Canvas& TutorialCanvas() const { return *tutorialCanvas_; }
  Canvas& PopupCanvas() const { return *canvas_; }

  Value<bool> systemMenuVisible;

 private:
  struct Request {
    int uid;
    Define::EPOPUP_TYPE type;
    Ref<PopupArg> arg;
    bool overlay, menu = false;
    std::string name = std::string(EnumName(type));
    std::vector<std::string> tabs = {};  // that it opens with
    std::optional<Handle<PopupBase>> outdated = {};  // whose place it takes: seen until then
  };
  struct Coming {  // a popup whose template is being loaded
    Coming(PopupStack& stack, Define::EPOPUP_TYPE type);
    ~Coming();
    std::shared_ptr<std::vector<Define::EPOPUP_TYPE>> all;
    Define::EPOPUP_TYPE type;
  };
  bool IsWindow(const PopupBase& popup) const;
  bool Close(PopupBase& popup);  // false when it already closes
  void OpenMiniPush();
  void Pump();
  void DestroyClosed();
  Task<> Show(Request request);
  Task<Ref<Template>> Fetch(std::string bundle, std::string name, std::function<bool()> wanted);
  void ShowAgain(PopupBase& popup, const Request& request);
  void Fill(PopupBase& popup, const Request& request);
  static void ShowMenu(const Request& request);
  void Finish(PopupBase& popup);
  void RenewFront();
  void ShowFullPopups();
  void ShowOverlay();
  static void Cover(Handle<Node>& cover, bool shown);
  bool CheckContentLockState(Define::EPOPUP_TYPE type);

  Handle<Canvas> canvas_, tutorialCanvas_, touchCanvas_;
  Handle<Node> overlay_, wait_, blockInput_, black_;
  Handle<FetchNotice> fetch_;
  std::vector<Handle<PopupBase>> open_, closing_;
  std::deque<Request> requests_;
  std::vector<Request> reserved_;
  std::vector<ObjectId> focus_;  // in the order of their registration
  std::deque<Ref<PBMiniPush>> miniPushes_;
  int nextUid_ = 1, clears_ = 0;
  double darkUntil_ = 0;         // one has closed and the next is on its way
  std::shared_ptr<std::vector<Define::EPOPUP_TYPE>> coming_ =
      std::make_shared<std::vector<Define::EPOPUP_TYPE>>();  // neither queued nor open yet
};
