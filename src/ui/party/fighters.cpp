/*
 * Fills a row of pictures with the units of one of the player's parties, greys them by the battle
 * log, and can shrink the row with a tween. Both functions skip links that are not set, so a
 * screen may have fewer pictures than the party has slots.
 */
#include "ui/party/fighters.hpp"

#include "engine/ui/layout.hpp"
#include "engine/ui/widget_tweens.hpp"
#include "model/rules/parties.hpp"
#include "state/party/parties.hpp"

void ShowFighters(std::initializer_list<const Link<ResourceProfileUI>*> images, Defines::PartyType type,
                  const UnitBattleLogs& fight) {
  // Hiding all of them first leaves no old picture behind when a slot is empty or the party is
  // missing.
  for (auto* image : images) if (*image) (*image)->node().SetActive(false);
  auto party = ZKUserInfo::GetPartyInfo(type);
  if (!party) return;
  auto units = ExtendedHelper::GetPartyUnitList(*party);
  auto logOf = [&](int unitID) { return std::ranges::find(fight, unitID, &LocalTempUnitBattleLog::unitID); };
  // When the log knows nobody of this party, others fought.
  bool told = std::ranges::any_of(units, [&](auto& unit) { return logOf(unit.unitID) != fight.end(); });
  for (auto [slot, unitID] : units) {
    // Slots count from 0: with four pictures, slot 4 is skipped.
    if (slot >= std::ssize(images) || !*images.begin()[slot]) continue;
    auto& image = **images.begin()[slot];
    image.node().SetActive(true);
    image.Init(unitID);
    // The search result is compared with the end before hpRate is read. A unit missing from a log
    // that knows others of the party counts as fallen.
    if (told && (logOf(unitID) == fight.end() || logOf(unitID)->hpRate <= 0)) image.SetGrayScale();
  }
}

void MakeRoom(std::initializer_list<const Link<ResourceProfileUI>*> images, Vec2 size) {
  for (auto* image : images) {
    auto* place = *image ? (*image)->node().Get<LayoutElement>() : nullptr;
    if (!place) continue;
    Vec2 first{place->preferredWidth, place->preferredHeight};
    Tween::Value<Vec2>(
        *place, "size", [=] { return first; },
        [=](Vec2 now) {
          // The scale is measured against the size at the start: from 200 to 100 wide, a width of
          // 150 gives 0.75.
          place->preferredWidth = now.x, place->preferredHeight = now.y;
          place->node().scale = {now.x / first.x, now.y / first.y, 1};  // what it shows keeps its own size
        },
        size, 1)
        .SetEase(Ease::OutQuart);
  }
}
