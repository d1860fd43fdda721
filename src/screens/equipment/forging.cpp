/*
 * Lists the lines an automatic run keeps, and asks for consent before a forge that would cost a
 * Legend stat.
 */
#include "screens/equipment/forging.hpp"

#include "core/notices.hpp"
#include "state/equipment/forge.hpp"
#include "ui/text/game_texts.hpp"

std::vector<int> KeptLines(const PBAutoForge& run) {
  std::vector<int> lines;
  for (auto& [byStone, line] : run.protectForgeIndex) lines.push_back(line);
  return lines;
}
Task<bool> MayForge(Ref<ItemData> item, std::vector<int> kept) {
  constexpr int LoseIt = 60548, Legend = int(Defines::ItemRarity::Legend);
  // Nothing of that grade is at stake, so no question; otherwise only Yes lets the forge proceed.
  if (!ZKUserInfo::CheckForgeOptionRarity(*item, Legend, kept)) co_return true;
  auto question = New<PBYesNo>();
  question->strDesc = Format(Managers::String().GetString(LoseIt), GameTexts::GetEquipItemRarityToString(Legend, 0));
  co_return co_await Ask(question) == Answer::Yes;
}
