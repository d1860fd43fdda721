// Among the options: takes back the consent to adverts, where the player was asked for one.
#include "core/notices.hpp"
#include "engine/ui/controls.hpp"
#include "state/adverts.hpp"

class GdprResetBtn final : public Component {
  void Start() override {
    if (!Managers::MobileAds().HasConsentToTakeBack()) return node().SetActive(false);
    node().GetOrAdd<Button>().clicked.SubscribeFirst(0.5, this, [this] { Run(TakeBack()); });
  }
  Task<> TakeBack() {
    constexpr int Question = 72301, Done = 72302;
    if (co_await Ask(Question) != Answer::Yes) co_return;
    Managers::MobileAds().TakeBackConsent();
    ShowPush(Done);
  }
};

static const Registered<GdprResetBtn> registered("GdprResetBtn");
