// The field's menu of everything that the player does with others, or shows them.
#include "screens/hub/social_menu.hpp"

#include "core/missions.hpp"
#include "engine/ui/input.hpp"
#include "model/popups/events.hpp"
#include "screens/hub/attention.hpp"
#include "state/content_open.hpp"
#include "state/house/house_alarms.hpp"
#include "state/story/story.hpp"
#include "ui/widgets/animations.hpp"

using Define::EPOPUP_TYPE;
using Defines::ContentsOpenType;
using Events = GameServerEvents;

// The ways ------------------------------------------------------------------------------------------------

namespace {

constexpr double Pause = 3;                // seconds until a button reacts again

Task<> EnterGuild(MenuButton& button) { co_await button.asked.Send(GetMyGuildInfoReq()); }  // the answer opens it
// Waits for the friend list before it opens the popup. With an answer other than S_OK nothing
// opens.
Task<> ShowFriends(MenuButton& button) {
  if (co_await button.asked.Send(GetFriendInfoReq()) == Errors::S_OK)
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupFriends);
}
// Nothing is awaited here. The co_return only makes this a Task, as the press of a MenuSpec must
// be.
Task<> EnterHouse(MenuButton&) {
  Managers::Mission().MissionShortcut(Defines::ShortCut::AgitScene, -1);
  co_return;
}
// The ticket times are asked for first, and the collection opens only when that was answered with
// S_OK.
Task<> ShowHouseCollection(MenuButton& button) {
  if (co_await button.asked.Send(TicketTimeCheckReq()) == Errors::S_OK)
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAgitCollection);
}

// The content check comes first, so none of the four alarms is asked while the house is still
// closed to the player. After that, one alarm is enough.
bool HousePays() {
  using namespace HouseAlarms;
  return ZKUserInfo::CheckContentOpen(ContentsOpenType::Agit) &&
         (UnitReward() || CitizenReward() || GuardianReward() || ExpeditionBack());
}

// The answers after which FriendsWait may give another result. The friends' button and the opener
// share them, so that both dots follow.
constexpr Changes friendChanges = On<&Events::OnGetFriendInfoAck, &Events::OnAcceptFriendAck>;

}  // namespace

// Menu and place come from the caller, so one description serves the social menu (place 10) and
// the system menu (place 140). It sets no mark and no content.
MenuSpec ToRankings(Menu menu, int place) {
  return {.menu = menu,
          .place = place,
          .text = 901114,
          .icon = "♛",
          .pause = Pause,
          .press = Opens(EPOPUP_TYPE::PopupRanking)};
}
MenuSpec ToGuild(Menu menu, int place) {
  return {.menu = menu,
          .place = place,
          .text = 901112,
          .icon = "⛨",
          .content = ContentsOpenType::Guild,
          .pause = Pause,
          .press = EnterGuild,
          .marked = GuildNeedsPlayer};
}
MenuSpec ToFriends(Menu menu, int place) {
  return {.menu = menu,
          .place = place,
          .text = 901113,
          .icon = "☺",
          .pause = Pause,
          .press = ShowFriends,
          .marked = FriendsWait,
          .changes = friendChanges};
}
// Used three times: beside the opener in the hub, in the social menu and in the system menu, which
// wraps it to hide it at times. A change here shows in all three.
MenuSpec ToHouse(Menu menu, int place) {
  return {.menu = menu,
          .place = place,
          .text = 901111,
          .icon = "⌂",
          .content = ContentsOpenType::Agit,
          .pause = Pause,
          .press = EnterHouse,
          .marked = HousePays};
}

// The menu ------------------------------------------------------------------------------------------------

namespace {

class SocialMenuUI final : public Component {
 public:
  Link<UIOpenAni> uiOpenAni{this, "uiOpenAni"};              // the panel, hidden most of the time
  Link<Button> closeBtn{this, "closeBtn"};

  // The request isn't awaited. The buttons are brought up to date at once with what is known, and
  // the friends' dot follows through friendChanges when the answer comes.
  void Open() {
    uiOpenAni->SetActive(true);
    Managers::Server().Send(GetFriendInfoReq());             // for the dot on the friends
    for (auto* button : node().GetAllInChildren<MenuButton>()) button->UpdateUI();
  }
  void SetFadeOut() { uiOpenAni->SetActive(false); }

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { SetFadeOut(); });
    // While the panel is hidden this returns false and leaves the key alone. It returns true only
    // when it has closed the panel.
    BackKey::Subscribe(this, [this] {
      if (!uiOpenAni->node().ActiveSelf()) return false;
      SetFadeOut();
      return true;
    });
  }
};

// The button holds no link to the panel but looks for it in the scene. Where there is none, the
// press does nothing.
Task<> OpenMenu(MenuButton&) {
  for (auto* menu : Scene::FindAll<SocialMenuUI>()) menu->Open();
  co_return;
}
// Its dot stands for the buttons inside, which can't be seen while the panel is hidden: guild,
// friends and house. A new mark on one of the rows below has to be added here as well.
const MenuRow opener(
    "IngameSocialBtn", {.menu = Menu::Hub,
                        .place = 65,
                        .text = 944100,
                        .icon = "☺",
                        .press = OpenMenu,
                        .marked = [] { return GuildNeedsPlayer() || FriendsWait() || HousePays(); },
                        .changes = friendChanges});

// Places in the social menu go up by ten, which leaves room between them. AgitJoinBtn is the
// exception: it belongs to the hub, where 66 puts it next to the opener's 65.
const MenuRow rows[] = {
    {"AgitJoinBtn", ToHouse(Menu::Hub, 66)},
    {"socialRankingBtn", ToRankings(Menu::Social, 10)},
    {"socialGuildBtn", ToGuild(Menu::Social, 20)},
    {"socialFriendBtn", ToFriends(Menu::Social, 30)},
    {"socialAgitBtn", ToHouse(Menu::Social, 40)},
    {"socialAgitCollectionBtn",
     {.menu = Menu::Social,
      .place = 50,
      .text = 944101,
      .icon = "❒",
      .content = ContentsOpenType::RankerWar,
      .leadsElsewhere = true,
      .pause = Pause,
      .press = ShowHouseCollection}},
    {"socialEventBtn",
     {.menu = Menu::Social,
      .place = 60,
      .text = 901122,
      .icon = "⚘",
      .pause = Pause,
      .press = Opens<PBEvent>(EPOPUP_TYPE::PopupEvent)}},
};

const Registered<SocialMenuUI> registered("SocialMenuUI");

}  // namespace

// Stands outside the unnamed namespace because the system menu uses it as the press of its party
// button.
Task<> EditParty(MenuButton&) {
  ZKUserInfo::PartySetting();
  co_return;
}
