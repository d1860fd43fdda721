// Questions that the screens ask about the player.
#include "make.hpp"
#include "model/popups/party.hpp"
#include "recorders.hpp"
#include "state/bosses/other_boss.hpp"
#include "state/bosses/other_boss_entry.hpp"
#include "state/bosses/other_boss_score.hpp"
#include "state/content_open.hpp"
#include "state/equipment/auto_forge.hpp"
#include "state/equipment/growth.hpp"
#include "state/guild/guild.hpp"
#include "state/holders.hpp"
#include "state/house/agit.hpp"
#include "state/house/citizens.hpp"
#include "state/party/parties.hpp"
#include "state/party/party_skills.hpp"
#include "state/shop/random_shop.hpp"
#include "state/shop/shop.hpp"
#include "state/social/chat.hpp"
#include "state/social/profile.hpp"
#include "state/story/story.hpp"
#include "state/summon/gacha_choices.hpp"
#include "state/tables/indexes.hpp"
#include "state/time_texts.hpp"
#include "state/units/friendship.hpp"
#include "state/units/unit_lists.hpp"

using namespace Defines;
using namespace ZKUserInfo;

namespace {

// Replaces the whole constant table, so after a second call the constants of the first are gone.
void SetConst(std::initializer_list<std::pair<ConstDefType, std::int64_t>> values) {
  auto rows = List<Ref<ConstValueScript>>::Empty();
  for (auto [type, value] : values)
    rows.push_back(Make<ConstValueScript>([type, value](auto& row) { row.type = type, row.value = value; }));
  Tables().ConstValue.Replace(rows);
}
// Adds a new record even when the type is already held, so two calls with the same type leave two
// records.
void Hold(std::int64_t type, std::int64_t count, int awake = 0) {
  my.Items.push_back(
      Make<ItemData>([&](auto& item) { item.ItemType = type, item.ItemCount = count, item.awake = awake; }));
}
// The array's first entry becomes CharacterType1 and its last CharacterType6, and 0 leaves a place
// empty. tuple_cat turns the array into a tuple, because the tied fields can't be assigned from an
// array.
Ref<Party> PartyOf(PartyType type, std::array<int, 6> units) {
  return Make<Party>([&](auto& party) {
    party.PartyID = type;
    std::tie(party.CharacterType1, party.CharacterType2, party.CharacterType3, party.CharacterType4,
             party.CharacterType5, party.CharacterType6) = std::tuple_cat(units);
  });
}
// Rarity is looked up through the unit's item row, so unit 3 is entered as item 4'003'000. The
// table is replaced, and a unit that isn't named here has no rarity row at all.
void SetRarities(std::initializer_list<std::pair<int, ItemRarity>> units) {
  auto rows = List<Ref<ItemInfoScript>>::Empty();
  for (auto [id, rarity] : units)
    rows.push_back(Make<ItemInfoScript>(
        [id, rarity](auto& row) { row.ItemType = 4'000'000 + id * 1000, row.rarity = rarity; }));
  Tables().ItemInfo.Replace(rows);
}

}  // namespace

