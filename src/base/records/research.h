#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include <glm/vec2.hpp>

#include "base/records/ids.h"

struct Technology {
    int64_t technologyID = 0;
    int currentLevel = 0, maxLevel = 0;  // 0 before the first research
    bool isOpened = false;
};

/// What the next level of a technology needs and brings.
struct TechnologyDetails {
    struct Building { int64_t bid = 0; int consumeLevel = 0; bool isContentmented = false; };
    struct Tech { int64_t tid = 0; int consumeLevel = 0; bool isContentmented = false; };
    struct Resource {
        ItemId rid = 0;
        int64_t consumeResource = 0, currentResource = 0;
        bool isContentmented = false;
        bool isLuckyContentmented = false;  // with the discount of the lucky blessing
    };

    int64_t technologyTime = 0;                        // s
    int64_t cost = 0;                                  // gold, to have it at once
    std::string currentLevelEffect, nextLevelEffect;
    bool upgradeIngTechnology = false;                 // it is being researched
    std::vector<Building> build, starbuild;            // by level, by star level
    std::vector<Tech> tech;
    std::vector<Resource> resources, wartool;
};

/// Research changed, with the technologies that did; without any, holdings or buildings did.
struct MESSAGE_UPDATE_TECHNOLOGY { std::map<int64_t, Technology> technology; };
/// What waits behind a running research changed.
struct MESSAGE_TECHNOLOGY_WAITQUEUE {};
/// Points at a technology in the tree.
struct MESSAGE_JUMPTO_TID_EFFECT { int64_t tid = 0; };

// --- Offers that make work cheaper: one began, changed or ended ---

struct MESSAGE_SERVER_LUCKYBLESS_UPDATE {};
struct MESSAGE_SERVER_LUCKY_DAY_UPDATE {};
struct MESSAGE_RADIANT_DECREE_REFRESH {};
struct MESSAGE_ARTISAN_HOUSE_REFRESH {};
struct MESSAGE_WISE_TUTOR_REFRESH {};
/// War badges were exchanged.
struct MESSAGE_SERVER_BADGE_EXCHANGE_BACK {};

// --- Material workshop: a material is dragged from the wheel to a free place ---

/// Something that can be refined.
struct FactoryMaterial { ItemId mid = 0; int64_t time = 0; };
/// It was pressed at that point.
struct MESSAGE_UI_MATERIAL_FACTORY_PRESS { FactoryMaterial data; glm::vec2 pos{}; };
/// It leaves the wheel, or comes back.
struct MESSAGE_UI_MATERIAL_FACTORY_TOUCH_CHANGE { ItemId mid = 0; bool show = false; };
/// The free place, counted from 1, shows what it would become.
struct MESSAGE_UI_MATERIAL_FACTORY_TOUCH_MOVE { ItemId mid = 0; bool show = false; int pos = 0; };
