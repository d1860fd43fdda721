#pragma once
// The options of an artifact as lines of which some can be ticked:
//
//   toggleUI->Toggled.Subscribe(this, [this](int option) { ... });
//   toggleUI->Init(*artifact), toggleUI->Tick(option);
#include "engine/ui/controls.hpp"
#include "ui/items/option_stats.hpp"
#include "ui/lists/copies.hpp"

class ArtifactToggleStatDescUI final : public Component {
 public:
  Link<Toggle> check{this, "check"};
  Link<ArtifactStatDescUI> stat{this, "stat"};
  Link<Node> lockObj{this, "lockObj"};                       // around one that can be ticked
  int option = 0;                                            // from 1
};

class EquipItemArtifactToggleUI final : public Component {
 public:
  Link<ArtifactToggleStatDescUI> origin{this, "origin"};     // copied for each option
  Event<int> Toggled;                                        // by the player

  void Init(const ItemData& artifact);                       // as the player has it now; ticks stay
  void Tick(int option);                                     // this one and no other; 0: none
  std::vector<int> Ticked() const;
  void Appear(int option);                                   // it is another one now

 private:
  Copies<ArtifactToggleStatDescUI> lines_{origin};
  std::vector<ArtifactToggleStatDescUI*> options_;
};
