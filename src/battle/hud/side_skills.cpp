// What the whole side uses: the leader's friendship skills, and the points for a change of shape.
#include "battle/hud/sides.hpp"
#include "core/game_server_events.hpp"
#include "model/popups/units.hpp"
#include "state/icons.hpp"
#include "state/story/lessons.hpp"
#include "ui/text/zw_tmpro.hpp"

// The button of one friendship skill. A tap orders it; a press that is held lets the leader use it by himself, or no
// longer.
class IngameLeaderFriendShipSkillUI final : public Component, public PressHandler, public ClickHandler {
 public:
  // SideOf takes -1 for the player's own side. The skill's place picks the skill, its automatic
  // use and the order alike, so all three have to be numbered in the same way.
  Setting<int> playerIndex{this, "playerIndex", -1}, skillType{this, "skillType"};  // the skill's place, from 0
  Link<Node> timerParent{this, "timerParent"}, autoObj{this, "autoObj"};
  Link<Label> timerText{this, "timerText"};
  Link<Image> skillIcon{this, "skillIcon"};
  Link<Node> impassableObj{this, "impassableObj", Optional}, reserveObj{this, "reserveObj", Optional};

 private:
  void Start() override {
    // Hidden until there is a skill to show. Follow is what shows the button again, so it must go
    // on running while the node is inactive.
    node().SetActive(false);
    auto scene = CurrentScene<IGameData>();
    if (scene)
      scene->OnLoadingComplete.Subscribe(
          this, [=, this](bool) { EachFrame(this, [=, this] { Follow(SideOf(*scene, playerIndex)); }); });
  }
  void OnDisable() override { pressed_ = changed_ = false; }   // no finger lets go of a hidden button

  // Empty when the unit has no skill at this place; Follow then hides the button, and reads the id
  // only after that check.
  const std::optional<FriendShipActiveSkillSO>& Skill(const UnitLogic& unit) const {
    return unit.skills.friendship.at(std::size_t(skillType.value)).so;
  }
  // Relies on the orders following each other in the enumeration: place 1 gives the value right
  // after FRIENDSHIP_ACTIVE_1.
  ESKILL_RESERVE_TYPE Order() const {
    return ESKILL_RESERVE_TYPE(int(ESKILL_RESERVE_TYPE::FRIENDSHIP_ACTIVE_1) + skillType);
  }

  // Asks for the leader anew each time, so the button passes to another one as soon as the side
  // has him. The click uses the leader stored here.
  void Follow(DungeonPlayerInfo* side) {
    leader_ = side ? side->GetLeader() : nullptr;
    bool usable = leader_ && !leader_->IsDie() && Skill(*leader_);
    node().SetActive(usable);
    if (!usable) return;
    ShowIcon(Skill(*leader_)->id);
    autoObj->SetActive(side->autoData.isAutoFriendShipActiveSkill.at(std::size_t(skillType.value)));
    float left = leader_->skills.RemainFriendshipActiveSkillCoolTime(skillType);
    timerParent->SetActive(left > 0);
    // Rounded up, so 2.1 seconds read as 3, and the number never shows 0 while the skill still
    // cools down.
    if (left > 0) timerText->text = std::to_string(int(std::ceil(left)));
    if (impassableObj) impassableObj->SetActive(leader_->skills.CheckUsingMetamorphosisSkill());
    if (reserveObj) reserveObj->SetActive(leader_->skills.skillReserv == Order());
    Hold(*side);
  }
  void ShowIcon(int skill) {
    auto row = Tables().FriendshipUnit.Find(&FriendshipUnitScript::friendShipSkillID, skill);
    // Loads the picture only when the skill differs from the one shown last; otherwise each frame
    // would start another load. A skill without a row leaves shown_ alone.
    if (row && std::exchange(shown_, skill) != skill)
      Run(Icons::GetBattleSkillIconImage(skillIcon, row->friendshipUnit, Defines::SkillType::FriendShip, "_a"));
  }

  // Counts the time of a press and switches the automatic use once, in the frame that passes the
  // limit. With frames of 0.2 seconds that is the third, at 0.6. After that held_ stays above the
  // limit, so nothing more happens until OnPointerDown sets it back to 0.
  void Hold(DungeonPlayerInfo& side) {
    constexpr float HoldSeconds = 0.5f;
    if (!pressed_ || held_ > HoldSeconds) return;
    held_ += Clock::Delta();
    if (held_ <= HoldSeconds) return;
    auto& byItself = side.autoData.isAutoFriendShipActiveSkill.at(std::size_t(skillType.value));
    byItself = !byItself;
    // Tells OnPointerUp to drop the click; without it the release would also order the skill.
    changed_ = true;
  }
  void OnPointerDown(PointerEvent&) override { pressed_ = true, held_ = 0; }
  void OnPointerUp(PointerEvent& event) override {
    if (std::exchange(changed_, false)) event.willClick = false;  // the hold was the order
    pressed_ = false;
  }
  void OnPointerClick(PointerEvent&) override {
    if (leader_) leader_->owner->UseFriendShipActiveSkill(*leader_, Order());
  }

