/*
 * Converts the touched widget's world position to screen coordinates, writes it over the position
 * in the caller's tip and opens that; a node outside any canvas opens nothing.
 */
#include "ui/popup/tip_at.hpp"

#include "core/managers.hpp"
#include "engine/ui/canvas.hpp"

void ShowTipAt(const Node& touched, const Ref<PBToolTipTouchOff>& tip) {
  auto* canvas = touched.GetInParents<Canvas>();
  if (!canvas) return;
  auto at = canvas->Root().ToScreen(touched.WorldPosition());
  tip->position = {at.x, at.y, 0};
  Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupToolTipTouchOff, tip, false);
}
