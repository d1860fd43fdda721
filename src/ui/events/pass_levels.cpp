/*
 * Works out where the player stands in a season pass and shows it as a list of levels. PassLevels
 * puts the levels in order of their points, which StepOf, the gauges and the scrolling rely on,
 * and OwnedPassOf tells what was bought and taken. Show fills the list when pass, points or taken
 * rewards have changed, then glides to where the player left off. Clicks on a row go out through
 * OnItemClick.
 */
#include "ui/events/pass_levels.hpp"

#include "core/managers.hpp"
#include "engine/ui/widget_tweens.hpp"
#include "model/lists.hpp"
#include "model/popups/shop.hpp"
#include "state/events/season_pass.hpp"
#include "state/shop/shop.hpp"
#include "state/user_info.hpp"
#include "ui/widgets/reward_marks.hpp"

std::vector<PassLevel> PassLevels(int pass) {
  auto rows = Tables().SeasonpassRewardInfo.All(&SeasonpassRewardInfoScript::subEventID, pass);
  std::vector<PassLevel> levels(rows.begin(), rows.end());
  // Stable, so levels with equal points keep the order of the table.
  std::ranges::stable_sort(levels, {}, [](auto& level) { return level->rewardPoint; });
  return levels;
}
PassStep StepOf(const std::vector<PassLevel>& levels, std::int64_t points) {
  std::int64_t from = 0, to = 0;
  for (auto& level : levels) {
    from = to;
    to = level->rewardPoint;
    // Points that just reach a level already belong to the next step. With levels at 100 and 300,
    // 250 points give 150 of 200, and 100 points give 0 of 200.
    if (points < to) return {points - from, to - from};
  }
  // Past the last level its step is shown as full, such as 200 of 200. Without levels both numbers
  // are 0, which Share turns into 0.
  return {to - from, to - from};
}

OwnedPass OwnedPassOf(int pass) {
  auto data = ZKUserInfo::GetSeasonPassData(pass);
  return data ? OwnedPass{data->buySeasonPass, data->baseRewardCount, data->cashRewardCount} : OwnedPass();
}
void BuySeasonPass(const UserTimeEvent& pass) {
  // The pass names its goods in the shop by eventSubID2.
  auto goods = Find(ZKUserInfo::my.shopData->GetShopList(), &ShopInfo::goodsID, pass.eventSubID2);
  if (!goods) return Managers::Popup().ShowClientError(Errors::E_BuyShopItem_SelectShopInfo);
  auto purchase = New<PBShopPurchaseArg>();
  purchase->shopUID = goods->ShopUID;
  purchase->showNoticeText = true;
  purchase->seasonPassNotice = true;
  Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupPurchaseDayRewardPackage, purchase);
}

void SeasonPassRewardScrollViewItem::Init(const PassLevel& row, int) {
  auto own = OwnedPassOf(row->subEventID);
  auto points = ZKUserInfo::GetSeasonPassAllPoint(row->subEventID);
  int number = row->seasonpassRewardIndex;
  bool reached = points >= row->rewardPoint;
  levelText->SetText(number);
  levelText->SetColor(reached ? levelOn : levelOff);
  normalReward->node().SetActive(row->baseRewardType > 0);
  normalReward->Init(row->baseRewardType, row->baseRewardCount);
  primeumReward->Init(row->cashRewardType, row->cashRewardCount);
  // What was taken is kept as a count and compared with the level's number: with base 3, levels 1
  // to 3 are ticked, and level 4 can be taken once its points are reached. A level without a base
  // reward gets neither mark.
  checkObj_norm->SetActive(row->baseRewardType > 0 && own.base >= number);
  completeObj_norm->SetActive(row->baseRewardType > 0 && own.base < number && reached);
  checkObj_pri->SetActive(own.cash >= number);
  completeObj_pri->SetActive(own.bought && own.cash < number && reached);
  lockObj_pri->SetActive(!own.bought);
  // Reads the marks set above, so it has to follow them. Waits reads the same marks later.
  Explain(*normalReward, !completeObj_norm->ActiveSelf());
  Explain(*primeumReward, !completeObj_pri->ActiveSelf());
  specialObj->SetActive(row->specialTag);
  std::int64_t before = 0;
  // The levels rise in points, so the last one that passes the test is the nearest below this one.
  for (auto& other : PassLevels(row->subEventID))
    if (other->rewardPoint < row->rewardPoint) before = other->rewardPoint;
  // From 100 to 300 points, a player with 250 fills 0.75 and the handle stands there. At 100 or
  // less the share is 0, at 300 or more it is 1, and the handle is hidden. The lower bound of 1
  // keeps a level at 0 points from dividing by zero.
  float share =
      std::clamp(float(points - before) / float(std::max<std::int64_t>(1, row->rewardPoint - before)), 0.f, 1.f);
  rightgaugeRect->fillAmount = share;
  handleRect->node().SetActive(share > 0 && share < 1);
  handleRect->rect().SetAnchors({share, 0.5f}, {share, 0.5f});
  handleRect->rect().SetAnchoredPosition({});
}

// Whatever else the player wins meanwhile leaves it where he looks.
void SeasonPassRewardScrollView::Show(const std::vector<PassLevel>& levels) {
  int pass = levels.empty() ? 0 : levels[0]->subEventID;
  auto own = OwnedPassOf(pass);
  std::tuple now(pass, ZKUserInfo::GetSeasonPassAllPoint(pass), own);
  // OnEnable empties shown_, so a list that is opened again is filled and scrolled even if nothing
  // changed.
  if (std::exchange(shown_, now) == now) return;
  levels_ = levels;
  SetItemList(levels);
  // With the pass bought, the reward line that lags behind decides: 5 base and 3 cash rewards
  // taken scroll by 3, so that the untaken ones stay in view.
  Run(ScrollToTaken(own.bought ? std::min(own.base, own.cash) : std::max(own.base, own.cash)));
}
// The level before the last one that was taken stands first: from there the next ones are seen.
Task<> SeasonPassRewardScrollView::ScrollToTaken(int taken) {
  constexpr float GlideSeconds = 0.5f;
  co_await EndOfFrame();                                     // the levels have their places now
  auto before =
      std::size_t(std::ranges::count_if(levels_, [=](auto& level) { return level->seasonpassRewardIndex < taken; }));
  // With 5 taken, before is 4 and level 4 goes to the front. With 0 or 1 taken there is nothing to
  // scroll to.
  if (!before || before > GetItem().size()) co_return;
  auto& content = *View().content;
  auto from = content.AnchoredPosition();
  // Coming back from the end of the list, the view stops with that level in front.
  for (auto at : {GetItem().size(), before}) View().ScrollTo(*GetItem()[at - 1]->node().rect());
  auto to = content.AnchoredPosition();
  // The scrolling above served to find the target; the old position is put back so that the glide
  // starts from it.
  content.SetAnchoredPosition(from);
  Tweens::Anchored(content, to, GlideSeconds);
}
void SeasonPassRewardScrollView::InitFirstItem(SeasonPassRewardScrollViewItem& item) {
  item.node().GetOrAdd<Button>().clicked.SubscribeFirst(1, this, [this, &item] { OnItemClick.Fire(&item); });
}

static const Registered<SeasonPassRewardScrollViewItem> level("SeasonPassRewardScrollViewItem");
static const Registered<SeasonPassRewardScrollView> levels("SeasonPassRewardScrollView");
