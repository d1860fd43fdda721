// From the sign-in scene into the game and back.
#include "../state/make.hpp"
#include "../world.hpp"
#include "core/option.hpp"
#include "core/patch/asset_path.hpp"
#include "core/scene/failure_panel.hpp"
#include "core/service_info.hpp"
#include "model/popups/hub.hpp"
#include "net/auth/auth_manager.hpp"
#include "net/chat/chat_server_manager.hpp"
#include "net/game/game_server_manager.hpp"
#include "scenes/auth/auth_scene.hpp"
#include "scenes/auth/channels.hpp"
#include "scenes/boot/notices.hpp"
#include "state/user_info.hpp"
#include "ui/popup/popup_stack.hpp"

using Define::EPOPUP_TYPE;
using Defines::AuthType;

namespace {

// Keeps the world, the current sign-in scene and the names of the requests that reached the game
// server, in their order. StartGame has to come first, because it fills `scene`; after a sign-out
// the handle must be fetched again before it is used.
struct SignIn : testing::Test {
  World world{Content::Downloaded};
  Handle<AuthSceneInit> scene;
  std::vector<std::string> asked;

  SignIn() {
    world.server.game.asked.Subscribe([this](auto& name, auto&) { asked.push_back(name); });
    world.server.service = [](AGameService& service) {
      // The second channel is recommended instead of the first, which is why a new guest lands in
      // server group 2. A test that assigns its own service function replaces this one, and the
      // recommendation with it.
      service.serviceChannels[1]->recomChannel = true, service.serviceChannels[0]->recomChannel = false;
    };
  }

  void StartGame() {  // up to the sign-in scene
    // Both consents count as given already, so no terms have to be clicked away before the sign-in
    // scene.
    for (auto* done : {"HLV_TERM_CHECK", "HLV_PUSH_TERM_CHECK_NEW"}) Prefs::SetInt(done, 1);
    world.application->Boot();
    Happens([] {
      // The click is part of the wait because the notice need not appear: a start without it gets
      // through just as well.
      if (auto* notice = Scene::FindFirst<PopupOptionalDownload>()) notice->confirmBtn->Click();
      return Scene::Active().name == "AuthScene";
    });
    ASSERT_TRUE(scene = Seen<AuthSceneInit>());
  }
  void ChooseGuest() {
    ASSERT_TRUE(Happens([&] { return scene->socialLoginUI->node().Active(); }));
    Loop::Frames(2, 0.05);
    scene->socialLoginUI->listSignInUI[0]->signInBtn->Click();
    scene->socialLoginUI->consentBtn->Click();
  }
  bool CanStart() { return Happens([&] { return scene->touchToStart->node().Active(); }); }
  // True if the button is gone as soon as the click returns, with no frame in between. CanStart
  // afterwards waits for it to come back, which is how the tests see that another try is offered.
  bool Touch() {
    scene->touchToStart->Click();
    return !scene->touchToStart->node().Active();
  }
  PopupBase* Opened(EPOPUP_TYPE type) {
    auto& popups = Managers::Get<PopupStack>();
    Happens([&] { return popups.IsPopupActive(type); });
    Loop::Frames(2, 0.05);
    return popups.GetActivePopupBox(type);
  }
  // Waits for the scene change to begin and then for it to end. Waiting for the end alone could
  // succeed at once, before the change has started.
  bool EntersGame() {
    return Happens([] { return Managers::Scene().MoveScene(); }) &&
           Happens([] { return !Managers::Scene().MoveScene(); });
  }
};

}  // namespace

TEST_F(SignIn, AGuestEntersTheGameAndComesBackWithTheSameAccount) {
  StartGame();
  ChooseGuest();
  ASSERT_TRUE(CanStart());
  EXPECT_EQ(Channels::InputServerGroup(), 2);  // the recommended one
  EXPECT_FALSE(scene->socialLoginUI->node().Active());
  EXPECT_TRUE(Touch());
  ASSERT_TRUE(EntersGame());
  EXPECT_EQ(ZKUserInfo::my.accountInfo->Channel, 2);
  EXPECT_TRUE(Happens([] { return Managers::Chat().IsConectedChatServer(); }));
  world.server.chat.Say(Defines::ChatType::System, "Welcome");
  EXPECT_TRUE(Happens([] { return !ZKUserInfo::my.systenCustomChatList.empty(); }));
  auto guest = Managers::Auth().SignInData()->UserID;
  auto name = ZKUserInfo::my.accountInfo->NickName;

  world.Restart();
  // A wrong group is remembered on purpose: the start has to replace 1 with 2, the group in which
  // the account lies.
  Channels::SetInputServerGroup(1);
  StartGame();
  ASSERT_TRUE(CanStart());  // nothing is asked
  EXPECT_EQ(Managers::Auth().SignInData()->UserID, guest);
  EXPECT_EQ(Channels::InputServerGroup(), 2);  // where the account is
  EXPECT_EQ(scene->nickName->text, name.str());
}

