// The game. Its options are in the text below.
#include <SDL2/SDL_messagebox.h>

#include <charconv>
#include <cstdio>
#include <cstdlib>
#include <cstring>

#include "application.hpp"
#include "battle/scene.hpp"
#include "core/app_config.hpp"
#include "core/scene/failure_panel.hpp"
#include "core/tutorial.hpp"
#include "engine/assets/bundle.hpp"
#include "engine/audio/output.hpp"
#include "engine/draw/app.hpp"
#include "engine/draw/painter.hpp"
#include "engine/kept_file.hpp"
#include "net/game/game_server_manager.hpp"
#include "scenes/auth/guest_entry.hpp"
#include "scenes/developer/debug_test.hpp"
#include "ui/popup/popup_stack.hpp"
#include "ui/popup/popup_traits.hpp"
#include "ui/popup/show_room.hpp"

namespace {

// `./play --help` reads it from here, so that nothing has to be built for it.
constexpr const char* Help = R"(
  --headless           without a window
  --full-screen        fills the screen
  --size 1600x720      of the window or the picture
  --frames N           ends after N frames
  --screenshot FILE    saves the last frame as a PNG
  --server URL         the service to ask, in place of the local one
  --save FOLDER        where the client keeps its files (save); with another one somebody else plays,
                       also at the same time
  --guest              signs in as a guest by itself; frames count from then on, or from a failure
  --link URL           as if a click on this link had started it
  --popup NAME         only shows one popup or tooltip, on the packed content and without a server;
                       with --guest it opens in the field, with what the guest has;
                       frames count from when it is open
  --scene NAME         starts with this scene: TestSceneInit reads texts and tables, TestStartScene
                       compares the content with the server's
  --debug              F1 shows tools for trying things by hand; names stand for missing pictures
)";

// Read fills these four before anything looks at them. An empty text means that the option wasn't
// given, and main picks what to start by that.
std::string popup, scene;
bool guest = false, debug = false;

// Ends the process with code 2, which tells a wrong call or a failed start from the 1 that main
// returns for a failed headless run.
template <class... A>
[[noreturn]] void Stop(fmt::format_string<A...> text, A&&... args) {
  fmt::print(stderr, text, std::forward<A>(args)...);
  std::fputc('\n', stderr);
  std::exit(2);
}

// Both sides are read as floats and must be at least 1, so 1600x720 passes while 0x720 or a lone
// 1600 ends the program.
Vec2 Size(const char* text) {
  Vec2 size;
  if (std::sscanf(text, "%fx%f", &size.x, &size.y) == 2 && size.x >= 1 && size.y >= 1) return size;
  Stop("{} is no size like 1600x720", text);
}

// The whole text has to be one positive number that fits an int: 60 passes, while 60s, 0, -5 and
// an empty text end in Stop.
int Frames(std::string_view text) {
  int frames = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), frames);
  if (error == std::errc() && end == text.data() + text.size() && frames > 0) return frames;
  Stop("{} is no number of frames", text);
}

AppOptions Read(int count, char** arguments) {
  AppOptions options{.title = "The game"};
  for (int i = 1; i < count; ++i) {
    std::string_view option = arguments[i];
    // Moves i on to the value, so that the loop's own step then lands on the next option. In
    // --frames 60 --guest, i goes from --frames to 60 here and to --guest by the loop. Whatever
    // follows counts as the value, even if it begins with dashes.
    auto value = [&]() -> const char* {
      if (i + 1 < count) return arguments[++i];
      Stop("{} needs a value", option);
    };
    if (option == "--headless") options.headless = true;
    else if (option == "--full-screen") options.fullScreen = true;
    else if (option == "--size") options.size = Size(value());
    else if (option == "--frames") options.frames = Frames(value());
    else if (option == "--screenshot") options.screenshot = value();
    else if (option == "--server") UseServer(value());
    else if (option == "--save") App().saveFolder = value();
    else if (option == "--link") App().openedBy = value();
    else if (option == "--popup") popup = value();
    else if (option == "--guest") guest = true;
    else if (option == "--scene") scene = value();
    else if (option == "--debug") debug = true;
    else if (option == "--help") std::exit(std::fputs(Help, stdout) < 0);
    else Stop("{} is no option; --help lists them", option);
  }
  if (App().saveFolder.empty()) Stop("--save needs a folder");
  // PopupShown dereferences what Find returns without a test of its own, so an unknown name has to
  // end here.
  if (!popup.empty() && !ShowRoom::Find(popup)) Stop("there is no popup {}", popup);
  return options;
}

