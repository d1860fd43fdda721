// The ways from a mission, an item or an event to the place where the player can do something about it.
#include "core/game_connection.hpp"
#include "core/main_menu.hpp"
#include "core/notices.hpp"
#include "core/screen_covers.hpp"
#include "model/popups/dungeons.hpp"
#include "model/popups/equipment.hpp"
#include "model/popups/events.hpp"
#include "model/popups/gods.hpp"
#include "model/popups/story.hpp"
#include "model/popups/units.hpp"
#include "model/rules/one_of.hpp"
#include "state/arena/ranker_war.hpp"
#include "state/content_open.hpp"
#include "state/events/time_events.hpp"
#include "state/guild/guild.hpp"
#include "state/house/shown_house.hpp"
#include "state/missions/mission_progress.hpp"
#include "state/server_events.hpp"
#include "state/story/chapters.hpp"
#include "state/story/story.hpp"
#include "state/story/story_places.hpp"
#include "state/units/levels.hpp"
#include "state/user_info.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;
using SceneType = Define::Scene;

// Numbers of strings with gaps to fill: the first takes the title of a stage, the second the title
// and the level.
constexpr int AskGoThere = 26337, NeedsLevel = 27301;

namespace {

// Shown for an open popup and also when the player is already in the scene he is sent to.
constexpr int OpenAlready = 28676;

// False when the popup is open already: a way there would only hide it.
bool NotYetOpen(EPOPUP_TYPE popup) {
  // This check has an effect: it shows a push when the popup is open. Ways that should stay quiet,
  // such as the shop, ask IsPopupActive themselves.
  if (!Managers::Popup().IsPopupActive(popup)) return true;
  ShowPush(OpenAlready);
  return false;
}
void Open(EPOPUP_TYPE popup, Ref<PopupArg> arg = PopupArg::empty()) {
  if (NotYetOpen(popup)) Managers::Popup().ShowPopupBox(popup, std::move(arg));
}
void OpenIf(ContentsOpenType content, EPOPUP_TYPE popup) {
  // The popup is checked first, so EnterContent is not asked when there is nothing to open.
  if (NotYetOpen(popup) && ZKUserInfo::EnterContent(content)) Managers::Popup().ShowPopupBox(popup);
}
// Makes an argument for a popup and fills it in one expression. The filling runs before this
// returns, so the callers' lambdas may safely capture by reference.
template <class Arg, class Fill>
Ref<PopupArg> With(Fill fill) {
  auto arg = New<Arg>();
  fill(*arg);
  return arg;
}

void AskForStory(const SubScenarioEventInfo& event) {
  auto ask = New<PBYesNo>();
  ask->strDesc = Format(Managers::String().GetString(AskGoThere), Managers::String().GetString(event.TitleID));
  // Chapter and stage are copied, because the answer comes after this function has returned and
  // the event is only a reference.
  ask->subjectYes = [chapter = event.Chapter, stage = event.Stage] { ZKUserInfo::MoveScene(chapter, stage); };
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupYesNo, ask);
}
// To a stage of the story, or to the next one that leads there.
void ToStory(std::int64_t story) {
  if (!ZKUserInfo::EnterContent(ContentsOpenType::Story)) return;
  // A stage may be running in this scene, so no other one is offered from here.
  if (Managers::Scene().CurrentSceneType() == SceneType::GameScene) return ShowPush(OpenAlready);
  auto& progress = *ZKUserInfo::my.gameProgressInfo;
  if (story == -1)
    return Open(EPOPUP_TYPE::PopupScenarioUI,
                With<PBScenarioUI>([&](auto& arg) { arg.value = progress.currentStoryUID; }));
  // Either may be null: an unknown story ends the way without a notice, while a missing next stage
  // only skips the comparison below.
  auto goal = DataManager::GetSubStoryEvent(story), next = DataManager::GetNextSubStoryEvent(progress.completeStoryUID);
  if (!goal) return;
  // Chapter, stage and event are joined into one number that can be compared with the story. If
  // the next stage has number 105 and the story 110, the next is offered; if both are 110, the
  // wanted stage itself is.
  if (next && DataManagerExtension::ConvertStoryUid(1, 1, next->Chapter, next->Stage) + next->EventID < story)
    return AskForStory(*next);
  // The level is checked for the wanted stage only; the next stage on the way there is offered
  // without it.
  int level = DataManager::CheckStoryStartChapter(story);
  if (ZKUserInfo::GetUserLevel() >= level) return AskForStory(*goal);
  auto& strings = Managers::String();
  ShowPush(Format(strings.GetString(NeedsLevel), strings.GetString(goal->TitleID), level), PushState::DOWN);
}

