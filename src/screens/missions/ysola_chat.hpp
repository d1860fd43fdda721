#pragma once
// Ysola talks about the chosen mission, line by line. When she has finished, the buttons show that fit it.
#include "core/request_guard.hpp"
#include "ui/lists/copies.hpp"
#include "ui/widgets/animations.hpp"
#include "ui/widgets/reward_cell.hpp"

class YsolaChatScrollViewItem final : public Component {     // a line of hers, or of the player
 public:
  Link<ZWTMPro> dialogText{this, "dialogText"};
  void Init(const YsolaDialogScript& line, bool atOnce, float typingTime) {
    if (atOnce) return dialogText->SetStringID(line.dialogStr);
    dialogText->SetTextTyping(line.dialogStr, typingTime);
    if (auto* sound = node().Get<UIOpenSound>()) sound->Play();
  }
};

class YsolaChatBox final : public Component {
 public:
  Link<YsolaChatScrollViewItem> ysolaChatItem{this, "ysolaChatItem"}, userChatItem{this, "userChatItem"};
  Link<ScrollView> scrollRect{this, "scrollRect"};           // holds both
  Link<CanvasGroup> rewardCanvas{this, "rewardCanvas"};
  Link<ResourceRewardUI> rewardOrigin{this, "rewardOrigin"};
  Link<Button> skipBtn{this, "skipBtn"}, startMissionBtn{this, "startMissionBtn"},
      changeMissionBtn{this, "changeMissionBtn"};
  Link<Button> moveBtn{this, "moveBtn"}, resetBtn{this, "resetBtn"}, clearBtn{this, "clearBtn"},
      allClearBtn{this, "allClearBtn"};
  // Say that the mission is under way, or that it is done.
  Link<Node> progressMissionBtn{this, "progressMissionBtn"}, completeBtn{this, "completeBtn"};
  Setting<float> typingTime{this, "typingTime", 0.02f};      // seconds for each letter

  void Init(int missionID, bool bForceSkip);                 // begins to talk; all lines at once if forced
  void UpdateUI();

 private:
  void Awake() override { HideButtons(); }
  void Start() override;
  void HideButtons();
  void ShowRewards();
  int DialogueOf(bool claimable) const;
  Task<> Chat(std::vector<Ref<YsolaDialogScript>> lines, bool toTheEnd, CancelToken cancel);
  void ShowGoing(const MissionData& mission);
  bool IsSpecial() const { return mission_->missionType == Defines::MissionType::YsolaMissionSpecial; }

  Ref<MissionInfoScript> mission_;
  Copies<YsolaChatScrollViewItem> hers_{ysolaChatItem}, his_{userChatItem};
  Copies<ResourceRewardUI> rewards_{rewardOrigin};
  CancelSource chat_;
  bool skip_ = false;
  RequestGuard asked_{startMissionBtn, changeMissionBtn, clearBtn, resetBtn, allClearBtn};
};
