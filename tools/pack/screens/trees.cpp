// Whole screens: the root, the frame around what its text says, and the template that comes of it.
#include <nlohmann/json.hpp>

#include "arranger.hpp"
#include "engine/ui/widgets.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/popup/tooltip_panel.hpp"
#include "ui/widgets/canvas_fit.hpp"

namespace screens {

namespace {

// Builds the tree of one template or scene and returns it as JSON. Template and Scene both lead to
// Arrange, which hangs the component on a fresh root, has the lines of its text laid out as
// widgets, closes the scopes and writes the tree out. A popup whose text names neither a window
// nor a screen gets one around it. Values noted in late_ go into the written JSON, and Shorten
// then drops what Usual already knows as a default. The Arranger's working members belong to one
// run of Arrange at a time.
bool Names(const std::vector<Line>& lines, std::initializer_list<std::string_view> wanted) {
  return std::any_of(lines.begin(), lines.end(), [&](const Line& line) {
    return std::any_of(
               line.words.begin(), line.words.end(),
               [&](auto& word) { return std::find(wanted.begin(), wanted.end(), word.text) != wanted.end(); }) ||
           Names(line.below, wanted);
  });
}
const Json& Usual(const std::string& type) {          // what a component says of itself before anything is set
  static std::map<std::string, Json> all;
  auto [known, isNew] = all.try_emplace(type);
  // Only the first call for a type builds a throwaway node and reads the defaults from what is
  // written of it. The map keeps them, and its references stay valid when more types join.
  if (isNew) {
    Node shelf("shelf");
    shelf.SetActive(false);
    ComponentType::Find(type)->add(shelf);
    auto written = WriteTree(shelf);
    for (auto& component : written["components"])
      if (component["type"] == type) known->second = component;
  }
  return known->second;
}
void Shorten(Json& node) {
  for (auto& component : node["components"]) {
    auto& usual = Usual(component["type"]);
    // The const operator[] must not be asked for a key that is missing, so contains comes first.
    // Erasing already yields the next member; only a kept one is stepped over.
    for (auto value = component.begin(); value != component.end();)
      if (value.key() != "type" && usual.contains(value.key()) && usual[value.key()] == value.value())
        value = component.erase(value);
      else ++value;
  }
  // This also removes the null that asking for "components" above puts into a node without any.
  if (node["components"].empty()) node.erase("components");
  if (node.contains("children"))
    for (auto& child : node["children"]) Shorten(child);
}

}  // namespace

Json Arranger::Template(const std::string& name, const std::string& component) {
  return Arrange(name, component, false);
}
// Beside a plain one stands the canvas for what shows itself over the fight: words, films of skills.
Json Arranger::Scene(const std::string& component) {
  // A component with a text of its own is the only root; one without gets a Canvas and the HUD as
  // a second root.
  if (texts_.count(component)) return Json::array({Arrange(component, component, false)});
  Json master{{"name", "HUD"},
              {"components",
               {{{"type", "Canvas"}},
                {{"type", "CanvasScaler"}},
                {{"type", "UICanvas"}, {"canvasType", int(UICanvas_ECANVAS::MASTER)}}}}};
  return Json::array({Arrange(component, component, true), std::move(master)});
}

Json Arranger::Arrange(const std::string& name, const std::string& component, bool canvas) {
  // What the last run left points into a tree that is gone.
  frame_ = {};
  feet_.clear();
  elsewhere_.clear();
  late_.clear();
  scopes_.clear();
  Node shelf("shelf");
  shelf.SetActive(false);
  auto& root = shelf.AddChild(name);
  root.Add<RectTransform>().Stretch();
  auto* type = ComponentType::Find(component);
  auto* main = type ? &type->add(root) : nullptr;
  bool popup = dynamic_cast<PopupBase*>(main);
  if (popup || canvas) root.Add<Canvas>();   // so that it can be switched off while it is covered
  auto* scope = main ? Enter(*main, nullptr) : nullptr;

  Object object{.node = &root, .scope = scope, .at = {name}};
  std::vector<Line> lines;
  if (auto text = texts_.find(name); text != texts_.end()) lines = WithPieces(text->second, scope);
  if (!popup) {
    object.looks.push_back(dynamic_cast<TooltipPanel*>(main) ? "tip" : "whole");
    Finish(object, lines, {});
  } else {
    ReadThis(lines, object);
    auto spot =
        Lay(root, style_.looks.count("popup") ? style_.looks.find("popup")->second : Look(), Flow::Column, "center");
    root.Get<VerticalLayout>()->alignY = AlignY::Middle;
    // Tells whether a word, or the "at" of the look it names, is a place. Only the part before an
    // offset counts: "right-8" is tested as "right".
    auto lifted = [&](const Word& word) {
      auto look = style_.looks.find(word.text);
      auto place = look == style_.looks.end() ? word.text : look->second.Text("at");
      return IsPlace(place.substr(0, place.find_first_of("+- ")));
    };
    auto first = std::find_if(lines.begin(), lines.end(), [](auto& line) { return line.words[0].text != "this"; });
    bool free = first != lines.end() && std::any_of(first->words.begin(), first->words.end(), lifted);
    if (free || Names(lines, {"window", "screen"})) {
      Lines(lines, spot, object.scope);
    } else {
      auto count = [&](Kind kind) {
        return scope ? std::count_if(scope->left.begin(), scope->left.end(), [=](auto& m) { return m.kind == kind; })
                     : 0;
      };
      // Without any lines the number of members decides: one list, two toggles and 16 members
      // still make a window, a second list or a 17th member makes a screen.
      bool full =
          lines.empty() && (count(Kind::List) > 1 || count(Kind::Toggle) > 2 || (scope && scope->left.size() > 16));
      Line window{{name}, {{Word::Name, full ? "screen" : "window", {}}}, lines};
      // ReadThis has had these lines already.
      std::erase_if(window.below, [](auto& line) { return line.words[0].text == "this"; });
      Make(window, spot, object.scope);
    }
    if (scope) PlaceLeftOnScreen(*scope);
    for (auto* one = object.scope; one; one = one->outer) Close(*one);
    static_cast<PopupBase*>(main)->isFullPopup = frame_.full;
    if (auto clip = style_.SoundOf("open"); frame_.window && !clip.empty())
      late_.push_back({&root, component, "alarmAudioSource", clip});
    Apply(object);
  }
  for (auto& [window, foot] : feet_) MarkDecision(*foot.node);
  for (auto& open : scopes_) Close(open);
  for (auto& stray : elsewhere_) BindToNearest(stray);

  auto tree = WriteTree(root);
  for (auto& [node, owner, field, value] : late_) {
    std::vector<std::size_t> path;
    // Indices are put in front, so the path reads from the root down: the third child of the
    // root's first child gives {0, 2}. For the root itself it is empty.
    for (auto* at = node; at != &root; at = at->Parent()) path.insert(path.begin(), at->SiblingIndex());
    auto* json = &tree;
    for (auto place : path) json = &(*json)["children"][place];
    for (auto& one : (*json)["components"])
      if (one["type"] == owner) one[field] = value;
  }
  Shorten(tree);
  return tree;
}

}  // namespace screens
