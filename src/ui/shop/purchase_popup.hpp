#pragma once
// What the popups share that ask before goods are bought.
#include "ui/popup/popup_base.hpp"

void CloseOnceBought(PopupBase& popup);          // whatever goods it was
List<Ref<ItemData>> ContentsOf(std::int64_t goodsID);
