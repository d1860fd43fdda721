#pragma once
// What the player wants taken apart, and what that brings.
#include "core/request_guard.hpp"
#include "ui/items/equip_item_list.hpp"
#include "ui/widgets/reward_list.hpp"

class EquipItemDecompositionUI final : public Component {
 public:
  Link<EquipItemScrollView> selectList{this, "selectList"};
  Link<Node> noneSelectObj{this, "noneSelectObj"}, resultObj{this, "resultObj"};
  // What taking the items apart brings for sure, and what it may bring
  Link<ResourceRewardScrollView> fixRewards{this, "fixRewards"}, ratioRewards{this, "ratioRewards"};
  Link<Node> luckObj{this, "luckObj"};           // the latter, with their heading
  Link<Button> decompositionBtn{this, "decompositionBtn"};
  Link<Button> grade1AllSelectBtn{this, "grade1AllSelectBtn"}, grade2AllSelectBtn{this, "grade2AllSelectBtn"};
  Link<Button> grade3AllSelectBtn{this, "grade3AllSelectBtn"}, grade4AllSelectBtn{this, "grade4AllSelectBtn"};

  Event<Defines::ItemRarity> OnAllSelect;        // all plain things of that rarity are wanted
  Event<std::int64_t> OnCancleDecomposition;     // this one isn't any more
  Event<> Done;                                  // all of it is gone

  void Clear();
  void AddDecompositionItem(const List<Ref<ItemData>>& items);

 private:
  void Start() override;
  void UpdateUI();
  Task<> Decompose();
  void TakeOut(std::int64_t uid);
  bool TakeOutWorn();
  List<Ref<ItemData>> listDecomposition_ = List<Ref<ItemData>>::Empty();
  RequestGuard asked_{decompositionBtn};
};
