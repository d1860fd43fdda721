// A panel beside the touched point; a touch anywhere else closes it.
#include "core/resource_manager.hpp"
#include "engine/ui/layout.hpp"
#include "model/popups/common.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/popup/show_room.hpp"
#include "ui/popup/tooltip_panel.hpp"

using Define::ETOOLTIP_TYPE_DIRECTION;

// Works on plain numbers and touches no widget. The pivot tells which spot of the panel lies on
// the returned position: 0 is its left or lower edge, 1 its right or upper edge, 0.5 its middle.
// All sizes must be in the same canvas units.
TooltipPlace TooltipPlace::Beside(Vec2 point, Vec2 size, Vec2 canvas, ETOOLTIP_TYPE_DIRECTION direction) {
  constexpr float Away = 50;
  auto [x, y] = point;
  auto [w, h] = size;
  switch (direction) {
    case ETOOLTIP_TYPE_DIRECTION::DIRECTION_BASIC: {
      // The panel goes right and up unless that would cross an edge, each axis on its own. On a
      // canvas of 1000 by 600, a panel of 300 by 200 at (800, 500) would reach 1150 and 750, so
      // both flip: position (750, 450), pivot (1, 1), and it covers 450 to 750 across and 250 to
      // 450 up.
      bool left = x + Away + w > canvas.x, below = y + Away + h > canvas.y;
      return {{left ? x - Away : x + Away, below ? y - Away : y + Away}, {left ? 1.f : 0.f, below ? 1.f : 0.f}};
    }
    case ETOOLTIP_TYPE_DIRECTION::DIRECTION_ZERO_DOWN:
      // The panel hangs centred under the point. If its right half would cross the canvas edge,
      // its right edge goes to the point instead; if there is too little room below, it stands on
      // the point.
      return {point, {x + w / 2 > canvas.x ? 1.f : 0.5f, y - h < 0 ? 0.f : 1.f}};
    case ETOOLTIP_TYPE_DIRECTION::DIRECTION_LEFT_CENTER: {
      bool right = x - w < 0;
      return {{right ? x + w : x, y}, {right ? 0.f : 1.f, y - h / 2 < 0 ? 0.f : 0.5f}};
    }
    case ETOOLTIP_TYPE_DIRECTION::DIRECTION_RIGHT_CENTER: {
      bool left = x + Away + w > canvas.x;
      float middle = y - Away;
      // Keeps the panel 50 units off the edge it would cross. With a canvas height of 600, a panel
      // height of 200 and y at 590, the middle starts at 540 and would reach 640, so it becomes
      // 450 and the panel spans 350 to 550.
      if (middle + h / 2 > canvas.y) middle = canvas.y - h / 2 - Away;
      else if (middle - h / 2 < 0) middle = h / 2 + Away;
      return {{left ? x + Away - w : x + Away, middle}, {left ? 1.f : 0.f, 0.5f}};
    }
    default: return {point, {0, 0}};
  }
}

namespace {

template <class Arg>
class TooltipPopup : public PopupOf<Arg> {
 protected:
  // The popup shrinks to the canvas's lower left corner, and the panel is placed from there.
  Task<bool> ShowPanel(std::string kind, PBToolTipTouchOff arg) {
    auto& rect = this->node().template GetOrAdd<RectTransform>();
    rect.SetAnchorMax({0, 0});
    rect.SetSizeDelta({0, 0});
    auto made = co_await Managers::Resource().Instantiate("popup/" + kind, kind, &this->node());
    auto* panel = made ? made->template Get<TooltipPanel>() : nullptr;
    // Either nothing was made or it carries no TooltipPanel. What was made is removed again, and
    // false leaves it to the caller to decide about the popup.
    if (!panel) {
      if (made) made->Destroy();
      co_return false;
    }
    panel->Init(arg);
    Layout::Settle();      // while it is active: hidden things have no size
    made->SetActive(false);
    co_await NextFrame();
    // The panel may be gone once the next frame comes, so it is tested again before its size is
    // read.
    if (!made) co_return false;
    auto& canvas = *this->node().template GetInParents<Canvas>();
    auto& shown = made->template GetOrAdd<RectTransform>();
    // The position arrives in screen pixels, and dividing by the canvas scale turns it into canvas
    // units: at a scale of 2, (800, 600) becomes (400, 300).
    auto place = TooltipPlace::Beside(arg.position.XY() / canvas.Root().Scale(), shown.Size(),
                                      canvas.Root().rect().Size(), arg.direction);
    shown.SetAnchors({0, 0}, {0, 0});
    shown.SetPivot(place.pivot);
    shown.SetAnchoredPosition(place.position);
    // Shown again only now, so the panel is never seen at the place where it was made.
    made->SetActive(true);
    co_return true;
  }
};

}  // namespace

class PopupToolTipTouchOff final : public TooltipPopup<PBToolTipTouchOff> {
 public:
  void PressBackButton() override {
    Managers::Popup().ClosePopupBox(Define::EPOPUP_TYPE::PopupToolTipTouchOff);
  }  // all of them

 private:
  void Start() override { Run(SpawnToolTip()); }
  Task<> SpawnToolTip() {
    // The name of the tooltip type picks the panel. ShowPanel takes the record by value, so its
    // copy lasts through the waits. Without a panel the popup closes itself rather than stay open
    // empty.
    if (co_await ShowPanel(std::string(EnumName(arg->type)), *arg)) CatchTouches();
    else Close();
  }
  void CatchTouches() {
    // Fully transparent, but still an image, which gives the button an area that can be touched.
    auto& outside = node().AddChild("Outside").Add<Image>();
    outside.color = {0, 0, 0, 0};
    outside.rect().SetAnchors({0, 0}, {1, 1});
    // ShowPanel has shrunk the popup to nothing, so stretched anchors alone would give no area.
    // The offsets supply it: on a canvas of 1000 by 600 it reaches from (-5, -5) to (1000, 600).
    outside.rect().SetOffsetMin({-5, -5});
    outside.rect().SetOffsetMax(node().GetInParents<Canvas>()->Root().rect().Size());
    // As first sibling it lies behind the panel, so touches on the panel don't count as outside.
    outside.node().SetAsFirstSibling();
    outside.node().Add<Button>().clicked.Subscribe(this, [this] { Close(); });
  }
};

// An item's tooltip that stays until whoever opened it closes it.
class PopupToolTip final : public TooltipPopup<PBToolTip> {
 public:
  // Deliberately empty: the back button must not close what its opener is in charge of.
  void PressBackButton() override {}

 private:
  void Start() override { Run(SpawnToolTip()); }
  Task<> SpawnToolTip() {
    // ShowPanel knows only the touch-off record, so the fields both records share are copied over;
    // the rest, such as the direction, keep their defaults.
    PBToolTipTouchOff item;
    item.itemType = arg->itemType;
    item.position = arg->position;
    item.isNotCounting = arg->isNotCounting;
    co_await ShowPanel("PopupToolTipCommon", item);
  }
};

static const RegisteredPopup<PopupToolTipTouchOff> touchOff(
    "PopupToolTipTouchOff", {.window = true, .stopsGame = false, .example = [] {
                               return ShowRoom::Tooltip(Define::ETOOLTIP_TYPE::PopupToolTipCommon);
                             }});
static const RegisteredPopup<PopupToolTip> toolTip(
    "PopupToolTip", {.window = true, .stopsGame = false, .example = Examples::Of<PBToolTip>([](auto& arg) {
                                                           arg.itemType = Examples::Stone, arg.position = {400, 300, 0};
                                                         })});
