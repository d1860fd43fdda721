/*
 * Computes where each place of a formation belongs, centres the whole, and slides the widgets
 * there. The drawing order is then set from the target heights, not from where the widgets are
 * during the slide.
 */
#include "ui/party/formation_places.hpp"

#include "engine/ui/widget_tweens.hpp"
#include "model/rules/parties.hpp"

Defines::PartyFormation FormationToStandIn(const Party& party) {
  using enum Defines::PartyFormation;
  return party.selFormation == formationNone ? formationLevel1 : party.selFormation;
}

// A small party may leave a column empty, and slanted ones rise to one side.
static void Centre(ExtendedHelper::PartyPositions& at, float Vec2::*way) {
  // The minimum and maximum of an empty list would be its end, which must not be read.
  if (at.empty()) return;
  auto [least, most] = std::ranges::minmax_element(at, {}, [=](auto& entry) { return entry.second.*way; });
  // The middle is fixed before the loop, since both iterators point into the entries it moves.
  // Positions 0 and 230 give 115 and become -115 and 115.
  float middle = (least->second.*way + most->second.*way) / 2;
  for (auto& [place, position] : at) position.*way -= middle;
}

void PlaceInFormation(const std::vector<Node*>& places, const Party& party, FormationSpacing spacing) {
  constexpr float moves = 0.2f;
  auto formation = Tables().PartyFormation.Find(&PartyFormation::FormationID, FormationToStandIn(party));
  if (!formation) return;
  auto at =
      ExtendedHelper::GetPartyPositionList(*formation, std::int32_t(places.size()), spacing.offset, spacing.slanted);
  Centre(at, spacing.slanted ? &Vec2::y : &Vec2::x);
  std::vector<std::pair<float, Node*>> fromTop;
  // The key of each entry is the index into `places`.
  for (auto& [place, position] : at) {
    Tweens::Anchored(*places[std::size_t(place)]->rect(), position, moves);
    fromTop.emplace_back(-position.y, places[std::size_t(place)]);
  }
  // Heights are negated, so 80 and -80 sort as -80 and 80: the upper one goes to the end of the
  // siblings first, the lower one after it. Equal heights keep their order.
  std::ranges::stable_sort(fromTop, {}, [](auto& entry) { return entry.first; });
  for (auto& [height, place] : fromTop) place->SetAsLastSibling();
}
