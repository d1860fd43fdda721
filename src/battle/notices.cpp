/*
 * Collects what a fight wants to show and turns it into widgets once a frame. Numbers and labels
 * wait in four queues, one for each kind, until Show takes a widget from the pool for each, places
 * it under a common parent and fills it. The marks of a new target bypass the queues: their
 * prefabs are loaded in tasks that the rules run, and they appear when loading ends. Push messages
 * are passed on at once.
 */
#include "battle/notices.hpp"

#include <random>

#include "battle/pools.hpp"
#include "battle/presentation/markers.hpp"
#include "battle/presentation/particle.hpp"
#include "battle/rules.hpp"
#include "core/notices.hpp"
#include "core/resource_manager.hpp"
#include "state/user_info.hpp"

namespace {

// Not the battle's own generator: what is shown must not change how a battle goes.
float Scatter(float from, float to) {
  static std::minstd_rand generator;
  return std::uniform_real_distribution(from, to)(generator);
}

template <class Notice>
void Note(std::deque<Notice>& waiting, const Notice& notice) {
  // Under an active PopupLock notices are dropped, not kept, so they don't all burst out when it
  // closes.
  if (!Managers::Has<PopupManager>() || !Managers::Popup().IsPopupActive(Define::EPOPUP_TYPE::PopupLock))
    waiting.push_back(notice);
}

Vec3 Offset(const DamageParticleData& notice) {
  // Avoidance is tested first and wins over a critical hit. For a hit at height 1, an avoided one
  // shows at 1.1, a critical one between 0.85 and 1.15, any other between 0.5 and 0.8.
  if (notice.isAvoid) return {0, 0.1f, 0};
  if (notice.isCritical) return {Scatter(-0.15f, 0.15f), Scatter(-0.15f, 0.15f), 0};
  return {Scatter(-0.3f, 0.3f), Scatter(-0.5f, -0.2f), 0};
}
Vec3 Offset(const HealParticleData&) { return {0, Scatter(-0.15f, 0.15f), 0}; }
// Dot and CC notices end up here; the overloads for exact types above win over this template.
Vec3 Offset(const auto&) { return {0, -0.1f, 0}; }

// Without a widget the notice is lost, and the others wait for the next frame.
template <class Notice, class Widget>
void ShowAll(std::deque<Notice>& waiting, BattleNotices& notices, Widget* (BattlePools::*pop)(), auto&& init) {
  while (!waiting.empty()) {
    auto notice = waiting.front();
    waiting.pop_front();
    auto* widget = (Managers::Get<BattlePools>().*pop)();
    // If five notices wait and pop gives nothing, the first is gone and four remain.
    if (!widget) return;
    widget->node().SetParent(&notices.GetParticleParentObject());
    widget->node().SetWorldPosition(notice.position + Offset(notice));
    init(*widget, notice);
  }
}

// The marks of a new target; what they point to may be gone once they are loaded.
Task<> ShowTrail(BattleNotices& notices, Handle<const Node> from, Handle<const Node> to) {
  auto trail = co_await Managers::Resource().LoadAsyncGameObject("particle/target_trail", "target_trail.prefab");
  if (trail && from && to)
    trail->Create(&notices.GetParticleParentObject()).GetOrAdd<AggroLookParticle>().Init(*from, *to);
}
Task<> ShowIcon(BattleNotices& notices, Vec3 position, int unitID) {
  auto icon = co_await Managers::Resource().LoadAsyncGameObject("common", "AggroIconParticle.prefab");
  if (!icon) co_return;
  auto& shown = icon->Create(&notices.GetParticleParentObject());
  shown.SetWorldPosition(position);
  shown.GetOrAdd<AggroIconParticle>().Init(unitID);
}

}  // namespace

void BattleNotices::AddDamageParticle(const DamageParticleData& notice) { Note(damage_, notice); }
void BattleNotices::AddHealParticle(const HealParticleData& notice) { Note(heals_, notice); }
void BattleNotices::AddTextDotNotice(Vec3 position, EDOT_DAMAGE_TYPE kind) { Note(dots_, {position, kind}); }
void BattleNotices::AddTextCCNotice(Vec3 position, CcType kind) { Note(controls_, {position, kind}); }

// Each queue stops by itself, so one kind without widgets doesn't hold up the others.
void BattleNotices::Show() {
  ShowAll(damage_, *this, &BattlePools::PopDamageParticle, [](auto& number, auto& notice) {
    number.Init(notice.type, notice.calcHp, notice.isCritical, notice.isAvoid);
  });
  ShowAll(dots_, *this, &BattlePools::PopDotNotice, [](auto& label, auto& notice) { label.Init(notice.dot); });
  ShowAll(controls_, *this, &BattlePools::PopCCParticle, [](auto& label, auto& notice) { label.Init(notice.cc); });
  ShowAll(heals_, *this, &BattlePools::PopHealParticle, [](auto& number, auto& notice) {
    // The last argument tells whether the healed side is the player's own.
    number.Init(notice.calcHp, notice.isMoveRight, notice.accountID == ZKUserInfo::GetAccountID());
  });
}

void BattleNotices::AddAggroLookParticle(const Node& from, const Node& to) { rules_.Run(ShowTrail(*this, &from, &to)); }
void BattleNotices::AddAggroIconParticle(Vec3 position, int aggroTargetUnitID) {
  rules_.Run(ShowIcon(*this, position, aggroTargetUnitID));
}

void BattleNotices::SendPushMessage(int stringID) { ShowPush(stringID, 2, PushState::UP, PushPlace::UP); }

Node& BattleNotices::GetParticleParentObject() {
  // Made when first needed, and again if the former node is gone.
  if (!particleParentObj_) particleParentObj_ = &rules_.node().AddChild("Particle");
  return *particleParentObj_;
}
void BattleNotices::ClearParticle() {
  // Walks over a copy, because PushParticle erases from the list itself.
  for (auto& particle : std::vector(ZRParticle::particleList()))
    if (particle) Managers::Get<BattlePools>().PushParticle(*particle);
}
