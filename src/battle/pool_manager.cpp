/*
 * Keeps effects, units, notice widgets and hit areas ready for reuse. A Pop method returns null
 * while its pool isn't set up; the tasks for effects, units and areas then load the asset, set up
 * the pool and hand out an object, which later returns through the matching Push. Since loading
 * suspends, these tasks look again afterwards whether another call has set up the pool meanwhile.
 * Idle objects lie under inactive roots: those of the widgets belong to the active scene and go
 * with it, the others lie below one root in the persistent scene.
 */
#include "battle/pool_manager.hpp"

#include "battle/effects/hit_area.hpp"
#include "battle/presentation/particle.hpp"
#include "battle/unit/unit.hpp"
#include "core/resource_manager.hpp"

namespace {

// How many copies a pool starts with, besides its original. They are no limits: Pop makes another
// copy when none is idle.
constexpr int EffectCopies = 3, UnitCopies = 1, WidgetCopies = 100, AreaCopies = 10;
constexpr Vec3 FarAway{9999, 9999, 9999};

bool SceneChanges() { return Managers::Has<SceneManagerEx>() && Managers::Scene().MoveScene(); }

void BringIntoScene(Node& node) {
  auto* current = Managers::Has<SceneManagerEx>() ? Managers::Scene().CurrentScene() : nullptr;
  auto* scene = current ? current->node().scene() : &Scene::Active();
  // Takes the node out from under the pool's inactive root; SetActive alone wouldn't make it show
  // there.
  node.SetParent(&scene->root());
  node.SetActive(true);
}

// Effects that somebody else switched off come back in the next frame.
class HiddenEffects final : public Component {
  void Update() override {
    // The list is taken out whole first, so entries added during the loop can't disturb it and
    // wait for the next frame.
    for (auto& particle : std::exchange(ZRParticle::removeList(), {})) if (particle) particle->PushPool();
  }
};

// CreateUnitPool also builds the asset path from this, so the format can't be changed for the
// lookup alone.
std::string KeyOf(const UnitInfoScript& row) { return row.assetPath + "/" + row.prefabName.str(); }

}  // namespace

// One pool ------------------------------------------------------------------------------------------

template <class T>
void Pool<T>::Init(T& original, const std::string& name, int count, Node* under) {
  // The original is never handed out. It stays under the root as the pattern for Create and as the
  // source of the scale that Push restores.
  original_ = &original;
  auto& node = original.node();
  node.SetActive(false);
  node.name = name + "_Origin";
  auto& root = under ? under->AddChild(name) : Scene::Active().AddRoot(name);
  root.SetActive(false);
  root_ = &root;
  node.SetParent(&root);
  for (int i = 0; i < count; ++i) if (auto* copy = Create()) idle_.push_back(copy);
}

template <class T>
T* Pool<T>::Create() {
  auto& copy = original_->node().Copy(root_.get());
  copy.name = root_->name;
  return copy.template Get<T>();
}

template <class T>
void Pool<T>::Push(T& object) {
  auto& node = object.node();
  if (!original_) return node.Destroy();     // its pool went with a scene
  // A second push would put the object into idle_ twice, and two users would later get the same
  // one.
  if (node.Parent() == root_.get()) return;  // it is back already
  node.SetActive(false);
  node.SetParent(root_.get());
  // Undoes whatever scaling the last user applied, so that the next one starts from the original's
  // size.
  node.scale = original_->node().scale;
  idle_.push_back(&object);
}

template <class T>
T* Pool<T>::Pop() {
  if (!original_) return nullptr;
  T* next = nullptr;
  // The step of the loop also removes the entry that was found. With a dead handle, A and B
  // waiting, two rounds run, A is taken and only B stays idle.
  for (; !next && !idle_.empty(); idle_.pop_front()) next = idle_.front().get();  // some went with a scene
  if (!next) next = Create();
  if (next) BringIntoScene(next->node());
  return next;
}

// Their life ----------------------------------------------------------------------------------------

void PoolManager::Init() {
  if (root_) return;
  root_ = &Scene::Persistent().AddRoot("@Pool_Root");
  root_->Add<HiddenEffects>();
}

// Effects and units still in use then find no pool when they are pushed back, and are destroyed
// unless a new pool has their key.
void PoolManager::Clear() {
  particles_.clear();
  units_.clear();
  if (!root_) return;
  for (std::size_t i = 0; i < root_->ChildCount(); ++i) root_->ChildAt(i).Destroy();
}

// An inactive place for new objects, so that they aren't active in a scene while the rest of them
// loads or before a pool takes them over.
Node& PoolManager::Shelf() {
  if (!shelf_) {
    Init();
    shelf_ = &root_->AddChild("new");
    shelf_->SetActive(false);
  }
  return *shelf_;
}

