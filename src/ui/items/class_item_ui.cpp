/*
 * Shows the level and the grade marks of one equipment slot; without god water data it returns
 * early and what was shown before stays.
 */
#include "ui/items/class_item_ui.hpp"

#include "state/units/level_curves.hpp"

void ClassItemUI::Init(const Ref<GodWaterData>& water, Defines::ItemEquipType slot) {
  if (!water) return;
  levelText->SetText(DataManagerExtension::GetEquipLevel(*water, slot));
  marks_.Clear();
  for (int i = 0; i < DataManagerExtension::GetGrade(*water, slot); ++i)
    Run(Icons::Show(&marks_.Add(), Icons::Named("ui/resource/weapon", "weapon_gradeicon_{}_S", 4)));
}

static const Registered<ClassItemUI> registered("ClassItemUI");
