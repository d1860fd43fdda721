// What a box can hold, and what it did hold.
#include <set>

#include "core/open_address.hpp"
#include "model/popups/items.hpp"
#include "state/items/boxes.hpp"
#include "state/items/item_catalogue.hpp"
#include "ui/lists/copies.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/reward_list.hpp"

class PopupBoxItemRewardList final : public PopupOf<PBBoxItemInfo> {
 public:
  Link<BoxItemRewardScrollView> scrollView{this, "scrollView"};
  Setting<std::string> urlBoxRate{this, "urlBoxRate"};  // tells the odds
  Link<Button> rateBtn{this, "rateBtn"}, closeBtn{this, "closeBtn"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { Close(); });
    rateBtn->clicked.SubscribeFirst(2, this, [this] { OpenAddress(urlBoxRate); });
    // Without itemData the list stays empty, yet the popup still opens and its buttons are wired.
    auto rewards = arg->itemData ? DataManager::GetBoxItemRewardList(arg->itemData->ItemType) : List<Ref<ItemData>>();
    // Rarest first. The sort is stable, so items of equal rarity keep the order in which the
    // catalogue gave them.
    std::stable_sort(rewards.begin(), rewards.end(), [](auto& a, auto& b) {
      return DataManager::GetItemRarity(a->ItemType) > DataManager::GetItemRarity(b->ItemType);
    });
    scrollView->SetItemList(rewards);
  }
};

class PopupBoxItemRewardResult final : public PopupOf<PBBoxItemRewardResult> {
 public:
  Link<ResourceRewardUI> origin{this, "origin"};  // copied for each reward
  Link<Button> confirm{this, "confirm"};
  // The back key does nothing here, which leaves confirm as the way this class offers to close the
  // popup.
  void PressBackButton() override {}

 private:
  void Start() override {
    confirm->clicked.SubscribeFirst(1, this, [this] { Close(); });
    rewards_.Clear();
    // These rewards tell just a kind, so Received looks up the item itself, and a reward without
    // one gets no cell. Fixed rewards and gacha results below are shown as they come.
    for (auto& box : arg->randomRewardList)
      for (auto& reward : box->reward)
        if (auto received = Received(*reward)) rewards_.Add().Init(received);
    for (auto& reward : arg->fixedRewardList) rewards_.Add().Init(reward);
    for (auto& box : arg->randomGachaList)
      for (auto& drawn : box->reward) rewards_.Add().Init(drawn->gachaResult);
  }

  // The player's new item of that kind, each once; none when the changes lack it.
  Ref<ItemData> Received(const ItemData& reward) {
    for (auto& change : arg->tempChange) {
      auto& item = change->changeData;
      // The kind is tested before the insert, so an item of another kind isn't marked as shown.
      // With two rewards of one kind and changes of that kind with ItemUID 7 and 8, the first
      // reward takes 7; for the second, inserting 7 fails and the loop goes on to 8.
      if (item->ItemType == reward.ItemType && shown_.insert(item->ItemUID).second) return item;
    }
    return nullptr;
  }
  std::set<std::int64_t> shown_;
  Copies<ResourceRewardUI> rewards_{origin};
};

static const RegisteredPopup<PopupBoxItemRewardList> list("PopupBoxItemRewardList", {
    .example = Examples::Of<PBBoxItemInfo>([](auto& arg) { arg.itemData = Examples::Unowned(Examples::Box); })});
static const RegisteredPopup<PopupBoxItemRewardResult> result("PopupBoxItemRewardResult", {
    .example = Examples::Of<PBBoxItemRewardResult>([](auto& arg) { arg.fixedRewardList = Examples::Rewards(); })});
