#include "screens/bosses/boss_parts.hpp"

#include "core/game_connection.hpp"
#include "model/rules/numbers.hpp"
#include "state/icons.hpp"
#include "state/units/level_curves.hpp"
#include "state/units/regions.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"

void BossProfile::Init(int unitID, int level, int skillLevel, int nameID) {
  profileImage->Init(unitID);
  for (auto* icon : {&skillIcon1, &skillIcon2, &skillIcon3, &skillIcon4}) (*icon)->Init(unitID, {}, skillLevel);
  bossLevelText->SetText(level);
  auto unit = DataManager::GetUnitInfo(unitID);
  if (!unit) return;
  bossNameText->SetStringID(nameID ? nameID : unit->nameID);
  Run(Icons::LoadClassTypeIconAsync(elementIcon, unit->classType, "a"));
  Run(Icons::LoadRegionTypeAsync(regionTypeIcon, DataManagerExtension::GetUnitRegion(*unit), "a"));
}

void BossHitPoints::Show(std::int64_t left, std::int64_t most) {
  left = std::clamp<std::int64_t>(left, 0, most);
  double share = most ? double(left) / double(most) : 0;
  hpText->SetText(Extension::ValueToString(left), Extension::ValueToString(most));
  percentText->SetText(Format("{0:N2}", share * 100));
  progress->fillAmount = float(share);
}

// Rankings ------------------------------------------------------------------------------------------

BossRank BossRank::Of(int rank, std::int64_t value, const AccountSimpleData& player) {
  return {.rank = rank, .value = value, .name = player.NickName, .guild = player.guildName, .picture = player.profileUnit,
          .border = player.profileBorder, .experience = player.unitLevelExp, .accountID = player.accountID};
}

void BossRankRow::Init(const BossRank& place) {
  place_ = place;
  rank->SetRank(place.rank);
  profile->Init(place.picture, place.border);
  nameText->text = place.name;
  guildNameText->text = place.guild;
  auto level = std::min<std::int64_t>(DataManager::GetConstValue(Defines::ConstDefType::UnitMaxLevel), DataManager::GetUserLevel(place.experience));
  levelText->SetText(level);
  valueText->SetPlain(Extension::ValueToString(place.value));
  userInfoBtn->node().SetActive(place.party != Defines::PartyType::UNKNOWN && place.accountID != ZKUserInfo::GetAccountID());
}
void BossRankRow::Start() {
  userInfoBtn->clicked.SubscribeFirst(3, this, [this] { Managers::Server().Send(GetUserPlayDataReq(place_.accountID, place_.party)); });
}

// Rewards -------------------------------------------------------------------------------------------

std::string RankBand(int from, int to) {
  if (from == to) return std::to_string(from);
  return fmt::format("{} - {}", from, to < 1 ? "" : std::to_string(to));
}

void BossRewardRow::Init(const BossReward& reward, int) {
  goalText->SetPlain(reward.goal);
  rewardScrollView->SetItemList(reward.items);
  SetReached(reward.reached);
}
void BossRewardRow::SetReached(bool now) {
  reached = now;
  reachedObj->SetActive(now);
  goalText->SetColor(now ? Color{1, 0.93f, 0.65f, 1} : Color{1, 1, 1, 1});
}

Task<> BossRewardRoll::Play(std::vector<Goal> goals, std::int64_t before, std::int64_t after) {
  std::vector<BossReward> rows;
  for (auto& goal : goals) {
    goal.reward.reached = before >= goal.score && before > 0;
    rows.push_back(goal.reward);
  }
  rewards->SetItemList(rows);
  for (auto shown = before; shown < after && !skips_; co_await Seconds(0.01)) {
    shown = std::min(after, shown + std::max<std::int64_t>({1, after / 100, (after - shown) / 10}));
    scoreText->SetText(Extension::ValueToString(shown));
  }
  scoreText->SetText(Extension::ValueToString(after));
  for (std::size_t i = 0; i < goals.size() && i < rewards->GetItem().size(); ++i) {
    auto& row = *rewards->GetItem()[i];
    if (row.reached || after < goals[i].score) continue;
    row.SetReached(true);
    if (!skips_) co_await Seconds(0.1);
  }
  skipBack->node().SetActive(false);
}

static const Registered<BossProfile> profile("BossProfile");
static const Registered<BossHitPoints> hitPoints("BossHitPoints");
static const Registered<BossRankRow> rankRow("BossRankRow");
static const Registered<BossRankList> rankList("BossRankList");
static const Registered<BossRewardRow> rewardRow("BossRewardRow");
static const Registered<BossRewardList> rewardList("BossRewardList");
static const Registered<BossRewardRoll> rewardRoll("BossRewardRoll");
