/*
 * Draws the random stats of forged equipment and of artifacts, one line for each place. The option
 * components look up the stats and the number of open places, and hand each line its stat, value
 * and whether it is open. The line works out the grade and passes all to RandomStatDesc::Show,
 * which picks the closed, empty or filled look. Appear comes after Init, since it uses the grade
 * that Show stored.
 */
#include "ui/items/option_stats.hpp"

#include "core/zelv_setting.hpp"
#include "model/rules/items.hpp"
#include "state/equipment/artifacts.hpp"
#include "state/equipment/forge.hpp"
#include "state/items/item_catalogue.hpp"

using Defines::EStatType, Defines::ItemEquipGroupType;

static const Registered<ForgeStatDescUI> forgeStat("ForgeStatDescUI");
static const Registered<ArtifactStatDescUI> artifactStat("ArtifactStatDescUI");
static const Registered<EquipItemForgeOptionUI> forgeOption("EquipItemForgeOptionUI");
static const Registered<EquipItemArtifactOptionUI> artifactOption("EquipItemArtifactOptionUI");

void RandomStatDesc::Show(EStatType stat, std::int64_t value, int grade, bool isSlot) {
  auto& shown = node().GetOrAdd<CanvasGroup>();
  // Lines are reused, so a fade still running from Appear is stopped and full opacity restored;
  // otherwise it would go on working on the new contents.
  Tween::Kill(shown);
  shown.alpha = 1;
  for (auto* effect : {&lowEffect, &highEffect}) if (*effect) (*effect)->SetActive(false);
  grade_ = grade;
  // Closed places are hidden whole. An open one with stat NONE shows only the unidentified mark,
  // and any other stat shows title, value and grade icon.
  node().SetActive(isSlot);
  if (!isSlot) return;
  bool filled = stat != EStatType::NONE;
  if (unidentifiedObj) unidentifiedObj->SetActive(!filled);
  stat1TitleText->node().SetActive(filled);
  stat1ValueText->node().SetActive(filled);
  if (forgeGradeIcon) forgeGradeIcon->node().SetActive(filled);
  if (!filled) return;
  BaseStatDesc::Init(stat, value);
  if (forgeGradeIcon) Run(Icons::LoadForgeGradeIcon(forgeGradeIcon, grade));
}
void RandomStatDesc::Appear(float delay) {
  constexpr int LegendGrade = 3;
  // Grades 0 to 2 take the low effect, 3 and above the high one. The reference is bound to the
  // member itself, not to a local copy, so the callback can still use it after this method has
  // returned, as long as the component lives.
  auto& effect = grade_ < LegendGrade ? lowEffect : highEffect;
  Tweens::FadeIn(node(), 0.2f).SetDelay(delay).SetEase(Ease::InCubic).OnStart([&effect] {
    if (effect) effect->SetActive(true);
  });
}
void ForgeStatDescUI::Init(ItemEquipGroupType group, EStatType stat, std::int64_t value, bool isSlot) {
  Show(stat, value, DataManager::GetEquipForgeStatGrade(group, stat, value), isSlot);
}
void ForgeStatDescUI::SetWanted(bool wanted) {
  auto& colors = ZelvSetting::Instance();
  for (auto* text : {&stat1TitleText, &stat1ValueText}) (*text)->SetColor(wanted ? colors.ORANGE2 : colors.BROWN2);
}
void ArtifactStatDescUI::Init(EStatType stat, std::int64_t value, bool isSlot) {
  Show(stat, value, DataManager::GetEquipArtifactStatGrade(stat, value), isSlot);
}

