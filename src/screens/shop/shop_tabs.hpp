#pragma once
// The tabs of the shop: a row of kinds of goods, and under each a row of what belongs to it.
#include "engine/ui/controls.hpp"
#include "model/popups/shop.hpp"
#include "ui/text/zw_tmpro.hpp"

class BaseShopTab : public Component {
 public:
  Link<Toggle> toggle{this, "tabToggle"};
  Link<ZWTMPro> titleText{this, "titleText", Optional};

  std::function<void()> onSelect;                            // the shop's; every time it is switched on
  void Select() { toggle->isOn ? onSelect() : toggle->isOn.Set(true); }  // its group keeps the last one on
  void IsOff() { toggle->isOn.Set(false); }

 protected:
  void Awake() override { toggle->isOn.Changed().Subscribe(this, [this](bool on) { if (on && onSelect) onSelect(); }); }
};

class ShopMainTab final : public BaseShopTab {
 public:
  Setting<Defines::ShopType> type{this, "shopType"};
  // Says that the first purchase of some goods still brings twice as much.
  Link<Node> firstPurchaseRemainCount{this, "firstPurchaseRemainCount", Optional};
  void SetFirstPurchase(bool alreadyPurchased) {
    if (firstPurchaseRemainCount && alreadyPurchased) firstPurchaseRemainCount->SetActive(false);
  }
};

class ShopSubTab : public BaseShopTab {
 public:
  Setting<Defines::ShopSubTab> type{this, "shopSubTab"};
  Setting<bool> isLockEvent{this, "isLockEvent", false};     // the server may hide it
  Setting<Defines::ServerEventType> openServerEventType{
      this, "openServerEventType", Defines::ServerEventType::AchievementLock};

  virtual bool IsActive() { return true; }
  virtual void SetActive(bool active);
};
