// The first scene: splash and logos, then how the service stands, terms and updates.
#include "core/app_config.hpp"
#include "core/assets/asset.hpp"
#include "core/device_manager.hpp"
#include "core/option.hpp"
#include "core/scene/failure_panel.hpp"
#include "core/service_info.hpp"
#include "core/sound_events.hpp"
#include "net/auth/terms.hpp"
#include "scenes/boot/movie_work.hpp"
#include "scenes/boot/notices.hpp"
#include "state/adverts.hpp"
#include "state/attribution.hpp"
#include "state/push.hpp"

// Start() hides what isn't needed yet and plays the splash, whose end starts Intro(). Intro() then
// awaits one step after another: logos, service, adverts, terms and update notice, before it loads
// the next scene. A step that doesn't finish holds back all that follow.
class StartSceneInit final : public Component {
 public:
  Link<MovieWork> splash{this, "splash"};
  Link<Image> splashBack{this, "splashBack"};
  Link<CanvasGroup> intro1backcg{this, "intro1backcg"};    // behind the logos
  Link<CanvasGroup> intro1cg{this, "intro1cg"};            // the first logo
  Link<CanvasGroup> intro1_2cg{this, "intro1_2cg"};        // what goes with it
  Link<Label> connectingText{this, "connectingText"};      // while the service hasn't answered
  Link<TermsUI> termUI{this, "termUI"};
  Link<Node> noticeBackObj{this, "noticeBackObj"};
  Link<UpdateNoticeUI> updateNoticeUI{this, "updateNoticeUI"};
  Link<Node> closeNoticeUI{this, "closeNoticeUI", Optional};
  Setting<float> fadeInDuration{this, "fadeInDuration", 2};
  Setting<float> viewDuration{this, "viewDuration", 2};
  Setting<float> fadeOutDuration{this, "fadeOutDuration", 1};
  Setting<Defines::AreaGroupType> area{this, "area", Defines::AreaGroupType::Asia};
  Setting<std::string> baseUrl{this, "baseUrl"};

 private:
  void Awake() override;
  void Start() override;
  Task<> Intro();
  Task<> Logos();
  Task<> AskService();        // until it has answered, or the player goes on without
  Task<> Terms();
  Task<> ShowTerms(bool onlyPush);
};

void StartSceneInit::Awake() {
  // Stays up behind the splash until Logos() takes it down.
  splashBack->node().SetActive(true);
  ZKAdjust::StartAdjust();
}

void StartSceneInit::Start() {
  auto& info = Managers::ServiceInfo();
  // An address from the app configuration wins over the one set in the scene. It has to be in
  // place before AskService() sends its request.
  info.baseUrl = !App().serviceUrl.empty() ? App().serviceUrl : baseUrl.value;
  info.area = area;
  ZKAsset::LoadDefaultAssetBundle();
  Managers::Option().InitGamePlayOptionData();
  for (auto* logo : {&intro1cg, &intro1_2cg, &intro1backcg}) (*logo)->alpha = 0;
  intro1backcg->node().SetActive(false);
  // closeNoticeUI is optional, so a null node is skipped.
  for (auto* notice : {noticeBackObj.get(), closeNoticeUI.get()}) if (notice) notice->SetActive(false);
  updateNoticeUI->node().SetActive(false);
  connectingText->node().SetActive(false);
  termUI->node().SetActive(false);
  BackKey::Subscribe(this, [this] {
    if (termUI->node().Active()) Loop::Quit();
    return termUI->node().Active();
  });
  // Set before the movie starts, because the end of the splash is what starts Intro(). EndMovie()
  // passes over an empty subjectEnd, and the scene would then stand still.
  splash->subjectEnd = [this] { Run(Intro()); };
  splash->node().SetActive(true);
  splash->PlayMovie();
  if (!splash->IsPlaying()) splash->EndMovie();  // there is none
}

