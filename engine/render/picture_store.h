// Where the pixels of a picture are: in its file, in memory, and on the graphics chip.
#pragma once

#include <cstdlib>
#include <future>
#include <new>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "engine/render/opengl/on_chip.h"
#include "engine/render/opengl/white_fields.h"
#include "engine/render/picture.h"

namespace engine {

// Large pieces of memory come from the system as zeros, untouched until somebody writes there. To fill a new sheet with
// zeros once more would take a good part of the start. So only a new list is zero: one that shrinks and grows is not.
template <class T>
struct ZeroMemory {
    using value_type = T;
    ZeroMemory() = default;
    template <class U>
    ZeroMemory(const ZeroMemory<U>&) {}

    T* allocate(size_t count) {
        if (void* const memory = std::calloc(count, sizeof(T))) return static_cast<T*>(memory);
        throw std::bad_alloc();
    }
    void deallocate(T* memory, size_t) { std::free(memory); }
    template <class U>
    void construct(U*) {}
    template <class U, class... A>
    void construct(U* at, A&&... from) {
        ::new (static_cast<void*>(at)) U(std::forward<A>(from)...);
    }
    bool operator==(const ZeroMemory&) const { return true; }
};
using SheetBytes = std::vector<uint8_t, ZeroMemory<uint8_t>>;

// Colours as the chip takes them: multiplied by their cover, and behind the picture its smaller copies.
struct ChipImage {
    Vec2Int size{0, 0};
    SheetBytes bytes;
    WhiteFields white;
};

struct Picture::Store {
    Kind kind = Kind::Colour;
    Vec2Int size{0, 0};             // 0: not known yet
    SheetBytes bytes;               // rows from the top; none of a picture from a file, which can be read again
    std::future<ChipImage> coming;  // from the file, when it is read ahead
    OnChip texture{OnChip::Kind::Texture};
    WhiteFields white;                           // known once the chip has the texture
    Vec2Int changedFrom{0, 0}, changedTo{0, 0};  // what the chip does not know yet

    void Fill(const Image& image);
    int PixelBytes() const { return kind == Kind::Colour ? 4 : 1; }
    bool HasChanged() const { return changedFrom.x < changedTo.x; }
};

void ReadPng(const std::string& file, std::span<uint8_t> pixels);  // for so many as its size says; throws as above

}  // namespace engine
