// The player market: what others sell, what the player sells, and what was traded.
#include "screens/market/trade.hpp"
#include "ui/popup/popup_base.hpp"

namespace {

class PopupTrade final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Links<Toggle> menu{this, "menu"};
  Links<Node> pages{this, "pages"};                  // of the menu, in its order

  void PressBackButton() override {
    for (auto& page : pages) if (page->Active() && page->Get<TradeUI>()->Back()) return;
    Close();
  }

 private:
  void Start() override {
    closeBtn->clicked.SubscribeFirst(3, this, [this] { PressBackButton(); });
    for (auto& page : pages) {
      page->Get<TradeUI>()->Init();
      page->Get<TradeUI>()->Close();
    }
    for (std::size_t i = 0; i < menu.size(); ++i)
      menu[i]->isOn.Changed().Subscribe(
          this, [page = pages[i]](bool on) { on ? page->Get<TradeUI>()->Show() : page->Get<TradeUI>()->Close(); });
    menu[0]->isOn.Set(true);
  }
};

const RegisteredPopup<PopupTrade> popup("PopupTrade", {.onlyOnce = true});

}  // namespace
