#pragma once
// The tutorial that leads the player, as the rest of the game sees it: whether one plays, for those who must
// not get in its way, and what it asks of the screens.
#include "core/managers.hpp"

class TutorialItem;                              // a step: scenes/tutorial/steps.hpp

enum class TutorialEventType {
#define EVENT(name, number) name = number,
#include "core/tutorial_events.inc"
#undef EVENT
};
std::string_view EnumName(TutorialEventType type);
bool EnumFromName(std::string_view name, TutorialEventType& type);

struct TutorialEvent {
  TutorialEventType tutorialEventType = TutorialEventType::None;
  Define::EPOPUP_TYPE popupType{};               // to be shown or closed
  int arg1 = 0, arg2 = 0, arg3 = 0, arg4 = 0, arg5 = 0, arg6 = 0;
  Handle<TutorialItem> eventItem;                // the step that asks

  template <class V>
  void Fields(V& v) {
    v("tutorialEventType", tutorialEventType), v("popupType", popupType);
    v("arg1", arg1), v("arg2", arg2), v("arg3", arg3), v("arg4", arg4), v("arg5", arg5), v("arg6", arg6);
  }
};

class PlayingTutorial {
 public:
  int playTutorialID = -1;                       // -1: none
  int coming = 0;                                // asked for, and about to play
  Event<const TutorialEvent&> OnDispatchTutorial;
  Event<int> OnTutorialComplete;                 // saved, or completed without

 protected:
  ~PlayingTutorial() = default;
};
namespace Managers {
inline bool TutorialPlays() {
  auto* tutorial = Has<PlayingTutorial>() ? &Get<PlayingTutorial>() : nullptr;
  return tutorial && (tutorial->playTutorialID != -1 || tutorial->coming > 0);
}
}

// What a tutorial puts on the tutorial canvas is known by these, which its components derive from.
struct TutorialPart {                            // goes when the canvas is cleared
 protected:
  ~TutorialPart() = default;
};
struct TutorialContentsPart {                    // while one is there, no popup takes the back key
 protected:
  ~TutorialContentsPart() = default;
};
