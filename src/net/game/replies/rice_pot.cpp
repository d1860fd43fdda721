// The rice-pot tower.
#include "model/lists.hpp"
#include "model/popups/dungeons.hpp"
#include "model/rules/item_numbers.hpp"
#include "net/game/replies/reply.hpp"
#include "state/attribution.hpp"
#include "state/dungeons/hard_tower.hpp"
#include "state/dungeons/tower.hpp"
#include "state/gods/god_groups.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/local_data.hpp"
#include "state/server_events.hpp"
#include "state/story/story.hpp"
#include "state/units/levels.hpp"
#include "ui/popup/warnings.hpp"

using Define::AdjustEventType, Define::EPOPUP_TYPE, Defines::ItemRarity;
using Items = List<Ref<ItemData>>;

// Ids of texts in the string table. The first two are patterns into which the name of an item is
// put.
constexpr int ItemFound = 31145, RareItemFound = 31147, ErrorTitle = 458;

namespace {

TowerRun& Run() { return EnsureChosen<TowerRun>(); }

// The play data replaces the old record as a whole and comes after the change set, so the message
// has the last word on the state of the run.
void StartFloor(const Ref<RicePotPlayData>& play, const Ref<ResultData>& changes) {
  Apply(changes);
  ZKUserInfo::my.ricePotPlayData = play;
}

// A battle goes on whatever one of its reports comes to.
bool FailedQuietly(Errors error) {
  // The result means the same as that of Failed, and callers stop in the same way. Only the
  // display differs: a mini message instead of the server error popup.
  if (error == Errors::S_OK) return false;
  Managers::Popup().ShowMiniPushPopup(Managers::String().GetErrorString(int(error)));
  return true;
}

// Equal items are not merged: lists of 3 and 2 entries give 5, with those of the first list in
// front.
Items Joined(const Items& first, const Items& second) {
  auto all = FindAll(first);
  for (auto& item : second) all.push_back(item);
  return all;
}

// The floor must match exactly and is no threshold: 40 tracks its event, 41 tracks none.
void ReportFloor(int floor) {
  static constexpr std::pair<int, AdjustEventType> milestones[] = {
      {10, AdjustEventType::TrialTower_10_Unique},   {20, AdjustEventType::TrialTower_20_Unique},
      {40, AdjustEventType::TrialTower_40_Unique},   {50, AdjustEventType::TrialTower_50_Unique},
      {55, AdjustEventType::TrialTower_55_Unique},   {60, AdjustEventType::TrialTower_60_Unique},
      {90, AdjustEventType::TrialTower_90_Unique},   {100, AdjustEventType::TrialTower_100_Unique},
      {124, AdjustEventType::TrialTower_124_Unique}, {133, AdjustEventType::TrialTower_133_Unique},
      {160, AdjustEventType::TrialTower_160_Unique}};
  for (auto& [at, event] : milestones) if (at == floor) ZKAdjust::TrackEvent(event);
}

// The list is taken by value, because the coroutine still reads it after the caller has returned.
// Half a second of real time lies between two messages.
Task<> TellDecomposed(Items items) {  // one after the other
  for (auto& item : items) {
    bool normal = DataManager::GetItemRarityEnum(item->ItemType) == ItemRarity::Normal;
    auto name = Managers::String().GetString(DataManager::GetItemName(item->ItemType));
    Managers::Popup().ShowMiniPushPopup(Format(Managers::String().GetString(normal ? ItemFound : RareItemFound), name));
    co_await RealSeconds(0.5);
  }
}

// Takes simple equipment apart at once, as the player's settings say, and gives what is left to be shown.
Items Decompose(const Items& gained, Hub& server) {
  using namespace LocalData::KeyType;
  // With the setting off, the list goes back as it came, and nothing is tallied or sent.
  if (!LocalData::Get(RicePotAutoDecomposition)) return gained;
  bool normal = LocalData::Get(RPADNormal), higher = LocalData::Get(RPADHigher),
       keep = LocalData::Get(RPADGodInvenCheck);
  auto shown = Items::Empty(), apart = Items::Empty();
  for (auto& item : gained) {
    auto rarity = DataManager::GetItemRarityEnum(item->ItemType);
    // Simple means equipment of a rarity whose own setting is on. With Normal on and Higher off, a
    // Normal piece may be taken apart while a Higher one is shown, and items of other rarities or
    // kinds are always shown.
    bool simple = ExtendedHelper::GetItemType(*item) == Defines::ItemType::Equipment &&
                  ((normal && rarity == ItemRarity::Normal) || (higher && rarity == ItemRarity::Higher));
    // With the third setting on, even simple equipment is kept as long as some collection group
    // still lacks it.
    if (!simple || (keep && DataManager::GetRemainCollectionGroupCountByItem(*item) > 0)) {
      shown.push_back(item);
    } else {
      apart.push_back(item);
      // The tally of the run grows here, before the server has answered the request.
      Run().AddDecomposed(*item);
    }
  }
  if (apart.empty()) return shown;
  // The server is sent each uid once, however many entries share it: 7, 7, 9 becomes 7, 9. The
  // tally and the messages still go by entries.
  auto uids = List<std::int64_t>::Empty();
  for (auto& item : apart)
    if (std::find(uids.begin(), uids.end(), item->ItemUID) == uids.end()) uids.push_back(item->ItemUID);
  Managers::Server().Send(EquipDecompositionReq(uids));
  // While the lock popup is active, the messages are left out, but the request has been sent all
  // the same.
  if (!Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupLock)) Start(TellDecomposed(apart));
  return shown;
}

}  // namespace

