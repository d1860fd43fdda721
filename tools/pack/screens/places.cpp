// Where members stand that the text leaves out.
#include "arranger.hpp"
#include "engine/ui/widgets.hpp"
#include "ui/text/zw_tmpro.hpp"

using namespace std::literals;

namespace screens {

namespace {

// Finds the words anywhere in the name, also in the middle of a longer one. Only the name is put
// into lower case, so the words must be given in lower case. The cast keeps std::tolower defined
// for characters beyond ASCII.
bool Says(std::string_view name, std::initializer_list<std::string_view> words) {
  std::string lower;
  for (char c : name) lower += char(std::tolower(std::uint8_t(c)));
  return std::any_of(words.begin(), words.end(), [&](auto word) { return lower.find(word) != lower.npos; });
}
// "back" is also in "background", so backgroundBtn counts as closing; PlaceLeftOnScreen therefore
// takes covers out before the ways out.
bool Closes(std::string_view name) { return Says(name, {"close", "exit", "back", "quit"}); }
bool Declines(std::string_view name) { return Says(name, {"cancel", "nobtn", "btnno", "later", "skip"}); }
// Declines is asked first: cancelPurchaseBtn has "purchase" in it and still does not decide.
bool Decides(std::string_view name) {
  return !Declines(name) &&
         Says(name, {"ok",     "yes",      "confirm", "buy",  "purchase",  "start", "receive", "reward", "getbtn",
                     "clear",  "complete", "enter",   "join", "challenge", "apply", "enhance", "awake",  "levelup",
                     "fusion", "equip",    "craft",   "use",  "send",      "save",  "change",  "add"});
}
bool Covers(std::string_view name) { return Says(name, {"full", "outside", "background", "blank"}); }

// Moves the wanted members into a list of their own; both lists keep their order. std::erase_if
// asks once for each member, so the copy made inside the condition is made once, before the member
// goes.
auto Take(auto& members, auto&& wanted) {
  std::remove_reference_t<decltype(members)> taken;
  std::erase_if(members, [&](auto& member) { return wanted(member) && (taken.push_back(member), true); });
  return taken;
}
std::vector<Word> Names(std::initializer_list<const char*> names) {
  std::vector<Word> words;
  for (auto* name : names) words.push_back({Word::Name, name, {}});
  return words;
}

}  // namespace

// What is shown while a list is empty, as emptyObj below it, stands in the middle of the list; if that has room of its
// own.
Node* Arranger::EmptyListOf(const Object& object) const {
  auto place = object.node->SiblingIndex();
  // A first child has nothing before it, and an object with a place of its own stays there.
  if (!place || !object.place.empty() || !Says(object.node->name, {"empty", "noneobj"})) return nullptr;
  auto& before = object.node->Parent()->ChildAt(place - 1);
  auto* room = before.Get<ScrollView>() ? before.Get<LayoutElement>() : nullptr;
  // A preferred height is room in any frame; a list that merely stretches has room only on a full
  // screen.
  bool has = room && (room->preferredHeight > 0 || (frame_.full && room->flexibleHeight > 0));
  return has ? &before : nullptr;
}
// Goes from the given scope to the outermost, so a member such as emptyText in an enclosing
// component is enough.
bool Arranger::HasWordForEmpty(const Scope* scope) {
  for (; scope; scope = scope->outer)
    for (auto& member : MembersOf(*ComponentType::Of(*scope->component)))
      if (Says(member.name, {"empty", "none", "nothing"})) return true;
  return false;
}

// Composes the line that the text lacks, the member's name first and its words after it, and has
// Make build it. Words from the caller win. Without them a button that closes becomes "close", and
// objects, pictures and widgets take what the style has for their name.
Node* Arranger::Put(const Member& member, Spot spot, Scope& scope, std::vector<Word> words) {
  if (words.empty() && member.kind == Kind::Button && Closes(member.name)) words = {{Word::Name, "close", {}}};
  if (words.empty())
    if (auto* usual = style_.WordsFor(member.name);
        usual && (member.kind == Kind::Object || member.kind == Kind::Picture || member.kind == Kind::Widget))
      words = *usual;
  Line line{{scope.component->node().name}, {{Word::Name, member.name, {}}}, {}};
  line.words.insert(line.words.end(), words.begin(), words.end());
  bool says = std::any_of(words.begin(), words.end(), [](auto& word) { return word.kind == Word::Saying; });
  // Without words from caller or style, a text shows its own readable name: noticeText says
  // "Notice". An object does the same, but faint.
  if (!says && words.empty() && (member.kind == Kind::Text || member.kind == Kind::Object)) {
    line.words.push_back({Word::Saying, ReadableName(member.name), {}});
    if (member.kind == Kind::Object) line.words.push_back({Word::Name, "faint", {}});
  }
  // A member that stands for several is made three times: slot gives slot1, slot2 and slot3, and
  // the result is the last.
  if (!member.several) return Make(line, spot, &scope);
  Node* last = nullptr;
  for (int i = 1; i <= 3; ++i) {
    line.words[0].text = fmt::format("{}{}", member.name, i);
    last = Make(line, spot, &scope);
  }
  return last;
}

// A widget that nobody has arranged: pictures, then texts below each other, then what is pressed.
void Arranger::PlaceLeft(Scope& scope, Spot spot) {
  int same = 0;                            // a slot in a slot of the same kind ends there
  // The scope counts itself, so 1 is usual; 2 means that an enclosing component has the same type.
  for (auto* at = &scope; at; at = at->outer) same += typeid(*at->component) == typeid(*scope.component);
  if (same > 1) return;
  // Emptied before anything is placed, so a second call for this scope has nothing to place again.
  auto left = std::exchange(scope.left, {});
  std::erase_if(left, [](auto& member) { return member.optional; });
  auto text = [](const Member& member) { return member.kind == Kind::Text; };
  // In a row, two or more texts share a column: icon, nameText and levelText become the icon and,
  // beside it, both texts below each other.
  bool media = spot.flow == Flow::Row && std::count_if(left.begin(), left.end(), text) > 1;
  Spot column = spot;
  // One pass for each group of kinds; within a group the members keep their order.
  for (auto kinds : {std::vector{Kind::Picture, Kind::Widget}, std::vector{Kind::Text},
                     std::vector{Kind::Object, Kind::Slider, Kind::Field, Kind::List, Kind::Toggle, Kind::Button}})
    for (auto& member : left) {
      if (std::find(kinds.begin(), kinds.end(), member.kind) == kinds.end()) continue;
      // The column is made at the first text, when the pictures already stand in the row. From
      // then on column.node differs from spot.node, and further texts join it.
      if (media && text(member) && column.node == spot.node) {
        Object object{.node = &Add(*spot.node, "Texts"), .scope = nullptr, .looks = {"column"}};
        object.look.Set("grow", "");
        column = DressBox(object, LookOf(object, {}), spot);
      }
      Put(member, text(member) ? column : spot, scope);
    }
}

// The order of steps matters. Captions leave the list while their buttons are still in it, and are
// written last, when those buttons stand in the window. Covers, title and ways out each take their
// members first; what remains goes to the content and the foot.
void Arranger::PlaceLeftOnScreen(Scope& scope) {
  auto left = std::exchange(scope.left, {});
  std::erase_if(left, [](auto& member) { return member.optional; });
  if (!frame_.window || left.empty()) return;
  auto isButton = [](auto& member) { return member.kind == Kind::Button; };
  auto captions = Take(left, [&](auto& text) {
    // okText and okBtn both read "Ok", so the text goes onto the button instead of getting a place
    // of its own.
    auto named = [&](auto& member) { return isButton(member) && ReadableName(member.name) == ReadableName(text.name); };
    return text.kind == Kind::Text && (ButtonOf(text) || std::ranges::any_of(left, named));
  });
  PutTitle(left, scope);
  // Such a button, closeFullBtn for instance, stands beside the window, as first child of the
  // window's parent. The word "behind" also keeps Put from making it a "close".
  for (auto& cover : Take(left, [&](auto& m) { return isButton(m) && Covers(m.name) && Closes(m.name); }))
    Put(cover, {.node = frame_.window->Parent()}, scope, Names({"behind"}))->SetAsFirstSibling();
  auto buttons = Take(left, isButton);
  PutWaysOut(buttons, scope);
  if (frame_.full) PutWhatThePlayerOwns(left, scope);
  // Asked after PutWaysOut has taken its buttons, so a close button alone calls for no panel.
  auto spot = PutContent(left, scope, !buttons.empty());
  PutAtFoot(buttons, spot, scope);
  for (auto& caption : captions) WriteOnButton(caption, scope);
}

// The button of the same name, on which a text is written
Node* Arranger::ButtonOf(const Member& text) const {
  Node* found = nullptr;
  // Only nodes with a Button count, or a text already in the window could be found by its own
  // name. Hidden nodes are searched too.
  frame_.window->Walk(Hidden::Include, [&](Node& node) {
    if (node.Get<Button>() && ReadableName(node.name) == ReadableName(text.name)) found = &node;
    return !found;
  });
  return found;
}
void Arranger::WriteOnButton(const Member& text, Scope& scope) {
  auto* button = ButtonOf(text);
  if (!button) return;
  // A label already on the button is taken over with its looks, and only a new one is dressed.
  // Either way it gets the text's name.
  auto* label = button->Child("Label");
  Object object{.node = label ? label : &Add(*button, "Label"), .scope = &scope};
  object.node->name = text.name;
  if (!label) DressText(object, {.node = button, .flow = Flow::Row, .align = "center"});
  Bind(object, scope, text, 0);
}

void Arranger::PutTitle(Members& left, Scope& scope) {
  auto isTitle = [](auto& member) { return member.kind == Kind::Text && Says(member.name, {"title", "barname"}); };
  auto title = std::ranges::find_if(left, isTitle);
  // A frame gets one title. Once it has one, other title texts stay in the list and are placed
  // with the content.
  if (frame_.titled || title == left.end()) return;
  frame_.titled = true;
  auto looks = Names({"title", "grow"});
  // The title shows the name of the component's node: PopupYesNo gives "Yes No".
  looks.push_back({Word::Saying, ReadableName(scope.component->node().name), {}});
  Spot header{.node = frame_.header, .flow = Flow::Row, .align = "left"};
  Put(*title, frame_.full ? header : frame_.content, scope, looks)->SetAsFirstSibling();
  // Put reads the member through this iterator, so it may leave the list only now.
  left.erase(title);
}
// Runs after PutTitle: on a full screen "back" becomes the first sibling later than the title and
// so stands before it. A window gets "close", which the basic style puts at the top right.
void Arranger::PutWaysOut(Members& buttons, Scope& scope) {
  for (auto& button : Take(buttons, [](auto& member) { return Closes(member.name); }))
    if (frame_.full)
      Put(button, {.node = frame_.header, .flow = Flow::Row}, scope, Names({"back"}))->SetAsFirstSibling();
    else Put(button, {.node = frame_.window, .flow = Flow::Column}, scope, Names({"close"}));
}
void Arranger::PutWhatThePlayerOwns(Members& left, Scope& scope) {
  // The type decides here, not the member's name; members without a type stay in the list.
  for (auto& bar : Take(left, [](auto& m) { return m.type && m.type->name == "UserResourceBar"sv; })) {
    // An empty box that grows takes the free width of the header row and pushes the bar to the far
    // end.
    Object push{.node = &Add(*frame_.header, "Space"), .scope = nullptr, .looks = {"space"}};
    push.look.Set("grow", "");
    DressBox(push, LookOf(push, {}), {.node = frame_.header, .flow = Flow::Row});
    Put(bar, {.node = frame_.header, .flow = Flow::Row}, scope);
  }
}

// Several toggles are tabs. A full screen has lists in the middle, and all else at the right. Gives where buttons go.
Arranger::Spot Arranger::PutContent(Members& left, Scope& scope, bool hasButtons) {
  auto spot = frame_.content;
  auto isToggle = [](auto& member) { return member.kind == Kind::Toggle; };
  auto isList = [](auto& member) { return member.kind == Kind::List; };
  // A single toggle is no tab and is placed with the rest, unless it stands for several.
  if (std::ranges::count_if(left, isToggle) > 1 ||
      std::ranges::any_of(left, [&](auto& m) { return isToggle(m) && m.several; })) {
    Object tabs{.node = &Add(*spot.node, "tabs"), .scope = &scope, .looks = {"tabs"}};
    if (frame_.full) tabs.look.Set("width", "168");
    auto inside = DressBox(tabs, LookOf(tabs, {}), spot);
    for (auto& toggle : Take(left, isToggle)) Put(toggle, inside, scope);
  }
  if (frame_.full) {
    auto column = [&](const char* name, const char* look, const char* width) {
      Object part{.node = &Add(*frame_.content.node, name), .scope = nullptr, .looks = {look}};
      width ? part.look.Set("width", width) : part.look.Set("grow", "");
      return DressBox(part, LookOf(part, {}), frame_.content);
    };
    auto lists = Take(left, isList);
    if (!lists.empty()) {
      auto middle = column("Lists", "roomy", nullptr);
      for (auto& list : lists) Put(list, middle, scope);
    }
    // Beside lists the panel is 340 wide; without them it grows. With no members left and no
    // buttons there is no panel, and the spot stays the frame's content.
    if (!left.empty() || hasButtons) spot = column("Panel", "panel", lists.empty() ? nullptr : "340");
  }
  for (auto& member : left) Put(member, spot, scope);
  return spot;
}

// What declines stands at the left, what decides at the right.
void Arranger::PutAtFoot(Members& buttons, Spot spot, Scope& scope) {
  // cancelBtn gives 0, infoBtn 1 and buyBtn 2. The sort is stable, so equal ones keep the order of
  // the members.
  auto order = [](const Member& m) { return Declines(m.name) ? 0 : Decides(m.name) ? 2 : 1; };
  std::ranges::stable_sort(buttons, {}, order);
  bool begun = feet_.count(spot.node);     // by a line of its own
  for (auto& button : buttons) {
    auto* made = Put(button, Foot(spot), scope);
    // In a foot that stood before, new buttons come after the old ones, so one that declines has
    // to be moved to the front. In a new foot the sort has seen to it.
    if (begun && !order(button)) made->SetAsFirstSibling();
  }
  // A foot begun earlier would otherwise stand before the content placed since.
  if (auto foot = feet_.find(spot.node); foot != feet_.end()) foot->second.node->SetAsLastSibling();
}

// Each foot has one button in the accent colour: the last one that decides, if no line says which.
void Arranger::MarkDecision(Node& foot) {
  constexpr int Ok = 10267;
  auto act = style_.ColorOf("act");
  Node* decides = nullptr;
  for (std::size_t i = 0; i < foot.ChildCount(); ++i) {
    auto& button = foot.ChildAt(i);
    auto* face = button.Get<Button>() ? button.Get<Image>() : nullptr;
    if (!face) continue;
    // A button in the accent colour settles it, and the foot stays as it is.
    if (face->color == act) return;
    auto* caption = button.Child("Label");
    auto* text = caption ? caption->Get<ZWTMPro>() : nullptr;
    // Either the name or the label's string ID is enough. Later buttons replace earlier ones: of
    // yesBtn and buyBtn, in this order, buyBtn is marked.
    if (Decides(button.name) || (text && text->stringID == Ok)) decides = &button;
  }
  if (!decides) return;
  decides->Get<Image>()->color = act;
  for (auto* label : decides->GetAllInChildren<Label>(Hidden::Include)) label->color = style_.ColorOf("onact");
}

}  // namespace screens
