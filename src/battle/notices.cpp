// Numbers and labels over the units' heads. The step only notes them; the next frame shows them, as
// many as the pools have widgets for.
#include <random>

#include "battle/pools.hpp"
#include "battle/presentation/markers.hpp"
#include "battle/presentation/particle.hpp"
#include "battle/rules.hpp"
#include "core/resource_manager.hpp"
#include "model/popups/common.hpp"
#include "state/user_info.hpp"

namespace {

// Not the battle's own generator: what is shown must not change how a battle goes.
float Scatter(float from, float to) {
  static std::minstd_rand generator;
  return std::uniform_real_distribution(from, to)(generator);
}

template <class Notice>
void Note(std::deque<Notice>& waiting, const Notice& notice) {
  if (!Managers::Has<PopupManager>() || !Managers::Popup().IsPopupActive(Define::EPOPUP_TYPE::PopupLock))
    waiting.push_back(notice);
}

Vec3 Offset(const DamageParticleData& notice) {
  if (notice.isAvoid) return {0, 0.1f, 0};
  if (notice.isCritical) return {Scatter(-0.15f, 0.15f), Scatter(-0.15f, 0.15f), 0};
  return {Scatter(-0.3f, 0.3f), Scatter(-0.5f, -0.2f), 0};
}
Vec3 Offset(const HealParticleData&) { return {0, Scatter(-0.15f, 0.15f), 0}; }
Vec3 Offset(const auto&) { return {0, -0.1f, 0}; }

// Without a widget the notice is lost, and the others wait for the next frame.
template <class Notice, class Widget>
void Show(std::deque<Notice>& waiting, DungeonBattleInfo& rules, Widget* (BattlePools::*pop)(), auto&& init) {
  while (!waiting.empty()) {
    auto notice = waiting.front();
    waiting.pop_front();
    auto* widget = (Managers::Get<BattlePools>().*pop)();
    if (!widget) return;
    widget->node().SetParent(&rules.GetParticleParentObject());
    widget->node().SetWorldPosition(notice.position + Offset(notice));
    init(*widget, notice);
  }
}

// The marks of a new target; what they point to may be gone once they are loaded.
Task<> ShowTrail(DungeonBattleInfo& rules, Handle<const Node> from, Handle<const Node> to) {
  auto trail = co_await Managers::Resource().LoadAsyncGameObject("particle/target_trail", "target_trail.prefab");
  if (trail && from && to)
    trail->Create(&rules.GetParticleParentObject()).GetOrAdd<AggroLookParticle>().Init(*from, *to);
}
Task<> ShowIcon(DungeonBattleInfo& rules, Vec3 position, int unitID) {
  auto icon = co_await Managers::Resource().LoadAsyncGameObject("common", "AggroIconParticle.prefab");
  if (!icon) co_return;
  auto& shown = icon->Create(&rules.GetParticleParentObject());
  shown.SetWorldPosition(position);
  shown.GetOrAdd<AggroIconParticle>().Init(unitID);
}

}  // namespace

void DungeonBattleInfo::AddDamageParticle(const DamageParticleData& notice) { Note(damageParticleInfo, notice); }
void DungeonBattleInfo::AddHealParticle(const HealParticleData& notice) { Note(healParticleInfo, notice); }
void DungeonBattleInfo::AddTextDotNotice(Vec3 position, EDOT_DAMAGE_TYPE kind) {
  Note(dotParticleInfo, {position, kind});
}
void DungeonBattleInfo::AddTextCCNotice(Vec3 position, CcType kind) { Note(ccParticleInfo, {position, kind}); }

void DungeonBattleInfo::Update() {
  Show(damageParticleInfo, *this, &BattlePools::PopDamageParticle,
       [](auto& number, auto& notice) { number.Init(notice.type, notice.calcHp, notice.isCritical, notice.isAvoid); });
  Show(dotParticleInfo, *this, &BattlePools::PopDotNotice, [](auto& label, auto& notice) { label.Init(notice.dot); });
  Show(ccParticleInfo, *this, &BattlePools::PopCCParticle, [](auto& label, auto& notice) { label.Init(notice.cc); });
  Show(healParticleInfo, *this, &BattlePools::PopHealParticle, [](auto& number, auto& notice) {
    number.Init(notice.calcHp, notice.isMoveRight, notice.accountID == ZKUserInfo::GetAccountID());
  });
}

void DungeonBattleInfo::AddAggroLookParticle(const Node& from, const Node& to) { Run(ShowTrail(*this, &from, &to)); }
void DungeonBattleInfo::AddAggroIconParticle(Vec3 position, int aggroTargetUnitID) {
  Run(ShowIcon(*this, position, aggroTargetUnitID));
}

void DungeonBattleInfo::SendPushMessage(int stringID) {
  auto message = New<PBPush>();
  message->strDesc = Managers::String().GetString(stringID);
  message->position = Defines::PopupPush_POSITION_STATE::UP;
  Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupPush, message, false);
}

Node& DungeonBattleInfo::GetParticleParentObject() {
  if (!particleParentObj_) particleParentObj_ = &node().AddChild("Particle");
  return *particleParentObj_;
}
void DungeonBattleInfo::ClearParticle() {
  for (auto& particle : std::vector(ZRParticle::particleList()))
    if (particle) Managers::Get<BattlePools>().PushParticle(*particle);
}
