/*
 * Declares the board, its cards and the help window that they share. The board owns the pages and
 * makes the cards and tabs as copies of two origins; a card holds only the mission it was last
 * given. Cards don't know the help window: they call back through explain, and the board passes
 * the text on. The owner calls Init itself, even while the board is hidden, so that IsAlarm and
 * IsAllClear can be asked before it is opened.
 */
#pragma once
// A board of the guide: pages with missions, of which the main one rewards the whole page.
#include "core/request_guard.hpp"
#include "screens/missions/guide.hpp"
#include "ui/lists/copies.hpp"
#include "ui/lists/tab_pages.hpp"
#include "ui/widgets/reward_cell.hpp"

class GuideMissionNewHelpPopup final : public Component {    // explains a mission
 public:
  Link<ZWTMPro> text{this, "text"};
  Link<Button> confirmBtn{this, "confirmBtn"};
  void SetText(int stringID) { text->SetStringID(stringID), node().SetActive(true); }

 private:
  void Start() override { confirmBtn->clicked.SubscribeFirst(1, this, [this] { node().SetActive(false); }); }
};

class GuideMissionNewViewItem final : public Component {     // one mission
 public:
  Link<ZWTMPro> descText{this, "descText"}, clearCountText{this, "clearCountText"};
  Link<Image> mainGaugeRect{this, "mainGaugeRect"};
  Link<ResourceRewardUI> rewardUI1{this, "rewardUI1"}, rewardUI2{this, "rewardUI2"};
  Link<Button> shortcutBtn{this, "shortcutBtn"}, getRewardBtn{this, "getRewardBtn"}, helpBtn{this, "helpBtn"};
  Link<Node> endBtn{this, "endBtn"}, lockObject{this, "lockObject"};
  Link<Node> completeBox{this, "completeBox", Optional};     // around one whose reward waits

  // Set by the board for each card; while it is empty, the help button does nothing.
  std::function<void(int stringID)> explain;
  void Init(const GuideMission& mission);

 private:
  void Start() override;
  GuideMission info_;
  RequestGuard asked_{getRewardBtn};
};

class GuideMissionNewLayer final : public Component {
 public:
  Setting<Defines::MissionType> missionType{this, "missionType", Defines::MissionType::ContentsGuide};
  Setting<int> stringIDTab{this, "stringIDTab", 43067};      // with the page's number
  Setting<int> stringIDMain{this, "stringIDMain", 43067};    // likewise: what the main mission asks for
  Link<TabButton> newTabOrigin{this, "newTabOrigin"};
  Link<GuideMissionNewViewItem> newViewOrigin{this, "newViewOrigin"};
  Link<GuideMissionNewHelpPopup> popupHelp{this, "popupHelp"};

  // The main mission
  Link<ZWTMPro> mainDesc{this, "mainDesc"}, mainCount{this, "mainCount"};
  Link<Image> mainGaugeRect{this, "mainGaugeRect"};
  Link<ResourceRewardUI> mainReward{this, "mainReward"};
  Link<Button> getRewardBtn{this, "getRewardBtn"};
  Link<Node> clearObj{this, "clearObj"};
  Setting<bool> claimsAll{this, "claimsAll"};                // a button takes all that is ready on the page
  Link<Button> allRecieveReward{this, "allRecieveReward"};

  void Init();                                               // hidden still
  void UpdateUI();
  // False until Init has filled the pages.
  bool IsAlarm() const { return AnyReady(pages_); }
  bool IsAllClear() const;

 private:
  void Start() override;
  int LatestPage() const;
  void DrawPage(const std::vector<GuideMission>& missions);
  void ClaimAll();

  GuidePages pages_;
  // A key of pages_ and tabList_, not a position: page numbers may have gaps.
  int currentOpenPage_ = 1;
  Copies<GuideMissionNewViewItem> cards_{newViewOrigin};
  Copies<TabButton> tabCopies_{newTabOrigin};
  // Reused by all pages. The view at i shows mission i + 1 of the open page, because mission 0 is
  // the main one.
  std::vector<Handle<GuideMissionNewViewItem>> viewList_;
  std::map<int, Handle<TabButton>> tabList_;
  RequestGuard asked_{getRewardBtn, allRecieveReward};
};
