// What players gain, spend and do, and how their clients hear of it.
#include "model/lists.hpp"
#include "model/operations.hpp"
#include "model/rules/items.hpp"
#include "model/rules/numbered.hpp"
#include "model/rules/one_of.hpp"
#include "model/rules/records.hpp"
#include "player.hpp"
#include "state/units/unit_growth.hpp"
#include "tables/constants.hpp"

namespace sample {
namespace {

using namespace Defines;
using ExtendedHelper::GetItemType;
// A price or a count in another type of the Cash kind is met from these two: Held adds them up,
// and Spend splits the amount between them.
constexpr auto EventCash = Extension::ToID(ItemCashType::EventCash), Cash = Extension::ToID(ItemCashType::Cash);
constexpr auto slots = NUMBERED(CollectionData, collectionValue, 10);
// A citizen who comes again rises by one up to 6; after that he brings 100 of the citizens' reward
// instead.
constexpr int MostAwakened = 6, FishOfTheAwakened = 100;

// The entry of an item in the change set; its counts tell what came and went.
ItemData& ChangeOf(ResultData& changes, const Ref<ItemData>& item) {
  // Entries are matched by the held item and not by its type, so that two pieces of the same type
  // each get an entry of their own.
  for (auto& change : changes.changeItems) if (change->data == item) return *change->changeData;
  changes.changeItems.push_back(ExtendedHelper::CreateChangeItemData(item, CreateAdd(*item)));
  return *changes.changeItems.back()->changeData;
}

// Of these kinds each piece is a row with its own ItemUID. Gain adds a row for every piece, and
// Spend takes whole rows away instead of raising UsedCount.
bool IsSinglePiece(std::int64_t itemType) {
  return IsOneOf(GetItemType(itemType), ItemType::Equipment, ItemType::AgitRelic, ItemType::PetJewel);
}
bool IsLearnt(SkillType type) {                  // by every unit from the start
  return IsOneOf(int(type), 1, 2, 3, 5, 9);
}
bool IsTaughtAtOnce(int skillID) {               // by a friend who asks for nothing
  // A skill without a row here counts as not taught; only a row that asks for 0 points makes it
  // free.
  auto friendship = Tables().FriendshipUnit.Find(&FriendshipUnitScript::friendShipSkillID, skillID);
  return friendship && friendship->needFriendshipPoint == 0;
}

}  // namespace

// The layout of ResultData decides by the record's type where it goes: into a list, once however
// often it is told, or into a single place, where the last one told stays. A type that has neither
// throws, so a new kind of record needs a field in ResultData first.
void Player::Tell(ResultData& changes, const RecordType& type, const AnyRecord& record) {
  if (auto* field = ListOf(ResultData::Layout, type)) {
    auto& list = FieldOf<List<AnyRecord>>(changes, *field);
    if (std::ranges::find(list, record) == list.end()) list.push_back(record);
  } else if (auto* place = PlaceOf(ResultData::Layout, type)) FieldOf<AnyRecord>(changes, *place) = record;
  else throw std::logic_error(fmt::format("no change set tells of {}", type.name));
}
// Makes sure that the item has an entry, without adding to its counts.
void Player::Tell(ResultData& changes, const Ref<ItemData>& item) { ChangeOf(changes, item); }
void Player::Tell(ResultData& changes, const Ref<UnitData>& unit) {
  if (!Has(changes.changeUnits, &ChangeUnitData::data, unit))
    changes.changeUnits.push_back(ExtendedHelper::CreateChangeUnitData(unit, CreateAdd(*unit)));
}

Ref<ItemData> Player::Gain(ResultData& changes, std::int64_t itemType, std::int64_t count) {
  return Gain(changes, *ExtendedHelper::ItemOf(itemType, count));
}
// Sorts what comes by kind: experience, units, ignition weapons, single pieces, citizens, and
// stacks for the rest. The result describes what came, which may be something else than was asked
// for, such as pieces for a unit that is already there.
Ref<ItemData> Player::Gain(ResultData& changes, const ItemData& what) {
  // No type or no positive count changes nothing, but the caller still gets an item that he can
  // show.
  if (!what.ItemType || what.ItemCount <= 0) return New<ItemData>(what);
  switch (GetItemType(what.ItemType)) {
    case ItemType::Experience: Learn(changes, what.ItemCount); return New<ItemData>(what);
    case ItemType::Unit: return GainUnit(changes, what);
    default: break;
  }
  // Has to stay ahead of the pieces and stacks below, which would add a second weapon of the same
  // type.
  if (ExtendedHelper::GetItemEquipType(what.ItemType) == ItemEquipType::IgnitionWeapon)
    return GainIgnitionWeapon(changes, what);
  if (IsSinglePiece(what.ItemType)) {
    Ref<ItemData> last;
    for (auto left = what.ItemCount; left > 0; --left) last = GainPiece(changes, what);
    return last;
  }
  auto item = Find(data->items, &ItemData::ItemType, what.ItemType);
  if (GetItemType(what.ItemType) == ItemType::Citizen && item) {  // who lives here already grows, or brings fish
    if (item->awake >= MostAwakened)
      return Gain(changes, Extension::ToID(ItemMaterialType::CitizenReward, 1), FishOfTheAwakened);
    // The held citizen grows in place; his change entry gets the one step, not the level reached.
    ++item->awake;
    ++ChangeOf(changes, item).awake;
    return item;
  }
  if (!item) {
    item = New<ItemData>();
    item->AccountID = Id();
    item->ItemUID = ++lastItem;
    item->ItemType = what.ItemType;
    data->items.push_back(item);
  }
  item->ItemCount += what.ItemCount;
  ChangeOf(changes, item).ItemCount += what.ItemCount;
  // The caller gets a copy with this gain alone, while the held item keeps the total: 5 more on a
  // stack of 30 make 35 held, but 5 in the result.
  auto gained = New<ItemData>(*item);
  gained->ItemCount = what.ItemCount;
  gained->UsedCount = 0;
  return gained;
}

// All units share one of each. Another comes as a piece of it.
Ref<ItemData> Player::GainIgnitionWeapon(ResultData& changes, const ItemData& what) {
  // Three of a weapon that nobody has yet make one weapon and two pieces; if it is there already,
  // they make three pieces.
  auto weapon = Has(data->items, &ItemData::ItemType, what.ItemType) ? nullptr : GainPiece(changes, what);
  auto others = what.ItemCount - (weapon ? 1 : 0);
  auto pieces =
      others > 0
          ? Gain(changes, Extension::ToID(ItemPieceType::IgnitionWeapon, ExtendedHelper::GetItemType3ID(what)), others)
          : nullptr;
  // When both came, only the weapon is returned; the pieces are still told of in the change set.
  return weapon ? weapon : pieces;
}

// Copies what is given, with its awake and enhance, but makes it a row of its own: new UID, count
// 1, unused and unlocked, whatever the count in the original says.
Ref<ItemData> Player::GainPiece(ResultData& changes, const ItemData& what) {
  auto item = New<ItemData>(what);
  item->AccountID = Id();
  item->ItemUID = ++lastItem;
  item->ItemCount = 1;
  item->UsedCount = 0;
  item->lockItem = false;
  data->items.push_back(item);
  auto& change = ChangeOf(changes, item);
  change.ItemCount = 1;
  change.awake = item->awake;
  change.enhance = item->enhance;
  // Artifacts and pet jewels have a second record tied to them by the item's UID. UseUp removes it
  // together with the item, so a new kind of such record has to be added there, too.
  if (ExtendedHelper::GetItemEquipType(item) == ItemEquipType::Artifact) {
    auto artifact = New<ArtifactData>();
    artifact->accountID = Id();
    artifact->itemUID = item->ItemUID;
    data->artifactDatas.push_back(artifact);
    Tell(changes, artifact);
  }
  if (GetItemType(item) == ItemType::PetJewel) {
    auto jewel = New<PetJewelData>();
    jewel->accountID = Id();
    jewel->jewelUid = item->ItemUID;
    jewel->limitUnitClass = EUNIT_CLASS_TYPE::None;
    auto row = Tables().PetJewel.Find(&PetJewelScript::jewelItemType, item->ItemType);
    auto limits = row ? Tables().PetStatLimitGroup.All(&PetStatLimitGroupScript::Group, row->StatLimitTableGroup)
                      : List<Ref<PetStatLimitGroupScript>>();
    if (!limits.empty()) {                       // in turn, so that all of them come
      // The UID picks the limit: of three, UID 10 takes index 1 (10 % 3) and UID 11 index 2.
      // Without any limits the jewel keeps class None.
      auto& limit = limits[std::size_t(item->ItemUID) % limits.size()];
      jewel->limitRegion = limit->Region, jewel->limitUnitClass = limit->Class, jewel->limitUnitID = limit->UnitID;
    }
    data->petJewelData.push_back(jewel);
    Tell(changes, jewel);
  }
  return item;
}

// A unit that is there already comes as pieces of it, for whichever stars it still lacks.
Ref<ItemData> Player::GainUnit(ResultData& changes, const ItemData& what) {
  auto unitID = ExtendedHelper::GetItemType2ID(what);
  // The kind of piece depends on the stars the unit has now, as it is asked for awake + 1. However
  // small the constant is, at least one piece comes.
  if (auto known = Find(data->units, &UnitData::UnitID, unitID)) {
    auto pieces = DataManager::GetConstValue(ConstDefType::UnitPieceCount) * what.ItemCount;
    return Gain(changes, DataManager::GetAwakePieces(unitID, known->awake + 1), std::max<std::int64_t>(pieces, 1));
  }
  auto unit = New<UnitData>();
  unit->AccountID = Id();
  unit->UnitID = unitID;
  unit->awake = what.awake;
  unit->friendshipGrade = 1;
  data->units.push_back(unit);
  Tell(changes, unit);
  // A new unit brings those of its skills that are learnt from the start or cost no friendship.
  // Skills lie in one list for the account, so one that is there already is neither doubled nor
  // set back to level 1.
  for (auto& known : Tables().UnitSkill.All(&UnitSkillScript::unitID, unitID)) {
    auto row = Tables().Skillinfo.Find(&SkillinfoScript::skillID, known->skillID);
    if (!row || !(IsLearnt(row->skillType) || IsTaughtAtOnce(row->skillID)) ||
        Has(data->skillDatas, &SkillData::skillID, row->skillID))
      continue;
    auto skill = New<SkillData>();
    skill->AccountID = Id();
    skill->skillID = row->skillID;
    skill->skillLevel = 1;
    data->skillDatas.push_back(skill);
    Tell(changes, skill);
  }
  auto result = New<ItemData>(what);
  result->AccountID = Id();
  // The unit is in the list by now, so this call takes the way of the pieces and goes no deeper:
  // three of a new unit make the unit and the pieces for two.
  if (what.ItemCount > 1) GainUnit(changes, *ExtendedHelper::ItemOf(what.ItemType, what.ItemCount - 1));
  return result;
}

// The total goes up in the player's progress, the gain in the single entry of the change set,
// which later gains in the same answer add to.
void Player::Learn(ResultData& changes, std::int64_t experience) {
  auto& progress = data->gameProgressInfo;
  progress->unitLevelExp += experience;
  if (changes.changeGameProgressInfo.empty()) changes.changeGameProgressInfo.push_back(CreateAdd(*progress));
  changes.changeGameProgressInfo[0]->unitLevelExp += experience;
}

std::int64_t Player::Held(std::int64_t itemType) const {
  // The general type has no stack of its own here; what counts is event cash and cash together.
  if (GetItemType(itemType) == ItemType::Cash && itemType != EventCash && itemType != Cash)
    return Held(EventCash) + Held(Cash);
  return SumOf(&ItemData::ItemCount, data->items, &ItemData::ItemType, itemType) -
         SumOf(&ItemData::UsedCount, data->items, &ItemData::ItemType, itemType);
}
// Takes all or nothing: the amount is checked before anything is touched, so false leaves the
// player as he was. A price without a type or above no zero is paid already.
bool Player::Spend(ResultData& changes, std::int64_t itemType, std::int64_t count) {
  if (!itemType || count <= 0) return true;
  if (Held(itemType) < count) return false;
  if (GetItemType(itemType) == ItemType::Cash && itemType != EventCash && itemType != Cash) {
    // Event cash goes first: a price of 100 with 30 event cash takes those 30 and 70 of cash. A
    // share of 0 passes as paid.
    auto given = std::min(count, Held(EventCash));
    return Spend(changes, EventCash, given) && Spend(changes, Cash, count - given);
  }
  // UseUp takes rows out of data->items meanwhile, so the loop goes over what FindAll found and
  // not over that list itself.
  for (auto& item : FindAll(data->items, &ItemData::ItemType, itemType)) {
    auto now = std::min(count, ExtendedHelper::GetAvailableCount(*item));
    // A single piece goes with its row. A stack stays even when it is used up, and the next gain
    // of its type adds to it again.
    if (IsSinglePiece(itemType) && now) UseUp(changes, item);
    else if (now) item->UsedCount += now, ChangeOf(changes, item).UsedCount += now;
    count -= now;
  }
  return true;
}

// Clears whatever refers to the item by its UID before the item itself goes: the places where
// units wear it, then its second records. The client learns of it by the UID in removeItems.
void Player::UseUp(ResultData& changes, const Ref<ItemData>& item) {
  auto uid = item->ItemUID;
  for (auto& unit : data->units)
    for (auto worn : ExtendedHelper::equipFields<UnitData>)
      if ((*unit).*worn == uid) (*unit).*worn = 0;
  RemoveFirst(data->artifactDatas, &ArtifactData::itemUID, uid);
  RemoveFirst(data->petJewelData, &PetJewelData::jewelUid, uid);
  RemoveFirst(data->equipmentForgeData, &EquipmentForgeData::equipItemUID, uid);
  RemoveFirst(data->items, &ItemData::ItemUID, uid);
  changes.removeItems.push_back(uid);
}

// The record of a kind of deed is made when it is first counted. A slot that has no field adds
// nothing.
void Player::Count(ResultData& changes, CollectionType deeds, int slot, std::int64_t by) {
  auto record = Find(data->collections, &CollectionData::collectionType, deeds);
  if (!record) {
    record = New<CollectionData>();
    record->AccountID = Id();
    record->collectionType = deeds;
    data->collections.push_back(record);
  }
  if (auto* value = slots.Find(*record, slot)) *value += by;
  Tell(changes, record);
}

// Goes through the layout of the account's data instead of naming lists, so a new list of records
// is covered by itself. Records without an eventUID or eventUUID stay, as do fields that are no
// lists.
void Player::ForgetEvent(std::int64_t number) {
  auto isOf = [=](const Record& record) {
    auto* event = record.Type().Find("eventUID");
    if (!event) event = record.Type().Find("eventUUID");
    return event && FieldOf<std::int64_t>(record, *event) == number;
  };
  for (auto& field : LoginAccountData::Layout.fields)
    if (field.type.kind == FieldKind::List && field.type.record)
      RemoveAll(FieldOf<List<AnyRecord>>(*data, field), isOf);
  beside.Remove(isOf);
}

// These go out whole as they stand now, not as differences, and take the place of what the change
// set had in those fields.
void Player::Complete(ResultData& changes) const {
  changes.currentTime = Clock::Utc();
  changes.accountInfo = data->accountInfo;
  changes.gameProgressInfo = data->gameProgressInfo;
  changes.agitData = data->agitData;
  changes.advertisingDatas = data->advertisingDatas;        // these lists replace what the client has
  changes.otherBossDungeonInfos = data->otherBossDungeonInfos;
  changes.serverEvent = data->serverEvent;
  changes.forgeOptions = data->forgeOptions;
  changes.choiceAncientDatas = data->choiceAncientDatas;
}

// What others get to see of a player, as a list of one. Without a guild the guild's fields keep
// their defaults.
List<Ref<AccountSimpleData>> Player::Card() const {
  auto card = New<AccountSimpleData>();
  auto& account = *data->accountInfo;
  auto& progress = *data->gameProgressInfo;
  card->accountID = Id();
  card->channel = account.Channel;
  card->channelGroup = account.ChannelGroup;
  card->NickName = account.NickName;
  card->profileUnit = account.profileUnit;
  card->profileBorder = account.profileBorder;
  card->unitLevelExp = progress.unitLevelExp;
  card->mainBattlePoint = progress.TotalBattlePoint;
  card->pvpBattlePoint = progress.PvPPartyBattlePoint;
  card->pvpWorldBattlePoint = progress.PvPWorldRankerBattlePoint;
  card->lastPlayTime = account.LogoutTime;
  if (guild) {
    card->guildUID = guild->guildInfo->guildUID;
    card->guildName = guild->guildInfo->guildName;
    card->guildExp = guild->guildInfo->guildExp;
    card->logo = guild->guildInfo->logo;
    card->back = guild->guildInfo->back;
    card->color = guild->guildInfo->color;
  }
  return {card};
}

}  // namespace sample
