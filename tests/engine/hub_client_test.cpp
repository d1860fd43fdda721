// The hub client against a server on real sockets. The server does its part once a frame, too.
#include "engine/hub_client.hpp"

#include <gtest/gtest.h>

#include "server/hub_server.hpp"

namespace {

using Strings = std::vector<std::string>;
using engine::HubClient;

// Notes what reaches it and answers by the message's name, so that a test picks replies, silence
// or an exception by what it sends.
struct EchoHub : sample::HubServer {
  Strings heard;
  void Received(Caller& caller, const std::string& message, const std::string& text) override {
    heard.push_back(message + " " + text);
    if (message == "Count") for (int i = 0; i < 3; ++i) caller.Send("Number" + std::to_string(i), Errors(i), nullptr);
    if (message == "Notice") caller.Notice("Notice");
    if (message == "Broken") throw std::runtime_error("as it should");
  }
};

// Server and hub do their part when Frame polls them, just before the client's turn. Members are
// destroyed in reverse order, so the hub goes before the web server, as it does in Shut.
struct HubTest : testing::Test {
  std::unique_ptr<sample::WebServer> web;
  std::unique_ptr<EchoHub> hub;  // its connections live in the web server
  std::unique_ptr<HubClient> client;
  Strings told;
  // Zero lets the system choose. The constructor then keeps the port it got, so a later Open
  // serves the same address and the client can find it again.
  int port = 0;

  HubTest() {
    Open();
    port = web->Port();
    Connect("http");
  }
  void Open() {
    web = std::make_unique<sample::WebServer>(port);
    hub = std::make_unique<EchoHub>();
    web->answer = [](auto& call) {
      return call.path == "/Hub/negotiate" ? sample::HubServer::Negotiate() : sample::WebAnswer{.status = 404};
    };
    web->opened = [this](auto socket, auto&) { hub->Open(socket); };
  }
  void Shut() { hub = nullptr, web = nullptr; }
  void Connect(const std::string& scheme) {
    client = std::make_unique<HubClient>(fmt::format("{}://127.0.0.1:{}/Hub", scheme, port));
    client->connected.Subscribe([this] { told.push_back("connected"); });
    client->reconnecting.Subscribe([this](auto&) { told.push_back("reconnecting"); });
    client->error.Subscribe([this](auto&) { told.push_back("error"); });
    client->closed.Subscribe([this] { told.push_back("closed"); });
    for (auto* name : {"Number0", "Number1", "Number2", "Notice"})
      client->On(name,
                 [this, name](int code, auto& text) { told.push_back(fmt::format("{} {}{}", name, code, text)); });
  }
  // Runs frames until the newest entry is the wanted one, then hands over the list and empties it.
  // After 3000 frames it gives up and returns what there is, which the comparison then shows. An
  // entry that follows the wanted one within the same frame would keep it waiting.
  Strings Until(const char* last, double frame = 0.01) {  // what is told until then
    for (int i = 0; i < 3000 && (told.empty() || told.back() != last); ++i) Frame(frame);
    return std::exchange(told, {});
  }
  void Frame(double seconds = 0.01) {
    if (web) web->Poll(), hub->Poll();
    Loop::Frame(seconds);
  }
};

}  // namespace

TEST_F(HubTest, MessagesComeInTheirOrderAndNeverInsideACall) {
  for (auto* scheme : {"http", "ws"}) {
    Connect(scheme);
    EXPECT_EQ(client->Send("Early")->state, SendResult::Failed);
    client->Start();
    EXPECT_EQ(Until("connected"), Strings{"connected"});
    auto result = client->Send("Count", "\"text\"");
    client->Send("Notice");
    // No frame has run since Send, so neither the result nor a handler may have moved yet.
    EXPECT_EQ(result->state, SendResult::Pending);
    EXPECT_TRUE(told.empty());
    EXPECT_EQ(Until("Notice 0"), (Strings{"Number0 0", "Number1 1", "Number2 2", "Notice 0"})) << scheme;
    EXPECT_EQ(result->state, SendResult::Sent);
    // "Early" is missing here: what fails before Start is not sent later.
    EXPECT_EQ(std::exchange(hub->heard, {}), (Strings{"Count \"text\"", "Notice "}));
  }
}

