/*
 * Fills the widgets that boss screens share, and animates a score as it reaches its rewards. Data
 * runs one way: small builders turn table rows and account data into plain BossRank and BossReward
 * values, and the rows turn those into texts, icons and visible or hidden nodes. Ranking rows are
 * recycled, so their Init switches optional parts both on and off instead of counting on a fresh
 * row. The reward roll first fills its list, then changes single rows through SetReached, the same
 * method their Init ends with.
 */
#include "screens/bosses/boss_parts.hpp"

#include "core/game_connection.hpp"
#include "core/service_info.hpp"
#include "model/rules/numbers.hpp"
#include "state/bosses/world_boss.hpp"
#include "state/units/level_curves.hpp"
#include "state/units/regions.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/text/ranks.hpp"

void BossProfile::Init(int unitID, int level, int skillLevel, int nameID) {
  profileImage->Init(unitID);
  for (auto* icon : {&skillIcon1, &skillIcon2, &skillIcon3, &skillIcon4}) (*icon)->Init(unitID, {}, skillLevel);
  bossLevelText->SetText(level);
  auto unit = DataManager::GetUnitInfo(unitID);
  // Images and level are already set here; for an unknown unit the name, element and region stay
  // as they were.
  if (!unit) return;
  bossNameText->SetStringID(nameID ? nameID : unit->nameID);
  Run(Icons::LoadClassTypeIconAsync(elementIcon, unit->classType, "a"));
  Run(Icons::LoadRegionTypeAsync(regionTypeIcon, DataManagerExtension::GetUnitRegion(*unit), "a"));
}

void BossHitPoints::Show(std::int64_t left, std::int64_t most, const std::vector<float>& sections) {
  // Damage can exceed the hit points, so what is left is held between 0 and most. This needs most
  // to be at least 0; at exactly 0 the share below is 0 instead of a division by zero.
  left = std::clamp<std::int64_t>(left, 0, most);
  double share = most ? double(left) / double(most) : 0;
  hpText->SetText(Extension::ValueToString(left), Extension::ValueToString(most));
  percentText->SetText(Format("{0:N2}", share * 100));
  progress->fillAmount = float(share);
  sections_.Clear();
  for (float taken : sections) {
    auto& mark = sections_.Add();
    mark.rect().Place({1 - taken, 0.5f}, {}, {3, 12});
    // A mark lights up once the bar has shrunk to it. With 60% left, a section of 0.3 sits at 0.7
    // and is lit, while one of 0.5 sits at 0.5 and stays dark.
    mark.color = Color::Hex(1 - taken >= float(share) ? 0xffe275ff : 0x091820ff);
  }
}
void BossHitPoints::Init(const WorldBossInfoScript& boss) {
  auto& bosses = *ZKUserInfo::my.worldBossDungeonInfo;
  // The main boss is measured by the period's total damage and gets no section marks. The others
  // have their damage looked up by boss type.
  if (boss.BossType == DataManager::MainWorldBoss)
    return Show(boss.maxHP - bosses.periodBossData->totalBossDeal, boss.maxHP);
  std::vector<float> sections;
  for (auto& section : DataManager::GetWorldBossSections(boss.BossType)) sections.push_back(section->sectionHP);
  Show(boss.maxHP - bosses.GetWorldBossDungeonDeal(boss.BossType), boss.maxHP, sections);
}

void BossImmunity::Show(int first, int second) {
  node().SetActive(first > 0 || second > 0);
  for (auto [icon, kind] : {std::pair{&monsterImmune1, first}, {&monsterImmune2, second}}) {
    (*icon)->node().SetActive(kind > 0);
    if (kind > 0) Run(Icons::LoadMonsterImmuneImage(*icon, kind));
  }
}

Task<> FadeAndClose(Handle<PopupBase> popup) {
  auto& all = popup->node().GetOrAdd<CanvasGroup>();
  // Doubles as the guard against a second call: whoever finds interactable already false leaves,
  // so one fade runs and input is blocked meanwhile.
  if (!std::exchange(all.interactable.value, false)) co_return;
  co_await Tweens::Fade(all, 0, 0.2f).Ended();
  // The popup may have gone during the fade, so the handle is tested again.
  if (popup) popup->Close();
}

// Rankings ------------------------------------------------------------------------------------------

BossRank BossRank::Of(int rank, std::int64_t value, const AccountSimpleData& player) {
  // Party stays UNKNOWN here, which keeps the row's info button hidden until the caller sets one.
  return {.rank = rank,
          .value = value,
          .name = player.NickName,
          .guild = player.guildName,
          .picture = player.profileUnit,
          .border = player.profileBorder,
          .channel = player.channel,
          .experience = player.unitLevelExp,
          .accountID = player.accountID};
}

