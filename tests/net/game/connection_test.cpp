// The connection to the game server against the sample server.
#include <gtest/gtest.h>

#include "../../state/recorders.hpp"
#include "core/scene/failure_panel.hpp"
#include "core/service_info.hpp"
#include "net/game/game_server_manager.hpp"
#include "server/server.hpp"

using Define::EPOPUP_TYPE;

namespace {

// Runs a real GameServerManager against a SampleServer, with a guest signed in before the test
// body starts. `file` has to be declared before `identity`, whose initializer reads it.
struct Connection : PlayerTest {
  fs::path file = fs::temp_directory_path() / Random::NewGuid();
  sample::SampleServer sample;
  ServiceInfoManager service;
  LocalIdentityService identity{file};
  AuthManager auth;
  GameServerManager manager;
  Strings asked;             // requests that reached the server
  std::vector<bool> again;   // how signing in again went

  // The one manager is registered under both GameConnection and GameServerManager, so code that
  // asks for either reaches the same object.
  Connection() {
    Managers::Set<ServiceInfoManager>(&service);
    Managers::Set<IdentityService>(&identity);
    Managers::Set<AuthManager>(&auth);
    Managers::Set<GameConnection>(&manager);
    Managers::Set<GameServerManager>(&manager);
    service.service = New<AGameService>();
    service.service->serviceInfo = New<ServiceInfo>();
    service.service->serviceGameServer = New<ServiceGameServer>();
    service.service->serviceGameServer->HostName = sample.Address("GameServer");
    auth.Init();
    auth.SignIn(Defines::AuthType::GuestAuth);
    sample.game.asked.Subscribe([this](auto& name, auto&) { asked.push_back(name); });
    manager.OnReConnectComplete.Subscribe([this](bool success) { again.push_back(success); });
  }
  ~Connection() override { fs::remove(file); }

  // Drives the loop for at most 5000 frames of 0.01, which is 50 seconds of loop time. The
  // condition is asked once more after the loop, so asking it must not change anything.
  void Until(const std::function<bool()>& met) {
    for (int i = 0; i < 5000 && !met(); ++i) Loop::Frame(0.01);
    ASSERT_TRUE(met());
  }
  void Connect() {
    manager.Init();
    Until([&] { return manager.isConnect; });
  }
  // Clearing `asked` once a request has arrived lets the tests count only what they cause
  // afterwards.
  void SignIn() {
    manager.Login(*auth.SignInData());
    Until([&] { return !asked.empty(); });
    asked.clear();
  }
  int Count(EPOPUP_TYPE type) { return int(std::ranges::count(popups.shown, type, &RecordedPopups::Shown::type)); }
};

}  // namespace

TEST_F(Connection, ADropEndsTheWaitsAndSignsThePlayerInAgain) {
  Connect();
  SignIn();
  // An ignored request gets no answer, so its wait is still open when the connection is cut.
  sample.game.ignore.insert("PostListReq");
  auto answer = manager.Ask(PostListReq());
  Until([&] { return !asked.empty(); });
  EXPECT_TRUE(manager.IsConnected());
  asked.clear();

  sample.game.CutAll();
  // The cut is noticed only while frames run; either flag shows that the manager has begun to
  // recover.
  Until([&] { return manager.Server()->bTryConnectGameServer || manager.bTryReLogin; });
  EXPECT_FALSE(manager.IsConnected());
  Until([&] { return !again.empty(); });
  // The wait ends without an answer instead of being carried over to the new connection.
  EXPECT_TRUE(answer.Over() && !answer.Result().came);
  EXPECT_TRUE(manager.IsConnected());
  EXPECT_EQ(asked[0], "SignUserReq");
  EXPECT_EQ(Count(EPOPUP_TYPE::PopupReconnectServer), 1);
}

// He won't be answered any more.
TEST_F(Connection, WhomTheServerHasForgottenSignsInAgain) {
  Connect();
  SignIn();
  sample.game.ignore.insert("PostListReq");
  auto answer = manager.Ask(PostListReq());
  Until([&] { return !asked.empty(); });
  // Nothing is cut here: the notice alone has to end the open wait and start the new sign-in.
  sample.game.Notice("CheckSignInNotice");
  Until([&] { return !again.empty(); });
  EXPECT_TRUE(again[0]);
  EXPECT_TRUE(answer.Over() && !answer.Result().came);
}

TEST_F(Connection, WhatTheServerCannotHandleIsNotAskedForEver) {
  Connect();
  SignIn();
  // A request built by hand: a name the server doesn't know, no packet, and PostListAck as the
  // answer to wait for. Despite the function's name the wait has to end, with E_Client_Unknown.
  auto answer = AskUntilAnswered({"UnheardOfReq", nullptr, int(EPGameServer::PostListAck)});
  Until([&] { return answer.Over(); });
  EXPECT_TRUE(manager.IsConnected());
  EXPECT_EQ(answer.Result().error, Errors::E_Client_Unknown);
}

TEST_F(Connection, SomeAnswersHaveAnotherNameThanTheirQuestion) {
  Connect();
  SignIn();
  // Two of these are the same request with different page types, since the arguments can matter
  // for the answer as well. `came` is true only if the manager recognised the answer as belonging
  // to the question.
  for (const RequestData& request : std::initializer_list<RequestData>{
           GetRangkingReq(Defines::RankPageType::Level, Defines::RankPageChannelType::MyChannel),
           GetRangkingReq(Defines::RankPageType::GuildLevel, Defines::RankPageChannelType::All),
           GetWorldRankerArenaDataReq(Defines::WorldRankArenaTier::Tier2)}) {
    SCOPED_TRACE(request.message);
    auto answer = manager.Ask(request);
    Until([&] { return answer.Over(); });
    EXPECT_TRUE(answer.Result().came);
  }
}

