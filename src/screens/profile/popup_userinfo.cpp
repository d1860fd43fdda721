// The profile of a player. On his own he also takes the rewards for his levels.
#include "core/game_server_events.hpp"
#include "core/tutorial.hpp"
#include "model/lists.hpp"
#include "model/popups/social.hpp"
#include "scenes/tutorial/tutorial_manager.hpp"
#include "screens/profile/user_info_ui.hpp"
#include "state/story/tutorials.hpp"
#include "state/units/levels.hpp"
#include "state/user_info.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/lists/base_recycle_able_scroll_view.hpp"
#include "ui/widgets/reward_list.hpp"

using namespace Defines;

// Shows the profile of another player, or the player's own together with the list of rewards for
// his levels. PopupUserinfo decides by its argument, fills the list with the levels that give
// something and lets it glide to the last one claimed; each cell sends the claim and redraws when
// the user data changes. The level returned here divides the list: rows up to it are claimed, and
// without a progress record it is 0, so none are.
static int ClaimedLevel() {
  return ZKUserInfo::my.gameRewardProgressInfo ? ZKUserInfo::my.gameRewardProgressInfo->levelReward : 0;
}

class LevelUpRewardScrollViewItem final : public BaseScrollViewItem<Ref<UnitLevelScript>> {
 public:
  Link<ZWTMPro> titleText{this, "titleText"};
  Link<Node> completeObj{this, "completeObj"}, learnAbleObj{this, "learnAbleObj"}, notLearnObj{this, "notLearnObj"},
      ableGaugeObj{this, "ableGaugeObj"};
  Link<ResourceRecycleRewardUI> rewawrd1{this, "rewawrd1"};
  Link<Button> rewardBtn{this, "rewardBtn"};

  // A cell can be given another row later, so row and index are both stored before UpdateUI, which
  // reads them.
  void Init(const Ref<UnitLevelScript>& row, int index) override {
    row_ = row;
    index_ = index;
    UpdateUI();
    titleText->SetText(row->unitlevel);
    rewawrd1->Init(row->rewardType, row->rewardValue, 0, 0, -1);
  }

 private:
  void Start() override {
    // The request doesn't say which level is meant. The cell isn't changed here either: it redraws
    // through OnChangeResult.
    rewardBtn->clicked.SubscribeFirst(3, this, [this] { asked_.Send(LevelUpRewardReq()); });
    // The notice can come before Init has given the cell a row, and UpdateUI would then read a
    // null row_.
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { if (row_) UpdateUI(); });
  }
  void UpdateUI() {
    // With level 10 claimed and the player at 15, the row for 10 is complete, the row for 15 can
    // be taken and the row for 20 is still out of reach. Exactly one of the three states is shown.
    bool claimed = ClaimedLevel() >= row_->unitlevel, reached = ZKUserInfo::GetUserLevel() >= row_->unitlevel;
    completeObj->SetActive(claimed);
    learnAbleObj->SetActive(!claimed && reached);
    rewardBtn->node().SetActive(!claimed && reached);
    notLearnObj->SetActive(!claimed && !reached);
    // The first row goes without a gauge, whatever the level.
    ableGaugeObj->SetActive(index_ > 0 && reached);
  }
  Ref<UnitLevelScript> row_;
  int index_ = 0;
  RequestGuard asked_{rewardBtn};
};

class LevelUpRewardScrollView final
    : public BaseRecycleAbleScrollView<LevelUpRewardScrollViewItem, Ref<UnitLevelScript>> {
 public:
  Task<> SetInitScrollView(int targetLevel) {
    co_await EndOfFrame();
    int row = 0;
    // In a list of levels 5, 10 and 15 the target 10 stops at row 1. A target of 0 matches none
    // and leaves row at 3, the size of the list.
    for (auto& level : itemDataList) {
      if (level->unitlevel == targetLevel) break;
      ++row;
    }
    if (row == int(itemDataList.size())) co_return;          // nothing was claimed yet
    auto& view = GetScrollRect();
    view.ShowItem(row);
    // The jump to the row serves to learn its scroll position, which must be read before the view
    // is put back to the top.
    auto there = view.NormalizedPosition();
    view.SetVerticalPosition(1);                             // and glides to it from the top
    Tweens::Scroll(view, there, 0.5f);
  }

 private:
  void SetItem(LevelUpRewardScrollViewItem& cell, int index) override {
    cell.Init(itemDataList[std::size_t(index)], index);
  }
};

