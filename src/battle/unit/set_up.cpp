// A unit joins a side and starts its fights; what everybody asks of it; and the buffs it takes.
#include "battle/mode.hpp"
#include "battle/mode_faces.hpp"
#include "battle/rules.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/equipment/growth_needs.hpp"
#include "state/units/friendship_levels.hpp"
#include "state/units/unit_catalogue.hpp"

namespace {

std::unique_ptr<IUnitLogicMovement> MakeMovement(UnitPlayType type) {
  switch (type) {
    case UnitPlayType::UNIT: return std::make_unique<UnitLogicMovement>();
    case UnitPlayType::DECOY: return std::make_unique<UnitLogicDecoy>();
  }
  throw std::out_of_range("no such kind of unit");
}

Ref<ItemInfoScript> ItemRow(std::int64_t itemType) {
  return Tables().ItemInfo.Find(&ItemInfoScript::ItemType, itemType);
}

// An ignition weapon gives a unit its other form when both are of a high enough rarity.
bool CanChangeForm(const UnitBaseData& unit, const DungeonPlayerInfo& side) {
  auto unitRow = ItemRow(ExtendedHelper::GetItemTypeNum(Defines::ItemType::Unit, unit.unitID));
  if (!unitRow || unit.ignitionWeapon <= 0) return false;
  for (auto& item : side.equipItems)
    if (item && item->ItemUID == unit.ignitionWeapon) {
      auto weapon = ItemRow(item->ItemType);
      return weapon && weapon->rarity >= Defines::ItemRarity::Legend && unitRow->rarity > Defines::ItemRarity::Hero;
    }
  return false;
}

void SetUpAgent(NavAgent& agent, float speed) {
  agent.SetEnabled(true);
  agent.baseOffset = UnitLogic::baseOffset;
  agent.speed = speed;
  agent.stoppingDistance = 0.1f;
  agent.ClearPath();
  agent.stopped = true;
}

}  // namespace

void UnitLogic::Init(const UnitBaseData& data, std::int32_t formationSlot, DungeonPlayerInfo& side,
                     UnitPlayType playType, std::int32_t lifeSeconds) {
  auto controller = MakeMovement(playType);
  dropArea = -1;
  state = EUNIT_STATE::ENTRY;
  owner = &side;
  auto& scene = *side.GameData;
  uid = scene.GetLocalUid();
  blockData = side.GameData.As<IBlockData>();
  rule = side.GameData.As<IGameRule>();
  // It may come from the pool, out of another battle
  aggroTarget = lastAttacker = {};
  skillReserv = ESKILL_RESERVE_TYPE::NORMAL_ATTACK;
  hpShield = {};
  forcedMove = false;
  targetPosition = Nowhere;

  unitInfoScript = DataManager::GetUnitInfo(data.unitID);
  unitBaseData = data;
  isEquipUniqueIgnitionWeapon = DataManager::IsEquipUniqueIgnitionWeapon(*unitInfoScript, data.ignitionWeapon);
  isUseableMetamorphosisSkill = CanChangeForm(data, side);
  if (auto row = ItemRow(ExtendedHelper::GetUnitItemTypeNum(*unitInfoScript))) itemRarity = row->rarity;
  listSkillArgScript = DataManager::GetSkillArg(data.unitID);
  listSkillList = DataManager::GetSkillList(data.unitID);
  lifeTime = float(lifeSeconds);
  formationPosition = formationSlot;
  unitPlayType = playType;
  bundlePath = "player/unit/" + unitInfoScript->prefabName.str();
  stat = {};
  buff = {};

  nodeGraph = statSo->stateManager->Copy();
  nodeGraph->Init(*this);
  if (auto common = scene.GetBaseNode()) nodeGraph->SetFindMissingStateFillUp(*common, *this);
  deathGraph = statSo->deathState ? statSo->deathState->Copy() : nullptr;
  if (deathGraph) deathGraph->Init(*this, EUNIT_STATE::DIE);

  battleInfo = scene.BattleInfo;
  movement = std::move(controller);
  metamorphosisTime = 0;
  movement->Init(*this);
  looks.Init();
  navMesh = &node().GetOrAdd<NavAgent>();
  SetUpAgent(*navMesh, statSo->speed);
  path = {};

  Reset();
  initial = true;
}

