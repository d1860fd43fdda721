/*
 * Plays the talk about one mission and then offers the buttons that fit its state. Init looks up
 * the mission, picks the dialogue and starts Chat, which adds the lines one by one and ends with
 * UpdateUI; until then HideButtons has put the actions out of sight. The button handlers, the
 * choice of dialogue and UpdateUI share mission_, so Init sets it before anything else. Each chat
 * gets a new cancel token, and one that finds itself cancelled leaves without touching the
 * buttons. For special missions the shared special state decides about both the words and the
 * buttons.
 */
#include "screens/missions/ysola_chat.hpp"

#include "state/missions/mission_lists.hpp"
#include "state/missions/mission_progress.hpp"
#include "state/missions/ysola_missions.hpp"
#include "tables/sorted.hpp"

using namespace Defines;
using State = MissionClearStateType;

void YsolaChatBox::Start() {
  // Only sets a flag, which Chat reads at its next step. A pause that has begun still runs out:
  // with five lines and a tap during the second, the last three follow together after that pause.
  skipBtn->clicked.SubscribeFirst(1, this, [this] { skip_ = true; });
  // Starting a special mission and changing to it are the same request. UpdateUI decides which of
  // the two buttons is seen.
  for (auto* choose : {&startMissionBtn, &changeMissionBtn})
    (*choose)->clicked.SubscribeFirst(1, this,
                                      [this] { asked_.Send(ChangeYsolaSpecialMissionReq(mission_->missionID)); });
  clearBtn->clicked.SubscribeFirst(1, this, [this] { asked_.Send(ClearMissionReq(mission_->missionID)); });
  resetBtn->clicked.SubscribeFirst(1, this, [this] { asked_.Send(ResetSpecialMissionReq()); });
  moveBtn->clicked.SubscribeFirst(2, this, [this] { Managers::Mission().MissionShortcut(mission_->shortcut, -1); });
}

void YsolaChatBox::HideButtons() {
  for (auto* button : {&skipBtn, &startMissionBtn, &changeMissionBtn, &moveBtn, &resetBtn, &clearBtn, &allClearBtn})
    (*button)->node().SetActive(false);
  progressMissionBtn->SetActive(false);
  completeBtn->SetActive(false);
  // A tap from the chat before must not hurry the next one. Init sets the flag anew after this
  // call.
  skip_ = false;
}

// What she says ------------------------------------------------------------------------------------

// Of a special mission: whether it can be chosen, runs, could take the place of the one that runs, or all are over.
int YsolaChatBox::DialogueOf(bool claimable) const {
  // Keys of dialogues in the table, which Init uses to find the lines.
  enum { Choose = 1, Runs = 2, Another = 3, Over = 5 };
  auto own = Tables().YsolaMission.Find(&YsolaMissionScript::missionID, mission_->missionID);
  // A mission without a row gets key 0.
  int ownDialogue = own ? own->dialogID : 0;
  if (!IsSpecial()) return ownDialogue;
  auto special = DataManager::YsolaSpecialMissionState();
  // The state is tested before the mission is compared: over or still to be chosen holds for every
  // special mission alike. Only when one runs does it matter which: if 12 runs and 15 is opened,
  // 15 gets Another, while 12 gets Runs until it can be claimed.
  if (special.state == State::Clear) return Over;
  if (special.state == State::Ready) return Choose;
  if (special.info->missionID != mission_->missionID) return Another;
  return claimable ? ownDialogue : Runs;
}

void YsolaChatBox::Init(int missionID, bool bForceSkip) {
  mission_ = DataManager::GetYsolaMission(missionID);
  HideButtons();
  auto& missions = Managers::Mission();
  auto live = missions.GetMission(missionID);
  bool cleared = missions.IsClearMission(missionID), claimable = missions.IsCollectable(missionID);
  // A mission that is neither cleared nor live has nothing to say; its buttons stay hidden.
  if (!cleared && !live) return;
  auto lines = DataManager::SortedBy(
      &YsolaDialogScript::index, Tables().YsolaDialog.All(&YsolaDialogScript::ysolaDialogID, DialogueOf(claimable)));
  ShowRewards();
  // Has to follow HideButtons, which resets the flag.
  skip_ = bForceSkip;
  bool toTheEnd = cleared || claimable;
  skipBtn->node().SetActive(toTheEnd || (IsSpecial() && live && live->clearState == State::Going));
  // The lines go in by value, since the task outlives this call. The flag lets the whole dialogue
  // play for special missions and for those done; an ordinary one that is still open gets its
  // first line only.
  Run(Chat({lines.begin(), lines.end()}, toTheEnd || IsSpecial(), chat_.Renew()));
}

