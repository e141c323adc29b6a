// Counts what a whole test program asks of the heap. Include it in one file of the program: it takes the place of the
// language's own operators.
#pragma once

#include <cstdlib>
#include <new>

namespace tests {
inline int allocations = 0;
}

// Not inlined: the compiler would complain of memory from `new` that goes to `free`.
[[gnu::noinline]] void* operator new(size_t size) {
    ++tests::allocations;
    if (void* const memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void* operator new(size_t size, const std::nothrow_t&) noexcept {
    ++tests::allocations;
    return std::malloc(size);
}
[[gnu::noinline]] void operator delete(void* memory) noexcept {
    std::free(memory);
}
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept {
    std::free(memory);
}
