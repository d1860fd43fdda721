#include "state/bookmarks.hpp"

#include "model/lists.hpp"
#include "model/rules/numbered.hpp"
#include "state/items/items.hpp"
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

void SetOptionData(const Ref<ClientOptionData>& option) {
  Replace(my.OptionDatas, option, &ClientOptionData::optionType);
}
std::int64_t GetOptionData(GamePlayOption type, int index) {
  auto option = Find(my.OptionDatas, &ClientOptionData::optionType, type);
  return option ? NUMBERED(ClientOptionData, optionValue, 10).Get(*option, index + 1, -1) : -1;
}

bool CheckTutorialClearList(int tutorialID) {
  return Has(my.popupTutorialClearList, &CheckTutorialData::tutorialID, tutorialID);
}
void AddPopupTutorialClearList(const Ref<CheckTutorialData>& data) {
  Replace(my.popupTutorialClearList, data, &CheckTutorialData::tutorialID);
}

void SetLockItemData(const ItemData& item) {
  if (auto own = GetItemInfo(item.ItemUID)) own->lockItem = item.lockItem;
}

}  // namespace ZKUserInfo
