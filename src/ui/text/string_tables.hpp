#pragma once
// Every localised text by its number, in three languages, and the lists of words that players must not write.
#include "core/managers.hpp"
#include "core/slang.hpp"

class StringTables final : public StringManager {
 public:
  void Init() override;
  Task<> LoadStringInfo();                    // fails when a file is missing or no list of texts

  std::string GetString(int id) const override;
  std::string GetString(int id, Define::StringFileType file) const override;
  std::string GetErrorString(int error) const override;   // "text(code)"
  void SetExchangeString(const List<Ref<StringInfo>>& texts) override;

  bool HasSlang(std::string_view text, SlangList::Kind kind) const override {
    return (kind == SlangList::Chat ? chat_ : nickname_).Contains(text);
  }
  std::string Filter(std::string_view text) const override { return chat_.Masked(text); }
  int GetNickNameMaxLangth() const;

 private:
  using Texts = std::unordered_map<int, std::string>;
  std::map<Defines::SystemLanguage, Texts> texts_;
  SlangList chat_{SlangList::Chat}, nickname_{SlangList::Nickname};
};
