#pragma once
// What the player does with a chosen pet besides its jewels: win its affection, boost it, take spare ones
// apart.
#include "core/request_guard.hpp"
#include "ui/items/material_counts.hpp"
#include "ui/items/pet_lines.hpp"
#include "ui/widgets/count_picker.hpp"

class PetPanel : public Component {
 public:
  void ShowUI(const Ref<ItemInfoScript>& pet);  // none: hides it

 protected:
  virtual void UpdateUI() = 0;
  int PetID() const;
  Ref<ItemData> Owned() const;  // stays when none is left
  Ref<PetInfoScript> Row() const;
  static bool ShowCost(EquipAdvanceMaterialCountUI& cost, std::int64_t item,
                       std::int64_t count);  // whether the player can pay it
  Ref<ItemInfoScript> Info;
};

class PetAffectionUI final : public PetPanel {
 public:
  Link<Node> notMaxLevelObj{this, "notMaxLevelObj"}, maxLevelObj{this, "maxLevelObj"};
  Link<ZWTMPro> curLevel{this, "curLevel"}, resultLevel{this, "resultLevel"};
  Link<BaseStatDesc> newStat{this, "newStat"};
  Link<EquipAdvanceMaterialCountUI> requireMaterial{this, "requireMaterial"};
  Link<Button> useBtn{this, "useBtn"}, listBtnlistBtn{this, "listBtnlistBtn"}, closeListBtn{this, "closeListBtn"};
  Link<Node> statListPopup{this, "statListPopup"};  // what each level gives
  Link<PetAffectionStat> statOrigin{this, "statOrigin"};

 private:
  void Start() override;
  void UpdateUI() override;
  void ShowStatList();
  Copies<PetAffectionStat> stats_{statOrigin};
  RequestGuard asked_{useBtn};
};

class PetBoostStat final : public Component {
 public:
  Link<ZWTMPro> stat1TitleText{this, "stat1TitleText"}, stat1ValueText{this, "stat1ValueText"},
      stat1OffsetText{this, "stat1OffsetText"};
  void Init(const PetStatScript& stat);
};
class PetBoostUI final : public PetPanel {
 public:
  Link<PetBoostStat> statOrigin{this, "statOrigin"};  // copied for each stat
  Link<ZWTMPro> curTime{this, "curTime"}, addTime{this, "addTime"};
  Link<EquipAdvanceMaterialCountUI> requireMaterial{this, "requireMaterial"};
  Link<Button> boostBtn{this, "boostBtn"};

 private:
  void Start() override;
  void UpdateUI() override;
  void ShowTimeAndCost();
  bool TakesMore() const;  // it can't be boosted for ever
  Task<> Boost();
  Copies<PetBoostStat> stats_{statOrigin};
  RequestGuard asked_{boostBtn};
};

class PetDecomposeUI final : public PetPanel {
 public:
  Link<ResourceRewardUI> rewardOrigin{this, "rewardOrigin"};  // copied for each thing that comes of one
  CountPicker count{this, "itemCountSlider", "plusBtn", "minusBtn"};
  Link<Button> minBtn{this, "minBtn"}, maxBtn{this, "maxBtn"}, decomposeBtn{this, "decomposeBtn"};
  Link<ZWTMPro> itemCountTxt{this, "itemCountTxt"};

 private:
  void Start() override;
  void UpdateUI() override;
  Task<> Decompose();
  Copies<ResourceRewardUI> rewards_{rewardOrigin};
  RequestGuard asked_{decomposeBtn};
};

Task<bool> AskBeforeDecomposing();
