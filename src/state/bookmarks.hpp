#pragma once
// Small records that the player keeps on the server: bookmarks, options, finished tutorials, item locks.
#include "client.hpp"

namespace ZKUserInfo {

// Bookmarks. The first two add without looking for an equal one, and remove all that are equal.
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

// The server's copy of the options
void SetOptionData(const Ref<ClientOptionData>& option);
std::int64_t GetOptionData(Defines::GamePlayOption type, int index);  // -1 when there is none

// Tutorials of popups
bool CheckTutorialClearList(int tutorialID);
void AddPopupTutorialClearList(const Ref<CheckTutorialData>& data);

void SetLockItemData(const ItemData& item);

}  // namespace ZKUserInfo
