/*
 * Shows the label that belongs to one kind of damage, lets it sink and fade, and hands the object
 * back through giveBack. Labels and kinds are matched by index; without a match it goes back at
 * once.
 */
#include "ui/text/text_dot_notice.hpp"

#include "engine/world/camera.hpp"

void TextDotNotice::Init(Define::EDOT_DAMAGE_TYPE kind) {
  if (auto* camera = Camera::Main())
    node().rotation = Quat::Euler({camera->node().rotation.Euler().x, 0, 0});  // faces it
  while (heights_.size() < texts.size()) heights_.push_back(texts[heights_.size()]->node().position.y);
  Handle<Label> shown;
  for (std::size_t i = 0; i < texts.size(); ++i) {
    bool mine = i < kinds->size() && kinds.value[i] == kind;
    texts[i]->node().SetActive(mine);
    if (!mine) continue;
    shown = texts[i];
    shown->node().position.y = heights_[i];  // its last use left it lower, and clear
    shown->color = shown->color->WithAlpha(1);
  }
  if (!shown) return GiveBack();
  // An earlier run still waiting would hand back the object in the midst of its new use.
  StopTasks();
  Run(Float(shown));
}

Task<> TextDotNotice::Float(Handle<Label> text) {
  auto& moved = text->node();
  Tween::Move(moved, {moved.position.x, -0.7f, moved.position.z}, 0.4f);
  // 0.4 seconds of sinking and 0.2 of rest.
  co_await Seconds(0.6);
  Tweens::Fade(*text, 0, 0.2f);
  co_await Seconds(0.2);
  GiveBack();
}

static const Registered<TextDotNotice> registered("TextDotNotice");