Task<> StartSceneInit::Intro() {
  co_await Logos();
  co_await AskService();
  Managers::Firebase().Init();
  auto& adverts = Managers::MobileAds();
  // This text comes from the service info, so the adverts are set up after AskService(). InitAds()
  // waits for isReady, and the terms wait for isComplete.
  adverts.SetADFailString(Managers::ServiceInfo().GetServiceString(72035));
  co_await Until([&] { return adverts.isReady; });
  adverts.InitAds();
  co_await Until([&] { return adverts.isComplete; });
  co_await Terms();
  if (UpdateNoticeUI::CheckUpdate()) {
    if (noticeBackObj) noticeBackObj->SetActive(true);
    updateNoticeUI->Show();
    // Only the button for a recommended update sets this flag; in the other cases it is hidden and
    // the player can only quit.
    co_await Until([this] { return updateNoticeUI->bSelectNoUpdate; });
  }
  // Started apart from this task, which belongs to the scene being replaced.
  engine::Start([]() -> Task<> { co_await Scene::Load("ResourceDownloadScene"); }());
}

Task<> StartSceneInit::Logos() {
  intro1backcg->node().SetActive(true);
  intro1backcg->alpha = 1;
  SoundEventDispatcher::SoundEvent.Fire(Random::Range(0, 2) ? SoundEventDispatcher::ESOUND_TYPE::ENTRY_ZUB
                                                            : SoundEventDispatcher::ESOUND_TYPE::ENTRY_ZUB2);
  Tweens::Fade(*intro1cg, 1, fadeInDuration);
  Tweens::Fade(*intro1_2cg, 1, 0.5f);
  // The fades aren't awaited, so the pauses have to match them. With the default settings this one
  // takes 2 + 2 = 4 seconds, and the background starts to fade after 4 + 1 + 0.3 = 5.3.
  co_await Seconds(fadeInDuration + viewDuration);
  Tweens::Fade(*intro1cg, 0, fadeOutDuration);
  co_await Seconds(fadeOutDuration);
  Tweens::Fade(*intro1_2cg, 0, 0.3f);
  co_await Seconds(0.3);
  Tweens::Fade(*intro1backcg, 0, fadeOutDuration * 0.5f);
  co_await NextFrame();
  splashBack->node().SetActive(false);
}

Task<> StartSceneInit::AskService() {
  for (;;) {
    connectingText->node().SetActive(true);
    auto request = co_await Managers::ServiceInfo().GetGameServiceInfoReq();
    connectingText->node().SetActive(false);
    // Both tests are needed: a request can succeed and still leave no service info behind.
    if (request.Ok() && Managers::ServiceInfo().service) co_return;
    auto why =
        request.Ok() ? "The answer could not be read." : fmt::format("{} ({})", request.Error(), request.Status());
    // When the player doesn't retry, the task waits on a condition that is never met, so Intro()
    // goes no further.
    if (!co_await FailurePanel::AskRetry(FailurePanel::What::Service, why))
      co_await Until([] { return false; });
  }
}

Task<> StartSceneInit::Terms() {
  auto& device = Managers::Device();
  // The first case that applies wins, so at most one form is shown. A global build on PC is kept
  // out of the push-only form but can still reach the last test, which shows the form with
  // onlyPush off.
  if (TermsUI::CheckTermOpenCondition()) {
    ZKAdjust::TrackEvent(Define::AdjustEventType::Consent);
    co_await ShowTerms(false);
  } else if (TermsUI::CheckPushTermOpenCondition() &&
             !(device.IsOnPCForGooglePlayGames() && device.CheckGlobalBuild())) {
    co_await ShowTerms(true);
  } else if (TermsUI::IsOverAndroidSDK33() && TermsUI::CheckAOSNewPushTermOpenCondition()) {
    co_await ShowTerms(false);
  }
}
Task<> StartSceneInit::ShowTerms(bool onlyPush) {
  termUI->Show(onlyPush);
  co_await Until([this] { return termUI->bTermComplete; });
  // This also stops the back key from quitting, as its handler tests whether the node is active.
  termUI->node().SetActive(false);
}

static const Registered<StartSceneInit> registered("StartSceneInit");
