// The pass of an ancient's season, and his dungeon's free tickets.
#include "../answer.hpp"
#include "tables/constants.hpp"

namespace sample {
namespace {

std::int64_t Held(Visit& my, std::int64_t itemType) { return itemType ? my.Held(itemType) : 0; }

Ref<SeasonPassData> PassOf(Visit& my, const UserTimeEvent& event) {
  auto pass = my.Record(&SeasonPassData::eventUID, event.UUID);
  pass->subEventID = event.eventSubID;
  return pass;
}
AT(SignIn) { for (auto& event : my.Events(TimeEventType::AncientSeasonPass)) PassOf(my, *event); }

// Its mark, which the shop sells, opens the paid rewards.
AT(AfterAnswer) {
  if (!my.player) return;
  for (auto& event : my.Events(TimeEventType::AncientSeasonPass)) {
    auto row = Tables().SeasonpassInfo.Find(&SeasonpassInfoScript::subEventID, event->eventSubID);
    auto pass = PassOf(my, *event);
    if (!row || pass->buySeasonPass || !Held(my, row->seasonpassCashItemType)) continue;
    pass->buySeasonPass = true;
    my.Tell(pass);
  }
}

ANSWER(AncientSeasonPassReward) {
  auto event = Need(my.Event(TimeEventType::AncientSeasonPass, ask.subEventID));
  auto row = Need(Tables().SeasonpassInfo.Find(&SeasonpassInfoScript::subEventID, ask.subEventID));
  auto pass = PassOf(my, *event);
  auto points = my.Held(row->seasonPassPointItemType);
  int reached = 0;
  for (auto& level : Tables().SeasonpassRewardInfo.All(&SeasonpassRewardInfoScript::subEventID, ask.subEventID)) {
    int number = level->seasonpassRewardIndex;
    if (points < level->rewardPoint) continue;
    reached = std::max(reached, number);
    if (number > pass->baseRewardCount && level->baseRewardType) say.rewards.push_back(my.Gain(level->baseRewardType, level->baseRewardCount));
    if (pass->buySeasonPass && number > pass->cashRewardCount) say.rewards.push_back(my.Gain(level->cashRewardType, level->cashRewardCount));
  }
  Need(!say.rewards.empty());
  pass->baseRewardCount = std::max(pass->baseRewardCount, reached);
  if (pass->buySeasonPass) pass->cashRewardCount = std::max(pass->cashRewardCount, reached);
  my.Tell(pass);
  say.sesonPassData = pass;
}

// As many each day as the pass allows; what is left of yesterday's doesn't add up.
AT(NewDay) {
  constexpr auto Free = Extension::ToID(ItemTicketType::AncientEventDungeonFree);
  auto events = my.Events(TimeEventType::AncientSeasonPass);
  if (events.empty()) return;
  auto most = GetConstValue(PassOf(my, *events[0])->buySeasonPass ? ConstDefType::AncientEventDungeonPrimiumFreeCount : ConstDefType::AncientEventDungeonFreeCount);
  if (auto lacking = most - my.Held(Free); lacking > 0) my.Gain(Free, lacking);
}

}  // namespace
}  // namespace sample