// A floor ---------------------------------------------------------------------------------------

void GameServerClient::StartRicePotAck(Errors error, const Ref<RicePotPlayData>& playData,
                                       const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  StartFloor(playData, changes);
  // Whether the lock popup is active is noted now, before HandOver puts up its cover and leaves
  // this scene.
  Run().locked = Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupLock);
  HandOver(Define::Scene::RicePotLocalScene);
}
void GameServerClient::StartChallengeRicePotAck(
    Errors error, const Ref<RicePotPlayData>& playData, const Ref<ResultData>& changes, const Text&, std::int32_t) {
  if (Failed(error)) return;
  StartFloor(playData, changes);
  HandOver(Define::Scene::RicePotLocalScene);
}
// A run that continues stores the same things as a new start, but there is no change of scene
// here: listeners learn of it from the event.
void GameServerClient::StartContinueRicePotAck(
    Errors error, const Ref<RicePotPlayData>& playData, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  ZKUserInfo::my.ricePotPlayData = playData;
  OnStartContinueRicePotAck.Fire();
}
void GameServerClient::GetRicePotPlayDataAck(Errors error, const Ref<RicePotPlayData>& playData) {
  if (Failed(error)) return;
  ZKUserInfo::my.ricePotPlayData = playData;
  OnGetRicePotPlayDataAck.Fire();
}
void GameServerClient::RicePotClearPartyInfoAck(Errors error, const List<Ref<RicePotClearInfo>>& clearInfo) {
  if (!Failed(error)) OnRicePotClearPartyInfoAck.Fire(clearInfo);
}

void GameServerClient::ResultRicePotAck(Errors error, const Ref<ResultData>& changes, const Items& addItem,
                                        const Ref<RicePotPlayData>& ricePot) {
  // How an error shows depends on the place. In the tower battle each one is a mini message.
  // Elsewhere the two kill count errors need a confirmation that leads back to the AFK scene, and
  // the rest get the usual popup. In none of these cases is the result stored.
  if (Managers::Scene().CurrentSceneType() == Define::Scene::RicePotLocalScene) {
    if (FailedQuietly(error)) return;
  } else if (error == Errors::E_ResultRicePot_BossKillCount || error == Errors::E_ResultRicePot_MonsterKillCount) {
    auto box = New<PBConfirm>();
    box->strTitleID = ErrorTitle;
    box->strDesc = Managers::String().GetErrorString(int(error));
    box->subjectConfirm = [] { Managers::Scene().ReturnAfkScene(); };
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupConfirm, box);
    return;
  } else if (Failed(error)) {
    return;
  }
  ReportFloor(ricePot->completeFloorID);
  // The level has to be read before the change set goes in, as that can raise it. Listeners get
  // both values, such as 41 and 42, and can tell a new level from them.
  int before = ZKUserInfo::GetUserLevel();
  Apply(changes);
  ZKUserInfo::my.ricePotPlayData = ricePot;
  OnResultRicePotAck.Fire(before, ZKUserInfo::GetUserLevel(), addItem);
}

// Reports of kills ------------------------------------------------------------------------------

