// The game. Its options are in the text below.
#include <cstdio>
#include <cstdlib>
#include <cstring>

#include "application.hpp"
#include "core/app_config.hpp"
#include "core/scene/failure_panel.hpp"
#include "core/tutorial.hpp"
#include "engine/audio/output.hpp"
#include "engine/draw/app.hpp"
#include "scenes/auth/guest_entry.hpp"
#include "scenes/developer/debug_test.hpp"
#include "state/local_temp_data.hpp"
#include "ui/popup/popup_stack.hpp"
#include "ui/popup/popup_traits.hpp"
#include "ui/popup/show_room.hpp"

namespace {

constexpr const char* Help =
    "  --headless           without a window\n"
    "  --full-screen        fills the screen\n"
    "  --size 1600x720      of the window or the picture\n"
    "  --frames N           ends after N frames\n"
    "  --screenshot FILE    saves the last frame as a PNG\n"
    "  --server URL         the service to ask, in place of the local one\n"
    "  --save FOLDER        where the client keeps its files (save)\n"
    "  --guest              signs in as a guest by itself; frames count from then on, or from a failure\n"
    "  --link URL           as if a click on this link had started it\n"
    "  --popup NAME         only shows one popup or tooltip, on the packed content and without a server;\n"
    "                       with --guest it opens in the field, with what the guest has\n"
    "  --scene NAME         starts with this scene: TestSceneInit reads texts and tables, TestStartScene\n"
    "                       compares the content with the server's\n"
    "  --debug              F1 shows tools for trying things by hand\n";

std::string popup, scene;
bool guest = false, debug = false;

Vec2 Size(const char* text) {
  Vec2 size;
  if (std::sscanf(text, "%fx%f", &size.x, &size.y) == 2 && size.x >= 1 && size.y >= 1) return size;
  std::fprintf(stderr, "%s is no size like 1600x720\n", text);
  std::exit(2);
}

AppOptions Read(int count, char** arguments) {
  AppOptions options{.title = "The game"};
  for (int i = 1; i < count; ++i) {
    std::string_view option = arguments[i];
    auto value = [&]() -> const char* {
      if (i + 1 < count) return arguments[++i];
      std::fprintf(stderr, "%s needs a value\n", arguments[i]);
      std::exit(2);
    };
    if (option == "--headless") options.headless = options.hurry = true;
    else if (option == "--full-screen") options.fullScreen = true;
    else if (option == "--size") options.size = Size(value());
    else if (option == "--frames") options.frames = std::atoi(value());
    else if (option == "--screenshot") options.screenshot = value();
    else if (option == "--server") UseServer(value());
    else if (option == "--save") App().saveFolder = value();
    else if (option == "--link") App().openedBy = value();
    else if (option == "--popup") popup = value();
    else if (option == "--guest") guest = true;
    else if (option == "--scene") scene = value();
    else if (option == "--debug") debug = true;
    else {
      std::fputs(Help, option == "--help" ? stdout : stderr);
      std::exit(option == "--help" ? 0 : 2);
    }
  }
  return options;
}

bool InField() { return Managers::Scene().CurrentSceneType() == Define::Scene::AFKTrainingScene && !Managers::Scene().MoveScene(); }

// Closes what greets a player who arrives, until no more of it comes.
Task<> PopInField() {
  co_await Until(InField);
  auto& popups = Managers::Get<PopupStack>();
  for (float quiet = 0; quiet < 2; co_await NextFrame()) {
    bool greeted = Managers::LocalTempData().FirstMain || Managers::TutorialPlays();
    quiet = popups.IsShowPopup() || !greeted ? 0 : quiet + Clock::Delta();
    popups.CloseAllPopupBox();
  }
  ShowRoom::Pop(popup);
}

Task<> Open(std::string name) { co_await Scene::Load(name); }

}  // namespace

int main(int count, char** arguments) {
  ReadAppConfig("game.json");
  auto options = Read(count, arguments);
  Application application;
  if (debug) DebugConsole::Install();
  if (!scene.empty()) Start(Open(scene));
  else if (guest || popup.empty()) application.Boot();
  else Start(ShowRoom::Show(popup));
  if (guest) {
    Start(EnterAsGuest());
    options.ready = [] { return InField() || FailurePanel::Asks(); };
    if (!popup.empty()) Start(PopInField());
  }
  if (!options.headless) Audio::Open();
  return RunApp(options);
}
