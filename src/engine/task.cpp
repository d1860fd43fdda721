/*
 * Keeps coroutines going across frames. A suspended task is parked as a Wait in the list of its
 * stage; ResumeReady polls a list, resumes what is ready and then closes the gaps. A task that
 * nobody awaits gets a Root on the heap, linked into its component's list or the global one, and
 * its final suspend reports to that Root through Finished. Ending a Root only unlinks and queues
 * it; CleanUp destroys the queue between resumptions, because a coroutine can't be destroyed while
 * it runs.
 */
#include "engine/task.hpp"

#include <algorithm>
#include <array>

#include "engine/log.hpp"
#include "engine/node.hpp"
#include "engine/task_root.hpp"
#include "engine/time.hpp"

namespace engine {

// Waits -----------------------------------------------------------------------------------------

namespace {
std::vector<Wait*>& Waits(Wait::Stage stage) {
  static auto* all = new std::array<std::vector<Wait*>, 3>;
  return (*all)[std::size_t(stage)];
}
std::vector<Task<>>& Dropped() {
  static auto& all = *new std::vector<Task<>>;
  return all;
}
detail::Root* started = nullptr;
bool resuming = false;

std::vector<detail::Root*>& Over() {
  static auto& all = *new std::vector<detail::Root*>;
  return all;
}

// Runs while no task does, so none is destroyed under its own feet.
void CleanUp() {
  while (!Over().empty() || !Dropped().empty()) {
    // Destroying a task runs the destructors of its locals, which may drop more; the exchange lets
    // those land in a fresh list, and the outer loop picks them up.
    for (auto* root : std::exchange(Over(), {})) delete root;
    std::exchange(Dropped(), {}).clear();
  }
}
}  // namespace

void Wait::await_suspend(std::coroutine_handle<> waiting) {
  waiting_ = waiting;
  since_ = Clock::Frame();
  at_ = Waits(stage_).size();
  Waits(stage_).push_back(this);
}
// Blanks the slot instead of erasing it, so the indexes that other waits hold in at_ stay right
// and a running pass isn't shifted.
Wait::~Wait() { if (waiting_) Waits(stage_)[at_] = nullptr; }

bool Wait::Resume(bool joined) {
  // A frame wait begun in frame 5 is first asked in frame 6; fixed-step and end-of-frame waits may
  // go on in the frame they began in.
  if (joined ? !joins_ : stage_ == Stage::Frame && since_ == Clock::Frame()) return false;
  try {
    if (!Ready()) return false;
  } catch (...) {
    failure_ = std::current_exception();
  }
  // Slot and handle are cleared first, because this Wait lives in the coroutine's frame and may be
  // gone once resume returns; after that only the global is touched.
  Waits(stage_)[at_] = nullptr;
  resuming = true;
  std::exchange(waiting_, nullptr).resume();
  resuming = false;
  return true;
}

void Wait::ResumeReady(Stage stage) {
  auto& waits = Waits(stage);
  CleanUp();
  for (std::size_t i = 0, due = waits.size(); i < due; ++i)
    if (waits[i] && waits[i]->Resume(false)) CleanUp();
  for (bool again = stage == Stage::Frame; again;) {  // tasks that waited for tasks that ended just now
    again = false;
    // Rounds go on until one resumes nothing: if C joins B and B joins A, the end of A releases B
    // in one round and C in the same or the next.
    for (std::size_t i = 0; i < waits.size(); ++i)
      if (waits[i] && waits[i]->joins_ && waits[i]->Resume(true)) { again = true; CleanUp(); }
  }
  std::size_t kept = 0;
  for (auto* wait : waits)
    if (wait) { wait->at_ = kept; waits[kept++] = wait; }
  waits.resize(kept);
}

std::size_t WaitingTasks() {
  std::size_t count = 0;
  for (auto stage : {Wait::Stage::Frame, Wait::Stage::FixedStep, Wait::Stage::EndOfFrame})
    for (auto* wait : Waits(stage)) count += wait != nullptr;
  return count;
}

Seconds::Seconds(double seconds) : end_(Clock::Game() + seconds) {}
bool Seconds::Ready() { return Clock::Game() >= end_ - 1e-9; }
RealSeconds::RealSeconds(double seconds) : end_(Clock::Real() + seconds) {}
bool RealSeconds::Ready() { return Clock::Real() >= end_ - 1e-9; }

// Tasks that nobody awaits ----------------------------------------------------------------------

detail::Root::Root(Task<> task, Component* owner, bool whileActive, std::source_location from)
    : work(std::move(task)), owner(owner), whileActive(whileActive), from(from) {
  // The promise keeps this address, so a Root must stay where it was allocated.
  work.work_.promise().root = this;
}
detail::Root* detail::Root::Keep(Task<> task, Component* owner, bool whileActive, std::source_location from) {
  // The task has already run to its first wait; one that ended on the way had no root to report
  // to, so its failure is logged here.
  if (!task.Done()) return new Root(std::move(task), owner, whileActive, from);
  if (task.Failure()) LogFailure(fmt::format("task of {}", from.function_name()), task.Failure());
  return nullptr;
}
detail::Root*& detail::Root::First() { return owner ? owner->tasks_ : started; }
void detail::Root::Enlist() {
  next = std::exchange(First(), this);
  if (next) next->previous = this;
}
// Must be called once per root, or CleanUp would delete it twice.
void detail::Root::Drop() {
  (previous ? previous->next : First()) = next;
  if (next) next->previous = previous;
  dropped = true;
  Over().push_back(this);
}
void detail::DropStarted() { while (started) started->Drop(); }
bool detail::FreeDropped() {
  if (!resuming) CleanUp();
  return !resuming;
}
void detail::Finished(Root* root) noexcept {
  if (root->dropped) return;  // it ended its own owner on the way
  if (root->work.Failure()) LogFailure(fmt::format("task of {}", root->from.function_name()), root->work.Failure());
  root->Drop();
}

void Start(Task<> task, std::source_location from) {
  if (auto* root = detail::Root::Keep(std::move(task), nullptr, false, from)) root->Enlist();
}
void Drop(Task<> task) { if (!task.Done()) Dropped().push_back(std::move(task)); }

void Component::Run(Task<> task, std::source_location from) { Hold(std::move(task), false, from); }
void Component::RunWhileActive(Task<> task, std::source_location from) { Hold(std::move(task), true, from); }
void Component::Hold(Task<> task, bool whileActive, std::source_location from) {
  if (ended_ || (whileActive && !enabled_)) return Drop(std::move(task));
  if (auto* root = detail::Root::Keep(std::move(task), this, whileActive, from)) root->Enlist();
}
void Component::StopTasks() { DropTasks(false); }
void Component::DropTasks(bool onlyWhileActive) {
  for (auto* root = tasks_; root;) {
    auto* next = root->next;
    if (!onlyWhileActive || root->whileActive) root->Drop();
    root = next;
  }
}

// All -------------------------------------------------------------------------------------------

namespace {
class Joined final : public Wait {
 public:
  explicit Joined(std::function<bool()> met) : Wait(Stage::Frame, true), met_(std::move(met)) {}

