// Beside the menu's stories: what comes next in the normal and in the hard version, a press away.
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "state/story/chapters.hpp"
#include "state/story/hard_story.hpp"
#include "state/story/story.hpp"
#include "state/story/story_places.hpp"
#include "state/units/levels.hpp"
#include "state/user_info.hpp"
#include "ui/text/zw_tmpro.hpp"

namespace {

constexpr int AskGoThere = 26337, NeedsLevel = 27301, HardStage = 39247;

// One component serves both versions, and its difficult setting decides which. UpdateUI looks up
// what comes next and keeps it in event_ for the normal story or in stage_ for the hard one; a
// press then acts on whichever is set.
class StoryDifficultBtn final : public Component {
 public:
  Setting<Define::StoryDifficult> difficult{this, "difficult", Define::StoryDifficult::Normal};
  Link<Node> clearObj{this, "clearObj"}, progressObj{this, "progressObj"};  // all is played, or something comes
  Link<ZWTMPro> stageText{this, "stageText"}, descText{this, "descText"};
  Link<Button> storyBtn{this, "storyBtn"};

 private:
  bool IsHard() const { return difficult == Define::StoryDifficult::Hard; }
  void OnEnable() override { UpdateUI(); }   // each time that the stories are shown
  void UpdateUI() {
    // One branch fills stage_ and the other event_, so with a fixed setting the other one stays
    // null. The two checks below and those in the click handler rely on that.
    if (IsHard()) FindHardStage();
    else event_ = DataManager::GetNextSubStoryEvent(ZKUserInfo::my.gameProgressInfo->completeStoryUID);
    // The normal button is always there; the hard one appears once the hard story is open.
    storyBtn->node().SetActive(!IsHard() || ZKUserInfo::IsStoryHardOpen());
    clearObj->SetActive(!event_ && !stage_);
    progressObj->SetActive(event_ || stage_);
    if (event_)
      Tell(event_->Chapter, event_->Stage,
           DataManager::GetSubStoryInfo(event_->Difficult, event_->Chapter, event_->Stage));
    if (stage_) Tell(stage_->Chapter, stage_->Stage, stage_);
  }
  // With a record of play, this is the stage after the last completed one. Without one, it is
  // stage 1 of the first hard chapter. The result may be null, and then UpdateUI shows clearObj.
  void FindHardStage() {
    auto play = ZKUserInfo::GetStoryHardLastCompletePlayData();
    auto first = DataManager::GetStoryHardFirstChapter();
    if (play)
      stage_ = DataManager::GetStoryHardNextStageInfo(play->chapter, DataManagerExtension::LastCompleteStage(*play));
    else stage_ = first ? DataManager::GetStoryHardStageInfo(first->ChapterID, 1) : nullptr;
  }
  template <class Row>
  void Tell(int chapter, int stage, const Row& named) {
    // The numbers are written even when there is no row to take a title from; the description then
    // stays as it was.
    stageText->SetText(chapter, stage);
    if (named) descText->SetStringID(named->title);
  }

  void Start() override {
    storyBtn->clicked.SubscribeFirst(0.5, this, [this] {
      if (stage_) Run(BeginHard(stage_));
      if (event_) Run(Begin(event_));
    });
    ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, [this] { UpdateUI(); });  // the training opens the hard ones
  }
  // The event is taken by value, so the coroutine keeps its own while the question is open, even
  // if UpdateUI replaces event_ in the meantime.
  Task<> Begin(Ref<SubScenarioEventInfo> event) {
    auto& strings = Managers::String();
    auto title = strings.GetString(event->TitleID);
    int level = DataManager::CheckStoryStartChapter(
        DataManagerExtension::GetStorySeason(ZKUserInfo::my.gameProgressInfo->completeStoryUID), event->Difficult,
        event->Chapter);
    // Reaching the level exactly is enough. If 30 is needed, a player at 29 gets the notice and
    // one at 30 gets the question.
    if (ZKUserInfo::GetUserLevel() < level)
      co_return ShowPush(Format(strings.GetString(NeedsLevel), title, level), PushState::DOWN);
    if (co_await Asks(Format(strings.GetString(AskGoThere), title)))
      ZKUserInfo::MoveScene(event->Chapter, event->Stage);
  }
  // Unlike Begin, this doesn't move the player itself: it sends a start request for the stage, and
  // no level is compared before the question.
  Task<> BeginHard(Ref<HardStoryStageInfoScript> stage) {
    auto& strings = Managers::String();
    auto question = Format(strings.GetString(HardStage), stage->Chapter, stage->Stage) + " " +
                    Format(strings.GetString(AskGoThere), strings.GetString(stage->title));
    if (co_await Asks(question)) asked_.Send(StoryHardDungeonStartReq(stage->Chapter, stage->Stage));
  }
  static Task<bool> Asks(std::string text) {
    auto question = New<PBYesNo>();
    question->strDesc = text;
    // Anything other than Yes counts as a refusal, including an answer that is not a plain No.
    co_return co_await Ask(question) == Answer::Yes;
  }

  // Built from storyBtn, which therefore has to be declared above it, as members are initialised
  // in the order of their declaration.
  RequestGuard asked_{storyBtn};
  Ref<SubScenarioEventInfo> event_;          // what comes next: one of them, or neither
  Ref<HardStoryStageInfoScript> stage_;
};

const Registered<StoryDifficultBtn> registered("StoryDifficultBtn");

}  // namespace
