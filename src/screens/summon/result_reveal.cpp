/*
 * Works through a queue of new items, one presentation at a time. AddShowItem starts the first,
 * and each accepted Close either starts the next or hides the whole node. isEnableClose_ is false
 * while an item is being presented, so two presentations can't overlap.
 */
#include "screens/summon/result_reveal.hpp"

#include "core/sound_manager.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/units/unit_catalogue.hpp"

void GachaResultNewUI::Awake() {
  closeBtn->clicked.Subscribe(this, [this] { Close(); });
  unit.Start();
}
void GachaResultNewUI::AddShowItem(std::int64_t itemType) {
  waiting_.push_back(itemType);
  // While something is shown, the item only joins the queue. Of three added in a row, the first
  // starts ShowNext and the other two wait for Close.
  if (std::exchange(isShowing_, true)) return;
  node().SetActive(true);
  Run(ShowNext());
}
void GachaResultNewUI::Close() {
  if (!isEnableClose_) return;
  if (!waiting_.empty()) return Run(ShowNext());
  isShowing_ = false;
  node().SetActive(false);
}

Task<> GachaResultNewUI::ShowNext() {
  isEnableClose_ = false;
  // The queue can't be empty here: AddShowItem has just added to it, and Close has checked it.
  auto item = waiting_.front();
  waiting_.pop_front();
  bool isUnit = ExtendedHelper::GetItemType(item) == Defines::ItemType::Unit;
  unitObj->SetActive(isUnit);
  weaponObj->SetActive(!isUnit);
  if (auto row = isUnit ? DataManager::GetUnitInfo(ExtendedHelper::GetItemType2ID(item)) : nullptr)
    co_await ShowUnit(row);
  else co_await ShowWeapon(item);
  isEnableClose_ = true;
}
Task<> GachaResultNewUI::ShowUnit(Ref<UnitInfoScript> shown) {
  constexpr float Shadow = 1;
  co_await unit.PlaySkill(shown);
  if (sfx_newUnit.value) Managers::Sound().Play(sfx_newUnit, Define::Sound::Effect);
  // Not awaited, so the voice falls into the unveiling instead of delaying it.
  Run(Greet(shown));
  co_await unit.Unveil(shown, Shadow);
}
Task<> GachaResultNewUI::Greet(Ref<UnitInfoScript> shown) {  // while his colours come
  constexpr double InTheDark = 1.5;
  co_await Seconds(InTheDark);
  unit.Speak(*shown);
}
Task<> GachaResultNewUI::ShowWeapon(std::int64_t itemType) {
  weaponNameText->SetPlain(NameOf(itemType));
  if (sfx_newWeapon.value) Managers::Sound().Play(sfx_newWeapon, Define::Sound::Effect);
  co_await Icons::LoadResourceIconAsync(weaponIamge, itemType, Icons::Scale::Large);
}

static const Registered<GachaResultNewUI> registered("GachaResultNewUI");
