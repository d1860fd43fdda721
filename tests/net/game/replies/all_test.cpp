/*
 * Feeds the messages that Trace lists into the reply handlers, with an empty packet, and collects
 * the errors they log or throw. FeedAll serves both tests: after the test's own check it runs
 * three frames and a waiting confirmation, so that later steps are exercised too. One Trace serves
 * the whole run, so what a message leaves behind meets the next.
 */
#include "../trace.hpp"

namespace {

// What a handler throws when it needs what the packet didn't bring, or when nobody ever asks for the message.
bool IsExpected(std::string_view failure) {
  return failure.find(Absent().what()) != failure.npos || failure.find("has no handler") != failure.npos;
}

struct Failures {
  std::vector<std::string> unexpected;
  std::string message;
  void Add(std::string_view failure) {
    if (!IsExpected(failure)) unexpected.push_back(message + ": " + std::string(failure));
  }
};

// Feeds every message, and lets run what it starts.
template <class Check>
void FeedAll(Errors error, Check check) {
  auto failures = std::make_shared<Failures>();
  Trace trace;
  WatchLog([failures](LogLevel level, std::string_view text) { if (level == LogLevel::Error) failures->Add(text); });
  for (auto& message : trace.Messages()) {
    failures->message = message;
    Trace::Steps steps;
    try { steps = trace.Feed(message, "{}", error); }
    catch (const std::exception& failure) {
      failures->Add(failure.what());
      steps = trace.Take();
    }
    check(trace, message, steps);
    trace.Frames(3, 1);
    // Emptied before the call, so that a confirmation set during it isn't overwritten afterwards.
    if (trace.confirm) std::exchange(trace.confirm, {})();
    trace.Take();
  }
  WatchLog({});
  EXPECT_EQ(failures->unexpected, std::vector<std::string>{});
  // Without this, an empty message list would pass unnoticed.
  EXPECT_GT(trace.Messages().size(), 400u);
}

}  // namespace

TEST(AllReplies, SurviveAnEmptyPacket) {
  FeedAll(Errors::S_OK, [](Trace&, const std::string&, const Trace::Steps&) {});
}

TEST(AllReplies, LeaveThePlayerAloneAfterAnError) {
  FeedAll(Errors(999), [](Trace&, const std::string& message, const Trace::Steps& steps) {
    for (auto& step : steps)
      EXPECT_FALSE(step.starts_with("state ") || step.starts_with("scene ")) << message << ": " << step;
  });
}
