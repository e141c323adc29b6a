// Compiled once a library: what nearly every source needs anyway. Never rely on it: include what you use.
#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/component.h"
