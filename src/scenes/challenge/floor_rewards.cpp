/*
 * Fills the panel of one floor: a cell for each clear reward, and the treasures taken out of all
 * there are; a floor without a table row gets no cells and a total of 0.
 */
#include "scenes/challenge/floor_rewards.hpp"

#include "model/rules/rewards.hpp"
#include "state/story/story.hpp"

void IngameChallengeMissionInfoUI::Init(int floorNumber) {
  rewards_.Clear();
  auto floor = Tables().FOCReward.Find(&FOCRewardScript::floorNumber, floorNumber);
  if (floor)
    for (auto& reward : ExtendedHelper::ClearRewardList(*floor))
      rewards_.Add().Init(reward.itemType, reward.count, 0, 0, -1);
  treasureText->SetText(ZKUserInfo::GetFOCTreasureClearCount(floorNumber),
                        floor ? ExtendedHelper::TreasureRewardList(*floor).size() : 0);
}

static const Registered<IngameChallengeMissionInfoUI> registered("IngameChallengeMissionInfoUI");
