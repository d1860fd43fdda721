/*
 * Builds a console of buttons from one table, where each entry joins a tool's type, its label and
 * the function that it runs. Opening the panel asks each button whether its tool works in the
 * present scene and hides it if not. A click runs the tool, says its name in a toast and opens the
 * panel again, which repeats that question. Tools for a battle reach it through the current scene,
 * so they hold no state of their own.
 */
#include "scenes/developer/debug_test.hpp"

#include "battle/mode.hpp"
#include "core/app_config.hpp"
#include "core/assets/asset.hpp"
#include "core/build_info.hpp"
#include "core/device_manager.hpp"
#include "core/option.hpp"
#include "core/patch/server_list.hpp"
#include "engine/ui/input.hpp"
#include "net/game/game_server_manager.hpp"
#include "scenes/auth/channels.hpp"
#include "scenes/boss/boss_rules.hpp"

using enum DebugTest::ETYPE;
using Define::GodModeType;

// Where a tool works ---------------------------------------------------------------------------------

namespace {

std::int64_t Quality() {
  return Managers::Option().GetGamePlayOption(Defines::GamePlayOption::Graphic, int(Defines::Graphic::Quality));
}

// False outside a battle scene, and for a content that isn't in the list.
bool Fights(std::initializer_list<Define::ECONTENT_TYPE> contents) {
  auto scene = CurrentScene<IGameData>();
  return scene && std::ranges::find(contents, scene->Mode().content) != contents.end();
}
bool Works(DebugTest::ETYPE tool) {
  using enum Define::ECONTENT_TYPE;
  switch (tool) {
    case RICEPOT_CLEAR: return Fights({RICEPOT, RICEPOT_REPEAT});
    case DIE_MONSTER: return bool(CurrentScene<IGameData>());
    // Unknown is the type that the scene switch starts with, so this tool is there until a scene
    // type has been set.
    case CUSTOM_LOGIN: return Managers::Scene().CurrentSceneType() == Define::Scene::Unknown;
    case ADD_SCORE_1000000: case ADD_SCORE_10000000: case ADD_SCORE_1000000000: case ADD_SCORE_100000000000:
      return Fights({BOSS_SCORE_DUNGEON, BOSS_SCORE_DUNGEON3, GUILD_BOSS, WORLD_BOSS, EVENT_SCORE_DUNGEON});
    // These buttons are always seen, though those that change a battle do nothing where there is
    // none.
    default: return true;
  }
}

}  // namespace

void DebugTest::OnShowLogWindow() {
  node().SetActive(Works(debugType));
  // The tool's name in the table is empty, because its label is written here with the present
  // value each time the panel opens.
  if (debugType == QUAILITY) node().GetInChildren<Label>(Hidden::Include)->text = fmt::format("퀄리티{}", Quality());
}

// What the tools do ----------------------------------------------------------------------------------

void DebugTest::AddCheatScore(std::int64_t score) {
  // Needs a battle scene, as it isn't checked here; the buttons are hidden elsewhere. Rules of
  // another kind than the boss's are left alone.
  auto& scene = *CurrentScene<IGameData>();
  auto* rules = dynamic_cast<BossBattleInfo*>(scene.BattleInfo.get());
  // A world boss counts a thousandfold: 1,000,000 adds 1,000,000,000. Even the largest button,
  // with 100,000,000,000, gives 10^14, which fits 64 bits.
  if (rules) rules->AddCheatScore(scene.Mode().content == Define::ECONTENT_TYPE::WORLD_BOSS ? score * 1000 : score);
}

Task<> DebugTest::CustomLogin(Defines::RuntimePlatform platform, Defines::AuthType authType, int channel,
                              std::string deviceKey) {
  // The group is set before Init, and Login waits for the connection. The key is taken by value,
  // since the text field it came from may change or go during that wait.
  Channels::SetInputServerGroup(channel);
  auto& server = Managers::GameServer();
  server.Init();
  co_await Until([&] { return server.isConnect; });
  server.Login({.PlatformType = platform, .AuthType = authType, .IsSiginIn = true, .UserID = std::move(deviceKey)});
}