// The way goes on with the answer. It would otherwise lead the player away from what he has opened meanwhile.
template <class Packet>
Task<bool> Answered(Request<Packet> request) {
  // Both objects must be named locals: they live until the answer has arrived, and unnamed ones
  // would end at once.
  InputBlock still;
  auto sign = ShowWaitSoon();
  co_return co_await Managers::Server().Send(request) == Errors::S_OK;
}

// Checks that cost nothing come first, then the server is asked, and only a good answer leads to
// the scene. After a refusal the player stays where he is.
Task<> ToHouse() {
  if (!ZKUserInfo::EnterContent(ContentsOpenType::Agit)) co_return;
  if (Managers::Scene().CurrentSceneType() == SceneType::Agit) co_return ShowPush(OpenAlready);
  if (!co_await Answered(TicketTimeCheckReq())) co_return;
  // Whose house is shown must be settled before the scene begins to load.
  ShowOwnHouse();
  Managers::Scene().LoadScene(SceneType::Agit);
}

void ToGuild() {
  // Both popups are checked, as it is not known yet which of them the answer will open. If either
  // is open, nothing is sent.
  if (NotYetOpen(EPOPUP_TYPE::PopupGuild) && NotYetOpen(EPOPUP_TYPE::PopupGuildList) &&
      ZKUserInfo::EnterContent(ContentsOpenType::Guild))
    Managers::Server().Send(GetMyGuildInfoReq());  // its answer opens the guild, or the list of all
}
void ToGuildDungeon() {
  if (!ZKUserInfo::my.guildData->myGuilmemberInfo->guildUID) return ShowPush(53760, 1.5f);
  if (!ZKUserInfo::IsGuildDungeonEvent()) return ShowPush(53759, 1.5f);
  // An open popup is left as it is, without the push that NotYetOpen would show.
  if (!Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupGuildDungeonBossSelectUI))
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGuildDungeonBossSelectUI);
}
void ToOtherBoss() {
  // A lock from the server comes before everything else, so neither the content nor the popups are
  // checked while one is listed.
  if (!ZKUserInfo::GetClientLockEvent(ServerEventType::OtherBossScoreLock).empty())
    return ShowPush(77494, PushState::DOWN);
  if (ZKUserInfo::EnterContent(ContentsOpenType::OtherBossScore) &&
      NotYetOpen(EPOPUP_TYPE::PopupOtherBossTrialSelectUI) && NotYetOpen(EPOPUP_TYPE::PopupOtherBossScoreDungeon))
    Managers::Server().Send(GetOtherBossScoreInfoReq());  // its answer opens the choice
}
void ToNewbieEvent() {
  // Without a running event the mission popup stays open and only a push is shown.
  if (!ZKUserInfo::GetUserTimeEvent(TimeEventType::EventNewbie)) return ShowPush(62431);
  Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupNewbieMission);
  if (!Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupNewbieEventMain))
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupNewbieEventMain, New<PBNewbieEventMain>());
}
void ToAncientDungeon() {
  auto event = ZKUserInfo::GetAncientEvent();
  // The event supplies the group that the popup shows, so without it there is nothing to open and
  // the player gets an error instead.
  if (!event) return Managers::Popup().ShowClientError(Errors::E_Client_CheckUserTimeEvent);
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAncientDungeon,
                                 With<PBAncientDungeon>([&](auto& arg) { arg.groupSubID = event->eventSubID2; }));
}
void ToRevolutionRoad() {
  if (!ZKUserInfo::EnterContent(ContentsOpenType::Revolution)) return;
  if (Managers::Scene().CurrentSceneType() != SceneType::AFKTrainingScene) return ShowPush(OpenAlready);
  SetMainMenuState.Fire(EMainMenu::REVOLUTIONROAD);
  ZKUserInfo::OnEnterToNewContent.Fire(ContentsOpenType::Revolution);
}

// For screens that show what the server answers
template <class Packet>
Task<> OpenAfter(Request<Packet> request, EPOPUP_TYPE popup) {
  // The popup is checked again after the answer, because it may have been added while the request
  // was under way.
  if (co_await Answered(request) && !Managers::Popup().CheckContainPopup(popup))
    Managers::Popup().ShowPopupBox(popup);
}

