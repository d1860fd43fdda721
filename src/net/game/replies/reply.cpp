/*
 * Turns change sets and item lists into popups, and puts off work that has to wait for a popup or
 * for a moment to pass. The popup helpers fill an argument object and give it to the popup
 * manager, with the caller's callback travelling inside it. The functions that pick something out
 * of a change set build new lists and leave the set as it was. Waiting is done in coroutines that
 * outlive the call that started them, so they hold their own copies of what they need.
 */
#include "net/game/replies/reply.hpp"

#include "model/popups/summon.hpp"

using Define::EPOPUP_TYPE;

void ShowRewards(const List<Ref<ChangeItemData>>& items, std::function<void()> onClose) {
  auto arg = New<PBGetReward>();
  arg->resourceList = items;
  // Both fields get the same callback, so it doesn't matter which of the two the popup runs.
  arg->otherwise = arg->onClose = std::move(onClose);
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGetReward, arg);
}

void ShowRewards(const List<Ref<ItemData>>& items) {
  auto arg = New<PBGetReward>();
  arg->resourceItemDataList = items;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGetReward, arg);
}

List<Ref<ItemData>> Gained(const Ref<ResultData>& changes) {
  auto gained = List<Ref<ItemData>>::Empty();
  for (auto& change : ItemsOf(changes)) {
    if (!change || !change->changeData || change->changeData->UsedCount != 0) continue;
    // A fresh item with only type and count is made; all other fields of the change, its uid among
    // them, are left behind.
    auto item = New<ItemData>();
    item->ItemType = change->changeData->ItemType;
    item->ItemCount = change->changeData->ItemCount;
    gained.push_back(item);
  }
  return gained;
}

void ShowNewUnits(const Ref<ResultData>& changes, std::function<void()> onClose) {
  auto arg = New<PBGetNewUnit>();
  for (auto& unit : changes->changeUnits) arg->newUnitList.push_back(unit->data->UnitID);
  arg->otherwise = arg->onClose = std::move(onClose);
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGetNewUnit, arg);
}

std::vector<int> ArrangedFloors(const Ref<ResultData>& changes) {
  std::vector<int> floors;
  if (changes)
    for (auto& arrangement : changes->changeAgitArrangements)
      if (std::find(floors.begin(), floors.end(), arrangement->agitFloor) == floors.end())
        floors.push_back(arrangement->agitFloor);
  return floors;
}

void WhenOpen(EPOPUP_TYPE popup, std::function<void()> then) {
  // The values are passed as parameters, not captured. Parameters live on in the coroutine, while
  // captures would vanish with this temporary lambda at the first wait.
  Start([](EPOPUP_TYPE popup, std::function<void()> then) -> Task<> {
    auto visit = Managers::Server().Visit();     // it is for nobody else
    co_await Opened(popup);
    if (!visit.Cancelled()) then();
  }(popup, std::move(then)));
}

void HandOver(Define::Scene battle) {
  auto cover = New<PBAction>();
  cover->action = [battle] {
    // The scene is a parameter for the same reason as in WhenOpen: the lambda is gone before the
    // half second is over.
    Start([](Define::Scene battle) -> Task<> {
      co_await Seconds(0.5);
      Managers::Scene().LoadScene(battle);
    }(battle));
  };
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupConnectDummyDedicated, cover, false);  // it darkens by itself
}