TEST_F(PlayerTest, RemainingTimeIsToldInItsLargestUnits) {
  auto span = [](int days, int hours, int minutes, int seconds = 0) {
    return TimeSpan{(((days * 24LL + hours) * 60 + minutes) * 60 + seconds) * TimeSpan::PerSecond};
  };
  struct Texts : NumberedStrings {
    // Shows the number of the text and leaves unused placeholders standing, so that a case proves
    // both which text was chosen and how many values were handed to it.
    std::string GetString(int id) const override { return std::to_string(id) + ": {0} {1} {2}"; }
  } texts;
  Managers::Set<StringManager>(&texts);
  // Smaller units are cut off, not rounded: 23:59 gives 23 hours and 59 seconds give 0 minutes. A
  // negative span counts as 0 in the first function, but the seconds text keeps its sign and turns
  // -5.5 into -5. The edges matter too: one remaining second is shown as 0 while two stay 2, and
  // exactly 60 seconds are still told in seconds, with minutes starting above that.
  std::pair<std::string, std::string> cases[] = {
      {GetTimeOverString(span(0, 23, 59)), "12200: 23 {1} {2}"},
      {GetTimeOverString(span(0, 0, 0, 59)), "12201: 0 {1} {2}"},
      {GetTimeOverString(span(-3, 0, 0)), "12201: 0 {1} {2}"},
      {GetTimeOverStringVer2(span(1, 23, 0)), "25730: 1 {1} {2}"},
      {GetLeftTimeString(span(1, 0, 30)), "13843: 1 0 {2}"},
      {GetLeftTimeString(span(0, 5, 40)), "13844: 5 40 {2}"},
      {GetLeftTimeStringVer2(span(0, 0, 0, 1)), "16468: 0 0 0"},
      {GetLeftTimeStringVer2(span(0, 0, 0, 2)), "16468: 0 0 2"},
      {GetLeftTimeStringVer2(span(1, 1, 0)), "61427: 1 1 0"},
      {GetLeftMinuteSecondString(60), "25966: 60 {1} {2}"},
      {GetLeftMinuteSecondString(60.5), "25965: 1 0 {2}"},
      {GetLeftMinuteSecondString(-5.5), "25966: -5 {1} {2}"},
  };
  for (auto& [text, expected] : cases) EXPECT_EQ(text, expected);
}

TEST_F(PlayerTest, ContentOpensWithProgress) {
  using enum ContentsOpenConditionType;
  my.gameProgressInfo->completeStoryUID = 100;
  my.ricePotPlayData = Make<RicePotPlayData>([](auto& data) { data.completeFloorID = 5; });
  my.locaTutorialCompleteIndex = 20;
  collection.value = 5;
  struct Case {
    ContentsOpenConditionType condition;
    std::int64_t value;
    int tutorial;
    bool open, isNew;
  };
  // Content is open once progress reaches the value. It is new only while its tutorial is still
  // ahead: 30 lies beyond the completed 20, whereas 20 itself is done. A collection must also have
  // just met the value, so with 5 collected a value of 5 is new and 4 no longer is.
  // AFKTrainingFloor stays closed even at 0.
  for (auto& one : {Case{Story, 100, 30, true, true}, Case{Story, 101, 30, false, false},
                    Case{Story, 100, 20, true, false}, Case{Collection, 6, 30, false, false},
                    Case{Collection, 5, 30, true, true}, Case{Collection, 4, 30, true, false},
                    Case{RicePot, 6, 30, false, false}, Case{AFKTrainingFloor, 0, 30, false, false},
                    Case{None, 9, 30, true, false}}) {
    auto state = CheckContentOpen(Make<LockContentsNewScript>([&](auto& row) {
      row.openCondition = one.condition, row.openVal = one.value, row.tutorialID = one.tutorial;
    }));
    EXPECT_TRUE(state.open == one.open && state.isNew == one.isNew) << int(one.condition) << " " << one.value;
  }
  EXPECT_FALSE(CheckClearTutorial(1000));
  // The notice is the row's own text, 8, with the required level filled in.
  ShowPushForlockContent(Make<LockContentsNewScript>(
      [](auto& row) { row.openCondition = UserLevel, row.openVal = 30, row.lockStringID = 8; }));
  EXPECT_EQ(popups.notices, Strings{"8 30"});
}

