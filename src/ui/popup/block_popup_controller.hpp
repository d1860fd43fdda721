#pragma once
// Stands on the black cover that hides the screen while an advert plays, and keeps the game silent meanwhile.
#include "core/managers.hpp"

class BlockPopupController final : public Component {
 public:
  static void ClosePopup();  // the advert is over or failed; from any thread

 private:
  void OnEnable() override;
  void Update() override;
  void OnDisable() override;
  bool close_ = false;
};
