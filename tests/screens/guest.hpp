#pragma once
// A guest in the hub, with the sample world's server: he opens popups and presses what they show, by member.
//
//   Open(EPOPUP_TYPE::PopupOption);
//   Click("saveBtn");
//   EXPECT_TRUE(Happens([&] { return !IsOpen(EPOPUP_TYPE::PopupOption); }));
#include "../ui/surface.hpp"
#include "../world.hpp"
#include "battle/scene.hpp"
#include "core/game_connection.hpp"
#include "engine/draw/window.hpp"
#include "engine/ui/controls.hpp"
#include "engine/ui/label.hpp"
#include "scenes/auth/guest_entry.hpp"
#include "ui/popup/popup_stack.hpp"

using Define::EPOPUP_TYPE;

struct Guest : testing::Test {
  explicit Guest(Content content = Content::Shipped) : world(content) {}
  World world;
  Handle<Node> popup;                         // the one that was opened last

  void SetUp() override {
    world.application->Boot();
    Start(EnterAsGuest());
    ASSERT_TRUE(Reaches("AFKTrainingScene"));
    ASSERT_TRUE(Happens([] {                  // with all menus over the field
      auto field = CurrentScene<IGameData>();
      return field && field->OnLoadingComplete.Last() && !Managers::Scene().MoveScene() &&
             !Managers::Popup().IsWaitPopup();
    }));
    Stack().CloseAllPopupBox();
    Pass();
  }
  static PopupStack& Stack() { return Managers::Get<PopupStack>(); }
  static bool IsOpen(EPOPUP_TYPE type) { return Managers::Popup().IsPopupActive(type); }
  static void Pass(double seconds = 0.2) { Loop::Frames(int(seconds * 20 + 1), 0.05); }

  void Open(EPOPUP_TYPE type, Ref<PopupArg> arg = PopupArg::empty()) {
    Managers::Popup().ShowPopupBox(type, arg);
    ASSERT_TRUE(Sees(type));
  }
  bool Sees(EPOPUP_TYPE type) {               // waits for a popup that something else opens
    if (!Happens([=] { return IsOpen(type); })) return false;
    popup = &Stack().GetActivePopupBox(type)->node();
    Pass();
    return true;
  }

  // "friendScrollView/sendBtn" is the first such button in the first such list that is seen.
  Node* Find(std::string_view members) {
    auto* at = popup.get();
    for (std::size_t from = 0; at && from <= members.size();) {
      auto end = std::min(members.find('/', from), members.size());
      auto name = members.substr(from, end - from);
      Node* found = nullptr;
      at->Walk(Hidden::Skip, [&](Node& node) {
        if (&node != at && node.name == name) found = &node;
        return !found;
      });
      at = found;
      from = end + 1;
    }
    return at;
  }
  template <class T = Button>
  T& Part(std::string_view members) {
    auto* node = Find(members);
    auto* part = node ? node->Get<T>() : nullptr;
    return part ? *part : throw std::runtime_error("nobody sees " + std::string(members));
  }
  void Click(std::string_view members) {
    EXPECT_TRUE(HasSurface(Part<Selectable>(members))) << members;
    if (auto* node = Find(members); node && node->Get<Toggle>()) node->Get<Toggle>()->Click();
    else Part(members).Click();
    Pass();
  }
  void Touch(std::string_view members) {      // with a finger: what lies on top there takes it
    auto* node = Find(members);
    if (!node) throw std::runtime_error("nobody sees " + std::string(members));
    auto at = node->GetInParents<Canvas>()->Root().ToScreen(node->WorldPosition());
    Input::PressPointer(at);
    Pass(0);
    Input::ReleasePointer(at);
    Pass();
  }
  std::string Words(std::string_view members) { return Part<Label>(members).text; }
  static void Picture(const char* name) {     // of what is seen now, in the folder PICTURES if that is named
    auto* folder = std::getenv("PICTURES");
    if (!folder) return;
    Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupLimitPackageShop);  // an offer that covers it
    Pass();
    SaveScreenshot(std::string(folder) + "/" + name + ".png");
  }
  std::string Text(int id) { return Managers::String().GetString(id); }
};
