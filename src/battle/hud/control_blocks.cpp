// Two blocks of controls, one above the other: the upper one moves down while the lower one isn't seen.
#include "engine/ui/rect_transform.hpp"

class IngameControlUnitInfoUI final : public Component {
 public:
  // Without one of them nothing moves.
  Link<RectTransform> underControllerObj{this, "underControllerObj", Optional},
      centerControllerObj{this, "centerControllerObj", Optional};

 private:
  bool HasBoth() const { return underControllerObj && centerControllerObj; }
  void Awake() override {
    if (!HasBoth()) return;
    above_ = centerControllerObj->AnchoredPosition();
    below_ = above_ - Vec2{0, underControllerObj->Height()};
  }
  void Update() override {
    if (!HasBoth()) return;
    centerControllerObj->SetAnchoredPosition(underControllerObj->node().ActiveSelf() ? above_ : below_);
  }
  Vec2 above_, below_;
};

static const Registered<IngameControlUnitInfoUI> registered("IngameControlUnitInfoUI");
