#include "ui/popup/popup_traits.hpp"

using Define::EPOPUP_TYPE;
using Defines::ContentsOpenType;

namespace {
std::map<std::string_view, PopupTraits>& Registry() {
  static auto& all = *new std::map<std::string_view, PopupTraits>;
  return all;
}
}  // namespace

void PopupTraits::KeepFor(const char* popup) const { Registry()[popup] = *this; }

const PopupTraits& PopupTraits::Of(EPOPUP_TYPE type) {
  static const PopupTraits usual;
  if (auto own = Registry().find(EnumName(type)); own != Registry().end()) return own->second;
  auto coming = OfPopupsToCome().find(type);
  return coming == OfPopupsToCome().end() ? usual : coming->second;
}

// Who writes one of these popups moves its line to where that registers.
const std::map<EPOPUP_TYPE, PopupTraits>& PopupTraits::OfPopupsToCome() {
  using enum EPOPUP_TYPE;
  static const std::map<EPOPUP_TYPE, PopupTraits> all{
      {PopupCheckPurchaseGoods, {.onlyOnce = true}},
      {PopupUnitBuffStatInfo, {.stopsGame = false}}};
  return all;
}
