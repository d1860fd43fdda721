/*
 * Shows one unit outside the board and lets the player pick it. Init ties the slot to the editor:
 * a change of party redraws the unit, and a change of the chosen unit redraws the marks. The owner
 * sets unitData, and an empty one counts as unit 0.
 */
#include "screens/party/striker_slot.hpp"

#include "engine/ui/controls.hpp"
#include "model/rules/numbers.hpp"
#include "state/units/levels.hpp"
#include "state/units/regions.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_power.hpp"
#include "tables/constants.hpp"

static const Registered<PartyStrikerUI> registered("PartyStrikerUI");

void PartyStrikerUI::Init(IPopupPartyManage& editor) {
  // The handler keeps a reference to the editor, which must therefore outlive this subscription.
  node().GetOrAdd<Button>().clicked.Subscribe(this, [this, &editor] {
    int chosen = editor.selectUnit;
    // Selects only if nobody else is chosen: with unit 7 here, a choice of 0 or 7 passes and 9
    // does not.
    if (unitData && (chosen <= 0 || chosen == Here())) editor.Select(Here());
  });
  editor.selectParty.Watch(this, [this](auto) { UpdateUI(); });
  editor.selectUnit.Watch(this, [this](int chosen) { ShowMarks(chosen); });
}
void PartyStrikerUI::ShowMarks(int chosen) {
  // An empty slot also equals a choice of 0, hence the extra test of chosen for each mark.
  bool same = chosen == Here();
  removeBtn->node().SetActive(chosen && same);
  addObj->SetActive(chosen && !unitData);
  swapBtn->SetActive(chosen && !same);
}
void PartyStrikerUI::UpdateUI() {
  auto row = unitData ? DataManager::GetUnitInfo(Here()) : nullptr;
  // Without a row the previous texts and icons stay as they are.
  if (!row) return;
  marks_.Show(Here(), unitData->awake);
  levelText->SetText(ZKUserInfo::GetUserLevel(), DataManager::GetConstValue(Defines::ConstDefType::UnitMaxLevel));
  battlePowerText->SetText(Extension::ValueToString(DataManagerExtension::GetBattlePoint(*unitData)));
  Run(Icons::LoadClassTypeIconAsync(elementIcon, row->classType, "a"));
  Run(Icons::LoadRegionTypeAsync(regionIcon, DataManagerExtension::GetUnitRegion(*row), "a"));
  Run(Icons::LoadUnitProfileIcon(profile, Here(), "1"));
}
