// What the clips of a cutscene do: people and the camera, then pictures and effects, then sounds.
#include "core/device_manager.hpp"
#include "core/sound_manager.hpp"
#include "scenes/scenario/screen.hpp"

// Their choices, by name in the text of a timeline ----------------------------------------------------

using engine::EnumFromName, engine::EnumName;

// Holds the clip types of a cutscene's timeline. Each lists its fields by name in Fields and is
// registered by name at the end. Most act through ClipOn, which looks up the director or the
// screen and passes it to Begin, Go and Finish; the two sound clips speak to the sound manager
// directly. Choices are enums whose names stand in arrays in the order of their values, so the two
// have to be changed together.
constexpr auto EnumNames(ECAMREA_VIEW) { return std::to_array<std::string_view>({"NORMAL", "WIDE", "SUPER_WIDE"}); }
enum class EUNIT_DIALOG_TYPE { ANIMATION, MOVE, EMOJI, MOVE_JUMP, ROTATE };
constexpr auto EnumNames(EUNIT_DIALOG_TYPE) {
  return std::to_array<std::string_view>({"ANIMATION", "MOVE", "EMOJI", "MOVE_JUMP", "ROTATE"});
}
enum class ECAMERA_CONTROL_TYPE { MOVE, SCALE, SHAKE, ANGLE };
constexpr auto EnumNames(ECAMERA_CONTROL_TYPE) {
  return std::to_array<std::string_view>({"MOVE", "SCALE", "SHAKE", "ANGLE"});
}
enum class SubTitleColor { BLACK, WHITE };
constexpr auto EnumNames(SubTitleColor) { return std::to_array<std::string_view>({"BLACK", "WHITE"}); }
// Has no enumerators of its own: a value is an index into the names below and into EmotionEffects,
// both of 13 entries in the same order. QUESTION, for one, is 7 and leads to effect_question.
enum class EEMOTION_PARTICLE_TYPE {};
constexpr auto EnumNames(EEMOTION_PARTICLE_TYPE) {
  // These are the spellings by which a value is known, SLIENT included; correcting one here would
  // part it from text that uses it.
  return std::to_array<std::string_view>({"ANGRY", "HAPPY", "LOVE_1", "LOVE_2", "LOVE_3", "QUEST_1", "QUEST_2",
                                          "QUESTION", "SAD", "SLIENT", "SURPRISED", "SUSPICIOUS", "SWEATDROP"});
}

