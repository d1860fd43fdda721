#pragma once
// Four of a pet become the next one.
#include "core/request_guard.hpp"
#include "ui/pets/pet_inventory.hpp"
#include "ui/widgets/reward_cell.hpp"

class PetFusionUI final : public Component {
 public:
  Links<PetInventoryScrollViewItem> materialSlotList{this, "materialSlotList"};  // four
  Link<ResourceIconUI> nextPetImage{this, "nextPetImage"};
  Link<ResourceRewardUI> resourceCost{this, "resourceCost"};
  Link<Node> fusionEffectObj{this, "fusionEffectObj"};
  Link<Button> fusionBtn{this, "fusionBtn"}, fusionAllBtn{this, "fusionAllBtn"};
  Setting<int> effectWaitTime{this, "effectWaitTime", 1100};  // milliseconds

  Event<std::int64_t> OnFused;  // the pet that came
  void Init(const Ref<ItemInfoScript>& pet);
  bool Changes() const { return changes_; }
  bool Busy() const { return asked_.Waiting() || changes_; }

 private:
  void Start() override;
  void UpdateUI();
  Task<> Fusion();
  Ref<ItemInfoScript> info_;
  bool changes_ = false;  // which is shown for a moment
  RequestGuard asked_{fusionBtn, fusionAllBtn};
};
