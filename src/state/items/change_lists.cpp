/*
 * Picks the changes whose item is of one kind; entries without data are skipped, since there is no
 * item to classify.
 */
#include "state/items/change_lists.hpp"

#include "model/lists.hpp"
#include "model/rules/item_numbers.hpp"

using namespace Defines;

namespace DataManagerExtension {

List<Ref<ChangeItemData>> GetChangeDataListByItemType(const List<Ref<ChangeItemData>>& changes, ItemType category) {
  return FindAll(changes,
                 [&](auto& change) { return change.data && ExtendedHelper::GetItemType(change.data) == category; });
}

}  // namespace DataManagerExtension
