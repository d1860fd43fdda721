#include "core/scene/failure_panel.hpp"

#include "engine/ui/widgets.hpp"

namespace {

Button& MakeButton(Node& parent, const std::string& text, float x, Color color, Color ink) {
  auto& node = parent.AddChild(text);
  node.GetOrAdd<RectTransform>().Place({0.5f, 0}, {x, 36}, {180, 52});
  auto& box = node.Add<Image>();
  box.color = color;
  box.corner = 10;
  auto& label = node.AddChild("Text").Add<Label>();
  label.rect().Stretch();
  label.text = text;
  label.color = ink;
  return node.Add<Button>();
}

struct Panel : Component { std::optional<bool> answer; };

Panel& MakePanel(const std::string& what, const std::string& otherwise) {
  auto& root = Scene::Persistent().AddRoot("FailurePanel");
  root.Add<Canvas>().sortingOrder = 1000;
  auto& shade = root.AddChild("Shade").Add<Image>();
  shade.rect().Stretch();
  shade.color = {0, 0, 0, 0.6f};
  auto& window = root.AddChild("Window").Add<Image>();
  window.rect().Place({0.5f, 0.5f}, {0, 0}, {620, 260});
  window.color = {0.1f, 0.13f, 0.18f, 1};
  window.corner = 16;
  auto& text = window.node().AddChild("Text").Add<Label>();
  text.rect().Stretch(32, 100, 32, 24);
  text.text = what;
  auto& panel = root.Add<Panel>();
  MakeButton(window.node(), "Try again", -105, {0.94f, 0.7f, 0.29f, 1}, {0.14f, 0.1f, 0.02f, 1}).clicked.Subscribe(&panel, [&panel] { panel.answer = true; });
  MakeButton(window.node(), otherwise, 105, {0.17f, 0.23f, 0.31f, 1}, {1, 1, 1, 1}).clicked.Subscribe(&panel, [&panel] { panel.answer = false; });
  return panel;
}

}  // namespace

bool FailurePanel::Asks() { return Scene::FindFirst<Panel>(); }
Task<bool> FailurePanel::Ask(std::string what, std::string otherwise) {
  LogWarning("{}", what);
  Handle<Panel> panel = &MakePanel(what, otherwise);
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