TEST_F(PlayerTest, ChatKeepsWhatConcernsThePlayer) {
  SetConst({{ConstDefType::MaxChatRemainCount, 2}});
  auto friendship = [](std::int64_t id, FriendStateType state) {
    return Make<FriendAccountData>([&](auto& data) { data.FriendID = id, data.FriendState = state; });
  };
  // Only account 1 is a friend. The request to account 2 is still pending, and the cases below
  // rely on that difference.
  my.friendList = {friendship(1, FriendStateType::Friend), friendship(2, FriendStateType::Send)};
  auto say = [](ChatType type, std::int64_t sender, std::int64_t guild = 0, int group = 0) {
    ChatMessageAccountInfo message;
    message.chatType = type, message.sendAccountID = sender, message.guildUID = guild,
    message.contentsGroup = group;
    AddChat(message);
    // Each list gets its own decimal digit, so one number tells where the message went: 1000 is
    // the world list alone, 100 the system list, 10 the party and 1 the guild. The lists are
    // emptied afterwards to let each message start from nothing.
    auto count = my.worldCustomChatList.size() * 1000 + my.systenCustomChatList.size() * 100 +
                 my.partyCustomChatList.size() * 10 + my.guildCustomChatList.size();
    my.worldCustomChatList = my.systenCustomChatList = my.partyCustomChatList = my.guildCustomChatList = {};
    return count;
  };
  // The message and the player both have guild 0 here. Two equal zeros must not pass for a common
  // guild, so this has to run before the player joins guild 5.
  EXPECT_EQ(say(ChatType::Guild, 3, 0), 0u);  // nobody's guild
  my.guildData->myGuilmemberInfo->guildUID = 5;
  struct Case {
    ChatType type;
    std::int64_t sender, guild;
    std::size_t lists;
  };
  // Boss news goes to the system list, not to the list of the group it came from. The friend kind
  // needs an accepted friend, so a pending one is dropped even when the guild matches. The guild
  // kind is dropped for a friend from outside the guild.
  for (auto& one :
       {Case{ChatType::Normal, 3, 0, 1000}, Case{ChatType::System, 3, 0, 100},
        Case{ChatType::Party, 3, 0, 10}, Case{ChatType::Guild, 3, 5, 1}, Case{ChatType::Guild, 3, 6, 0},
        Case{ChatType::ItemDrop, 3, 0, 0}, Case{ChatType::OtherWorldBossFriend, 1, 0, 100},
        Case{ChatType::OtherWorldBossFriend, 2, 5, 0}, Case{ChatType::OtherWorldBossGuild, 1, 0, 0},
        Case{ChatType::OtherWorldBossAll, 3, 5, 100}, Case{ChatType::OtherWorldBossAll, 7, 0, 100},
        Case{ChatType::WorldRankerArenaWinnerJoin, 3, 0, 0}})
    EXPECT_EQ(say(one.type, one.sender, one.guild), one.lists) << int(one.type) << " " << one.sender;
  EXPECT_EQ(server.sent.size(), 2u);  // others opened two bosses
  ChatMessageAccountInfo message;
  // One message object is reused, so the list has to hold copies, or both entries would end up
  // showing 3. With a limit of 2 the third message pushes out the oldest, which leaves 2 and 3.
  for (int i = 1; i <= 3; ++i) message.profileUnit = i, AddChat(message);
  EXPECT_EQ(my.worldCustomChatList.size(), 2u);
  EXPECT_EQ(my.worldCustomChatList[0]->profileUnit, 2);
}

TEST_F(PlayerTest, UnitListsKeepTheirOrderWithinARarity) {
  SetRarities(
      {{1, ItemRarity::Hero}, {2, ItemRarity::Legend}, {3, ItemRarity::Legend}, {4, ItemRarity::Hero}});
  // Unit 2 is also owned, but 9 isn't. Unit 5, added below, has no rarity row.
  DataManager::indexes.zubList = {2, 9};
  for (int id : {1, 2, 3, 4, 5}) my.Units.push_back(Make<UnitData>([&](auto& unit) { unit.UnitID = id; }));
  auto ids = [](const List<Ref<UnitData>>& units) { return Values(units, &UnitData::UnitID); };
  // Equal rarities keep the order in which the units are held: 2 before 3, then 1 before 4. The
  // unit without a rarity comes last.
  EXPECT_EQ(ids(GetUnitRarityOrderByDescending()), (std::vector{2, 3, 1, 4, 5}));
  EXPECT_EQ(ids(GetLegendUnits()), (std::vector{2, 3}));
  // Unit 2 is missing because it is in zubList. The list of those units, two lines below, contains
  // 9 as well, though the player doesn't hold it.
  EXPECT_EQ(ids(GetUnitListData()), (std::vector{3, 1, 4, 5}));
  EXPECT_EQ(ids(GetRarityUnits(0)), std::vector{5});
  EXPECT_EQ(ids(GetZubListData()), (std::vector{2, 9}));
}

