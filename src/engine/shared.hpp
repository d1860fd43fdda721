#pragma once
// Shared records and lists of the data model: copies share, and either may be absent.
//
// These two are ours rather than std::shared_ptr because of build time: a header with the 1,600
// records parses in half a second with them and in ten seconds with the standard one.
#include <cstddef>
#include <initializer_list>
#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

// Thrown on using what is not there: a record or list never set, an object that was destroyed. The
// frame loop catches it around each hook, handler and task and logs it, so only that routine ends.
struct Absent : std::logic_error {
  Absent() : std::logic_error("used something that is not there") {}
  explicit Absent(const char* signature);  // __PRETTY_FUNCTION__ of a template: names its type, too
  explicit Absent(const std::string& what) : std::logic_error("used something that is not there: " + what) {}
};

class Shared {
 public:
  Shared() = default;
  Shared(const Shared&) {}
  Shared& operator=(const Shared&) { return *this; }
  virtual ~Shared();
  bool HeldOnce() const { return holders_ == 1; }

  // They are small and come and go by the thousand: their memory is kept for the next of that size.
  static void* operator new(std::size_t size);
  static void operator delete(void* gone, std::size_t size);

 private:
  friend void Retain(const Shared* s) noexcept;
  friend void Release(const Shared* s) noexcept;
  mutable int holders_ = 0;
};

void Retain(const Shared* s) noexcept;
void Release(const Shared* s) noexcept;

// Holds one record together with everyone else who holds it. T may be incomplete here.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* record) : held_(record) { Retain(held_); }
  Ref(const Ref& other) noexcept : held_(other.held_) { Retain(held_); }
  Ref(Ref&& other) noexcept : held_(std::exchange(other.held_, nullptr)) {}
  template <class D>
  Ref(const Ref<D>& other) : Ref(static_cast<T*>(other.get())) {}
  Ref& operator=(Ref other) noexcept { std::swap(held_, other.held_); return *this; }
  ~Ref() { Release(held_); }

  T* get() const { return static_cast<T*>(const_cast<Shared*>(held_)); }
  T* operator->() const { return held_ ? get() : throw Absent(__PRETTY_FUNCTION__); }
  T& operator*() const { return *operator->(); }
  explicit operator bool() const { return held_ != nullptr; }
  friend bool operator==(const Ref& a, const Ref& b) { return a.held_ == b.held_; }

 private:
  const Shared* held_ = nullptr;
};

template <class T, class... A>
Ref<T> New(A&&... args) { return Ref<T>(new T{std::forward<A>(args)...}); }

// A text that may be absent: it reads as empty then. Copies share, so a record with texts copies fast.
class Text {
 public:
  Text() = default;
  Text(std::nullptr_t) {}
  Text(const char* s) : Text(std::string(s)) {}
  Text(std::string_view s) : Text(std::string(s)) {}
  Text(std::string s);

  bool Present() const { return bool(body_); }
  const std::string& str() const { return body_ ? body_->text : None(); }
  operator const std::string&() const { return str(); }
  operator std::string_view() const { return str(); }
  const char* c_str() const { return str().c_str(); }
  std::size_t size() const { return str().size(); }
  bool empty() const { return str().empty(); }
  friend bool operator==(const Text& a, const Text& b) { return a.str() == b.str(); }
  friend bool operator==(const Text& a, std::string_view b) { return a.str() == b; }
  friend bool operator==(const Text& a, const char* b) { return a.str() == b; }
  friend bool operator==(const Text& a, const std::string& b) { return a.str() == b; }
  friend auto operator<=>(const Text& a, const Text& b) { return a.str() <=> b.str(); }
  friend std::string operator+(const Text& a, std::string_view b) { return a.str() + std::string(b); }
  friend std::string operator+(std::string a, const Text& b) { return a + b.str(); }

 private:
  static const std::string& None();
  struct Body : Shared { explicit Body(std::string s) : text(std::move(s)) {} std::string text; };
  Ref<Body> body_;
};

// A list that may be absent: it reads as empty then, and the first element added makes it present.
template <class T>
class List {
 public:
  List() = default;
  List(std::initializer_list<T> items) : body_(new Body) { body_->items = items; }
  List(std::vector<T> items) : body_(new Body) { body_->items = std::move(items); }
  static List Empty() { List l; l.Make(); return l; }

  bool Present() const { return bool(body_); }
  std::size_t size() const { return body_ ? body_->items.size() : 0; }
  bool empty() const { return size() == 0; }
  const T* begin() const { return body_ ? body_->items.data() : nullptr; }
  const T* end() const { return begin() + size(); }
  T* begin() { return body_ ? body_->items.data() : nullptr; }
  T* end() { return begin() + size(); }
  const T& operator[](std::size_t i) const { return i < size() ? begin()[i] : throw Absent(); }
  T& operator[](std::size_t i) { return i < size() ? begin()[i] : throw Absent(); }
  const T& back() const { return (*this)[size() - 1]; }
  T& back() { return (*this)[size() - 1]; }

  std::vector<T>& Make() { if (!body_) body_ = Ref<Body>(new Body); return body_->items; }  // for changes
  void push_back(T item) { Make().push_back(std::move(item)); }
  void clear() { if (body_) body_->items.clear(); }
  List Copy() const { List l; if (body_) l.Make() = body_->items; return l; }               // own elements
  operator std::vector<T>() const { return body_ ? body_->items : std::vector<T>(); }

 private:
  struct Body : Shared { std::vector<T> items; };
  Ref<Body> body_;
};

// A map from texts that may be absent, like a list.
template <class T>
class Map {
 public:
  using Items = std::map<std::string, T, std::less<>>;
  static Map Empty() { Map m; m.Make(); return m; }

  bool Present() const { return bool(body_); }
  std::size_t size() const { return body_ ? body_->items.size() : 0; }
  bool empty() const { return size() == 0; }
  auto begin() const { return Get().begin(); }
  auto end() const { return Get().end(); }
  T Find(std::string_view key) const { auto at = Get().find(key); return at == end() ? T() : at->second; }
  Items& Make() { if (!body_) body_ = Ref<Body>(new Body); return body_->items; }  // for changes

 private:
  const Items& Get() const { static const Items none; return body_ ? body_->items : none; }
  struct Body : Shared { Items items; };
  Ref<Body> body_;
};

}  // namespace engine