void GameServerClient::AddRicePotKillCountAck(
    Errors error, const Ref<RicePotPlayData>& playData, const Items& baseReward, const Items& randDrop,
    const Ref<ResultData>& changes) {
  if (FailedQuietly(error)) return;
  ZKUserInfo::my.ricePotPlayData = playData;
  // The change set must be in place before Decompose runs, so that the new items belong to the
  // player's state when the request to take them apart goes out.
  Apply(changes);
  // Listeners get only what is left to be shown; equipment sent off to be taken apart is missing
  // from this list.
  OnRealTimeCheckRewardAck.Fire(Decompose(Joined(baseReward, randDrop), HubInstance()));
}
void GameServerClient::AddRicePotKillVerDecompositionCountAck(
    Errors error, const Ref<RicePotPlayData>& playData, const Items& baseReward, const Items& randDrop,
    const Items& decompositionItem, const Ref<ResultData>& changes) {
  if (FailedQuietly(error)) return;
  ZKUserInfo::my.ricePotPlayData = playData;
  Apply(changes);
  // In this variant the message itself names the items taken apart. They only go into the tally:
  // no request is sent, and the joined rewards are passed on unfiltered.
  for (auto& item : decompositionItem) Run().AddDecomposed(*item);
  OnRealTimeCheckRewardAck.Fire(Joined(baseReward, randDrop));
}

// Floors that are swept -------------------------------------------------------------------------

void GameServerClient::GetRicepotImmediatelyRewardInfoAck(Errors error, std::int32_t floor, const Items& dpItemList) {
  if (!Failed(error)) {
    auto arg = New<PBRicePotImmediate>();
    arg->floor = floor;
    arg->itemDataList = dpItemList;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupRicePotImmediate, arg);
  }
  // Fires after an error too, so that whoever waits for the answer isn't left waiting.
  OnRicepotImmediatelyRewardInfoAck.Fire(0);
}
void GameServerClient::RicePotImmediatelyClearAck(Errors error, const Ref<RicePotPlayData>& playData,
                                                  const Items& baseRewardList, const Items& randomRewardList,
                                                  const Items&, std::int32_t wanted, std::int32_t cleared,
                                                  std::int32_t bossKillCount, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  ZKUserInfo::my.ricePotPlayData = playData;
  // Without any reward there is no popup, and the look at the inventory is skipped with it.
  if (auto rewards = Joined(baseRewardList, randomRewardList); !rewards.empty()) {
    auto arg = New<PBGetReward>();
    arg->resourceItemDataList = rewards;
    // The line about bosses is set only from one kill on; otherwise the popup keeps its own
    // defaults.
    if (bossKillCount >= 1) {
      arg->descStringID = 70444;
      arg->descString = std::to_string(bossKillCount);
    }
    ZKUserInfo::ShowInTurn(EPOPUP_TYPE::PopupGetReward, arg);  // after a new level
    // Fewer floors cleared than wanted, say 7 of 10, is the case in which the inventory is
    // checked. After all 10 it is not.
    if (cleared < wanted) CheckPopupPushWhenInventoryIsAlmostFull();
  }
  OnRicePotImmediatelyClearAck.Fire();
}

// The hard dungeon ------------------------------------------------------------------------------

void GameServerClient::RicePotHardDungeonStartAck(
    Errors error, std::int32_t dungeonID, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  EnsureChosen<HardTowerRun>().dungeonId = dungeonID;
  Apply(changes);
  OnRicePotHardDungeonStartAck.Fire();
}
void GameServerClient::RicePotHardDungeonClearWaveAck(Errors error, std::int32_t dungeonID, std::int32_t wave,
                                                      const List<Ref<AFKTraningRewardData>>& dropList,
                                                      const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  auto& run = EnsureChosen<HardTowerRun>();
  for (auto& drop : dropList) {              // the tally counts copies: the drops themselves are shown next
    // Drops are the same only if type, tier and binding all agree. A tally of 3 and a drop of 5
    // make 8; with another binding the 5 become an entry of their own.
    auto* same = FindSame(run.listItem, *drop, &AFKTraningRewardData::itemType, &AFKTraningRewardData::dropTier,
                          &AFKTraningRewardData::bindType);
    if (same) (*same)->itemCount += drop->itemCount;
    else run.listItem.push_back(New<AFKTraningRewardData>(*drop));
  }
  run.dungeonId = dungeonID;
  run.wave = wave;
  Apply(changes);
  // The end of the wave is announced before its drops, and both after the tally and the state are
  // up to date.
  OnRicePotHardDungeonClearWaveAck.Fire();
  OnRicePotHardDungeonDropItem.Fire(dropList);
}
void GameServerClient::RicePotHardImmediatelyDungeonClearAck(
    Errors error, const Items& dropList, const Ref<ResultData>& changes) {
  if (!Failed(error)) {
    // Items whose type is on the lock list are left out of the popup only. The change set is
    // applied in full.
    auto locked = ZKUserInfo::GetLockItemList();
    if (!dropList.empty())
      ShowRewards(FindAll(dropList, [&](auto& item) {
        return std::find(locked.begin(), locked.end(), item.ItemType) == locked.end();
      }));
    Apply(changes);
  }
  // Listeners hear of the end after a failure as well, without being told which it was.
  OnRicePotHardImmediatelyDungeonClearAck.Fire();
}
