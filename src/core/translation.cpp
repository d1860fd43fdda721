/*
 * Turns a text into the language of the device by web requests and hands the result to a callback.
 * HandleTranslate packs its arguments into an Order and starts one of three coroutines. The two
 * that parse JSON look into a shared cache first, report through Answer, which also fires the
 * event, and only then remember what they got. The page reader uses neither cache nor event.
 */
#include "core/translation.hpp"

#include <nlohmann/json.hpp>

#include "core/app_config.hpp"
#include "core/languages.hpp"
#include "engine/http.hpp"

namespace {

constexpr std::size_t MostKnown = 300;

// Works byte by byte: "a&b" becomes "a%26b". The cast matters, since isalnum is undefined for
// negative char values.
std::string Escaped(std::string_view text) {
  std::string out;
  for (char c : text) {
    if (std::isalnum(std::uint8_t(c)) || std::string_view("-_.~").find(c) != std::string_view::npos) out += c;
    else out += fmt::format("%{:02X}", std::uint8_t(c));
  }
  return out;
}

// The texts of all parts of an answer, both by their places in it. None when it holds no translation.
std::string Translated(const HttpRequest& request, const char* parts, const char* text) {
  if (!request.Ok()) return {};
  try {
    std::string all;
    auto answer = Json::parse(request.Text());
    // A missing place or a value that is no string throws, so a half-joined text is dropped and
    // not returned.
    for (auto& part : answer.at(Json::json_pointer(parts))) all += part.at(Json::json_pointer(text)).get<std::string>();
    return all;
  } catch (const Json::exception&) {
    return {};
  }
}

}  // namespace

// Passed by value, so that a coroutine owns its texts and callback after the caller has returned.
struct WebTranslation::Order {
  std::string text, language;
  std::function<void(const std::string&)> translated;
  Define::TranslationOrderType from{};
};

std::vector<std::string> TranslationManager::Parts(std::string_view text) {
  std::vector<std::string> parts;
  // "a</Translate/>b" gives "a" and "b". Without a mark the whole text is the single part, and a
  // mark at the end gives an empty last part.
  for (std::size_t at; (at = text.find(Mark)) != text.npos; text.remove_prefix(at + Mark.size()))
    parts.emplace_back(text.substr(0, at));
  parts.emplace_back(text);
  return parts;
}

void WebTranslation::HandleTranslate(const std::string& text, std::function<void(const std::string&)> translated,
                                     Define::TranslationType way, Define::TranslationOrderType order) {
  Order asked{text, std::string(Languages::CodeOf(Languages::OfDevice())), std::move(translated), order};
  if (way == Define::TranslationType::GoogleHTTP) return Start(ReadPage(std::move(asked)));
  if (text.empty()) return;
  if (way == Define::TranslationType::GoogleAPIFree) Start(AskFree(std::move(asked)));
  if (way == Define::TranslationType::GoogleAPICharge) Start(AskWithKey(std::move(asked)));
}

Task<> WebTranslation::AskFree(Order order) {
  auto key = order.language + "_" + order.text;
  // Hands over a copy, which stays valid even if the callback leads to this entry being erased.
  if (auto known = known_.find(key); known != known_.end()) co_return Answer(order, std::string(known->second));
  HttpRequest request({.url = fmt::format("{}/translate_a/single?client=gtx&sl=auto&tl={}&dt=t&q={}",
                                          App().translationUrl, order.language, Escaped(order.text))});
  co_await request.Finished();
  auto translation = Translated(request, "/0", "/0");
  Answer(order, translation);
  Remember(key, translation);
}

Task<> WebTranslation::AskWithKey(Order order) {
  if (App().translationKey.empty()) co_return Answer(order, "");
  // Text first here, language first in AskFree: "Hello_en" against "en_Hello" in the same map.
  auto key = order.text + "_" + order.language;
  if (auto known = known_.find(key); known != known_.end()) co_return Answer(order, std::string(known->second));
  HttpRequest request({.url = fmt::format("{}/language/translate/v2?key={}&target={}&q={}", App().translationUrl,
                                          Escaped(App().translationKey), order.language, Escaped(order.text))});
  auto end = Clock::Real() + 5;
  co_await Until([&] { return request.Done() || Clock::Real() > end; });
  auto translation = Translated(request, "/data/translations", "/translatedText");
  Answer(order, translation);
  Remember(key, translation);
}

Task<> WebTranslation::ReadPage(Order order) {
  constexpr std::string_view Begin = "class=\"t0\">";
  HttpRequest request({.url = fmt::format("{}/#view=home&op=translate&sl=auto&tl={}&text={}", App().translationUrl,
                                          order.language, Escaped(order.text))});
  co_await request.Finished();
  auto& page = request.Text();
  // Without the marker both places become npos and the result is empty. For class="t0">Hi< the
  // marker takes 11 characters, the next '<' lies 13 after its start, and 2 remain.
  auto from = page.find(Begin), to = page.find('<', from == page.npos ? from : from + Begin.size());
  if (order.translated)
    order.translated(to == page.npos ? "" : page.substr(from + Begin.size(), to - from - Begin.size()));
}

void WebTranslation::Answer(const Order& order, const std::string& translation) {
  if (order.translated) order.translated(translation);
  OnActionAfterTranslation.Fire(order.from);
}
void WebTranslation::Remember(const std::string& key, const std::string& translation) {
  if (translation.empty()) return;
  known_.try_emplace(key, translation);
  // The map is sorted, so the entry dropped is the smallest key and not the oldest. The new key
  // itself is spared.
  if (known_.size() > MostKnown)
    known_.erase(known_.begin()->first == key ? std::next(known_.begin()) : known_.begin());
}
