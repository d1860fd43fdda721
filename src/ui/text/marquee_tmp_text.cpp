// One line of text that runs through its frame when it is too long for it. A copy follows behind, so
// that the run never ends.
#include "ui/text/marquee_tmp_text.hpp"

namespace {
constexpr float Gap = 200, Pause = 2;  // between the text and its copy; seconds before it runs
}

void MarqueeTMPText::Init(std::string text) {
  auto& rect = marqueeText->rect();
  marqueeText->text = std::move(text);
  Tween::Kill(rect.node());
  rect.SetAnchoredPosition({x_, rect.AnchoredPosition().y});
  if (copy) copy->node().SetActive(false);
  StopTasks();
  Run(Move());
}

Task<> MarqueeTMPText::Move() {
  co_await EndOfFrame();  // it has its width then
  auto& rect = marqueeText->rect();
  if (node().GetOrAdd<RectTransform>().Width() > rect.Width()) co_return;
  if (!copy) copy.Set(rect.node().Copy(&rect.node()).Get<Label>());
  copy->node().SetActive(true);
  copy->text = marqueeText->text;
  auto& behind = copy->rect();
  behind.node().SetParent(&rect.node(), false);
  behind.node().scale = {1, 1, 1};
  behind.SetPivot({0, 0.5f});
  behind.SetAnchors({1, 0.5f}, {1, 0.5f});
  behind.SetAnchoredPosition({Gap, 0});
  auto end = rect.node().position - Vec3{rect.Width() + Gap, 0, 0};
  Tween::Move(rect.node(), end, timer).SetEase(Ease::Linear).SetDelay(Pause).SetLoops(-1);
}

static const Registered<MarqueeTMPText> registered("MarqueeTMPText");