void YsolaChatBox::ShowRewards() {
  rewards_.Clear();
  // A fade that still runs would raise the alpha again after it is set to 0.
  Tween::Kill(*rewardCanvas);                                // it may still fade in
  rewardCanvas->alpha = 0;
  for (auto& reward : DataManager::GetMissionRewards(mission_->missionID))
    rewards_.Add().Init(reward->rewardType, reward->rewardVal);
}

static int LettersOf(const std::string& text) {
  // Counts characters of UTF-8 by leaving out the continuation bytes, which begin with the bits
  // 10. "Grüße" has 7 bytes and counts as 5, so typing takes equally long per letter in each
  // script.
  return int(std::ranges::count_if(text, [](char c) { return (c & 0xC0) != 0x80; }));
}

Task<> YsolaChatBox::Chat(std::vector<Ref<YsolaDialogScript>> lines, bool toTheEnd, CancelToken cancel) {
  constexpr float ScrollSeconds = 0.2f;
  hers_.Clear();
  his_.Clear();
  // True for the first line only, which is thus initialised in the same way as a skipped one.
  bool first = true;
  for (auto& line : lines) {
    float seconds = typingTime * float(LettersOf(Managers::String().GetString(line->dialogStr)));
    (line->isYsola ? hers_ : his_).Add().Init(*line, skip_ || std::exchange(first, false), seconds);
    // Leaves before the pause, so a single line brings the buttons at once.
    if (!toTheEnd || lines.size() < 2) break;
    Tweens::Scroll(*scrollRect, {0, 0}, ScrollSeconds);
    if (!skip_) co_await Seconds(seconds);
    // Checked after the pause, during which Init may have started another chat. Leaving here keeps
    // the old one from adding lines or showing buttons in the new one.
    if (cancel.Cancelled()) co_return;
  }
  skipBtn->node().SetActive(false);
  scrollRect->SetVerticalPosition(0);
  skip_ = false;
  UpdateUI();
}

// What the player can do ---------------------------------------------------------------------------

void YsolaChatBox::UpdateUI() {
  if (!mission_) return;
  constexpr float FadeSeconds = 0.5f;
  auto& missions = Managers::Mission();
  bool cleared = missions.IsClearMission(mission_->missionID), claimable = missions.IsCollectable(mission_->missionID);
  completeBtn->SetActive(cleared);
  // The rewards fade in for a cleared mission as well, so this stands before the return for
  // missions that are no longer live.
  Tweens::Fade(*rewardCanvas, 1, FadeSeconds);
  auto live = missions.GetMission(mission_->missionID);
  if (!live) return;
  ShowGoing(*live);
  auto show = [](const Link<Button>& button, bool shown) { button->node().SetActive(shown); };
  bool ready = live->clearState == State::Ready;
  // An ordinary mission depends on its own state alone; the special ones below also depend on
  // which of them is running.
  if (!IsSpecial()) {
    show(startMissionBtn, ready);
    show(clearBtn, claimable);
    return show(allClearBtn, claimable);
  }
  auto special = DataManager::YsolaSpecialMissionState();
  bool current = special.info->missionID == mission_->missionID;
  // Start, change and reset each need a different special state, so at most one of them is shown.
  // A mission can be claimed only if it is the current one, and a reset needs one to be left.
  show(startMissionBtn, special.state == State::Ready && ready);
  show(clearBtn, claimable && current);
  show(allClearBtn, false);
  show(changeMissionBtn, special.state == State::Going && !current);
  show(resetBtn, special.state == State::Clear && YsolaSpecialMissionRemainCount() > 0);
}

// The way to where it is done, or just a word where there is none.
void YsolaChatBox::ShowGoing(const MissionData& mission) {
  // A mission can be done and still count as Going until its reward is claimed, hence the second
  // test. Without it the way there would be offered next to the claim.
  bool going = mission.clearState == State::Going && !Managers::Mission().ConfirmClearMission(mission);
  moveBtn->node().SetActive(going && mission_->shortcut != ShortCut::None);
  progressMissionBtn->SetActive(going && mission_->shortcut == ShortCut::None);
}

static const Registered<YsolaChatScrollViewItem> line("YsolaChatScrollViewItem");
static const Registered<YsolaChatBox> box("YsolaChatBox");
