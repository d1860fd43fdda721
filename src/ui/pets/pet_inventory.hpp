#pragma once
// A list of pets, owned or not, with their counts and marks:
//
//   pets->SetItemList(DataManager::GetPetRows());
//   pets->UpdateEquipItem(party->PetID);
//   pets->OnItemClick.Subscribe(this, [this](PetInventoryScrollViewItem* pet) { ... pet->Info ... });
#include "state/icons.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/text/zw_tmpro.hpp"

class PetInventoryScrollViewItem final : public BaseScrollViewItem<Ref<ItemInfoScript>> {
 public:
  Link<Image> petImage{this, "petImage"}, backImage{this, "backImage"}, petBorderImage{this, "petBorderImage"};
  Link<Node> selectObj{this, "selectObj"}, equipObj{this, "equipObj"};
  Link<ZWTMPro> pieceCountText{this, "pieceCountText"};
  Link<Node> boostObj{this, "boostObj", Optional}, affectionLevelObj{this, "affectionLevelObj", Optional},
      fusionEffect{this, "fusionEffect", Optional};
  Link<ZWTMPro> affectionLevelText{this, "affectionLevelText", Optional};
  // In the colour of what the socket holds.
  Link<Image> heroJewel{this, "heroJewel", Optional}, legendJewel{this, "legendJewel", Optional};
  // A count of its own may stand in place of the owned one.
  Setting<bool> availiableForceCount{this, "availiableForceCount", true};

  Ref<ItemInfoScript> Info;
  Ref<PetInfoScript> PetInfo;
  Ref<ItemData> itemData;                            // none when it isn't owned
  std::int64_t haveCount = 0;
  bool bMaterialView = false;                        // in a slot for one
  int forceValue = 0;

  void Init(const Ref<ItemInfoScript>& info, int index) override;
  void UpdateUI(bool isFusionResult = false);
  void Select() { selectObj->SetActive(true); }
  void DeSelect() { selectObj->SetActive(false); }

 private:
  void ShowCount();
  void ShowJewels(const Ref<PetEquipJewelData>& jewels);
  void ShowJewel(const Link<Image>& mark, std::int64_t jewelUID);
};

class PetInventoryScrollView final : public BaseScrollView<PetInventoryScrollViewItem, Ref<ItemInfoScript>> {
 public:
  void UpdateAllItem();
  void UpdateItem(std::int64_t itemType, bool isFusionResult);
  void UpdateEquipItem(int petID);                   // marks that one alone; 0: none
  void SelectItem(std::int64_t itemType);            // as if it was touched, and scrolls there
  void SetValueForPieceCount(const std::vector<std::pair<std::int64_t, int>>& counts);

 private:
  void InitFirstItem(PetInventoryScrollViewItem& item) override;
};

namespace DataManager {
std::vector<Ref<ItemInfoScript>> GetPetRows();       // all pets, by their stats and rarity
}
