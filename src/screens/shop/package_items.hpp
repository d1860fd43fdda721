/*
 * Declares one step of a package and its two kinds, one bound to a day and one to a level. A page
 * fills a step through Init, then sets its mark from the package's progress. The mark decides
 * whether a tap reaches Take, where each kind sends its own request with the goodsID of its row.
 */
#pragma once
// The steps of packages that go on paying: a tap takes what can be taken, and else tells what it is.
#include "core/request_guard.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/item_icon.hpp"

class PackageItem : public Component {
 public:
  Link<Button> takeBtn{this, "takeBtn"};
  Link<ResourceIconUI> rewardIcon{this, "rewardIcon"};
  Link<ZWTMPro> titleText{this, "titleText"}, descText{this, "descText"};
  Link<Node> completeObj{this, "completeObj"}, selectObj{this, "selectObj"};
  Setting<bool> isToolTip{this, "isToolTip", true};

  void SetComplete() { Mark(true, false); }                  // was taken
  void SetSelect() { Mark(false, true); }                    // can be taken
  void DeSelect() { Mark(false, false); }

 protected:
  void ShowReward(std::int64_t itemType, std::int64_t count);
  virtual void Take() = 0;
  void Start() override;
  RequestGuard asked_{takeBtn};

 private:
  // Writes both marks on each call, so an older state cannot linger and the two never show
  // together through these setters.
  void Mark(bool complete, bool selected) {
    selectObj->SetActive(selected);
    completeObj->SetActive(complete);
  }
  std::int64_t itemType_ = 0;
  int toolTipPopupUid_ = -1;
};

class DayRewardItem final : public PackageItem {
 public:
  Link<ZWTMPro> dayText{this, "dayText", Optional}, immediatelyRewardText{this, "immediatelyRewardText", Optional};
  void Init(const Ref<ShopDayRewardPkScript>& row, bool immediatelyReward);
  // Reads row_ unchecked, so a step must have had its Init before a page compares days.
  int GetDay() const { return row_->dayCount; }

 private:
  void Take() override { asked_.Send(RewardShopDayRewardPackageDataReq(row_->goodsID)); }
  Ref<ShopDayRewardPkScript> row_;
};

class LevelUpPackageItem final : public PackageItem {
 public:
  Link<ZWTMPro> levelText{this, "levelText"};
  void Init(const Ref<ShopLevelRewardPkScript>& row);
  int GetLevel() const { return row_->level; }

 private:
  void Take() override { asked_.Send(ShopLevelRewardPackageDataReq(row_->goodsID)); }
  Ref<ShopLevelRewardPkScript> row_;
};
