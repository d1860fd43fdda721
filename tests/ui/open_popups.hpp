/*
 * Starts the whole client once for a process and gives tests a fixture to open popups, wait for
 * them, and click or read their parts. Each test gets its own save folder, and its popups are
 * cleared at the end.
 */
#pragma once
// The client's popups on the packed world.
#include <gtest/gtest.h>

#include "application.hpp"
#include "core/app_config.hpp"
#include "ui/popup/popup_stack.hpp"
#include "ui/popup/show_room.hpp"

using Define::EPOPUP_TYPE;

struct OpenPopups : testing::Test {
  PopupStack& stack = Client();

  static PopupStack& Client() {  // there is one in a process
    // The folder is set before the application is made, and again for every later test.
    App().saveFolder = (fs::temp_directory_path() / Random::NewGuid()).string();
    static auto& application = *new Application;
    static bool open = false;
    (void)application;
    if (!open)
      Start([]() -> Task<> {
        co_await ShowRoom::Open();
        open = true;
      }());
    // The wait is limited to 20,000 frames, so a failed start ends in a failed check and not in an
    // endless loop.
    for (int i = 0; i < 20'000 && !open; ++i) Loop::Frame(0.001);
    EXPECT_TRUE(open);
    return Managers::Get<PopupStack>();
  }
  ~OpenPopups() override {
    stack.ClearPopupBox();
    fs::remove_all(App().saveFolder);
  }
  // Adding a half rounds to whole frames of 0.02 s: 0.1 s gives 5.
  void Pass(double seconds = 0.1) { Loop::Frames(int(seconds * 50 + 0.5), 0.02); }
  Node* Show(const char* name, Ref<PopupArg> arg = PopupArg::empty()) {
    stack.ShowPopupBox(name, arg);
    return Await(Unnumbered);
  }
  Node* Show(EPOPUP_TYPE type, Ref<PopupArg> arg) {
    stack.ShowPopupBox(type, arg);
    return Await(type);
  }
  // Returns null if the popup isn't there after 500 frames. Click and Words dereference their
  // popup, so check it first.
  Node* Await(EPOPUP_TYPE type) {
    for (int i = 0; i < 500 && !stack.IsPopupActive(type); ++i)
      Loop::Frame(0.001);  // its template is loaded from disk
    Loop::Frame(0.001);
    auto* popup = stack.GetActivePopupBox(type);
    return popup ? &popup->node() : nullptr;
  }
  // By member, wherever it stands: "compareTooltip/textTitle" is the title in that one.
  static Node& Part(const Node& in, std::string_view members) {
    auto slash = members.find('/');
    auto* part = in.Find(members.substr(0, slash));
    if (!part) throw std::runtime_error("there is no " + std::string(members));
    return slash == members.npos ? *part : Part(*part, members.substr(slash + 1));
  }
  static void Click(Node* popup, const char* member) { Part(*popup, member).Get<Button>()->Click(); }
  static std::string Words(Node* popup, const char* member) { return Part(*popup, member).Get<Label>()->text; }
};
