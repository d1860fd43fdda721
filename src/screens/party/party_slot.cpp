/*
 * Runs one place of the board. A saved party arrives in ShowParty, which swaps unit_ and redraws
 * only if the record is another one; a newly chosen unit arrives in ShowMarks, which lets MarksFor
 * decide between add, remove and swap. Touch then relies on the swap mark shown, and either
 * selects the unit standing here or asks the editor to put the chosen one in. Init has to come
 * before any touch or unit change, since the handlers go through editor_.
 */
#include "screens/party/party_slot.hpp"

#include "model/rules/numbers.hpp"
#include "model/rules/parties.hpp"
#include "state/party/parties.hpp"
#include "state/party/party_rules.hpp"
#include "state/server_events.hpp"
#include "state/units/regions.hpp"
#include "state/units/revolution_road.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_power.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"
#include "ui/widgets/sparks.hpp"

using namespace Defines;

static const Registered<PartySlotInfoUI> registered("PartySlotInfoUI");

void PartySlotInfoUI::Start() {
  node().GetOrAdd<Button>().clicked.Subscribe(this, [this] { Touch(); });
  removeBtn->clicked.Subscribe(this, [this] { editor_->ReleaseParty(index); });
  ZKUserInfo::my.OnChangeUnit.Subscribe(this, [this](int unitID) { Reread(unitID); });
}
void PartySlotInfoUI::Reread(int unitID) {  // -1: anybody may have changed
  if (!unit_ || (unitID != -1 && unitID != Here())) return;
  auto now = ZKUserInfo::GetUnitInfo(Here());
  // With the same record only the points are refreshed. A full redraw would load the figure again
  // and replay its entry each time anything changed.
  if (unitID == -1 && now == unit_) return UpdateBattlePoint();
  // If the unit is no longer found, the last known record stays until the party itself changes.
  if (now) unit_ = now;
  UpdateUI();
}

void PartySlotInfoUI::Init(IPopupPartyManage& editor) {
  editor_ = &editor;
  editor.selectParty.Watch(this, [this](PartyType type) { ShowParty(type); });
  editor.selectUnit.Watch(this, [this](int chosen) { ShowMarks(chosen); });
}
void PartySlotInfoUI::ShowParty(PartyType type) {
  auto unit = ZKUserInfo::GetPartyUnitInfo(type, index);
  if (!unit) selectObj->SetActive(false);                    // a figure is seen once it is loaded
  noneSelectObj->SetActive(!unit);
  // The pet comes before the unit, so that UpdateUI below counts the battle points with the new
  // pet.
  if (auto party = ZKUserInfo::GetPartyInfo(type)) SetPet(party->PetID);
  // Drawn before the return below, as this mark can change while the unit's record stays the same.
  friendshipAwakeObj->SetActive(unit && unit->friendShipStoryClear > 0 &&
                                !ZKUserInfo::IsUnitFriendShipBuffLock(unit->UnitID));
  if (unit == unit_) return;
  // Compared before unit_ is replaced. The same unit with a new record is redrawn without the
  // particle, which is kept for somebody else arriving.
  bool joined = unit && unit->UnitID != Here();
  unit_ = unit;
  if (joined && partyChangeParticle) partyChangeParticle->Play();
  UpdateUI();
}

// Touches ---------------------------------------------------------------------------------------

PartySlotInfoUI::Marks PartySlotInfoUI::MarksFor(const Situation& now) {
  bool zubHere = DataManager::IsZub(now.here), zubChosen = DataManager::IsZub(now.chosen),
       same = now.here == now.chosen;
  // The order of these cases matters, the first that fits decides. A Zub unit can only change with
  // another one here; it never gets a remove mark.
  if (zubHere && zubChosen) return {.swap = !same};
  // A Zub unit gives up its place only to somebody already in the party, so that it moves rather
  // than leaves.
  if (zubHere) return {.swap = now.chosenInParty};
  if (zubChosen) return {.add = true, .swap = now.chosenInParty};
  // A fixed unit may move within the party too, but not be removed.
  if (now.fixedHere) return {.swap = now.chosenInParty};
  // A fixed unit that is not in the party gets no marks at all.
  if (now.fixedChosen) return {.add = now.chosenInParty, .swap = now.chosenInParty};
  if (now.chosen < 1) return {};
  // With 7 here and 12 chosen only swap shows; with 12 here and chosen only remove; on an empty
  // place, where here is 0, both add and swap show.
  return {.remove = same, .add = !now.here, .swap = !same};
}
bool PartySlotInfoUI::ChosenWaitsInBackup() const {
  auto backup = ZKUserInfo::GetPartyWaitUnitData(editor_->selectParty);
  // An index of -1 means that the chosen unit is not in the backup party.
  return backup && editor_->selectUnit > 0 && ExtendedHelper::GetPartyUnitIndex(*backup, editor_->selectUnit) != -1;
}
void PartySlotInfoUI::ShowMarks(int chosen) {
  std::vector<int> members;
  ZKUserInfo::TryGetPartyUnitID(editor_->selectParty, members);
  // In this mode a unit waiting in the backup party clears all marks here, whatever the rules
  // below would allow.
  bool waits = editor_->selectParty == PartyType::BossScoreDungeon3Type1 && ChosenWaitsInBackup();
  auto marks = waits ? Marks()
                     : MarksFor({.here = Here(),
                                 .chosen = chosen,
                                 .fixedHere = unit_ && editor_->CheckFixUnit(Here()),
                                 .fixedChosen = editor_->CheckFixUnit(chosen),
                                 .chosenInParty = std::ranges::count(members, chosen) > 0});
  removeBtn->node().SetActive(marks.remove);
  addObj->SetActive(marks.add);
  swapBtn->SetActive(marks.swap);
}
void PartySlotInfoUI::Touch() {
  int chosen = editor_->selectUnit;
  // A unit waiting in the backup party cannot be placed by a touch, in any mode.
  if (ChosenWaitsInBackup()) return;
  // With nobody chosen, or the same unit again, a touch chooses the unit that stands here; on an
  // empty place nothing happens.
  if (chosen <= 0 || chosen == Here()) {
    if (unit_) editor_->Select(Here());
    return;
  }
  auto type = editor_->selectParty.Get();
  bool keepsFixed = type == PartyType::SeasonEventDungeon || type == PartyType::MemberRevolutionDungeon;
  // Such a unit must not be pushed out by one from outside. With a Zub unit here and an outsider
  // chosen, swap is hidden and the touch does nothing; with a member chosen, swap shows and the
  // two may change places.
  bool stays = unit_ && (DataManager::IsZub(Here()) || (keepsFixed && editor_->CheckFixUnit(Here())));
  if (!stays || swapBtn->ActiveSelf()) editor_->AddParty(index);
}