TEST_F(PlayerTest, AProtagonistBringsHisSkillsIntoTheParty) {
  DataManager::indexes.zubList = {10001};
  my.ZubEquipSkills = {Make<ZubEquipSkill>([](auto& skills) {
    skills.unitID = 10001, skills.partyType = PartyType::Story, skills.skillID2 = 501,
    skills.passiveID1 = 9001;
  })};
  std::vector<int> skills;
  EXPECT_TRUE(TryGetZubEquipSkill(10001, skills, PartyType::Story));
  // Empty places are left out, so the skill in the second slot comes first and the passive follows
  // it directly.
  EXPECT_EQ(skills, (std::vector{501, 9001}));
  EXPECT_EQ(GetZubEquipSkill(10001, SkillSlot::passiveSkill1, PartyType::Story), 9001);
  EXPECT_EQ(GetZubEquipSkill(10001, SkillSlot(6), PartyType::Story), 0);
  my.Partys = {PartyOf(PartyType::Story, {0, 1021, 0, 10001, 0, 0})};
  EXPECT_EQ(GetPartyZubUnitID(PartyType::Story), 10001);
  // The index counts from 0 and includes empty places, so the fourth place is 3.
  EXPECT_EQ(GetPartyZubUnitSlotIndex(PartyType::Story), 3);
  EXPECT_EQ(GetPartyBattlePoint(PartyType::UNKNOWN), 0);

  bool done = false;
  // The lambda needs a name: a coroutine reads the captures from the lambda object, not from its
  // own frame. A temporary would be gone by the time a reply resumes it.
  auto make = [&](PartyType type, int unit) -> Task<> { done = co_await SetPartyInit(type, unit); };
  Start(make(PartyType::Story, 10001));
  EXPECT_TRUE(done && server.sent.empty());  // there is one
  Start(make(PartyType::RicePot, 5));
  EXPECT_FALSE(done);  // no protagonist
  // A refused request still ends in true. The refusal reaches the player as a notice, and the
  // frames below give the reply time to arrive. The previous call left done at false, so the check
  // sees this call's result.
  server.replies[EPGameServer::SetPartyAck] = false;
  Start(make(PartyType::RicePot, 10001));
  Loop::Frames(2, 0.01);
  EXPECT_TRUE(done);
  EXPECT_EQ(server.sent, Strings{"SetPartyReq"});
  EXPECT_EQ(popups.notices, Strings{"E_Client_Unknown"});
}

TEST_F(PlayerTest, StagesAskForTheirLevel) {
  Tables().Chapterinfo.Replace(List<Ref<ChapterinfoScript>>{});
  MoveScene(3, 5);
  EXPECT_EQ(server.sent, Strings{"StartStoryReq"});
  EXPECT_EQ(Managers::LocalTempData().SelectDungeon, 5);
  // The same story leads to two scenes, depending on the tutorial index: the tutorial raid first,
  // the game scene once the index is 100. The loaded list has exactly these two entries, so
  // MoveScene above sent its request without loading a scene.
  my.gameProgressInfo->currentStoryUID = 101'00'04'00;
  ScenarioSelectStage();
  my.locaTutorialCompleteIndex = 100;
  ScenarioSelectStage();
  EXPECT_EQ(scenes.loaded, (std::vector{Define::Scene::TUTORIAL_BOSS_RAID, Define::Scene::GameScene}));
}

