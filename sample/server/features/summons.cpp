// Summoning: what a draw costs and brings, and what the player picked for it before.
#include "summons.hpp"

#include "../answer.hpp"
#include "../gifts.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/summon/banners.hpp"

namespace sample {
namespace {

using Pool = List<Ref<ItemInfoScript>>;
using Drawn = List<Ref<GachaResultData>>;
using ZKUserInfo::PicksUnits;

// The weight belongs to a single item, not to its rarity as a whole, so a rarity with more items
// in the pool comes up more often.
constexpr int Odds[] = {0, 300, 250, 220, 150, 70, 10};      // by rarity
// On banners with several picks these tickets stand in for the legends; ConfirmMultiSelectGacha
// takes one back for the item itself.
constexpr std::int64_t UnitTicket = ExtendedHelper::GetMultiSelectItemType(GachaResultItemType::SelectUnit),
                       WeaponTicket = ExtendedHelper::GetMultiSelectItemType(GachaResultItemType::SelectIgnitionWeapon);

bool IsOfKind(const ItemInfoScript& item, GachaResultItemType kind) {
  bool unit = ExtendedHelper::GetItemType(item) == ItemType::Unit;
  // Says only what a kind shuts out: IgnitionWeapon shuts out units, Unit shuts out all else. Any
  // other kind, None among them, lets both through.
  return kind != (unit ? GachaResultItemType::IgnitionWeapon : GachaResultItemType::Unit);
}
// Picks one item by weight: a number up to the sum of the weights is drawn, and the weights are
// taken off it until nothing is left.
std::int64_t DrawFrom(Visit& my, const Pool& pool) {
  int all = 0;
  for (auto& item : pool) all += Odds[int(item->rarity)];
  // max keeps the range valid when the pool has no weight at all.
  int left = my.Draw(1, std::max(all, 1));
  // With weights 300, 70 and 10 and a draw of 350, the first leaves 50 and the second -20, so the
  // second item is taken. A weight of 0 can't bring a positive rest down, so such an item isn't
  // picked.
  for (auto& item : pool)
    if ((left -= Odds[int(item->rarity)]) <= 0) return item->ItemType;
  // An empty pool, or one whose weights are all 0, ends here.
  Refuse(E_Gacha_GachaFail);
}

// Gives the player what was drawn. Weapons come with a bonus for their rarity.
Ref<GachaResultData> Hand(Visit& my, std::int64_t itemType) {
  auto rarity = DataManager::GetItemRarityEnum(itemType);
  bool weapon = ExtendedHelper::GetItemType(itemType) == ItemType::Equipment;
  auto owned = my.Gain(itemType);
  auto drawn = New<GachaResultData>();
  drawn->gachaResult = ItemOf(itemType, 1);                  // a companion who is here already stands for his pieces
  // The UID comes from what Gain really gave, while the type above is the one that was drawn.
  drawn->gachaResult->ItemUID = owned->ItemUID;
  drawn->rewardData = Items::Empty();
  // Units get no bonus, nor does a weapon whose rarity has no row; rewardData then stays empty.
  if (auto bonus = weapon ? Tables().IgnitionBonusReward.Find(&IgnitionBonusRewardScript::rarity, rarity) : nullptr) {
    my.Gain(bonus->rewardItemType, bonus->rewardCount);
    drawn->rewardData.push_back(ItemOf(bonus->rewardItemType, bonus->rewardCount));
  }
  // Indexed by rarity: the place in the collection where such a draw is counted. 0 means that it
  // has none.
  constexpr int units[] = {0, 0, 0, 0, 2, 3, 9}, weapons[] = {0, 4, 5, 6, 7, 8, 10};
  auto& history = my.All<GachaResultData>().Make();
  history.push_back(drawn);
  // One draw is added at a time, so dropping the oldest keeps the history at 100.
  if (history.size() > 100) history.erase(history.begin());
  my.Count(CollectionType::Gacha, 1);
  // Comes on top of the general count in 1: a unit of rarity 6 counts in 1 and 9, a weapon of that
  // rarity in 1 and 10.
  if (int slot = (weapon ? weapons : units)[int(rarity)]) my.Count(CollectionType::Gacha, slot);
  return drawn;
}

// An unknown type is refused here, so callers may use the result without a check.
Ref<GachaInfoScript> Banner(int type) {
  return Need(Tables().GachaInfo.Find(&GachaInfoScript::gachaType, type), E_Gacha_NoneGetGachaInfo);
}
std::int64_t MileageOf(const GachaInfoScript& banner) {
  // The number depends on the group alone, so banners of one group fill the same mileage.
  return ExtendedHelper::GetGachaMileageTypeNum(GachaMileageType::Legend, banner.gachaMileageGropup);
}

// Draws once or ten times. Each draw counts towards the ceiling, which brings what the banner features.
template <class Draw>
Drawn Roll(Visit& my, const GachaInfoScript& banner, int times, std::int64_t featured, Draw draw) {
  // The price for all draws is taken before the first of them, and ten have a price of their own.
  my.Pay(banner.costType, times == 1 ? banner.cost1Count : banner.cost10Count, E_Gacha_GachaCost);
  Drawn all;
  auto mileage = MileageOf(banner), ceiling = GetConstValue(ConstDefType::GachaCeiling);
  // For these the ceiling below doesn't apply; the mileage gathers until
  // GetAncientGachaMileageReward spends it.
  bool owns = banner.gachaEventType == GachaEventType::Fixed;  // its mileage buys a reward of its own
  for (int i = 0; i < times; ++i) {
    // Gained before the check, so the draw that fills the mileage is itself the one that brings
    // the featured item.
    my.Gain(mileage, GetConstValue(ConstDefType::GachaMileageRatio));
    bool reached = !owns && featured && my.Held(mileage) >= ceiling;
    // Takes the ceiling and no more; what lies above it counts towards the next. With a ratio of 1
    // and a ceiling of 200, a holder of 199 gets the featured item now and is left with 0.
    if (reached) my.Pay(mileage, ceiling);
    // draw isn't called when the ceiling is reached, so its own rules have no say in that item.
    all.push_back(Hand(my, reached ? featured : draw()));
  }
  return all;
}
Pool PoolOf(const GachaInfoScript& banner) {
  // A MultiSelect banner gets its kind from PicksUnits, the others from their own gachaResultType.
  auto kind = banner.gachaEventType != GachaEventType::MultiSelect ? banner.gachaResultType
              : PicksUnits(banner)                                 ? GachaResultItemType::Unit
                                                                   : GachaResultItemType::IgnitionWeapon;
  return FindAll(Tables().ItemInfo, [=](auto& item) { return IsDrawn(item) && IsOfKind(item, kind); });
}
// The pool of a banner, in which half of the legends are the one that it features
Drawn Roll(Visit& my, const GachaInfoScript& banner, int times, std::int64_t featured) {
  // Built once and shared by all draws of the request, since it goes through the whole item table.
  auto pool = PoolOf(banner);
  return Roll(my, banner, times, featured, [&] {
    auto drawn = DrawFrom(my, pool);
    // The rarity is settled by the draw and only then may a legend be exchanged, so legends as a
    // whole don't become more frequent. Without a featured item the drawn one stays.
    return featured && DataManager::GetItemRarityEnum(drawn) == ItemRarity::Legend && my.Chance(500'000) ? featured
                                                                                                         : drawn;
  });
}

// Usual banners ------------------------------------------------------------------------------------------

Drawn RollUsual(Visit& my, int type, int times) {
  auto banner = Banner(type);
  // Only these two kinds are drawn here; the other kinds have requests of their own, with their
  // own conditions.
  Need(banner->gachaEventType == GachaEventType::Normal || banner->gachaEventType == GachaEventType::FullAwakeCheck,
       E_Gacha_SelectedGacha);
  // A banner with the result type None needs no running event.
  if (banner->gachaResultType != GachaResultItemType::None) my.Running(TimeEventType::GachaEvent, type);
  // With two featured items one is chosen per request, not per draw, so all ten draws of a
  // GachaTen favour the same one, at the ceiling too.
  auto featured = banner->pickupItemType2 && my.Chance(500'000) ? banner->pickupItemType2 : banner->pickupItemType;
  return Roll(my, *banner, times, featured);
}
ANSWER(Gacha) { say.gachaResult = RollUsual(my, ask.gachaType, 1)[0]; }
ANSWER(GachaTen) { say.gachaResult = RollUsual(my, ask.gachaType, 10); }
ANSWER(Gacha1001Event) {
  // Lets through only banners that are paid for with the free cost type; RollUsual still takes
  // that price.
  Need(Banner(ask._gachaType)->costType == GetConstValue(ConstDefType::FreeGachaCostType), E_Gacha_NoneGetGachaInfo);
  say._gachaResultDataList = RollUsual(my, ask._gachaType, ask._rollType == GachaRollType::Ten ? 10 : 1);
}
ANSWER(GachaTutorial) {                          // once, for nothing
  // exchange tests and marks in one step, so a second request finds 1 and is refused.
  Need(!std::exchange(my.Number("firstSummon"), 1), E_Gacha_GachaFail);
  // Goes straight to Hand, past Roll, so it costs nothing and brings no mileage.
  say.gachaResult = {Hand(my, GetConstValue(ConstDefType::FirstGachaResultItemType))};
}

// With something that the player chose -------------------------------------------------------------------

ANSWER(SelectChoiceGachaItem) {
  auto event = my.Running(TimeEventType::ChoiceGacha, ask.gachaType);
  // The item must be listed as a choice for this very banner.
  Need(Has(Tables().ChoiceItemInfo, &ChoiceItemInfoScript::gachaType, ask.gachaType, &ChoiceItemInfoScript::itemType,
           ask.choiceGachaItemType),
       E_SelectChoiceGachaItem_NoneGetSelectedItemInfo);
  // Kept by the event's UUID: choosing again in the same run replaces the item, and another run
  // asks for a new choice.
  auto choice = my.Record(&ChoiceGachaData::eventUID, event->UUID);
  choice->selectedItemType = ask.choiceGachaItemType;
  my.Tell(choice);
}
Drawn RollChosen(Visit& my, int type, int times) {
  auto event = my.Running(TimeEventType::ChoiceGacha, type);
  auto choice = Need(Find(my->choiceGachaData, &ChoiceGachaData::eventUID, event->UUID),
                     E_GetChoiceGachaResult_NoneSelectedGachaUserData);
  // The chosen item goes in as the featured one, so it takes half of the drawn legends and is what
  // the ceiling brings.
  return Roll(my, *Banner(type), times, choice->selectedItemType);
}
ANSWER(ChoiceGacha) { say.gachaResult = RollChosen(my, ask.gachaType, 1)[0]; }
ANSWER(ChoiceGachaTen) { say.gachaResult = RollChosen(my, ask.gachaType, 10); }

// A pair that is drawn for nothing until the player takes it, once in his life ------------------------------

bool HasDecided(Visit& my, const GachaInfoScript& banner) {
  // DecideSelectionGacha gives this mileage once the pair is taken. Banners of the same group
  // share it, so taking a pair on one closes the others.
  return my.Held(ExtendedHelper::GetGachaMileageTypeNum(GachaMileageType::Selection, banner.gachaMileageGropup)) > 0;
}
ANSWER(PlaySelectionGacha) {
  auto banner = Banner(ask.gachaType);
  Need(banner->gachaEventType == GachaEventType::Selection, E_PlaySelectionGacha_IsNotSelectionGacha);
  Need(!HasDecided(my, *banner), E_PlaySelectionGacha_AlreadyDoneSelectionGacha);
  // The pair is drawn by the frequency of its row; a banner without rows is refused.
  auto pair = Need(my.Draw(Tables().GachaSelectInfo.All(&GachaSelectInfoScript::gachaType, ask.gachaType),
                           &GachaSelectInfoScript::frequency),
                   E_PlaySelectionGacha_NotFoundScriptInfo);
  // Each play overwrites the three numbers, so the player can take only the pair that was shown
  // last.
  my.Number("selectionBanner") = ask.gachaType;
  my.Number("selectionUnit") = pair->item1ID;
  my.Number("selectionWeapon") = pair->item2ID;
  // The pair is only shown here. Nothing is given, so these results have no ItemUID and don't
  // enter the history.
  for (auto item : {pair->item1ID, pair->item2ID}) {
    auto shown = New<GachaResultData>();
    shown->gachaResult = ItemOf(item, 1);
    shown->rewardData = Items::Empty();
    say.GachaResultList.push_back(shown);
  }
}
ANSWER(DecideSelectionGacha) {
  // 0 means that no pair has been played for yet.
  auto unit = Need(my.Number("selectionUnit"), E_DecideSelectionGacha_InvaildServerData);
  auto banner = Banner(int(my.Number("selectionBanner")));
  // The stored numbers stay after the pair is taken, so this check is what refuses a second
  // request.
  Need(!HasDecided(my, *banner), E_DecideSelectionGacha_AlreadyDoneSelectionGacha);
  say.GachaResultList = {Hand(my, unit), Hand(my, my.Number("selectionWeapon"))};
  my.Gain(ExtendedHelper::GetGachaMileageTypeNum(GachaMileageType::Selection, banner->gachaMileageGropup));
}

// Several picks: legends come as tickets for one of them ------------------------------------------------------

constexpr auto picks = NUMBERED(MultiSelectGachaData, itemType, 10);

Ref<MultiSelectGachaData> PicksOf(Visit& my, int type, Errors otherwise) {
  // Looks by eventSubID, where SelectMultiSelectGacha has put the banner's type.
  return Need(Find(my->multiSelectGachaData, &MultiSelectGachaData::eventSubID, type), otherwise);
}

ANSWER(SelectMultiSelectGacha) {
  auto event = my.Running(TimeEventType::GachaEvent, ask.gachaType);
  std::set<std::int64_t> wanted(ask.itemTypeList.begin(), ask.itemTypeList.end());
  // The set drops doubles, so a smaller size gives them away: 7, 7, 9 leaves two of three. The
  // number of picks must be met exactly.
  Need(wanted.size() == ask.itemTypeList.size() &&
           std::int64_t(wanted.size()) == GetConstValue(ConstDefType::MultiSelectGachaMaxCount),
       E_SelectMultiSelectGacha_FaildSetItemType);
  for (auto item : wanted)
    Need(Has(Tables().ChoiceItemInfo, &ChoiceItemInfoScript::gachaType, ask.gachaType, &ChoiceItemInfoScript::itemType,
             item),
         E_SelectMultiSelectGacha_InvalidItemType);
  auto chosen = my.Record(&MultiSelectGachaData::eventUUID, event->UUID);
  chosen->eventSubID = ask.gachaType;
  // Fields are numbered from 1 and filled in the order of the request, not in the sorted order of
  // the set.
  for (std::size_t i = 0; i < ask.itemTypeList.size(); ++i) *picks.Find(*chosen, int(i) + 1) = ask.itemTypeList[i];
  my.Tell(chosen);
}
ANSWER(PlayMutilSelectGacha) {
  my.Running(TimeEventType::GachaEvent, ask.gachaType);
  auto banner = Banner(ask.gachaType);
  Need(banner->gachaEventType == GachaEventType::MultiSelect, E_GetMultiSelectGachaResult_NotMultiSelectType);
  // The picks themselves aren't needed for drawing; this only refuses a player who has made none.
  PicksOf(my, ask.gachaType, E_GetMultiSelectGachaResult_NotSelectItem);
  auto ticket = PicksUnits(*banner) ? UnitTicket : WeaponTicket;
  auto pool = PoolOf(*banner);
  // The ticket goes in as the featured item, so the ceiling brings a ticket as well. The draw
  // given here replaces the usual one, in which half of the legends are exchanged.
  say.gachaResultDataList = Roll(my, *banner, ask.rollType == GachaRollType::Ten ? 10 : 1, ticket, [&] {
    auto drawn = DrawFrom(my, pool);
    return DataManager::GetItemRarityEnum(drawn) == ItemRarity::Legend ? ticket : drawn;
  });
}
ANSWER(ConfirmMultiSelectGacha) {
  auto chosen = PicksOf(my, ask.gachaType, E_ConfirmMultiSelectGacha_InvalidMultiSelectGachaData);
  bool picked = false;
  // Picks that were not set may hold 0, so an itemType of 0 must not match them.
  for (auto pick : picks) picked |= ask.itemType && (*chosen).*pick == ask.itemType;
  Need(picked, E_ConfirmMultiSelectGacha_InvalidMultiSelectGachaData);
  bool units = PicksUnits(*Banner(ask.gachaType));
  // The ticket is taken before the item is handed over, and units and weapons each have their own.
  my.Pay(units ? UnitTicket : WeaponTicket, 1,
         units ? E_ConfirmMultiSelectGacha_UnusableSelectUnitItem
               : E_ConfirmMultiSelectGacha_UnusableSelectIgnitionWeaponItem);
  say.gachaResultData = Hand(my, ask.itemType);
}

// Ancients -------------------------------------------------------------------------------------------------

Ref<ChoiceAncientData> ChosenAncient(Visit& my) {
  auto events = my.Events(TimeEventType::AncientSeasonPass);
  // Only the first running season counts. The result is null without a season or without a choice
  // in it, and RollAncient refuses both.
  return events.empty() ? nullptr : Find(my->choiceAncientDatas, &ChoiceAncientData::eventUID, events[0]->UUID);
}
ANSWER(SetChoiceAcientData) {
  auto event = my.Running(TimeEventType::AncientSeasonPass, ask.subEventID);
  Need(Tables().AncientSelectInfo.Find(&AncientSelectInfoScript::index, ask.ancientIndex));
  // One choice per run of the season; setting another index replaces it.
  auto choice = my.Record(&ChoiceAncientData::eventUID, event->UUID);
  choice->selectedIndex = ask.ancientIndex;
  my.Tell(choice);
}
Drawn RollAncient(Visit& my, int type, int times) {
  auto banner = Banner(type);
  Need(banner->gachaEventType == GachaEventType::Fixed, E_Gacha_NoneGetGachaInfo);
  my.Running(TimeEventType::GachaEvent, type);
  auto choice = Need(ChosenAncient(my));
  auto ancient = Need(Tables().AncientSelectInfo.Find(&AncientSelectInfoScript::index, choice->selectedIndex));
  // One chosen index serves both kinds of banner: a unit banner features the ancient, any other
  // its weapon.
  return Roll(
      my, *banner, times,
      banner->gachaResultType == GachaResultItemType::Unit ? ancient->ancientInteType : ancient->ignitionItemType);
}
ANSWER(AncientGacha) { say.gachaResult = RollAncient(my, ask.gachaType, 1)[0]; }
ANSWER(AncientGachaTen) { say.gachaResult = RollAncient(my, ask.gachaType, 10); }
ANSWER(GetAncientGachaMileageReward) {
  auto banner = Banner(ask.gachaType);
  // A GachaCeiling of 0 is refused, as the reward would otherwise cost nothing.
  Need(banner->gachaEventType == GachaEventType::Fixed && banner->GachaCeiling > 0 && banner->mileageReward);
  // Spends the mileage that Roll gathers but leaves alone on Fixed banners.
  my.Pay(MileageOf(*banner), banner->GachaCeiling);
  my.Gain(banner->mileageReward, banner->mileageRewardCount);
}

}  // namespace

Ref<GachaResultData> DrawForNothing(Visit& my) {
  // Finds a banner of the kind that RollUsual opens without an event.
  auto always = Need(Tables().GachaInfo.Find([](auto& banner) {
    return banner.gachaEventType == GachaEventType::Normal && banner.gachaResultType == GachaResultItemType::None;
  }));
  // No price, mileage or featured item comes into it, but Hand still writes the history and the
  // counts.
  return Hand(my, DrawFrom(my, PoolOf(*always)));
}
// Works out the odds that the draws above lead to, so a change to Roll or to the weights has to be
// followed here. The ceiling isn't counted in.
std::vector<Chance> ChancesOf(const GachaInfoScript& banner) {
  std::vector<Chance> chances;
  double all = 0, legends = 0;
  for (auto& item : PoolOf(banner)) {
    double weight = Odds[int(item->rarity)];
    all += weight;
    if (item->rarity == ItemRarity::Legend) legends += weight;
    // share holds the bare weight until the division at the end.
    chances.push_back({item->ItemType, weight});
  }
  auto isLegend = [](auto& chance) { return DataManager::GetItemRarityEnum(chance.itemType) == ItemRarity::Legend; };
  if (banner.gachaEventType == GachaEventType::MultiSelect) {
    // The legends leave the list, and the ticket takes over their whole weight, as in
    // PlayMutilSelectGacha.
    std::erase_if(chances, isLegend);
    chances.push_back({PicksUnits(banner) ? UnitTicket : WeaponTicket, legends});
  } else {
    std::vector<std::int64_t> featured;
    for (auto item : {banner.pickupItemType, banner.pickupItemType2})
      if (item) featured.push_back(item);
    // On these banners the featured item is the player's choice, which isn't known here.
    bool chosen = banner.gachaEventType == GachaEventType::Choice || banner.gachaEventType == GachaEventType::Fixed;
    for (auto& chance : chances) {
      // Each legend gives up half its weight, and the featured ones share what was given up. Of
      // two legends with weight 10 and one of them featured, it gets 5 + 20 / 2 / 1 = 15 and the
      // other keeps 5.
      if ((chosen || !featured.empty()) && isLegend(chance)) chance.share /= 2;
      if (std::ranges::count(featured, chance.itemType)) chance.share += legends / 2 / double(featured.size());
    }
    // Item 0 stands for whatever the player has chosen and carries the half that the legends gave
    // up.
    if (chosen) chances.push_back({0, legends / 2});
  }
  for (auto& chance : chances) chance.share /= all;
  // The rarest come first, and items with equal shares keep the order of the pool.
  std::ranges::stable_sort(chances, {}, &Chance::share);
  return chances;
}

}  // namespace sample
