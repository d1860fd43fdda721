#pragma once
// What a player sees while the servers are looked after. Both notices stand in their scenes: there may be
// neither popups nor string tables yet.
#include "engine/ui/widgets.hpp"
#include "model/records.hpp"

// While the content is brought up to date: counts down, and tells its owner when the time has come.
class PopupMaintenanceBox final : public Component {
 public:
  Link<Label> titleText{this, "titleText"};
  Link<Label> descText{this, "descText"};
  Link<Label> noticeText{this, "noticeText"};  // the time that is left
  Link<Label> pageText{this, "pageText"};
  Link<Label> quitText{this, "quitText"};
  Link<Button> btnPage{this, "btnPage"};
  Link<Button> btnQuit{this, "btnQuit"};

  using OnCloseCallback = std::function<void()>;
  void Show(const TotalServiceStateInfo& state, OnCloseCallback callback);
  void Show(const ServiceStateInfo& state, OnCloseCallback callback);
  void Close();                                // calls back, once

 private:
  void Start() override;
  void SetMaintenance(DateTime end);
  Task<> CountDown(double seconds, CancelToken cancel);
  void SetRemainTimer(double seconds);

  CancelSource countdown_;
  OnCloseCallback closeCallback_;
};

// In place of signing in. It stays: the player can only read on, or leave.
class CloseNoticeUI final : public Component {
 public:
  Link<Button> cafeBtn{this, "cafeBtn"};
  Link<Button> closeBtn{this, "closeBtn"};
  Link<Label> title{this, "title"};
  Link<Label> timeTitle{this, "timeTitle"};
  Link<Label> timeDesc{this, "timeDesc"};
  Link<Label> descText{this, "descText"};
  Link<Label> cafeBtnText{this, "cafeBtnText"};
  Link<Label> closeBtnText{this, "closeBtnText"};

  static bool CheckCloseServer();              // also when nobody knows how the service stands
  static bool ChecktMaintenanceTime();
  void Show();

 private:
  void Start() override;
  void UpdateTime();
  bool isOver_ = false;
};
