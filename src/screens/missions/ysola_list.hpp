/*
 * Declares the list of Ysola's missions from the single row up to the box that joins it to her
 * chat. A row draws the state of its own mission, the scroll view turns a click on a row into
 * OnItemClick, and the box answers by choosing that mission and handing its ID to the chat box.
 */
#pragma once
// Ysola's missions of one kind, and what she says about the chosen one.
#include "screens/missions/ysola_chat.hpp"
#include "ui/lists/base_scroll_view.hpp"

class YsolaMissionScrollViewItem final : public BaseScrollViewItem<Ref<MissionInfoScript>> {
 public:
  Link<Button> button{this, "button"};
  Link<ZWTMPro> missionTitleText{this, "missionTitleText"}, progressCountText{this, "progressCountText"};
  Link<Image> progressGauge{this, "progressGauge"};
  Link<Node> clearObj{this, "clearObj"}, lockObj{this, "lockObj"}, selectObj{this, "selectObj"},
      alarmObj{this, "alarmObj"};

  Ref<MissionInfoScript> Info;
  // Info is set first because UpdateUI reads the mission from it.
  void Init(const Ref<MissionInfoScript>& mission, int) override { Info = mission, UpdateUI(); }
  void UpdateUI();
  bool IsClearAble() const { return isClearAble_; }

 private:
  void YsolaSpecialMission();
  void ShowClear(bool clear);
  bool isClearAble_ = false;                                 // together with others; special ones never are
};

class YsolaMissionScrollView final : public BaseScrollView<YsolaMissionScrollViewItem, Ref<MissionInfoScript>> {
 public:
  void SetSelect(int missionID);
  void UpdateUI();

 private:
  void InitFirstItem(YsolaMissionScrollViewItem& item) override {
    // The click passes on the item and not its mission, so the listener reads whatever Info holds
    // at that moment, even after Init has given the row another mission.
    item.button->clicked.Subscribe(&item, [this, &item] { OnItemClick.Fire(&item); });
  }
};

class YsolaMissionListBox final : public Component {
 public:
  Link<YsolaMissionScrollView> scrollView{this, "scrollView"};
  Link<YsolaChatBox> ysolaChatBox{this, "ysolaChatBox"};

  void Init(Defines::MissionType type);
  // Fetches the rows again but keeps the choice, while Init drops it.
  void UpdateUI();

 private:
  void Start() override;
  // Also starts her talk again from the beginning, with all lines at once if asked.
  void Select(int missionID, bool allAtOnce = false);
  void Cleared(int missionID);
  Defines::MissionType missionType_{};
  // -1 while nothing is chosen.
  int curMissionID_ = -1;
  RequestGuard asked_{this};
};
