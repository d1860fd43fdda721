#pragma once
// Says that a list has nothing to show, where its screen has no word of its own for that.
#include "engine/ui/label.hpp"
#include "engine/ui/scroll.hpp"

class EmptyNote final : public Component {
 public:
  Link<Label> note{this, "note"};          // hidden at first

 private:
  void Update() override;
  bool IsEmpty() const;
  double filled_ = 0;                      // when something stood in the list last
};