namespace {

// Of the fight that goes on; nothing where there is none
template <class Change>
void InBattle(Change change) {
  if (auto scene = CurrentScene<IGameData>(); scene && scene->BattleInfo) change(*scene->BattleInfo);
}
void SetGodMode(GodModeType mode) {
  InBattle([=](DungeonBattleInfo& rules) { rules.testGodModeType = mode; });
}

// Takes a handle and not a reference, because the console may be gone when the downloads are
// through; it is checked before anything is said.
Task<> TellAbout(Handle<DebugConsole> console) {
  ZKServerInfo servers;
  co_await servers.UpdateDownloadServerInfo();
  co_await servers.UpdateDownloadDNSInfo();
  co_await servers.UpdateDownloadInfo();
  auto country = co_await Managers::Device().GetIPCountryCode(5);
  auto server = servers.GetServerInfo();
  if (!console || !server) co_return;
  // Whether the service lists the version that runs here; if not, the text says so.
  bool known =
      std::ranges::find(servers.Versions(), App().version, &PatchVersionInfo::version) != servers.Versions().end();
  console->Say(fmt::format("{} {}{} in {}, region {} at {}:{}", App().applicationId, App().version,
                           known ? "" : ", which no service knows,", country, server->nationID,
                           servers.AddressOf(server->centerServerIP), server->serverport));
}

// A plain function pointer, so the lambdas in the table can't capture anything; what they need of
// the console comes as their argument.
struct Tool {
  DebugTest::ETYPE type;
  const char* name;
  void (*use)(DebugConsole&);
};
// The modes are joined as bits, so that one value covers both sides.
constexpr auto Both = GodModeType(int(GodModeType::Player) | int(GodModeType::Enemy));
// The buttons appear in this order, and a type without an entry gets none. The table has to
// outlive the console, whose click handlers refer to its entries.
const Tool tools[] = {
    {APP_INFO, "About", [](DebugConsole& console) { Start(TellAbout(&console)); }},
    {CUSTOM_LOGIN, "Sign in",
     [](DebugConsole& console) {
       Start(DebugTest::CustomLogin(App().Platform(), Defines::AuthType::GuestAuth, Channels::Recommended(),
                                    console.deviceKey->text));
     }},
    {TEST_SCENE, "Test scene",
     [](DebugConsole&) { Start([]() -> Task<> { co_await Scene::Load("TestStartScene"); }()); }},
    {RESOURCE_CLEAN, "Release assets",
     [](DebugConsole&) {
       // The references go first, so that bundles which only they held count as unused in the next
       // step.
       ZKAsset::ReleaseReference();
       Bundle::ReleaseUnused();
     }},
    {QUAILITY, "",
     [](DebugConsole&) {
       constexpr int Levels = 4;
       // Goes round: 0, 1, 2, 3 and then 0 again.
       Managers::Option().SetModifyOption(Defines::GamePlayOption::Graphic, int(Defines::Graphic::Quality),
                                          (Quality() + 1) % Levels);
     }},
    {TIME_SCALE_3, "Speed x3", [](DebugConsole&) { Clock::SetScale(Clock::Scale() == 3 ? 1 : 3); }},
    {SET_GOD_PLAYER, "We can't die", [](DebugConsole&) { SetGodMode(GodModeType::Player); }},
    {SET_GOD_ENEMY, "They can't die", [](DebugConsole&) { SetGodMode(GodModeType::Enemy); }},
    {SET_GOD_ALL, "Nobody can die", [](DebugConsole&) { SetGodMode(Both); }},
    {RELEASE_GOD, "All can die", [](DebugConsole&) { SetGodMode(GodModeType::None); }},
    {SP_FULL, "Full SP", [](DebugConsole&) { InBattle([](auto& rules) { rules.testSpFull = !rules.testSpFull; }); }},
    {DIE_MONSTER, "Kill monsters", [](DebugConsole&) { InBattle([](auto& rules) { rules.CheatMonsterDie(); }); }},
    {RICEPOT_CLEAR, "Clear the floor", [](DebugConsole&) { InBattle([](auto& rules) { rules.CheatMonsterDie(); }); }},
    {ADD_SCORE_1000000, "+1,000,000", [](DebugConsole&) { DebugTest::AddCheatScore(1'000'000); }},
    {ADD_SCORE_10000000, "+10,000,000", [](DebugConsole&) { DebugTest::AddCheatScore(10'000'000); }},
    {ADD_SCORE_1000000000, "+1,000,000,000", [](DebugConsole&) { DebugTest::AddCheatScore(1'000'000'000); }},
    {ADD_SCORE_100000000000, "+100,000,000,000", [](DebugConsole&) { DebugTest::AddCheatScore(100'000'000'000); }},
};

}  // namespace

// The panel ------------------------------------------------------------------------------------------

void DebugConsole::Install() {
  // Hung under the persistent root, so it stays when scenes change. Without the template there is
  // simply no console.
  if (auto built = Resources::Load<Template>("DebugConsole")) built->Create(&Scene::Persistent().root());
}
void DebugConsole::Start() {
  tools_.Clear();
  for (auto& tool : tools) {
    auto& button = tools_.Add();
    button.node().GetInChildren<Label>(Hidden::Include)->text = tool.name;
    // The type must be set before the panel is shown, as the button's visibility is decided by it.
    button.node().Add<DebugTest>().debugType = tool.type;
    button.clicked.Subscribe(this, [this, &tool] {
      tool.use(*this);
      Say(tool.name);
      Show(true);                          // other tools may work now
    });
  }
  EachFrame(this, [this] { if (Input::KeyDown(KeyCode::F1)) Show(!panel->ActiveSelf()); });
}
void DebugConsole::Show(bool shown) {
  panel->SetActive(shown);
  // Hidden buttons are asked too, or a tool hidden once would never come back.
  if (shown) for (auto* tool : panel->GetAllInChildren<DebugTest>(Hidden::Include)) tool->OnShowLogWindow();
}
void DebugConsole::Say(const std::string& text) {
  // The toast in the panel is only a pattern. Each word gets a copy that removes itself, so
  // several can be seen at once.
  auto& word = toast->node().Copy(toast->node().Parent());
  word.Get<Label>()->text = text;
  word.SetActive(true);
  word.Add<DebugToast>();
}

void DebugAppVersion::Start() {
  if (auto built = ResourceServerInfoData::Read()) node().Get<Label>()->text = built->Label();
}
void DebugToast::Start() {
  // The node is a parameter and not a capture: the lambda is gone after this statement, while
  // parameters live on in the coroutine.
  Run([](Node& toast) -> Task<> {
    co_await Seconds(1);
    toast.Destroy();
  }(node()));
}

static const Registered<DebugAppVersion> version("DebugAppVersion");
static const Registered<DebugConsole> console("DebugConsole");
