/*
 * Checks that RequestGuard lets one request out at a time and keeps its button closed until the
 * answer, and that CoolDown refuses until its time has passed. The fixture's server records what
 * is sent and its popups what is told.
 */
#include "core/request_guard.hpp"

#include "../state/recorders.hpp"
#include "core/cool_down.hpp"

struct Actions : PlayerTest {};

TEST_F(Actions, WaitForTheirAnswer) {
  struct Screen : Component {
    Link<Button> buyBtn{this, "buyBtn"};
    RequestGuard asked{buyBtn};
    std::vector<Errors> answers;
    Task<> Buy() { answers.push_back(co_await asked.Send(PostListReq())); }
  };
  auto& screen = Scene::Active().AddRoot("screen").Add<Screen>();
  auto& button = screen.node().AddChild("buyBtn").Add<Button>();
  screen.buyBtn.Set(&button);
  screen.Run(screen.Buy());
  screen.Run(screen.Buy());
  button.interactable = true;  // as a redraw does
  Loop::Frames(3);
  EXPECT_EQ(server.sent, Strings{"PostListReq"});
  EXPECT_FALSE(button.IsInteractable());

  server.replies[EPGameServer::PostListAck] = false;  // a refusal opens it as well
  Loop::Frames(3);
  EXPECT_TRUE(button.IsInteractable() && !screen.asked.Waiting());
  // Both calls of Buy came to an end, though only one request went out.
  EXPECT_EQ(screen.answers.size(), 2u);
  // Nothing waits for this one, yet it is counted at once: it is sent inside the call.
  screen.asked.Send(PostListReq());
  EXPECT_EQ(server.sent.size(), 2u);
}

TEST_F(Actions, TellHowLongTheyRest) {
  CoolDown rest;
  EXPECT_TRUE(rest.Ready());
  rest.Start(5);
  Clock::SetUtc(now + TimeSpan::Seconds(0.3));
  EXPECT_FALSE(rest.Ready());
  // Only the refusal gives a notice; the Ready() before Start gave none.
  EXPECT_EQ(popups.notices, Strings{"417152 {0}"});
  Clock::SetUtc(now + TimeSpan::Seconds(5));
  EXPECT_TRUE(rest.Ready());
}
