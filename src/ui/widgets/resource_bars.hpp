#pragma once
// What the player has of coins, tickets and the like, at the top of screens. A tap tells what it is.
#include "ui/lists/copies.hpp"
#include "ui/widgets/item_icon.hpp"
#include "ui/widgets/timers.hpp"

// How much the player has of one resource.
class UserResourceInfoUI final : public Component {
 public:
  Setting<std::int64_t> itemType{this, "itemType", 0};
  Link<ResourceIconUI> icon{this, "icon"};
  Link<ZWTMPro> valueText{this, "valueText"};
  Setting<bool> isToolTip{this, "isToolTip", true};
  Setting<bool> follows{this, "follows", true};              // every change at once; else it waits for Init

  void Init(std::int64_t item);

 private:
  void Start() override;
  void ShowAmount();
  int toolTipPopupUid_ = -1;
};

class UIOpenAni;

// The resources that matter on a screen, or on a tab of the shop.
class UserResourceBar final : public Component {
 public:
  Setting<int> resourceBarType{this, "resourceBarType", 0};
  Link<UserResourceInfoUI> userResourceOrigin{this, "userResourceOrigin"};
  // The shop's tabs that have a bar of their own.
  Setting<std::vector<Defines::ShopSubTab>> limitGoodsTabList{this, "limitGoodsTabList"};
  Link<Node> contentObj{this, "contentObj"};
  Link<UIOpenAni> openAni{this, "openAni"};

  void UpdateUI(int barType);
  void UpdateUIBySubTab(int barType, Defines::ShopSubTab subTab);  // a tab without its own bar keeps what is there

 private:
  void Start() override { if (!filled_) UpdateUI(resourceBarType); }
  void Turn(int barType);
  void Show(const List<Ref<UserResourceBarScript>>& rows);
  Copies<UserResourceInfoUI> entries_{userResourceOrigin};
  bool filled_ = false;                      // a screen may do so before the start
};

// One resource, perhaps with its maximum.
class UserResourceStateBar final : public Component {
 public:
  Value<std::int64_t> itemType{-1};
  Link<ResourceIconUI> icon{this, "icon"};
  Link<Label> text{this, "text"};
  Setting<bool> visibleMaxValue{this, "visibleMaxValue", false};
  Setting<bool> isToolTip{this, "isToolTip", true};

  void Init(std::int64_t item);
  void Init(const ItemData& cost) { Init(cost.ItemType); }
  int GetCoinTypeMaxCount();                                   // 0: there is none

 private:
  void Awake() override;
  void OnEnable() override { RunWhileActive(Refresh()); }
  void Start() override;
  Task<> Refresh();
  void UpdateInfo();
  Handle<ZWTMPro> valueText_;                                  // `text`, if it takes its wording from the string tables
  int toolTipPopupUid_ = -1;
};

// Beside a state bar: counts down to the next ticket and asks the server for it when it is due.
class UserResourceRefreshStatusBar final : public Component {
 public:
  Link<ResetTimeUI> resetTicketTime{this, "resetTicketTime"};
  Setting<Defines::ConstDefType> ticketMaxConstType{
      this, "ticketMaxConstType", Defines::ConstDefType::RicePotTicketMax};
  Setting<Defines::ConstDefType> ticketMaxAddTime{
      this, "ticketMaxAddTime", Defines::ConstDefType::RicePotTicketAddTime};

  void SendTicketReq();
  void UpdateTime();

 private:
  void Start() override;
  void ReadTicketTime();
  int Interval() const;                                        // in seconds
  bool IsFull() const;
  DateTime ticketTime_;                                        // of the last ticket
};
