#pragma once
// How everything looks: one file with colours, looks, and what members of certain names usually are.
//
//   act #f0b24a                                  a colour
//   button: height 48, corner 10, fill raised    a look; things of that kind have it, others by the word
//   named lock: cover hidden                     members with that in their name, where a line says no more
//   says ok confirm: 10267                       buttons called so, OkBtn or confirmButton
#include <map>

#include "engine/math.hpp"
#include "text.hpp"

namespace screens {

// What a look says, by name: "height" → "48". Flags have the value "".
class Look {
 public:
  void Add(const Look& other);                        // it goes before
  void Set(std::string_view name, std::string value) { values_[std::string(name)] = std::move(value); }
  bool Has(std::string_view name) const { return values_.find(name) != values_.end(); }
  float Number(std::string_view name, float otherwise = 0) const;
  std::string Text(std::string_view name, std::string_view otherwise = {}) const;

 private:
  std::map<std::string, std::string, std::less<>> values_;
};

struct Style {
  std::map<std::string, engine::Color, std::less<>> colors;
  std::map<std::string, Look, std::less<>> looks;
  std::vector<std::pair<std::string, std::vector<Word>>> named;  // in lower case
  std::map<std::string, std::vector<Word>, std::less<>> says;    // by the readable name in lower case

  engine::Color ColorOf(std::string_view name) const;
  std::string SoundOf(std::string_view deed) const;   // "press", "open": a built-in sound, or none
  const std::vector<Word>* WordsFor(std::string_view member) const;
  const std::vector<Word>* SaidBy(std::string_view readableName) const;
  std::vector<std::string> Words() const;             // the names of all looks
  static bool IsLook(std::string_view setting);       // "gap", "ink": what looks can say
};

Style ReadStyle(std::string_view text, const std::string& file, const Report& report);

}  // namespace screens