static const Registered<LevelUpRewardScrollViewItem> item("LevelUpRewardScrollViewItem");
static const Registered<LevelUpRewardScrollView> list("LevelUpRewardScrollView");

namespace {

class PopupUserinfo final : public PopupBase {
 public:
  Link<UserInfoUI> infoUI{this, "infoUI"};
  Link<Node> levelUpScrollviewObj{this, "levelUpScrollviewObj"};
  Link<LevelUpRewardScrollView> levelUpScrollview{this, "levelUpScrollview"};
  Link<Button> closeBtn{this, "closeBtn"};

  void InitPopupbox(Ref<PopupArg> given) override {
    // An argument of another kind, or none, leaves other_ empty, and Start takes that to mean the
    // player himself.
    if (auto* other = dynamic_cast<PBUserinfo*>(given.get())) other_ = Ref<PBUserinfo>(other);
  }

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    levelUpScrollviewObj->SetActive(!other_);
    if (other_ && other_->userData) {
      infoUI->partyType = other_->partyType;
      infoUI->UpdateInfo(*other_->userData, other_->userDataType);
    } else {
      ShowOwn();
    }
    FollowTutorial();
  }
  void ShowOwn() {
    infoUI->UpdateMyInfo();
    // Takes any arguments, so that one handler fits events that carry different data. The check
    // keeps a late event from redrawing a popup that is already closing.
    auto again = [this](auto&&...) { if (!Closing()) infoUI->UpdateMyInfo(); };
    auto& events = Managers::Server().Events();
    events.OnChangeNickNameAck.Subscribe(this, again);
    events.OnSetProfileAck.Subscribe(this, again);
    ZKUserInfo::my.OnUserLevelUp.Subscribe(this, again);
    Managers::Popup().OncloseFullPopupSubject.Subscribe(this, again);  // a place for a skill leads to the party editor

    auto rewards = SortedByKey(FindAll(Tables().UnitLevel.Rows(), [](auto& row) { return row.rewardType > 0; }),
                               [](auto& row) { return row.unitExp; });
    int target = 0;
    // Runs through the sorted rows and keeps the last match: with rewards at 5, 10 and 15 and
    // level 12 claimed, target ends at 10. It stays 0 when nothing matches.
    for (auto& row : rewards)
      if (row->unitlevel <= ClaimedLevel()) target = row->unitlevel;
    // Subscribed before the list is filled and reloaded, so that the notice of this first filling
    // isn't missed.
    levelUpScrollview->OnItemListReplace.Subscribe(
        this, [this, target](int) { Run(levelUpScrollview->SetInitScrollView(target)); });
    levelUpScrollview->SetItemList(rewards);
    levelUpScrollview->ReloadData();
  }
  void FollowTutorial() {                  // which leads through the popup and closes it itself
    isTutorial_ = !ZKUserInfo::CheckTutorialClearList(MainTutorialID) && Managers::Has<PlayingTutorial>();
    if (!isTutorial_) return;
    Managers::Get<PlayingTutorial>().OnDispatchTutorial.Subscribe(this, [this](const TutorialEvent& event) {
      // From here on the back button works again, even if the tutorial is still playing.
      if (event.tutorialEventType == TutorialEventType::TutorialMainSave) isTutorial_ = false;
    });
  }
  // The close button comes through here too, so the tutorial can't be left by either way while it
  // leads.
  void PressBackButton() override { if (!isTutorial_ || !Managers::TutorialPlays()) Close(); }

  Ref<PBUserinfo> other_;                  // none: the player himself
  bool isTutorial_ = false;
};

}  // namespace

static const RegisteredPopup<PopupUserinfo> registered("PopupUserinfo", {.stopsGame = false});
