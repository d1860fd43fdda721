#pragma once
// Copies of an original that a template holds: they stand beside it, in the order in which they were
// added, and it is never seen itself.
//
//   Link<Image> star{this, "star"};
//   Copies<Image> stars{star};
//   stars.Clear();
//   for (int i = 0; i < count; ++i) Run(Icons::Show(&stars.Add(), icon));
#include "engine/fields.hpp"

template <class T>
class Copies {
 public:
  explicit Copies(const Link<T>& original) : original_(original) {}

  void Clear() {
    if (original_) original_->node().SetActive(false);
    for (auto& copy : std::exchange(copies_, {}))
      if (copy) copy->node().DestroyNow();
  }
  T& Add() {
    auto& node = original_->node().Copy(original_->node().Parent());
    node.SetActive(true);
    copies_.push_back(node.template Get<T>());
    return *copies_.back();
  }
  std::size_t size() const { return copies_.size(); }

 private:
  const Link<T>& original_;
  std::vector<Handle<T>> copies_;
};
