/*
 * Translates text word by word from a small dictionary and wraps the result in the JSON shape that
 * belongs to the called path.
 */
#include "translation.hpp"

#include <nlohmann/json.hpp>

#include "client.hpp"
#include "engine/fields.hpp"

namespace sample {
namespace {

struct Entry { std::string_view en, fr, ko; };
constexpr Entry dictionary[] = {
    {"hello", "bonjour", "안녕하세요"}, {"thanks", "merci", "고마워요"}, {"yes", "oui", "네"},     {"no", "non", "아니요"},
    {"guild", "guilde", "길드"},        {"friend", "ami", "친구"},        {"sword", "épée", "검"}, {"boss", "boss", "보스"},
    {"help", "aide", "도와주세요"},     {"and", "et", "그리고"},          {"good", "bon", "좋은"}, {"night", "nuit", "밤"}};

std::string WordIn(std::string_view language, std::string_view word) {
  std::string plain;
  // Without the cast, bytes of Korean or accented letters could reach tolower as negative numbers,
  // for which it isn't defined.
  for (char c : word) plain += char(std::tolower(std::uint8_t(c)));
  // The source language needn't be known, as all three columns are compared. A target other than
  // fr or ko yields English.
  for (auto& entry : dictionary)
    if (plain == entry.en || plain == entry.fr || plain == entry.ko)
      return std::string(language == "fr" ? entry.fr : language == "ko" ? entry.ko : entry.en);
  return std::string(word);
}
std::string TextIn(std::string_view language, std::string_view text) {
  constexpr std::string_view Between = " ,.!?";
  std::string out;
  for (std::size_t at = 0; at < text.size();) {
    // "Hello, friend" in fr: "bonjour", then the comma and the blank with an empty word between
    // them, then "ami".
    auto end = std::min(text.find_first_of(Between, at), text.size());
    out += WordIn(language, text.substr(at, end - at));
    if (end < text.size()) out += text[end++];
    at = end;
  }
  return out;
}

}  // namespace

WebAnswer Translate(const WebCall& call) {
  auto text = call.Value("q");
  // The arrays are spelled out because nlohmann may read nested braces around two strings as an
  // object.
  if (call.path == "/Translation/translate_a/single")
    return {.body = Json::array({Json::array({Json::array({TextIn(call.Value("tl"), text), text})})}).dump()};
  if (call.path == "/Translation/language/translate/v2")
    return {.body =
                Json{{"data",
                      {{"translations", Json::array({Json{{"translatedText", TextIn(call.Value("target"), text)}}})}}}}
                    .dump()};
  return {.body = "<!doctype html><title>Words</title>", .type = "text/html"};
}

}  // namespace sample
