/*
 * Shows an artifact's options as lines that the player can tick. The lines are made at the first
 * Init and afterwards only refreshed, which is why ticks outlast a change of artifact. A click is
 * passed on through Toggled with the option's number, and the owner can answer with Tick to leave
 * just that line on.
 */
#include "screens/equipment/artifact_options.hpp"

#include "state/equipment/artifacts.hpp"
#include "state/items/item_catalogue.hpp"

using Defines::EStatType;

void EquipItemArtifactToggleUI::Init(const ItemData& artifact) {
  constexpr int Most = 8;
  if (options_.empty()) {
    lines_.Clear();
    for (int option = 1; option <= Most; ++option) {
      auto& line = lines_.Add();
      line.option = option;
      // The number is captured by value, as the loop variable is gone by the time of a click.
      line.check->clicked.Subscribe(this, [this, option] { Toggled.Fire(option); });
      options_.push_back(&line);
    }
  }
  auto data = ZKUserInfo::GetArtifactDataByItemUID(artifact.ItemUID);
  int open = data ? DataManager::GetEquipArtifactSlotCount(DataManager::GetItemRarityEnum(artifact.ItemType)) : 0;
  for (auto* line : options_) {
    auto [stat, value] = data ? ZKUserInfo::GetArtifactOptionStat(*data, line->option) : ZKUserInfo::ArtifactStat();
    line->node().SetActive(line->option <= open);
    // An open slot without a stat stays visible but cannot be ticked.
    line->check->interactable = stat != EStatType::NONE;
    line->lockObj->SetActive(stat != EStatType::NONE);
    line->stat->Init(stat, value, line->option <= open);
  }
}
void EquipItemArtifactToggleUI::Tick(int option) {
  for (auto* line : options_) line->check->isOn.Set(line->option == option);
}
std::vector<int> EquipItemArtifactToggleUI::Ticked() const {
  std::vector<int> ticked;
  for (auto* line : options_) if (line->check->isOn) ticked.push_back(line->option);
  return ticked;
}
void EquipItemArtifactToggleUI::Appear(int option) {
  for (auto* line : options_) if (line->option == option) line->stat->Appear(0);
}

static const Registered<ArtifactToggleStatDescUI> line("ArtifactToggleStatDescUI");
static const Registered<EquipItemArtifactToggleUI> registered("EquipItemArtifactToggleUI");
