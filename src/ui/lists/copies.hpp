#pragma once
// Copies of an original that a template holds: they stand beside it, in the order in which they were
// added, and it is never seen itself.
//
//   Link<Image> star{this, "star"};
//   Copies<Image> stars{star};
//   stars.Clear();
//   for (int i = 0; i < count; ++i) Run(Icons::Show(&stars.Add(), icon));
//
// Those that only count something else from now on can stay, and a finger on one of them keeps its tap:
//   prices.Resize(costs.size());
//   for (std::size_t i = 0; i < costs.size(); ++i) prices[i].Init(costs[i]);
#include "engine/fields.hpp"

template <class T>
class Copies {
 public:
  explicit Copies(const Link<T>& original) : original_(original) {}

  void Clear() { Resize(0); }
  void Resize(std::size_t count) {
    if (original_) original_->node().SetActive(false);
    while (copies_.size() > count) {
      auto last = copies_.back();
      copies_.pop_back();
      if (last) last->node().DestroyNow();
    }
    while (copies_.size() < count) Add();
  }
  T& Add() {
    auto& node = original_->node().Copy(original_->node().Parent());
    node.SetActive(true);
    copies_.push_back(node.template Get<T>());
    return *copies_.back();
  }
  T& operator[](std::size_t index) const { return *copies_[index]; }
  std::size_t size() const { return copies_.size(); }

 private:
  const Link<T>& original_;
  std::vector<Handle<T>> copies_;
};
