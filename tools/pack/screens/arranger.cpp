// From lines to objects: members, words, settings.
#include "arranger.hpp"

#include <nlohmann/json.hpp>

#include "engine/companions.hpp"
#include "engine/ui/widgets.hpp"

namespace screens {

// Members ---------------------------------------------------------------------------------------

namespace {

// Turns lines of words into a tree of nodes with components. Make handles one line: it picks a
// name, adds a node, lets Read interpret the words and Finish dress the node, fill it with the
// lines below and close what it opened. Components with members open scopes, chained from the
// innermost outwards; Find looks words up along that chain, and Bind points a field at the node.
// What can't be settled at once waits: numbered members in their scope until Close, other links in
// elsewhere_ and late_.
struct Probe final : LinkMap {             // hears whether a field looks for an object
  // The comma notes the question and still answers null, so a trial reading finds no object
  // through it.
  Node* Resolve(const std::string&) override { return asked = true, nullptr; }
  std::string PathOf(const Node&) override { return {}; }
  bool asked = false;
};
struct Targets final : LinkMap {           // by their place in the list
  explicit Targets(std::vector<Node*> nodes) : nodes(std::move(nodes)) {}
  // The text must be a number below the size of the list; nothing checks it here.
  Node* Resolve(const std::string& place) override { return nodes[std::size_t(std::atoi(place.c_str()))]; }
  std::string PathOf(const Node&) override { return {}; }
  std::vector<Node*> nodes;
};

void AddCompanions(Component& component) {
  if (auto* part = dynamic_cast<HasCompanions*>(&component)) part->AddCompanions();
}
bool Has(const Node& node, const ComponentType& type) {
  return std::any_of(node.Components().begin(), node.Components().end(),
                     [&](auto& one) { return ComponentType::Of(*one) == &type; });
}
// Null if the component has no such field. Callers may skip the check only for names that come
// from MembersOf.
TemplateField* FieldOf(const Component& component, std::string_view name) {
  auto* field = TemplateField::Of(component);
  while (field && name != field->name) field = field->next;
  return field;
}

// Digits only: an empty text, "-1" and "1.5" aren't numbers. The cast is needed because isdigit is
// undefined for negative characters.
bool IsNumber(std::string_view text) {
  return !text.empty() && std::all_of(text.begin(), text.end(), [](char c) { return std::isdigit(std::uint8_t(c)); });
}

}  // namespace

// The order decides, since a node can have several of these: one with both a Button and a Label
// counts as a button.
Arranger::Kind Arranger::KindOf(Node& node) {
  if (node.Get<ScrollView>()) return Kind::List;
  if (node.Get<InputField>()) return Kind::Field;
  if (node.Get<Toggle>()) return Kind::Toggle;
  if (node.Get<Slider>()) return Kind::Slider;
  if (node.Get<Button>()) return Kind::Button;
  if (node.Get<Label>()) return Kind::Text;
  if (node.Get<Graphic>()) return Kind::Picture;
  return node.Components().empty() ? Kind::Object : Kind::Widget;
}

// Learns the members by adding the component to a throwaway node and walking through its fields.
// The result is kept for each type, so this happens only once.
const std::vector<Arranger::Member>& Arranger::MembersOf(const ComponentType& type) {
  auto [known, isNew] = members_.try_emplace(&type);
  if (!isNew) return known->second;
  Node shelf("shelf");
  shelf.SetActive(false);
  auto& component = type.add(shelf);
  for (auto* field = TemplateField::Of(component); field; field = field->next) {
    Member member{.name = field->name, .optional = field->presence == Optional};
    Node made("made");
    made.SetActive(false);
    // What a field makes by default shows what it holds: the first child gives class and kind, and
    // more than one child means a list.
    field->MakeDefault(made);
    member.several = made.ChildCount() > 1;
    if (made.ChildCount()) {
      auto& node = made.ChildAt(0);
      if (!node.Components().empty()) {
        auto& sample = *node.Components()[0];
        member.type = ComponentType::Of(sample);
        AddCompanions(sample);
        if (!member.type) Say({type.name}, fmt::format("the class of its member \"{}\" isn't registered", field->name));
      }
      member.kind = KindOf(node);
    } else {
      // The field made nothing, so it is tried with a name and then with a list of names. If it
      // asks for an object in neither case, it is a plain setting; otherwise any object will do.
      Probe one, several;
      field->Read("?", one);
      field->Read(Json::array({"?"}), several);
      if (!one.asked && !several.asked) continue;    // a setting
      member.any = true;
      member.several = several.asked;
      member.kind = Kind::Picture;
    }
    known->second.insert(known->second.begin(), std::move(member));  // fields are listed from the last one
  }
  return known->second;
}

// Widgets and components without members open no scope, so the words that follow still mean
// members of the outer one. Scopes point at each other and objects keep such pointers, so scopes_
// must not move its elements as it grows.
Arranger::Scope* Arranger::Enter(Component& component, Scope* outer) {
  auto* type = ComponentType::Of(component);
  if (!type || dynamic_cast<Widget*>(&component) || MembersOf(*type).empty()) return outer;
  return &scopes_.emplace_back(Scope{&component, outer, MembersOf(*type), {}});
}
// The innermost scope wins. On success scope is moved to the one that has the member, and number
// is the count behind its name: for a list member "tabs", "tabs3" gives 3 and "tabs" gives 0. On
// failure both stay as they were. Since atoi reads on past the view, the word must end where its
// text ends.
const Arranger::Member* Arranger::Find(std::string_view word, Scope*& scope, int& number) {
  for (auto* at = scope; at; at = at->outer)
    for (auto& member : MembersOf(*ComponentType::Of(*at->component))) {
      bool counted = member.several && word.starts_with(member.name) && IsNumber(word.substr(member.name.size()));
      if (word != member.name && !counted) continue;
      number = counted ? std::atoi(word.data() + member.name.size()) : 0;
      scope = at;
      return &member;
    }
  return nullptr;
}

// Makes the object what the member names.
void Arranger::Bind(Object& object, Scope& scope, Member member, int number) {
  // A field is set by reading a place in a list of nodes; here the list has one node, so the place
  // is "0".
  Targets to({object.node});
  auto* field = FieldOf(*scope.component, member.name);
  auto link = [&] { return field->Read(member.several ? Json::array({"0"}) : Json("0"), to); };
  // The node may already have what the field wants. If not, the member's class is added, or an
  // Image where any object will do, and the link is tried again.
  if (!link()) {
    if (!member.type && !member.any) return;
    auto& made = member.type ? member.type->add(*object.node) : object.node->Add<Image>();
    AddCompanions(made);
    link();
    object.scope = Enter(made, object.scope);
  }
  // The link above gave the field a list of this one object. The whole list is gathered here and
  // set by Close. Numbers count from 1: "tabs3" as the first makes three places and leaves two
  // empty; without a number the object goes to the end.
  if (member.several) {
    auto& all = scope.several[member.name];
    auto place = number > 0 ? std::size_t(number - 1) : all.size();
    all.resize(std::max(all.size(), place + 1));
    all[place] = object.node;
  }
  std::erase_if(scope.left, [&](auto& one) { return one.name == member.name; });
}
// `scrollView.emptyObj` is what the list declares, and stands elsewhere.
bool Arranger::BindElsewhere(Object& object, const std::string& word) {
  auto dot = word.find('.');
  if (dot == word.npos) return false;
  int number = 0;
  auto* scope = object.scope;
  auto owner = word.substr(0, dot), name = word.substr(dot + 1);
  auto* holder = Find(owner, scope, number);
  auto* type = holder ? holder->type : ComponentType::Find(owner);  // a member, or an object of that class
  if (!type) return false;
  for (auto& member : MembersOf(*type)) {
    if (member.name != name) continue;
    if (member.type || member.any) {
      auto& made = member.type ? member.type->add(*object.node) : object.node->Add<Image>();
      AddCompanions(made);
      object.scope = Enter(made, object.scope);
    }
    // Only noted: the owner may come from a line that hasn't been read yet.
    elsewhere_.push_back({object.node, owner, name});
    return true;
  }
  return false;
}
// Lists with alike rows have owners of the same name.
void Arranger::BindToNearest(const Elsewhere& stray) {
  bool bound = false;
  for (auto* around = stray.node->Parent(); around && !bound; around = around->Parent())
    for (auto& open : scopes_)
      if (auto& owner = open.component->node();
          owner.name == stray.owner && (&owner == around || owner.IsBelow(*around)))
        if (auto* field = FieldOf(*open.component, stray.member)) {
          Targets to({stray.node});
          bound |= field->Read("0", to);
        }
}
void Arranger::Close(Scope& scope) {
  for (auto& [name, nodes] : scope.several) {
    std::vector<Node*> found;
    auto places = Json::array();
    // An empty place still takes up a slot in found, so the numbers of the nodes after it stay
    // right.
    for (auto& node : nodes) {
      places.push_back(node ? std::to_string(found.size()) : "-");
      found.push_back(node.get());
    }
    Targets to(std::move(found));
    FieldOf(*scope.component, name)->Read(places, to);
  }
  scope.several.clear();
}

// Words -----------------------------------------------------------------------------------------

void Arranger::Read(const std::vector<Word>& words, Object& object) {
  int number = 0;
  // A word that an open scope or the style knows isn't taken for a class, and a class that the
  // object has isn't added again.
  for (auto& word : words)                 // classes first: members may be about their objects
    if (auto* scope = object.scope;
        word.kind == Word::Name && !Find(word.text, scope, number) && !style_.looks.count(word.text))
      if (auto* type = ComponentType::Find(word.text); type && !Has(*object.node, *type)) {
        auto& made = type->add(*object.node);
        AddCompanions(made);
        object.scope = Enter(made, object.scope);
      }
  bool member = false;
  for (auto& word : words) {
    if (word.kind == Word::Saying) object.says = word.text;
    else if (word.kind == Word::Setting) object.settings.push_back(word);
    else ReadName(word.text, object, member);
  }
}

// Tries the meanings in a fixed order, and the first that fits wins: number, size, member, link
// elsewhere, fixed word, place, look, class. The word must not be empty.
void Arranger::ReadName(const std::string& word, Object& object, bool& member) {
  constexpr int FirstText = 1000;          // smaller numbers are sizes
  if (IsNumber(word)) {
    int number = std::atoi(word.c_str());
    if (number >= FirstText) {
      object.text = number;
      if (!hasText_(number)) Say(object.at, "there is no text " + word + ", and sizes are smaller");
      return;
    }
    object.look.Set("width", word);
    return object.look.Set("height", "-1");
  }
  // The scan only tests the form; the pieces are stored as they were written. "300x80" sets both
  // sizes.
  if (float width, height; std::sscanf(word.c_str(), "%fx%f", &width, &height) == 2) {
    object.look.Set("width", word.substr(0, word.find('x')));
    return object.look.Set("height", word.substr(word.find('x') + 1));
  }
  // "x80" sets the height alone, and "300x" below the width alone.
  if (word[0] == 'x' && IsNumber(word.substr(1))) return object.look.Set("height", word.substr(1));
  if (word.back() == 'x' && IsNumber(word.substr(0, word.size() - 1)))
    return object.look.Set("width", word.substr(0, word.size() - 1));

  auto* scope = object.scope;
  int number = 0;
  bool look = style_.looks.count(word);
  // A word can be both a member and a look. It is the member until the line has bound one; after
  // that it is the look.
  if (auto* found = Find(word, scope, number); found && !(member && look)) {
    member = true;
    return Bind(object, *scope, *found, number);
  }
  if (BindElsewhere(object, word)) return;
  if (word == "grow" || word == "hidden" || word == "fit") return object.look.Set(word, "");
  // Tested without its offset: "left+20" is looked up as "left" but stored whole.
  if (IsPlace(word.substr(0, word.find_first_of("+-")))) return object.place.push_back(word);
  if (look) return object.looks.push_back(word);
  // The first pass of Read has already added the class, so there is nothing left to do or to
  // report.
  if (ComponentType::Find(word)) return;

  // Only reached by a word that means nothing; the list serves to suggest a similar one.
  std::vector<std::string> known = style_.Words();
  for (auto* at = object.scope; at; at = at->outer)
    for (auto& one : MembersOf(*ComponentType::Of(*at->component))) known.push_back(one.name);
  for (auto* one : {"grow", "hidden", "top", "bottom", "left", "right", "middle", "over", "this"}) known.push_back(one);
  auto* inner = object.scope ? ComponentType::Of(*object.scope->component) : nullptr;
  Say(object.at, fmt::format("{} has no \"{}\"{}", inner ? inner->name : "the style", word, Suggestion(word, known)));
}

// `this` speaks of the object that the lines stand in; what its own line says goes before.
void Arranger::ReadThis(const std::vector<Line>& lines, Object& object) {
  for (auto& line : lines) {
    if (line.words.empty() || line.words[0].text != "this") continue;
    // Works on the same node, so classes and members take effect at once. They may open scopes,
    // which is why the scope is carried back.
    Object usual{.node = object.node, .scope = object.scope, .at = object.at};
    Read({line.words.begin() + 1, line.words.end()}, usual);
    object.scope = usual.scope;
    usual.look.Add(object.look);
    object.look = std::move(usual.look);
    bool inList = !object.looks.empty() && object.looks[0] == "cell";  // the usual look of rows counts least
    // Put before the object's own looks, but after "cell": own "cell", "big" and usual "row"
    // become "cell", "row", "big".
    object.looks.insert(object.looks.begin() + inList, usual.looks.begin(), usual.looks.end());
    // Apply goes through the settings in order, so the object's own come later and win.
    object.settings.insert(object.settings.begin(), usual.settings.begin(), usual.settings.end());
    if (object.place.empty()) object.place = usual.place;
    if (object.says.empty()) object.says = usual.says;
    if (!object.text) object.text = usual.text;
  }
}

void Arranger::Apply(Object& object) {
  for (auto& [kind, name, value] : object.settings) {
    // The same text can be read in several ways, tried in this order: colour, JSON, plain text.
    // For "12" the field is offered the number first and then the text, and the first that it
    // accepts counts.
    std::vector<Json> readings;
    if (style_.colors.count(value) || value.starts_with('#'))
      WriteValue(readings.emplace_back(), style_.ColorOf(value));
    if (auto json = Json::parse(value, nullptr, false); !json.is_discarded()) readings.push_back(json);
    readings.push_back(value);
    Component* owner = nullptr;
    bool read = false;
    Probe nothing;
    auto& components = object.node->Components();
    // The component added last is asked first, and only the first one that has such a field gets
    // the setting.
    for (auto one = components.rbegin(); one != components.rend() && !owner; ++one)
      if (auto* field = FieldOf(**one, name)) {
        owner = one->get();
        read = std::any_of(readings.begin(), readings.end(), [&](auto& json) { return field->Read(json, nothing); });
      }
    if (read) continue;
    // The field exists but refused the value. With a colon in it the value isn't reported as a
    // mistake but kept for later, with the names of class and field.
    if (owner && value.find(':') != value.npos) {
      late_.push_back({object.node, ComponentType::Of(*owner)->name, name, value});
      continue;
    }
    if (Style::IsLook(name)) {
      object.look.Set(name, value);
      continue;
    }
    std::vector<std::string> known;
    for (auto& component : components)
      for (auto* field = TemplateField::Of(*component); field; field = field->next) known.emplace_back(field->name);
    Say(object.at, owner ? fmt::format("{} can't be \"{}\"", name, value)
                         : fmt::format("there is no setting \"{}\"{}", name, Suggestion(name, known)));
  }
}

// Lines -----------------------------------------------------------------------------------------

static constexpr int Deepest = 24;         // else a piece stands in itself

// Alike names are numbered from 2: Text, Text2, Text3.
Node& Arranger::Add(Node& parent, std::string name) {   // links find their objects by name
  auto unique = name;
  for (int i = 2; parent.Child(unique); ++i) unique = name + std::to_string(i);
  auto& added = parent.AddChild(unique);
  added.Add<RectTransform>();
  return added;
}

void Arranger::Lines(const std::vector<Line>& lines, Spot spot, Scope* scope) {
  for (auto& line : lines)
    if (line.words.empty() || line.words[0].text != "this") Make(line, spot, scope);
}

Node* Arranger::Make(const Line& line, Spot spot, Scope* scope) {
  if (depth_ > Deepest) return Say(line.at, "stands in itself"), nullptr;
  ++depth_;
  // A null pointer with a deleter: the deleter runs on each way out of the method, so depth_ is
  // counted down there too.
  auto leave = std::shared_ptr<void>(nullptr, [this](void*) { --depth_; });

  int number = 0;
  auto& first = line.words[0];
  std::string name;
  // A member's name is preferred, wherever it stands in the line. The scope is copied for each
  // word because Find moves it.
  for (auto& word : line.words)
    if (auto* at = scope; word.kind == Word::Name && Find(word.text, at, number)) {
      name = word.text;
      break;
    }
  for (auto& word : line.words)
    if (name.empty() && word.kind == Word::Name && !IsNumber(word.text)) name = word.text;
  // Also replaces a name found above when the line begins with a saying or with a number of four
  // digits or more, which ReadName takes for a text.
  if (name.empty() || first.kind == Word::Saying || (IsNumber(first.text) && first.text.size() > 3)) name = "Text";

  Object object{.node = &Add(*spot.node, name), .scope = scope, .at = line.at};
  Read(line.words, object);
  if (auto* list = EmptyListOf(object)) {
    // Hangs the object into the list instead of the spot; a place given in the line is dropped.
    object.node->SetParent(list, false);
    object.place = {"middle"};
  }
  return Finish(object, line.below, spot);
}

// What stands in an object: the lines below it, or those that its class has everywhere.
std::vector<Line> Arranger::Inside(const Object& object, const std::vector<Line>& below) {
  // Lines of its own replace those of the class altogether; the two aren't mixed.
  if (!below.empty()) return WithPieces(below, object.scope);
  auto& components = object.node->Components();
  for (auto one = components.rbegin(); one != components.rend(); ++one)
    if (auto* type = ComponentType::Of(**one))
      if (auto text = texts_.find(type->name); text != texts_.end()) return WithPieces(text->second, object.scope);
  return {};
}

// A line that is nothing but the name of a text without a class stands for the lines of that text.
std::vector<Line> Arranger::WithPieces(const std::vector<Line>& lines, Scope* scope) {
  std::vector<Line> all;
  for (auto& line : lines) {
    int number = 0;
    auto* in = scope;
    auto& first = line.words[0];
    // Members and classes go before a text of the same name, and a second word on the line makes
    // it an ordinary object.
    bool piece = line.words.size() == 1 && first.kind == Word::Name && texts_.count(first.text) &&
                 !Find(first.text, in, number) && !ComponentType::Find(first.text);
    if (!piece) {
      all.push_back(line);
      continue;
    }
    if (depth_ > Deepest) return Say(line.at, "stands in itself"), all;
    // The depth is shared with Make, so a text that contains itself ends with a message whether it
    // goes through pieces, objects or both.
    ++depth_;
    auto found = WithPieces(texts_.find(first.text)->second, scope);
    --depth_;
    all.insert(all.end(), found.begin(), found.end());
  }
  return all;
}

Node* Arranger::Finish(Object& object, const std::vector<Line>& below, Spot spot) {
  // Scopes that were opened on this node come first in the chain; outer is the first that belongs
  // to another node. Those before it are closed at the end.
  auto* outer = object.scope;
  while (outer && &outer->component->node() == object.node) outer = outer->outer;
  auto lines = Inside(object, below);
  auto* view = object.node->Get<ScrollView>();
  // For a list whose owner, on the same node, has such a member, the lines below describe a row
  // and not the list itself. Find may have climbed to a scope further out, and then the find is
  // dropped.
  const Member* cell = nullptr;
  Scope* owner = object.scope;
  if (int number; view && owner && owner != outer)
    for (auto* name : {"Origin", "origin", "cell"})
      if (!cell) cell = Find(name, owner, number);
  if (owner && cell && &owner->component->node() != object.node) cell = nullptr;

  // With a row the "this" lines speak of the row, so they are passed on to it instead. Apply comes
  // after, because "this" can bring settings.
  if (!cell) ReadThis(lines, object);
  Apply(object);
  bool plain = lines.empty() || (lines.size() == 1 && lines[0].words[0].text == "this");
  auto inside = Dress(object, spot, plain);
  if (cell) {
    // Makes up a line named after the member, with the given lines below it, and sends it through
    // Make, so a row is bound and filled like other objects. It gets the look "cell" unless its
    // lines begin with "this".
    Line line{object.at, {{Word::Name, cell->name, {}}}, lines};
    bool told = !lines.empty() && lines[0].words[0].text == "this";
    if (!told) line.words.push_back({Word::Name, "cell", {}});
    inside.node = &view->content->node();
    auto* made = Make(line, inside, owner);
    // As wide as the view, if it has no size.
    if (made && dynamic_cast<RecyclingView*>(view)) made->GetOrAdd<RectTransform>().Stretch();
  } else {
    Lines(lines, inside, object.scope);
  }
  // Closing must wait until the children are made, since they fill the numbered members. Only an
  // object without lines of its own, apart from a single "this", has its unnamed members placed.
  for (auto* scope = object.scope; scope != outer; scope = scope->outer) {
    if (plain) PlaceLeft(*scope, inside);
    Close(*scope);
  }
  // Done after the children are added, or they would come behind the foot.
  if (auto foot = feet_.find(inside.node); inside.window && foot != feet_.end()) foot->second.node->SetAsLastSibling();
  if (object.look.Has("hidden") || LookOf(object, {}).Has("hidden")) object.node->SetActive(false);
  return object.node;
}

}  // namespace screens