// Effects -------------------------------------------------------------------------------------------

ZRParticle* PoolManager::PopParticle(const std::string& path, const std::string& assetName) {
  auto key = path + "/" + assetName;
  auto pool = particles_.find(key);
  auto* particle = pool == particles_.end() ? nullptr : pool->second.Pop();
  if (!particle) return nullptr;
  // The key leads PushParticle back to the right pool. The list holds the effects in use, which
  // ClearParticlePool needs to find them.
  particle->key = key;
  ZRParticle::particleList().push_back(particle);
  return particle;
}

// An effect is a shell that all have in common, with the asset in it. The asset's own top gives off
// nothing; through it one sees whether the effect still lives.
Task<ZRParticle*> PoolManager::CreateParticle(std::string path, std::string assetName) {
  auto shell = co_await Managers::Resource().LoadAsyncGameObject("common", "CommonParticle.prefab");
  if (!shell) co_return nullptr;
  // Held by handle, since the shell can be destroyed while the next load is awaited.
  Handle<ZRParticle> made = shell->Create(&Shelf()).Get<ZRParticle>();
  if (!made) co_return nullptr;
  auto effect = co_await Managers::Resource().Instantiate(path, assetName, made->particleParent.get());
  if (!made) co_return nullptr;              // the scene has changed
  if (SceneChanges() || !effect) {
    made->node().Destroy();
    co_return nullptr;
  }
  auto& head = effect->GetOrAdd<Particles>();
  head.silent = true;
  head.loop = false;

  auto key = path + "/" + assetName;
  if (particles_.contains(key)) {            // another one was faster; it joins that pool when it comes back
    made->key = key;
    // This shell goes straight to the caller, with the same bookkeeping that PopParticle does.
    BringIntoScene(made->node());
    ZRParticle::particleList().push_back(made);
    co_return made.get();
  }
  // The shell becomes the pool's original, so the caller gets a copy: of the three made here,
  // PopParticle hands out one and two stay idle.
  particles_[key].Init(*made, assetName, EffectCopies, root_.get());
  co_return PopParticle(path, assetName);
}

void PoolManager::PushParticle(ZRParticle& particle) {
  particle.Reset();                          // first: else being switched off would bring it here again
  std::erase(ZRParticle::particleList(), Handle(&particle));
  auto pool = particles_.find(particle.key);
  if (pool != particles_.end()) pool->second.Push(particle);
  else particle.node().Destroy();
}

void PoolManager::ClearParticlePool() {
  // PushParticle erases from particleList, so the loop runs over a list that was taken out first.
  for (auto& particle : std::exchange(ZRParticle::particleList(), {})) if (particle) PushParticle(*particle);
  // Leaves HiddenEffects nothing to bring back in the next frame.
  ForgetHidden();
}
void PoolManager::ForgetHidden() { ZRParticle::removeList().clear(); }

// Units ---------------------------------------------------------------------------------------------

UnitLogic* PoolManager::PopUnit(const UnitInfoScript& row) {
  auto pool = units_.find(KeyOf(row));
  auto* unit = pool == units_.end() ? nullptr : pool->second.Pop();
  // Pop has just switched the unit on; from here it comes switched off, and the caller has to
  // activate it.
  if (unit) unit->node().SetActive(false);
  return unit;
}

// The row is taken by value because the task uses it after suspending, when a reference from the
// caller might no longer hold.
Task<UnitLogic*> PoolManager::CreateUnitPool(Ref<UnitInfoScript> row) {
  auto key = KeyOf(*row);
  auto original =
      co_await Managers::Resource().LoadAsyncGameObject("player/" + key, "bolt_" + row->prefabName.str() + ".prefab");
  if (!original || SceneChanges()) co_return nullptr;
  auto& pool = units_[key];
  // Of two calls that waited for the same asset, the second finds the pool set up and only pops
  // from it.
  if (!pool) {
    auto& made = original->Create(&Shelf());
    auto* unit = made.Get<UnitLogic>();
    if (!unit) {
      made.Destroy();
      // The lookup by key above has added an empty pool, which must not stay behind. The reference
      // to it ends here, so nothing may use it afterwards.
      units_.erase(key);
      co_return nullptr;
    }
    pool.Init(*unit, row->prefabName, UnitCopies, root_.get());
  }
  co_return pool.Pop();
}

