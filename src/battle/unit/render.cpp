/*
 * Defines the drawing side of units, the Spine and 3D renderers, the shadow and the skin switch,
 * with each body handing straight over to NotBuiltYet. No body touches a field yet, hence the
 * silenced warning about unused private ones. The functions with a result have no return
 * statement, so NotBuiltYet must not come back to its caller: running off the end of such a
 * function is undefined behaviour.
 */
#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/unit/render.hpp"

void UnitRenderSpine::SetFlip(bool isLeft) { NotBuiltYet(); }
// A real body must return a value here, as in GetSkinName and GetSize.
bool UnitRenderSpine::IsLeft() const { NotBuiltYet(); }
void UnitRenderSpine::SetAnimation(const std::string& name, bool loop, float timeScale, bool forced, std::function<void()> onComplete) { NotBuiltYet(); }
void UnitRenderSpine::StopAni(bool stop) { NotBuiltYet(); }
void UnitRenderSpine::FrameMove(float delta) { NotBuiltYet(); }
void UnitRenderSpine::ResetPrevPosition() { NotBuiltYet(); }
void UnitRenderSpine::SetPrevPosition(Vec3 position) { NotBuiltYet(); }
void UnitRenderSpine::ChangeSkin(bool specialSkin) { NotBuiltYet(); }
void UnitRenderSpine::ChangeSkin(const std::string& name) { NotBuiltYet(); }
std::string UnitRenderSpine::GetSkinName() const { NotBuiltYet(); }
void UnitRenderSpine::Blood() { NotBuiltYet(); }
void UnitRenderSpine::SkillLayerUp(EUNIT_STATE state) { NotBuiltYet(); }
Vec2 UnitRenderSpine::GetSize() const { NotBuiltYet(); }
void UnitRenderSpine::Awake() { NotBuiltYet(); }
void UnitRenderSpine::LateUpdate() { NotBuiltYet(); }
void UnitRender3D::SetAnimation(const std::string& name, bool loop, float timeScale, bool forced, std::function<void()> onComplete) { NotBuiltYet(); }
void UnitRender3D::FrameMove(float delta) { NotBuiltYet(); }
void UnitRender3D::Awake() { NotBuiltYet(); }
void UnitShadowRenerer::Start() { NotBuiltYet(); }
void UnitShadowRenerer::Update() { NotBuiltYet(); }
void UnitLogicSkin::Init(IUnitRender* render) { NotBuiltYet(); }
void UnitLogicSkin::FrameMove(float delta) { NotBuiltYet(); }
void UnitLogicSkin::ChangeSkin(float seconds) { NotBuiltYet(); }
void UnitLogicSkin::SetChangeSkin(bool special) { NotBuiltYet(); }
