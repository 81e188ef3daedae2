#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

/// What a feature tells its entry of the alliance's menu, from its own folder. It sets only what it knows, and several may serve one entry:
///
///     const AllianceMenuFeature wars(ALLIANCE_MAIN_MENU_TYPE::BATTLE, {.count = [] { return mapCtrl().getHallWarCount(); }});
///
/// The entry counts again on MESSAGE_GREEN_POINT_UPDATE of its kind, and on MESSAGE_GREEN_POINT_UPDATE_BYTYPE.
struct AllianceMenuFeature {
    struct Answers {
        std::function<int64_t()> count;            // of the badge
        std::function<std::string()> secondLine;   // below its title, if there is more to say
        std::function<bool()> isOpen;              // else it is grey: ALLIANCE_TASK while no mobilization runs, PET without an altar
        std::function<int64_t()> cooling;          // ACTIVE: seconds until a new member may take part
        std::function<bool()> hasGuideMail;        // BUILD
        std::function<std::string_view()> screen;  // PET: the one that suits the beast's state
    };
    AllianceMenuFeature(int menuType, const Answers& answers);
    /// All of them can be called.
    static const Answers& of(int menuType);
};
