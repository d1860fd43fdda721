/*
 * Decides what a button shows of the content behind it, by four independent components. Two take
 * their state from ZKUserInfo's content table and can change it while the screen is open; one
 * compares the completed story with a table row once, at its start; the last follows the season
 * data. The three locks leave everything as the template has it while there is no
 * gameProgressInfo.
 */
#include "ui/widgets/content_locks.hpp"

#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/service_info.hpp"
#include "model/rules/one_of.hpp"
#include "state/seasons.hpp"
#include "state/story/story_places.hpp"
#include "state/story/tutorials.hpp"
#include "state/user_info.hpp"

using Define::ContentLockState;
using Defines::ContentsType;

namespace {

// The node may have either control, both or neither.
void SetInteractable(Node& node, bool can) {
  if (auto* button = node.Get<Button>()) button->interactable = can;
  if (auto* toggle = node.Get<Toggle>()) toggle->interactable = can;
}

}  // namespace

// By the table of locks ---------------------------------------------------------------------------------

void ContentBtnLockNew::Start() {
  if (!ZKUserInfo::my.gameProgressInfo) return;
  if (lockBtn) lockBtn->node().SetActive(false);
  if (newIcon) newIcon->SetActive(false);
  ZKUserInfo::WatchContent(this, targetContent, [this](auto& content) { Show(content); });
}
void ContentBtnLockNew::Show(const ZKUserInfo::ContentState& content) {
  if (!content.script) return node().SetActive(false);       // nothing leads there
  // None occurs only on the first call, which settles on Lock or Open. Later calls act only on a
  // locked content that has opened; one that is open isn't locked again here. Content open from
  // the start is marked as new only if isNew says so, content opened later without asking that.
  if (contentLockState == ContentLockState::None) {          // as the screen opens
    contentLockState = !content.open ? ContentLockState::Lock : ContentLockState::Open;
    if (IsLocked()) {
      Lock(true);
      if (lockBtn)
        lockBtn->clicked.SubscribeFirst(1, this,
                                        [script = content.script] { ZKUserInfo::ShowPushForlockContent(script); });
    } else if (content.isNew) {
      MarkAsNew(*content.script);
    }
  } else if (IsLocked() && content.open) {                   // opened while it is seen
    contentLockState = ContentLockState::Open;
    Lock(false);
    MarkAsNew(*content.script);
  }
}
void ContentBtnLockNew::Lock(bool locked) {
  // Without lockBtn the button stays usable, though contentLockState still says Lock.
  if (!lockBtn) return;
  lockBtn->node().SetActive(locked);
  SetInteractable(node(), !locked);
}

// It stays new until the player enters the content, from here or from anywhere else.
void ContentBtnLockNew::MarkAsNew(const LockContentsNewScript& info) {
  // With no icon, a negative tutorialID or a tutorial already cleared, the state stays Open.
  if (!newIcon || info.tutorialID < 0 || ZKUserInfo::CheckTutorialClearList(info.tutorialID)) return;
  contentLockState = ContentLockState::New;
  newIcon->SetActive(true);
  ZKUserInfo::OnEnterToNewContent.Subscribe(this, [this](Defines::ContentsOpenType entered) {
    // The subscription outlives the mark, so the state is checked to let later entries pass
    // without effect.
    if (entered != targetContent || contentLockState != ContentLockState::New) return;
    contentLockState = ContentLockState::Open;
    newIcon->SetActive(false);
  });
  if (auto* button = node().Get<Button>())
    button->clicked.SubscribeFirst(1, this, [this] { ZKUserInfo::OnEnterToNewContent.Fire(targetContent); });
}

