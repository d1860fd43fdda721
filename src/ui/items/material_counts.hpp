#pragma once
// A material of a growth step: how many the player has, and how many it takes or he puts in.
//
//   stone->Init(row->itemType, row->count, std::min(held, row->count)), stone->NotUseClearBtn();   what it takes
//   stone->OnChangeValue = [this](std::int64_t used) { ... };                                       what he puts in
#include "ui/widgets/reward_cell.hpp"

class MaterialCounts : public Component {
 public:
  Link<Image> rarityImage{this, "rarityImage", Optional}, useCountBack{this, "useCountBack", Optional};
  Link<ResourceIconUI> iconImage{this, "iconImage", Optional};
  Link<ZWTMPro> useCountTxt{this, "useCountTxt"}, centerUseCountTxt{this, "centerUseCountTxt", Optional};
  Link<ZWTMPro> curCountTxt{this, "curCountTxt"};
  // The player chooses the amount; else so many are needed.
  Setting<bool> changeHaveCount{this, "changeHaveCount", false};
  Link<Button> clearBtn{this, "clearBtn", Optional};

  std::int64_t HaveCount = 0, UseCount = 0, maxCount = 0;
  void UpdateUI();

 protected:
  void Take(std::int64_t itemType, std::int64_t max, std::int64_t used);
  void ShowFrame(const ItemInfoScript& item);
};

// A tap adds one, its small button takes one back.
class MaterialCountUI : public MaterialCounts {
 public:
  std::int64_t itemType = 0;
  std::function<void(std::int64_t)> OnChangeValue;

  void Init(std::int64_t item, std::int64_t max, std::int64_t used);  // hidden for an unknown item
  void SetMaxCount(std::int64_t count) { maxCount = count; }
  void SetCount(std::int64_t count);
  void NotUseClearBtn() { changeHaveCount = false; }         // from the next drawing on

 protected:
  virtual void ShowReward() = 0;

 private:
  void Start() override;
};

class EquipMaterialCountUI final : public MaterialCountUI {
 public:
  Link<ResourceRewardUI> rewardUI{this, "rewardUI", Optional};

 private:
  void ShowReward() override { if (rewardUI) rewardUI->Init(itemType, -1); }
};

class EquipAdvanceMaterialCountUI final : public MaterialCountUI {
 public:
  Link<ResourceRewardAdvanceUI> rewardUI{this, "rewardUI", Optional};
  void InitAction(std::function<void()> action) { rewardUI->AddAction(std::move(action)); }

 private:
  void ShowReward() override { if (rewardUI) rewardUI->Init(itemType, HaveCount); }
};
