#include "ui/party/fighters.hpp"

#include "model/rules/parties.hpp"
#include "state/party/parties.hpp"

void ShowFighters(std::initializer_list<const Link<ResourceProfileUI>*> images, Defines::PartyType type,
                  const UnitBattleLogs& fight) {
  for (auto* image : images) if (*image) (*image)->node().SetActive(false);
  auto party = ZKUserInfo::GetPartyInfo(type);
  if (!party) return;
  auto units = ExtendedHelper::GetPartyUnitList(*party);
  auto logOf = [&](int unitID) { return std::ranges::find(fight, unitID, &LocalTempUnitBattleLog::unitID); };
  // When the log knows nobody of this party, others fought.
  bool told = std::ranges::any_of(units, [&](auto& unit) { return logOf(unit.unitID) != fight.end(); });
  for (auto [slot, unitID] : units) {
    if (slot >= std::ssize(images) || !*images.begin()[slot]) continue;
    auto& image = **images.begin()[slot];
    image.node().SetActive(true);
    image.Init(unitID);
    if (told && (logOf(unitID) == fight.end() || logOf(unitID)->hpRate <= 0)) image.SetGrayScale();
  }
}
