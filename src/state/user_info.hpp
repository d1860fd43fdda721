#pragma once
// What the client knows of the signed-in player between two answers of the server.
//
// ZKUserInfo::my holds it all: `ZKUserInfo::my.Items`, `ZKUserInfo::my.guildData->IsGuildMaster()`,
// `ZKUserInfo::my.OnChangeUnit.Subscribe(this, ...)`. Screens read it and never write it; sign-in
// fills it, the change set of nearly every answer patches it. The questions that screens ask are
// operations of the namespace, one header per concern. A test starts with `ZKUserInfo::my = {};`.
#include <set>

#include "client.hpp"

// Holders of one mode's state; each has its own header.
struct UserRankerWar;                   // state/arena/ranker_war.hpp
struct BossRaidInfo;                    // state/bosses/boss_raid.hpp
struct BossScoreDungeonInfo;            // state/bosses/boss_score.hpp
struct DataWorldInfo;                   // state/bosses/data_world.hpp
struct EventScoreDungeonInfo;           // state/bosses/event_score.hpp
struct OtherBossInfo;                   // state/bosses/other_boss.hpp
struct OtherBossScoreDungeonInfo;       // state/bosses/other_boss_score.hpp
struct WorldBossDungeonInfo;            // state/bosses/world_boss.hpp
struct GodInventoryInfo;                // state/gods/god_inventory.hpp
struct UserGuildData;                   // state/guild/guild.hpp
struct AfkData;                         // state/dungeons/idle_training.hpp
struct FriendData;                      // state/social/friends.hpp
struct TopRankings;                     // state/arena/rankings.hpp
struct UserAgitData;                    // state/house/agit.hpp
struct ShopData;                        // state/shop/shop.hpp
struct MemberRevolutionRoadClientData;  // state/units/revolution_road.hpp
struct UserRevolutionRoadClientData;    // state/units/revolution_road.hpp
struct CharacterFilter2;                // state/units/unit_filter.hpp

struct PlayerState {
  template <class T>
  using Records = List<Ref<T>>;
  struct NewList {  // starts as an empty list rather than as none
    template <class T>
    operator List<T>() const {
      return List<T>::Empty();
    }
  };

  PlayerState();  // with new holders

  // Connection and clock
  std::int64_t userUID = 0;
  int selectServerGroup = -1;
  std::string gameserverHost;
  int gameserverPort = 0;
  std::int64_t syncTicks = 0;  // the server's clock minus the device's
  std::int64_t chatUid = 0;

  // The account
  Ref<AccountInfo> accountInfo;
  Ref<GameProgressInfo> gameProgressInfo;
  Ref<GameRewardProgressInfo> gameRewardProgressInfo;
  Ref<PartyFormationInfo> FormationInfo;
  Ref<::AttendanceData> AttendanceData;
  Ref<::BaseAttendanceData> BaseAttendanceData;
  Ref<PointData> pointData;
  Ref<SubProfileSet> subProfileSet;
  Ref<ArtifactEnhanceData> artifactEnhanceData;
  Ref<WeeklyContentsBuffInfo> weeklyContentsBuffInfo;
  Ref<LimitedRandomShopInfo> limitedRandomShopInfo;
  Ref<RicePotPlayData> ricePotPlayData;
  Ref<ArenaPlayRankData> arenaPlayRankData;
  Ref<ArenaSeasonRewardData> arenaSeasonRewardData;
  int UpgradeTierScore = 0;
  int createdChannelDaySeasonCount = 0;  // the day on which the player's channel was created
  int locaTutorialCompleteIndex = -1;    // tutorials up to this one count as cleared

