#pragma once
// Machine translation of what a player reads, into the language of the device. There may be none.
#include "core/managers.hpp"
#include "engine/event.hpp"

class TranslationManager {
 public:
  Event<Define::TranslationOrderType> OnActionAfterTranslation;  // a translation was handed over to who asked for it

  // Calls back from the frame loop, or at once with what it still knows. An empty text says that it failed.
  virtual void HandleTranslate(const std::string& text, std::function<void(const std::string&)> translated,
                               Define::TranslationType way, Define::TranslationOrderType order) = 0;

  // Texts are kept as "source</Translate/>translation". These are the parts; a single one is not translated.
  static std::vector<std::string> Parts(std::string_view text);
  static constexpr std::string_view Mark = "</Translate/>";

 protected:
  ~TranslationManager() = default;
};

// By a service on the web
class WebTranslation final : public TranslationManager {
 public:
  void HandleTranslate(const std::string& text, std::function<void(const std::string&)> translated,
                       Define::TranslationType way, Define::TranslationOrderType order) override;

 private:
  struct Order;
  Task<> AskFree(Order order);
  Task<> AskWithKey(Order order);
  static Task<> ReadPage(Order order);
  void Answer(const Order& order, const std::string& translation);
  void Remember(const std::string& key, const std::string& translation);
  std::map<std::string, std::string> known_;     // of the language and the text
};
