/*
 * Hands out what shop goods promise beyond the purchase itself: memberships, day and level
 * packages, lockers for paid orders, and rewards for adverts. StartPaying opens the records that
 * belong to the goods, NewDay moves them on, and the answers pay out what has become due. Records
 * hold how far the player has been paid, and the answers check and advance that mark so that a
 * share isn't paid twice. Memberships are measured in day numbers against my.Today().
 */
#include "paying_goods.hpp"

#include "../adverts.hpp"
#include "../mail.hpp"
#include "state/shop/goods.hpp"
#include "state/shop/memberships.hpp"
#include "summons.hpp"

namespace sample {

// Bought ----------------------------------------------------------------------------------------

static Ref<MonthlyMembershipPkScript> MembershipOf(const ShopInfo& goods) {
  // Null for goods that are no membership, which the callers use as their test.
  return Tables().MonthlyMembershipPk.Find(&MonthlyMembershipPkScript::goodsID, goods.goodsID);
}
// An expired membership counts as 0 days and not as a negative number, which would let
// CheckMembership allow too much.
static int DaysLeft(Visit& my, const MonthlyMembershipPkScript& row) {
  auto own = Find(my.All<MonthlyMembershipData>(), &MonthlyMembershipData::goodsID, row.goodsID);
  return own ? std::max(0, own->endDaySeason - my.Today()) : 0;
}
// Refuses a purchase that would pile up more days than allowed. With 40 days left, a term of 30
// and a maximum of 60, 70 is too many; with 30 left, exactly 60 passes.
void CheckMembership(Visit& my, const ShopInfo& goods, Errors otherwise) {
  if (auto row = MembershipOf(goods); row && DaysLeft(my, *row) + row->membershipTerm > row->membershipMax)
    Refuse(otherwise);
}
// The end day itself is no longer covered: ending on day 130, a membership last runs on day 129.
static Ref<MonthlyMembershipData> Running(Visit& my, MembershipType type) {
  auto own = Find(my.All<MonthlyMembershipData>(), &MonthlyMembershipData::membershipType, type);
  return own && own->endDaySeason > my.Today() ? own : nullptr;
}
// Gives 0 without a running membership or a matching buff, so callers need no check of their own.
std::int64_t MembershipBonus(Visit& my, MembershipType type, BuffType buff, std::int64_t item) {
  auto row = Running(my, type) ? DataManager::GetMonthlyMembershipBuff(type, buff, item) : nullptr;
  return row ? row->buffValue : 0;
}
// Sets the number and doesn't add to it, so unused benefits don't carry over. Once the membership
// has ended this gives 0.
static void RenewBenefits(Visit& my, MonthlyMembershipData& own) {
  own.dailyBenefits = int(MembershipBonus(my, own.membershipType, BuffType::AFKImmediatelyFreeCount));
}
// Uses up one benefit and tells the client. On false nothing has changed.
bool TakeDailyBenefit(Visit& my, MembershipType type) {
  auto own = Running(my, type);
  if (!own || own->dailyBenefits < 1) return false;
  --own->dailyBenefits;
  my.Tell(own);
  return true;
}
// Each day's share comes by mail, the first one at once.
static void SendDailyShare(Visit& my, const MonthlyMembershipPkScript& row) {
  Send(my, *my.player,
       {Said(my, {"For our member", "Pour notre abonné", "멤버십 선물"}),
        Said(my, {"Your share of today.", "Votre part du jour.", "오늘의 멤버십 보상입니다."}), RewardsOf(row),
        UserPostType::MonthlyMemberShipDailyReward});
}
static void StartMembership(Visit& my, const MonthlyMembershipPkScript& row) {
  auto own = my.Record(&MonthlyMembershipData::goodsID, row.goodsID);
  // Must be asked before the end day is moved below. A membership still running gets its share
  // through NewDay, so extending it sends no second one.
  if (own->endDaySeason <= my.Today()) SendDailyShare(my, row);
  own->membershipType = row.membershipType;
  // Extends from the later of today and the old end. On day 100 with a term of 30, an end of 110
  // becomes 140, while one that ended on day 90 becomes 130.
  own->endDaySeason = std::max(my.Today(), own->endDaySeason) + row.membershipTerm;
  own->buyMemberShip = true;
  // Looks the membership up by type and end day, so both must be set before.
  RenewBenefits(my, *own);
  my.Tell(own);
  my.changes->membershipDPReward.push_back(my.Gain(row.immediatelyRewardType, row.immediatelyRewardValue));
}

// The checks are independent of each other, so the same goods may open several records.
void StartPaying(Visit& my, const ShopInfo& goods) {
  if (auto days = DataManager::GetDayRewardPackageByGoodsID(goods.goodsID); !days.empty()) {
    auto own = my.Record(&ShopDayRewardPackageData::goodsID, goods.goodsID);
    ++own->buyCount;
    own->shopDayRewardState = ShopDayRewardState::Progress;
    own->dayRewardCount = 1;
    own->rewardCount = 0;
    for (auto& row : days)
      if (row->firstReward) {
        // Days paid at once are marked as taken, or RewardShopDayRewardPackageData would pay them
        // again. If day 1 is paid here, both counts are 1 and nothing is due until NewDay raises
        // dayRewardCount to 2.
        own->rewardCount = std::max(own->rewardCount, row->dayCount);
        my.Gain(row->rewardType, row->rewardCount);
      }
    my.Tell(own);
  }
  // It pays once the client asks for the days' rewards.
  if (goods.goodsID == GetConstValue(ConstDefType::AttendancePremium)) {
    auto own = my.Record(&ShopDayRewardPackageData::goodsID, goods.goodsID);
    ++own->buyCount;
    // This state keeps the record out of the daily count in NewDay and out of
    // RewardShopDayRewardPackageData, which demands Progress.
    own->shopDayRewardState = ShopDayRewardState::BaseAttendance;
    my.Tell(own);
  }
  if (!DataManager::GetLevelUpPackageByGoodID(goods.goodsID).empty())
    my.Tell(my.Record(&ShopLevelRewardPackageData::goodsID, goods.goodsID));
  if (auto missions = Tables().MissionPackageInfo.Find(&MissionPackageInfoScript::goodsID, goods.goodsID))
    my.Tell(my.Record(&MissionPackageData::buyPackageID, missions->packageID));
  if (auto membership = MembershipOf(goods)) StartMembership(my, *membership);
}

// Paid ------------------------------------------------------------------------------------------

static int LastDay(int goodsID) {
  // Stays 0 for goods without day rows.
  int last = 0;
  for (auto& row : DataManager::GetDayRewardPackageByGoodsID(goodsID)) last = std::max(last, row->dayCount);
  return last;
}
// Renews the benefits of ended memberships too, which sets them to 0, but mails the share only to
// running ones.
AT(NewDay) {
  for (auto& own : my.All<MonthlyMembershipData>()) {
    RenewBenefits(my, *own);
    my.Tell(own);
    auto row = Tables().MonthlyMembershipPk.Find(&MonthlyMembershipPkScript::goodsID, own->goodsID);
    if (row && own->endDaySeason > my.Today()) SendDailyShare(my, *row);
  }
  for (auto& own : my.All<ShopDayRewardPackageData>())
    if (own->shopDayRewardState != ShopDayRewardState::BaseAttendance) {
      // Stops at the last day of the package: with seven days, 7 stays 7.
      own->dayRewardCount = std::min(own->dayRewardCount + 1, LastDay(own->goodsID));
      my.Tell(own);
    }
}
// Pays one day per request, in order. With dayRewardCount 3 and rewardCount 1, days 2 and 3 take
// two requests.
ANSWER(RewardShopDayRewardPackageData) {
  auto own = Need(Find(my.All<ShopDayRewardPackageData>(), &ShopDayRewardPackageData::goodsID, ask.goodsID));
  Need(own->shopDayRewardState == ShopDayRewardState::Progress && own->rewardCount < own->dayRewardCount);
  ++own->rewardCount;
  for (auto& row : DataManager::GetDayRewardPackageByGoodsID(ask.goodsID))
    if (row->dayCount == own->rewardCount) say.rewardItems.push_back(my.Gain(row->rewardType, row->rewardCount));
  // Closes the package, as the state check above then refuses further requests.
  if (own->rewardCount >= LastDay(ask.goodsID)) own->shopDayRewardState = ShopDayRewardState::Complete;
  say.dayRewardData = own;
}
// Pays all levels above the last one paid, up to the present one. With rewardLevel 10 and level
// 30, rows for 20 and 30 pay, the row for 10 doesn't.
ANSWER(ShopLevelRewardPackageData) {
  auto own = Need(Find(my.All<::ShopLevelRewardPackageData>(), &::ShopLevelRewardPackageData::goodsID, ask.goodsID));
  int level = my.Level();
  Need(own->rewardLevel < level);
  for (auto& row : DataManager::GetLevelUpPackageByGoodID(ask.goodsID))
    if (row->level > own->rewardLevel && row->level <= level)
      say.rewardItems.push_back(my.Gain(row->rewardType, row->rewardCount));
  // Stores the player's level and not that of the last row, so asking again at the same level is
  // refused.
  own->rewardLevel = level;
  say.levelRewardData = own;
}

// The locker keeps what was paid for until the player takes it.
constexpr auto lockedTypes = NUMBERED(CashPurchaseLocker, itemType, 10);
// Belongs to lockedTypes by number: count n is the amount of itemType n.
constexpr auto lockedCounts = NUMBERED(CashPurchaseLocker, count, 10);

void KeepInLocker(Visit& my, const ShopInfo& goods, const std::string& order) {
  auto paid = my.Record(&CashPurchaseLocker::orderId, order);
  paid->shopUID = goods.ShopUID;
  paid->goodsID = goods.goodsID;
  paid->rewardTime = Clock::Utc();
  paid->stateReward = IAPReward::regist;
  // Places are numbered from 1, so it is raised before each use.
  int place = 0;
  for (auto& row : Tables().GoodsRewardGroup.All(&GoodsRewardGroupScript::goodsID, goods.goodsID))
    if (++place <= lockedTypes.size()) {
      *lockedTypes.Find(*paid, place) = row->rewardType;
      *lockedCounts.Find(*paid, place) = row->rewardCount;
    }
  my.Tell(paid);
}
// Expects a locker still in state regist, which both answers check first. A type of 0 is an empty
// place and is passed over.
static void Take(Visit& my, const Ref<CashPurchaseLocker>& paid, Items& taken) {
  paid->stateReward = IAPReward::reward;
  my.Tell(paid);
  for (int i = 1; i <= lockedTypes.size(); ++i)
    if (auto type = lockedTypes.Get(*paid, i)) taken.push_back(my.Gain(type, lockedCounts.Get(*paid, i)));
}
ANSWER(RewardCashPurchaseLocker) {
  auto paid = Need(Find(my.All<CashPurchaseLocker>(), &CashPurchaseLocker::orderId, ask.locker->orderId));
  Need(paid->stateReward == IAPReward::regist);
  Take(my, paid, say.buyItems);
  say.locker = paid;
}
// Finding nothing to take is no error here: both lists just stay empty.
ANSWER(RewardCashPurchaseLockerAll) {
  for (auto& paid : my.All<CashPurchaseLocker>())
    if (paid->stateReward == IAPReward::regist) {
      Take(my, paid, say.buyItems);
      say.lockers.push_back(paid);
    }
}

AT(NewDay) { for (auto& adverts : my->advertisingDatas) adverts->viewCount = 0; }
ANSWER(AdvertisingReward) {
  // Comes first, so that a refused view draws and pays nothing.
  CountAdvert(my, ask.advertisingType, E_AdvertisingReward_AdvertisingMax);
  if (ask.advertisingType == AdvertisingType::Gacha) {
    auto drawn = DrawForNothing(my);
    // A copy, so that putting the drawn result in front doesn't change the draw's own list.
    say.rewardData = drawn->rewardData.Copy();
    say.rewardData.Make().insert(say.rewardData.Make().begin(), drawn->gachaResult);
  } else if (auto pay = Tables().AdReward.Find(&AdRewardScript::advertisingType, ask.advertisingType)) {
    say.rewardData.push_back(my.Gain(pay->itemType1, pay->itemCount1));
    if (pay->itemType2) say.rewardData.push_back(my.Gain(pay->itemType2, pay->itemCount2));
  }
}

}  // namespace sample
