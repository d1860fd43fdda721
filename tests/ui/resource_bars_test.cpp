/*
 * Checks the bar that shows how many tickets the player holds of how many, and the part that asks
 * the server for new ones. The fixture writes the maximum, the interval and the membership bonus
 * into the data tables, builds a bar by hand and lets frames run, since the bar catches up with
 * changed data over time. Messages to the server are recorded, so the tests count them and clear
 * the record between phases.
 */
#include "ui/widgets/resource_bars.hpp"

#include "../state/make.hpp"
#include "../state/recorders.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/clock.hpp"
#include "state/shop/shop.hpp"

using Defines::ConstDefType;

namespace {

struct Tickets : PlayerTest {
  static constexpr std::int64_t ricePotTicket = Extension::ToID(Defines::ItemTicketType::RicePot);

  Tickets() {
    auto constant = [](ConstDefType type, int value) {
      return Make<ConstValueScript>([=](auto& row) { row.type = type, row.value = value; });
    };
    Tables().ConstValue.Replace(List<Ref<ConstValueScript>>{
        constant(ConstDefType::RicePotTicketMax, 10), constant(ConstDefType::RicePotTicketAddTime, 30)});
    Hold(7);
  }
  // Replaces the whole inventory, so the ticket is the only item and its count is exactly this.
  void Hold(int count) {
    ZKUserInfo::my.Items = {
        Make<ItemData>([=](auto& item) { item.ItemUID = 1, item.ItemType = ricePotTicket, item.ItemCount = count; })};
  }
  // The bonus is found in three steps: the player's membership names goods 3, goods 3 stands for a
  // membership type, and that type carries a buff of 5 tickets.
  void BecomeMember(int untilDay) {
    Tables().MonthlyMembershipPk.Replace(List<Ref<MonthlyMembershipPkScript>>{Make<MonthlyMembershipPkScript>(
        [](auto& row) { row.goodsID = 3, row.membershipType = Defines::MembershipType::Mirelo; })});
    Tables().MembershipBuff.Replace(List<Ref<MembershipBuffScript>>{Make<MembershipBuffScript>([](auto& row) {
      row.membershipType = Defines::MembershipType::Mirelo, row.buffType = Defines::BuffType::RicePotAddTicket,
      row.buffValue = 5;
    })});
    ZKUserInfo::my.shopData->SetMonthlyMembershipData({Make<MonthlyMembershipData>(
        [=](auto& membership) { membership.goodsID = 3, membership.endDaySeason = untilDay; })});
  }
  UserResourceStateBar& Bar() {
    auto& node = Scene::Active().AddRoot("bar");
    // Inactive while it is put together, so that the bar starts only when its icon, text and item
    // type are set.
    node.SetActive(false);
    auto& bar = node.Add<UserResourceStateBar>();
    auto& icon = node.AddChild("icon");
    icon.Add<Image>();
    bar.icon.Set(&icon.Add<ResourceIconUI>());
    bar.text.Set(&node.AddChild("text").Add<Label>());
    bar.visibleMaxValue.value = true;
    bar.itemType.Set(ricePotTicket);
    node.SetActive(true);
    return bar;
  }
};

}  // namespace

TEST_F(Tickets, AMembershipAddsSomeAsLongAsItRuns) {
  SetSeason(Defines::SeasonType::Day, 20);
  auto& bar = Bar();
  Loop::Frames(2, 0.1);
  EXPECT_EQ(std::string(bar.text->text), "7/10");
  // On day 20 a membership until day 21 still runs and gives 10 + 5 = 15. One until day 20 has
  // ended, so the last day itself no longer counts.
  BecomeMember(21);
  Loop::Frames(12, 0.1);
  EXPECT_EQ(std::string(bar.text->text), "7/15");
  BecomeMember(20);
  Loop::Frames(12, 0.1);
  EXPECT_EQ(std::string(bar.text->text), "7/10");
}

TEST_F(Tickets, CoinsHaveNoMaximum) {
  auto& bar = Bar();
  bar.itemType.Set(1001000);
  // 0 stands for no limit, not for a full bar.
  EXPECT_EQ(bar.GetCoinTypeMaxCount(), 0);
}

TEST_F(Tickets, AreAskedForOnceASecondWhenTheyAreDue) {
  auto& bar = Bar();
  auto& refresh = bar.node().Add<UserResourceRefreshStatusBar>();
  auto& timer = bar.node().AddChild("timer").Add<ResetTimeUI>();
  for (auto* link : {&timer.textFull, &timer.textTimer, &timer.timerEffect}) {
    auto& text = timer.node().AddChild("text");
    text.Add<Label>();
    link->Set(&text.Add<ZWTMPro>());
  }
  refresh.resetTicketTime.Set(&timer);
  // The server's clock is 5 minutes behind. By the device 34 minutes have passed since the last
  // ticket, by the server 29, which is short of the 30 needed. Asking by the device's clock would
  // send too early.
  ZKUserInfo::SetCurrentTime(now - TimeSpan::Minutes(5));  // this device's clock is fast
  ZKUserInfo::my.gameProgressInfo->RicePotTickTime = now - TimeSpan::Minutes(34);
  Loop::Frames(30, 0.1);
  EXPECT_EQ(server.sent, Strings{"TicketTimeCheckReq"});  // what the start asks for
  // Two more minutes make 31 by the server's clock, so a ticket is due.
  Clock::SetUtc(now + TimeSpan::Minutes(2));
  server.sent.clear();
  Loop::Frames(30, 0.1);
  // Nothing answers here, so it asks again about once a second: some 3 times in 3 s, with one
  // either way for where the seconds fall.
  EXPECT_GE(server.sent.size(), 2u);
  EXPECT_LE(server.sent.size(), 4u);
  // With 10 of 10 there is nothing to wait for, though the time is still past due.
  Hold(10);
  server.sent.clear();
  Loop::Frames(20, 0.1);
  EXPECT_EQ(server.sent, Strings{});
}
