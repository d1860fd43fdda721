/*
 * Translates between the client's languages and their codes, and finds the device's language in
 * its environment. Both directions search one table, whose order decides where languages share a
 * code.
 */
#include "core/languages.hpp"

#include <cstdlib>

using Defines::SystemLanguage;
using enum SystemLanguage;

namespace {

struct Entry { SystemLanguage language; std::string_view code; };
// The first entry with a code wins when a language is looked up by it: "zh-CN" gives
// ChineseSimplified and not Chinese, "en" gives English and not Faroese or Unknown.
constexpr Entry all[] = {{Afrikaans, "af"},  {Arabic, "ar"},
                         {Basque, "eu"},     {Belarusian, "be"},
                         {Catalan, "ca"},    {ChineseSimplified, "zh-CN"},
                         {Chinese, "zh-CN"}, {ChineseTraditional, "zh-TW"},
                         {Czech, "cs"},      {Danish, "da"},
                         {Dutch, "nl"},      {English, "en"},
                         {Faroese, "en"},    {Unknown, "en"},
                         {Estonian, "et"},   {Finnish, "fi"},
                         {French, "fr"},     {German, "de"},
                         {Greek, "el"},      {Hebrew, "iw"},
                         {Hungarian, "hu"},  {Icelandic, "is"},
                         {Indonesian, "id"}, {Italian, "it"},
                         {Japanese, "ja"},   {Korean, "ko"},
                         {Latvian, "lv"},    {Lithuanian, "lt"},
                         {Norwegian, "no"},  {Polish, "pl"},
                         {Portuguese, "pt"}, {Romanian, "ro"},
                         {Russian, "ru"},    {SerboCroatian, "sr"},
                         {Slovak, "sk"},     {Slovenian, "sl"},
                         {Spanish, "es"},    {Swedish, "sv"},
                         {Thai, "th"},       {Turkish, "tr"},
                         {Ukrainian, "uk"},  {Vietnamese, "vi"}};

// Where the device writes another code than we do
constexpr std::pair<std::string_view, std::string_view> others[] = {
    {"he", "iw"}, {"nb", "no"}, {"nn", "no"}, {"zh", "zh-CN"}};

}  // namespace

std::string_view Languages::CodeOf(SystemLanguage language) {
  auto found = std::ranges::find(all, language, &Entry::language);
  return found == std::end(all) ? "en" : found->code;
}

SystemLanguage Languages::OfDevice() {
  std::string set;                             // "zh_TW.UTF-8"
  // The first variable that is set and not empty counts, in the order in which POSIX ranks them.
  for (auto* name : {"LC_ALL", "LC_MESSAGES", "LANG"})
    if (auto* value = std::getenv(name); value && set.empty()) set = value;
  std::ranges::replace(set, '_', '-');
  // "zh_TW.UTF-8", by now "zh-TW.UTF-8", gives "zh-TW" as the whole and "zh" as the code.
  auto whole = set.substr(0, set.find_first_of(".@")), code = whole.substr(0, whole.find('-'));
  for (auto& [theirs, ours] : others) if (code == theirs) code = ours;
  // The whole goes first, or "zh-TW" would end as "zh-CN" through its code. "de-AT" has no entry
  // of its own and is found as "de"; "C" or nothing at all ends as Unknown.
  for (auto& wanted : {whole, code})
    if (auto found = std::ranges::find(all, wanted, &Entry::code); found != std::end(all)) return found->language;
  return Unknown;
}
