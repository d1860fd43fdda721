#pragma once
// What the popups share that ask before goods are bought.
#include "ui/popup/popup_base.hpp"
#include "ui/text/zw_tmpro.hpp"

void CloseOnceBought(PopupBase& popup);          // whatever goods it was
List<Ref<ItemData>> ContentsOf(std::int64_t goodsID);

// Opens the popup that asks before such goods are bought: for a step of a chain, for several at once (as many as the
// player can have unless `most` says otherwise), or for one.
void AskPurchase(const ShopInfo& goods, bool isDouble = false, int most = -1);
void AskHowMany(const ShopInfo& goods);          // of goods that an event's coins buy

// Two figures of a countdown that shows them apart.
inline void ShowDigits(ZWTMPro& tens, ZWTMPro& ones, int value) {
  tens.SetPlain(std::to_string(value / 10 % 10));
  ones.SetPlain(std::to_string(value % 10));
}
