// Where an item is found, and the way there.
#include "../guest.hpp"
#include "model/popups/items.hpp"

namespace {
struct Places : Guest {
  Places() { world.server.game.rich = true; }
};
}  // namespace

TEST_F(Places, EachKindOfFightLeadsToItsLobby) {
  using enum Define::EItemDropType;
  using Tab = Defines::PopupItemWhereToGet_ESTATE;
  struct { Define::EItemDropType place; Tab tab; EPOPUP_TYPE lobby; } kinds[] = {
      {DAILY_DUNGEON_FIX, Tab::DAILY, EPOPUP_TYPE::PopupDailyDungeon},
      {BOSS_RAID_DAY, Tab::BOSS_RAID, EPOPUP_TYPE::PopupBossScoreDungeon},
      {RICEPOT_REALTIME, Tab::RICE_POT, EPOPUP_TYPE::PopupRicePot},
      {REGION_DUNGEON, Tab::REGION, EPOPUP_TYPE::PopupSelectRicepotDungeon},
      {GUILD_DUNGEON, Tab::GUILD_DUNGEON, EPOPUP_TYPE::PopupGuildList},  // he is in no guild yet
      {RICEPOT_HARD, Tab::RICE_POT_HARD, EPOPUP_TYPE::PopupSelectRicepotHard}};
  for (auto& [place, tab, lobby] : kinds) {
    auto item = New<PBItemWhereToGet>();
    // Any item listed for such a place will do, but there must be one, as the entry found is read
    // without a check.
    item->itemType = Tables().ItemDropInfo.Find(&ItemDropInfo::dropType, place)->itemType;
    item->tab = tab;
    Open(EPOPUP_TYPE::PopupItemWhereToGet, item);
    Click("scrollView/moveBtn");
    // An expectation and not an assertion, so that a wrong lobby is named and the others are still
    // tried.
    EXPECT_TRUE(Sees(lobby)) << EnumName(lobby);
    EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupItemWhereToGet));
    // The lobby goes before the next round, which must find its own on a stack with nothing left
    // from this one.
    Stack().CloseAllPopupBox();
    Pass();
  }
}
