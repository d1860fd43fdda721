/*
 * Puts a loaded prefab behind the battle and hides the map's landscape for as long as one stands
 * there; a second component dims a skill's picture and pauses its particles.
 */
#include "battle/presentation/background.hpp"

#include "core/resource_manager.hpp"

Task<> LoadBackground::LoadBg(std::string folder) {
  while (loading) co_await NextFrame();
  if (backgroundObj) backgroundObj->DestroyNow();
  ShowLandscape(true);
  // Nothing is awaited between the end of the wait above and this line, so no second waiting load
  // can slip in between.
  loading = true;
  auto back = co_await Managers::Resource().LoadAsyncGameObject(folderRoot + folder, "back.prefab");
  if (back) backgroundObj = &back->Create(&node());
  ShowLandscape(!back);
  loading = false;
}

void LoadBackground::ShowLandscape(bool shown) {
  if (!landscape_) landscape_ = Scene::FindNode("Landscape");
  if (landscape_) landscape_->SetActive(shown);
}

void PlaySkillDarkBackground::StopBackground(bool stop) {
  auto* picture = node().Get<Image>();
  if (!picture || std::exchange(dark_, stop) == stop) return;
  picture->color = stop ? skillColor.value : nomalColor.value;
  for (auto& particles : particleList)
    for (auto* each : particles->node().GetAllInChildren<Particles>()) each->paused = stop;
}

static const Registered<LoadBackground> registered("LoadBackground");
static const Registered<PlaySkillDarkBackground> behindSkill("PlaySkillDarkBackground");
