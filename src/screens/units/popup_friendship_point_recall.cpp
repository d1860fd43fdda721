// Takes the points of a friendship back: what comes back for them, and what that costs.
#include "core/game_connection.hpp"
#include "core/request_guard.hpp"
#include "model/popups/units.hpp"
#include "state/items/items.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_stats.hpp"
#include "state/user_info.hpp"
#include "ui/lists/copies.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/reward_cell.hpp"

namespace {

// Lists what the player gets back for one unit, shows the price and sends the request. Start fills
// the list once, but ShowPrice runs again with each OnChangeResult, because the button depends on
// what the player can pay at that moment. The popup closes only on the answer S_OK; after any
// other it stays open for another try.
class PopupFriendShipPointRecall final : public PopupOf<PBFriendShipPointRecall> {
 public:
  Link<ZWTMPro> titleString{this, "titleString"}, costText{this, "costText"};
  Link<ResourceRewardUI> origin{this, "origin"};  // copied for each thing
  Link<Node> costObj{this, "costObj"}, freeCostObj{this, "freeCostObj"};
  Link<ResourceIconUI> costIcon{this, "costIcon"};
  Link<Button> confirmBtn{this, "confirmBtn"}, cancelBtn{this, "cancelBtn"};

 private:
  void Start() override {
    cancelBtn->clicked.SubscribeFirst(0.5, this, [this] { Close(); });
    confirmBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(Recall()); });
    if (auto row = DataManager::GetUnitInfo(arg->unitID)) titleString->SetStringID(row->nameID);
    rewards_.Clear();
    for (auto& item : arg->rewardList) rewards_.Add().Init(item);
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { ShowPrice(); });
    ShowPrice();
  }
  void ShowPrice() {
    auto cost = Tables().FriendshipPointRefund.Find(&FriendshipPointRefundScript::unitRarity,
                                                    DataManager::GetUnitRarity(arg->unitID));
    // No row for this rarity and a row without a material both mean free. The null test has to
    // come first.
    bool free = !cost || !cost->materialType;
    costObj->SetActive(!free);
    freeCostObj->SetActive(free);
    // Without a unit the button stays locked even when it is free. The check of free also keeps a
    // missing cost from being read in the comparison.
    confirmBtn->interactable =
        arg->unitID && (free || ZKUserInfo::CompareResourceValue(cost->materialType, cost->materialCount));
    // Below this line cost is known not to be null.
    if (free) return;
    costIcon->Init(cost->materialType);
    costText->SetText(cost->materialCount);
  }
  Task<> Recall() {
    if (co_await asked_.Send(FriendShipPointRefundReq(arg->unitID)) == Errors::S_OK) Close();
  }

  Copies<ResourceRewardUI> rewards_{origin};
  RequestGuard asked_{confirmBtn};
};

static const RegisteredPopup<PopupFriendShipPointRecall> registered(
    "PopupFriendShipPointRecall", {.window = true, .example = Examples::Of<PBFriendShipPointRecall>([](auto& arg) {
                                                     arg.unitID = Examples::Mir, arg.rewardList = Examples::Rewards();
                                                   })});

}  // namespace
