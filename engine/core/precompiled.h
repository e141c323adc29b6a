// Compiled once for the engine: what nearly every source of it needs. Never rely on this file: include what you use.
#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/component.h"
