// Forges again and again, until the server tells that it was worth it, the player stops or nothing is left to pay with.
#include "core/notices.hpp"
#include "model/operations.hpp"
#include "model/popups/equipment.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/items.hpp"
#include "model/rules/numbers.hpp"
#include "screens/equipment/forging.hpp"
#include "screens/equipment/growth_panel.hpp"
#include "state/equipment/forge.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "ui/items/option_stats.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

namespace {

// Forges one item in a loop, redrawing its options and the price of the next step before each
// request, and then hands the count of paid forgings to a second popup that shows the totals.
// Start finds the price row before it runs the loop, because drawing, counting and the result all
// read what was found there. The loop ends when the player stops it, the price can't be met or the
// server answers with anything but success; each of these opens the result before this popup
// closes.
class PopupAutoForgeExecute final : public PopupOf<PBAutoForge> {
 public:
  ItemHead head{this};
  CostView cost{this};
  Link<EquipItemForgeOptionUI> forgeOptionUI{this, "forgeOptionUI"};
  Link<ZWTMPro> countText{this, "countText"};
  Link<Button> stopBtn{this, "stopBtn"};

 private:
  void Start() override {
    // The press only clears a flag that Forge reads after its short wait, so a request already
    // sent is still answered and counted.
    stopBtn->clicked.SubscribeFirst(0.5, this, [this] { going_ = false, stopBtn->node().SetActive(false); });
    if (!arg->itemData || !head.Show(arg->itemData) || !FindCost()) return PressBackButton();
    Run(Forge());
  }
  // Takes the price row of the stone in use and multiplies it by the number of kept entries, at
  // least one. A row of 10 stones and 500 gold with three entries gives 30 and 1,500. False means
  // that no usable row has this stone, and Start then leaves at once.
  bool FindCost() {                                          // each kept stat costs
    bool protects = !kept().empty() && kept()[0].first;
    stone_ = Extension::ToID(protects ? ItemMaterialType::ProtectForgeStone : ItemMaterialType::WeaponForgeStone);
    auto group = ExtendedHelper::GetItemEquipGroupType(arg->itemData->ItemType);
    // A copy is multiplied, so the row that the lookup returned keeps its own price.
    for (auto& row : DataManager::GetUseableForgeStone(group, DataManager::GetItemRarityEnum(arg->itemData->ItemType)))
      if (row->materialItemType == stone_) cost_ = CopyInstance(*row);
    if (!cost_) return false;
    auto times = std::max<std::int64_t>(std::int64_t(kept().size()), 1);
    cost_->costMaterialVal *= times;
    cost_->gold *= times;
    return true;
  }
  const List<std::pair<bool, std::int32_t>>& kept() const { return arg->protectForgeIndex; }

  Task<> Forge() {
    constexpr int NothingLeft = 70853;
    while (true) {
      bool payable = Draw();
      // Gives the stop button a chance between two requests. Stopping wins over an unpayable
      // price, as it is tested first.
      co_await Seconds(0.1f);
      if (!going_) break;
      if (!payable) {
        ShowResult();
        ShowConfirm(NothingLeft);
        co_return PressBackButton();
      }
      auto held = ZKUserInfo::GetResourceValue(stone_);
      auto error = co_await Step();
      if (error == Errors::E_Client_ConnectFailedServer)     // once he is back, it is known whether it was done
        co_await Until([] { return Managers::Server().IsConnected(); });
      // Counted by the stones and not by the error: 50 held before and 40 after is one forging, 50
      // and 50 is none, even after a lost connection.
      count_ += ZKUserInfo::GetResourceValue(stone_) < held;  // it may only find that the goal was reached before
      if (error != Errors::S_OK) break;                      // that it was, or why not
    }
    ShowResult();
    PressBackButton();
  }
  bool Draw() {
    forgeOptionUI->Init(*arg->itemData);
    forgeOptionUI->SetProtectImage(KeptLines(*arg));
    countText->SetText(count_);
    return cost.Show({{stone_, cost_->costMaterialVal}}, cost_->gold);
  }
  // The first one of a run may lose what there is; all others look first.
  Task<Errors> Step() {
    auto uid = arg->itemData->ItemUID;
    // The last argument follows the count and not the requests sent: it stays false until a
    // forging has taken stones.
    if (stone_ != Extension::ToID(ItemMaterialType::ProtectForgeStone))
      co_return (co_await Managers::Server().Send(EquipmentForgeReq(uid, count_ > 0))).error;
    auto lines = List<std::int32_t>::Empty();
    for (int line : KeptLines(*arg)) lines.push_back(line);
    co_return (co_await Managers::Server().Send(EquipmentSelectStatForgeReq(uid, stone_, lines, count_ > 0))).error;
  }
  void ShowResult() {
    auto result = New<PBAutoforgeResult>();
    result->itemData = arg->itemData;
    result->autoForgeCount = count_;
    // Already multiplied by the kept entries, so the result has only the count left to apply.
    result->costInfo = cost_;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAutoForgeResult, result);
  }
  // Runs the opener's action before closing, also when Start found no item or price.
  void PressBackButton() override {
    if (arg->action) arg->action();
    Close();
  }

  Ref<EquipForgeCostScript> cost_;                           // of one step
  std::int64_t stone_ = 0;
  int count_ = 0;
  bool going_ = true;
};

class PopupAutoForgeResult final : public PopupOf<PBAutoforgeResult> {
 public:
  ItemHead head{this};
  Link<EquipItemForgeOptionUI> forgeOptionUI{this, "forgeOptionUI"};
  Link<ZWTMPro> forgeCountText{this, "forgeCountText"}, goldCostText{this, "goldCostText"};
  Link<ResourceRewardUI> consumeRewardUI{this, "consumeRewardUI"};
  Link<Button> confirm{this, "confirm"};

 private:
  void Start() override {
    confirm->clicked.SubscribeFirst(0.5, this, [this] { Close(); });
    if (!arg->itemData || !arg->costInfo) return Close();
    head.Show(arg->itemData);
    forgeOptionUI->Init(*arg->itemData);
    forgeCountText->SetText(arg->autoForgeCount);
    consumeRewardUI->Init(arg->costInfo->materialItemType, arg->costInfo->costMaterialVal * arg->autoForgeCount);
    // Widened before the product: 3,000 forgings at 1,000,000 gold make 3,000,000,000, which a
    // signed 32-bit number can't hold.
    goldCostText->SetText(Extension::ValueToString(std::int64_t(arg->costInfo->gold) * arg->autoForgeCount));
    Run(OpenSoon());
  }
  Task<> OpenSoon() {                                        // whoever wanted to stop it doesn't close this
    confirm->interactable = false;
    co_await Seconds(1.5f);
    confirm->interactable = true;
  }
};

static const RegisteredPopup<PopupAutoForgeExecute> run("PopupAutoForgeExecute", {
    .example = Examples::Of<PBAutoForge>([](auto& arg) {
      arg.itemData = ZKUserInfo::GetItemInfo(Examples::SwordUID);
      arg.protectForgeIndex = List<std::pair<bool, std::int32_t>>::Empty();
    })});
static const RegisteredPopup<PopupAutoForgeResult> result("PopupAutoForgeResult", {
    .example = Examples::Of<PBAutoforgeResult>([](auto& arg) {
      arg.itemData = ZKUserInfo::GetItemInfo(Examples::SwordUID), arg.autoForgeCount = 12;
      arg.costInfo = Tables().EquipForgeCost.Find([](auto&) { return true; });
    })});

}  // namespace