 private:
  bool Ready() override { return met_(); }
  std::function<bool()> met_;
};
}  // namespace

Task<> All(std::vector<Task<>> tasks) {
  auto failed = [&] { return std::find_if(tasks.begin(), tasks.end(), [](auto& task) { return task.Failure(); }); };
  auto over = [&] {
    return failed() != tasks.end() || std::all_of(tasks.begin(), tasks.end(), [](auto& task) { return task.Done(); });
  };
  if (!over()) co_await Joined(over);
  if (auto first = failed(); first != tasks.end()) {
    auto failure = first->Failure();
    // The rest would be destroyed with the vector. If the second of three fails, the first and
    // third move to Start unless they are done.
    for (auto& task : tasks)
      if (!task.Done()) engine::Start(std::move(task));
    std::rethrow_exception(failure);
  }
}

void detail::PromiseBase::unhandled_exception() noexcept { failure = std::current_exception(); }

CancelSource::~CancelSource() { Cancel(); }
void CancelSource::Cancel() { if (token_.state_) *token_.state_ = true; }
// Gives later tokens a flag of their own, so those handed out before stay cancelled.
CancelToken CancelSource::Renew() {
  Cancel();
  token_.state_ = std::make_shared<bool>(false);
  return token_;
}
CancelToken CancelSource::Token() { return token_.state_ ? token_ : Renew(); }

}  // namespace engine
