#include "ui/popup/popup_traits.hpp"

using Define::EPOPUP_TYPE;

namespace {
std::map<std::string_view, PopupTraits>& Registry() {
  static auto& all = *new std::map<std::string_view, PopupTraits>;
  return all;
}
}  // namespace

void PopupTraits::KeepFor(const char* popup) const { Registry()[popup] = *this; }

const PopupTraits& PopupTraits::Of(EPOPUP_TYPE type) {
  static const PopupTraits usual;
  auto own = Registry().find(EnumName(type));
  return own == Registry().end() ? usual : own->second;
}