void UnitLogic::Entry(const std::vector<Ref<BuffInfo>>& listBattleBuff) {
  DropEffects();
  buff.Clear();  // now, since the passives of its equipment add to the sums in Reset
  Reset();
  Alive();
  looks.ResetPrevPosition();
  for (auto& graph : entryState.value) if (graph) RunOnce(*graph, EUNIT_STATE::ENTRY);

  auto region = GetUnitRegion();
  auto& mode = owner->GameData->Mode();
  for (auto [type, value] : owner->GetFormationBuff(*this)) buff.AddBuffValue(type, value, 1, region, mode);
  for (auto [type, value] : owner->dungeonBuffList)
    SetDirectBuff({type}, value, Unlimited, this, EUNIT_STATE::ENTRY, EBUFF_CONDITION::NORMAL);
  for (auto& given : listBattleBuff) buff.AddBuffValue(given->buffType, given->buffValue, 1, region, mode);
  for (auto type : std::vector(stat.GetListStartUseStatType())) UseStartUsableStat(type);
  node().SetActive(true);
}

void UnitLogic::Alive() {
  state = EUNIT_STATE::ENTRY;
  AddHp(this, numbers.GetFullHp());
  SetState(EUNIT_STATE::ENTRY);
}

void UnitLogic::UseStartUsableStat(EStatType type) {
  if (type == EStatType::RICEPOT_START_FIXED_CRITICAL && stat.ricepot_start_fixed_critial > 0 &&
      owner->GameData->Mode().startsCritical)
    SetDirectBuff({EBUFF_TYPE::START_CRITICAL_100PER}, 1, float(stat.ricepot_start_fixed_critial), this,
                  EUNIT_STATE::ENTRY, EBUFF_CONDITION::NORMAL);
  stat.UseStartUsableStat(type);
}

// What it is --------------------------------------------------------------------------------------

namespace {

float ShieldRatio(const Ref<ShieldInfo>& shield) {
  return shield && shield->shield ? float(shield->currentShield * 100 / shield->shield) * 0.01f : 0;
}
float Reduced(float coolTime, std::int64_t ppm) { return coolTime * (1 - Extension::PPMToFloat(ppm)); }

}  // namespace

Vec3 UnitLogic::NoticePosition() const { return Position() + Vec3{0, statSo->hpBarPosY, 0}; }
int UnitLogic::Team() const { return owner->TeamIndex(); }
bool UnitLogic::CheckSameTeam(const UnitLogic& other) const { return Team() == other.Team(); }
UnitRegionType UnitLogic::GetUnitRegion() const {
  return unitInfoScript && unitInfoScript->regionType != UnitRegionType::None ? unitInfoScript->regionType
                                                                              : unitBaseData.regionType;
}
bool UnitLogic::IsDie() const {
  return hp <= 0 || (lifeTime != Unlimited && lifeTime <= 0) || state == EUNIT_STATE::DIE ||
         state == EUNIT_STATE::DESTORY;
}
CcType UnitLogic::CurrentCc() const {
  return crowdControlInfo && !crowdControlInfo->IsEnd() ? crowdControlInfo->ccType : CcType::NONE;
}

float UnitLogic::GetHpRatio() const { return hp ? float(hp) * 100 / float(numbers.GetFullHp()) * 0.01f : 0; }
float UnitLogic::GetHpLossRatio(float last) const { return (hpLoss - last) / float(numbers.GetFullHp()); }
float UnitLogic::GetElementalShieldRatio() const { return ShieldRatio(elementalShield); }
float UnitLogic::GetDotShieldRatio() const { return ShieldRatio(dotShield); }
float UnitLogic::GetHpShieldRatio() const { return ShieldRatio(hpShield); }
float UnitLogic::GetSpRatio() const {
  auto gage = statSo->ultimateSkill.gage;
  return gage ? float(owner->autoData.sp * 100 / gage) * 0.01f : 0;
}
bool UnitLogic::CheckSpMax() const { return owner->autoData.sp >= statSo->ultimateSkill.gage; }

