/*
 * Keeps the player's choice apart from the toggles he is still moving. Opening sets the toggles
 * from confirmed_, confirming reads them back, and Passes looks at confirmed_ alone. Closing
 * without confirming thus changes no result.
 */
#include "screens/pets/jewel_filter.hpp"

#include "model/rules/item_numbers.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/pets/pets.hpp"

void PopupJewelFilter::Start() {
  for (auto& group : groups_) group.Wire(this, [] {});
  cancelmBtn->clicked.Subscribe(this, [this] { Close(); });
  confirmBtn->clicked.Subscribe(this, [this] {
    for (std::size_t i = 0; i < confirmed_.size(); ++i) {
      confirmed_[i].clear();
      // A group that narrows nothing stays an empty list, which Restore and Passes both read as
      // all.
      if (groups_[i].NarrowsNothing()) continue;
      for (auto& value : groups_[i].Values())
        if ((*value).isOn) confirmed_[i].push_back(value.value);
    }
    Close();
    // Fired last, when confirmed_ is complete and listeners can call Passes.
    Confirmed.Fire();
  });
}
void PopupJewelFilter::Open() {
  Restore();
  node().SetActive(true);
}
void PopupJewelFilter::Close() { node().SetActive(false); }
void PopupJewelFilter::Restore() {
  for (std::size_t i = 0; i < confirmed_.size(); ++i)
    groups_[i].Choose(
        [&choice = confirmed_[i]](int value) { return choice.empty() || std::ranges::count(choice, value); });
}

// Values within a group are alternatives, but every group must agree. With {4, 5} for Rarity and
// the rest empty, a jewel of rarity 4 passes and one of 3 fails.
bool PopupJewelFilter::Passes(const ItemData& jewel) const {
  auto passes = [this](Group group, int value) {
    return confirmed_[group].empty() || std::ranges::count(confirmed_[group], value);
  };
  return passes(Locked, jewel.lockItem) && passes(Rarity, DataManager::GetItemRarity(jewel.ItemType)) &&
         passes(Region, int(ZKUserInfo::GetJewelRegionType(jewel.ItemUID))) &&
         passes(Class, int(ZKUserInfo::GetJewelClassType(jewel.ItemUID))) &&
         passes(Kind, ExtendedHelper::GetItemType2ID(jewel.ItemType));
}

static const Registered<PopupJewelFilter> registered("PopupJewelFilter");
