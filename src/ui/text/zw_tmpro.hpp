#pragma once
// A label that shows the text of a string id in the player's language. It stands beside a Label:
//
//   countText->SetText(held, needed);       the id's text, "{0}/{1}", filled in
//   countText->SetStringID(10269);
#include "core/managers.hpp"
#include "engine/format.hpp"
#include "engine/companions.hpp"
#include "engine/ui/widget_tweens.hpp"

class ZWTMPro : public Component, public HasCompanions {
 public:
  ZWTMPro();
  Setting<int> stringID{this, "stringID", -1};
  Setting<Define::EFONT_TYPE> fontType{this, "fontType", Define::EFONT_TYPE::Nanum_Default};
  Setting<Define::StringFileType> strFileType{this, "strFileType"};

  void SetStringID(int id);
  void SetStringID(int id, Color color) { SetColor(color); SetStringID(id); }
  void SetStringID(int id, Define::EFONT_TYPE font) { SetFontType(font); SetStringID(id); }

  // Fills the values into the id's text, or shows them as they are when there is no id. From then on
  // the text is the caller's, and a refresh leaves it.
  template <class... A>
  void SetText(const A&... values) {
    static_assert(sizeof...(A) <= 16, "texts have at most 16 places");
    Fill({FormatArg(values)...});
  }
  void SetPlain(std::string text) { isSetText_ = true; Show(std::move(text)); }  // no id's text: a name, a message

  void SetColor(Color color);
  void SetFontSize(float size);
  void SetFontType(Define::EFONT_TYPE font);
  void SetRefresh();                                   // in the present language, unless code has set the text
  void SetTextTyping(int id, float seconds, Ease ease = Ease::Linear, float delay = 0);
  void SetTextTyping(std::string text, float seconds, Ease ease = Ease::Linear, float delay = 0);
  void SetFadeAction(float from, float to, float seconds);
  Label* text() const { return node().Get<Label>(); }  // may be absent

 private:
  void AddCompanions() override { node().GetOrAdd<Label>(); }
  void Awake() override { SetRefresh(); }
  static std::string Places(std::size_t count);  // "{0} {1}"
  std::string Wording() const { return stringID == -1 ? "" : Managers::String().GetString(stringID, strFileType); }
  void Fill(std::initializer_list<FormatArg> values);
  void Show(std::string text);
  bool isSetText_ = false;
};

// Compiled once, not in every screen.
extern template class engine::Link<ZWTMPro>;
extern template ZWTMPro& engine::Node::Add<ZWTMPro>();
