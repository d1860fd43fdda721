#pragma once
// What a touch-off tooltip shows: a panel of its own for each kind, in the bundle of the kind's name.
//
//   class PopupSkillTooltip final : public TooltipPanel { void Init(const PBToolTipTouchOff& arg) override; ... };
#include "core/managers.hpp"
#include "engine/ui/canvas.hpp"

struct PBToolTipTouchOff;

class TooltipPanel : public Component {
 public:
  virtual void Init(const PBToolTipTouchOff& arg) = 0;
};
inline void CloseTooltip() { Managers::Popup().ClosePopupBox(Define::EPOPUP_TYPE::PopupToolTipTouchOff); }

// Where a tooltip of a size stands on a canvas beside a point, all from the canvas's lower left corner.
struct TooltipPlace {
  Vec2 position, pivot;
  static TooltipPlace Beside(Vec2 point, Vec2 size, Vec2 canvas, Define::ETOOLTIP_TYPE_DIRECTION direction);
};