  // Collections that are merged by key
  Records<UnitData> Units;
  Records<ItemData> Items;
  Records<Party> Partys;
  Records<PostData> Posts;
  Records<ItemEquipInfo> itemEquipInfo = NewList();  // which unit wears which item
  Records<SkillData> SkillDatas;
  Records<ZubEquipSkill> ZubEquipSkills;
  Records<CollectionData> CollectionDatas;
  Records<MemberRevolutionRoadCollectionData> MemberRevolutionRoadCollectionDatas;
  Records<GodWaterData> godWaterData = NewList();
  Records<AccountStatData> accountStatData = NewList();
  Records<AccountUnitStatData> accountUnitStatData = NewList();
  Records<EquipmentForgeData> forgeData = NewList();
  Records<EquipmentUnitStat> equipmentUnitStats = NewList();
  Records<ArtifactData> artifactData = NewList();
  Records<UserTimeEvent> userTimeEventList = NewList();
  Records<EventAttendanceData> eventAttendanceDatas;
  Records<SeasonPassData> seasonPassDataList = NewList();
  Records<EventDungeonData> eventDungeonDatas = NewList();
  Records<EventWaveDungeonData> eventWaveDungeonData = NewList();
  Records<RegionTypeDungeonData> regionTypeDungeonDatas = NewList();
  Records<EventQuizPuzzle> eventQuizPuzzles = NewList();
  Records<EventBingoData> eventBingoDatas = NewList();
  Records<EventMarbleData> eventMarbleDatas = NewList();
  Records<EventVendingMachinePlayData> eventVendingMachineDatas;
  Records<EventClawMachinePlayData> eventClawMachines = NewList();
  Records<CombackUserData> listComebackUserData = NewList();
  Records<EquipPresetData> equipPresetData;
  Records<PetJewelData> petJewelData;
  Records<PetEquipJewelData> petEquipJewelData;
  Records<EventCookiePresentData> cookiePresentData;
  Records<EventAutoAttendanceMissionData> eventAutoAttendanceMissionDataList = NewList();
  Records<MissionPackageData> missionPackageDatas = NewList();
  Records<EquipCellingEnhanceFailCount> equipCellingEnhanceFailCountList = NewList();
  Records<ChoiceGachaData> choiceGachaData = NewList();
  Records<MultiSelectGachaData> multiSelectGachaData;
  Records<PartyWaitUnitData> partyWaitUnitDatas = NewList();
  Records<SeasonData> seasonData = NewList();
  std::map<std::int64_t, Ref<StoryCaptureReward>> storyCaptureReward;  // by captureID
  std::set<std::int64_t> chatBlockAccountIDs;

  // Lists that are replaced as a whole
  Records<FriendAccountData> friendList = NewList();
  Records<FriendAccountData> findFriendList = NewList();
  Records<FriendAccountData> recommandFriendList = NewList();
  DateTime recommandFriendData;  // when those came, UTC
  Records<AccountSimpleData> channelData = NewList();  // the player's accounts, one per channel
  List<Defines::ContentsType> redDotContentsList = NewList();  // where a reward waits
  Records<BookmarkData> bookMarkData = NewList();
  Records<ClientOptionData> OptionDatas = NewList();
  Records<FriendshipTotalPointReward> friendshipTotalPointRewards = NewList();
  Records<PopupBanner> popupBannerDatas = NewList();
  Records<ConstellationData> constellationDatas = NewList();
  Records<UserEventStampData> eventStampDatas = NewList();
  Records<UserSummerEventCommuntyData> summerEventCommuntyDatas = NewList();
  Records<SummerEventDungeon> summerEventDungeonInfoList = NewList();
  Records<TimeEvent> serverEvents = NewList();
  Records<RegionPartyBuff> regionPartyBuffList = NewList();
  Records<RicePotHardImmediatelyData> ricepotImmediatelyDataList = NewList();
  Records<ServerGroupInfo> serverGroupInfo = NewList();
  Records<ForgeOption> forgeAutoOption = NewList();
  Records<SeasonalEventData> seasonalEventDatas = NewList();
  Records<ChoiceAncientData> choiceAncientDatas = NewList();
  Records<NewbieMatchingGameData> newbieMatchingGameDatas = NewList();
  Records<UserBuyUnitCelebrationVoice> unitCelebrationVoices = NewList();
  Records<CheckTutorialData> popupTutorialClearList = NewList();
  Records<UserFullData> arenaTopTire = NewList();
  Records<FloorOfChallengeData> challengeDataList = NewList();
  Records<StoryHardChapterPlayData> storyHardPlayDatas;
  Records<::AdvertisingData> AdvertisingData;
  Records<ChoiceAwakenEventData> awakenEventData;
  Records<ItemData> membershipDPRewardData;
  Records<CustomChatMessageAccountInfo> worldCustomChatList =
      NewList();  // oldest first, like the other three
  Records<CustomChatMessageAccountInfo> systenCustomChatList = NewList();
  Records<CustomChatMessageAccountInfo> partyCustomChatList = NewList();
  Records<CustomChatMessageAccountInfo> guildCustomChatList = NewList();