TEST_F(SignIn, LeavingTheAccountLeadsBackToTheChoiceOfAProvider) {
  StartGame();
  ChooseGuest();
  ASSERT_TRUE(CanStart() && Touch() && EntersGame());
  auto guest = Managers::Auth().SignInData()->UserID;
  Managers::Auth().SignOut();
  ASSERT_TRUE(Reaches("AuthScene"));
  scene = Seen<AuthSceneInit>();
  EXPECT_FALSE(Managers::ChatServer().isConnect || Managers::GameServer().isConnect);
  ChooseGuest();
  ASSERT_TRUE(CanStart());
  // The guest who was left is not taken up again; choosing the same provider makes a new identity.
  EXPECT_NE(Managers::Auth().SignInData()->UserID, guest);
  EXPECT_EQ(scene->nickName->node().Active(), false);

  Prefs::SetInt("HLV_LOCAL_LANGUAGE_OPTION", int(Defines::SystemLanguage::French));
  Managers::Option().InitGamePlayOptionData();  // the next start: the options were forgotten, not his language
  EXPECT_EQ(Managers::ServiceInfo().Language(), Defines::SystemLanguage::French);
}

TEST_F(SignIn, WithoutTheSignInSceneThePlayerMayTryAgain) {
  StartGame();
  ChooseGuest();
  ASSERT_TRUE(CanStart() && Touch() && EntersGame());
  // The bundle has to vanish from the disk as well as from the server, since a copy that is still
  // there would not need to be fetched.
  fs::remove(ZKAssetPath::downloadTargetAssetBundle() / "scenes/auth/root");
  world.server.sent = [](auto& call, auto& answer) {
    if (call.path == "/linux/scenes/auth/root") answer = {.status = 404};
  };
  Managers::Auth().SignOut();
  Node* panel = nullptr;
  ASSERT_TRUE(Happens([&] { return panel = Scene::Persistent().root().Child("FailurePanel"); }));
  // Has to come before the click, or the second try would get the 404 again.
  world.server.sent = {};
  panel->Find("Try again")->Get<Button>()->Click();
  EXPECT_TRUE(Reaches("AuthScene"));
}

TEST_F(SignIn, ARefusalOrALostConnectionLetsThePlayerTryAgain) {
  auto& game = world.server.game;
  StartGame();
  game.refuse["CheckChannelAccountAllReq"] = Errors::E_SendSignUser_ConnectedUser;
  ChooseGuest();
  ASSERT_TRUE(CanStart());  // as somebody without accounts

  // Two failures follow each other: first the sign-in is refused, then it stays unanswered until
  // the connection is cut. After both the start button has to come back.
  game.refuse["SignUserReq"] = Errors::E_SendSignUser_ConnectedUser;
  EXPECT_TRUE(Touch());
  EXPECT_TRUE(CanStart());
  game.refuse.clear();
  game.ignore = {"SignUserReq"};
  Loop::Frames(60, 0.1);
  // Emptied so that the next entry can only come from the new touch. The cut below must not happen
  // before that request is under way.
  asked.clear();
  EXPECT_TRUE(Touch());
  ASSERT_TRUE(Happens([&] { return !asked.empty(); }));
  game.CutAll();
  EXPECT_TRUE(CanStart());
  // The start button says nothing about the connection, so its return is awaited separately before
  // the last try.
  ASSERT_TRUE(Happens([] { return Managers::GameServer().IsConnectGameServer(); }));
  game.ignore.clear();
  Loop::Frames(60, 0.1);
  EXPECT_TRUE(Touch());
  EXPECT_TRUE(EntersGame());
}

TEST_F(SignIn, ARefusalThatEndsTheGameOffersNoOtherTry) {
  StartGame();
  ChooseGuest();
  ASSERT_TRUE(CanStart());
  world.server.game.refuse["SignUserReq"] = Errors::E_SendSignUser_Update;
  EXPECT_TRUE(Touch());
  EXPECT_TRUE(Happens([] { return Managers::Popup().IsShowPopup(); }));
  // Two seconds of frames (20 times 0.1) give the button time to come back wrongly; a check right
  // after the popup would prove little.
  Loop::Frames(20, 0.1);
  EXPECT_FALSE(scene->touchToStart->node().Active());
}

