#pragma once
// Which equipment from the tower is taken apart at once. The device remembers it, for the fights and for floors that
// are swept.
#include "engine/ui/controls.hpp"
#include "state/local_data.hpp"

class DecompositionChoice final : public Component {
 public:
  Link<Toggle> autoToggle{this, "autoToggle"};
  Link<Node> compositionUI{this, "compositionUI"};           // the rest, seen while it is on
  Link<Toggle> normalToggle{this, "normalToggle"}, higherToggle{this, "higherToggle"},
      godInvenToggle{this, "godInvenToggle"};
  Setting<bool> tells{this, "tells", false};                 // each grade that is switched on

 private:
  void Start() override;
};

// Shows a setting of this device, and changes it.
void Bind(Component* owner, Toggle& toggle, const LocalData::Key<bool>& key);