  // Holders
  Ref<FriendData> friendsData;
  Ref<UserAgitData> agitData;
  Ref<UserRankerWar> rankWarData;
  Ref<UserGuildData> guildData;
  Ref<UserRevolutionRoadClientData> revolutionRoadData;
  Ref<MemberRevolutionRoadClientData> memberRevolutionRoadData;
  Ref<BossRaidInfo> bossRaidInfo;
  Ref<BossScoreDungeonInfo> bossScoreDungeonInfo;
  Ref<EventScoreDungeonInfo> eventScoreDungeonInfo;
  Ref<GodInventoryInfo> godInventoryInfo;
  Ref<TopRankings> rankingData;
  Ref<AfkData> traningData;
  Ref<ShopData> shopData;
  Ref<WorldBossDungeonInfo> worldBossDungeonInfo;
  Ref<OtherBossInfo> otherBossInfo;
  Ref<OtherBossScoreDungeonInfo> otherBossScoreInfo;
  Ref<DataWorldInfo> dataWorldInfo;
  Ref<CharacterFilter2> characterFilter;

  // What screens set
  Records<MetamorphosisData> metamorphosisDataList = NewList();
  Define::AgitExpeditionFilterType agitExpeditionFilterType = Define::AgitExpeditionFilterType::None;
  bool isCheckSurpriseShopOpen = false;
  bool FirstMain = false;               // the training field has greeted the player
  bool userEnterToRevolution = false;   // he has seen the revolution road since the program began

  // What the last answers changed
  std::vector<int> newUnitList;         // units that came, until the shop has looked for an offer
  std::vector<int> beforeUnitIDs;       // who stood in the party that was saved last, slot by slot

  // Changes. They fire in the middle of a change: the store is then as its comment says.
  Event<> OnChangeResult;         // a change set was applied, the player is signed in again, or a day brings new goods
  Event<> OnChangeResource;       // items changed
  Event<int> OnChangeUnit;        // a unit's id, -1 for any or all
  Event<> OnChangeUserTimeEvent;  // time events are about to change
  Event<int> OnChangePetJewel;    // a pet's id
  Event<> OnCheckLevelPackage;
  Event<int, int> OnUserLevelUp;  // the level before and after
  Event<int> OnPostNew;           // how many posts are new
  Event<int> OnCheckNewEvent;     // always 0
  Event<> OnAddSeasonPassPoint;
};

namespace ZKUserInfo {

extern PlayerState my;

// Forgets the account on the way back to the sign-in scene. Subscribers stay; what only a later
// answer brings (the rice pot, the limited shop, the arena) keeps its values until then.
void Clear();

void SetGameServerInfo(std::string host, int port);
std::int64_t GetAccountID();  // 1 while nobody is signed in

// Names under which screens remember what they did today or this week.
inline constexpr const char* ATTENDANCE_TODAY_KEY = "attendance_today_key";
inline constexpr const char* AGITEXPEDITIONREFRESH_TODAY_KEY = "agitExpeditionRefresh_today_key";
inline constexpr const char* AGITEXPEDITIONREFRESH_WEEK_KEY = "agitExpeditionRefresh_week_key";
inline constexpr const char* CRAFT_WEEK_KEY = "craft_week_key";
inline constexpr const char* SHOP_TODAY_KEY = "shop_today_key";
inline constexpr const char* DATAWORLD_SEASON_COUNT_KEY = "datawrold_seasonCount_key";
inline constexpr const char* SCENARIOSKIP_TODAY_KEY = "scenario_skip_today_key";
inline constexpr const char* YSOLA_TODAY_KEY = "ysola_today_key";
inline constexpr const char* GODINVENTORY_ENHANCE_TODAY_KEY = "godInventory_enhance_today_key";
inline constexpr const char* LEVELPACKAGE_SHOPUID_KEY = "levelpackage_shopuid_key";
inline constexpr const char* MEMBER_REVOLUTION_UNIT_KEY = "member_revolution_unit_key";

}  // namespace ZKUserInfo