TEST_F(SignIn, ALostConnectionAsksForTheAccountsAgain) {
  auto& game = world.server.game;
  StartGame();
  // An ignored request is still noted in `asked`, only its answer is held back. So the test can
  // cut the connection at a moment when the request is surely open.
  game.ignore = {"CheckChannelAccountAllReq"};
  ChooseGuest();
  ASSERT_TRUE(Happens([&] { return !asked.empty(); }));
  game.ignore.clear();
  game.CutAll();
  EXPECT_TRUE(CanStart());
  // The same request twice and nothing else: it is repeated on the new connection, and no sign-in
  // follows until the player touches the screen.
  EXPECT_EQ(asked, (std::vector<std::string>{"CheckChannelAccountAllReq", "CheckChannelAccountAllReq"}));
}

TEST_F(SignIn, AFailedSignInCanBeRepeated) {
  // A saved provider makes the start sign in without asking. The device has no Google account yet,
  // so this attempt fails before anything reaches the game server.
  Managers::Auth().SaveAuthType(AuthType::GoogleAuth);
  StartGame();
  ASSERT_TRUE(CanStart());
  EXPECT_TRUE(asked.empty() && scene->socialLoginBtn->node().Active());
  App().googleAccount = "me";
  // With nobody signed in, the touch repeats the sign-in instead of entering the game, and so the
  // start button is expected again afterwards.
  EXPECT_TRUE(Touch());
  ASSERT_TRUE(CanStart());
  EXPECT_TRUE(!asked.empty() && !scene->socialLoginBtn->node().Active());
}

TEST_F(SignIn, ABlockedAccountIsToldSoAndStaysOutside) {
  Managers::Auth().SaveAuthType(AuthType::GoogleAuth);
  App().googleAccount = "me";
  StartGame();
  ASSERT_TRUE(CanStart());
  auto& me = *Managers::Auth().SignInData();
  // The block list takes the id of a player, and there is none before the first entry. So one is
  // added by hand under the identity that has just signed in.
  auto& player = world.server.game.players.Add(me.AuthType, me.UserID, Channels::InputServerGroup());
  world.server.game.blocked = {player.Id()};
  Touch();
  EXPECT_TRUE(Happens([] { return Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupBlockConfirm); }));
  EXPECT_FALSE(ZKUserInfo::my.accountInfo);
}

TEST_F(SignIn, NobodySignsInDuringMaintenance) {
  // Takes the place of the function set in the constructor. The maintenance reaches from an hour
  // ago to an hour ahead, so the present lies well inside it.
  world.server.service = [](AGameService& service) {
    service.serviceState->ServiceState = Defines::ServiceStateType::Maintenance;
    service.serviceState->StartMaintenance = Clock::Utc() + TimeSpan::Hours(-1);
    service.serviceState->EndMaintenance = Clock::Utc() + TimeSpan::Hours(1);
  };
  StartGame();
  EXPECT_TRUE(Happens([&] { return scene->closeNoticeUI->node().Active(); }));
  EXPECT_FALSE(scene->menuBtnParent->node().Active());
}

TEST_F(SignIn, APlayerChoosesTheChannel) {
  // This id belongs to the Google account "me" of the next line, so the sign-in finds an existing
  // account in group 2 and shows its details.
  world.server.players.Add(AuthType::GoogleAuth, "account-me", 2);
  App().googleAccount = "me";
  Managers::Auth().SaveAuthType(AuthType::GoogleAuth);
  StartGame();
  ASSERT_TRUE(CanStart());
  ASSERT_EQ(Channels::InputServerGroup(), 2);
  EXPECT_TRUE(scene->channelInfoObj->Active());

  // Gives back the group that holds once the popup has closed. Both ways press the same channel
  // first, so cancelling shows that the press alone changes nothing: 2 stays 2, and only the
  // confirmed choice turns it into 1.
  auto choose = [&](bool confirm) {
    Loop::Frames(40, 0.1);
    scene->selectServer->Click();
    auto* popup = Opened(EPOPUP_TYPE::PopupSelectServer);
    popup->node().Find("Content")->ChildAt(1).Get<Button>()->Click();  // after the original
    popup->node().Find(confirm ? "OkBtn" : "CancelBtn")->Get<Button>()->Click();
    Happens([] { return !Managers::Popup().IsShowPopup(); });
    return Channels::InputServerGroup();
  };
  EXPECT_EQ(choose(false), 2);
  EXPECT_EQ(choose(true), 1);
  EXPECT_EQ(scene->serverNameTxt->text()->text, "Aurora");
  EXPECT_FALSE(scene->channelInfoObj->Active());  // no account there

  Channels::SetInputServerGroup(-1);  // then one has to be confirmed
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupSelectServer, New<PBSelectServer>());
  auto* popup = Opened(EPOPUP_TYPE::PopupSelectServer);
  EXPECT_FALSE(popup->node().Find("CancelBtn")->Active());
  // The back button must not offer a way round the missing cancel button: the popup stays until a
  // channel is confirmed.
  popup->PressBackButton();
  EXPECT_FALSE(popup->Closing());
}

