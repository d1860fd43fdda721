#pragma once
// The player's bookmarks, which the server keeps.
#include "client.hpp"

namespace ZKUserInfo {

// The first two add without looking for an equal one, and remove all that are equal.
void SetItemCraftBookMark(bool bookMark, const Ref<BookmarkData>& data);
void SetGodInventoryBookMark(bool bookMark, const Ref<BookmarkData>& data);
void SetBookMarkData(bool isAdd, const Ref<BookmarkData>& data);
bool IsContainsBookMark(Defines::BookmarkType type, std::int64_t id);
inline bool IsBookMarkGodInventory(std::int64_t id) {
  return IsContainsBookMark(Defines::BookmarkType::GodInventory, id);
}
inline bool IsBookMarkCraft(std::int64_t id) { return IsContainsBookMark(Defines::BookmarkType::ItemCraft, id); }
inline bool IsBookMarkTradeItem(std::int64_t id) { return IsContainsBookMark(Defines::BookmarkType::TradeItem, id); }
inline bool IsItemCraftBookMark(int craftID) { return IsBookMarkCraft(craftID); }
inline bool IsGodInventoryBookMark(int inventoryID) { return IsBookMarkGodInventory(inventoryID); }
List<Ref<BookmarkData>> GetBookMarkList(Defines::BookmarkType type);

}  // namespace ZKUserInfo
