#pragma once
// All fights end in the same way: the end is reported until the server answers, the result is shown, and only then the
// player leaves, unless the server stays silent. When the server refuses the end, he reads why, and the way leads home:
//
//   auto answer = co_await ReportEnd(EndGuildDungeonReq(save, party, score));
//   if (answer != Errors::S_OK) co_return;    // he is on his way
//
// Scenes and the popups that follow a fight use this; the rest is up to the scene (scenes/battle/battle_scene.hpp).
#include "battle/scene.hpp"
#include "core/game_connection.hpp"

class IFightEnd {
 public:
  // The fight is there, and neither a lesson nor its end: only then can it be given up or begun anew.
  virtual bool GoesOn() const = 0;
  virtual bool LeaveEnded() = 0;              // false before its end
  virtual void GoHomeRefused(Errors why) = 0;

 protected:
  ~IFightEnd() = default;
};

// Ends when the player has read the error that came with the answer.
Task<> ReadRefusal(bool answerCame);
// Then the way leads home.
Task<> LeaveRefused(Errors why, bool answerCame);

// So long a silent server holds the player there.
inline constexpr double PatienceAtEnd = 10;
// He sees that the answer is awaited. When his patience is over he goes home, and is told there what has come at last.
using ToldLater = std::function<void(Ref<Record> answer)>;
Task<> HoldOut(Awaited report, ToldLater later);

// Where the answer's handler shows no result, `later` does.
template <class Packet>
Task<Reply<Packet>> ReportEnd(Request<Packet> request,
                              std::type_identity_t<std::function<void(const Packet&)>> later = {}) {
  auto report = AskUntilAnswered(request);
  ToldLater told;
  if (later) told = [later](Ref<Record> answer) { later(*Ref<Packet>(answer)); };
  auto waiting = HoldOut(report, told);
  auto answer = co_await SentRequest<Packet>(report);
  if (answer != Errors::S_OK) co_await LeaveRefused(answer, answer.came);
  co_return answer;
}
