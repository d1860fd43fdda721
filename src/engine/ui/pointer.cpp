/*
 * Turns what devices report into calls of the handlers that widgets derive from. Each pair of
 * pointer id and button has a record that lasts from report to report: a press looks upwards from
 * the topmost object for the takers of press, click and drag, moves may make a drag of it, and the
 * release ends it. Hovering is followed in the records of button 0 alone. Objects are held by
 * handles and tested before use, since a handler may destroy them.
 */
#include "engine/ui/pointer.hpp"

#include <algorithm>
#include <map>

#include "engine/ui/input.hpp"
#include "engine/ui/input_field.hpp"
#include "engine/ui/pointer_reports.hpp"
#include "engine/ui/scan.hpp"

namespace engine {

namespace {

constexpr float DragThreshold = 10;       // pixels that a press may move and still be a click
constexpr double DoubleClick = 0.3;       // seconds from one click to the press of the next,
constexpr float DoubleReach = 40;         // and pixels, as a finger comes down beside itself

struct Pointer {
  PointerEvent event;
  bool down = false, dragging = false;
  Handle<Node> clicks;                    // who takes the click
  std::vector<Handle<Node>> entered;      // from the object under it upwards
  Handle<Node> clicked;                   // by the last click
  Vec2 clickedAt;
  // Before the first click this is -1, so even a press at time 0 comes 1 second after it, more
  // than DoubleClick, and may click.
  double clickTime = -1;
};
// Callers hold references to records while handlers run; a map keeps them valid when another
// pointer adds its own. The map is never destroyed.
std::map<std::pair<int, int>, Pointer>& All() {  // by pointer and button
  static auto& all = *new std::map<std::pair<int, int>, Pointer>;
  return all;
}
Pointer& Of(int id, int button) {
  auto& pointer = All()[{id, button}];
  pointer.event.id = id;
  pointer.event.button = button;
  return pointer;
}

template <class H>
Node* Taker(Node* from) {                 // the nearest object that handles it
  for (; from; from = from->Parent())
    for (auto& component : from->Components())
      if (component->ActiveAndEnabled() && dynamic_cast<H*>(component.get())) return from;
  return nullptr;
}

// The point is inside when it lies on the same side of all four edges, which works for turned and
// mirrored widgets too. With corners (0,0), (0,10), (10,10), (10,0), the point (5,5) is right of
// each edge; (15,5) is left of the third one and so outside.
bool Inside(const Scan::Item& item, Vec2 point) {
  auto area = item.area;
  Vec2 corners[] = {area.Min(), {area.Min().x, area.Max().y}, area.Max(), {area.Max().x, area.Min().y}};
  for (auto& corner : corners) {
    auto at = item.place.Point(corner);
    corner = (item.camera ? item.camera->ToScreen(at) : at).XY();
  }
  int left = 0, right = 0;
  for (int i = 0; i < 4; ++i) {
    auto side = corners[(i + 1) % 4] - corners[i], to = point - corners[i];
    (side.x * to.y - side.y * to.x > 0 ? left : right) += 1;
  }
  return left == 0 || right == 0;
}

// Only the difference between the old and the new chain is told: from a button to the panel around
// it, the button gets an exit and the panel nothing.
void Hover(Pointer& pointer, Node* over) {
  pointer.event.over = over;
  std::vector<Handle<Node>> now;
  for (auto* node = over; node; node = node->Parent()) now.push_back(node);
  auto before = std::exchange(pointer.entered, now);
  for (auto& node : before)
    if (node && std::find(now.begin(), now.end(), node) == now.end())
      Pointers::Send(*node, &HoverHandler::OnPointerExit, pointer.event);
  for (auto& node : now)
    if (node && std::find(before.begin(), before.end(), node) == before.end())
      Pointers::Send(*node, &HoverHandler::OnPointerEnter, pointer.event);
}
Node* Topmost(Vec2 point) {
  auto hits = Pointers::HitsAt(point);
  return hits.empty() ? nullptr : hits.front();
}

void Drag(Pointer& pointer) {
  auto& event = pointer.event;
  if (!pointer.down || !event.dragged) return;
  if (!pointer.dragging) {
    // Measured from the press, not from the last move: from (100,100) to (106,108) is exactly 10
    // pixels and starts the drag.
    if ((event.position - event.pressPosition).Length() < DragThreshold) return;
    pointer.dragging = true;
    // When one object took both press and drag, it stays pressed until LetGo; otherwise clearing
    // `pressed` keeps LetGo from sending a second OnPointerUp.
    if (event.pressed && !(event.pressed == event.dragged)) {  // the button under a dragged list lets go
      Pointers::Send(*event.pressed, &PressHandler::OnPointerUp, event);
      event.pressed = nullptr;
    }
    event.willClick = false;
    if (event.dragged) Pointers::Send(*event.dragged, &DragHandler::OnBeginDrag, event);
  }
  if (event.dragged) Pointers::Send(*event.dragged, &DragHandler::OnDrag, event);
}

void LetGo(Pointer& pointer, bool click) {
  auto& event = pointer.event;
  // Ends a press once, however often it is called; a release without a press stops here.
  if (!std::exchange(pointer.down, false)) return;
  if (event.pressed) Pointers::Send(*event.pressed, &PressHandler::OnPointerUp, event);
  // Sliding off the button before letting go gives no click: the taker under the pointer must be
  // the one found at the press.
  if (click && event.willClick && pointer.clicks && Taker<ClickHandler>(event.over.get()) == pointer.clicks.get()) {
    pointer.clicked = pointer.clicks, pointer.clickedAt = event.position, pointer.clickTime = Clock::Real();
    Pointers::Send(*pointer.clicks, &ClickHandler::OnPointerClick, event);
  }
  if (std::exchange(pointer.dragging, false) && event.dragged)
    Pointers::Send(*event.dragged, &DragHandler::OnEndDrag, event);
  event.pressed = event.dragged = pointer.clicks = nullptr;
  event.willClick = false;
}

}  // namespace

std::vector<Node*> Pointers::HitsAt(Vec2 point) {
  std::vector<Node*> hits;
  auto& scan = Scan::Canvases();
  scan.Each([&](const Scan::Item& item) {
    if (!item.touchable) return;
    if (item.clip >= 0 && !scan.clips[std::size_t(item.clip)].Contains(point)) return;
    if (Inside(item, point)) hits.push_back(&item.graphic->node());
  });
  std::reverse(hits.begin(), hits.end());
  return hits;
}
Node* Pointers::Over(int id) { return Of(id, 0).event.over.get(); }
void Pointers::Tap(Node& node) {
  Vec3 at = node.WorldPosition();
  Canvas* canvas = node.GetInParents<Canvas>();
  if (auto* rect = node.rect()) { auto corners = rect->Corners(); at = (corners[0] + corners[2]) / 2; }
  auto pixels = canvas ? canvas->ToScreen(at) : Camera::Main() ? Camera::Main()->ToScreen(at).XY() : at.XY();
  Input::PressPointer(pixels);
  Input::LiftFinger(pixels);
}

// What devices report ---------------------------------------------------------------------------

void PointerReports::Moved(int id, Vec2 position) {
  auto* over = Topmost(position);
  for (auto& [key, pointer] : All()) {
    if (key.first != id || (key.second && !pointer.down)) continue;
    auto& event = pointer.event;
    event.delta = position - event.position;
    event.position = position;
    if (key.second == 0) Hover(pointer, over);
    else event.over = over;
    Drag(pointer);
  }
}
void PointerReports::Pressed(int id, int button, Vec2 position) {
  auto& pointer = Of(id, button);
  // Ends a press whose release was never reported, without a click.
  LetGo(pointer, false);
  auto& event = pointer.event;
  event.position = event.pressPosition = position;
  event.delta = {};
  auto* over = Topmost(position);
  if (button == 0) Hover(pointer, over);
  else event.over = over;
  pointer.down = true;
  if (auto* field = InputField::Focused(); field && !(over && (over == &field->node() || over->IsBelow(field->node()))))
    field->Unfocus();
  // A press within 0.3 seconds and 40 pixels of the last click counts only if the same object
  // still takes clicks at the old place. If the first click closed a dialog, the second doesn't
  // hit the button behind it.
  pointer.clicks = Taker<ClickHandler>(event.over.get());
  // The second of a double click isn't meant for what the first has only just brought there.
  event.willClick = Clock::Real() - pointer.clickTime > DoubleClick ||
                    (position - pointer.clickedAt).Length() > DoubleReach ||
                    Taker<ClickHandler>(Topmost(pointer.clickedAt)) == pointer.clicked.get();
  event.pressed = Taker<PressHandler>(event.over.get());
  event.dragged = Taker<DragHandler>(event.over.get());
  if (event.pressed) Pointers::Send(*event.pressed, &PressHandler::OnPointerDown, event);
  if (event.dragged) Pointers::Send(*event.dragged, &DragHandler::OnInitializeDrag, event);
}
void PointerReports::Released(int id, int button, Vec2 position, bool leaves) {
  auto& pointer = Of(id, button);
  pointer.event.position = position;
  pointer.event.over = Topmost(position);
  LetGo(pointer, true);
  // A lifted finger is over nothing any more, so what it entered gets its exits; a mouse stays
  // where it is.
  if (leaves) Hover(pointer, nullptr);
}
void PointerReports::Wheel(Vec2 position, Vec2 delta) {
  PointerEvent event;
  event.position = position;
  event.scroll = delta;
  event.over = Topmost(position);
  if (auto* taker = Taker<WheelHandler>(event.over.get())) Pointers::Send(*taker, &WheelHandler::OnWheel, event);
}
void PointerReports::Look() {
  // Looked up with find, as Of would make a record at (0,0) before the mouse has reported any
  // place.
  auto found = All().find({0, 0});
  if (found != All().end()) Hover(found->second, Topmost(found->second.event.position));
}

}  // namespace engine
