/*
 * Keeps and draws the held, used and maximum counts of one material. Init takes the counts, then
 * draws the frame, the reward and the numbers; later taps go through SetCount, which stores the
 * amount, tells the listener and redraws. The setting changeHaveCount decides whether the numbers
 * show a chosen amount or a fixed need.
 */
#include "ui/items/material_counts.hpp"

#include "model/rules/numbers.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"

void MaterialCounts::Take(std::int64_t itemType, std::int64_t max, std::int64_t used) {
  if (clearBtn) clearBtn->node().SetActive(changeHaveCount);
  if (centerUseCountTxt) centerUseCountTxt->node().SetActive(true);
  maxCount = max;
  HaveCount = ZKUserInfo::GetResourceValue(itemType);
  // A negative amount becomes 0, but nothing here caps it at max or at what is held.
  UseCount = std::max<std::int64_t>(used, 0);
  if (iconImage) iconImage->Init(itemType);
}
void MaterialCounts::ShowFrame(const ItemInfoScript& item) {
  // The frame number is the rarity less one, at most 5: rarity 4 gives 3, and rarity 8 gives 5.
  if (rarityImage)
    Run(Icons::Show(rarityImage,
                    Icons::Named("ui/resource/weapon", "weapon_gradebx_{}", std::min(5, int(item.rarity) - 1))));
}
void MaterialCounts::UpdateUI() {
  constexpr Color calm{0x95 / 255.f, 0x90 / 255.f, 0x81 / 255.f, 1}, bright{0xD9 / 255.f, 0xE7 / 255.f, 1, 1};
  // A chosen amount counts as filled from the first piece, a need only when it is met: 7 of 10 is
  // bright in the first case and calm in the second.
  bool filled = changeHaveCount ? UseCount != 0 : UseCount >= maxCount;
  useCountTxt->node().SetActive(!centerUseCountTxt && UseCount != 0);
  if (changeHaveCount && clearBtn) clearBtn->node().SetActive(UseCount != 0);
  if (useCountBack) useCountBack->color = filled ? bright : calm;
  for (auto* text : {&useCountTxt, &centerUseCountTxt})
    if (*text) (*text)->SetText(Extension::ValueToString(changeHaveCount ? UseCount : maxCount));
  // Chosen pieces are taken off the held ones at once: 20 held and 3 chosen show 17.
  curCountTxt->SetText(Extension::ValueToString(changeHaveCount ? HaveCount - UseCount : HaveCount));
}

void MaterialCountUI::Start() {
  // The lower limit wins: with 5 held and a maximum of 8, taps stop at 5. SetCount itself checks
  // no range.
  if (auto* add = node().Get<Button>())
    add->clicked.Subscribe(this, [this] { if (UseCount < std::min(HaveCount, maxCount)) SetCount(UseCount + 1); });
  if (clearBtn) clearBtn->clicked.Subscribe(this, [this] { if (UseCount > 0) SetCount(UseCount - 1); });
}
void MaterialCountUI::Init(std::int64_t item, std::int64_t max, std::int64_t used) {
  itemType = item;
  auto row = DataManager::GetItemInfoScriptData(item);
  // Runs before the row is checked, so the counts are renewed even when an unknown item hides the
  // cell. ShowReward may read HaveCount, so it has to follow.
  Take(item, max, used);
  node().SetActive(bool(row));
  if (!row) return;
  ShowFrame(*row);
  ShowReward();
  UpdateUI();
}
void MaterialCountUI::SetCount(std::int64_t count) {
  // Stored before the listener runs, so it can read the new amount, and drawn after it, so changes
  // it makes to the counts are seen.
  UseCount = count;
  if (OnChangeValue) OnChangeValue(count);
  UpdateUI();
}

static const Registered<EquipMaterialCountUI> material("EquipMaterialCountUI");
static const Registered<EquipAdvanceMaterialCountUI> advanced("EquipAdvanceMaterialCountUI");
