/*
 * Fills the parts that item tooltips share and wires their shortcuts. The methods don't depend on
 * each other's results, so a tooltip calls those it needs, each with the item it shows. The
 * collection and craft shortcuts check that the content may be entered, open their popup and then
 * close the tooltip. Trade runs as a task, because its request has to wait for the popup.
 */
#include "ui/popup/item_panel.hpp"

#include "core/device_manager.hpp"
#include "core/game_connection.hpp"
#include "core/notices.hpp"
#include "state/content_open.hpp"
#include "state/time_texts.hpp"
#include "tables/queries/god_inventory.hpp"
#include "tables/queries/item_drops.hpp"
#include "tables/queries/items.hpp"

using Define::EItemDropType, Define::EPOPUP_TYPE, Defines::ContentsOpenType;

namespace {

void CloseTooltip() { Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupToolTipTouchOff); }

Task<> Trade(std::int64_t itemType) {
  // The request goes out only once the popup has opened; if it doesn't open, the server isn't
  // asked.
  if (co_await OpenPopup(EPOPUP_TYPE::PopupTrade, PopupArg::empty()))
    GameServerHubClient::GetTradeItemItemTypeReq(Managers::Server().Connection(), itemType);
}

}  // namespace

Ref<ItemInfoScript> ItemPanel::Show(std::int64_t itemType) {
  resourceIcon->Init(itemType);
  auto row = DataManager::GetItemInfoScriptData(itemType);
  if (row) textTitle->text = Managers::String().GetString(row->nameID);
  return row;
}

int ItemPanel::ShowCollection(Ref<ItemData> item) {
  // The one number picks which of the three displays is seen: -1, 0 or more. The button, and with
  // it the count, shows only for the last.
  int open = DataManager::GetRemainCollectionGroupCountByItem(*item);
  notExistCollectionObj->SetActive(open == -1);
  allClearedColletionObj->SetActive(open == 0);
  progressCollectionBtn->node().SetActive(open > 0);
  progressCollectionCountText->SetText(open);
  progressCollectionBtn->clicked.Subscribe(owner_, [item] {
    if (!ZKUserInfo::EnterContent(ContentsOpenType::GodInventory)) return;
    auto collection = New<PBGodInventory>();
    collection->itemData = item;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGodInventory, collection);
    CloseTooltip();
  });
  return open;
}

void ItemPanel::ShowCraft(std::int64_t itemType, std::function<bool()> allowed,
                          std::function<void()> action) {
  craftBtn->node().SetActive(
      bool(Tables().ItemDropInfo.Find(&ItemDropInfo::itemType, itemType, [](auto& source) {
        // The button appears only if the item has a source row of this type; other sources don't
        // count.
        return source.dropType == EItemDropType::ITEM_CRAFT_MATERIAL;
      })));
  craftBtn->clicked.SubscribeFirst(Window, owner_, [=] {
    // An empty `allowed` permits everything. It is asked before EnterContent(), so a refusal there
    // ends the matter first.
    if ((allowed && !allowed()) || !ZKUserInfo::EnterContent(ContentsOpenType::Craft)) return;
    auto places = New<PBItemWhereToMake>();
    places->itemType = itemType;
    places->actionContainor = action;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupItemWhereToMake, places);
    CloseTooltip();
  });
}

void ItemPanel::ShowTrade(std::int64_t itemType, std::function<bool()> allowed) {
  // In a global build the button is hidden and gets no handler.
  if (Managers::Device().CheckGlobalBuild()) return tradeBtn->node().SetActive(false);
  tradeBtn->clicked.SubscribeFirst(Window, owner_, [=] {
    if ((!allowed || allowed()) && ZKUserInfo::EnterContent(ContentsOpenType::Market)) Start(Trade(itemType));
  });
}

List<Ref<ItemDropInfo>> ItemPanel::Sources(std::int64_t itemType) {
  auto listed = List<Ref<ItemDropInfo>>::Empty();
  for (auto& source : DataManager::GetItemDropInfo(itemType)) {
    // A source is left out if its type is already listed, or if it and a listed one are both
    // fights. Two fights of different types and a shop give two entries, the first fight and the
    // shop, provided that IsGetType() accepts them.
    bool told = std::any_of(listed.begin(), listed.end(),
                            [&](auto& other) {  // of all fights only the first is listed
                              return other->dropType == source->dropType ||
                                     (DataManager::IsDropType(*other) && DataManager::IsDropType(*source));
                            });
    if (DataManager::IsGetType(*source) && !told) listed.push_back(source);
  }
  return listed;
}

bool ItemPanel::ShowSources(std::int64_t itemType, bool activeGoButton, std::function<void()> action) {
  // This looks at the table before Sources() filters it, so true doesn't promise that a row is
  // listed.
  bool any = DataManager::GetItemDropInfo(itemType).Present();
  if (!farmingOrigin) return any;
  auto& origin = farmingOrigin->node();
  // The copies of the last call are removed first, or the list would grow with each showing. A
  // handle may be empty if its node is already gone.
  for (auto& row : std::exchange(farmingList_, {}))
    if (row) row->Destroy();
  // The origin is only a pattern and stays hidden, which is why each copy is switched on by
  // itself.
  origin.SetActive(false);
  if (!any && origin.Parent()) origin.Parent()->SetActive(false);
  for (auto& source : Sources(itemType)) {
    auto& row = origin.Copy(origin.Parent());
    row.SetActive(true);
    auto& view = *row.Get<ItemSourceView>();
    view.actionContainor = action;
    view.Init(source, activeGoButton);
    farmingList_.push_back(&row);
  }
  return any;
}

bool ItemPanel::ShowLevelLimit(const ItemInfoScript& row) {
  constexpr int UpToLevel = 1;
  // The field holds a level, and anything below 1 means no limit: the display is hidden and its
  // text left alone.
  bool limited = row.limitedExpItem >= 1;
  eventTimeObj->SetActive(limited);
  if (!limited) return false;
  eventTime->SetStringID(UpToLevel);
  eventTime->SetText(ZKUserInfo::GetLevelOverString(row.limitedExpItem));
  return true;
}