// Where the head of each unit is, for its emotions.
struct Head { int unitID; Vec2 offset; };
// Offsets from the puppet's position, for one that isn't flipped; AddTo mirrors them for the other
// way. The order follows no number, but the first entry is the one a clip gets when it names no
// posType.
constexpr Head Heads[] = {
    {188, {-0.2f, 0.6f}},   {21, {-0.1f, 0.5f}},    {2, {-0.1f, 0.2f}},     {1, {-0.2f, 0}},
    {32, {-0.2f, 0.3f}},    {45, {-0.15f, 0.3f}},   {3, {-0.15f, 0.25f}},   {4, {-0.2f, 0.25f}},
    {5, {-0.2f, 0}},        {6, {-0.2f, 0.3f}},     {8, {-0.2f, 0.3f}},     {10, {-0.1f, 0.5f}},
    {11, {-0.15f, 0.05f}},  {12, {-0.2f, 0.4f}},    {17, {-0.1f, 0.35f}},   {20, {-0.15f, 0.3f}},
    {22, {-0.27f, 0.3f}},   {27, {0.1f, 0.2f}},     {29, {-0.2f, 0.33f}},   {30, {-0.15f, 0.4f}},
    {33, {-0.15f, 0.4f}},   {36, {-0.15f, 0.45f}},  {38, {-0.15f, 0.28f}},  {40, {-0.15f, 0.25f}},
    {41, {-0.15f, 0.2f}},   {42, {-0.15f, 0.3f}},   {44, {-0.15f, 0.4f}},   {49, {-0.2f, 0.1f}},
    {51, {-0.1f, 0.5f}},    {52, {-0.17f, 0.25f}},  {57, {-0.15f, 0.25f}},  {58, {-0.17f, 0.4f}},
    {61, {-0.17f, 0.35f}},  {62, {-0.1f, 0.3f}},    {64, {-0.2f, -0.1f}},   {66, {-0.17f, 0.4f}},
    {69, {-0.2f, 0.3f}},    {72, {-0.15f, 0.35f}},  {73, {-0.2f, 0.4f}},    {93, {-0.1f, 0}},
    {94, {-0.1f, 0.05f}},   {151, {-0.15f, 0.4f}},  {158, {-0.15f, 0.3f}},  {166, {-0.15f, 0.3f}},
    {7, {-0.06f, -0.1f}},   {9, {-0.15f, 0.3f}},    {34, {-0.15f, 0.3f}},   {46, {-0.15f, 0.3f}},
    {48, {-0.2f, 0.3f}},    {50, {-0.1f, 0.5f}},    {56, {-0.1f, 0.35f}},   {97, {-0.2f, 0.55f}},
    {98, {-0.15f, 0.3f}},   {122, {-0.2f, 0.55f}},  {123, {-0.2f, 0.55f}},  {129, {-0.15f, 0.3f}},
    {104, {-0.15f, 0.3f}},  {105, {-0.15f, 0.3f}},  {112, {-0.15f, 0.3f}},  {113, {-0.15f, 0.3f}},
    {114, {-0.15f, 0.3f}},  {115, {-0.15f, 0.3f}},  {88, {-0.15f, 0.3f}},   {89, {-0.15f, 0.3f}},
    {117, {-0.15f, 0.3f}},  {118, {-0.15f, 0.3f}},  {119, {-0.15f, 0.3f}},  {120, {-0.15f, 0.3f}},
    {150, {-0.15f, 0.3f}},  {67, {-0.15f, 0.4f}},   {155, {-0.15f, 0.4f}},  {156, {-0.15f, 0.4f}},
    {157, {-0.15f, 0.4f}},  {184, {-0.15f, 0.3f}},  {185, {-0.15f, 0.25f}}, {953, {-0.15f, 0.55f}},
    {954, {-0.05f, 0.55f}}, {179, {-0.06f, 0.67f}}, {180, {-0.06f, 0.67f}}, {181, {-0.06f, 0.67f}},
    {182, {-0.06f, 0.67f}},
};
enum class EEMOTION_PARTICLE_POS {};       // an index of them; by name UNIT_ID_188
// Expects an index within Heads, as it reads the entry without a check.
std::string EnumName(EEMOTION_PARTICLE_POS pos) { return fmt::format("UNIT_ID_{}", Heads[int(pos)].unitID); }
// Looks the unit up by building the name of each entry: UNIT_ID_21 is found at index 1. For an
// unknown name it returns false and leaves pos one past the end, which EmotionParticle takes as no
// offset.
bool EnumFromName(std::string_view name, EEMOTION_PARTICLE_POS& pos) {
  auto found = std::ranges::find_if(Heads, [=](auto& head) { return name == fmt::format("UNIT_ID_{}", head.unitID); });
  pos = EEMOTION_PARTICLE_POS(found - Heads);
  return found != std::end(Heads);
}

namespace {

// Null both without a director and with one that has no screen, so that ScreenClip has a single
// case to check.
ScenarioUI* CurrentScreen() {
  auto* director = ScenarioDirector::Current();
  return director ? director->Screen() : nullptr;
}

// Acts on whatever the current scene has for it, and does nothing where that is missing.
template <class Place, Place* (*Find)()>
class ClipOn : public ClipBehaviour {
 protected:
  virtual void Begin(Place&) {}
  virtual void Go(Place&, float) {}
  virtual void Finish(Place&) {}

