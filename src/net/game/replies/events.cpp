// Events and minigames. The server rolls every outcome; the event's screen plays it.
#include "model/popups/events.hpp"
#include "net/game/replies/reply.hpp"
#include "state/events/newbie_event.hpp"
#include "state/minigames/summer_event.hpp"
#include "state/seasons.hpp"

using Define::EPOPUP_TYPE;

// Given to ShowPush when the server turns down a quiz answer.
constexpr int WrongAnswer = 32185;

// Bingo -----------------------------------------------------------------------------------------

void GameServerClient::CallBigoNumberAck(Errors error, const List<std::int32_t>& selectBingo,
                                         const Ref<EventBingoData>&, const List<Ref<ItemData>>& rewards,
                                         const Ref<ResultData>& changes) {
  // The three bingo replies share this event, and it carries just the error, so a listener can't
  // tell from it which request failed.
  if (Failed(error)) return OnBingoAckGetErrors.Fire(error);
  if (!rewards.empty()) OnCallBigoNumberAckGetRewards.Fire(rewards);  // before the counts on the screen change
  Apply(changes);
  OnCallBigoNumberAck.Fire(selectBingo);
}
void GameServerClient::BigoCompleteLineRewardAck(
    Errors error, const Ref<EventBingoData>& board, const List<Ref<ItemData>>&, const Ref<ResultData>& changes) {
  if (Failed(error)) return OnBingoAckGetErrors.Fire(error);
  Apply(changes);
  // Items decide whether the popup opens. The pointer is read inside without a check of its own,
  // which relies on ItemsOf finding items only in changes that exist.
  if (!ItemsOf(changes).empty()) {
    auto arg = New<PBGetReward>();
    arg->resourceList = changes->changeItems;
    // New units follow once the item popup is closed, so the two don't compete for the screen. The
    // capture holds on to changes until then.
    arg->onClose = [changes] { if (!changes->changeUnits.empty()) ShowNewUnits(changes); };
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGetReward, arg);
  }
  // Listeners get the bare board value, with 0 for a reply that has no board.
  OnBigoCompleteLineRewardAck.Fire(board ? board->bingoData : 0);
}
void GameServerClient::BigoResetAck(Errors error, const Ref<EventBingoData>&, const Ref<ResultData>& changes) {
  if (Failed(error)) return OnBingoAckGetErrors.Fire(error);
  Apply(changes);
  // The board in the reply is not read here, so listeners get no argument and must look at the
  // state that Apply has updated.
  OnBigoResetAck.Fire();
}

// The marble board ------------------------------------------------------------------------------

void GameServerClient::MarbleStartAck(Errors error, std::int32_t roll, const Ref<EventMarbleData>&,
                                      const List<Ref<EventMarbleAction>>& moves, const List<Ref<ItemData>>&,
                                      const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  // The state already holds the end of the turn when this fires. The roll and the moves go along
  // so that the screen can still play the way there.
  OnMarbleStartAck.Fire(roll, moves, changes);
}
void GameServerClient::MarbleCompleteCycleRewardAck(
    Errors error, const Ref<EventMarbleData>&, const List<Ref<ItemData>>&, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  // A finished lap without items opens no popup, but the event below still fires, so the board can
  // go on.
  if (!ItemsOf(changes).empty()) ShowRewards(changes->changeItems);
  OnMarbleCompleteCycleRewardAck.Fire();
}
void GameServerClient::MarbleStaminaRecoveryAck(
    Errors error, const Ref<EventMarbleData>&, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  OnMarbleStaminaRecoveryAck.Fire();
}

// Claw machine, vending machine, cookies, quiz --------------------------------------------------

