/*
 * Keeps one place of a party tied to the living unit that stands in it. From the end of loading,
 * Bind looks up side, unit ID and unit each frame, and Take starts to follow the unit. Update
 * draws him and passes changes on to the layout through the virtual methods. Release lets him go
 * when he falls or the place changes hands, and Bind takes him again if he comes back to life.
 */
#include "battle/hud/party_slot.hpp"

#include "battle/mode_faces.hpp"
#include "battle/unit/unit.hpp"

void PartySlot::Start() {
  scene_ = CurrentScene<IGameData>();
  node().SetActive(false);
  if (scene_) scene_->OnLoadingComplete.Subscribe(this, [this](bool) { EachFrame(this, [this] { Bind(); }); });
}

void PartySlot::Bind() {                   // hidden slots, too: they may fill
  if (auto* side = SideOf(*scene_, playerIndex); side && side_.get() != side) {  // the next fight may have another one
    side_ = side;
    // Makes the same unit ID count as new on the new side, so that the slot is drawn again.
    unitID_ = -1;
    Release();
  }
  if (!side_) return;
  int unitID = side_->GetPartyDataUnitID(std::size_t(unitIndex.value));
  if (std::exchange(unitID_, unitID) != unitID) {
    Release();
    if (unitID != -1) ShowSlot(unitID);
  }
  node().SetActive(unitID != -1);
  if (targetUnit || unitID == -1) return;
  auto* unit = side_->GetUnitFromID(unitID);
  // A fallen unit is not taken; the slot asks again next frame until he lives.
  if (unit && !unit->IsDie()) Take(*unit);
}
void PartySlot::Take(UnitLogic& unit) {
  targetUnit = &unit;
  // The present state counts as seen, so a skill already under way is not shown, while control
  // starts from none and one already in effect can be noticed.
  state_ = unit.state;
  control_ = CcType::NONE;
  if (buffDebuffUI) buffDebuffUI->targetUnit = &unit;
  if (levelText) levelText->SetText(unit.GetLevel());
}
void PartySlot::Release() {
  StopFlip();
  Show(ccIconParent, false);
  targetUnit = nullptr;
}

void PartySlot::Update() {
  auto* unit = targetUnit.get();
  bool down = !unit || unit->IsDie();
  hpProgress->fillAmount = down ? 0 : unit->GetHpRatio();
  profilerMaterialChanger->DieUI(down, false);
  Show(crownImage, !down && WearsCrown(*unit));
  if (!unit) return;
  // Reached once per fall: Release clears the unit, and the next frame returns above.
  if (down) {
    Fell();
    return Release();
  }
  Watch(*unit);
  Follow(*unit);
}

// What he does --------------------------------------------------------------------------------------------

void PartySlot::Watch(UnitLogic& unit) {
  if (std::exchange(state_, unit.state) != unit.state && skillIconParent) ShowSkill(unit, unit.state);
  if (std::exchange(control_, unit.effects.CurrentCc()) != control_) ShowControl(unit);
}
void PartySlot::ShowControl(UnitLogic& unit) {
  bool controlled = control_ != CcType::NONE && unit.effects.crowdControlInfo;
  Show(ccIconParent, controlled);
  if (controlled && ccIcon) ccIcon->Init(unit.effects.crowdControlInfo);
}

void PartySlot::Flip(Image& to) { if (to.sprite.Get()) Run(TurnTo(to)); }  // not every skill has a picture
Task<> PartySlot::TurnTo(Image& to) {
  constexpr float Half = 0.05f, Shown = 0.8f;
  StopFlip();
  // Renewed after StopFlip, which ends an earlier turn; the other way round this turn would cancel
  // itself.
  auto turn = flip_.Renew();
  skill_ = &to;
  auto flip = [&](Image& from, Image& over) -> Task<> {
    co_await Tween::ScaleX(from.node(), 0, Half).Ended();
    // StopFlip has already restored the portrait by then, and going on would hide it again.
    if (turn.Cancelled()) co_return;
    from.node().SetActive(false);
    over.node().scale.x = 0;
    over.node().SetActive(true);
    co_await Tween::ScaleX(over.node(), 1, Half).Ended();
  };
  co_await flip(*profile, to);
  co_await Seconds(Shown - 2 * Half);
  if (turn.Cancelled()) co_return;
  co_await flip(to, *profile);
  // A cancelled turn must not clean up, or it would stop the newer one that replaced it.
  if (!turn.Cancelled()) StopFlip();
}
void PartySlot::StopFlip() {
  flip_.Cancel();
  for (auto* image : {profile.get(), skill_.get()}) {
    if (!image) continue;
    // Tweens end first, as a running one could overwrite the scale set next.
    Tween::Kill(image->node());
    image->node().scale.x = 1;
    image->node().SetActive(image == profile.get());
  }
  skill_ = nullptr;
}
