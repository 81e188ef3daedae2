#pragma once
#include <optional>
#include <string>

#include "base/records/ids.h"
#include "engine/store/kept.h"

/// What stands at a lord's city on the map beside his dresses. The prison and the seasonal war write it.
struct CityLook {
    static constexpr std::string_view name = "cityLook";
    std::string signature;
    int signatureBox = 0;  // the plate that bears it; 0: it stands on the bare ground
    bool hasPrisoners = false;
    KEPT(signature, signatureBox, hasPrisoners)
};

/// A city as others see it.
struct CityData {
    Uid playerID = 0;
    std::string nickName, leagueAbbrName;
    int64_t leagueID = 0, leagueFlag = 0;
    int cityLevel = 1, starLv = 0;
    bool isSafe = false;  // under a shield, or a new lord
    std::optional<int64_t> official;
    int64_t castleSkin = 0, nameBox = 0;  // dresses
    CityLook look;
};