TEST_F(PlayerTest, TheOtherBossMeetsAUnitOnce) {
  SetConst({{ConstDefType::OtherBossScoreTicketMax, 3}});
  DataManager::indexes.zubList = {1};
  auto mode = PartyType::OtherBossTrialDungeon;
  auto& score = *my.otherBossScoreInfo;
  my.Partys = {PartyOf(mode, {1, 0, 2, 0, 0, 0})};
  std::vector<int> sent;
  auto enter = [&] {
    // Cleared first, because the callback isn't called when entry is held back. An empty result
    // therefore means that nobody was let in, not that the units of the last call are still there.
    sent.clear();
    CheckOtherBossDungeonEnter(mode, [&](auto& units) { sent = units; });
    return sent;
  };
  auto used = [](int unit) {
    return Make<OtherBossScoreLogData>([&](auto& log) { log.logID = 1, log.unitType1 = unit; });
  };
  score.otherBossScoreData->useTicketTrialBoss1 = 1;
  score.logDatas = {used(1)};
  EXPECT_EQ(enter(), (std::vector{1, 2}));  // the protagonist fights every time
  // Unit 2 has already fought, so the callback waits and a question appears instead. Agreeing to
  // it opens the party popup for the same mode, where the unit can be exchanged.
  score.logDatas = {used(2)};
  EXPECT_TRUE(enter().empty());
  popups.Last<PBConfirm>().subjectConfirm();
  EXPECT_EQ(popups.Last<PBPartyInfo>().partyType, mode);
  // Tickets of the trial and the last boss count together: 1 + 2 reaches the maximum of 3, and a
  // notice takes the place of the question.
  score.otherBossScoreData->useTicketLastBoss = 2;
  EXPECT_TRUE(enter().empty());
  EXPECT_EQ(popups.notices, Strings{"77490 {0}"});
}

TEST_F(PlayerTest, PurchasesEndAtMoneyStockAndLimit) {
  Tables().ConstValue.Replace(List<Ref<ConstValueScript>>{});
  auto goods = my.shopData->dicShopInfo[1] = Make<ShopInfo>([](auto& info) {
    info.ShopUID = 1, info.buyInitType = BuyInitType(1), info.buyCount = 20,
    info.costType = ShopCostType::GameItem, info.costID = 4;
  });
  Tables().GoodsInGameCost.Replace(List<Ref<GoodsInGameCostScript>>{Make<GoodsInGameCostScript>(
      [](auto& row) { row.buyIngameCodeID = 4, row.costType = 5, row.costVal = 100; })});
  Hold(5, 1050);
  // The smallest bound wins. 1050 coins at 100 each pay for 10, although 20 are in stock and 50
  // were wanted.
  EXPECT_EQ(GetBuyableCountByShopInfo(*goods, 50), 10);
  EXPECT_EQ(GetBuyableCountByShopInfo(*goods, 3), 3);
  SetConst({{ConstDefType::PurchaseMaxCount, 5}});
  // A wish of -1 leaves the amount open, and then the constant decides. It doesn't cap a stated
  // wish: the last check gets far more than 5 while the constant is still set.
  EXPECT_EQ(GetBuyableCountByShopInfo(*goods, -1), 5);
  // 19 of the 20 are already bought, so the stock leaves 1.
  my.shopData->dicUserPurchaseInfo[1] = Make<UserPurchaseInfo>([](auto& info) { info.buyCount = 19; });
  EXPECT_EQ(GetBuyableCountByShopInfo(*goods, 50), 1);
  Hold(5, 3'000'000'000'000);
  // The money now pays for some 30 billion and the stock leaves 8'999'999'981. Both have to be
  // compared with the wish in 64 bits, and only the result may be narrowed to an int.
  goods->buyCount = 9'000'000'000;  // more than 32 bits hold
  EXPECT_EQ(GetBuyableCountByShopInfo(*goods, INT32_MAX), INT32_MAX);
}

