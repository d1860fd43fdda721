// Expeditions of the house: what is offered, who goes, and what they bring.
#include "../answer.hpp"
#include "../guilds.hpp"
#include "state/house/expeditions.hpp"
#include "state/house/house_catalogue.hpp"

namespace sample {
namespace {

using Expeditions::rewardTypes, Expeditions::rewardCounts;
using Expedition = Expeditions::Record;
// Slots are numbered from 1 to this number, and a slot is used again and again: Finish puts a new
// offer where the old one was.
constexpr int Offers = 6;  // and more than can be under way
constexpr auto Ticket = Extension::ToID(ItemTicketType::AgitExpedition);

// Draws the grade first, by the weight in frequency, and then everything else from rows of that
// same grade, so title, rewards, bonus and recommended group fit together. It overwrites the slot
// in place and leaves it Normal, which is what makes it ready to start. It doesn't tell the
// client; callers that need that do it themselves.
void Offer(Visit& my, Expedition& offer) {
  auto& tables = Tables();
  // A house level of 0 counts as 1, so the first offers can be drawn before the house has a level.
  auto grade = Need(my.Draw(tables.AgitExpeditionCreate.All(&AgitExpeditionCreateScript::agitLevel,
                                                            std::max(my->agitData->agitLevel, 1)),
                            &AgitExpeditionCreateScript::frequency))
                   ->expeditionGrade;
  auto group = Need(
      my.Draw(tables.AgitExpeditionRewardGroup.All(&AgitExpeditionRewardGroupScript::expeditionGrade, grade),
              &AgitExpeditionRewardGroupScript::frequency));
  offer.expeditionState = AgitExpeditionStateType::Normal;
  offer.expeditionGrade = grade;
  offer.expeditionTitle = group->expeditionTitle;
  offer.expeditionSubscription = group->expeditionSubscript;
  offer.expeditionStartPoint = 0;
  // Places count from 1 in slotIndex but from 0 in the field lists, hence place - 1. Each place
  // needs a row of its own for the grade and the group drawn above.
  for (int place = 1; place <= rewardTypes.size(); ++place) {
    auto reward = Need(my.Draw(tables.AgitExpeditionRewardItem.All([&](auto& row) {
      return row.expeditionGrade == grade &&
             row.expeditionItemRewardGroup == group->expeditionItemRewardGroup && row.slotIndex == place;
    }),
                               &AgitExpeditionRewardItemScript::frequency));
    offer.*rewardTypes.fields[place - 1] = reward->rewardItemType;
    offer.*rewardCounts.fields[place - 1] = reward->rewardItemCount;
  }
  auto bonus = Need(
      my.Draw(tables.AgitExpeditionBonusReward.All(&AgitExpeditionBonusRewardScript::expeditionGrade, grade),
              &AgitExpeditionBonusRewardScript::frequency));
  offer.bonusRewardItemType = bonus->rewardItemType;
  offer.bonusRewardItemCount = bonus->rewardItemCount;
  // The points at which the bonus is certain come with the drawn bonus, so both must be from the
  // same row. Finish measures the points of the units against this.
  offer.expeditionMaxPoint = bonus->expeditionBonusMaxPoint;
  offer.recommendUnitGroupID = Need(my.Draw(tables.ExpeditionRecomUnitGroup.All(
                                                &ExpeditionRecomUnitGroupScript::expeditiongrade, grade),
                                            &ExpeditionRecomUnitGroupScript::frequency))
                                   ->groupID;
}

AT(SignIn) {
  // Only slots that were never filled get an offer here. Signing in again neither redraws an open
  // offer nor touches an expedition that is under way.
  for (int index = 1; index <= Offers; ++index)
    if (auto slot = my.Record(&Expedition::expeditionIndex, index);
        slot->expeditionState == AgitExpeditionStateType::None)
      Offer(my, *slot);
}
// With these at zero the starts without a ticket are back, and the price of new offers begins at
// its first step again.
AT(NewDay) { my->agitData->expeditionClearCount = my->agitData->expeditionUpdateCount = 0; }

ANSWER(UpdateAgitExpeditionDatas) {
  auto& count = my->agitData->expeditionUpdateCount;
  // The price goes up in steps. With rows for 0, 3 and 5 updates and a count of 4, the row for 3
  // is taken. This relies on the table being in rising order, since a later match replaces an
  // earlier one.
  Ref<AgitExpeditionUpdateCostScript> price;  // the last one that is not above the count
  for (auto& row : Tables().AgitExpeditionUpdateCost)
    if (row->updateCount <= count) price = row;
  Need(price, E_UpdateAgitExpeditionDatas_NotUpdateCostScript);
  my.Pay(price->costItemType, price->costItemCount, E_UpdateAgitExpeditionDatas_UpdateCost);
  // Raised only after the price was chosen and paid, so the first update of a day is priced with a
  // count of 0.
  ++count;
  for (auto& slot : my->agitExpeditionDatas) {
    // An expedition under way keeps its slot, since its rewards and end time are still needed when
    // it comes home.
    if (slot->expeditionState != AgitExpeditionStateType::Normal) continue;
    Offer(my, *slot);
    my.Tell(slot);
  }
}

// All who are away, which replaces what the client knew.
void TellUnits(Visit& my) {
  // Begins anew on each call. Several expeditions finished in one visit call this several times,
  // and units would otherwise be listed twice, or still be listed after they came home.
  my.changes->agitExpditionUnitDatas = List<Ref<AgitExpeditionUnitData>>::Empty();
  for (auto& unit : my->agitExpditionUnitDatas) my.changes->agitExpditionUnitDatas.push_back(unit);
}

ANSWER(StartAgitExpedition) {
  // Everything is checked before the ticket is paid and the first record is made, so a refusal on
  // the way has changed nothing here.
  auto& house = *my->agitData;
  auto slot = Need(Find(my->agitExpeditionDatas, &Expedition::expeditionIndex, ask.expeditionIndex),
                   E_StartAgitExpedition_NoneExpeditionData);
  Need(slot->expeditionState == AgitExpeditionStateType::Normal, E_StartAgitExpedition_NoneExpeditionData);
  auto level = Need(DataManager::GetAgitLevelUpScript(house.agitLevel), E_StartAgitExpedition_NoneAgitTowerLevelInfo);
  // The one about to start isn't counted yet, hence less than: with a maximum of 3, two under way
  // leave room for one more and three don't.
  Need(CountOf(my->agitExpeditionDatas,
               [](auto& other) { return other.expeditionState == AgitExpeditionStateType::Doing; }) <
           level->expeditionProgressMaxCount,
       E_StartAgitExpedition_MaxProgressExpeditionCount);
  auto grade = Need(Tables().AgitExpeditionGradeInfo.Find(&AgitExpeditionGradeInfoScript::expeditionGrade,
                                                          slot->expeditionGrade),
                    E_StartAgitExpedition_NoneExpeditionGradeInfo);
  auto most = Need(Tables().AgitExpeditionMaxUnit.Find(&AgitExpeditionMaxUnitScript::expeditiongrade,
                                                       slot->expeditionGrade),
                   E_StartAgitExpedition_NoneExpeditionMaxUnitScript);
  // A set, so a unit that is named twice goes once: 7, 7, 9 are two units, for the limit as well
  // as for the points.
  std::set<int> units(ask.unitID.begin(), ask.unitID.end());
  Need(!units.empty(), E_StartAgitExpedition_unitIDEmpty);
  Need(int(units.size()) <= most->maxUnitCount, E_StartAgitExpedition_checkExpeditionMaxUnits);
  std::int64_t points = 0;
  for (int id : units) {
    // Looks at the units of all expeditions, not just this one, as nobody can be away twice.
    Need(!Has(my->agitExpditionUnitDatas, &AgitExpeditionUnitData::expeditionUnitID, id),
         E_StartAgitExpedition_UnitExpedition);
    points += DataManager::GetAgitExpeditionUnitPoint(
        *Need(my.Unit(id), E_StartAgitExpedition_UnitExpedition), slot->recommendUnitGroupID);
  }
  // The count goes up when an expedition starts, not when it ends. With a maximum of 5, the first
  // five starts of the day raise it to 5; from the sixth on each costs a ticket and the count
  // stays.
  if (house.expeditionClearCount < level->expeditionCompleteMaxCount) ++house.expeditionClearCount;
  else my.Pay(Ticket, 1, E_StartAgitExpedition_ExpeditionCompleteMaxCount);
  // One record for each unit, with the index of its slot, by which Finish finds who comes home.
  for (int id : units)
    my.Record(&AgitExpeditionUnitData::expeditionIndex, slot->expeditionIndex,
              &AgitExpeditionUnitData::expeditionUnitID, id);
  slot->expeditionState = AgitExpeditionStateType::Doing;
  slot->endTime = Clock::Utc() + TimeSpan::Minutes(grade->expeditionTimeMinute);
  // The points are fixed at the start. What happens to the units while they are away no longer
  // changes the chance of the bonus.
  slot->expeditionStartPoint = int(points);
  my.Tell(slot);
  TellUnits(my);
}

// Counts entries in the inventory, not amounts. It has to run before anything is gained, with all
// relics that are about to arrive.
void NeedRoomFor(Visit& my, int relics) {
  auto isRelic = [](auto& item) { return ExtendedHelper::GetItemType(item) == ItemType::AgitRelic; };
  Need(CountOf(my->items, isRelic) + relics <= GetConstValue(ConstDefType::MaxAgitRelicInventory),
       E_CompleteAgitExpedition_CheckFullAgitRelicInventory);
}

// Brings one expedition home: checks, pays if it is hurried, gives the rewards, frees the units
// and fills the slot with a new offer. The slot is Normal afterwards, so the same expedition can't
// be finished again.
Ref<AgitExpeditionInfo> Finish(Visit& my, int index, bool atOnce) {
  auto slot = Need(Find(my->agitExpeditionDatas, &Expedition::expeditionIndex, index,
                        &Expedition::expeditionState, AgitExpeditionStateType::Doing),
                   E_CompleteAgitExpedition_NoneExpeditionData);
  auto left = slot->endTime - Clock::Utc();
  Need(atOnce || left.ticks <= 0, E_CompleteAgitExpedition_NotCompleteTime);
  // Rewards and bonus are read while the slot still describes the finished expedition; Offer
  // overwrites them below.
  auto rewards = Expeditions::Rewards(*slot);
  auto bonus = ItemOf(slot->bonusRewardItemType, slot->bonusRewardItemCount);
  NeedRoomFor(my, Expeditions::RelicsIn(*slot));
  // Each begun block of time costs one, counted in whole minutes. With blocks of 10 minutes and
  // 61.5 minutes left it is 61 / 10 + 1 = 7. If the time is already over, hurrying costs nothing.
  if (atOnce && left.ticks > 0)
    my.Pay(GetConstValue(ConstDefType::AgitExpeditionCompleteItemType),
           std::int64_t(left.TotalMinutes()) / GetConstValue(ConstDefType::AgitExpeditionCompleteMinute) + 1,
           E_CompleteImmediatelyAgitExpedition_Cost);
  auto result = New<AgitExpeditionInfo>();
  result->accountID = my.Id();
  result->expeditionIndex = index;
  result->expeditionMaxPoint = slot->expeditionMaxPoint;
  result->expeditionUserPoint = slot->expeditionStartPoint;
  result->reward = my.Gain(rewards);
  // The chance is in millionths: 300 points of 400 make 750,000. The LL keeps the product in 64
  // bits, where an int would overflow from 2,148 points on, and the check for more than 0 guards
  // the division.
  if (slot->expeditionMaxPoint > 0 && my.Chance(1'000'000LL * slot->expeditionStartPoint / slot->expeditionMaxPoint))
    result->bonusReward = my.Gain({bonus});
  // Must stay above Offer, which draws another grade for this slot.
  my.Count(CollectionType::ExpeditionCompleteCount, int(slot->expeditionGrade));
  HelpGuild(my, GuildMissionClearType::AgitExpedition);
  auto& away = my->agitExpditionUnitDatas;
  // Keeps those who are away on other expeditions; the units of this one are free to go again.
  away = FindAll(away, [&](auto& unit) { return unit.expeditionIndex != index; });
  Offer(my, *slot);
  my.Tell(slot);
  TellUnits(my);
  return result;
}
// A template because the two answers that use it have different types with the same fields.
void Say(auto& say, const AgitExpeditionInfo& result) {
  say.rewards = result.reward;
  say.bonusReward = result.bonusReward;
  say.expeditionMaxPoint = result.expeditionMaxPoint;
  say.expeditionUserPoint = result.expeditionUserPoint;
}
ANSWER(CompleteAgitExpedition) { Say(say, *Finish(my, ask.expeditionIndex, false)); }
ANSWER(CompleteImmediatelyAgitExpedition) { Say(say, *Finish(my, ask.expeditionIndex, true)); }
ANSWER(CompleteAgitExpeditionList) {
  Need(!ask.expeditionIndexs.empty(), E_CompleteAgitExpedition_NoneExpeditionData);
  int relics = 0;
  for (int index : ask.expeditionIndexs) {  // all come home, or none
    // Unlike in Finish, the time must be over for each one, as the list can't be hurried.
    auto slot = Find(my->agitExpeditionDatas, &Expedition::expeditionIndex, index, [](auto& slot) {
      return slot.expeditionState == AgitExpeditionStateType::Doing && slot.endTime <= Clock::Utc();
    });
    relics += Expeditions::RelicsIn(*Need(slot, E_CompleteAgitExpedition_NotCompleteTime));
  }
  // Checks the sum of all relics first. Finish checks only its own, and might otherwise refuse
  // after some expeditions had already been paid out.
  NeedRoomFor(my, relics);
  for (int index : ask.expeditionIndexs) say.expeditionDataList.push_back(Finish(my, index, false));
}

}  // namespace
}  // namespace sample
