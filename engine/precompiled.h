// Compiled once for the whole game and once for all tests: what of the engine many sources there need. A header that is
// still being changed a lot has no place here, since each change compiles everything anew. Never rely on this file:
// include what you use.
#pragma once

#include <algorithm>
#include <array>
#include <chrono>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/audio/audio_mixer.h"
#include "engine/audio/audio_source.h"
#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/routine.h"
#include "engine/core/scenes.h"
#include "engine/core/time.h"
#include "engine/core/tween.h"
#include "engine/core/world.h"
#include "engine/input/input.h"
#include "engine/paths/path_grid.h"
#include "engine/physics/joint.h"
#include "engine/physics/physics.h"
#include "engine/render/camera.h"
#include "engine/render/mesh_renderer.h"
#include "engine/ui/button.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
