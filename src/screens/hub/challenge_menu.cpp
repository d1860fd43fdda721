// The ways to fight, as the main menu's tab shows them. A mode that has more to tell there brings a row of its own.
#include "core/missions.hpp"
#include "state/bosses/world_boss.hpp"
#include "state/server_events.hpp"
#include "state/story/story.hpp"
#include "ui/menu/menu_button.hpp"

using Define::EPOPUP_TYPE;
using Defines::ContentsOpenType, Defines::ContentsType, Defines::ServerEventType, Defines::ShortCut;

namespace {

// Where the lobby shows what the server has to tell first
std::function<Task<>(MenuButton&)> Leads(ShortCut to) {
  // The shortcut is captured by value, because the returned function outlives this call.
  return [=](MenuButton&) -> Task<> {
    Managers::Mission().MissionShortcut(to, -1);
    co_return;
  };
}

// Fills in what the modes have in common. The result is a plain value, so the functions below can
// add marks, seasons and locks to it before it goes into the table.
MenuSpec Mode(int place, int text, const char* icon, ContentsOpenType content, std::function<Task<>(MenuButton&)> press,
              std::initializer_list<ContentsType> rewards = {}) {
  MenuSpec mode{.menu = Menu::Challenge,
                .place = place,
                .text = text,
                .icon = icon,
                .content = content,
                .press = std::move(press)};
  // Each reward is paired with the mode's own content: RicePot gets TowerOfTrials and RegionFloor,
  // both tied to ContentsOpenType::RicePot.
  for (auto reward : rewards) mode.rewards.push_back({reward, content});
  return mode;
}

constexpr int ClosedNow = 77494;
// The lookup gives an empty result when no lock is in force, hence the negation.
bool Locked(ServerEventType kind) { return !ZKUserInfo::GetClientLockEvent(kind).empty(); }

MenuSpec WorldBoss() {
  auto mode = Mode(50, 901155, "☄", ContentsOpenType::WorldBoss, [](MenuButton&) -> Task<> {
    // The lock is tested first, so OpenContens isn't even called while the server keeps the mode
    // closed.
    if (!Locked(ServerEventType::NameHuntLock) && ZKUserInfo::OpenContens(Defines::ContentsStoryLimit::WorldBoss))
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupWorldBossDungeonUI);
    co_return;
  }, {ContentsType::WorldBoss});
  mode.marked = [] {                         // the main boss is down
    auto boss = DataManager::GetWorldBossInfoScript(DataManager::MainWorldBoss);
    // A main boss missing from the table leaves the button unmarked, and the test keeps the null
    // from being followed.
    return boss && !Locked(ServerEventType::NameHuntLock) && DataManagerExtension::IsMainWorldBossCurrentSeason(*boss);
  };
  mode.season = ContentsType::WorldBoss;
  // The same lock also stands in press and marked above. Change all three together, or the button
  // will look closed and still act as open, or the other way round.
  mode.closedBy = ServerEventType::NameHuntLock;
  mode.closedText = ClosedNow;
  return mode;
}

MenuSpec OtherBosses() {
  auto mode = Mode(60, 901156, "☽", ContentsOpenType::OtherBoss, Opens(EPOPUP_TYPE::PopupOtherBossSelect),
                   {ContentsType::OtherWorldBoss, ContentsType::OtherBossScore});
  // Two locks cover this mode, and one that is lifted is enough to show the button. It disappears
  // only while both are in force.
  mode.shown = [] { return !Locked(ServerEventType::OtherBoss) || !Locked(ServerEventType::OtherBossScoreLock); };
  mode.start = [](MenuButton& button) {  // friends and guild members have bosses of theirs
    // Any of the three answers changes whose bosses belong here, so each asks for the list again.
    // Nothing here waits for the reply.
    On<&GameServerEvents::OnAcceptFriendAck, &GameServerEvents::OnJoinGuildAck,
       &GameServerEvents::OnWithdrawalGuildMemberAck>(
        &button, [] { Managers::Server().Send(GetOtherWorldBossUserDataReq()); });
  };
  return mode;
}

MenuSpec Arena() {
  // Rewards of both rankings mark the button, but its season follows TotalRankerWar alone.
  auto mode = Mode(70, 901157, "⚔", ContentsOpenType::RankerWar, Opens(EPOPUP_TYPE::PopupSelectRankerwar),
                   {ContentsType::RankerWar, ContentsType::TotalRankerWar});
  mode.season = ContentsType::TotalRankerWar;
  return mode;
}

// The rows are built while the program starts, before there is a player. Whatever depends on his
// state must therefore stay inside the functions that a row carries, and not be read while the row
// is made. The place numbers leave gaps, so a mode can be put between two others without
// renumbering.
const MenuRow modes[] = {
    {"RicePotJoinBtn", Mode(10, 901151, "♜", ContentsOpenType::RicePot, Opens(EPOPUP_TYPE::PopupSelectRicepotDungeon),
                            {ContentsType::TowerOfTrials, ContentsType::RegionFloor})},
    {"RicePotHardJoinBtn", Mode(20, 901152, "♖", ContentsOpenType::RicepotHard,
                                Opens(EPOPUP_TYPE::PopupSelectRicepotHard), {ContentsType::TowerOfChallenge})},
    {"DailyDungeonJoinBtn", Mode(30, 901153, "☀", ContentsOpenType::None, Opens(EPOPUP_TYPE::PopupDailyDungeon))},
    {"BossRaidTempBtn", Mode(40, 901154, "☠", ContentsOpenType::Boss, Leads(ShortCut::BossScore),
                             {ContentsType::BossScoreDungeon1, ContentsType::BossScoreDungeon2,
                              ContentsType::BossScoreDungeon3, ContentsType::BossScoreDungeon4})},
    {"WorldBossJoinBtn", WorldBoss()},
    {"IngameOtherBossBtn", OtherBosses()},
    {"ArenaJoinBtn", Arena()},
    {"RevolutionRoadJoinBtn",
     Mode(85, 901164, "☯", ContentsOpenType::Revolution, Opens(EPOPUP_TYPE::PopupRevolutionRoad))},
    {"ChallengeJoinBtn",
     Mode(90, 901159, "♟", ContentsOpenType::None, Opens(EPOPUP_TYPE::PopupChallengeDungeonSelect))},
};

}  // namespace
