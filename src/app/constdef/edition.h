#pragma once
#include <cstdint>
#include <limits>
#include <type_traits>

/// The two editions of the game. A process has one, settled when it is first asked for (environment GAME_EDITION, "yul" or "wib").
enum class Edition { Yul, Wib };
Edition edition();

/// A number that differs between the editions. It reads as the running edition's; one that the edition lacks equals nothing.
struct EditionValue {
    static constexpr int64_t absent = std::numeric_limits<int64_t>::min();
    int64_t yul = absent, wib = absent;

    int64_t get() const { return edition() == Edition::Yul ? yul : wib; }
    bool exists() const { return get() != absent; }
    operator int64_t() const { return get(); }

    template <class T>
        requires std::is_arithmetic_v<T>
    friend bool operator==(const EditionValue& a, T b) { return a.exists() && a.get() == static_cast<int64_t>(b); }
    friend bool operator==(const EditionValue& a, const EditionValue& b) { return a.exists() && a.get() == b.get(); }
};

/// A text that differs between the editions; one that the edition lacks is empty.
struct EditionText {
    const char *yul = "", *wib = "";
    operator const char*() const { return edition() == Edition::Yul ? yul : wib; }
};
