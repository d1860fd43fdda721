/*
 * Compares what the player holds with the limits of the bags and of the post, and tells him by
 * short notices. Mind the return values: the almost-full check gives true when it has warned,
 * while the two checks before receiving items give true when everything fits. Each check reads the
 * counts anew when it starts.
 */
#include "ui/popup/warnings.hpp"

#include "core/notices.hpp"
#include "state/items/boxes.hpp"
#include "state/items/capacity.hpp"
#include "tables/constants.hpp"

namespace {

// The comparison is strict: 14 free places bring the warning, 15 don't.
constexpr std::int64_t AlmostFullMargin = 15;

struct Bag {
  std::int64_t held, limit;
  std::int64_t Free() const { return limit - held; }
  bool Full() const { return held >= limit; }
  bool AlmostFull() const { return Free() < AlmostFullMargin; }
  // Filling a bag exactly is allowed: with 95 of 100 held, 5 more fit and 6 overflow.
  bool Overflows(std::int64_t added) const { return held + added > limit; }
};
// A snapshot taken at construction; it doesn't follow later changes, so make a new one for each
// check.
struct Bags {
  Bag equipment{ZKUserInfo::CurEquipItemCount(), ZKUserInfo::GetMaxInventory()};
  Bag jewels{ZKUserInfo::CurJewelItemCount(), ZKUserInfo::GetMaxJewelInventory()};
  Bag relics{ZKUserInfo::CurAgitRelicItemCount(), ZKUserInfo::GetMaxAgitRelicInventory()};
};

// The texts for equipment and jewels together, for one of them, and for relics
struct Wording {
  // The constants below are filled by position, so the order of these fields must not change.
  int both, equipment, jewels, relics;
};
constexpr Wording Almost{42254, 27370, 42250, 60349}, Full{42257, 28174, 42249, 60348},
    Overflow{42255, 27376, 42251, 60347};

template <class... A>
void Say(int text, A... places) {
  Managers::Popup().ShowMiniPushPopup(Format(Managers::String().GetString(text), places...));
}

// Equipment and jewels share one notice when both are affected, with the free places of each.
// Relics are always told apart from them.
void SayOfItems(const Wording& wording, bool equipment, bool jewels, const Bags& bags) {
  if (equipment && jewels) Say(wording.both, bags.equipment.Free(), bags.jewels.Free());
  else if (equipment) Say(wording.equipment, bags.equipment.Free());
  else if (jewels) Say(wording.jewels, bags.jewels.Free());
}
bool SayAll(const Wording& wording, bool equipment, bool jewels, bool relics, const Bags& bags) {
  SayOfItems(wording, equipment, jewels, bags);
  if (relics) Say(wording.relics, bags.relics.Free());
  return equipment || jewels || relics;
}

}  // namespace

bool CheckPopupPushWhenInventoryIsAlmostFull() {
  Bags bags;
  auto& [equipment, jewels, relics] = bags;
  // A full bag outranks an almost full one: with equipment full and 5 places left for jewels, only
  // the equipment is mentioned. The almost-full texts come up when no bag is full.
  if (equipment.Full() || jewels.Full() || relics.Full())
    return SayAll(Full, equipment.Full(), jewels.Full(), relics.Full(), bags);
  return SayAll(Almost, equipment.AlmostFull(), jewels.AlmostFull(), relics.AlmostFull(), bags);
}

bool CheckInventoryLimitSizeWhenReceiveItem(int equipment, int jewels, int relics) {
  Bags bags;
  return !SayAll(Overflow, bags.equipment.Overflows(equipment), bags.jewels.Overflows(jewels),
                 bags.relics.Overflows(relics), bags);
}

bool CheckInventoryUseBoxItem(std::int64_t boxType, int count) {
  Bags bags;
  auto overflows = [&](const Bag& bag, Define::InventoryType kind) {
    // Each box counts as one place. A bag without room matters only if this kind of box can put
    // something into it.
    return bag.Overflows(count) && DataManagerExtension::CheckAffectedInventoryTypeBoxItem(boxType, kind);
  };
  bool equipment = overflows(bags.equipment, Define::InventoryType::Equipment),
       jewels = overflows(bags.jewels, Define::InventoryType::PetJewel),
       relics = overflows(bags.relics, Define::InventoryType::AgitRelic);
  SayOfItems(Overflow, equipment, jewels, bags);
  if (relics) ShowPush(Overflow.relics, PushState::DOWN);
  return !equipment && !jewels && !relics;
}

void ShowPopupPushWhenPostSizeIsAlmostFull(int posts) {
  constexpr int FullPost = 29066, AlmostFullPost = 27371;
  Bag post{posts, DataManager::GetConstValue(Defines::ConstDefType::MaxPostCount)};
  // Full is asked first, because a full post is also almost full by the margin.
  if (post.Full()) ShowPush(FullPost, PushState::DOWN);
  else if (post.AlmostFull())
    ShowPush(Format(Managers::String().GetString(AlmostFullPost), post.Free()), PushState::NORMAL);
}

// True means that the text was refused and the player has been told, so callers must stop on true.
bool CheckSlagText(std::string_view text, SlangList::Kind list) {
  constexpr int BannedWord = 30621;
  if (!Managers::String().HasSlang(text, list)) return false;
  ShowPush(BannedWord, PushState::DOWN);
  return true;
}
