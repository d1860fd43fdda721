#include "net/game/replies/reply.hpp"

using Define::EPOPUP_TYPE;

void ShowRewards(const List<Ref<ChangeItemData>>& items) {
  auto arg = New<PBGetReward>();
  arg->resourceList = items;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGetReward, arg);
}

void ShowRewards(const List<Ref<ItemData>>& items) {
  auto arg = New<PBGetReward>();
  arg->resourceItemDataList = items;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGetReward, arg);
}

void ShowNewUnits(const Ref<ResultData>& changes, std::function<void()> onClose) {
  auto arg = New<PBGetNewUnit>();
  for (auto& unit : changes->changeUnits) arg->newUnitList.push_back(unit->data->UnitID);
  arg->onClose = std::move(onClose);
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGetNewUnit, arg);
}

void WhenOpen(EPOPUP_TYPE popup, std::function<void()> then) {
  Start([](EPOPUP_TYPE popup, std::function<void()> then) -> Task<> {
    co_await Until([popup] { return Managers::Popup().IsPopupActive(popup); });
    then();
  }(popup, std::move(then)));
}

void HandOver(Define::Scene battle) {
  auto cover = New<PBAction>();
  cover->action = [battle] {
    Start([](Define::Scene battle) -> Task<> {
      co_await Seconds(0.5);
      Managers::Scene().LoadScene(battle);
    }(battle));
  };
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupConnectDummyDedicated, cover);
}
