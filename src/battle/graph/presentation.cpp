// What a skill shows and lets hear: effects, animations, cut-scenes, sounds, and the slow-down around
// an ultimate skill.
#include <set>

#include "battle/graph/short.hpp"
#include "battle/map/commander.hpp"
#include "battle/mode.hpp"
#include "battle/presentation/camera.hpp"
#include "battle/presentation/skill_movie.hpp"
#include "battle/unit/operations.hpp"
#include "core/game_connection.hpp"
#include "core/main_menu.hpp"
#include "core/option.hpp"
#include "core/sound_manager.hpp"
#include "model/rules/one_of.hpp"

namespace {

using namespace UnitLogicExtension;

// Without an option manager the answer is no, and everything is shown each time. An option value
// of 1 or more means yes.
bool OnlyOnce(Defines::InGame kind) {
  return Managers::Has<ZKOption>() &&
         Managers::Option().GetGamePlayOption(Defines::GamePlayOption::InGame, int(kind)) >= 1;
}
// What such a player has seen since he signed in
struct SeenShows {
  std::set<std::string> skillExOnceDirecting, skillTrOnceDirecting;
  std::set<int> ancientSkillMovieOnceDirecting;  // of these units
  CancelToken visit;
};
// The token is looked at on each call, so the sets are emptied at the first question after a visit
// has ended, not at the moment it ends. Call this anew for each question: a set that was looked up
// earlier may belong to the visit before.
SeenShows& Seen() {
  static SeenShows seen{.visit = Managers::Server().Visit()};
  if (seen.visit.Cancelled()) seen = {.visit = Managers::Server().Visit()};
  return seen;
}
// SetTimeControlNode writes this and AddMovieNode reads it when it is entered, so the time node
// has to have ticked before the movie node starts. There is one flag for all units, not one for
// each.
bool ancientSkillMovieSkip = false;              // the next movie was seen before

// A unit without battleInfo is over only when it is dead.
bool IsOver(const UnitLogic& unit) { return unit.IsDie() || (unit.battleInfo && unit.battleInfo->IsBattleEnd()); }
void PlaySound(Ref<AudioClip> clip, Define::Sound kind) {
  if (clip && Managers::Has<SoundManager>()) Managers::Sound().Play(std::move(clip), kind);
}

// Does its work once a delay has passed, at once without one.
class DelayedNode : public WaitingNode {
 public:
  // The clock is compared before delta is added, so the work falls in the tick after the one that
  // fills the delay. With delayTime 0.5 and steps of 0.25 the clock reads 0 after the entry tick,
  // then 0.25, then 0.5, and the next tick acts. With delayTime 0 the entry tick itself acts. If
  // the unit is gone, the work is dropped but the graph still steps on.
  void Tick(float delta) final {
    if (currentTime < delayTime) {
      currentTime += delta;
      return;
    }
    if (auto* unit = GetUnitLogicInfo()) Act(*unit);
    Leave();
  }
  virtual void Act(UnitLogic& unit) = 0;
  template <class V> void Fields(V& v) { WaitingNode::Fields(v); v("delayTime", delayTime); }

 private:
  float delayTime = 0;
};

// Effects -------------------------------------------------------------------------------------------

class AddParticleNode final : public DelayedNode {
 public:
  void Act(UnitLogic& unit) override {
    using enum Define::EPARTICLE_TYPE;
    // An effect of the scene is never turned with the unit. The delay and the duration count only
    // when their switches are on: without isControlDuration the duration stays empty rather than
    // 0.
    ParticleLook look{.path = assetBundle,
                      .assetName = objectName,
                      .isLeft = particleType != SCENE && unit.looks.IsLeft(),
                      .overlay = overlayParticle,
                      .offset = {offset.x, offset.y, 0},
                      .delay = isDelay ? delay : 0,
                      .duration = isControlDuration ? std::optional(duration) : std::nullopt,
                      .lookAtCamera = lookAtCamera,
                      .relativeLayer = relativeLayer,
                      .flipType = _flipParamType,
                      .speed = unit.numbers.GetAtkSpeedPer()};
    // An effect at a fixed place belongs to no unit, so the targets aren't asked for, and only the
    // leader adds it. Here the duration always counts, whatever isControlDuration says, and the
    // side only matters with useFlip.
    if (particleType == FIX_POS) {
      look.isLeft = useFlip && unit.looks.IsLeft();
      look.duration = duration;
      if (unit.IsLeader()) AddParticleFixPos(look);
      return;
    }
    // Whatever is neither TARGET nor OBJECT, SCENE included, is added to the scene.
    auto* add = particleType == TARGET   ? AddParticleTarget
                : particleType == OBJECT ? AddParticleObject
                                         : AddParticleScene;
    // Both ports are served, so a unit that is the target and also in the list gets the effect
    // twice. Empty references are passed over.
    if (auto* one = Pull(target).get()) add(*one, look);
    for (auto& each : UnitList(Pull(targets))) if (each) add(*each, look);
  }
  template <class V>
  void Fields(V& v) {
    DelayedNode::Fields(v);
    v("particleType", particleType); v("target", target); v("targets", targets); v("_flipParamType", _flipParamType);
    v("relativeLayer", relativeLayer);
    v("useFlip", useFlip);
    v("offset", offset);
    v("overlayParticle", overlayParticle);
    v("lookAtCamera", lookAtCamera);
    v("isDelay", isDelay);
    v("delay", delay);
    v("isControlDuration", isControlDuration);
    v("duration", duration); v("assetBundle", assetBundle); v("objectName", objectName);
  }