void GameServerClient::ClawMachinePlayAck(Errors error, std::int32_t dolls, const Ref<EventClawMachinePlayData>&,
                                          const List<Ref<ItemData>>& rewards, const Ref<ResultData>& changes) {
  // A failed play is passed on with its error, so a listener can end a play that will get no
  // result.
  if (Failed(error)) return OnClawMachinePlayAckGetErrors.Fire(error);
  Apply(changes);
  // Just the number of dolls is passed on. The rewards in this reply are not shown here; the popup
  // belongs to ClawMachineRewardAck.
  OnClawMachinePlayAck.Fire(dolls);
}
void GameServerClient::ClawMachineRewardAck(Errors error, const Ref<EventClawMachinePlayData>&,
                                            const List<Ref<ItemData>>&, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  if (!ItemsOf(changes).empty()) ShowRewards(changes->changeItems);
  OnClawMachineRewardAck.Fire();
}
void GameServerClient::ItemVendingMachinePlayAck(Errors error, const Ref<EventVendingMachinePlayData>&, std::int32_t,
                                                 const List<std::int32_t>& getItemIndex,
                                                 const List<Ref<ItemData>>& rewards, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  // Sends the indexes next to the rewards, so the screen can show which items were drawn; no popup
  // is opened here.
  OnItemVendingMachinePlayAck.Fire(getItemIndex, rewards);
}
void GameServerClient::EventCookieMakerPlayAck(
    Errors error, std::int32_t normal, std::int32_t good, std::int32_t great, const Ref<ResultData>& changes) {
  // Failure has an event of its own, because the normal one carries three counts that a failed
  // reply can't fill.
  if (Failed(error)) return OnEventCookieMakerPlayAck_Error.Fire(error);
  Apply(changes);
  // The reply has no separate reward list, so the items are drawn from the changes.
  OnEventCookieMakerPlayAck.Fire(normal, good, great, ItemsOf(changes));
}
void GameServerClient::EventCookiePresentAck(
    Errors error, const Ref<EventCookiePresentData>& present, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  OnEventCookiePresentAck.Fire(present);
}
void GameServerClient::EventCookiePresentRewardAck(
    Errors error, const Ref<EventCookiePresentData>& present, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  // The changes may be null, in which case listeners get an empty list of units rather than having
  // to check for it.
  OnEventCookiePresentRewardAck.Fire(present, ItemsOf(changes),
                                     changes ? changes->changeUnits : List<Ref<ChangeUnitData>>());
}
void GameServerClient::AnswerEventQuizPuzzleAck(
    Errors error, std::int32_t quizNum, const Text&, const Ref<EventQuizPuzzle>&, const List<Ref<ItemData>>& rewards,
    const Ref<ResultData>& changes) {
  // Comes before the general check because a wrong answer is an ordinary outcome of the game. It
  // gets a short push and its own event with the quiz number, and nothing is applied.
  if (error == Errors::E_AnswerEventQuizPuzzle_WrongAnswer) {
    ShowPush(WrongAnswer, PushState::DOWN);
    return OnAnswerEventQuizPuzzleWrongAck.Fire(quizNum);
  }
  if (Failed(error)) return;
  Apply(changes);
  OnAnswerEventQuizPuzzleAck.Fire(quizNum, rewards);
}

// Awakening and wishes --------------------------------------------------------------------------

void GameServerClient::SelectUnitAwakenEventAck(Errors error, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  // Without a unit there is nothing to open the event's main popup for, so the method stops here
  // and the event below does not fire either.
  if (!changes || changes->changeUnits.empty()) return;
  // The unit's number is copied now, while the list is known not to be empty. The main popup
  // follows from the callback, after the new unit has been shown.
  ShowNewUnits(changes, [unitID = changes->changeUnits[0]->data->UnitID] {
    auto arg = New<PBEventAwakenMain>();
    arg->unitID = unitID;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEventAwakenMain, arg);
  });
  // Fires as soon as the showing has been asked for, not from its callback, so listeners must not
  // count on the main popup being open.
  OnSelectUnitAwakenEventAck.Fire(0);
}
void GameServerClient::SelectIgnitionAwakenEventAck(Errors error, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  OnSelectIgnitionAwakenEventAck.Fire(0);
}
void GameServerClient::OpenAwakenEventPartMissionAck(Errors error, std::int32_t, std::int32_t partNum,
                                                     const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  // Only the part's number is passed on; the other number in the reply is left unread.
  OnOpenAwakenEventPartMissionAck.Fire(partNum);
}
void GameServerClient::OpenIgnitionAwakenEventPartMissionAck(
    Errors error, std::int64_t, std::int32_t partNum, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  OnOpenIgnitionAwakenEventPartMissionAck.Fire(partNum);
}
void GameServerClient::UsingSeasonalEventTicketAck(
    Errors error, const List<Ref<ItemData>>& rewards, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  // Opens no popup: the rewards go to the listeners, which differs from the point reply below.
  OnUsingSeasonalEventTicketAck.Fire(rewards);
}
void GameServerClient::UsingSeasonalEventPointAck(
    Errors error, const List<Ref<ItemData>>& rewards, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // The rewards come in a list of their own, so they can be shown before Apply. No event is fired
  // here, so the popup is the one direct sign of success.
  if (!rewards.empty()) ShowRewards(rewards);
  Apply(changes);
}
void GameServerClient::SetChoiceAcientDataAck(Errors error, const Ref<ResultData>& changes) {
  // Carries no error code. Either outcome raises an event, so whoever waits for the choice hears
  // back.
  if (Failed(error)) return OnSetChoiceAcientDataErrorAck.Fire();
  Apply(changes);
  // Null changes give an empty list, so listeners need no check for them.
  OnSetChoiceAcientDataAck.Fire(changes ? changes->choiceAncientDatas : List<Ref<ChoiceAncientData>>());
}

