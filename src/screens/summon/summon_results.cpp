/*
 * Replaces the open results of a draw with new ones and falls back to a plain reward list.
 */
#include "screens/summon/summon_results.hpp"

#include "core/notices.hpp"

using Define::EPOPUP_TYPE;

Task<> ShowSummonResults(Ref<PBGachaResult> results) {
  Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupGachaResult);
  // No list follows if the cards opened, nor for a selection.
  if (co_await OpenPopup(EPOPUP_TYPE::PopupGachaResult, results) || results->isSelection) co_return;
  auto list = New<PBGetReward>();
  for (auto& drawn : results->gachaItemInfoGroup->listGachaItemInfo)
    list->resourceItemDataList.push_back(drawn->itemData);
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGetReward, list);
}
