#pragma once
// Whether a tutorial leads the player, for those who must not get in its way.
#include "core/managers.hpp"

class TutorialManager {
 public:
  virtual bool Plays() const = 0;

 protected:
  ~TutorialManager() = default;
};
namespace Managers {
inline bool TutorialPlays() { return Has<TutorialManager>() && Get<TutorialManager>().Plays(); }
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
