#pragma once
// A tutorial's template: its root runs the steps that stand below `sequence`, one after another. A step is a
// screenful of guidance. It ends by a tap, by itself or by a NextStep event, and publishes events when it begins
// and when it ends; what they ask for is done by the TutorialManager and by the screens that know them.
#include "core/tutorial.hpp"
#include "engine/ui/controls.hpp"

class TutorialItem final : public Component {
 public:
  Link<Button> nexStepBtn{this, "nexStepBtn"};               // may be absent
  Setting<std::vector<TutorialEvent>> startEvent{this, "startEvent"}, completeEvent{this, "completeEvent"};
  Setting<float> touchDelay{this, "touchDelay", 0.3f};       // real seconds in which taps don't count yet
  Setting<float> autoCompleteTime{this, "autoCompleteTime", 5};
  Setting<bool> autoComplete{this, "autoComplete", true};
  Setting<float> startEventDelay{this, "startEventDelay"};

  void Play();
  void Completed();                                          // only the first call counts
  bool IsComplete() const { return complete; }

 private:
  void Awake() override;
  void Start() override;
  Task<> PublishStart();
  Task<> EndByItself();
  bool complete = false;
};

class PopupTutorial final : public Component, public TutorialPart {
 public:
  Setting<int> tutorialID{this, "tutorialID", -1};
  Link<Node> sequence{this, "sequence"};
  Setting<bool> bSimpleFunctionTutorial{this, "bSimpleFunctionTutorial"};  // on a map: starts without any ceremony

 private:
  void Awake() override;
  void Start() override { Run(StartSequence()); }
  Task<> StartSequence();
  static Task<> Play(Handle<TutorialItem> item, Handle<Node> previous);
};
