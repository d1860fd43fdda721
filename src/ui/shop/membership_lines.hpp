#pragma once
// What a monthly membership brings, a line each: its buffs and its daily rewards.
#include "ui/text/zw_tmpro.hpp"

class MonthlyMembershipBuffDesc final : public Component {
 public:
  Link<ZWTMPro> membershipText{this, "membershipText"};      // its wording takes a number when the value is shown
  Setting<bool> bGetValue{this, "bGetValue", false};

  void Init(const Ref<MembershipBuffScript>& buff, bool getValue);
};

class MonthlyMembershipRewardDesc final : public Component {
 public:
  Link<ZWTMPro> membershipText{this, "membershipText"};      // its wording takes a name and a number

  void Init(const Ref<MonthlyMembershipPkScript>& membership, int index);  // of its three daily rewards, from 1 on
};
