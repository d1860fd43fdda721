#pragma once
#include "client.hpp"

// Opens what enhances an item by a fixed step: the only stone that fits, or a choice of several. Nothing without one.
void OpenFixedEnhancement(const Ref<ItemData>& item);
