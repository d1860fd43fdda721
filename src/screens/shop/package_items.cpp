/*
 * Fills a package step with its reward and decides what a tap on it does. ShowReward draws the
 * icon, name and count for both kinds of step. Each Init also stores the table row that Take and
 * GetDay or GetLevel read later, so it must run before them.
 */
#include "screens/shop/package_items.hpp"

#include "model/rules/numbers.hpp"
#include "state/items/item_catalogue.hpp"
#include "ui/popup/item_tooltip.hpp"

void PackageItem::Start() {
  takeBtn->clicked.SubscribeFirst(0.5, this, [this] {
    // The selected mark doubles as the state of the step: while it shows, a tap asks for the
    // reward. Otherwise the tooltip opens, but not while itemType_ is still 0.
    if (selectObj->Active()) Take();
    else if (isToolTip && itemType_) ShowToolTip(node(), toolTipPopupUid_, {.itemType = itemType_});
  });
}
void PackageItem::ShowReward(std::int64_t itemType, std::int64_t count) {
  itemType_ = itemType;
  rewardIcon->Init(itemType);
  if (auto item = DataManager::GetItemInfoScriptData(itemType)) titleText->SetStringID(item->nameID);
  descText->SetText(Extension::ValueToString(count));
}

void DayRewardItem::Init(const Ref<ShopDayRewardPkScript>& row, bool immediatelyReward) {
  row_ = row;
  ShowReward(row->rewardType, row->rewardCount);
  if (dayText) {
    dayText->SetText(row->dayCount);
    dayText->node().SetActive(!immediatelyReward);
  }
  if (immediatelyRewardText) immediatelyRewardText->node().SetActive(immediatelyReward);
}
void LevelUpPackageItem::Init(const Ref<ShopLevelRewardPkScript>& row) {
  row_ = row;
  ShowReward(row->rewardType, row->rewardCount);
  levelText->SetText(row->level);
}

static const Registered<DayRewardItem> day("DayRewardItem");
static const Registered<LevelUpPackageItem> level("LevelUpPackageItem");
