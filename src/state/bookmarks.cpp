/*
 * Changes and searches the player's local bookmark list; nothing is sent to the server here. A
 * bookmark is identified by its type and its ID together, so the same ID may occur under several
 * types.
 */
#include "state/bookmarks.hpp"

#include "model/lists.hpp"
#include "state/user_info.hpp"

using namespace Defines;

namespace ZKUserInfo {

static void SetBookMark(bool bookMark, const Ref<BookmarkData>& data) {
  if (bookMark) my.bookMarkData.push_back(data);
  else
    RemoveAll(my.bookMarkData, &BookmarkData::bookmarkType, data->bookmarkType, &BookmarkData::bookmarkID,
              data->bookmarkID);
}
void SetItemCraftBookMark(bool bookMark, const Ref<BookmarkData>& data) { SetBookMark(bookMark, data); }
void SetGodInventoryBookMark(bool bookMark, const Ref<BookmarkData>& data) { SetBookMark(bookMark, data); }
void SetBookMarkData(bool isAdd, const Ref<BookmarkData>& data) {
  // Replacing by both keys keeps one entry when the same bookmark is added again, where
  // SetBookMark would append a second. Removal likewise takes out a single match.
  if (isAdd) Replace(my.bookMarkData, data, &BookmarkData::bookmarkType, &BookmarkData::bookmarkID);
  else
    RemoveFirst(my.bookMarkData, &BookmarkData::bookmarkType, data->bookmarkType, &BookmarkData::bookmarkID,
                data->bookmarkID);
}
bool IsContainsBookMark(BookmarkType type, std::int64_t id) {
  return Has(my.bookMarkData, &BookmarkData::bookmarkType, type, &BookmarkData::bookmarkID, id);
}
List<Ref<BookmarkData>> GetBookMarkList(BookmarkType type) {
  return FindAll(my.bookMarkData, &BookmarkData::bookmarkType, type);
}

}  // namespace ZKUserInfo
