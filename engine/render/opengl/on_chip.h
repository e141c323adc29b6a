// A thing in the graphics chip's memory, held by something that outlives the chip's context or dies without one.
#pragma once

#include <cstdint>

namespace engine {

class OnChip {
public:
    enum class Kind : uint8_t { Texture, Buffer, VertexArray, Sampler };

    explicit OnChip(Kind kind) : _kind(kind) {}
    ~OnChip() { Forget(); }
    OnChip(const OnChip&) = delete;

    // 0 while there is none in the present context: then it must be made anew.
    unsigned Name() const { return _context == Context() ? _name : 0; }
    unsigned Make();
    void Forget();  // removed when the chip is next at hand

    static uint32_t Context() { return _present; }
    static void BeginContext();
    static void EndContext();
    static void RemoveForgotten();

private:
    static uint32_t _present, _last;
    unsigned _name = 0;
    uint32_t _context = 0;
    Kind _kind;
};

}  // namespace engine