float UnitLogic::RemainActiveSkillCooltime(int skill) const {
  auto at = std::size_t(skill);
  float bonus = skill == 0 ? buff.cooldown_reduce_active_skill_1 : buff.cooldown_reduce_active_skill_2;
  return std::max(0.f, Reduced(statSo->activeSkill[at].coolTime, stat.godWaterSkillCooldownPPM) -
                           activeSkillCurrentCoolTime[at] - bonus);
}
float UnitLogic::RemainUltimateSkillCooltime() const {
  return std::max(0.f, Reduced(float(statSo->ultimateSkill.coolTime), stat.ultimateSkillCooldownPPM) -
                           ultimateSkillCurrentCoolTime);
}
float UnitLogic::RemainUltimateSkillCooltimeRate() const {
  float whole = Reduced(float(statSo->ultimateSkill.coolTime), stat.ultimateSkillCooldownPPM);
  return whole ? std::max(0.f, ultimateSkillCurrentCoolTime * 100 / whole * 0.01f) : 1;
}
float UnitLogic::RemainFriendshipActiveSkillCoolTime(int skill) const {
  auto& carried = friendShipActiveSkill[std::size_t(skill)];
  return carried ? std::max(0.f, carried->cooltime - friendShipActiveSkillCurrentCoolTime[std::size_t(skill)]) : 0;
}
bool UnitLogic::IsLeft() const { return looks.IsLeft(); }
float UnitLogic::NavMeshOffset() const { return navMesh ? float(navMesh->baseOffset) : 0; }

void UnitLogic::SetFlip(bool isLeft) {
  if (!ignoreFlip) looks.SetFlip(isLeft);
}
void UnitLogic::SetFlip(float directionX) { if (directionX != 0) SetFlip(directionX < 0); }

void UnitLogic::SetAnimation(const std::string& name, bool loop, float timeScale, std::function<void()> onComplete) {
  looks.SetAnimation(name, loop, timeScale, std::move(onComplete));
}

// Buffs ---------------------------------------------------------------------------------------------

void UnitLogic::TakeBuff(BuffKey key, float value, float duration, UnitLogic* giver, EUNIT_STATE giverState,
                         EBUFF_CONDITION condition) {
  if (key.type == EBUFF_TYPE::NONE || (key.type == EBUFF_TYPE::LINK && linker)) return;
  auto refuses = [](auto& debuff) { return debuff->debuffType == EDEBUFF_TYPE::IMMUNE_BUFF_AND_REMOVE; };
  if (duration != Unlimited && std::ranges::any_of(listDebuff, refuses)) return;
  SetDirectBuff(key, value, duration, giver, giverState, condition);
}

// The same buff of the same skill is refreshed, not doubled; one without a giver stands for itself.
void UnitLogic::SetDirectBuff(BuffKey key, float value, float duration, UnitLogic* giver, EUNIT_STATE giverState,
                              EBUFF_CONDITION condition) {
  bool ignoresDebuff = key.type == EBUFF_TYPE::IGNORE_SELECTED_DEBUFF;
  Ref<BuffInfo> entry;
  for (auto& held : listBuff)
    if (held->buffType == key.type && held->buffType2 == key.subKey && giver && held->buffOwner.get() == giver &&
        held->buffState == giverState && held->condition == condition && (!ignoresDebuff || held->buffValue == value)) {
      entry = held;
      break;
    }
  if (entry) {
    if (key.type == EBUFF_TYPE::STACK_PHYSICAL_DAMAGE_UP) entry->AddStackBuff(*this, value, duration);
    else entry->Reset(*this, value, duration);
  } else {
    entry = Ref<BuffInfo>(new BuffInfo(key.type, key.subKey, value, duration, giver, giverState, condition));
    entry->Init(*this);
    if (ignoresDebuff) {
      auto ignored = EDEBUFF_TYPE(ToInt32(value));
      auto at = std::ranges::find_if(
          listDebuff, [&](auto& debuff) { return debuff->debuffType == ignored && debuff->debuffTime != Unlimited; });
      if (at != listDebuff.end()) {
        Ref<DeBuffInfo> gone = *at;
        gone->Remove(*this);
        std::erase(listDebuff, gone);
      }
      listIgnoreDebuff.push_back(ignored);
    }
    if (giver)
      if (auto skill = Tables().Skillinfo.Find(&SkillinfoScript::skillID, giver->GetSkillID(giverState)))
        entry->buffEffectorName = skill->nameID;
    listBuff.push_back(entry);
  }
  if (battleInfo) battleInfo->OnBuff.Fire(*this, entry);
}

void UnitLogic::UsePassive(EPASSIVE_START_CONDITION action) {
  for (std::size_t i = 0; i < passiveList.size(); ++i) Ref(passiveList[i])->UseSkill(action);
}
void UnitLogic::AddSp(int sp) { owner->AddSP(sp); }
void UnitLogic::SetChangeStateDirect(EUNIT_STATE next) {
  if ((state == EUNIT_STATE::DIE || state == EUNIT_STATE::DESTORY) && next != EUNIT_STATE::DESTORY) return;
  state = next;
  if (nodeGraph) nodeGraph->ChangeState(next);
}