void BossRankRow::Init(const BossRank& place) {
  // Kept for the click handler, which runs long after this call.
  place_ = place;
  static constexpr std::uint32_t backs[] = {0xffe57dff, 0xafafafff, 0xaf9371ff};
  // The range check also guards the index into backs: rank 2 takes backs[1], and rank 0 or 4 takes
  // none.
  bool high = place.podium && place.rank >= 1 && place.rank <= 3;
  rankBack->node().SetActive(high);
  if (high) rankBack->color = Color::Hex(backs[place.rank - 1]);
  rank->SetRank(place.rank, place.crowned);
  // Has to follow SetRank, so that the substitute text is the one that stays.
  if (!place.instead.empty()) rank->rankText->SetPlain(place.instead);
  // An emblem makes this a guild's row: the mark replaces the profile picture, and the level is
  // hidden.
  bool guild = place.emblem.has_value();
  profile->node().SetActive(!guild);
  guildMark->node().SetActive(guild);
  if (guild) guildMark->SetInfo(place.emblem->logo, place.emblem->color);
  else profile->Init(place.picture, place.border);
  // Zero hides the text, a negative number shows as "-".
  auto tell = [](Link<ZWTMPro>& text, auto value) {
    text->node().SetActive(value != 0);
    text->SetText(value < 0 ? "-" : Extension::ValueToString(value));
  };
  tell(phaseText, place.phase);
  tell(battlePointText, place.power);
  damagePercentText->node().SetActive(place.share > 0);
  damagePercentText->SetText(Format("{0:N1}", place.share));
  nameText->text = place.name;
  guildNameText->text = place.guild;
  guildNameText->node().SetActive(!place.guild.empty());
  // The level is worked out from experience and capped at the highest unit level.
  auto level = std::min<std::int64_t>(DataManager::GetConstValue(Defines::ConstDefType::UnitMaxLevel),
                                      DataManager::GetUserLevel(place.experience));
  levelText->node().SetActive(!guild);
  levelText->SetText(level);
  // A value of -1 with power 5000 hides the text; -1 with power 0 shows "-".
  valueText->node().SetActive(place.value >= 0 || place.power <= 0);  // power alone is told with its name
  valueText->SetPlain(place.value < 0 ? "-" : Extension::ValueToString(place.value));
  rewardScrollView->node().SetActive(!place.rewards.empty());
  if (!place.rewards.empty()) rewardScrollView->SetItemList(place.rewards);
  constexpr int Named = 1, Unknown = 22;
  // Three cases: no channel hides the text, a channel that isn't found shows the Unknown string,
  // and a found one puts its name into the Named string.
  auto channel = place.channel ? Managers::ServiceInfo().GetServiceChannelInfo(*place.channel) : nullptr;
  channelNameText->node().SetActive(place.channel.has_value());
  channelNameText->SetStringID(channel ? Named : Unknown);
  if (channel) channelNameText->SetText(channel->channelName);
  userInfoBtn->node().SetActive(place.party != Defines::PartyType::UNKNOWN &&
                                place.accountID != ZKUserInfo::GetAccountID());
}
void BossRankRow::Start() {
  // Reads place_ at the time of the click, so a recycled row asks for the player it shows now.
  userInfoBtn->clicked.SubscribeFirst(3, this, [this] {
    if (place_.artificial) Managers::Server().Send(GetAIUserPlayDataReq(place_.accountID, place_.party));
    else Managers::Server().Send(GetUserPlayDataReq(place_.accountID, place_.party));
  });
}

void BossRankList::SetItem(BossRankRow& row, int index) {
  row.Init(itemDataList[std::size_t(index)]);
  if (fadeTime > 0) Tweens::Fade(row.node().GetOrAdd<CanvasGroup>(), 1, fadeTime);
}
// New rows start transparent and SetItem fades them in. Both test fadeTime, because a row hidden
// here without that fade would stay invisible.
void BossRankList::CreatePoolItem(BossRankRow& row) {
  if (fadeTime > 0) row.node().GetOrAdd<CanvasGroup>().alpha = 0;
}

// Rewards -------------------------------------------------------------------------------------------

