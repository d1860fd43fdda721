#include "ui/popup/show_room.hpp"

#include "core/app_config.hpp"
#include "core/assets/asset.hpp"
#include "core/patch/patcher_state.hpp"
#include "model/codec.hpp"
#include "model/popups/common.hpp"
#include "model/popups/house.hpp"
#include "model/popups/items.hpp"
#include "model/popups/pets.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/user_info.hpp"
#include "tables/load.hpp"
#include "ui/text/string_tables.hpp"

using Define::EPOPUP_TYPE, Define::ETOOLTIP_TYPE;

namespace {

constexpr std::int64_t Coin = 1'002'000, Sword = 3'001'005, Stone = 6'001'001, Relic = 21'001'002, Jewel = 29'001'005,
                       Box = 11'001'001, Keeper = 26'000'104, Fisher = 26'000'107, Otter = 28'000'001;
constexpr std::int64_t SwordUID = 1, JewelUID = 2;
constexpr int Aren = 2, Mir = 101, ArensSkill = 201;

template <class Arg, class Fill>
Ref<PopupArg> With(Fill fill) {
  auto arg = New<Arg>();
  fill(*arg);
  return arg;
}
template <class Arg>
Ref<PopupArg> Saying(const char* text) {
  return With<Arg>([=](auto& arg) { arg.strDesc = text; });
}
List<Ref<ItemData>> Rewards() {
  auto rewards = List<Ref<ItemData>>::Empty();
  for (auto [type, count] : {std::pair(1'001'000, 12500), {1'002'000, 30}, {1'003'000, 4}, {1'006'000, 1}}) {
    auto item = New<ItemData>();
    item->ItemType = type;
    item->ItemCount = count;
    rewards.push_back(item);
  }
  return rewards;
}
template <class Arg>
Ref<PopupArg> Offering() {
  return With<Arg>([](auto& arg) {
    arg.title = "Start anew";
    arg.desc = "Do you want to give her skills back?";
    arg.itemDatas = Rewards();
  });
}
Ref<ItemData> Unowned(std::int64_t itemType) {
  auto item = New<ItemData>();
  item->ItemType = itemType;
  return item;
}
// Popups that show little without a record
Ref<PopupArg> Example(EPOPUP_TYPE type) {
  switch (type) {
    case EPOPUP_TYPE::PopupConfirm: return Saying<PBConfirm>("The lighthouse burns again.");
    case EPOPUP_TYPE::PopupYesNo: return Saying<PBYesNo>("Do you want to leave the harbour?");
    case EPOPUP_TYPE::PopupPush: return Saying<PBPush>("The party has been saved.");
    case EPOPUP_TYPE::PopupMiniPush: return Saying<PBMiniPush>("Only 12 places are left in your bag.");
    case EPOPUP_TYPE::PopupGreatePush: return Saying<PBGreatePush>("A new chapter begins");
    case EPOPUP_TYPE::PopupGetReward:
    case EPOPUP_TYPE::PopupGuildDonationResult: return With<PBGetReward>([](auto& arg) { arg.resourceItemDataList = Rewards(); });
    case EPOPUP_TYPE::PopupPushGetReward: return With<PBPushGetReward>([](auto& arg) { arg.resourceItemDataList = Rewards(); });
    case EPOPUP_TYPE::PopupGetRewardDecomposition:
      return With<PBGetRewardDecomposition>([](auto& arg) { arg.resourceFixList = Rewards(), arg.resourceRatioList = Rewards(); });
    case EPOPUP_TYPE::PopupDetailRewardList: return With<PBDetailRewardList>([](auto& arg) { arg.itemList = Rewards(); });
    case EPOPUP_TYPE::PopupSelectReward: return Offering<PBSelectReward>();
    case EPOPUP_TYPE::PopupYesNoReward: return Offering<PBYesnoReward>();
    case EPOPUP_TYPE::PopupRewardWithExperience:
      return With<PBRewardWithExperience>([](auto& arg) {
        arg.resourceItemDataList = Rewards();
        arg.gameProgressInfo.push_back(New<GameProgressInfo>());
        arg.gameProgressInfo[0]->unitLevelExp = 50;
        arg.prevLevel = 1;
      });
    case EPOPUP_TYPE::PopupBoxItemRewardResult:
      return With<PBBoxItemRewardResult>([](auto& arg) { arg.fixedRewardList = Rewards(); });
    case EPOPUP_TYPE::PopupBoxItemRewardList: return With<PBBoxItemInfo>([](auto& arg) { arg.itemData = Unowned(Box); });
    case EPOPUP_TYPE::PopupCostNo:
      return With<PBCostNo>(
          [](auto& arg) { arg.strDesc = "Do you want to hire her?", arg.itemType = Coin, arg.costCount = 2500; });
    case EPOPUP_TYPE::PopupBlockConfirm:
      return With<PBBlockConfirm>([](auto& arg) {
        arg.endTime = Clock::Utc() + TimeSpan::Days(3);
        arg.BlockUser = New<BlockUser>();
        arg.BlockUser->userUid = 100'200'300;
        arg.BlockUser->blockType = Defines::BlockType::Investigation;
      });
    case EPOPUP_TYPE::PopupAniEffectStop:
    case EPOPUP_TYPE::PopupAniEffectNoStop:
      return With<PBAniEffect>([](auto& arg) {
        arg.effectAddress = "ui_effect/spine/ingame/content_alert/mission_alert", arg.effectName = "mission_complet_Alert";
      });
    case EPOPUP_TYPE::PopupToolTipTouchOff: return ShowRoom::Tooltip(ETOOLTIP_TYPE::PopupToolTipCommon);
    case EPOPUP_TYPE::PopupToolTip:
      return With<PBToolTip>([](auto& arg) { arg.itemType = Stone, arg.position = {400, 300, 0}; });
    case EPOPUP_TYPE::PopupDetailToolTipCommon:
      return With<PBDetailToolTipCommon>(
          [](auto& arg) { arg.itemType = Sword, arg.itemData = ZKUserInfo::GetItemInfo(SwordUID); });
    case EPOPUP_TYPE::PopupAgitCitizenToolTip:
      return With<PBAgitCitizenToolTip>([](auto& arg) { arg.itemData = Unowned(Keeper); });
    case EPOPUP_TYPE::PopupAgitCitizenPosition:
      return With<PBAgitCitizenPosition>([](auto& arg) { arg.selectCitizen = Keeper, arg.curCitizen = Fisher; });
    case EPOPUP_TYPE::PopupPetEquipInfo:
      return With<PBPetEquipInfo>([](auto& arg) { arg.itemInfo = DataManager::GetItemInfoScriptData(Otter); });
    case EPOPUP_TYPE::PopupAgitRelicChangeUI: return With<PBAgitRelicChangeUI>([](auto& arg) { arg.relicItemType = Relic; });
    case EPOPUP_TYPE::PopupItemWhereToGet:
      return With<PBItemWhereToGet>(
          [](auto& arg) { arg.itemType = Stone, arg.tab = Defines::PopupItemWhereToGet_ESTATE::RICE_POT; });
    case EPOPUP_TYPE::PopupItemWhereToMake: return With<PBItemWhereToMake>([](auto& arg) { arg.itemType = Stone; });
    case EPOPUP_TYPE::PopupLevelUpResult:
      return With<PBLevelUpResult>([](auto& arg) { arg.beforeLevel = 9, arg.afterLevel = 10; });
    default: return PopupArg::empty();
  }
}

}  // namespace

