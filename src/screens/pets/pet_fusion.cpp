/*
 * Shows what a pet fuses into, how many of it are at hand and what it costs, then sends the
 * fusion. After a good answer it fires OnFused, plays the effect for a while and redraws. Both the
 * waiting request and the effect block another fusion through Busy.
 */
#include "screens/pets/pet_fusion.hpp"

#include "model/popups/pets.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/items/items.hpp"
#include "state/pets/pets.hpp"

void PetFusionUI::Start() {
  fusionBtn->clicked.SubscribeFirst(0.5, this, [this] {
    if (!Busy()) Run(Fusion());
  });
  fusionAllBtn->clicked.SubscribeFirst(
      0.5, this, [] { Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupPetFusion, New<PBPetFusion>()); });
}
// During the effect only info_ is replaced; the UpdateUI at the end of Fusion then draws the
// latest pet.
void PetFusionUI::Init(const Ref<ItemInfoScript>& pet) {
  info_ = pet;
  if (!changes_) UpdateUI();  // else it follows when that is over
}
void PetFusionUI::UpdateUI() {
  auto row = Tables().PetInfo.Find(&PetInfoScript::petID, ExtendedHelper::GetItemType3ID(info_->ItemType));
  nextPetImage->node().SetActive(row && row->FusionResult > 0);
  if (row && row->FusionResult > 0) nextPetImage->Init(row->FusionResult);
  auto count = ZKUserInfo::GetResourceValue(info_->ItemType);
  int place = 0;
  for (auto& slot : materialSlotList) {
    // Holding 3 shows three slots and leaves the fusion button off, as it needs 4.
    slot->node().SetActive(place < count);
    slot->bMaterialView = true;
    if (place < count) slot->Init(info_, place);
    ++place;
  }
  // The row is tested first because the later conditions read from it.
  fusionBtn->interactable = row && row->FusionResult > 0 && count >= 4 &&
                            ZKUserInfo::CompareResourceValue(row->FusionMaterialType, row->FusionMaterialValue);
  if (row) resourceCost->Init(row->FusionMaterialType, row->FusionMaterialValue);
  fusionAllBtn->interactable = !DataManager::GetFilteredPetItemList(4).empty();
}
Task<> PetFusionUI::Fusion() {
  auto answer = co_await asked_.Send(FusionPetReq(ExtendedHelper::GetItemType3ID(info_->ItemType)));
  if (answer != Errors::S_OK) co_return;
  OnFused.Fire(answer->fusionResult->ItemType);
  fusionEffectObj->SetActive(changes_ = true);
  // Dividing by 1000.0 keeps the fraction: 1100 gives 1.1 seconds, not 1.
  co_await Seconds(effectWaitTime / 1000.0);
  fusionEffectObj->SetActive(changes_ = false);
  UpdateUI();
}

static const Registered<PetFusionUI> registered("PetFusionUI");
