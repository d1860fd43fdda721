#pragma once
// A unit of a constellation: a portrait in a list, or a node of the board with lines to the units that come next.
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/awaken_marks.hpp"
#include "ui/widgets/item_icon.hpp"

class ConstellationUnitProfileUI final : public Component {
 public:
  Link<ResourceRecycleIconUI> profileIcon{this, "profileIcon"};
  Link<ZWTMPro> nameText{this, "nameText"};
  Link<Node> revolutionObj{this, "revolutionObj"};
  Link<Node> activateObj{this, "activateObj", Optional};     // a node of a unit that the player has
  Link<Image> transcendObj{this, "transcendObj"};            // a star, copied for each awakening
  Link<Image> gradePossibleObj{this, "gradePossibleObj", Optional};  // one that he has pieces for
  Setting<bool> showGradePossibleUI{this, "showGradePossibleUI", false};
  Setting<int> yInterval{this, "yInterval", 0};              // how far above the middle the lines end
  int unitID = 0;

  void Init(int unit, bool asNode = false);                  // hidden without a unit
  void Connect(ConstellationUnitProfileUI& partner, RectTransform& line);

 private:
  struct Connection { Handle<ConstellationUnitProfileUI> partner; Handle<RectTransform> line; };
  void Update() override { for (auto& connection : connections_) Stretch(connection); }
  void Stretch(const Connection& connection) const;

  GrowingStars stars_{transcendObj, gradePossibleObj};
  std::vector<Connection> connections_;
};