BossReward RewardOf(const WorldBossSectionRewardScript& section, bool reached) {
  constexpr int Percent = 920032;
  // At most two decimals, and none that aren't needed: 0.5 gives "50", 0.125 gives "12.5".
  auto share = Format("{0:0.##}", section.sectionHP * 100);
  return {Format(Managers::String().GetString(Percent), share), RewardsOf(section), reached};
}
BossReward RankReward(int from, int to, List<Ref<ItemData>> items) {
  // Only a single place among the first three earns a medal: 2 to 2 gives medal 2, while 1 to 3
  // and 4 to 4 give 0 and show the goal as text.
  return {.goal = RankBand(from, to), .items = std::move(items), .medal = from == to && to <= 3 ? to : 0};
}

void BossRewardRow::Init(const BossReward& reward, int) {
  goalText->SetPlain(reward.goal);
  goalText->node().SetActive(!reward.medal || reward.crowned);
  rank->node().SetActive(reward.medal);
  if (reward.medal) rank->SetRank(reward.medal, reward.crowned);
  rewardScrollView->SetItemList(reward.items);
  // Counts down over the slots so that the last ones are locked: with 5 items and 2 locked, open
  // starts at 3, three slots open and two lock. The list must be set before.
  int open = rewardScrollView->GetItemCount() - reward.locked;
  for (auto& slot : rewardScrollView->GetItem()) open-- > 0 ? slot->Open() : slot->Lock();
  bossIcon->node().SetActive(reward.mark.has_value());
  if (reward.mark) Run(Icons::Show(bossIcon, *reward.mark));
  // Comes last because SetReached looks at whether bossIcon is active.
  SetReached(reward.reached, reward.isNew);
}
void BossRewardRow::SetReached(bool now, bool isNew) {
  reached = now;
  newObj->SetActive(isNew);
  if (isNew) rewardScrollView->AllGet();
  reachedObj->SetActive(now && !isNew && !bossIcon->node().ActiveSelf());
  goalText->SetColor(Color::Hex(now ? 0xffeca5ff : 0xffffffff));
}

Task<> BossRewardRoll::Play(std::vector<Goal> goals, std::int64_t before, std::int64_t after) {
  std::vector<BossReward> rows;
  for (auto& goal : goals) {
    // With a score of 0 before, nothing counts as reached yet, so even a goal of 0 lights up as
    // new.
    goal.reward.reached = before >= goal.score && before > 0;
    rows.push_back(goal.reward);
  }
  rewards->SetItemList(rows);
  for (auto shown = before; shown < after && !skips_; co_await Seconds(0.01)) {
    // Steps by a tenth of the rest, but at least a hundredth of the total and at least 1, so it
    // slows down yet always ends. From 0 to 1000 it shows 100, 190, 271, and later moves by 10;
    // min stops it at the total.
    shown = std::min(after, shown + std::max<std::int64_t>({1, after / 100, (after - shown) / 10}));
    scoreText->SetText(Extension::ValueToString(shown));
  }
  // Needed when a press broke off the counting, or when there was nothing to count.
  scoreText->SetText(Extension::ValueToString(after));
  for (std::size_t i = 0; i < goals.size() && i < rewards->GetItem().size(); ++i) {
    auto& row = *rewards->GetItem()[i];
    if (row.reached || after < goals[i].score) continue;
    row.SetReached(true, true);
    // Checked for each row, so a press halfway lights the remaining ones without scrolling or
    // waiting.
    if (skips_) continue;
    rewards->scrollRect->ScrollTo(*row.node().rect());
    co_await Seconds(0.1);
  }
  if (skips_ && !goals.empty()) {            // on to the next goal
    // Relies on goals in ascending order. With goals 100, 200, 300 and a score of 250 it picks
    // index 2; with 400 none is found and the last is taken.
    auto next = std::ranges::find_if(goals, [=](auto& goal) { return goal.score >= after; });
    auto index = std::min<std::size_t>(std::size_t(next - goals.begin()), goals.size() - 1);
    rewards->scrollRect->ScrollTo(*rewards->GetItem()[index]->node().rect());
  }
  skipBack->node().SetActive(false);
}

static const Registered<BossProfile> profile("BossProfile");
static const Registered<BossHitPoints> hitPoints("BossHitPoints");
static const Registered<BossImmunity> immunity("BossImmunity");
static const Registered<BossRankRow> rankRow("BossRankRow");
static const Registered<BossRankList> rankList("BossRankList");
static const Registered<BossRewardRow> rewardRow("BossRewardRow");
static const Registered<BossRewardList> rewardList("BossRewardList");
static const Registered<BossRewardRoll> rewardRoll("BossRewardRoll");
