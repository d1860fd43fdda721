#pragma once
// What the screens of expeditions share: their rewards, and the units that know the way.
#include "state/house/expeditions.hpp"
#include "ui/lists/copies.hpp"
#include "ui/widgets/reward_cell.hpp"
#include "ui/widgets/unit_profile.hpp"

class AgitExpeditionRecomUnitProfileUI final : public Component {
 public:
  Link<ResourceIconUI> profileUnit{this, "profileUnit"};
  Link<Node> disableObj{this, "disableObj"};  // over units that the player doesn't have
  Link<Node> checkObj{this, "checkObj"};      // he chose it
  Link<Node> ingObj{this, "ingObj"};          // it is on the way already
  int unitID = -1;

  void Init(int unit);
  void Select(bool chosen) { checkObj->SetActive(chosen); }
};

// Copies of a portrait, for all units of a group; false when there is no such group.
bool ShowRecommended(int group, Copies<AgitExpeditionRecomUnitProfileUI>& units,
                     std::vector<Handle<AgitExpeditionRecomUnitProfileUI>>* made = nullptr);
void ShowRewards(const Expeditions::Record& expedition, Copies<ResourceRewardUI>& rewards);
void GreetLeader(bool mustPlay = false);  // who led the expedition that is back says so