TEST_F(PlayerTest, WantedStatsFillTheirLinesFromTheFirst) {
  std::vector<WantedStat> wanted;
  for (int i = 1; i <= 12; ++i) wanted.emplace_back(EStatType(i), i % 3 + 1);
  auto option = ChangeAutoForgeOptionData(ItemEquipType::Ring, wanted, 2);
  // An option has room for ten lines, so the eleventh and twelfth wishes are dropped and the rest
  // come back in their order.
  wanted.resize(10);
  EXPECT_EQ(ForgeOptionConvertData(*option), wanted);
  option->optionCount = 4;
  my.forgeAutoOption = {option};
  EXPECT_EQ(GetAutoForgeOptionCount(ItemEquipType::Ring), 4);
  // Stat 12 was among the dropped ones. A stat that isn't wanted is answered with NONE and 1.
  EXPECT_EQ(CheckAutoForgeOption(ItemEquipType::Ring, EStatType(12), 2), WantedStat(EStatType::NONE, 1));
}

TEST_F(PlayerTest, CitizensAreRegisteredOnce) {
  Tables().CitizenCollectionInfo.Replace(
      List<Ref<CitizenCollectionInfoScript>>{Make<CitizenCollectionInfoScript>([](auto& row) {
        // The second place stays unset on purpose: a set with a gap can still be completed.
        row.citizenCollectionID = 1, row.citizenCollectionCategory = Category(1), row.citizen1ItemType = 5,
        row.citizen1Awake = 2, row.citizen3ItemType = 6, row.citizen3Awake = 2;
      })});
  // Type 5 is above the required awakening and type 6 is one short, so a single citizen holds up
  // the set. Raising type 6 to 2 is enough, because the requirement is a minimum.
  Hold(5, 1, 3), Hold(6, 1, 1);
  EXPECT_FALSE(CheckForActiveCitizenCollection());
  my.Items[1]->awake = 2;
  EXPECT_TRUE(CheckForActiveCitizenCollection());
  EXPECT_FALSE(CheckForActiveCitizenCollection(Category(2)));
  // Once the set is registered it no longer counts as waiting, even though its citizens are still
  // held.
  my.agitData->agitCitizenCollection = {
      Make<AgitCitizenCollectionData>([](auto& data) { data.citizenCollectionID = 1; })};
  EXPECT_FALSE(CheckForActiveCitizenCollection());
}

TEST_F(PlayerTest, AVoiceMayCelebrateOverTheTurnOfTheYear) {
  Tables().UnitCelebrationVoiceList.Replace(
      List<Ref<UnitCelebrationVoiceListScript>>{Make<UnitCelebrationVoiceListScript>([](auto& row) {
        row.unitID = 1, row.celebrationVoiceID = 4, row.startMonth = 12, row.startDay = 25, row.endMonth = 1,
        row.endDay = 5;
      })});
  // The month has to be 12 or 1, and the day at least 25 or at most 5, each wrapping on its own.
  // So 12/3 passes, 12/20 fails by its day and 6/28 by its month.
  std::tuple<int, int, bool> days[] = {{12, 28, true},  {1, 3, true},  {12, 3, true}, {1, 28, true},
                                       {12, 20, false}, {6, 28, false}};  // month and day apart
  for (auto [month, day, celebrates] : days) {
    Clock::SetUtc(DateTime::Of(2025, month, day));
    EXPECT_EQ(bool(IsCelebrationVoiceMode(1).voice), celebrates) << month << "/" << day;
  }
  EXPECT_FALSE(IsCelebrationVoiceMode(1).bought);
}

