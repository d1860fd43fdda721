/*
 * Draws a unit's awakenings as rows of grade icons, clearing the old copies and adding new ones.
 * Awakenings beyond the table's maximum add no marks but turn those there golden, from the first
 * on. GrowingStars adds hints from what the player owns and keeps the four numbers it drew last,
 * so that an unchanged call leaves its tweens running.
 */
#include "ui/widgets/awaken_marks.hpp"

#include "engine/ui/widget_tweens.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/units/unit_growth.hpp"
#include "tables/constants.hpp"

void AwakenMarks::Show(int unitID, int awake) {
  marks_.Clear();
  auto unit = DataManager::GetItemInfoScriptData(ExtendedHelper::GetItemTypeNum(Defines::ItemType::Unit, unitID));
  if (!unit) return;
  int most = int(DataManager::GetConstValue(Defines::ConstDefType::UnitMaxAwaken));
  // With a maximum of 5 and 7 awakenings there are five marks, the first two golden: 7 reaches 1 +
  // 5 and 2 + 5, but not 3 + 5.
  for (int i = 1; i <= std::min(most, awake); ++i)
    Start(Icons::LoadWeaponGradeIconAsync(&marks_.Add(), int(unit->rarity), size_, awake >= i + most));
}
void AwakenMarks::ShowItem(const ItemData& item) {
  marks_.Clear();
  int rarity = DataManager::GetItemRarity(item.ItemType);
  for (int i = 0; i < item.awake; ++i) Start(Icons::LoadWeaponGradeIconAsync(&marks_.Add(), rarity, size_));
}

static const Registered<UnitListUI_Grade> grade("UnitListUI_Grade");

void UnitListUI_Grade::Init(Defines::ItemRarity rarity) {
  Ancient->SetActive(rarity == Defines::ItemRarity::Ancient);
  legend->SetActive(rarity == Defines::ItemRarity::Legend);
  hero->SetActive(rarity == Defines::ItemRarity::Hero);
}

void GrowingStars::Show(const UnitData& unit, bool hints) {
  auto item = DataManager::GetItemInfoScriptData(ExtendedHelper::GetUnitItemTypeNum(unit));
  if (!item) return Clear();
  int most = int(DataManager::GetConstValue(Defines::ConstDefType::UnitMaxAwaken));
  auto payable = hints && unit.awake >= most ? ZKUserInfo::GetPayableAwakenings(unit) : 0;
  auto pieces = hints && canHint_ && unit.awake < most
                    ? ZKUserInfo::GetResourceValue(Extension::ToID(Defines::ItemPieceType::Unit, unit.UnitID))
                    : 0;
  // Pieces are capped, as no more than the maximum can blink; a stock growing beyond it causes no
  // redraw.
  std::array<std::int64_t, 4> now{unit.UnitID, unit.awake, payable, std::min<std::int64_t>(pieces, most)};
  if (shown_ == now) return;                                 // they blink on
  Clear();
  // Stored after Clear, which wipes shown_ too.
  shown_ = now;
  for (int i = 1; i <= std::min(most, unit.awake); ++i) {
    auto& star = stars_.Add();
    bool golden = unit.awake >= most + i;
    Start(Icons::LoadWeaponGradeIconAsync(&star, int(item->rarity), Icons::GradeSize::S, golden));
    // With a maximum of 5, 7 awakenings and 2 payable, stars 3 and 4 get the frame; golden ones
    // use up none.
    if (auto* frame = star.node().Get<UnitListUI_Grade>(); frame && !golden && payable-- > 0) frame->Init(item->rarity);
  }
  for (int i = unit.awake; i < most && pieces > 0; ++i, --pieces) {
    auto& star = possible_.Add();
    Start(Icons::LoadWeaponGradeIconAsync(&star, int(item->rarity), Icons::GradeSize::S));
    Tweens::Tint(star, {1, 1, 1, 0.2f}, 1).SetLoops(-1, Repeat::Yoyo);
  }
}
