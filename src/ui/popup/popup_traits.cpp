/*
 * Keeps the traits that popups hand over when they register, under their names, and answers with
 * plain defaults for a type that has none of its own.
 */
#include "ui/popup/popup_traits.hpp"

#include "ui/popup/popup_stack.hpp"

using Define::EPOPUP_TYPE;

namespace {
std::map<std::string_view, PopupTraits>& Registry() {
  // Made on first use, because registrations run during static initialization, whose order across
  // source files isn't fixed. It is never destroyed.
  static auto& all = *new std::map<std::string_view, PopupTraits>;
  return all;
}
}  // namespace

// The key is only a view of the name, so the name must outlive the map, as a string literal does.
void PopupTraits::KeepFor(const char* popup) const { Registry()[popup] = *this; }

const PopupTraits* FindPopup(std::string_view name) {
  auto found = Registry().find(name);
  return found == Registry().end() ? nullptr : &found->second;
}
const PopupTraits& PopupTraits::Of(EPOPUP_TYPE type) {
  static const PopupTraits usual;
  auto* own = FindPopup(EnumName(type));
  return own ? *own : usual;
}
