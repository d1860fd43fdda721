// What a donation to the guild earned.
#include "model/popups/common.hpp"
#include "ui/lists/copies.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/reward_cell.hpp"

// Shows one cell for each reward in the popup's argument and closes half a second after the button
// is pressed.
class PopupGuildDonationResult final : public PopupOf<PBGetReward> {
 public:
  Link<ResourceRewardUI> origin{this, "origin"};  // copied for each reward
  Link<Button> closeBtn{this, "closeBtn"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { Run(CloseSoon()); });
    rewards_.Clear();
    for (auto& item : arg->resourceItemDataList) rewards_.Add().Init(item->ItemType, item->ItemCount);
  }
  Task<> CloseSoon() {
    co_await Seconds(0.5);
    // Ends the same way as going back does, only later.
    PressBackButton();
  }
  // Must stay below origin: members are initialised in the order of their declaration, and this
  // one takes origin.
  Copies<ResourceRewardUI> rewards_{origin};
};

static const RegisteredPopup<PopupGuildDonationResult> registered("PopupGuildDonationResult", {
    .example = Examples::Of<PBGetReward>([](auto& arg) { arg.resourceItemDataList = Examples::Rewards(); })});
