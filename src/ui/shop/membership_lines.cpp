/*
 * Writes the lines of a membership, one for a buff and one for a daily reward, and hides a line
 * that has nothing to tell.
 */
#include "ui/shop/membership_lines.hpp"

#include "model/rules/stats.hpp"
#include "state/items/item_catalogue.hpp"

void MonthlyMembershipBuffDesc::Init(const Ref<MembershipBuffScript>& buff, bool getValue) {
  node().SetActive(bool(buff));
  if (!buff) return;
  // Either the caller or the setting of the component is enough to ask for the value.
  if (getValue || bGetValue) membershipText->SetText(ExtendedHelper::GetMembershipBuffValue(*buff));
  else membershipText->SetStringID(buff->buffDesc);
}

void MonthlyMembershipRewardDesc::Init(const Ref<MonthlyMembershipPkScript>& membership, int index) {
  node().SetActive(membership && index >= 1 && index <= 3);
  // Leaves before the array is touched: an index of 3 reads rewards[2], while 0 or 4 only hides
  // the line.
  if (!node().ActiveSelf()) return;
  std::pair<std::int64_t, int> rewards[] = {{membership->dailyReward1Type, membership->dailyReward1Value},
                                            {membership->dailyReward2Type, membership->dailyReward2Value},
                                            {membership->dailyReward3Type, membership->dailyReward3Value}};
  auto [itemType, count] = rewards[index - 1];
  if (auto item = DataManager::GetItemInfoScriptData(itemType))
    membershipText->SetText(Managers::String().GetString(item->nameID), count);
}

static const Registered<MonthlyMembershipBuffDesc> buff("MonthlyMembershipBuffDesc");
static const Registered<MonthlyMembershipRewardDesc> reward("MonthlyMembershipRewardDesc");