// Who stands here -------------------------------------------------------------------------------

void PartySlotInfoUI::UpdateUI() {
  // Comes before the return for an empty place, so the mark goes out with the unit. This part,
  // like the revolution icon, is optional. Zub units are exempt from it.
  if (otherBossUsedObj) {
    auto used = ZKUserInfo::GetUsedUnits(editor_->selectParty);
    otherBossUsedObj->SetActive(unit_ && !DataManager::IsZub(Here()) && std::ranges::count(used, Here()));
  }
  auto row = unit_ ? DataManager::GetUnitInfo(Here()) : nullptr;
  // An empty place keeps its old texts and icons; ShowParty has already hidden selectObj.
  if (!row) return;
  marks_.Show(Here(), unit_->awake);
  nameText->SetStringID(row->nameID);
  UpdateBattlePoint();
  Run(Icons::LoadClassTypeIconAsync(elementIcon, row->classType, "a"));
  Run(Icons::LoadRegionTypeAsync(regionIcon, DataManagerExtension::GetUnitRegion(*row), "a"));
  if (revolutionIconObj)
    revolutionIconObj->SetActive(DataManagerExtension::GetUnitRevolutionState(unit_) ==
                                 Define::RevolutionState::Complete);
  Run(LoadFigure(row));
}
void PartySlotInfoUI::UpdateBattlePoint() {
  // Checked here again, because SetPet also calls this for an empty place.
  auto row = unit_ ? DataManager::GetUnitInfo(Here()) : nullptr;
  if (!row) return;
  Color color = row->DamageType == DamageType::PHYSICAL ? physicalColor.value : magicalColor.value;
  battlePowerText->SetText(Extension::ValueToString(DataManagerExtension::GetBattlePoint(*unit_, petID_)));
  battlePowerText->SetColor(color);
  damageTypeIcon->color = color;
}

// The row is held by value, as it is needed again after the wait for the figure's data.
Task<> PartySlotInfoUI::LoadFigure(Ref<UnitInfoScript> unit) {
  auto data = co_await Icons::FigureOf(*unit);
  if (!data || Here() != unit->unitID) co_return;            // somebody else came meanwhile
  graphic->SetData(data);
  graphic->node().scale = {figureScale, figureScale, 1};
  graphic->SetSkin("wp_01");
  graphic->Play("entry");
  graphic->Queue("idle", true);
  // Shown last, so that the figure of the former unit is not seen in its place.
  selectObj->SetActive(true);
}

void PartySlotInfoUI::SetPet(int petID) {
  // Stores the new pet and compares the old one in one step; an unchanged pet costs no redraw.
  if (std::exchange(petID_, petID) == petID) return;
  auto pet = Tables().PetInfo.Find(&PetInfoScript::petID, petID);
  // An unknown pet counts as NONE, which switches off all three marks below.
  auto strengthens = pet ? pet->petStatType : EPetStatType::NONE;
  petBuffNormal->SetActive(strengthens == EPetStatType::NORMAL);
  petBuffBoss->SetActive(strengthens == EPetStatType::BOSS);
  petBuffPvp->SetActive(strengthens == EPetStatType::PVP);
  UpdateBattlePoint();
}
void PartySlotInfoUI::SetRow(Define::EPARTY_FORMATION row) {
  // Both tiles get the image, so the row shows whether or not somebody stands here; row 2 loads
  // battle_formation_2.
  for (auto* tile : {&selectTileImage, &noneSelectTileImage})
    Run(Icons::Show(*tile, Icons::Named("ui/scene/battle-hd", "battle_formation_{}", int(row)),
                    Icons::IfMissing::Keep));
}

void PartySlotInfoUI::PlayPartyRegionBuffEffect(UnitRegionType region) {
  // Indexed by the region's number less one, so region 1 takes the first colour. A fifth region
  // would need a fifth colour here.
  static constexpr Color colors[] = {  // as on the regions' icons
      {0.94f, 0.7f, 0.29f, 1}, {0.36f, 0.75f, 0.54f, 1}, {0.35f, 0.66f, 0.9f, 1}, {0.89f, 0.4f, 0.31f, 1}};
  auto unit = unit_ ? DataManager::GetUnitInfo(Here()) : nullptr;
  // None is ruled out before the colour is looked up, as it has none. Places whose unit comes from
  // another region stay dark.
  if (!unit || !partyRegionBuffEffect || region == UnitRegionType::None ||
      DataManagerExtension::GetUnitRegion(*unit) != region)
    return;
  partyRegionBuffEffect->color = colors[int(region) - 1];
  Run(ShineFor(&partyRegionBuffEffect->node(), 2));  // it plays when it is shown
}
