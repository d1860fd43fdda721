/*
 * Runs a party's token on the commander map: its looks, its walking, its buffs and its death, and
 * the battle side that is built for it when first asked for. Awake connects it to the scene, then
 * Init or InitPlayerUnit gives it a team. Dungeon states start and stop its walk, and contacts are
 * passed on to zones or to the challenge. FrameMove is called from outside and handles death and
 * buffs, while Update only draws the way and the health bars. Health is read from dungeonPlayer,
 * so a token without one counts as full and alive.
 */
#include "battle/map/commander.hpp"

#include "battle/map/challenge_map.hpp"
#include "battle/map/test_ai.hpp"
#include "battle/mode_faces.hpp"
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/sound_manager.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/icons.hpp"
#include "state/party/parties.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/user_info.hpp"

namespace {

// MoveMarker takes a nearer point as an order to stay, and ShowWay hides the marks at this
// distance.
constexpr float Reach = 1;                   // nearer than this it is there
constexpr float SnapDistance = 5, LineWidth = 10, LinePixelsPerUnit = 50;
// A full bar takes 2 seconds to run empty.
constexpr float BarSpeed = 0.5f;             // of the whole bar a second

// These accept missing links, so a token need not have every part.
void Show(const Link<Node>& part, bool shown) { if (part) part->SetActive(shown); }
void Show(const Link<Image>& part, bool shown) { if (part) part->node().SetActive(shown); }
void Show(const Links<Node>& parts, bool shown) { for (auto& part : parts) if (part) part->SetActive(shown); }

template <class Buff>
void Age(std::vector<Buff>& buffs, float delta) {
  for (auto& buff : buffs) buff.FrameMove(delta);
  std::erase_if(buffs, [](auto& buff) { return buff.IsEnd(); });
}

}  // namespace

// A limited buff fades evenly: 30 for 10 seconds is worth 30 * (1 - 4 / 10) = 18 after 4 seconds.
// Age removes it once the timer reaches buffTime, before the value could turn negative.
float CommanderBuffInfo::GetValue() const {
  float value = float(buffValue);
  return buffTime == Unlimited ? value : value * (1 - timer / buffTime);
}

static const Registered<UnitCommander> registered("UnitCommander");

// Made with the map ---------------------------------------------------------------------------------

void UnitCommander::Awake() {
  navMesh = &node().GetOrAdd<NavAgent>();
  navMesh->baseOffset = UnitPlace::baseOffset;
  navMesh->stoppingDistance = 0.1f;
  navMesh->speed = speed.value;
  navMesh->Warp(node().WorldPosition());
  challenge_ = CurrentScene<IChallenge>();
  scene_ = CurrentScene<IGameData>();
  Show(selectIcon, false);

  auto& body = node().GetOrAdd<Collider>();
  body.body = true;
  body.entered.Subscribe(this, [this](Collider& other) { OnContact(other, true); });
  body.left.Subscribe(this, [this](Collider& other) { OnContact(other, false); });
  if (challenge_)
    challenge_->SelectParty.Watch(
        this, [this](auto& selected) { Show(selectIcon, selected.get() == this && teamIndex == PlayerTeam); });
  if (scene_) scene_->DungeonState().OnStateObservable().Watch(this, [this](EDUNGEON_STATE state) { OnState(state); });
  if (Managers::Has<GameConnection>())
    Managers::Server().Events().OnSetPartyAck.Subscribe(this, [this](auto&) {
      // The player may have changed the party, so its slots are read again. Monsters do not depend
      // on it.
      if (teamIndex == PlayerTeam) ShowParty();
    });
}

