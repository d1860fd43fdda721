/*
 * Writes into the Label on the same node either the text of stringID or words given by code.
 * isSetText_ tells the two apart: once it is set, SetRefresh leaves the words and renews only the
 * font. A node without a Label is left as it is.
 */
#include "ui/text/zw_tmpro.hpp"

#include "ui/text/fonts.hpp"

// Here, so that it is compiled once and not in every screen.
ZWTMPro::ZWTMPro() = default;

std::string ZWTMPro::Places(std::size_t count) {
  std::string places;
  for (std::size_t i = 0; i < count; ++i) places += fmt::format("{}{{{}}}", i ? " " : "", i);
  return places;
}
// What has places to be filled says nothing before.
static std::string Complete(std::string words) { return words.find("{0") == words.npos ? words : ""; }

void ZWTMPro::SetRefresh() {
  if (!text()) return;
  if (stringID != -1 && !isSetText_) Show(Complete(Wording()));
  SetFontType(fontType);
}
void ZWTMPro::SetFontType(Define::EFONT_TYPE font) {
  fontType = font;
  if (auto* label = text()) {
    label->font = Fonts::GetFont(font);
    label->material = Fonts::GetMaterial(font);
  }
}
void ZWTMPro::SetColor(Color color) {
  isSetText_ = true;
  if (auto* label = text()) label->color = color;
}
void ZWTMPro::SetFontSize(float size) {
  if (auto* label = text()) {
    // Automatic sizing would otherwise choose its own size over this one.
    label->autoSize = false;
    label->fontSize = size;
  }
}
void ZWTMPro::SetTextTyping(int id, float seconds, Ease ease, float delay) {
  stringID = id;
  SetTextTyping(Wording(), seconds, ease, delay);
}
void ZWTMPro::SetTextTyping(std::string words, float seconds, Ease ease, float delay) {
  auto* label = text();
  if (!label) return;
  // An earlier typing still running would go on writing into the same label.
  Tween::Kill(*label);
  label->text = "";
  Tweens::Type(*label, std::move(words), seconds).SetEase(ease).SetDelay(delay);
}
void ZWTMPro::SetFadeAction(float from, float to, float seconds) {
  if (auto* label = text()) {
    label->color = label->color.value.WithAlpha(from);
    Tweens::Fade(*label, to, seconds);
  }
}

static const Registered<ZWTMPro> registered("ZWTMPro");

void ZWTMPro::SetStringID(int id) {
  stringID = id;
  Show(Complete(Wording()));
}
// Without an id the values stand side by side: 3 and 5 fill {0} {1} and give 3 5.
void ZWTMPro::Fill(std::initializer_list<FormatArg> values) {
  isSetText_ = true;
  Show(FormatArgs(stringID == -1 ? Places(values.size()) : Wording(), {values.begin(), values.size()}));
}
void ZWTMPro::Show(std::string text) { if (auto* label = this->text()) label->text = std::move(text); }

// The header declares these two extern, so without these lines their uses elsewhere would not
// link.
template class engine::Link<ZWTMPro>;
template ZWTMPro& engine::Node::Add<ZWTMPro>();
