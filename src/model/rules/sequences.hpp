#pragma once
// Lists in random order, and sequences that are worked out while they are walked:
//
//   for (auto& unit : Extension::AppendIf(units, [] { return CanHire(); }, [] { return NewUnit(); })) ...
//
// Nothing is read, called or copied out of a sequence before that, and each walk does it all again.
#include <concepts>
#include <coroutine>
#include <exception>
#include <functional>
#include <iterator>
#include <optional>
#include <stdexcept>

#include "client.hpp"

namespace Extension {

template <class Items>
void Shuffle(Items& items) {  // draws one number for each item but one
  for (int left = int(std::size(items)); left > 1;) {
    int drawn = Random::Range(0, left);
    std::swap(items[std::size_t(drawn)], items[std::size_t(--left)]);
  }
}

// Adds the entries of another map; a key that is there already is an error.
template <class Map>
void AddRange(Map& map, const Map& other) {
  for (auto& [key, value] : other)
    if (!map.emplace(key, value).second) throw std::invalid_argument("the key is there already");
}

// One walk: a coroutine that hands out item after item.
template <class T>
class Walk {
 public:
  struct promise_type {
    std::optional<T> item;
    std::exception_ptr failure;
    Walk get_return_object() { return Walk(std::coroutine_handle<promise_type>::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    std::suspend_always yield_value(T value) {
      item = std::move(value);
      return {};
    }
    void return_void() noexcept {}
    void unhandled_exception() noexcept { failure = std::current_exception(); }
  };

  explicit Walk(std::coroutine_handle<promise_type> run) : run_(run) {}
  Walk(Walk&& other) noexcept : run_(std::exchange(other.run_, {})) {}
  ~Walk() {
    if (run_) run_.destroy();
  }
  Walk& operator++() {  // also to the first item
    run_.resume();
    if (auto failure = run_.promise().failure) std::rethrow_exception(failure);
    return *this;
  }
  T& operator*() const { return *run_.promise().item; }
  bool operator==(std::default_sentinel_t) const { return run_.done(); }

 private:
  std::coroutine_handle<promise_type> run_;
};

template <class T>
class Sequence {
 public:
  explicit Sequence(std::function<Walk<T>()> recipe) : recipe_(std::move(recipe)) {}
  Walk<T> begin() const {
    auto walk = recipe_();
    ++walk;
    return walk;
  }
  std::default_sentinel_t end() const { return {}; }

 private:
  std::function<Walk<T>()> recipe_;
};

template <class Source>
using ItemOf = std::remove_cvref_t<decltype(*std::declval<const Source&>().begin())>;

namespace detail {

template <class Condition, class Source>
bool Holds(Condition& condition, const Source& source) {
  if constexpr (std::invocable<Condition&, const Source&>) return condition(source);
  else if constexpr (std::invocable<Condition&>) return condition();
  else return condition;
}
template <class T, class Part>
Walk<T> Items(Part part) {  // one, what a function gives, or several
  if constexpr (std::invocable<Part&>) co_yield part();
  else if constexpr (std::convertible_to<Part, T>) co_yield part;
  else
    for (auto&& item : part) co_yield item;
}
enum class Place { Before, After };
template <class Source, class Condition, class Part>
Walk<ItemOf<Source>> With(Place place, Source source, Condition condition, Part part) {
  Sequence<ItemOf<Source>> added([&] { return Items<ItemOf<Source>>(part); });
  if (place == Place::Before && Holds(condition, source))
    for (auto& item : added) co_yield item;
  for (auto&& item : source) co_yield item;
  if (place == Place::After && Holds(condition, source))
    for (auto& item : added) co_yield item;
}
template <class T, class Source, class Change>
Walk<T> Changed(Source source, Change change) {
  for (auto&& item : source)
    if (std::optional<T> changed = change(item)) co_yield *changed;
}

}  // namespace detail

// The part is a value, a function that gives one, or several values. The condition is a bool or a
// function, which is asked once in each walk, when its turn comes.
template <class Source, class Condition, class Part>
auto AppendIf(Source source, Condition condition, Part append) {
  return Sequence<ItemOf<Source>>([=] { return detail::With(detail::Place::After, source, condition, append); });
}
template <class Source, class Condition, class Part>
auto PrependIf(Source source, Condition condition, Part prepend) {  // the condition may ask for the source
  return Sequence<ItemOf<Source>>([=] { return detail::With(detail::Place::Before, source, condition, prepend); });
}
template <class Source, class Part>
auto AppendWith(Source source, Part append) {
  return AppendIf(std::move(source), true, std::move(append));
}
template <class Source, class Part>
auto PrependWith(Source source, Part prepend) {
  return PrependIf(std::move(source), true, std::move(prepend));
}

template <class Source, class Converter>
auto Convert(Source source, Converter converter) {
  using T = std::invoke_result_t<Converter, const ItemOf<Source>&>;
  return Sequence<T>([=] { return detail::Changed<T>(source, converter); });
}
template <class Source, class Action>
auto Examine(Source source, Action action) {  // calls it for each item before handing it out
  return Convert(std::move(source), [=](const ItemOf<Source>& item) { return action(item), item; });
}
template <class T, class Source>
auto FilterCast(Source source) {  // the records of type T among others
  return Sequence<Ref<T>>([=] {
    return detail::Changed<Ref<T>>(source, [](auto& record) {
      auto* cast = dynamic_cast<T*>(record.get());
      return cast ? std::optional(Ref<T>(cast)) : std::nullopt;
    });
  });
}

}  // namespace Extension
