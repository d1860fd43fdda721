/*
 * Draws the cells of a dice board, plays the throw of its die and shows the rewards for finished
 * rounds. The parts only display and ask: cells and rewards are filled from table rows, and the
 * number thrown is handed in by whoever awaits Roll. What has been reached and taken is read from
 * the player's marble record each time, so a reward changes its look only after that record does.
 * A tap sends a request, and the change of the record then refreshes the items.
 */
#include "screens/events/marble_parts.hpp"

#include "core/sound_manager.hpp"
#include "model/rules/records.hpp"
#include "state/events/event_records.hpp"
#include "state/user_info.hpp"
#include "ui/widgets/reward_marks.hpp"

using Skill = Defines::MarblePointSkillType;

void MarblePointUI::Init(const Ref<EventMarblePointInfoScript>& row) {
  // Without a row the cell stays as it was; one that hasn't had a row yet gives 1 as its next
  // point.
  if (!row) return;
  row_ = row;
  oneMoreObj->SetActive(row->marblePointSkillType == Skill::RerollDice);
  nextText->node().SetActive(row->marblePointSkillType == Skill::NextMove);
  backText->node().SetActive(row->marblePointSkillType == Skill::BackMove);
  // The sign is put on here, so a value of 3 reads +3 or -3. Both texts are written, but at most
  // one is visible, as a cell has a single skill.
  nextText->SetPlain("+" + std::to_string(row->marblePointSkillValue));
  backText->SetPlain("-" + std::to_string(row->marblePointSkillValue));
  // A type of 0 or less means that stopping here gives nothing.
  rewardUI->node().SetActive(row->stopRewardType > 0);
  if (row->stopRewardType > 0) rewardUI->Init(row->stopRewardType, row->stopRewardCount);
}

// The faces that flicker by are random and mean nothing; only the last one shows the roll. It
// takes 6 times 0.1 seconds and then 0.3, so whoever awaits it goes on after about 0.9 seconds,
// with the die hidden again.
Task<> DiceRollAnimation::Roll(int roll) {
  constexpr const char* Faces[] = {"⚀", "⚁", "⚂", "⚃", "⚄", "⚅"};
  constexpr int Turns = 6;
  constexpr float TurnSeconds = 0.1f, RestSeconds = 0.3f;
  node().SetActive(true);
  Managers::Sound().PlayAudioClipEffectSound(diceRollClip.value);
  for (int turn = 0; turn < Turns; ++turn) {
    resultDice->text = Faces[Random::Range(0, 6)];
    co_await Seconds(TurnSeconds);
  }
  // A roll of 4 takes Faces[3]. A number that no face can show is written out, which also keeps
  // the index within the array.
  resultDice->text = roll >= 1 && roll <= 6 ? Faces[roll - 1] : std::to_string(roll);
  Managers::Sound().PlayAudioClipEffectSound(diceRoollResultClip.value);
  resultDice->node().scale = {0.5f, 0.5f, 1};
  // Lasts as long as the wait below, so the die has its full size before it is hidden.
  Tween::Scale(resultDice->node(), {1, 1, 1}, RestSeconds).SetEase(Ease::OutBack);
  co_await Seconds(RestSeconds);
  node().SetActive(false);
}

// Rounds --------------------------------------------------------------------------------------------

void EventMarbleCompleteRewardScrollViewItem::Init(const Ref<EventMarbleCompleteInfoScript>& row, int) {
  // An item without a row hides itself and shows up again when it gets one.
  node().SetActive(bool(row));
  if (!row) return;
  Info = row;
  txtTitle->SetText(row->completeCount);
  reward01->Init(ExtendedHelper::ItemOf(row->rewardType, row->rewardCount), 0);
  UpdateUI();
}
void EventMarbleCompleteRewardScrollViewItem::Start() {
  takeBtn->clicked.SubscribeFirst(1, this, [this] {
    // Tested at the tap, as the button isn't disabled for rewards that are locked or taken. The
    // request names only the event, not the round.
    if (IsReady()) asked_.Send(MarbleCompleteCycleRewardReq(Info->subEventType));
  });
  ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { UpdateUI(); });
}
// Ready means reached and not yet taken. For 5 rounds, 6 completed and 3 rewarded is ready; 4
// completed is too early, and 5 rewarded is already taken.
bool EventMarbleCompleteRewardScrollViewItem::IsReady() const {
  auto record = Info ? ZKUserInfo::GetEventMarble(Info->subEventType) : nullptr;
  return record && record->completeCycle >= Info->completeCount && record->rewardCycle < Info->completeCount;
}
void EventMarbleCompleteRewardScrollViewItem::UpdateUI() {
  // A change may arrive before Init has set Info, or while the event has no record; the look then
  // stays as it is.
  auto record = Info ? ZKUserInfo::GetEventMarble(Info->subEventType) : nullptr;
  if (!record) return;
  bool taken = record->rewardCycle >= Info->completeCount;
  record->completeCycle < Info->completeCount ? reward01->Lock() : reward01->Open();
  taken ? reward01->Get() : reward01->NotGet();
  IsReady() ? reward01->Complete() : reward01->DeComplete();
  // The explanation is off while the reward is ready, so that the tap is left for taking it.
  Explain(reward01->Cell(), !IsReady());
}

Task<> EventMarbleCompleteRewardScrollView::ScrollTo(int rewardCycle) {
  constexpr float GlideSeconds = 0.5f;
  co_await EndOfFrame();                                     // the items have their places now
  // Counts on the list being sorted by rounds. With rewards at 3, 5 and 10 and 5 rewarded, it
  // stops at 10; when all are taken it finds none and the list stays where it is.
  auto next = std::ranges::find_if(GetItem(), [=](auto& item) { return item->Rounds() > rewardCycle; });
  if (next != GetItem().end()) node().Get<ScrollView>()->ScrollTo(*(*next)->node().rect(), GlideSeconds);
}

static const Registered<MarblePointUI> point("MarblePointUI");
static const Registered<DiceRollAnimation> dice("DiceRollAnimation");
static const Registered<EventMarbleCompleteRewardScrollViewItem> round_("EventMarbleCompleteRewardScrollViewItem");
static const Registered<EventMarbleCompleteRewardScrollView> rounds("EventMarbleCompleteRewardScrollView");