 private:
  Define::EPARTICLE_TYPE particleType{};
  InPort<UnitRef> target;
  InPort<UnitList> targets;
  Define::FlipParamType _flipParamType = Define::FlipParamType::RotationFlip;
  Define::RelativeLayerType relativeLayer{};
  bool useFlip = false, overlayParticle = false, lookAtCamera = true, isDelay = false, isControlDuration = false;
  Vec2 offset;
  float delay = 0, duration = 1;
  std::string assetBundle, objectName;
};
const RegisteredNode<AddParticleNode> particle("AddParticleNode");

class AddAttackAreaEffectNode final : public ActNode {
 public:
  void Act(UnitLogic& unit) override {
    // A custom position is taken as it is, while the offset counts from the unit and has its x
    // passed through Mirrored. The result is kept in the node because GetValue gives it to others.
    // ActNode calls Act before it steps on, so the nodes that follow read the position of this
    // run.
    targetPos =
        isCustomPosition ? Pull(customPosition) : unit.Position() + Vec3{Mirrored(offset.x), offset.y, offset.z};
    AddAttackAreaEffect(unit, targetPos, colliderType, size, duration);
  }
  GraphValue GetValue() override { return targetPos; }  // where it lies
  // Has to name the same kind as GetValue returns: StateGraph::Read compares it with what each
  // linked input expects, and warns when they differ.
  std::size_t Gives() const override { return ValueKind<Vec3>; }
  template <class V>
  void Fields(V& v) {
    ActNode::Fields(v);
    v("colliderType", colliderType);
    v("isCustomPosition", isCustomPosition);
    v("offset", offset);
    v("customPosition", customPosition);
    v("size", size); v("duration", duration);
  }

 private:
  ECOLLIDER_TYPE colliderType{};
  bool isCustomPosition = false;
  Vec3 offset, size{1, 1, 1}, targetPos;
  InPort<Vec3> customPosition;
  float duration = 0.1f;
};
const RegisteredNode<AddAttackAreaEffectNode> areaEffect("AddAttackAreaEffectNode");

// Players may ask to see each cut-scene only once.
class AddCutSceneNode final : public ActNode {
 public:
  void Act(UnitLogic&) override {
    bool ultimate = skillType == EUNIT_STATE::ULTIMATE_SKILL;
    // The insert both asks and remembers: it succeeds the first time a name comes and fails from
    // the second time on, which skips the scene. OnlyOnce is asked first, so nothing is remembered
    // while the option is off. Every skill type other than ULTIMATE_SKILL shares the second set. A
    // skipped scene doesn't hold up the graph, as ActNode steps on after Act in any case.
    if (OnlyOnce(ultimate ? Defines::InGame::SkillExDirecting : Defines::InGame::SkillTrDirecting) &&
        !(ultimate ? Seen().skillExOnceDirecting : Seen().skillTrOnceDirecting).insert(objectName).second)
      return;
    AddParticleFixPos(
        {.path = assetBundle, .assetName = objectName, .duration = duration, .flipType = Define::FlipParamType::NONE});
  }
  template <class V>
  void Fields(V& v) {
    ActNode::Fields(v);
    v("duration", duration);
    v("assetBundle", assetBundle);
    v("objectName", objectName);
    v("skillType", skillType);
  }

