#pragma once
// The buttons of the game's menus. A feature adds its own in its own file, and the menu has it:
//
//   static const MenuRow ranking("rankingBtn", {.menu = Menu::System, .place = 150, .text = 710115, .icon = "♛",
//                                               .press = Opens(EPOPUP_TYPE::PopupRanking)});
//
// One that leads into a content is locked with it, and marked as new when it opens. What else a row can say stands
// below; what only one button does, it does in `start`.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/request_guard.hpp"
#include "state/story/lessons.hpp"
#include "state/user_info.hpp"
#include "ui/lists/copies.hpp"
#include "ui/widgets/content_locks.hpp"
#include "ui/widgets/content_red_dot.hpp"

class MenuButton;

enum class Menu {
  Hub,                                     // what the player needs each day
  Challenge,                               // ways to fight
  System,                                  // everything that belongs to the account
  Story,                                   // the kinds of stories
  Offers,                                  // what the shop and events offer for a time
  Social,                                  // what the player does with others
};
constexpr auto EnumNames(Menu) {
  return std::to_array<std::string_view>({"Hub", "Challenge", "System", "Story", "Offers", "Social"});
}
using engine::EnumFromName, engine::EnumName;                // templates name it
using ZKUserInfo::Lesson;

using Changes = void (*)(Component* owner, std::function<void()> handler);

struct MenuSpec {
  Menu menu{};
  int place = 0;                                             // smaller ones stand in front
  int text = 0;
  const char* icon = "";
  Defines::ContentsOpenType content{};                       // None: always open
  bool leadsElsewhere = false;                               // opens with the content, but isn't the way to it
  Defines::ServerEventType closedBy{};                       // the server's switch that hides it, or locks it
  int closedText = 0;                                        // and says this
  double pause = 1;                                          // seconds in which another press doesn't count
  std::function<Task<>(MenuButton&)> press;                  // one of a menu runs at a time
  std::function<bool()> shown;                               // otherwise it isn't there
  Lesson learnt{};                                           // it comes with this tutorial,
  TutorialEventType comes{};                                 // at this event
  std::function<bool()> marked;                              // while it is there, it has a red dot
  std::function<bool()> isNew;                               // what it leads to; a content tells that by itself
  std::function<DateTime()> ends;                            // by the server's clock; it counts down, and goes then
  Changes changes{};                                         // events without a change set that they depend on: On<...>
  std::vector<RedDotContentItme> rewards;                    // contents whose rewards light the dot, too
  std::vector<int> missions;                                 // and daily missions that do
  Defines::ContentsType season{};                            // it stands out while a season of this content is played
  void (*start)(MenuButton&){};                              // once, as it is made
};

struct MenuRow : MenuSpec {
  MenuRow(const char* name, MenuSpec spec);
  const char* name;
  static std::vector<const MenuRow*> Of(Menu menu);          // in their order
};

// Presses that open a popup: with no argument, or with what `fill` sets in a new one.
std::function<Task<>(MenuButton&)> Opens(Define::EPOPUP_TYPE popup);
template <class Arg>
std::function<Task<>(MenuButton&)> Opens(Define::EPOPUP_TYPE popup, void (*fill)(Arg&) = [](Arg&) {}) {
  return [=](MenuButton&) -> Task<> {
    auto arg = New<Arg>();
    fill(*arg);
    Managers::Popup().ShowPopupBox(popup, arg);
    co_return;
  };
}

// .changes = On<&GameServerEvents::OnGetShopInfoAck, &PlayerState::OnCheckNewEvent>
template <auto... events>
void On(Component* owner, std::function<void()> handler) {
  auto subscribe = [&]<class Source, class E>(E Source::*event) {
    auto then = [handler](auto&&...) { handler(); };
    if constexpr (std::is_same_v<Source, PlayerState>)
      (ZKUserInfo::my.*event).SubscribeMerged(owner, then);  // some come before the change
    else (Managers::Server().Events().*event).Subscribe(owner, then);
  };
  (subscribe(events), ...);
}

class MenuButton final : public Component {
 public:
  Link<Button> button{this, "button"};
  Link<Label> icon{this, "icon"};
  Link<ZWTMPro> nameText{this, "nameText"}, timeText{this, "timeText"};  // how long it is there
  Link<Node> redDot{this, "redDot"}, newIcon{this, "newIcon"}, seasonOpenObj{this, "seasonOpenObj"},
      timeObj{this, "timeObj"};
  Link<Button> lockBtn{this, "lockBtn"};
  Link<ZWTMPro> lockText{this, "lockText"};                  // the level that opens it
  Link<Button> closedBtn{this, "closedBtn"};                 // over it while the server locks it

  RequestGuard asked{button};                                // for what a press sends

  void Init(const MenuRow& row);
  void UpdateUI();                                           // whether it is there, and has a dot

 private:
  void Start() override;
  void LockByServer();
  bool HiddenByServer() const;
  void ShowTimeLeft();

  const MenuRow* row_ = nullptr;
  bool taught_ = true;
  DateTime ends_;
};

// All buttons of a menu. As long as none of them is there, it isn't either.
class MenuButtons final : public Component {
 public:
  Setting<Menu> menu{this, "menu"};
  Link<MenuButton> origin{this, "origin"};

  bool Waiting() const;                                      // one of them does, for an answer

 private:
  void Awake() override;
  std::vector<Handle<MenuButton>> buttons_;
};
