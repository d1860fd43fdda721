/*
 * Supplies a scene's default way out, where MayLeave asks and only reports the answer while Leave
 * goes without asking, and tells who wears the crown: nobody, where the scene has no crown game.
 */
#include "battle/mode.hpp"
#include "battle/mode_faces.hpp"
#include "battle/unit/unit.hpp"
#include "core/notices.hpp"

std::string IGameData::LeaveQuestion() const { return Managers::String().GetString(Mode().leave); }
Task<bool> IGameData::MayLeave() {
  auto question = New<PBYesNo>();
  question->strDesc = LeaveQuestion();
  co_return co_await Ask(question) == Answer::Yes;
}
void IGameData::Leave() { Managers::Scene().ReturnAfkScene(); }

bool ICrownGame::CheckCrownUnit(const UnitLogic& unit) const { return crownOwner.get() == &unit; }
bool WearsCrown(const UnitLogic& unit) {
  auto daily = CurrentScene<IDailyDungeon>();
  auto* game = daily ? daily->GetCrownGame() : nullptr;
  return game && game->CheckCrownUnit(unit);
}
