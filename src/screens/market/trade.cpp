/*
 * Turns a market listing into what the player sees and works out the money around it. The Trade
 * functions convert a listing to an ordinary item, write its name, reckon prices and check purse
 * and bags. TradeItemUI builds on them to draw the card and open its tooltip, and TradeItemLine
 * puts name and main stat beside that card. Both are filled through Init, which can be called
 * again with another listing.
 */
#include "screens/market/trade.hpp"

#include "core/notices.hpp"
#include "model/popups/common.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/items.hpp"
#include "model/rules/numbered.hpp"
#include "state/equipment/forge.hpp"
#include "state/equipment/item_stats.hpp"
#include "state/items/capacity.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "tables/constants.hpp"
#include "ui/popup/item_tooltip.hpp"
#include "ui/text/game_texts.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

// Builds a new item on each call, so changing it doesn't touch the listing. The three forged stats
// are not carried over; TradeItemUI reads them from the listing itself.
Ref<ItemData> Trade::ItemOf(const TradeItemData& listing) {
  auto item = New<ItemData>();
  item->ItemType = listing.itemType;
  item->ItemCount = listing.itemCount;
  item->awake = listing.awake;
  item->enhance = listing.enhance;
  item->tradeCount = int(listing.tradeCount);
  return item;
}
// An unknown item type leaves the text as it was.
void Trade::ShowName(ZWTMPro& text, std::int64_t itemType) {
  if (auto row = DataManager::GetItemInfoScriptData(itemType))
    text.SetStringID(row->nameID, GameTexts::GetEquipItemRarityToStringColor(int(row->rarity)));
}
// A count of 0 is taken as 1, which avoids dividing by zero.
double Trade::UnitPrice(const TradeItemData& listing) {
  return double(listing.tradeCost) / double(listing.itemCount ? listing.itemCount : 1);
}
// The commission is in thousandths and the result is cut to whole coins: 333 at 50 loses 16.65 and
// leaves 316.
std::int64_t Trade::Proceeds(std::int64_t price) {
  return std::int64_t(double(price) - double(DataManager::GetConstValue(ConstDefType::TradeItemCoinComission1000)) *
                                          0.001 * double(price));
}
// Only the first obstacle is told, money before room. Free room is the maximum less what is held:
// 98 of 100 leaves 2, which is enough for 2 others but not for 3.
bool Trade::CanTake(std::int64_t price, int jewels, int others) {
  constexpr int CoinsLack = 25885, BagIsFull = 29021, JewelBagIsFull = 42252;
  int why = ZKUserInfo::GetResourceValue(Coin) < price                                      ? CoinsLack
            : ZKUserInfo::GetMaxInventory() - ZKUserInfo::CurEquipItemCount() < others      ? BagIsFull
            : ZKUserInfo::GetMaxJewelInventory() - ZKUserInfo::CurJewelItemCount() < jewels ? JewelBagIsFull
                                                                                            : 0;
  if (why) ShowPush(why, 1);
  return !why;
}

// The card --------------------------------------------------------------------------------------

void TradeItemUI::Start() {
  if (uiBtn) uiBtn->clicked.Subscribe(this, [this] { OnTooltip(); });
}
// Slots count from 1, and number advances with the type, so the value read below it comes from the
// same slot. A slot of type NONE hides its mark; otherwise the icon shows the grade of that value
// for this equipment group.
void TradeItemUI::Init(const Ref<TradeItemData>& listing) {
  static constexpr auto types = NUMBERED(TradeItemData, statType, 3);
  static constexpr auto values = NUMBERED(TradeItemData, statValue, 3);
  data_ = listing;
  EquipItemUI::Init(Trade::ItemOf(*listing));
  auto group = ExtendedHelper::GetItemEquipGroupType(listing->itemType);
  int number = 0;
  for (auto* mark : {&stat1, &stat2, &stat3}) {
    auto type = types.Get(*listing, ++number);
    Show(*mark, type != EStatType::NONE);
    if (*mark && type != EStatType::NONE)
      Run(Icons::LoadForgeGradeIcon(*mark,
                                    DataManager::GetEquipForgeStatGrade(group, type, values.Get(*listing, number))));
  }
}
// Units get no tooltip and other things that aren't equipment get the plain one. Equipment gets
// the detailed popup, which receives the listing too, so it can describe this piece and not just
// its type.
void TradeItemUI::OnTooltip() {
  if (!data_ || ExtendedHelper::GetItemType(data_->itemType) == ItemType::Unit) return;
  if (!ExtendedHelper::IsEquipItem(data_->itemType))
    return ShowToolTip(node(), toolTipPopupUid_, {.itemType = data_->itemType});
  // -1 means that none has been opened yet. The last one is closed first so that repeated presses
  // don't pile up popups.
  if (toolTipPopupUid_ != -1) Managers::Popup().ClosePopupBox(toolTipPopupUid_);
  auto arg = New<PBDetailToolTipCommon>();
  arg->itemType = data_->itemType;
  arg->itemData = info;
  arg->tradeData = data_;
  arg->isNotCounting = true;
  toolTipPopupUid_ = Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupDetailToolTipCommon, arg);
}

// Only equipment can have a main stat. Without one the whole stat block is hidden, so the texts of
// an earlier listing can't be seen.
void TradeItemLine::Init(const Ref<TradeItemData>& listing) {
  tradeItemUI->Init(listing);
  Trade::ShowName(*nameText, listing->itemType);
  auto stat = ExtendedHelper::IsEquipItem(listing->itemType)
                  ? DataManager::CalculateAndGetItemBaseStat(*Trade::ItemOf(*listing), listing->enhance)
                  : std::nullopt;
  statObj->SetActive(stat.has_value());
  if (!stat) return;
  statNameText->SetPlain(GameTexts::GetStatTypeString(stat->stat));
  statValueText->SetPlain(GameTexts::GetStatValueToString(stat->stat, stat->value));
}

static const Registered<TradeItemUI> card("TradeItemUI");
static const Registered<TradeItemLine> line("TradeItemLine");