void UnitCommander::Init(const std::vector<PlayerData>& monsters, const AIData* ai) {
  node().name = "C_Monster";
  teamIndex = MonsterTeam;
  // GetOrAddPlayer compares this with the user's own account to tell monsters from the player's
  // side.
  accountID = -1;
  partyType = Defines::PartyType::UNKNOWN;
  listMonster = monsters;
  if (ai) node().GetOrAdd<TestAI>().Init(*ai, teamIndex);
  ShowTeam();
  Show(emptyParty, monsters.empty());
  if (!monsters.empty()) ShowFace(monsters[0].unitID);
}
void UnitCommander::InitPlayerUnit(Defines::PartyType party) {
  node().name = "C_Unit";
  teamIndex = PlayerTeam;
  accountID = ZKUserInfo::GetAccountID();
  partyType = party;
  // ShowTeam comes first, because it switches on all ally parts and ShowParty then hides those
  // that an empty party must not show.
  ShowTeam();
  ShowParty();
}
void UnitCommander::ShowTeam() {
  bool ally = teamIndex == PlayerTeam;
  Show(selectIcon, false);
  Show(navigationPos, true);
  Show(allyParts, ally);
  Show(hpAllyProgress, ally);
  Show(enemyParts, !ally);
  Show(hpEnemyProgress, !ally);
}
void UnitCommander::ShowParty() {
  auto party = ZKUserInfo::GetPartyInfo(partyType);
  partyUnitList = party ? ExtendedHelper::GetPartyUnitList(*party) : std::vector<ExtendedHelper::PartySlot>();
  bool filled = !partyUnitList.empty();
  Show(emptyParty, !filled);
  Show(navigationPos, filled);
  Show(profileImage, filled);
  Show(hpAllyProgress, filled);
  Show(elementIcon, filled);
  Show(allyNavigation, filled);
  if (filled) ShowFace(partyUnitList[0].unitID);
}
void UnitCommander::ShowFace(std::int32_t unitID) {
  if (profileImage)
    Run(Icons::LoadResourceIconAsync(profileImage, ExtendedHelper::GetItemTypeNum(Defines::ItemType::Unit, unitID),
                                     Icons::Scale::Medium));
  auto unit = DataManager::GetUnitInfo(unitID);
  if (auto* icon = elementIcon ? elementIcon->Get<Image>() : nullptr; icon && unit)
    Run(Icons::LoadClassTypeIconAsync(icon, unit->classType, "a"));
}

// Its way -------------------------------------------------------------------------------------------

void UnitCommander::SetNavMeshPosition(Vec3 position) { navMesh->Warp(position); }

// Where the way to a point ends; false when there is none.
bool UnitCommander::MoveMarker(Vec3 hitPoint) {
  Vec3 here = node().WorldPosition();
  // A point closer than Reach becomes the token's own place. The goal must also have ground within
  // SnapDistance, or there is no way and the marker stays where it was.
  auto goal = NearestGround((hitPoint - here).Length() < Reach ? here : hitPoint, SnapDistance);
  NavPath path;
  if (!navigationPos || !goal || !FindPath(here, *goal, path) || path.corners.empty()) return false;
  navigationPos->SetWorldPosition(path.corners.back());
  return true;
}
void UnitCommander::Move(Vec3 hitPoint) {
  if (!MoveMarker(hitPoint)) return;
  Vec3 goal = navigationPos->WorldPosition();
  navMesh->SetDestination(goal);
  // While parties are managed the agent's speed is set to 0, so the goal is kept as well, and
  // OnState sends the party there when walking begins.
  if (scene_ && scene_->DungeonState().GetDungeonState() == EDUNGEON_STATE::MANAGE) reservePosition_ = goal;
}
void UnitCommander::Drag(Vec3 hitPoint) {
  // Without this flag ShowWay would put the marker back on the agent's destination in the next
  // frame.
  isDrag_ = true;
  MoveMarker(hitPoint);
}

