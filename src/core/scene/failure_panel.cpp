#include "core/scene/failure_panel.hpp"

#include "engine/ui/widgets.hpp"

namespace {

// There may be no style sheet yet, so these are its colours once more.
const Color Shade = Color::Hex(0x10161f99), Panel = Color::Hex(0x19222eff), Line = Color::Hex(0x34475cff),
            Raised = Color::Hex(0x2b3b4eff), Act = Color::Hex(0xf0b24aff), OnAct = Color::Hex(0x241a06ff),
            Ink = Color::Hex(0xeef3f8ff), Soft = Color::Hex(0xb7c5d3ff);

Image& AddBox(Node& parent, const char* name, Color color, float corner) {
  auto& box = parent.AddChild(name).Add<Image>();
  box.color = color;
  box.corner = corner;
  return box;
}
Label& AddText(Node& parent, const char* name, const std::string& text, Color color, float size) {
  auto& label = parent.AddChild(name).Add<Label>();
  label.rect().Stretch();
  label.text = text;
  label.color = color;
  label.fontSize = size;
  return label;
}
Button& AddButton(Node& parent, const std::string& text, float x, Color color, Color ink) {
  auto& box = AddBox(parent, text.c_str(), color, 10);
  box.rect().Place({0.5f, 0}, {x, 24}, {270, 48});
  AddText(box.node(), "Text", text, ink, 17).bold = true;
  return box.node().Add<Button>();
}

struct Question : Component { std::optional<bool> answer; };

// The first line says what has happened, the others why.
Question& AddQuestion(const std::string& what, const std::string& otherwise) {
  auto& root = Scene::Persistent().AddRoot("FailurePanel");
  root.Add<Canvas>().sortingOrder = 1000;
  AddBox(root, "Shade", Shade, 0).rect().Stretch();
  auto& window = AddBox(root, "Window", Panel, 16);
  window.rect().Place({0.5f, 0.5f}, {0, 0}, {600, 260});
  auto& edge = AddBox(window.node(), "Edge", Line, 16);
  edge.rect().Stretch();
  edge.frame = 1;
  auto end = std::min(what.find('\n'), what.size());
  auto& title = AddText(window.node(), "Title", what.substr(0, end), Ink, 22);
  title.rect().Stretch(24, 180, 24, 20);
  title.bold = true;
  auto& text = AddText(window.node(), "Text", what.substr(std::min(end + 1, what.size())), Soft, 17);
  text.rect().Stretch(24, 84, 24, 80);
  text.autoSize = true;  // it may name several files
  text.minSize = 13;
  text.maxSize = 17;
  auto& question = root.Add<Question>();
  AddButton(window.node(), otherwise, -141, Raised, Ink).clicked.Subscribe(&question, [&question] {
    question.answer = false;
  });
  AddButton(window.node(), "Try again", 141, Act, OnAct).clicked.Subscribe(&question, [&question] {
    question.answer = true;
  });
  return question;
}

}  // namespace

bool FailurePanel::Asks() { return Scene::FindFirst<Question>(); }
Task<bool> FailurePanel::Ask(std::string what, std::string otherwise) {
  LogWarning("{}", what);
  Handle<Question> panel = &AddQuestion(what, otherwise);
  co_await Until([panel] { return !panel || panel->answer; });
  bool again = panel && *panel->answer;
  if (panel) panel->node().Destroy();
  co_return again;
}
Task<bool> FailurePanel::AskRetry(std::string what) {
  bool again = co_await Ask(std::move(what), "Quit");
  if (!again) Loop::Quit();
  co_return again;
}
