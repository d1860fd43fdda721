/*
 * Decides whether a party may fight for scores: tickets are checked first, then its units against
 * those in the logs of the same mode. A failed check shows its own notice and ends there, without
 * calling send.
 */
#include "state/bosses/other_boss_entry.hpp"

#include "core/notices.hpp"
#include "model/popups/party.hpp"
#include "state/bosses/other_boss_score.hpp"
#include "state/party/parties.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/user_info.hpp"

using Define::EPOPUP_TYPE;

constexpr int NoTicketLeft = 77490, FoughtAlready = 77551;

namespace ZKUserInfo {

static void OfferOtherUnits(Defines::PartyType party) {
  auto notice = New<PBConfirm>();
  notice->strDescID = FoughtAlready;
  // Runs after this function has returned, so party is captured by value.
  notice->subjectConfirm = [=] {
    auto editor = New<PBPartyInfo>();
    editor->partyType = party;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupPartyInfo, editor);
  };
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupConfirm, notice);
}

void CheckOtherBossDungeonEnter(Defines::PartyType party, const std::function<void(const std::vector<int>&)>& send) {
  if (my.otherBossScoreInfo->GetRemainTicketCount() <= 0) return ShowPush(NoTicketLeft);
  std::vector<int> units;
  TryGetPartyUnitID(party, units);
  auto used = my.otherBossScoreInfo->GetUsedUnitList(party);
  // One repeated unit stops the whole party; units for which IsZub holds may fight again.
  bool again = std::ranges::any_of(
      units, [&](int unit) { return !DataManager::IsZub(unit) && std::ranges::find(used, unit) != used.end(); });
  if (again) OfferOtherUnits(party);
  else if (send) send(units);
}

}  // namespace ZKUserInfo
