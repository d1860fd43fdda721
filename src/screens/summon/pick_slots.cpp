/*
 * Shows a row of places for items, where the number 0 stands for an empty place.
 * SetPreviewItemList pads the picks with zeros and hands them to the list; each cell draws its
 * item in Init and keeps it in itemType. A click passes on the cell itself, so a listener reads
 * from it what was hit.
 */
#include "screens/summon/pick_slots.hpp"

#include "model/rules/item_numbers.hpp"
#include "ui/items/featured_item.hpp"
#include "state/summon/banners.hpp"
#include "state/summon/gacha_choices.hpp"
#include "state/units/unit_catalogue.hpp"
#include "tables/constants.hpp"

using namespace Defines;

void EventMultiPreviewScrollViewItem::Init(const std::int64_t& item, int) {
  itemType = item;
  // A mark that Select has set ends here, when the cell gets a new item.
  selectObj->SetActive(false);
  coverImage->SetActive(!item);
  image->node().SetActive(item);
  regionTypeIcon->node().SetActive(item);
  if (!item) return;
  if (ExtendedHelper::GetItemType(item) != ItemType::Unit) {
    Run(Icons::LoadResourceIconAsync(image, item, Icons::Scale::Large));
    return regionTypeIcon->node().SetActive(ShowWhoWears(regionTypeIcon, item));
  }
  int unitID = ExtendedHelper::GetItemType2ID(item);
  Run(Icons::LoadUnitProfileIcon(image, unitID, "3"));
  if (auto unit = DataManager::GetUnitInfo(unitID))
    Run(Icons::LoadRegionTypeAsync(regionTypeIcon, unit->regionType, "a"));
}

void EventMultiPreviewScrollView::InitFirstItem(EventMultiPreviewScrollViewItem& item) {
  item.node().GetOrAdd<Button>().clicked.Subscribe(this, [this, &item] { OnItemClick.Fire(&item); });
}
void EventMultiPreviewScrollView::SetPreviewItemList(std::vector<std::int64_t> items) {
  // The maximum means that a list is only ever lengthened, never cut. If the constant is 5, two
  // picks become those two and three zeros.
  items.resize(std::max(items.size(), std::size_t(DataManager::GetConstValue(ConstDefType::MultiSelectGachaMaxCount))));
  SetItemList(items);
}
void EventMultiPreviewScrollView::Select(EventMultiPreviewScrollViewItem* chosen) {
  for (auto& item : GetItem()) item->selectObj->SetActive(item.get() == chosen);
}

std::vector<std::int64_t> GetPicks(const GachaInfoScript& banner) {
  return ZKUserInfo::GetItemListFromMultiSelectGachaData(
      banner.gachaType, ZKUserInfo::PicksUnits(banner) ? ItemType::Unit : ItemType::Equipment);
}

static const Registered<EventMultiPreviewScrollViewItem> item("EventMultiPreviewScrollViewItem");
static const Registered<EventMultiPreviewScrollView> list("EventMultiPreviewScrollView");
