#pragma once
// Moves the widgets of a party's places to where its formation has them. Who stands lower is drawn over the others.
#include "engine/node.hpp"
#include "client.hpp"

Defines::PartyFormation FormationToStandIn(const Party& party);  // the first one until another is chosen

struct FormationSpacing {
  Vec2 offset{230, 160};
  bool slanted = false;  // the columns are oblique lines
};
void PlaceInFormation(const std::vector<Node*>& places, const Party& party, FormationSpacing spacing);
