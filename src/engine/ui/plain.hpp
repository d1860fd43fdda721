#pragma once
// The look of what nobody has drawn yet. FillMissing gives every open link of a component a plain
// widget: a screen becomes a titled panel with its members in the order of their declaration, and
// every widget gets the parts that it needs to be seen and used.
#include "engine/fields.hpp"

namespace engine {

// For a component that works with another one on the same object: it adds that one here.
struct PlainPart {
  virtual void AddCompanions() = 0;
 protected:
  ~PlainPart() = default;
};

// "closeBtn" becomes "Close", "PopupYesNo" "Yes No"
std::string ReadableName(std::string_view name);

// A component of that type in a plain tree of its own, on a canvas if there is none above. None for an
// unknown type.
Component* OpenPlain(std::string_view type, Node* parent = nullptr);

}  // namespace engine