// A coroutine because some ways wait for the server. What the value means depends on the shortcut:
// a story, a tab, a unit or a floor, with -1 for none in particular. Ways that have no use for it
// ignore it.
Task<> Lead(ShortCut to, std::int64_t value) {
  using enum ShortCut;
  // Ways start from these four scenes only; anywhere else the player gets a push and nothing is
  // opened.
  if (!IsOneOf(Managers::Scene().CurrentSceneType(), SceneType::AFKTrainingScene, SceneType::GameScene, SceneType::Agit,
               SceneType::HardStoryDungeon))
    co_return ShowPush(27831, 1.5f, PushState::DOWN);
  switch (to) {
    case ShortCut::None: ShowPush(26560, 1.5f, PushState::NORMAL); break;
    case Story: ToStory(value); break;
    case UnitInfo: Open(EPOPUP_TYPE::PopupUnitInfo); break;
    case EquipInfo: Open(EPOPUP_TYPE::PopupEquipInfo, New<PBEquipInfo>()); break;
    case AgitScene: co_await ToHouse(); break;
    case GodWaterEnhance: Open(EPOPUP_TYPE::PopupGodWaterEnhance); break;
    case GodInventory:
      Open(EPOPUP_TYPE::PopupGodInventory,
           With<PBGodInventory>([&](auto& arg) { arg.startTab = std::int32_t(value); }));
      break;
    case FriendShipSkill:
      // The unit is passed on only if the table knows it. With -1 or an unknown unit the popup
      // opens without a choice.
      Open(EPOPUP_TYPE::PopupUnitFriendShip,
           value != -1 && Tables().FriendshipUnit.Find(&FriendshipUnitScript::friendshipUnit, value)
               ? With<PBUnitFriendShip>([&](auto& arg) { arg.friendUnitID = int(value); })
               : PopupArg::empty());
      break;
    case BossScore:
      // Asked before the request, so an open popup costs no call to the server.
      if (NotYetOpen(EPOPUP_TYPE::PopupBossScoreDungeon))
        co_await OpenAfter(GetTotalBossScoreDungeonDataReq(), EPOPUP_TYPE::PopupBossScoreDungeon);
      break;
    case AdminstratorWar:
      if (NotYetOpen(EPOPUP_TYPE::PopupRankerwar) && UserRankerWar::CheckRankerWarOpen())
        co_await OpenAfter(GetRankerWarDataReq(), EPOPUP_TYPE::PopupRankerwar);
      break;
    case DailyDungeon: Open(EPOPUP_TYPE::PopupDailyDungeon); break;
    case ItemCraft: Open(EPOPUP_TYPE::PopupItemCraft); break;
    case Gacha: OpenIf(ContentsOpenType::Summon, EPOPUP_TYPE::PopupGacha); break;
    case UnitSkill:
      Open(EPOPUP_TYPE::PopupUnitInfo, With<PBUnitInfo>([&](auto& arg) {
             arg.firstState = PopupUnitInfo_ESTATE::SKILL_GROW_UP;
             // Without a given unit the skills of unit 2 are shown.
             arg.unitID = value == -1 ? 2 : int(value);
           }));
      break;
    case TrialTower: Open(EPOPUP_TYPE::PopupRicePot, With<PBRicePot>([&](auto& arg) { arg.floor = value; })); break;
    case MainAFK:
      // Three cases: from another scene the player is brought back, in the right scene a covering
      // tab or popup makes the menu switch, and with nothing in the way he is told that he is
      // there already.
      if (Managers::Scene().CurrentSceneType() != SceneType::AFKTrainingScene) Managers::Scene().ReturnAfkScene();
      else if (isMainTab || Managers::Popup().IsShowPopup()) SetMainMenuState.Fire(EMainMenu::AFK);  // it is covered
      else ShowPush(OpenAlready);
      break;
    case TeamSet:
      // PartySetting takes the place of a plain ShowPopupBox here, so the check for an open popup
      // has to be made separately.
      if (NotYetOpen(EPOPUP_TYPE::PopupPartyInfo)) ZKUserInfo::PartySetting();
      break;
    case Shop:
      if (!Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupShop))
        Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupShop);
      break;
    case WorldAdminstratorWar:
      // While the server has this event switched off, the shortcut does nothing.
      if (ZKUserInfo::CheckServerOnOffEvent(ServerEventType::TotalRankerwar))
        OpenIf(ContentsOpenType::RankerWar, EPOPUP_TYPE::PopupSelectRankerwar);
      break;
    case RegionDungeon: OpenIf(ContentsOpenType::RicepotHard, EPOPUP_TYPE::PopupSelectRicepotDungeon); break;
    case Guild: ToGuild(); break;
    case Revolutionroad: ToRevolutionRoad(); break;
    case RicepotHard:
      // Two popups matter: the list is checked here, and OpenIf checks the selection that it
      // opens.
      if (NotYetOpen(EPOPUP_TYPE::PopupRicepotHardDungeonList))
        OpenIf(ContentsOpenType::RicepotHard, EPOPUP_TYPE::PopupSelectRicepotHard);
      break;
    case Friends:
      if (NotYetOpen(EPOPUP_TYPE::PopupFriends)) co_await OpenAfter(GetFriendInfoReq(), EPOPUP_TYPE::PopupFriends);
      break;
    case IgnitionWeapon: OpenIf(ContentsOpenType::IgnitionWeapon, EPOPUP_TYPE::PopupIgnitionInfo); break;
    case GuildDungeon: ToGuildDungeon(); break;
    case AncientDungeon: ToAncientDungeon(); break;
    case AncientSpecies: Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupPetInfo); break;
    case NameHunt: Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupWorldBossDungeonUI); break;
    case NewbieMain: ToNewbieEvent(); break;
    case OtherBossScore: ToOtherBoss(); break;
    default: break;
  }
}

}  // namespace

