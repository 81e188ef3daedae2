#pragma once
#include <optional>
#include <string>

#include "app/records/ids.h"
#include "engine/store/kept.h"

/// What a lord's city wears on the map. The wardrobe and the prison write it.
struct CityLook {
    static constexpr std::string_view name = "cityLook";
    int64_t castleSkin = 0;  // a model of castleSkins.csv; 0: by its level
    int64_t nameBox = 0;     // 0: the plain nameplate
    std::string signature;
    bool hasPrisoners = false;
    KEPT(castleSkin, nameBox, signature, hasPrisoners)
};

/// A city as others see it.
struct CityData {
    Uid playerID = 0;
    std::string nickName, leagueAbbrName;
    int64_t leagueID = 0, leagueFlag = 0;
    int cityLevel = 1, starLv = 0;
    bool isSafe = false;  // under a shield
    std::optional<int64_t> official;
    CityLook look;
};
