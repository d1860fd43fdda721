/*
 * Carries one growth step from the chosen item to the answer. Init watches the selection, and a
 * new item goes through UpdateUI to the derived panel's Draw. A press sets growing and starts
 * Grow, which ends in ReactiveUI or ShowResult; ReactiveUI clears growing and fires Changed. Init
 * has to come first, since screen_ is null until then.
 */
#include "screens/equipment/growth_panel.hpp"

#include "model/popups/equipment.hpp"
#include "model/rules/items.hpp"
#include "state/equipment/item_stats.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"
#include "ui/text/game_texts.hpp"

// Unit and item are fetched again by their ids; an empty selection stays empty.
void EquipSelection::Refresh() {
  if (currentUnit.Get()) currentUnit.Force(ZKUserInfo::GetUnitInfo(currentUnit.Get()->UnitID));
  if (currentItem.Get()) currentItem.Force(ZKUserInfo::GetItemInfo(currentItem.Get()->ItemUID));
}

Ref<ItemInfoScript> ItemHead::Show(const Ref<ItemData>& item) {
  auto row = item ? DataManager::GetItemInfoScriptData(item->ItemType) : nullptr;
  itemCard->Init(item);
  if (!row) return row;
  nameText->SetPlain(GameTexts::GetItemName(*item));
  nameText->SetColor(GameTexts::GetEquipItemRarityToStringColor(int(row->rarity)));
  rarityText->SetPlain(GameTexts::GetEquipItemRarityToString(int(row->rarity), int(row->itemTier)));
  bool worn = ExtendedHelper::IsEquipItem(item);
  typeText->node().SetActive(worn);
  if (worn) typeText->SetPlain(GameTexts::GetEquipSlotString(ExtendedHelper::GetItemEquipType(item->ItemType)));
  return row;
}

void MainStatChange::Show(const ItemData& item, int enhance) {
  auto now = DataManager::CalculateAndGetItemBaseStat(item, item.enhance),
       then = DataManager::CalculateAndGetItemBaseStat(item, enhance);
  // If either stat is missing, the texts keep what they showed before.
  if (!now || !then) return;
  stat1TitleText->SetPlain(GameTexts::GetStatTypeString(now->stat));
  stat1ValueText->SetPlain(GameTexts::GetStatValueToString(now->stat, now->value));
  stat1OffsetText->SetPlain(GameTexts::GetStatValueToString(now->stat, then->value));
}

Ref<PBEquipItemResult> ResultOf(const Ref<ItemData>& item, const Ref<ResultData>& changes,
                                Define::EEQUIP_RESULT_TYPE type, int notice, int notice2) {
  auto result = New<PBEquipItemResult>();
  result->resultItem = item;
  result->resourceList = changes ? changes->changeItems : List<Ref<ChangeItemData>>();
  result->type = type;
  result->isSuccess = type == Define::EEQUIP_RESULT_TYPE::SUCCESS;
  result->noticeStringID2 = notice;
  result->noticeStringID3 = notice2;
  return result;
}

void GrowthPanel::Init(EquipSelection& screen) {
  screen_ = &screen;
  screen.currentItem.Watch(this, [this](const Ref<ItemData>& item) {
    item_ = item;
    UpdateUI();
  });
}
void GrowthPanel::UpdateUI() {
  // A hidden panel draws nothing, but item_ is already stored, so a later UpdateUI catches up.
  if (!node().Active() || !item_ || !ExtendedHelper::IsEquipItem(item_)) return;
  // An item without a row can't be drawn, so its button is turned off instead.
  if (auto row = head.Show(item_)) Draw(item_, *row);
  else delayButton->interactable = false;
}

void GrowthPanel::ActionAfterClickButton() {
  screen_->growing = true;
  Run(Grow(item_));
}
void GrowthPanel::ReactiveUI() {
  // Cleared before Changed fires, so that listeners no longer find a step under way.
  screen_->growing = false;
  BaseDelayUI::ReactiveUI();
  screen_->Changed.Fire();
}
Task<> GrowthPanel::ShowResult(Ref<PBEquipItemResult> result) {
  co_await PlayEffect();
  result->otherwise = result->TriggerWhenClosePopup = TriggerWhenClosePopupEquipResult;
  // Below 0 no popup has opened that could be closed, so its closing action runs here.
  if (Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupEquipItemResult, result) < 0)
    result->TriggerWhenClosePopup();
}

std::string GrowthPanel::Percent(std::int64_t perMillion) {
  // 125,000 in a million becomes 0.125 and then 12.5.
  return fmt::format("{:.1f}", float(perMillion) * 0.000001f * 100);
}