// Starts the way and does not wait for it: when this returns, a request may still be under way and
// the popup not yet open.
void MissionProgress::MissionShortcut(ShortCut to, std::int64_t value) { Start(Lead(to, value)); }

// Lists know the shortcut but not the place. For the story the next stage is looked up here, since
// -1 would open the scenario popup instead; once no stage is left, nothing happens.
void LeadToMission(ShortCut to) {
  if (to != ShortCut::Story) return Managers::Mission().MissionShortcut(to, -1);
  auto next = DataManager::GetNextSubStoryEvent(ZKUserInfo::my.gameProgressInfo->completeStoryUID);
  if (next)
    Managers::Mission().MissionShortcut(
        to, DataManagerExtension::ConvertStoryUid(1, 1, next->Chapter, next->Stage) + next->EventID);
}

// Maps the kind of a goal to a shortcut and leaves the rest to the other overload. Only the god
// inventory, the friendship and the story pass the value on, so for those it must be a tab, a unit
// or a story.
void MissionProgress::MissionShortcut(MissionClearType type, std::int64_t value) {
  using enum MissionClearType;
  // Without a place, -1 is passed, which Lead and ToStory take as no particular one.
  auto lead = [&](ShortCut to, std::int64_t place = -1) { MissionShortcut(to, place); };
  switch (type) {
    case RicePotClear: return lead(ShortCut::TrialTower);
    case GodInventoryCount:
    case GodInventoryClear:
    case GodInventoryCategoryCount:
    case AchiveGodInventoryLevel: return lead(ShortCut::GodInventory, value);
    case GetUnit:
    case GachaCount:
    case AcquireLegendUnit:
    case AcquireLegendIgnitionWeapon: return lead(ShortCut::Gacha);
    case FriendShipGrade: return lead(ShortCut::FriendShipSkill, value);
    case ScenarioClear: return lead(ShortCut::Story, value);
    case AFKfloorClear:
    case AFKstageClearCount:
    // Fires the menu state directly, so neither the scene check in Lead nor the cases of
    // ShortCut::MainAFK apply here.
    case AFKrewardCount: return SetMainMenuState.Fire(EMainMenu::AFK);
    case UnitSkillUpCount:
    case UnitAwakenCount:
    case FriendshipSkillLearnCount: return lead(ShortCut::UnitInfo);
    case GodwaterEnhanceLevel: return lead(ShortCut::GodWaterEnhance);
    case EquipEnhanceCount:
    case EquipAwakenCount:
    case EnhanceFailCount:
    case EnhanceBigFailCount:
    case AwakenFailCount:
    case AwakenBigFailCount:
    case EnhanceFailAllCount:
    case AwakenFailAllCount:
    case EquipBaseEnhanceCount:
    case EquipBaseAwakenCount: return lead(ShortCut::EquipInfo);
    case ItemCraftCount:
    case CraftItem: return lead(ShortCut::ItemCraft);
    case RankerWarPlayCount: return lead(ShortCut::AdminstratorWar);
    case BossScoreClearCount:
    case PlayBossScoreDungeon:
    case AchiveScoreBossScoreDungeon: return lead(ShortCut::BossScore);
    case AgitRequestClearCount:
    case AgitLevel:
    case SeafishLevel:
    case CitizenCollectionCount:
    case CitizenTabCollectionCount:
    case AgitRelicFusionCount:
    case AcquireRelic:
    case MountRelic: return lead(ShortCut::AgitScene);
    case RegionFloorWaveFirstClear: return lead(ShortCut::RegionDungeon);
    case RevolutionStepClear: return lead(ShortCut::Revolutionroad);
    case GuildDungeonCount: return lead(ShortCut::GuildDungeon);
    case EquipIgnitionEnhanceCount:
    case EquipIgnitionAwakenCount: return lead(ShortCut::IgnitionWeapon);
    case AncientEventDungeonClearCount: return lead(ShortCut::AncientDungeon);
    case PlayWorldBoss: return lead(ShortCut::NameHunt);
    case AcquirePet:
    case DecomposPet: return lead(ShortCut::AncientSpecies);
    case PlayDataWorld: return lead(ShortCut::DataWorld);
    case OtherScoreBossPlay:
    case OtherScoreBoss1ClearWave:
    case OtherScoreBoss2ClearWave:
    case OtherScoreBoss3ClearWave:
    case OtherScoreBoss4ClearWave: return lead(ShortCut::OtherBossScore);
    // Kinds without a place of their own do nothing, and the player sees no notice.
    default: break;
  }
}