TEST_F(HubTest, RecordsMayBeSplitAnywhereAndNonsenseIsPassedOver) {
  hub->frameBytes = 3;
  client->Start();
  Until("connected");
  // Half a million nested lists are valid JSON, yet a parser that calls itself for each level
  // could run out of stack.
  hub->Callers()[0]->Write(std::string(500'000, '[') + std::string(500'000, ']') + "\x1e");
  // In turn: broken JSON, a type too large for any integer, a list instead of an object, a call
  // without a target, and a Notice whose arguments cannot be read.
  hub->Callers()[0]->Write(
      "{nonsense\x1e"
      R"({"type": 1e300})"
      "\x1e"
      "[]\x1e"
      R"({"type": 1})"
      "\x1e"
      R"({"type": 1, "target": "Notice", "arguments": ["text"]})"
      "\x1e");
  client->Send("Count");
  auto unreadable = fmt::format("Notice {}", engine::Hub::Unreadable);  // whoever waits for it must hear of it
  EXPECT_EQ(Until("Number2 2"), (Strings{unreadable, "Number0 0", "Number1 1", "Number2 2"}));
}

TEST_F(HubTest, AHandlerThatFailsDoesNotKeepTheNextMessageAway) {
  // Takes the place of the handler from Connect, or "Number0 0" would be told as well.
  client->On("Number0", [](int, auto&) { throw std::runtime_error("as it should"); });
  client->Start();
  Until("connected");
  client->Send("Count");
  EXPECT_EQ(Until("Number2 2"), (Strings{"Number1 1", "Number2 2"}));
}

TEST_F(HubTest, WhatTheHubCannotDoCountsAsFailed) {
  client->Start();
  Until("connected");
  auto broken = client->Send("Broken"), whole = client->Send("Notice");
  Until("Notice 0");
  // The failure may come after the Notice, so it gets up to a hundred more frames.
  for (int i = 0; i < 100 && broken->state != SendResult::Failed; ++i) Frame();
  EXPECT_EQ(broken->state, SendResult::Failed);
  EXPECT_EQ(whole->state, SendResult::Sent);
}

TEST_F(HubTest, ALostConnectionIsWonBackOrGivenUp) {
  // Seconds to wait before each try: the first comes at once, the second after two.
  client->retries = {0, 2};
  client->Start();
  Until("connected");
  hub->CutAll();
  EXPECT_EQ(Until("connected"), (Strings{"reconnecting", "connected"}));
  client->Send("Notice");
  EXPECT_EQ(Until("Notice 0"), Strings{"Notice 0"});  // the handlers are still there

  Shut();
  auto from = Clock::Real();
  EXPECT_EQ(Until("closed"), (Strings{"reconnecting", "error", "closed"}));
  // The second try waits two seconds, so giving up sooner would mean that it was left out.
  EXPECT_GE(Clock::Real() - from, 2);
  EXPECT_FALSE(client->Connected());

  client->Start();  // nobody is there from the start: no retries
  EXPECT_EQ(Until("closed"), (Strings{"error", "closed"}));
  Open();
  client->Start();
  EXPECT_EQ(Until("connected"), Strings{"connected"});
}

TEST_F(HubTest, SilenceCountsAsLossButPingsDoNot) {
  client->serverTimeout = 40;
  client->Start();
  Until("connected");
  // A hundred seconds pass, more than twice the timeout, so only pings can have kept the
  // connection.
  for (int i = 0; i < 100; ++i) Frame(1);
  EXPECT_TRUE(client->Connected());
  hub->delay = 1e9;
  // No retries were set, so the loss leads straight to the end, without "reconnecting".
  EXPECT_EQ(Until("closed", 1), (Strings{"error", "closed"}));
}

TEST_F(HubTest, AWantedCloseSendsWhatWaitsAndTellsNobody) {
  // Retries are on, to prove that a wanted close does not set them off.
  client->retries = HubClient::DefaultRetries;
  client->Start();
  Until("connected");
  // A megabyte is unlikely to leave in one go, so some of it should still wait when Close is
  // called.
  client->Send("Last", std::string(1 << 20, 'x'));
  client->Close();
  EXPECT_FALSE(client->Connected());
  auto closed = client->Closed();
  for (int i = 0; i < 1000 && !closed.Done(); ++i) Frame();
  EXPECT_TRUE(closed.Done());
  EXPECT_EQ(hub->heard.size(), 1u);
  for (int i = 0; i < 10; ++i) Frame(1);
  EXPECT_EQ(told, Strings{});
}

TEST_F(HubTest, WhatIsNoHubIsRefused) {
  auto here = fmt::format("http://127.0.0.1:{}", port);
  web->answer = [&](auto& call) {
    // Circle sends the client back to where it came from, so it must stop following at some point.
    // The others offer no address that could be used.
    std::map<std::string, std::string> offers{{"/Text/negotiate", "hello"},
                                              {"/List/negotiate", "[]"},
                                              {"/Null/negotiate", R"({"url": null})"},
                                              {"/Error/negotiate", R"({"error": "full"})"},
                                              {"/Circle/negotiate", R"({"url": ")" + here + R"(/Circle"})"}};
    auto offer = offers.find(call.path);
    return offer == offers.end() ? sample::WebAnswer{.status = 404} : sample::WebAnswer{.body = offer->second};
  };
  for (auto address :
       {here + "/Other", here + "/Text", here + "/List", here + "/Null", here + "/Error", here + "/Circle",
        std::string("ftp://127.0.0.1/Hub"), std::string("https://[::1]:1"), std::string()}) {
    HubClient other(address);
    int closed = 0;
    other.closed.Subscribe([&] { ++closed; });
    other.Start();
    for (int i = 0; i < 1000 && !closed; ++i) Frame();
    EXPECT_EQ(closed, 1) << address;
  }
}
