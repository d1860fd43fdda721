#pragma once
// Makes the tree of objects of a screen from its class and the text that arranges it.
//
// What a class declares and the text leaves out takes its usual place, so that an empty text gives a whole
// screen, too. A widget's class is arranged once, by the text of its own name, wherever a screen uses it.
#include <algorithm>
#include <deque>

#include "client.hpp"
#include "style.hpp"

namespace screens {

using Texts = std::map<std::string, std::vector<Line>, std::less<>>;  // by the name of the class or of the piece

class Arranger {
 public:
  using HasText = std::function<bool(int number)>;
  Arranger(const Style& style, const Texts& texts, HasText hasText, Report report)
      : style_(style), texts_(texts), hasText_(std::move(hasText)), report_(std::move(report)) {}

  // A template whose root holds a component of that class; arranged by the text of that name.
  Json Template(const std::string& name, const std::string& component);
  // A scene that this component runs; on a canvas, if the text says nothing else.
  Json Scene(const std::string& component);

 private:
  enum class Kind { Object, Text, Picture, Button, Toggle, Field, Slider, List, Widget };
  struct Member {                          // of a class: a link that its templates fill
    std::string name;
    bool optional = false, several = false;
    bool any = false;                      // takes several kinds of widgets: a picture, if nothing else is said
    const ComponentType* type = nullptr;   // none: any object
    Kind kind = Kind::Object;
  };
  struct Scope {                           // whose members the lines name
    Component* component;
    Scope* outer;
    std::vector<Member> left;              // nobody has placed them yet
    std::map<std::string, std::vector<Handle<Node>>> several;
  };
  enum class Flow { None, Row, Column, Grid };
  struct Spot {                            // where an object is put
    Node* node = nullptr;
    Flow flow = Flow::None;
    bool full = false;                     // objects in a row are as high as it is
    bool tabs = false, upright = false;
    bool window = false;                   // buttons on a line of their own go to its foot
    bool cover = false;                    // a window stands in its middle
    float each = 0;                        // their width
    std::string align;
    Look texts;                            // of the texts in it, where they say nothing else
  };
  struct Object {                          // in the making
    Node* node;
    Scope* scope;
    Place at;
    Look look;                             // what its line says itself
    std::vector<std::string> looks;        // by name, the later ones go before
    std::vector<std::string> place;        // top, right+20: lifted out of the row
    std::vector<Word> settings;
    std::string says;
    int text = 0;

    bool Is(std::string_view look) const { return std::ranges::count(looks, look) > 0; }
    bool Told(std::string_view setting) const { return std::ranges::count(settings, setting, &Word::text) > 0; }
  };

  const std::vector<Member>& MembersOf(const ComponentType& type);
  Scope* Enter(Component& component, Scope* outer);
  const Member* Find(std::string_view word, Scope*& scope, int& number);
  static Kind KindOf(Node& node);
  void Bind(Object& object, Scope& scope, Member member, int number);
  struct Elsewhere { Node* node; std::string owner, member; };
  bool BindElsewhere(Object& object, const std::string& word);
  void BindToNearest(const Elsewhere& stray);
  void Close(Scope& scope);

  void Lines(const std::vector<Line>& lines, Spot spot, Scope* scope);
  Node* Make(const Line& line, Spot spot, Scope* scope);
  Node* Finish(Object& object, const std::vector<Line>& below, Spot spot);
  void Read(const std::vector<Word>& words, Object& object);
  void ReadName(const std::string& word, Object& object, bool& member);
  Node* EmptyListOf(const Object& object) const;
  bool HasWordForEmpty(const Scope* scope);            // a member that a screen shows in an empty list
  void ReadThis(const std::vector<Line>& lines, Object& object);
  void Apply(Object& object);
  std::vector<Line> Inside(const Object& object, const std::vector<Line>& below);
  std::vector<Line> WithPieces(const std::vector<Line>& lines, Scope* scope);

  Look LookOf(const Object& object, std::initializer_list<std::string_view> base) const;
  void Fit(Object& object, const Look& look, Spot spot, bool stretches);
  void Lift(Object& object, const Look& look);
  static Align AlignOf(std::string_view name);
  Spot Lay(Node& node, const Look& look, Flow usual, std::string_view align);
  Image& Fill(Node& node, const Look& look);
  static Look TextsOf(const Look& look, const Spot& outer);
  Spot DressBox(Object& object, const Look& look, Spot spot);
  Spot DressList(Object& object, ScrollView& view, Spot spot);
  void SayWhenEmpty(Object& object);
  void Adorn(Node& title);
  Spot Screen(Object& object, Spot spot);
  Spot& Foot(const Spot& window);

  Spot Dress(Object& object, Spot spot, bool empty);
  Label& Write(Node& node, const Look& look, const Object& object, std::string_view align);
  void SoundWhenPressed(Node& node);
  Spot DressButton(Object& object, Spot spot, bool empty);
  Spot DressToggle(Object& object, Toggle& toggle, Spot spot, bool empty);
  void SayTheUsual(Object& object);
  void DressSlider(Object& object, Slider& slider, Spot spot);
  void DressField(Object& object, InputField& field, Spot spot);
  void DressText(Object& object, Spot spot);
  void DressPicture(Object& object, Image* image, Spot spot);

  Json Arrange(const std::string& name, const std::string& component, bool canvas);

  using Members = std::vector<Member>;                 // those that are left; each step takes its own
  Node* Put(const Member& member, Spot spot, Scope& scope, std::vector<Word> words = {});
  void PlaceLeft(Scope& scope, Spot spot);             // the members of a widget
  void PlaceLeftOnScreen(Scope& scope);
  Node* ButtonOf(const Member& text) const;
  void PutTitle(Members& left, Scope& scope);
  void PutWaysOut(Members& buttons, Scope& scope);
  void PutWhatThePlayerOwns(Members& left, Scope& scope);
  Spot PutContent(Members& left, Scope& scope, bool hasButtons);
  void PutAtFoot(Members& buttons, Spot spot, Scope& scope);
  void WriteOnButton(const Member& text, Scope& scope);
  void MarkDecision(Node& foot);

  Node& Add(Node& parent, std::string name);
  void Say(const Place& at, const std::string& what) { report_(at, what); }

  const Style& style_;
  const Texts& texts_;
  HasText hasText_;
  Report report_;
  std::deque<Scope> scopes_;
  std::map<const ComponentType*, std::vector<Member>> members_;
  struct { Node* window = nullptr; Node* header = nullptr; Spot content; bool full = false, titled = false; } frame_;
  std::map<Node*, Spot> feet_;                         // by what they stand in
  std::vector<Elsewhere> elsewhere_;                   // bound when all objects are there
  struct Late { Node* node; std::string type, field, value; };
  std::vector<Late> late_;                             // settings that only an open bundle can tell
  int depth_ = 0;
};

bool IsPlace(std::string_view word);                   // "top": lifts an object out of its row

}  // namespace screens
