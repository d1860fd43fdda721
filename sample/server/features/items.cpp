// Boxes, exchanges and constellations.
#include "bags.hpp"
#include "model/rules/flags.hpp"
#include "state/items/boxes.hpp"
#include "state/units/constellations.hpp"

namespace sample {
namespace {

// Trades boxes and other items for gains, and the growth of units for account stats. The box
// answers begin with `Contents`, which checks kind, count and experience. Lookups and checks come
// before `Pay`, and `Pay` before `Gain`, so a refused request costs nothing. Package and select
// boxes give fixed items multiplied by `Times`; the two random kinds build lists with `Groups` and
// draw from them with `OneOf`. Constellations cost nothing and are guarded by one bit for each
// step already taken.
Items Contents(Visit& my, std::int64_t box, int count, ItemType kind, Errors otherwise) {
  Need(ExtendedHelper::GetItemType(box) == kind && count >= 1, otherwise);
  Need(my->gameProgressInfo->unitLevelExp >= DataManager::GetBoxItemOpenExpValue(box), E_OpenSelectBox_ExpNotEnough);
  auto contents = DataManager::GetBoxItemRewardList(box);
  Need(!contents.empty(), otherwise);
  return contents;
}
// Works on a copy, so the item in the box's list keeps its count: 5 in the box opened 3 times give
// 15, and the list still says 5.
Ref<ItemData> Times(const ItemData& item, int count) {
  auto all = New<ItemData>(item);
  all->ItemCount *= count;
  return all;
}

ANSWER(OpenPackageBox) {
  auto contents = Contents(my, ask.itemType, ask.count, ItemType::PackageBox, E_OpenPackageBox_NotRandBoxData);
  // Asks for room for the whole count at once and before the payment.
  NeedRoom(my, contents, ask.count,
           {E_OpenPackageBox_CheckFullInventory, E_OpenPackageBox_CheckFullPetJewelInventory,
            E_OpenPackageBox_CheckFullAgitRelicInventory});
  my.Pay(ask.itemType, ask.count, E_OpenPackageBox_CheckUsedCountItem);
  for (auto& item : contents) say.result.push_back(Times(*item, ask.count));
  my.Gain(say.result);
}

ANSWER(OpenSelectBox) {
  // The request only points at an item; the item itself, with its count, comes from the box's own
  // list.
  auto chosen = Need(Find(Contents(my, ask.itemType, ask.count, ItemType::SelectBox, E_OpenSelectBox_NotSelectBox),
                          &ItemData::ItemType, ask.selectItemType),
                     E_OpenSelectBox_NoneSelectItem);
  if (ExtendedHelper::GetItemType(chosen) == ItemType::SkillBook) {
    // The last six digits of a book's number are its skill: one ending in 000123 teaches skill
    // 123. A book is refused if its skill is learned, if one is held already, or if more than one
    // would come out.
    Need(!Has(my->skillDatas, &SkillData::skillID, int(chosen->ItemType % 1'000'000)),
         E_OpenSelectBox_AlreadyLearnedSkill);
    Need(!my.Held(chosen->ItemType), E_OpenSelectBox_AlreadyHaveSkillbook);
    Need(ask.count == 1, E_OpenSelectBox_SkillbookDuplication);
  }
  NeedRoom(my, {chosen}, ask.count,
           {E_OpenSelectBox_CheckFullInventory, E_OpenSelectBox_CheckFullPetJewelInventory,
            E_OpenSelectBox_CheckFullAgitRelicInventory});
  my.Pay(ask.itemType, ask.count, E_OpenSelectBox_CheckUsedCountItem);
  say.result = my.Gain({Times(*chosen, ask.count)});
}

// Each group of a box gives one of its items.
template <class List, class Row>
std::vector<Items> Groups(const List& groups, const Table<Row>& results) {
  std::vector<Items> all;
  for (auto& group : groups) {
    Items items;
    for (auto& row : results.All(&Row::rewardGroupID, group->rewardGroupID)) {
      auto item = ItemOf(row->itemType, row->count);
      item->bindType = row->bindType;
      item->awake = row->awake;
      item->enhance = row->enhance;
      items.push_back(item);
    }
    // An empty group is left out, because `OneOf` would have to draw between 0 and -1.
    if (!items.empty()) all.push_back(items);
  }
  return all;
}
// The last index is part of the range: four items draw from 0 to 3. The list must not be empty.
Ref<ItemData> OneOf(Visit& my, const Items& items) { return items[std::size_t(my.Draw(0, int(items.size()) - 1))]; }

ANSWER(OpenRandPackageBox) {
  // The list from `Contents` serves only the checks and the question of room; what is given comes
  // from the groups below.
  NeedRoom(my, Contents(my, ask.itemType, ask.count, ItemType::RandomBox, E_OpenRandPackageBox_NotRandomBox), ask.count,
           {E_OpenRandPackageBox_CheckFullInventory, E_OpenRandPackageBox_CheckFullPetJewelInventory,
            E_OpenRandPackageBox_CheckFullAgitRelicInventory});
  auto box = ExtendedHelper::GetItemType3ID(ask.itemType);
  // Built once and used for the whole count; only the draws differ from box to box.
  auto groups =
      Groups(Tables().RandPackageBoxList.All(&RandPackageBoxListScript::randPackageBoxID, box), Tables().RandBoxResult);
  Need(!groups.empty(), E_OpenRandPackageBox_GetRandPackageBoxGroupList);
  my.Pay(ask.itemType, ask.count, E_OpenRandPackageBox_CheckUsedCountItem);
  for (int i = 0; i < ask.count; ++i) {
    auto opened = New<SeqRewards>();
    opened->index = i + 1;
    // Each box draws anew from each group: 3 boxes with 2 groups make 6 gains, sorted into results
    // numbered 1 to 3.
    for (auto& group : groups) opened->reward.push_back(my.Gain(*OneOf(my, group)));
    say.result.push_back(opened);
  }
}
ANSWER(OpenRandGachaBox) {
  // Called for its checks alone; the items it returns are not used.
  Contents(my, ask.itemType, ask.count, ItemType::GachaBox, E_OpenRandGachaBox_NotGachaBox);
  auto box = ExtendedHelper::GetItemType3ID(ask.itemType);
  auto groups =
      Groups(Tables().RandGachaBoxList.All(&RandGachaBoxListScript::randGachaBoxID, box), Tables().RandGachaBoxResult);
  Need(!groups.empty(), E_OpenRandGachaBox_NoneBoxData);
  my.Pay(ask.itemType, ask.count, E_OpenRandGachaBox_CheckUsedCountItem);
  for (int i = 0; i < ask.count; ++i) {
    auto opened = New<SeqGachaRewards>();
    opened->index = i + 1;
    for (auto& group : groups) {
      auto drawn = New<GachaResultData>();
      drawn->gachaResult = my.Gain(*OneOf(my, group));
      drawn->rewardData = Items::Empty();
      opened->reward.push_back(drawn);
    }
    say.result.push_back(opened);
  }
}

// What the present floor of the idle training earns in so many hours.
ANSWER(OpenImmediateClearReward) {
  // The number of the item carries both the kind of reward and the hours, so no table row is read
  // for them.
  auto kind = ImmediateClearRewardType(ExtendedHelper::GetItemType2ID(ask.itemType));
  auto hours = ExtendedHelper::GetItemType3ID(ask.itemType);
  Need(ExtendedHelper::GetItemType(ask.itemType) == ItemType::ImmediateClearReward && ask.count > 0);
  std::int64_t reward = 0, type = Gold;
  if (kind == ImmediateClearRewardType::AgitWindBird) {
    // Needs guardian 1 to be open. Its reward is that of its present level, once for each item
    // used; the hours play no part in it.
    auto bird = Need(Find(my->agitSeafish, &AgitSeafishData::seafishID, 1));
    auto row = Need(Tables().SeafishLevelInfo.Find(
        &SeafishLevelInfoScript::seafishID, 1, [&](auto& row) { return row.seafishLevel == bird->seafishLevel; }));
    type = row->seafishReward1Type;
    reward = row->seafishReward1Val;
  } else {
    auto floor = Need(Tables().AFKTraningFloor.Find(&AFKTraningFloorScript::floor, my->afkTraningData->floor));
    if (kind == ImmediateClearRewardType::Experience) type = Extension::ToID(ItemExperienceType::UnitExp);
    // The hours become seconds and then ticks: 50 gold a tick, 2 hours and a tick of 60 seconds
    // give 50 * 2 * 3600 / 60 = 6000. Three items make it 18000 below.
    reward = (kind == ImmediateClearRewardType::Gold ? floor->gold : floor->exp) * hours * 3600 /
             GetConstValue(ConstDefType::AFKTraningRewardTickTime);
  }
  my.Pay(ask.itemType, ask.count);
  my.Gain(type, reward * ask.count);
}

ANSWER(ExchangeItems) {
  auto row = Need(Tables().ExchangeItemInfo.Find(&ExchangeItemInfoScript::exchangeItemIndex, ask.exchangeItemIndex),
                  E_ExchangeItems_NoneExchangeItemInfoScript);
  // Zero would trade nothing, and a count below it would turn the price negative.
  Need(ask.exchangeCount > 0, E_ExchangeItems_Cost);
  // Price and result grow alike: at 10 for 1, a count of 5 costs 50 and brings 5.
  my.Pay(row->resourceItemType, row->resourceItemVal * ask.exchangeCount, E_ExchangeItems_Cost);
  say.rewardItem = ItemOf(row->resultItemType, row->resultItemVal * ask.exchangeCount);
  my.Gain(*say.rewardItem);
}

// Constellations: stars are the player's units, and together they give stats ---------------------

ANSWER(OpenRewardConstellation) {
  auto row = Need(
      Tables().ConstellationReward.Find(&ConstellationRewardScript::constellationID, ask.constellationID,
                                        [&](auto& row) { return row.constellationIndex == ask.constellationIndex; }),
      E_OpenRewardConstellation_GetConstellationRewardScript);
  auto stars = Need(
      Tables().ConstellationGroupInfo.Find(&ConstellationGroupInfoScript::constellationID, int(ask.constellationID)),
      E_OpenRewardConstellation_CheckRewardConstellation);
  // `openType` chooses what is measured, and the lambda hands over the player's own unit for a
  // star.
  auto grown = DataManager::GetConstellationGrowth(*stars, row->openType, [&](int unitID) { return my.Unit(unitID); });
  Need(grown >= row->openValue, E_OpenRewardConstellation_CheckRewardConstellation);
  auto own = my.Record(&ConstellationData::constellationID, ask.constellationID);
  // Each index has its own bit in the record. As the value is added to a running total below, this
  // check is what keeps a reward from counting twice.
  Need(!ExtendedHelper::CheckBitFlag(own->openBitflag, ask.constellationIndex),
       E_OpenRewardConstellation_AlreadyReceived);
  own->openBitflag = ExtendedHelper::SetBitFlag(own->openBitflag, ask.constellationIndex, true);
  say.resultConstellation = own;
  // One entry for each kind of stat, shared by the constellations: at 30, a reward of 20 makes it
  // 50. It is added to and not worked out anew as the house's stats are.
  auto stat = Find(my->accountStatData, &AccountStatData::accountStatType, AccountStatType::Constellation,
                   &AccountStatData::statType, row->addStatType);
  if (!stat) {
    stat = New<AccountStatData>();
    stat->accountStatType = AccountStatType::Constellation;
    stat->statType = row->addStatType;
    my->accountStatData.push_back(stat);
  }
  stat->totalVal += row->addStatValue;
  say.addStat = stat;
}

}  // namespace
}  // namespace sample
