// The boss of the training floor: who he is, what he can do and who is with him, what his defeat brings, and
// the party that would fight him.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "model/lists.hpp"
#include "model/popups/hub.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/records.hpp"
#include "model/rules/rewards.hpp"
#include "scenes/battle/afk_training_rules.hpp"
#include "state/dungeons/idle_training.hpp"
#include "state/icons.hpp"
#include "state/story/lessons.hpp"
#include "state/tables/indexes.hpp"
#include "state/units/unit_catalogue.hpp"
#include "ui/party/party_view.hpp"
#include "ui/popup/examples.hpp"
#include "ui/widgets/reward_list.hpp"
#include "ui/widgets/skill_icon.hpp"
#include "ui/widgets/unit_profile.hpp"

// Presents the boss of the floor that the running training reports, together with his companions,
// the rewards and the player's party. Start takes the battle rules from the argument, finds the
// floor's row and fills the popup from it. There are two ways into the fight: the start button
// goes through Challenge, which checks the level, while the tutorial's event goes straight to
// Enter. Both end in the caller's bossEnter callback and then close the popup. During the tutorial
// the close and start buttons are hidden and the back button does nothing.
class PopupAFKBossInfo final : public PopupOf<PBAFKBossInfo> {
 public:
  Link<ZWTMPro> floorText{this, "floorText"}, bossNameText{this, "bossNameText"},
      levelLimitText{this, "levelLimitText"};
  Link<ResourceProfileUI> profileImage{this, "profileImage"};
  Link<Image> elementIcon{this, "elementIcon"}, regionTypeIcon{this, "regionTypeIcon"};
  Link<SkillIconUI> skillIcon1{this, "skillIcon1"}, skillIcon2{this, "skillIcon2"}, skillIcon3{this, "skillIcon3"},
      skillIcon4{this, "skillIcon4"};
  Link<ResourceRewardScrollView> gateMonsterScrollView{this, "gateMonsterScrollView"},
      rewardScrollView{this, "rewardScrollView"};
  Link<PartyInfoViewUI> infoUI{this, "infoUI"};
  Link<Button> startBtn{this, "startBtn"}, closeBtn{this, "closeBtn"};

  void PressBackButton() override { if (!arg->isTutorial) Close(); }

 private:
  using Items = List<Ref<ItemData>>;

  void Start() override {
    // Goes through PressBackButton so that the tutorial's ban on leaving is decided in one place.
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    closeBtn->node().SetActive(!arg->isTutorial);
    startBtn->node().SetActive(!arg->isTutorial);
    auto* rules = Rules();
    auto floor = rules ? DataManager::TryGetAFKTrainingInfo(rules->Floor()) : nullptr;
    // Without battle rules or a row for the floor, nothing below is filled or subscribed; closing
    // still works, as its handler is already set.
    if (!floor) return;
    auto& row = *floor->floorScript;
    floorText->SetText(row.floor);
    // An accountLevel of 0 means that the floor has no level limit, so the text is hidden.
    levelLimitText->node().SetActive(row.accountLevel > 0);
    levelLimitText->SetText(row.accountLevel);
    infoUI->Init(Defines::PartyType::AFKTraning);
    ShowBoss(*floor);
    rewardScrollView->SetItemList(ExtendedHelper::RewardsOf(row));
    startBtn->clicked.SubscribeFirst(3, this, [this] { Challenge(); });
    // The party can be changed while the popup is open, so it is drawn again once the server has
    // confirmed the new one.
    Managers::Server().Events().OnSetPartyAck.Subscribe(
        this, [this](auto&) { infoUI->Init(Defines::PartyType::AFKTraning, false); });
    // The tutorial's event matters only until FloorBoss is learnt; after that the start button is
    // the way in.
    if (ZKUserInfo::Learnt(ZKUserInfo::FloorBoss)) return;
    Managers::Get<PlayingTutorial>().OnDispatchTutorial.Subscribe(this, [this](const TutorialEvent& event) {
      if (event.tutorialEventType == TutorialEventType::AFKBossBattle) Enter();
    });
  }
  // Null both when no battle was passed and when it is of another kind, so callers test the result
  // before use.
  AFKTrainingBattleInfo* Rules() const { return dynamic_cast<AFKTrainingBattleInfo*>(arg->idle.get()); }

  void Challenge() {
    constexpr int LevelTooLow = 51268;
    // The level is judged at the press, not when the popup opens. Missing rules are answered like
    // a level that is too low.
    if (!Rules() || !Rules()->IsAbleToBossChallengeLevel()) return ShowPush(LevelTooLow, PushState::DOWN);
    Enter();
  }
  void Enter() {
    if (arg->bossEnter) arg->bossEnter();
    Close();
  }

  static void AddUnit(Items& units, int unitID, int level) {
    // A unit without a table row is left out of the list. The level travels in the item's enhance
    // field, since the item's count is fixed at 1.
    auto row = DataManager::GetUnitInfo(unitID);
    if (!row) return;
    auto item = ExtendedHelper::ItemOf(ExtendedHelper::GetUnitItemTypeNum(*row), 1);
    item->enhance = level;
    units.push_back(item);
  }

  void ShowBoss(const AFKTraningDungeonInfo& floor) {
    // The floor's list holds the boss and his companions alike; the first entry whose bossDisplay
    // is 1 is the one portrayed. Without such an entry, or without his unit row, the method ends
    // before the list of monsters is filled too.
    auto boss = Find(floor.bossMonster, &AFKBossMonsterInfoScript::bossDisplay, 1);
    auto unit = boss ? DataManager::GetUnitInfo(boss->MonsterID) : nullptr;
    if (!unit) return;
    profileImage->Init(boss->MonsterID);
    // The calls are the same for all four icons, so which skill an icon shows is not decided here.
    for (auto* icon : {&skillIcon1, &skillIcon2, &skillIcon3, &skillIcon4})
      (*icon)->Init(boss->MonsterID, {}, boss->skillLevel);
    bossNameText->SetStringID(unit->nameID);
    Run(Icons::LoadClassTypeIconAsync(elementIcon, unit->classType, "a"));
    Run(Icons::LoadRegionTypeAsync(regionTypeIcon, unit->regionType, "a"));
    Items monsters;
    for (auto& monster : floor.bossMonster) AddUnit(monsters, monster->MonsterID, monster->MonsterLevel);
    gateMonsterScrollView->SetItemList(monsters);
  }
};

// The example borrows the battle of the current scene; outside such a scene idle is not set here.
static const RegisteredPopup<PopupAFKBossInfo> registered(
    "PopupAFKBossInfo", {.example = Examples::Of<PBAFKBossInfo>([](auto& arg) {
                           if (auto scene = CurrentScene<IGameData>()) arg.idle = scene->BattleInfo.get();
                         })});
