#pragma once
// What every source file of the client starts with: the engine's core and the whole data model.
// It is precompiled, so including it costs nothing.
#include "engine/engine.hpp"
#include "model/popup_arg.hpp"
#include "model/records.hpp"
#include "model/messages/messages.hpp"
#include "tables/tables.hpp"

using namespace engine;
