// Scenes that run a part of the start by itself: `./play --scene TestSceneInit`.
#include "core/app_config.hpp"
#include "core/patch/asset_path.hpp"
#include "core/patch/patcher.hpp"
#include "core/service_info.hpp"
#include "scenes/auth/channels.hpp"
#include "scenes/boot/notices.hpp"
#include "scenes/developer/debug_test.hpp"
#include "state/units/skills.hpp"
#include "ui/popup/show_room.hpp"
#include "ui/widgets/animations.hpp"

namespace {

// Texts and tables, straight from the packed content
class TestSceneInit final : public Component {
 public:
  Links<Node> completedAniList{this, "completedAniList"};
  Link<Label> result{this, "result"};

  void EntryComplete() {                   // at a moment of an animation
    // Empty links are skipped. A node may have more than one of the three parts, and each one
    // found is set going.
    for (auto& done : completedAniList) {
      if (!done) continue;
      if (auto* entry = done->Get<UIOpenAni>()) entry->Play();
      if (auto* figure = done->Get<Figure>()) figure->SetEnabled(true);
      if (auto* effect = done->Get<Particles>()) effect->Play();
    }
  }

 private:
  void Start() override { Run(StartTest()); }
  Task<> StartTest() {
    constexpr int SomeUnit = 2;
    auto before = Clock::Real();
    co_await ShowRoom::Open();
    // Fetched before the text is put together, so the time shown surely includes it, as well as
    // the opening of the show room.
    auto skills = DataManager::GetSkillArg(SomeUnit).size();
    result->text = fmt::format("{} units, {} items and {} texts of skills in {:.2f} s", Tables().UnitInfo.All().size(),
                               Tables().ItemInfo.All().size(), skills, Clock::Real() - before);
    // Played from here too, once the result is there.
    EntryComplete();
  }
};

// What a start would download, and a field to sign in as anybody
class TestStartScene final : public Component {
 public:
  Link<Label> result{this, "result"};
  Link<InputField> testUserID{this, "testUserID"};
  Link<Button> btnTestLoginUser{this, "btnTestLoginUser"}, btnReconnect{this, "btnReconnect"};
  Link<PopupPatchInfoBox> download{this, "download"};  // all of it, now

 private:
  void Awake() override {
    // Nobody can sign in until the update has gone through; StartUpdate shows the field and the
    // button then.
    ViewLoginBtnList(false);
    btnReconnect->node().SetActive(false);
    // The last user is filled in, if one is known.
    if (auto& known = Managers::Auth().SignInData()) testUserID->text = known->UserID;
    btnTestLoginUser->clicked.Subscribe(this, [this] { OnClickLoginUser(); });
    btnReconnect->clicked.Subscribe(this, [this] { Run(StartUpdate()); });
  }
  void Start() override { Run(StartUpdate()); }

  // Serves the first start as well as each retry. The retry button is hidden first, so it can't
  // begin a second update while this one runs.
  Task<> StartUpdate() {
    btnReconnect->node().SetActive(false);
    auto& service = Managers::ServiceInfo();
    // An address that is already set is kept; the one of the program fills in only for an empty
    // one.
    if (service.baseUrl.empty()) service.baseUrl = App().serviceUrl;
    co_await service.GetGameServiceInfoReq();
    bool fetched = false;
    try {
      ZKAssetPath::SetSourceAssetBundleURL();
      co_await ZKPatcher::UpdateAssetBundle();
      // Reached only if nothing above has thrown. So either the sign-in or the retry button is
      // seen afterwards, and the reason of a failure stays in the text.
      fetched = true;
    } catch (const std::exception& failure) {
      result->text = failure.what();
    }
    btnReconnect->node().SetActive(!fetched);
    ViewLoginBtnList(fetched);
    if (!fetched) co_return;
    auto now = ZKPatcher::GetDownloadList(Defines::AssetbundleLabel::DEFAULT),
         later = ZKPatcher::GetDownloadList(Defines::AssetbundleLabel::OPTIONAL);
    result->text = fmt::format("{} bundles to fetch now, {} while playing", now.size(), later.size());
    // Both lists count: 30 MB now and 70 MB later offer 100 MB. With nothing to fetch, the box
    // stays closed.
    auto bytes = ZKPatcher::GetDownloadSize(now) + ZKPatcher::GetDownloadSize(later);
    if (bytes) download->Show(bytes, ZKPatcher::DownloadBackgroundAssetBundles);
  }
  void ViewLoginBtnList(bool view) {
    testUserID->node().SetActive(view);
    btnTestLoginUser->node().SetActive(view);
  }
  void OnClickLoginUser() {
    // An empty field does nothing. engine::Start is written out because the component's own Start
    // would hide the free function.
    if (!testUserID->text->empty())
      engine::Start(DebugTest::CustomLogin(App().Platform(), Defines::AuthType::GuestAuth, Channels::Recommended(),
                                           testUserID->text));
  }
};

const Registered<TestSceneInit> tables("TestSceneInit");
const Registered<TestStartScene> start("TestStartScene");

}  // namespace