  UnitRef leader_;
  int shown_ = -1;
  float held_ = 0;
  bool pressed_ = false, changed_ = false;
};

// Shows the points of the side on a strip that grows with the party, and offers the window for
// changes of shape. Once loading is complete it looks up the player's side again each active frame
// and hands its points to UpdateUI. A side once found is kept if a later look finds none.
class IngameSpacialSpGaugeUI final : public Component {
 public:
  Link<RectTransform> spBack{this, "spBack"}, gaugeImage{this, "gaugeImage"};
  Link<ZWTMPro> spCountText{this, "spCountText"};
  Link<Button> trSetBtn{this, "trSetBtn", Optional};         // who may change his shape
  // The strip is as wide as all members together, less a fixed part.
  Setting<float> widthSize{this, "widthSize", 103}, infoWidthSize{this, "infoWidthSize", 80};
  Setting<int> maxSp{this, "maxSp", 30};

 private:
  // The width given by the layout must be taken before UpdateUI first overwrites it.
  void Awake() override { usual_ = spBack->Width(); }
  void Start() override {
    constexpr int EndOfPrologue = 100;
    // Read once, so progress made later doesn't bring up the button of this display.
    learnt_ = ZKUserInfo::Passed(EndOfPrologue);
    spBack->node().SetActive(false);
    if (trSetBtn) {
      trSetBtn->node().SetActive(false);
      trSetBtn->clicked.Subscribe(this, [this] {
        auto party = New<PBMetamorphosisDataInfo>();
        party->partyType = side_->playerData.partyType;
        Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupMetamorphosisInfo, party);
      });
    }
    auto scene = CurrentScene<IGameData>();
    if (scene) scene->OnLoadingComplete.Subscribe(this, [=, this](bool) {
      EachActiveFrame(this, [=, this] {
        if (auto* side = SideOf(*scene, -1)) side_ = side;
        spBack->node().SetActive(bool(side_));
        if (side_) UpdateUI(side_->autoData.sp);
      });
    });
  }
  void UpdateUI(int sp) {
    auto members = side_->playerData.partyData.size();
    // By the default settings four members give 103 * 4 - 80 = 332. A single member gets a quarter
    // of the layout's width, and an empty party a strip of width 0.
    float width = members < 2 ? usual_ * 0.25f * float(members) : widthSize * float(members) - infoWidthSize;
    spBack->SetWidth(width);
    if (trSetBtn) trSetBtn->node().SetActive(learnt_ && members > 1);
    // The share is a whole percentage, rounded down: 10 points of 30 give 33, hence 0.33 of the
    // strip. A maximum of 0 counts as empty, which avoids the division.
    gaugeImage->SetWidth(width * float(maxSp > 0 ? sp * 100 / maxSp : 0) * 0.01f);
    spCountText->SetText(sp);
  }
  Handle<DungeonPlayerInfo> side_;
  float usual_ = 0;
  bool learnt_ = false;
};

// The leader's level, his hit points, and the side's points against what his ultimate skill costs.
class IngameLeaderUI final : public Component {
 public:
  Link<RectTransform> hpProgress{this, "hpProgress"}, manaProgress{this, "manaProgress"};
  Link<ZWTMPro> levelText{this, "levelText"};

 private:
  // The full width is taken here, before Update shrinks the bar, since later widths are shares of
  // it. The leader is looked up once, when loading is complete; until then Update does nothing.
  void Start() override {
    size_ = hpProgress->Width();
    auto scene = CurrentScene<IGameData>();
    if (scene) scene->OnLoadingComplete.Subscribe(this, [=, this](bool) {
      auto* side = SideOf(*scene, -1);
      leader_ = side ? side->GetLeader() : nullptr;
    });
  }
  void Update() override {
    if (!leader_) return;
    // The text is set only when the level changes. The -1 at the start makes the first real level
    // count as a change.
    if (int level = leader_->GetLevel(); std::exchange(level_, level) != level) levelText->SetText(level);
    hpProgress->SetWidth(size_ * leader_->GetHpRatio());
    manaProgress->SetWidth(size_ * leader_->skills.GetSpRatio());
  }
  UnitRef leader_;
  int level_ = -1;                           // he may rise during the fight
  float size_ = 0;
};

static const Registered<IngameLeaderFriendShipSkillUI> friendship("IngameLeaderFriendShipSkillUI");
static const Registered<IngameSpacialSpGaugeUI> gauge("IngameSpacialSpGaugeUI");
static const Registered<IngameLeaderUI> leader("IngameLeaderUI");