// Opens the resources only to see that they can be read and hold the chosen scene; the bundle is
// let go on return. A wrong name thus ends with a sentence before anything is started.
void CheckContent() {
  auto file = fs::path(App().packageFolder) / "resources";
  auto builtIn = Bundle::Open(file);
  if (!builtIn) Stop("{} can't be read: the game starts in the project's folder, once it is built", file.string());
  if (!scene.empty() && !builtIn->Has(scene + ".scene")) Stop("there is no scene {}", scene);
}

// Ends with words that are also seen without a terminal.
[[noreturn]] void Leave(const AppOptions& options, const std::string& reason) {
  if (!options.headless)
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, options.title.c_str(), reason.c_str(), nullptr);
  Stop("{}", reason);
}

// Two games on one save folder would lose a guest's account.
void ReserveSaveFolder() {
  // Static, so that what Reserve gave is held until the process ends and not just until this
  // function returns. The exception below is caught in main, which shows its text through Leave.
  static auto own = Reserve(fs::path(App().saveFolder) / "playing");
  if (!own)
    throw std::runtime_error(
        fmt::format("The game runs already. Another player can join with a save folder of his own ({} is taken).",
                    App().saveFolder));
}

// Each player has an account with both providers.
void NameAccounts() {
  // The path is made absolute and normal, so that save and ./save name the same player. Accounts
  // that are set already stay as they are.
  auto player = fs::absolute(App().saveFolder).lexically_normal().generic_string();
  if (App().googleAccount.empty()) App().googleAccount = "google:" + player;
  if (App().appleAccount.empty()) App().appleAccount = "apple:" + player;
}

// The scene pointer is tested before its event is asked, as there may be no such scene yet.
bool InField() {
  auto field = CurrentScene<IGameData>();
  return Managers::Scene().CurrentSceneType() == Define::Scene::AFKTrainingScene && field &&
         field->OnLoadingComplete.Last();
}

// Closes what greets a player who arrives, until no more of it comes.
Task<> CloseGreetings() {
  co_await Until(InField);
  auto& popups = Managers::Get<PopupStack>();
  // Seconds without a popup, which must add up to 2 in one stretch. If one opens after 1.5 seconds
  // the count falls back to 0, and it also stays at 0 until one of the two signs of a greeting
  // holds. Popups are looked for before they are closed, or none would ever be noticed.
  for (float quiet = 0; quiet < 2; co_await NextFrame()) {
    bool greeted = ZKUserInfo::my.FirstMain || Managers::TutorialPlays();
    quiet = popups.IsShowPopup() || !greeted ? 0 : quiet + Clock::Delta();
    popups.CloseAllPopupBox();
  }
}

bool popped = false;
Task<> ShowPopup() {
  if (guest) co_await CloseGreetings();
  else {
    co_await ShowRoom::Open();
    ShowRoom::EnterPlayer();
  }
  ShowRoom::Pop(popup);
  popped = true;
}
// Until ShowPopup has asked for the popup, popped keeps this false; not waiting would otherwise
// look like being shown.
bool PopupShown() { return popped && !Managers::Popup().IsWaitPopup(*ShowRoom::Find(popup)); }

Task<> Open(std::string name) { co_await Scene::Load(name); }

}  // namespace

int main(int count, char** arguments) {
  // Read comes second, so that the options have the last word over what was set before.
  ReadAppConfig("game.json");
  auto options = Read(count, arguments);
  CheckContent();
  NameAccounts();
  // Optional, so that it can be built inside the try block and still live until main returns.
  std::optional<Application> application;
  try {
    // A popup shown without a guest reserves nothing and can therefore run beside a game on the
    // same folder.
    if (guest || popup.empty()) ReserveSaveFolder();
    application.emplace();
  } catch (const std::exception& reason) {  // as that what is saved belongs to another user
    Leave(options, reason.what());
  }
  engine::Painter::namesMissing = debug;
  if (debug) DebugConsole::Install();
  // A named scene takes the place of the usual start. A popup alone boots nothing either, since
  // ShowPopup opens the show room itself.
  if (!scene.empty()) Start(Open(scene));
  else if (guest || popup.empty()) application->Boot();
  if (guest) Start(EnterAsGuest());
  if (!popup.empty()) Start(ShowPopup());
  bool failed = false;
  if (guest || !popup.empty())
    options.ready = [&] { return (popup.empty() ? InField() : PopupShown()) || (failed = FailurePanel::Asks()); };
  // The server and files take their time: on the way there, and whenever an answer is awaited.
  if (options.headless && options.ready) options.hurry = [] { return !Managers::GameServer().IsAwaited(); };
  if (!options.headless) Audio::Open();
  int result = RunApp(options);
  return failed && options.headless ? 1 : result;  // whoever started it may look at nothing else
}
