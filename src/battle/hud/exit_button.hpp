#pragma once
// The way out of a running fight, in all modes that have one. What it leads to, the scene's Leave decides.
#include "client.hpp"

class IngameExitBtn final : public Component {
  void Start() override;
  bool GoBack();
  Task<> Ask();
};
