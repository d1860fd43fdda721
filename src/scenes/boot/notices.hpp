#pragma once
// What stands between the player and the game while the client is brought up to date. These are panels of
// their scenes: popups and string tables don't exist yet.
#include "engine/ui/widgets.hpp"

// A newer version: update now, or not now when it is only recommended.
class UpdateNoticeUI final : public Component {
 public:
  Link<Label> title{this, "title"};
  Link<Label> desc{this, "desc"};
  Link<Label> preVersionTitle{this, "preVersionTitle"};
  Link<Label> preVersion{this, "preVersion"};
  Link<Label> curVersionTitle{this, "curVersionTitle"};
  Link<Label> curVersion{this, "curVersion"};
  Link<Label> recommandNoBtnText{this, "recommandNoBtnText"};
  Link<Label> updateBtnText{this, "updateBtnText"};
  Link<Button> recommandNoBtn{this, "recommandNoBtn"};
  Link<Button> updateBtn{this, "updateBtn"};
  bool bSelectNoUpdate = false;

  static bool CheckUpdate();
  void Show();

 private:
  void Awake() override;
};

// The service asks for a newer version while the content is brought up to date: to the store, or out.
class PopupAppUpdateBox final : public Component {
 public:
  Link<Label> titleText{this, "titleText"};
  Link<Label> descText{this, "descText"};
  Link<Label> noticeText{this, "noticeText"};
  Link<Label> marketText{this, "marketText"};
  Link<Label> quitText{this, "quitText"};
  Link<Button> btnMarket{this, "btnMarket"};
  Link<Button> btnQuit{this, "btnQuit"};

  void Show(const Ref<MarketInfo2>& market);

 private:
  void Start() override;
  std::string marketURL_;
};

// Asks before something is downloaded.
class PopupPatchInfoBox final : public Component {
 public:
  Link<Label> titleText{this, "titleText"};
  Link<Label> downloadTitleText{this, "downloadTitleText"};
  Link<Label> recommandWifiText{this, "recommandWifiText"};
  Link<Label> downloadMBText{this, "downloadMBText"};
  Link<Label> confirmText{this, "confirmText"};
  Link<Button> confirmBtn{this, "confirmBtn"};

  void Show(std::uint64_t bytes, std::function<void()> action);

 private:
  void Start() override;
  std::uint64_t downloadMB_ = 0;
  std::function<void()> action_;
};

// How much is to be downloaded now, and how much later.
class PopupOptionalDownload final : public Component {
 public:
  Link<Label> titleText{this, "titleText"};
  Link<Label> infoText{this, "infoText"};
  Link<Label> downloadMBText{this, "downloadMBText"};
  Link<Label> optionalDownloadMBText{this, "optionalDownloadMBText"};
  Link<Label> recommendWifiText{this, "recommendWifiText"};
  Link<Label> confirmText{this, "confirmText"};
  Link<Button> confirmBtn{this, "confirmBtn"};
  bool bConfirm = false;

  void Show();
  void Close();

 private:
  void Start() override;
};
