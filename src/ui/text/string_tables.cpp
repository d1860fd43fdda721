/*
 * Answers text numbers in the player's language and keeps the word lists for the slang check.
 * LoadStringInfo fills both and has to finish first, as a number without a text gives an empty
 * string. It holds three languages at once, so GetString follows a change among them without
 * loading again, while the slang lists are those of the language at loading.
 */
#include "ui/text/string_tables.hpp"

#include <nlohmann/json.hpp>

#include "core/resource_manager.hpp"
#include "core/service_info.hpp"
#include "tables/constants.hpp"
#include "ui/text/fonts.hpp"

using Defines::SystemLanguage;

namespace {

constexpr int UnknownError = 25185;

// A missing asset becomes a null Json, which fails the same test as a file of the wrong shape.
Task<Json> ReadList(std::string file) {
  auto text = co_await Managers::Resource().LoadAsync<TextAsset>("string", file);
  auto list = text ? ReadJson(text->text) : Json();
  if (!list.is_array()) throw std::runtime_error(file + " is no list of texts");
  co_return list;
}
std::string TextIn(const Json& row, const char* field) {  // none where it is missing or null
  auto text = row.is_object() ? row.find(field) : row.end();
  return text != row.end() && text->is_string() ? text->get<std::string>() : "";
}
std::string FileOf(const char* list, SystemLanguage language) {
  return fmt::format("{}{}.json", list, EnumName(language));
}
SystemLanguage Language() { return Managers::ServiceInfo().Language(); }

}  // namespace

void StringTables::Init() { Fonts::Forget(); }

Task<> StringTables::LoadStringInfo() {
  chat_.Clear();
  nickname_.Clear();
  texts_.clear();
  for (auto language : {SystemLanguage::Korean, SystemLanguage::English, SystemLanguage::French}) {
    auto list = co_await ReadList(FileOf("string", language));
    auto& texts = texts_[language];
    texts.reserve(list.size());
    // A row without stringID goes under 0, and of two rows with the same number the later one
    // stands.
    for (auto& row : list) texts[row.value("stringID", 0)] = TextIn(row, "stringData");
  }
  for (auto [words, file] : {std::pair{&chat_, "slang"}, {&nickname_, "slangNick"}})
    for (auto& row : co_await ReadList(FileOf(file, Language())))
      if (auto word = TextIn(row, "slang"); !word.empty()) words->Add(word);
}

std::string StringTables::GetString(int id) const {
  auto texts = texts_.find(Language());
  if (texts == texts_.end()) return "";
  auto found = texts->second.find(id);
  return found == texts->second.end() ? "" : found->second;
}
std::string StringTables::GetString(int id, Define::StringFileType file) const {
  switch (file) {
    case Define::StringFileType::ErrorStr: return GetErrorString(id);
    case Define::StringFileType::BuildStr: return Managers::ServiceInfo().GetServiceString(id);
    default: return GetString(id);
  }
}
// An error without a row, or whose stringID is not above 0, gets the text of UnknownError. The
// code still tells which it was: error 7 ends in (7).
std::string StringTables::GetErrorString(int error) const {
  auto row = Tables().ErrorDescript.Find(error);
  int id = row && row->stringID > 0 ? row->stringID : UnknownError;
  return fmt::format("{}({})", GetString(id), error);
}

// Overwrites texts of the present language only. LoadStringInfo clears them again, so this has to
// come after it.
void StringTables::SetExchangeString(const List<Ref<StringInfo>>& texts) {
  auto& present = texts_[Language()];
  for (auto& text : texts) if (text) present[text->stringID] = text->stringTag;
}
int StringTables::GetNickNameMaxLangth() const {
  return int(DataManager::GetConstValue(Defines::ConstDefType::NickNameTextCount));
}
