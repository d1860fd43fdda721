/*
 * Keeps the things laid down for fusion in one flat list, and derives places, counts and fusions
 * from it by arithmetic. Everything in the list has the rarity of its first entry, because both
 * Lay and Fill hold new things to it. FusionPlace draws one of the four places from that list.
 * FusionPanel ties the buttons to the bench and calls Redraw after a change, since the bench
 * itself doesn't tell anybody.
 */
#include "ui/items/fusion_bench.hpp"

#include "core/notices.hpp"
#include "model/rules/records.hpp"
#include "state/items/item_catalogue.hpp"
#include "tables/constants.hpp"

using Defines::ItemRarity;

static ItemRarity RarityOf(const ItemData& thing) { return DataManager::GetItemRarityEnum(thing.ItemType); }
// Compares by ItemUID, so pieces of one stack all match each other. The number is copied into the
// predicate, which therefore doesn't depend on thing.
static auto Same(const ItemData& thing) {
  return [uid = thing.ItemUID](auto& laid) { return laid->ItemUID == uid; };
}

// What may lie on it ----------------------------------------------------------------------------

bool FusionBench::MayBeFused(ItemRarity rarity) const {
  // The default constant means no limit and is not looked up.
  return rules_.highestRarity == Defines::ConstDefType() ||
         int(rarity) <= DataManager::GetConstValue(rules_.highestRarity);
}
std::size_t FusionBench::Room() const {
  // The constant counts fusions, of four things each: 10 allow 40 things, and with 38 laid 2 more
  // fit. The min keeps the unsigned difference from wrapping below 0.
  auto most = std::size_t(DataManager::GetConstValue(rules_.most)) * 4;
  return most - std::min(most, laid_.size());
}
bool FusionBench::Holds(const ItemData& thing) const { return std::ranges::any_of(laid_, Same(thing)); }
bool FusionBench::Fits(const ItemData& thing) const { return laid_.empty() || RarityOf(thing) == Rarity(); }
std::int64_t FusionBench::Left(const ItemData& stack) const {
  // A stack of 5 that has been laid down twice has 3 left.
  return ExtendedHelper::GetAvailableCount(stack) - std::ranges::count_if(laid_, Same(stack));
}
ItemRarity FusionBench::Rarity() const { return laid_.empty() ? ItemRarity::None : RarityOf(*laid_[0]); }

bool FusionBench::Lay(const Ref<ItemData>& thing) {
  constexpr int Full = 25851;
  if (!Fits(*thing) || Left(*thing) < 1) return false;
  if (!Room()) return ShowPush(Full), false;
  if (!MayBeFused(RarityOf(*thing))) return ShowPush(rules_.tooRare, 1), false;
  laid_.push_back(thing);
  return true;
}
bool FusionBench::Fill(const Things& offered, ItemRarity rarity) {
  constexpr int NeedsFour = 27797;
  // What already lies here overrules the rarity asked for, so that the bench stays of one rarity.
  if (!laid_.empty()) rarity = Rarity();
  int from = rarity == ItemRarity::None ? int(ItemRarity::Normal) : int(rarity),
      to = rarity == ItemRarity::None ? int(ItemRarity::Ancient) : from;
  // Goes upwards and stops at the first rarity with a whole four, or at the first that may not be
  // fused.
  for (int tried = from; tried <= to && MayBeFused(ItemRarity(tried)); ++tried) {
    Things pieces;
    // Lists each stack once for every piece it has left. A negative rest is taken as 0, as it
    // would turn into a huge unsigned count.
    for (auto& stack : offered)
      if (int(RarityOf(*stack)) == tried)
        pieces.insert(pieces.end(), std::size_t(std::max<std::int64_t>(Left(*stack), 0)), stack);
    // With 3 laid and 6 on offer, 9 things make 8 in whole fours, so 5 are added. If Room cuts
    // this short, the bench is full, which is a multiple of four too.
    auto fours = (laid_.size() + pieces.size()) / 4 * 4;
    if (!fours) continue;
    auto more = std::min(fours - std::min(fours, laid_.size()), Room());
    laid_.insert(laid_.end(), pieces.begin(), pieces.begin() + std::ptrdiff_t(more));
    return true;
  }
  ShowPush(NeedsFour);
  return false;
}

bool FusionBench::TakeBack(int place) {
  int count = FusionPlace::Count(laid_, place);
  // With 6 things, place 0 holds numbers 0 and 4, and number 4 is removed. Those behind it move up
  // by one and so change places.
  if (count) laid_.erase(laid_.begin() + place + 4 * (count - 1));
  return count > 0;
}
bool FusionBench::TakeBack(const ItemData& thing) {
  auto found = std::ranges::find_if(laid_, Same(thing));
  if (found == laid_.end()) return false;
  laid_.erase(found);
  return true;
}

List<Ref<ItemData>> FusionBench::Fours() const {
  auto fours = List<Ref<ItemData>>::Empty();
  // Leaves out an unfinished four: of 6 things the first 4 are sent. Entries are copies, so
  // setting UsedCount doesn't alter the items on the bench.
  for (std::size_t i = 0; i < laid_.size() / 4 * 4; ++i) {
    fours.push_back(New<ItemData>(*laid_[i]));
    if (ExtendedHelper::GetItemType(laid_[i]) != Defines::ItemType::PetJewel) fours[i]->UsedCount = 1;  // of a stack
  }
  return fours;
}

// Its places ------------------------------------------------------------------------------------

Ref<ItemData> FusionPlace::Top(const Things& laid, int place) {
  int count = Count(laid, place);
  return count ? laid[std::size_t(place + 4 * (count - 1))] : nullptr;
}
void FusionPlace::Show(const Things& laid, int place) {
  auto top = Top(laid, place);
  itemObj->SetActive(bool(top));
  materialCountText->SetText(Count(laid, place));
  if (top) pieceImage->Init(top->ItemType);
}

// The panel -------------------------------------------------------------------------------------

void FusionPanel::Start() {
  int place = 0;
  for (auto& slot : materialSlotList) {
    // place is captured by value, because the loop goes on counting it.
    slot->materialBtn->clicked.Subscribe(this, [this, place] {
      // While a request is waiting nothing can be taken back, so the bench keeps what was sent.
      if (!asked_.Waiting() && bench.TakeBack(place)) Redraw();
    });
    ++place;
  }
  autoSelectBtn->clicked.Subscribe(this, [this] {
    if (bench.Fill(Offered(), FillsWith())) Redraw();
  });
  fusionBtn->clicked.SubscribeFirst(2, this, [this] {
    // Asks the bench again at the click, so Fuse isn't started without a whole four.
    if (bench.Fusions()) Run(Fuse());
  });
}
void FusionPanel::Clear() {
  bench.Clear();
  Redraw();
}
void FusionPanel::Redraw() {
  int place = 0;
  // Places are numbered by the order of the slots, the same numbers that Start gave to their
  // buttons.
  for (auto& slot : materialSlotList) slot->Show(bench.Laid(), place++);
  fusionCountText->SetText(bench.Fusions());
  fusionBtn->interactable = bench.Fusions() > 0;
}

static const Registered<FusionPlace> registered("FusionPlace");