 private:
  void Start() final { if (auto* place = Find()) Begin(*place); }
  void Frame(float t) final { if (auto* place = Find()) Go(*place, t); }
  void End() final { if (auto* place = Find()) Finish(*place); }
};
using StageClip = ClipOn<ScenarioDirector, ScenarioDirector::Current>;
using ScreenClip = ClipOn<ScenarioUI, CurrentScreen>;

// People ----------------------------------------------------------------------------------------------

struct UnitGenerate final : StageClip {
  int unitUID = 0;
  Ref<FigureData> asset;
  std::string initialSkinName, animationName;
  bool flipX = false, animationLoop = false;
  Vec3 pos;
  // One list of names and fields serves whatever visitor is passed in. The names are the keys of
  // the timeline's text and need not match the members, so a member may be renamed but its key may
  // not.
  template <class V> void Fields(V& v) {
    v("unitUID", unitUID); v("asset", asset); v("initialSkinName", initialSkinName); v("flipX", flipX);
    v("animationName", animationName); v("animationLoop", animationLoop); v("pos", pos);
  }
  void Begin(ScenarioDirector& stage) override {
    stage.AddScenarioUnit(unitUID, asset, initialSkinName, pos, animationName, animationLoop, flipX);
  }
};

// One clip for several ways to act, of which type picks one; the fields of the others are carried
// along unused. MOVE, for example, reads only curve, movePos and moveTime.
struct UnitBehaviourLogic final : StageClip {
  int unitUID = 0;
  EUNIT_DIALOG_TYPE type{};
  std::string animationName;
  bool animationLoop = false, animationFlip = false;
  float animationTimeScale = 1, moveTime = 0, jumpMoveTime = 0, jumpMovePower = 0, rotateAngle = 0;
  Vec3 movePos, jumpMovePos;
  Curve curve{{{0, 0}, {1, 1}}};
  template <class V> void Fields(V& v) {
    v("unitUID", unitUID); v("type", type);
    v("animationName", animationName);
    v("animationLoop", animationLoop);
    v("animationTimeScale", animationTimeScale);
    v("animationFlip", animationFlip);
    v("moveTime", moveTime); v("movePos", movePos); v("curve", curve);
    v("jumpMoveTime", jumpMoveTime);
    v("jumpMovePos", jumpMovePos);
    v("jumpMovePower", jumpMovePower);
    v("rotateAngle", rotateAngle);
  }
  void Begin(ScenarioDirector& stage) override {
    auto* unit = stage.GetScenarioUnit(unitUID);
    // A puppet that isn't on the stage is passed over quietly, even when type is out of range.
    if (!unit) return;
    switch (type) {
      case EUNIT_DIALOG_TYPE::ANIMATION:
        unit->SetAnimation(animationName, animationLoop, animationTimeScale);
        return unit->SetFlip(animationFlip);
      case EUNIT_DIALOG_TYPE::MOVE: return unit->Move(curve, movePos, moveTime);
      // Does nothing here; emotions are shown by EmotionParticle.
      case EUNIT_DIALOG_TYPE::EMOJI: return;
      case EUNIT_DIALOG_TYPE::MOVE_JUMP: return unit->Jump(jumpMovePos, jumpMoveTime, jumpMovePower);
      case EUNIT_DIALOG_TYPE::ROTATE: return unit->Rotate(rotateAngle);
    }
    // Reached only by a number outside the enum, such as 5, since all the cases above return.
    throw std::out_of_range(fmt::format("there is no way {} for a unit to act", int(type)));
  }
};

struct UnitChangeSkin final : StageClip {
  int unitUID = 0;
  std::string skinName;
  template <class V> void Fields(V& v) { v("unitUID", unitUID); v("skinName", skinName); }
  void Begin(ScenarioDirector& stage) override {
    if (auto* unit = stage.GetScenarioUnit(unitUID)) unit->ChangeSkin(skinName);
  }
};

struct ArenaTeamGenerate final : StageClip {
  int team = 0;
  Vec3 startPos, endPos;
  template <class V> void Fields(V& v) { v("team", team); v("startPos", startPos); v("endPos", endPos); }
  void Begin(ScenarioDirector& stage) override { stage.AddArenaTeam(team, startPos, endPos); }
  // Places the team anew on each frame by the share of the clip that has passed: from x 0 to x 8,
  // a t of 0.25 gives 2. The goal is passed along as well.
  void Go(ScenarioDirector& stage, float t) override { stage.MoveArenaTeam(team, Lerp(startPos, endPos, t), endPos); }
};

struct UnitDialog final : ScreenClip {
  int profileID = 0, nameID = 0, descID = 0;
  Defines::ESCENARIO_TALK_EMOTION profileEmotion{};
  bool leftProfile = true;
  template <class V> void Fields(V& v) {
    v("profileID", profileID);
    v("profileEmotion", profileEmotion);
    v("leftProfile", leftProfile);
    v("nameID", nameID);
    v("descID", descID);
  }
  void Begin(ScenarioUI& screen) override {
    // The clip's own length goes with the words, and there is no Finish here: ending the talk is
    // left to the screen.
    screen.Talk(profileID, profileEmotion, leftProfile, nameID, descID, length);
  }
};

// The camera ------------------------------------------------------------------------------------------

struct CameraControl final : StageClip {
  ECAMERA_CONTROL_TYPE type{};
  float moveTime = 0, scaleTime = 0, scale = 0, shakeTime = 0, angle = 0, angleMoveTime = 0;
  Vec3 movePos;
  template <class V> void Fields(V& v) {
    v("type", type); v("moveTime", moveTime); v("movePos", movePos); v("scaleTime", scaleTime); v("scale", scale);
    v("shakeTime", shakeTime); v("angle", angle); v("angleMoveTime", angleMoveTime);
  }
  // Hands the whole movement over at once with its own duration, so the clip's length plays no
  // part. Unlike UnitBehaviourLogic, a type out of range does nothing.
  void Begin(ScenarioDirector& stage) override {
    switch (type) {
      case ECAMERA_CONTROL_TYPE::MOVE: return stage.MoveCamera(movePos, moveTime);
      case ECAMERA_CONTROL_TYPE::SCALE: return stage.ScaleCamera(scale, scaleTime);
      case ECAMERA_CONTROL_TYPE::SHAKE: return stage.ShakeCamera(shakeTime);
      case ECAMERA_CONTROL_TYPE::ANGLE: return stage.MoveAngleCamera(angle, angleMoveTime);
    }
  }
};

struct CameraScaler final : StageClip {
  ECAMREA_VIEW type{};
  bool direct = false;                     // at once
  template <class V> void Fields(V& v) { v("type", type); v("direct", direct); }
  void Begin(ScenarioDirector& stage) override {
    // The same time is used for the view and the bars, so that they change together. With direct
    // it is 0, otherwise the whole length of the clip.
    float seconds = direct ? 0 : float(length);
    stage.ChangeView(type, seconds);
    // The view belongs to the stage and changes even where there is no screen to show the bars.
    if (auto* screen = stage.Screen()) screen->ShowLatterBox(type, seconds);
  }
};

struct CameraFadeIn final : ScreenClip {
  template <class V> void Fields(V&) {}
  void Go(ScenarioUI& screen, float t) override { screen.SetFade(1 - t); }
  // Frames needn't fall exactly on the end: if the last came at t = 0.97, a fade of 0.03 would
  // remain without this.
  void Finish(ScenarioUI& screen) override { screen.SetFade(0); }
};
struct CameraFadeOut final : ScreenClip {
  template <class V> void Fields(V&) {}
  void Go(ScenarioUI& screen, float t) override { screen.SetFade(t); }
  // Stays fully faded after the clip, until another one, such as CameraFadeIn, sets the fade
  // again.
  void Finish(ScenarioUI& screen) override { screen.SetFade(1); }
};

// Pictures and words ----------------------------------------------------------------------------------

struct CutImageDialog final : ScreenClip {
  Ref<Sprite> sprite;
  template <class V> void Fields(V& v) { v("sprite", sprite); }
  void Begin(ScenarioUI& screen) override { screen.AddCutScene(sprite); }
  // The picture lives as long as this clip; a CutImageMovement has to lie within that time to have
  // something to move.
  void Finish(ScenarioUI& screen) override { screen.ClearCutScene(); }
};

struct CutImageMovement final : ScreenClip {
  Vec2 startPos, endPos;                   // of the view over the picture, which moves the other way
  template <class V> void Fields(V& v) { v("startPos", startPos); v("endPos", endPos); }
  // Turned round because the positions are the view's: halfway from (0, 0) to (100, 0) the view is
  // at 50, so the picture is moved to -50.
  void Go(ScenarioUI& screen, float t) override { screen.MoveCutScene(Lerp(startPos, endPos, t) * -1); }
};

struct CutVideo final : ScreenClip {
  std::string videoPath, videoPathEnglish;
  template <class V> void Fields(V& v) { v("videoPath", videoPath); v("videoPathEnglish", videoPathEnglish); }
  void Begin(ScenarioUI& screen) override {
    // The English video is taken only in a global build and only if one is given; otherwise
    // videoPath serves everywhere. This is a copy, so the replacement below leaves the fields as
    // they were.
    auto path = Managers::Device().CheckGlobalBuild() && !videoPathEnglish.empty() ? videoPathEnglish : videoPath;
    // Paths may be written with backslashes, which are separators on Windows only.
    std::ranges::replace(path, '\\', '/');
    screen.PlayVideo(path);
  }
  void Finish(ScenarioUI& screen) override { screen.StopVideo(); }
};

struct SubTitle final : ScreenClip {
  SubTitleColor color = SubTitleColor::WHITE;
  int textID = 0;
  template <class V> void Fields(V& v) { v("textID", textID); v("color", color); }
  void Begin(ScenarioUI& screen) override {
    // Whatever isn't WHITE becomes black, a number outside the enum included.
    screen.SetSubTitle(textID, color == SubTitleColor::WHITE ? Color(1, 1, 1, 1) : Color(0, 0, 0, 1));
  }
  void Finish(ScenarioUI& screen) override { screen.HideSubTitle(); }
};

// Effects ---------------------------------------------------------------------------------------------

// Puts an effect on a puppet. The offset is meant for one that looks right.
std::int64_t AddTo(ScenarioDirector& stage, int unitId, Vec3 offset, ScenarioDirector::Effect effect) {
  auto* unit = stage.GetScenarioUnit(unitId);
  if (!unit) return 0;
  effect.isLeft = unit->IsFlip();
  // Mirrored with the puppet: an offset of -0.2 becomes 0.2 on one that is flipped, so the effect
  // stays on the same side of its body.
  if (effect.isLeft) offset.x = -offset.x;
  // Worked out once, at the start of the clip, from where the puppet stands then.
  effect.position = unit->node().WorldPosition() + offset;
  return stage.AddParticle(std::move(effect));
}

struct Particle final : StageClip {
  ScenarioDirector::Effect effect{.flipType = Define::FlipParamType::RotationFlip};
  bool isControlDuration = false;          // it ends with the clip
  // Not a field of the timeline: Begin leaves it here for Finish.
  std::int64_t uid = 0;
  template <class V> void Fields(V& v) {
    v("position", effect.position);
    v("isControlDuration", isControlDuration);
    v("flipType", effect.flipType);
    v("isLeft", effect.isLeft);
    v("timeScale", effect.timeScale);
    v("assetBundle", effect.bundle);
    v("objectName", effect.name);
    v("overlayParticle", effect.overlay);
  }
  void Begin(ScenarioDirector& stage) override { uid = stage.AddParticle(effect); }
  // Without isControlDuration the clip lets go of the effect, and its end is up to the stage.
  void Finish(ScenarioDirector& stage) override { if (isControlDuration) stage.RemoveParticle(uid); }
};

// Like Particle, but bound to a puppet: position and isLeft are missing from its fields because
// AddTo sets both from the puppet, overwriting whatever effect holds.
struct Particle2 final : StageClip {
  int unitId = 0;
  Vec3 offset;
  ScenarioDirector::Effect effect{.flipType = Define::FlipParamType::RotationFlip};
  bool isControlDuration = false;
  std::int64_t uid = 0;
  template <class V> void Fields(V& v) {
    v("unitId", unitId); v("offset", offset); v("isControlDuration", isControlDuration); v("flipType", effect.flipType);
    v("timeScale", effect.timeScale);
    v("assetBundle", effect.bundle);
    v("objectName", effect.name);
    v("overlayParticle", effect.overlay);
  }
  void Begin(ScenarioDirector& stage) override { uid = AddTo(stage, unitId, offset, effect); }
  void Finish(ScenarioDirector& stage) override { if (isControlDuration) stage.RemoveParticle(uid); }
};

// In the order of the names of EEMOTION_PARTICLE_TYPE, whose value is the index here; an entry put
// in one list alone would shift all that follow.
constexpr const char* EmotionEffects[] = {"effect_angry",    "effect_happy",   "effect_love_1",    "effect_love_2",
                                          "effect_love_3",   "effect_quest_1", "effect_quest_2",   "effect_question",
                                          "effect_sad",      "effect_silent",  "effect_surprised", "effect_suspicious",
                                          "effect_sweatdrop"};
struct EmotionParticle final : StageClip {
  int unitId = 0;
  EEMOTION_PARTICLE_TYPE emotion{};
  // Chosen apart from unitId: the head offset is that of the entry named here, even if the puppet
  // is another unit.
  EEMOTION_PARTICLE_POS posType{};
  float timeScale = 1;
  template <class V>
  void Fields(V& v) {
    v("unitId", unitId);
    v("emotion", emotion);
    v("posType", posType);
    v("timeScale", timeScale);
  }
  void Begin(ScenarioDirector& stage) override {
    // As unsigned numbers, so that a negative value turns into a huge one and the single
    // comparison with the size catches it too.
    auto effect = std::size_t(emotion), head = std::size_t(posType);
    // An index beyond the table, as an unknown name leaves it, puts the effect at the puppet's own
    // position.
    auto offset = head < std::size(Heads) ? Heads[head].offset : Vec2();
    // With UNIT_ID_21 and a puppet at (3, 1) the effect appears at (2.9, 1.5), or at (3.1, 1.5) if
    // it is flipped. The uid is dropped, so this clip can't remove the effect when it ends.
    AddTo(stage, unitId, {offset.x, offset.y, 0},
          {.bundle = "player/scenario_effect", .name = effect < std::size(EmotionEffects) ? EmotionEffects[effect] : "",
           .flipType = Define::FlipParamType::RotationFlip, .timeScale = timeScale, .overlay = true});
  }
};

// Sounds ----------------------------------------------------------------------------------------------

struct ScenarioBgm final : ClipBehaviour {
  Ref<AudioClip> audioClip;
  template <class V> void Fields(V& v) { v("audioClip", audioClip); }
  void Start() override { Managers::Sound().Play(audioClip, Define::Sound::AnotherBgm); }
  // Takes the focus from the music that Start played on the AnotherBgm channel; the two calls
  // belong together.
  void End() override { Managers::Sound().SetFocusAnotherBgm(false); }
};

struct ScenarioSFX final : ClipBehaviour {
  Ref<AudioClip> audioClip;
  bool isControlSound = false;             // it is cut off after the time; else it sounds to its end
  float controlTime = 1;
  template <class V>
  void Fields(V& v) {
    v("audioClip", audioClip);
    v("isControlSound", isControlSound);
    v("controlTime", controlTime);
  }
  void Start() override {
    auto* source = Managers::Sound().Play(audioClip, Define::Sound::Effect);
    // Run on the source and not on the clip, as controlTime may reach beyond the clip's end. Play
    // may give no source, and then there is nothing to cut off.
    if (source && isControlSound) source->Run(CutOff(*source, audioClip, controlTime));
  }
  // Static, with the sound and the time copied into the coroutine, so that it needs nothing of the
  // clip object after the wait.
  static Task<> CutOff(AudioSource& source, Ref<AudioClip> clip, float seconds) {
    co_await Seconds(seconds);
    if (source.clip == clip) source.Stop();  // it may play another one by now
  }
};

// Objects at namespace scope, so the types are registered during static initialization, before any
// timeline is read. A new clip type needs its own line here, under the name that timelines use for
// it.
const RegisteredClip<UnitGenerate> unitGenerate("UnitGenerate");
const RegisteredClip<UnitBehaviourLogic> unitBehaviourLogic("UnitBehaviourLogic");
const RegisteredClip<UnitChangeSkin> unitChangeSkin("UnitChangeSkin");
const RegisteredClip<UnitDialog> unitDialog("UnitDialog");
const RegisteredClip<ArenaTeamGenerate> arenaTeamGenerate("ArenaTeamGenerate");
const RegisteredClip<CameraControl> cameraControl("CameraControl");
const RegisteredClip<CameraScaler> cameraScaler("CameraScaler");
const RegisteredClip<CameraFadeIn> cameraFadeIn("CameraFadeIn");
const RegisteredClip<CameraFadeOut> cameraFadeOut("CameraFadeOut");
const RegisteredClip<CutImageDialog> cutImageDialog("CutImageDialog");
const RegisteredClip<CutImageMovement> cutImageMovement("CutImageMovement");
const RegisteredClip<CutVideo> cutVideo("CutVideo");
const RegisteredClip<SubTitle> subTitle("SubTitle");
const RegisteredClip<Particle> particle("Particle");
const RegisteredClip<Particle2> particle2("Particle2");
const RegisteredClip<EmotionParticle> emotionParticle("EmotionParticle");
const RegisteredClip<ScenarioBgm> scenarioBgm("ScenarioBgm");
const RegisteredClip<ScenarioSFX> scenarioSFX("ScenarioSFX");

}  // namespace
