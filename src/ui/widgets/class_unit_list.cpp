/*
 * Fills list cells with units and turns a click on one into the choice of its whole class. The
 * click only sets selectUnit; its watcher, Choose, then marks the cells of that class and moves
 * the rest behind them, so setting the value from code takes the same path. Dark cells answer with
 * a notice and leave the choice alone. SetDarkUnit goes over the cells as they are filled, so the
 * items must be set first.
 */
#include "ui/widgets/class_unit_list.hpp"

#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "engine/ui/widget_tweens.hpp"
#include "state/icons.hpp"
#include "state/units/levels.hpp"
#include "state/units/regions.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/units.hpp"

void ClassEquipUnitScrollViewItem::Awake() {
  // Taken before Mark can resize the cell, since unmarking returns to this size.
  originSize_ = node().GetOrAdd<RectTransform>().SizeDelta();
  Managers::Server().Events().OnUnitExpPotionAck.Subscribe(this, [this](int unitID) {
    if (!info || info->UnitID != unitID) return;
    if (auto unit = ZKUserInfo::GetUnitInfo(unitID)) info = unit;
    levelTxt->SetText(ZKUserInfo::GetUnitLevel(*info));
  });
}
void ClassEquipUnitScrollViewItem::Init(const Ref<UnitData>& unit, int) {
  info = unit;
  auto row = unit ? DataManager::GetUnitInfo(unit->UnitID) : nullptr;
  image->node().SetActive(bool(row));
  Mark(false);
  // Mark(false) has just shown these parts, so an empty cell has to hide them after it.
  if (!unit) for (auto& part : selectInvisibleList) part->SetActive(false);
  if (!row) return;
  classType = row->classType;
  levelTxt->SetText(ZKUserInfo::GetUnitLevel(*unit));
  marks_.Show(unit->UnitID, unit->awake);
  Run(Icons::LoadClassTypeIconAsync(elementIcon, classType, "a"));
  Run(Icons::LoadRegionTypeAsync(regionIcon, DataManagerExtension::GetUnitRegion(*row), "a"));
  Run(Icons::LoadUnitProfileIcon(image, row->unitID, "1"));
}
void ClassEquipUnitScrollViewItem::Mark(bool selected) {
  selectObj->SetActive(selected);
  for (auto& part : selectInvisibleList) part->SetActive(!selected);
  // A zero selectSize means no tween at all, and the cell keeps its size.
  if (selectSize.value != Vec2()) Tweens::Size(*node().rect(), selected ? selectSize : originSize_, 0.2f);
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
    // Moving the others to the end one by one keeps their order: A1 B1 A2 B2 with class A chosen
    // becomes A1 A2 B1 B2. For an unknown unit no cell is marked.
    if (!chosen) item->node().SetAsLastSibling();
  }
}
void ClassEquipUnitScrollView::SetDarkUnit(const std::vector<int>& units) {
  // Only darkens: cells whose units aren't listed keep their state, so a second call adds to the
  // first.
  for (auto& item : GetItem()) if (item->info && std::ranges::count(units, item->info->UnitID)) item->SetDark(true);
}

static const Registered<ClassEquipUnitScrollViewItem> item("ClassEquipUnitScrollViewItem");
static const Registered<ClassEquipUnitScrollView> list("ClassEquipUnitScrollView");
