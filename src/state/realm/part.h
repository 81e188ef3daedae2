#pragma once
#include <typeinfo>

#include "engine/store/keeping.h"

class Realm;

/// What the realm needs to know of a part's type. A part is a struct with a name that no other has:
///
///     struct Beast {
///         static constexpr std::string_view name = "beast";
///         int level = 1;
///         std::map<Uid, int64_t> donated;
///         KEPT(level, donated)
///     };
///
/// One that was never saved holds its defaults; for an account and the kingdom then what res/realm/<name>.json says; then what its
/// `void found(const Realm& realm, int64_t owner)` makes of it, if it has one.
struct PartKind {
    std::string_view name;
    const std::type_info& type;
    engine::keeping::Codec codec;
    void* (*make)();
    void (*clear)(void* part);
    void (*destroy)(void* part);
    void (*found)(void* part, const Realm& realm, int64_t owner);
};

template <class Part>
inline constexpr PartKind kindOfPart{
    .name = Part::name,
    .type = typeid(Part),
    .codec = engine::keeping::codecOf<Part>,
    .make = []() -> void* { return new Part(); },
    .clear = [](void* part) { *static_cast<Part*>(part) = Part(); },
    .destroy = [](void* part) { delete static_cast<Part*>(part); },
    .found =
        []([[maybe_unused]] void* part, [[maybe_unused]] const Realm& realm, [[maybe_unused]] int64_t owner) {
            if constexpr (requires(Part & made) { made.found(realm, owner); }) static_cast<Part*>(part)->found(realm, owner);
        },
};
