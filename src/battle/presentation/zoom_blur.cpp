#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/presentation/zoom_blur.hpp"

void ZelvPostProcessingZoomBlurController::SetData(float power, int detail, Vec2 center) { NotBuiltYet(); }
void ZelvPostProcessingZoomBlurController::Update() { NotBuiltYet(); }
