/*
 * Sets the client up from packed content, invents a player and opens popups by name with their
 * examples. Open must have finished before EnterPlayer, which reads the tables that Open loads.
 * The player is written straight into the global ZKUserInfo::my, where popups look for their data,
 * and the examples refer to his items by the same constants that are used here.
 */
#include "ui/popup/show_room.hpp"

#include "core/app_config.hpp"
#include "core/assets/asset.hpp"
#include "core/patch/patcher_state.hpp"
#include "model/codec.hpp"
#include "model/popups/common.hpp"
#include "state/dungeons/idle_training.hpp"
#include "state/house/agit.hpp"
#include "state/shop/shop.hpp"
#include "state/tables/load.hpp"
#include "state/user_info.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_stack.hpp"
#include "ui/text/string_tables.hpp"

using Define::EPOPUP_TYPE, Define::ETOOLTIP_TYPE;
using namespace Examples;

List<Ref<ItemData>> Examples::Rewards() {
  auto rewards = List<Ref<ItemData>>::Empty();
  // Only the first entry spells out its pair; the others take their type from it.
  for (auto [type, count] : {std::pair(1'001'000, 12500), {1'002'000, 30}, {1'003'000, 4}, {1'006'000, 1}}) {
    auto item = Unowned(type);
    item->ItemCount = count;
    rewards.push_back(item);
  }
  return rewards;
}
// Has a type but no ItemUID, so it stands for a kind of item and not for one in the player's bag.
Ref<ItemData> Examples::Unowned(std::int64_t itemType) {
  auto item = New<ItemData>();
  item->ItemType = itemType;
  return item;
}

Task<> ShowRoom::Open() {
  ZKAsset::LoadDefaultAssetBundle();
  // A relative path: the program has to be started from the folder that contains build, or the
  // read below finds nothing and Open throws.
  App().packageFolder = "build/content/network";  // as if everything had shipped with the program
  auto bundles = ReadFile(fs::path(App().packageFolder) / "asset_bundle_dependency.bson");
  if (!bundles) throw std::runtime_error("there is no packed content: build first");
  ZKPatcher::My().record = New<AssetDonwloadInfo>();
  ZKPatcher::My().dependencies = Decode<AssetBundleDependencyInfo>(*bundles);
  co_await Managers::Get<StringTables>().LoadStringInfo();
  co_await DataManager::LoadScript();
}

// Adds to the player's lists without emptying them, so a second call would enter everything twice.
// The house, training and shop holders must exist already; only their contents are made here.
void ShowRoom::EnterPlayer() {
  auto& my = ZKUserInfo::my;
  my.accountInfo = New<AccountInfo>();
  my.accountInfo->NickName = "Aren";
  my.agitData->agitData = New<AgitData>();
  my.agitData->agitData->agitLevel = 1;
  my.traningData->data = New<AFKTraningData>();
  my.gameProgressInfo = New<GameProgressInfo>();
  my.gameProgressInfo->completeStoryUID = INT64_MAX;  // nothing is locked
  // Ends at the highest experience in the level table, whatever the order of its rows.
  for (auto& level : Tables().UnitLevel)
    my.gameProgressInfo->unitLevelExp = std::max(my.gameProgressInfo->unitLevelExp, level->unitExp);
  // Returns the new item so that the caller can set further fields. Each uid must be used once,
  // because the records below refer to items by it.
  auto give = [&](std::int64_t uid, std::int64_t type, std::int64_t count) {
    auto item = New<ItemData>();
    item->ItemUID = uid;
    item->ItemType = type;
    item->ItemCount = count;
    my.Items.push_back(item);
    return item;
  };
  auto sword = give(SwordUID, Sword, 1);
  sword->enhance = 7;
  sword->awake = 3;
  give(JewelUID, Jewel, 1);
  give(3, Stone, 12500);
  give(4, Keeper, 1)->awake = 2;
  give(5, Fisher, 1);
  give(6, Otter, 1)->enhance = 2;
  auto artifact = give(7, 3'010'001, 1);
  artifact->enhance = 3;
  auto options = New<ArtifactData>();
  options->itemUID = artifact->ItemUID;
  options->statType1 = options->statType2 = Defines::EStatType::ATK;
  options->statValue1 = 20;
  options->statValue2 = 40;
  my.artifactData.push_back(options);
  // The jewel is spread over three records joined by JewelUID: the item in the bag, the slot of
  // the pet that holds it, and its own limits further down.
  auto sockets = New<PetEquipJewelData>();
  sockets->petID = 1;
  sockets->legendSlot = JewelUID;
  my.petEquipJewelData.push_back(sockets);
  auto forge = New<EquipmentForgeData>();
  forge->equipItemUID = SwordUID;
  forge->statType1 = Defines::EStatType::ATK;
  forge->statValue1 = 35;
  forge->statType2 = Defines::EStatType::DAMAGE_UP;
  forge->statValue2 = 20000;
  my.forgeData.push_back(forge);
  auto jewel = New<PetJewelData>();
  jewel->jewelUid = JewelUID;
  jewel->limitUnitClass = Defines::EUNIT_CLASS_TYPE::None;
  jewel->limitUnitID = Aren;
  my.petJewelData.push_back(jewel);
  // Both units carry the same sword, as the weapon field holds no more than its uid.
  for (int unitID : {Aren, Mir}) {
    auto unit = New<UnitData>();
    unit->UnitID = unitID;
    unit->awake = 2;
    unit->weapon = SwordUID;
    my.Units.push_back(unit);
  }
  // Gives every direct purchase an entry in the shop under its ShopUID, without which
  // ShowResourcePurchasePopup would refuse it as missing. Nothing but the uid is filled in.
  for (auto& offer : Tables().GoodsDirectBuy) {
    auto goods = New<ShopInfo>();
    goods->ShopUID = offer->ShopUID;
    my.shopData->dicShopInfo[goods->ShopUID] = goods;
  }
}