// The matching game for new players -------------------------------------------------------------

static Ref<NewbieMatchingGameData> ThisWeeksGame() {
  // Games are kept by the season count of the week. Without a Week season the result is null, and
  // listeners of both events that carry it must allow for that.
  auto week = ZKUserInfo::GetSeasonData(Defines::SeasonType::Week);
  return week ? ZKUserInfo::GetNewbieMatchingGameData(week->seasonCount) : nullptr;
}
void GameServerClient::GetNewbieMatchingGameDataAck(Errors error, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  // Looked up after Apply, so that a game or a new week brought by this very reply is found.
  OnGetNewbieMatchingGameDataAck.Fire(ThisWeeksGame());
}
void GameServerClient::GetNewbieMatchingGameRankingDataAck(Errors error, const Ref<NewbieMatchingGameRankingData>& mine,
                                                           const List<Ref<NewbieMatchingGameRankingData>>& server,
                                                           const List<Ref<NewbieMatchingGameRankingData>>& guild) {
  if (Failed(error)) return;
  // The rankings are passed on without being stored, as three events in a fixed order: the
  // player's own, the server's, then the guild's. A listener that joins later has to ask again.
  OnGetNewbieMatchingGameRankingMyDataAck.Fire(mine);
  OnGetNewbieMatchingGameRankingServerDataAck.Fire(server);
  OnGetNewbieMatchingGameRankingGuildDataAck.Fire(guild);
}
void GameServerClient::NewbieMatchingGameResultAck(
    Errors error, const List<Ref<ItemData>>& rewards, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  OnNewbieMatchingGameResultAck.Fire(ThisWeeksGame(), rewards);
}

// Summer ----------------------------------------------------------------------------------------

void GameServerClient::AttendanceEventStampAck(Errors error, const Ref<UserEventStampData>& stamps,
                                               const List<Ref<ItemData>>& rewards, const Ref<ResultData>& changes) {
  if (Failed(error)) return OnAttendanceEventStampErrorAck.Fire();
  Apply(changes);
  // Stored after Apply, so the stamps sent with the reply have the last word should the changes
  // touch them too. The event follows, when both are in place.
  ZKUserInfo::SetEventStampData(stamps);
  OnAttendanceEventStampAck.Fire(stamps, rewards);
}
void GameServerClient::BuyEventStampAck(Errors error, const Ref<UserEventStampData>& stamps,
                                        const List<Ref<ItemData>>& rewards, const Ref<ResultData>& changes) {
  // Buying has its own pair of events, apart from attendance, though both store the stamps in the
  // same way.
  if (Failed(error)) return OnBuyEventStampErrorAck.Fire();
  Apply(changes);
  ZKUserInfo::SetEventStampData(stamps);
  OnBuyEventStampAck.Fire(stamps, rewards);
}
void GameServerClient::RewardSummerEventCummunityAck(Errors error, const Ref<UserSummerEventCommuntyData>& sunbed,
                                                     const List<Ref<ItemData>>& rewards,
                                                     const Ref<ResultData>& changes) {
  if (Failed(error)) return OnRewardSummerEventCummunityErrorAck.Fire();
  Apply(changes);
  // The same order as for the stamps: changes, then the record, then the event, so listeners read
  // finished state.
  ZKUserInfo::SetSummerEventCommuntyData(sunbed);
  OnRewardSummerEventCummunityAck.Fire(sunbed, rewards);
}
void GameServerClient::ChangeUserEventStampDataNot(Errors error, const List<Ref<UserEventStampData>>& stamps) {
  if (Failed(error)) return OnChangeUserEventStampDataErrorNot.Fire();
  // This message brings records instead of changes, so each one is stored by itself. An empty list
  // stores nothing, but the event still fires.
  for (auto& one : stamps) ZKUserInfo::SetEventStampData(one);
  OnChangeUserEventStampDataNot.Fire(stamps);
}
void GameServerClient::ChangeSummerEventNot(Errors error, const List<Ref<UserSummerEventCommuntyData>>& sunbeds,
                                            const List<Ref<SummerEventDungeon>>& dungeons) {
  if (Failed(error)) return OnChangeSummerEventErrorNot.Fire();
  for (auto& one : sunbeds) ZKUserInfo::SetSummerEventCommuntyData(one);
  // Both lists are stored in full before the event, so a listener that reads one while handling
  // the other finds no old data. Dungeons go through the same setter as in the summer dungeon
  // replies.
  for (auto& one : dungeons) ZKUserInfo::SetSummerEventDungeon(one);
  OnChangeSummerEventNot.Fire(sunbeds, dungeons);
}
