#pragma once
// The days of the ten-day attendance, and its two panels.
#include "core/request_guard.hpp"
#include "ui/shop/price_buttons.hpp"
#include "ui/widgets/reward_cell.hpp"

class Attendance_10dayItem final : public Component {
 public:
  Setting<int> day{this, "day"};
  Link<ResourceRewardUI> reward{this, "reward"};
  Link<ZWTMPro> countDay{this, "countDay"};
  Link<Node> selectObj{this, "selectObj"}, rewardedObj{this, "rewardedObj"}, premiumLockObj{this, "premiumLockObj"};
  Link<Button> takeBtn{this, "takeBtn"};                     // takes all days that are due

  void InitUI(std::int64_t item, std::int64_t count);
  void UpdateContiueUI();                                    // of the days in a row
  void UpdateRewardUI();
  void UpdatePremiumDayUI();                                 // locked without the pass

 private:
  void Start() override;
  void Mark(bool rewarded, bool due, bool locked);
  RequestGuard asked_{takeBtn};
};

// Buys the pass for the better rewards.
class PopupAttendancebuy final : public Component {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, freeBuyBtn{this, "freeBuyBtn"}, buyBtn{this, "buyBtn"};
  Link<ShopBuyButton> price{this, "price"};
  Links<Attendance_10dayItem> buyUI{this, "buyUI"};
  void InitUI();

 private:
  void Start() override;
  Task<> Buy();
  Ref<ShopInfo> info_;
  RequestGuard asked_{freeBuyBtn};
};

// The panel that begins the ten days anew, with what wasn't claimed yet.
class PopupAttendanceReward final : public Component {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, RewardBtn{this, "RewardBtn"}, premiumBuyBtn{this, "premiumBuyBtn"};
  Link<ZWTMPro> rewardCount{this, "rewardCount"};            // what wasn't claimed yet
  Link<Node> freeMessage{this, "freeMessage"};
  Links<Attendance_10dayItem> rewardUI{this, "rewardUI"};
  void InitUI();

 private:
  void Start() override;
  RequestGuard asked_{RewardBtn};
};
