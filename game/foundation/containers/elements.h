// What containers keep their elements in: a vector, but for bools, which it would pack and could not hand out.
#pragma once

#include <deque>
#include <type_traits>
#include <vector>

namespace game {

template <class T>
using Elements = std::conditional_t<std::is_same_v<T, bool>, std::deque<T>, std::vector<T>>;

}  // namespace game
