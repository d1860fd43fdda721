#pragma once
// The land behind what a banner features. For a unit it is his own, with a light in its colour that swings slowly
// around its sign.
#include "engine/ui/controls.hpp"
#include "state/icons.hpp"

class GachaQuorvelAnimationUI final : public Component {
 public:
  Link<Image> background{this, "background"};
  Link<Image> quorvelBack{this, "quorvelBack"};              // the light
  Link<Image> regionIcon{this, "regionIcon"};                // stands upright in it
  Link<Node> effectQuorvel{this, "effectQuorvel"};           // sparks of his region

  void Show(Icons::Icon picture);
  void ShowHomeOf(std::int64_t item);                        // nothing for weapons

 private:
  void Start() override;
  Tween Turn(float degrees, float seconds);
  float angle_ = 0;
};
