// What a step of the story has brought, and how it goes on from there.
#include "core/notices.hpp"
#include "core/option.hpp"
#include "core/request_guard.hpp"
#include "model/lists.hpp"
#include "model/popups/common.hpp"
#include "model/popups/story.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbers.hpp"
#include "scenes/tutorial/tutorial_manager.hpp"
#include "screens/story/hard_parts.hpp"
#include "state/house/agit.hpp"
#include "state/story/chapters.hpp"
#include "state/story/story_places.hpp"
#include "state/units/level_curves.hpp"
#include "state/units/levels.hpp"
#include "state/user_info.hpp"
#include "ui/popup/examples.hpp"
#include "ui/rewards/reward_show.hpp"

using Define::EPOPUP_TYPE;
using namespace DataManagerExtension;

namespace {

// Rewards fly in; gold and experience are lines of their own.
template <class Arg>
class StoryReward : public RewardShow<Arg> {
 public:
  Link<ZWTMPro> titleText{this, "titleText"}, expText{this, "expText"}, goldText{this, "goldText"};

 protected:
  // Both stay 0 until AddRewards has run, and StageClear decides by them which lines to show.
  std::int64_t gold = 0, experience = 0;

  // Goes through two lists, each with its own running index. From the changes, gold is summed up
  // and the rest is added as rewards. The index moves on only for what is added: 100 gold, an item
  // and 50 gold give 150 gold and one reward with index 0. Entries that are null or carry no data
  // are skipped.
  void AddRewards() {
    auto& arg = *this->arg;
    if (!arg.resourceList.empty()) UserAgitData::CheckAgitCitizenAwake(arg.resourceList);
    int changed = 0, given = 0;
    for (auto& change : arg.resourceList) {
      if (!change || !change->changeData) continue;
      auto& item = *change->changeData;
      if (item.ItemType == Extension::ToID(Defines::ItemCoinType::Gold)) gold += item.ItemCount;
      else this->AddReward(item, changed++, -1);
    }
    for (auto& item : arg.resourceItemDataList) if (item) this->AddReward(*item, given++, -1);
    experience = SumOf(&GameProgressInfo::unitLevelExp, arg.gameProgressInfo);
    goldText->SetPlain(Extension::ValueToString(gold));
    expText->SetText(GetExpPer(experience));
  }
};

// The end of a stage. It may have brought nothing.
template <class Arg>
class StageClear : public StoryReward<Arg> {
 public:
  Link<Node> noRewardObj{this, "noRewardObj", Optional}, expTextObj{this, "expTextObj"},
      goldTextObj{this, "goldTextObj"};
  Link<Button> nextStageBtn{this, "nextStageBtn"}, mainMoveBtn{this, "mainMoveBtn"};
  Link<ZWTMPro> nextNormalText{this, "nextNormalText"};

  void PressBackButton() override {}         // the player says where he goes

 protected:
  void Start() override {
    Managers::Option().UnloadUnusedAssets();
    mainMoveBtn->clicked.SubscribeFirst(1, this, [this] {
      this->Close();
      Managers::Scene().ReturnAfkScene();
    });
    // Has to come before the lines below, which read the totals that it makes.
    this->AddRewards();
    bool none = this->arg->bNoReward;
    if (noRewardObj) noRewardObj->SetActive(none);
    // A line is hidden when its amount is 0, even if the stage brought other things. With
    // bNoReward set, both lines are hidden and the show is not run at all.
    goldTextObj->SetActive(!none && this->gold > 0);
    expTextObj->SetActive(!none && this->experience > 0);
    if (!none) this->Run(this->Show());
  }
};

class PopupScenarioAllClear final : public StageClear<PBGetReward> {
 public:
  Link<ZWTMPro> nextBtnText{this, "nextBtnText"};  // the level that the next chapter needs

