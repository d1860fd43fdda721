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
