/*
 * Shows how far the player's ignition weapons have come toward the collection's stat rewards.
 * IgnitionCollectionUI::Init takes the table rows of a rarity and groups them by the number of
 * weapons they ask for; each group becomes a phase, whose lines compare that number with the count
 * from Awakened. A single rarity also gets a gauge for each awakening, measured against the number
 * of weapons in that rarity. Both views pass their rows through OneOfEachAwakening first.
 */
#include "screens/equipment/ignition_collection.hpp"

#include "core/zelv_setting.hpp"
#include "state/equipment/ignition.hpp"
#include "ui/text/game_texts.hpp"

using Defines::ItemRarity;

static int Awakened(ItemRarity rarity, int awake) {
  return ZKUserInfo::GetIgnitionCollectionProgressCount(ZKUserInfo::GetIgnitionItem(), rarity, awake);
}

using Rows = IgnitionCollectionPhaseUI::Rows;

// Keeps the first row for each awakening, in the order given: awakenings 1, 2, 1, 3 leave 1, 2, 3.
// It searches the result anew for each row, which suits short tables.
template <class Range>
static Rows OneOfEachAwakening(const Range& rows) {
  Rows first;
  for (auto& row : rows)
    if (std::ranges::none_of(first, [&](auto& known) { return known->awaken == row->awaken; })) first.push_back(row);
  return first;
}

void IgnitionCollectProgressItem::Init(ItemRarity rarity, int awake, int all) {
  int count = Awakened(rarity, awake);
  // The integer division cuts the gauge to whole percents: 5 of 12 gives 41 and so 0.41. With no
  // weapons at all it is empty, which also avoids a division by zero.
  collectGaugeImage->fillAmount = all ? float(count * 100 / all) / 100 : 0;
  collectGaugeImage->color = Color{1, 1, 1, 1};  // the picture has its own
  Run(Icons::LoadIgnitionCollectGaugeImage(collectGaugeImage, int(rarity)));
  collectAwakeText->SetText(awake);
  collectCountText->SetText(count);
}

void IgnitionCollectionPhaseUI::Init(ItemRarity rarity, int weapons, const Rows& rows) {
  auto& colors = ZelvSetting::Instance();
  bool any = false;
  lines_.Clear();
  // The marks are fixed nodes, not copies, so those of an earlier call must be hidden by hand.
  for (auto& mark : dicPhaseObj) mark->node().SetActive(false);
  for (auto& row : OneOfEachAwakening(rows)) {
    // Counts by the row's own rarity, because the parameter may be None when all rarities are
    // shown together.
    bool reached = Awakened(row->rarity, row->awaken) >= weapons;
    any |= reached;
    // The size is read before the line is added, so it is the index of the coming line. The third
    // line, if reached, lights mark 2 with picture "c"; an unreached line leaves its mark dark.
    // Lines beyond the last mark get text only.
    if (auto line = lines_.size(); reached && line < dicPhaseObj.size()) {
      dicPhaseObj[line]->node().SetActive(true);
      Run(Icons::LoadIgnitionPhaseImage(dicPhaseObj[line], std::string(1, char('a' + line)), int(rarity)));
    }
    auto& line = lines_.Add();
    line.SetText(row->awaken, GameTexts::GetStatTypeString(row->rewardStatType),
                 GameTexts::GetStatValueToString(row->rewardStatType, row->rewardStatVal));
    line.SetColor(reached ? colors.collectionActive : colors.collectionInActive);
  }
  // A single reached line is enough to show the phase as reached.
  countText->node().SetActive(any);
  lockCountText->node().SetActive(!any);
  for (auto* text : {&countText, &lockCountText}) (*text)->SetText(weapons);
}

void IgnitionCollectionUI::Init(ItemRarity rarity) {
  auto rows = DataManager::GetIgnitionCollectionInfoListByRarity(rarity);
  bool all = rarity == ItemRarity::None;
  progressAllObj->SetActive(all);
  progressByRarityObj->SetActive(!all);
  if (!all) ShowProgress(rarity, rows);

  // A vector keeps the phases in the order in which their numbers first appear. Rows asking for 3,
  // 5, 3 weapons give a phase for 3 with two rows and then one for 5.
  std::vector<std::pair<int, Rows>> phases;
  for (auto& row : rows) {
    auto phase = std::ranges::find(phases, row->collectionCount, [](auto& phase) { return phase.first; });
    // Inserting may move the storage, so the iterator is taken anew from insert before it is used.
    if (phase == phases.end()) phase = phases.insert(phases.end(), {row->collectionCount, {}});
    phase->second.push_back(row);
  }
  phases_.Clear();
  for (auto& [weapons, lines] : phases) phases_.Add().Init(rarity, weapons, lines);
  rect->content->SetAnchoredPosition({});
  effecUI->UpdateUI(Defines::AccountStatType::IgnitionWeaponCollection);
}
void IgnitionCollectionUI::ShowProgress(ItemRarity rarity, const List<Ref<IgnitionCollectionScript>>& rows) {
  int weapons = int(DataManager::GetIgnitionItemListByRarity(rarity).size());
  rarityText->SetPlain(GameTexts::GetEquipItemRarityToString(int(rarity), 0));
  totalCountText->SetText(weapons);
  progress_.Clear();
  for (auto& row : OneOfEachAwakening(rows)) progress_.Add().Init(rarity, row->awaken, weapons);
}

static const Registered<IgnitionCollectProgressItem> progress("IgnitionCollectProgressItem");
static const Registered<IgnitionCollectionPhaseUI> phase("IgnitionCollectionPhaseUI");
static const Registered<IgnitionCollectionUI> collection("IgnitionCollectionUI");
