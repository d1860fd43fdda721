/*
 * Lets a pet fly beside the leader of a side and shows whether its boost is running. Init starts
 * two independent loads, for effect and figure, and each drops its result if the pet has changed
 * meanwhile. FrameMove is given the battle's time step and moves the pet, advances its animation
 * and checks the boost at intervals. A leader who has fallen is replaced by the side's next one.
 */
#include "battle/hud/pet.hpp"

#include "battle/presentation/camera.hpp"
#include "battle/side.hpp"
#include "core/resource_manager.hpp"
#include "state/server_events.hpp"
#include "state/clock.hpp"

using namespace Define::SPINE_ANIMATION;

namespace {
constexpr Vec3 Above{0, 2, 0};             // the leader
constexpr float TopSpeed = 10;             // units a second
}

void IngamePetSpine::Init(DungeonPlayerInfo& side, int pet, DateTime boostEnd) {
  owner_ = &side;
  target_ = side.GetLeader();
  shown_ = true;
  // The same pet keeps its look. The ID is stored even if it is 0 or less, so loads still running
  // for the former pet are dropped.
  if (std::exchange(petID_, pet) == pet || pet <= 0) return;
  if (ZKUserInfo::CheckClientCustomTimeEvent(Define::ClientCustomTimeEventType::Client1)) petBoostAni = WIN;
  boostTime_ = boostEnd;
  boostCheckTimer_ = boostFirstTimer;
  auto row = Tables().PetInfo.Find(&PetInfoScript::petID, pet);
  if (!row) return;
  auto bundle = "player/" + row->assetPath + "/" + row->prefabName;
  Run(LoadEffect(pet, bundle, row->prefabName + "_FX.prefab"));
  Run(LoadFigure(pet, bundle, row->prefabName + "_SkeletonData.asset"));
}
void IngamePetSpine::Deactive() {
  shown_ = false;
  node().SetActive(false);
}

// Its look ------------------------------------------------------------------------------------------

Task<> IngamePetSpine::LoadEffect(int pet, std::string bundle, std::string name) {
  auto effect = co_await Managers::Resource().LoadAsyncGameObject(bundle, name);
  if (pet != petID_) co_return;            // another one came meanwhile
  if (petEffect_) petEffect_->DestroyNow();
  if (!effect) co_return;
  petEffect_ = &effect->Create(&node());
  // First among the children, before the figure, whichever of the two loads ends first.
  petEffect_->SetSiblingIndex(0);
}

Task<> IngamePetSpine::LoadFigure(int pet, std::string bundle, std::string name) {
  auto data = co_await Managers::Resource().LoadAsync<FigureData>(bundle, name);
  if (pet != petID_) co_return;
  if (graphic_) graphic_->node().DestroyNow();
  if (!data) co_return;
  auto& shape = node().AddChild("graphic");
  shape.SetLayer(node().layer);
  shape.Add<LookAtCamera>();
  graphic_ = &shape.Add<Figure>();
  graphic_->byHand = true;                 // keeps to the pace of the battle
  graphic_->SetData(data);
  graphic_->SetSkin("wp_01");
  greets_ = true;
  // The flag is cleared by SetAnimation, so an animation set during the greeting is not cut off by
  // this callback.
  graphic_->Play(WIN, false, 1, [this] { if (std::exchange(greets_, false)) Rest(); });
  // If nothing plays, the greeting did not start and its end cannot be waited for.
  if (graphic_->Playing().empty()) Rest();
  FindLeader();
}

void IngamePetSpine::SetAnimation(const std::string& animation, bool loop) {
  greets_ = false;
  if (!graphic_) return;
  // An animation the figure lacks leaves the current one running; only a missing boost animation
  // falls back to idling.
  if (graphic_->Has(animation)) graphic_->Play(animation, loop);
  else if (animation == petBoostAni.value) graphic_->Play(IDLE, true);
}
void IngamePetSpine::Rest() { SetAnimation(IsBoosted() ? petBoostAni.value : IDLE, true); }

// The boost -----------------------------------------------------------------------------------------

bool IngamePetSpine::IsBoosted() const { return boostTime_ > ZKUserInfo::GetTime(Define::TimeType::ServerUTC); }
void IngamePetSpine::SetBoost(DateTime boostEnd) {
  boostTime_ = boostEnd;
  // The next FrameMove then checks the boost without waiting for the interval.
  boostCheckTimer_ = 0;
}
void IngamePetSpine::CheckBoost() {
  auto& now = graphic_->Playing();
  // With a boost only idling is replaced, so that other animations go on; without one, anything
  // but idling and the winning animation is ended.
  if (IsBoosted() ? now == IDLE : !now.empty() && now != WIN && now != IDLE) Rest();
}

// Its way -------------------------------------------------------------------------------------------

void IngamePetSpine::FindLeader() {
  if (owner_ && (!target_ || target_->IsDie())) target_ = owner_->GetLeader();
  // The first leader found is joined at once; after that the pet flies to wherever it has to be.
  if (target_ && !std::exchange(leaderFirstFind_, true)) node().SetWorldPosition(target_->Position() + Above);
}

void IngamePetSpine::FrameMove(float delta) {
  FindLeader();
  if (!target_ || !petInit()) return;
  node().SetActive(true);
  auto at = node().WorldPosition();
  graphic_->left = target_->X() < at.x;
  // One unit behind the leader: if he looks left, the place is to his right.
  Vec3 way = target_->Position() + Above + Vec3{target_->looks.IsLeft() ? 1.f : -1.f, 0, 0} - at;
  // The speed is the square of the distance, up to the limit: 2 units away it is 4 a second, from
  // about 3.2 units it is 10. So the pet slows down as it arrives.
  float distance = way.Length(), square = distance * distance, step = std::min(TopSpeed, square) * delta;
  // A step as long as the way goes straight to the goal, which prevents overshooting and, at
  // distance 0, a division by zero.
  prevPosition_ = at + (step < distance ? way * (step / distance) : way);
  node().SetWorldPosition(prevPosition_);
  // Between normal and double pace. With a step of 0.02, a distance of 1 gives 0.04 and a distance
  // of 0.5 gives 0.025; with a step of 0 the figure stands still.
  graphic_->Advance(std::max(delta, std::min(2 * delta, square * 0.1f)));  // hurries while it flies

  boostCheckTimer_ -= delta;
  if (boostCheckTimer_ > 0) return;
  boostCheckTimer_ = boostFirstTimer;
  CheckBoost();
}

static const Registered<IngamePetSpine> registered("IngamePetSpine");
