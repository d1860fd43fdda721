#pragma once
// All widgets.
#include "engine/draw/screen.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/controls.hpp"
#include "engine/ui/input.hpp"
#include "engine/ui/input_field.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/layout.hpp"
#include "engine/ui/pointer.hpp"
#include "engine/ui/scroll.hpp"
#include "engine/ui/widget_tweens.hpp"
