#include "ui/lists/empty_note.hpp"

static const Registered<EmptyNote> registered("EmptyNote");

bool EmptyNote::IsEmpty() const {
  auto* view = node().Get<ScrollView>();
  if (!view || !view->content) return false;
  auto& content = view->content->node();
  for (std::size_t i = 0; i < content.ChildCount(); ++i)
    if (content.ChildAt(i).ActiveSelf()) return false;
  return true;
}
void EmptyNote::Update() {
  constexpr double Patience = 0.5;         // what is shown may still be on its way
  constexpr Vec2 Room{240, 100};
  auto size = node().Get<RectTransform>()->Size();
  auto* element = node().Get<LayoutElement>();
  bool fits = element && element->maxHeight >= Room.y;  // it is as high as what it shows, so the word makes its room
  if (!IsEmpty() || size.x < Room.x || (size.y < Room.y && !fits)) filled_ = Clock::Real();
  bool says = Clock::Real() - filled_ > Patience;
  note->node().SetActive(says);
  if (fits) element->preferredHeight = says ? Room.y : -1;
}