TEST_F(Connection, ADropWhileSigningInAgainStartsItOver) {
  Connect();
  SignIn();
  // With the sign-in ignored, the second cut is certain to fall into an attempt that is still
  // running.
  sample.game.ignore.insert("SignUserReq");
  sample.game.CutAll();
  Until([&] { return asked.size() == 1; });
  sample.game.CutAll();
  // `asked` isn't cleared in between, so two entries mean one sign-in for each cut.
  Until([&] { return asked.size() == 2; });
  EXPECT_EQ(again, std::vector{false});  // the first
  EXPECT_FALSE(manager.IsConnected());
  manager.TryReLogin();                  // it runs already
  // Twenty more frames give a third sign-in time to show up, if TryReLogin had started one.
  Loop::Frames(20, 0.01);
  EXPECT_EQ(asked.size(), 2u);
}

// The connection drops while a withdrawal is under way. If the account still exists, the player
// signs in again; if it is gone, he is told so, and no SignUserReq may go out, because that would
// create a new account.
TEST_F(Connection, ADeletedAccountIsNotMadeAnewWhenOnlyTheAnswerWasLost) {
  for (bool deleted : {false, true}) {
    Connect();
    SignIn();
    int told = 0;
    manager.Events().OnWidthDrawUserUIDAck.Subscribe([&](auto) { ++told; });
    manager.withdraws = true;
    if (deleted) sample.game.players.Remove(sample.game.players.All()[0]->owner);
    sample.game.refuse["CheckChannelAccountAllReq"] = Errors(9);  // which tells nothing
    sample.game.CutAll();
    // A second check after the first refusal shows that the manager keeps asking instead of taking
    // the refusal for an answer.
    Until([&] { return std::ranges::count(asked, "CheckChannelAccountAllReq") == 2; });
    sample.game.refuse.clear();
    Until([&] { return told || !again.empty(); });
    EXPECT_EQ(told, deleted);
    // The bool serves as the expected count: one sign-in if the account remains, none if it was
    // deleted.
    EXPECT_EQ(std::ranges::count(asked, "SignUserReq"), !deleted);
    again.clear();
    // Closing resets `isConnect`, so the next round's Connect waits for a new connection. It also
    // drops the subscriber that refers to this round's `told`.
    manager.StartClose();
  }
}

TEST_F(Connection, WhoSignedInElsewhereStaysOut) {
  Connect();
  SignIn();
  manager.bDuplication = true;
  sample.game.CutAll();
  Until([&] { return manager.Server()->bTryConnectGameServer; });
  // The connection itself does come back; what must not follow is a sign-in, and the frames below
  // leave time for one.
  Until([&] { return manager.IsConnected(); });
  Loop::Frames(20, 0.01);
  EXPECT_TRUE(asked.empty() && again.empty());
}

TEST_F(Connection, WithoutAServerThePlayerDecides) {
  auto address = service.service->serviceGameServer->HostName;
  service.service->serviceGameServer->HostName = "http://127.0.0.1:1/GameServer";
  manager.Init();
  Until(FailurePanel::Asks);
  EXPECT_FALSE(manager.isConnect);
  // The address is put right before the click, because trying again reads it anew.
  service.service->serviceGameServer->HostName = address;
  Scene::Persistent().root().Find("Try again")->Get<Button>()->Click();
  Until([&] { return manager.isConnect; });

  service.service->serviceGameServer->HostName = "";
  manager.StartClose();
  manager.Init();
  EXPECT_EQ(popups.Last<PBConfirm>().strDescID, 23884);
}

// It doesn't want him back on this line.
TEST_F(Connection, WhomTheServerSendsAwayIsToldAndAskedAsLongAsItHelps) {
  Connect();
  // Writes the message straight to the first caller, ended by the byte 0x1e, and runs the loop
  // until the player is asked what to do.
  auto isSentAway = [&] {
    sample.game.Callers()[0]->Write("{\"type\":7}\x1e");
    Until(FailurePanel::Asks);
  };
  isSentAway();
  EXPECT_EQ(Count(EPOPUP_TYPE::PopupReconnectServer), 1);
  EXPECT_FALSE(manager.IsConnected());
  manager.Init();  // somebody else tries it already
  Until([&] { return manager.isConnect; });
  // The question disappears as soon as a connection stands, even if the player never answered it.
  EXPECT_FALSE(FailurePanel::Asks());

  isSentAway();
  manager.StartClose();
  // Closing takes the question away too, but only once a frame has run.
  Loop::Frame(0.01);
  EXPECT_FALSE(FailurePanel::Asks());
}

TEST_F(Connection, ClosingEndsTheWaitsAndTellsNobody) {
  Connect();
  // No frame runs between asking and closing, so the answer can't have come in yet.
  auto answer = manager.Ask(PostListReq());
  bool heard = false;
  manager.Events().OnSetPartyAck.Subscribe([&](auto&) { heard = true; });
  manager.StartClose();
  EXPECT_FALSE(manager.isConnect || manager.IsConnected());
  EXPECT_TRUE(answer.Over() && !answer.Result().came);
  EXPECT_TRUE(manager.Ask(PostListReq()).Over());  // nor does anybody wait for what can't be sent
  Loop::Frames(20, 0.01);
  EXPECT_TRUE(popups.shown.empty());
  Connect();
  // Fired by hand on the new connection, the event must not reach a subscriber from before the
  // closing.
  manager.Events().OnSetPartyAck.Fire(nullptr);
  EXPECT_FALSE(heard);
}
