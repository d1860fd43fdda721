/*
 * Builds a widget from the fields its class declares, on an inactive shelf, and copies it complete
 * onto an active canvas.
 */
#pragma once
// Widgets with all the parts that their class declares, but without a look: Bare<AdvSlider>("AdvSlider").
#include "client.hpp"
#include "engine/companions.hpp"
#include "engine/ui/canvas.hpp"

// Visits just the children that this call added, from own on; depth ends the descent.
inline void AddParts(Component& component, int depth = 3) {
  auto& node = component.node();
  auto own = node.ChildCount();
  for (auto* field = TemplateField::Of(component); field; field = field->next) field->MakeDefault(node);
  for (auto i = own; depth && i < node.ChildCount(); ++i)
    for (std::size_t j = 0; j < node.ChildAt(i).Components().size(); ++j) {
      // Looked up by index each time, because AddCompanions may add components to the same node
      // during the loop.
      auto& part = *node.ChildAt(i).Components()[j];
      if (auto* shared = dynamic_cast<HasCompanions*>(&part)) shared->AddCompanions();
      AddParts(part, depth - 1);
    }
}

template <class T>
T& Bare(const char* type) {
  auto& canvas = Scene::Active().AddRoot("Canvas");
  canvas.Add<Canvas>();
  Node shelf("shelf");
  shelf.SetActive(false);                    // it wakes when it is complete
  auto& widget = shelf.AddChild("widget");
  widget.Add<RectTransform>();
  AddParts(ComponentType::Find(type)->add(widget));
  // The copy lives on below the canvas, while shelf and its original end with this function.
  return *widget.Copy(&canvas).Get<T>();
}
