#pragma once
#include <cstdint>
#include <limits>
#include <string>
#include <string_view>
#include <type_traits>

/// The two editions of the game. A process has one, settled when it is first asked for (environment GAME_EDITION, "yul" or "wib").
enum class Edition { Yul, Wib };
Edition edition();
inline bool IsArClient() { return edition() == Edition::Yul; }

/// The sales channel of this build: "ar" or "fa" (Yul), "en" (Wib), "ko_android", "ko_onestore" or "ko_ios" (the Korean build of Wib).
/// Environment GAME_CHANNEL; it settles the edition too. Without it the edition's own, "ar" or "en".
std::string_view gGameDefaultChannel();

/// Chooses between what is too large for the two types below: tables, lists.
template <class T>
T byEdition(T yul, T wib) { return IsArClient() ? yul : wib; }

/// A number that differs between the editions. It reads as the running edition's; one that the edition lacks equals nothing.
struct EditionValue {
    /// An int holds it too: one that passes through an int is still absent.
    static constexpr int64_t absent = std::numeric_limits<int>::min();
    int64_t yul = absent, wib = absent;

    int64_t get() const { return byEdition(yul, wib); }
    bool exists() const { return get() != absent; }
    operator int64_t() const { return get(); }

    template <class T>
        requires std::is_arithmetic_v<T>
    friend bool operator==(const EditionValue& a, T b) { return a.exists() && a.get() == static_cast<int64_t>(b); }
    friend bool operator==(const EditionValue& a, const EditionValue& b) { return a.exists() && a.get() == b.get(); }
};

/// A text that is the same in both: it fits wherever a text is expected.
using TextValue = const char*;

/// A text that differs between the editions; one that the edition lacks is empty.
struct EditionText {
    std::string_view yul, wib;

    std::string_view get() const { return byEdition(yul, wib); }
    operator std::string_view() const { return get(); }
    operator std::string() const { return std::string(get()); }
    friend bool operator==(const EditionText& a, std::string_view b) { return a.get() == b; }
};
