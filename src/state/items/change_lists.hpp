#pragma once
// Items that an answer has changed, as results list them.
#include "client.hpp"

namespace DataManagerExtension {

List<Ref<ChangeItemData>> GetChangeDataListByItemType(const List<Ref<ChangeItemData>>& changes,
                                                      Defines::ItemType category);

}  // namespace DataManagerExtension
