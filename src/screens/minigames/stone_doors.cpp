/*
 * Deals the doors and plays out each tap, with the board's state deciding whether a tap counts. An
 * opening door registers with the board at once; the board settles the outcome and leaves it in
 * the door's OnCompleteOpen, which runs when the animation has ended. The outcome starts the next
 * sequence of the door, and that one puts the board back to Play. Each new sequence cancels the
 * one before, so the code after a wait must check its token before it touches shared state.
 */
#include "screens/minigames/stone_doors.hpp"

#include "model/rules/sequences.hpp"
#include "state/events/newbie_event.hpp"

using DoorType = StoneDoorItem::DoorType;
using DoorState = StoneDoorItem::DoorState;

// The board -----------------------------------------------------------------------------------------

void StoneDoorUI::Start() {
  copies_.Clear();
  for (int i = 0; i < maxItemCount; ++i) doors_.push_back(&copies_.Add());
  // Relies on the decoy being the last type. With 15 doors and 2 of each, six types would fill 12
  // doors and leave 3 decoys; too many types would be cut off by the resize.
  for (int type = int(DoorType::Fire); type < int(DoorType::Goguma); ++type)
    types_.insert(types_.end(), std::size_t(maxItemCountPerType), DoorType(type));
  types_.resize(doors_.size(), DoorType::Goguma);
}
// The doors are reused, so End must have closed them before. Play is set last, when each door has
// its type.
void StoneDoorUI::StartMiniGame() {
  first_ = {};
  Extension::Shuffle(types_);
  for (std::size_t i = 0; i < doors_.size(); ++i) doors_[i]->Deal(*this, types_[i]);
  ClearCount = 0;
  state.Set(State::Play);
}
void StoneDoorUI::EndMiniGame() {
  for (auto& door : doors_) door->End();
}

// Runs before the door's animation. A first door leaves the state at Play, so a second can be
// tapped; a decoy or a second door changes it and blocks further taps until the feedback is over.
void StoneDoorUI::Register(StoneDoorItem& door) {
  if (!first_ && door.Type() == DoorType::Goguma) {          // nobody's pair
    state.Set(State::Wrong);
    door.OnCompleteOpen = [&door] { door.SetState(DoorState::Wrong); };
    return;
  }
  if (!first_) {                                             // the second can be opened while the first one still moves
    first_ = &door;
    door.OnCompleteOpen = [&door] {
      Minigames::PlaySound("door_effect");
      door.SetState(DoorState::Solo);
    };
    return state.Set(State::Play);
  }
  auto first = std::exchange(first_, {});
  bool pair = first->Type() == door.Type();
  ClearCount += pair;
  state.Set(pair ? State::Match : State::Wrong);
  // The first door may still be opening; its own callback would otherwise put it to Solo after the
  // pair has been judged.
  first->OnCompleteOpen = {};
  bool last = ClearCount >= DataManager::GetMinigameBestClearCount();
  door.OnCompleteOpen = [this, first, second = &door, pair, last] {
    if (pair) Minigames::PlaySound("door_effect");
    for (auto* one : {first.get(), second}) one->SetState(pair ? DoorState::Match : DoorState::Wrong);
    // Must follow the loop: closing the board ends the game, which closes the doors and cancels
    // their Match sequences before these can set Play again.
    if (last) state.Set(State::Close);
  };
}

// A door --------------------------------------------------------------------------------------------

void StoneDoorItem::Start() {
  ShowMoving(false);
  frameGlowObj->SetActive(false);
  dimmedObj->SetActive(false);
  btn->clicked.SubscribeFirst(0.5, this, [this] {
    if (board_ && board_->state == StoneDoorUI::State::Play && state_ == DoorState::Close) SetState(DoorState::Open);
  });
}
void StoneDoorItem::Deal(StoneDoorUI& board, DoorType type) {
  board_ = &board;
  type_ = type;
  opened_ = ended_ = false;
  // The type's number is the index, so the characters must be linked in the order of the enum.
  for (std::size_t i = 0; i < characters.size(); ++i) characters[i]->SetActive(i == std::size_t(type));
  dimmedObj->SetActive(false);
  frameGlowObj->SetActive(false);
}
// ended_ comes first, so that the closing doesn't set the board back to Play.
void StoneDoorItem::End() {
  ended_ = true;
  OnCompleteOpen = {};
  if (opened_) SetState(DoorState::Close);
}

void StoneDoorItem::SetState(DoorState state) {
  state_ = state;
  auto turn = turn_.Renew();
  switch (state) {
    case DoorState::Open: return Run(Open(turn));
    case DoorState::Solo: return Run(Wait(turn));
    case DoorState::Match: return Run(Match(turn));
    case DoorState::Wrong: return Run(Miss(turn));
    case DoorState::Close: return Run(Close(turn));
  }
}
void StoneDoorItem::ShowMoving(bool moving) { graphic->node().SetActive(moving); }

Task<> StoneDoorItem::Open(CancelToken turn) {
  // The animations are named with a small first letter, so Fire plays touchfire and then openfire.
  auto type = std::string(EnumName(type_));
  type[0] = char(std::tolower(type[0]));
  opened_ = true;
  board_->Register(*this);
  frontObj->SetActive(false);
  ShowMoving(true);
  co_await graphic->Play("touch" + type);
  if (turn.Cancelled()) co_return;
  Minigames::PlaySound("door_open");
  co_await graphic->Play("open" + type);
  if (turn.Cancelled()) co_return;
  if (auto then = std::exchange(OnCompleteOpen, {})) then();
}
Task<> StoneDoorItem::Glow(CancelToken turn) {
  frameGlowObj->SetActive(true);
  Tween::PunchScale(*frameGlowObj, {0.15f, 0.15f, 0}, effectTime, 3);
  co_await Seconds(effectTime);
  // When cancelled, the glow is left to the sequence that took over.
  if (!turn.Cancelled()) frameGlowObj->SetActive(false);
}
Task<> StoneDoorItem::Wait(CancelToken turn) { co_await Glow(turn); }
Task<> StoneDoorItem::Match(CancelToken turn) {
  co_await Glow(turn);
  if (turn.Cancelled()) co_return;
  dimmedObj->SetActive(true);
  board_->state.Set(StoneDoorUI::State::Play);
}
// A decoy stays open.
Task<> StoneDoorItem::Miss(CancelToken turn) {
  frameGlowObj->SetActive(false);
  Tween::Shake(node(), shakeDuration, {shakePower, shakePower, 0});
  co_await Seconds(shakeDuration);
  if (turn.Cancelled()) co_return;
  // Closing sets Play itself at its end, so a wrong pair blocks taps until the doors are shut.
  if (type_ != DoorType::Goguma) co_return SetState(DoorState::Close);
  dimmedObj->SetActive(true);
  board_->state.Set(StoneDoorUI::State::Play);
}
Task<> StoneDoorItem::Close(CancelToken turn) {
  dimmedObj->SetActive(false);
  frameGlowObj->SetActive(false);
  ShowMoving(true);
  co_await graphic->Play("close");
  if (turn.Cancelled()) co_return;
  ShowMoving(false);
  frontObj->SetActive(true);
  opened_ = false;
  if (!ended_) board_->state.Set(StoneDoorUI::State::Play);
}

static const Registered<StoneDoorItem> door("StoneDoorItem");
static const Registered<StoneDoorUI> board("StoneDoorUI");
