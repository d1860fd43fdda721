#include "battle/mode.hpp"
#include "battle/mode_faces.hpp"
#include "battle/unit/unit.hpp"

std::string IGameData::LeaveQuestion() const { return Managers::String().GetString(Mode().leave); }
void IGameData::Leave() { Managers::Scene().ReturnAfkScene(); }

bool ICrownGame::CheckCrownUnit(const UnitLogic& unit) const { return crownOwner.get() == &unit; }
