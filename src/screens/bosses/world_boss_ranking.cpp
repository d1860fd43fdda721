// Who has dealt most to the world bosses, and who has done most to wake them.
#include "model/lists.hpp"
#include "screens/bosses/boss_parts.hpp"
#include "state/bosses/world_boss.hpp"
#include "state/clock.hpp"
#include "state/seasons.hpp"
#include "state/user_info.hpp"
#include "ui/widgets/tab_choice.hpp"

using Defines::WorldBossDungeonType;

// Fills one popup with the damage dealt to a single boss, the respawn points or the main boss's
// damage over the whole period. FollowTabs ties each toggle to a callback that names the tab and
// picks a list from ZKUserInfo::my.worldBossDungeonInfo along with the member holding its number.
// All the callbacks end in Show, which turns the entries into rows and sets the player's own row
// apart.
constexpr int SeasonIsOver = 45265, WholePeriod = 920065;

namespace {

constexpr int ShownRanks = 30;

class PopupWorldBossDungeonRanking final : public PopupBase {
 public:
  Link<Button> backBtn{this, "backBtn"};
  Link<Toggle> sub1RankToggle{this, "sub1RankToggle"}, sub2RankToggle{this, "sub2RankToggle"},
      mainRankToggle{this, "mainRankToggle"}, pointRankToggle{this, "pointRankToggle"},
      mainSeasonRankToggle{this, "mainSeasonRankToggle"};
  Link<ZWTMPro> seasonRemainText{this, "seasonRemainText"}, dungeonNameText{this, "dungeonNameText"};
  Link<BossRankList> rankers{this, "rankers"};
  Link<Node> emptyObj{this, "emptyObj"};
  Link<BossRankRow> myRank{this, "myRank"};

 private:
  void Start() override {
    backBtn->clicked.Subscribe(this, [this] { Close(); });
    auto& info = *ZKUserInfo::my.worldBossDungeonInfo;
    FollowTabs(this, {{sub1RankToggle, [this] { ShowDamage(WorldBossDungeonType::VivAzo); }},
                      {sub2RankToggle, [this] { ShowDamage(WorldBossDungeonType::VivAzoHard); }},
                      {mainRankToggle, [this] { ShowDamage(WorldBossDungeonType::Tolvak); }},
                      {pointRankToggle,
                       [this, &info] {
                         Name(920021);
                         Show(info.respawnPointRankerUserDatas,
                              &WorldBossDungeonRespawnPointRankerUserData::bossRespawnPoint);
                       }},
                      {mainSeasonRankToggle, [this, &info] {
                         // Set first as a fallback: the main boss's name replaces it just below,
                         // but only if the boss has a row.
                         Name(WholePeriod);
                         if (auto main = DataManager::GetWorldBossInfoScript(DataManager::MainWorldBoss))
                           dungeonNameText->SetText(Managers::String().GetString(main->dungeonNameID));
                         Show(info.worldBossPeriodUserDatas, &WorldBossDungeonRankerUserData::totalDeal);
                       }}});
    auto season = ZKUserInfo::GetSeasonData(Defines::SeasonType::WorldBossDungeon);
    // With no season the time left is minus one tick, so it takes the same branch as a season that
    // has ended. Exactly zero still counts as running.
    auto left = season ? season->endTime - ZKUserInfo::GetTime(Define::TimeType::ServerUTC) : TimeSpan{-1};
    if (left.ticks < 0) seasonRemainText->SetStringID(SeasonIsOver);
    else seasonRemainText->SetText(left.Days(), left.Hours(), left.Minutes());
  }
  void Name(int text) { dungeonNameText->SetStringID(text); }

  void ShowDamage(WorldBossDungeonType boss) {
    auto row = DataManager::GetWorldBossInfoScript(boss);
    if (row) Name(row->dungeonNameID);
    Show(FindAll(ZKUserInfo::my.worldBossDungeonInfo->rankUserDataList,
                 [=](auto& ranker) { return ranker.bossType == boss; }),
         &WorldBossDungeonRankerUserData::totalDeal);
  }
  // The member pointer lets both kinds of ranker share this code: one passes totalDeal, the other
  // bossRespawnPoint.
  template <class Ranker>
  void Show(const List<Ref<Ranker>>& all, std::int64_t Ranker::*value) {
    std::vector<BossRank> shown;
    std::optional<BossRank> mine;
    for (auto& ranker : all) {
      auto place = BossRank::Of(ranker->rank, (*ranker).*value, *ranker->playData);
      // The player's entry is copied before the cut at ShownRanks and before the move below
      // empties it. At rank 45 the player is missing from the list but still appears in myRank.
      if (!mine && place.accountID == ZKUserInfo::GetAccountID()) mine = place;
      if (place.rank <= ShownRanks) shown.push_back(std::move(place));
    }
    // Stable, so entries that share a rank keep their order from the source list.
    std::ranges::stable_sort(shown, {}, &BossRank::rank);
    rankers->Show(shown);
    emptyObj->SetActive(shown.empty());
    myRank->node().SetActive(mine.has_value());
    if (mine) myRank->Init(*mine);
  }
};

}  // namespace
static const RegisteredPopup<PopupWorldBossDungeonRanking> ranking("PopupWorldBossDungeonRanking");