TEST_F(SignIn, AnAccountIsDeletedWithItsNickname) {
  StartGame();
  ChooseGuest();
  ASSERT_TRUE(CanStart() && Touch() && EntersGame());
  asked.clear();
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupWithdrawal);
  auto& popup = Opened(EPOPUP_TYPE::PopupWithdrawal)->node();
  auto press = [&](const char* button) { popup.Find(button)->Get<Button>()->Click(); };
  press("okBtn");
  auto& name = *popup.Find("nickName")->Get<InputField>();
  name.text = "x";
  press("ConfirmBtn");
  // The name that was typed does not match the nickname, so the deletion must not have been sent.
  EXPECT_EQ(std::ranges::count(asked, "WidthDrawUserUIDReq"), 0);
  name.text = "HLV#1";
  // Pressed twice on purpose; the count at the end shows that the second press sends no second
  // request.
  press("ConfirmBtn");
  press("ConfirmBtn");
  // Closing the popup while the request is open must not stop what follows the answer: the
  // sign-out and the way back to the sign-in scene.
  Managers::Get<PopupStack>().CloseAllPopupBox();  // the answer comes later
  EXPECT_TRUE(Reaches("AuthScene"));
  EXPECT_FALSE(Managers::Auth().SignedIn());
  EXPECT_EQ(std::ranges::count(asked, "WidthDrawUserUIDReq"), 1);
}

TEST_F(SignIn, AnAccountWhoseDeletionWasNotAnsweredIsNotMadeAnewAtTheNextStart) {
  StartGame();
  ChooseGuest();
  ASSERT_TRUE(CanStart() && Touch() && EntersGame());
  // Stands for a deletion that was sent but not answered. The client is marked by hand, and the
  // player is removed on the server below, as if the request had been carried out there.
  Managers::GameServer().withdraws = true;
  world.Restart();
  auto& players = world.server.game.players;
  players.Remove(players.All()[0]->owner);
  asked.clear();
  StartGame();
  EXPECT_TRUE(Happens([&] { return scene->socialLoginUI->node().Active(); }));
  // The saved guest must not sign in by himself, because that would create the deleted account
  // again. He gets the choice of a provider instead.
  EXPECT_EQ(std::ranges::count(asked, "SignUserReq"), 0);
  ChooseGuest();                           // he wants a new one
  EXPECT_TRUE(CanStart() && Touch() && EntersGame());
}

TEST_F(SignIn, ANewPlayerIsLedIntoTheStory) {
  StartGame();
  // Replaced after StartGame, because the tables are loaded on the way to the sign-in scene. The
  // single event gives a new player a story to be led into.
  Tables().SubScenarioEventInfo.Replace(
      List{Make<SubScenarioEventInfo>([](auto& event) { event.Stage = event.EventID = 1; })});
  // The refusal holds the player in the sign-in scene after the last request, where the order of
  // the requests can be examined.
  world.server.game.refuse["StartStoryReq"] = Errors::E_SendSignUser_ConnectedUser;
  ChooseGuest();
  ASSERT_TRUE(CanStart() && Touch());
  EXPECT_TRUE(Happens([&] { return std::ranges::count(asked, "StartStoryReq") == 1; }));
  // StartStoryReq is the last entry, so the one before it shows that the training is started
  // first.
  EXPECT_EQ(asked[asked.size() - 2], "StartAFKTraningReq");
  EXPECT_TRUE(CanStart());  // refused: once more
  EXPECT_FALSE(Managers::Scene().MoveScene());
}

TEST_F(SignIn, WithoutAServerThePlayerMayTryAgain) {
  std::string address;
  world.server.service = [&](AGameService& service) {
    // Puts in a host that is not meant to answer and keeps the real one for later.
    address = std::exchange(service.serviceGameServer->HostName, "http://127.0.0.1:9/nobody");
  };
  StartGame();
  ChooseGuest();
  ASSERT_TRUE(Happens(FailurePanel::Asks));
  // Mended in the copy that the client holds: if the service information were fetched again, the
  // function above would put the dead host back in.
  Managers::ServiceInfo().service->serviceGameServer->HostName = address;
  EXPECT_TRUE(Decide("Try again"));
  EXPECT_TRUE(CanStart());
}
