// Remembers with the account that the player has been somewhere. There it stands with isCheckTutorial; elsewhere it
// shows or hides a picture from then on, as a hint that there is something new.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "state/story/tutorials.hpp"

class SimpleTutorial final : public Component {
 public:
  Setting<bool> isCheckTutorial{this, "isCheckTutorial"};
  Setting<int> tutorialID{this, "tutorialID", -1};
  Link<Node> completeImage{this, "completeImage", Optional};
  Setting<bool> bActive{this, "bActive", true};              // whether the picture is seen afterwards

 private:
  void Start() override {
    if (tutorialID == -1) return;
    bool passed = ZKUserInfo::CheckTutorialClearList(tutorialID);
    if (isCheckTutorial) {
      if (!passed) Managers::Server().Send(SetCheckTutorialDataReq(tutorialID));
      return;
    }
    if (passed) return Complete();
    Managers::Server().Events().OnSetCheckTutorialDataAck.Subscribe(this, [this](auto& tutorial) {
      if (tutorial && tutorial->tutorialID == tutorialID) Complete();
    });
  }
  void Complete() { if (completeImage) completeImage->SetActive(bActive); }
};

static const Registered<SimpleTutorial> registered("SimpleTutorial");