 private:
  void Start() override {
    StageClear::Start();
    auto story = ZKUserInfo::my.gameProgressInfo->currentStoryUID;
    if (auto stage = DataManager::GetSubStoryInfo(1, GetChapter(story), GetStage(story)))
      titleText->SetStringID(stage->title);
    nextStageBtn->clicked.Subscribe(this, [this] {
      clickNext = true;
      Close();
    });
    // The order matters: ShowWayOn may show the next button, and OfferTutorial hides it again when
    // a tutorial is waiting. The other way round, the button would come back.
    ShowWayOn(story);
    OfferTutorial();
  }
  // A next chapter that needs a higher level is still shown, but can't be pressed. If it needs 20,
  // a player at 19 sees a disabled button with the 20 in nextBtnText, and one at 20 sees
  // nextNormalText on an enabled button.
  void ShowWayOn(std::int64_t story) {
    auto next = DataManager::GetNextSubStoryEvent(story);
    nextStageBtn->node().SetActive(bool(next));
    if (!next) return;
    int level = DataManager::CheckStoryStartChapter(GetStorySeason(story), next->Difficult, next->Chapter);
    bool open = ZKUserInfo::GetUserLevel() >= level;
    nextStageBtn->interactable = open;
    nextNormalText->node().SetActive(open);
    nextBtnText->node().SetActive(!open);
    nextBtnText->SetText(level);
  }
  // A tutorial that the stage has opened waits in the training field.
  void OfferTutorial() {
    auto tutorial =
        Tables().TutorialInfo.Find(&TutorialInfoScript::tutorialID, Managers::Tutorial().GetNewOpenAutoTutorialID());
    // Without a newly opened tutorial there is no row, and the button stays as ShowWayOn left it.
    if (!tutorial) return;
    nextStageBtn->node().SetActive(false);
    ShowPush(tutorial->pushString);
  }
  void OnClosePopup() override {
    PopupBase::OnClosePopup();
    // The callback is the way on to the next stage, so it runs only when the next button closed
    // the popup. Leaving through mainMoveBtn closes it too, but clickNext is false then. The base
    // class does its part of the closing first.
    if (clickNext && arg->onClose) arg->onClose();
  }
  bool clickNext = false;
};

class PopupScenarioHardAllClear final : public StageClear<PBScenarioHardAllClear> {
 public:
  Link<Button> storyBtn{this, "storyBtn"}, retryBtn{this, "retryBtn"};
  Links<StoryMissionDesc> missionDescList{this, "missionDescList"};

 private:
  void Start() override {
    StageClear::Start();
    // A retry loads the dungeon scene directly, whereas the next stage goes through a start
    // request.
    retryBtn->clicked.SubscribeFirst(1, this, [] { Managers::Scene().LoadScene(Define::Scene::HardStoryDungeon); });
    storyBtn->clicked.SubscribeFirst(1, this, [this] {
      auto place = New<PBScenarioUI>();
      place->chapter = arg->chapter;
      place->stage = arg->stage;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupScenarioUI, place);
    });
    // The click handler keeps this row by value and uses it without a check. Hiding the button
    // when there is no next stage is what keeps a null from being used there.
    auto next = DataManager::GetStoryHardNextStageInfo(arg->chapter, arg->stage);
    nextStageBtn->node().SetActive(bool(next));
    nextStageBtn->clicked.SubscribeFirst(
        1, this, [this, next] { asked_.Send(StoryHardDungeonStartReq(next->Chapter, next->Stage)); });
    auto stage = DataManager::GetStoryHardStageInfo(arg->chapter, arg->stage);
    // Leaves only the title and the conditions unset. The buttons are wired above, so the player
    // can still go on from here.
    if (!stage) return;
    titleText->SetText(stage->Chapter, stage->Stage, Managers::String().GetString(stage->title));
    ShowConditions(missionDescList, *stage);
  }
  RequestGuard asked_{nextStageBtn};
};

// A step within a stage. It closes by itself, so that the party can go on.
class PopupScenarioEventClear final : public StoryReward<PBGetReward> {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Setting<float> autoCloseTime{this, "autoCloseTime", 3};

  // Ignored until the rewards have come in. The close button takes the same way, so it waits as
  // well.
  void PressBackButton() override { if (endAnimation) Close(); }

 private:
  void Start() override {
    Managers::Option().UnloadUnusedAssets();
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    if (auto event = DataManager::GetSubStoryEvent(ZKUserInfo::my.gameProgressInfo->completeStoryUID))
      titleText->SetStringID(event->TitleID);
    AddRewards();
    Run(ShowAll());
  }
  // Three waits follow one another: the show itself, 0.3 seconds for each child of the layout, and
  // the time to read. With 4 children that is 1.2 seconds before the popup can be closed by hand.
  // It then closes by itself after the default 3 seconds, or after 6 if bLevelUp is set.
  Task<> ShowAll() {
    constexpr float TimeForLevelUp = 3;
    co_await Show();
    co_await Seconds(0.3 * double(materialLayout->ChildCount()));
    endAnimation = true;
    co_await Seconds(autoCloseTime + (arg->bLevelUp ? TimeForLevelUp : 0));
    Close();
  }
  bool endAnimation = false;
};

// A generic lambda that needs no more than a resourceItemDataList in the argument, so both
// examples below can share it.
constexpr auto Rewards = [](auto& arg) { arg.resourceItemDataList = Examples::Rewards(); };
const RegisteredPopup<PopupScenarioAllClear> stage(
    "PopupScenarioAllClear", {.example = Examples::Of<PBGetReward>(Rewards)});
const RegisteredPopup<PopupScenarioEventClear> event(
    "PopupScenarioEventClear", {.example = Examples::Of<PBGetReward>(Rewards)});
const RegisteredPopup<PopupScenarioHardAllClear> hardStage(
    "PopupScenarioHardAllClear", {.example = Examples::Of<PBScenarioHardAllClear>([](auto& arg) {
                                    arg.resourceItemDataList = Examples::Rewards();
                                    arg.chapter = arg.stage = 1;
                                  })});

}  // namespace
