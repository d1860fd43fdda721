// Minigames of events. Whoever pays gets what chance gives him; the client only shows it.
#include "../answer.hpp"
#include "../gifts.hpp"
#include "model/rules/flags.hpp"
#include "model/rules/records.hpp"
#include "state/minigames/cookie_presents.hpp"
#include "state/minigames/vending_machine.hpp"

namespace sample {
namespace {

using enum TimeEventType;

// A record for each game that runs
template <class Data>
void Open(Visit& my, TimeEventType type, auto Data::*subID) {
  // The record is tied to the UUID of the event as well as to its sub ID, and OwnOf looks for
  // both. An event that returns under a new UUID starts from a fresh record.
  for (auto& event : my.Events(type)) my.Open(&Data::eventUID, event->UUID, subID, event->eventSubID);
}
// The cookie maker is not among these: it keeps no state between two plays and asks only whether
// its event is running.
AT(AfterAnswer) {
  Open(my, BingoEvent, &EventBingoData::eventSubID);
  Open(my, ClawMachine, &EventClawMachinePlayData::subEventID);
  Open(my, VendingMahcine, &EventVendingMachinePlayData::subEventID);
  Open(my, CookiePresent, &EventCookiePresentData::subEventID);
  Open(my, SeasonalEvent, &SeasonalEventData::eventSubID);
}
template <class Data>
Ref<Data> OwnOf(Visit& my, TimeEventType type, auto Data::*subID, int id) {
  return Need(Find(my.All<Data>(), &Data::eventUID, my.Running(type, id)->UUID, subID, id));
}

// Each day brings some of what they are played with.
AT(NewDay) {
  // Without gifts on this hub nothing is handed out, and the items have to come from elsewhere.
  if (!my.hub.gifts) return;
  // For each running event of the type this looks up the row of its game and gives 10 of each item
  // type named in that row. A type of 0 is skipped, and so is an event without a row.
  auto give = [&](TimeEventType type, const auto& games, auto subID, auto... what) {
    for (auto& event : my.Events(type))
      if (auto game = games.Find(subID, event->eventSubID))
        ((*game.*what > 0 ? void(my.Gain(*game.*what, 10)) : void()), ...);
  };
  give(BingoEvent, Tables().EventBingoInfo, &EventBingoInfoScript::eventSubID, &EventBingoInfoScript::capsuleType,
       &EventBingoInfoScript::magicCapsuleType, &EventBingoInfoScript::resetCostType);
  give(ClawMachine, Tables().EventClawMachine, &EventClawMachineScript::subEventID,
       &EventClawMachineScript::coinItemType);
  give(VendingMahcine, Tables().EventVendingMachine, &EventVendingMachineScript::subEventID,
       &EventVendingMachineScript::coinItemType);
  give(CookieMake, Tables().EventCookieMaker, &EventCookieMakerScript::subEventID,
       &EventCookieMakerScript::costItemType, &EventCookieMakerScript::AddRatioItemType);
  // These tickets are not tied to a row of the game, so there are 10 a day however many such
  // events run.
  if (!my.Events(SeasonalEvent).empty()) my.Gain(Given(ItemTicketType::SeasonalEvent), 10);
}

// Bingo -------------------------------------------------------------------------------------------

constexpr int Numbers = 25;
// The lowest 25 bits, which is 33554431. BigoReset compares the board with it, so SetBitFlag has
// to put number 1 into the lowest bit and 25 into the highest of them.
constexpr std::int64_t FullBoard = (1 << Numbers) - 1;
bool IsOpen(std::int64_t board, int number) { return ExtendedHelper::CheckBitFlag(board, number); }

ANSWER(CallBigoNumber) {
  auto own = OwnOf(my, BingoEvent, &EventBingoData::eventSubID, ask.eventSubID);
  auto game = Need(Tables().EventBingoInfo.Find(&EventBingoInfoScript::eventSubID, ask.eventSubID),
                   E_CallBigoNumber_GetEventBingoInfoScript);
  std::vector<int> closed;
  for (int number = 1; number <= Numbers; ++number) if (!IsOpen(own->bingoData, number)) closed.push_back(number);
  int draws = ask.magicCapsule ? 1 : ask.useTicketCount;
  // No more can be drawn than is still closed: with 23 numbers open, two tickets pass and three
  // are refused before anything is paid.
  Need(draws >= 1 && draws <= std::ssize(closed), E_CallBigoNumber_CheckBitFlag);
  if (ask.magicCapsule) {                        // the player chooses the number
    // Exactly one number must be chosen, and it must still be closed.
    Need(ask.selectBingo.size() == 1 && std::ranges::count(closed, ask.selectBingo[0]),
         E_CallBigoNumber_NotSelectBingo);
    my.Pay(game->magicCapsuleType, 1, E_CallBigoNumber_CheckUsedCountItemMagic);
    // The list shrinks to the chosen number, so the loop below can draw from it as usual and has
    // no other choice.
    closed = {ask.selectBingo[0]};
  } else {
    my.Pay(game->capsuleType, draws, E_CallBigoNumber_CheckUsedCountItem);
  }
  // The board as it was is needed to tell the lines that this call completes from those that were
  // complete before.
  auto before = own->bingoData;
  say.selectBingo = List<std::int32_t>::Empty();
  for (; draws > 0; --draws) {
    auto drawn = closed.begin() + my.Draw(0, int(closed.size()) - 1);
    own->bingoData = ExtendedHelper::SetBitFlag(own->bingoData, *drawn, true);
    say.selectBingo.push_back(*drawn);
    // A drawn number leaves the list, so it cannot come twice in one call. Its value is read
    // above, for the iterator is no good after this.
    closed.erase(drawn);
  }
  for (auto& line : Tables().EventBingoReward.All(&EventBingoRewardScript::eventSubID, ask.eventSubID)) {
    auto cells = line->checkLineData;
    // A line with the cells 31 pays when the board goes from 15 to 31. It does not pay again when
    // the board already held 31, nor while a cell is missing.
    if ((before & cells) == cells || (own->bingoData & cells) != cells) continue;
    ++own->completeLine;
    say.rewards.push_back(my.Gain(line->rewardType, line->rewardCount));
  }
  my.Tell(own);
  say.bingoData = own;
}

ANSWER(BigoCompleteLineReward) {
  auto own = OwnOf(my, BingoEvent, &EventBingoData::eventSubID, ask.eventSubID);
  // The old mark decides what is new, while rewardLine rises in the loop. With 1 taken and 4 lines
  // complete, the rows for 2 and 4 pay and the one for 5 waits.
  int taken = own->rewardLine;
  for (auto& row : Tables().EventBingoLineReward.All(&EventBingoLineRewardScript::eventSubID, ask.eventSubID)) {
    if (row->lineCompleteCount <= taken || row->lineCompleteCount > own->completeLine) continue;
    for (auto& item : RewardsOf(*row)) say.rewards.push_back(my.Gain(*item));
    own->rewardLine = std::max(own->rewardLine, row->lineCompleteCount);
  }
  // With nothing new to take, the request fails.
  Need(own->rewardLine > taken, E_BigoCompleteLineReward_GetEventBingoLineRewardScripts);
  my.Tell(own);
  say.bingoData = own;
}

// A full board makes room for the next one at no cost.
ANSWER(BigoReset) {
  auto own = OwnOf(my, BingoEvent, &EventBingoData::eventSubID, ask.eventSubID);
  auto game = Need(Tables().EventBingoInfo.Find(&EventBingoInfoScript::eventSubID, ask.eventSubID),
                   E_BigoReset_GetEventBingoInfoScript);
  if (own->bingoData != FullBoard) my.Pay(game->resetCostType, game->resetCostCount, E_BigoReset_CheckUsedCountItem);
  // The cells alone are cleared. completeLine and rewardLine stay, so lines add up over several
  // boards towards the line rewards.
  own->bingoData = 0;
  my.Tell(own);
  say.bingoData = own;
}

// Claw machine --------------------------------------------------------------------------------------

ANSWER(ClawMachinePlay) {
  using Game = EventClawMachineScript;
  auto own = OwnOf(my, ClawMachine, &EventClawMachinePlayData::subEventID, ask.eventSubID);
  auto game = Need(Tables().EventClawMachine.Find(&Game::subEventID, ask.eventSubID),
                   E_ClawMachinePlay_GetClawMachineInfoScript);
  my.Pay(game->coinItemType, game->coinCostCount, E_ClawMachinePlay_ChekcUsedCountItem);
  // The two lists belong together by position: the same number leads to the ratio of a catch and
  // to what it is worth.
  constexpr Numbered ratios{&Game::doll1Ratio, &Game::doll2Ratio, &Game::doll3Ratio, &Game::doll4Ratio,
                            &Game::doll5Ratio};
  constexpr Numbered values{&Game::doll1RewardValue, &Game::doll2RewardValue, &Game::doll3RewardValue,
                            &Game::doll4RewardValue, &Game::doll5RewardValue};
  // The ratios are weighed against their own sum, so they need not add up to 100.
  double all = 0;
  for (auto ratio : ratios) all += *game.*ratio;
  // The ratios are taken off one after the other until nothing is left. With 50, 30, 10, 6 and 4,
  // a luck of 0.85 starts at 85, falls to 35 and 5 and then below zero at the third: three dolls.
  // The last catch takes whatever remains, without a test of its own.
  auto left = my.Luck() * all;
  int dolls = 1;
  while (dolls < ratios.size() && (left -= ratios.Get(*game, dolls)) >= 0) ++dolls;
  // The total counts dolls and not plays; ClawMachineReward pays by it.
  own->dollCount += dolls;
  say.dollCount = dolls;
  say.rewards = {my.Gain(game->dollRewardType, values.Get(*game, dolls))};
  my.Tell(own);
  say.playData = own;
}

ANSWER(ClawMachineReward) {
  auto own = OwnOf(my, ClawMachine, &EventClawMachinePlayData::subEventID, ask.eventSubID);
  // The same way as with the bingo lines: rows above the old mark and up to the present total pay
  // once, whatever their order.
  int taken = own->rewardDollCount;
  for (auto& row : Tables().EventClawMachineComplete.All(&EventClawMachineCompleteScript::subEventID, ask.eventSubID)) {
    if (row->completeCount <= taken || row->completeCount > own->dollCount) continue;
    for (auto& item : RewardsOf(*row)) say.rewards.push_back(my.Gain(*item));
    own->rewardDollCount = std::max(own->rewardDollCount, row->completeCount);
  }
  Need(own->rewardDollCount > taken, E_ClawMachineReward_RewardDoll);
  my.Tell(own);
  say.playData = own;
}

// Vending machine -----------------------------------------------------------------------------------

// Nothing is won twice, but on the page that comes when all others are empty.
ANSWER(ItemVendingMachinePlay) {
  using Prize = EventVendingMachinePageScript;
  auto own = OwnOf(my, VendingMahcine, &EventVendingMachinePlayData::subEventID, ask.eventSubID);
  auto machine = Need(Tables().EventVendingMachine.Find(&EventVendingMachineScript::subEventID, ask.eventSubID));
  bool repeats = ask.page == machine->repeatPage;
  // The prizes of a page that this player has not won yet. The answer is as of the moment of the
  // call, so it must be asked again after a win.
  auto left = [&](int page) {
    return FindAll(Tables().EventVendingMachinePage.All(&Prize::page, page), [&](auto& prize) {
      return !DataManagerExtension::CheckGetRewardVendingMachinePage(*own, page, prize.index);
    });
  };
  // The repeating page opens when pages 1 to lastPage have no prize left. The others must lie in
  // that range and be open for this player.
  if (repeats) for (int page = 1; page <= machine->lastPage; ++page) Need(left(page).empty());
  else
    Need(ask.page >= 1 && ask.page <= machine->lastPage &&
         DataManagerExtension::CheckOpenVendingMachinePage(own, ask.page));
  auto prizes = left(ask.page);
  // On an ordinary page the count may not exceed the prizes left, since each is won once. The
  // repeating page has no such bound.
  Need(ask.count >= 1 && (repeats || ask.count <= std::ssize(prizes)));
  // All draws are paid at once, before the first of them.
  my.Pay(machine->coinItemType, machine->coinCostCount * ask.count);
  for (int draw = 0; draw < ask.count; ++draw) {
    // The ratio of a prize is its weight among those still in the list, so the chances of the rest
    // grow as the page empties.
    auto won = Need(my.Draw(prizes, &Prize::ratio));
    say.getItemIndex.push_back(won->index);
    say.rewards.push_back(my.Gain(won->rewardType, won->rewardValue));
    if (repeats) continue;
    DataManagerExtension::SetRewardVendingMachinePage(*own, ask.page, won->index);
    // Without this the prize just won would still be in the list and could be drawn again.
    prizes = left(ask.page);
  }
  my.Tell(own);
  say.playData = own;
}

// Cookies -------------------------------------------------------------------------------------------

// Six on a tray. The better the fire, the more of them are good; and sometimes a great one is among them.
ANSWER(EventCookieMakerPlay) {
  constexpr int OnTray = 6, MostHoney = 2, GreatInAMillion = 100'000;
  my.Running(CookieMake, ask.eventSubId);
  auto recipe = Need(Tables().EventCookieMaker.Find(&EventCookieMakerScript::subEventID, ask.eventSubId));
  int honey = ask.useAddItemCountByOnce;
  // The count comes from the client and goes straight into the price and the chance, so it is held
  // between 0 and 2.
  Need(honey >= 0 && honey <= MostHoney);
  my.Pay({{recipe->costItemType, recipe->costItemValue}, {recipe->AddRatioItemType, honey}});
  // The ratios are in percent and the chance is in a million: a base of 50 and two helpings of 10
  // make 70, which is 700000.
  auto perMillion = (recipe->baseRatio + honey * recipe->addRatio) * 10'000;
  // Each cookie has its own chance and ends up either good or normal, so the two counts grow by
  // six together.
  for (int cookie = 0; cookie < OnTray; ++cookie) ++(my.Chance(perMillion) ? say.goodCookie : say.normalCookie);
  // This one comes on top of the six and does not take the place of another. The chance is one in
  // ten, whatever the honey.
  say.greatCookie = my.Chance(GreatInAMillion);
  for (auto [item, count] : {std::pair(recipe->resultNormalItemType, say.normalCookie),
                             {recipe->resultGoodItemType, say.goodCookie},
                             {recipe->resultGreatItemType, say.greatCookie}})
    if (count > 0) my.Gain(item, count);
}

constexpr auto presents = NUMBERED(EventCookiePresentData, present, 7);
// These are flag numbers for SetBitFlag and not masks, so TakenForFirst is the third flag and not
// the first two together.
enum PresentFlag { FirstGiven = 1, SecondGiven = 2, TakenForFirst = 3, TakenForAll = 4 };

struct Presents {
  Ref<EventCookiePresentData> own;
  Ref<EventCookiePresentScript> row;
  // Read through DataManagerExtension but written by Set below; both must mean the same flag by
  // the same number.
  bool Has(int flag) const { return DataManagerExtension::IsAlreadyData(*own, row->Index, flag); }
  void Set(int flag) {
    // The row's index chooses one of the seven present fields. An index without a field fails here
    // and writes nothing.
    auto& flags = *Need(presents.Find(*own, row->Index));
    flags = ExtendedHelper::SetBitFlag(flags, flag, true);
  }
};
Presents PresentsOf(Visit& my, int event, int index) {
  return {OwnOf(my, CookiePresent, &EventCookiePresentData::subEventID, event),
          Need(Tables().EventCookiePresent.Find(&EventCookiePresentScript::Index, index))};
}

ANSWER(EventCookiePresent) {
  auto presents = PresentsOf(my, ask.eventSubId, ask.index);
  auto& row = *presents.row;
  // Type 1 is the second present, and any other number is taken as the first.
  bool second = ask.presentType == 1;
  auto count = second ? row.Present2Value : row.Present1Value;
  // Rows with a condition group take no presents and exist for their rewards. A count of 0 means
  // that there is no such present in this row, and a present is given once.
  Need(row.ConditionGroup == 0 && count > 0 && !presents.Has(second ? SecondGiven : FirstGiven));
  // The full count is paid in one go; there is no part delivery of a single present.
  my.Pay(second ? row.Present2ItemType : row.Present1ItemType, count);
  presents.Set(second ? SecondGiven : FirstGiven);
  my.Tell(presents.own);
  say.presentData = presents.own;
}

ANSWER(EventCookiePresentReward) {
  auto presents = PresentsOf(my, ask.eventSubId, ask.index);
  auto& row = *presents.row;
  auto progress = [&](auto& of) { return DataManagerExtension::GetPresentProgress(*presents.own, of.Index, of); };
  bool last = row.ConditionGroup != 0;           // for who has made everybody happy
  // The number that asks for the second result differs: 1 in an ordinary row and 2 in the last
  // one. Any other number asks for the first result.
  bool letter = ask.rewardType == (last ? 2 : 1);
  // The last row wants the deliveries of every row of the table to be complete. In an ordinary row
  // the first result needs something delivered, and the second needs everything.
  if (last) for (auto& other : Tables().EventCookiePresent) Need(progress(*other).delivered >= progress(*other).needed);
  else Need(letter ? progress(row).delivered >= progress(row).needed : progress(row).delivered > 0);
  int flag = letter ? TakenForAll : TakenForFirst;
  auto [item, count] =
      letter ? std::pair(row.Result2ItemType, row.Result2Value) : std::pair(row.Result1ItemType, row.Result1Value);
  // In an ordinary row both results can be taken, each once. In the last row they are a choice:
  // whoever has taken one gets no other.
  Need(item > 0 && count > 0 && !presents.Has(flag) &&
       !(last && (presents.Has(TakenForFirst) || presents.Has(TakenForAll))));
  my.Gain(item, count);
  presents.Set(flag);
  my.Tell(presents.own);
  say.presentData = presents.own;
}

// Wishes --------------------------------------------------------------------------------------------

constexpr auto WishPoint = Given(GachaMileageType::SeasonalEventMileage);
// One mark for each of up to eight wishes: 0 is open, 1 is granted.
constexpr auto granted = NUMBERED(SeasonalEventData, rewardIndex, 8);

ANSWER(UsingSeasonalEventTicket) {
  constexpr int Least = 5, Most = 15;            // points that a ticket brings
  my.Running(SeasonalEvent, ask.eventSubID);
  Need(ask.count > 0);
  my.Pay(Extension::ToID(ItemTicketType::SeasonalEvent), ask.count);
  int points = 0;
  // Each ticket draws a prize of its own by frequency, and 5 to 15 points besides. Three tickets
  // bring between 15 and 45 points.
  for (int ticket = 0; ticket < ask.count; ++ticket) {
    auto won = Need(my.Draw(Tables().SeasonalTicketReward.All(), &SeasonalTicketRewardScript::frequency));
    ExtendedHelper::AddItem(say.rewardDatas, *my.Gain(won->itemType, won->itemCount));
    points += my.Draw(Least, Most);
  }
  // The points are added up over the tickets and given in one sum at the end.
  say.rewardDatas.push_back(my.Gain(WishPoint, points));
}

// Each wish once, in any order; the last of them brings the great one, too. Then there is one for each further wish.
ANSWER(UsingSeasonalEventPoint) {
  using Wish = SeasonalMileageRewardScript;
  auto own = OwnOf(my, SeasonalEvent, &SeasonalEventData::eventSubID, ask.eventSubID);
  // The wishes that are still open, listed before anything is marked. The choice between the two
  // endings below rests on this list.
  auto open = Tables().SeasonalMileageReward.All(&Wish::rewardType, SeasonalEventRewardType::Index,
                                                 [&](auto& row) { return granted.Get(*own, row.index, 1) == 0; });
  // A kind of reward that has no row in the table pays nothing, and the request goes on.
  auto pay = [&](const Ref<Wish>& wish) {
    if (wish) say.rewardDatas.push_back(my.Gain(wish->itemType, wish->itemCount));
  };
  auto one = [](SeasonalEventRewardType type) { return Tables().SeasonalMileageReward.Find(&Wish::rewardType, type); };
  my.Pay(WishPoint, GetConstValue(ConstDefType::SeasonalEventMileageRewardPoint));
  if (open.empty()) pay(one(SeasonalEventRewardType::Repeat));
  else {
    // The open wishes have the same chance; no weight is used here.
    auto wish = open[std::size_t(my.Draw(0, int(open.size()) - 1))];
    *granted.Find(*own, wish->index) = 1;
    pay(wish);
    // The list was made before this wish was marked, so a size of 1 means that it was the last one
    // open. The player gets both then, and the next call finds the list empty and pays the
    // repeating reward.
    if (open.size() == 1) pay(one(SeasonalEventRewardType::Final));
  }
  my.Tell(own);
}

}  // namespace
}  // namespace sample