TEST_F(PlayerTest, AwakeningIsPaidStepByStep) {
  SetRarities({{1, ItemRarity::Legend}});
  SetConst({{ConstDefType::UnitMaxAwaken2, 6}});
  auto rows = List<Ref<UnitAwakeInfoScript>>::Empty();
  for (int step = 0; step < 6; ++step)
    rows.push_back(
        Make<UnitAwakeInfoScript>([&](auto& row) { row.awaken = step, row.legendMaterialCount = 10; }));
  Tables().UnitAwakeInfo.Replace(rows);
  // At 10 per step, 25 pay for two steps and leave 5 over. From step 3 three more would be
  // possible, so the material sets the limit. At step 6 the maximum does, and nothing can be
  // bought.
  Hold(5'005'001, 25);
  EXPECT_EQ(GetAwake2MaterialVaildTotalCount(1, 3), 2);
  EXPECT_EQ(GetAwake2MaterialVaildTotalCount(1, 6), 0);
}

TEST_F(PlayerTest, ContentsOfTheScratchStoreOverruleOneAnother) {
  using enum ContentsType;
  auto& temp = Managers::LocalTempData();
  auto dots = [&](std::vector<ContentsType> contents) { return temp.CheckRedDot(contents); };
  EXPECT_FALSE(dots({}));
  EXPECT_FALSE(dots({OtherWorldBoss}));
  my.otherBossInfo->myDungeonDatas = {Make<OtherBossDungeonInfo>([](auto& boss) { boss.openAccountID = 7; })};
  EXPECT_TRUE(dots({OtherWorldBoss}));
  EXPECT_FALSE(dots({OtherWorldBoss, RegionFloor}));     // the regions decide alone
  EXPECT_FALSE(dots({OtherWorldBoss, OtherBossScore}));  // a later one without tickets takes it back
  // A content named here gets its dot even beside RegionFloor, which silenced the open boss above.
  temp.SetRedDotContentsList({GuildBoss});
  EXPECT_TRUE(dots({GuildBoss, RegionFloor}));
  // The boss is still open, but with this event in place it no longer gives the dot it gave above.
  my.serverEvents = {Make<TimeEvent>([](auto& event) {
    event.eventSubID = int(ServerEventType::OtherBoss), event.endTime = DateTime::Max();
  })};
  EXPECT_FALSE(dots({OtherWorldBoss}));
}

TEST_F(PlayerTest, FriendshipIsFullAtTheEndOfItsGrade) {
  SetRarities({{1, ItemRarity::Hero}});
  Tables().FriendshipGrade.Replace(List<Ref<FriendshipGradeScript>>{
      Make<FriendshipGradeScript>([](auto& row) { row.friendshipGrade = 1, row.friendshipLevel = 5; }),
      Make<FriendshipGradeScript>([](auto& row) { row.friendshipGrade = 2, row.friendshipLevel = 9; })});
  auto level = [](int number, std::int64_t points) {
    return Make<FriendshipLevelScript>([&](auto& row) {
      row.unitRarity = ItemRarity::Hero, row.friendshipLevel = number, row.friendshipPoint = points;
    });
  };
  // The first grade ends at level 5 with 100 points, the second at level 9 with 300.
  Tables().FriendshipLevel.Replace(List<Ref<FriendshipLevelScript>>{level(5, 100), level(9, 300)});
  auto unit = Make<UnitData>([](auto& data) { data.UnitID = 1, data.friendshipPoint = 50; });
  my.Units = {unit, Make<UnitData>([](auto& data) { data.UnitID = 2; })};
  EXPECT_EQ(GetUnitFriendshipPercent(1), 50);
  unit->friendshipPoint = 100;
  EXPECT_TRUE(IsFriendshipPointMax(1));
  unit->friendshipGrade = 2;
  // Progress is counted within the grade. The same 100 points that filled the first grade are the
  // starting point of the second, so (100 - 100) of (300 - 100) is 0 percent.
  EXPECT_EQ(GetUnitFriendshipPercent(1), 0);
  EXPECT_FALSE(IsFriendshipPointMax(1));
  EXPECT_FALSE(IsFriendshipPointMax(2));  // of a rarity without levels
}