 private:
  float duration = 1;
  std::string assetBundle, objectName;
  EUNIT_STATE skillType = EUNIT_STATE::ULTIMATE_SKILL;
};
const RegisteredNode<AddCutSceneNode> cutScene("AddCutSceneNode");

class AddMovieNode final : public WaitingNode {
 public:
  void OnEnter() override {
    WaitingNode::OnEnter();
    // Leaving here sets isExit, so the tick with 0 that follows each entry does nothing. Where the
    // movie merely can't be played, the node doesn't leave here, and Tick decides when it ends.
    if (ancientSkillMovieSkip || isMainTab) return Leave();
    auto* unit = GetUnitLogicInfo();
    if (unit && !IsOver(*unit) && Movie(*unit)) Movie(*unit)->PlayVideo(path);
  }
  void Tick(float delta) override {
    auto* unit = GetUnitLogicInfo();
    // The limit is checked before the clock moves on: with limitTime 1 and steps of 0.5 the movie
    // is stopped in the third step after entry. A unit that dies, or a battle that ends, stops it
    // early.
    if (currentTime >= limitTime || !unit || IsOver(*unit)) {
      if (unit && Movie(*unit)) Movie(*unit)->StopAndEndMovie();
      Leave();
    }
    currentTime += delta;
  }
  template <class V> void Fields(V& v) { WaitingNode::Fields(v); v("limitTime", limitTime); v("path", path); }

 private:
  // May give null, so callers check it before use. The unit's owner and its GameData have to
  // exist.
  static SkillMovie* Movie(const UnitLogic& unit) { return unit.owner->GameData->skillMovie.get(); }
  float limitTime = 1;
  std::string path;
};
const RegisteredNode<AddMovieNode> movie("AddMovieNode");

// The unit ------------------------------------------------------------------------------------------

class SetAnimationNode final : public WaitingNode {
 public:
  void OnEnter() override {
    WaitingNode::OnEnter();
    isAnimationEnd = false;
    // A loop has no end to be told of, so only the clock can finish it. This has to come before
    // the test of customTime below, or a callback would be handed over for an animation that
    // repeats.
    if (loop) customTime = true;
    auto* unit = GetUnitLogicInfo();
    if (!unit) return;
    std::function<void()> onEnd;             // of this run: an earlier one, cut short, is told later
    // Each entry takes a new number, and the callback keeps the one of its own. If run 1 is cut
    // short and the node is entered again, run is 2, and the late word from run 1 changes nothing.
    // Without the number it would end run 2 too early. NodeRef is built from the node and its
    // graph, as the callback may come long after this call.
    if (!customTime) onEnd = [self = NodeRef(this), run = ++run] { if (self->run == run) self->isAnimationEnd = true; };
    unit->looks.SetAnimation(animation, loop, animatoinTimeScale, std::move(onEnd));
  }
  // Here the clock moves before it is compared, unlike in DelayedNode: with waitTime 0.5 and steps
  // of 0.25 the node leaves in the second step after entry, and with waitTime 0 in the entry tick.
  // Without customTime it waits for the callback. If the end is told while the unit is held,
  // isAnimationEnd stays set, and the node leaves on the first tick after the hold unless it was
  // entered anew.
  void Tick(float delta) override {
    if (customTime) currentTime += delta;
    if ((isAnimationEnd && !IsCut()) || (customTime && currentTime >= waitTime)) Leave();
  }
  template <class V>
  void Fields(V& v) {
    WaitingNode::Fields(v);
    v("animation", animation);
    v("loop", loop);
    v("animatoinTimeScale", animatoinTimeScale);
    v("customTime", customTime);
    v("waitTime", waitTime);
  }

 private:
  // Whoever is held moves otherwise, and begins anew after that. Other holds stop the graph itself.
  bool IsCut() {
    auto* unit = GetUnitLogicInfo();
    return unit && IsOneOf(unit->effects.CurrentCc(), CcType::PULL, CcType::GROGGY);
  }

  std::string animation;
  bool loop = false, customTime = false, isAnimationEnd = false;
  float animatoinTimeScale = 1, waitTime = 0;
  int run = 0;
};
const RegisteredNode<SetAnimationNode> animation("SetAnimationNode");

// The settings reach the lambda after the unit, in the order of the With entries. The time is 1
// where the graph gives none.
const RegisteredNode<
    Does<[](UnitLogic& unit, float time) { unit.skills.SetChangeWeaponSkin(time); }, With<"time", float, 1>>>
    specialSkin("SetChangeSpecialSkinNode");
const RegisteredNode<Does<[](UnitLogic& unit, bool hide) { unit.isHide = hide; }, With<"hide", bool>>> hide(
    "SetUnitHide");

class SetFlipAttackTargetNode final : public ActNode {
 public:
  void Act(UnitLogic& unit) override {
    // It is the acting unit whose looks are told of each target, in the order of the list. The
    // targets themselves aren't changed.
    for (auto& each : UnitList(Pull(targets)))
      if (each) unit.looks.SetFlipAttackTarget(each.get());
  }
  template <class V> void Fields(V& v) { ActNode::Fields(v); v("targets", targets); }