// Counts idle units only; those in use are not included.
int PoolManager::GetUnitPoolSize() const {
  int idle = 0;
  for (auto& [key, pool] : units_) idle += pool.GetCount();
  return idle;
}
void PoolManager::PushUnit(UnitLogic& unit) {
  auto pool = unit.unitInfoScript ? units_.find(KeyOf(*unit.unitInfoScript)) : units_.end();
  // Summoned units are not kept, even if a pool exists for their row.
  if (pool == units_.end() || unit.isSummoned) return unit.node().Destroy();
  if (unit.place.navMesh) unit.place.navMesh->SetEnabled(false);
  unit.node().SetWorldPosition(FarAway);
  pool->second.Push(unit);
}

// Numbers and labels --------------------------------------------------------------------------------

namespace {

template <class T>
void Fill(Pool<T>& pool, Node& original, const char* name) {
  // With no parent given, the pool's root is made in the active scene. When that scene goes, Pop
  // returns null until CreateNotices has run again.
  if (auto* widget = original.Get<T>()) pool.Init(*widget, name, WidgetCopies, nullptr);
}

}  // namespace

Task<> PoolManager::CreateNotices() {
  // Pairs each prefab with the method that fills its pool. A prefab that doesn't load is passed
  // over, and the other kinds are still set up.
  constexpr std::pair<const char*, void (PoolManager::*)(Node&)> kinds[] = {
      {"TextCCNotice", &PoolManager::CreateCCParticle}, {"TextDotNotice", &PoolManager::CreateDotParticle},
      {"DamageParticle", &PoolManager::CreateDamageParticle}, {"HealParticle", &PoolManager::CreateHealParticle}};
  for (auto& [name, create] : kinds)
    if (auto original = co_await Managers::Resource().LoadAsyncGameObject("common", name + std::string(".prefab"))) {
      auto& made = original->Create(&Shelf());
      (this->*create)(made);
    }
}
void PoolManager::CreateHealParticle(Node& original) { Fill(heal_, original, "heal"); }
void PoolManager::CreateDamageParticle(Node& original) { Fill(damage_, original, "damage"); }
void PoolManager::CreateDotParticle(Node& original) { Fill(dot_, original, "dot"); }
void PoolManager::CreateCCParticle(Node& original) { Fill(cc_, original, "cc"); }
IHealParticle* PoolManager::PopHealParticle() { return heal_.Pop(); }
IDamageParticle* PoolManager::PopDamageParticle() { return damage_.Pop(); }
ITextDotNotice* PoolManager::PopDotNotice() { return dot_.Pop(); }
ITextCCNotice* PoolManager::PopCCParticle() { return cc_.Pop(); }
void PoolManager::PushHealParticle(IHealParticle& widget) { heal_.Push(widget); }
void PoolManager::PushDamageParticle(IDamageParticle& widget) { damage_.Push(widget); }
void PoolManager::PushDotNotice(ITextDotNotice& widget) { dot_.Push(widget); }
void PoolManager::PushCCParticle(ITextCCNotice& widget) { cc_.Push(widget); }

// Hit areas -----------------------------------------------------------------------------------------

Pool<ProjectileLogic>* PoolManager::AreaPool(ECOLLIDER_TYPE shape) {
  // Only these two shapes are pooled. For any other, PopCollider and CreateCollider give null and
  // PushCollider destroys the area.
  if (shape == ECOLLIDER_TYPE::BOX) return &boxes_;
  return shape == ECOLLIDER_TYPE::OVAL ? &ovals_ : nullptr;
}

ProjectileLogic* PoolManager::PopCollider(ECOLLIDER_TYPE shape) {
  auto* pool = AreaPool(shape);
  return pool ? pool->Pop() : nullptr;
}

Task<ProjectileLogic*> PoolManager::CreateCollider(ECOLLIDER_TYPE shape) {
  auto* pool = AreaPool(shape);
  if (!pool) co_return nullptr;
  std::string name = shape == ECOLLIDER_TYPE::BOX ? "box" : "oval";
  auto original = co_await Managers::Resource().LoadAsyncGameObject("common/collider", name + ".prefab");
  if (!original) co_return nullptr;
  // Asked after the load, since another call may have set up the pool meanwhile; a second Init
  // would replace its original and root.
  if (!*pool) {
    auto* area = original->Create(&Shelf()).Get<ProjectileLogic>();
    if (!area) co_return nullptr;
    pool->Init(*area, name, AreaCopies, root_.get());
  }
  co_return pool->Pop();
}

void PoolManager::PushCollider(ProjectileLogic& area) {
  // The pool is found by the area's own colliderType, which therefore has to be the same as when
  // it was taken out.
  if (auto* pool = AreaPool(area.colliderType)) pool->Push(area);
  else area.node().Destroy();
}
