#pragma once
// The tabs of the training field's menu: the player's own screen, and the fight with its panel. The fight
// goes on under both.
#include "engine/ui/controls.hpp"
#include "scenes/hub/training_panel.hpp"
#include "ui/widgets/animations.hpp"

class IngameMainMenuUI final : public Component {
 public:
  enum class EMainMenu { MAIN, AFK };
  Link<Toggle> mainToggle{this, "mainToggle"}, afkToggle{this, "afkToggle"};
  Setting<float> toggleDelay{this, "toggleDelay", 1.5f};     // seconds before the next change
  Links<Node> mainOnly{this, "mainOnly"};                    // what belongs to the player's own screen

  Value<EMainMenu> state;
  void InitAfkTrainingBattleUI(AFKTrainingBattleUI& panel);

 private:
  void Start() override;
  void Apply(EMainMenu tab);
  Task<> LockToggles();
  Handle<UIOpenAni> battlePanel_;
};