void LockContentsNewOnOff::Awake() {
  if (!ZKUserInfo::my.gameProgressInfo) return;
  auto content = ZKUserInfo::CheckContentOpen(targetContent);
  // Keeps what was found at the start; IsLock answers from it even after the content has opened.
  isLock_ = !content.open;
  if (!content.script) return node().SetActive(false);
  openValue = content.script->openVal;
  Show(isLock_);
  if (!isLock_) return;
  // Only a locked content is watched, as the switch goes one way.
  ZKUserInfo::WatchContent(this, targetContent, [this](auto& now) { if (now.open) Show(false); });
  if (lockBtn)
    lockBtn->clicked.SubscribeFirst(1, this, [script = content.script] { ZKUserInfo::ShowPushForlockContent(script); });
}
void LockContentsNewOnOff::Show(bool locked) {
  // With ON the object is active while locked, with OFF while open.
  if (lockContentsNewObj) lockContentsNewObj->SetActive(locked == (setActive == Define::OnOff::ON));
}

// By the story ------------------------------------------------------------------------------------------

void ContentBtnLock::Start() {
  auto row = Tables().LockContents.Find(&LockContentsScript::lockContentsType, contentsStoryLimit.value);
  if (!row || !ZKUserInfo::my.gameProgressInfo) return;
  auto service = Managers::ServiceInfo().TotalServiceState();
  bool tested = service && service->serverStateType == Defines::ServerStateType::InsideTest;  // there the house is open
  // This lifts only the wait; the story still has to be far enough.
  if (contentsStoryLimit == Defines::ContentsStoryLimit::Agit && tested) openWait = false;
  auto story = row->openStoryType;
  if (auto* why = lockImg ? lockImg->node().Get<Button>() : nullptr)
    why->clicked.Subscribe(this, [=, this] { Explain(story); });
  // Reaching the row's story is enough: for 1200, a completed 1200 opens and 1199 doesn't. The
  // UIDs therefore have to rise along the story.
  bool open = !openWait && ZKUserInfo::my.gameProgressInfo->completeStoryUID >= story;
  Lock(!open);
  // While the content is only announced, no chapter is named, since finishing it wouldn't open
  // anything.
  if (lockText) lockText->node().SetActive(!open && !openWait);
  if (auto event = open || !lockText ? nullptr : DataManager::GetSubStoryEvent(story))
    lockText->SetText(event->Chapter, event->Stage);
}
void ContentBtnLock::Lock(bool locked) {
  if (lockImg) lockImg->node().SetActive(locked);
  SetInteractable(node(), !locked);
}
void ContentBtnLock::Explain(std::int64_t story) const {
  constexpr int OpensAfter = 27344;
  // The wait is explained first, as the story isn't what holds the content back then. If the story
  // has no event, nothing is shown.
  if (openWait) return ShowPush(openWaitstringID, PushState::NORMAL);
  auto& strings = Managers::String();
  if (auto event = DataManager::GetSubStoryEvent(story))
    ShowPush(Format(strings.GetString(OpensAfter), strings.GetString(event->TitleID)), PushState::NORMAL);
}

// Seasons -----------------------------------------------------------------------------------------------

void ContentSeasonOpen::Start() {
  // Updates whatever the error, from the season states held at that time.
  Managers::Server().Events().OnGetSeasonDataAck.Subscribe(this, [this](Errors) { UpdateUI(); });
  UpdateUI();
}
void ContentSeasonOpen::UpdateUI() {
  using Defines::SeasonType;
  using Boss = Defines::WorldBossDungeonSeasonState;
  using Arena = Defines::WorldRankerArenaSeasonState;
  // The two modes have their own state enums, so the states are compared as int.
  auto in = [](SeasonType season, auto... states) { return IsOneOf(ZKUserInfo::SeasonState(season), int(states)...); };
  // A content type other than these two keeps the mark off.
  seasonOpenObj->SetActive(contentType == ContentsType::WorldBoss
                               ? in(SeasonType::WorldBossDungeon, Boss::Play, Boss::PlayMainBoss)
                               : contentType == ContentsType::TotalRankerWar &&
                                     in(SeasonType::WorldRankerArena, Arena::Play, Arena::PlayAndLike));
}

static const Registered<ContentBtnLockNew> lockNew("ContentBtnLockNew");
static const Registered<LockContentsNewOnOff> onOff("LockContentsNewOnOff");
static const Registered<ContentBtnLock> lock("ContentBtnLock");
static const Registered<ContentSeasonOpen> season("ContentSeasonOpen");
