/*
 * Runs the sign-in client against a real web server and hub on this machine, all on one thread.
 * Nothing moves by itself: passes polls the servers and advances the client's loop in turn until a
 * condition holds. The end checks that a question still open when the server goes away is answered
 * with a failure.
 */
#include "net/auth/sign_server.hpp"

#include <gtest/gtest.h>

#include "engine/base64.hpp"
#include "model/codec.hpp"
#include "server/hub_server.hpp"

namespace {

// It knows one account, and blocks nobody.
struct SignHub : sample::HubServer {
  void Received(Caller&, const std::string&, const std::string&) override {}
  std::string Result(const std::string& method, const std::string& packet) override {
    if (method != "GetChannelAccountList") return "null";
    auto ask = Decode<PGetChannelAccountList>(FromBase64(packet).value_or(""));
    return ask->keyAes12 == "mine" ? R"([{"UserUID": 7, "Channel": 2}])" : "[]";
  }
};

}  // namespace

TEST(SignServer, AnswersWhoAsksAndLeavesNobodyWaiting) {
  // Port 0 lets the system pick a free one, which the client's address then takes from Port().
  auto web = std::make_unique<sample::WebServer>(0);
  auto hub = std::make_unique<SignHub>();
  web->answer = [](auto&) { return sample::HubServer::Negotiate(); };
  web->opened = [&](auto socket, auto&) { hub->Open(socket); };
  engine::HubClient client(fmt::format("http://127.0.0.1:{}/Hub", web->Port()));
  // Gives up after 3000 rounds, so a lost answer fails the test instead of hanging it. The servers
  // are skipped once they have been taken down.
  auto passes = [&](auto what) {
    for (int i = 0; i < 3000 && !what(); ++i) {
      if (web) web->Poll(), hub->Poll();
      Loop::Frame(0.01);
    }
    return what();
  };
  client.Start();
  ASSERT_TRUE(passes([&] { return client.Connected(); }));

  std::vector<std::size_t> found;
  auto look = [&](std::string key) -> Task<> {
    auto accounts = co_await SignServerHubClient::GetChannelAccountList(client, Defines::AuthType::GuestAuth, key);
    found.push_back(accounts.size());
  };
  // Both questions are open at the same time, and each must get its own answer: one account for
  // the known key, none for the other.
  auto mine = look("mine"), other = look("another");
  ASSERT_TRUE(passes([&] { return found.size() == 2; }));
  EXPECT_EQ(found, (std::vector<std::size_t>{1, 0}));

  bool over = false;
  // over turns true only if LoginSuccess comes back with false; while it still waits, nothing
  // changes.
  auto block = [&]() -> Task<> { over = !co_await SignServerHubClient::LoginSuccess(client, New<UserInfo>()); };
  auto lost = block();
  hub = nullptr, web = nullptr;              // before it has answered
  EXPECT_TRUE(passes([&] { return over; }));
}
