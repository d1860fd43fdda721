/*
 * Answers each question about a popup type from a fixed list, without any state. A type that is in
 * no list gets the defaults: no window, may be open more than once, not reused, stops the game but
 * not the other modes' battles, and never locked. The questions are independent, so one type may
 * stand in several lists; PopupBossScoreDungeon, for one, opens only once, must stop the game and
 * is locked with the boss content.
 */
#include "ui/popup/popup_types.hpp"

namespace PopupTypes {

namespace {
using enum Define::EPOPUP_TYPE;
template <std::size_t N>
bool Has(const Define::EPOPUP_TYPE (&types)[N], Define::EPOPUP_TYPE type) {
  return std::find(std::begin(types), std::end(types), type) != std::end(types);
}
}  // namespace

bool IsWindow(Define::EPOPUP_TYPE type) {
  // Being a window says nothing about stopping the game: PopupConfirm and PopupOption are windows
  // and still stop it, while the other four here don't.
  return Has({PopupConfirm, PopupYesNo, PopupToolTip, PopupPush, PopupToolTipTouchOff, PopupOption}, type);
}
bool OnlyOnce(Define::EPOPUP_TYPE type) {
  return Has({PopupConnectDedicated, PopupBossRaidLobby, PopupBossRaidCreateRoom, PopupGacha, PopupBossScoreDungeon, PopupTrade,
              PopupDungeonEntryUI, PopupGuildDungeonBossSelectUI, PopupMiniPush, PopupCheckPurchaseGoods, PopupWorldBossDungeonUI,
              PopupNameHuntTrade}, type);
}
bool IsReused(Define::EPOPUP_TYPE type) { return Has({PopupEquipInfo, PopupGodInventory}, type); }
bool StopsGame(Define::EPOPUP_TYPE type) {
  // Turned round: the list holds the exceptions, so a new type stops the game until it is added
  // here.
  return !Has({PopupYesNo, PopupToolTip, PopupPush, PopupToolTipTouchOff, PopupAgitExpedition, PopupUserinfo,
               PopupDetailToolTipCommon, PopupRicePotRewardUI, PopupShopDayRewardPackage, PopupAniEffectNoStop, PopupLock,
               PopupPackageShop, PopupEventBanner, PopupMetamorphosisInfo, PopupGuideMission, PopupAFKFloorInfo,
               PopupAFKFloorClearInfo, PopupSelectRevolutionRoad, PopupUnitBuffStatInfo}, type);
}
bool MustStopGame(Define::EPOPUP_TYPE type) {
  // None of these is among the exceptions of StopsGame, so the two answers never contradict each
  // other. Keep it so when adding a type.
  return Has({PopupRicePotComplete, PopupRicePot, PopupReconnectServer, PopupBossScoreDungeon, PopupGuildDungeonBossSelectUI,
              PopupWorldBossDungeonUI, PopupOtherBossSelectUI}, type);
}

Defines::ContentsOpenType LockedContent(Define::EPOPUP_TYPE type) {
  using Defines::ContentsOpenType;
  // Different popups may share one content, as the two rice pot types do, and are then locked and
  // opened together.
  switch (type) {
    case PopupEquipInfo: return ContentsOpenType::Inventory;
    case PopupGuildList: return ContentsOpenType::Guild;
    case PopupRicePot:
    case PopupSelectRicepotDungeon: return ContentsOpenType::RicePot;
    case PopupUnitFriendShip: return ContentsOpenType::RelationSkill;
    case PopupRankerwar: return ContentsOpenType::RankerWar;
    case PopupBossRaidLobby:
    case PopupBossScoreDungeon: return ContentsOpenType::Boss;
    case PopupGodWaterEnhance: return ContentsOpenType::GodWater;
    case PopupGodInventory: return ContentsOpenType::GodInventory;
    case PopupItemCraft: return ContentsOpenType::Craft;
    case PopupRegionFloorEntryUI: return ContentsOpenType::RegionFloor;
    case PopupRandomShop: return ContentsOpenType::RandomShop;
    default: return ContentsOpenType::None;
  }
}

}  // namespace PopupTypes
