/*
 * Splits a text into characters and known tags, and counts or cuts it by characters without
 * breaking its tags. Next tries a tag at each "<" of a rich text; when Tag refuses, at_ hasn't
 * moved and the "<" is read as a plain character. FirstCharacters also closes the tags that are
 * still open at the cut.
 */
#include "engine/draw/tags.hpp"

#include <algorithm>
#include <string>
#include <vector>

#include "engine/color_text.hpp"
#include "engine/draw/font.hpp"
#include "engine/utf16.hpp"

namespace engine {

std::optional<Color> TagColor(std::string_view text) {
  if (text.size() >= 2 && text.front() == '"' && text.back() == '"') text = text.substr(1, text.size() - 2);
  return ReadColor(text);
}

bool TagReader::Next(TextPiece& piece) {
  if (at_ >= text_.size()) return false;
  piece = {at_, at_};
  if (rich_ && text_[at_] == '<' && Tag(piece)) return true;
  piece = {at_, at_, NextCharacter(text_, at_)};
  // A carriage return becomes a zero width space, so it still counts as a character.
  if (piece.character == '\r') piece.character = 0x200B;
  piece.to = at_;
  return true;
}
bool TagReader::Tag(TextPiece& piece) {
  auto end = text_.substr(at_, 128).find('>');
  // The ">" must come within 128 bytes, and "<>" is no tag: there `end` is 1.
  if (end == text_.npos || end < 2) return false;
  auto inside = text_.substr(at_ + 1, end - 1);
  piece.closes = inside.front() == '/';
  if (piece.closes) inside.remove_prefix(1);
  auto equals = inside.find('=');
  piece.name = inside.substr(0, equals);
  piece.value = equals == inside.npos ? std::string_view() : inside.substr(equals + 1);
  // After <noparse> only its closing tag is still a tag.
  if (plain_ && !(piece.closes && piece.name == "noparse")) return false;
  // <#f00> is read as <color=#f00>.
  if (!piece.name.empty() && piece.name.front() == '#') { piece.value = piece.name; piece.name = "color"; }
  static constexpr std::string_view known[] = {"color", "b",      "i",  "u",     "s",
                                               "size",  "sprite", "br", "alpha", "noparse"};
  if (std::find(std::begin(known), std::end(known), piece.name) == std::end(known)) return false;
  if (piece.name == "color" && !piece.closes && !TagColor(piece.value)) return false;
  if (piece.name == "noparse") plain_ = !piece.closes;
  if (piece.name == "br") piece.character = '\n';
  if (piece.name == "sprite") piece.character = 0xFFFC;
  at_ += end + 1;
  piece.to = at_;
  return true;
}

int CountCharacters(std::string_view text) {
  int count = 0;
  TagReader reader(text);
  for (TextPiece piece; reader.Next(piece);) count += piece.character != 0;
  return count;
}
std::string FirstCharacters(std::string_view text, int count) {
  std::vector<std::string_view> open;
  std::size_t end = 0;
  TagReader reader(text);
  // `end` also moves past tags, but the loop stops at the last wanted character, so tags behind it
  // are left out.
  for (TextPiece piece; count > 0 && reader.Next(piece); end = piece.to) {
    if (piece.character) { --count; continue; }
    if (!piece.closes) open.push_back(piece.name);
    else if (auto same = std::find(open.rbegin(), open.rend(), piece.name); same != open.rend())
      open.erase(std::next(same).base());
  }
  std::string first(text.substr(0, end));
  while (!open.empty()) { first += "</" + std::string(open.back()) + ">"; open.pop_back(); }
  return first;
}

}  // namespace engine
