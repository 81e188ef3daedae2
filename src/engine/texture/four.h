#pragma once
#include <cstring>

#include "engine/object/types.h"
#ifdef __SSE2__
#include <emmintrin.h>
#endif

namespace engine {
/// Four numbers that are reckoned with at once: a pixel's, or those of neighbours.
using Four = float __attribute__((vector_size(16)));
using Whole = int32_t __attribute__((vector_size(16)));

template <class To, class From>
To load(const From* from) {
    To all;
    std::memcpy(&all, from, sizeof all);
    return all;
}
template <class To, class All>
void store(To* to, const All& all) {
    std::memcpy(to, &all, sizeof all);
}

inline Four all(float value) { return Four{} + value; }
inline Four least(Four a, Four b) { return a < b ? a : b; }
inline Four most(Four a, Four b) { return a > b ? a : b; }
inline Four within(Four v, float high) { return least(most(v, Four{}), all(high)); }
inline Four root(Four v) {
#ifdef __SSE2__
    return _mm_sqrt_ps(v);
#else
    return {std::sqrt(v[0]), std::sqrt(v[1]), std::sqrt(v[2]), std::sqrt(v[3])};
#endif
}

/// A pixel's four bytes.
inline Four unpack(const uint8_t* from) { return __builtin_convertvector(load<uint8_t __attribute__((vector_size(4)))>(from), Four); }
inline void pack(uint8_t* to, Four bytes) {
    const Whole rounded = __builtin_convertvector(bytes + 0.5f, Whole);
#ifdef __SSE2__
    const __m128i halves = _mm_packs_epi32(__m128i(rounded), __m128i(rounded));
    store(to, _mm_cvtsi128_si32(_mm_packus_epi16(halves, halves)));
#else
    store(to, __builtin_convertvector(rounded, uint8_t __attribute__((vector_size(4)))));
#endif
}
}  // namespace engine
