/*
 * Builds the client's managers and makes them known to the rest of the code through Managers. The
 * constructor first opens the preferences, the log and the resources, then makes all managers at
 * once as members of Parts, shares their addresses, and only then initialises them and connects
 * their events. Boot is a separate step that loads the first scene. The destructor takes the
 * managers down and clears the shared addresses.
 */
#include "application.hpp"

#include "battle/graph/passive_registry.hpp"
#include "battle/pool_manager.hpp"
#include "core/app_config.hpp"
#include "core/assets/asset.hpp"
#include "core/device_manager.hpp"
#include "core/input_manager.hpp"
#include "core/patch/asset_path.hpp"
#include "core/resource_manager.hpp"
#include "core/service_info.hpp"
#include "core/sound_manager.hpp"
#include "core/translation.hpp"
#include "engine/audio/movie.hpp"
#include "engine/memory.hpp"
#include "engine/ui/input.hpp"
#include "net/auth/auth_manager.hpp"
#include "net/chat/chat_server_manager.hpp"
#include "net/game/game_server_manager.hpp"
#include "scenes/auth/log_out.hpp"
#include "scenes/change/scene_switch.hpp"
#include "scenes/tutorial/tutorial_manager.hpp"
#include "state/adverts.hpp"
#include "state/attribution.hpp"
#include "state/deep_links.hpp"
#include "state/local_data.hpp"
#include "state/missions/collection_counters.hpp"
#include "state/missions/mission_progress.hpp"
#include "state/options.hpp"
#include "state/push.hpp"
#include "state/shop/purchasing.hpp"
#include "ui/popup/block_popup_controller.hpp"
#include "ui/popup/popup_stack.hpp"
#include "ui/text/string_tables.hpp"

// Members are made from top to bottom and destroyed from bottom to top. A manager that is given
// another one must therefore stand below it, as purchasing stands below store and adverts below
// advertService.
struct Application::Parts {
  ResourceManager resources;
  SceneSwitch scenes;
  SoundManager sound;
  StringTables strings;
  LocalIdentityService identity{fs::path(App().saveFolder) / "identity.json"};
  AuthManager auth;
  ServiceInfoManager serviceInfo;
  GameServerManager gameServer;
  ChatServerManager chatServer;
  PopupStack popups;
  TutorialManager tutorials;
  DeviceManager device;
  MissionProgress missions;
  CollectionCounters collection;
  StoredOptions options;
  LocalPushService pushService;
  FirebaseManager firebase;
  LocalAttribution attribution;
  LocalAdverts advertService;
  MobileAdsManager adverts{advertService};
  WebTranslation translation;
  LocalStore store;
  IAPManager purchasing{store};
  AdjustDeeplinkManager deepLink;
  PoolManager pools;
  PassiveGraphs passives;
};

// One function for each shared type, which sets that type's address back to null.
static std::vector<void (*)()> forget;

// M is the type under which others ask for the manager, often a base of its real class. An object
// with several roles is shared once for each. The lambda captures nothing, as it must to fit a
// plain function pointer.
template <class M>
static void Share(M* manager) {
  Managers::Set<M>(manager);
  forget.push_back([] { Managers::Set<M>(nullptr); });
}

Application::Application() {
  auto save = fs::path(App().saveFolder);
  Prefs::Open((save / "preferences.json").string());
  OpenLogFile((save / "log.txt").string());
  LocalData::ForgetUnreadable();
  Resources::Open(fs::path(App().packageFolder) / "resources");
  MoviePlayer::folders[int(MoviePlace::Package)] = ZKAssetPath::packageMovies();
  MoviePlayer::folders[int(MoviePlace::Saved)] = ZKAssetPath::downloadTargetMovie();

  // Below what was opened above, so that a manager's constructor can already read preferences and
  // write to the log.
  parts_ = std::make_unique<Parts>();
  auto& p = *parts_;
  Share<ResourceManager>(&p.resources);
  Share<TextAssets>(&p.resources);
  Share<SceneManagerEx>(&p.scenes);
  Share<SoundManager>(&p.sound);
  Share<StringManager>(&p.strings);
  Share<StringTables>(&p.strings);
  Share<IdentityService>(&p.identity);
  Share<AuthManager>(&p.auth);
  Share<ServiceInfoManager>(&p.serviceInfo);
  Share<GameServerManager>(&p.gameServer);
  Share<GameConnection>(&p.gameServer);
  Share<ChatServerManager>(&p.chatServer);
  Share<ChatConnection>(&p.chatServer);
  Share<PopupManager>(&p.popups);
  Share<PopupStack>(&p.popups);
  Share<TutorialManager>(&p.tutorials);
  Share<PlayingTutorial>(&p.tutorials);
  Share<DeviceManager>(&p.device);
  Share<ZKOption>(&p.options);
  Share<MissionManager>(&p.missions);
  Share<CollectionManager>(&p.collection);
  Share<PushService>(&p.pushService);
  Share<FirebaseManager>(&p.firebase);
  Share<AttributionService>(&p.attribution);
  Share<MobileAdsManager>(&p.adverts);
  Share<TranslationManager>(&p.translation);
  Share<IAPManager>(&p.purchasing);
  Share<AdjustDeeplinkManager>(&p.deepLink);
  Share<PoolManager>(&p.pools);
  Share<BattlePools>(&p.pools);
  Share<PassiveSkills>(&p.passives);

  // The persistent scene owns this one, not Parts; only its address is shared and later forgotten
  // here.
  Share<InputManager>(&engine::Scene::Persistent().AddRoot("@Input").Add<InputManager>());

  // Signing in isn't initialised with the others below, but waits until this callback comes.
  p.firebase.onPermitted = [] { Managers::Auth().Init(); };
  // From here on every manager is shared, so an Init may ask Managers for any other, whatever its
  // place in Parts.
  p.sound.Init();
  p.popups.Init();
  LogOut::Follow();
  p.adverts.Init();
  // The black screen opened when an advert begins is closed again by OnOver, so the two belong
  // together.
  p.adverts.OnBegin.Subscribe([&p] { p.popups.OpenBlackUI(); });
  p.adverts.OnOver.Subscribe([] { BlockPopupController::ClosePopup(); });
  p.deepLink.Init(App().openedBy);
  p.pools.Init();

  Memory::Watch();
  // Being static, the subscription is made once, however many Applications are built. The handler
  // thus captures no Parts and asks Managers instead.
  static auto lowMemory = Memory::low.Subscribe([] {
    Managers::Option().DowngradeAssetUnloadOption();
    // References are released before the bundles, as only what nobody refers to any more can count
    // as unused.
    ZKAsset::ReleaseReference();
    Bundle::ReleaseUnused();
  });
}
Application::~Application() {
  // The managers go while their addresses are still set, so that their destructors can call
  // Managers. Exchanging the list leaves it empty for a later Application.
  parts_.reset();
  for (auto* one : std::exchange(forget, {})) one();
}

void Application::Boot() { Start([]() -> Task<> { co_await Scene::Load("StartScene"); }()); }
