#include "ui/widgets/content_locks.hpp"

#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "model/rules/one_of.hpp"
#include "state/bookmarks.hpp"
#include "state/seasons.hpp"
#include "state/user_info.hpp"

using Define::ContentLockState;
using Defines::ContentsType;

namespace {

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
  if (!lockBtn) return;
  lockBtn->node().SetActive(locked);
  SetInteractable(node(), !locked);
}

// Until the player enters the content, from here or from anywhere else.
void ContentBtnLockNew::MarkAsNew(const LockContentsNewScript& info) {
  if (!newIcon || info.tutorialID < 0 || ZKUserInfo::CheckTutorialClearList(info.tutorialID)) return;
  contentLockState = ContentLockState::New;
  newIcon->SetActive(true);
  ZKUserInfo::OnEnterToNewContent.Subscribe(this, [this](Defines::ContentsOpenType entered) {
    if (entered != targetContent || contentLockState != ContentLockState::New) return;
    contentLockState = ContentLockState::Open;
    newIcon->SetActive(false);
  });
  if (auto* button = node().Get<Button>())
    button->clicked.SubscribeFirst(1, this, [this] { ZKUserInfo::OnEnterToNewContent.Fire(targetContent); });
}

// By the story ------------------------------------------------------------------------------------------

// Seasons -----------------------------------------------------------------------------------------------

void ContentSeasonOpen::Start() {
  Managers::Server().Events().OnGetSeasonDataAck.Subscribe(this, [this](Errors) { UpdateUI(); });
  UpdateUI();
}
void ContentSeasonOpen::UpdateUI() {
  using Defines::SeasonType;
  using Boss = Defines::WorldBossDungeonSeasonState;
  using Arena = Defines::WorldRankerArenaSeasonState;
  auto in = [](SeasonType season, auto... states) { return IsOneOf(ZKUserInfo::SeasonState(season), int(states)...); };
  seasonOpenObj->SetActive(contentType == ContentsType::WorldBoss
                               ? in(SeasonType::WorldBossDungeon, Boss::Play, Boss::PlayMainBoss)
                               : contentType == ContentsType::TotalRankerWar &&
                                     in(SeasonType::WorldRankerArena, Arena::Play, Arena::PlayAndLike));
}

static const Registered<ContentBtnLockNew> lockNew("ContentBtnLockNew");
static const Registered<ContentSeasonOpen> season("ContentSeasonOpen");