Task<> ShowRoom::Open() {
  ZKAsset::LoadDefaultAssetBundle();
  App().packageFolder = "build/content/network";  // as if everything had shipped with the program
  auto bundles = ReadFile(fs::path(App().packageFolder) / "asset_bundle_dependency.bson");
  if (!bundles) throw std::runtime_error("there is no packed content: build first");
  ZKPatcher::My().record = New<AssetDonwloadInfo>();
  ZKPatcher::My().dependencies = Decode<AssetBundleDependencyInfo>(*bundles);
  co_await Managers::Get<StringTables>().LoadStringInfo();
  co_await DataManager::LoadScript();
}

void ShowRoom::EnterPlayer() {
  auto& my = ZKUserInfo::my;
  my.gameProgressInfo = New<GameProgressInfo>();
  my.gameProgressInfo->completeStoryUID = INT64_MAX;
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
  for (int unitID : {Aren, Mir}) {
    auto unit = New<UnitData>();
    unit->UnitID = unitID;
    unit->awake = 2;
    unit->weapon = SwordUID;
    my.Units.push_back(unit);
  }
}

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
  return EnumFromName(name, panel) && panel != ETOOLTIP_TYPE::PopupDetailToolTipCommon;  // that one is a popup of its own
}

Task<> ShowRoom::Show(std::string popup) {
  EPOPUP_TYPE type;
  ETOOLTIP_TYPE panel;
  bool tooltip = IsTooltip(popup);
  if (!(tooltip ? EnumFromName(popup, panel) : EnumFromName(popup, type))) {
    LogError("there is no popup {}", popup);
    co_return Loop::Quit();
  }
  co_await Open();
  EnterPlayer();
  if (tooltip) Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupToolTipTouchOff, Tooltip(panel), false);
  else Managers::Popup().ShowPopupBox(type, Example(type));
}
