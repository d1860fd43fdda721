// What the stars of a hard chapter bring: steps along a bar, each with its reward.
#include "core/game_server_events.hpp"
#include "core/request_guard.hpp"
#include "model/popups/common.hpp"
#include "state/story/chapters.hpp"
#include "state/story/hard_story.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/lists/copies.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/reward_cell.hpp"
#include "ui/widgets/tab_choice.hpp"

namespace {

using Step = Ref<HardStoryStarRewardScript>;

// Shows one step in one of three states, worked out from the stars collected in the chapter and
// from rewardStar, the star count up to which rewards were taken. For a step at 10 stars, 8
// collected leave it locked; 12 collected and 5 taken make it ready; 10 taken make it complete.
class StoryHardRewardScrollViewItem final : public BaseScrollViewItem<Step> {
 public:
  Link<ResourceRewardUI> rewardUI{this, "rewardUI"};
  // The reward is out of reach, can be taken, or was taken.
  Link<Node> lockObj{this, "lockObj"}, clearObj{this, "clearObj"}, completeObj{this, "completeObj"};
  // The way from no stars to the first reward, which only that one has, and the way to the next reward
  Link<Image> leftgaugeRect{this, "leftgaugeRect"}, rightgaugeRect{this, "rightgaugeRect"};
  Link<Node> handleRect{this, "handleRect"};                 // exactly this many stars
  Link<ZWTMPro> Level_off{this, "Level_off"}, Level_on{this, "Level_on"};
  Link<Button> rewardBtn{this, "rewardBtn"};

  void Init(const Step& step, int index) override {
    chapter_ = step->Chapter;
    // A chapter without a play record counts as 0 stars and nothing taken, so its steps are
    // locked.
    auto play = ZKUserInfo::GetStoryHardChapterPlayData(step->Chapter);
    int stars = play ? DataManagerExtension::GetHardStoryStageStarCollect(*play) : 0,
        taken = play ? play->rewardStar : 0;
    bool reached = stars >= step->StarCount;
    ready_ = reached && taken < step->StarCount;
    lockObj->SetActive(!reached);
    clearObj->SetActive(ready_);
    completeObj->SetActive(taken >= step->StarCount);
    rewardBtn->node().SetActive(ready_);
    Level_off->node().SetActive(!reached);
    Level_on->node().SetActive(reached);
    for (auto* level : {&Level_off, &Level_on}) (*level)->SetText(step->StarCount);
    rewardUI->Init(step->rewardType, step->rewardValue);
    leftgaugeRect->node().Parent()->SetActive(index == 0);  // with its track
    // With 4 stars and a first step at 10, the bar is filled to 0.4. The lower bound of 1 avoids a
    // division by zero for a step without stars.
    leftgaugeRect->fillAmount = Clamp01(float(stars) / float(std::max(1, step->StarCount)));
    // Either full or empty, without a part in between. For a step at 10, exactly 10 stars leave it
    // empty and show the handle, and 11 fill it and hide the handle.
    rightgaugeRect->fillAmount = stars > step->StarCount;
    handleRect->SetActive(stars > 0 && stars == step->StarCount);
  }

 private:
  void Start() override {
    rewardBtn->clicked.Subscribe(this, [this] {
      // The request names the chapter and not the step. The item changes nothing itself: its state
      // is worked out anew when the popup fills the list after the answer.
      if (ready_) asked_.Send(StoryHardDungeonCompleteStarReq(chapter_));
    });
  }
  RequestGuard asked_{rewardBtn};
  int chapter_ = 0;
  bool ready_ = false;
};
class StoryHardRewardScrollView final : public BaseScrollView<StoryHardRewardScrollViewItem, Step> {};

class ChapterTab final : public Component {
 public:
  Link<Toggle> tabToggle{this, "tabToggle"};
  Link<ZWTMPro> chapterText{this, "chapterText"};
};

// Makes one tab for each hard chapter and shows the steps of the chosen one, starting with the
// chapter in arg->value.
class PopupStoryHardRewardList final : public PopupOf<PBInt> {
 public:
  Link<StoryHardRewardScrollView> scrollView{this, "scrollView"};
  Link<ChapterTab> toggleOrigin{this, "toggleOrigin"};
  Link<Button> closeBtn{this, "closeBtn"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    tabs_.Clear();
    std::vector<TabChoice<int>> chapters;
    for (auto& chapter : DataManager::GetStoryHarStoryChapterAllInfo()) {
      auto& tab = tabs_.Add();
      tab.chapterText->SetText(chapter->ChapterID);
      chapters.push_back({tab.tabToggle, chapter->ChapterID});
    }
    // Called after the loop, since it needs all the tabs together with their chapter ids.
    FollowChoice(this, chapters, arg->value, [this](int chapter) { Show(chapter); });
    // Setting the same chapter again runs Init of the items, which reads the play record afresh
    // and so moves the taken step from ready to complete.
    Managers::Server().Events().OnStoryHardDungeonCompleteStarAck.Subscribe(this, [this] { Show(selectChapterID); });
  }
  void Show(int chapter) {
    // Kept because the answer to a request calls Show without a chapter of its own.
    selectChapterID = chapter;
    scrollView->SetItemList(DataManager::GetStoryHardStarRewardByChapter(chapter));
  }
  // The copies are made from toggleOrigin, which has to be declared before this member for that
  // reason.
  Copies<ChapterTab> tabs_{toggleOrigin};
  int selectChapterID = 0;
};

const Registered<StoryHardRewardScrollViewItem> item("StoryHardRewardScrollViewItem");
const Registered<StoryHardRewardScrollView> list("StoryHardRewardScrollView");
const Registered<ChapterTab> tab("ChapterTab");
const RegisteredPopup<PopupStoryHardRewardList> popup(
    "PopupStoryHardRewardList", {.example = Examples::Of<PBInt>([](auto& arg) { arg.value = 1; })});

}  // namespace