void EquipItemForgeOptionUI::ShowForged(bool forged) {
  // Sets the state for all lines at once, so it must run before the lines' own Init, which then
  // hides the closed ones again.
  for (auto& line : Lines()) line->node().SetActive(forged);
  if (unConfirmText) unConfirmText->node().SetActive(!forged);
  if (descText) descText->node().SetActive(false);
}
void EquipItemForgeOptionUI::Init(const ItemData& item) {
  auto forge = ZKUserInfo::GetForgeDataByItemUID(item.ItemUID);
  ShowForged(bool(forge));
  auto row = DataManager::GetItemInfoScriptData(item.ItemType);
  if (!row) return;
  auto group = ExtendedHelper::GetItemEquipGroupType(item);
  int slots = DataManager::GetEquipForgeSlotCount(group, row->rarity, row->itemTier);
  // Without forge data the loop does not run and the lines stay hidden. Stats are numbered from 1,
  // lines from 0: with 2 slots, stats 1 and 2 are shown and the third line is closed.
  for (int i = 0; forge && i < 3; ++i) {
    auto [stat, value] = DataManager::GetEquipmentForgeStatValue(*forge, i + 1);
    Lines()[i]->Init(group, stat, value, i < slots);
  }
  if (!descText) return;
  // The number of slots is told only when there is more than one, and also for a piece that was
  // not forged yet.
  descText->node().SetActive(slots > 1);
  descText->SetText(slots);
}
void EquipItemForgeOptionUI::Init(std::int64_t itemType, std::int64_t itemUID) {
  if (itemUID != -1) {
    ItemData item;
    item.ItemType = itemType;
    item.ItemUID = itemUID;
    return Init(item);
  }
  ShowForged(false);
  // ShowForged has just switched the hint on; an item that can't be forged at all must not show
  // it.
  if (unConfirmText) unConfirmText->node().SetActive(DataManager::CheckPossibleForgeItem(itemType));
}
void EquipItemForgeOptionUI::Init(const TradeItemData& listing) {
  std::pair<EStatType, std::int64_t> stats[] = {{listing.statType1, listing.statValue1},
                                                {listing.statType2, listing.statValue2},
                                                {listing.statType3, listing.statValue3}};
  // A listing carries its stats itself, so no forge data is looked up; three times NONE means not
  // forged.
  ShowForged(std::ranges::any_of(stats, [](auto& stat) { return stat.first != EStatType::NONE; }));
  auto group = ExtendedHelper::GetItemEquipGroupType(listing.itemType);
  // No slot count is used here: a place without a stat is closed, so the empty look does not occur
  // for listings.
  for (int i = 0; i < 3; ++i)
    Lines()[i]->Init(group, stats[i].first, stats[i].second, stats[i].first != EStatType::NONE);
}

void EquipItemForgeOptionUI::Appear(const std::vector<int>& fresh) {
  float delay = 0;
  for (int line : fresh) {
    if (line > 1) delay += 0.7f;
    Lines()[std::size_t(line - 1)]->Appear(delay);
  }
}
void EquipItemForgeOptionUI::SetProtectImage(const std::vector<int>& kept) {
  // Goes through all three lines, not just the kept ones, so marks from an earlier choice are
  // cleared.
  for (int line = 1; line <= 3; ++line)
    Lines()[std::size_t(line - 1)]->SetProtected(std::ranges::count(kept, line) > 0);
}

void EquipItemArtifactOptionUI::Init(std::int64_t itemType, std::int64_t itemUID, int after, int upTo) {
  Handle<ArtifactStatDescUI> lines[] = {statDescText1, statDescText2, statDescText3, statDescText4,
                                        statDescText5, statDescText6, statDescText7, statDescText8};
  auto artifact = itemUID == -1 ? nullptr : ZKUserInfo::GetArtifactDataByItemUID(itemUID);
  // Without an artifact there are 0 slots, which closes all eight lines.
  int slots = artifact ? DataManager::GetEquipArtifactSlotCount(DataManager::GetItemRarityEnum(itemType)) : 0;
  for (int i = 0; i < 8; ++i) {
    auto [stat, value] = artifact ? ZKUserInfo::GetArtifactOptionStat(*artifact, i + 1) : ZKUserInfo::ArtifactStat();
    lines[i]->Init(stat, value, i < slots && i >= after && i < upTo);
  }
}