void UnitCommander::ShowWay() {
  if (!navigationPos || navMesh->stopped) return;
  if (!isDrag_) navigationPos->SetWorldPosition(navMesh->Destination());
  Vec3 from = node().WorldPosition(), to = navigationPos->WorldPosition(), way = to - from;
  bool far = way.Length() >= Reach;
  Show(navigationPos, far);
  Show(navigationLine, far);
  if (!far || !navigationLine) return;
  Vec3 turned = navigationLine->rotation.Euler();
  // The map lies in x and z but the line turns about its own z, so the angle comes from those two:
  // a way of (3, 0, 3) gives 45 degrees. The line is centred halfway, and 4 units of way make it
  // 200 wide.
  turned.z = std::atan2(way.z, way.x) * 180 / Pi;
  navigationLine->rotation = Quat::Euler(turned);
  navigationLine->SetWorldPosition((from + to) * 0.5f);
  if (auto* line = navigationLine->rect()) line->SetWidth(std::max(LineWidth, way.Length() * LinePixelsPerUnit));
}
void UnitCommander::Update() {
  ShowWay();
  for (auto* bar : {hpAllyProgress.get(), hpEnemyProgress.get()}) {
    if (!bar) continue;
    // The step is limited in both directions, and a smaller remainder is closed exactly. In a
    // frame of 0.02 seconds a bar moves by 0.01 at most.
    float step = Clock::Delta() * BarSpeed, missing = GetHpProgress() - bar->fillAmount;
    bar->fillAmount = bar->fillAmount + std::clamp(missing, -step, step);
  }
}

// Everybody walks while the parties are led, and stands while they are managed.
void UnitCommander::OnState(EDUNGEON_STATE state) {
  auto* ai = node().Get<TestAI>();
  if (ai) ai->DungeonState = state;
  if (state == EDUNGEON_STATE::COMMANDER) {
    if (teamIndex == PlayerTeam && challenge_) {
      auto scouts = std::ranges::count_if(partyUnitList, [](auto& slot) {
        auto row = DataManager::GetUnitInfo(slot.unitID);
        return row && row->classType == EUNIT_CLASS_TYPE::SCOUT;
      });
      speed = speed + challenge_->GetWorldBuffValue(Define::ECHALLENGE_WORLD_BUFF::THE_FASTER) * float(scouts);
    }
    if (ai) ai->Play();
    // This lifts the 0 set by MANAGE. Buffs are not counted here; the next UpdateBuff brings them
    // back in.
    navMesh->speed = speed.value;
    // The exchange empties the reserve, so an old goal is not used again at the next change of
    // state.
    if (!IsNowhere(reservePosition_)) navMesh->SetDestination(std::exchange(reservePosition_, Nowhere));
  } else if (state == EDUNGEON_STATE::MANAGE) {
    navMesh->speed = 0;
    if (ai) ai->Stop();
  }
}
void UnitCommander::OnContact(Collider& other, bool enters) {
  if (auto* place = other.node().Get<CommanderZone>()) {
    if (enters) place->AddInteraction(*this);
    else place->RemoveInteraction(*this);
  }
  auto* party = other.node().Get<UnitCommander>();
  // Only entering starts a fight, and only between different teams; zones are told of leaving,
  // too.
  if (enters && party && party->teamIndex != teamIndex && challenge_) challenge_->Collision(*this, *party);
}

// Its buffs and its side ----------------------------------------------------------------------------

void UnitCommander::AddCommanderBuff(Define::ECOMMANDER_BUFF type, std::int32_t value, float seconds) {
  buffInfo_.push_back({type, value, seconds});
  // The speed changes at once instead of at the next FrameMove. Battle buffs do not touch it and
  // need no such call.
  UpdateBuff();
}
void UnitCommander::AddBattleBuff(EBUFF_TYPE type, float value, float seconds) {
  battleBuffInfo_.push_back({type, value, seconds});
}
// They slow it down by so many per cent, and those below 0 hasten it; their two kinds are one number.
void UnitCommander::UpdateBuff() {
  float slower = 0;
  for (auto& buff : buffInfo_) slower += buff.GetValue();
  // At speed 15, buffs of 30 and -10 make 20 per cent, so the agent walks at 12. A sum above 100
  // stops it, as the speed must not fall below 0.
  navMesh->speed = speed * std::max(0.f, 1 - slower * 0.01f);
}

