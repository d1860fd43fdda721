// Passes: points lead from level to level, each with a reward for everybody and one for those who bought the pass.
#include "paying_goods.hpp"
#include "periods.hpp"

namespace sample {
namespace {

Ref<SeasonPassData> PassOf(Visit& my, const UserTimeEvent& event) {
  return my.Open(&SeasonPassData::eventUID, event.UUID, &SeasonPassData::subEventID, event.eventSubID);
}
void ForEach(Visit& my, auto&& what) {
  for (auto type : {TimeEventType::AncientSeasonPass, TimeEventType::SeasonPass})
    for (auto& event : my.Events(type)) what(*event);
}
// The next one begins without its points and its mark, and can be bought again.
void End(Visit& my, const UserTimeEvent& over) {
  if (auto row = Tables().SeasonpassInfo.Find(&SeasonpassInfoScript::subEventID, over.eventSubID))
    for (std::int64_t type : {row->seasonPassPointItemType, row->seasonpassCashItemType})
      for (auto& item : FindAll(my->items, &ItemData::ItemType, type)) my.UseUp(item);
  SellAgain(my, over.eventSubID2);
}
const WhenOver passes[] = {{TimeEventType::AncientSeasonPass, End}, {TimeEventType::SeasonPass, End}};

AT(SignIn) { ForEach(my, [&](auto& event) { PassOf(my, event); }); }

// Its mark, which the shop sells, opens the paid rewards.
AT(AfterAnswer) {
  if (!my.player) return;
  ForEach(my, [&](auto& event) {
    auto row = Tables().SeasonpassInfo.Find(&SeasonpassInfoScript::subEventID, event.eventSubID);
    auto pass = PassOf(my, event);
    if (!row || pass->buySeasonPass || !row->seasonpassCashItemType || !my.Held(row->seasonpassCashItemType)) return;
    pass->buySeasonPass = true;
    my.Tell(pass);
  });
}

// All that was reached and not taken yet
Ref<SeasonPassData> Reward(Visit& my, TimeEventType type, int subID, Items& rewards) {
  auto event = my.Running(type, subID);
  auto row = Need(Tables().SeasonpassInfo.Find(&SeasonpassInfoScript::subEventID, subID));
  auto pass = PassOf(my, *event);
  auto points = my.Held(row->seasonPassPointItemType);
  int reached = 0;
  for (auto& level : Tables().SeasonpassRewardInfo.All(&SeasonpassRewardInfoScript::subEventID, subID)) {
    int number = level->seasonpassRewardIndex;
    if (points < level->rewardPoint) continue;
    reached = std::max(reached, number);
    if (number > pass->baseRewardCount && level->baseRewardType)
      rewards.push_back(my.Gain(level->baseRewardType, level->baseRewardCount));
    if (pass->buySeasonPass && number > pass->cashRewardCount)
      rewards.push_back(my.Gain(level->cashRewardType, level->cashRewardCount));
  }
  Need(!rewards.empty());
  pass->baseRewardCount = std::max(pass->baseRewardCount, reached);
  if (pass->buySeasonPass) pass->cashRewardCount = std::max(pass->cashRewardCount, reached);
  my.Tell(pass);
  return pass;
}
ANSWER(AncientSeasonPassReward) {
  say.sesonPassData = Reward(my, TimeEventType::AncientSeasonPass, ask.subEventID, say.rewards);
}
ANSWER(SeasonPassReward) { say.sesonPassData = Reward(my, TimeEventType::SeasonPass, ask.subEventID, say.rewards); }

}  // namespace
}  // namespace sample