 private:
  InPort<UnitList> targets;
};
const RegisteredNode<SetFlipAttackTargetNode> flip("SetFlipAttackTargetNode");

// Sounds --------------------------------------------------------------------------------------------

class SetPlayAudioClipNode final : public DelayedNode {
 public:
  void Act(UnitLogic&) override { PlaySound(audioClip, Define::Sound::Effect); }
  template <class V> void Fields(V& v) { DelayedNode::Fields(v); v("audioClip", audioClip); }

 private:
  Ref<AudioClip> audioClip;
};
const RegisteredNode<SetPlayAudioClipNode> clip("SetPlayAudioClipNode");

class SetPlayRandomAudioClipNode final : public DelayedNode {
 public:
  // If no clip is picked, PlaySound stays silent. The owner is dereferenced, so the unit has to
  // have one.
  void Act(UnitLogic& unit) override { PlaySound(PickClip(listAudioClip, *unit.owner), Define::Sound::Voice); }
  template <class V> void Fields(V& v) { DelayedNode::Fields(v); v("listAudioClip", listAudioClip); }

 private:
  std::vector<RandomAudioClipData> listAudioClip = {{}};
};
const RegisteredNode<SetPlayRandomAudioClipNode> randomClip("SetPlayRandomAudioClipNode");

class SetPlaySoundObject final : public ActNode {
 public:
  void Act(UnitLogic& unit) override {
    // The player sits at the root of the scene and not under the unit, so it doesn't depend on the
    // unit's node. The delay and the count are handed to it, and the graph steps on at once.
    unit.node().scene()->AddRoot("사운드 재생").Add<SoundPlayer>().Init(delayTime, count, audioClip);
  }
  template <class V>
  void Fields(V& v) {
    ActNode::Fields(v);
    v("delayTime", delayTime);
    v("count", count);
    v("audioClip", audioClip);
  }

 private:
  float delayTime = 0;
  int count = 0;
  Ref<AudioClip> audioClip;
};
const RegisteredNode<SetPlaySoundObject> soundObject("SetPlaySoundObject");

// Time ----------------------------------------------------------------------------------------------

// Slows everybody down but the unit itself. A slow-down that runs already ends first.
class SetTimeControlNode final : public WaitingNode {
 public:
  void OnEnter() override {
    WaitingNode::OnEnter();
    auto* unit = GetUnitLogicInfo();
    // Without a movie the node has work only in a mode that is slowed, and otherwise steps on at
    // once. With moviePlay it goes on to Tick in every mode.
    if (!moviePlay && unit && !unit->owner->GameData->Mode().slowed) Leave();
  }
  void Tick(float) override {
    auto* unit = GetUnitLogicInfo();
    // A speed below 1 means that a slow-down still runs. The node then stays and asks again in the
    // next tick.
    if (!unit || unit->owner->GetSpeed() < 1) return;
    // SeenBefore returns early when the option is off, without touching the flag, and when the
    // unit is over it isn't asked at all. Without this reset an old true would make the next movie
    // node skip its movie.
    if (moviePlay) ancientSkillMovieSkip = false;
    if (!IsOver(*unit)) {
      // SeenBefore does more than answer: it remembers the unit and sets the skip flag for the
      // movie node. So it should be asked once for each slow-down, since a second call would find
      // the unit already there.
      unit->owner->SetSpeed(speed, SeenBefore(*unit) ? noMovietime : time);
      unit->speedorigin = true;
      // Only ever sets the flag. With immortal off, whatever it was before stays.
      if (immortal) unit->speedoriginImmortal = true;
    }
    Leave();
  }
  template <class V>
  void Fields(V& v) {
    WaitingNode::Fields(v);
    v("speed", speed);
    v("time", time);
    v("moviePlay", moviePlay);
    v("noMovietime", noMovietime);
    v("immortal", immortal);
  }

 private:
  bool SeenBefore(const UnitLogic& unit) const {  // and the player wants each movie only once
    if (!moviePlay || !OnlyOnce(Defines::InGame::AncientSkillMoive)) return false;
    // Stores and returns the same value. With the option on, the first movie of unit 7 is
    // inserted, so the flag is false and the slow-down lasts for time. The second insert fails,
    // the flag becomes true and noMovietime is used. The set goes by UnitID, so two units with the
    // same id count as one.
    return ancientSkillMovieSkip = !Seen().ancientSkillMovieOnceDirecting.insert(unit.UnitID()).second;
  }
  float speed = 0, time = 1, noMovietime = 1;
  bool moviePlay = true, immortal = true;
};
const RegisteredNode<SetTimeControlNode> timeControl("SetTimeControlNode");

}  // namespace