void UnitCommander::FrameMove(float delta) {
  if (isDie) return;
  // Only a token with a battle side can fall. Setting isDie first, together with the check above,
  // makes the death scene play once.
  if (IsDiePlayer()) {
    isDie = true;
    node().SetActive(false);
    if (scene_ && scene_->BattleInfo) scene_->BattleInfo->PlayEvent(dieSequence);
  }
  // Ageing comes before UpdateBuff, so ended buffs are gone and fading ones have their new value.
  Age(buffInfo_, delta);
  Age(battleBuffInfo_, delta);
  UpdateBuff();
}

Task<DungeonPlayerInfo*> UnitCommander::GetOrAddPlayer() {
  // The token may be destroyed during either wait, so after each one it is checked through this
  // handle before members are used. A second caller waits for the first instead of building
  // another side.
  Handle<UnitCommander> self = this;
  if (isBuilding_) co_await Until([=] { return !self || !self->isBuilding_; });
  if (!self) co_return nullptr;
  if (dungeonPlayer) co_return dungeonPlayer.get();
  isBuilding_ = true;
  // The destructor clears the flag on every way out, an exception included; otherwise later
  // callers would wait for as long as the token lives.
  struct Building {
    Handle<UnitCommander> token;
    ~Building() { if (token) token->isBuilding_ = false; }
  } building{self};
  SideRef side = &node().scene()->AddRoot("Player_" + node().name).Add<DungeonPlayerInfo>();
  side->playerData.accountID = accountID;
  side->playerData.playerIndex = teamIndex;
  side->isLocaPlayer = accountID == ZKUserInfo::GetAccountID();
  side->IsMonster = side->playerData.isMonster = !side->isLocaPlayer;
  side->GameData = scene_;
  UnitList units = co_await challenge_->SpawnParty(*side, *this);
  if (!self || !side) {
    // The side has its own root in the scene and would outlive the token if it were not destroyed
    // here.
    if (side) side->node().Destroy();
    co_return nullptr;
  }
  maxHp_ = 0;
  for (auto& unit : units) if (unit) maxHp_ += unit->numbers.GetFullHp();
  side->Init(units);
  // The side is published last. Until then IsDiePlayer is false and GetHpProgress gives 1, so a
  // half-built party cannot count as fallen.
  dungeonPlayer = side;
  co_return side.get();
}
bool UnitCommander::IsDiePlayer() const { return dungeonPlayer && dungeonPlayer->IsAllDie(); }
float UnitCommander::GetHpProgress() const {
  if (!dungeonPlayer) return 1;
  std::int64_t sum = 0;
  for (auto& unit : dungeonPlayer->listUnit) if (unit && !unit->isSummoned) sum += unit->hp;
  // Whole per cents, rounded down: 1234 of 5000 becomes 24 and then 0.24. Less than one per cent
  // shows as an empty bar although the party lives. Summoned units are left out of the sum.
  return maxHp_ ? float(sum * 100 / maxHp_) / 100 : 0;
}
float UnitCommander::GetHpProgress(std::int32_t slot) const {
  if (!dungeonPlayer) return 1;
  for (auto& unit : dungeonPlayer->listUnit)
    if (unit && !unit->isSummoned && unit->formationPosition == slot) return unit->GetHpRatio();
  // Nobody in that slot counts as no health.
  return 0;
}

// Sounds that repeat --------------------------------------------------------------------------------

void SoundPlayer::Init(float delay, int times, Ref<AudioClip> clip) {
  delayTime = delay;
  count = times;
  audioClip = std::move(clip);
}
void SoundPlayer::Update() {
  // The first sound also waits for the delay: 3 times at 0.5 seconds sound at about 0.5, 1 and
  // 1.5. At most one plays per frame, and a count of 0 still plays once. The whole node goes at
  // the end, so it should carry nothing else.
  if ((currentTime += Clock::Delta()) < delayTime) return;
  currentTime = 0;
  if (Managers::Has<SoundManager>()) Managers::Sound().Play(audioClip, Define::Sound::Effect);
  if (++currentCount >= count) node().Destroy();
}
