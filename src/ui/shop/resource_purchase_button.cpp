// The button beside a resource that offers more of it.
#include "core/notices.hpp"
#include "engine/ui/controls.hpp"
#include "state/items/items.hpp"
#include "ui/popup/warnings.hpp"

constexpr int StillHaveSome = 22328;

class ResourcePurchaseButton final : public Component {
 public:
  Setting<std::int64_t> itemType{this, "itemType", 0};
  Setting<bool> zeroBuy{this, "zeroBuy", true};  // only for those who have no more than so many
  Setting<int> zeroBuyCount{this, "zeroBuyCount", 0};
  Link<Button> buyButton{this, "buyButton", Optional};     // the one on the same object when there is none

 private:
  void Start() override {
    auto* button = buyButton ? buyButton.get() : node().Get<Button>();
    if (button) button->clicked.Subscribe(this, [this] {
      if (zeroBuy && ZKUserInfo::GetResourceValue(itemType) > zeroBuyCount) ShowPush(StillHaveSome, PushState::DOWN);
      else ShowResourcePurchasePopup(itemType);
    });
  }
};

static const Registered<ResourcePurchaseButton> registered("ResourcePurchaseButton");
