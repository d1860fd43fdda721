#pragma once
// Work that spans frames.
//
// A task runs at once, inside the call, up to its first wait, and goes on from the frame loop.
// Whoever holds the Task owns the work: dropping it ends the work where it waits, together with
// everything it awaits. Component::Run ties a task to a component, Component::RunWhileActive to its
// being shown, and Start lets it live on its own.
#include <coroutine>
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <source_location>
#include <utility>
#include <vector>

namespace engine {

template <class T = void>
class Task;
class Component;

namespace detail {

struct Root;  // a task that nobody awaits, with who started it
void Finished(Root* root) noexcept;

struct PromiseBase {
  std::coroutine_handle<> awaiter;
  std::exception_ptr failure;
  Root* root = nullptr;

  struct Finish {
    bool await_ready() const noexcept { return false; }
    template <class P>
    std::coroutine_handle<> await_suspend(std::coroutine_handle<P> done) const noexcept {
      auto& promise = done.promise();
      if (promise.root) Finished(promise.root);
      return promise.awaiter ? promise.awaiter : std::noop_coroutine();
    }
    void await_resume() const noexcept {}
  };
  std::suspend_never initial_suspend() noexcept { return {}; }
  Finish final_suspend() noexcept { return {}; }
  void unhandled_exception() noexcept;
};

template <class T>
struct Promise : PromiseBase {
  std::optional<T> result;
  Task<T> get_return_object();
  void return_value(T value) { result.emplace(std::move(value)); }
  T Take() { return std::move(*result); }
};

template <>
struct Promise<void> : PromiseBase {
  Task<void> get_return_object();
  void return_void() noexcept {}
  void Take() noexcept {}
};

}  // namespace detail

template <class T>
class [[nodiscard]] Task {
 public:
  using promise_type = detail::Promise<T>;

  explicit Task(std::coroutine_handle<promise_type> work) : work_(work) {}
  Task(Task&& other) noexcept : work_(std::exchange(other.work_, {})) {}
  Task& operator=(Task&& other) noexcept { std::swap(work_, other.work_); return *this; }
  ~Task() { if (work_) work_.destroy(); }

  bool Done() const { return !work_ || work_.done(); }
  std::exception_ptr Failure() const { return work_ ? work_.promise().failure : nullptr; }

  // Awaiting a finished task goes on at once; awaiting a failed one throws its failure.
  bool await_ready() const noexcept { return work_.done(); }
  void await_suspend(std::coroutine_handle<> awaiter) noexcept { work_.promise().awaiter = awaiter; }
  T await_resume() {
    if (auto failure = work_.promise().failure) std::rethrow_exception(failure);
    return work_.promise().Take();
  }

 private:
  friend struct detail::Root;
  std::coroutine_handle<promise_type> work_;
};

template <class T>
Task<T> detail::Promise<T>::get_return_object() {
  return Task<T>(std::coroutine_handle<Promise>::from_promise(*this));
}
inline Task<void> detail::Promise<void>::get_return_object() {
  return Task<void>(std::coroutine_handle<Promise>::from_promise(*this));
}

// Something to co_await. Ready is asked once a frame, from the next frame on.
class Wait {
 public:
  enum class Stage { Frame, FixedStep, EndOfFrame };

  Wait(const Wait&) = delete;
  bool await_ready() const noexcept { return false; }
  void await_suspend(std::coroutine_handle<> waiting);
  void await_resume() const { if (failure_) std::rethrow_exception(failure_); }  // its condition threw

  static void ResumeReady(Stage stage);  // the frame loop's share

 protected:
  explicit Wait(Stage stage = Stage::Frame, bool joins = false) : stage_(stage), joins_(joins) {}
  ~Wait();

 private:
  virtual bool Ready() = 0;
  bool Resume(bool joined);

  std::coroutine_handle<> waiting_;
  std::exception_ptr failure_;
  std::int64_t since_ = 0;
  std::size_t at_ = 0;
  Stage stage_;
  bool joins_;  // waits for other tasks: goes on in the frame in which they end
};

class NextFrame final : public Wait {
  bool Ready() override { return true; }
};

class Frames final : public Wait {
 public:
  explicit Frames(int count) : left_(count) {}

 private:
  bool Ready() override { return --left_ <= 0; }
  int left_;
};

class EndOfFrame final : public Wait {  // after layout, before drawing; also headless
 public:
  EndOfFrame() : Wait(Stage::EndOfFrame) {}

 private:
  bool Ready() override { return true; }
};

class NextFixedStep final : public Wait {
 public:
  NextFixedStep() : Wait(Stage::FixedStep) {}

 private:
  bool Ready() override { return true; }
};

class Until final : public Wait {
 public:
  explicit Until(std::function<bool()> met) : met_(std::move(met)) {}

 private:
  bool Ready() override { return met_(); }
  std::function<bool()> met_;
};

class Seconds final : public Wait {  // of scaled game time
 public:
  explicit Seconds(double seconds);

 private:
  bool Ready() override;
  double end_;
};

class RealSeconds final : public Wait {
 public:
  explicit RealSeconds(double seconds);

 private:
  bool Ready() override;
  double end_;
};

// Ends when all have ended. The first failure ends the wait at once; the others run on.
Task<> All(std::vector<Task<>> tasks);

// A task that lives on its own; a failure is logged with who started it.
void Start(Task<> task, std::source_location from = std::source_location::current());
void Drop(Task<> task);  // ends it as soon as no task is running

// Asks a task to stop at its next look: `auto token = source.Renew();`, then `if (token.Cancelled())`.
class CancelToken {
 public:
  CancelToken() = default;
  bool Cancelled() const { return state_ && *state_; }

 private:
  friend class CancelSource;
  std::shared_ptr<bool> state_;
};
class CancelSource {
 public:
  CancelSource() = default;
  CancelSource(const CancelSource&) = delete;
  ~CancelSource();
  void Cancel();
  CancelToken Renew();  // cancels what ran before
  CancelToken Token();

 private:
  CancelToken token_;
};

}  // namespace engine
