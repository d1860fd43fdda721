/*
 * Shows a place in a ranking as a number, with an icon and an effect for the top places.
 */
#include "ui/widgets/rank_badge.hpp"

#include "model/rules/texts.hpp"
#include "state/icons.hpp"

void RankBadge::SetRank(int rank, bool crowned) {
  bool high = rank >= 1 && rank <= 3;
  rankImage->node().SetActive(high);
  if (high)
    Run(Icons::Show(rankImage, Icons::Named("ui/scene/pvp", "pvp_icon{}_{}", crowned ? "winner" : "", rank)));
  // Index 0 belongs to rank 1; a rank of 0 or one beyond the list switches all effects off.
  for (std::size_t i = 0; i < rankingEffectObjects.size(); ++i) rankingEffectObjects[i]->SetActive(int(i) + 1 == rank);
  rankText->SetFontType(high ? highFont.value : Define::EFONT_TYPE::En_Line);
  rankText->SetColor(ExtendedHelper::GetRankWarRankTextColor(rank));
  rankText->SetPlain(std::to_string(rank));
  rankText->node().SetActive(!high || !crowned);             // the crown has no room for it
}

static const Registered<RankBadge> registered("RankBadge");
