// Two blocks of controls, one above the other: the upper one moves down while the lower one isn't seen.
#include "engine/ui/rect_transform.hpp"

class IngameControlUnitInfoUI final : public Component {
 public:
  Link<RectTransform> underControllerObj{this, "underControllerObj"}, centerControllerObj{this, "centerControllerObj"};

 private:
  void Awake() override {
    above_ = centerControllerObj->AnchoredPosition();
    below_ = above_ - Vec2{0, underControllerObj->Height()};
  }
  void Update() override {
    centerControllerObj->SetAnchoredPosition(underControllerObj->node().ActiveSelf() ? above_ : below_);
  }
  Vec2 above_, below_;
};

static const Registered<IngameControlUnitInfoUI> registered("IngameControlUnitInfoUI");
