#pragma once
// The player's party after a fight, a picture for each of its slots: who fell is grey, and an empty slot has none.
#include "state/damage_log.hpp"
#include "ui/widgets/unit_profile.hpp"

void ShowFighters(std::initializer_list<const Link<ResourceProfileUI>*> images, Defines::PartyType party,
                  const UnitBattleLogs& fight);
// They shrink to this size, for what is told beside them then.
void MakeRoom(std::initializer_list<const Link<ResourceProfileUI>*> images, Vec2 size);
