#include "ui/widgets/class_unit_list.hpp"

#include "core/notices.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/units/regions.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/levels.hpp"

void ClassEquipUnitScrollViewItem::Init(const Ref<UnitData>& unit, int) {
  info = unit;
  auto row = unit ? DataManager::GetUnitInfo(unit->UnitID) : nullptr;
  image->node().SetActive(bool(row));
  Mark(false);
  if (!row) return;
  classType = row->classType;
  levelTxt->SetText(ZKUserInfo::GetUnitLevel(*unit));
  marks_.Show(unit->UnitID, unit->awake);
  Run(Icons::LoadClassTypeIconAsync(elementIcon, classType, "a"));
  Run(Icons::LoadRegionTypeAsync(regionIcon, DataManagerExtension::GetUnitRegion(*row), "a"));
  Run(Icons::LoadResourceIconAsync(image, ExtendedHelper::GetUnitItemTypeNum(*row), Icons::Scale::Medium));
}
void ClassEquipUnitScrollViewItem::Mark(bool selected) {
  selectObj->SetActive(selected);
  for (auto& part : selectInvisibleList) part->SetActive(!selected);
}
void ClassEquipUnitScrollViewItem::SetDark(bool dark) {
  bDark = dark;
  image->material = dark ? Material::Gray() : nullptr;
}

void ClassEquipUnitScrollView::Start() {
  selectUnit.Watch(this, [this](int unitID) { Choose(unitID); });
}
void ClassEquipUnitScrollView::InitFirstItem(ClassEquipUnitScrollViewItem& item) {
  constexpr int NotThisOne = 14489;
  item.node().GetOrAdd<Button>().clicked.Subscribe(this, [this, &item] {
    if (item.bDark) ShowPush(NotThisOne);
    else if (item.info) selectUnit.Set(item.info->UnitID);
  });
}
void ClassEquipUnitScrollView::Choose(int unitID) {
  auto row = DataManager::GetUnitInfo(unitID);
  for (auto& item : GetItem()) {
    bool chosen = row && item->classType == row->classType;
    item->Mark(chosen);
    if (!chosen) item->node().SetAsLastSibling();
  }
}
void ClassEquipUnitScrollView::SetDarkUnit(const std::vector<int>& units) {
  for (auto& item : GetItem()) if (item->info && std::ranges::count(units, item->info->UnitID)) item->SetDark(true);
}

static const Registered<ClassEquipUnitScrollViewItem> item("ClassEquipUnitScrollViewItem");
static const Registered<ClassEquipUnitScrollView> list("ClassEquipUnitScrollView");