// One record serves all kinds of tooltip: it fills the fields of every kind at once, and each
// panel takes what it needs. Only the item type depends on the kind.
Ref<PopupArg> ShowRoom::Tooltip(ETOOLTIP_TYPE type) {
  auto touched = New<PBToolTipTouchOff>();
  touched->type = type;
  touched->position = {400, 300, 0};
  touched->itemType = type == ETOOLTIP_TYPE::PopupRelicTooltip ? Relic : Stone;
  touched->itemUID = JewelUID;
  touched->skillID = ArensSkill;
  touched->unitID = Aren;
  touched->classType = Defines::EUNIT_CLASS_TYPE::SCOUT;
  touched->guildMemberinfo = New<GuildMemberAccountInfo>();
  touched->guildMemberinfo->memberType = Defines::GuildMemberType::memeber;
  return touched;
}

bool ShowRoom::IsTooltip(std::string_view name) {
  ETOOLTIP_TYPE panel;
  // That one is a popup of its own.
  return EnumFromName(name, panel) && panel != ETOOLTIP_TYPE::PopupDetailToolTipCommon;
}

// Tooltip kinds come first, as they are shown inside the touch-off popup. Next come types of the
// enum, which also need a registered component, since a name in the enum alone can't be opened.
// Last are popups known only by their registration, which get Unnumbered. A name that fits nowhere
// gives nullopt, and Pop then does nothing.
std::optional<EPOPUP_TYPE> ShowRoom::Find(std::string_view popup) {
  EPOPUP_TYPE type;
  if (IsTooltip(popup)) return EPOPUP_TYPE::PopupToolTipTouchOff;
  if (EnumFromName(popup, type) && ComponentType::Find(popup)) return type;
  return FindPopup(popup) ? std::optional(Unnumbered) : std::nullopt;
}
void ShowRoom::Pop(std::string_view popup) {
  if (ETOOLTIP_TYPE panel; IsTooltip(popup) && EnumFromName(popup, panel)) {
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupToolTipTouchOff, Tooltip(panel), false);
  } else if (auto type = Find(popup)) {
    auto* traits = FindPopup(popup);
    auto arg = traits && traits->example ? traits->example() : PopupArg::empty();
    // Without an enum value of its own such a popup can only be opened by name, directly through
    // the stack.
    if (*type == Unnumbered) Managers::Get<PopupStack>().ShowPopupBox(std::string(popup), arg);
    else Managers::Popup().ShowPopupBox(*type, arg);
  }
}
