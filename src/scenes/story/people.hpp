#pragma once
// Somebody who stands on a map.
#include "battle/map/trigger.hpp"
#include "scenes/scenario/puppet.hpp"

class MapPerson {                            // a part of his trigger, whose fields these are
 public:
  explicit MapPerson(BaseTrigger* trigger)
      : flipAni(trigger, "flipAni"),
        spineAsset(trigger, "spineAsset"),
        isChangeSkin(trigger, "isChangeSkin"),
        skinName(trigger, "skinName"),
        animation(trigger, "animation"),
        isLoopAnimation(trigger, "isLoopAnimation", true),
        trigger_(trigger) {}

  Setting<bool> flipAni;                     // looks left
  Setting<Ref<FigureData>> spineAsset;
  Setting<bool> isChangeSkin;                // has the one named here
  Setting<std::string> skinName, animation;
  Setting<bool> isLoopAnimation;

  enum class Cutscenes { Hide, Show };
  Task<> Appear(Cutscenes during = Cutscenes::Hide);  // in the place of the trigger

 private:
  BaseTrigger* trigger_;
  Handle<UnitScenario> unitScenario_;
};
